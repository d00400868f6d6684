/*
 * Shows the materials of a recipe as a row of slots, with a hint about the one that was tapped.
 * Show replaces the whole row, copying a template that OnCreate has hidden. A tap goes from
 * OnClicked to Tell, which marks that slot alone and places the hint by it; HideHint undoes both.
 */
#include "shop/alchemy/material_row.h"

#include "data/catalogue/item_records.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "shop/alchemy/item_hint.h"
#include "shop/items/item_picture.h"

REFLECT(ItemHint, Component, FIELDS(m_name, m_description), METHODS(Hide))
REFLECT(MaterialSlot, Component, FIELDS(m_picture, m_count, m_selected), METHODS(OnClicked))
REFLECT(MaterialRow, Component, FIELDS(m_slot, m_grid, m_view, m_hint), METHODS(HideHint))

// ---- What an item is

void ItemHint::Show(const ItemInfo& item, const SceneObject& beside) {
    Object().SetActive(true);
    Object().SetPosition(beside.Position());
    m_name->SetText(item.ItemName);
    m_description->SetText(item.Description);
}

void ItemHint::Hide() {
    Object().SetActive(false);
}

// ---- One material

void MaterialSlot::Init(const RecipeMaterial& material, MaterialRow& row) {
    m_item = material.item;
    m_row = row;
    m_picture->Show(m_item);
    int owned = material.Owned();
    // The colour tells whether it will do: with 1 of 3 the text is 1/3 in ff0000, and from 3 on it
    // is in ffff73.
    m_count->SetText(
        fmt::format("[{}]{}/{}[-]", owned < material.needed ? "ff0000" : "ffff73", owned, material.needed));
    Select(false);
}

void MaterialSlot::OnClicked() {
    m_row->Tell(*this);
}

void MaterialSlot::Select(bool isSelected) {
    m_selected->SetActive(isSelected);
}

// ---- All of them

void MaterialRow::OnCreate() {
    m_slot->Object().SetActive(false);
    m_hint->Hide();
}

void MaterialRow::Show(std::vector<RecipeMaterial> materials) {
    // Comes before the old slots go, since it still walks through them and the hint belongs to one
    // of them.
    HideHint();
    for (Ref<MaterialSlot> slot : std::exchange(m_slots, {})) {
        slot->Object().SetActive(false);
        Scene::Destroy(slot->Object());
    }
    // Kept after the slots are made, because the recipe panel reads them back for its button and
    // its request.
    m_materials = std::move(materials);
    for (const RecipeMaterial& material : m_materials) {
        SceneObject& copy = Scene::Copy(m_slot->Object(), m_grid->Object());
        copy.SetName(std::to_string(m_slots.size()));
        copy.SetActive(true);
        m_slots.push_back(copy.Get<MaterialSlot>());
        m_slots.back()->Init(material, *this);
    }
    m_grid->Reposition();
    // The old bounds belong to the slots before, so they are dropped before the view returns to
    // its start.
    m_view->InvalidateBounds();
    m_view->ResetPosition();
}

void MaterialRow::Tell(const MaterialSlot& slot) {
    for (Ref<MaterialSlot> each : m_slots) each->Select(each == &slot);
    m_hint->Show(slot.Item(), slot.Object());
}

void MaterialRow::HideHint() {
    for (Ref<MaterialSlot> slot : m_slots) slot->Select(false);
    m_hint->Hide();
}
