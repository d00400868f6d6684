#pragma once
#include "core/widgets/custom_wrap.h"

class Collection_UI;
class ItemPicture;
class Label;
class MoveLabel;
class Sprite;
class Widget;
struct CollectionData_User;

// One piece of a collection.
class CollectionItemSlot : public Component {
    COMPONENT(CollectionItemSlot)
public:
    void OnCreate() override;
    void SetItem(std::shared_ptr<CollectionData_User> info, int slot);
    void OnClick();

private:
    void FocusUpdate(uint32_t collUID, int slot);

    Ref<ItemPicture> m_Picture;
    Ref<SceneObject> m_Disable, m_Focus;  // lie over a piece that is still to be found, and over the one in focus
    std::shared_ptr<CollectionData_User> m_CollcetionData;
    int m_Slot = 0;
};

// A collection, with its pieces in a row that can be scrolled.
class CollectionItemContainer : public Component {
    COMPONENT(CollectionItemContainer)
public:
    void SetInfo(std::shared_ptr<CollectionData_User> data);
    void SetOff();

private:
    Ref<Widget> m_Widget;
    Ref<Label> m_Title;
    Ref<MoveLabel> m_Effect;
    Ref<Sprite> m_Active;
    Ref<Panel> m_Panel;
    std::vector<Ref<CollectionItemSlot>> m_ItemSlot;
};

class CollectionListWrap : public CustomWrap {
    COMPONENT(CollectionListWrap)
public:
    void SetItemInfo(std::vector<std::shared_ptr<CollectionData_User>> collections);
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    std::vector<std::shared_ptr<CollectionData_User>> m_ItemInfo;
    int m_ScrollMinCount = 3;  // so many have room without scrolling
};
