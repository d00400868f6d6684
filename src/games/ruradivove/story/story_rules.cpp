/*
 * Turns a song's notes into the numbers of the story: how long enemies run, how many rocks a long
 * note puts up, how a hit is judged and what it scores. PerfectRun goes through a chart with Crazy
 * judgements alone and asks Barrier::Of for the longest wall. StoryScore keeps the state of a real
 * run, where judgement, combo and fever gauge act on each other from strike to strike.
 */
#include "games/ruradivove/story/story_rules.h"

#include "play/bubble/chart/key_note_base_info.h"

static constexpr int FEVER_STEP = 3, FULL_FEVER = 100;

namespace StoryRules {

// At 120 bpm this is 1 + 120 / 120 = 2 seconds, at 240 bpm 1.5. A bpm of zero or less counts as 1,
// so that nothing is divided by zero.
float BaseTime(int bpm) {
    return 1 + 120 / float(std::max(bpm, 1));
}

Barrier Barrier::Of(KeyNoteBaseInfo& note, KeyNoteBaseInfo* next, float speed) {
    constexpr float KEPT_REMAINDER = 0.2f;  // of a rock, below which the last one goes
    Barrier barrier;
    barrier.length = note.GetPathObject()->GetEntireTime() * speed / BARRIER_PIECE;
    barrier.pieces = int(std::ceil(barrier.length));
    // Measures the wall as rounded up, not its exact length: 4 rocks at speed 2 take 0.4 * 4 / 2 =
    // 0.8 seconds, and a long note that starts sooner than that is in the way.
    barrier.isCrowded = next && next->GetKeyNoteKind() == eKeyNoteKind::Long &&
                        next->GetTime() < note.GetTime() + BARRIER_PIECE * float(barrier.pieces) / speed;
    // A single rock stays even when crowded. For longer walls the remainder decides: 3.1 rocks
    // become 3, 3.5 stay 4.
    if (!barrier.isCrowded || barrier.pieces < 2) return barrier;
    float whole = std::floor(barrier.length);
    barrier.pieces = int(whole) + (barrier.length - whole > KEPT_REMAINDER);
    return barrier;
}

// Early and late count alike. The narrowest window is tested first and the limits are exclusive:
// with both rates at 1, 0.05 seconds off is Wow and 0.3 is a Miss.
JudgeType Judge(float secondsOff, float crazyRate, float judgeRate) {
    float off = std::abs(secondsOff);
    if (off < crazyRate * 0.02f) return JudgeType::Crazy;
    if (off < judgeRate * 0.1f) return JudgeType::Wow;
    if (off < judgeRate * 0.2f) return JudgeType::Cool;
    if (off < judgeRate * 0.3f) return JudgeType::Bad;
    return JudgeType::Miss;
}

// ---- The perfect run

PerfectRun::PerfectRun(const Notes& notes, float speed) {
    for (size_t i = 0; i < notes.size(); ++i) {
        KeyNoteBaseInfo& note = *notes[i];
        switch (note.GetKeyNoteKind()) {
            case eKeyNoteKind::Single:
                Strike();
                break;
            case eKeyNoteKind::Chain:
                for (int tap = 0; tap < note.GetHitBeat(); ++tap) Strike();
                break;
            case eKeyNoteKind::Long:
                Barrier barrier = Barrier::Of(note, i + 1 < notes.size() ? notes[i + 1].get() : nullptr, speed);
                longestBarrier = std::max(longestBarrier, barrier.pieces);
                Hold(note.GetTakeBeat());
                break;
        }
    }
}

int PerfectRun::StrikeScore(int combo, bool isFever) {
    int points = Scoring::WithCombo(Scoring::Share(JudgeType::Crazy, Scoring::SINGLE), combo);
    return isFever ? points * 2 : points;
}

void PerfectRun::Strike() {
    // Scores with the fever as it was before this strike. The 34th strike brings the gauge to 102,
    // so the 35th is the first to be doubled.
    score += StrikeScore(++combo, m_isFever);
    if (!m_isFever) m_gauge += FEVER_STEP;
    m_isFever = m_gauge >= FULL_FEVER;
}

void PerfectRun::Hold(int beats) {
    for (int beat = 0; beat < beats; ++beat)
        score += Scoring::WithCombo(Scoring::Share(JudgeType::Crazy, Scoring::BEAT_HELD), ++combo);
}

}  // namespace StoryRules

// ---- The player's run

int StoryScore::Strike(JudgeType judge, int worth, bool isBarrier) {
    // A miss leaves at once: here it is not counted and does not touch the combo or the fever.
    if (judge <= JudgeType::Miss) return 0;
    counts.Add(judge);
    // Bad breaks the combo but still scores, with a combo of 0.
    combo = judge == JudgeType::Bad ? 0 : combo + 1;
    int points = Scoring::WithCombo(Scoring::Share(judge, worth), combo);
    if (!isBarrier && isFever) {
        points *= 2;
        // The points are doubled already, so a weaker strike still gains by the fever that it
        // shortens.
        if (judge != JudgeType::Crazy) LoseFever();
    } else if (!isBarrier && judge == JudgeType::Crazy) {
        // The cap makes the comparison with FULL_FEVER exact: 99 + 3 ends at 100. The strike that
        // fills the gauge is not doubled itself.
        feverGauge = std::min(feverGauge + FEVER_STEP, FULL_FEVER);
        isFever = feverGauge == FULL_FEVER;
    }
    score += points;
    return points;
}

void StoryScore::LoseFever() {
    if (!isFever) return;
    // Fever lasts until the gauge is empty, not just until it is no longer full: from 100 it takes
    // 34 losses of 3.
    feverGauge = std::max(feverGauge - FEVER_STEP, 0);
    isFever = feverGauge > 0;
}
