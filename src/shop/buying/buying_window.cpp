/*
 * Keeps the choice of item, period and coupon, and redraws whatever depends on it. Show sets all
 * three and has to run before the other methods, which use m_Item and m_Info unchecked. SelectDay
 * and SetCoupon each change one choice, adjust the other where the two don't fit, and then refresh
 * periods and price. Amounts come from the virtual Price(), so a derived window changes its
 * pricing by overriding that alone.
 */
#include "shop/buying/buying_window.h"

#include "core/rules/custom_function_items.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/buying/coupon_list.h"
#include "shop/items/item_picture.h"
#include "shop/prices/currency.h"
#include "shop/prices/periods.h"

REFLECT(BuyingWindow, Popup_Base,
        FIELDS(m_NameLabel, m_DesLabel, m_PriceLabel, m_PriceType, m_picture, m_periods, m_CouponList),
        METHODS(OnClick))

void BuyingWindow::OnCreate() {
    for (size_t i = 0; i < m_periods.size(); ++i)
        m_periods[i]->ClickHandlers().Set(this, [this, i] { SelectDay(DAY(i + 1)); });
}

// A null coupon and one in slot 0 both count as none, as GetCouponSlot gives 0 for either.
BuyingWindow::Coupon BuyingWindow::NoCoupon() {
    return ItemManager::Inventory()->GetDiscountCoupon(0);
}

void BuyingWindow::Show(ItemPtr item, DAY day, Coupon coupon) {
    m_Item = std::move(item);
    // The record must exist, as it is read right below; callers look it up first.
    m_Info = ItemManager::Item()->GetItemInfo(m_Item->TableType, m_Item->ID);
    m_SelectDay = day;
    m_CouponInfo = std::move(coupon);
    // The item carries the coupon too, because the item is what gets passed on when buying.
    m_Item->SetCouponInfo(m_CouponInfo);
    m_NameLabel->SetText(m_Info->ItemName);
    m_DesLabel->SetText(m_Info->TableType == TABLE_TYPE::QUEST_BOOK
                            ? static_cast<const QuestBookInfo*>(m_Info)->GetDescript()
                            : m_Info->Description.str());
    m_picture->Show(m_Info);
    ShowPeriods();
    m_CouponList->SetItemInfo(ItemManager::Inventory()->GetDiscountCoupon());
    m_CouponList->SetTypeList(CouponType(), m_Info->BuyDate);
    ShowPrice();
}

// ---- Periods

void BuyingWindow::ShowPeriods() {
    // One name for each button, so m_periods may hold four at most.
    static constexpr const char* NAMES[] = {"day01", "day07", "day30", "day99"};
    PriceTag chosen = Price();
    for (size_t i = 0; i < m_periods.size(); ++i) {
        DAY period = DAY(i + 1);
        // During a sale only the unlimited period is offered, whatever the record says.
        bool isSold = chosen.saleRate != 0 ? period == DAY::UNLIMITED : IsSoldFor(m_Info->BuyDate, period);
        m_periods[i]->Object().SetActive(isSold);
        // The mark follows the price tag's period, not m_SelectDay. If that is DAY(2), the second
        // button gets "item_popup_btn_day07_on" and the others end in "_off".
        m_periods[i]->SetNormalSprite(
            fmt::format("item_popup_btn_{}_{}", NAMES[i], period == chosen.period ? "on" : "off"));
    }
}

void BuyingWindow::SelectDay(DAY day) {
    if (std::exchange(m_SelectDay, day) == day) return;
    // A coupon may be bound to one period. With one for Day30, choosing Day1 drops the coupon; one
    // whose Day is NONE stays.
    DAY freed = m_CouponInfo && m_CouponInfo->TableInfo ? m_CouponInfo->TableInfo->Day : DAY::NONE;
    if (freed != DAY::NONE && freed != day) FocusCoupon(NoCoupon());
    ShowPeriods();
    ShowPrice();
}

// ---- Coupons

FILTER_TYPE BuyingWindow::CouponType() const {
    if (m_Item->FamItemInfo || CustomFunction::CouponDisable(*m_Item, *m_Info)) return FILTER_TYPE::NONE;
    switch (m_Item->TableType) {
        case TABLE_TYPE::PARTS: {
            static constexpr FILTER_TYPE PARTS[] = {FILTER_TYPE::FACE, FILTER_TYPE::HAIR, FILTER_TYPE::TUNIC,
                                                    FILTER_TYPE::PANTS, FILTER_TYPE::SHOES};
            // The table follows the order of PARTS_TYPE from PART_FACE on: PART_FACE gives 0 and
            // FACE, two further gives TUNIC. A type before PART_FACE wraps round to a huge
            // unsigned number, fails the range check and takes no coupon.
            size_t part = size_t(static_cast<const PartsInfo*>(m_Info)->Type) - size_t(PARTS_TYPE::PART_FACE);
            return part < std::size(PARTS) ? PARTS[part] : FILTER_TYPE::NONE;
        }
        case TABLE_TYPE::ACCESSORY:
            return FILTER_TYPE::ACCESSORY;
        case TABLE_TYPE::GENERAL:
            return FILTER_TYPE::GENERAL;
        case TABLE_TYPE::SET:
            return FILTER_TYPE::SET;
        case TABLE_TYPE::COUPLE:
            return FILTER_TYPE::COUPLE;
        case TABLE_TYPE::FAMPROFILEITEM:
            return FILTER_TYPE::FAMPROFILE;
        case TABLE_TYPE::PROFILEITEM:
            return FILTER_TYPE::PROFILE;
        default:
            return FILTER_TYPE::NONE;
    }
}

// The old coupon loses its focus before the new one gets it. Nothing is redrawn here; callers
// refresh periods and price afterwards.
void BuyingWindow::FocusCoupon(Coupon coupon) {
    if (m_CouponInfo) EventHub::FocusDiscount(m_CouponInfo->UID, false);
    m_CouponInfo = std::move(coupon);
    m_Item->SetCouponInfo(m_CouponInfo);
    if (m_CouponInfo) EventHub::FocusDiscount(m_CouponInfo->UID, true);
}

void BuyingWindow::SetCoupon(Coupon coupon) {
    if (Price().saleRate != 0) return;
    // The check for slot 0 keeps "no coupon" from counting as a coupon chosen twice.
    bool isChosen = GetCouponSlot() != 0 && coupon->Slot == GetCouponSlot();
    FocusCoupon(isChosen ? NoCoupon() : std::move(coupon));
    // Read after the change, so a coupon that was just taken back no longer affects the period.
    const CouponTableInfo* kind = m_CouponInfo ? m_CouponInfo->TableInfo.get() : nullptr;
    std::span<const DAY> periods = PeriodsOf(m_Info->BuyDate);
    // A coupon's own period goes first. Otherwise a rate of 100 picks the last period on sale,
    // while a rate of 50 leaves the player's choice alone.
    if (kind && kind->Day != DAY::NONE)
        m_SelectDay = kind->Day;
    else if (kind && kind->DiscountRate == 100 && !periods.empty())
        m_SelectDay = periods.back();  // nobody wants less of what is free
    ShowPeriods();
    ShowPrice();
}

// ---- The price

PriceTag BuyingWindow::Price() const {
    return PriceTag::Of(*m_Item, m_SelectDay, m_CouponInfo.get());
}

void BuyingWindow::ShowPrice() {
    PriceTag price = Price();
    m_PriceLabel->SetText(price.Text());
    const Currency* currency = Currency::Of(price.currency);
    // An unknown currency leaves the sprite without a name.
    m_PriceType->SetSpriteName(currency ? currency->icon : "");
}
