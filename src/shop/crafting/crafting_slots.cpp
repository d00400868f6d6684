/*
 * Fills the slots of the crafting window and the popup that describes a touched item. Both kinds
 * of slot draw themselves through CraftingSlot::Show and report a touch to the EventHub with their
 * index. The popup remembers the item it describes, which is how it tells a second touch from a
 * first.
 */
#include "shop/crafting/crafting_slots.h"

#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "shop/items/item_picture.h"

REFLECT(CraftingSlot, Component, FIELDS(m_picture, m_name, FocuseSprite))
REFLECT(ItemSlot_Material, CraftingSlot, FIELDS(CountLabel), METHODS(ShowMaterialInfo))
REFLECT(ItemSlot_Optional, CraftingSlot, METHODS(Select))
REFLECT(MaterialPopup, Component,
        FIELDS(m_mainPanel, m_nameLabel, m_descriptionLabel, m_closeButton, m_fromSlot, m_farthest), METHODS(Close))

void CraftingSlot::Show(int slotIndex, const ItemInfo* info) {
    m_slotIndex = slotIndex;
    m_info = info;
    Object().SetActive(info != nullptr);
    // Without an item the slot is hidden and keeps its old picture and name, which the next Show
    // with an item replaces.
    if (!info) return;
    m_picture->Show(info);
    m_name->SetText(info->ItemName);
}

void CraftingSlot::ShowFocus(bool hasFocus) {
    // The flag becomes an alpha of 1 or 0; the frame itself stays active.
    FocuseSprite->SetAlpha(hasFocus);
}

void ItemSlot_Material::SetInfo(int slotIndex, const ItemInfo* info, int owned, int needed) {
    constexpr Color ENOUGH{1, 0.92156863f, 0.015686275f, 1}, TOO_FEW{1, 0, 0, 1};
    Show(slotIndex, info);
    CountLabel->SetText(fmt::format("{} / {}", owned, needed));
    CountLabel->SetColor(owned >= needed ? ENOUGH : TOO_FEW);
}

void ItemSlot_Material::ShowMaterialInfo() {
    EventHub::SelectMaterial(m_slotIndex);
}

void ItemSlot_Optional::SetInfo(int slotIndex, std::shared_ptr<CreateItemInfo> itemInfo) {
    m_itemInfo = std::move(itemInfo);
    // Reads the member, because the parameter is empty after the move.
    Show(slotIndex, m_itemInfo ? ItemManager::Item()->GetItemInfo(m_itemInfo->Type, m_itemInfo->ItemNum) : nullptr);
}

void ItemSlot_Optional::Select() {
    // Passes a bare pointer that this slot's m_itemInfo keeps alive, so a listener that stores it
    // must not outlast the next SetInfo.
    EventHub::SelectItemInfo(m_slotIndex, m_itemInfo.get());
}

void MaterialPopup::Open(const CraftingSlot& slot) {
    // Compares items, not slots: a touch on another slot with the same ItemInfo closes the popup
    // too. Otherwise the slot has to show an item, as its info is read right below.
    if (m_itemInfo == slot.Info()) return Close();
    m_itemInfo = slot.Info();
    m_nameLabel->SetText(m_itemInfo->ItemName);
    m_descriptionLabel->SetText(m_itemInfo->Description);
    Object().SetPosition(slot.Object().Position());
    // Setting the world position and reading back the local one converts the slot's place into the
    // coordinates of the popup's parent, where the offset and the limit apply. With an offset of
    // 100 and a limit of 300, a slot at 250 puts the popup at 300 instead of 350.
    glm::vec3 place = Object().LocalPosition();
    Object().SetLocalPosition({std::clamp(place.x + m_fromSlot.x, -m_farthest, m_farthest), place.y + m_fromSlot.y, 0});
    m_mainPanel->SetAlpha(1);
    m_closeButton->SetActive(true);
}

void MaterialPopup::Close() {
    // Forgotten here so that the next touch on the same item opens the popup again.
    m_itemInfo = nullptr;
    m_mainPanel->SetAlpha(0);
    m_closeButton->SetActive(false);
    OnClosed();
}
