/*
 * Lends orbs of experience out of a pool and takes them back once they are collected or lost. A
 * routine for each orb in play moves it and looks at its absorbed flag every frame; a contact does
 * little more than set that flag. The orb then flies to the cat, sounds, and hops to the gauge,
 * where its worth is granted and it returns to the pool. A lamp is a shot target that, once hit,
 * has the pool drop an orb of its kind.
 */
#include "games/shooter/foes/spectrum_xp.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/foes/field_object.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/device/chance.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_XP, Component, FIELDS(ui, brightUI, col))
REFLECT(Spectrum_XP_Pool, Component)
REFLECT(Spectrum_XP_Trigger, ShotTarget, FIELDS(ui, col, target))

using Define = Spectrum_Define;

static void ShowScaled(Sprite& sprite, const std::string& name, float scale) {
    ShowFrame(sprite, name);
    sprite.SetSize(int(float(sprite.Width()) * scale), int(float(sprite.Height()) * scale));
}

// ---- An orb

void Spectrum_XP::SetXP(int index, glm::vec3 position, float sizeScale, float expRate, float areaRate) {
    auto kind = size_t(index);
    col->SetOffset(Define::xpOffsets.at(kind));
    // The cat's reach widens the orb's own circle: kind 0 at size 1 with an `areaRate` of 0.5 gets
    // 6 + 18 = 24. It is fixed at release, so orbs already out keep the old reach.
    col->SetRadius(Define::xpRadius.at(kind) * sizeScale + areaRate * 36);
    ShowScaled(*ui, Define::xpNames.at(kind), sizeScale);
    ShowScaled(*brightUI, Define::xpBrightNames.at(kind), sizeScale);
    brightUI->SetAlpha(0);
    levelUp = false;
    // For a level-up orb GetExp leaves `exp` as its former use had it, so `levelUp` has to be
    // looked at before `exp`, as Grant does.
    Define::GetExp(index, exp, levelUp);
    exp = int(float(exp) * expRate);
    isAbsorbed = false;
    Object().SetLocalPosition(position);
    FieldObject::BringIn(*ui, *col, Define::itemLayer);
}

void Spectrum_XP::Bright(bool isBright) {
    brightUI->SetAlpha(isBright ? 1 : 0);
}

void Spectrum_XP::PutAway() {
    FieldObject::PutAway(*ui, *col);
    isAbsorbed = false;
}

void Spectrum_XP::LeavePlay() {
    Object().SetLayer(Define::lowerUILayer);
    col->SetEnabled(false);
}

// Doesn't ask who touches it: MeetingLayers lets the item layer meet only the player's and the
// area's. The collider is off after the first contact, so a second one changes nothing.
void Spectrum_XP::OnTriggerEnter2D(Collider2D&) {
    if (!col->IsEnabled()) return;
    LeavePlay();
    isAbsorbed = true;
}

// ---- The pool

void Spectrum_XP_Pool::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    catExp = PartOfScreen<Spectrum_CatExp>(*this);
    boss = PartOfScreen<Spectrum_Boss>(*this);
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    m_orbs.Fill(Object().GetAllInChildren<Spectrum_XP>(true));
}

int Spectrum_XP_Pool::KindOf(int phase, int chance) {
    // From the rarest kind on.
    constexpr int ODDS[][4] = {{21, 121, 1121, 4121}, {6, 31, 531, 2031}, {11, 61, 811, 3061}};
    if (phase < 1 || phase > 3) return 0;
    const auto& odds = ODDS[phase - 1];
    // Finds the first limit above `chance` and counts back from 4. In phase 1, 20 gives 4, the
    // level-up; 21 gives 3, 1121 gives 1, and from 4121 on it is 0.
    return int(odds + 4 - std::ranges::upper_bound(odds, chance));
}

int Spectrum_XP_Pool::GetRandomIndex(int phase) const {
    return KindOf(phase, Chance::Cosmetic().Int(0, 10000));
}

