/*
 * Finds out which log-in server this build should use. The scenario drops the old link and
 * connects to the master server; the component asks for the list, reads it with ReadList and picks
 * an entry with Choose. A match is stored in UpdateInfoDefine, from where the log-in step takes
 * its address, and the scenario's callback leads on. A list that can't be read or has no match
 * ends in VersionError, which sends the player to the market page.
 */
#include "net/login/net_scenario_master_server.h"

#include "app/game_define.h"
#include "app/update_info_define.h"
#include "app/version.h"
#include "avatar/model/player_info.h"
#include "core/screens/error_popup.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "diag/server_overlays.h"
#include "events/event_hub.h"
#include "lobby/login/login_text.h"
#include "net/link/network_manager.h"
#include "net/login/edition.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/scene/log.h"

REFLECT(NetScenario_MasterServer, NetScenario)

std::string NetScenario_MasterServer::MasterAddress = MASTER_SERVER_ADDRESS;

NetComponent_ConnectMasterServer::NetComponent_ConnectMasterServer() {
    // Enlisted in the constructor, so repeated attempts with the same component don't add it
    // again.
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_MASTERSERVER, this,
                                  &NetComponent_ConnectMasterServer::RecvMasterServerData);
}

// The list is worth asking for even on a link whose keys were refused.
void NetComponent_ConnectMasterServer::Login(bool) {
    Packet packet(PacketType::CS_REQ_MASTERSERVER, false);
    packet.Write<uint8_t>(1);
    packet.Send();
}

std::vector<NetComponent_ConnectMasterServer::serverInfo> NetComponent_ConnectMasterServer::ReadList(
    const std::string& list) {
    std::vector<serverInfo> servers;
    for (const std::string& entry : Text::Split(list, ';')) {
        serverInfo& server = servers.emplace_back();
        // An empty entry, as after a closing ';', keeps its defaults. Its version is the largest
        // int, so Choose passes it over as newer than the build.
        if (entry.empty()) continue;
        std::vector<std::string> fields = Text::Split(entry, '/');
        std::optional<int> version = Culture::ParseInt(fields[0]);
        // The version must fit into 16 bits: 40000 would turn into -25536 and is refused.
        bool isShort = version && *version == int16_t(*version);
        // Three fields leave the platform at "ALL" and the edition at "0"; five set both, and
        // further ones are ignored. A single bad entry rejects the whole list.
        if (!isShort || fields.size() < 3 || fields.size() == 4)
            throw PacketError("The master server's list has an entry that is none: " + entry);
        server.version = *version;
        server.ip = fields[1];
        server.type = fields[2];
        if (fields.size() < 5) continue;
        server.osType = fields[3];
        server.appID = fields[4];
    }
    return servers;
}

// For build 120 and fitting versions 100, 130 and 115, 100 is taken first, 130 is skipped and 115
// replaces 100. Of equal versions the first stays. The result points into the given vector, which
// must outlive it.
const NetComponent_ConnectMasterServer::serverInfo* NetComponent_ConnectMasterServer::Choose(
    const std::vector<serverInfo>& servers, int build, int edition) {
    const serverInfo* best = nullptr;
    for (const serverInfo& server : servers) {
        // The type is checked as well, because a short entry of type "IOS" has the platform "ALL"
        // by default.
        bool isForPlatform = server.type != "IOS" && (server.osType == "ANDROID" || server.osType == "ALL");
        bool isForEdition = server.appID == std::to_string(edition) || server.appID == "0";
        if (!isForPlatform || !isForEdition || server.version > build) continue;
        if (!best || server.version > best->version) best = &server;
    }
    return best;
}

// Whoever develops on a server of their own sees which one it is.
static void ShowServers(const std::string& list, const std::string& type) {
    std::string kind = Culture::ToLower(type);
    if (kind == "dev" || kind == "dev2") OutputVersionInfo::Inst()->OutputStart(Text::Split(list, ';'), type);
}

void NetComponent_ConnectMasterServer::RecvMasterServerData(Packet& packet) {
    std::vector<serverInfo> servers;
    std::string list;
    try {
        // The number in front is doubled to get the length in bytes: 150 means 300 bytes.
        list = packet.ReadAsString(packet.ReadAsInt16() * 2);
        servers = ReadList(list);
    } catch (const PacketError& error) {
        Log::Warning("{}", error.what());
        return VersionError();
    }
    const serverInfo* chosen = Choose(servers, Version::BuildVersion, Edition());
    if (!chosen) return VersionError();

    if (chosen->type == "LIVE" && PlayerInfo::Inst()) PlayerInfo::Inst()->m_isLive = true;
    // This must come before Success(), as the next step connects to the stored address.
    UpdateInfoDefine::SetServerInfo(chosen->ip, chosen->type);
    ShowServers(list, chosen->type);
    Success();
}

// Neither Success nor Failure is called, so the scenario's callback stays silent and the start
// goes no further until another attempt.
void NetComponent_ConnectMasterServer::VersionError() {
    m_isTellingVersion = true;
    ErrorPopup::Popup(LoginText::GetText(LoginTextEnum::Version_Error));
    TouchCtrl::setTouchUI(true);
    EventHub::OnSquence_PopupOK.Remove(this, &NetComponent_ConnectMasterServer::Inst_OnSquence_PopupOK);
    EventHub::OnSquence_PopupOK.Add(this, &NetComponent_ConnectMasterServer::Inst_OnSquence_PopupOK);
}

bool NetComponent_ConnectMasterServer::IsTellingVersion() const {
    // The flag falls only when OK is pressed, so the popup itself is checked too, in case it went
    // away otherwise.
    return m_isTellingVersion && UIManager::Inst() && UIManager::Inst()->IsShowing(UITYPE::POPUP_OK);
}

void NetComponent_ConnectMasterServer::Inst_OnSquence_PopupOK() {
    m_isTellingVersion = false;
    EventHub::OnSquence_PopupOK.Remove(this, &NetComponent_ConnectMasterServer::Inst_OnSquence_PopupOK);
    Device::OpenAddress(LoginText::GetText(LoginTextEnum::Market_Android));
}

void NetScenario_MasterServer::OnCreate() {
    m_MasterComponent = MakeRequest<NetComponent_ConnectMasterServer>();
    m_MasterComponent->SuccessCallback.Add(this, &NetScenario_MasterServer::ConnectionMasterServer);
}

void NetScenario_MasterServer::OnDestroy() {
    m_MasterComponent.reset();
}

void NetScenario_MasterServer::ServerConnect() {
    NetworkManager::Inst()->Disconnect();
    // The address is read at each attempt, so a change to MasterAddress counts from the next one.
    m_MasterComponent->SetIP(MasterAddress, GameDefine::Port);
    m_MasterComponent->OnEvent();
}

void NetScenario_MasterServer::ConnectionMasterServer() {
    NetworkManager::Inst()->Disconnect();
    // The spinner starts before the callback, because the log-in that follows is what ends it.
    NetworkManager::Inst()->LoginSpinner = Busy::Spinner();
    delSuccessServerconnect();
}
