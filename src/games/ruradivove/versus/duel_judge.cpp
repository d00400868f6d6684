/*
 * Compares both sides' judgements of a note and turns the lead into damage, health and fever.
 * Judge sets both judgements first, then has Compare run in both directions, and only then updates
 * health, gauge and fever, so a note that fills a gauge is not yet doubled by it. Health, gauge
 * and fever carry over from note to note.
 */
#include "games/ruradivove/versus/duel_judge.h"

#include "games/ruradivove/kit/scoring.h"

// Level 1 gives 10 to 20, level 5 gives 30 to 40, and level 10 gives 55 to 60, where END cuts the
// band short.
DuelJudge::Band DuelJudge::BandOf(int level) {
    constexpr int BEST_LEVEL = 10, STEP = 5, WIDTH = 10, END = 60;
    if (level < 1 || level > BEST_LEVEL) return {};
    int from = STEP * (level + 1);
    return {from, std::min(from + WIDTH, END)};
}

// The best judgement counts for more than its place.
int DuelJudge::Side::Weight() const {
    return judge >= int(JudgeType::Crazy) ? judge + 1 : judge;
}

void DuelJudge::Compare(const Side& winner, Side& loser, int count) {
    int lead = winner.Weight() - loser.Weight();
    // Damage is negative. A lead of 2 on a note with a count of 3 gives -6, or -12 in the winner's
    // fever. Without a lead the 0 set by Judge remains.
    if (lead > 0) loser.damage = -count * lead * (winner.feverEnd ? 2 : 1);
}

void DuelJudge::Side::TakeFever(DateTime now) {
    constexpr double FEVER_SECONDS = 10;
    if (!feverEnd && gauge >= FULL_GAUGE) {
        gauge = FULL_GAUGE;
        feverEnd = now.AddSeconds(FEVER_SECONDS);
    } else if (feverEnd && *feverEnd <= now) {
        gauge = 0;
        feverEnd.reset();
    }
}

std::vector<VersusJudgement> DuelJudge::Judge(uint8_t code, int computer, int count, DateTime now) {
    constexpr int A_NOTE = 3, GAP = 2;  // no judgement has the codes 4 and 5
    m_sides[PLAYER].judge = code > int(JudgeType::Cool) ? code - GAP : code;
    m_sides[COMPUTER].judge = computer;
    for (Side& side : m_sides) side.damage = 0;
    Compare(m_sides[PLAYER], m_sides[COMPUTER], count);
    Compare(m_sides[COMPUTER], m_sides[PLAYER], count);

    std::vector<VersusJudgement> answer;
    for (Side& side : m_sides) {
        side.hp = std::max(0, side.hp + side.damage);
        // Being hurt fills the gauge faster: damage of -4 adds 3 + 4 = 7. During a fever it stands
        // still.
        if (!side.feverEnd) side.gauge += A_NOTE - side.damage;
        side.TakeFever(now);
        answer.push_back({.uid = side.uid,
                          .judge = uint8_t(side.judge),
                          .damage = side.damage,
                          .hp = uint16_t(side.hp),
                          .feverGauge = uint8_t(side.gauge),
                          .feverTime = side.feverEnd ? side.feverEnd->ToString("yyyy/MM/dd-HH:mm:ss:fff") : ""});
    }
    return answer;
}
