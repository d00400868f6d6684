/*
 * Runs a thunder cloud that threatens the cat in two ways. Notes make PlayPattern send out bolts
 * in turn, each a faint warning bar first and a harmful strike a second later. The cloud also lets
 * bubbles fall, with an orb as the cloud's action or with thunder on a timer in hell mode. Bubbles
 * come from one pool, and Restore puts them back after their fall, caught or missed. The visit of
 * the cloud sets how long its animation and the thunder go on.
 */
#include "games/shooter/patterns/spectrum_pattern_lighting_bolt.h"

#include "core/rules/math_const.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_trigger.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/patterns/spectrum_object.h"
#include "platform/device/chance.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Pattern_ThunderBubble, Component, FIELDS(circleCollider, bubbleSprite, itemSprite))
REFLECT(Spectrum_Pattern_LightingBolt, Spectrum_Pattern,
        FIELDS(thunderCloudObject, thunderCloudSprite, thunderCloudSpriteNames, bubbleSpriteName,
               bubbleThnderSpriteName, thunderBubblePower, thunderBoltPower, lightingBoltGroup, target,
               lightingBoltSpriteNames, lightingBoltLoopSpriteNames))

using Define = Spectrum_Define;

static constexpr glm::vec3 CLOUD_REST{-560, 620, 0}, CLOUD_ENTRY{0, 620, 0};

// ---- A bubble

void Spectrum_Pattern_ThunderBubble::Set(glm::vec3 position, const std::string& bubble, const std::string& item,
                                         float radius) {
    Object().SetLocalPosition(position);
    ShowFrame(*bubbleSprite, bubble);
    ShowFrame(*itemSprite, item);
    circleCollider->SetRadius(radius);
    SetActive(true);
    // Bubbles are used again. A flag left from the last catch would end the next fall at once and
    // count it as caught.
    isAbsorbed = false;
}

void Spectrum_Pattern_ThunderBubble::SetXP(glm::vec3 position, int kind, const std::string& spriteName,
                                           float areaRate) {
    levelUp = false;
    Define::GetExp(kind, exp, levelUp);
    // The wider the cat's area, the easier the catch: a rate of 0 gives a radius of 23, and 0.5
    // gives 41.
    Set(position, spriteName, Define::xpNames.at(size_t(kind)), areaRate * 36 + 23);
}

// Leaves exp and levelUp as an earlier orb set them; DropThunder does not read them.
void Spectrum_Pattern_ThunderBubble::SetThunder(glm::vec3 position, const std::string& spriteName) {
    Set(position, spriteName, "thunderbolt", 23);
}

void Spectrum_Pattern_ThunderBubble::SetActive(bool isActive) {
    if (isActive)
        FieldObject::BringIn(*bubbleSprite, *circleCollider, Define::itemLayer);
    else
        FieldObject::PutAway(*bubbleSprite, *circleCollider);
}

// Only notes the contact. Fall sees the flag at its next check, and the routine waiting for it
// deals out the reward or the damage.
void Spectrum_Pattern_ThunderBubble::OnTriggerEnter2D(Collider2D&) {
    Object().SetLayer(Define::lowerUILayer);
    isAbsorbed = true;
}

// ---- The pattern

void Spectrum_Pattern_LightingBolt::OnCreate() {
    Spectrum_Pattern::OnCreate();
    thunderCloudObject->SetAction({this, &Spectrum_Pattern_LightingBolt::DropXPBubble});
    objects = {&thunderCloudObject->Object()};
    m_bubbles.Fill(Object().GetAllInChildren<Spectrum_Pattern_ThunderBubble>(true));
    // Each child of the group is one bolt: it needs a child named as below for the warning, and a
    // trigger whose object carries the strike's sprite and collider.
    for (Ref<SceneObject> root : lightingBoltGroup->Children()) {
        Ref<Spectrum_Trigger> strike = root->GetInChildren<Spectrum_Trigger>(true);
        strike->SetAction({this, [this](Spectrum_Trigger&) { cat->ReduceHP(thunderBoltPower); }});
        m_bolts.push_back({root,
                           root->FindChild("Lighting Bolt Bar Sprite")->Get<Sprite>(),
                           strike->Object().Get<Sprite>(),
                           strike->Object().Get<Collider2D>(),
                           {}});
        m_bolts.back().strike->DisableLayerCheck();
        Hide(m_bolts.back());
    }
    thunderCloudObject->Object().SetLocalPosition(CLOUD_REST);
}

