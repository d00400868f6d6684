/*
 * Sends the name, password and mode given to SetRoom, which must be called before the event is
 * started. The answer's result code is kept in Result, and a success also stores the room number,
 * name and password.
 */
#include "requests/rooms/net_component_create_room.h"

#include "app/player_prefs_manager.h"
#include "app/server.h"
#include "core/waiting/long_wait.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"

static constexpr Exchange CREATE_ROOM{PacketType::CS_REQ_CREATEROOM, PacketType::SC_ANS_CREATEROOM};

void NetComponent_CreateRoom::SetRoom(const std::string& name, const std::string& password, GAMEMODE mode) {
    m_RoomName = name;
    m_Password = password;
    m_gameMode = mode;
}

void NetComponent_CreateRoom::OnComponent() {
    // A password of blanks is trimmed to nothing and gives 2, an open room; "ab" gives 1. The
    // trimming is for this test alone, and the password is sent as typed.
    uint8_t secrecy = Text::Trim(m_Password).empty() ? 2 : 1;
    Report(Ask(CREATE_ROOM, FixedText{m_RoomName, 60}, secrecy, FixedText{m_Password, 20}, uint32_t(m_gameMode))
               .Limit(LONGEST_ANSWER)
               .Then(this, [this](Outcome& outcome) { Result = outcome.Result; })
               .OnSuccess(this, &NetComponent_CreateRoom::Created));
}

// Runs on success only, so a refused room leaves the room number and the stored settings as they
// were.
void NetComponent_CreateRoom::Created(Packet& rest) {
    Server::Inst()->m_RoomNum = rest.ReadAsInt32();
    Settings::SetInt("CreateRoom", 1);
    Settings::SetString("RoomName", m_RoomName);
    PlayerPrefsManager::SetRoomPassword(m_Password);
}
