/*
 * Lists the colours that an item can be dyed in and shows the materials for the chosen one. Each
 * slot knows its place in the window's list of colours, and a tap passes that place to the panel,
 * which marks the slot, changes the avatar and fills the material row. Starting the dyeing checks
 * that row and then hands over to the window, which reads the choice and the materials back from
 * here.
 */
#include "shop/dyeing/dyeing_main_panel.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/alchemy/material_row.h"
#include "shop/items/item_picture.h"

REFLECT(DyeingMain_ItemSlot, Component, FIELDS(m_picture, m_LabelItemName, m_IconPessesion, m_SpriteSelect),
        METHODS(Choose))
REFLECT(DyeingMainPanel, Component,
        FIELDS(m_MainSlotRes, m_grid, m_materials, m_objPreviewPopup, m_objDyeingbtn, m_advice, m_labelPreviewMsg,
               m_labelItemName),
        METHODS(DyeingStart))

// ---- A colour

static std::string MarkOf(const ItemInfo& item) {
    // Being worn goes before being owned, and an empty name means no mark.
    if (PlayerInfo::Inst()->CheckEquipped(item)) return "item_slot_Equipped";
    return ItemManager::Inventory()->GetInvenItem(item.TableType, item.ID) ? "item_slot_purchased" : "";
}

void DyeingMain_ItemSlot::Init(int index, const DyeingItemData& colour, DyeingMainPanel& panel) {
    constexpr int SURPRISE_PICTURE = 26;
    const ItemInfo& item = *colour.info;
    m_index = index;
    m_panel = panel;
    // A surprise entry hides which item stands behind it: it gets a picture and name of its own
    // and no mark. If that picture isn't found, the item's own is shown.
    auto surprise = colour.Ramdom ? TableManager::m_TextureTable.get(SURPRISE_PICTURE) : nullptr;
    surprise ? m_picture->Show(surprise, CustomFunction::GetItemSlotSpriteName(item)) : m_picture->Show(&item);
    m_LabelItemName->SetText(colour.Ramdom ? "랜덤" : item.ItemName.str());
    std::string mark = colour.Ramdom ? "" : MarkOf(item);
    m_IconPessesion->Object().SetActive(!mark.empty());
    if (!mark.empty()) m_IconPessesion->SetSpriteName(mark);
}

void DyeingMain_ItemSlot::Choose() {
    m_panel->SelectItem(m_index);
}

// ---- All of them

void DyeingMainPanel::Init(DyeingUI& window) {
    m_DyeingUI = window;
    m_labelPreviewMsg->SetText(TextManager::GetText(TextEnum::DyeingPopupMsg));
    m_labelItemName->SetText(window.SelectInfo().ItemName);
    // The model slot is hidden, so the copies are switched on one by one.
    m_MainSlotRes->Object().SetActive(false);
    m_objDyeingbtn->SetActive(!window.IsFromShop());
    m_advice->SetActive(window.IsFromShop());
    for (const DyeingItemData& colour : window.Colours()) {
        SceneObject& copy = Scene::Copy(m_MainSlotRes->Object(), m_grid->Object());
        copy.SetName(std::to_string(m_ListItemSlots.size()));
        copy.SetActive(true);
        m_ListItemSlots.push_back(copy.Get<DyeingMain_ItemSlot>());
        // The index must equal the colour's place in Colours(), because Chosen() looks it up
        // there.
        m_ListItemSlots.back()->Init(int(m_ListItemSlots.size()) - 1, colour, *this);
    }
    m_grid->Reposition();
    // Needs at least one colour, or Chosen() would throw. The window closes before it gets here if
    // it finds none.
    SelectItem(0);
}

// A second tap takes the colour off the avatar.
void DyeingMainPanel::SelectItem(int index) {
    // With colour 0 chosen, a tap on 2 is new and puts it on. Another tap on 2 isn't new and takes
    // it off, but 2 stays the chosen colour for the dyeing.
    bool isNew = std::exchange(m_selsectIndex, index) != index;
    for (size_t i = 0; i < m_ListItemSlots.size(); ++i) m_ListItemSlots[i]->Select(int(i) == index);
    m_objPreviewPopup->SetActive(Chosen().Ramdom);
    m_DyeingUI->TryOn(*Chosen().info, isNew);
    m_materials->Show(
        RecipeMaterial::Of(*Chosen().recipe, [this](const Composition_MatrialData& group) { return MemberOf(group); }));
}

// The item that is being dyed, or else the first that the player can spare.
const ItemInfo* DyeingMainPanel::MemberOf(const Composition_MatrialData& group) const {
    const ItemInfo& dyed = m_DyeingUI->SelectInfo();
    // A group of the same table type as the dyed item stands for that very item, so no other
    // member is looked up for it.
    if (group.GetTableType() == dyed.TableType) return &dyed;
    std::vector<ItemInfo*> members = ItemManager::Item()->GetGroupItem(group.GetTableType(), group.id);
    // Sorted, so that the choice among several usable members is the one with the lowest ID,
    // whatever order the catalogue gives.
    std::ranges::sort(members, {}, &ItemInfo::ID);
    for (const ItemInfo* member : members)
        if (RecipeMaterial{member, 1}.IsEnough() == eEMPTY_TYPE::CLEAN) return member;
    // If no member will do, the first still stands for the group, and DyeingStart() then tells the
    // player what is wrong. An empty group gives null.
    return members.empty() ? nullptr : members.front();
}

std::optional<std::vector<DyeingReqData>> DyeingMainPanel::GetMaterialData() const {
    return RecipeMaterial::Request(m_materials->Materials());
}

void DyeingMainPanel::DyeingStart() {
    UIManager& ui = *UIManager::Inst();
    const ItemInfo& dyed = m_DyeingUI->SelectInfo();
    if (Chosen().info == &dyed) return ui.Popup_Message(TextEnum::DyeingPopupNoSelect);
    // The first material that isn't ready stops the start. One that is being worn gets a different
    // message from one that is lacking.
    for (const RecipeMaterial& material : m_materials->Materials()) {
        eEMPTY_TYPE state = material.IsEnough();
        if (state == eEMPTY_TYPE::EQUIP) return ui.Popup_Message(TextEnum::Dyeing_EquipMassege);
        if (state == eEMPTY_TYPE::COUNT)
            return ui.Popup_Message(TextManager::GetText(TextEnum::DyeingPopupEmpty, dyed.ItemName.str()));
    }
    m_materials->HideHint();
    m_objPreviewPopup->SetActive(false);
    // The window now takes the recipe and the materials from this panel, so the choice must still
    // stand.
    m_DyeingUI->View(DyeingUI::State::Dyeing);
}
