/*
 * Lets any code offer an item and co_await the answer. Offer opens the window, fills it through
 * SetInfo and shares a bool with it, which Purchase or PurchaseForFam sets to true once the server
 * has agreed. Buy asks Refusal first and then starts one of these two routines. The answer is
 * ready only when the window has gone and the item data has finished updating, so the caller can
 * use the item straight away.
 */
#include "shop/buying/buying_option_common.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "requests/shop/net_component_item_buy.h"
#include "shop/catalogue/shop_ui.h"
#include "shop/prices/periods.h"
#include "social/couple/couple_manager.h"
#include "social/couple/net_component_req_couple.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_ui.h"

REFLECT(BuyingOptionCommon, BuyingWindow, FIELDS(m_BuyButton), METHODS(Buy))

Awaitable<bool> BuyingOptionCommon::Offer(TABLE_TYPE type, int id, Terms terms) {
    // Shared by the fill callback and the two lambdas of the result, all of which outlive this
    // call.
    struct Opened {
        Routine opening;
        Ref<BuyingOptionCommon> window;
        std::shared_ptr<bool> isBought;
    };
    auto offer = std::make_shared<Opened>();
    auto item = std::make_shared<ItemTableClass>(type, id);
    // It opens also when the opener has gone meanwhile: an empty window would be of no use to anybody.
    UIManager& host = *UIManager::Inst();
    // Window and offer point to the same bool, so what a purchase writes is what the opener reads.
    // Each offer gets a new one, and an earlier offer keeps its own.
    auto fill = [offer, item, terms](BuyingOptionCommon& window) {
        window.SetInfo(item, terms);
        offer->window = window;
        offer->isBought = window.m_isBought = std::make_shared<bool>(false);  // who asked before is answered no
    };
    offer->opening = OpenWindow<BuyingOptionCommon>(host, {.type = UITYPE::BUYINGOPTION_COMMON, .then = {&host, fill}});
    // All three conditions are needed. The window is also null before it has opened, so without
    // the check of the opening routine the offer would be over at once. If no window ever came,
    // isBought is null and the answer is false.
    return {[offer] { return !offer->opening.IsRunning() && !offer->window && !ItemManager::m_isNowUpdating(); },
            [offer] { return offer->isBought && *offer->isBought; }};
}

void BuyingOptionCommon::OnCreate() {
    BuyingWindow::OnCreate();
    m_Net = MakeRequest<NetComponent_ItemBuy>();
}

void BuyingOptionCommon::OnDestroy() {
    m_Net.reset();
}

void BuyingOptionCommon::SetInfo(ItemPtr item, Terms terms) {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
    // Closing here ends the offer with a no, as nothing has set the flag.
    if (!info) return Close();
    m_terms = terms;
    Show(std::move(item), ShortestPeriod(info->BuyDate), NoCoupon());
    ShowBuyButton();
}

// The currency picks the sprite, which serves for normal and pressed alike. For NpcCoin the
// disabled one is "item_popup_btn_02NPCcoin_close". The button is off once the inventory holds
// TotalLimit of the item.
void BuyingOptionCommon::ShowBuyButton() {
    PRICE_TYPE currency = Price().currency;
    std::string name = currency == PRICE_TYPE::NpcCoin     ? "item_popup_btn_02NPCcoin"
                       : currency == PRICE_TYPE::ThankCoin ? "item_popup_btn_03buyitnow"
                                                           : "item_popup_btn_01buyitnow";
    m_BuyButton->SetNormalSprite(name);
    m_BuyButton->SetPressedSprite(name);
    m_BuyButton->SetDisabledSprite(name + "_close");
    m_BuyButton->SetInteractive(m_Info->InvenCount() < m_Info->TotalLimit);
}

