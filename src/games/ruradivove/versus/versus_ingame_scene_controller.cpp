/*
 * Runs a duel in which both sides' judgements are compared elsewhere and the answer is played out
 * here. A hit goes from PlayEffect through ReqGameMode to the server; its answer comes back to
 * OnGameMode, which updates the fever bars, lets the hit's particle go on and passes the damage to
 * whoever was worse. Motions travel the same way through ReqMotion and OnMotion. When a side has
 * no health left, GameOver begins the closing.
 */
#include "games/ruradivove/versus/versus_ingame_scene_controller.h"

#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/versus/versus_bars.h"
#include "games/ruradivove/versus/versus_enumy_controller.h"
#include "games/ruradivove/versus/versus_ui_controller.h"
#include "games/ruradivove/versus/versus_user_controller.h"
#include "net/session/net_component_ping.h"
#include "requests/feedback.h"

REFLECT(VersusIngameSceneController, LaneSceneController, FIELDS(Enumy, UICon, EnumyStartX, EnumyEndX))

void VersusIngameSceneController::OnCreate() {
    LaneSceneController::OnCreate();
    m_netPing = MakeRequest<NetComponent_Ping>();
    m_netIngame = MakeRequest<NetComponent_IngameVersus>();
    m_netIngame->GameMode = {this, &VersusIngameSceneController::OnGameMode};
    m_netIngame->Motion = {this, &VersusIngameSceneController::OnMotion};
    EventHub::OnRemoveUser.Add(this, &VersusIngameSceneController::OnRemoveUser);
}

// The run goes on, and is won by whoever stays.
void VersusIngameSceneController::OnRemoveUser(uint32_t uid) {
    // The player's own leaving brings no message, nor does anyone's once the duel is closing.
    if (uid != QVE_SceneManager::UID && !m_closing.IsRunning())
        Feedback::Message(TextEnum::RankingMatch_DisconnectPlayer);
}

UITYPE VersusIngameSceneController::Screen() const {
    return UITYPE::BEAT_RUNNER_INGAME_VERSUS;
}

VersusUserController& VersusIngameSceneController::Runner() const {
    // The cast is unchecked: User has to be a VersusUserController in this scene.
    return static_cast<VersusUserController&>(*User);
}

Ref<SceneObject> VersusIngameSceneController::AimTarget() {
    return Enumy->Object();
}

// ---- A run

void VersusIngameSceneController::Initialize(bool initUI) {
    // One call sets up either the display or the figures, never both, so a full setup takes two
    // calls.
    if (initUI) {
        UICon->Initialize();
        KeynoteCon->Initialize();
    } else {
        User->Initialize({0, 0, UserStartX}, {0, -30, 0}, {0, 0, 0}, {0, -30, 0});
        Enumy->Initialize({0, 0, EnumyStartX}, {0, 150, 0}, {0, 180, 0}, {0, 150, 0});
    }
}

bool VersusIngameSceneController::AreFiguresLoaded() const {
    return User->LoadingComplete && Enumy->LoadingComplete;
}

Routine VersusIngameSceneController::Enter() {
    // The opponent's run is started before the player's is awaited, so both come in together. The
    // entry ends when the slower one has arrived.
    Routine enumy = Enumy->EntryAnimation({0, 0, EnumyEndX});
    co_await User->EntryAnimation({0, 0, UserEndX});
    co_await enumy;
}

bool VersusIngameSceneController::IsHudReady() const {
    return UICon->UserHp->Initialized;
}

// Both players begin when the server has said, whether or not it answers now.
Routine VersusIngameSceneController::AwaitTime() {
    constexpr double LONGEST_PING = 3;
    m_netPing->PingCheck();
    // Both waits are limited. A ping without an answer costs at most 3 seconds, and the start
    // still goes by StartIngameTime; if that has passed already, the run begins at once.
    co_await Within(LONGEST_PING, [this] { return m_netPing->m_CheckComplete; });
    co_await Within(LONGEST_WAIT, [] { return TimeManager::GetDateTime() >= QVE_SceneManager::StartIngameTime; });
}

void VersusIngameSceneController::InitCombo() {
    UICon->InitCombo();
}

// The figure that has fallen closes the screen. Its last blow may still be on its way, or get lost.
void VersusIngameSceneController::GameOver() {
    LaneSceneController::GameOver();
    // A second call must not start the delay anew.
    if (!m_closing.IsRunning()) m_closing = CloseInTime();
}

Routine VersusIngameSceneController::CloseInTime() {
    // Stands in for the result that a fallen figure would show, in case its last damage never
    // arrives.
    co_await RealSeconds(6);
    ShowResult(true);
}

