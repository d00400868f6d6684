#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

class Grid;
class ItemPicture;
class Label;
class MoveLabel;
class ScrollView;
class Sprite;
enum class FILTER_TYPE : int;
enum class GENDER : int;
struct ItemInfo;
struct ItemTableClass;

// One cell of the item picker.
class ItemWindowSlot : public Component {
    COMPONENT(ItemWindowSlot)
public:
    void OnCreate() override { Focus(false); }

    void SetItemSlot(std::shared_ptr<ItemTableClass> item);  // none hides the cell
    void Focus(bool isOn);
    const std::shared_ptr<ItemTableClass>& GetItem() const { return m_item; }
    void OnClick();

private:
    Ref<MoveLabel> ItemNameLabel;
    Ref<Label> ItemPriceLabel;
    Ref<Sprite> ItemPriceTypeSprite, FocusSprite;
    Ref<ItemPicture> m_picture;
    std::shared_ptr<ItemTableClass> m_item;
    const ItemInfo* m_itemInfo = nullptr;
};

// Lets the player pick one of the items that are sold for cash, such as the prize of a punching room.
class ItemWindow : public Component {
    COMPONENT(ItemWindow)
public:
    using Item = std::shared_ptr<ItemTableClass>;
    using Picked = Callback<void(Item)>;  // not called when the window is closed without one

    void InitItemWindow(Picked callback, GENDER gender);  // NONE: both genders' items
    void InitEventItemWindow(Picked callback);
    void SelectTap(FILTER_TYPE type);
    void SetSelectedItem(ItemWindowSlot& slot);
    void Close();

    static bool IsGoods(const ItemTableClass& item, bool isGeneric, bool isEvent);

private:
    void Begin(Picked callback, FILTER_TYPE first);
    void SetItems(const std::vector<Item>& list);

    Ref<SceneObject> Tabs;  // its children are named like their sprites
    Ref<ScrollView> ItemScroll;
    Ref<Grid> ItemSlotGrid;
    Ref<SceneObject> ItemSlot;  // a row of cells

    Picked m_action;
    FILTER_TYPE m_nowFilter{};
    std::map<FILTER_TYPE, std::vector<Item>> m_lists;
    Ref<ItemWindowSlot> m_selectedItemSlot;
};
