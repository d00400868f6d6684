#pragma once
#include "play/chart_records.h"

class ChanceSequence;

constexpr int CLASSIC_PLACES = 4;                  // on the bar; a mission has as many slots
constexpr int CLASSIC_SLOTS = 2 * CLASSIC_PLACES;  // of a doubled mission
using MissionKeys = std::array<KeyPattern_Classic, CLASSIC_SLOTS>;

// All that is drawn for a song. The lists have one entry for each mission.
struct SongDraw {
    std::vector<MissionKeys> keys;
    std::vector<int> danceNum;  // 1 to 10, never the same twice in a row
    std::vector<int> failNum;   // 1 or 2
};

// A Classic chart only says how many keys each slot has. The keys themselves are drawn from the pattern tables, and all
// players of a room must draw the same: the order and the number of the draws never change.
class PatternManager_Classic {
public:
    explicit PatternManager_Classic(int musicID);  // with the player's lucky coins
    explicit PatternManager_Classic(std::shared_ptr<Keynote_Classic> chart);

    // There is a chart, and the tables hold all that it names. Nothing else may be asked otherwise.
    bool IsPlayable() const;
    int LastMission() const { return int(m_Keynote->MissionID1.size()) - 1; }
    bool MissionDouble(int mission) const;

    KeyPattern_Classic GetKeyPattern(uint32_t missionCount, int slotCount, ChanceSequence& chance) const;
    MissionKeys DrawMission(uint32_t mission, ChanceSequence& chance) const;
    SongDraw DrawSong(ChanceSequence& chance, bool keysFirst = false) const;

    // Hides the coins in missions that have a space.
    void SetLuckyCoin(int coins, ChanceSequence& chance);
    const std::vector<int>& GetLuckyCoinContainMission() const { return m_LuckyCoinContainMissionList; }
    bool HasLuckyCoin(uint32_t mission) const;

    std::shared_ptr<Keynote_Classic> m_Keynote;

private:
    using Patterns = std::vector<std::shared_ptr<KeyPattern_Classic>>;

    std::optional<int> Entry(uint32_t mission, int slot) const;
    const Patterns* FindPatterns(uint32_t mission, int keyCount) const;
    bool HasSpace(uint32_t mission, ChanceSequence& chance) const;

    std::vector<int> m_LuckyCoinContainMissionList;
};
