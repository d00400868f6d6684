/*
 * Looks up each slot of a mission in the mission table, draws a key pattern of the size found
 * there, and adds dance and fail numbers for each mission. IsPlayable walks the same lookups
 * beforehand, which is why the drawing methods use their results unchecked. All draws go through
 * the ChanceSequence passed in, so the caller decides whether they move the room's shared sequence
 * or a private one.
 */
#include "play/classic/pattern_manager_classic.h"

#include "app/player_prefs_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/chance.h"
#include "play/loop/play_loop.h"

namespace {

// Entries of the mission table. All others are the number of keys.
constexpr int NO_NOTE = -1, SPACE_NOTE = 0;
constexpr int CLASSIC_DANCES = 10, FAIL_POSES = 2;

// The upper bound of Int is exclusive, so this gives 1 to 10. A repeat is drawn again, which takes
// an extra draw, but the same one on each client with the same sequence. A previous number of 0
// can't be repeated.
int DrawDanceUnlike(int previous, ChanceSequence& chance) {
    int number = previous;
    while (number == previous) number = chance.Int(1, CLASSIC_DANCES + 1);
    return number;
}

}  // namespace

PatternManager_Classic::PatternManager_Classic(std::shared_ptr<Keynote_Classic> chart) : m_Keynote(std::move(chart)) {}

PatternManager_Classic::PatternManager_Classic(int musicID) : m_Keynote(BinaryDataReader::GetKeynoteClassic(musicID)) {
    int coins = PlayerPrefsManager::GetLuckyCoinCount();
    if (coins <= 0 || !IsPlayable()) return;
    // The number of coins differs between players, and looking for spaces draws whole missions. On
    // the shared sequence this would give each client other keys.
    ChanceSequence own(PrivateSeed());
    SetLuckyCoin(coins, own);
}

bool PatternManager_Classic::IsPlayable() const {
    if (!m_Keynote || m_Keynote->Count < 1) return false;
    const Keynote_Classic& chart = *m_Keynote;
    auto count = size_t(chart.Count);
    // MissionID2 isn't checked here because MissionDouble tests its size for each mission; a short
    // list just means missions that aren't doubled.
    if (chart.Length.size() < count || chart.KeyPatternID.size() < count || chart.MissionID1.size() < count)
        return false;
    for (uint32_t mission = 0; mission < count; ++mission)
        for (int slot = 0; slot < CLASSIC_SLOTS; ++slot) {
            std::optional<int> entry = Entry(mission, slot);
            // Empty and space slots need no pattern. Any other entry must have at least one, since
            // GetKeyPattern dereferences what FindPatterns returns.
            if (!entry || (*entry != NO_NOTE && *entry != SPACE_NOTE && !FindPatterns(mission, *entry))) return false;
        }
    return true;
}

bool PatternManager_Classic::MissionDouble(int mission) const {
    return mission >= 0 && size_t(mission) < m_Keynote->MissionID2.size() && m_Keynote->MissionID2[mission] != 0;
}

// Slots 0 to 3 come from the row of MissionID1 and 4 to 7 from that of MissionID2, so slot 6 reads
// place 2 of the second row. The second half of an undoubled mission is NO_NOTE; nullopt means
// that the table lacks the row or that it is too short.
std::optional<int> PatternManager_Classic::Entry(uint32_t mission, int slot) const {
    bool isSecondHalf = slot >= CLASSIC_PLACES;
    if (isSecondHalf && !MissionDouble(int(mission))) return NO_NOTE;
    const auto& rows = BinaryDataReader::dicMissionTable;
    auto row = rows.find((isSecondHalf ? m_Keynote->MissionID2 : m_Keynote->MissionID1)[mission]);
    if (row == rows.end() || row->second.size() < CLASSIC_PLACES) return std::nullopt;
    return row->second[slot % CLASSIC_PLACES];
}

auto PatternManager_Classic::FindPatterns(uint32_t mission, int keyCount) const -> const Patterns* {
    const auto& table = BinaryDataReader::GetKeyPattern(m_Keynote->KeyPatternID[mission]);
    auto found = table.find(keyCount);
    // An empty list counts as missing, because there would be nothing to draw from.
    return found == table.end() || found->second.empty() ? nullptr : &found->second;
}

KeyPattern_Classic PatternManager_Classic::GetKeyPattern(uint32_t missionCount, int slotCount,
                                                         ChanceSequence& chance) const {
    KeyPattern_Classic pattern;
    int entry = Entry(missionCount, slotCount).value();
    // Only a slot with keys takes a draw. Spaces and empty slots leave the sequence where it is.
    if (entry == SPACE_NOTE) {
        pattern.IsSpace = true;
        pattern.Count = 1;
        pattern.Key[0] = KEYNOTETYPE_CLASSIC::SPACE;
    } else if (entry != NO_NOTE) {
        const Patterns& choice = *FindPatterns(missionCount, entry);
        pattern = *choice[chance.Int(0, int(choice.size()))];
    }
    // Set last, because the copy of a drawn pattern replaces the whole struct.
    pattern.IsLuckyCoin = HasLuckyCoin(missionCount);
    return pattern;
}

MissionKeys PatternManager_Classic::DrawMission(uint32_t mission, ChanceSequence& chance) const {
    MissionKeys keys;
    for (int slot = 0; slot < CLASSIC_SLOTS; ++slot) keys[slot] = GetKeyPattern(mission, slot, chance);
    return keys;
}

SongDraw PatternManager_Classic::DrawSong(ChanceSequence& chance, bool keysFirst) const {
    SongDraw song;
    int dance = 0, success = 0;  // nobody dances the second, but the other clients draw it too
    auto drawNumbers = [&] {
        dance = DrawDanceUnlike(dance, chance);
        success = DrawDanceUnlike(success, chance);
        song.danceNum.push_back(dance);
        song.failNum.push_back(chance.Int(1, FAIL_POSES + 1));
    };
    for (int mission = 0; mission < m_Keynote->Count; ++mission) {
        // Mission 0 draws its numbers before its keys, and all later ones their keys first.
        // keysFirst makes mission 0 like the rest. Changing this order changes every later draw.
        bool numbersFirst = mission == 0 && !keysFirst;
        if (numbersFirst) drawNumbers();
        song.keys.push_back(DrawMission(mission, chance));
        if (!numbersFirst) drawNumbers();
    }
    return song;
}

// ---- Lucky coins

bool PatternManager_Classic::HasLuckyCoin(uint32_t mission) const {
    return std::ranges::count(m_LuckyCoinContainMissionList, int(mission)) > 0;
}

// Draws all slots and throws the keys away, so each call moves the sequence on.
bool PatternManager_Classic::HasSpace(uint32_t mission, ChanceSequence& chance) const {
    return std::ranges::any_of(DrawMission(mission, chance), &KeyPattern_Classic::IsSpace);
}

void PatternManager_Classic::SetLuckyCoin(int coins, ChanceSequence& chance) {
    m_LuckyCoinContainMissionList.clear();
    std::vector<int> candidates;
    for (int mission = 0; mission < m_Keynote->Count; ++mission)
        if (HasSpace(mission, chance)) candidates.push_back(mission);
    // A chosen mission leaves the candidates, so it gets one coin at most. With 5 coins and 3
    // candidates, all 3 get one and 2 coins stay unplaced.
    for (; coins > 0 && !candidates.empty(); --coins) {
        auto chosen = candidates.begin() + chance.Int(0, int(candidates.size()));
        m_LuckyCoinContainMissionList.push_back(*chosen);
        candidates.erase(chosen);
    }
}
