#pragma once
#include "platform/scene/routine.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

class InGame_KeyNote;
enum class eInGameJudgeType : int;

// A part of a note. It stays active, and is shown and hidden by its sprite's alpha.
class InGame_KeyNoteBase : public Component {
    COMPONENT(InGame_KeyNoteBase)
public:
    void SetDepth(int depth) { Sprite->SetDepth(depth); }
    glm::vec3 GetPosition() const { return Object().LocalPosition(); }
    bool IsShown() const { return Sprite->Alpha() > 0; }
    virtual void EnableGameObject() { Sprite->SetAlpha(1); }
    virtual void DisableGameObject() { Sprite->SetAlpha(0); }

    Ref<::Sprite> Sprite;
    Ref<InGame_KeyNote> KeyNote;
};

// Closes in on the head, and meets it just before the note's time.
class InGame_KeyNoteRing : public InGame_KeyNoteBase {
    COMPONENT(InGame_KeyNoteRing)
public:
    void ShowRing(float time);

private:
    Routine CheckRingTime(float time);
    Routine m_closing;
};

// Points to the next note.
class InGame_KeyNoteArrow : public InGame_KeyNoteBase {
    COMPONENT(InGame_KeyNoteArrow)
public:
    void Init(float angle, glm::vec3 pos);
    void EnableGameObject() override;  // only once it has been placed
    void DisableGameObject() override;

private:
    bool mIsInited = false;
};

// The taps that a chain still needs.
class InGame_KeyNoteChain : public InGame_KeyNoteBase {
    COMPONENT(InGame_KeyNoteChain)
public:
    void SetChain(int hitBeat);
    void DecreaseChain(int remainBeat);
    void DisableChain();  // it was missed

private:
    void ShowCount(int count);
    Ref<TweenScale> Scale;
};

// The end of a long note's path.
class InGame_KeyNoteTail : public InGame_KeyNoteBase {
    COMPONENT(InGame_KeyNoteTail)
public:
    void Init(glm::vec3 pos);
    void SetPos(glm::vec3 pos) { Object().SetLocalPosition(pos); }
    void DisableTail();  // it was missed
};

// The grade's word: it pops up on the head, then drifts upward and fades.
class InGame_KeyNoteJudge : public InGame_KeyNoteBase {
    COMPONENT(InGame_KeyNoteJudge)
public:
    void OnCreate() override;
    void ShowJudge(eInGameJudgeType type);
    void WaitMissJudge(float time, glm::vec3 position);  // stays there for so long, while the head travels on
    void FadeOutTween();
    void DisableGameObject() override;

private:
    void PlaceOn(SceneObject& parent, glm::vec3 position, float fadeDelay);

    Ref<TweenScale> Scale;
    Ref<TweenAlpha> Alpha;
    Ref<TweenPosition> Position;
};
