#pragma once
#include "requests/social/net_component_notes.h"

// The notes on a fam's board. Each one that is read is raised as AddFamMessage.
class NetComponent_FamBoard : public NetComponent_Notes {
public:
    NetComponent_FamBoard();

    Reply Wirte(const std::string& text, uint32_t famUID);
    Reply Delete(uint64_t messageUID);

private:
    void RecvNote(Packet& packet) override;
};
