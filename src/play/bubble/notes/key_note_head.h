#pragma once
#include "play/bubble/judge/note_judge.h"
#include "play/bubble/notes/key_note_parts.h"

class TouchBox;
struct UiTouch;

// The disc that the player touches. It tells the judge what the fingers do, and shows what the judge finds.
class InGame_KeyNoteHead : public InGame_KeyNoteBase, private NoteJudge::Listener {
    COMPONENT(InGame_KeyNoteHead)
public:
    void Init();     // for the note that has just been set
    void GiveWay();  // to another note: a mission that it should have closed is closed now
    void Forget();   // nothing more comes of its note
    void DisableGameObject() override;
    void OnPress(bool isPressed);
    void OnFrame() override;

    // When a note's mission would be over, were it the last.
    static float GetEndTime(const KeyNoteBaseInfo& info);

private:
    bool IsFingerOnHead() const override;
    bool HasHeadArrived() const override;
    void OnWindowOpens() override;
    void OnPressed(eInGameJudgeType grade) override;
    void OnJudged(const Judgement& judgement) override;
    void OnMissed(float secondsLeft) override;
    void OnFinished() override;

    void Travel(float now);
    void EndDrag();
    void EndMissionsPlay();
    void CloseMission();

    Ref<TouchBox> mBox;
    std::optional<NoteJudge> m_judge;
    std::shared_ptr<UiTouch> m_finger;  // the one that holds a long note
    std::optional<float> m_travelled;   // seconds on its path
    std::optional<float> m_playEnds;    // when the head of a mission's last note goes, once that is played
    bool m_isDragging = false;
    bool m_closesMission = false;
};
