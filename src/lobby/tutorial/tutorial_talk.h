#pragma once
#include "platform/scene/component.h"

class Atlas;
class Label;
class Panel;
class Sprite;
class TouchBox;
class Tween;
struct TutorialCommmentInfo;

// The mascot of the lessons: it comes in, says a step with its picture and waits for a tap, and dances in the corner
// while the player practises what it has said last.
class TutorialTalk : public Component {
    COMPONENT(TutorialTalk)
public:
    void OnCreate() override;

    void SetCaptionAtlas(std::shared_ptr<Atlas> atlas);
    Routine Enter(std::string picture);
    Routine Say(TutorialCommmentInfo step);  // over with the tap
    Routine Leave();
    double ExitSeconds() const;
    void ShowBox(bool isShown);
    void Dance(bool isDancing);
    void ShowRound(int round, int rounds);  // of the practice

    void NextPhase();  // the tap

private:
    Ref<Sprite> Ruzizoz, Mascot, Finger, Caption;
    Ref<Tween> m_entrance, m_nameFade;
    Ref<Panel> TalkBoxPanel;
    Ref<Label> TalkBoxLabel, m_task, m_round;
    Ref<SceneObject> m_practice;
    Ref<TouchBox> m_backgroundCollider;
    bool m_isWaiting = false;
    Routine m_finger, m_dance;
};
