#pragma once
#include "net/request/event_component.h"

// A board of notes, which is read page by page. Players' guest books and fams' boards speak alike.
class NetComponent_Notes : public EventComponent {
public:
    Reply Wirte(const std::string& text, uint32_t owner);  // as much of it as a note holds
    Reply Delete(uint64_t uid);
    void Read(uint32_t owner, uint64_t below = 0);  // from the newest on for 0. An empty page has no answer.

protected:
    NetComponent_Notes(PacketType request, PacketType answer);
    Exchange On(int kind) const { return {m_request, m_answer, kind}; }
    virtual void RecvNote(Packet& packet) = 0;

private:
    void RecvBBS(Packet& packet);

    PacketType m_request, m_answer;
};
