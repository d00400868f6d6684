/*
 * Carries a picked result from the question to the finished item, and handles the waiting time
 * afterwards. ShowPopup asks, SubmitPopup checks, AskReceiver looks at the receiver of a gift, and
 * Create plays the show, sends the request and fetches the lists anew. ResetTimer counts the wait
 * down and BuyReset cuts it short; both end in ResetCoolTime. The selection made in the popup has
 * to stay in place until Create is through.
 */
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "requests/feedback.h"
#include "requests/shop/net_component_create_item.h"
#include "requests/social/net_component_character_info.h"
#include "shop/catalogue/shop_ui.h"
#include "shop/crafting/blacksmith.h"
#include "shop/crafting/blueprint.h"
#include "shop/crafting/crafting_slots.h"
#include "shop/scene/menu_bar_shop.h"
#include "social/contacts/contact_panel.h"

// ---- The question before something is made

void Blueprint::OpenCreatePopup() {
    ShowPopup(false);
}

void Blueprint::OpenSendPopup() {
    ShowPopup(true);
}

void Blueprint::ShowPopup(bool isSendItem) {
    m_materialPopup->Close();
    // The lines below, and later Create, use m_itemInfo and m_createItemInfo without a test; this
    // check stands for them.
    if (m_optionalSelectSlot < 0) return Feedback::Message(TextEnum::Blueprint_Error_NotSelect);
    m_isSendItem = isSendItem;
    ProducePopupSprite->SetSpriteName(isSendItem ? "popup_gift_base" : "popup_basic_base");
    ProducePopupSprite->MakePixelPerfect();
    float buttonsY = isSendItem ? -120 : -85;
    YesButton->SetLocalPosition({-100, buttonsY, 0});
    NoButton->SetLocalPosition({100, buttonsY, 0});
    MessageLabel->SetText(TextManager::GetText(isSendItem ? TextEnum::Blueprint_InputID : TextEnum::Blueprint_Create,
                                               m_itemInfo->ItemName.str()));
    MessageLabel->Object().SetLocalPosition({0, isSendItem ? 50.f : 40.f, 0});
    NameInput->Object().SetActive(isSendItem);
    m_contacts->Object().SetActive(isSendItem);
    PopupPanel->SetAlpha(1);
}

void Blueprint::CancelPopup() {
    m_contacts->Reset();
    PopupPanel->SetAlpha(0);
}

void Blueprint::SubmitPopup() {
    // The panel is hidden by its alpha, so 0 means that no question is open. A second press during
    // the making is dropped too.
    if (PopupPanel->Alpha() == 0 || m_making.IsRunning()) return;
    m_contacts->Reset();
    std::string receiver = m_isSendItem ? NameInput->Value() : "";
    // An empty receiver tells Create that the item is for the player, so a gift without a name
    // must not get that far. The panel stays open for another try.
    if (m_isSendItem && Text::Trim(receiver).empty()) return Feedback::Message(TextEnum::Friend_ADD_Error_NameEmpty);
    PopupPanel->SetAlpha(0);
    if (m_isSendItem) return void(m_making = AskReceiver(receiver));
    GENDER gender = CustomFunction::GetGender(m_createItemInfo->Figure);
    // A figure of no gender fits everyone. For the others a mismatch ends here, with the panel
    // already closed.
    if (gender != GENDER::NONE && gender != PlayerInfo::Inst()->m_Gender)
        return Feedback::Message(TextEnum::Blueprint_Error_Gender);
    m_making = Create("");
}

// Clothes must fit the receiver. Whether there is one at all matters to the server for the rest.
Routine Blueprint::AskReceiver(std::string receiver) {
    Busy busy = Busy::SpinnerAndNoTouch();
    Outcome answer = co_await m_NetReqGender->ReqGender(receiver, {});
    busy.End();
    // No answer at all ends it here, whereas a refusal is an answer and is judged below.
    if (!answer.IsAnswered()) co_return;
    GENDER gender = CustomFunction::GetGender(m_createItemInfo->Figure);
    if (gender != GENDER::NONE) {
        if (!answer) co_return Feedback::Message(TextEnum::User_Error_NotFind);
        // The gender is read from the rest of the answer, and so only after a refusal has been
        // ruled out.
        if (GENDER(answer.Rest.ReadAsByte()) != gender) co_return Feedback::Message(TextEnum::Blueprint_Error_Gender);
    }
    // Awaited, not started apart, so that m_making runs until the gift is done and SubmitPopup
    // stays shut.
    co_await Create(receiver);
}

// ---- The making. The server hears of it at the end of the show, so whoever leaves before that has lost nothing.

