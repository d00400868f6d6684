#pragma once
#include <set>

#include "modes/explorer/match/explorer_main_manager.h"

class ExplorerRuzizoz_UIManager;

// The fight with Ruzizoz. Teams have no lives: a failure makes them more electric, and whoever is too electric is
// struck down. A team on a mission must reach exactly the grade that it is given.
class Explorer_Ruzizoz_MainManager : public Explorer_MainManager {
    COMPONENT(Explorer_Ruzizoz_MainManager)
protected:
    void Subscribe() override;
    void Unsubscribe() override;
    void TakeTurn(const ExplorerTurn& turn) override;
    void ShowScore(const ExplorerScore& score) override;
    void Warn() override;
    void ShowMarks() override;
    void StartHitTime() override;
    void AbandonHitTime() override;

private:
    void OnScoreExplorerRuzizoz(uint8_t slot, uint32_t mission, uint32_t score, uint8_t judge, uint32_t combo,
                                uint32_t value, uint8_t turn, uint8_t debuff);
    void OnHitTimeExplorerRuzizoz(uint32_t bossLife, uint8_t slot, uint8_t rate, uint8_t gage);
    void OnTurnInfoExplorerRuzizoz(uint32_t mission, uint8_t nextTurn, uint8_t outrage, uint32_t bossLife,
                                   uint32_t damageA, uint8_t gageA, uint8_t missionA, uint8_t judgeA, uint32_t damageB,
                                   uint8_t gageB, uint8_t missionB, uint8_t judgeB, uint32_t damageC, uint8_t gageC,
                                   uint8_t missionC, uint8_t judgeC);
    void OnHitTimeTurnInfoExplorerRuzizoz(uint32_t mission, uint8_t nextTurn, uint8_t outrage, uint32_t bossLife,
                                          uint32_t damageA, uint8_t gageA, uint8_t missionA, uint8_t judgeA,
                                          uint32_t damageB, uint8_t gageB, uint8_t missionB, uint8_t judgeB,
                                          uint32_t damageC, uint8_t gageC, uint8_t missionC, uint8_t judgeC);

    void ShowTeamMission(const ExplorerData& explorer, const ExplorerScore& score);
    void ShowOwnScore(const ExplorerScore& score);
    ExplorerRuzizoz_UIManager& Screen() const;
    bool IsDead(size_t team) const;
    void Strike(size_t team, bool isLast);

    std::array<std::optional<uint8_t>, 3> m_targets;  // of the teams that are on a mission
    std::set<uint8_t> SucSlot;                        // who has filled the gauge of the running hit time
};
