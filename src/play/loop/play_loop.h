#pragma once
#include "play/loop/game_loop.h"
#include "play/loop/play_clock.h"
#include "play/loop/play_records.h"

class CameraCtrl_Base;
class ScoreManager_Classic;
class SpotlightManager;
struct MusicInfo;

// One song from its loading to its result: all that the two styles share. README.md shows the order of the steps.
// Camera, spotlight and board may be absent.
class PlayLoop : public GameLoop {
    COMPONENT(PlayLoop)
public:
    // An override of these begins with this class's.
    void OnDestroy() override;
    void OnFrame() final;
    void OnPause(bool isPaused) override;

    virtual void SetCameraCtrl(Ref<CameraCtrl_Base> ctrl) { m_CameraCtrl = ctrl; }

    // ---- The start
    // Of the song that SoundManager::SetBGM was given: whether it can be played.
    static Awaitable<bool> SongArrives(std::shared_ptr<MusicInfo> song);
    // The clock will be 0 then, and StartGame follows by itself. A second call changes nothing.
    void StartGameIn(double seconds);
    // The same from the agreed start on, however late it is called. Without one it is now.
    void StartGameAfterStart(double seconds) { StartGameIn(seconds - SinceStart()); }
    // The music and the clock, then OnMusicStarts. Only once, and never after the end.
    void StartGame();
    bool HasStarted() const { return m_isStartGame; }
    virtual double PlayLength() const { return m_clock.Now(); }
    Wait Reach(double playLength) const;

    // ---- The end
    enum class Music { PlaysOn, Stops };
    using GameLoop::EndPlay;
    void EndPlay(Music music, EndRequest request);
    virtual void EndGame() { EndPlay(Music::PlaysOn, EndRequest::Now); }  // the song is over
    void EndEarly() override { EndGame(); }
    virtual void ForcedEnd(bool sendEndPacket);  // the only one that repeats the request

    virtual void UpdateTopSlot();  // a player has left

protected:
    // ---- Playing
    virtual void BeforeMusic() {}
    virtual void OnMusicStarts() = 0;  // after a pause in the lead-in, the clock is past 0 already
    virtual void OnPlayFrame() {}      // every frame from the start to the end
    // Back from a pause that ended while the song runs. The clock has run on, the music has not: see CatchUpMusic.
    virtual void OnResumed(double pauseLength) = 0;
    void CatchUpMusic();
    virtual double SongLength() const = 0;  // without the sound delay
    bool IsSongOver() const;
    Ref<SpotlightManager> Spotlight() const;  // none where the rules leave it alone

    // ---- Missions, by the style's own numbers
    virtual MissionRole RoleIn(uint32_t mission) { return MissionRole::Plays; }  // asked once, at its count-down
    virtual void EndIntro() {}
    virtual void OnMissionBegins(uint32_t mission, MissionRole role) {}
    virtual void OnMissionChanged(uint32_t mission) {}  // it is the next to come
    virtual void ReportMission(const MissionReport& report);
    virtual void OnMissionWatched(uint32_t mission) {}  // when it would have been judged
    virtual bool AllowsDanceTime() { return true; }
    void MissionsAreOver();  // the style says so; EndLastBeat follows, once
    virtual void EndLastBeat() {}

    // ---- Ending
    double LongestRest() const override;
    virtual PlayTally Tally() const = 0;
    void FillResult(GameResult& screen) override;

    PlayClock m_clock;
    Ref<CameraCtrl_Base> m_CameraCtrl;
    Ref<ScoreManager_Classic> m_ScoreMgr;
    bool m_isStartGame = false;
    bool m_areMissionsOver = false;

private:
    std::optional<double> m_PauseTime;
};
