#pragma once
#include "modes/boss/boss_figure.h"

// The boss of the explorers: how it comes, what it feels, and how it takes the end. Once it rages, that is for good.
class Explorer_BossManager : public BossFigure {
    COMPONENT(Explorer_BossManager)
public:
    void OnStart() override;  // out of sight, until its entrance

    virtual void Intro();
    void Normal();  // or raging
    void Outrage();
    void Attack();   // it has lost life
    void HitTime();  // all tap it
    void Win();      // of the players
    void Lose();
    virtual void Thor(bool isDie) {}  // strikes a team, unless it was the last one

protected:
    Face RestingFace() const override { return m_outrage && !m_isTapped ? Face::Angry : Face::Calm; }
    void Enter();
    void ShowLanding(bool hasLanded);  // what is seen of it until then, and from then on

    Routine m_act;

private:
    Routine Land();

    Ref<SceneObject> AddObject1, AddObject2;
    bool m_outrage = false;
    bool m_isTapped = false;  // it only winces then, and forgets to look angry
};

// It steps out of a gate, and has a hammer.
class Explorer_Ruzizoz_BossManager : public Explorer_BossManager {
    COMPONENT(Explorer_Ruzizoz_BossManager)
public:
    void Intro() override;
    void Thor(bool isDie) override;

private:
    Routine AppearRuzizoz();
    Routine Strike();

    Ref<SceneObject> BossModel1;  // its body, hammer and all
};
