#pragma once
#include "platform/scene/component.h"
#include "play/loop/loop_rules.h"

class GameResult;
class NetScenario_Ingame;
enum class GAMEMODE : int;
enum class TextEnum : int;

// One game from its loading to its result, with or without a song: the agreed start, the request to end, the server's
// notice, the result and the way out. README.md shows the order of the steps.
class GameLoop : public Component {
    COMPONENT(GameLoop)
public:
    // An override of these begins with this class's.
    void OnCreate() override;
    virtual void SetNetScenario(Ref<NetScenario_Ingame> net);
    const LoopRules& Rules() const { return m_rules; }
    bool m_NowLoading = true;  // the scene waits for it, and shows itself then

    // ---- The start
    // BeforePing, the ping, OnStartTimeKnown, and the wait for that time. Who awaits it goes on unless the game was
    // given up. A game that has ended by then only waits for its result.
    Routine AgreeOnStart();
    bool AwaitsOthers() const { return m_awaitsOthers; }  // all is loaded, and the delay measured
    virtual double SecondsUntilShown() const;             // about; for the loading screen's bar

    // ---- The end
    enum class EndRequest { Now, Later };
    // The one way to stop. Of a loop that has ended it only sends the request, if that is still owed.
    void EndPlay(EndRequest request);
    virtual void EndEarly() { EndPlay(EndRequest::Now); }  // a team has lost, or nobody is left of it
    void SendEndPacket();                                  // once
    Routine SendEndPacketIn(double seconds);               // so that the players see what has become of them
    bool HasEnded() const { return m_EndGame; }
    void IngameQuit();  // the server's notice: Quit runs, once
    void GotoNextScene();
    // The player hears no more of the game, and is led back to the lobby. With a reason they are told first: something
    // without which there is no game has failed.
    void GiveUp(std::optional<TextEnum> why = {});

protected:
    // ---- Loading
    virtual Routine BeforePing() { co_return; }
    virtual Routine OnStartTimeKnown() { co_return; }  // it may still lie ahead
    // Seconds since the agreed start, by the clock that all players share. Negative before it, and from now on without
    // one.
    double SinceStart() const;
    bool HasAgreed() const { return m_agreedStart.has_value(); }

    // ---- Ending
    virtual void OnPlayEnds() {}  // once; m_EndGame is set
    virtual void SendEndRequest();
    virtual double LongestRest() const { return 0; }  // seconds for which others may still play
    // Ceremony, the result screen, the wait for the server's result, FillResult, Leave.
    Routine Quit();
    Awaitable<bool> ResultComes();  // for a ceremony that shows it
    virtual Routine Ceremony() { co_return; }
    virtual bool EndsOnResultScreen() const { return true; }  // or the ceremony leads on by itself
    virtual bool HasResult() const;
    virtual void FillResult(GameResult& screen) = 0;
    virtual void Leave() { GotoNextScene(); }
    void RemoveNetwork();
    bool HasGivenUp() const { return m_hasGivenUp; }
    bool HasSentEndRequest() const { return m_SendPacket; }
    static void ShowExitButton(bool isShown);
    // For what has no limit. Whoever awaits it goes on only if the player stays.
    Routine WaitOrLeave(std::function<bool()> condition);

    GAMEMODE m_Mode{};
    LoopRules m_rules;  // the mode's; a loop may change what it learns late
    Ref<NetScenario_Ingame> m_Net;
    std::string m_latency;  // the agreed start, as the server writes dates
    bool m_EndGame = false;

private:
    void NotifyLatency(const std::string& latency) { m_latency = latency; }
    bool HasStartTime();
    Routine ExpectQuitNotice();
    Routine LeadOut(std::optional<TextEnum> why);
    void EnterLobby();
    void GoToLobby();

    std::optional<double> m_agreedStart;  // as real time
    bool m_awaitsOthers = false;
    bool m_isResultMissing = false;  // a ceremony has waited for it in vain
    bool m_SendPacket = false;
    bool m_isQuitting = false;
    bool m_hasGivenUp = false;
};

// A seed that differs from player to player and from game to game.
int PrivateSeed();
