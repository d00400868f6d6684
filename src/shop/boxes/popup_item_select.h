#pragma once
#include "core/popups/popup_base.h"

class Grid;
class Label;
class MoveLabel;
class PopupItemSelect;
class RewardIcon;
struct BoxItemInfo;

// One row of a box's contents.
class ItemSelectSlot : public Component {
    COMPONENT(ItemSelectSlot)
public:
    void Setting(const BoxItemInfo& content, int slot, PopupItemSelect& popup);
    void OnClick();

private:
    int m_Slot = -1;
    Ref<PopupItemSelect> m_ItemSelectScript;
    Ref<RewardIcon> m_reward;
    Ref<MoveLabel> m_ItemLabel;
    Ref<Label> m_ItemCount;  // or for how long
};

// Shows what a box holds, to look at it or to choose from it.
class PopupItemSelect : public Popup_Base {
    COMPONENT(PopupItemSelect)
public:
    using Contents = std::vector<std::shared_ptr<BoxItemInfo>>;

    // An empty title leaves the usual one. One that can't be had counts as closed.
    static Routine Open(Component& host, Contents contents, std::string title, Callback<void()> onClose,
                        Callback<void(int slot)> onClick = {});
    void Init(const Contents& contents, const std::string& title);
    void ClickItem(int slot) { OnCallClickItem(slot); }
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
