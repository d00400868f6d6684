/*
 * Keeps the cart's entries, newest first, and the coupon slots they occupy. Adding an entry
 * numbers it and takes its coupon's slot; removing one frees the slot, updates the catalogue
 * record and then announces the removal. Select day and cart count live on that shared record, not
 * on the entry.
 */
#include "data/inventory/cart_table.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"

REFLECT(CartTable, Component)

static ItemInfo* CartInfoOf(const ItemTableClass& item) {
    return ItemManager::Item() ? ItemManager::Item()->GetItemInfo(item.TableType, item.ID) : nullptr;
}

void CartTable::AddCart(const ItemPtr& item) {
    item->CartSlotID = UniqueID++;
    m_CartItmeList.insert(m_CartItmeList.begin(), item);
    if (auto coupon = item->CouponInfo()) SetCoupon(true, coupon->Slot);
}

void CartTable::RemoveCart(int uniqueID) {
    auto entry = std::ranges::find(m_CartItmeList, uniqueID, &ItemTableClass::CartSlotID);
    if (entry != m_CartItmeList.end()) {
        ItemPtr item = *entry;
        RemoveCoupon(*item);
        item->IsChecked = false;
        if (ItemInfo* info = CartInfoOf(*item)) --info->CartCount;
        m_CartItmeList.erase(entry);
        EventHub::RemoveCartSlot(uniqueID);
    }
}

CartTable::ItemPtr CartTable::GetItem(int uniqueID) const {
    auto entry = std::ranges::find(m_CartItmeList, uniqueID, &ItemTableClass::CartSlotID);
    return entry == m_CartItmeList.end() ? nullptr : *entry;
}

int CartTable::GetCartSlotID(TABLE_TYPE type, int id) const {
    for (const ItemPtr& item : m_CartItmeList)
        if (item->TableType == type && item->ID == id) return item->CartSlotID;
    return -1;
}

void CartTable::CheckOffAll() {
    for (const ItemPtr& item : m_CartItmeList) item->IsChecked = false;
}

void CartTable::ChangeSelectDay(int uniqueID, DAY day) {
    ItemPtr item = GetItem(uniqueID);
    // Because the day is stored on the catalogue record, it changes for every cart entry of the
    // same item.
    if (ItemInfo* info = item ? CartInfoOf(*item) : nullptr) info->SelectDay = day;
}

void CartTable::SetCoupon(bool isAdd, int slot) {
    // Slot 0 stands for no coupon and is not tracked.
    if (slot == 0) return;
    if (!isAdd)
        std::erase(m_CouponSlot, slot);
    else if (EnableCoupon(slot))
        m_CouponSlot.push_back(slot);
}

bool CartTable::EnableCoupon(int slot) const {
    // True while no entry has taken the slot, which keeps the slots in the list unique.
    return std::ranges::find(m_CouponSlot, slot) == m_CouponSlot.end();
}

void CartTable::RemoveCoupon(ItemTableClass& item) {
    if (ItemInfo* info = CartInfoOf(item)) info->CouponInfo = nullptr;
    // The slot has to be freed before the next line replaces the coupon, or it would stay taken.
    if (auto coupon = item.CouponInfo()) SetCoupon(false, coupon->Slot);
    item.SetCouponInfo(ItemManager::Inventory() ? ItemManager::Inventory()->GetDiscountCoupon(0) : nullptr);
}
