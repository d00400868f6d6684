#pragma once
#include "core/popups/popup_base.h"
#include "data/catalogue/item_types.h"

class Grid;
class Label;
class MoveLabel;
class RewardIcon;
struct BoxItemInfo;
struct ItemInfo;

// What a row of such a list tells.
struct ItemSelectRow {
    eItemType type{};
    int icon = 0;  // the number by which it is found
    DAY day{};     // of a coupon
    std::string name;
    std::string count;  // how many there are, or for how long

    static ItemSelectRow Of(const BoxItemInfo& content);
    static ItemSelectRow OfOwned(const ItemInfo& item);  // how long the player still has it
};

// One row, which is a cell of a grid.
class ItemSelectSlot : public Component {
    COMPONENT(ItemSelectSlot)
public:
    void Setting(const ItemSelectRow& row, Callback<void()> onClick);
    void Select(bool isSelected) { m_selected->SetActive(isSelected); }
    void Choose() { m_onClick(); }

private:
    Callback<void()> m_onClick;
    Ref<RewardIcon> m_reward;
    Ref<MoveLabel> m_ItemLabel;
    Ref<Label> m_ItemCount;
    Ref<SceneObject> m_CollectionItem, m_selected;
};

// Shows what a box holds, to look at it or to choose from it.
class PopupItemSelect : public Popup_Base {
    COMPONENT(PopupItemSelect)
public:
    using Contents = std::vector<std::shared_ptr<BoxItemInfo>>;
    using Rows = std::vector<ItemSelectRow>;
    static Rows RowsOf(const Contents& contents);

    // An empty title leaves the usual one. One that can't be had counts as closed.
    static Routine Open(Component& host, Rows rows, std::string title, Callback<void()> onClose,
                        Callback<void(int slot)> onClick = {});
    void Init(const Rows& rows, const std::string& title);
    void Close();
    void OnEnable() override;

    Callback<void(int slot)> OnCallClickItem;
    Callback<void()> OnCallClose;

protected:
    void OnClosePopup() override;

private:
    std::vector<Ref<SceneObject>> m_ObjList;
    Ref<SceneObject> m_ItemSlot;  // to copy
    Ref<Grid> m_Grid;
    Ref<Label> m_Label;
};
