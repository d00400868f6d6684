/*
 * Lists the player's warehouses, lets one be chosen, bought or renamed, and moves things between
 * it and the closet. Requests go out through m_netWarehouse, and its events bring the lists and
 * the finished moves back. A finished move waits in listResultData until ShowMoved has read both
 * sides again, one move after another. m_SelectSlot decides which warehouse's contents are shown,
 * and 0 stands for none. equipList remembers what was tried on, so that stored things can be taken
 * off the avatar later.
 */
#include "shop/closet/warehouse_ui.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/busy.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "requests/feedback.h"
#include "requests/net_component_warehouse.h"
#include "shop/closet/inventory_ui.h"
#include "shop/closet/popup_warehouse_create.h"
#include "shop/scene/menu_bar_shop.h"

REFLECT(WareHouse_Slot, Component, FIELDS(Namelabel, AddIcon, modifyIcon, selectIcom), METHODS(Select, ClickModify))
REFLECT(WareHouseUI, Component,
        FIELDS(m_inventoryUI, m_ContantRoot, m_SelectRoot, m_SlotRes, m_rows, m_WareHouseTitle, m_SelectWareHouseLabel),
        METHODS(Open, Close))

// ---- A row

void WareHouse_Slot::Init(int index, const std::string& name, bool isChosen) {
    m_index = index;
    Name = name;
    Namelabel->SetText(name);
    // Index 0 is kept for the row that offers a new warehouse, which has no name to change.
    AddIcon->SetActive(index == 0);
    modifyIcon->SetActive(index != 0);
    selectIcom->SetActive(isChosen);
}

void WareHouse_Slot::InitAsOffer() {
    Init(0, "", false);
}

void WareHouse_Slot::Select() {
    Ref<WareHouseUI> panel = Object().GetInParents<WareHouseUI>();
    m_index == 0 ? panel->AddWareHouse() : panel->SelectSlot(m_index);
}

void WareHouse_Slot::ClickModify() {
    Ref<WareHouseUI> panel = Object().GetInParents<WareHouseUI>();
    // The row may be destroyed while the popup is open, since each new list rebuilds the rows. So
    // the panel and the index are captured, not the row.
    auto rename = [panel, index = m_index](const std::string& name) { panel->Rename(index, name); };
    auto open = [panel, rename, name = Name](Popup_WareHouseCreate& popup) { popup.Open(name, {panel, rename}); };
    OpenWindow<Popup_WareHouseCreate>(
        *panel, {.type = UITYPE::POPUP_WAREHOUSE_CREATE, .life = ScreenLife::PopupOfScene, .then = {panel, open}});
}

// ---- On the way in and out

void WareHouseUI::OnCreate() {
    MakeRequests();
    m_WareHouseTitle->SetText(TextManager::GetText(TextEnum::WareHouse_Title));
    EventHub::OnItemUseResult.Add(this, &WareHouseUI::ItemUseResult);
}

// Called again by OnDisable to start with a fresh request object, so each handler has to be
// attached here.
void WareHouseUI::MakeRequests() {
    m_netWarehouse = MakeRequest<NetComponent_WareHouse>();
    m_netWarehouse->OnWareHouseAllList.Add(this, &WareHouseUI::RecvWareHouse);
    m_netWarehouse->OnWareHouseList.Add(this, &WareHouseUI::RecvWareHouseList);
    m_netWarehouse->OnUpdateItem.Add(this, &WareHouseUI::AddResult);
}

void WareHouseUI::OnDestroy() {
    m_netWarehouse.reset();
}

// Whoever leaves while things are on their way misses the answers, so the lists are read once more.
void WareHouseUI::OnDisable() {
    if (IsJabProcess()) return;
    for (const WareHousePacketData& move : m_netWarehouse->GetListPacketData()) AddResult(move);
    // The exchange empties the queue, so that nothing is left to show when the panel opens again.
    for (const Moved& moved : std::exchange(listResultData, {}))
        ItemManager::UpdateUserInfo(CustomFunction::ConvertTableType(TABLE_TYPE(moved.kind)), false);
    if (ItemManager::Func()) ItemManager::Func()->UpdateWareHouseInfo();
    MakeRequests();
}

