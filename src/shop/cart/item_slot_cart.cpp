/*
 * Shows one cart entry and turns taps on it into changes of its tick, period or coupon. A tick
 * goes from CheckBox to Check, which stores it in the entry and has CartUI add up again. Periods
 * and coupons go through CartUI::ChangeDay, which may affect other entries of the same item and
 * reloads the cart. While the item is on sale, taps for either are turned down.
 */
#include "shop/cart/item_slot_cart.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "shop/buying/buying_option.h"
#include "shop/cart/cart_ui.h"
#include "shop/prices/currency.h"
#include "shop/prices/periods.h"

REFLECT(CheckBox, Component, FIELDS(m_Check), METHODS(OnClick))
REFLECT(ItemSlot_Cart, ItemSlot_WithTag, FIELDS(m_Price, m_PriceType, m_DayLabel, m_couponLabel, m_CheckBox),
        METHODS(BuyingOption, Coupon))

void CheckBox::OnClick() {
    // The box asks for the opposite state and does not flip itself; Check stores the tick and then
    // calls Show.
    Object().GetInParents<ItemSlot_Cart>()->Check(!m_isClick);
}

void CheckBox::Show(bool isClick) {
    // The exchange stores the new state and returns the old one, so the fade to alpha 1 or 0
    // starts when the tick changes and not at each refresh.
    if (std::exchange(m_isClick, isClick) != isClick) TweenAlpha::Begin(*m_Check, 0.15f, isClick);
}

CartUI& ItemSlot_Cart::Cart() const {
    return *Object().GetInParents<CartUI>();
}

void ItemSlot_Cart::SetInfo(Item item) {
    ItemSlot_WithTag::SetInfo(std::move(item));
    PriceTag price = PriceTag::InShop(*m_Item);
    m_Price->SetText(price.Text());
    bool hasPeriods = m_ItemInfo && m_ItemInfo->BuyDate != BUY_DATE::NONE;
    m_DayLabel->SetText(PeriodText(hasPeriods ? price.period : DAY::UNLIMITED));
    const Currency* currency = Currency::Of(price.currency);
    m_PriceType->SetSpriteName(currency ? currency->icon : "");
    // The coupon is read when the price names a slot for it, so an entry without one does not
    // reach the pointer. A rate of 20 shows as -20%.
    m_couponLabel->SetText(price.couponSlot != 0 ? fmt::format("-{}%", m_Item->CouponInfo()->Discount_Rate()) : "");
    m_CheckBox->Show(m_Item->IsChecked);
}

void ItemSlot_Cart::Check(bool isChecked) {
    // The tick must be stored before ShowTotals, which reads it from the entry.
    m_Item->IsChecked = isChecked;
    m_CheckBox->Show(isChecked);
    Cart().ShowTotals();
}

// ---- The period

DAY ItemSlot_Cart::GetDay() const {
    return m_Item->FamItemInfo ? m_Item->FamItemInfo->SelectDay : m_ItemInfo->SelectDay;
}

void ItemSlot_Cart::BuyingOption() {
    std::span<const DAY> periods = PeriodsOf(m_ItemInfo->BuyDate);
    if (periods.size() < 2 || PriceTag::InShop(*m_Item).saleRate != 0) return;
    // With periods of 1, 7 and 30 days, 30 is at place 2, so next is 3 and 3 % 3 leads back to the
    // first. A period that is not found counts as place 3 and leads to the second.
    size_t next = size_t(std::ranges::find(periods, GetDay()) - periods.begin()) + 1;
    Cart().ChangeDay(*m_Item, periods[next % periods.size()]);
}

// ---- The coupon

void ItemSlot_Cart::Coupon() {
    if (PriceTag::InShop(*m_Item).saleRate != 0)
        return UIManager::Inst()->Popup_Message(TextEnum::CouponsAreNotAvailableForSaleItems);
    // The leading colons name the window's class, which the method of the same name hides here.
    if (Ref<::BuyingOption> window = ::BuyingOption::Inst()) window->OpenForCart(*this);
}

void ItemSlot_Cart::ChangeOption(DAY day, std::shared_ptr<CouponInfo> coupon) {
    m_Item->SetCouponInfo(coupon);
    if (coupon) ItemManager::Cart()->SetCoupon(true, coupon->Slot);
    // ChangeDay comes last, because it takes off a coupon that does not fit the day and then
    // redraws the cart.
    Cart().ChangeDay(*m_Item, day);
}

// ---- Trying it on

void ItemSlot_Cart::Focus() {
    if (m_Item->Figure() != FIGURE::NONE) ItemSlot_WithTag::Focus();
}

void ItemSlot_Cart::FocusMessege() {
    Cart().SelectItem(*this, m_isFocus, -1);
}
