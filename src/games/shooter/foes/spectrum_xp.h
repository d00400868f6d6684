#pragma once
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/pool.h"
#include "games/shooter/kit/shot_target.h"

class CircleCollider2D;
class Spectrum_Boss;
class Spectrum_CatExp;
class Spectrum_MusicPlayer;

// An orb of experience. The cat collects it.
class Spectrum_XP : public Component, public ContactListener2D {
    COMPONENT(Spectrum_XP)
public:
    void OnCreate() override { PutAway(); }

    // Of this kind from now on. `areaRate` is how far the cat collects.
    void SetXP(int index, glm::vec3 position, float sizeScale, float expRate, float areaRate);
    void Bright(bool isBright);
    void PutAway();
    void LeavePlay();  // the cat can't touch it any more

    bool IsAbsorbed() const { return isAbsorbed; }
    bool IsLevelUp() const { return levelUp; }
    int Exp() const { return exp; }
    Ref<Sprite> Picture() const { return ui; }

    void OnTriggerEnter2D(Collider2D& other) override;

private:
    Ref<Sprite> ui, brightUI;
    Ref<CircleCollider2D> col;
    bool isAbsorbed = false, levelUp = false;
    int exp = 0;
};

// All orbs: what is destroyed lets them out here, and they lead what the cat collects to the gauge.
class Spectrum_XP_Pool : public Component, public OrbField {
    COMPONENT(Spectrum_XP_Pool)
public:
    void OnCreate() override;

    // An index of -1 draws the kind by the phase's odds. One that doesn't fall stays until it is collected.
    void DropXP(glm::vec3 position, int phase, int index = -1, bool isDrop = true, float sizeScale = 1,
                float expRate = 1);
    void FollowTarget(Ref<SceneObject> target, int phase, float sizeScale, float expRate);
    void BossXPAnimate(int index);  // rises from the boss, and is the cat's at once
    int GetRandomIndex(int phase) const;
    static int KindOf(int phase, int chance);  // out of 10000

    // What is collected sounds and counts alike, whatever held it.
    void PlayReward(bool levelUp, int exp);
    void Grant(bool levelUp, int exp);

    void Bright(float targetTime) override;
    void RestoreXP(Ref<Spectrum_XP> xp);
    void RestoreAllXPs() override;

private:
    Ref<Spectrum_XP> Release(int index, glm::vec3 position, float sizeScale, float expRate);
    Routine Drop(Ref<Spectrum_XP> orb, bool isDrop);
    Routine Follow(Ref<Spectrum_XP> orb, Ref<SceneObject> target);
    Routine Collect(Ref<Spectrum_XP> orb, float gaugeHeight);
    Routine HopIntoGauge(Ref<Spectrum_XP> orb, float gaugeHeight);
    Routine RiseFromBoss(Ref<Spectrum_XP> orb);
    Routine Glow(double targetTime);

    Ref<Spectrum_Cat> cat;
    Ref<Spectrum_CatExp> catExp;
    Ref<Spectrum_Boss> boss;
    Ref<Spectrum_MusicPlayer> musicPlayer;
    SpectrumPool<Spectrum_XP> m_orbs;
    Routine m_glow;
};

// A lamp that rides along with its holder until a shot lets its orb out.
class Spectrum_XP_Trigger : public ShotTarget {
    COMPONENT(Spectrum_XP_Trigger)
public:
    void OnCreate() override;
    void OnFixedStep() override;

    void SetPosition(glm::vec3 position) { addPosition = position; }  // from its holder
    void SetXp(int index, bool isFollowing, Callback<void(Spectrum_XP_Trigger&)> disableAction);
    void PutAway();

private:
    bool Flashes() const override { return false; }
    void OnWornDown() override;
    void Place();

    Ref<Sprite> ui;
    Ref<CircleCollider2D> col;
    Ref<SceneObject> target;
    Ref<Spectrum_XP_Pool> xpPool;
    int xpType = 0;
    bool m_isFollowing = false;
    glm::vec3 addPosition{0};
    Callback<void(Spectrum_XP_Trigger&)> m_disableAction;
};
