#pragma once
#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/story/enumy_controller.h"
#include "games/ruradivove/story/story_rules.h"

class BackgroundUIController;
class BreakTimeController;
class BulletController;
class HealthBarUI;
class IngameResultUI;
class Label;
class LauncherController;
class NetScenario_RuraDivove;
class PictureWidget;
class ReadyController;
class MoveLabel;
class Sprite;
class StoryUserController;
class UiArea;

// The story: one runner meets the notes of a song as monsters, bullets and walls, until the song ends or the runner's
// health does. This part is the scene's life; story_play.cpp holds what happens between runner and enemies.
class StoryIngameSceneController : public IngameSceneController {
    COMPONENT(StoryIngameSceneController)
public:
    void OnCreate() override;
    void OnStart() override;
    Routine WaitingForSceneLoading() override;
    void Initialize(bool initUI) override;
    Routine StartIngame() override;
    Routine IntroMovement() override;
    void GameOver() override;
    void ShowResult(bool isSuccess) override;
    void Retry() override;
    Routine OnCameraEffect() override;
    Routine IWaitForNetwork() override;
    void GotoNextScene() override;
    void GoBack() override;
    void OnFrame() override;
    void OnPause(bool isPaused) override;
    Ref<SceneObject> AimTarget() override;
    void PauseGame();
    void ResumeGame();

    // ---- Between runner and enemies
    void OnRightButton(bool onPress);  // attack
    void OnLeftButton(bool onPress);   // defence
    bool IsDashing() const { return m_action == ActionType::Dash; }
    void IncreaseEnumyIndex();                  // the enemy in front has left play
    void SetScore(JudgeType judge, int score);  // a beat inside a barrier
    void DamagedCharacter(EnumyType type);      // what an enemy that came through costs
    void MainCharacterDamaged(int attackPoint);
    void PlayAttack();  // the runner's next pose
    void PlayShield();
    void FireAtLauncher(glm::vec3 pos, float height, float force);
    void InitCombo() override;
    void OnBreakTime(bool isOn) override;
    void FeverTime(bool onFever);  // the launcher's fury, which changes how everything looks
    void SetEnumySpeed(float speed);

    const StoryScore& Score() const { return m_score; }
    const StoryRules::PerfectRun& Perfect() const { return m_perfect; }
    EnumyController& CurrentEnumy() const { return *m_enumyList[m_currentEnumyIndex]; }
    const StoryRules::Notes& Chart() const { return m_keynoteInfoList; }

    Ref<LauncherController> Launcher;
    Ref<BulletController> Bullet;
    std::shared_ptr<Texture> EnumyIdle, EnumyAttack, EnumyShot, FeverEnumyIdle, FeverEnumyAttack, FeverEnumyShot;

    // ---- What the screen may tune
    float MovingDistance = StoryRules::LONG_RUN;  // from where an enemy appears to the runner
    float CrazyZoneDistance = 0.4f;               // how far beyond the note's moment it still goes
    float JudgeRate = 2, CrazyRate = 4;           // widen the windows
    float SpinPower = 50;
    float CrazyAnimPlayTime = 0.1f, WowAnimPlayTime = 0.533f, CoolAnimPlayTime = 0.7f;

    // ---- What the song decides
    float ApperTime = 2;  // an enemy's way
    float SecondPerMovingDistance = 2.25f, CrazyZoneMovingTime = 0.18f;
    glm::vec3 TargetPosition{-1.5f, -0.57f, 0};  // the runner's spot
    int AttackIndex = 0, DefenceIndex = 0;
    bool OnFeverTime = false;

private:
    // ---- The scene's life
    bool LoadChart();
    void ChooseLandscape();
    void ScrollBackground();
    Routine AnimateIntro();
    Routine PlaySong();
    Routine IWaitForResult(bool isSuccess);
    void OnLatency(const std::string& latancy) { this->latancy = latancy; }
    void OnGameScore(bool success, int score, uint32_t firstUid, const std::string& first, uint32_t bestUid,
                     const std::string& best);
    void ShowHud(bool isShown);

    // ---- Between runner and enemies
    void SetEnumy();
    void HandOut(size_t note, float time, bool showTime);
    float AppearanceOf(size_t note) const;
    void Press(ActionType alone);
    void Release();
    void DamageMonster(ActionType action);
    void SwingAtNothing(ActionType action);
    void SetScore(JudgeType judge, const EnumyController& enemy);
    void CountStrike(JudgeType judge, int worth, bool isBarrier);
    void ShowCombo();
    Routine WaitForComboDecrease();
    Routine AnimateFever();

    Ref<UiArea> IngameCanvasGroup, PauseCanvasGroup, FeverImage;
    Ref<SceneObject> ResultUI, EnumyPool, UpsideUI, DownsideUI, ProgressBar, FeverBonus, BackgroundUIParent;
    Ref<StoryUserController> MainCharacter;
    Ref<ReadyController> ReadyUI;
    Ref<IngameResultUI> IngameResult;
    Ref<PictureWidget> Aim, ProgressBarForegroundImage, ComboImage;
    Ref<Sprite> JudgeImage;
    std::vector<std::string> JudgeSprites;  // Miss first
    Ref<MoveLabel> MusicTitleText;
    Ref<Label> ScoreText, ComboText;
    Ref<BreakTimeController> BreakTime;
    Ref<HealthBarUI> HpUICon;

    Ref<NetScenario_RuraDivove> m_netScenario;
    std::string latancy;  // the server's answer that a game may begin
    bool getGameScore = false;
    std::string firstUser, bestUser;
    Ref<BackgroundUIController> m_background;
    StoryRules::Notes m_keynoteInfoList;
    StoryRules::PerfectRun m_perfect;
    float m_keynoteBaseTime = 2, m_checkDistance = 1, m_beatTime = 0.25f;
    double m_applicationPauseTime = 0;
    float m_defaultHeight = 0;  // of the judgement
    glm::vec3 m_feverBonusShown{0}, m_feverBonusHidden{0};

    std::vector<Ref<EnumyController>> m_enumyList;  // used in turn
    size_t m_enumyPoolIndex = 0, m_currentEnumyIndex = 0;
    size_t m_keynoteInfoListIndex = 0;
    int m_chainKeynoteIndex = 0;
    ActionType m_action = ActionType::None;
    bool m_onPressAttack = false, m_onPressDefence = false;
    int m_swingAttack = 0, m_swingDefence = 0;
    bool m_onBreakTime = false;
    StoryScore m_score;
    Routine m_comboMove, m_judgeMove, m_comboWait, m_feverMove, m_bonusMove;
};