// Gives the first reason against buying, or nullopt. Buy calls it on each press, so it judges the
// period and coupon chosen at that moment.
std::optional<TextEnum> BuyingOptionCommon::Refusal() const {
    if (!CustomFunction::CheckBuyLevel(m_Item->TableType, m_Item->ID)) return TextEnum::AriExpBonus_Unserviceabillity;
    if (std::optional<TextEnum> refusal = Price().Refusal()) return refusal;
    if (IsFamsAttendance()) {
        // Membership is checked before anything is read from the fam's data. A fam whose
        // attendance is already running can't buy another period.
        if (!PlayerInfo::Inst()->m_IsFam) return TextEnum::UnKnown_Error;
        if (FamManager::Inst()->m_FamInfo.m_isAttendance) return TextEnum::Attendance_Error_Purchase;
        if (!FamManager::Inst()->IsFamItemPurchaseConditions()) return TextEnum::CannotBuyable_FamProfileItem;
    }
    // The type is checked before each cast, as only these two records are read for a LimitLevel;
    // other items need 0. With a LimitLevel of 3, terms of level 2 are refused and level 3 passes.
    // Terms default to level 0, so an opener that offers such items has to pass the level.
    int neededLevel = m_Item->TableType == TABLE_TYPE::PROFILEITEM ? static_cast<ProfileItemInfo*>(m_Info)->LimitLevel
                      : m_Item->TableType == TABLE_TYPE::COUPLE    ? static_cast<CoupleInfo*>(m_Info)->LimitLevel
                                                                   : 0;
    if (m_terms.level < neededLevel) return TextEnum::Shop_Error_Grade;
    return std::nullopt;
}

// A period of attendance, which the fam pays for.
bool BuyingOptionCommon::IsFamsAttendance() const {
    return m_Item->TableType == TABLE_TYPE::FAMPROFILEITEM && ItemManager::Item()->FindFamAttandanceData(m_Item->ID);
}

void BuyingOptionCommon::Buy() {
    // Comes first, so that a second press during a purchase neither buys again nor brings up a
    // message.
    if (buyRoutine.IsRunning()) return;
    if (std::optional<TextEnum> refusal = Refusal()) return UIManager::Inst()->Popup_Message(*refusal);
    buyRoutine = IsFamsAttendance() ? PurchaseForFam() : Purchase();
}

// Finds the row of the fam table whose SubID is this item. The purchase needs that row's own ID
// and currency, not the item's. Gives null if there is none.
static std::shared_ptr<FamItemInfo> OfferOfFamShop(int item) {
    for (const auto& [id, row] : BinaryDataReader::dicFamItemTable)
        if (row->TableType == TABLE_TYPE::GENERAL && row->SubID == item) return row;
    return nullptr;
}

Routine BuyingOptionCommon::PurchaseForFam() {
    Busy busy = Busy::SpinnerAndNoTouch();
    Ref<FamManager> fams = FamManager::Inst();
    std::shared_ptr<FamItemInfo> offer = OfferOfFamShop(m_Item->ID);
    // Always buys Day30 in the offer's currency, whatever period the window shows. Without an
    // offer or on failure the window stays open and the flag stays false.
    if (!offer || !co_await fams->BuyItem(int(TABLE_TYPE::FAM), offer->ID, DAY::Day30, offer->PriceType)) co_return;
    *m_isBought = true;
    // Attendance and fam details are fetched before Fam_UI is refreshed, or it would draw the old
    // state.
    co_await fams->ReqAttendanceInfo(false);
    co_await fams->UpdatePlayerFam_Detail();
    if (Ref<Fam_UI> window = Fam_UI::Opened()) window->UpdateFamInfo();
    EventHub::BuyingCommon(true);
    Close();
}

Routine BuyingOptionCommon::Purchase() {
    Busy busy = Busy::SpinnerAndNoTouch();
    // On failure the window stays open for another try. On success the flag is set before anything
    // else is awaited, so the opener gets a yes even if the window closes during the waits below.
    if (!co_await m_Net->BuyItem(*m_Item, Price())) co_return;
    *m_isBought = true;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    if (m_Item->TableType == TABLE_TYPE::COUPLE) {
        co_await Seconds(1);  // in which the server puts it there
        co_await CoupleManager::Inst()->Net->ReqCoupleInventory();
    }
    // The catalogue and the success message wait until the item data is current.
    co_await Until([] { return !ItemManager::m_isNowUpdating(); });
    // The catalogue may be absent, since this window also opens outside it.
    if (Ref<ShopUI> catalogue = Scene::FindFirst<ShopUI>()) catalogue->PurchasedItem(m_Item->ID, m_Item->TableType);
    if (!m_terms.isQuiet) UIManager::Inst()->Popup_Message(TextEnum::Shop_Buy_Success);
    EventHub::BuyingCommon(true);
    Close();
}

// Sends false on every closing. After a purchase, listeners therefore hear true first and then
// false.
void BuyingOptionCommon::Close() {
    EventHub::BuyingCommon(false);
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::BUYINGOPTION_COMMON);
}

void BuyingOptionCommon::Withdraw() {
    if (!buyRoutine.IsRunning()) Close();
}

bool BackKey::ClosePurchase() {
    return DoInWindow(UITYPE::BUYINGOPTION_COMMON, &BuyingOptionCommon::Close);
}
