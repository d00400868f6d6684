#include "social/quests/discount_coupon_event.h"

#include "app/resources_file_define.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/coupon_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(DiscountCoupon_Event, Component, FIELDS(m_Widget, m_Category, m_Expiration, m_Tenth, m_Unit, m_Free, m_Pec))

void DiscountCoupon_Event::SetInfo(const CouponTableInfo& coupon, DAY day) {
    using enum FILTER_TYPE;
    static constexpr std::pair<FILTER_TYPE, TextEnum> CATEGORIES[] = {
        {ALL, TextEnum::Category_All},     {FACE, TextEnum::Category_Face},     {HAIR, TextEnum::Category_Hair},
        {TUNIC, TextEnum::Category_Tunic}, {PANTS, TextEnum::Category_Pants},   {SHOES, TextEnum::Category_Shoes},
        {SET, TextEnum::Category_Set},     {ACCESSORY, TextEnum::Category_Acc}, {GENERAL, TextEnum::Category_General},
    };
    Display(true);
    ShowExpiration(day);
    ShowRate(coupon.DiscountRate);
    for (auto [category, text] : CATEGORIES)
        if (category == coupon.Category) m_Category->SetText(TextManager::GetText(text));
}

void DiscountCoupon_Event::Display(bool isShown) {
    m_Widget->SetAlpha(isShown);
}

void DiscountCoupon_Event::ShowRate(int percent) {
    bool isFree = percent == 100;
    m_Free->SetActive(isFree);
    m_Pec->SetActive(!isFree);
    m_Tenth->SetSpriteName(isFree ? "" : Resources_Shop::BuyingOption::GetNum(percent / 10));
    m_Unit->SetSpriteName(isFree ? "" : Resources_Shop::BuyingOption::GetNum(percent % 10));
}

void DiscountCoupon_Event::ShowExpiration(DAY day) {
    for (auto [period, days] : {std::pair(DAY::Day1, 1), {DAY::Day7, 7}, {DAY::Day30, 30}})
        if (period == day) m_Expiration->SetText(TextManager::GetText(TextEnum::ItemIcon_Expiration_Days, days));
    if (day == DAY::UNLIMITED) m_Expiration->SetText(TextManager::GetText(TextEnum::ItemIcon_Expiration_Unlimited));
}
