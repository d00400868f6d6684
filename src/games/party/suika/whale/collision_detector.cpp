/*
 * Turns one piece's physics contacts into calls on the AnimalSpawner above it. A contact with
 * another body is tried in a fixed order, landing, merge, nail, push, and at most one of the last
 * three happens. The flags carry the state between events: m_isReached rises with the first
 * landing, m_isRebound lasts a moment after GrantRebound, and m_isCrashed closes the piece to
 * further contacts.
 */
#include "games/party/suika/whale/collision_detector.h"

#include "games/party/suika/whale/animal_picture.h"
#include "games/party/suika/whale/animal_spawner.h"
#include "platform/device/chance.h"
#include "platform/physics/body2d.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

REFLECT(CollisionDetector, Component, FIELDS(m_picture, m_forceMultiplier, m_animalType), METHODS(EndRebound))

namespace {
constexpr const char* BOTTOM_BOX_TAG = "Item";
constexpr const char* TOP_BOX_TAG = "Enumy";
constexpr int FIRST_TO_POP = 4, LAST_TO_ACT = 10;
}  // namespace

void CollisionDetector::OnCreate() {
    m_spawner = Object().GetInParents<AnimalSpawner>();
    m_picture->Show(m_animalType);
}

// ---- Touches

void CollisionDetector::Land() {
    // The exchange lets the spawner hear of a landing once per piece, however many contacts
    // follow.
    if (!std::exchange(m_isReached, true)) m_spawner->Reached(*this);
}

void CollisionDetector::OnCollisionEnter2D(const Collision2D& collision) {
    if (m_spawner->isSink() || m_isCrashed) return;
    Ref<Body2D> body = collision.OtherBody();
    // A collider without a body is part of the scenery, and there only the one with the bottom tag
    // counts as a landing.
    if (!body) {
        if (collision.other.Object().Tag() == BOTTOM_BOX_TAG) Land();
        return;
    }
    Land();
    Ref<CollisionDetector> other = body->Object().Get<CollisionDetector>();
    if (m_animalType == 0 || m_animalType > LAST_TO_ACT || !other) return;
    if (other->Type() == m_animalType && m_spawner->IsCombineAnimal(Id(), other->Id())) {
        Fadeout();
        return m_spawner->CombineAnimal(*this, *other);
    }
    // The nail's own call has returned above, as its type is 0, so a strike is handled from the
    // animal's side alone. The coin goes before the pop. A type 3 without a coin goes on to the
    // push.
    if (other->Type() == 0 && m_spawner->IsSharp(*other)) {
        if (m_spawner->GetLuckyCoin(m_animalType)) return m_spawner->LuckyCoin(*this, *other);
        if (m_animalType >= FIRST_TO_POP) return m_spawner->PopupAnimal(*this, *other);
    }
    if (m_isRebound) Push(*body);
}

void CollisionDetector::OnTriggerStay2D(Collider2D& other) {
    if (m_isReached && !m_isCrashed && !m_spawner->isSink() && other.Object().Tag() == TOP_BOX_TAG) m_spawner->Sink();
}

// It is gone in the next frame. Until then nothing touches it.
void CollisionDetector::Fadeout() {
    if (std::exchange(m_isCrashed, true)) return;
    Object().Get<Body2D>()->SetSimulated(false);
    Scene::Destroy(Object());
}

// ---- The push of a new animal

void CollisionDetector::GrantRebound() {
    constexpr float SECONDS = 0.04f;
    // Marked as landed from the start, a merged piece never reports Reached, yet it can already
    // sink the whale at the top.
    m_isReached = m_isRebound = true;
    CallLater("EndRebound", SECONDS);
}

void CollisionDetector::Push(Body2D& other) const {
    constexpr float WEAKEST = 0.25f, NOWHERE = 1e-5f;
    glm::vec2 way(other.Object().Position() - Object().Position());
    float length = glm::length(way);
    // Two centres in one place give no direction, and the division below would be by zero.
    if (length <= NOWHERE) return;
    way /= length;
    // Only pieces above are thrown, the steeper the stronger. With a way of (0.6, 0.8) and a draw
    // of 5 the strength is 4 and the impulse (2.4, 3.2); level or below, it is 0.
    float strength = Chance::Float(WEAKEST * m_forceMultiplier, m_forceMultiplier) * std::clamp(way.y, 0.0f, 1.0f);
    other.AddImpulse(way * strength);
}

// ---- The face

void CollisionDetector::PlayFacial(float playTime) {
    // An earlier shake has to end first, or Shake would take a displaced position for the place of
    // rest.
    StopFacial();
    m_playFacial = Shake(playTime);
}

Routine CollisionDetector::Shake(float playTime) {
    constexpr float SPEED = 40, ACROSS = 0.3f, UP = 0.15f;
    m_originalPosition = Object().LocalPosition();
    m_picture->ShowFace(m_animalType, AnimalPicture::SHAKEN);
    float swing = 0;
    for (float time = 0; time < playTime; time += Time::UnscaledDelta()) {
        swing += Time::UnscaledDelta() * SPEED;
        Object().SetLocalPosition(m_originalPosition + glm::vec3(ACROSS, UP, 0) * std::sin(swing));
        co_await NextFrame();
    }
    Object().SetLocalPosition(m_originalPosition);
    m_picture->ShowFace(m_animalType, AnimalPicture::RESTING);
}

void CollisionDetector::StopFacial() {
    // Only a running shake has a current m_originalPosition; restoring it at other times would
    // throw the piece back to an old place.
    if (m_playFacial.IsRunning()) Object().SetLocalPosition(m_originalPosition);
    m_playFacial.Stop();
    m_picture->ShowFace(m_animalType, AnimalPicture::RESTING);
}
