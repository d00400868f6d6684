#pragma once
#include "platform/scene/scene_object.h"

class BossCamera;
class BossDamage;
class BossLifeBar;
class DefeatMonster_BossManager;
class HitClock;
class Sprite;
class TapGauge;
class WarningLight;
class Widget;
enum class MISSION_JUDGE : int;

// The screen of a boss fight, in either style: the boss's entrance, its life and rages, who has held out, the hit
// times, and how the fight has ended. It also directs the boss and the camera.
class DefeatMonster_UIManager : public Component {
    COMPONENT(DefeatMonster_UIManager)
public:
    enum class ePhase { NONE, START_INTRO, END_INTRO, OUTRAGE, DAMAGED, BLOCKED, HITTIME, WIN, LOSE };
    static constexpr double SECONDS_OF_RESULT = 4;

    static Ref<DefeatMonster_UIManager> Find();
    void OnCreate() override;
    void OnDestroy() override;

    // ---- The loop calls these
    bool KnowsLives() const { return m_knowsLives; }
    void Initialize();
    void StartIntro(Callback<void()> decided);  // which hears that the fight has been won or lost
    void OffSynchronizeImage();                 // the music plays
    void SetFixedCamera();
    void StartHitTime(float time, Callback<void(float rate)> ended);
    void BreakOffHitTime();  // without a word
    bool Draw();             // the song is over; false when nothing can be shown any more

    // ---- And the dancers these
    bool PreMissionIsOutrage(uint32_t missionNumber) const { return missionNumber == m_outrageMissionNumber; }
    void Lose();

    ePhase Phase() const { return m_phaseType; }

private:
    enum Banner { WARNING, RAGE, DAMAGE, BLOCK, WON, LOST };

    void OnInitializeMonster(uint32_t life);
    void OnMonsterLife(uint32_t life);
    void OnMonsterJudge(MISSION_JUDGE judge, bool);
    void OnChangeGraveStone(int slot);
    void OnDamagedMonster(int slot, uint32_t damage);
    void OnBlockedUser(bool isBlocked);
    void OnDied();

    Routine Intro();
    Routine Land();
    Routine SetFixedCameraIn(float seconds);
    void Attack();
    bool TakesOutrage();
    void StartOutrage();
    void EndOutrage();
    Routine MoveOutrageAside();
    void TellHowItWent(bool isBlocked);
    Routine ShowHowItWent(bool isBlocked);
    void EndHitTime();
    bool SetResult(bool isWin, bool isDraw);
    Routine HideResult();

    bool IsDecided() const { return m_phaseType == ePhase::WIN || m_phaseType == ePhase::LOSE; }
    bool IsOpen() const { return m_endIntro && !IsDecided() && m_phaseType != ePhase::HITTIME; }
    void Enter(ePhase phase);
    void HideAll();
    void ShowBanner(Banner banner, glm::vec3 place = glm::vec3(0));
    void ShowLife(bool isShown);
    DefeatMonster_BossManager& Boss() const;

    Ref<WarningLight> m_warning;
    Ref<Sprite> m_gameState, m_doubleAttack;
    std::vector<std::string> m_gameStatePictures;  // by Banner
    Ref<Widget> m_lifeWidget, m_synchronize;
    Ref<BossLifeBar> m_lifeBar;
    Ref<BossDamage> m_damage;
    Ref<SceneObject> m_hitTime;
    Ref<HitClock> m_clock;
    Ref<TapGauge> m_gauge;

    Ref<DefeatMonster_BossManager> m_boss;
    Ref<BossCamera> m_camera;
    Ref<SceneObject> m_winCamera;
    Callback<void()> m_decided;
    Callback<void(float)> m_hitTimeEnded;

    ePhase m_phaseType = ePhase::NONE;
    Routine m_phase, m_fixingCamera, m_landing;
    bool m_knowsLives = false;
    bool m_endIntro = false;
    bool m_startedIngame = false;
    uint32_t m_maxMonsterLife = 0, m_currentMonsterLife = 0;
    float m_hp = 1;
    bool m_firstOutrage = false, m_secondOutrage = false;
    bool m_outrageCheck = false;  // one is to begin, or to begin anew after a hit time
    bool m_preMissionIsOutrage = false;
    uint32_t m_currentMissionNumber = 0, m_outrageMissionNumber = 0;
    bool m_isDied = false;
    std::vector<int> m_deadUser;
};
