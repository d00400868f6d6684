#pragma once
#include "avatar/model/figure_char.h"
#include "data/inventory/item_table_class.h"
#include "platform/scene/component.h"
#include "requests/warehouse_records.h"

// What the local player owns, as the server sent it: for each kind of item the copies by inventory slot, the coupons,
// and the warehouses. Queries give new lists of the copies themselves, in the order in which they came.
class InventoryTable : public Component {
    COMPONENT(InventoryTable)
public:
    using ItemPtr = std::shared_ptr<ItemTableClass>;
    using ItemList = std::vector<ItemPtr>;
    using WareHouses = OrderedMap<int, std::vector<WareHouseData>>;

    InventoryTable();

    // ---- Copies
    // One that the catalogue lacks, or whose slot is taken, is left out.
    void AddInven(const ItemPtr& item, int slotNum);
    void RemoveInven(TABLE_TYPE type);                      // all of a kind, before it is fetched again
    void SetItemCount(TABLE_TYPE type, int id, int count);  // of a stack

    int GetItemCount(TABLE_TYPE type, int id) const;
    int GetID(TABLE_TYPE type, int slot) const;  // -1 for an empty slot
    ItemPtr GetInvenItem(TABLE_TYPE type, int id) const;
    ItemPtr GetInvenItem(TABLE_TYPE type, int id, const std::string& expiration) const;
    ItemPtr GetInvenItem_Slot(TABLE_TYPE type, int slot) const;
    // The slot of the id, if possible the given one; -1 without a copy.
    int GetSlotNum(TABLE_TYPE type, int id, int slotNumber) const;
    int GetSlotNum(TABLE_TYPE type, int id) const;
    int GetSlotNum(FIGURE figure) const;
    // An accessory as a copy of its own.
    ItemPtr GetAcc(uint64_t itemUid) const;
    ItemPtr GetAccInSlot(int slot) const;
    ItemList GetAllItem(bool getBlueprintContents) const;

    // ---- Body types. The shop asks once for each that an item needs.
    bool isHavingFigure(FIGURE figure) const;
    void RequestFigure(FIGURE figure);
    bool IsRequestedFigure(FIGURE figure) const;
    void InitRequestFigure() { m_RequestedFigures = {}; }
    static FIGURE GetFigure(std::string_view fileName);

    // ---- Looks by inventory slot
    OrderedMap<FIGURE, FigureChar_Slot> GetDefaultParts() const { return m_DefaultItemSlot; }
    FigureChar_Slot GetDefaultPartsSlot(FIGURE figure) const { return m_DefaultItemSlot.get(figure); }
    FigureChar_Slot GetUsedItemSlot() const { return *m_UsedItemSlot; }
    void SetUsedItemSlot(std::shared_ptr<FigureChar_Slot> slots) { m_UsedItemSlot = std::move(slots); }
    int GetUsedBroochSlotNumber() const;
    std::shared_ptr<FigureChar_Slot> m_UsedItemSlot;  // the worn look; the player's record shares it

    // ---- Coupons. The one in slot 0 stands for no coupon.
    void AddDiscountCoupon(const std::shared_ptr<CouponInfo>& info) { m_CouponInven[info->Slot] = info; }
    std::shared_ptr<CouponInfo> GetDiscountCoupon(int slot) const { return m_CouponInven.get(slot); }
    std::vector<std::shared_ptr<CouponInfo>> GetDiscountCoupon() const;
    void RemoveCoupon(int slot) { m_CouponInven.erase(slot); }

    // ---- Warehouses. One of them is shown at a time.
    void SetWareHouseItem(int wareHouseIndex, std::vector<WareHouseData> list);  // and show it
    void UpdateWareHouseItem(int warehouseIndex, std::vector<WareHouseData> list);
    void AddWareHouseItemList(std::shared_ptr<WareHouses> warehouses) {
        m_dicWareHouseItemData = std::move(warehouses);
    }
    ItemList GetWareHouseAllItem() const;
    int GetWareHouseCount(TABLE_TYPE type, int id) const;   // in all of them
    bool CheckWareHouse(TABLE_TYPE type, int id) const;     // in the one that is shown
    ItemList WareHouseFillter(const ItemList& list) const;  // what may go into a warehouse
    ItemList FilterList(const ItemList& list) const;
    bool CheckEquipItem(const ItemTableClass& item) const;  // worn
    // A tab of the warehouse screen: what it holds and what could be moved into it.
    ItemList GetWareHouseItem(FILTER_TYPE filter) const;
    ItemList GetExceptEffectItem(const ItemList& list, bool wareHouse) const;

