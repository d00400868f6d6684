/*
 * Keeps the list of game servers and works out the addresses of content files. OnCreate subscribes
 * to the server list and makes the two requests, so InitServer and RefreshServer may be called
 * only after it and before OnDestroy. AssetURL chooses between main and patch server for each
 * file, and ConverNextUrl moves an address on to another mirror.
 */
#include "app/server.h"

#include "app/version.h"
#include "assets/update_file_manager.h"
#include "events/event_hub.h"
#include "net/login/net_component_server_list.h"
#include "platform/device/culture.h"

REFLECT(Server, Component)

constinit Ref<Server> Server::m_Inst;

void Server::OnCreate() {
    m_Inst = this;
    EventHub::OnServerList.Add(this, &Server::ServerList);
    m_ServerReq = MakeRequest<NetComponent_ReqServerList>();
    m_ServerRefresh = MakeRequest<NetComponent_ReqCCU>();
}

void Server::OnDestroy() {
    m_ServerReq.reset();
    m_ServerRefresh.reset();
}

void Server::InitServer() {
    m_ServerReq->OnEvent();
}
void Server::RefreshServer() {
    m_ServerRefresh->Refresh();
}
// Without a request, before OnCreate or after OnDestroy, this counts as loading.
bool Server::IsLoading() const {
    return !m_ServerRefresh || m_ServerRefresh->m_isLoading;
}

// A server that is not listed is ignored.
void Server::CCU(uint32_t uid, int count) {
    if (auto server = GetServer(uid)) server->UserCount = count;
}

std::vector<std::shared_ptr<ServerInfo>> Server::GetServer() const {
    std::vector<std::shared_ptr<ServerInfo>> servers;
    for (const auto& [uid, server] : m_ServerInfo) servers.push_back(server);
    return servers;
}

std::string Server::GetServerName(uint32_t uid) const {
    auto server = GetServer(uid);
    return server ? server->ServerName : "";
}

void Server::SetAssetURL(const std::string& mainPath, const std::string& patchPath) {
    m_isPatches = !patchPath.empty();
    m_mainAssetURL = mainPath;
    m_patchAssetURL = m_isPatches ? patchPath : mainPath;
}

void Server::SetAssetURL(const std::vector<std::string>& mainPaths, const std::vector<std::string>& patchPaths) {
    m_mainAssetURLs = mainPaths;
    m_patchAssetURLs = patchPaths.empty() ? mainPaths : patchPaths;
}

std::string Server::AssetURL(const std::string& fullpath) const {
    std::string path = Culture::ToLower(fullpath);
    // Without a slash, rfind gives npos, and npos + 1 is 0, so the whole path is the file name.
    std::string fileName = path.substr(path.rfind('/') + 1);
    if (fileName.empty()) return path;
    Ref<UpdateFileManager> patches = UpdateFileManager::Present();
    if (!patches || !patches->CheckPatchFile(fileName)) return m_mainAssetURL + path;
    // Patched files lie in a folder of their own: if RootPath were "data", "/data/a.png" would
    // become "/data_update/a.png".
    return m_patchAssetURL + Text::Replace(path, Version::RootPath, fmt::format("{}_update", Version::RootPath));
}

std::string Server::ConverNextUrl(const std::string& url) const {
    for (const auto* mirrors : {&m_patchAssetURLs, &m_mainAssetURLs}) {
        // An empty mirror is passed over because it would be found in any address.
        auto used = std::ranges::find_if(
            *mirrors, [&](const std::string& mirror) { return !mirror.empty() && url.find(mirror) != url.npos; });
        if (used == mirrors->end()) continue;
        // Goes round: of mirrors A, B and C, B leads to C and C back to A. A single mirror leads
        // to itself.
        auto next = used + 1 == mirrors->end() ? mirrors->begin() : used + 1;
        return Text::Replace(url, *used, *next);
    }
    return url;
}

std::string Server::GetPackResourcePath(const std::string& resourceName) const {
    return fmt::format("{}/{}_update/android/packresource/{}", m_patchAssetURL, Version::RootPath, resourceName);
}

std::string Server::GetFileResourcePath(const std::string& resourceName) const {
    return fmt::format("{}/{}_update/android/fileresource/{}", m_patchAssetURL, Version::RootPath, resourceName);
}

// Both ends of each range belong to it: 199 is Novice, 200 Normal, 1099 Quiz and 1100 Normal.
ServerType CustomFunction::GetServerType(uint32_t uid) {
    if (uid >= 100 && uid <= 199) return ServerType::Novice;
    return uid >= 1000 && uid <= 1099 ? ServerType::Quiz : ServerType::Normal;
}
