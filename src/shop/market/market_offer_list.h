#pragma once
#include "core/widgets/custom_wrap.h"
#include "platform/scene/routine.h"

class Button;
class ItemPicture;
class Label;
class MarKetUI;
class Sprite;
struct ItemInfo;
struct Market_Item;

// The offers of the side that is shown.
class MarketOfferList : public CustomWrap {
    COMPONENT(MarketOfferList)
public:
    using Offer = std::shared_ptr<Market_Item>;

    void SetItemInfo(std::vector<Offer> offers);
    size_t Count() const { return m_offers.size(); }
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    std::vector<Offer> m_offers;
};

// One of them: somebody else's can be bought, the player's own taken back. A touch tries the item on.
class MarketUI_ItemSlot : public Component {
    COMPONENT(MarketUI_ItemSlot)
public:
    void OnEnable() override { WatchTime(); }
    void Init(std::shared_ptr<Market_Item> offer);
    void SelectSlot();
    void ClickIcon();
    void Buy();
    void Cancel();
    void Recive();

private:
    MarKetUI& Market() const;
    bool IsBrooch() const;
    uint32_t Detail(size_t field) const;
    void WatchTime();
    Routine Co_TimeCheck();

    Ref<Label> m_labelName, m_labelCount, m_labelPrice, m_timeLeft;
    Ref<Sprite> m_sptitePriceType;
    Ref<ItemPicture> m_picture;
    Ref<SceneObject> m_spriteBuy, m_spriteCancel, m_spriteRecive;
    Ref<Button> m_ReadingGlasses;
    std::shared_ptr<Market_Item> m_marketItem;
    const ItemInfo* m_info = nullptr;  // none for an item that the catalogue lacks
    Routine m_TimeRoutime;
};
