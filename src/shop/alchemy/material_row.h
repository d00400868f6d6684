#pragma once
#include "platform/scene/component.h"
#include "shop/alchemy/recipe_material.h"

class Grid;
class ItemHint;
class ItemPicture;
class Label;
class MaterialRow;
class ScrollView;

// One of them: its picture, and how many the player has of how many it takes.
class MaterialSlot : public Component {
    COMPONENT(MaterialSlot)
public:
    void Init(const RecipeMaterial& material, MaterialRow& row);
    void OnClicked();
    void Select(bool isSelected);
    const ItemInfo& Item() const { return *m_item; }

private:
    const ItemInfo* m_item = nullptr;
    Ref<MaterialRow> m_row;
    Ref<ItemPicture> m_picture;
    Ref<Label> m_count;
    Ref<SceneObject> m_selected;
};

// The materials of the recipe that is chosen. A tap on one tells what it is. The part is shop/alchemy/materials.
class MaterialRow : public Component {
    COMPONENT(MaterialRow)
public:
    void OnCreate() override;
    void Show(std::vector<RecipeMaterial> materials);
    const std::vector<RecipeMaterial>& Materials() const { return m_materials; }

    void Tell(const MaterialSlot& slot);
    void HideHint();

private:
    std::vector<RecipeMaterial> m_materials;
    std::vector<Ref<MaterialSlot>> m_slots;
    Ref<MaterialSlot> m_slot;  // to copy
    Ref<Grid> m_grid;
    Ref<ScrollView> m_view;
    Ref<ItemHint> m_hint;
};
