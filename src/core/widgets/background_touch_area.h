#pragma once
#include "platform/scene/component.h"

class TouchBox;

// What lies behind the notes while a Bubble song is played: a tap that meets no note sounds too.
class TestBackgroundTouchArea : public Component {
    COMPONENT(TestBackgroundTouchArea)
public:
    static Ref<TestBackgroundTouchArea> Inst() { return m_Inst; }
    void OnCreate() override;

    void SetTouchable(bool isTouchable);
    void OnPress(bool isPressed);

private:
    static Ref<TestBackgroundTouchArea> m_Inst;
    Ref<TouchBox> m_box;
    bool m_enableTouch = false;
};