Ref<Spectrum_XP> Spectrum_XP_Pool::Release(int index, glm::vec3 position, float sizeScale, float expRate) {
    Ref<Spectrum_XP> orb = m_orbs.Take();
    if (orb) orb->SetXP(index, position, sizeScale, expRate, cat->GetAreaRate());
    return orb;
}

void Spectrum_XP_Pool::DropXP(glm::vec3 position, int phase, int index, bool isDrop, float sizeScale, float expRate) {
    if (Ref<Spectrum_XP> orb = Release(index < 0 ? GetRandomIndex(phase) : index, position, sizeScale, expRate))
        Drop(orb, isDrop);
}

Routine Spectrum_XP_Pool::Drop(Ref<Spectrum_XP> orb, bool isDrop) {
    constexpr float SPEED = 160;
    glm::vec3 from = orb->Object().LocalPosition();
    for (FlightTime time; !orb->IsAbsorbed(); co_await NextFrame()) {
        if (!isDrop) continue;
        // Reckoned from the start and not added up by frames, so the frame rate doesn't change the
        // fall: from a height of 0 it passes the cutline of -700 after 4.375 seconds.
        glm::vec3 place = from - glm::vec3(0, SPEED * time.Seconds(), 0);
        orb->Object().SetLocalPosition(place);
        if (place.y >= Define::CUTLINE) continue;
        RestoreXP(orb);
        co_return;
    }
    co_await Collect(orb, 600);
}

void Spectrum_XP_Pool::FollowTarget(Ref<SceneObject> target, int phase, float sizeScale, float expRate) {
    if (Ref<Spectrum_XP> orb = Release(GetRandomIndex(phase), target->LocalPosition(), sizeScale, expRate))
        Follow(orb, target);
}

// The orb still stands where its holder was a frame ago, so the distance is the holder's last
// step. One of more than 720 counts as a jump, and the orb goes back without a reward.
Routine Spectrum_XP_Pool::Follow(Ref<Spectrum_XP> orb, Ref<SceneObject> target) {
    for (; !orb->IsAbsorbed(); co_await NextFrame()) {
        // Its holder was put elsewhere.
        if (glm::distance(orb->Object().LocalPosition(), target->LocalPosition()) > Define::FULL_WIDTH) {
            RestoreXP(orb);
            co_return;
        }
        orb->Object().SetLocalPosition(target->LocalPosition());
    }
    co_await Collect(orb, 575);
}

Routine Spectrum_XP_Pool::Collect(Ref<Spectrum_XP> orb, float gaugeHeight) {
    co_await DrawIntoCat(&orb->Object(), cat);
    // The sound comes before the hop and the points after it, so IsLevelUp is asked while this
    // orb's points are not yet added.
    PlayReward(orb->IsLevelUp(), orb->Exp());
    co_await HopIntoGauge(orb, gaugeHeight);
}

Routine Spectrum_XP_Pool::HopIntoGauge(Ref<Spectrum_XP> orb, float gaugeHeight) {
    constexpr float DURATION = 0.2f;
    for (FlightTime time; time.Seconds() < DURATION; co_await NextFrame())
        orb->Object().SetLocalPosition({300, glm::mix(625.f, gaugeHeight, time.Part(DURATION)), 0});
    Grant(orb->IsLevelUp(), orb->Exp());
    RestoreXP(orb);
}

void Spectrum_XP_Pool::BossXPAnimate(int index) {
    if (Ref<Spectrum_XP> orb = Release(index, boss->GetPosition(), 1, 1)) RiseFromBoss(orb);
}

