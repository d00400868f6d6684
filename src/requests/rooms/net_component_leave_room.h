#pragma once
#include "net/request/event_component.h"

// Leaves the room that the player is in. Its success is put off while a scene loads, or a purchase or the mail is under
// way. After a failure the player is nowhere: they are told, and the game starts again.
class NetComponent_LeaveRoom : public EventComponent_SuccessOrFailure {
public:
    void WaitForRecvLeaveRoom();  // the server puts the player out: nothing is sent
    void ExcuteGotoLobby();       // finishes a leave that was put off
    int Result = 0;

private:
    void OnComponent() override;
    void OnDispose() override;
    void Await(Reply reply);
    void RecvPutOut(Packet& packet);
    void Answered(Outcome& outcome);

    Reply m_reply;
    Busy m_busy;
};
