#pragma once
#include "core/widgets/swipe.h"
#include "platform/scene/component.h"
#include "platform/ui/button.h"

class SpriteAnimation;
class TextureWidget;

// A moving picture that is shown and played on demand.
class SpinObject : public Component {
    COMPONENT(SpinObject)
public:
    void OnCreate() override;
    void Spin();
    void UnSpin();
    float SpinDuration();  // seconds of one run

private:
    Ref<SpriteAnimation> m_spriteAni;
    std::string fixedSpriteName = "navi_basic_btn_";
    std::optional<float> m_spinDuration;
};

// Tells taps from swipes, for whatever moves on by them.
class DragScrollUI : public Component {
    COMPONENT(DragScrollUI)
public:
#define ESCROLLINGDIRECTION_LIST(X) X(Left, 0) X(Right, 1) X(Up, 2) X(Down, 3)
    ENUM_IN_CLASS(eScrollingDirection, ESCROLLINGDIRECTION_LIST)
#undef ESCROLLINGDIRECTION_LIST

    void OnCreate() override;
    void OnPress(bool isPress);

protected:
    virtual void ClickMethod() {}
    virtual void DragScroll(bool isNext) { MoveScroll(isNext); }
    virtual Routine MoveScroll(bool isNext);
    virtual void EndMove() {}

    eScrollingDirection ScrollingDirection = eScrollingDirection::Right;
    Ref<TextureWidget> Texture1, Texture2;
    int m_moveValue = 0;  // the way of one slide

private:
    SwipeReader m_swipe;
};

// Covers the middle of the screen, wherever its object stands.
class BoxColliderToCenter : public Component {
    COMPONENT(BoxColliderToCenter)
public:
    void OnStart() override;
};

class CustomOpenObjectsButton : public Component {
    COMPONENT(CustomOpenObjectsButton)
public:
    void OnClick();

private:
    std::vector<Ref<SceneObject>> ObjectArray;
};

class CustomCloseObjectsButton : public Component {
    COMPONENT(CustomCloseObjectsButton)
public:
    void OnClick();
    void CallOnClick() { OnClick(); }

private:
    std::vector<Ref<SceneObject>> ObjectArray;
};

// A button that templates name by the client's own class.
class Button_Custom : public Button {
    COMPONENT(Button_Custom)
};