Routine Spectrum_XP_Pool::RiseFromBoss(Ref<Spectrum_XP> orb) {
    constexpr float RISE = 0.2f, FADE = 0.5f;
    orb->LeavePlay();
    for (FlightTime time; time.Seconds() < RISE + FADE; co_await NextFrame()) {
        orb->Object().SetLocalPosition(boss->GetPosition() + glm::vec3(0, 100 + 30 * time.Part(RISE), 0));
        // During the rise this is above 1 and gets capped; at 0.45 seconds it is 1 - 0.25 / 0.5 =
        // 0.5.
        orb->Picture()->SetAlpha(std::min(1 - (time.Seconds() - RISE) / FADE, 1.f));
    }
    // The fade has left it all but invisible, and the hop has to be seen.
    orb->Picture()->SetAlpha(1);
    co_await HopIntoGauge(orb, 600);
}

void Spectrum_XP_Pool::PlayReward(bool levelUp, int exp) {
    constexpr int COLLECTED = 1, LEVEL_UP = 2;
    musicPlayer->PlaySE(levelUp || catExp->IsLevelUp(exp) ? LEVEL_UP : COLLECTED);
}

void Spectrum_XP_Pool::Grant(bool levelUp, int exp) {
    levelUp ? catExp->LevelUp(false) : catExp->AddExp(exp);
}

void Spectrum_XP_Pool::Bright(float targetTime) {
    m_glow.Stop();
    m_glow = Glow(double(targetTime));
}

Routine Spectrum_XP_Pool::Glow(double targetTime) {
    co_await Until([targetTime] { return Time::RealSinceStart() >= targetTime; });
    for (Ref<Spectrum_XP> orb : m_orbs.All()) orb->Bright(true);
    co_await RealSeconds(0.1);
    for (Ref<Spectrum_XP> orb : m_orbs.All()) orb->Bright(false);
}

void Spectrum_XP_Pool::RestoreXP(Ref<Spectrum_XP> xp) {
    xp->PutAway();
    m_orbs.GiveBack(xp);
}

void Spectrum_XP_Pool::RestoreAllXPs() {
    // Comes first, or a running Drop or Follow would go on moving an orb that is free again. Glow
    // may be cut off while the orbs are bright, hence the Bright(false) below.
    StopRoutines();
    for (Ref<Spectrum_XP> orb : m_orbs.All()) {
        orb->Bright(false);
        orb->PutAway();
    }
    m_orbs.Refill();
}

// ---- A lamp

void Spectrum_XP_Trigger::OnCreate() {
    ShotTarget::OnCreate();
    xpPool = PartOfScreen<Spectrum_XP_Pool>(*this);
    PutAway();
}

void Spectrum_XP_Trigger::SetXp(int index, bool isFollowing, Callback<void(Spectrum_XP_Trigger&)> disableAction) {
    constexpr float SCALE = 1.5f;
    auto kind = size_t(index);
    xpType = index;
    m_isFollowing = isFollowing;
    m_disableAction = std::move(disableAction);
    ShowScaled(*ui, Define::xpNames.at(kind), SCALE);
    col->SetOffset(Define::xpOffsets.at(kind));
    col->SetRadius(Define::xpRadius.at(kind) * SCALE);
    // A lamp that doesn't follow is placed only here, so SetPosition has to come before SetXp.
    Place();
    FieldObject::BringIn(*ui, *col, Define::enumyLayer);
    // It has the hit points of a single HIT, so the first shot ends it. It neither hurts the cat
    // nor scores.
    Arm(HIT, 0, 0);
}

void Spectrum_XP_Trigger::Place() {
    Object().SetLocalPosition(m_isFollowing ? target->LocalPosition() + addPosition : addPosition);
}

void Spectrum_XP_Trigger::OnFixedStep() {
    if (IsArmed() && m_isFollowing) Place();
}

void Spectrum_XP_Trigger::PutAway() {
    Disarm();
    FieldObject::PutAway(*ui, *col);
}

void Spectrum_XP_Trigger::OnWornDown() {
    glm::vec3 place = Object().LocalPosition();
    PutAway();
    // A kind of 0 or more leaves the phase unused. The rate of 2 doubles the points: kind 1 gives
    // 20 instead of 10.
    xpPool->DropXP(place, 0, xpType, true, 1.5f, 2);
    m_disableAction(*this);
}
