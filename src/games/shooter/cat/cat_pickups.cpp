/*
 * Manages the levels of the cat's items and what happens when it picks something up. Changes of
 * level go through SetLevel, which recalculates the derived values, health and the list of
 * raisable types together. UpgradeItem receives a pickup and either raises a level or passes a
 * bonus on to TakeBonus. The animations for power-up, score and healing share one routine, a
 * sprite and a text, so a new one stops the last and clears what it may have left. Levels are
 * stored under type + 1.
 */
#include <numeric>

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "games/shooter/play/spectrum_score.h"
#include "platform/device/chance.h"
#include "platform/physics/collider2d.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

using Store = Spectrum_Playerprefs;

// Cat indices count from 1, so 0 means that no cat is selected; several methods then leave the
// store alone.
static int Selected() {
    return Spectrum_Define::selectedCatIndex;
}

// ---- Levels

void Spectrum_Cat::SetLevel(int itemType, int level) {
    items.levels.at(size_t(itemType)) = level;
    // The old maximum has to be read before Apply overwrites it. Going from health level 0 to 1
    // raises it from 1000 to 1200, so a cat with 700 then has 900.
    int formerMax = items.maxHP;
    items.Apply();
    // More room brings its health along; less room only takes what no longer fits.
    if (items.maxHP > formerMax) currentHP += items.maxHP - formerMax;
    currentHP = std::min(currentHP, items.maxHP);
    // The size is left alone at level 0, where areaSize is 0; switching the area off is up to
    // StopArea.
    if (itemType == CatItems::AREA && level > 0) {
        bigCatSprite->SetSize(items.areaSize, items.areaSize);
        bigCatCollider->SetSize(glm::vec2(float(items.areaSize)));
    }
    SetHpBar();
    // A type at its highest level leaves the list. One that drops below it again is added at the
    // end, and one already listed keeps its place.
    if (items.IsFull(itemType))
        std::erase(items.raisable, itemType);
    else if (std::ranges::find(items.raisable, itemType) == items.raisable.end())
        items.raisable.push_back(itemType);
}

void Spectrum_Cat::InitializeItems() {
    items = {};
    // Stored levels are brought into the valid range first, as nothing in SetLevel limits them.
    for (int type = 0; type < CatItems::COUNT; ++type)
        SetLevel(type, std::clamp(Store::GetCatBulletLevel(Selected(), type + 1), 0, CatItems::MaxLevel(type)));
    // The cat starts with full health, whatever the steps above made of it.
    currentHP = items.maxHP;
    SetHpBar();
    SetDebugText(exp->GetCurrExp());
}

void Spectrum_Cat::SaveItems() {
    if (!Selected()) return;
    for (int type = 0; type < CatItems::COUNT; ++type)
        Store::SetCatBulletLevel(Selected(), type + 1, items.Level(type));
    exp->SaveExp();
}

std::vector<int> Spectrum_Cat::GetItems() const {
    std::vector<int> owned;
    for (int type = 0; type < CatItems::COUNT; ++type)
        if (items.Level(type) > 0) owned.push_back(type);
    return owned;
}

int Spectrum_Cat::GetTotalItemLevel() const {
    return std::accumulate(items.levels.begin(), items.levels.end(), 0);
}

// A young cat is offered only what strengthens its shots.
std::vector<int> Spectrum_Cat::GetPowerupItemTypes() const {
    constexpr int YOUNG = 10, MOST_LEVELS = 20;
    // The limit on the sum of levels applies only above level 10; from a sum of 20 on, nothing
    // more is offered.
    if (exp->GetLevel() > YOUNG) return GetTotalItemLevel() >= MOST_LEVELS ? std::vector<int>() : items.raisable;
    std::vector<int> types = items.raisable;
    // This relies on the order of CatItems::Type, where the attacks and their rates come first.
    std::erase_if(types, [](int type) { return type > CatItems::AREA_RATE; });
    return types;
}

// ---- What it collects

// Of those that it touches in one frame only the first one counts.
Routine Spectrum_Cat::DelayUpgrade() {
    co_await EndOfFrame();
}

