#pragma once
#include "data/tables/ordered_map.h"
#include "net/request/event_component.h"

struct ServerInfo;

// Fetches the list of game servers from the log-in server. Everyone who asked before keeps seeing the same list.
class NetComponent_ReqServerList : public EventComponent_OneWay {
public:
    NetComponent_ReqServerList();

private:
    void OnComponent() override;
    void RecvServerData(Packet& packet);
    void Sort();

    OrderedMap<uint32_t, std::shared_ptr<ServerInfo>> m_Server;  // by server number
};

// Refreshes how many players the listed servers have.
class NetComponent_ReqCCU : public EventComponent {
public:
    NetComponent_ReqCCU();
    void Refresh();

    bool m_isLoading = false;
    Callback<void()> colRecvServerData;

private:
    void RecvServerData(Packet& packet);
};

// Fetches the addresses of the content servers. Patch servers stand in the same list, marked "update::".
class NetComponent_DownloadServer : public EventComponent_SuccessOrFailure {
public:
    std::vector<std::string> URL;

private:
    void OnComponent() override;
    void RecvDownloadServer(Packet& packet);
};
