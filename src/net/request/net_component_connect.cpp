/*
 * Opens the link in stages, each started by the callback of the one before: connection, key
 * agreement, Login. StopWaiting comes first in each stage and again on disposal, so that no
 * listener of an earlier stage stays on.
 */
#include "net/request/net_component_connect.h"

#include "events/event_hub.h"
#include "net/link/network_manager.h"

void NetComponent_Connect::SetIP(const std::string& ip, int port) {
    NetworkManager::Inst()->SetIPAdress(ip, port);
    m_isSetIP = true;
}

void NetComponent_Connect::OnComponent() {
    if (!m_isSetIP) return Failure();
    AwaitConnection();
    NetworkManager::Inst()->Connect();
}

void NetComponent_Connect::AwaitConnection() {
    StopWaiting();
    NetworkManager::OnConnectCallback.Add(this, &NetComponent_Connect::RecvConneted);
}

void NetComponent_Connect::StopWaiting() {
    NetworkManager::OnConnectCallback.Remove(this, &NetComponent_Connect::RecvConneted);
    EventHub::OnSecurityKeyUpdate.Remove(this, &NetComponent_Connect::RecvKeyResult);
}

void NetComponent_Connect::OnDispose() {
    StopWaiting();
    EventComponent_SuccessOrFailure::OnDispose();
}

void NetComponent_Connect::RecvConneted(bool isConnect) {
    StopWaiting();
    if (!isConnect) {
        NetworkManager::IsFail = true;
        return;
    }
    // Listens before it asks, so that a result given during the call isn't missed.
    EventHub::OnSecurityKeyUpdate.Add(this, &NetComponent_Connect::RecvKeyResult);
    NetworkManager::Inst()->UpdateSecurityKey();
}

void NetComponent_Connect::RecvKeyResult(bool isAgreed) {
    StopWaiting();
    Login(isAgreed);
}
