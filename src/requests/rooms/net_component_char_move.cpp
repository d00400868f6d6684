/*
 * Sends the avatar's position and direction as x and z, and passes on those the server reports.
 * SetMove and SetStop share SendMove and differ only in the tick. RecvMove works out how many
 * records a packet holds, and ReadMove reads each one and raises OnCharMove.
 */
#include "requests/rooms/net_component_char_move.h"

#include "avatar/model/player_info.h"
#include "core/time/time_manager.h"
#include "events/event_hub.h"

static constexpr Exchange AVATAR_MOVE{PacketType::CS_REQ_MOVE, PacketType::SC_ANS_MOVE};

static void SendMove(int kind, glm::vec3 position, glm::vec3 direction, int64_t tick) {
    AVATAR_MOVE.Request(uint8_t(kind), position.x, position.z, direction.x, direction.z, tick).Send();
}

NetComponent_CharMove::NetComponent_CharMove() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_MOVE, this, &NetComponent_CharMove::RecvMove);
}

void NetComponent_CharMove::SetMove(int kind, glm::vec3 position, glm::vec3 direction) {
    SendMove(kind, position, direction, TimeManager::GetTick());
}

void NetComponent_CharMove::SetStop(int kind, glm::vec3 position, glm::vec3 direction) {
    // A stop carries tick 0 in place of the current time.
    SendMove(kind, position, direction, 0);
}

void NetComponent_CharMove::RecvMove(Packet& packet) {
    // One record is a uid of 4 bytes, four floats of 4 and a tick of 8: 4 + 16 + 8 = 28.
    constexpr int RECORD_SIZE = 28;
    int kind = packet.ReadAsByte();
    for (int count = kind == EVERYBODY ? packet.ReadAsByte() : 1; count > 0 && packet.Left() >= RECORD_SIZE; --count)
        ReadMove(kind, packet);
}

static glm::vec3 ReadOnFloor(Packet& packet) {
    float x = packet.ReadAsFloat();
    return {x, 0, packet.ReadAsFloat()};
}

void NetComponent_CharMove::ReadMove(int kind, Packet& packet) {
    uint32_t uid = packet.ReadAsUInt32();
    glm::vec3 position = ReadOnFloor(packet);
    glm::vec3 direction = ReadOnFloor(packet);
    int64_t tick = packet.ReadAsInt64();
    // One infinite or NaN coordinate makes the sum so too, and opposite infinities add up to NaN,
    // so one test covers all four. The record has been read whole by now, so the next one starts
    // at the right byte.
    if (!std::isfinite(position.x + position.z + direction.x + direction.z)) return;
    // The player's own moves are skipped, but PLACE and EVERYBODY records count for the player as
    // well.
    bool isOwnEcho = kind != PLACE && kind != EVERYBODY && uid == PlayerInfo::Inst()->m_UID;
    if (isOwnEcho) return;
    if (kind == PLACE) EventHub::SetPlayerPos(uid, position, direction);
    OnCharMove(kind, uid, position, direction, tick);
}
