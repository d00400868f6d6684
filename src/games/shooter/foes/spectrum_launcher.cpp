/*
 * Turns notes into rings of bullets and picks targets for homing shots. Shoot chooses the attack;
 * LoadRing takes bullets from the pool and sets them around the boss; FlyRing then moves each one
 * by a path function until that returns false or the bullet is spent, and puts it back. A flyer's
 * place follows from its start, direction and elapsed part, so frames add no error. SetLauncher
 * has to come first, as it sets the difficulty and lets RestoreAllBullets work.
 */
#include "games/shooter/foes/spectrum_launcher.h"

#include "core/rules/custom_function_math.h"
#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/foes/spectrum_drop_item.h"
#include "games/shooter/foes/spectrum_warp_holes.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_shake_camera.h"
#include "games/shooter/play/spectrum_music_player.h"

REFLECT(Spectrum_Launcher, Component,
        FIELDS(m_single, m_long, m_chain, startDistanceSize, spriteNamesPhase2Bullet, spriteNamesPhase2BulletKong,
               spriteNamePhase2BulletBig, spriteNamePhase2BulletSmall, spriteNamePhase2BulletCrush,
               spriteNamePhase2BulletArea, spriteNamePhase2BulletTimer, hp_tomato, power_tomato, score_tomato,
               m_babyLooks, size_baby, speed_baby, hp_baby, hp_maskBaby, power_baby, score_baby))

using Define = Spectrum_Define;

static constexpr float RING_REACH = 720;  // a bullet flies so far in 10 s, divided by its speed

void Spectrum_Launcher::OnCreate() {
    bossScript = PartOfScreen<Spectrum_Boss>(*this);
    catScript = PartOfScreen<Spectrum_Cat>(*this);
    dropItem = PartOfScreen<Spectrum_DropItem>(*this);
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    shakeCamera = PartOfScreen<Spectrum_ShakeCamera>(*this);
    m_holes = PartOfScreen<Spectrum_WarpHoles>(*this);
    m_bullets.Fill(Object().GetAllInChildren<Spectrum_Bullet>(true));
}

void Spectrum_Launcher::SetLauncher(bool launched) {
    isLaunched = launched;
    // Difficulty 1 gives index 0 and 4 gives 3; values outside are pulled to these ends, so four
    // entries in counts suffice.
    difficultyIndex = size_t(std::clamp(musicPlayer->GetDifficulty() - 1, 0, 3));
}

// Returns null when the pool has run out, which callers have to check.
Ref<Spectrum_Bullet> Spectrum_Launcher::Load(const Spectrum_Bullet::Charge& charge) {
    Ref<Spectrum_Bullet> bullet = m_bullets.Take();
    if (bullet) bullet->ChargeBullet(charge);
    return bullet;
}

void Spectrum_Launcher::PutBack(Ref<Spectrum_Bullet> bullet) {
    if (!bullet) return;
    if (!bullet->IsExit()) bullet->DischargeBullet();
    m_bullets.GiveBack(bullet);
}

void Spectrum_Launcher::RestoreAllBullets() {
    if (!isLaunched) return;
    // The flights end before Refill, or a FlyRing still going would give back bullets that are
    // free already.
    StopRoutines();
    for (Ref<Spectrum_Bullet> bullet : m_bullets.All()) bullet->DischargeBullet(true);
    m_bullets.Refill();
}

// ---- Rings

void Spectrum_Launcher::Shoot(KeyNoteRecord info) {
    switch (info->GetKeyNoteKind()) {
        case eKeyNoteKind::Single:
            return ShootSingle();
        case eKeyNoteKind::Long:
            return ShootLong();
        case eKeyNoteKind::Chain:
            ShootChain(info->GetHitBeat(), info->GetInterval());
    }
}

std::vector<Spectrum_Launcher::Flyer> Spectrum_Launcher::LoadRing(const BulletRing& ring, bool isUnbeatable,
                                                                  float distance, float turn) {
    bossScript->ShootingEffect(true);
    glm::vec3 boss = bossScript->GetPosition();
    int count = ring.counts.at(difficultyIndex);
    std::vector<Flyer> flyers;
    for (int i = 0; i < count; ++i) {
        // What can't be shot flies where only the cat meets it.
        Ref<Spectrum_Bullet> bullet = Load({ring.hp, ring.power, ring.score, isUnbeatable, ring.spriteName,
                                            isUnbeatable ? int(Define::itemLayer) : int(Define::enumyLayer)});
        // With the pool empty the ring keeps the bullets it has, leaving a gap.
        if (!bullet) break;
        // A height of 0 marks a circle, with size.x as its radius.
        if (ring.size.y > 0)
            bullet->SetBoxCollider(ring.offset, ring.size);
        else
            bullet->SetCircleCollider(ring.offset, ring.size.x);
        // Ten bullets stand 36 degrees apart, and a turn of 0.5 shifts them all by 18.
        float angle = 360 / float(count) * (float(i) + turn);
        glm::vec3 from = MathConst::GetAngleDistancePosition(boss, angle, distance);
        bullet->SetPosition(from);
        flyers.push_back({bullet, from, MathConst::GetDirection(boss, from)});
    }
    return flyers;
}

