#pragma once
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/judge/bubble_score.h"

// Keeps the score of a Bubble song, and pops the combo up on the note that was hit last.
class ComboManager : public Component {
    COMPONENT(ComboManager)
public:
    static Ref<ComboManager> Inst() { return m_Inst; }
    void OnCreate() override;
    void OnLateFrame() override;
    void Init(int depth);

    // As BubbleScore counts it. The number follows `head` for as long as that has its note.
    void Count(eInGameJudgeType type, int currentBeat, int nextBeat, bool isDrag, Ref<SceneObject> head);
    void InitCombo() { m_score.BreakCombo(); }
    void AddScore(uint32_t points) { m_score.AddScore(points); }
    void SetNextBeat(int beat) { m_score.SetNextBeat(beat); }
    void SetMissionComboCount(int count) { m_score.StartMission(count); }
    MISSION_JUDGE JudgeMission() { return m_score.JudgeMission(); }

    uint32_t GetScore() const { return m_score.Score(); }
    uint32_t GetCombo() const { return m_score.Combo(); }
    int GetMissionCombo() const { return m_score.MissionCombo(); }
    int GetMissionComboCount() const { return m_score.MissionComboCount(); }
    NoteResult GetNoteResult() const { return m_score.Result(); }

    void TranslateAlpha();  // after the pop
    void Hide();

private:
    void ShowDigits(eInGameJudgeType type);

    static Ref<ComboManager> m_Inst;
    Ref<TweenScale> Scale;
    Ref<TweenPosition> Position;
    Ref<TweenAlpha> Alpha;
    std::vector<Ref<Sprite>> Digits;  // the ones first
    BubbleScore m_score{KeyNoteInfo::Inst()};
    Ref<SceneObject> m_followed;
};
