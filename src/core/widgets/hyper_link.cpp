#include "core/widgets/hyper_link.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_manager.h"
#include "platform/device/device.h"
#include "platform/ui/label.h"
#include "platform/ui/ui_input.h"

REFLECT(HyperLinkArea, Component, FIELDS(TextEnumID_URL), METHODS(OnClick))
REFLECT(HyperLinkLabel, Component, METHODS(OnClick))

void HyperLinkArea::OnClick() {
    Device::OpenAddress(TextManager::GetText(TextEnumID_URL));
}

void HyperLinkLabel::OnCreate() {
    label = Object().GetInChildren<Label>();
}

void HyperLinkLabel::OnClick() {
    std::string userName = label ? label->LinkAt(UiInput::LastWorldPosition()) : "";
    if (userName.empty() || SceneManager::InGameMode()) return;
    UIManager& ui = *UIManager::Inst();
    PlayerInfo& player = *PlayerInfo::Inst();
    if (player.IsAnonymousMode() || player.InRankingMatchRoom)
        ui.Popup_Message(TextEnum::Error_CannotUseThisGameMode);
    else
        OpenTooltip(userName);
}

void HyperLinkLabel::OpenTooltip(const std::string& userName) {
    // pending: UserTooltipPopup.Init (userName; by OpenWindow of POPUP_USERTOOLTIP, a lasting popup, holding nothing)
    OnTooltip();
}
