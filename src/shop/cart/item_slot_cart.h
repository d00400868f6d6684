#pragma once
#include "shop/items/item_slot.h"

class CartUI;

// The tick of a cart entry.
class CheckBox : public Component {
    COMPONENT(CheckBox)
public:
    void OnClick();
    void Show(bool isClick);

private:
    Ref<SceneObject> m_Check;
    bool m_isClick = false;
};

// An entry of the cart: with its price, its period, which a tap changes, its coupon, and its tick.
class ItemSlot_Cart : public ItemSlot_WithTag {
    COMPONENT(ItemSlot_Cart)
public:
    void SetInfo(Item item) override;
    void Focus() override;
    void FocusMessege() override;

    DAY GetDay() const;
    void BuyingOption();  // the next period
    void Coupon();
    void ChangeOption(DAY day, std::shared_ptr<CouponInfo> coupon);
    void Check(bool isChecked);

private:
    CartUI& Cart() const;

    Ref<Label> m_Price, m_DayLabel, m_couponLabel;
    Ref<Sprite> m_PriceType;
    Ref<CheckBox> m_CheckBox;
};
