/*
 * Sends one request to enter a room and acts on its answer. SetRoom stores the number, password
 * and type; OnComponent sends them, and Answered copies number and password into Server once the
 * server has agreed. So SetRoom has to come before the component is started.
 */
#include "requests/rooms/net_component_enter_room.h"

#include "app/server.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "diag/debug.h"
#include "platform/device/settings.h"
#include "requests/feedback.h"

static constexpr Exchange ENTER_ROOM{PacketType::CS_REQ_ENTERROOM, PacketType::SC_ANS_ENTERROOM};

std::optional<TextEnum> NetComponent_EnterRoom::RefusalText(int result) {
    constexpr int NOT_FROM_HERE = 101;
    static constexpr TextEnum texts[] = {TextEnum::EnterRoom_Error_1, TextEnum::EnterRoom_Error_2,
                                         TextEnum::EnterRoom_Error_3, TextEnum::EnterRoom_Error_4,
                                         TextEnum::EnterRoom_Error_5, TextEnum::EnterRoom_Error_6};
    if (result == NOT_FROM_HERE) return TextEnum::EnterRoom_Error_101;
    // Results 2 to 7 index the table from 0: result 4 gives texts[2], which is EnterRoom_Error_3.
    if (result < 2 || result > 7) return std::nullopt;
    return texts[result - 2];
}

void NetComponent_EnterRoom::SetRoom(int roomNumber, const std::string& password, ENTER_TYPE type) {
    m_RoomNum = roomNumber;
    m_Password = password;
    m_Type = type;
}

void NetComponent_EnterRoom::OnComponent() {
    DEBUG::Log(fmt::format("From room {} into room {}", Server::Inst()->m_RoomNum, m_RoomNum));
    Reply reply =
        Ask(ENTER_ROOM, uint32_t(m_RoomNum), FixedText{m_Password, 20}, uint8_t(m_Type)).Limit(LONGEST_ANSWER);
    if (!m_isMessage) reply.Quiet();
    Report(reply.Then(this, &NetComponent_EnterRoom::Answered));
}

void NetComponent_EnterRoom::Answered(Outcome& outcome) {
    // Stored before the outcome is tested, so that the reason can be read after a failure too.
    Result = outcome.Result;
    if (outcome) {
        Settings::SetInt("CreateRoom", 0);
        // Server changes on success alone: a refused attempt leaves its earlier room number and
        // password in place.
        Server::Inst()->m_RoomPassword = m_Password;
        Server::Inst()->m_RoomNum = m_RoomNum;
        return;
    }
    if (std::optional<TextEnum> text = RefusalText(Result); text && m_isMessage) Feedback::Message(*text);
}
