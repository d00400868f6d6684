#pragma once
#include "modes/explorer/explorer_types.h"
#include "platform/scene/scene_object.h"

class Explorer_BossManager;
class Explorer_CameraManager;
class Explorer_UIManager;
class ExplorerStage;
class NetScenario_Ingame;
class PlayLoop;

// The course of a fight: who plays when, and what the server says of it. It directs the screen on which it stands, the
// boss, the camera and the stage.
class Explorer_MainManager : public Component {
    COMPONENT(Explorer_MainManager)
public:
    enum class Outcome { None, Won, Lost };
    static constexpr int EXTREME_LEVEL = 28;

    static Ref<Explorer_MainManager> Find();
    static int Level();  // of the room
    void OnCreate() override;
    void OnDestroy() override;

    // ---- The loop calls these. Missions count from 1; odd ones are the dealers'.
    // Who awaits it goes on once the server has named teams and classes, or the game is over by then.
    Routine AskForExplorers(Ref<PlayLoop> loop, Ref<NetScenario_Ingame> net);
    void Intro();
    void Appear();  // the music begins
    bool PlaysIn(uint32_t mission) const;
    void BeginTurn(uint32_t mission);
    void EndTurn(uint32_t mission);  // it has been reported
    // At once, or when the running turn is over. `ended` hears how full the gauge was.
    void OnHitTime(float seconds, Callback<void(float rate)> ended);
    void GameOver() { SetEndGameState(Outcome::Lost); }
    bool IsShowingOutcome() const { return m_outcomeShown.IsRunning(); }

protected:
    virtual void Subscribe();
    virtual void Unsubscribe();
    void OnInitializeExplorer(uint32_t bossLife, const std::vector<std::shared_ptr<ExplorerData>>& explorers);

    // ---- Turns
    virtual void ShowScore(const ExplorerScore& score);
    virtual void TakeTurn(const ExplorerTurn& turn);
    virtual void Warn();       // the own team, as its marked turn begins
    virtual void ShowMarks();  // of all teams, in the running turn
    bool DecidesGame(const ExplorerTurn& turn, bool (*isOut)(const ExplorerTurn::Team& team));
    void TakeOutrage(uint8_t phase);
    void BreakNews(bool isLate);  // a rage, and the marks
    void ShowBossLife(uint32_t life, bool isShaking);
    void FeelHit(bool isDead);

    // ---- Hit times
    bool HasHitTimeWaiting() const { return m_nextKeynoteTime > 0; }
    virtual void StartHitTime();    // the one that waits, if any
    virtual void AbandonHitTime();  // the fight is over
    void SendHitTimeRate(float rate);

    void SetEndGameState(Outcome outcome);
    bool IsFighting() const { return m_monsterLifeMax > 0 && m_outcome == Outcome::None; }

    const ExplorerData* Explorer(uint8_t slot) const;
    bool IsDealer() const;  // also a spectator
    bool IsOwnTeam(size_t team) const { return m_own && m_own->Team() == team; }

    Ref<Explorer_UIManager> m_ui;
    Ref<Explorer_CameraManager> m_camera;
    Ref<Explorer_BossManager> m_boss;
    Ref<ExplorerStage> m_stage;
    Ref<PlayLoop> m_loop;

    ExplorersBySlot m_explorerData;
    std::shared_ptr<ExplorerData> m_own;  // none for a spectator
    uint32_t m_monsterLife = 0, m_monsterLifeMax = 0;
    uint8_t m_outrageState = 1;
    bool m_onOutrage = false;       // it has changed, and nobody has seen it yet
    bool m_isWarned = false;        // the own team is marked, and hears it at the next turn
    bool m_playingKeynote = false;  // a turn is played
    uint32_t m_currentMission = 0;

private:
    void OnScoreExplorer(uint8_t slot, uint32_t mission, uint32_t score, uint8_t judge, uint32_t combo, uint32_t value,
                         uint8_t turn);
    void OnHitTimeExplorer(uint32_t bossLife, uint8_t slot, uint8_t rate, uint8_t teamLife);
    void OnTurnInfoExplorer(uint32_t mission, uint8_t nextTurn, uint8_t outrage, uint32_t bossLife, uint32_t damageA,
                            uint8_t lifeA, uint8_t trapA, uint32_t damageB, uint8_t lifeB, uint8_t trapB,
                            uint32_t damageC, uint8_t lifeC, uint8_t trapC);
    bool IsGuarded(const ExplorerScore& score) const;
    Routine Finish();

    float m_nextKeynoteTime = 0;  // the length of the hit time that waits
    Callback<void(float)> m_hitTimeEnded;
    Outcome m_outcome = Outcome::None;
    Routine m_outcomeShown;
};
