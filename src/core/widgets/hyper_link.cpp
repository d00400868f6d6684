/*
 * Handles taps on links: one component opens an address looked up by text number, the other finds
 * the link under the last touch and opens the tooltip of the player it names.
 */
#include "core/widgets/hyper_link.h"

#include "app/scene_manager.h"
#include "core/texts/text_manager.h"
#include "platform/device/device.h"
#include "platform/ui/label.h"
#include "platform/ui/ui_input.h"
#include "social/chat/chat_lines.h"
#include "social/tooltip/user_tooltip_popup.h"

REFLECT(HyperLinkArea, Component, FIELDS(TextEnumID_URL), METHODS(OnClick))
REFLECT(HyperLinkLabel, Component, METHODS(OnClick))

void HyperLinkArea::OnClick() {
    Device::OpenAddress(TextManager::GetText(TextEnumID_URL));
}

void HyperLinkLabel::OnCreate() {
    label = Object().GetInChildren<Label>();
}

void HyperLinkLabel::OnClick() {
    std::string userName = label ? ChatLines::NameOfLink(label->LinkAt(UiInput::LastWorldPosition())) : "";
    // An empty name, as when there is no label, ends the tap here.
    if (userName.empty() || SceneManager::InGameMode()) return;
    // The hook for subclasses runs only if the popup reports that it opened.
    if (UserTooltipPopup::OpenFromRoom(userName)) OnTooltip();
}
