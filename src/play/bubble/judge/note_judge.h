#pragma once
#include "play/bubble/chart/key_note_base_info.h"
#include "play/bubble/judge/note_rules.h"

// What the player has made of one note, or of one tap or tick of it.
struct Judgement {
    eInGameJudgeType grade = eInGameJudgeType::Miss;
    bool isDrag = false;  // a tick of a long note
    bool isLast = true;   // nothing more will come of this note
};

// Judges one note from its appearance to its end. It knows neither screen nor clock: it is told the time and what the
// fingers do, and tells its listener what follows.
class NoteJudge {
public:
    class Listener {
    public:
        virtual bool IsFingerOnHead() const = 0;
        virtual bool HasHeadArrived() const = 0;  // at the end of its path
        virtual void OnWindowOpens() = 0;
        virtual void OnPressed(eInGameJudgeType grade) = 0;  // the first press, which grades all that follows
        virtual void OnJudged(const Judgement& judgement) = 0;
        virtual void OnMissed(float secondsLeft) = 0;  // the rest of the note is lost, which counts once
        virtual void OnFinished() = 0;                 // its head can go

    protected:
        ~Listener() = default;
    };

    NoteJudge(KeyNoteRecord note, const NoteRules& rules, Listener& listener)
        : m_note(std::move(note)), m_rules(rules), m_listener(listener) {}

    void Press(float now, float frameTime);
    void Release(float now);
    void Advance(float now);
    void Abandon() { m_isDetermined = m_isFinished = true; }  // a listener may do so: it hears nothing more

    eInGameJudgeType JudgeType() const { return m_grade; }
    bool IsDetermined() const { return m_isDetermined; }  // missed, or played to its end
    bool IsFinished() const { return m_isFinished; }
    bool IsLostByItsPress() const;
    float ChainEnds() const;  // when its last tap would be missed
    int TapsLeft() const { return m_note->GetHitBeat() - m_taps; }

private:
    bool Is(eKeyNoteKind kind) const { return m_note->GetKeyNoteKind() == kind; }
    int TickCount() const { return m_note->GetTakeBeat() - 1; }
    float Beats(int count) const { return m_note->GetBeatTime() * float(count); }
    void Judge(const Judgement& judgement);
    void Miss(float secondsLeft);
    void Finish();
    void AdvanceLong(float now);
    void AdvanceChain(float now);

    KeyNoteRecord m_note;
    const NoteRules& m_rules;
    Listener& m_listener;
    eInGameJudgeType m_grade = eInGameJudgeType::Miss;
    int m_taps = 0;
    int m_ticks = 0;
    bool m_isOpen = false;
    bool m_isHeld = false;
    bool m_isDetermined = false;
    bool m_isFinished = false;
};
