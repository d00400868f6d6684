/*
 * Gives a piece its picture and physics from a table row and, if the tuning panel has dropped it,
 * keeps it from balancing or sticking. Init comes first, as the other methods use the row, body
 * and collider it sets. After that StopRigidBody makes the piece an icon, or IsPlay hands it to
 * the panel. The frame step watches for the moment it comes to rest, and the fixed step changes
 * its face and looks for pieces it has sunk into.
 */
#include "games/party/suika/suika_object.h"

#include "games/party/suika/suika_types.h"
#include "games/party/suika/tuning/test_panel.h"
#include "games/party/suika/whale/animal_picture.h"
#include "platform/physics/body2d.h"
#include "platform/physics/collider2d.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(SuikaObject, Component, FIELDS(m_picture, m_testLabel))

void SuikaObject::Init(SuikaTable::Row data) {
    m_table = data;
    m_picture->Show(data->Id);
    m_rigid = Object().Get<Body2D>();
    m_collider = Object().Get<CircleCollider2D>();
    m_collider->SetRadius(GetRadius());
    m_rigid->SetDrag(SuikaINI::DEFAULT_LINE_DRAG);
    m_rigid->SetSpinDrag(data->angularDrag);
    m_rigid->SetContinuous(true);
    m_rigid->SetInterpolated(true);
    if (m_testLabel) m_testLabel->Object().SetActive(false);
    Tune();
}

// Reads the row anew each time, so changed values reach a piece that already exists. The radius
// isn't among them: Init sets it.
void SuikaObject::Tune() {
    m_rigid->SetMass(m_table->mass);
    m_collider->Material() = {.friction = m_table->friction, .bounciness = m_table->bouns};
}

void SuikaObject::StopRigidBody() {
    m_state = CREATE_STATE::ICON;
    m_rigid->SetEnabled(false);
    m_collider->SetEnabled(false);
}

void SuikaObject::IsPlay(CREATE_STATE state, Ref<TestPanel> panel) {
    m_state = state;
    m_panel = panel;
    // A dropped piece takes a number from the panel, so this state needs one.
    if (state == CREATE_STATE::DROP_CREATE) Object().SetName(Name() + std::to_string(panel->GetUID()));
}

void SuikaObject::PlayAlpha(bool isForward, float time) {
    m_picture->Body()->SetAlpha(isForward ? 0 : 1);
    TweenAlpha::Begin(Object(), time, isForward ? 1 : 0);
}

SuikaObject::AABB SuikaObject::GetAABB(float margin) const {
    glm::vec3 at = Object().LocalPosition();
    // With a size of 40 and a margin of 2 the reach is 22: a piece at x 10 covers -12 to 32.
    float reach = GetRadius() + margin;
    return {at.x - reach, at.y - reach, at.x + reach, at.y + reach};
}

// ---- A dropped piece

void SuikaObject::OnFrame() {
    constexpr float AT_REST = 0.005f;
    if (IsIcon() || !m_panel) return;
    bool isMoving = glm::length(m_rigid->Velocity()) >= AT_REST;
    // True only in the frame in which movement turns into rest, so a resting piece isn't pushed
    // again and again.
    if (std::exchange(m_isMoved, isMoving) && !isMoving) NudgeOffTheTop();
}

// Nothing stays on the very top of another one.
void SuikaObject::NudgeOffTheTop() {
    constexpr float MARGIN = 2, BALANCED = 0.2f;
    glm::vec3 at = Object().LocalPosition();
    for (const Ref<SuikaObject>& other : m_panel->GetCrashObject(*this, MARGIN)) {
        glm::vec3 below = other->Object().LocalPosition();
        if (below.y > at.y) continue;
        // A neighbour further down and more than 0.2 to the side means the piece isn't balanced,
        // and the search ends. At x 50 above one at 50.1 it is pushed left, towards the middle; at
        // 0 or below it goes right.
        if (std::abs(below.x - at.x) > BALANCED) return;
        m_rigid->AddForce({at.x > 0 ? -1 : 1, 0});
    }
}

void SuikaObject::OnFixedStep() {
    constexpr float BETWEEN_FACES = 0.25f, BELOW_THE_LINE = 2;
    if (IsIcon() || !m_panel) return;
    m_faceChangeDurationTime -= Time::FixedDelta();
    if (m_faceChangeDurationTime <= 0) {
        m_faceChangeDurationTime = BETWEEN_FACES;
        m_picture->ShowFace(m_table->Id, m_isMoved ? AnimalPicture::SHAKEN : AnimalPicture::RESTING);
    }
    if (m_testLabel) m_testLabel->Object().SetActive(m_panel->IsOpen());
    // Stays set once the whole piece has been 2 below the guide line, even if it is pushed up
    // again later. From then on it counts as alive.
    if (!m_isFirst) m_isFirst = GetAABB().maxY < m_panel->GuideLine() - BELOW_THE_LINE;
    if (m_isFirst && Time::SinceStart() >= m_nextAdjustResizeTime) CheckResting();
}

void SuikaObject::CheckResting() {
    m_nextAdjustResizeTime = Time::SinceStart() + double(TestPanel::RESIZE_TIME);
    Ref<SuikaObject> stuck = m_panel->GetHighestStuckObject(*this);
    // Of two stuck pieces the higher one swells. The lower one, or both at equal height, leaves it
    // be.
    if (!stuck || m_pulse.IsRunning() || Object().LocalPosition().y <= stuck->Object().LocalPosition().y) return;
    m_pulse = PulseColliders(stuck);
}

// Two pieces that have sunk into each other push themselves apart.
Routine SuikaObject::PulseColliders(Ref<SuikaObject> stuck) {
    constexpr float SWELLS_TO = 1.1f, HALF_TIME = TestPanel::RESIZE_TIME / 2;
    for (float time = 0; time < 2 * HALF_TIME && stuck; time += Time::Delta()) {
        // Rises from 0 to 1 in the first half and falls back in the second. A radius of 20 becomes
        // 21 after a quarter of the time, 22 at the middle and 20 at the end.
        float part = std::min(time, 2 * HALF_TIME - time) / HALF_TIME;
        m_collider->SetRadius(GetRadius() * glm::mix(1.0f, SWELLS_TO, part));
        if (m_panel && m_panel->IsOpen()) m_picture->Body()->SetColor({1, 0, 0, 1});
        co_await NextFrame();
    }
    // Also reached early when the other piece disappears, so the radius and colour are put back in
    // that case too.
    m_collider->SetRadius(GetRadius());
    m_picture->Body()->SetColor({1, 1, 1, 1});
    // Lets the next fixed step look again without waiting.
    m_nextAdjustResizeTime = 0;
}
