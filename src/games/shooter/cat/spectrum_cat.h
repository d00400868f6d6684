#pragma once
#include <climits>

#include "games/shooter/cat/cat_items.h"
#include "games/shooter/kit/pool.h"
#include "games/shooter/kit/spectrum_define.h"
#include "platform/scene/scene_object.h"

class BoxCollider2D;
class CircleCollider2D;
class Label;
class ShotTargets;
class Spectrum_CatBullet;
class Spectrum_CatExp;
class Spectrum_MusicPlayer;
class Spectrum_Score;
class Spectrum_ShakeCamera;
class Sprite;

// The player's cat. The player steers; it fires by itself, collects and takes hits. Steering and its life from song to
// song are in spectrum_cat.cpp, its health, items and shots each in a file of their own.
class Spectrum_Cat : public Component {
    COMPONENT(Spectrum_Cat)
public:
    enum Facing { UNCHANGED = -1, IDLE, LEFT, RIGHT, BACK, FRONT };

    void OnCreate() override;
    void OnFixedStep() override;

    // ---- Its place and looks
    glm::vec3 GetPosition() const { return cat->LocalPosition(); }
    void SetPosition(glm::vec3 position) { cat->SetLocalPosition(position); }
    void SetScale(float scale) { cat->SetLocalScale(glm::vec3(scale)); }
    void SetAlpha(float alpha);
    void SelectCatType(int type) { catType = type; }
    int CatType() const { return catType; }
    void SetDirectionSprite(int controllDirection);

    // ---- Steering
    void SetControl(bool isControllable) { controllable = isControllable; }
    bool IsControllable() const { return controllable; }
    void SetWidth(bool isWidth) { widthLimit = isWidth ? WIDTH_WIDE : WIDTH; }
    float GetWidth() const { return widthLimit; }  // how far from the middle it gets
    void OnAutoMoving();                           // on or off
    void OffAutoMoving() { autoMoving = false; }
    bool IsAutoMoving() const { return autoMoving; }
    // The stick on the screen.
    void OnController(glm::vec3 position);
    void SetControllerHeadPosition(glm::vec3 position);
    void OffController();

    // ---- From song to song
    void ReadyToPlay();
    void HoldingCat();  // still and safe in the middle, until it is released
    void ReleaseCat();
    void ResetCat();

    // ---- Health
    void ReduceHP(int damage);
    bool IsDeath() const { return currentHP < 1; }
    bool IsUnbeatable() const { return unbeatable || m_isSafe || IsDeath(); }  // nothing hurts or holds it
    void SetEnableCollider(bool isEnabled);
    void AddItem(int itemID, const std::string& spriteName);  // 1: a shield that looks so
    void ShootingDown(float stunTime);
    void HoldOn(float holdTime);  // a web holds it: no steering, no harm
    void GameOver();
    int CurrentHP() const { return currentHP; }
    int MaxHP() const { return items.maxHP; }
    int BarrierHP() const { return barrierHP; }
    // The song is over for it: nothing hurts it any more.
    void MakeSafe() { m_isSafe = true; }

    // ---- Items
    void InitializeItems();  // those of the selected cat
    void SaveItems();
    void UpgradeItem(int itemType);
    void ResetItem(int itemType);  // it is lost for good
    std::vector<int> GetItems() const;
    int GetItemLevel(int itemType) const { return items.Level(itemType); }
    int GetTotalItemLevel() const;
    std::vector<int> GetPowerupItemTypes() const;  // what a new item may be
    void PowerUp();
    void ScoreUp(int score);
    void Heal();
    void Barrier();
    bool CheckUpgradeAnimation() const { return m_upgradeAnimation.IsRunning(); }
    float GetEXPRate() const { return items.expRate; }
    float GetAreaRate() const { return items.areaRate; }  // widens what collects orbs
    void ResetItems();
    int DebugLevelUp(int itemType);
    int DebugLevelDown(int itemType);
    int GetDebugLevel(int itemType) const { return items.Level(itemType); }
    void SetDebugText(int expValue);