Routine Spectrum_Launcher::FlyRing(std::vector<Flyer> flyers, float speed, Path move) {
    // At speed 2 a part of 1 is reached after 10 / 2 = 5 s.
    float duration = 10 / speed;
    for (FlightTime time; !flyers.empty(); co_await NextFrame()) {
        std::erase_if(flyers, [&](const Flyer& flyer) {
            // A spent bullet is tested first, so it isn't moved again before it goes back.
            if (!flyer.bullet->IsExit() && move(flyer, time.Seconds() / duration)) return false;
            PutBack(flyer.bullet);
            return true;
        });
    }
}

static bool IsWithin(glm::vec3 place, float halfWidth) {
    return std::abs(place.x) <= halfWidth && std::abs(place.y) <= RING_REACH;
}

bool Spectrum_Launcher::FlyOutwards(const Flyer& flyer, float part) {
    flyer.bullet->SetPosition(flyer.from + flyer.direction * RING_REACH * part);
    return IsWithin(flyer.bullet->GetPosition(), 400);
}

bool Spectrum_Launcher::FlySpinning(const Flyer& flyer, float part) {
    flyer.bullet->SetPosition(flyer.from + flyer.direction * RING_REACH * part);
    flyer.bullet->SetEulerAngle(part * (flyer.direction.x > 0 ? -360.f : 360.f));
    return IsWithin(flyer.bullet->GetPosition(), 430);
}

// Outwards with a quarter turn, and its head in front.
bool Spectrum_Launcher::FlySpiral(const Flyer& flyer, float part) {
    glm::vec3 former = flyer.bullet->GetPosition();
    glm::vec3 place = flyer.from + CustomFunction::GetSpiralPosition(flyer.direction * RING_REACH * part, 90 * part);
    flyer.bullet->SetPosition(place);
    // Without a move there is no direction to turn to, as can happen on the first frame, so the
    // old angle stays.
    if (place != former) flyer.bullet->SetEulerAngle(MathConst::GetTargetAngle(place, former) + 90);
    return glm::length(place) <= Define::SpiralMagnitude;
}

void Spectrum_Launcher::ShootSingle() {
    // Every second ring is turned by half a gap, so its bullets point between those of the ring
    // before.
    singleAngleCheck = !singleAngleCheck;
    FlyRing(LoadRing(m_single, false, startDistanceSize, singleAngleCheck ? 0.5f : 0), m_single.speed, FlyOutwards);
}

void Spectrum_Launcher::ShootLong() {
    std::vector<Flyer> flyers = LoadRing(m_long, true, 2 * startDistanceSize, 0);
    // Aimed once, at where the cat is now; a flyer doesn't follow it later. This replaces the
    // outward direction from LoadRing.
    for (Flyer& flyer : flyers) flyer.direction = MathConst::GetDirection(flyer.from, catScript->GetPosition());
    FlyRing(std::move(flyers), m_long.speed, FlySpinning);
}

void Spectrum_Launcher::ShootSpiral() {
    FlyRing(LoadRing(m_chain, true, startDistanceSize, 0), m_chain.speed, FlySpiral);
}

Routine Spectrum_Launcher::ShootChain(int count, float interval) {
    for (FlightTime time; count > 0; time.Pass(interval)) {
        ShootSpiral();
        // Leaves without a wait after the last ring: three rings 0.5 s apart start at 0, 0.5 and 1
        // s.
        if (--count == 0) co_return;
        co_await Until([time, interval] { return time.Seconds() >= interval; });
    }
}

// ---- What homing shots aim at

static constexpr int BOSS_INDEX = -1;

// Bullets count as targets outside phase 2 and outside a change, the boss in phases 1 and 2 while
// its collider is on, boxes in every phase. Indices keep them apart: bullets from 0 up, the boss
// -1, boxes from -10 down.
int Spectrum_Launcher::GetCloseDistanceIndex(glm::vec3 bulletPosition) {
    TargetSearch search(bulletPosition);
    if (bossScript->GetPhase() != 2 && !bossScript->IsPhaseChaing())
        for (size_t i = 0; i < m_bullets.All().size(); ++i)
            if (!m_bullets.All()[i]->IsUnbeatable()) search.Offer(int(i), m_bullets.All()[i]->GetPosition());
    if (bossScript->GetPhase() != 3 && bossScript->IsActive()) search.Offer(BOSS_INDEX, bossScript->GetPosition());
    dropItem->OfferBoxes(search);
    return search.Nearest();
}

bool Spectrum_Launcher::GetCloseDistance(int index, glm::vec3 bulletPosition, glm::vec3& direction) {
    direction = glm::vec3(0);
    if (index == NONE) return false;
    // Has to precede the lookup in m_bullets, where a negative index would turn into a huge size_t
    // and throw.
    if (Spectrum_DropItem::IsBox(index)) return dropItem->GetCloseDistance(index, bulletPosition, direction);
    if (index != BOSS_INDEX)
        return TargetSearch::Aim(bulletPosition, m_bullets.All().at(size_t(index))->GetPosition(), direction);
    if (bossScript->IsActive()) direction = MathConst::GetDirection(bulletPosition, bossScript->GetPosition());
    return bossScript->IsActive();
}
