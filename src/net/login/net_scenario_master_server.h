#pragma once
#include "net/request/net_component_connect.h"
#include "net/request/net_scenario.h"

// Asks the master server for the log-in servers and picks the one for this platform, edition and build.
class NetComponent_ConnectMasterServer : public NetComponent_Connect {
public:
    NetComponent_ConnectMasterServer();

    // One server of the master's list.
    struct serverInfo {
        int version = std::numeric_limits<int>::max();  // the oldest build that it is for
        std::string ip;
        std::string type;
        std::string osType = "ALL";
        std::string appID = "0";  // the edition; 0 is for all
    };
    // Reads "version/address/type" or "version/address/type/platform/edition", entry after entry, ended by ';'.
    // Throws PacketError when one of them is neither.
    static std::vector<serverInfo> ReadList(const std::string& list);
    // The newest one that is not newer than the build; null when there is none.
    static const serverInfo* Choose(const std::vector<serverInfo>& servers, int build, int edition);

    bool IsTellingVersion() const;  // this client is too old, and the player reads it

private:
    void Login(bool isAgreed) override;
    void RecvMasterServerData(Packet& packet);
    void VersionError();
    void Inst_OnSquence_PopupOK();

    bool m_isTellingVersion = false;
};

// The first step of every start. Trying again while an attempt is under way takes that one's place.
class NetScenario_MasterServer : public NetScenario {
    COMPONENT(NetScenario_MasterServer)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void ServerConnect();
    bool IsTellingVersion() const { return m_MasterComponent->IsTellingVersion(); }
    Callback<void()> delSuccessServerconnect;

    // A setting of the build, which tests change.
    static std::string MasterAddress;

private:
    void ConnectionMasterServer();

    Request<NetComponent_ConnectMasterServer> m_MasterComponent;
};
