#pragma once
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"

class AlchemyUI;
class Alchemy_AddResult;
class Alchemy_Synthetics;
class Button;
class Grid;
class ItemPicture;
class Label;
class MaterialRow;
struct Composition_MatrialData;
struct CompositionTable;
struct ItemInfo;

// A recipe in the list: what it makes, and of what kind that is.
class Compositoon_Slot : public Component {
    COMPONENT(Compositoon_Slot)
public:
    void Init(int index, const ItemInfo* shown, const std::string& kind, Alchemy_Synthetics& panel);
    void Choose();
    void Select(bool isSelected) { m_spriteSelect->SetActive(isSelected); }

private:
    int m_index = 0;
    Ref<Alchemy_Synthetics> m_panel;
    Ref<ItemPicture> m_picture;
    Ref<Label> m_LabelItemName, m_Labeldescription;
    Ref<SceneObject> m_spriteSelect;
};

// The recipes that an item goes into. The player chooses one, and mixes it if all its materials are there.
class Alchemy_Synthetics : public Component {
    COMPONENT(Alchemy_Synthetics)
public:
    bool Init(const ItemInfo& item);  // false: nothing can be made of it
    void Open(AlchemyUI& window);
    void Close();
    void SelectItem(int index);
    Routine Play();

private:
    using Recipe = std::shared_ptr<CompositionTable>;

    // What stands for the reward: of a random one only its kind is known.
    static const ItemInfo* ShownFor(const CompositionTable& recipe);
    const ItemInfo* MemberOf(const Composition_MatrialData& group) const;

    const ItemInfo* m_selectItem = nullptr;
    std::vector<Recipe> m_listCompositonTable;
    Recipe m_selected;
    std::vector<Ref<Compositoon_Slot>> m_listSlot;
    Ref<AlchemyUI> m_alchemyUI;

    Ref<Compositoon_Slot> m_objAddSlotRes;  // to copy
    Ref<Grid> m_grid;
    Ref<ItemPicture> m_picture;  // the recipe that is chosen
    Ref<Label> m_name, m_description;
    Ref<MaterialRow> m_materials;
    Ref<Button> m_buttonSynthetics;
    Ref<Alchemy_AddResult> m_Result;
};
