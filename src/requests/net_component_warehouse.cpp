/*
 * Asks the server for the player's warehouses, renames them and moves items. Lists and names are
 * asked for at once, while a move passes BeginMove, which limits the pace, and QueueMove, which
 * numbers it and stores it with its finished packet. Update sends the front of the queue and marks
 * it in curUID. The answer's handler calls EndMove, which takes the move out and clears curUID, so
 * that the next one can go.
 */
#include "requests/net_component_warehouse.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "requests/feedback.h"

using Kind = WAREHOUSE_PACKET_TYPE;

void NetComponent_WareHouse::OnDispose() {
    OnWareHouseAllList.Clear();
    OnWareHouseList.Clear();
    OnWareHouseModify.Clear();
    OnInvenToWareHouse.Clear();
    OnWareHouseInInven.Clear();
    OnUpdateItem.Clear();
    EventComponent::OnDispose();
}

// ---- Requests

static Exchange WareHouseExchange(Kind kind) {
    return {PacketType::CS_REQ_WAREHOUSE, PacketType::SC_ANS_WAREHOUSE, int(kind)};
}

Reply NetComponent_WareHouse::ReqAllList() {
    return Ask(WareHouseExchange(Kind::WAREHOUSE_ALLLIST))
        .OnSuccess(this, &NetComponent_WareHouse::RecvAllList)
        .OnFailure(this, [this] { OnWareHouseAllList(std::nullopt); })
        .OnFailure(Feedback::Result);
}

Reply NetComponent_WareHouse::ReqModify(int warehouseIndex, const std::string& name) {
    // Then hears of both outcomes, so listeners get true or false from one callback, while the
    // feedback is for failures alone.
    return Ask(WareHouseExchange(Kind::WAREHOUSE_MODIFY), uint32_t(warehouseIndex), FixedText{name, 60})
        .Then(this, [this](Outcome& outcome) { OnWareHouseModify(outcome.IsSuccess); })
        .OnFailure(Feedback::Result);
}

Reply NetComponent_WareHouse::ReqWareHouseList(int warehouseIndex) {
    return Ask(WareHouseExchange(Kind::WAREHOUSE_LIST), uint32_t(warehouseIndex))
        .OnSuccess(this, &NetComponent_WareHouse::RecvList)
        .OnFailure(Feedback::Result)
        .OnFailure(this, [this, warehouseIndex] { OnWareHouseList(warehouseIndex, std::nullopt); });
}

// The delay sinks in Update and may fall below zero. With a delay of 0.3, a move 0.2 seconds after
// the last is refused, and the refusal doesn't lengthen the wait. Both directions share this
// delay.
bool NetComponent_WareHouse::BeginMove() {
    if (delay > 0) return false;
    delay = delaytime;
    return true;
}

// The counter is raised before use, so the first move gets 1 and 0 stays free to mean in curUID
// that no move is waiting.
void NetComponent_WareHouse::QueueMove(WareHousePacketData move) {
    move.UID = ++UID;
    m_ListPacketData.push_back(std::move(move));
}

bool NetComponent_WareHouse::ReqInvenToWarehouse(int warehouseIndex, int itemNo, int itemType, int itemSlot) {
    if (!BeginMove()) return false;
    Packet packet = WareHouseExchange(Kind::INVEN_TO_WAREHOUSE)
                        .Request(uint32_t(warehouseIndex), uint8_t(itemType), uint32_t(itemSlot));
    // The leading 0 only fills the place of the UID, which QueueMove sets.
    QueueMove({0, Kind::INVEN_TO_WAREHOUSE, warehouseIndex, itemType, itemSlot, itemNo, 0, std::move(packet)});
    return true;
}

bool NetComponent_WareHouse::ReqWarehouseToInven(int warehouseIndex, int itemNo, int itemType, uint64_t uid) {
    if (!BeginMove()) return false;
    Packet packet = WareHouseExchange(Kind::WAREHOUSE_TO_INVEN).Request(uint32_t(warehouseIndex), uid);
    QueueMove({0, Kind::WAREHOUSE_TO_INVEN, warehouseIndex, itemType, 0, itemNo, uid, std::move(packet)});
    return true;
}

void NetComponent_WareHouse::Update() {
    delay -= Time::Delta();
    // One move at a time is under way. It stays in the queue until its answer, so
    // CheckMovingPacket still finds it after it has been sent.
    if (curUID != 0 || m_ListPacketData.empty()) return;
    const WareHousePacketData& next = m_ListPacketData.front();
    curUID = next.UID;
    // The callbacks capture this copy and not the reference into the vector, which a later push or
    // erase can invalidate.
    Kind kind = next.type;
    AskWith(WareHouseExchange(kind), next.packet)
        .OnSuccess(this, [this, kind] { kind == Kind::INVEN_TO_WAREHOUSE ? RecvMoveIn() : RecvMoveOut(); })
        .OnFailure(this, [this, kind](int result) { RecvMoveFailure(kind, result); });
}

