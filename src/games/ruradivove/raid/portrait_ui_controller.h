#pragma once
#include "games/ruradivove/kit/scoring.h"
#include "platform/scene/component.h"

class Label;
class Sprite;
class UserController;
enum class Lane : uint8_t;

// What is shown during a raid: score, combo and judgement, the runner's gauge on the ground, and the boss's bar.
class PortraitUIController : public Component {
    COMPONENT(PortraitUIController)
public:
    void OnCreate() override;
    void Initialize();

    bool LoadingComplete = false;  // the gauges have filled

    // A note: `ap` is what a miss costs the runner, `elapseHP` the note's length.
    void SetScore(JudgeType judge, int ap, int elapseHP, int score, Lane keynoteType);
    void SetScore(JudgeType judge);  // a beat of one that is held
    void InitCombo();

    void HpProgressBarAnimate(float hpRate);  // the runner's
    void DamageBossHpBar(int hp, float hpRate);

    int Score() const { return m_score; }
    const JudgeCounts& Counts() const { return m_counts; }

private:
    void Count(JudgeType judge);
    void AddScore(JudgeType judge, int score);
    void SetBossHpText(int hp);
    void SetUserBar(Ref<SceneObject> bar, float rate);
    void SetBossBar(Ref<SceneObject> bar, float rate);
    Routine IncreaseUserHpBarAnimate();
    Routine IncreaseBossHpBarAnimate();

    Ref<Label> ScoreText, ComboText;
    Ref<Sprite> ComboImage, JudgeImage;
    std::vector<std::string> JudgeSprites;          // from the miss on
    Ref<SceneObject> UserHpBarBack, UserHpBarFore;  // lie along z with their y axis, and grow from one end
    float MinScale = 0, MaxScale = 1, MinZ = 0;
    Ref<SceneObject> BossHpBarBack, BossHpBarFore;  // slide out to the left
    float BossHpBarSize = 100;
    Ref<Label> BossHpText;
    Ref<UserController> UserCon;

    int m_score = 0, m_combo = 0;
    JudgeCounts m_counts;
    float defaultHeight = 0;
    float m_userTrail = 0, m_bossTrail = 0;  // where the bars behind are
    Routine m_comboMove, m_judgeMove, m_userBar, m_bossBar;
};
