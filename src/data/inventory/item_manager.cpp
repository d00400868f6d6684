/*
 * Owns the shared item tables and carries the player's item traffic with the server. Init creates
 * the tables and the request objects that later calls dereference, so it has to run first.
 * Refetches pass through a queue whose front entry is the one being answered: a success pops it
 * and sends the next, a failure empties the queue and usually takes the player out through a
 * popup. The warehouse routine gathers its answers through two handlers and then gives them to the
 * inventory together. Item use is handed straight to its request object.
 */
#include "data/inventory/item_manager.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/inventory_table.h"
#include "events/event_hub.h"
#include "lobby/login/login_text.h"
#include "platform/scene/scene_object.h"
#include "requests/feedback.h"
#include "requests/net_component_item_use.h"
#include "requests/net_component_quest_book.h"
#include "requests/net_component_req_userinfo.h"
#include "requests/net_component_unique_item_take.h"
#include "requests/net_component_warehouse.h"

REFLECT(ItemManager, Component)

Ref<ItemManager> ItemManager::m_Inst;
Ref<ItemTable> ItemManager::m_ItemTable;
Ref<CartTable> ItemManager::m_CartTable;
Ref<InventoryTable> ItemManager::m_Inventory;

Ref<ItemTable> ItemManager::Item() {
    return m_ItemTable;
}
Ref<CartTable> ItemManager::Cart() {
    return m_CartTable;
}
Ref<InventoryTable> ItemManager::Inventory() {
    return m_Inventory;
}

void ItemManager::Init() {
    m_Inst = this;
    dicWareItemData = std::make_shared<OrderedMap<int, std::vector<WareHouseData>>>();
    m_ItemTable = Object().Add<ItemTable>();
    m_CartTable = Object().Add<CartTable>();
    m_Inventory = Object().Add<InventoryTable>();
    m_Take = MakeRequest<NetComponent_UniqueItemTake>();
    m_Net = MakeRequest<NetComponent_ReqUserinfo>();
    // One request object serves all refetches, so both handlers are attached once here and not
    // with each call.
    m_Net->SuccessCallback.Add(this, &ItemManager::EndRefetch);
    m_Net->FailureCallbackResult.Add(this, &ItemManager::UpdateFailure);
    m_Use = MakeRequest<NetComponent_ItemUse>();
    NetComponent_QuestBook::OfPlayer();  // it hears from now on how the quests of the equipped book get on
}

void ItemManager::OnDestroy() {
    m_Take.reset();
    m_Net.reset();
    m_Use.reset();
}

// ---- Fetching the player's data again

void ItemManager::UpdateUserInfo(USERINFO_TYPE type, bool loadingIcon, GAMEMODE mode) {
    // Without an instance the request is dropped, and Fetch then ends at once with false.
    if (!m_Inst) return;
    m_Inst->m_refetches.push_back({type, loadingIcon, mode});
    // Only the push that brings the queue to one entry sends. A second request makes the size 2
    // and waits for EndRefetch.
    if (m_Inst->m_refetches.size() == 1) m_Inst->SendRefetch();
}

bool ItemManager::m_isNowUpdating() {
    return m_Inst && !m_Inst->m_refetches.empty();
}

Awaitable<bool> ItemManager::Fetch(USERINFO_TYPE type, bool loadingIcon, GAMEMODE mode) {
    // Keeps the failure count from before the request, so a failure during the send counts too.
    // With 3 failures noted here, a count of 4 at the end gives false. One counter serves all
    // waiting routines because a failure drops the whole queue.
    auto hasCome = [self = m_Inst, failed = m_Inst ? m_Inst->m_failedRefetches : 0] {
        return self && self->m_failedRefetches == failed;
    };
    UpdateUserInfo(type, loadingIcon, mode);
    // Waiting ends when the queue is empty, so requests added later by others prolong it.
    return {[] { return !m_isNowUpdating(); }, hasCome};
}

void ItemManager::SendRefetch() {
    const Refetch& refetch = m_refetches.front();
    m_Net->SetType(refetch.type, refetch.loadingIcon, refetch.mode);
    m_Net->OnEvent();
}

