#include "play/loop/play_loop.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/stage/stage_loader.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/light/spotlight_manager.h"
#include "requests/rooms/net_scenario_enter_room.h"

REFLECT(PlayLoop, Component, METHODS(StartGame, EndGame, IngameQuit))

namespace {

// The server speaks when the slowest player is ready, or has given up on them.
constexpr double WAIT_FOR_OTHERS = 60;
constexpr float LATEST_START = 1;  // seconds after the agreed time
// A start that only the frames have delayed. The clock gives way to the music then, so that the notes are on the beat.
constexpr double FRAME_LATENESS = 0.1;

}  // namespace

int PrivateSeed() {
    return int(PlayerInfo::Inst()->m_UID * uint32_t(TimeManager::GetTick()));
}

void PlayLoop::OnCreate() {
    m_Mode = GAMEMODE(SceneManager::GameMode());
    m_rules = RulesOf(m_Mode);
    EventHub::OnNotifyLatency.Add(this, &PlayLoop::NotifyLatency);
    EventHub::OnRecvIngameQuit.Add(this, &PlayLoop::IngameQuit);
}

void PlayLoop::OnDestroy() {
    if (Ref<SoundManager> sound = SoundManager::Inst()) sound->SetPlayTime(0);
}

void PlayLoop::SetNetScenario(Ref<NetScenario_Ingame> net) {
    m_Net = net;
    if (net && net->HasQuit()) IngameQuit();
}

// ---- The start

Awaitable<bool> PlayLoop::SongArrives(std::shared_ptr<MusicInfo> song) {
    // After a failure, the music of the last scene is still there.
    auto isLoaded = [song] {
        const auto& present = SoundManager::Inst()->NowMusic();
        return present && song->ABInfo() && present->Title() == song->Title();
    };
    auto isOver = [isLoaded] {
        Ref<SoundManager> sound = SoundManager::Inst();
        return !sound->isLoading() && (!isLoaded() || sound->IsReadyToPlay());
    };
    return {isOver, isLoaded};
}

bool PlayLoop::HasStartTime() {
    if (m_latency.empty() && m_Net) m_latency = m_Net->StartTime();
    return !m_latency.empty();
}

Routine PlayLoop::AgreeOnStart() {
    co_await BeforePing();
    if (m_hasGivenUp) co_await Abandon();
    if (m_EndGame) co_return;
    if (m_Net) m_Net->Ping(m_rules.pingsAtOnce);
    if (!co_await Within(WAIT_FOR_OTHERS, [this] { return m_EndGame || HasStartTime(); })) {
        GiveUp(TextEnum::Network_Slowness);
        co_await Abandon();
    }
    if (m_hasGivenUp) co_await Abandon();
    if (m_EndGame) co_return;
    if (TimeManager::CorrectPlayTime(m_latency, 0) > LATEST_START) {
        EventHub::NetConnect(false);
        co_await Abandon();
    }
    co_await OnStartTimeKnown();
    if (!co_await Within(WAIT_FOR_OTHERS, [this] { return !TimeManager::Compare(m_latency); })) {
        GiveUp(TextEnum::UnKnown_Error);
        co_await Abandon();
    }
}

void PlayLoop::StartGameIn(double seconds) {
    if (!m_clock.IsSet()) m_clock.StartAt(Time::RealSinceStart() + seconds);
}

void PlayLoop::StartGame() {
    if (m_isStartGame || m_EndGame) return;
    m_isStartGame = true;
    BeforeMusic();
    SoundManager::Inst()->PlayMusic_Ingame();
    if (m_clock.Now() > FRAME_LATENESS)
        CatchUpMusic();
    else
        m_clock.StartAt(Time::RealSinceStart());
    OnMusicStarts();
}

// ---- Playing

Wait PlayLoop::Reach(double playLength) const {
    return Until([this, playLength] { return PlayLength() >= playLength; });
}

void PlayLoop::OnFrame() {
    if (!m_isStartGame && m_clock.IsSet() && m_clock.Now() >= 0) StartGame();
    if (!m_isStartGame || m_EndGame) return;
    OnPlayFrame();
    if (!m_EndGame && IsSongOver()) EndGame();
}

void PlayLoop::OnPause(bool isPaused) {
    double now = Time::RealSinceStart();
    if (isPaused) {
        m_PauseTime = m_PauseTime.value_or(now);
        return;
    }
    std::optional<double> since = std::exchange(m_PauseTime, std::nullopt);
    if (since && m_isStartGame && !m_EndGame) OnResumed(now - *since);
}

void PlayLoop::CatchUpMusic() {
    SoundManager::Inst()->SetPlayTime(float(m_clock.Now()));
}

bool PlayLoop::IsSongOver() const {
    switch (m_rules.songEnd) {
        case SongEnd::WhenHeard:
            return PlayLength() >= SongLength() + SyncManager::SoundDelay();
        case SongEnd::AtItsLength:
            return PlayLength() >= SongLength();
        case SongEnd::WithTheMusic:
            return m_areMissionsOver && !SoundManager::Inst()->isPlaying();
        case SongEnd::WhenModeSaysSo:
            break;
    }
    return false;
}