// Takes the move that was waiting out of the queue and returns it, or nothing when no entry has
// its number. curUID becomes 0 in either case, so the queue can't stay stuck on a move that is
// gone.
std::optional<WareHousePacketData> NetComponent_WareHouse::EndMove() {
    auto move = std::ranges::find(m_ListPacketData, std::exchange(curUID, 0), &WareHousePacketData::UID);
    if (move == m_ListPacketData.end()) return std::nullopt;
    // The record must be moved out before the erase, which ends the element's life.
    std::optional<WareHousePacketData> ended = std::move(*move);
    m_ListPacketData.erase(move);
    return ended;
}

// Moves out are queued with slot 0, so the slot is compared only for moves in, where two slots can
// hold the same item.
bool NetComponent_WareHouse::CheckMovingPacket(Kind type, int itemID, int itemType, int slot, uint64_t) const {
    return std::ranges::any_of(m_ListPacketData, [&](const WareHousePacketData& move) {
        return move.type == type && move.itemType == itemType && move.ItemId == itemID &&
               (type != Kind::INVEN_TO_WAREHOUSE || move.invenSlot == slot);
    });
}

// ---- Answers

void NetComponent_WareHouse::RecvAllList(Packet& packet) {
    std::vector<WareHouseInfo> list;
    // The loop ends at the announced count or when the packet has no bytes left, so too large a
    // count can't fill the list with empty entries.
    for (uint32_t count = packet.ReadAsUInt32(); count > 0 && packet.Left() > 0; --count) {
        int index = packet.ReadAsInt32();
        std::string name = packet.ReadAsString(60);
        // An unnamed warehouse is numbered by its place in the list and not by its index: with two
        // entries already read, it gets the text followed by 3.
        if (name.empty()) name = TextManager::GetText(TextEnum::WareHouse) + std::to_string(list.size() + 1);
        list.push_back({index, std::move(name)});
    }
    OnWareHouseAllList(std::move(list));
}

void NetComponent_WareHouse::RecvList(Packet& packet) {
    std::vector<WareHouseData> list;
    int index = packet.ReadAsInt32();
    for (uint32_t count = packet.ReadAsUInt32(); count > 0 && packet.Left() > 0; --count) {
        uint64_t uid = packet.ReadAsUInt64();
        uint8_t type = packet.ReadAsByte();
        list.push_back({index, uid, type, packet.ReadAsInt32()});
    }
    OnWareHouseList(index, std::move(list));
}

void NetComponent_WareHouse::RecvMoveIn() {
    if (auto move = EndMove()) OnUpdateItem(*move);
    OnInvenToWareHouse(true);
}

// Here the success event comes before EndMove, so its listeners still find the move in the queue.
// On the way in the move is taken out first.
void NetComponent_WareHouse::RecvMoveOut() {
    OnWareHouseInInven(true);
    if (auto move = EndMove()) OnUpdateItem(*move);
}

// EndMove comes before any message or event, so a failed move makes room for the next just as a
// successful one does.
void NetComponent_WareHouse::RecvMoveFailure(Kind type, int result) {
    bool isIn = type == Kind::INVEN_TO_WAREHOUSE;
    std::optional<WareHousePacketData> move = EndMove();
    // Results 2 and 3 get a text with the item's name, and 3 picks the one for a full target;
    // other results go to the general feedback.
    if (result != 2 && result != 3) {
        Feedback::Result(result);
    } else if (move) {
        TextEnum full = isIn ? TextEnum::InvenToWareHouse_FullFail : TextEnum::WareHouseToInven_FullFail;
        TextEnum other = isIn ? TextEnum::InvenToWareHouse_Fail : TextEnum::WareHouseToInven_Fail;
        ItemInfo* info = ItemManager::Item()->GetItemInfo(TABLE_TYPE(move->itemType), move->ItemId);
        std::string text = TextManager::GetText(result == 3 ? full : other, info ? info->ItemName.str() : "");
        EventHub::ItemNotice(text);
        Feedback::Message(text);
    }
    // After silence it may have arrived all the same.
    if (move && result == Outcome::NO_ANSWER) OnUpdateItem(*move);
    (isIn ? OnInvenToWareHouse : OnWareHouseInInven)(false);
}