    // ---- Shots
    void ShootBullet();
    void StopBullet() { m_shooting.Stop(); }
    float GetAreaBulletInterval() const { return items.shootIntervals[AREA_SLOT]; }

private:
    static constexpr float WIDTH = 230, WIDTH_WIDE = 320, HEIGHT_UPPER = 530, HEIGHT_UNDER = -600;
    static constexpr int BARRIER_HP = 500;
    enum Slot { STRAIGHT_SLOT, RADIAL_SLOT, HOMING_SLOT, AREA_SLOT, RECOVERY_SLOT };

    void MoveByItself();
    int ReadTouch();
    int SteerTo(glm::vec2 touch);
    void ForgetSteering();
    Routine AnimateFacing();
    Routine MoveToCenter();

    void TakeDamage(int damage);
    void SetHpBar();
    void ShowBarrier(bool isShown);
    void GlowHpBar();
    Routine Glow();
    Routine Alarm();
    void StopAlarm();
    void Recover(int hp);
    Routine Stun(float seconds);
    Routine Hold(float seconds);
    Routine Shield();

    void SetLevel(int itemType, int level);  // with all that it changes
    int DebugStep(int itemType, int step);
    Routine DelayUpgrade();
    Routine AnimatePowerUp();
    Routine AnimateScore(int score);
    Routine AnimateHeal();
    Routine FlyIn(int bonusType);
    void TakeBonus(int bonusType);
    Routine AnimateArea();
    void StartArea();
    void StopArea();

    Routine Shoot();
    void Fire(int slot, double now);
    std::vector<Ref<Spectrum_CatBullet>> Load(int count, int slot);
    Routine FlyStraight(int level, double start, glm::vec3 from);
    Routine FlyRadial(int level, double start, glm::vec3 from);
    Routine FlyHoming(int level, double start, glm::vec3 from);
    ShotTargets* Targets() const;

    // The screen's parts.
    Ref<SceneObject> cat, controllerBodyTransform, controllerHeadTransform, scoreUpUI, itemSpritePool, catBulletPooling;
    Ref<Sprite> catSprite, controllerBody, shieldSprite, stunSprite, effectSprite, powerUpSprite, bigCatSprite,
        hpBarBaseSprite, hpBarSprite, hpBarrierSprite, hpBarrierGaugeSprite;
    Ref<CircleCollider2D> catCollider, headAreaCollider, bodyAreaCollider;
    Ref<BoxCollider2D> bigCatCollider;
    Ref<Label> scoreUpText, debugLabel;
    std::vector<std::string> stunSpriteNames, powerUPSpriteNames, healSpriteNames, hpBarSpriteNames;
    glm::vec3 powerUPSpritePosition{0}, healSpritePosition{0};
    bool onDebugLabel = false;
    Ref<Spectrum_MusicPlayer> musicPlayer;
    Ref<Spectrum_Score> score;
    Ref<Spectrum_CatExp> exp;
    Ref<Spectrum_ShakeCamera> shakeCam;

    bool controllable = false, autoMoving = false, moveLeft = false, onController = false;
    int catType = 0, controllDirection = IDLE;
    float widthLimit = WIDTH_WIDE;
    glm::vec3 addPosition{0}, controllerPosition{0};
    glm::vec2 prevTouchPosition{0};
    int m_finger = INT_MIN;       // the one that steers
    int m_flightEnder = INT_MIN;  // the one that has ended the last automatic flight
    std::array<std::string, 2> playingCatSprites;
    bool catSpriteFlag = false;
    Routine m_facing, m_holding;

    int currentHP = 0, barrierHP = 0;
    bool onShield = false, unbeatable = false, m_isSafe = false;
    bool m_isHeld = false;  // in the middle: what ends meanwhile doesn't give the steering back
    Routine m_stun, m_shield, m_glow, m_alarm;

    CatItems items;
    SpectrumPool<Sprite> m_itemSprites;
    Routine m_upgradeDelay, m_upgradeAnimation, m_area;

    SpectrumPool<Spectrum_CatBullet> m_bullets;
    std::array<double, 5> m_shootStartTimes;
    std::vector<Ref<ShotTargets>> m_targets;
    Routine m_shooting;
};
