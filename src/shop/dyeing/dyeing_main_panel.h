#pragma once
#include "platform/scene/scene_object.h"
#include "shop/alchemy/recipe_material.h"
#include "shop/dyeing/dyeing_ui.h"

class Grid;
class ItemPicture;
class MaterialRow;
class MoveLabel;
class Sprite;

// A colour to choose, marked when the player has it already.
class DyeingMain_ItemSlot : public Component {
    COMPONENT(DyeingMain_ItemSlot)
public:
    void Init(int index, const DyeingItemData& colour, DyeingMainPanel& panel);
    void Choose();
    void Select(bool isSelected) { m_SpriteSelect->SetActive(isSelected); }

private:
    int m_index = 0;
    Ref<DyeingMainPanel> m_panel;
    Ref<ItemPicture> m_picture;
    Ref<MoveLabel> m_LabelItemName;
    Ref<Sprite> m_IconPessesion;
    Ref<SceneObject> m_SpriteSelect;
};

// The colours, and what the chosen one takes.
class DyeingMainPanel : public Component {
    COMPONENT(DyeingMainPanel)
public:
    void Init(DyeingUI& window);
    void SelectItem(int index);
    void DyeingStart();

    const DyeingItemData& Chosen() const { return m_DyeingUI->Colours().at(size_t(m_selsectIndex)); }
    std::optional<std::vector<DyeingReqData>> GetMaterialData() const;

private:
    const ItemInfo* MemberOf(const Composition_MatrialData& group) const;

    int m_selsectIndex = -1;
    Ref<DyeingUI> m_DyeingUI;
    std::vector<Ref<DyeingMain_ItemSlot>> m_ListItemSlots;

    Ref<DyeingMain_ItemSlot> m_MainSlotRes;  // to copy
    Ref<Grid> m_grid;
    Ref<MaterialRow> m_materials;
    Ref<SceneObject> m_objPreviewPopup, m_objDyeingbtn;
    Ref<SceneObject> m_advice;  // where to dye what the shop only shows
    Ref<Label> m_labelPreviewMsg, m_labelItemName;
};
