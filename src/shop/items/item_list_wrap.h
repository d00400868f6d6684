#pragma once
#include "core/widgets/custom_wrap.h"

class ItemSlot;
enum class TABLE_TYPE : int;
struct ItemTableClass;

// One row of an item list: the cells below it, of any kind.
class ItemSlotContainer : public Component {
    COMPONENT(ItemSlotContainer)
public:
    void SetInfo(std::span<const std::shared_ptr<ItemTableClass>> items);  // hides the cells that are left over

private:
    std::vector<Ref<ItemSlot>> m_ItemSlot;
};

// The items of catalogue, closet, cart and market, four in a row. It fills rows that have an ItemSlotContainer.
class ItemListWrap : public CustomWrap {
    COMPONENT(ItemListWrap)
public:
    using Items = std::vector<std::shared_ptr<ItemTableClass>>;

    void OnStart() override;
    void SetItemInfo(Items items);
    void SetItemInfo_NotReset(Items items);  // the view stays where it is
    const Items& GetItems() const { return m_ItemInfo; }
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;
    void UpdateWareHouseData();                       // the same items, where they lie now
    void PurchasedItem(int itemID, TABLE_TYPE type);  // its cell shows that the player has it now

private:
    void Take(Items items);

    Items m_ItemInfo;
    Ref<CustomSpringPanel> Sp;
    int m_ScrollMinCount = 8;  // so many fit without scrolling
    int m_ItemCount = 4;
    Ref<SceneObject> m_nothing;  // shows while the list is empty
};
