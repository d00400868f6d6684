/*
 * Carries a game from the agreed start to the scene that follows it. AgreeOnStart pings, waits for
 * the server's time and turns it into a moment on the local real-time clock. EndPlay stops the
 * play and may send the end request, the server's notice then enters through IngameQuit, and Quit
 * shows ceremony and result. GiveUp bypasses that path and leads to the lobby. The flags for these
 * steps are set through std::exchange, so that a step runs once although several callers may ask
 * for it.
 */
#include "play/loop/game_loop.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/game_mode.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"
#include "requests/rooms/net_scenario_enter_room.h"

REFLECT(GameLoop, Component, METHODS(IngameQuit))

namespace {

constexpr float LATEST_START = 1;  // seconds after the agreed time

}  // namespace

int PrivateSeed() {
    return int(PlayerInfo::Inst()->m_UID * uint32_t(TimeManager::GetTick()));
}

void GameLoop::OnCreate() {
    m_Mode = GAMEMODE(SceneManager::GameMode());
    // A copy, so that what a loop changes later doesn't reach the mode's row.
    m_rules = LoopRules::Of(m_Mode);
    EventHub::OnNotifyLatency.Add(this, &GameLoop::NotifyLatency);
    EventHub::OnRecvIngameQuit.Add(this, &GameLoop::IngameQuit);
}

void GameLoop::SetNetScenario(Ref<NetScenario_Ingame> net) {
    m_Net = net;
    // The notice may have come before the loop was given its network component, and is then acted
    // on now.
    if (net && net->HasQuit()) IngameQuit();
}

// ---- The start

bool GameLoop::HasStartTime() {
    // The time comes by the OnNotifyLatency event or is fetched from the network component, which
    // is asked only while m_latency is empty.
    if (m_latency.empty() && m_Net) m_latency = m_Net->StartTime();
    return !m_latency.empty();
}

Routine GameLoop::AgreeOnStart() {
    co_await BeforePing();
    // GiveUp sets m_EndGame too, so it has to be tested first. A game that has merely ended
    // returns to its caller, which still waits for the result.
    if (m_hasGivenUp) co_await Abandon();
    if (m_EndGame) co_return;
    m_awaitsOthers = true;
    if (m_Net) m_Net->Ping(m_rules.pingsAtOnce, m_rules.spectatorsPing);
    // The server speaks when the slowest player is ready. Until then the scene loads, and offers a way out.
    co_await Until([this] { return m_EndGame || HasStartTime(); });
    if (m_hasGivenUp) co_await Abandon();
    if (m_EndGame) co_return;
    float late = TimeManager::CorrectPlayTime(m_latency, 0);
    if (late > LATEST_START) {
        EventHub::NetConnect(false);
        co_await Abandon();
    }
    // If the start was 0.4 seconds ago, it is placed 0.4 seconds back on the local clock. A
    // negative value places it ahead.
    m_agreedStart = Time::RealSinceStart() - double(late);
    co_await OnStartTimeKnown();
    if (m_rules.showsSceneEarly) m_NowLoading = false;
    co_await WaitOrLeave([this] { return !TimeManager::Compare(m_latency); });
}

Routine GameLoop::WaitOrLeave(std::function<bool()> condition) {
    if (co_await AsLongAsItTakes(std::move(condition), QuestionAboutOthers(TextEnum::Scene_GotoLobby))) co_return;
    GiveUp();
    co_await Abandon();
}

double GameLoop::SecondsUntilShown() const {
    constexpr double USUAL_NOTICE = 2.5;  // that the server gives before the start
    // Three seconds before the start SinceStart is -3, and this gives 3. Without an agreed time it
    // is an estimate: a grace of 4 seconds gives 6.5, or 4 if the scene shows early.
    if (HasAgreed()) return m_rules.showsSceneEarly ? 0 : -SinceStart();
    double grace = m_rules.pingsAtOnce ? 0 : NetScenario_Ingame::SecondsOfGraceLeft();
    return grace + (m_rules.showsSceneEarly ? 0 : USUAL_NOTICE);
}

double GameLoop::SinceStart() const {
    return m_agreedStart ? Time::RealSinceStart() - *m_agreedStart : 0;
}

// ---- The end

void GameLoop::EndPlay(EndRequest request) {
    // The exchange guards only this block, and SendEndPacket has a flag of its own. So a call with
    // Later followed by one with Now ends the play once and still sends the request.
    if (!std::exchange(m_EndGame, true)) {
        // From here on nothing is drawn alike for all players.
        Chance::SetSeed(PrivateSeed());
        OnPlayEnds();
    }
    if (request == EndRequest::Now) SendEndPacket();
}

