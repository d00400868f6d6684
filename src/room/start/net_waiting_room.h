#pragma once
#include "net/request/reply.h"
#include "platform/scene/component.h"

class NetComponent_Ready;

// While it is there, the room hears who gets ready and when the game starts.
class Net_WaitingRoom : public Component {
    COMPONENT(Net_WaitingRoom)
public:
    void OnCreate() override;
    void OnDestroy() override { m_Ready.reset(); }

    Reply Ready(bool isReady);
    void Go();
    void TakeStartBack();  // the start was heard, and no game came of it

private:
    std::shared_ptr<NetComponent_Ready> m_Ready;
};
