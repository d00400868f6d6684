/*
 * Shows and hides the spinner by a count of its holders. StartLoading raises the count and End
 * lowers it, at once or through a delayed call; Raise shows the panel at another depth without
 * counting. InitLoading drops the count and any delayed End together.
 */
#include "net/request/net_loading.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_ui.h"
#include "net/link/network_manager.h"

REFLECT(NetLoading, Component, FIELDS(NetLoadingPanel, Rotation), METHODS(End))

constinit Ref<NetLoading> NetLoading::m_instance;

void NetLoading::OnCreate() {
    m_instance = this;
    m_isNowLoading = false;
    if (!NetLoadingPanel) NetLoadingPanel = Object().GetInChildren<Panel>(true);
    NetLoadingPanel->SetAlpha(0);
}

void NetLoading::StartLoading() {
    if (Count++ == 0 && !SceneManager::IsIngame()) Show();
}

void NetLoading::Show() {
    m_isNowLoading = true;
    Rotation->SetEnabled(true);
    // The log-in screen shows its progress in another way.
    if (NetworkManager::IsLoginScene()) return;
    Object().SetActive(true);
    NetLoadingPanel->SetAlpha(1);
}

void NetLoading::Raise(int depth, int order) {
    // Only the first place is kept: raised twice before it is put back, the panel still returns to
    // where it was before the first.
    if (!m_oldPlace) m_oldPlace = {NetLoadingPanel->Depth(), NetLoadingPanel->SortingOrder()};
    NetLoadingPanel->SetDepth(depth);
    NetLoadingPanel->SetSortingOrder(order);
    Show();  // in the middle of a song too: who raises it has stopped that
}

void NetLoading::End() {
    // Stops at 0. At -1 the next StartLoading wouldn't find 0, and the spinner would stay hidden.
    Count = std::max(Count - 1, 0);
    if (Count > 0) return;
    m_isNowLoading = false;
    Rotation->SetEnabled(false);
    NetLoadingPanel->SetAlpha(0);
    Object().SetActive(false);
}

void NetLoading::EndLoading() {
    // Called by its name, which has to match METHODS above and CancelCalls in InitLoading.
    CallLater("End", 1);
}

void NetLoading::EndLoadingImmediately(bool returnOldDepth) {
    if (returnOldDepth && m_oldPlace) {
        NetLoadingPanel->SetDepth(m_oldPlace->first);
        NetLoadingPanel->SetSortingOrder(m_oldPlace->second);
        m_oldPlace.reset();
    }
    End();
}

void NetLoading::InitLoading() {
    ++m_round;
    // A delayed End left over from before would take away the count of a new request.
    CancelCalls("End");
    Count = 0;
    EndLoadingImmediately(true);
}

void NetLoading::OnFrame() {
    if (!m_isNowLoading && SceneManager::IsIngame()) return;
    bool isUpper = CustomFunction::IsActiveUpperUI();
    if (isUpper == std::exchange(m_isUppderUI, isUpper)) return;
    CustomFunction::MoveUpperUIRoot(Object(), isUpper);
}
