#pragma once
#include "shop/items/item_slot.h"

class Button;
class TextureAsset;
enum class FIGURE : int;
struct GeneralInfo;

// A cell of the catalogue: what the item costs, how many of it the player has, and the button that leads to the
// purchase. A touch tries the item on.
class ItemSlot_Shop : public ItemSlot_WithTag {
    COMPONENT(ItemSlot_Shop)
public:
    void OnDestroy() override;

    void SetInfo(Item item) override;
    void Focus() override;
    void FocusMessege() override;
    bool PurchasedItem(int itemID, TABLE_TYPE type) override;

    void BuyingOption();
    void OnDyeing();

private:
    void ShowBuyButton();
    void ShowLimitedSale();
    void ShowOwned(bool isBought);
    void ShowMark(const char* mark, const std::string& count = {});
    bool IsOtherGender() const;
    void OfferFigure(FIGURE figure);
    void BuyFigure(FIGURE figure);
    void TouchGeneralItem(const GeneralInfo& item);

    Ref<TextureAsset> m_ActionIcon;
    Ref<Label> m_PriceLabel, m_CountLabel, m_GradeLabel, m_LimitedLabel;
    Ref<Sprite> m_PriceType, m_Purchased, m_LimitedTag;
    Ref<Button> m_BuyingButton;
    Ref<SceneObject> m_DyeingButton;
};