void WareHouseUI::Init() {
    m_SelectSlot = 0;
    m_ContantRoot->SetActive(false);
    ClearRows();
    Open();
    m_reading = ReadAgain();
}

void WareHouseUI::Open() {
    m_SelectRoot->SetActive(true);
}

void WareHouseUI::Close() {
    m_SelectRoot->SetActive(false);
    // Closing the selection with no warehouse chosen leaves the warehouse view altogether.
    if (!IsWareHouseSelect())
        if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->CloseWareHouse();
}

Routine WareHouseUI::ReadAgain() {
    // The spinner lasts as long as this local lives, which is until the request has ended.
    Busy busy = Busy::Spinner();
    co_await m_netWarehouse->ReqAllList();
}

// ---- The list

static int MostWareHouses() {
    // The limit comes from a text entry; if that isn't a number, it is 10.
    return Culture::ParseInt(TextManager::GetText(TextEnum::WareHouse_MaxCount)).value_or(10);
}

WareHouse_Slot& WareHouseUI::AddRow() {
    SceneObject& row = Scene::Copy(*m_SlotRes, m_rows->Object());
    row.SetActive(true);
    return *row.Get<WareHouse_Slot>();
}

void WareHouseUI::ClearRows() {
    for (const Ref<SceneObject>& row : m_rows->Object().Children()) {
        // The template lies among the rows and has to survive, since AddRow copies it.
        if (row == m_SlotRes) continue;
        row->SetActive(false);
        Scene::Destroy(row);
    }
}

void WareHouseUI::RecvWareHouse(const std::optional<std::vector<WareHouseInfo>>& list) {
    // Without a list the old rows stay.
    if (!list) return;
    m_WareHouseList = *list;
    ClearRows();
    for (const WareHouseInfo& info : m_WareHouseList) {
        WareHouse_Slot& row = AddRow();
        row.Object().SetName(std::to_string(info.WarehouseIndex));
        row.Init(info.WarehouseIndex, info.WarehouseName, info.WarehouseIndex == m_SelectSlot);
    }
    // With a limit of 10, nine warehouses get the offer row and ten don't.
    if (int(list->size()) < MostWareHouses()) {
        WareHouse_Slot& row = AddRow();
        row.Object().SetName("Add");
        row.InitAsOffer();
    }
    m_rows->Reposition();
    ShowFill();
}

void WareHouseUI::ShowFill() {
    auto chosen = std::ranges::find(m_WareHouseList, m_SelectSlot, &WareHouseInfo::WarehouseIndex);
    // Before the first choice no entry matches, and the label is left alone.
    if (chosen == m_WareHouseList.end()) return;
    // A full warehouse has its numbers in red. The format is picked at run time, hence
    // fmt::runtime.
    const char* text = m_filled >= ITEMS_IN_ONE ? "{}  ([ff0000]{}/{}[-])" : "{}  ({}/{})";
    m_SelectWareHouseLabel->SetText(fmt::format(fmt::runtime(text), chosen->WarehouseName, m_filled, ITEMS_IN_ONE));
}

void WareHouseUI::SelectSlot(int index) {
    // A tap on the chosen warehouse, or during a running choice, is ignored.
    if (index != m_SelectSlot && !m_choosing.IsRunning()) m_choosing = Choose(index);
}

Routine WareHouseUI::Choose(int index) {
    Busy busy = Busy::SpinnerAndNoTouch();
    // Set before the request, because RecvWareHouseList compares the answer's index with
    // m_SelectSlot and would otherwise treat it as some other warehouse's. If the request fails,
    // the old choice comes back.
    int before = std::exchange(m_SelectSlot, index);
    Outcome outcome = co_await m_netWarehouse->ReqWareHouseList(index);
    if (!outcome) {
        m_SelectSlot = before;
        co_return;
    }
    // The parameter is an optional, so a copy of the list is passed, and RecvWareHouse can assign
    // it to m_WareHouseList.
    RecvWareHouse(m_WareHouseList);  // with its mark
    m_ContantRoot->SetActive(true);
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->SelectWareHouse();
    m_inventoryUI->UpdateFilter();
    Close();
}

