#include "data/item_manager.h"

#include "app/scene_manager.h"
#include "core/custom_function_scenes.h"
#include "core/text_manager.h"
#include "core/ui_manager.h"
#include "data/cart_table.h"
#include "data/inventory_table.h"
#include "data/item_table.h"
#include "events/event_hub.h"
#include "lobby/login_text.h"
#include "platform/scene/scene_object.h"

REFLECT(ItemManager, Component)

Ref<ItemManager> ItemManager::m_Inst;
Ref<ItemTable> ItemManager::m_ItemTable;
Ref<CartTable> ItemManager::m_CartTable;
Ref<InventoryTable> ItemManager::m_Inventory;

ItemTable* ItemManager::Item() {
    return m_ItemTable.Get();
}
CartTable* ItemManager::Cart() {
    return m_CartTable.Get();
}
InventoryTable* ItemManager::Inventory() {
    return m_Inventory.Get();
}

void ItemManager::Init() {
    m_Inst = this;
    dicWareItemData = std::make_shared<OrderedMap<int, std::vector<WareHouseData>>>();
    m_ItemTable = Object().Add<ItemTable>();
    m_CartTable = Object().Add<CartTable>();
    m_Inventory = Object().Add<InventoryTable>();
    // pending: NetComponent_UniqueItemTake, NetComponent_ReqUserinfo (its failure is UpdateFailure, its success
    // EndRefetch) and NetComponent_ItemUse
}

void ItemManager::OnDestroy() {
    EventHub::OnSquence_PopupOK.Remove(this, &ItemManager::Inst_OnSquence_PopupOK);
}

// ---- Fetching the player's data again

void ItemManager::UpdateUserInfo(USERINFO_TYPE type, bool loadingIcon, GAMEMODE mode) {
    if (!m_Inst) return;
    m_Inst->m_refetches.push_back({type, loadingIcon, mode});
    if (m_Inst->m_refetches.size() == 1) m_Inst->SendRefetch();
}

bool ItemManager::m_isNowUpdating() {
    return m_Inst && !m_Inst->m_refetches.empty();
}

void ItemManager::SendRefetch() {
    // pending: NetComponent_ReqUserinfo.SetType (the first of m_refetches) and OnEvent; until then all are answered
    EndRefetch();
}

void ItemManager::EndRefetch() {
    if (!m_refetches.empty()) m_refetches.pop_front();
    if (!m_refetches.empty()) SendRefetch();
}

void ItemManager::UpdateFailure() {
    m_refetches.clear();
    EventHub::OnSquence_PopupOK.Add(this, &ItemManager::Inst_OnSquence_PopupOK);
    if (!UIManager::Inst()) return;
    std::string text = SceneManager::NowScene() == SCENE::LOGIN
                           ? LoginText::GetText(LoginTextEnum::UserinfoUpdate_Failure)
                           : TextManager::GetText(TextEnum::UserinfoUpdate_Failure);
    UIManager::Inst()->Popup_OK(text, 4, 10000);
}

void ItemManager::Inst_OnSquence_PopupOK() {
    EventHub::OnSquence_PopupOK.Remove(this, &ItemManager::Inst_OnSquence_PopupOK);
    CustomFunction::GotoLogo();
}

// ---- Warehouses

Routine ItemManager::UpdateWareHouseInfo() {
    m_warehouseCheck = true;
    // pending: NetComponent_WareHouse with WareHouseList and WareHouseItemList as its handlers; m_warehouseCheck =
    // false and ReqAllList
    while (!m_warehouseCheck) co_await EndOfFrame();
    if (!m_wareHouseList) co_return;
    std::vector<WareHouseInfo> wareHouses = *m_wareHouseList;
    for ([[maybe_unused]] const WareHouseInfo& wareHouse : wareHouses) {
        m_warehouseCheck = true;
        // pending: m_warehouseCheck = false and NetComponent_WareHouse.ReqWareHouseList (wareHouse.WarehouseIndex)
        while (!m_warehouseCheck) co_await NextFrame();
    }
    if (Inventory()) Inventory()->AddWareHouseItemList(dicWareItemData);
    co_await NextFrame();
}

void ItemManager::WareHouseList(std::optional<std::vector<WareHouseInfo>> list) {
    m_wareHouseList = std::move(list);
    m_warehouseCheck = true;
}

void ItemManager::WareHouseItemList(std::vector<WareHouseData> list) {
    if (!list.empty()) {
        int index = list.front().warehouseIndex;
        dicWareItemData->erase(index);
        dicWareItemData->emplace(index, std::move(list));
    }
    m_warehouseCheck = true;
}

// ---- Using items. The request component hears the answers.

void ItemManager::ChangeNick(const std::string& name) {
    // pending: NetComponent_ItemUse.ChangeNickName (name)
}

void ItemManager::UseItem(int id) {
    // pending: NetComponent_ItemUse.ItemUse (id)
}

void ItemManager::UseItem(int id, int useType, TABLE_TYPE type, int slot) {
    // pending: NetComponent_ItemUse.ItemUse (id, useType, type, slot)
}

void ItemManager::UseItem(int id, int useType, int slot) {
    // pending: NetComponent_ItemUse.ItemUse (id, useType, slot)
}

void ItemManager::UseItem(int id, int slot) {
    // pending: NetComponent_ItemUse.ItemUse (id, slot)
}

void ItemManager::UseItem(int id, ItemUseType type) {
    // pending: NetComponent_ItemUse.ItemUse (id, type)
}

void ItemManager::UseItem_RandomBox(int id, uint32_t count, bool isReceive) {
    // pending: NetComponent_ItemUse.ItemUse_RandomBox (id, count, isReceive)
}

void ItemManager::ItemUse_SelectBox(int id, int slot) {
    // pending: NetComponent_ItemUse.ItemUse_SelectBox (id, slot)
}

void ItemManager::ItemMagicCloset(const OrderedMap<TABLE_TYPE, OrderedMap<int, std::shared_ptr<ItemTableClass>>>& items,
                                  bool useLuckyCoin, uint32_t luckyCoin) {
    // pending: NetComponent_ItemUse.ItemMagicCloset (items, useLuckyCoin ? luckyCoin : 0)
}
