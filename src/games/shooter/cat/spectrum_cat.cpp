/*
 * Sets up the cat, steers it and carries it from song to song. Finger and stick both write
 * addPosition, the step that OnFixedStep adds and keeps within the limits, while automatic
 * movement shifts the position itself. HoldingCat takes away steering, shooting and colliders, and
 * ReleaseCat gives them back; ResetCat stops the running routines and restores full health.
 * OnCreate has to run first, because it fills the pools and finds the parts the rest relies on.
 */
#include "games/shooter/cat/spectrum_cat.h"

#include "core/rules/custom_function_math.h"
#include "games/shooter/cat/spectrum_cat_bullet.h"
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_shake_camera.h"
#include "games/shooter/kit/target_search.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "games/shooter/play/spectrum_score.h"
#include "platform/device/chance.h"
#include "platform/physics/collider2d.h"
#include "platform/render/window.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"

REFLECT(Spectrum_Cat, Component,
        FIELDS(cat, controllerBodyTransform, controllerHeadTransform, scoreUpUI, itemSpritePool, catBulletPooling,
               catSprite, controllerBody, shieldSprite, stunSprite, effectSprite, powerUpSprite, bigCatSprite,
               hpBarBaseSprite, hpBarSprite, hpBarrierSprite, hpBarrierGaugeSprite, catCollider, headAreaCollider,
               bodyAreaCollider, bigCatCollider, scoreUpText, debugLabel, stunSpriteNames, powerUPSpriteNames,
               healSpriteNames, hpBarSpriteNames, powerUPSpritePosition, healSpritePosition, onDebugLabel),
        METHODS(OnAutoMoving, OffController))

// A step of the stick and of automatic movement, for each fixed step.
static constexpr float DEFAULT_MOVEMENT = 6;

static void PutOnLayer(Sprite& sprite, int layer) {
    sprite.DisableLayerCheck();
    sprite.Object().SetLayer(layer);
}

void Spectrum_Cat::OnCreate() {
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    score = PartOfScreen<Spectrum_Score>(*this);
    exp = PartOfScreen<Spectrum_CatExp>(*this);
    shakeCam = PartOfScreen<Spectrum_ShakeCamera>(*this);
    m_targets = Object().Root().GetAllInChildren<ShotTargets>(true);
    for (Ref<Sprite> sprite : {shieldSprite, stunSprite, powerUpSprite, effectSprite, controllerBody})
        sprite->SetAlpha(0);
    scoreUpText->SetText("");

    // No slot can fire until its start time is replaced by a real one, as ShootBullet does for the
    // items the cat owns.
    m_shootStartTimes.fill(std::numeric_limits<float>::max());
    m_bullets.Fill(catBulletPooling->GetAllInChildren<Spectrum_CatBullet>(true));
    for (Ref<Spectrum_CatBullet> bullet : m_bullets.All()) {
        bullet->DisableLayerCheck();
        // Every bullet starts unseen, with its collider off and parked below the field, the same
        // state in which a volley returns it.
        bullet->DischargeBullet();
    }
    m_itemSprites.Fill(itemSpritePool->GetAllInChildren<Sprite>(true));
    for (Ref<Sprite> sprite : m_itemSprites.All()) sprite->SetAlpha(0);

    PutOnLayer(*catSprite, Spectrum_Define::playerLayer);
    PutOnLayer(*bigCatSprite, Spectrum_Define::bulletLayer);
    headAreaCollider->Object().SetLayer(Spectrum_Define::areaLayer);
    bodyAreaCollider->Object().SetLayer(Spectrum_Define::areaLayer);
    StopArea();
    ShowBarrier(false);
}

void Spectrum_Cat::SetAlpha(float alpha) {
    catSprite->SetAlpha(alpha);
}

void Spectrum_Cat::SetEnableCollider(bool isEnabled) {
    // The big cat's collider is not among these, so switching them leaves it as it is.
    for (Ref<CircleCollider2D> collider : {catCollider, headAreaCollider, bodyAreaCollider})
        collider->SetEnabled(isEnabled);
}

// ---- Where it looks

void Spectrum_Cat::SetDirectionSprite(int direction) {
    using Define = Spectrum_Define;
    // The front pictures are the fallback: they also serve an idle cat whenever the chance below
    // doesn't pick the idle ones.
    const Define::CatSprites* sprites = &Define::frontSprites;
    if (direction == LEFT)
        sprites = &Define::leftSprites;
    else if (direction == RIGHT)
        sprites = &Define::rightSprites;
    else if (direction == BACK)
        sprites = &Define::backSprites;
    else if (direction != FRONT && Chance::Cosmetic().Int(0, 2) == 1)
        sprites = &Define::idleSprites;
    // An unknown cat type falls back to the nearest valid one instead of reading outside the
    // table.
    playingCatSprites = sprites->at(size_t(std::clamp(catType, 0, Define::CAT_TYPES - 1)));
    ShowFrame(*catSprite, playingCatSprites[0]);
    // The first picture is already showing, so AnimateFacing has to go on with the second.
    catSpriteFlag = true;
}

