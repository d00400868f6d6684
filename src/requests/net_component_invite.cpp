#include "requests/net_component_invite.h"

#include "core/texts/text_manager.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "requests/feedback.h"

static constexpr uint8_t INVITE = 1, LOBBY_USERS = 4;

NetComponent_Invite::NetComponent_Invite() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_INVITE, this, &NetComponent_Invite::RecvInvite);
    std::stringstream ids(TextManager::GetText(TextEnum::Invite_Exception_User));
    for (std::string id; std::getline(ids, id, ',');)
        if (auto uid = Culture::ParseUInt(id)) skipUserList.insert(*uid);
}

void NetComponent_Invite::OnDispose() {
    callback = nullptr;
    EventComponent::OnDispose();
}

void NetComponent_Invite::ReqInvite(const std::string& userName, uint32_t serverId, int roomNumber,
                                    const std::string& roomPassword, const std::string& message) {
    Packet packet(PacketType::CS_REQ_INVITE, true);
    packet.Write(INVITE);
    packet.Write(userName, 60);
    packet.Write(serverId);
    packet.Write(uint32_t(roomNumber));
    packet.Write(roomPassword, 20);
    packet.Write(uint16_t(Text::ToUtf16(message).size()));
    packet.Write(message);
    packet.Send();
}

void NetComponent_Invite::ReqLobbyUserList(UserList receiver) {
    callback = std::move(receiver);
    Packet packet(PacketType::CS_REQ_INVITE, true);
    packet.Write(LOBBY_USERS);
    packet.Send();
}

void NetComponent_Invite::RecvInvite(Packet& packet) {
    int kind = packet.ReadAsByte();
    if (kind == LOBBY_USERS) return RecvLobbyUserList(packet);
    // pending: MailAlert.AlertInvite (kinds 1 to 3: the name of 60 bytes, the server's UID, the room's number and
    // password of 20 bytes, the message after its length, the inviter's name of 60 bytes)
}

void NetComponent_Invite::RecvLobbyUserList(Packet& packet) {
    std::vector<std::string> names;
    for (uint32_t count = packet.ReadAsUInt32(); count > 0 && packet.Left() > 0; --count) {
        uint32_t uid = packet.ReadAsUInt32();
        std::string name = packet.ReadAsString(60);
        packet.ReadAsByte();
        if (!skipUserList.contains(uid)) names.push_back(std::move(name));
    }
    UserList receiver = callback;  // it may ask again
    if (receiver) receiver(names);
}

NetComponent_EventInvite::NetComponent_EventInvite() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_EVENT_INVITE, this, &NetComponent_EventInvite::RecvResult);
}

void NetComponent_EventInvite::OnComponent() {
    Feedback::StartSpinner();  // ended by the popup that asks
    Packet packet(PacketType::CS_REQ_EVENT_INVITE, true);
    packet.Write(m_UserName, 60);
    packet.Send();
}

static TextEnum TextOfResult(int result) {
    switch (result) {
        case 1:
            return TextEnum::Invite_Success;
        case 3:
            return TextEnum::User_Error_NotFind;
        case 4:
            return TextEnum::Invite_CompleteEvent;
        case 5:
            return TextEnum::Invite_UserError_Personally;
        case 6:
            return TextEnum::Invite_ErrorGuest;
        default:
            return TextEnum::UnKnown_Error;
    }
}

void NetComponent_EventInvite::RecvResult(Packet& packet) {
    int result = packet.ReadAsByte();
    Feedback::Message(TextOfResult(result));
    if (result == 1)
        Success();
    else
        Failure();
}
