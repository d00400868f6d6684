/*
 * Shows and hides a turning picture: LoadUI with a plain flag, NetLoadUI with a count of open
 * requests, so starts and ends must come in pairs there.
 */
#include "core/screens/load_ui.h"

#include "platform/ui/tweens.h"

REFLECT(LoadUI, Component, FIELDS(TRotation), METHODS(Close))
REFLECT(NetLoadUI, Component, FIELDS(TRotation))

constinit Ref<LoadUI> LoadUI::m_instance;
constinit Ref<NetLoadUI> NetLoadUI::m_instance;

static void ShowTurning(SceneObject& object, TweenRotation& rotation, bool isTurning) {
    if (isTurning) rotation.ResetToBeginning();
    rotation.SetEnabled(isTurning);
    object.SetActive(isTurning);
}

void LoadUI::OnCreate() {
    m_instance = this;
    // The flag is static and outlives the object; left set by an earlier one, it would make
    // StartLoading do nothing.
    m_NowLoading = false;
    Object().SetActive(false);
}

void LoadUI::StartLoading() {
    if (!std::exchange(m_NowLoading, true)) ShowTurning(Object(), *TRotation, true);
}

void LoadUI::EndLoading() {
    if (m_NowLoading) CallLater("Close", 1);
}

void LoadUI::EndLoadingImmediately() {
    if (m_NowLoading) Close();
}

void LoadUI::Close() {
    m_NowLoading = false;
    ShowTurning(Object(), *TRotation, false);
}

void NetLoadUI::OnCreate() {
    m_instance = this;
    Object().SetActive(false);
}

void NetLoadUI::StartLoading() {
    if (m_loadCount == std::numeric_limits<uint32_t>::max()) return;
    if (m_loadCount++ > 0) return;
    ShowTurning(Object(), *TRotation, true);
}

void NetLoadUI::EndLoading() {
    // Two starts and one end leave 1, so the picture keeps turning. The test for 0 keeps an extra
    // end from wrapping the unsigned count.
    if (m_loadCount == 0 || --m_loadCount > 0) return;
    ShowTurning(Object(), *TRotation, false);
}