void Spectrum_Cat::UpgradeItem(int itemType) {
    if (m_upgradeDelay.IsRunning()) return;
    m_upgradeDelay = DelayUpgrade();
    // Numbers from COUNT on are bonuses without a level. They have to be sorted out before IsFull,
    // whose lookup would throw for them.
    if (itemType >= CatItems::COUNT) return TakeBonus(itemType);
    if (itemType < 0 || items.IsFull(itemType)) return;

    SetLevel(itemType, items.Level(itemType) + 1);
    PowerUp();
    // Only the first level starts an item. The four attacks, whose type is also their slot, get a
    // start time one second back, while recovery counts from now.
    if (items.Level(itemType) == 1) {
        double now = Time::RealSinceStart();
        if (itemType <= CatItems::AREA) m_shootStartTimes[size_t(itemType)] = now - 1;
        if (itemType == CatItems::RECOVERY) m_shootStartTimes[RECOVERY_SLOT] = now;
        if (itemType == CatItems::AREA) StartArea();
    }
    SetDebugText(exp->GetCurrExp());
}

void Spectrum_Cat::TakeBonus(int bonusType) {
    constexpr int POINTS[] = {10000, 5000, 1000};
    if (bonusType > CatItems::BARRIER) return;
    // The bonus types follow the order of POINTS, so SCORE_5000 gives index 1. Points have their
    // own animation and no sprite flying in.
    if (bonusType <= CatItems::SCORE_1000) return ScoreUp(POINTS[bonusType - CatItems::SCORE_10000]);
    bonusType == CatItems::BARRIER ? Barrier() : Heal();
    FlyIn(bonusType);
}

// Nothing stops it, so what it brings always arrives.
Routine Spectrum_Cat::FlyIn(int bonusType) {
    constexpr glm::vec3 FROM{0, 54, 0}, TO{0, 4, 0};
    // If no sprite can be taken, the flight is skipped and the effect comes at once.
    if (Ref<Sprite> sprite = m_itemSprites.Take()) {
        sprite->SetAlpha(1);
        ShowFrame(*sprite, Spectrum_Define::bonusItemNames.at(size_t(bonusType - CatItems::COUNT)));
        for (double start = Time::RealSinceStart(); Since(start) < 0.2; co_await NextFrame())
            sprite->Object().SetLocalPosition(glm::mix(FROM, TO, Since(start) / 0.2f));
        sprite->SetAlpha(0);
        m_itemSprites.GiveBack(sprite);
    }
    if (bonusType == CatItems::HEAL_ALL) Recover(items.maxHP);
    if (bonusType == CatItems::HEAL_HALF) Recover(items.maxHP / 2);
    if (bonusType != CatItems::BARRIER) co_return;
    // A new barrier starts full, even if a damaged one is still up.
    barrierHP = BARRIER_HP;
    hpBarrierGaugeSprite->SetFillAmount(1);
    ShowBarrier(true);
}

void Spectrum_Cat::ResetItem(int itemType) {
    if (items.Level(itemType) == 0) return;
    SetLevel(itemType, 0);
    if (itemType == CatItems::AREA) StopArea();
    // Stored right away, unlike the levels gained by UpgradeItem, which reach the store through
    // SaveItems.
    Store::SetCatBulletLevel(Selected(), itemType + 1, 0);
}

// ---- How that looks: one at a time

void Spectrum_Cat::PowerUp() {
    m_upgradeAnimation.Stop();
    m_upgradeAnimation = AnimatePowerUp();
}

Routine Spectrum_Cat::AnimatePowerUp() {
    constexpr float FRAME = 0.1f;
    powerUpSprite->Object().SetLocalPosition(powerUPSpritePosition);
    powerUpSprite->SetDepth(catSprite->Depth() - 1);
    powerUpSprite->SetAlpha(1);
    // A score animation may have been stopped before it could clear its text.
    scoreUpText->SetText("");
    musicPlayer->PlaySE(3);
    // The frames run first and the rest of the second is the fade. With five frames it begins at
    // 0.5, so at 0.75 the alpha is 0.5. Staying below this time also keeps the frame index within
    // the list.
    float fadesFrom = FRAME * float(powerUPSpriteNames.size());
    for (double start = Time::RealSinceStart();; co_await NextFrame()) {
        float time = Since(start);
        if (time >= 1) break;
        if (time < fadesFrom)
            ShowFrame(*powerUpSprite, powerUPSpriteNames[size_t(time / FRAME)]);
        else
            powerUpSprite->SetAlpha((1 - time) / (1 - fadesFrom));
    }
    powerUpSprite->SetAlpha(0);
}