Ref<SpotlightManager> PlayLoop::Spotlight() const {
    return m_rules.usesSpotlight ? SpotlightManager::Inst() : nullptr;
}

void PlayLoop::ReportMission(const MissionReport& report) {
    if (m_Net) m_Net->SendScore(report.mission, report.score, report.judge, report.feverCount, report.combo);
}

void PlayLoop::MissionsAreOver() {
    if (!std::exchange(m_areMissionsOver, true)) EndLastBeat();
}

void PlayLoop::UpdateTopSlot() {
    if (m_ScoreMgr) m_ScoreMgr->UpdateTopSlot();
}

// ---- The end

void PlayLoop::EndPlay(Music music, EndRequest request) {
    if (!std::exchange(m_EndGame, true)) {
        // From here on nothing is drawn alike for all players.
        Chance::SetSeed(PrivateSeed());
        if (music == Music::Stops) SoundManager::Inst()->StopBGM();
        OnPlayEnds();
    }
    if (request == EndRequest::Now) SendEndPacket();
}

void PlayLoop::SendEndPacket() {
    if (std::exchange(m_SendPacket, true)) return;
    SendEndRequest();
    ExpectQuitNotice();
}

void PlayLoop::ForcedEnd(bool sendEndPacket) {
    bool repeats = sendEndPacket && m_SendPacket;
    EndPlay(Music::Stops, sendEndPacket ? EndRequest::Now : EndRequest::Later);
    if (repeats) SendEndRequest();
}

void PlayLoop::SendEndRequest() {
    if (m_Net) m_Net->IngameStop();
}

Routine PlayLoop::ExpectQuitNotice() {
    double restOfSong = std::max(0.0, SongLength() - PlayLength());
    if (!co_await Within(restOfSong + WAIT_FOR_OTHERS, [this] { return m_isQuitting; }))
        GiveUp(TextEnum::Network_Slowness);
}

void PlayLoop::IngameQuit() {
    if (std::exchange(m_isQuitting, true) || m_hasGivenUp) return;
    EndPlay(Music::PlaysOn, EndRequest::Later);
    Quit();
}

Routine PlayLoop::Quit() {
    // A game may end before its scene is built.
    co_await Within(LONGEST_WAIT, [] { return !SceneManager::Inst() || !SceneManager::Inst()->Loading(); });
    co_await Ceremony();
    if (!EndsOnResultScreen()) co_return;
    Ref<GameResult> screen = co_await LoadScreen<GameResult>(UITYPE::GAMERESULT, ScreenLife::Lasting);
    if (screen) screen->SetMode(ResultMode());
    auto canFill = [this, screen] { return screen && screen->IsActive() && HasResult(); };
    if (!screen || !co_await Within(LONGEST_WAIT, canFill)) {
        UIManager::Inst()->Remove(UITYPE::GAMERESULT);
        co_await TellAndWait(TextEnum::Network_Slowness);
    } else {
        FillResult(*screen);
    }
    Leave();
}

Awaitable<bool> PlayLoop::ResultComes() {
    return Within(LONGEST_WAIT, [this] { return HasResult(); });
}

bool PlayLoop::HasResult() const {
    Ref<ResultKeeper> board = ResultKeeper::Find();
    return board && board->m_isRecvResult;
}

void PlayLoop::FillResult(GameResult& screen) {
    ResultKeeper::Find()->Fill(screen, Tally());
}

void PlayLoop::GotoNextScene() {
    if (CustomFunction::IsGotoLobbyGameMode(m_Mode)) return EnterLobby();
    SceneManager::Inst()->LoadScene(SCENE::WAITINGROOM, true, false);
}

void PlayLoop::EnterLobby() {
    auto& way = Object().Add<NetScenario_EnterRoom>();
    way.SuccessCallback.Add(this, &PlayLoop::GoToLobby);
    way.FailureCallback.Add(this, &PlayLoop::LobbyRefused);
    way.SetRoom(0, "", ENTER_TYPE::PLAYER, false, true, GAMEMODE::NONE);
}

void PlayLoop::LobbyRefused() {
    GiveUp(TextEnum::Popup_Room_Error_ExitRoom);
}

void PlayLoop::GoToLobby() {
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    StageLoader::Inst()->DestroyStage();
}

void PlayLoop::RemoveNetwork() {
    if (m_Net) Scene::Destroy(Ref<Component>(std::exchange(m_Net, nullptr)));
}

void PlayLoop::GiveUp(TextEnum why) {
    if (std::exchange(m_hasGivenUp, true)) return;
    EndPlay(Music::Stops, EndRequest::Later);
    TellAndLeave(why);
}

Routine PlayLoop::TellAndLeave(TextEnum why) {
    co_await NextFrame();  // a scene that has just begun closes all popups
    co_await TellAndWait(why);
    CustomFunction::GotoLobby();
}

void PlayLoop::ShowExitButton(bool isShown) {
    if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::INGAME_SHORTCUT))
        screen->GetInChildren<Ingame_Shortcut>(true)->SetActive_Exit(isShown);
}
