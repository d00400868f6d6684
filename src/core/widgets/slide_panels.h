#pragma once
#include "platform/scene/component.h"

class TweenPosition;

// Gives its object a way in from the left, which code or a template starts.
class CustomSlidePanel : public Component {
    COMPONENT(CustomSlidePanel)
public:
    void OnCreate() override;

private:
    Ref<TweenPosition> m_TweenPos;
};

// Remembers which slide panel was opened last.
class SlidePanelManager : public Component {
    COMPONENT(SlidePanelManager)
public:
#define OPEN_PANEL_TYPE_LIST(X) X(None, 0) X(A, 1) X(B, 2) X(C, 3)
    ENUM_IN_CLASS(OpenPanelType, OPEN_PANEL_TYPE_LIST)
#undef OPEN_PANEL_TYPE_LIST

    static Ref<SlidePanelManager> Inst() {
        return g_Inst;
    }
    void OnCreate() override {
        g_Inst = this;
    }
    void OpenSlidePanel(OpenPanelType panel) {
        m_openPanelType = panel;
    }
    OpenPanelType OpenPanel() const {
        return m_openPanelType;
    }

private:
    static Ref<SlidePanelManager> g_Inst;
    OpenPanelType m_openPanelType = OpenPanelType::None;
};

// The places between which a layout of endless rows moves.
class EndlessScrollView : public Component {
    COMPONENT(EndlessScrollView)
public:
    Ref<SceneObject> TopObj, OverTopObj, BottomObj, OverBottomObj;
    bool IsHorizental = false;
};
