/*
 * Fires shots from a ring of paired slots, one on each side, and lands each by its verdict.
 * OnParticle numbers a shot and starts Fly for it; RecvIndex numbers the verdicts by a counter of
 * its own, so the two meet only because both keep the same order. Fly waits for its number in
 * m_recvIndexList, lets the side that the verdict picks finish, and runs the callback.
 * m_waitIndexList has the shots that are still without a verdict.
 */
#include "games/ruradivove/kit/particle_pool_controller.h"

#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"

REFLECT(ParticlePoolController, Component, FIELDS(Enumy, User, DelayParticle, ExtinctionParticle))

static constexpr uint8_t SHOT_AT_USER = 0, SHOT_AT_ENUMY = 1;

// ---- One side

void ParticlePoolController::Side::Gather(const SceneObject& parent) {
    for (Ref<Animator> animator : parent.GetAllInChildren<Animator>(true)) {
        Slot slot{.animator = animator};
        slot.particles = animator->Object().GetAllInChildren<ParticleSystem>(true);
        // Remembered because charging and quenching change the flags; Fire puts them back.
        for (const Ref<ParticleSystem>& particles : slot.particles) slot.loops.push_back(particles->main.isLooping);
        slots.push_back(std::move(slot));
    }
    // The first slot's place serves as the start for the whole side.
    if (!slots.empty()) home = slots.front().animator->Object().Position();
}

void ParticlePoolController::Side::GoHome(Slot& slot) const {
    slot.animator->SetEnabled(false);
    slot.animator->Object().SetPosition(home);
}

// Undoes whatever the slot's last use has left: its place, its loop flags, and the speed of 0 from
// a wait or a quench.
void ParticlePoolController::Side::Fire(size_t index) {
    Slot& slot = slots[index];
    GoHome(slot);
    for (size_t i = 0; i < slot.particles.size(); ++i) slot.particles[i]->main.isLooping = slot.loops[i];
    if (!slot.particles.empty()) slot.particles.front()->Play();
    slot.animator->SetEnabled(true);
    slot.animator->Play("Shoot", 0);
    slot.animator->SetSpeed(1);
}

void ParticlePoolController::SetLooping(Slot& slot, bool loops) {
    for (const Ref<ParticleSystem>& particles : slot.particles) particles->main.isLooping = loops;
}

// It has lost, and ends where it is.
void ParticlePoolController::Quench(Slot& slot) {
    slot.animator->SetSpeed(0);
    if (slot.particles.empty()) return;
    slot.particles.front()->main.isLooping = false;
    slot.particles.front()->Clear();
}

// ---- The pool

void ParticlePoolController::OnCreate() {
    m_enumySide.Gather(*Enumy);
    m_userSide.Gather(*User);
    // Both sides are cut to the shorter one, so that one index fits both: 5 and 4 slots give a
    // ring of 4. Each side needs at least one slot, as the index is taken modulo the count.
    size_t count = std::min(m_enumySide.slots.size(), m_userSide.slots.size());
    m_enumySide.slots.resize(count);
    m_userSide.slots.resize(count);
}

void ParticlePoolController::OnParticle(bool onHit) {
    size_t slot = m_particleIndex;
    // After a missed note this side isn't fired and stays switched off. A Fly that still follows
    // an older shot of it ends through that.
    m_userSide.slots[slot].animator->SetEnabled(false);
    m_enumySide.Fire(slot);
    if (onHit) m_userSide.Fire(slot);
    m_waitIndexList.insert(m_keynoteIndex);
    // With 4 slots, slot 3 is followed by slot 0.
    m_particleIndex = (slot + 1) % m_enumySide.slots.size();
    // The shot gets the number that was just entered in m_waitIndexList; the counter moves on
    // afterwards.
    Fly(m_keynoteIndex++, slot, onHit);
}

// The ring index stays where it is, so the next OnParticle fires the very slot that glows here,
// and OnDischarge finds it as long as no shot comes between.
void ParticlePoolController::OnCharge() {
    for (Side* side : {&m_enumySide, &m_userSide}) {
        Slot& slot = side->slots[m_particleIndex];
        side->GoHome(slot);
        SetLooping(slot, true);
        if (!slot.particles.empty()) slot.particles.front()->Play();
    }
}

void ParticlePoolController::OnDischarge() {
    for (Side* side : {&m_enumySide, &m_userSide}) {
        Slot& slot = side->slots[m_particleIndex];
        SetLooping(slot, false);
        if (slot.particles.empty()) continue;
        slot.particles.front()->Clear();
        slot.particles.front()->Stop();
    }
}

// A verdict may come before its shot is half way. It then lies in the map until Fly gets there.
void ParticlePoolController::RecvIndex(uint8_t result, Landed callback, int damage, bool isDead) {
    this->isDead = isDead;
    m_recvIndexList[m_recvKeynoteIndex] = {result, std::move(callback), damage};
    m_waitIndexList.erase(m_recvKeynoteIndex++);
}

void ParticlePoolController::RecvParticle(uint8_t result, Landed callback, int damage, bool isDead) {
    // The shot must be entered first: RecvIndex removes its number from the waiting ones, and
    // would find nothing to remove in the other order.
    OnParticle(false);
    RecvIndex(result, std::move(callback), damage, isDead);
}

Routine ParticlePoolController::Fly(int shot, size_t slot, bool onHit) {
    constexpr float SLOW_MOTION = 0.3f;
    co_await Seconds(0.15);
    Slot &enumy = m_enumySide.slots[slot], &user = m_userSide.slots[slot];  // the ring never changes
    // The opponent's side sets the time for both, since it is fired for every shot, the player's
    // only for a hit.
    co_await Until([&enumy] { return enumy.animator->CurrentState().time >= 0.5f; });

    // The verdict is late, so both sides stand still in the air. The delay effect starts only when
    // no other verdict is at hand, and stops once no shot is waiting.
    if (!m_recvIndexList.contains(shot)) {
        enumy.animator->SetSpeed(0);
        user.animator->SetSpeed(0);
        if (m_recvIndexList.empty() && DelayParticle) DelayParticle->Play();
        co_await Until([this, shot] { return m_recvIndexList.contains(shot); });
    }
    if (m_waitIndexList.empty() && DelayParticle) DelayParticle->Stop();
    if (onHit && ExtinctionParticle) ExtinctionParticle->Play();
    if (isDead) Time::SetScale(SLOW_MOTION);

    uint8_t result = m_recvIndexList[shot].result;
    // 0 quenches the player's shot, 1 the opponent's, and 2 both, in which case the callback runs
    // without a further flight.
    if (result != SHOT_AT_USER) Quench(enumy);
    if (result != SHOT_AT_ENUMY) Quench(user);
    if (result == SHOT_AT_ENUMY || result == SHOT_AT_USER) {
        Slot& flying = result == SHOT_AT_ENUMY ? user : enumy;
        if (!flying.particles.empty()) flying.particles.front()->main.isLooping = false;
        // Needed after a late verdict, which had set the speed to 0.
        flying.animator->SetSpeed(1);
        // A disabled animator counts as landed, or a side that was never fired would keep the
        // verdict waiting.
        co_await Until(
            [&flying] { return !flying.animator->IsEnabled() || flying.animator->CurrentState().time >= 0.99f; });
    }
    // Taken out of the map before the call, so the callback finds this shot already settled.
    Verdict verdict = std::move(m_recvIndexList[shot]);
    m_recvIndexList.erase(shot);
    verdict.callback(verdict.damage);
}
