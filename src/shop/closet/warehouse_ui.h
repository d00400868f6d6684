#pragma once
#include "net/request/event_component.h"
#include "platform/scene/scene_object.h"
#include "requests/warehouse_records.h"
#include "shop/items/item_order.h"

class Grid;
class InventoryUI;
class Label;
class NetComponent_WareHouse;
class WareHouseUI;
struct ItemTableClass;
struct WareHousePacketData;

// A row of the list of warehouses: one of them, or the offer of one more.
class WareHouse_Slot : public Component {
    COMPONENT(WareHouse_Slot)
public:
    void Init(int index, const std::string& name, bool isChosen);
    void InitAsOffer();
    void Select();
    void ClickModify();

private:
    int m_index = 0;  // 0: the offer
    std::string Name;
    Ref<Label> Namelabel;
    Ref<SceneObject> AddIcon, modifyIcon, selectIcom;
};

// The warehouses beside the closet. The player chooses one from the list, whose things then lie among those of the
// closet, and moves them there and back. Moves go out one at a time, and are shown when the server's lists have come.
class WareHouseUI : public Component {
    COMPONENT(WareHouseUI)
public:
    using Item = std::shared_ptr<ItemTableClass>;

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    // ---- The list
    void Init();  // none is chosen yet
    void Open();
    void Close();  // without a choice the closet is as usual again
    bool IsWareHouseSelect() const { return m_SelectSlot != 0; }
    void SelectSlot(int index);
    void AddWareHouse();
    Routine Rename(int index, std::string name);

    // ---- Moving things
    bool IsJabProcess() const;              // nothing is on its way
    void Move(const ItemTableClass& item);  // to the other side
    bool IsOnItsWay(const ItemTableClass& item) const;
    // The entries of a list as they lie now.
    ItemList UpdateWareHouseList(const ItemList& list) const;

    // ---- What the avatar has on. Nothing that is stored stays on it.
    void Equip(const Item& item, bool isEquip);
    void ClearEquip();

private:
    static constexpr int ADD_WAREHOUSE = 399;  // the item whose use adds one
    static constexpr size_t ITEMS_IN_ONE = 100;

    void MakeRequests();
    void RecvWareHouse(const std::optional<std::vector<WareHouseInfo>>& list);
    void RecvWareHouseList(int warehouseIndex, const std::optional<std::vector<WareHouseData>>& list);
    void AddResult(const WareHousePacketData& move);
    void ItemUseResult(int itemID, bool success);
    void ShowFill();
    void ClearRows();
    WareHouse_Slot& AddRow();
    Routine Choose(int index);
    Routine Buy();
    Routine ReadAgain();
    Routine ShowMoved();

    Ref<InventoryUI> m_inventoryUI;
    Ref<SceneObject> m_ContantRoot, m_SelectRoot;  // the chosen one, and the list
    Ref<SceneObject> m_SlotRes;                    // the row that is copied
    Ref<Grid> m_rows;
    Ref<Label> m_WareHouseTitle, m_SelectWareHouseLabel;

    Request<NetComponent_WareHouse> m_netWarehouse;
    std::vector<WareHouseInfo> m_WareHouseList;
    int m_SelectSlot = 0;
    size_t m_filled = 0;  // of the chosen one
    struct Moved {
        int kind, id, warehouse;
    };
    std::deque<Moved> listResultData;  // what has arrived and isn't shown yet
    ItemList equipList;
    Routine m_choosing, m_buying, m_reading, m_showing;
};
