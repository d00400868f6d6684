#pragma once
#include "requests/social/net_component_notes.h"

// The notes in players' guest books. Each one that is read is raised as AddGuestBookTalk.
class NetComponent_GuestBook : public NetComponent_Notes {
public:
    NetComponent_GuestBook();

    Reply DeleteAll();  // in the player's own

private:
    void RecvNote(Packet& packet) override;
};
