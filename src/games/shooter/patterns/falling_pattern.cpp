/*
 * Runs a pool of falling targets. DropAll takes a free one at each interval, lists it as flying
 * and lets the derived class release it, which leads to Fall. However its flight ends, Leave puts
 * it away and Restore moves it from the flying list back to the pool. Notes reach only the targets
 * on that list.
 */
#include "games/shooter/patterns/falling_pattern.h"

#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/kit/spectrum_define.h"
#include "platform/ui/sprite.h"

REFLECT(FallingTarget, ShotTarget, FIELDS(m_picture, m_collider))
REFLECT(FallingPattern, Spectrum_Pattern)

void FallingTarget::OnCreate() {
    ShotTarget::OnCreate();
    m_pattern = Object().GetInParents<FallingPattern>(true);
    PutAway();
}

void FallingTarget::Fall(glm::vec3 from, float speed, float angle, float spin) {
    FieldObject::BringIn(*m_picture, *m_collider, Spectrum_Define::enumyLayer);
    m_fall = Drop(from, speed, angle, spin);
}

Routine FallingTarget::Drop(glm::vec3 from, float speed, float angle, float spin) {
    for (FlightTime time; !FieldObject::HasFallenOut(Object()); co_await NextFrame()) {
        Object().SetLocalPosition(from - glm::vec3(0, speed * time.Seconds(), 0));
        // Without spin the rotation is left alone, and the angle is not used.
        if (spin != 0) Object().SetLocalEuler({0, 0, angle + spin * time.Seconds()});
    }
    // Leave stops m_fall, which is this very routine, so it comes last.
    Leave();
}

void FallingTarget::OnTriggerEnter2D(Collider2D& other) {
    ShotTarget::OnTriggerEnter2D(other);
    // The base call may have worn the target down, and then it has left already. Being disarmed
    // keeps it from being given back twice.
    if (IsArmed() && other.Object().Tag() == Spectrum_Define::PLAYER_NAME) Leave();
}

void FallingTarget::Bright() {
    m_flare.Stop();
    m_flare = Flare();
}

void FallingTarget::PutAway() {
    Disarm();
    m_fall.Stop();
    m_flare.Stop();
    Hide();
}

void FallingTarget::Hide() {
    FieldObject::PutAway(*m_picture, *m_collider);
}

void FallingTarget::Leave() {
    PutAway();
    m_pattern->Restore(this);
}

void FallingPattern::OnCreate() {
    Spectrum_Pattern::OnCreate();
    m_targets.Fill(Object().GetAllInChildren<FallingTarget>(true));
    for (Ref<FallingTarget> target : m_targets.All()) objects.push_back(&target->Object());
}

// The first one at once. When all are out, a drop is left out.
Routine FallingPattern::DropAll(float interval) {
    for (;; co_await RealSeconds(double(interval))) {
        Ref<FallingTarget> target = m_targets.Take();
        if (!target) continue;
        // Listed before its release, so that Restore finds it however soon it leaves.
        m_flying.push_back(target);
        Release(*target);
    }
}

void FallingPattern::Restore(Ref<FallingTarget> target) {
    std::erase(m_flying, target);
    m_targets.GiveBack(target);
}

void FallingPattern::PlayPattern(KeyNoteRecord) {
    for (Ref<FallingTarget> target : m_flying) target->Bright();
}

void FallingPattern::TakeBack() {
    // First of all, so that nothing new is dropped during the clearing.
    StopRoutines();
    // PutAway does not give a target back, so the pool and the flying list are reset as a whole
    // below.
    for (Ref<FallingTarget> target : m_targets.All()) target->PutAway();
    m_targets.Refill();
    m_flying.clear();
    isDrawing = false;
}
