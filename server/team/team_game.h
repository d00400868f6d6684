#pragma once
#include "server/play/song_game.h"

namespace Local {

// A song that teams dance against each other. When all have reported a mission, or a moment after the first of them, it
// is judged for everybody at once. Missions are numbered from 1 in both styles.
class TeamGame : public SongGame {
public:
    static constexpr double PATIENCE = 1.5;  // with those who are late

    TeamGame(Room& room, Style style);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnLeave(Member& member) override;

protected:
    // What one player has made of the mission. Who was silent has gained nothing.
    struct Entry {
        const Performance* dancer;
        uint8_t team;
        uint32_t gain = 0;
        uint8_t grade = 0;
        uint32_t combo = 0;
        uint32_t crazyHits = 0;  // of a computer player; people tell each by itself
        bool isJudged = false;
    };
    using Entries = std::vector<Entry>;  // by slot

    // Numbered like the reports. Tells everybody.
    virtual void Judge(uint32_t mission, const Entries& entries) = 0;
    // Whether clients report their score in the song so far, and not what the mission has brought.
    virtual bool ReportsTotals() const { return false; }
    virtual void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) {}

    uint8_t TeamOf(const Performance& dancer) const;
    // Slot, mission, total and grade, combo, whether they are still in, and whether they were judged.
    BodyWriter Rows(uint32_t mission, const Entries& entries, const std::set<uint32_t>* out) const;
    // The same without the slot.
    static BodyWriter DescribeEntry(uint32_t mission, const Entry& entry, const std::set<uint32_t>* out);

    ScoreReport ReadScore(BodyReader& body) const override;
    // Nobody hears of a single report, unless a mode tells it here, perhaps as SongGame does.
    void TellScore(const Performance&, const ScoreReport&) override {}
    void LetComputersDance(size_t missions) override;  // only where no person does
    // Whether a mission goes by undanced. Computer players rest then, as people's clients do.
    virtual bool IsResting(size_t mission) const { return false; }

private:
    void Note(Performance& dancer, const ScoreReport& report);
    void JudgeIfAllHaveReported();
    void JudgeMission();

    std::map<uint32_t, Entry> m_entries;        // of the mission that is being judged, by uid
    std::map<uint32_t, uint32_t> m_lastTotals;  // after each dancer's last mission
    uint32_t m_mission;                         // its number
    size_t m_judged = 0;
};

}  // namespace Local
