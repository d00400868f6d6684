#pragma once
#include "core/waiting/busy.h"
#include "platform/scene/routine.h"
#include "shop/buying/buying_window.h"

class ItemSlot_Cart;
class MailPopup_Shop;

// The shop's purchase window. What it sells can be bought at once or put into the cart, given to a friend, or wished
// for. It also changes the period and the coupon of a cart entry.
class BuyingOption : public BuyingWindow {
    COMPONENT(BuyingOption)
public:
    static Ref<BuyingOption> Inst();  // the scene's, also while it is hidden

    void OnCreate() override;
    void OnDisable() override;

    void Open(ItemPtr item);
    void OpenForCart(ItemSlot_Cart& slot);
    void Close() override;

    void BuyNow();
    void ToCart();
    void OnPresent();
    void OnPester();
    void Confirm();
    void OnClickChanceNotice();

protected:
    PriceTag Price() const override;
    FILTER_TYPE CouponType() const override;
    void ShowPrice() override;

private:
    void Begin(ItemPtr item, DAY day, Coupon coupon);
    void ShowActions();
    std::optional<TextEnum> Refusal() const;
    Routine Ask();
    void Hide(bool hasBought);

    Ref<Button> m_BuyButton, m_CartButton, m_GiftButton, m_PesterButton;
    Ref<SceneObject> m_Button, m_Confirm;  // the four actions; what confirms a change of a cart entry
    Ref<SceneObject> m_SaleMask, m_ChanceNotice;
    Ref<MailPopup_Shop> m_MailPopup;
    Ref<Label> m_LockReason;        // why the fam can't have it yet
    Ref<Label> m_SalePrice;         // in place of the price: with the full one beside it
    Ref<ItemSlot_Cart> m_CartSlot;  // whose entry is changed
    int m_heldCoupon = 0;           // of that entry, whose coupon can be chosen again meanwhile
    Routine m_asking;
};
