/*
 * Sends room invitations, passes incoming ones to the mail alert and fetches the names of lobby
 * users. Invitations and the lobby list share one packet pair, so the kind byte decides who
 * handles a message. The event invitation at the end is a separate request with its own packets
 * and result texts.
 */
#include "requests/net_component_invite.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/culture.h"
#include "requests/social/social_wire.h"
#include "social/mail/mail_alert.h"

static constexpr Exchange INVITE{PacketType::CS_REQ_INVITE, PacketType::SC_ANS_INVITE, 1};
static constexpr Exchange LOBBY_USERS{PacketType::CS_REQ_INVITE, PacketType::SC_ANS_INVITE, 4, Exchange::Results::None};

NetComponent_Invite::NetComponent_Invite() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_INVITE, this, &NetComponent_Invite::RecvInvite);
    // The text is a comma-separated list of user ids. Pieces that don't parse as a number are
    // passed over.
    std::stringstream ids(TextManager::GetText(TextEnum::Invite_Exception_User));
    for (std::string id; std::getline(ids, id, ',');)
        if (auto uid = Culture::ParseUInt(id)) skipUserList.insert(*uid);
}

void NetComponent_Invite::ReqInvite(const std::string& userName, uint32_t serverId, int roomNumber,
                                    const std::string& roomPassword, const std::string& message) {
    // Nothing waits for an answer here; what comes back is heard by RecvInvite.
    INVITE
        .Request(SocialWire::Name(userName), serverId, uint32_t(roomNumber), FixedText{roomPassword, 20},
                 CountedText{message})
        .Send();
}

void NetComponent_Invite::ReqLobbyUserList(UserList receiver) {
    // Without an answer the list is empty.
    Ask(LOBBY_USERS).Limit(SocialWire::PATIENCE).Then(this, [this, receiver](Outcome& outcome) {
        receiver(ReadLobbyUserList(outcome.Rest));
    });
}

void NetComponent_Invite::RecvInvite(Packet& packet) {
    int kind = packet.ReadAsByte();
    // The listener hears lobby lists too, but those belong to the request in ReqLobbyUserList.
    if (kind == LOBBY_USERS.kind || !MailAlert::Inst()) return;
    // Braces guarantee evaluation from left to right, so these reads follow the order of the
    // message. Plain function arguments would not.
    MailAlert::Inst()->AlertInvite(kind, {.userName = SocialWire::ReadName(packet),
                                          .serverUID = packet.ReadAsUInt32(),
                                          .roomNumber = packet.ReadAsUInt32(),
                                          .roomPW = packet.ReadAsString(20),
                                          .message = SocialWire::ReadCountedText(packet),
                                          .inviteUserName = SocialWire::ReadName(packet)});
}

std::vector<std::string> NetComponent_Invite::ReadLobbyUserList(Packet& packet) const {
    std::vector<std::string> names;
    // Stops at the announced count or at the end of the data, whichever comes first.
    for (uint32_t count = packet.ReadAsUInt32(); count > 0 && packet.Left() > 0; --count) {
        uint32_t uid = packet.ReadAsUInt32();
        std::string name = packet.ReadAsString(60);
        // Unused, but it must be read to reach the next user's id.
        packet.ReadAsByte();
        if (!skipUserList.contains(uid)) names.push_back(std::move(name));
    }
    return names;
}

void NetComponent_EventInvite::OnComponent() {
    // Results outside the table, such as 2, get the unknown error text.
    Report(Ask({PacketType::CS_REQ_EVENT_INVITE, PacketType::SC_ANS_EVENT_INVITE}, SocialWire::Name(m_UserName))
               .Spinner()
               .Says({{1, TextEnum::Invite_Success},
                      {3, TextEnum::User_Error_NotFind},
                      {4, TextEnum::Invite_CompleteEvent},
                      {5, TextEnum::Invite_UserError_Personally},
                      {6, TextEnum::Invite_ErrorGuest}})
               .Otherwise(TextEnum::UnKnown_Error));
}
