/*
 * Adds to the shared note exchange what is particular to guest books: the BBS packet types, a kind
 * that deletes everything, and notes raised as events.
 */
#include "requests/social/net_component_guest_book.h"

#include "events/event_hub.h"
#include "requests/social/social_wire.h"
#include "social/notes/board_notes.h"

NetComponent_GuestBook::NetComponent_GuestBook() : NetComponent_Notes(PacketType::CS_REQ_BBS, PacketType::SC_ANS_BBS) {}

Reply NetComponent_GuestBook::DeleteAll() {
    constexpr int DELETE_ALL = 4;
    return Ask(On(DELETE_ALL)).Limit(SocialWire::PATIENCE);
}

void NetComponent_GuestBook::RecvNote(Packet& packet) {
    EventHub::AddGuestBookTalk(std::make_shared<TalkInfo>(TalkInfo::Read(packet)));
}
