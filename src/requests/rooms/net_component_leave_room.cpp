/*
 * Leaves a room, either by request or because the server puts the player out. Both ways meet in
 * Await, which blocks the screen and leads the reply to Answered. That reports a failure, or
 * finishes through ExcuteGotoLobby, at once or later as a callback from PlayerInfo. A waiting
 * m_reply keeps a second leave from starting.
 */
#include "requests/rooms/net_component_leave_room.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "requests/rooms/room_journey.h"
#include "social/mail/mail_manager.h"

static constexpr Exchange LEAVE_ROOM{PacketType::CS_REQ_LEAVEROOM, PacketType::SC_ANS_LEAVEROOM};

void NetComponent_LeaveRoom::OnComponent() {
    if (!m_reply.IsWaiting()) Await(Ask(LEAVE_ROOM));
}

void NetComponent_LeaveRoom::WaitForRecvLeaveRoom() {
    if (m_reply.IsWaiting()) return;
    // Needed only while nothing has been asked; Answered takes this handler off again.
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_LEAVEROOM, this, &NetComponent_LeaveRoom::RecvPutOut);
    Await(Expect());
}

void NetComponent_LeaveRoom::Await(Reply reply) {
    m_busy = Busy::SpinnerAndNoTouch();
    m_reply = reply;
    reply.Limit(LONGEST_ANSWER).Quiet().Then(this, &NetComponent_LeaveRoom::Answered);
}

void NetComponent_LeaveRoom::RecvPutOut(Packet& packet) {
    // Result 1 is a success; any other number reaches Answered as the reason of a failure.
    int result = packet.ReadAsByte();
    m_reply.Settle(result == 1, result);
}

static bool IsSomethingUnderWay() {
    if (MailManager::IsRunningSequence()) return true;
    return (SceneManager::Inst() && SceneManager::Inst()->Loading()) || PlayerInfo::Inst()->NowBuying;
}

void NetComponent_LeaveRoom::Answered(Outcome& outcome) {
    m_PacketListner.RemovePacketProc(PacketType::SC_ANS_LEAVEROOM, this, &NetComponent_LeaveRoom::RecvPutOut);
    Result = outcome.Result;
    if (!outcome) {
        m_busy.End();
        Failure();
        if (Result != Outcome::LINK_LOST) RoomJourney::TellAndRestart(TextEnum::EnterRoom_Error_ToLobby);
    } else if (IsSomethingUnderWay()) {
        PlayerInfo::Inst()->CallExcuteGotoLobby({this, &NetComponent_LeaveRoom::ExcuteGotoLobby});
    } else {
        ExcuteGotoLobby();
    }
}

void NetComponent_LeaveRoom::ExcuteGotoLobby() {
    m_busy.End();
    // Not 0, since that is the number of the lobby, which counts as a room.
    Server::Inst()->m_RoomNum = -1;
    Success();
}

void NetComponent_LeaveRoom::OnDispose() {
    m_busy.End();
    EventComponent_SuccessOrFailure::OnDispose();
}
