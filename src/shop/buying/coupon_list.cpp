/*
 * Orders the coupons for a purchase and fills the rows of a scrolling list with them. New coupons
 * and a new item type both lead to Sorting, which ends in Reset; InitItem gives a row its coupon
 * and asks IsUsable again. A tap on a usable row goes from CouponSlot to the BuyingWindow above
 * it, and the mark of the choice follows the OnFocusDiscount event.
 */
#include "shop/buying/coupon_list.h"

#include "app/resources_file_define.h"
#include "core/rules/custom_function_items.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "shop/buying/buying_window.h"
#include "shop/buying/coupon_badge.h"

REFLECT(CouponListWrap, CustomWrap)
REFLECT(CouponSlot, Component, FIELDS(m_Widget, m_Base, m_badge, m_Focus, m_Disable, m_none), METHODS(Focus))

// ---- The list

void CouponListWrap::SetItemInfo(std::vector<Coupon> coupons) {
    m_ItemInfoList = std::move(coupons);
    int count = int(m_ItemInfoList.size());
    // Indices run from 0 downwards. Ten coupons give -9 to 0; two still give -3 to 0, and InitItem
    // hides the rows that have no coupon.
    SetRange(std::min(-m_ScrollMinCount, 1 - count), 0);
    SetScrollable(count > m_ScrollMinCount);
    Sorting();
}

void CouponListWrap::SetTypeList(FILTER_TYPE type, BUY_DATE buyDate) {
    m_Type = type;
    m_BuyDate = buyDate;
    Sorting();
}

static bool IsOver(const CouponInfo& coupon) {
    return coupon.IsLimited && TimeManager::Expiration(coupon.Expiration).Ticks <= 0;
}

bool CouponListWrap::IsUsable(const CouponInfo& coupon) const {
    // Slot 0 is the entry for no coupon, which stays usable even for an item that takes none.
    if (coupon.Slot == 0) return true;
    if (!coupon.TableInfo || m_Type == FILTER_TYPE::NONE || m_Type == FILTER_TYPE::LIMITED || IsOver(coupon))
        return false;
    // A coupon for one category needs an exact match, and then the cart and the periods on sale
    // must both admit it.
    bool isForIt = coupon.Category() == FILTER_TYPE::ALL || coupon.Category() == m_Type;
    return isForIt && ItemManager::Cart()->EnableCoupon(coupon.Slot) &&
           CustomFunction::IncludeCoupon(coupon.TableInfo->Day, int(m_BuyDate));
}

void CouponListWrap::Sorting() {
    static constexpr FILTER_TYPE ORDER[] = {FILTER_TYPE::HAIR,      FILTER_TYPE::FACE,   FILTER_TYPE::TUNIC,
                                            FILTER_TYPE::PANTS,     FILTER_TYPE::SHOES,  FILTER_TYPE::SET,
                                            FILTER_TYPE::ACCESSORY, FILTER_TYPE::GENERAL};
    // Tuples compare from the left and false comes before true, so usable coupons go up, and those
    // for a period lead among them. Numbers are negated to put the larger first: rates of 30 and
    // 10 become -30 and -10. A category outside ORDER gets 8, behind the eight listed ones.
    auto keyOf = [this](const Coupon& coupon) {
        bool isUsable = IsUsable(*coupon), isForAPeriod = coupon->TableInfo && coupon->TableInfo->Day != DAY::NONE;
        // A coupon without a time limit counts as 0 minutes, which puts it behind one with time
        // left when all else is equal.
        double minutes = coupon->IsLimited ? TimeManager::Expiration(coupon->Expiration).TotalMinutes() : 0;
        return std::tuple(coupon->Slot != 0, !isUsable, !(isUsable && isForAPeriod),
                          std::ranges::find(ORDER, coupon->Category()) - ORDER, -coupon->Discount_Rate(),
                          -int64_t(minutes));
    };
    std::ranges::stable_sort(m_ItemInfoList, {}, keyOf);
    Reset();
}

void CouponListWrap::InitItem(SceneObject& row, int, int realIndex) {
    Ref<CouponSlot> slot = row.Get<CouponSlot>();
    // The third coupon has index -2 and so place 2. A positive index turns into a huge size_t,
    // which the check below catches.
    size_t index = size_t(-realIndex);
    if (index >= m_ItemInfoList.size()) return slot->Empty();
    const Coupon& coupon = m_ItemInfoList[index];
    Ref<BuyingWindow> window = Object().GetInParents<BuyingWindow>();
    slot->SetInfo(coupon, IsUsable(*coupon), window->GetCouponSlot() == coupon->Slot);
}

// ---- A row

void CouponSlot::OnCreate() {
    EventHub::OnFocusDiscount.Add(this, &CouponSlot::Inst_OnFocusDiscount);
}

void CouponSlot::SetInfo(std::shared_ptr<CouponInfo> coupon, bool isUsable, bool isChosen) {
    using Names = Resources_Shop::BuyingOption;
    m_Info = std::move(coupon);
    m_isEnable = isUsable;
    // Empty may have hidden this row before it was given a coupon again.
    Object().SetActive(true);
    m_Focus->SetActive(isChosen);
    m_Disable->SetActive(!isUsable);
    bool isNone = m_Info->Slot == 0, isForAPeriod = m_Info->TableInfo && m_Info->TableInfo->Day != DAY::NONE;
    m_none->SetActive(isNone);
    m_Base->SetNormalSprite(isNone ? Names::Base_Empty : isForAPeriod ? Names::Base_Change : Names::Base_Normal);
    if (isNone || !m_Info->TableInfo) return m_badge->ShowNothing();
    m_badge->Show(*m_Info->TableInfo, m_Info->IsLimited ? TimeManager::Expiration_Str(m_Info->Expiration)
                                                        : TextManager::GetText(TextEnum::Expiration_Indefinite));
}

void CouponSlot::Empty() {
    // Without a coupon the row ignores OnFocusDiscount, to which it stays subscribed while hidden.
    m_Info = nullptr;
    m_isEnable = false;
    Object().SetActive(false);
}

void CouponSlot::Focus() {
    if (m_isEnable) Object().GetInParents<BuyingWindow>()->SetCoupon(m_Info);
}

void CouponSlot::Inst_OnFocusDiscount(uint64_t uid, bool isFocus) {
    if (m_Info && m_Info->UID == uid) m_Focus->SetActive(isFocus);
}
