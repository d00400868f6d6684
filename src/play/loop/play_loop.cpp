/*
 * Runs one song on a clock of real time. StartGameIn sets the moment at which the clock is 0, and
 * OnFrame calls StartGame when it is reached. From then on OnFrame drives OnPlayFrame until the
 * rules say that the song is over, and then calls EndGame. A pause stops neither the clock nor the
 * count of missed time, so OnResumed is where a style brings the music back in line.
 */
#include "play/loop/play_loop.h"

#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "platform/scene/time.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/result_keeper.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(PlayLoop, GameLoop, METHODS(StartGame, EndGame))

// A start that only the frames have delayed. The clock gives way to the music then, so that the notes are on the beat.
static constexpr double FRAME_LATENESS = 0.1;

void PlayLoop::OnDestroy() {
    if (Ref<SoundManager> sound = SoundManager::Inst()) sound->SetPlayTime(0);
}

// ---- The start

Awaitable<bool> PlayLoop::SongArrives(std::shared_ptr<MusicInfo> song) {
    // After a failure, the music of the last scene is still there.
    auto isLoaded = [song] {
        const auto& present = SoundManager::Inst()->NowMusic();
        return present && song->ABInfo() && present->Title() == song->Title();
    };
    // A failed load ends the wait as well: nothing is loading any more and the wanted title isn't
    // there. The outcome, isLoaded, is then false.
    auto isOver = [isLoaded] {
        Ref<SoundManager> sound = SoundManager::Inst();
        return !sound->isLoading() && (!isLoaded() || sound->IsReadyToPlay());
    };
    return {isOver, isLoaded};
}

void PlayLoop::StartGameIn(double seconds) {
    // With 2 seconds the clock now reads -2. A negative value puts the start in the past, and the
    // next frame starts the game late.
    if (!m_clock.IsSet()) m_clock.StartAt(Time::RealSinceStart() + seconds);
}

void PlayLoop::StartGame() {
    if (m_isStartGame || m_EndGame) return;
    m_isStartGame = true;
    BeforeMusic();
    // Taken after BeforeMusic, so the time spent there counts. At 0.05 seconds the lateness is 0
    // and the clock is set anew; at 3 seconds the music is told 3 and the clock stays as it is.
    double lateness = m_clock.Now() > FRAME_LATENESS ? m_clock.Now() : 0;
    SoundManager::Inst()->PlayMusic_Ingame(lateness);
    if (lateness == 0) m_clock.StartAt(Time::RealSinceStart());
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
    // OnPlayFrame may have ended the game itself, so m_EndGame is tested again.
    if (!m_EndGame && IsSongOver()) EndGame();
}

void PlayLoop::OnPause(bool isPaused) {
    double now = Time::RealSinceStart();
    if (isPaused) {
        // A repeated pause notice keeps the first moment, and the length counts from there.
        m_PauseTime = m_PauseTime.value_or(now);
        return;
    }
    std::optional<double> since = std::exchange(m_PauseTime, std::nullopt);
    // A pause within the lead-in needs no catching up, as StartGame measures the lateness itself.
    if (since && m_isStartGame && !m_EndGame) OnResumed(now - *since);
}

void PlayLoop::CatchUpMusic() {
    SoundManager::Inst()->SetPlayTime(float(m_clock.Now()));
}

bool PlayLoop::IsSongOver() const {
    switch (m_rules.songEnd) {
        case SongEnd::WhenHeard:
            // A song of 120 seconds with a sound delay of 0.2 ends at 120.2.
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
    // Comes before the other EndPlay sets m_EndGame, so only the call that ends the play can stop
    // the music.
    if (!m_EndGame && music == Music::Stops) SoundManager::Inst()->StopBGM();
    EndPlay(request);
}

// Somebody's song may begin later, or play on after a pause.
double PlayLoop::LongestRest() const {
    return std::max(0.0, SongLength() - PlayLength());
}

void PlayLoop::ForcedEnd(bool sendEndPacket) {
    // Read before EndPlay, which may send the first request. Read afterwards, it would have that
    // one sent twice.
    bool repeats = sendEndPacket && HasSentEndRequest();
    EndPlay(Music::Stops, sendEndPacket ? EndRequest::Now : EndRequest::Later);
    if (repeats) SendEndRequest();
}

void PlayLoop::FillResult(GameResult& screen) {
    // Needs a ResultKeeper. Quit comes here only after HasResult, which in GameLoop requires one.
    ResultKeeper::Find()->Fill(screen, Tally());
}
