#pragma once

// One of a song's three rounds. Missions count from 0.
struct RoundData {
    static constexpr int BREAK_MISSIONS = 3;

    int index = 1;              // from 1
    int prevKeynote = 0;        // its first mission
    int roundTotalKeynote = 0;  // the next round's first
    bool isDanceRound = false;  // its last missions are a break, in which nobody plays

    int GetDanceTime() const { return roundTotalKeynote - BREAK_MISSIONS; }
};

// How a song is divided, and what each part of it is worth.
class FigureRounds {
public:
    FigureRounds() = default;
    explicit FigureRounds(std::vector<int> missionLengths);  // in beats

    const RoundData& Now() const { return m_rounds[m_now]; }
    void Next();
    // A song that is too short for breaks is a single round.
    bool BeginsBreak(uint32_t mission) const { return Now().isDanceRound && int(mission) == Now().GetDanceTime(); }

    // How much of the round is over, or of its break, when the music has played so long. `start` is when the chart's
    // first beat would be filled in.
    float Filled(double playLength, double start, double beat, bool isBreak) const;

    // What a mission's points count for. Reports are numbered from 1, without the breaks.
    static int GetScoreMag(uint32_t reportedMission, int missions);

private:
    static constexpr int ROUNDS = 3;
    int BeatsBefore(int mission) const;

    std::vector<int> m_lengths;
    std::array<RoundData, ROUNDS> m_rounds;
    size_t m_now = 0;
};
