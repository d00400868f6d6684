/*
 * Shows a target, moves it in, sweeps it from side to side and takes it out again. Visit does this
 * in one routine and ends the sweep when Dismiss has set its flag. Showing and hiding leave the
 * hit points as they are.
 */
#include "games/shooter/patterns/spectrum_object.h"

#include "games/shooter/kit/spectrum_define.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Object, ShotTarget, FIELDS(circleCollider, hp, score))

void Spectrum_Object::OnCreate() {
    ShotTarget::OnCreate();
    Object().Get<Sprite>()->DisableLayerCheck();
    // Armed for good: what a song has left of its hit points is there in the next one.
    Arm(hp, 0, score);
    SetActive(false);
}

void Spectrum_Object::SetActive(bool isActive) {
    // Layer, collider and alpha change together, so a hidden target cannot be touched.
    Object().SetLayer(isActive ? Spectrum_Define::enumyLayer : Spectrum_Define::lowerUILayer);
    circleCollider->SetEnabled(isActive);
    Object().Get<Sprite>()->SetAlpha(isActive ? 1 : 0);
}

glm::vec3 Spectrum_Object::GetPosition() const {
    return Object().LocalPosition();
}

Routine Spectrum_Object::Move(glm::vec3 to) {
    constexpr float DURATION = 0.5f;
    glm::vec3 from = GetPosition();
    for (FlightTime time; time.Seconds() < DURATION; co_await NextFrame())
        Object().SetLocalPosition(glm::mix(from, to, time.Part(DURATION)));
    // The loop ends before it draws the full way, so the goal is set exactly.
    Object().SetLocalPosition(to);
}

Routine Spectrum_Object::Visit(glm::vec3 outside, glm::vec3 entry) {
    constexpr float LIMIT = 300;
    // Cleared only here: a Dismiss during the way in still counts and skips the sweep, while one
    // made before the visit is lost.
    m_isDismissed = false;
    Object().SetLocalPosition(outside);
    SetActive(true);
    co_await Move(entry);
    for (Sweep sweep(entry.x, LIMIT); !m_isDismissed; co_await NextFrame())
        Object().SetLocalPosition({sweep.X(), entry.y, 0});
    // Out by the nearer side, if it came from one.
    glm::vec3 way = outside - entry;
    if (GetPosition().x > 0) way.x = -way.x;
    co_await Move(GetPosition() + way);
    TakeBack(outside);
}

void Spectrum_Object::TakeBack(glm::vec3 outside) {
    SetActive(false);
    Object().SetLocalPosition(outside);
}
