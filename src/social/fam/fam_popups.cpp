/*
 * Runs the popups for a fam's paid actions: handing it over, renaming it and founding one.
 * Confirming starts a routine kept in m_request, and further touches are ignored while it runs.
 * The routine checks the input, asks where a question is needed, waits for FamManager's request,
 * then fetches the inventory anew and closes the popup. A refusal or a no ends the routine early
 * and leaves the popup open with its input. The handover list marks the chosen member by asking
 * its popup for the selected UID.
 */
#include "social/fam/fam_popups.h"

#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/name_rules.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "requests/user_info_types.h"
#include "shop/catalogue/shop_ui.h"
#include "social/fam/fam_manager.h"

REFLECT(FamOption, Popup_Base, METHODS(Close, HandOver, Rename))
REFLECT(FamItemPopup, Popup_Base)
REFLECT(FamHandover, FamItemPopup, FIELDS(m_List), METHODS(Confirm, Cancel))
REFLECT(FamHandoverItem, FamMemberRow, FIELDS(m_Focus), METHODS(OnClick))
REFLECT(FamNameChange, FamItemPopup, FIELDS(m_Input), METHODS(Confirm, Cancel))
REFLECT(Popup_FamCreate, FamItemPopup, FIELDS(m_Input), METHODS(Create, Cancel))

Routine FamItemPopup::PurchasedItem(int itemID) {
    // Waits for the inventory before telling the shop, which would otherwise be updated while the
    // old count still stands. The shop may not be open at all.
    co_await ItemManager::Fetch(USERINFO_TYPE::GENERAL_INVEN);
    if (Ref<ShopUI> catalogue = Scene::FindFirst<ShopUI>()) catalogue->PurchasedItem(itemID, TABLE_TYPE::GENERAL);
}

// ---- What the master can do

void FamOption::Close() {
    UIManager::Inst()->Remove(UITYPE::FAM_OPTION);
}

void FamOption::HandOver() {
    UIManager::Inst()->PopupUI(UITYPE::FAM_HANDOVER);
    Close();
}

void FamOption::Rename() {
    UIManager::Inst()->PopupUI(UITYPE::FAM_NAME_CHANGNE);
    Close();
}

// ---- Handing it over

void FamHandover::Select(uint32_t uid) {
    // Has to be stored before the list is updated, since the rows compare their UID with
    // SelectItem() while they are filled.
    m_SelectItem = uid;
    m_List->DataUpdate();
}

void FamHandover::Confirm() {
    // A UID of 0 means that nobody has been chosen yet.
    if (m_SelectItem == 0) return UIManager::Inst()->Popup_Message(TextEnum::Fam_PopupMessage_Handover_Error01);
    if (!m_request.IsRunning()) m_request = AskAndHandOver();
}

Routine FamHandover::AskAndHandOver() {
    // Copied so that the member named in the question is the one who gets the fam, even if the
    // selection changes meanwhile.
    uint32_t heir = m_SelectItem;
    std::string question = TextManager::GetText(TextEnum::Fam_PopupMessage_Handover01, PlayerInfo::Inst()->m_FamName,
                                                FamManager::Inst()->GetName(heir));
    // The request goes out after a yes. Unless it succeeds as well, neither the inventory is
    // fetched nor the popup closed.
    if (!co_await AskYesOrNo(question) || !co_await FamManager::Inst()->ChangeFamMaster(heir)) co_return;
    co_await PurchasedItem(GameDefine::FamItem_HandoverID);
    UIManager::Inst()->CloseSlideMenu();
    Cancel();
}

void FamHandover::Cancel() {
    CloseAs(UITYPE::FAM_HANDOVER);
}

void FamHandoverItem::SetInfo(const FamMemberInfo& info) {
    FamMemberRow::SetInfo(info);
    // Runs for each row at a refill, so the mark leaves the row chosen before and appears on the
    // new one.
    m_Focus->SetActive(info.UID == Object().GetInParents<FamHandover>(true)->SelectItem());
}

void FamHandoverItem::OnClick() {
    // The player can't be their own heir; the message leaves an earlier selection as it was.
    if (m_Info.UID == PlayerInfo::Inst()->m_UID)
        return UIManager::Inst()->Popup_Message(TextEnum::Fam_PopupMessage_Handover_Error02);
    Object().GetInParents<FamHandover>(true)->Select(m_Info.UID);
}

// ---- Names

// The name, or a word about what is wrong with it.
static std::optional<std::string> CheckedFamName(InputField& input) {
    std::string name = input.Value();
    // An empty result means that the name keeps the rules.
    std::optional<TextEnum> fault = NameRules::FamNameFault(name);
    if (!fault) return name;
    UIManager::Inst()->Popup_Message(*fault);
    return std::nullopt;
}

void FamNameChange::Confirm() {
    if (!m_request.IsRunning()) m_request = AskAndRename();
}

Routine FamNameChange::AskAndRename() {
    // A faulty name ends the routine at once, so m_request is free again for the next try.
    std::optional<std::string> name = CheckedFamName(*m_Input);
    if (!name) co_return;
    std::string question = TextManager::GetText(TextEnum::Fam_PopupMessage_FamNameChange01, *name);
    if (!co_await AskYesOrNo(question) || !co_await FamManager::Inst()->ChangeFamName(*name)) co_return;
    co_await PurchasedItem(GameDefine::FamItem_NameChangeID);
    Cancel();
}

void FamNameChange::Cancel() {
    CloseAs(UITYPE::FAM_NAME_CHANGNE);
}

void Popup_FamCreate::Create() {
    if (!m_request.IsRunning()) m_request = Found();
}

// The window of the new fam can be opened as soon as this has closed.
Routine Popup_FamCreate::Found() {
    std::optional<std::string> name = CheckedFamName(*m_Input);
    if (!name || !co_await FamManager::Inst()->CreateFam(*name)) co_return;
    UIManager::Inst()->Popup_Message(TextEnum::Fam_Success);
    // The details are read if the first read succeeds. A failure in either doesn't stop the steps
    // below, because the fam has been founded and the item used by now.
    if (co_await FamManager::Inst()->UpdatePlayerFam()) co_await FamManager::Inst()->UpdatePlayerFam_Detail();
    co_await PurchasedItem(GameDefine::CreateFamItemID);
    Cancel();
}

void Popup_FamCreate::Cancel() {
    CloseAs(UITYPE::POPUP_FAM_CREATE);
}
