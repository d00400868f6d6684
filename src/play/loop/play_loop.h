#pragma once
#include "core/rules/game_mode.h"
#include "platform/scene/component.h"
#include "play/loop/loop_rules.h"
#include "play/loop/play_clock.h"
#include "play/loop/play_records.h"

class CameraCtrl_Base;
class GameResult;
class NetScenario_Ingame;
class ScoreManager_Classic;
class SpotlightManager;
enum class TextEnum : int;
struct MusicInfo;

// One song from its loading to its result: all that the two styles share. README.md shows the order of the steps.
// Camera, spotlight and board may be absent.
class PlayLoop : public Component {
    COMPONENT(PlayLoop)
public:
    // An override of these begins with this class's.
    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() final;
    void OnPause(bool isPaused) override;

    virtual void SetNetScenario(Ref<NetScenario_Ingame> net);
    virtual void SetCameraCtrl(Ref<CameraCtrl_Base> ctrl) { m_CameraCtrl = ctrl; }
    const LoopRules& Rules() const { return m_rules; }

    // ---- The start
    // Of the song that SoundManager::SetBGM was given: whether it can be played.
    static Awaitable<bool> SongArrives(std::shared_ptr<MusicInfo> song);
    // BeforePing, the ping, OnStartTimeKnown, and the wait for that time. Who awaits it goes on unless the game was given
    // up. A game that has ended by then only waits for its result.
    Routine AgreeOnStart();
    // The clock will be 0 then, and StartGame follows by itself. A second call changes nothing.
    void StartGameIn(double seconds);
    // The music and the clock, then OnMusicStarts. Only once, and never after the end.
    void StartGame();
    bool HasStarted() const { return m_isStartGame; }
    virtual double PlayLength() const { return m_clock.Now(); }
    Wait Reach(double playLength) const;

    // ---- The end
    enum class Music { PlaysOn, Stops };
    enum class EndRequest { Now, Later };
    // The one way to stop. Of a loop that has ended it only sends the request, if that is still owed.
    void EndPlay(Music music, EndRequest request);
    virtual void EndGame() { EndPlay(Music::PlaysOn, EndRequest::Now); }  // the song is over
    virtual void EndEarly() { EndGame(); }                                // a team has lost, or nobody is left of it
    void SendEndPacket();                                                 // once
    virtual void ForcedEnd(bool sendEndPacket);                           // the only one that repeats the request
    bool HasEnded() const { return m_EndGame; }
    void IngameQuit();  // the server's notice: Quit runs, once
    void GotoNextScene();
    // Something without which there is no game has failed: the player is told, and led back to the lobby.
    void GiveUp(TextEnum why);

    virtual void UpdateTopSlot();  // a player has left

protected:
    // ---- Loading
    virtual Routine BeforePing() { co_return; }
    virtual Routine OnStartTimeKnown() { co_return; }  // m_latency holds it; it may still lie ahead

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
    virtual void OnPlayEnds() = 0;  // once; m_EndGame is set
    virtual void SendEndRequest();
    // Ceremony, the result screen, the wait for the server's result, FillResult, Leave.
    Routine Quit();
    Awaitable<bool> ResultComes();  // for a ceremony that shows it
    virtual Routine Ceremony() { co_return; }
    virtual bool EndsOnResultScreen() const { return true; }  // or the ceremony leads on by itself
    virtual GAMEMODE ResultMode() const { return m_Mode; }
    virtual bool HasResult() const;
    virtual PlayTally Tally() const = 0;
    virtual void FillResult(GameResult& screen);
    virtual void Leave() { GotoNextScene(); }
    void RemoveNetwork();
    bool HasGivenUp() const { return m_hasGivenUp; }
    static void ShowExitButton(bool isShown);

    GAMEMODE m_Mode{};
    LoopRules m_rules;  // the mode's; a loop may change what it learns late
    PlayClock m_clock;
    Ref<NetScenario_Ingame> m_Net;
    Ref<CameraCtrl_Base> m_CameraCtrl;
    Ref<ScoreManager_Classic> m_ScoreMgr;
    std::string m_latency;  // the agreed start, as the server writes dates
    bool m_isStartGame = false;
    bool m_EndGame = false;
    bool m_areMissionsOver = false;

private:
    void NotifyLatency(const std::string& latency) { m_latency = latency; }
    bool HasStartTime();
    Routine ExpectQuitNotice();
    Routine TellAndLeave(TextEnum why);
    void EnterLobby();
    void GoToLobby();
    void LobbyRefused();

    std::optional<double> m_PauseTime;
    bool m_SendPacket = false;
    bool m_isQuitting = false;
    bool m_hasGivenUp = false;
};

// A seed that differs from player to player and from game to game.
int PrivateSeed();
