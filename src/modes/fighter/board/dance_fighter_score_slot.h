#pragma once
#include "modes/team/board/ts_score_slot.h"

// A player's row in a duel: whether they dance or when it is their turn, and a ball for each round won in a row.
class DanceFighter_Score_Slot : public TS_Score_Slot {
    COMPONENT(DanceFighter_Score_Slot)
public:
    void OnStart() override;
    void SetOrder(size_t balls);  // the teams are known
    void SetRank(int) override {}

protected:
    void RoundComplete() override;

private:
    bool IsNowPlayer() const;
    void ShowTurn();
    void SetWinCount(bool on, int count);
    Routine Co_WinCountAction();

    Ref<Sprite> m_uiNowPlayer;
    std::vector<Ref<Sprite>> m_spriteBall;  // as many as the other team has players
    bool m_isNowPlayer = false;             // has danced the round that is being judged
    Routine co_WinCountAction;
};
