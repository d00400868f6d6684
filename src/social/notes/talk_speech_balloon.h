#pragma once
#include "platform/scene/scene_object.h"

class Button;
class Label;
class NoteBoard;
class Sprite;
struct TalkInfo;

// A note in a balloon that is as high as its text.
class TalkSpeechBalloon : public Component {
    COMPONENT(TalkSpeechBalloon)
public:
#define SPEECH_BALLOON_TYPE_LIST(X) X(NONE, 0) X(ME, 1) X(SYSTEM, 2) X(OTHER, 3) X(NOTICE, 4)
    ENUM_IN_CLASS(SpeechBalloon_TYPE, SPEECH_BALLOON_TYPE_LIST)
#undef SPEECH_BALLOON_TYPE_LIST

    virtual void SetText(const TalkInfo& note);
    int Height() const;
    // In a guest book the owner's notes stand on the right, everywhere else the player's own.
    static SpeechBalloon_TYPE KindOf(const TalkInfo& note);

protected:
    virtual void SpeechBalloonUpdate(SpeechBalloon_TYPE kind);

private:
    Ref<Sprite> m_SpeechBalloon;
    Ref<Label> m_Talk, m_Wirter;
    Ref<SceneObject> m_TR;                       // what stands aside, by kind
    std::string m_Sprites = "cha_guest_serif_";  // with "me", "other" or "gm" after it
};

// One that can be deleted from its board.
class GuestBook_Talk : public TalkSpeechBalloon {
    COMPONENT(GuestBook_Talk)
public:
    void SetText(const TalkInfo& note) override;
    void Delete();

protected:
    void SpeechBalloonUpdate(SpeechBalloon_TYPE kind) override;

private:
    NoteBoard& Board() const;

    Ref<SceneObject> m_Del;
    uint64_t m_TalkUID = 0;
};