void WareHouseUI::RecvWareHouseList(int index, const std::optional<std::vector<WareHouseData>>& list) {
    if (!list) return;
    // ShowMoved can ask for a warehouse that is no longer chosen. Its contents are updated, but
    // the fill count and labels stay with the chosen one.
    if (index != m_SelectSlot) return ItemManager::Inventory()->UpdateWareHouseItem(index, *list);
    ItemManager::Inventory()->SetWareHouseItem(index, *list);
    m_filled = list->size();
    ShowFill();
    m_inventoryUI->UpdateLabelInfo();
}

// ---- One more, and another name

void WareHouseUI::AddWareHouse() {
    if (!m_buying.IsRunning()) m_buying = Buy();
}

Routine WareHouseUI::Buy() {
    const GeneralInfo* item = ItemManager::Item()->GetGeneralItem(ADD_WAREHOUSE);
    if (!item) co_return;
    bool isSure = co_await AskYesOrNo(TextManager::GetText(TextEnum::WareHouse_Add, item->PriceDay));
    if (!isSure) co_return;
    // Money and limit are checked after the player has answered, with the numbers of that moment.
    // How the use went comes later, through ItemUseResult.
    if (PlayerInfo::Inst()->TotalCash() < item->PriceDay) co_return Feedback::Message(TextEnum::WareHouse_NoMoney);
    if (int(m_WareHouseList.size()) >= MostWareHouses()) co_return Feedback::Message(TextEnum::Warehouse_MaxLevel);
    ItemManager::Func()->UseItem(ADD_WAREHOUSE);
}

// The closet tells the player how the use went.
void WareHouseUI::ItemUseResult(int itemID, bool success) {
    // Other items, failed uses and an inactive panel are ignored.
    if (itemID != ADD_WAREHOUSE || !success || !IsActive()) return;
    ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
    m_reading = ReadAgain();
}

Routine WareHouseUI::Rename(int index, std::string name) {
    Busy busy = Busy::Spinner();
    Outcome outcome = co_await m_netWarehouse->ReqModify(index, name);
    // The list is read again only after a success, so the rows show the name as it was stored.
    if (outcome) co_await m_netWarehouse->ReqAllList();
}

// ---- Moving things

bool WareHouseUI::IsJabProcess() const {
    // True when nothing is under way: no move waits for its answer and none waits to be shown.
    return listResultData.empty() && (!m_netWarehouse || m_netWarehouse->GetListPacketData().empty());
}

// Until a move is shown, the place that the list names for its item may hold another one.
bool WareHouseUI::IsOnItsWay(const ItemTableClass& item) const {
    // Only kind and ID are compared, so a second copy of the same thing has to wait too.
    auto isIt = [&](int kind, int id) { return kind == int(item.TableType) && id == item.ID; };
    return std::ranges::any_of(m_netWarehouse->GetListPacketData(),
                               [&](const auto& move) { return isIt(move.itemType, move.ItemId); }) ||
           std::ranges::any_of(listResultData, [&](const Moved& moved) { return isIt(moved.kind, moved.id); });
}

void WareHouseUI::Move(const ItemTableClass& item) {
    if (!IsWareHouseSelect() || IsOnItsWay(item)) return;
    int type = int(item.TableType);
    // A stored thing is named by its uid, one in the closet by its slot number.
    item.IsWareHouse ? m_netWarehouse->ReqWarehouseToInven(m_SelectSlot, item.ID, type, item.ItemUid)
                     : m_netWarehouse->ReqInvenToWarehouse(m_SelectSlot, item.ID, type, item.SlotNum);
}

