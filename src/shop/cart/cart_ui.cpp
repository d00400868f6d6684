/*
 * Lists the cart under its tabs, adds up the ticked entries per currency and sends them off to be
 * bought. Nearly all of it starts from Filter, the entries of the open tab, and Chosen, the ticked
 * ones among them, so a tick under another tab is neither counted, deleted nor bought. Ticks and
 * periods live in the shared entries and item records, and ReloadItem or ShowTotals must follow a
 * change to show it. ShowTotals also notes whether a sale was in the totals, which Refusal
 * compares with the present state when the player buys.
 */
#include "shop/cart/cart_ui.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "shop/items/item_list_wrap.h"
#include "shop/net_scenario_shop.h"
#include "shop/prices/currency.h"
#include "shop/prices/periods.h"
#include "shop/prices/price_tag.h"
#include "shop/scene/shop_tag.h"

REFLECT(CartUI, ShopUI_Base, FIELDS(m_CashCostLabel, m_GameMoneyCostLabel, m_GoldCostLabel, m_AllCheckButton),
        METHODS(AllCategory, ClotheCategory, GeneralCategory, CheckAll, Delete))

void CartUI::OnEnable() {
    EventHub::OnReloadItem_Shop.Add(this, &CartUI::ReloadItem);
    EventHub::OnPurchaseItem.Add(this, &CartUI::PurchaseItem);
    EventHub::OnSelectAllDay.Add(this, &CartUI::ChangeDayAll);
    // Nothing was heard while the screen was off, so the list and totals are built anew.
    ReloadCategory();
}

void CartUI::OnDisable() {
    EventHub::OnReloadItem_Shop.Remove(this, &CartUI::ReloadItem);
    EventHub::OnPurchaseItem.Remove(this, &CartUI::PurchaseItem);
    EventHub::OnSelectAllDay.Remove(this, &CartUI::ChangeDayAll);
}

// ---- The list

ItemList CartUI::Filter() {
    ItemList items = ItemManager::Cart()->GetItemList();
    // This thins a list of its own, but the entries in it are the cart's, which is why CheckAll
    // can tick them through it. Materials and blueprints are neither general nor worn, so they
    // appear under the tab for all and under neither of the other two.
    std::erase_if(items, [this](const auto& item) {
        bool isGeneral = item->TableType == TABLE_TYPE::GENERAL;
        bool isWorn = !isGeneral && item->TableType != TABLE_TYPE::MATERIAL && item->TableType != TABLE_TYPE::BLUEPRINT;
        return (m_FilterType == FILTER_TYPE::GENERAL && !isGeneral) || (m_FilterType == FILTER_TYPE::CLOTHE && !isWorn);
    });
    return items;
}

void CartUI::OnTab(FILTER_TYPE type) {
    // The toggle that goes off calls this as well, and it must not set its own type over the new
    // one.
    if (!Toggle::Current()->IsOn()) return;
    m_FilterType = type;
    ReloadCategory();
}

void CartUI::ReloadCategory() {
    SetItemInfo(Filter());
    ShowTotals();
}

void CartUI::ReloadItem() {
    ShopUI_Base::ReloadItem();
    ShowTotals();
}

// ---- Ticks

ItemList CartUI::Chosen() {
    ItemList items = Filter();
    std::erase_if(items, [](const auto& item) { return !item->IsChecked; });
    return items;
}

void CartUI::CheckAll() {
    // With 3 of 5 ticked this ticks all five; with 5 of 5 it clears them.
    bool isAll = Chosen().size() == Filter().size();
    for (const auto& item : Filter()) item->IsChecked = !isAll;
    ReloadItem();
}

void CartUI::Delete() {
    // Chosen gives a separate list, so the cart can lose entries while the loop runs.
    for (const auto& item : Chosen()) ItemManager::Cart()->RemoveCart(item->CartSlotID);
    ReloadCategory();
}

// ---- Periods

void CartUI::ChangeDay(const ItemTableClass& entry, DAY day) {
    ItemInfo* info = ItemManager::Item()->GetItemInfo(entry.TableType, entry.ID);
    // The price and period are read from the item's record, so one change counts for each entry of
    // that item. The loop below brings the fam offers and coupons of those entries into line.
    info->SelectDay = day;
    for (const auto& item : ItemManager::Cart()->GetItemList()) {
        if (item->TableType != entry.TableType || item->ID != entry.ID) continue;
        if (item->FamItemInfo) item->FamItemInfo->SelectDay = day;
        auto coupon = item->CouponInfo();
        DAY only = coupon && coupon->TableInfo ? coupon->TableInfo->Day : DAY::NONE;
        // A coupon with period NONE fits any period. One for 7 days comes off when the period
        // becomes 30 days.
        if (only != DAY::NONE && only != day) ItemManager::Cart()->RemoveCoupon(*item);
    }
    ReloadItem();
}

