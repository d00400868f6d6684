#pragma once
#include "net/request/event_component.h"

// The notes on a fam's board. Each one that is read is raised as AddFamMessage.
class NetComponent_FamBoard : public EventComponent {
public:
    NetComponent_FamBoard();

    Reply Wirte(const std::string& text, uint32_t famUID);
    Reply Delete(uint64_t messageUID);
    void Read(uint32_t famUID, uint64_t below = 0);  // a page; 0 for the newest

private:
    void RecvBBS(Packet& packet);
};
