/*
 * Shows a coupon's rate as two digits, or a picture when the goods are free, beside its category
 * and the text for its time. The Show with a DAY makes that text and hands over to the Show with a
 * string. ShowRate chooses between digits and picture for them all; ShowPeriod calls nothing else,
 * so the category and time texts stay as they were.
 */
#include "shop/buying/coupon_badge.h"

#include "app/resources_file_define.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/coupon_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(CouponBadge, Component, FIELDS(m_category, m_until, m_tens, m_ones, m_gift, m_percent))

static std::string CategoryText(FILTER_TYPE category) {
    using enum TextEnum;
    static constexpr std::pair<FILTER_TYPE, TextEnum> TEXTS[] = {
        {FILTER_TYPE::ALL, Category_All},        {FILTER_TYPE::FACE, Category_Face},
        {FILTER_TYPE::HAIR, Category_Hair},      {FILTER_TYPE::TUNIC, Category_Tunic},
        {FILTER_TYPE::PANTS, Category_Pants},    {FILTER_TYPE::SHOES, Category_Shoes},
        {FILTER_TYPE::SET, Category_Set},        {FILTER_TYPE::ACCESSORY, Category_Acc},
        {FILTER_TYPE::GENERAL, Category_General}};
    for (auto [kind, text] : TEXTS)
        if (kind == category) return TextManager::GetText(text);
    return "";
}

void CouponBadge::Show(const CouponTableInfo& coupon, const std::string& until) {
    // A rate of 100 does not fit two digits, so the picture for the coupon's period tells it
    // instead.
    bool isFree = coupon.DiscountRate == 100;
    ShowRate(coupon.DiscountRate, isFree ? Resources_Shop::BuyingOption::GetText(int(coupon.Day)) : "");
    m_category->SetText(CategoryText(coupon.Category));
    m_until->SetText(until);
    m_until->Object().SetActive(!until.empty());
}

void CouponBadge::Show(const CouponTableInfo& coupon, DAY life) {
    static constexpr int DAYS[] = {1, 7, 30};
    // The index below needs Day1 to Day30 to be the values 1 to 3: a life of 2 reads DAYS[1],
    // which is 7.
    bool isLimited = life >= DAY::Day1 && life <= DAY::Day30;
    Show(coupon, isLimited ? TextManager::GetText(TextEnum::ItemIcon_Expiration_Days, DAYS[int(life) - 1])
                 : life == DAY::UNLIMITED ? TextManager::GetText(TextEnum::ItemIcon_Expiration_Unlimited)
                                          : "");
}

void CouponBadge::ShowPeriod(DAY period) {
    ShowRate(0, Resources_Shop::BuyingOption::GetText(int(period)));
}

void CouponBadge::ShowNothing() {
    ShowRate(0, "");
    // With an empty gift, ShowRate has just written 0 into both digits and turned the percent sign
    // on, so they are cleared after it.
    for (Ref<Sprite> part : {m_tens, m_ones}) part->SetSpriteName("");
    m_percent->SetActive(false);
    m_category->SetText("");
    m_until->Object().SetActive(false);
}

void CouponBadge::ShowRate(int percent, const std::string& gift) {
    using Names = Resources_Shop::BuyingOption;
    // An empty gift means that the digits count. The percent must then be 0 to 99: 45 gives 4 and
    // 5, while 5 gives 0 and 5.
    bool hasRate = gift.empty();
    m_gift->SetSpriteName(gift);
    if (!hasRate) m_gift->MakePixelPerfect();
    m_tens->SetSpriteName(hasRate ? Names::GetNum(percent / 10) : "");
    m_ones->SetSpriteName(hasRate ? Names::GetNum(percent % 10) : "");
    m_percent->SetActive(hasRate);
}
