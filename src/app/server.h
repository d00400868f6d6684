#pragma once
#include "app/server_info.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"

class NetComponent_ReqCCU;
class NetComponent_ReqServerList;

// The game servers and the one that the player is on, the content servers, and the room that the player is in or on the
// way to.
class Server : public Component {
    COMPONENT(Server)
public:
    void OnCreate() override;
    void OnDestroy() override;

    static Ref<Server> Inst() { return m_Inst; }

    OrderedMap<uint32_t, std::shared_ptr<ServerInfo>> m_ServerInfo;
    std::shared_ptr<ServerInfo> m_NowServer;  // none before the log-in to a game server
    bool m_isChangeServer = false;            // follows an invitation to another server; the lobby clears it

    std::string m_RoomName;
    std::string m_RoomPassword;
    int m_RoomNum = -1;  // -1 outside rooms

    // Game servers.
    void InitServer();     // asks for their list
    void RefreshServer();  // asks for their user counts
    void ServerList(const OrderedMap<uint32_t, std::shared_ptr<ServerInfo>>& servers) { m_ServerInfo = servers; }
    void CCU(uint32_t uid, int count);
    std::shared_ptr<ServerInfo> GetServer(uint32_t uid) const { return m_ServerInfo.get(uid); }
    std::vector<std::shared_ptr<ServerInfo>> GetServer() const;
    std::string GetServerName(uint32_t uid) const;  // empty for one that is not listed
    ServerType currentServer() const { return m_NowServer ? m_NowServer->Type : ServerType::Normal; }
    bool IsLoading() const;  // the user counts are on their way

    // Content servers. Without patch servers the main ones stand in for them.
    void SetAssetURL(const std::string& mainPath, const std::string& patchPath);
    void SetAssetURL(const std::vector<std::string>& mainPaths, const std::vector<std::string>& patchPaths);
    const std::string& GetMainAssetURL() const { return m_mainAssetURL; }
    const std::string& GetPatchAssetURL() const { return m_patchAssetURL; }
    bool IsPatches() const { return m_isPatches; }
    std::string AssetURL(const std::string& fullpath) const;
    std::string ConverNextUrl(const std::string& url) const;  // the same file on the next mirror
    std::string GetPackResourcePath(const std::string& resourceName) const;
    std::string GetFileResourcePath(const std::string& resourceName) const;

private:
    static Ref<Server> m_Inst;

    bool m_isPatches = false;
    std::string m_mainAssetURL;
    std::string m_patchAssetURL;
    std::vector<std::string> m_mainAssetURLs;
    std::vector<std::string> m_patchAssetURLs;

    std::shared_ptr<NetComponent_ReqServerList> m_ServerReq;
    std::shared_ptr<NetComponent_ReqCCU> m_ServerRefresh;
};
