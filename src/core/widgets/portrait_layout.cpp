/*
 * Moves or hides objects when the screen turns; the base class subscribes, the subclasses react.
 */
#include "core/widgets/portrait_layout.h"

#include "events/event_hub.h"
#include "platform/render/window.h"
#include "platform/ui/panel.h"

REFLECT(PortraitLayout, Component)
REFLECT(PortraitBackgroundUI, PortraitLayout)
REFLECT(PortraitCameraUI, PortraitLayout)
REFLECT(PortraitBlankUI, PortraitLayout)

void PortraitLayout::OnCreate() {
    EventHub::OnRotateScreen.Add(this, &PortraitLayout::OnRotateScreen);
}

float PortraitLayout::Offset() {
    constexpr float WIDTH = 1280, HEIGHT = 720;
    glm::vec2 screen(ScreenSize());
    // The layout is scaled to the full width: a screen of 640 x 1280 is 2560 units high, so the
    // offset is (2560 - 720) / 2 = 920.
    return (WIDTH / screen.x * screen.y - HEIGHT) / 2;
}

void PortraitBackgroundUI::OnRotateScreen(bool isPortrait) {
    Object().SetLocalPosition({0, isPortrait ? Offset() : 0, 0});
}

void PortraitCameraUI::OnCreate() {
    PortraitLayout::OnCreate();
    // The event tells of turns, so a screen that is upright from the start is handled here.
    if (ScreenSize().y > ScreenSize().x) OnRotateScreen(true);
}

void PortraitCameraUI::OnRotateScreen(bool isPortrait) {
    Object().SetLocalPosition({0, isPortrait ? -Offset() : 0, 0});
}

void PortraitBlankUI::OnRotateScreen(bool isPortrait) {
    Object().Get<Panel>()->SetAlpha(isPortrait ? 0 : 1);
}
