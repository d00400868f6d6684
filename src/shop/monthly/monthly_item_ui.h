#pragma once
#include "platform/scene/scene_object.h"
#include "shop/items/item_slot.h"

class ItemListWrap;
class Sprite;

// The goods of the monthly shop, by category. Its tabs are named after the categories; one without goods is hidden.
class MonthlyItem_UI : public Component {
    COMPONENT(MonthlyItem_UI)
public:
    void ShowCategories();
    void OnClickTap(Ref<SceneObject> tab);

private:
    std::vector<Ref<SceneObject>> m_objTaps;
    Ref<ItemListWrap> m_wrap;
    Ref<Sprite> m_spLeftScroll;  // the ground of the tabs
};

// One of them, with its price. A tap opens the buying popup.
class Monthly_ItemSlot : public ItemSlot {
    COMPONENT(Monthly_ItemSlot)
public:
    void SetInfo(Item item) override;
    void Focus() override;

private:
    Ref<Sprite> m_PriceType;
    Ref<Label> m_PriceCount;
};
