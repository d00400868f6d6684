#include "net/ping_rendering.h"

#include "avatar/player_info.h"
#include "events/event_hub.h"

REFLECT(PingRendering, Component, FIELDS(PingSprite), METHODS(SendPing))

namespace {

bool IsWaitingRoom() {
    return false;  // pending: SceneManager.m_NowScene
}

}  // namespace

void PingRendering::OnCreate() {
    ShowWarning(false);
    EventHub::OnPing.Add(this, &PingRendering::Ping);
}

void PingRendering::OnFrame() {
    // pending: CustomFunction.ChangeTopLayer (while the warning is shown)
}

void PingRendering::SendPing() {
    if (IsWaitingRoom()) EventHub::SendNetStrength(PlayerInfo::Inst()->SlotNumber, m_strength);
}

void PingRendering::Ping(float seconds) {
    int strength = seconds < 0.5f ? 3 : seconds < 0.75f ? 2 : 1;
    if (strength != m_strength && IsWaitingRoom() && EventHub::AddedNetStrength()) {
        m_strength = strength;
        SendPing();
    }
    // One warning at a time: the next answer takes it away, however slow it was.
    ShowWarning(!m_isCheck && seconds > 0.75f);
}

void PingRendering::ShowWarning(bool isShown) {
    m_isCheck = isShown;
    PingSprite->SetActive(isShown);
    // pending: TweenAlpha (from its start, while the warning is shown)
}
