#pragma once
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"
#include "shop/alchemy/alchemy_yield.h"

class AlchemyUI;
class Alchemy_Delect;
class Button;
class Grid;
class ItemHint;
class ItemPicture;
class Label;
class Sprite;

// A material that the item could turn into.
class Alchemy_Slot : public Component {
    COMPONENT(Alchemy_Slot)
public:
    void Init(const AlchemyYield& yield, Alchemy_Delect& panel);
    void Choose();
    void Select(bool isSelected);
    const AlchemyYield& Yield() const { return m_yield; }

private:
    AlchemyYield m_yield;
    Ref<Alchemy_Delect> m_delectPanel;
    Ref<ItemPicture> m_picture;
    Ref<Label> m_name, m_ladelCount;
    Ref<SceneObject> m_spriteSelect;
    Ref<Sprite> m_spriteSpot;
};

// Turns the item into one of these materials, or deletes it when it yields none.
class Alchemy_Delect : public Component {
    COMPONENT(Alchemy_Delect)
public:
    void Open(AlchemyUI& window);
    void Close();
    void SelectItem(Alchemy_Slot& slot);  // or take the choice back
    Routine Play();

private:
    void ShowYields(const std::vector<AlchemyYield>& yields);

    std::vector<Ref<Alchemy_Slot>> m_ListSlot;
    Ref<Alchemy_Slot> m_SelectMatrial;
    Ref<AlchemyUI> m_alchemyUI;

    Ref<ItemPicture> m_picture;
    Ref<Label> m_name, m_description, m_LabelItemSelect, m_LabelEmpty;
    Ref<Alchemy_Slot> m_ObjSlotRes;  // to copy
    Ref<Grid> m_grid;
    Ref<Button> m_buttonDelect;
    Ref<ItemHint> m_tooltip;
};
