/*
 * Holds the state of one thrown bullet from one use of its pool to the next. ChargeBullet arms it
 * and sets its looks, and DischargeBullet, on wearing down or when the launcher clears it, puts it
 * away and raises exitBullet. The launcher reads that through IsExit and gives the bullet back.
 */
#include "games/shooter/foes/spectrum_bullet.h"

#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_effect_pool.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Bullet, ShotTarget, FIELDS(s, b, c))

void Spectrum_Bullet::OnCreate() {
    ShotTarget::OnCreate();
    boss = PartOfScreen<Spectrum_Boss>(*this);
    effectPool = PartOfScreen<Spectrum_EffectPool>(*this);
    xpPool = PartOfScreen<Spectrum_XP_Pool>(*this);
    s->SetFillDirection(PictureWidget::FillDirection::Vertical);
    s->SetInverted(true);
    // A bullet starts out discharged, ready for the pool.
    DischargeBullet(true);
}

void Spectrum_Bullet::ChargeBullet(const Charge& charge) {
    Arm(charge.hp, charge.power, charge.score, charge.isUnbeatable);
    m_isPrecious = charge.isPrecious;
    exitBullet = false;
    s->SetType(charge.isFilled ? PictureWidget::Type::Filled : PictureWidget::Type::Simple);
    s->SetColor({});
    s->SetDepth(charge.depth);
    // Also stops the pictures and the moving circle of its last use.
    SetSprite(charge.spriteName);
    SetScale(1);
    SetEulerAngle(0);
    SetLayer(charge.layer);
}

void Spectrum_Bullet::DischargeBullet(bool endGame) {
    Disarm();
    StopAnimation();
    exitBullet = true;
    // The flag is cleared as it is read, so discharging twice leaves one spark and one orb.
    if (std::exchange(m_isPrecious, false)) {
        glm::vec3 place = GetPosition();
        effectPool->SetEffect(place.x, place.y, place.z, true);
        if (!endGame) xpPool->DropXP(place, 3, -1, false);
    }
    b->SetEnabled(false);
    FieldObject::PutAway(*s, *c);
}

void Spectrum_Bullet::SetBoxCollider(glm::vec2 offset, glm::vec2 size) {
    c->SetEnabled(false);
    b->SetOffset(offset);
    b->SetSize(size);
    b->SetEnabled(true);
}

void Spectrum_Bullet::SetCircleCollider(glm::vec2 offset, float radius) {
    b->SetEnabled(false);
    c->SetOffset(offset);
    c->SetRadius(radius);
    c->SetEnabled(true);
}

// Hits on bullets count towards the boss's total too, but the phase is checked at the next hit on
// the boss.
void Spectrum_Bullet::OnHit() {
    boss->AddDamaged();
}

// ---- Its looks

void Spectrum_Bullet::SetAlpha(float alpha) {
    s->SetAlpha(alpha);
}

void Spectrum_Bullet::SetFillAmount(float fillAmount) {
    s->SetFillAmount(fillAmount);
}

int Spectrum_Bullet::GetSpriteHeight() const {
    return s->Height();
}

void Spectrum_Bullet::StopAnimation() {
    m_animation.Stop();
    m_circle.Stop();
}

void Spectrum_Bullet::SetSprite(const std::string& spriteName) {
    StopAnimation();
    ShowFrame(*s, spriteName);
}

void Spectrum_Bullet::AnimateSprite(std::vector<std::string> spriteNames, float interval,
                                    std::vector<glm::vec2> offsets) {
    StopAnimation();
    m_animation = ShowFrames(s, std::move(spriteNames), interval, true);
    // No offsets means a still circle; MoveCircle takes i modulo their number and can't run on an
    // empty list.
    if (!offsets.empty()) m_circle = MoveCircle(std::move(offsets), interval);
}

// Takes the list by value, as the routine outlives the call.
Routine Spectrum_Bullet::MoveCircle(std::vector<glm::vec2> offsets, float interval) {
    for (size_t i = 0;; i = (i + 1) % offsets.size()) {
        c->SetOffset(offsets[i]);
        co_await RealSeconds(interval);
    }
}