void GameLoop::SendEndPacket() {
    if (std::exchange(m_SendPacket, true)) return;
    SendEndRequest();
    ExpectQuitNotice();
}

Routine GameLoop::SendEndPacketIn(double seconds) {
    co_await RealSeconds(seconds);
    // The server's notice may arrive during the delay, and then nothing is sent.
    if (!m_isQuitting) SendEndPacket();
}

void GameLoop::SendEndRequest() {
    if (m_Net) m_Net->IngameStop();
}

// The server waits for all, and somebody may be on the phone. The others don't lose their result for that.
Routine GameLoop::ExpectQuitNotice() {
    auto isOver = [this] { return m_isQuitting || m_hasGivenUp; };
    // Waits quietly while others may still be playing, and only after that offers the player a way
    // out.
    if (!co_await Within(LongestRest(), isOver)) co_await WaitOrLeave(isOver);
}

void GameLoop::IngameQuit() {
    if (std::exchange(m_isQuitting, true) || m_hasGivenUp) return;
    // The server has ended the game by itself, so this sends no request.
    EndPlay(EndRequest::Later);
    Quit();
}

Routine GameLoop::Quit() {
    // A game may end before its scene is built.
    co_await Within(LONGEST_WAIT, [] { return !SceneManager::Inst() || !SceneManager::Inst()->Loading(); });
    co_await Ceremony();
    if (!EndsOnResultScreen()) co_return;
    Ref<GameResult> screen = co_await LoadScreen<GameResult>(UITYPE::GAMERESULT, ScreenLife::Lasting);
    if (screen) screen->SetMode(m_rules.resultMode.value_or(m_Mode));
    auto canFill = [this, screen] { return screen && screen->IsActive() && HasResult(); };
    // If the ceremony has already waited in vain, the player isn't made to sit through a second
    // long wait. The screen may also have gone in the meantime, which is why canFill tests it
    // again.
    if (!screen || !co_await Within(m_isResultMissing ? 0 : LONGEST_WAIT, canFill)) {
        UIManager::Inst()->Remove(UITYPE::GAMERESULT);
        co_await TellAndWait(TextEnum::Network_Slowness);
    } else {
        FillResult(*screen);
    }
    Leave();
}

Awaitable<bool> GameLoop::ResultComes() {
    Awaitable<bool> wait = Within(LONGEST_WAIT, [this] { return HasResult(); });
    // Wraps the outcome so that reading it also records a missing result, from which Quit takes
    // its time limit.
    return {wait.isOver, [this, wait] {
                m_isResultMissing = !wait.outcome();
                return !m_isResultMissing;
            }};
}

bool GameLoop::HasResult() const {
    Ref<ResultKeeper> keeper = ResultKeeper::Find();
    return keeper && keeper->m_isRecvResult;
}

void GameLoop::GotoNextScene() {
    if (CustomFunction::IsGotoLobbyGameMode(m_Mode)) return EnterLobby();
    SceneManager::Inst()->LoadScene(SCENE::WAITINGROOM, true, false);
}

// If that fails, the way itself tells the player and leads on.
void GameLoop::EnterLobby() {
    auto& way = Object().Add<NetScenario_EnterRoom>();
    // The lobby is loaded only once the request for room 0 has succeeded.
    way.SuccessCallback.Add(this, &GameLoop::GoToLobby);
    way.SetRoom(0, "", ENTER_TYPE::PLAYER, false, true, GAMEMODE::NONE);
}

void GameLoop::GoToLobby() {
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    StageLoader::Inst()->DestroyStage();
}

void GameLoop::RemoveNetwork() {
    // m_Net is cleared before the component is destroyed, so the later tests of m_Net find none.
    if (m_Net) Scene::Destroy(Ref<Component>(std::exchange(m_Net, nullptr)));
}

void GameLoop::GiveUp(std::optional<TextEnum> why) {
    if (std::exchange(m_hasGivenUp, true)) return;
    // Has to come before EndPlay, which sets m_EndGame. Music that goes on after a regular end is
    // left alone.
    if (!m_EndGame) SoundManager::Inst()->StopBGM();
    EndPlay(EndRequest::Later);
    LeadOut(why);
}

Routine GameLoop::LeadOut(std::optional<TextEnum> why) {
    if (why) {
        co_await NextFrame();                                  // a scene that has just begun closes all popups
        if (EventHub::Squence_PopupOK_HaveEvent()) co_return;  // the network has told why, and leads on
        co_await TellAndWait(*why);
    }
    CustomFunction::GotoLobby();
}

void GameLoop::ShowExitButton(bool isShown) {
    if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::INGAME_SHORTCUT))
        screen->GetInChildren<Ingame_Shortcut>(true)->SetActive_Exit(isShown);
}
