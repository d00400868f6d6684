/*
 * Adds the rules of the pool to the classic and the bubble loop. PoolLoop wraps either one: it
 * starts the intro's pictures and cameras, announces hit times, forwards melon reports to the
 * channel and ends the game through events. The two managers beneath it fit this to the course of
 * their own style. Several paths can close a hit time, and they meet in StopHitTime.
 */
#include "modes/pool_party/pool_party_loops.h"

#include "core/sound/music_records.h"
#include "events/event_hub.h"
#include "modes/outcome/song_screens.h"
#include "modes/pool_party/hud/pool_party_ui.h"
#include "modes/pool_party/pool_party_channel.h"
#include "modes/pool_party/stage/cinema_camera_pool_party.h"
#include "platform/scene/scene.h"

REFLECT(PoolParty_ClassicManager, ClassicHitTimeLoop)
REFLECT(PoolParty_BubbleManager, BubbleHitTimeLoop)

// ---- Both

template <class Loop>
void PoolLoop<Loop>::OnCreate() {
    Loop::OnCreate();
    EventHub::OnReqHitTimePoolParty.Add(this, &PoolLoop::OnReqHitTime);
    EventHub::OnStopGame.Add(this, &PoolLoop::StopGame);
    EventHub::OnEndGame.Add(this, &PoolLoop::OnEndGame);
}

template <class Loop>
void PoolLoop<Loop>::BeginIntro() {
    // Screen and cameras are looked up separately, so the intro runs with either one missing.
    if (Ref<PoolPartyUI> screen = PoolPartyUI::Find()) screen->OnIntro();
    if (auto cameras = Scene::FindFirst<CinemaCamera_PoolParty>()) cameras->StartIntroCamera();
}

template <class Loop>
void PoolLoop<Loop>::EndIntro() {
    if (auto cameras = Scene::FindFirst<CinemaCamera_PoolParty>()) cameras->EndIntroCamera();
}

// ---- Hit times

template <class Loop>
void PoolLoop<Loop>::OnHitTime(float seconds) {
    EventHub::HitTime(true, seconds);
}

template <class Loop>
void PoolLoop<Loop>::StopHitTime() {
    // Dance time, the bubble mode and the end of play may each come here; the check keeps a
    // closing event from being raised without a running hit time.
    if (!this->IsHitTime()) return;
    this->EndHitTime(0);
    EventHub::HitTime(false, 0);
}

template <class Loop>
void PoolLoop<Loop>::OnReqHitTime(uint8_t isSuccess) {
    // The base depends on the template parameter, hence this-> for its members and the word
    // template before Channel.
    if (this->m_Net) this->m_Net->template Channel<PoolPartyChannel>().ReqHitTime(isSuccess);
}

// ---- The end

template <class Loop>
void PoolLoop<Loop>::OnPlayEnds() {
    StopHitTime();
    ShowSongScreens(false);
    Loop::OnPlayEnds();
}

template <class Loop>
void PoolLoop<Loop>::StopGame() {
    this->EndPlay(PlayLoop::Music::Stops, GameLoop::EndRequest::Later);
}

template <class Loop>
void PoolLoop<Loop>::EndGame() {
    // The first end counts: once the game has ended, the end of the song can no longer announce a
    // win.
    if (this->m_EndGame) return;
    StopGame();
    EventHub::EndGame(false);
}

template <class Loop>
void PoolLoop<Loop>::OnEndGame(bool isGameOver) {
    // The pause leaves time for the banner, and a win gets more of it than a loss.
    this->SendEndPacketIn(isGameOver ? 3 : 5);
}

// ---- Classic

// Nothing lies between perfect and good.
std::span<const SpaceWindow> PoolParty_ClassicManager::WindowsOfLevel(int level) {
    using enum SPACE_JUDGE;
    using Windows = std::array<SpaceWindow, 3>;
    constexpr auto windows = [](float best) {
        return Windows{{{BEAT_100, best, best}, {BEAT_80, 0.1f, 0.1f}, {BEAT_70, 0.15f, 0.15f}}};
    };
    // Static, because the returned span only points at the array and has to stay valid after the
    // call.
    static constexpr Windows EASY = windows(0.1f), NORMAL = windows(0.075f), HARD = windows(0.05f);
    if (level >= 8 && level <= 10) return HARD;
    // Levels outside 6 to 10, also those above 10, get the easy windows.
    return level == 6 || level == 7 ? NORMAL : EASY;
}

void PoolParty_ClassicManager::OnCreate() {
    PoolLoop::OnCreate();
    // Without music the windows stay as the mode's rules have set them.
    if (m_NowPlayMusic) m_rules.spaceWindows = WindowsOfLevel(m_NowPlayMusic->m_Level);
}

Routine PoolParty_ClassicManager::LeadIn() {
    // The game may be over before the lead-in starts, and then neither intro nor song may begin.
    // This co_return is also what makes the method a coroutine.
    if (m_EndGame) co_return;
    m_NowLoading = false;
    BeginIntro();
    StartGameAfterStart(m_rules.leadIn);
}

int PoolParty_ClassicManager::HitTimeMissions() const {
    constexpr float FAST = 200;
    // A tempo of 199 gives 2 missions, and exactly 200 gives 3.
    return m_tempo.bpm < FAST ? 2 : 3;
}

void PoolParty_ClassicManager::EndDanceTime() {
    PoolLoop::EndDanceTime();
    StopHitTime();
}

// Whoever stands has won, also in the dark.
void PoolParty_ClassicManager::OnEndMissed() {
    Terminate(EndRequest::Later);
    // False stands for a win here: PoolPartyUI answers it with the winning banner.
    EventHub::EndGame(false);
}

void PoolParty_ClassicManager::OnPlayEnds() {
    PoolLoop::OnPlayEnds();
    HideKeynotePanel();
}

// ---- Bubble

void PoolParty_BubbleManager::StartBubbleMode() {
    if (m_EndGame) return;
    BeginIntro();
    PoolLoop::StartBubbleMode();
}

void PoolParty_BubbleManager::OnDanceTime(bool isDanceTime) {
    // The end of a dance time does not reach the base; closing the hit time takes its place.
    if (!isDanceTime) return StopHitTime();
    PoolLoop::OnDanceTime(isDanceTime);
}
