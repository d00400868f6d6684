#pragma once
#include "core/widgets/custom_wrap.h"
#include "data/catalogue/coupon_records.h"

class BuyingWindow;
class Button;
class CouponBadge;
class Widget;

// The player's coupons in a purchase window: those that count for the item first, after the entry that stands for none.
class CouponListWrap : public CustomWrap {
    COMPONENT(CouponListWrap)
public:
    using Coupon = std::shared_ptr<CouponInfo>;

    void SetItemInfo(std::vector<Coupon> coupons);
    // What the item is, as coupons see it, and the periods that it is sold for. NONE: it takes no coupon.
    void SetTypeList(FILTER_TYPE type, BUY_DATE buyDate);
    bool IsUsable(const CouponInfo& coupon) const;
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    void Sorting();

    std::vector<Coupon> m_ItemInfoList;
    FILTER_TYPE m_Type{};
    BUY_DATE m_BuyDate{};
    int m_ScrollMinCount = 3;
};

// One coupon of that list.
class CouponSlot : public Component {
    COMPONENT(CouponSlot)
public:
    void OnCreate() override;

    void SetInfo(std::shared_ptr<CouponInfo> coupon, bool isUsable, bool isChosen);
    void Empty();
    void Focus();  // a tap
    void Inst_OnFocusDiscount(uint64_t uid, bool isFocus);

private:
    Ref<Widget> m_Widget;
    Ref<Button> m_Base;
    Ref<CouponBadge> m_badge;
    Ref<SceneObject> m_Focus, m_Disable, m_none;
    std::shared_ptr<CouponInfo> m_Info;
    bool m_isEnable = false;
};
