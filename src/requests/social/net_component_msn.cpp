/*
 * Carries friends, requests and blocks between the server and MSNManager. Each request returns a
 * Reply for its outcome, but the lists are changed only on the receiving side, so answers and
 * unasked notices take the same path through RecvMSN. A message starts with its kind; for a
 * change, a result byte and then a contact or uid follow. As notices look like answers, AddFriend
 * and AskAbout ignore those about somebody else.
 */
#include "requests/social/net_component_msn.h"

#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/device/culture.h"
#include "requests/feedback.h"
#include "requests/social/social_wire.h"
#include "social/friends/msn_manager.h"

namespace MsnKind {
// LOGIN, REQUEST_RECEIVED and the three online kinds are only received here; the others are also
// asked for.
constexpr int LOGIN = 1, USER_LIST = 5, BLOCK_LIST = 6, ADD_BLOCK = 9, REMOVE_BLOCK = 10, ADD_FRIEND = 11,
              REQUEST_RECEIVED = 12, ACCEPT = 13, REMOVE_FRIEND = 15, IS_ONLINE = 17, CAME_ONLINE = 18,
              WENT_OFFLINE = 19;
}

// The two list answers have a count where the others have a result, so they are asked with
// Results::None. Otherwise a list of two contacts would be taken for the result 2.
static constexpr Exchange Messenger(int kind, Exchange::Results results = Exchange::Results::OneIsSuccess) {
    return {PacketType::CS_REQ_MSN, PacketType::SC_ANS_MSN, kind, results};
}

// Only some messages carry a group, and hasGroup must fit the kind. In a list, a wrong choice
// would shift every contact after the first.
static std::shared_ptr<MSNInfo> ReadContact(Packet& packet, bool hasGroup) {
    auto contact = std::make_shared<MSNInfo>();
    contact->UID = packet.ReadAsUInt32();
    contact->Name = SocialWire::ReadName(packet);
    contact->Gender = packet.ReadAsByte() == int(GENDER::MALE) ? GENDER::MALE : GENDER::FEMALE;
    if (hasGroup) contact->GroupUID = packet.ReadAsUInt32();
    return contact;
}

NetComponent_MSN::NetComponent_MSN() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_MSN, this, &NetComponent_MSN::RecvMSN);
}

Reply NetComponent_MSN::ReqUserList() {
    return Ask(Messenger(MsnKind::USER_LIST, Exchange::Results::None)).Limit(SocialWire::PATIENCE).CountsLate();
}

Reply NetComponent_MSN::ReqBlockList() {
    return Ask(Messenger(MsnKind::BLOCK_LIST, Exchange::Results::None)).Limit(SocialWire::PATIENCE).CountsLate();
}

Reply NetComponent_MSN::AddBlock(const std::string& name) {
    return Ask(Messenger(MsnKind::ADD_BLOCK), SocialWire::Name(name))
        .Limit(SocialWire::PATIENCE)
        .CountsLate()
        .Otherwise(TextEnum::Popup_MSN_Error_AddBLock);
}

Reply NetComponent_MSN::AddFriend(const std::string& name) {
    // The test runs when a message arrives, so it holds its own copy of the name. It reads a
    // contact only after a success; any other result ends the request.
    return Ask(Messenger(MsnKind::ADD_FRIEND), SocialWire::Name(name))
        .Limit(SocialWire::PATIENCE)
        .CountsLate()
        .Ignoring({this,
                   [name](int result, Packet& rest) {
                       return result == 1 && !Culture::EqualsIgnoreCase(ReadContact(rest, false)->Name, name);
                   }})
        .Otherwise(TextEnum::Popup_MSN_Error_AddFriend);
}

// What other players do to the relation is told in the same messages as the answers.
Reply NetComponent_MSN::AskAbout(int kind, uint32_t uid) {
    // While uid 7 is being removed, a notice about uid 12 may come with the same kind and result
    // 1. The test is true for it, so the wait for 7 goes on. A failure is not compared and ends
    // the request.
    auto isOfAnother = [uid](int result, Packet& rest) { return result == 1 && rest.ReadAsUInt32() != uid; };
    return Ask(Messenger(kind), uid).Limit(SocialWire::PATIENCE).CountsLate().Ignoring({this, isOfAnother});
}

Reply NetComponent_MSN::RemoveBlock(uint32_t uid) {
    return AskAbout(MsnKind::REMOVE_BLOCK, uid);
}

