#pragma once
#include "platform/scene/component.h"

class PictureWidget;
class SceneController;

// The banner before a run: its pieces pop up one after another, stay, and fold away.
class ReadyController : public Component {
    COMPONENT(ReadyController)
public:
    void OnCreate() override;
    void PlayReadyAnimation();

    bool WaitForReadyAnimation = false;  // set once the last piece has folded away

private:
    Routine Animate();
    Routine PopUp(size_t piece);
    void SetHeight(size_t piece, float part);

    std::vector<Ref<PictureWidget>> Ready;
    std::vector<int> m_readyHeight;
    std::set<size_t> m_playedAnimation;  // the pieces that still pop up
};

// The menu's button that leads into the story.
class IngameStartButton : public Component {
    COMPONENT(IngameStartButton)
public:
    void OnStartIngame();

private:
    Ref<SceneController> Controller;
};