void CartUI::ChangeDayAll(DAY day) {
    for (const auto& item : Chosen()) {
        const ItemInfo* info = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
        // Entries that are not sold for this period keep the one they have. ChangeDay also reaches
        // unticked entries of the same item.
        if (IsSoldFor(info->BuyDate, day)) ChangeDay(*item, day);
    }
}

// ---- The purchase

static int64_t TotalOf(const ItemList& items, PRICE_TYPE currency) {
    int64_t total = 0;
    for (const auto& item : items)
        if (PriceTag price = PriceTag::InShop(*item); price.currency == currency) total += price.price;
    return total;
}

static bool IsOnSale(const std::shared_ptr<ItemTableClass>& item) {
    return PriceTag::InShop(*item).saleRate != 0;
}

void CartUI::ShowTotals() {
    ItemList shown = Filter(), chosen = Chosen();
    // This records what the player is being shown, so it must be set together with the labels.
    m_existSaleItem = std::ranges::any_of(chosen, IsOnSale);
    m_CashCostLabel->SetText(std::to_string(TotalOf(chosen, PRICE_TYPE::CASH)));
    m_GameMoneyCostLabel->SetText(std::to_string(TotalOf(chosen, PRICE_TYPE::GAMEMONEY)));
    m_GoldCostLabel->SetText(std::to_string(TotalOf(chosen, PRICE_TYPE::GOLD)));
    // The button names what a tap will do: with all ticked it offers none. An empty list counts as
    // all ticked, because 0 equals 0.
    const char* name = chosen.size() == shown.size() ? "cart_menu_btn_none" : "cart_menu_btn_all";
    m_AllCheckButton->SetNormalSprite(name);
    m_AllCheckButton->SetPressedSprite(std::string(name) + "_click");
    if (Ref<ShopTag> tag = Scene::FindFirst<ShopTag>()) tag->ShowChosen(!chosen.empty());
}

std::string CartUI::Total() {
    std::string total;
    ItemList chosen = Chosen();
    for (PRICE_TYPE type : {PRICE_TYPE::CASH, PRICE_TYPE::GAMEMONEY, PRICE_TYPE::GOLD}) {
        int64_t amount = TotalOf(chosen, type);
        // Amounts of 300, 0 and 5 give two parts with a plus between them; the currency that comes
        // to 0 is left out.
        if (amount != 0) total += (total.empty() ? "" : " + ") + Currency::AmountText(type, amount);
    }
    return total;
}

// Sales begin and end while the player looks at the cart, which then shows other prices than it would pay.
std::optional<TextEnum> CartUI::Refusal(const ItemList& chosen) const {
    // Each currency is asked about its own total, and the first refusal in this order is the one
    // the player sees.
    for (PRICE_TYPE currency : {PRICE_TYPE::CASH, PRICE_TYPE::GAMEMONEY, PRICE_TYPE::GOLD})
        if (auto refusal = Currency::Refusal(currency, TotalOf(chosen, currency))) return refusal;
    // The shown totals had a sale price in them, but no sale is running any more.
    if (m_existSaleItem && !ItemManager::Item()->ExistSaleItem()) return TextEnum::NotSaleSeason;
    // The opposite case: no sale was in the shown totals, but a ticked entry with a coupon has
    // since gone on sale, where coupons do not count.
    bool hasLostCoupon = !m_existSaleItem && std::ranges::any_of(chosen, [](const auto& item) {
        return IsOnSale(item) && item->CouponInfo() && item->CouponInfo()->Slot != 0;
    });
    if (hasLostCoupon) return TextEnum::CouponsAreNotAvailableForSaleItems;
    return std::nullopt;
}

void CartUI::Purchase() {
    ItemList chosen = Chosen();
    if (std::optional<TextEnum> refusal = Refusal(chosen)) {
        // The reload brings the shown prices and m_existSaleItem up to date, so the next try is
        // judged by what the player sees then.
        ReloadItem();
        return UIManager::Inst()->Popup_Message(*refusal);
    }
    std::vector<int> ids;
    for (const auto& item : chosen) ids.push_back(item->CartSlotID);
    // With nothing ticked, no request is made.
    if (!ids.empty()) Scene::FindFirst<NetScenario_Shop>()->BuyItem(std::move(ids));
}
