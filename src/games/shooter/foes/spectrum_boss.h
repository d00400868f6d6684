#pragma once
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/shot_target.h"
#include "platform/scene/scene_object.h"

class CircleCollider2D;
class Spectrum_Launcher;
class Spectrum_MusicPlayer;
class Spectrum_WarpHoles;
class Spectrum_XP_Pool;

// A row of the boss's pictures. What it wears lies over each at its place.
struct BossFrames {
    std::vector<std::string> sprites, masks;
    std::vector<glm::vec2> maskPositions;
};
RECORD(BossFrames, sprites, masks, maskPositions)

// The enemy of a song's end. Each note is an attack, which its launcher carries out. On the hardest songs it changes
// twice, when it has taken enough damage: it walks or stomps, and then hides behind its holes. Its life is in
// spectrum_boss.cpp, its looks and moves are in boss_moves.cpp.
class Spectrum_Boss : public ShotTarget, public BossFight {
    COMPONENT(Spectrum_Boss)
public:
    void OnCreate() override;

    void Appear() override;
    void SetPhase(int newPhase) override;
    void Initialize() override;
    std::string GetAppearComment() const override { return appearComment; }
    float GetPhaseTime() const override { return shootingChargeTimes.at(size_t(phase - 1)); }
    void Shoot(KeyNoteRecord info) override;
    void RestoreAllBullets() override;
    bool Finished() override;

    void SetEnableCollider(bool enabled) override;
    glm::vec3 GetPosition() const override { return Object().LocalPosition(); }
    void SetScale(float scale) override { Object().SetLocalScale(glm::vec3(scale)); }
    void SetAlpha(float alpha) override;

    int GetPhase() const { return phase; }
    bool IsPhaseChaing() const { return isPhaseChanging; }
    bool IsActive() const;  // it can be hit
    void ShootingEffect(bool onBright);
    void AddDamaged() { totalDamaged += HIT; }
    int TotalDamaged() const { return totalDamaged; }

private:
    bool IsRefilled() const override { return true; }
    bool Flashes() const override { return false; }  // together with what it wears
    void OnHit() override;
    void OnWornDown() override;
    void PhaseCheck();
    Routine IAppear();
    Routine IPhaseChange();

    void BeginForm();
    void WithdrawBehindHoles();
    void SetCover(const std::string& spriteName, glm::vec2 position, float scale);
    void ShowFrameOf(const BossFrames& frames, size_t index, Sprite& mask);
    // Once, or over and over.
    Routine Animate(BossFrames Spectrum_Boss::*frames, Ref<Sprite> mask, float interval, bool loops);
    void AnimateIdle();
    Routine IAttack();
    void AnimateGroggy();
    Routine Flash();
    Routine IBright();
    Routine IPhase3Beat();
    Routine IHorizontalMove();
    Routine SpreadShadows();
    void PlaceShadows(float part);
    void BeginKong();
    void EndKong();
    Routine ILoopKong();
    Routine IFinishedAnimation();

    Ref<Sprite> bossSprite, bossPhase2MaskSprite, bossPhase3MaskSprite, bossPhase3WeaponSprite, coverSprite;
    std::vector<Ref<Sprite>> shadowSprites;
    Ref<CircleCollider2D> circleCollider;
    std::string brightSpriteName, glowSpriteName;
    glm::vec2 glowSpritePosition{0};
    BossFrames m_idle, m_attack, m_groggy, m_ending;
    std::vector<std::string> bossPhase2KongSpriteNames;  // down, up
    glm::vec3 hidePosition{0}, showPosition{0};
    std::string appearComment;
    int bossScore = 0, bossPower = 0, bossHP = 0;
    std::vector<float> shootingChargeTimes;  // by phase: attacks begin so much ahead of their note
    std::vector<int> phaseChangeDamages;     // by phase: what ends it

    Ref<Spectrum_Launcher> launcher;
    Ref<Spectrum_MusicPlayer> musicPlayer;
    Ref<Spectrum_XP_Pool> xpPool;
    Ref<Spectrum_WarpHoles> m_holes;

    int totalDamaged = 0, phase = 1;
    bool isPhaseChanging = false, onMove = false, isKong = false;
    std::vector<glm::vec3> shadowPositions;
    Routine m_show, m_flash, m_animation, m_redFlash, m_walk, m_kong;
};
