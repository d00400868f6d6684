/*
 * Derives what the lobby needs to know of a room from its fields: sort key, number across servers,
 * free role, and whether to skip it.
 */
#include "lobby/rooms/room_info.h"

#include "core/rules/custom_function_modes.h"

RoomInfo RoomInfo::DummyRoom(int number) {
    RoomInfo room;
    room.m_RoomID = number + 30;
    room.m_RoomName = "rer";
    room.m_UserCount = 1;
    room.m_SlotState.assign(6, SlotState::Male);
    room.m_Mode = GAMEMODE::TEAM_BUBBLE;
    return room;
}

int RoomInfo::GetServerRoomID(int id, uint32_t serverID) {
    // Room 5 of server 2 gives 5 - 2000 + 10,000,000 = 9,998,005.
    return int(uint32_t(id) - serverID * 1000 + 10'000'000);
}

std::optional<ENTER_TYPE> RoomInfo::FreeRole() const {
    if (Entryable()) return ENTER_TYPE::PLAYER;
    if (Entryable_Observer()) return ENTER_TYPE::OBSERVER;
    return std::nullopt;
}

int64_t RoomInfo::SortValue() const {
    // Open waiting room 12 gets 120,000,012; a secret one that is playing gets 230,000,012.
    int group = m_Mode == GAMEMODE::ROOM_PUNCHING ? 10'000'000 : m_isSecret ? 30'000'000 : 20'000'000;
    return int64_t(m_RoomID) + (m_isWait ? 100'000'000 : 200'000'000) + group;
}

bool RoomInfo::IsSkipRoom() const {
    if (m_ServerID == 0) return false;
    if (m_Mode == GAMEMODE::TALKROOM || m_Mode == GAMEMODE::ROOM_PUNCHING || !m_isWait) return true;
    // Rooms of these modes aren't skipped for being secret.
    bool opensSecretly =
        CustomFunction::IsRotationMode(m_Mode) || CustomFunction::IsIndividualRankingMatchingMode(m_Mode);
    return (m_isSecret && !opensSecretly) || m_WRType != 0;
}
