#pragma once
#include "net/request/event_component.h"

enum class GAMEMODE : int;

// Asks which DJs take part. The server chooses them, the same for the whole room.
class NetComponent_TSNPC : public EventComponent {
public:
    NetComponent_TSNPC();
    Reply Req(GAMEMODE mode);  // any message of the game ends it; it succeeds with a list
    const std::vector<int>& NPC() const { return npcID; }

private:
    void RecvList(Packet& packet);

    Reply m_reply;
    std::vector<int> npcID;
};
