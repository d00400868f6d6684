#include "net/net_loading.h"

#include "net/network_manager.h"

REFLECT(NetLoading, Component, METHODS(End))

constinit Ref<NetLoading> NetLoading::m_instance;

void NetLoading::OnCreate() {
    m_instance = this;
    m_isNowLoading = false;
    // pending: Panel (invisible until the first request)
}

void NetLoading::StartLoading() {
    if (Count++ > 0) return;
    // pending: SceneManager.IsIngame (not shown there)
    m_isNowLoading = true;
    // The log-in screen shows its progress in another way.
    if (!NetworkManager::IsLoginScene()) Object().SetActive(true);
    // pending: Panel (visible outside the log-in screen), TweenRotation (runs)
}

void NetLoading::StartLoading(int depth, int order) {
    // pending: Panel (takes the depth and order, and keeps its own for EndLoadingImmediately)
    StartLoading();
}

void NetLoading::End() {
    Count = std::max(Count - 1, 0);
    if (Count > 0) return;
    m_isNowLoading = false;
    Object().SetActive(false);
}

void NetLoading::EndLoading() { CallLater("End", 1); }

void NetLoading::EndLoadingImmediately(bool returnOldDepth) {
    // pending: Panel (gets its own depth and order back)
    End();
}

void NetLoading::InitLoading() {
    Count = 0;
    End();
}
