/*
 * Rolls the digits of the board to a new number of beats. SetBeat splits the number and gives each
 * digit a target and a time; Scroll only stores them, and OnFrame turns the strip until the time
 * is up.
 */
#include "modes/show/hud/smtb_board.h"

#include "app/resources_file_define.h"
#include "events/event_hub.h"
#include "modes/show/board/smtb_score_beat.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(SMTB_ScrollNumber, Component)
REFLECT(SMTB_Board, Component, FIELDS(m_ScrollNumber))

// ---- A digit

void SMTB_ScrollNumber::OnCreate() {
    m_NumberSprite = Object().GetAllInChildren<Sprite>(true);
    Show(0);
}

void SMTB_ScrollNumber::Scroll(float time, int number) {
    m_Time = time;
    m_Number = number;
}

void SMTB_ScrollNumber::OnFrame() {
    constexpr float DIGITS_PER_SECOND = 10;
    if (m_Time <= 0) return;
    m_Time -= Time::Delta();
    // The place wraps at 10: from 9.9, a frame of 0.02 s leads to 10.1, which becomes 0.1. When
    // the time is up the target replaces whatever place was reached.
    Show(m_Time > 0 ? std::fmod(m_place + DIGITS_PER_SECOND * Time::Delta(), 10.f) : float(m_Number));
}

// The strip moves up, and what leaves it at the top comes again below.
void SMTB_ScrollNumber::Show(float place) {
    constexpr float HEIGHT = 80;
    m_place = place;
    int digit = int(place);
    for (size_t i = 0; i < m_NumberSprite.size(); ++i) {
        int shown = (digit + int(i)) % 10;
        m_NumberSprite[i]->SetSpriteName(ResourcesFileDefine::Ingame_SMTB::GetSMTB_BeatBoardString(shown));
        // At place 3.25 the first sprite shows 3 at height 20, and the second shows 4 at -60.
        m_NumberSprite[i]->Object().SetLocalPosition({0, HEIGHT * (place - float(digit) - float(i)), 0});
    }
}

// ---- The board

void SMTB_Board::OnStart() {
    EventHub::OnRecvTotalBeat_SMTB.Add(this, &SMTB_Board::SetBeat);
    // SetActive may have been called before, so its choice is applied here.
    Object().SetActive(m_isShown);
}

void SMTB_Board::SetActive(bool enable) {
    m_isShown = enable;
    Object().SetActive(enable);
}

void SMTB_Board::SetBeat(int beat) {
    // The thousands roll longest, so the number settles from the units upwards.
    constexpr float ROLLS[] = {1.4f, 1.1f, 0.8f, 0.5f};
    std::array<int, 4> digits = DigitsOfBeats(beat);
    for (size_t i = 0; i < digits.size(); ++i) m_ScrollNumber[i]->Scroll(ROLLS[i], std::clamp(digits[i], 0, 9));
}
