#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"
#include "play/judge_types.h"

class ModeChannel;
class NetComponent_IngameEnd;
class NetComponent_IngameScore;
class NetComponent_Latency;
class NetComponent_Ping;
class NetComponent_ReqDanceSeed;
enum class GAMEMODE : int;

// All that one game says to the server and hears of it. The launch adds it to the object that crosses into the game's
// scene, so it hears what comes while that scene is still being built.
class NetScenario_Ingame : public Component {
    COMPONENT(NetScenario_Ingame)
public:
    void OnCreate() override;
    void OnDestroy() override;

    // ---- The start
    // Measures the delay and reports it; when all have, the server names the start. Unless `Immediately`, the report
    // waits until the others have had ten seconds to load. A spectator reports nothing, unless the game says otherwise.
    void Ping(bool Immediately, bool alsoSpectators = false);
    static float SecondsOfGraceLeft();  // of those
    void Latendcy_Send();
    const std::string& StartTime() const { return m_startTime; }  // as the server writes dates; empty until known
    void Reset();  // for the next game, where the same object plays on

    // ---- Seeds that players share. The server sends each to all, the sender too.
    void Master(bool isMaster) { m_isMaster = isMaster; }
    void SendSeed();        // only a master's
    void ShareSeed();       // anybody's, for games that take everybody's
    bool RecvSeed() const;  // one has come
    void AwaitSeed();       // the next one, as in a new round
    // The game has a generator of its own. By default the seeds go to the shared one.
    void TakeSeeds(Callback<void(int seed)> take);
    bool m_isMaster = false;

    // ---- The song
    void SendScore(uint32_t mission, uint32_t score, MISSION_JUDGE judge, int feverCount, uint32_t combo);
    void SendScore(uint32_t mission, uint32_t score, MISSION_JUDGE judge, uint32_t combo) {
        SendScore(mission, score, judge, 0, combo);
    }
    void SendReadyToPlay();  // only in a ranking match
    void SendCrazy();        // only a player's
    void SendCrazy(uint8_t type);
    void SendCrazy(uint32_t value, uint8_t type);  // only a player's
    void ReqModeInitialize();

    // The mode's own messages. Asking for another class than its row names is an error.
    template <class Own = ModeChannel>
    Own& Channel() const {
        return dynamic_cast<Own&>(AnyChannel());
    }

    // ---- The end
    void IngameStop();
    bool HasQuit() const { return m_hasQuit; }  // the server has ended the game

private:
    ModeChannel& AnyChannel() const;
    Routine CheckPing(bool Immediately);
    void NoteStartTime(const std::string& time) { m_startTime = time; }
    void NoteQuit() { m_hasQuit = true; }

    Request<NetComponent_Ping> m_Ping;
    Request<NetComponent_Latency> m_Latency;
    Request<NetComponent_ReqDanceSeed> m_DanceSeed;
    Request<NetComponent_IngameScore> m_Score;
    Request<NetComponent_IngameEnd> m_End;
    bool m_SingleMode = false;  // against a recorded opponent
    std::string m_startTime;
    bool m_hasQuit = false;
};
