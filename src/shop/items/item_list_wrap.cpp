/*
 * Lays a flat list of items out in rows. Take stores the items and derives from their number the
 * range of rows and whether the list scrolls; InitItem then cuts out the items of one row, and the
 * row's ItemSlotContainer spreads them over its cells.
 */
#include "shop/items/item_list_wrap.h"

#include "data/inventory/item_table_class.h"
#include "platform/scene/scene_object.h"
#include "shop/closet/inventory_ui.h"
#include "shop/closet/warehouse_ui.h"
#include "shop/items/item_slot.h"

REFLECT(ItemSlotContainer, Component)
REFLECT(ItemListWrap, CustomWrap, FIELDS(m_ScrollMinCount, m_ItemCount, m_nothing))

void ItemSlotContainer::SetInfo(std::span<const std::shared_ptr<ItemTableClass>> items) {
    if (m_ItemSlot.empty()) m_ItemSlot = Object().GetAllInChildren<ItemSlot>(true);
    for (size_t i = 0; i < m_ItemSlot.size(); ++i) {
        m_ItemSlot[i]->Object().SetActive(i < items.size());
        if (i < items.size()) m_ItemSlot[i]->SetInfo(items[i]);
    }
}

void ItemListWrap::OnStart() {
    CustomWrap::OnStart();
    Sp = Object().GetInParents<CustomSpringPanel>(true);
}

void ItemListWrap::Take(Items items) {
    m_ItemInfo = std::move(items);
    // Rounds up: 9 items at 4 a row give (9 + 3) / 4 = 3 rows. The range spans at least two rows,
    // even for an empty list.
    int rows = (int(m_ItemInfo.size()) + m_ItemCount - 1) / m_ItemCount;
    SetRange(-std::max(rows, 2), 0);
    SetScrollable(int(m_ItemInfo.size()) > m_ScrollMinCount);
    for (size_t i = 0; i < m_nothing.size(); ++i)
        m_nothing[i]->SetActive(m_ItemInfo.empty() && i == size_t(m_emptyReason));
}

void ItemListWrap::SetItemInfo(Items items) {
    // Sp is null until OnStart has looked for the panel.
    if (Sp) Sp->Reset();
    Take(std::move(items));
    Reset();
}

void ItemListWrap::SetItemInfo_NotReset(Items items) {
    Take(std::move(items));
    DataUpdate();
}

void ItemListWrap::InitItem(SceneObject& row, int, int realIndex) {
    // Rows are numbered downwards from 0, so row -2 at 4 a row begins with item 8.
    size_t first = size_t(-realIndex * m_ItemCount);
    row.SetName(std::to_string(first));
    Ref<ItemSlotContainer> cells = row.Get<ItemSlotContainer>();
    if (!cells) return;
    std::span<const std::shared_ptr<ItemTableClass>> items = m_ItemInfo;
    row.SetActive(first < items.size());  // or the list could be scrolled past its end
    // A span can't be cut beyond its end, so the start is clamped; a row past the last item gets
    // an empty span.
    items = items.subspan(std::min(first, items.size()));
    cells->SetInfo(items.first(std::min(items.size(), size_t(m_ItemCount))));
}

void ItemListWrap::UpdateWareHouseData() {
    Ref<InventoryUI> closet = Object().GetInParents<InventoryUI>();
    if (closet) SetItemInfo_NotReset(closet->WareHouse()->UpdateWareHouseList(m_ItemInfo));
}

void ItemListWrap::PurchasedItem(int itemID, TABLE_TYPE type) {
    for (Ref<ItemSlot> cell : Object().GetAllInChildren<ItemSlot>())
        if (cell->PurchasedItem(itemID, type)) return;
}
