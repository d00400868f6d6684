/*
 * Turns each ping from EventHub into a strength of 1 to 3 for the waiting room and a warning
 * sprite for the player. While the warning shows, OnFrame keeps it on the top layer.
 */
#include "net/session/ping_rendering.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "events/event_hub.h"

REFLECT(PingRendering, Component, FIELDS(PingSprite, m_Tween), METHODS(SendPing))

namespace {

bool IsWaitingRoom() {
    return SceneManager::NowScene() == SCENE::WAITINGROOM;
}

}  // namespace

void PingRendering::OnCreate() {
    ShowWarning(false);
    EventHub::OnPing.Add(this, &PingRendering::Ping);
}

void PingRendering::OnFrame() {
    if (m_isCheck) CustomFunction::ChangeTopLayer(Object());
}

void PingRendering::SendPing() {
    if (IsWaitingRoom()) EventHub::SendNetStrength(PlayerInfo::Inst()->SlotNumber, m_strength);
}

void PingRendering::Ping(float seconds) {
    // 0.4 s gives 3, 0.6 s gives 2 and 0.75 s gives 1, though the warning needs more than 0.75 s.
    int strength = seconds < 0.5f ? 3 : seconds < 0.75f ? 2 : 1;
    // m_strength changes only when it is sent, so a change seen outside the room is still sent at
    // a later ping inside it.
    if (strength != m_strength && IsWaitingRoom() && EventHub::AddedNetStrength()) {
        m_strength = strength;
        SendPing();
    }
    // One warning at a time: the next answer takes it away, however slow it was.
    ShowWarning(!m_isCheck && seconds > 0.75f);
}

void PingRendering::ShowWarning(bool isShown) {
    m_isCheck = isShown;
    PingSprite->SetEnabled(isShown);
    m_Tween->SetEnabled(isShown);
    if (!isShown) return;
    PingSprite->SetSpriteName("login_ping_bad");
    m_Tween->ResetToBeginning();
    m_Tween->PlayForward();
}