    // ---- Kinds, for the closet and the shops
    ItemList GetPartsItem() const { return All(TABLE_TYPE::PARTS); }
    ItemList GetPartsItem(PARTS_TYPE type) const;
    ItemList GetSetItem() const { return All(TABLE_TYPE::SET); }
    ItemList GetBlueprintItem() const { return All(TABLE_TYPE::BLUEPRINT); }
    ItemList GetMaterialItem() const { return All(TABLE_TYPE::MATERIAL); }
    ItemList GetAccItem() const;
    ItemList GetDyeingAccItem() const;
    ItemList GetRareItem() const;
    ItemList GetPetItem() const { return Accessories({ACCESSORY_TYPE::PET}); }
    ItemList GetBallonItem() const { return Accessories({ACCESSORY_TYPE::BALLOON}); }
    ItemList GetEffectItem() const { return Accessories({ACCESSORY_TYPE::EFFECT}); }
    ItemList GetSkinItem() const { return Accessories({ACCESSORY_TYPE::SKIN}); }
    ItemList GetTableItem() const { return Accessories({ACCESSORY_TYPE::Table, ACCESSORY_TYPE::TeamTable}); }
    ItemList GetBroochItem(int type) const;  // 0: unfused, 1: fused, 2: all
    ItemList GetGeneralItem() const;
    ItemList ExcludeEmotionFormGeneral() const;
    ItemList GetEmotionItem() const;
    ItemList GetSpecialEmotionItem() const;
    ItemList GetPremiumItem() const;
    ItemList GetJewelItem() const;
    ItemList GetQuestBookItem() const;
    ItemList GetTradeQuestBookItem() const;
    ItemList GetTradeEnableItem() const;

    ItemList GetInfiniteItem(TABLE_TYPE type, int id) const;  // the copies that crafting may use up
    OrderedMap<int, ItemPtr> GetBuyableItemList(TABLE_TYPE type) const;
    bool HaveEmptyFace(FIGURE figure) const;
    bool CheckPurchase(TABLE_TYPE type, int id) const;  // owned already
    int GetInventoryMax(TABLE_TYPE type) const;
    int GetItemInventoryCount(TABLE_TYPE type) const;

private:
    struct Store {
        OrderedMap<int, ItemPtr> items;  // by slot
        OrderedMap<int, int> counts;     // copies by id
    };
    static constexpr std::array Kinds = {TABLE_TYPE::PARTS,   TABLE_TYPE::ACCESSORY,   TABLE_TYPE::SET,
                                         TABLE_TYPE::GENERAL, TABLE_TYPE::BLUEPRINT,   TABLE_TYPE::MATERIAL,
                                         TABLE_TYPE::COUPLE,  TABLE_TYPE::PROFILEITEM, TABLE_TYPE::FAMPROFILEITEM};

    const Store* StoreOf(TABLE_TYPE type) const;
    Store* StoreOf(TABLE_TYPE type) { return const_cast<Store*>(std::as_const(*this).StoreOf(type)); }
    ItemList All(TABLE_TYPE type) const;
    template <class Test>
    ItemList Where(TABLE_TYPE type, Test test) const;
    template <class Test>
    ItemList GeneralWhere(Test test) const;  // without premium items
    ItemList Accessories(std::initializer_list<ACCESSORY_TYPE> types) const;
    void NoteWorn(const ItemTableClass& item, int slot);

    std::array<Store, Kinds.size()> m_stores;
    OrderedMap<int, std::shared_ptr<CouponInfo>> m_CouponInven;
    OrderedMap<FIGURE, FigureChar_Slot> m_DefaultItemSlot;
    OrderedMap<FIGURE, int> m_FigureSlotnum;
    bool m_isFigureListOld = false;  // it holds until the general items have come again
    std::array<bool, 8> m_RequestedFigures{};
    std::shared_ptr<WareHouses> m_dicWareHouseItemData;
    OrderedMap<TABLE_TYPE, ItemList> m_WareHouseItem;  // of the one that is shown
};