Reply NetComponent_MSN::AcceptFriend(uint32_t uid) {
    return AskAbout(MsnKind::ACCEPT, uid).Otherwise(TextEnum::Popup_MSN_AcceptError);
}

Reply NetComponent_MSN::RemoveFriend(uint32_t uid) {
    return AskAbout(MsnKind::REMOVE_FRIEND, uid);
}

void NetComponent_MSN::RecvMSN(Packet& packet) {
    constexpr int LOGGED_IN_ELSEWHERE = 2;
    switch (int kind = packet.ReadAsByte()) {
        case MsnKind::LOGIN:
            // Read only to get past the name to the byte behind it.
            SocialWire::ReadName(packet);
            if (packet.ReadAsByte() == LOGGED_IN_ELSEWHERE) NetworkManager::Inst()->Connect_Duplication();
            return;
        case MsnKind::USER_LIST:
            return RecvUserList(packet);
        case MsnKind::BLOCK_LIST:
            return RecvBlockList(packet);
        case MsnKind::IS_ONLINE:
        case MsnKind::CAME_ONLINE:
        case MsnKind::WENT_OFFLINE:
            return MSNManager::Inst()->Net_Login(packet.ReadAsUInt32(), kind != MsnKind::WENT_OFFLINE);
        default:
            // Failures change no list and are dropped here; the Reply of the request deals with
            // them.
            if (packet.ReadAsByte() == 1) RecvChange(kind, packet);
    }
}

void NetComponent_MSN::RecvUserList(Packet& packet) {
    constexpr uint32_t REQUEST = 2;
    MSNManager::Contacts friends, requests;
    // The count is not relied on alone: the loop also ends when the packet is used up.
    for (int count = packet.ReadAsByte(); count > 0 && packet.Left() > 0; --count) {
        auto contact = ReadContact(packet, true);
        // Group 2 is an open request and is always marked as logged in. Groups 1 and 3 are
        // friends, who start as not logged in, and other groups are left out.
        contact->IsLogin = contact->GroupUID == REQUEST;
        if (contact->GroupUID == REQUEST) requests.emplace(contact->UID, contact);
        if (contact->GroupUID == 1 || contact->GroupUID == 3) friends.emplace(contact->UID, contact);
    }
    MSNManager& manager = *MSNManager::Inst();
    manager.Net_SetFriendList(std::move(friends));
    manager.Net_SetRequestList(std::move(requests));
    manager.UpdateFriend = true;
}

void NetComponent_MSN::RecvBlockList(Packet& packet) {
    MSNManager::Contacts blocks;
    for (int count = packet.ReadAsByte(); count > 0 && packet.Left() > 0; --count) {
        auto contact = ReadContact(packet, false);
        blocks.emplace(contact->UID, contact);
    }
    MSNManager::Inst()->Net_SetBlockList(std::move(blocks));
    // Raised after the new list is set, so that listeners find it in place.
    EventHub::UpdateMSN();
    MSNManager::Inst()->UpdateBlock = true;
}

void NetComponent_MSN::RecvChange(int kind, Packet& packet) {
    MSNManager& manager = *MSNManager::Inst();
    switch (kind) {
        case MsnKind::ADD_BLOCK:
            // No contact is read from this message; the whole block list is loaded again instead.
            Feedback::Message(TextEnum::Popup_MSN_AddBlock);
            return manager.ReloadBlcok();
        case MsnKind::REMOVE_BLOCK:
            return manager.Net_RemoveBlock(packet.ReadAsUInt32());
        case MsnKind::ADD_FRIEND:
        case MsnKind::ACCEPT: {
            auto contact = ReadContact(packet, true);
            // An accepted player moves from the requests to the friends, while ADD_FRIEND has no
            // request to clear.
            if (kind == MsnKind::ACCEPT) manager.Net_RemoveRequest(contact->UID);
            manager.Net_AddFriend(contact);
            return EventHub::UpdateMSN();
        }
        case MsnKind::REQUEST_RECEIVED: {
            auto contact = ReadContact(packet, true);
            contact->IsLogin = true;
            manager.Net_AddRequest(contact);
            return EventHub::UpdateMSN();
        }
        case MsnKind::REMOVE_FRIEND: {
            uint32_t uid = packet.ReadAsUInt32();
            manager.Net_RemoveFriend(uid);
            // The same message ends a friendship and refuses a request, without telling which, so
            // the uid is taken out of both lists.
            return manager.Net_RemoveRequest(uid);
        }
    }
}
