#pragma once
#include "platform/scene/enums.h"
#include "room/room_types.h"

enum class GAMEMODE : int;

// Who has a place in a room.
#define SLOTSTATE_LIST(X) X(Common, 1) X(Male, 2) X(Female, 3) X(Open, 4) X(Close, 5)
ENUM(SlotState, SLOTSTATE_LIST)
#define SLOTGENDER_LIST(X) X(None, 0) X(Male, 1) X(Female, 2)
ENUM(SlotGender, SLOTGENDER_LIST)

// A room as the lobby lists it. Some entries are made by the client: they stand for a menu that takes a room's place.
struct RoomInfo {
    explicit RoomInfo(uint32_t serverID = 0) : m_ServerID(serverID) {}
    // What every entry of the client's own begins as.
    static RoomInfo DummyRoom(int number);

    int m_RoomID = 0;
    bool m_isSecret = false;
    bool m_isWait = false;  // not playing
    std::string m_RoomName;
    GAMEMODE m_Mode{};
    uint32_t m_WRType = 0;  // 0 for an ordinary waiting room
    uint32_t m_WaitRoomID = 0;
    int m_UserCount = 0;
    std::vector<SlotState> m_SlotState;
    int m_ObserverCount = 0;
    std::vector<SlotState> m_ObserverSlotState;
    int m_GhostCount = 0;
    std::vector<SlotState> m_GhostSlotState;
    std::vector<SlotGender> m_SlotGender;
    int m_VIPCount = 0;
    std::vector<uint32_t> m_VIPSlotState;  // who sits there

    bool m_IsQuickMenu = false;
    bool m_isMeetingRoomMenu = false;
    bool m_isRotationModeMenu = false;
    bool m_isVaruvasShopMenu = false;
    bool m_isPackageShopMenu = false;
    uint32_t m_ServerID = 0;  // 0 for the server that the client is on

    // A number that no room of another server has, as long as a server has fewer than 1000 rooms.
    int ServerRoomID() const { return GetServerRoomID(m_RoomID, m_ServerID); }
    static int GetServerRoomID(int id, uint32_t serverID);
    int64_t SortValue() const;  // waiting rooms first, and open ones before secret ones
    bool IsSkipRoom() const;    // another server's room that can't be entered from here

    bool Entryable() const { return HasOpen(m_SlotState); }
    bool Entryable_Observer() const { return HasOpen(m_ObserverSlotState); }
    bool Entryable_Ghost() const { return HasOpen(m_GhostSlotState); }
    std::optional<ENTER_TYPE> FreeRole() const;  // a player's, or else a spectator's

private:
    static bool HasOpen(const std::vector<SlotState>& slots) {
        return std::ranges::find(slots, SlotState::Open) != slots.end();
    }
};
