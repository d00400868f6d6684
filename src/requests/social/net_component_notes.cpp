/*
 * Sends the write, delete and read requests of a note board and passes each note that is read to
 * the subclass through RecvNote. The subclass chooses the packet types. Writing and deleting are
 * settled by their Reply, so RecvBBS lets only READ messages through.
 */
#include "requests/social/net_component_notes.h"

#include "platform/device/text.h"
#include "requests/social/social_wire.h"
#include "social/notes/board_notes.h"

namespace NoteKind {
constexpr int WRITE = 1, DELETE = 2, READ = 3;
}

NetComponent_Notes::NetComponent_Notes(PacketType request, PacketType answer) : m_request(request), m_answer(answer) {
    m_PacketListner.AddPacketProc(answer, this, &NetComponent_Notes::RecvBBS);
}

Reply NetComponent_Notes::Wirte(const std::string& text, uint32_t owner) {
    return Ask(On(NoteKind::WRITE), owner, CountedText{Text::Part(text, 0, TalkInfo::LONGEST)})
        .Limit(SocialWire::PATIENCE);
}

Reply NetComponent_Notes::Delete(uint64_t uid) {
    return Ask(On(NoteKind::DELETE), uid).Limit(SocialWire::PATIENCE);
}

void NetComponent_Notes::Read(uint32_t owner, uint64_t below) {
    On(NoteKind::READ).Request(owner, below).Send();
}

void NetComponent_Notes::RecvBBS(Packet& packet) {
    if (packet.ReadAsByte() == NoteKind::READ) RecvNote(packet);
}