Routine Spectrum_Cat::AnimateFacing() {
    for (;; co_await RealSeconds(0.2)) {
        // The names are empty until a direction has been set for the first time.
        if (!playingCatSprites[0].empty()) ShowFrame(*catSprite, playingCatSprites[catSpriteFlag]);
        catSpriteFlag = !catSpriteFlag;
    }
}

// ---- Steering

void Spectrum_Cat::OnFixedStep() {
    // Automatic movement doesn't depend on controllable; only being held stops it.
    if (autoMoving && !m_isHeld) MoveByItself();
    if (!controllable) return;
    int direction = ReadTouch();
    // Setting the same direction again would restart its two pictures, so only a change gets
    // through.
    if (direction != UNCHANGED && direction != controllDirection) {
        controllDirection = direction;
        SetDirectionSprite(direction);
    }
    // addPosition is not cleared here: the same step is added on each fixed step until the input
    // changes it.
    glm::vec3 position = GetPosition() + addPosition;
    position.x = std::clamp(position.x, -widthLimit, widthLimit);
    position.y = std::clamp(position.y, HEIGHT_UNDER, HEIGHT_UPPER);
    SetPosition(position);
}

void Spectrum_Cat::MoveByItself() {
    glm::vec3 position = GetPosition();
    position.x += DEFAULT_MOVEMENT * items.speedRate * (moveLeft ? -1.f : 1.f);
    // It turns only when heading outwards, and skips that step: at 228 with a limit of 230, a step
    // of 6 would reach 234, so it turns and next goes to 222. If the limit shrinks while the cat
    // is outside it, the second condition lets it walk back in rather than turn on each step.
    if (std::abs(position.x) > widthLimit && (position.x < 0) == moveLeft)
        moveLeft = !moveLeft;
    else
        SetPosition(position);
}

// The button's own touch may have ended the flight already.
void Spectrum_Cat::OnAutoMoving() {
    const std::shared_ptr<UiTouch>& touch = UiInput::CurrentTouch();
    // Pressing the button is also a touch, so ReadTouch may have switched the flight off before
    // this call; toggling again would switch it back on. The exchange forgets that finger, so the
    // next press toggles as usual.
    int ender = std::exchange(m_flightEnder, INT_MIN);
    if (!touch || touch->finger != ender) autoMoving = !autoMoving;
}

// Fingers change from frame to frame, and a frame may have no fixed step or several: a finger that wasn't seen before
// has just come down, whatever its phase.
int Spectrum_Cat::ReadTouch() {
    auto fingers = UiInput::Fingers();
    auto isUp = [](const UiInput::Finger& finger) {
        return finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Canceled;
    };
    auto steering = std::ranges::find(fingers, m_finger, &UiInput::Finger::finger);
    if (steering != fingers.end() && !isUp(*steering)) {
        // The position is compared as well, because a move may fall in a frame without a fixed
        // step. In a frame with several, the later ones see a moved finger at an unchanged place
        // and get a zero step, so one move isn't applied twice.
        bool rests = steering->phase != TouchPhase::Moved && steering->position == prevTouchPosition;
        return rests ? UNCHANGED : SteerTo(steering->position);  // one that rests repeats its last step
    }

    // The steering finger is gone or lifted. This clears it and remembers whether there was one,
    // which tells a takeover from a fresh touch.
    bool wasDown = std::exchange(m_finger, INT_MIN) != INT_MIN;
    auto next = std::ranges::find_if_not(fingers, isUp);
    if (next != fingers.end()) {
        m_finger = next->finger;
        // Measuring starts from where the new finger is, so the cat doesn't jump by the distance
        // between two fingers.
        prevTouchPosition = next->position;
        if (wasDown) return UNCHANGED;  // the second finger takes over
        // A fresh touch ends automatic flight, and the finger is noted for OnAutoMoving only if
        // there was a flight to end.
        m_flightEnder = std::exchange(autoMoving, false) ? m_finger : INT_MIN;
        addPosition = glm::vec3(0);
        return UNCHANGED;
    }
    if (!wasDown) return UNCHANGED;
    addPosition = glm::vec3(0);
    return IDLE;
}

int Spectrum_Cat::SteerTo(glm::vec2 touch) {
    glm::vec2 field(Spectrum_Define::FULL_WIDTH, Spectrum_Define::FULL_HEIGHT);
    // Turns screen distance into field distance: at a speed rate of 1, a swipe over a tenth of the
    // screen's width moves the cat by 7 percent of the field's width.
    glm::vec2 step = (touch - prevTouchPosition) * field / glm::vec2(ScreenSize()) * 0.7f * items.speedRate;
    prevTouchPosition = touch;
    addPosition = glm::vec3(step, 0);
    // The larger part of the move picks the picture. One of a single unit or less keeps the
    // present picture, so a trembling finger doesn't make it flicker.
    if (std::abs(step.x) < std::abs(step.y)) return step.y > 1 ? BACK : step.y < -1 ? FRONT : UNCHANGED;
    return step.x > 1 ? RIGHT : step.x < -1 ? LEFT : UNCHANGED;
}