void ItemManager::EndRefetch() {
    // The entry stays in the queue until its answer, which keeps m_isNowUpdating true meanwhile.
    // The check covers a queue that is already empty.
    if (!m_refetches.empty()) m_refetches.pop_front();
    if (!m_refetches.empty()) SendRefetch();
}

void ItemManager::UpdateFailure(int result) {
    // Nothing else depends on the coins: who asked for them does without.
    bool isSpared = m_refetches.size() == 1 && m_refetches.front().type == USERINFO_TYPE::COIN_INFO;
    // Clears only after isSpared has read the front entry. Coins are spared only when they are
    // alone: with a second request waiting, the failure leads out of the game.
    m_refetches.clear();
    // Counted before the early returns, so that Fetch reports false for a lost link and for spared
    // coins as well.
    ++m_failedRefetches;
    if (result == Outcome::LINK_LOST) return;  // which has its own way on
    if (isSpared) return Feedback::NoAnswer();
    // Removing first keeps a second failure, before the popup is answered, from subscribing the
    // handler twice.
    EventHub::OnSquence_PopupOK.Remove(this, &ItemManager::Inst_OnSquence_PopupOK);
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
    auto request = MakeRequest<NetComponent_WareHouse>();
    request->OnWareHouseAllList.Add(this, &ItemManager::WareHouseList);
    request->OnWareHouseList.Add(this, &ItemManager::WareHouseItemList);
    co_await request->ReqAllList();
    // None means that the list request failed; the inventory then keeps what it has.
    if (!m_wareHouseList) co_return;
    // Loops over a copy, because the member can be replaced while the routine is suspended in the
    // loop.
    std::vector<WareHouseInfo> wareHouses = *m_wareHouseList;
    for (const WareHouseInfo& wareHouse : wareHouses) {
        Outcome outcome = co_await request->ReqWareHouseList(wareHouse.WarehouseIndex);
        // Stops asking after the first unanswered request, but the lists gathered so far still
        // reach the inventory.
        if (!outcome.IsAnswered()) break;
    }
    if (Inventory()) Inventory()->AddWareHouseItemList(dicWareItemData);
    request.reset();
    co_await NextFrame();
}

void ItemManager::WareHouseList(const std::optional<std::vector<WareHouseInfo>>& list) {
    m_wareHouseList = list;
}

void ItemManager::WareHouseItemList(int warehouseIndex, const std::optional<std::vector<WareHouseData>>& list) {
    // A new list replaces the whole entry of its warehouse, while a failed one leaves the earlier
    // entry as it was.
    if (list) (*dicWareItemData)[warehouseIndex] = *list;
}

// ---- Using items. The request component hears the answers.

void ItemManager::ChangeNick(const std::string& name) {
    m_Use->ChangeNickName(name);
}

void ItemManager::UseItem(int id) {
    m_Use->ItemUse(id);
}

void ItemManager::UseItem(int id, int useType, TABLE_TYPE type, int slot) {
    m_Use->ItemUse(id, useType, type, slot);
}

void ItemManager::UseItem(int id, int useType, int slot) {
    m_Use->ItemUse(id, useType, slot);
}

void ItemManager::UseItem(int id, int slot) {
    m_Use->ItemUse(id, slot);
}

void ItemManager::UseItem(int id, ItemUseType type) {
    m_Use->ItemUse(id, type);
}

void ItemManager::UseItem_RandomBox(int id, uint32_t count, bool isReceive) {
    m_Use->ItemUse_RandomBox(id, count, isReceive);
}

void ItemManager::ItemUse_SelectBox(int id, int slot) {
    m_Use->ItemUse_SelectBox(id, slot);
}

void ItemManager::ItemMagicCloset(const OrderedMap<TABLE_TYPE, OrderedMap<int, std::shared_ptr<ItemTableClass>>>& items,
                                  bool useLuckyCoin, uint32_t luckyCoin) {
    // The count alone tells whether coins are used: with useLuckyCoin false, a luckyCoin of 5 goes
    // out as 0.
    m_Use->ItemMagicCloset(items, useLuckyCoin ? luckyCoin : 0);
}
