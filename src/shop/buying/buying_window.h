#pragma once
#include "core/popups/popup_base.h"
#include "data/inventory/item_table_class.h"
#include "shop/prices/price_tag.h"

class Button;
class CouponListWrap;
class ItemPicture;
class Label;
class Sprite;

// What the purchase windows share: one item with its picture, its periods, the player's coupons, and the price of what
// is chosen among these.
class BuyingWindow : public Popup_Base {
    COMPONENT(BuyingWindow)
public:
    using ItemPtr = std::shared_ptr<ItemTableClass>;
    using Coupon = std::shared_ptr<CouponInfo>;

    void OnCreate() override;

    void SelectDay(DAY day);
    void SetCoupon(Coupon coupon);  // the chosen one again: none
    int GetCouponSlot() const { return m_CouponInfo ? m_CouponInfo->Slot : 0; }
    void OnClick() { Close(); }
    virtual void Close() {}

protected:
    void Show(ItemPtr item, DAY day, Coupon coupon);
    virtual PriceTag Price() const;
    virtual FILTER_TYPE CouponType() const;  // what the item is, as coupons see it; NONE: it takes none
    virtual void ShowPrice();
    static Coupon NoCoupon();

    ItemPtr m_Item;
    ItemInfo* m_Info = nullptr;  // its record in the catalogue
    DAY m_SelectDay = DAY::Day1;
    Coupon m_CouponInfo;
    Ref<Label> m_PriceLabel;
    Ref<Sprite> m_PriceType;

private:
    void ShowPeriods();
    void FocusCoupon(Coupon coupon);

    Ref<Label> m_NameLabel, m_DesLabel;
    Ref<ItemPicture> m_picture;
    std::vector<Ref<Button>> m_periods;  // the buttons, from a day to for good
    Ref<CouponListWrap> m_CouponList;
};
