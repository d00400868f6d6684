#pragma once
#include "data/inventory/item_table_class.h"
#include "platform/scene/component.h"

// The shop's cart, newest entry first. It keeps its entries when the player leaves the shop. The chosen period and the
// number in the cart belong to the item, so all entries of an item share them.
class CartTable : public Component {
    COMPONENT(CartTable)
public:
    using ItemPtr = std::shared_ptr<ItemTableClass>;

    int ItemCount() const { return int(m_CartItmeList.size()); }
    void AddCart(const ItemPtr& item);
    void RemoveCart(int uniqueID);
    const std::vector<ItemPtr>& GetItemList() const { return m_CartItmeList; }
    ItemPtr GetItem(int uniqueID) const;
    int GetCartSlotID(TABLE_TYPE type, int id) const;  // of the newest entry; -1 when it isn't in the cart
    void CheckOffAll();
    void ChangeSelectDay(int uniqueID, DAY day);

    // No coupon is used twice: entries reserve the slots of theirs. Slot 0 stands for no coupon.
    void SetCoupon(bool isAdd, int slot);
    bool EnableCoupon(int slot) const;
    void RemoveCoupon(ItemTableClass& item);

private:
    int UniqueID = 0;
    std::vector<ItemPtr> m_CartItmeList;
    std::vector<int> m_CouponSlot;
};
