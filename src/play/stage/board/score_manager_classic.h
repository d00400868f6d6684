#pragma once
#include "data/tables/ordered_map.h"
#include "play/loop/loop_rules.h"
#include "play/result/result_keeper.h"

class Score_Classic;
enum class MISSION_JUDGE : int;
struct UserInfo;

// The scoreboard of both styles. It ranks the players as their reports come, and tells the stage who leads. Its first
// six children are their rows, the seventh is a spectator's own.
class ScoreManager_Classic : public ResultKeeper {
    COMPONENT(ScoreManager_Classic)
public:
    void OnStart() override;

    uint32_t GetScore(int slot) const;  // 0 without a row
    virtual void UpdateTopSlot();
    virtual void StartRecvScore();  // the player has reported: the leader is settled within two seconds
    void ChangeScore();             // a row's score has changed
    void SetVisible(bool isVisible);
    // In a ranking match: who shows by how much the player leads.
    void SetSoloRank(Callback<void(int)> showDifference) { m_soloRank = std::move(showDifference); }
    void SetScoreInMole(uint32_t score, int slot);
    void SetObserverScoreInMole(uint32_t score);

protected:
    std::shared_ptr<UserInfo> UserOf(int slot) const override;
    // Who dances, and who has left before the board was there.
    virtual std::vector<std::shared_ptr<UserInfo>> Players() const;
    virtual std::vector<int> TakeEarlyLeavers();

    virtual void Disconnect(int slotNum);
    virtual uint32_t RankedBy(const Score_Classic& row) const;  // the row's rules say by what
    virtual void UpdateScore();
    virtual Routine WaitForRecvScore();
    virtual void TopCheck();
    virtual void UpdatePos();
    virtual void OnRecvScore(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount,
                             uint32_t combo);
    virtual void RecvCheck();
    void ShowLeader(int slot, bool comesToFront);  // in a dance time of the Bubble style

    std::vector<Ref<Score_Classic>> m_ScoreScript;   // all six
    std::vector<Ref<Score_Classic>> m_ScoreSorting;  // those in play, the leader first
    OrderedMap<int, Ref<Score_Classic>> m_SlotScore;
    Ref<Score_Classic> m_Observer_Score;
    int m_TopSlot = 0;
    LoopRules m_rules;
    bool m_isSingleMode = false;

private:
    void BindRows();
    void NoteReport(int slot);
    void BeginRound();
    Routine ScoreUp();
    void SettleLeader();
    void SetOwnSlotNumber(int slot) { m_ownSlotNumber = slot; }
    void SetEnemySlotNumber(int slot) { m_enemySlotNumber = slot; }

    Callback<void(int)> m_soloRank;
    int m_scoreDiff = 0;
    int m_ownSlotNumber = 0, m_enemySlotNumber = 0;
    Routine m_waitForScores;
};
