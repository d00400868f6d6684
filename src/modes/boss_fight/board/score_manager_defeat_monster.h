#pragma once
#include "play/stage/board/score_classic.h"
#include "play/stage/board/score_manager_classic.h"

// The board of a boss fight ranks by the damage that the players have done. The dead stand below all who live.
class ScoreManager_DefeatMonster : public ScoreManager_Classic {
    COMPONENT(ScoreManager_DefeatMonster)
protected:
    void UpdateScore() override;
    void TopCheck() override;
};

// One player's damage and lives. Each mission's result becomes what everybody else hears of it: damage, whether the
// player has held out, and at last a grave stone.
class Score_DefeatMonster : public Score_Classic {
    COMPONENT(Score_DefeatMonster)
public:
    void OnCreate() override;
    void OnStart() override;

    void SetObserver() override;
    void SetRank(int rank) override;

    static uint32_t GetDeal(MISSION_JUDGE judge);  // the damage of a mission

protected:
    void SetPlayer() override;
    void ChangeScore(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int lives,
                     uint32_t combo) override;
    void SendScore_Observer(uint32_t mission, uint32_t score, MISSION_JUDGE judge, int feverCount,
                            uint32_t comboCount) override;
    Routine FeverGaugeFill(float target) override;  // with the part of the lives that is left

private:
    void InitializeLife(uint32_t life);
    void OnDamagedMonster(int slot, uint32_t damage);
    void OnDead();

    int m_maxLife = 0, m_currentLife = 0;
};
