/*
 * Runs the room's one big button, which starts the game for a master and asks for readiness for
 * the other players. A click first passes the StartRules, and a refusal ends it. Two flags follow
 * the player: m_isReady is the server's word, taken in OnReadyOn, while m_wantsToPlay is set as
 * soon as AskFor sends a request. They may differ until m_answer is in.
 */
#include "room/start/start_button_ui.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "lobby/options/option_manager.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/touch_box.h"
#include "play/row/mode_room.h"
#include "room/start/net_waiting_room.h"
#include "room/start/start_rules.h"
#include "room/state/waitingroom_state.h"

REFLECT(StartButtonUI, Component, METHODS(OnStartButton))

static bool IsRefused(const StartRules::Refusal& refusal) {
    if (refusal && !refusal->empty()) UIManager::Inst()->Popup_Message(*refusal);
    return refusal.has_value();
}

void StartButtonUI::OnCreate() {
    m_Inst = this;
    m_Button = Object().GetInChildren<Button>(true);
    EventHub::OnMaster.Add(this, &StartButtonUI::OnMaster);
    EventHub::OnRefreshMaster.Add(this, &StartButtonUI::RefreshStartButton);
    RefreshStartButton();
}

void StartButtonUI::RefreshStartButton() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    if (!room || !PlayerInfo::Inst()) return;
    // A master may drum on it until all are ready. Others would take back what they have just said.
    m_Button->Object().Get<TouchBox>()->SetTaps(room->IsMaster() ? TouchBox::Taps::Every : TouchBox::Taps::One);
    // A player who is neither master nor observer gets no sprite here and keeps the one that
    // OnReadyOn has set.
    if (room->IsMaster())
        OnStartOn(StartRules::LooksReady(*room));
    else if (PlayerInfo::Inst()->IsObserver())
        m_Button->SetNormalSprite("wait_btn_spectate");
}

void StartButtonUI::OnMaster(bool isMaster) {
    if (isMaster) return RefreshStartButton();
    // A ShadowPlayer value from an earlier StartGame must not outlive the player's time as master.
    Settings::SetInt("ShadowPlayer", 0);
    Settings::SetInt("SingleGame", 0);
}

void StartButtonUI::OnStartOn(bool isOn) {
    m_Button->SetNormalSprite(isOn ? "wait_btn_start_on" : "wait_btn_start_off");
}

void StartButtonUI::OnReadyOn(bool isOn) {
    bool isNews = std::exchange(m_isReady, isOn) != isOn;
    // While a request is under way, the server's word may still be about the state before it, so
    // the player's wish stands.
    if (isNews && !m_answer.IsWaiting()) m_wantsToPlay = isOn;
    m_Button->SetNormalSprite(isOn ? "wait_btn_ready_on" : "wait_btn_ready_off");
    RefreshStartButton();  // a master's own record comes this way too
}

void StartButtonUI::OnStartButton() {
    if (!Waitingroom_State::Inst()) return;
    if (Waitingroom_State::Inst()->IsMaster())
        StartGame();
    else if (!PlayerInfo::Inst()->IsObserver())
        ToggleReady();
}

void StartButtonUI::StartGame() {
    Waitingroom_State& room = *Waitingroom_State::Inst();
    if (IsRefused(StartRules::CheckStart(room))) return;
    // Who is all alone dances against a recorded player, unless the options say otherwise.
    bool isAlone = room.UserCount() == 1 && room.ObserverCount() == 0;
    // With one user, no observer and single mode off this stores 1; with a second user or an
    // observer it stores 0.
    Settings::SetInt("ShadowPlayer", isAlone && !OptionManager::Inst()->IsSingleMode());
    if (ModeRoom::Of(room.m_SelectMode()).keepsTeams) room.m_isNetgo = true;
    Scene::FindFirst<Net_WaitingRoom>()->Go();
}

void StartButtonUI::ToggleReady() {
    // Until the answer is in, m_isReady is the old state, and a second click would ask for the
    // same again.
    if (m_answer.IsWaiting()) return;
    // Taking readiness back needs no check, so a player who has run out of money can still do it.
    if (!m_isReady && IsRefused(StartRules::CheckReady(*Waitingroom_State::Inst()))) return;
    AskFor(!m_isReady);
}

// Who can't take it back is held to a game that has begun without them.
static void TellIfHeld(Packet& notice) {
    notice.ReadAsUInt32();
    if (notice.ReadAsByte() == 1) UIManager::Inst()->Popup_Message(TextEnum::Popup_Room_NotWaitingRoom);
}

void StartButtonUI::AskFor(bool isReady) {
    m_wantsToPlay = isReady;
    m_answer = Scene::FindFirst<Net_WaitingRoom>()->Ready(isReady).Costs();  // the game may begin with it
    if (!isReady) m_answer.OnSuccess(this, TellIfHeld);
    // Asked for true while m_isReady is still false, the wish falls back to false. A wish already
    // taken back stays false whatever the server says.
    m_answer.Then(this, [this] { m_wantsToPlay &= m_isReady; });
}