// ---- What the player does

void VersusIngameSceneController::ReqGameMode(uint16_t keynoteNumber, uint8_t judge, uint16_t count) {
    // A count other than 1 is a long note, whose end also ends the dash on the other player's
    // screen.
    if (count != 1) ReqMotion(RunnerMotion::Idle);
    m_netIngame->ReqGameMode(keynoteNumber, judge, count);
}

void VersusIngameSceneController::ReqMotion(RunnerMotion motion) {
    m_netIngame->ReqMotion(uint8_t(motion));
}

void VersusIngameSceneController::PlayEffect(size_t index, Lane lane, uint8_t judge, uint16_t count) {
    // Notes are numbered from 1 in messages, while the index starts at 0.
    auto number = uint16_t(index + 1);
    // Has to come before the request: against the computer the answer arrives within ReqGameMode
    // and resumes the particle of this number.
    Runner().PlayKeynoteParticle(number, lane);
    ReqGameMode(number, judge, count);
}

// ---- What comes of it

void VersusIngameSceneController::ShowFever(Ref<VersusFeverBarUI> bar, const VersusJudgement& side,
                                            bool VersusIngameSceneController::* isShown) {
    constexpr int FULL = 100;
    // A fever may end with a note before its bar has run out.
    if (side.feverGauge != FULL) this->*isShown = false;
    // A gauge below full is simply shown, as is a full one whose fever is already running; only
    // the first full answer starts the countdown.
    if (side.feverGauge != FULL || this->*isShown) return bar->SetFeverGauge(side.feverGauge);
    this->*isShown = true;
    // The sign is turned so that the time left until the fever's end is positive.
    float seconds = -TimeManager::CorrectPlayTime(side.feverTime, 0);
    bar->SetFeverGauge(FULL, seconds, {this, [this, isShown] { this->*isShown = false; }});
}

void VersusIngameSceneController::OnGameMode(uint16_t keynoteNumber, std::vector<VersusJudgement> sides) {
    constexpr uint8_t USER_HURT = 0, ENUMY_HURT = 1, DRAW = 2;
    // The next line takes the first entry, which an empty answer does not have.
    if (sides.empty()) return;
    // Both begin as the first entry, so an answer with a single side still fills both and counts
    // as a draw.
    VersusJudgement mine = sides.front(), other = sides.front();
    for (const VersusJudgement& side : sides) (side.uid == QVE_SceneManager::UID ? mine : other) = side;
    bool isDead = mine.hp == 0 || other.hp == 0;

    // Each fever bar sits beside the other side's health, so the player's own fever goes to the
    // opponent's bar and the opponent's to the player's.
    ShowFever(UICon->EnumyHp->OtherSideFeverBar, mine, &VersusIngameSceneController::m_userFever);
    ShowFever(UICon->UserHp->OtherSideFeverBar, other, &VersusIngameSceneController::m_enumyFever);
    // When only the opponent has hit the note, the figure attacks.
    if (mine.judge == 0 && other.judge != 0) MoveEnumy(RunnerMotion::Attack);

    // The better judgement decides who is hurt. Damage arrives negative and is turned round, so -8
    // takes 8 health. Damaged is handed over with the particle instead of being called here.
    if (mine.judge == other.judge)
        Runner().ResumeKeynoteParticle(keynoteNumber, DRAW, {}, 0, isDead);
    else if (mine.judge > other.judge)
        Runner().ResumeKeynoteParticle(keynoteNumber, ENUMY_HURT, {Enumy, &VersusEnumyController::Damaged},
                                       -other.damage, isDead);
    else
        Runner().ResumeKeynoteParticle(keynoteNumber, USER_HURT, {User, &UserController::Damaged}, -mine.damage,
                                       isDead);
    // Comes after the particle has been given the last damage, whose fall normally brings the
    // result before CloseInTime does.
    if (isDead) GameOver();
}

void VersusIngameSceneController::OnMotion(uint8_t slot, uint8_t motion) {
    // Motions from other slots, such as the player's own, are ignored.
    if (slot == QVE_SceneManager::EnumySlot) MoveEnumy(RunnerMotion(motion));
}

void VersusIngameSceneController::MoveEnumy(RunnerMotion motion) {
    switch (motion) {
        case RunnerMotion::Attack:
            return Enumy->PlayAttack();
        case RunnerMotion::Dash:
            return Enumy->PlayDash();
        case RunnerMotion::Idle:
            return Enumy->PlayIdle();
    }
}
