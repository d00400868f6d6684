#pragma once
#include "net/request/event_component.h"

class NetClient;

// Agrees a fresh key with the server after every connect. The server names the group and speaks first; from its
// first answer on the link uses the new key, even when the server refuses it in the end.
class NetComponent_SecurityKey : public EventComponent_SuccessOrFailure {
public:
    explicit NetComponent_SecurityKey(NetClient& link);

private:
    void OnComponent() override;
    void RecvKey(Packet& packet);
    void RecvResult(Packet& packet);

    NetClient& m_link;
};
