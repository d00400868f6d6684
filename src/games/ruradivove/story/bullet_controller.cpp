/*
 * Runs a ring of bullets by the song's clock. SetBulletSpeed sets the wait and flight times that
 * OnFire relies on, and needs the slots that OnStart gathers. OnFire returns a slot index, with
 * which ReflectBullet, ReflectBulletCrazy or FailureBullet can end that flight early; left alone,
 * it ends by itself. Each slot holds a normal and a fever look that move together, and
 * m_bulletCount tells when the launcher may go back to its normal animation.
 */
#include "games/ruradivove/story/bullet_controller.h"

#include "games/ruradivove/story/launcher_controller.h"
#include "games/ruradivove/story/story_ingame_scene_controller.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"

REFLECT(BulletController, Component,
        FIELDS(IngameCon, Launcher, NormalBullet, FeverBullet, NormalBulletBodyName, FeverBulletBodyName,
               BulletAnimTime))

void BulletController::OnStart() {
    Gather(0, *NormalBullet, NormalBulletBodyName);
    Gather(1, *FeverBullet, FeverBulletBodyName);
    for (Slot& slot : m_slots) Show(slot, false);
}

void BulletController::Gather(size_t look, const SceneObject& parent, const std::string& bodyName) {
    std::vector<Ref<Animator>> animators = parent.GetAllInChildren<Animator>(true);
    // The normal bullets set the size of the ring, so they must be gathered first; surplus fever
    // bullets are left out.
    if (look == 0) m_slots.resize(animators.size());
    for (size_t i = 0; i < std::min(m_slots.size(), animators.size()); ++i) {
        const SceneObject& bullet = animators[i]->Object();
        m_slots[i].looks[look] = {animators[i], bullet.FindChild(bodyName), bullet.GetInChildren<Renderer>(true)};
    }
}

void BulletController::Show(Slot& slot, bool isShown) const {
    slot.isShown = isShown;
    // Look 1 is the fever one. Both keep flying and only the renderers switch, so a fever that
    // begins in mid-air changes the look without moving the bullet.
    for (size_t i = 0; i < slot.looks.size(); ++i) slot.looks[i].renderer->SetEnabled(isShown && m_isFever == (i == 1));
}

void BulletController::Freeze(Slot& slot) const {
    for (Look& look : slot.looks) look.animator->SetEnabled(false);
}

void BulletController::OnFever(bool isFever) {
    m_isFever = isFever;
    for (Slot& slot : m_slots) Show(slot, slot.isShown);
}

void BulletController::SetBulletSpeed() {
    float way = IngameCon->ApperTime + IngameCon->CrazyZoneMovingTime;
    // The flight gets its share of the time by distance: a launcher 30 away, with a MovingDistance
    // of 60 and a way of 2 seconds, gives 1 second of flight and 1 of waiting. The cap keeps the
    // wait from going negative.
    m_bulletMoveTime =
        std::min(glm::length(Launcher->TargetPosition + glm::vec3(1.5f, 0, 0)) * way / IngameCon->MovingDistance, way);
    m_waitTime = way - m_bulletMoveTime;
    // A BulletAnimTime of 1 and a flight of 0.5 give speed 2, so the animation ends as the bullet
    // arrives.
    float speed = BulletAnimTime / m_bulletMoveTime;
    StopRoutines();
    m_bulletCount = 0;
    for (Slot& slot : m_slots) {
        for (Look& look : slot.looks) look.animator->SetSpeed(speed);
        Show(slot, false);
    }
    Launcher->SetSpeed(speed);
    IngameCon->SetEnumySpeed(speed);
}

void BulletController::StopBullets() {
    StopRoutines();
    for (Slot& slot : m_slots) Freeze(slot);
}

void BulletController::LeaveAir() {
    // Compares before it subtracts, so this holds just when the last bullet leaves the air.
    if (m_bulletCount-- == 1) Launcher->NormalAnimation();
}

glm::vec3 BulletController::GetBulletPos(int bulletIndex, bool alwaysGetBody) const {
    const Look& look = m_slots[size_t(bulletIndex)].looks[0];
    return isCrazy && !alwaysGetBody ? look.animator->Object().Position() : look.body->Position();
}

// ---- Flights, by the song's clock

int BulletController::OnFire() {
    size_t index = m_index;
    m_index = (m_index + 1) % m_slots.size();
    ++m_bulletCount;
    m_slots[index].flight.Stop();
    m_slots[index].flight = Fly(index);
    return int(index);
}

Routine BulletController::Fly(size_t index) {
    // From the call to the end takes the whole way; a nearer launcher only waits longer before it
    // fires.
    float start = IngameCon->CurrentMusicTime() + m_waitTime, end = start + m_bulletMoveTime;
    co_await Until([this, start] { return IngameCon->CurrentMusicTime() >= start; });
    Slot& slot = m_slots[index];  // the ring never changes
    Show(slot, true);
    for (Look& look : slot.looks) {
        look.animator->Object().SetLocalPosition({0, 0, 0});
        look.animator->SetEnabled(true);
        look.animator->Play("Attack");
    }
    Launcher->AttackAnimation();
    co_await Until([this, end] { return IngameCon->CurrentMusicTime() >= end; });
    LeaveAir();
    Show(slot, false);
}

void BulletController::ReflectBullet(int bulletIndex) {
    Slot& slot = m_slots[size_t(bulletIndex)];
    // Stopping the flight first keeps Fly from calling LeaveAir for the same bullet as well.
    slot.flight.Stop();
    LeaveAir();
    Show(slot, true);
    isCrazy = false;
    // The animators must be off, or they would go on moving the bodies that ThrowBack now moves by
    // hand.
    Freeze(slot);
    slot.flight = ThrowBack(size_t(bulletIndex));
}

Routine BulletController::ThrowBack(size_t index) {
    constexpr glm::vec3 SPIN{0, 0, -30};
    Slot& slot = m_slots[index];
    // Both looks start from the normal one's place, so they stay together.
    glm::vec3 start = slot.looks[0].body->LocalPosition();
    float end = IngameCon->CurrentMusicTime() + 1, gone = 0;
    for (; IngameCon->CurrentMusicTime() < end; gone += Time::Delta()) {
        for (Look& look : slot.looks) {
            look.body->SetLocalPosition(start + gone * m_addPos);
            look.body->Rotate(SPIN);
        }
        co_await NextFrame();
    }
    Show(slot, false);
    Launcher->AddDamage(JudgeType::None);
}

// The runner's own effect carries it on.
void BulletController::ReflectBulletCrazy(int bulletIndex) {
    Slot& slot = m_slots[size_t(bulletIndex)];
    slot.flight.Stop();
    LeaveAir();
    Show(slot, false);
    // GetBulletPos reads this object while isCrazy is set, so it moves to where the body was.
    for (Look& look : slot.looks) look.animator->Object().SetLocalPosition(look.body->LocalPosition());
    isCrazy = true;
    // Not kept in the slot's flight, so the next shot from that slot doesn't cancel the damage.
    HitLauncher();
}

Routine BulletController::HitLauncher() {
    float end = IngameCon->CurrentMusicTime() + IngameCon->CrazyAnimPlayTime;
    co_await Until([this, end] { return IngameCon->CurrentMusicTime() >= end; });
    Launcher->AddDamage(JudgeType::Crazy);
}

// Unlike the two reflections, this ends the flight without damage to the launcher.
void BulletController::FailureBullet(int bulletIndex) {
    Slot& slot = m_slots[size_t(bulletIndex)];
    slot.flight.Stop();
    LeaveAir();
    isCrazy = false;
    Freeze(slot);
    Show(slot, false);
}
