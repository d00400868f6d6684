#pragma once
#include "shop/items/shop_ui_base.h"

class Button;
class Label;
enum class TextEnum : int;

// The shop's cart: the player ticks entries, changes their periods and coupons, and buys all that are ticked.
class CartUI : public ShopUI_Base {
    COMPONENT(CartUI)
public:
    void OnEnable() override;
    void OnDisable() override;

    // The tabs.
    void AllCategory() { OnTab(FILTER_TYPE::ALL); }
    void ClotheCategory() { OnTab(FILTER_TYPE::CLOTHE); }
    void GeneralCategory() { OnTab(FILTER_TYPE::GENERAL); }
    void CheckAll();
    void Delete();  // what is ticked
    void Purchase();
    std::string Total();  // of what is ticked, in words; empty when that is free

    ItemList Filter() override;
    void ReloadItem() override;
    // For this entry, and so for all of its item. A coupon for another period comes off.
    void ChangeDay(const ItemTableClass& entry, DAY day);
    void ShowTotals();

private:
    ItemList Chosen();  // ticked, in the category that is shown
    void OnTab(FILTER_TYPE type);
    void ReloadCategory();
    void PurchaseItem(int uniqueID) { ReloadCategory(); }
    void ChangeDayAll(DAY day);
    std::optional<TextEnum> Refusal(const ItemList& chosen) const;

    FILTER_TYPE m_FilterType = FILTER_TYPE::ALL;
    bool m_existSaleItem = false;  // in the totals that are shown
    Ref<Label> m_CashCostLabel, m_GameMoneyCostLabel, m_GoldCostLabel;
    Ref<Button> m_AllCheckButton;
};