Routine Blueprint::Create(std::string receiver) {
    // From here Exit does nothing, which keeps the selection alive across the pauses below.
    m_isNowCreating = true;
    MainContainer->SetActive(false);
    m_blacksmith->Object().SetActive(true);
    co_await m_blacksmith->ShowBlacksmith(m_itemInfo->IconABInfo, m_itemInfo->IsSmallSizeIcon);

    FIGURE figure = m_createItemInfo->Figure;
    Busy busy = Busy::Spinner();
    Reply reply = receiver.empty() ? m_NetCreateItem->Create(m_itemTable->SlotNum, figure)
                                   : m_NetCreateItem->Gift(receiver, m_itemTable->SlotNum, figure);
    Outcome outcome = co_await reply;
    // Both lists are fetched whatever the outcome, and before RefreshShop, so that its cells are
    // drawn from the new counts.
    co_await ItemManager::Fetch(USERINFO_TYPE::MATERIAL_INVEN);
    co_await ItemManager::Fetch(USERINFO_TYPE::BLUEPRINT_INVEN);
    busy.End();
    if (outcome && !receiver.empty())
        Feedback::Message(TextManager::GetText(TextEnum::Success_SendItem, receiver, m_itemInfo->ItemName.str()));
    m_blacksmith->CloseBlacksmith();
    RefreshShop();
    // Must come before Exit, which would otherwise return at once and leave the popup standing.
    m_isNowCreating = false;
    Exit();
}

// Its cells tell what the player has.
void Blueprint::RefreshShop() {
    if (SceneManager::NowScene() != SCENE::SHOP || MenuBar_Shop::GetShopState() != NOWSHOPSTATE::SHOP) return;
    Ref<ShopUI> shop = Scene::FindFirst<ShopUI>();
    if (shop && shop->FilterType() == FILTER_TYPE::MATERIAL) shop->UpdateFilter();
}

// ---- The waiting time after that

bool Blueprint::IsCoolingDown(const ItemTableClass& item) {
    const BlueprintInfo* info = ItemManager::Item()->GetBlueprintInfo(item.ID);
    // An empty time means no wait, which is how ResetCoolTime ends one. A blueprint without a
    // record or without IsReloadEnable doesn't wait either.
    return info && info->IsReloadEnable && !item.NextDiyTime.empty() && TimeManager::Compare(item.NextDiyTime);
}

Routine Blueprint::ResetTimer() {
    constexpr uint32_t PRICE_OF_AN_HOUR = 100;
    DateTime next = TimeManager::ConvertDateTime(m_itemTable->NextDiyTime);
    while (true) {
        auto minutes = float(TimeManager::LeftTime(next).TotalMinutes());
        if (minutes < 0) break;
        // Each hour begun is paid in full. With 90.5 minutes left, 90.5 / 60 is rounded up to 2,
        // which makes 200, and the label gets 91 minutes as 1 and 31.
        m_resetPrice = uint32_t(std::ceil(minutes / 60)) * PRICE_OF_AN_HOUR;
        int shown = int(minutes + 1);
        lbCoolTime->SetText(TextManager::GetText(TextEnum::Blueprint_Time, shown / 60, shown % 60));
        // An open question follows the count, so its time and price don't grow stale.
        if (goCoolTimePopup->IsActive()) ShowResetPopup();
        co_await Seconds(1);
    }
    ResetCoolTime();
}

void Blueprint::ResetCoolTime() {
    goCoolTimePopup->SetActive(false);
    // The item is shared, so IsCoolingDown now says no to whoever holds the same one. ResetButton
    // depends on this to bring the buttons back.
    m_itemTable->NextDiyTime.clear();
    ResetButton();
}

void Blueprint::ShowResetPopup() {
    // The remaining time is copied from the label, which ResetTimer therefore sets before it calls
    // this.
    m_resetMessage->SetText(TextManager::GetText(TextEnum::Blueprint_Cooltime_Reset, m_info->ItemName.str()) +
                            lbCoolTime->Text());
    m_resetPriceLabel->SetText(std::to_string(m_resetPrice));
}

void Blueprint::OnClickCoolTimePopupShow() {
    ShowResetPopup();
    goCoolTimePopup->SetActive(true);
}

void Blueprint::OnClickCoolTimePopupHide() {
    goCoolTimePopup->SetActive(false);
}

void Blueprint::OnClickResetCoolTime() {
    // One purchase at a time: a press while the last is under way is ignored.
    if (!m_resetting.IsRunning()) m_resetting = BuyReset();
}

Routine Blueprint::BuyReset() {
    Busy busy = Busy::SpinnerAndNoTouch();
    // The price goes along as last worked out by ResetTimer. After a refusal the wait and its
    // popup remain.
    Outcome outcome = co_await m_NetCreateItem->ResetTimer(m_itemTable->SlotNum, m_resetPrice);
    if (!outcome) co_return;
    co_await ItemManager::Fetch(USERINFO_TYPE::CASH_INFO);
    ResetCoolTime();
}