void WareHouseUI::AddResult(const WareHousePacketData& move) {
    listResultData.push_back({move.itemType, move.ItemId, move.wareHouseIndex});
}

void WareHouseUI::OnFrame() {
    // The request object needs this call in each frame; finished moves are then shown one at a
    // time.
    m_netWarehouse->Update();
    if (!listResultData.empty() && !m_showing.IsRunning()) m_showing = ShowMoved();
}

Routine WareHouseUI::ShowMoved() {
    // A copy, since the queue can change during the waits. The entry itself stays in front until
    // the end, so that IsOnItsWay still finds it and OnFrame doesn't take up the next one.
    Moved moved = listResultData.front();
    co_await m_netWarehouse->ReqWareHouseList(moved.warehouse);
    co_await ItemManager::Fetch(CustomFunction::ConvertTableType(TABLE_TYPE(moved.kind)), false);
    co_await Seconds(0.1);  // in which the closet shows it
    listResultData.pop_front();
}

// Exchanges each entry of an older list for the present one with the same kind and uid, from
// either side, and drops what is gone. The slot can't serve as the key, since a move may change
// it.
ItemList WareHouseUI::UpdateWareHouseList(const ItemList& list) const {
    std::map<std::pair<TABLE_TYPE, uint64_t>, Item> now;
    const InventoryTable& inventory = *ItemManager::Inventory();
    // emplace keeps the first entry for a key, so the closet's side wins over the warehouse's.
    for (const ItemList& side : {inventory.GetAllItem(true), inventory.GetWareHouseAllItem()})
        for (const Item& item : side) now.emplace(std::pair(item->TableType, item->ItemUid), item);
    ItemList found;
    Ref<Preview> preview = m_inventoryUI->GetPreview();
    for (const Item& item : list) {
        auto entry = now.find({item->TableType, item->ItemUid});
        if (entry == now.end()) continue;
        found.push_back(entry->second);
        // What the avatar has on goes by its slot.
        const EquipInfo* clothing = ItemManager::Item()->GetEquipInfo(item->TableType, item->ID);
        // If something worn from slot 12 now has slot 40, the preview is told to use 40, or later
        // checks by slot would miss it.
        bool hasMoved = item->SlotNum != entry->second->SlotNum;
        if (hasMoved && clothing && preview && preview->IsUsed(*clothing) && preview->IsUsed(*clothing, item->SlotNum))
            preview->ChangeSlotIndex(*clothing, entry->second->SlotNum);
    }
    return found;
}

// ---- What the avatar has on

void WareHouseUI::Equip(const Item& item, bool isEquip) {
    // Any earlier entry goes first, so a thing is listed at most once, however often it is put on.
    std::erase_if(equipList, [&](const Item& other) {
        return other->ItemUid == item->ItemUid && other->TableType == item->TableType;
    });
    if (isEquip) equipList.push_back(item);
}

// It keeps a look for each body type, also for those that don't show now.
void WareHouseUI::ClearEquip() {
    Ref<Preview> preview = m_inventoryUI->GetPreview();
    // The list is emptied and brought up to date in one step, so IsWareHouse and SlotNum below are
    // the present ones.
    for (const Item& item : UpdateWareHouseList(std::exchange(equipList, {}))) {
        const EquipInfo* clothing = ItemManager::Item()->GetEquipInfo(item->TableType, item->ID);
        // Only what is stored now is taken off; what has come back to the closet stays on.
        if (!preview || !clothing || !item->IsWareHouse) continue;
        // The cast picks the UnWear overload for the kind, and other kinds are left as they are.
        if (item->TableType == TABLE_TYPE::PARTS)
            preview->UnWear(static_cast<const PartsInfo&>(*clothing), item->SlotNum);
        else if (item->TableType == TABLE_TYPE::ACCESSORY)
            preview->UnWear(static_cast<const AccessoryInfo&>(*clothing), item->SlotNum);
        else if (item->TableType == TABLE_TYPE::SET)
            preview->UnWear(static_cast<const SetInfo&>(*clothing), item->SlotNum);
    }
}