void Spectrum_Cat::ForgetSteering() {
    m_finger = INT_MIN;
    controllDirection = IDLE;
    addPosition = glm::vec3(0);
}

void Spectrum_Cat::OnController(glm::vec3 position) {
    controllerBodyTransform->SetLocalPosition(position);
    controllerBody->SetAlpha(1 / 255.f);
    controllerHeadTransform->SetLocalPosition({0, 0, 0});
    controllerPosition = position;
    onController = true;
}

void Spectrum_Cat::SetControllerHeadPosition(glm::vec3 position) {
    constexpr float CONTROLLER_RADIUS = 50;
    if (!onController) return;
    glm::vec3 offset = position - controllerPosition;
    float length = glm::length(offset), step = DEFAULT_MOVEMENT * items.speedRate;
    // Guards against dividing by zero when the head is at the centre.
    glm::vec3 way = length > 0.00001f ? offset / length : glm::vec3(0);
    // Only the drawn head is kept within the radius; how far the stick is pushed doesn't change
    // the cat's speed.
    controllerHeadTransform->SetLocalPosition(length > CONTROLLER_RADIUS ? way * CONTROLLER_RADIUS : offset);
    if (way == glm::vec3(0)) {
        addPosition = {0, -step, 0};
        return;
    }
    // Measured from straight up, 0 to 180 degrees, so the sign of way.x has to tell right from
    // left.
    float angle = glm::degrees(std::acos(std::clamp(way.y, -1.f, 1.f)));
    // Splits the circle into eight directions. For a way of (0.6, 0.8) the angle is about 37
    // degrees, so both x and y get a full step and the cat moves diagonally.
    float x = angle >= 22.5f && angle <= 157.5f ? (way.x > 0 ? step : -step) : 0;
    float y = angle > 67.5f && angle < 112.5f ? 0 : (way.y > 0 ? step : -step);
    addPosition = {x, y, 0};
}

void Spectrum_Cat::OffController() {
    controllerBody->SetAlpha(0);
    onController = false;
    addPosition = glm::vec3(0);
}

// ---- From song to song

void Spectrum_Cat::ReadyToPlay() {
    // Ends the protection that MakeSafe gave; ResetCat leaves that flag alone.
    m_isSafe = false;
    m_facing.Stop();
    m_facing = AnimateFacing();
    if (items.Level(CatItems::AREA) > 0) StartArea();
}

void Spectrum_Cat::HoldingCat() {
    StopBullet();
    controllable = false;
    m_isHeld = true;
    SetEnableCollider(false);
    // Drops the last step, so the cat doesn't drift on once released. A finger still down then
    // counts as a new touch.
    ForgetSteering();
    m_holding.Stop();
    m_holding = MoveToCenter();
}

Routine Spectrum_Cat::MoveToCenter() {
    constexpr glm::vec3 TO{0, -200, 0};
    controllDirection = FRONT;
    SetDirectionSprite(FRONT);
    glm::vec3 from = GetPosition();
    effectSprite->SetAlpha(1);
    co_await RealSeconds(0.2);
    // Glides for one second of real time, whatever the frame rate.
    for (double start = Time::RealSinceStart(); Since(start) < 1; co_await NextFrame())
        SetPosition(glm::mix(from, TO, CustomFunction::GetAcceleratorIncreaseValue(Since(start), 0, 1, 2)));
    // The loop may end between two frames, so this puts the cat exactly on its place.
    SetPosition(TO);
}

void Spectrum_Cat::ReleaseCat() {
    // Has to stop first: a glide still under way would go on overwriting the player's steering.
    // The cat then stays where it has got to.
    m_holding.Stop();
    m_isHeld = false;
    effectSprite->SetAlpha(0);
    ShootBullet();
    controllable = true;
    SetEnableCollider(true);
}

void Spectrum_Cat::ResetCat() {
    // Stopped before the state below is cleared, so that none of them goes on changing it.
    for (Routine* routine : {&m_facing, &m_holding, &m_stun, &m_shield, &m_shooting}) routine->Stop();
    m_isHeld = unbeatable = onShield = controllable = autoMoving = false;
    for (Ref<Sprite> sprite : {shieldSprite, stunSprite, effectSprite}) sprite->SetAlpha(0);
    StopArea();
    StopAlarm();
    currentHP = items.maxHP;
    barrierHP = 0;
    ForgetSteering();
    ShowBarrier(false);
    // Comes after health and barrier have their new values, so that the bar is set from those.
    SetHpBar();
}

void Spectrum_Cat::SetDebugText(int expValue) {
    // Does nothing unless the label is both switched on and present. The recovery interval is not
    // among the four listed.
    if (!onDebugLabel || !debugLabel) return;
    debugLabel->SetText(fmt::format("MHP:{}\nCHP:{}\nEXP:{}\nDEF:{}\nDPS1:{}\nDPS2:{}\nDPS3:{}\nDPS4:{}", items.maxHP,
                                    currentHP, expValue, items.damageRate, items.shootIntervals[0],
                                    items.shootIntervals[1], items.shootIntervals[2], items.shootIntervals[3]));
}
