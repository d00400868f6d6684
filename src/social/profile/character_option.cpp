/*
 * Runs the options popup of the card and the popup for a new nickname. Confirm checks the name,
 * asks the player and sends the request, but doesn't close the popup; that happens when
 * OnChangeNickName reports the player's own UID.
 */
#include "social/profile/character_option.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/name_rules.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "requests/user_info_types.h"
#include "shop/catalogue/shop_ui.h"

REFLECT(CharacterOption, Popup_Base, METHODS(Close, ChangeNickName))
REFLECT(NickNameChange, Popup_Base, METHODS(Confirm, Cancel))

void CharacterOption::Close() {
    UIManager::Inst()->Remove(UITYPE::CHARACTERINFO_OPTOIN);
}

void CharacterOption::ChangeNickName() {
    UIManager::Inst()->PopupUI(UITYPE::NICKNAME_CHANGE);
    Close();
}

// ---- The new name

void NickNameChange::OnCreate() {
    m_Input = Object().GetInChildren<InputField>(true);
    ListenToClosing();
    EventHub::OnChangeNickName.Add(this, &NickNameChange::HandleOnChangeNickName);
}

Routine NickNameChange::Confirm() {
    std::string name = m_Input->Value();
    // A faulty name ends here with its message, before the player is asked, and the popup stays
    // open for another try.
    if (std::optional<TextEnum> fault = NameRules::NicknameFault(name))
        co_return UIManager::Inst()->Popup_Message(*fault);
    if (co_await AskYesOrNo(TextManager::GetText(TextEnum::ChangeNick_Popup, name)))
        ItemManager::Func()->ChangeNick(name);
}

void NickNameChange::Cancel() {
    CloseAs(UITYPE::NICKNAME_CHANGE);
}

void NickNameChange::HandleOnChangeNickName(uint32_t uid, const std::string&) {
    // The event is raised for other players too, and their new names must not close this popup.
    if (uid == PlayerInfo::Inst()->m_UID) TakeNewName();
}

// It has cost a ticket.
Routine NickNameChange::TakeNewName() {
    constexpr int TICKET = 8;
    // The inventory is fetched first, so that the shop counts the tickets that are left. Without a
    // shop in the scene only the popup is closed.
    co_await ItemManager::Fetch(USERINFO_TYPE::GENERAL_INVEN);
    if (Ref<ShopUI> catalogue = Scene::FindFirst<ShopUI>()) catalogue->PurchasedItem(TICKET, TABLE_TYPE::GENERAL);
    Cancel();
}
