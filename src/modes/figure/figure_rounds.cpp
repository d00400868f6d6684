/*
 * Cuts a song's missions into three rounds, each ending where the next begins, and keeps an index
 * to the current one that Next moves on but never past the last. Filled turns mission numbers into
 * beats, and beats into the share of a round or break that is over.
 */
#include "modes/figure/figure_rounds.h"

#include <numeric>

FigureRounds::FigureRounds(std::vector<int> missionLengths) : m_lengths(std::move(missionLengths)) {
    int missions = int(m_lengths.size()), first = 0;
    // Whole division: up to 11 missions give 3 or less, and a break would leave nothing to dance.
    // 20 missions give 6, so the rounds start at 0, 6 and 12, and the breaks at 3 and 9.
    if (missions / ROUNDS <= RoundData::BREAK_MISSIONS) {
        m_rounds.front() = {1, 0, missions, false};
        return;
    }
    for (int i = 0; i < ROUNDS; ++i) {
        bool isLast = i + 1 == ROUNDS;
        int end = isLast ? missions : (i + 1) * (missions / ROUNDS);
        m_rounds[size_t(i)] = {i + 1, std::exchange(first, end), end, !isLast};
    }
}

void FigureRounds::Next() {
    m_now = std::min(m_now + 1, m_rounds.size() - 1);
}

int FigureRounds::BeatsBefore(int mission) const {
    // The clamp matters in the last round, where Filled asks for one mission more than there are.
    auto end = m_lengths.begin() + std::clamp(mission, 0, int(m_lengths.size()));
    return std::accumulate(m_lengths.begin(), end, 0);
}

float FigureRounds::Filled(double playLength, double start, double beat, bool isBreak) const {
    constexpr int BEATS_AFTER_THE_SONG = 4, BREAK_SHOWS_EARLY = 2;
    const RoundData& round = Now();
    bool endsBeforeBreak = !isBreak && round.isDanceRound;
    int last = endsBeforeBreak ? round.GetDanceTime() : round.roundTotalKeynote;
    double end = BeatsBefore(last + 1) + (round.isDanceRound ? 0 : BEATS_AFTER_THE_SONG);
    double from = 0;
    if (isBreak)
        from = (BeatsBefore(round.GetDanceTime() + 1) - BREAK_SHOWS_EARLY) * beat + start;
    else if (round.prevKeynote > 0)
        from = BeatsBefore(round.prevKeynote) * beat + start;
    double length = end * beat + start - from;
    return length > 0 ? float(std::clamp((playLength - from) / length, 0.0, 1.0)) : 0;
}

int FigureRounds::GetScoreMag(uint32_t reportedMission, int missions) {
    // With 20 missions this is floor(14 / 3) = 4: reports 1 to 4 count once, 5 to 8 twice, and
    // from 9 on three times.
    double part = std::floor((missions - 2 * RoundData::BREAK_MISSIONS) / 3.0);
    if (reportedMission <= part) return 1;
    return reportedMission <= 2 * part ? 2 : 3;
}
