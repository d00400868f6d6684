/*
 * Reads the dice game's messages field by field and hands them to whichever callbacks are set. An
 * order or roll that comes before onRoll is set is kept whole, and TellEarlyNews puts it through
 * RecvScore again, so both onOrder and onRoll should be set before that call. RecvRoll also keeps
 * the roll count from which DiceRoll numbers the next request.
 */
#include "games/board/dice/dice_channel.h"

void DiceChannel::RecvScore(uint8_t subType, Packet& packet) {
    // Sums of the fields read below: 1 + 4 + 1 for a slot, and 4 + 4 + 1 + 1 + 1 + 4 + 4 + 1 for a
    // roll up to its player count.
    constexpr int SLOT_BYTES = 6, ROLL_BYTES = 20;
    if (subType == BOARD && onMap) RecvMap(packet);
    if (subType == ORDER_SLOT && onSlot && packet.Left() >= SLOT_BYTES) {
        bool isRefused = packet.ReadAsByte() == 2;
        uint32_t uid = packet.ReadAsUInt32();
        onSlot(isRefused, uid, packet.ReadAsByte());
    }
    bool isOfPlay = subType == ORDER || subType == ROLL;
    // Copied before anything is read from it, so the later pass starts at the same place.
    if (isOfPlay && !onRoll) m_earlyNews.emplace_back(subType, packet);
    if (subType == ORDER && onOrder) RecvOrder(packet);
    if (subType == ROLL && onRoll && packet.Left() >= ROLL_BYTES) RecvRoll(packet);
}

void DiceChannel::TellEarlyNews() {
    // The list is emptied first, so a message that is kept again goes to a new list and not the
    // one being walked.
    for (auto& [subType, packet] : std::exchange(m_earlyNews, {})) RecvScore(subType, packet);
}

void DiceChannel::RecvMap(Packet& packet) {
    constexpr int TILE_BYTES = 14;
    std::vector<DICEOFFATE_MAP_DATA> tiles;
    int prizeMoney = packet.ReadAsInt32(), mapType = packet.ReadAsInt32();
    // Both the stated count and the bytes left set the limit: a count of 100 with 28 bytes left
    // gives 2 tiles.
    for (uint32_t left = packet.ReadAsUInt32(); left > 0 && packet.Left() >= TILE_BYTES; --left) {
        DICEOFFATE_MAP_DATA tile{.ID = int(tiles.size()), .Map_Type = mapType};
        tile.Tile_SN = packet.ReadAsInt32();
        tile.Tile_Type = packet.ReadAsByte();
        tile.Tile_Linked = packet.ReadAsInt32();
        tile.Tile_GoldType = packet.ReadAsByte();
        tile.Tile_GoldValue = packet.ReadAsInt32();
        tiles.push_back(tile);
    }
    onMap(prizeMoney, tiles);
}

void DiceChannel::RecvOrder(Packet& packet) {
    constexpr int ENTRY_BYTES = 9;
    std::vector<RPSOrderInfo> order;
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= ENTRY_BYTES; --left) {
        RPSOrderInfo player;
        player.UID = packet.ReadAsUInt32();
        player.order = packet.ReadAsByte();
        player.startMoney = packet.ReadAsInt32();
        order.push_back(player);
    }
    // Equal orders keep the sequence they came in. An empty list isn't passed on, since the
    // listener takes the front one.
    std::ranges::stable_sort(order, {}, &RPSOrderInfo::order);
    if (!order.empty()) onOrder(order);
}

void DiceChannel::RecvRoll(Packet& packet) {
    constexpr int ENTRY_BYTES = 16;
    RPSRoll roll;
    m_rollCount = packet.ReadAsUInt32();
    roll.mover = packet.ReadAsUInt32();
    roll.diceA = packet.ReadAsByte();
    roll.diceB = packet.ReadAsByte();
    roll.nextState = packet.ReadAsByte();
    roll.nextUser = packet.ReadAsUInt32();
    roll.prizeMoney = packet.ReadAsInt32();
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= ENTRY_BYTES; --left) {
        RPSRoundUserInfo player;
        player.UID = packet.ReadAsUInt32();
        player.tile = packet.ReadAsInt32();
        player.increaseMoney = packet.ReadAsInt32();
        player.acquireMoney = packet.ReadAsInt32();
        roll.users.push_back(player);
    }
    onRoll(roll);
}
