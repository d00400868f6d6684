#pragma once
#include "modes/boss/boss_figure.h"

class HeadJudge;
class SpeechBalloon;
enum class MISSION_JUDGE : int;

// The boss of the boss fight. It dances too: its grades show over its head.
class DefeatMonster_BossManager : public BossFigure {
    COMPONENT(DefeatMonster_BossManager)
public:
    void OnStart() override;

    void InitPosition();  // out of sight, until it appears
    void Appear();
    void Anger();
    void Idle();
    void Die();
    void GameOver();
    void SwitchingFaceOneTime();    // it is hurt
    void SwitchingFace(bool isOn);  // while all tap it
    void OnMonsterJudge(MISSION_JUDGE judge);

private:
    Ref<SceneObject> BipTransform;  // its root bone
    Ref<HeadJudge> m_headJudge;
    Ref<SpeechBalloon> m_speechBalloon;
    bool m_isTapped = false;
};
