#pragma once
#include "net/request/event_component.h"

// A request that opens the link to its server first: connect, agree keys, then Login. Starting again drops what the
// earlier attempt was waiting for, so that nothing goes out twice.
class NetComponent_Connect : public EventComponent_SuccessOrFailure {
public:
    void SetIP(const std::string& ip, int port);

protected:
    void OnComponent() override;
    void OnDispose() override;

    virtual void RecvConneted(bool isConnect);
    virtual void Login(bool isAgreed) {}

    void AwaitConnection();
    void StopWaiting();

private:
    void RecvKeyResult(bool isAgreed);

    bool m_isSetIP = false;
};