void Spectrum_Cat::ScoreUp(int points) {
    m_upgradeAnimation.Stop();
    m_upgradeAnimation = AnimateScore(points);
}

Routine Spectrum_Cat::AnimateScore(int points) {
    // Hides the sprite that a stopped power-up or healing may have left visible.
    powerUpSprite->SetAlpha(0);
    scoreUpText->SetText(fmt::format("+{}", points));
    musicPlayer->PlaySE(3);
    for (double start = Time::RealSinceStart(); Since(start) < 1; co_await NextFrame())
        scoreUpUI->SetLocalPosition({0, 50 + 50 * Since(start), 0});
    score->AddScore(points);
    scoreUpText->SetText("");
}

void Spectrum_Cat::Heal() {
    m_upgradeAnimation.Stop();
    m_upgradeAnimation = AnimateHeal();
}

Routine Spectrum_Cat::AnimateHeal() {
    powerUpSprite->Object().SetLocalPosition(healSpritePosition);
    // Healing is drawn one step above the cat's depth, the power-up one step below.
    powerUpSprite->SetDepth(catSprite->Depth() + 1);
    powerUpSprite->SetAlpha(1);
    scoreUpText->SetText("");
    musicPlayer->PlaySE(9);
    co_await ShowFrames(powerUpSprite, healSpriteNames, 0.15f);
    powerUpSprite->SetAlpha(0);
}

void Spectrum_Cat::Barrier() {
    musicPlayer->PlaySE(10);
}

// ---- The area attack

void Spectrum_Cat::StartArea() {
    bigCatCollider->SetEnabled(true);
    m_area.Stop();
    m_area = AnimateArea();
}

void Spectrum_Cat::StopArea() {
    // The routine has to end before the alpha is cleared, or its next frame would show the sprite
    // again.
    m_area.Stop();
    bigCatSprite->SetAlpha(0);
    bigCatCollider->SetEnabled(false);
}

Routine Spectrum_Cat::AnimateArea() {
    for (double start = Time::RealSinceStart();; co_await NextFrame()) {
        // The phase runs from 0 to 1 in two seconds, and the alpha climbs from 0.4 to 1 and back.
        // After half a second the phase is 0.25 and the alpha 0.7.
        float phase = float(std::fmod(Time::RealSinceStart() - start, 2.0)) * 0.5f;
        bigCatSprite->SetAlpha(phase < 0.5f ? 0.4f + 1.2f * phase : 1 - 1.2f * (phase - 0.5f));
    }
}

// ---- By hand

void Spectrum_Cat::ResetItems() {
    if (!Selected()) return;
    items = {};
    // The fresh items have an empty raisable list; setting every type to 0 fills it in order and
    // refreshes the derived values.
    for (int type = 0; type < CatItems::COUNT; ++type) SetLevel(type, 0);
    SetLevel(Chance::Int(CatItems::STRAIGHT, CatItems::AREA + 1), 1);
    for (int type = 0; type < CatItems::COUNT; ++type)
        Store::SetCatBulletLevel(Selected(), type + 1, items.Level(type));
    exp->ResetLevel();
    exp->SetAlive(false);
    Store::SetCatHP(Selected(), Spectrum_Define::DEFAULT_HP);
    SetDebugText(exp->GetCurrExp());
}

int Spectrum_Cat::DebugLevelUp(int itemType) {
    return items.IsFull(itemType) ? items.Level(itemType) : DebugStep(itemType, 1);
}

int Spectrum_Cat::DebugLevelDown(int itemType) {
    return items.Level(itemType) == 0 ? 0 : DebugStep(itemType, -1);
}

// Expects a step that stays within the item's range, which both callers check first. The cat's own
// level moves along with the item's.
int Spectrum_Cat::DebugStep(int itemType, int step) {
    SetLevel(itemType, items.Level(itemType) + step);
    step > 0 ? exp->LevelUp(true) : exp->LevelDown(true);
    if (Selected()) {
        Store::SetCatBulletLevel(Selected(), itemType + 1, items.Level(itemType));
        exp->SaveExp();
    }
    SetDebugText(exp->GetCurrExp());
    return items.Level(itemType);
}
