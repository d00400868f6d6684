#pragma once
#include "core/widgets/slide_window.h"

class Button;

// The event window, with one page for the event quests and one for the lessons. It keeps the page last chosen.
class EventUI : public SlideWindow {
    COMPONENT(EventUI)
public:
    EventUI() : SlideWindow(MenuState::EVENT_UI, HALF) {}
    void OnCreate() override;
    void OnStart() override { OpenTutorialTap(); }

    void OpenEventTap() { OpenTap(true); }
    void OpenTutorialTap() { OpenTap(false); }
    void BlockEventTap();

private:
    void OpenTap(bool isEvent);

    Ref<SceneObject> EventTap_Obj, TutorialTap_Obj;
    Ref<Button> m_EventTap_Button, m_TutorialTap_Button;
};
