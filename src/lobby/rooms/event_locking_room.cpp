/*
 * Draws a hidden code once at the start and answers guesses against it. Each PrintHint reads the
 * wheels, compares them with the code and puts a new line above the earlier hints.
 */
#include "lobby/rooms/event_locking_room.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "lobby/rooms/code_wheel.h"
#include "platform/device/chance.h"
#include "platform/ui/label.h"

REFLECT(Event_LockingRoom, Component, FIELDS(Wheels, HintLabel), METHODS(PrintHint))

static constexpr int LOCK_DIGITS = 4;

void Event_LockingRoom::RandomizeNumbers() {
    m_numbers.resize(LOCK_DIGITS);
    // Each digit is drawn by itself, so the code may hold the same one twice.
    for (char& digit : m_numbers) digit = char('0' + Chance::Cosmetic().Int(0, 10));
}

Event_LockingRoom::Match Event_LockingRoom::Compare(const std::string& guess, const std::string& code) {
    Match match;
    // The smaller count stops a repeated digit from scoring too often. Guess 1123 against code
    // 1411 has two ones against three, so present is 2, while placed is 1 for the first place.
    // Placed digits are counted in present too.
    for (char digit = '0'; digit <= '9'; ++digit)
        match.present += int(std::min(std::ranges::count(guess, digit), std::ranges::count(code, digit)));
    for (int place = 0; place < LOCK_DIGITS; ++place) match.placed += guess.at(place) == code.at(place);
    return match;
}

void Event_LockingRoom::PrintHint() {
    constexpr int SHARE = 100 / LOCK_DIGITS;
    std::string guess = Wheels->Code();
    auto [present, placed] = Compare(guess, m_numbers);
    m_hints.insert(0, placed == LOCK_DIGITS
                          ? TextManager::GetText(TextEnum::LockkingRoom1)
                          : TextManager::GetText(TextEnum::LockkingRoom2, guess, present * SHARE, placed * SHARE));
    HintLabel->SetText(m_hints);
}
