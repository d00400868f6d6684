/*
 * Switches the event window between two pages by a single flag, which sets both pages and both
 * button sprites together.
 */
#include "lobby/events/event_ui.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/tweens.h"

REFLECT(EventUI, SlideWindow, FIELDS(EventTap_Obj, TutorialTap_Obj, m_EventTap_Button, m_TutorialTap_Button),
        METHODS(OpenEventTap, OpenTutorialTap))

void EventUI::OnCreate() {
    TakeSide();
    SlideWindow::OnCreate();
    // The window starts out hidden, after the base class has done its own creation step.
    Object().SetActive(false);
}

void EventUI::OpenTap(bool isEvent) {
    using Sprites = ResourcesFileDefine::EventUI;
    EventTap_Obj->SetActive(isEvent);
    TutorialTap_Obj->SetActive(!isEvent);
    m_EventTap_Button->SetNormalSprite(isEvent ? Sprites::EventTapButton_On : Sprites::EventTapButton_Off);
    m_TutorialTap_Button->SetNormalSprite(isEvent ? Sprites::TutorialTapButton_Off : Sprites::TutorialTapButton_On);
}

void EventUI::BlockEventTap() {
    // Takes away the button and the page but opens no other one; a later OpenEventTap would
    // activate the page again.
    m_EventTap_Button->Object().SetActive(false);
    EventTap_Obj->SetActive(false);
}
