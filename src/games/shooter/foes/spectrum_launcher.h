#pragma once
#include "games/shooter/foes/draw.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_bullet.h"
#include "games/shooter/kit/pool.h"
#include "games/shooter/kit/target_search.h"
#include "play/bubble/chart/key_note_base_info.h"

class Spectrum_DropItem;
class Spectrum_MusicPlayer;
class Spectrum_ShakeCamera;
class Spectrum_WarpHoles;

// What all bullets of a ring have in common.
struct BulletRing {
    std::string spriteName;
    glm::vec2 offset{0}, size{0};  // of what can be touched; without a height it is a circle of that radius
    float speed = 1;               // 72 units a second
    std::vector<int> counts;       // by difficulty
    int hp = 0, power = 0, score = 0;
};
RECORD(BulletRing, spriteName, offset, size, speed, counts, hp, power, score)

// A baby's pictures by where it looks, and where its circle lies in each.
struct BabyLooks {
    std::vector<std::string> plain, masked;
    std::vector<glm::vec2> offsets;
};
RECORD(BabyLooks, plain, masked, offsets)

// The boss's gun: it turns notes into attacks. Rings of bullets are in spectrum_launcher.cpp, what falls from above or
// climbs out of holes in launcher_strikes.cpp.
class Spectrum_Launcher : public Component, public ShotTargets {
    COMPONENT(Spectrum_Launcher)
public:
    void OnCreate() override;

    void SetLauncher(bool launched);  // the boss fights

    // Each attack comes `shootingTime` ahead of its note, and lands on it.
    void Shoot(KeyNoteRecord info);
    void Phase2Shoot(KeyNoteRecord info, float shootingTime);
    void Phase2Kong(KeyNoteRecord info, float shootingTime);
    void Phase3Shoot(KeyNoteRecord info, float shootingTime);
    void RestoreAllBullets();

    int TargetRank() const override { return isLaunched ? 3 : 0; }
    int GetCloseDistanceIndex(glm::vec3 bulletPosition) override;
    bool GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) override;

private:
    enum Facing { FRONT, BACK, RIGHT, LEFT, FACINGS };
    struct Flyer {  // a bullet of a ring
        Ref<Spectrum_Bullet> bullet;
        glm::vec3 from, direction;
    };

    Ref<Spectrum_Bullet> Load(const Spectrum_Bullet::Charge& charge);  // none when all are out
    void PutBack(Ref<Spectrum_Bullet> bullet);

    // Moves a bullet; whether it goes on flying.
    using Path = bool (*)(const Flyer& flyer, float part);
    static bool FlyOutwards(const Flyer& flyer, float part);
    static bool FlySpinning(const Flyer& flyer, float part);
    static bool FlySpiral(const Flyer& flyer, float part);
    std::vector<Flyer> LoadRing(const BulletRing& ring, bool isUnbeatable, float distance, float turn);
    Routine FlyRing(std::vector<Flyer> flyers, float speed, Path move);
    void ShootSingle();
    void ShootLong();
    void ShootSpiral();
    Routine ShootChain(int count, float interval);

    glm::vec3 NextStrikeTarget(const KeyNoteBaseInfo& info);
    Ref<Spectrum_Bullet> LoadZone(const std::string& spriteName, glm::vec3 place, int power);
    Routine StrikeTomato(KeyNoteRecord info, float shootingTime);
    Routine StrikeKong(KeyNoteRecord info, float shootingTime);
    Routine GrowTimer(Ref<Spectrum_Bullet> timer, FlightTime time, float duration);
    Routine LandKong(Ref<Spectrum_Bullet> kong, glm::vec3 to, double step);
    Routine Chase(Ref<Spectrum_Bullet> baby, bool isMasked);
    Routine SendBaby(KeyNoteRecord info, float shootingTime);
    void AnimateBaby(Spectrum_Bullet& baby, Facing facing, bool isMasked);

    Ref<Spectrum_Boss> bossScript;
    Ref<Spectrum_Cat> catScript;
    Ref<Spectrum_DropItem> dropItem;
    Ref<Spectrum_MusicPlayer> musicPlayer;
    Ref<Spectrum_ShakeCamera> shakeCamera;
    Ref<Spectrum_WarpHoles> m_holes;

    BulletRing m_single, m_long, m_chain;
    float startDistanceSize = 0;
    std::vector<std::string> spriteNamesPhase2Bullet, spriteNamesPhase2BulletKong;  // kong: resting, raised, impact
    std::string spriteNamePhase2BulletBig, spriteNamePhase2BulletSmall, spriteNamePhase2BulletCrush,
        spriteNamePhase2BulletArea, spriteNamePhase2BulletTimer;
    int hp_tomato = 0, power_tomato = 0, score_tomato = 0;
    std::vector<BabyLooks> m_babyLooks;  // by Facing
    float size_baby = 0, speed_baby = 0;
    int hp_baby = 0, hp_maskBaby = 0, power_baby = 0, score_baby = 0;

    SpectrumPool<Spectrum_Bullet> m_bullets;
    bool isLaunched = false, singleAngleCheck = false;
    size_t difficultyIndex = 0;
    int targetingCount = 0;
    DrawPile m_kongColumns;
};
