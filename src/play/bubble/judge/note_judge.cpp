/*
 * Turns presses, releases and the passing time into grades, misses and an end for one note. Press
 * grades the first touch, and Advance opens the window, misses a note that nobody touched and then
 * applies the rules for long or chain notes. What they find goes out through Judge or Miss, and
 * Finish tells the listener that the head can go. m_isDetermined stops further judging, while
 * m_isFinished comes with it or later: the head of a lost long note still has to travel to its
 * end.
 */
#include "play/bubble/judge/note_judge.h"

void NoteJudge::Press(float now, float frameTime) {
    if (m_isDetermined) return;
    m_isHeld = true;
    // Only a chain counts further taps. They all reuse the grade of the first, as m_grade is set
    // once.
    if (m_taps > 0 && !Is(eKeyNoteKind::Chain)) return;
    if (m_taps++ == 0) {
        m_grade = m_rules.Grade(now - m_note->GetTime(), frameTime);
        m_listener.OnPressed(m_grade);
    }
    if (IsLostByItsPress()) {
        Miss(m_note->GetTime() + m_note->GetDuration() - now);
        if (Is(eKeyNoteKind::Chain)) Finish();
        return;
    }
    // A take beat of 1 gives no ticks, so the press alone completes such a long note.
    bool isLast = Is(eKeyNoteKind::Long) ? TickCount() == 0 : m_taps == m_note->GetJudgementCount();
    Judge({m_grade, false, isLast});
}

bool NoteJudge::IsLostByItsPress() const {
    return m_rules.isPatient && m_taps > 0 && m_grade == eInGameJudgeType::Miss && !Is(eKeyNoteKind::Single);
}

void NoteJudge::Release(float now) {
    // A finger may still be down from the note that this head showed before.
    if (!m_isHeld) return;
    Advance(now);  // touches come before the frame's ticks, which were still held
    m_isHeld = false;
    // With a take beat of 5 there are 4 ticks. Letting go after the first loses 3 beats.
    if (Is(eKeyNoteKind::Long) && !m_rules.isPatient) Miss(Beats(TickCount() - m_ticks));
}

void NoteJudge::Advance(float now) {
    if (m_isFinished) return;
    float time = m_note->GetTime();
    if (now >= time - m_rules.opensEarly && !std::exchange(m_isOpen, true)) m_listener.OnWindowOpens();

    // A patient long note may be picked up late, so the first tick decides instead of this limit.
    bool waitsForTick = Is(eKeyNoteKind::Long) && m_rules.isPatient && TickCount() > 0;
    if (now >= time + NoteRules::MISSED_LATE && m_taps == 0 && !m_isDetermined && !waitsForTick) {
        // The word is gone when the note is, though it fades later than it is told.
        constexpr float FADE_DELAY = 0.2f;
        Miss(m_note->GetDuration() - FADE_DELAY);
        if (Is(eKeyNoteKind::Single)) Finish();
    }
    if (Is(eKeyNoteKind::Long)) AdvanceLong(now);
    if (Is(eKeyNoteKind::Chain)) AdvanceChain(now);
}

void NoteJudge::AdvanceLong(float now) {
    // A slow frame can pass several ticks: for a note at 10 with beats of 0.5, a step to 11.1
    // judges those at 10.5 and 11.
    while (!m_isDetermined && m_ticks < TickCount() && now >= m_note->GetTime() + Beats(m_ticks + 1)) {
        if (!m_isHeld || !m_listener.IsFingerOnHead()) {
            Miss(Beats(TickCount() - m_ticks));
            break;
        }
        ++m_ticks;
        Judge({m_grade, true, m_ticks == TickCount()});
    }
    // The head of a note that is lost travels on to its end.
    if (m_isDetermined && m_listener.HasHeadArrived()) Finish();
}

float NoteJudge::ChainEnds() const {
    float lastTap = m_note->GetInterval() * float(m_note->GetHitBeat() - 1);
    // Four taps 0.25 apart from 10 put the last at 10.75, so the chain is lost at 11.05.
    float allowed = lastTap + NoteRules::MISSED_LATE;
    if (m_rules.isPatient) allowed = m_note->GetDuration() + (m_isDetermined ? 0 : NoteRules::MISSED_LATE);
    return m_note->GetTime() + allowed;
}

void NoteJudge::AdvanceChain(float now) {
    if (now < ChainEnds()) return;
    Miss(m_rules.isPatient ? 0 : m_note->GetDuration());
    Finish();
}

void NoteJudge::Judge(const Judgement& judgement) {
    if (m_isFinished) return;
    // Set before the listener hears of it, so that it can already ask whether the note is decided.
    m_isDetermined = judgement.isLast;
    m_listener.OnJudged(judgement);
    if (judgement.isLast) Finish();
}

void NoteJudge::Miss(float secondsLeft) {
    if (std::exchange(m_isDetermined, true)) return;
    m_listener.OnMissed(secondsLeft);
}

void NoteJudge::Finish() {
    if (!std::exchange(m_isFinished, true)) m_listener.OnFinished();
}