void Spectrum_Pattern_LightingBolt::DrawPattern() {
    isDrawing = true;
    m_visit.Stop();
    // The visit has to start before the animation, whose loop ends as soon as no visit is running.
    m_visit = thunderCloudObject->Visit(CLOUD_REST, CLOUD_ENTRY);
    m_animation.Stop();
    m_animation = AnimateCloud();
}

// The cloud leaves at once, and no more bolts are announced.
void Spectrum_Pattern_LightingBolt::DeletePattern() {
    // With isDrawing off, the pattern master passes on no more notes. A Strike already announced
    // does not look at this flag and runs to its end.
    isDrawing = false;
    thunderCloudObject->Dismiss();
}

void Spectrum_Pattern_LightingBolt::TakeBack() {
    isDrawing = false;
    StopRoutines();
    m_visit.Stop();
    thunderCloudObject->TakeBack(CLOUD_REST);
    // A routine stopped halfway does not reach its own Hide or Restore, so bolts and bubbles are
    // put away here and the pool is filled again.
    for (const Bolt& bolt : m_bolts) Hide(bolt);
    for (Bubble bubble : m_bubbles.All()) bubble->SetActive(false);
    m_bubbles.Refill();
}

Routine Spectrum_Pattern_LightingBolt::AnimateCloud() {
    constexpr size_t STEPS_TO_THUNDER = 15;
    for (size_t step = 1; m_visit.IsRunning(); ++step) {
        ShowFrame(*thunderCloudSprite, thunderCloudSpriteNames.at((step - 1) % thunderCloudSpriteNames.size()));
        co_await RealSeconds(0.2);
        // Fifteen steps of 0.2 s make one thunder bubble every 3 s. The visit is checked again
        // because it may have ended during the wait.
        if (step % STEPS_TO_THUNDER != 0 || !IsHell() || !m_visit.IsRunning()) continue;
        // With no bubble left in the pool, this turn is skipped.
        if (Bubble bubble = m_bubbles.Take()) DropThunder(bubble);
    }
}

// ---- Bolts

void Spectrum_Pattern_LightingBolt::PlayPattern(KeyNoteRecord note) {
    // Aims at a point 100 away from the target. The angle moves on by 30 degrees with each note,
    // plus a random part, so the bolts keep changing direction.
    glm::vec3 aim = MathConst::GetAngleDistancePosition(target, theta + float(Chance::Cosmetic().Int(15, 30)), 100);
    theta += 30;
    Bolt& bolt = m_bolts.at(lightingBoltIndex);
    // Bolts are used in a ring, so the next one is the one sent out longest ago. If it is still
    // busy, the note gets no bolt, though theta has already moved on.
    if (bolt.routine.IsRunning()) return;  // all are out
    bolt.routine = Strike(lightingBoltIndex, LineThrough(note->GetPos(), aim));
    lightingBoltIndex = (lightingBoltIndex + 1) % m_bolts.size();
}

// Gets the angle from the two points and the ends of the line from their midpoint. The result is
// the middle between the ends, because the root is placed there and turns about it.
Spectrum_Pattern_LightingBolt::BoltLine Spectrum_Pattern_LightingBolt::LineThrough(glm::vec3 note, glm::vec3 aim) {
    float angle = MathConst::GetTargetAngle(aim, note);
    glm::vec3 start(0), end(0);
    MathConst::GetLineStartEndPosition(angle, (note + aim) / 2.f, start, end);
    return {(start + end) / 2.f, angle};
}

