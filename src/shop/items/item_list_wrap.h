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

// Why a list is empty: the player owns or is offered nothing of this kind, has narrowed it too far, or has only what
// doesn't belong there.
enum class EmptyReason { Nothing, Narrowed, Unfit };

// The items of catalogue, closet, cart and market, four in a row. It fills rows that have an ItemSlotContainer.
class ItemListWrap : public CustomWrap {
    COMPONENT(ItemListWrap)
public:
    using Items = std::vector<std::shared_ptr<ItemTableClass>>;

    void OnStart() override;
    void SetItemInfo(Items items);
    void SetItemInfo_NotReset(Items items);  // the view stays where it is
    const Items& GetItems() const { return m_ItemInfo; }
    void SetEmptyReason(EmptyReason reason) { m_emptyReason = reason; }  // for the next list
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;
    void UpdateWareHouseData();                       // the same items, where they lie now
    void PurchasedItem(int itemID, TABLE_TYPE type);  // its cell shows that the player has it now

private:
    void Take(Items items);

    Items m_ItemInfo;
    Ref<CustomSpringPanel> Sp;
    int m_ScrollMinCount = 8;  // so many fit without scrolling
    int m_ItemCount = 4;
    std::vector<Ref<SceneObject>> m_nothing;  // a hint for each EmptyReason, while the list is empty
    EmptyReason m_emptyReason{};
};
