/*
 * Declares the monsters of a song's first part and the factory that throws them. A MonsterKind
 * holds the data that SetMonster puts on a pooled Spectrum_Monster, which thus serves as a monster
 * or as a bullet. The factory owns the pool and the flights, while a monster only knows its looks,
 * its circle and what it leaves behind when worn down.
 */
#pragma once
#include "games/shooter/foes/speaker_walk.h"
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/pool.h"
#include "games/shooter/kit/shot_target.h"
#include "games/shooter/kit/target_search.h"
#include "platform/scene/scene_object.h"

class CircleCollider2D;
class Spectrum_DropItem;
class Spectrum_EffectPool;
class Spectrum_MusicPlayer;
class Spectrum_XP_Pool;

// How a kind of monster looks, and what it can take. Without hit points nothing destroys it.
struct MonsterKind {
    std::string spriteName;
    float radius = 0;
    glm::vec2 offset{0};
    int hp = 0, power = 100, score = 0;
};
RECORD(MonsterKind, spriteName, radius, offset, hp, power, score)

// A monster, or what a monster shoots.
class Spectrum_Monster : public ShotTarget {
    COMPONENT(Spectrum_Monster)
public:
    void OnCreate() override;

    // Must come before each flight, since it arms the object; flights end at once for one that
    // isn't armed.
    void SetMonster(const MonsterKind& kind, bool dropsXP, int depth);
    // Hides and disarms; giving it back to the pool is up to the factory.
    void PutAway();
    void SetDepth(int depth);
    void SetPosition(glm::vec3 position) { Object().SetLocalPosition(position); }
    glm::vec3 GetPosition() const { return Object().LocalPosition(); }

private:
    bool Flashes() const override { return false; }
    void OnWornDown() override;

    Ref<Sprite> ui;
    Ref<CircleCollider2D> col;
    Ref<Spectrum_XP_Pool> xpPool;
    Ref<Spectrum_EffectPool> effectPool;
    // Set anew by each SetMonster; bullets have it off, so shooting them down leaves neither XP
    // nor effect.
    bool dropXP = false;
};

// A song's first part: with every note, speakers along both sides throw monsters.
class Spectrum_MonsterFactory : public Component, public MonsterSource, public ShotTargets {
    COMPONENT(Spectrum_MonsterFactory)
public:
    void OnCreate() override;

    void ActiveMonster(KeyNoteRecord keynote) override;
    void TakeBackAll() override;

    int TargetRank() const override { return 1; }
    int GetCloseDistanceIndex(glm::vec3 bulletPosition) override;
    bool GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) override;

private:
    SpeakerWalk SpeakerOf(const KeyNoteBaseInfo& note) const;
    void Throw(const SpeakerWalk& speaker);
    // Waits `interval` seconds between throws; with `walks` the speaker moves on before each
    // further one.
    Routine ThrowSeries(SpeakerWalk speaker, int count, float interval, bool walks);
    // `speed` is the starting velocity; the sideways part is halved once the drift begins.
    Routine Fly(Ref<Spectrum_Monster> monster, glm::vec3 from, glm::vec2 speed, bool shoots);
    Routine ShootAtCat(glm::vec3 from);
    float Pace() const;  // on the hardest songs all is faster
    void PutBack(Ref<Spectrum_Monster> monster);

    std::vector<glm::vec3> leftSpawnPoints, rightSpawnPoints;  // from the top
    // `vector` is the speed of the throw. Gravity and damp only act as their product, which bends
    // the rise with the cube of time.
    float gravity = 1000, vector = 500, damp = 0.5f;
    // In scaled seconds: at a pace of 1.5 this is about 0.47 real ones.
    float maximumSpeedAtFallingTime = 0.7f;  // the rise ends then
    // Despite its name decreseSpeed also speeds the drift up. With these defaults it takes 1 /
    // 0.001 = 1000 steps of 0.02, or 20 scaled seconds, to reach the fastest fall.
    float maximumFallingSpeed = 1, minimumFallingSpeed = 0.1f, decreseSpeed = 0.001f;
    // The second kind has 0 hit points, so it can't be destroyed, homing shots pass it over and it
    // never drops XP.
    MonsterKind m_single{"monster01", 16, {1, 0}, 100, 100, 100}, m_long{"monster02", 20, {0, -6}, 0, 100, 0},
        m_bullet{"Tavro_bullet_03", 10, {-0.5f, 0}, 100, 100, 0};
    bool singleBulletMultiShot = false;

    Ref<Spectrum_Cat> target;
    Ref<Spectrum_DropItem> dropItem;
    Ref<Spectrum_MusicPlayer> musicPlayer;
    SpectrumPool<Spectrum_Monster> m_monsters;
};