void Spectrum_Pattern_LightingBolt::Hide(const Bolt& bolt) {
    bolt.bar->SetAlpha(0);
    bolt.strike->SetAlpha(0);
    bolt.collider->SetEnabled(false);
    bolt.collider->Object().SetLayer(Define::lowerUILayer);
}

Routine Spectrum_Pattern_LightingBolt::Strike(size_t index, BoltLine line) {
    const Bolt bolt = m_bolts[index];
    bolt.root->SetLocalPosition(line.middle);
    // An angle of 90 leaves the root unturned.
    bolt.root->SetLocalEuler({0, 0, line.angle - 90});
    bolt.bar->SetAlpha(0.3f);
    co_await RealSeconds(1);

    bolt.bar->SetAlpha(0);
    bolt.strike->SetAlpha(1);
    // The collider is switched on only now, so the warning bar does no harm during its second.
    bolt.collider->Object().SetLayer(Define::enumyObjectLayer);
    bolt.collider->SetEnabled(true);
    size_t first = lightingBoltSpriteNames.size();
    for (size_t frame = 0; frame < 5; ++frame) {
        bolt.strike->SetSpriteName(
            frame < first ? lightingBoltSpriteNames[frame]
                          : lightingBoltLoopSpriteNames.at((frame - first) % lightingBoltLoopSpriteNames.size()));
        co_await RealSeconds(0.1);
    }
    Hide(bolt);
}

// ---- Bubbles

void Spectrum_Pattern_LightingBolt::DropXPBubble(glm::vec3 position) {
    Bubble bubble = m_bubbles.Take();
    // An empty pool means no orb this time.
    if (!bubble) return;
    bubble->SetXP(position, xpPool->GetRandomIndex(2), bubbleSpriteName, cat->GetAreaRate());
    DropXP(bubble);
}

// Until it is touched or has left the field.
Routine Spectrum_Pattern_LightingBolt::Fall(Bubble bubble) {
    constexpr float SPEED = 240;
    // Each place is worked out from the start and the time passed, not from the last frame, so the
    // frame rate does not change the speed: after 0.5 s the bubble is 120 lower.
    glm::vec3 from = bubble->Object().LocalPosition();
    for (FlightTime time; !bubble->IsAbsorbed() && bubble->Object().LocalPosition().y >= Define::CUTLINE;
         co_await NextFrame())
        bubble->Object().SetLocalPosition(from - glm::vec3(0, SPEED * time.Seconds(), 0));
}

Routine Spectrum_Pattern_LightingBolt::DropXP(Bubble bubble) {
    co_await Fall(bubble);
    if (bubble->IsAbsorbed()) {
        // The reward waits until the bubble has been drawn into the cat. A missed bubble skips all
        // this and just goes back.
        co_await DrawIntoCat(&bubble->Object(), cat);
        xpPool->PlayReward(bubble->IsLevelUp(), bubble->Exp());
        xpPool->Grant(bubble->IsLevelUp(), bubble->Exp());
        cat->AddItem(1, "bubble");
    }
    Restore(bubble);
}

Routine Spectrum_Pattern_LightingBolt::DropThunder(Bubble bubble) {
    bubble->SetThunder(thunderCloudObject->GetPosition(), bubbleThnderSpriteName);
    co_await Fall(bubble);
    if (bubble->IsAbsorbed()) cat->ReduceHP(thunderBubblePower);
    Restore(bubble);
}

void Spectrum_Pattern_LightingBolt::Restore(Bubble bubble) {
    // Put away before it goes back, so that a bubble waiting in the pool is neither seen nor
    // touched.
    bubble->SetActive(false);
    m_bubbles.GiveBack(bubble);
}
