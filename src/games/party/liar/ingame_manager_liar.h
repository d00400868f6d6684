#pragma once
#include "games/party/liar/net_component_liar.h"
#include "play/loop/game_loop.h"

class CharManager_Liar;
class IngameUIManager_Liar;
class StageManager_Liar;

// The liars' game from its loading to its result. It hears the server, checks that its word comes in a sound order, and
// has the screen show it.
class IngameManager_Liar : public GameLoop {
    COMPONENT(IngameManager_Liar)
public:
    static constexpr double LONGEST_CHOICE = 15;  // of the vote's time, from the start

    void OnCreate() override;
    void OnDestroy() override;

    NetComponent_Liar& Liar() const;
    void ReqBetting(LiarBet bettingType);
    void StopGame();  // the last round has been shown

protected:
    Routine OnStartTimeKnown() override;
    void OnPlayEnds() override;
    void FillResult(GameResult& screen) override;

private:
    Routine Load();
    void Listen();
    void NoteTime(DateTime time);
    Routine WatchSilence();
    void PlayMusic();
    void OnIntro();
    Routine WaitForVoteTime();
    void StartIntro(Callback<void()> next);
    Routine WaitForStart();  // a spectator, who asks for nothing
    void StartRound();
    void BreakLink();
    void OnReqVote(uint32_t uid) { Liar().ReqVote(uid); }

    // ---- The server's word
    void VoteTime(DateTime time, uint32_t milliseconds);
    void RoundInitialize(DateTime time, const LiarRound& round);
    void RoundStart(DateTime time);
    void Betting(DateTime time, LiarBet bettingType, bool isAllin, uint32_t bettingMoney);
    void Explain(DateTime time, bool isDone, const std::string& talk, int order);
    void Vote(DateTime time, uint32_t voter, uint32_t suspect);
    void RoundResult(DateTime time, const LiarRoundResult& result);
    void RoomState(DateTime time, const LiarRoomState& state);

    Ref<IngameUIManager_Liar> m_uiMgr;
    Ref<CharManager_Liar> m_charMgr;
    Ref<StageManager_Liar> m_stageMgr;
    LiarRound m_round;
    DateTime m_currentTime;  // the earliest one until the server has named any
    bool m_receiveFirstRoundStart = false, m_receiveRoundInitialize = false, m_receiveBetting = false;
    bool m_hasNews = false;  // since somebody last looked
    bool m_hasPausedMusic = false;
    Routine m_startWait;
};
