/*
 * Asks for the server list, the player counts and the content servers' addresses, and stores what
 * the answers hold. The list gathers in m_Server over several messages and is published by event
 * at the empty one; the counts go straight to Server, and the addresses end up in URL.
 */
#include "net/login/net_component_server_list.h"

#include "app/server.h"
#include "core/waiting/long_wait.h"
#include "events/event_hub.h"
#include "platform/device/text.h"

static constexpr uint32_t kLastListed = 1999;  // what lies above is the servers' own business

NetComponent_ReqServerList::NetComponent_ReqServerList() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_SERVERLIST, this, &NetComponent_ReqServerList::RecvServerData);
}

void NetComponent_ReqServerList::OnComponent() {
    // The exchange ends on the same zero count that makes RecvServerData publish the list.
    constexpr Exchange SERVER_LIST{.request = PacketType::CS_REQ_SERVERLIST,
                                   .answer = PacketType::SC_ANS_SERVERLIST,
                                   .results = Exchange::Results::None,
                                   .isLast = [](Packet& rest) { return rest.ReadAsUInt16() == 0; }};
    Ask(SERVER_LIST).Holding(Busy::LingeringSpinner()).Quiet();  // the log-in screen tells of silence
}

// The list comes in several messages; an empty one ends it.
void NetComponent_ReqServerList::RecvServerData(Packet& packet) {
    int count = packet.ReadAsUInt16();
    if (count == 0) {
        EventHub::ServerList(m_Server);
        return Next();
    }
    // An entry takes 4 + 100 + 200 + 2 + 4 = 310 bytes, with nothing between entries.
    for (int i = 0; i < count; ++i) {
        auto server = std::make_shared<ServerInfo>();
        server->UID = packet.ReadAsUInt32();
        server->ServerName = packet.ReadAsString(100);
        server->IP = packet.ReadAsString(200);
        server->Port = packet.ReadAsUInt16();
        server->UserCount = packet.ReadAsInt32();
        server->Type = CustomFunction::GetServerType(server->UID);
        // The limit is tested only after the whole entry is read, since the next one starts right
        // behind it. A number that is already listed gets the newer data.
        if (server->UID <= kLastListed) m_Server[server->UID] = server;
    }
    Sort();
}

// The quiz servers follow all others.
void NetComponent_ReqServerList::Sort() {
    OrderedMap<uint32_t, std::shared_ptr<ServerInfo>> sorted;
    // The first pass takes the other servers and the second the quiz servers, each in their
    // present order: quiz 10, other 20, quiz 30 becomes 20, 10, 30. This needs a map that keeps
    // the order of insertion.
    for (bool isQuizTurn : {false, true})
        for (const auto& [number, server] : m_Server)
            if ((server->Type == ServerType::Quiz) == isQuizTurn) sorted[number] = server;
    m_Server = std::move(sorted);
}

NetComponent_ReqCCU::NetComponent_ReqCCU() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_CCU, this, &NetComponent_ReqCCU::RecvServerData);
}

void NetComponent_ReqCCU::Refresh() {
    // Set before asking, so that the answer or a failure is what clears it.
    m_isLoading = true;
    Ask({.request = PacketType::CS_REQ_CCU, .answer = PacketType::SC_ANS_CCU, .results = Exchange::Results::None})
        .Quiet()  // the old counts will do
        .OnFailure(this, [this] { m_isLoading = false; });
}

void NetComponent_ReqCCU::RecvServerData(Packet& packet) {
    // The pairs are read even when there is no Server to take them.
    for (int count = packet.ReadAsUInt16(); count > 0; --count) {
        uint32_t number = packet.ReadAsUInt32();
        int users = packet.ReadAsInt32();
        if (Server::Inst()) Server::Inst()->CCU(number, users);
    }
    // Cleared before the callback, which may look at the flag or call Refresh again.
    m_isLoading = false;
    if (colRecvServerData) colRecvServerData();
}

void NetComponent_DownloadServer::OnComponent() {
    constexpr Exchange ADDRESSES{.request = PacketType::CS_REQ_DOWNLOADSERVER,
                                 .answer = PacketType::SC_ANS_DOWNLOADSERVER,
                                 .results = Exchange::Results::None};
    Report(
        Ask(ADDRESSES).Limit(LONGEST_ANSWER).Quiet().OnSuccess(this, &NetComponent_DownloadServer::RecvDownloadServer));
}

void NetComponent_DownloadServer::RecvDownloadServer(Packet& packet) {
    // The inner read takes the length in UTF-16 units, the outer one the text: "a;b" gives two
    // addresses.
    URL = Text::Split(packet.ReadAsString(packet.ReadAsUInt16() * 2), ';');
}
