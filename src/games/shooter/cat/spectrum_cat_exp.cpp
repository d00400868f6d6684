/*
 * Turns gathered points into levels and shows them as a gauge and a two-digit number. SetState
 * reads the selected cat's level and points from the store; after that they change in memory, and
 * SaveExp or ResetLevel writes them back. currNeedExp belongs to the level, so whatever changes
 * the level fetches it anew before the gauge is drawn from it.
 */
#include "games/shooter/cat/spectrum_cat_exp.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_CatExp, Component,
        FIELDS(expBaseSprite, expGaugeSprite, levelNumber1, levelNumber2, levelNumberNames, needExps))

static constexpr const char *BASE_SPRITE = "LV_base", *BASE_SPRITE_GLOW = "LV_base_glow", *MANY_LEVELS = "LV_00";

void Spectrum_CatExp::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    dropItem = PartOfScreen<DropBoxes>(*this);
    SetState();
}

void Spectrum_CatExp::SetState() {
    level = Spectrum_Playerprefs::GetCatLevel(Spectrum_Define::selectedCatIndex);
    currExp = Spectrum_Playerprefs::GetCatExp(Spectrum_Define::selectedCatIndex);
    ChangeLevel(0, false);
}

// Levels past 20 go on needing what level 20 does, so needExps must hold 21 entries.
int Spectrum_CatExp::NeedFor(int ofLevel) const {
    constexpr int LAST = 20;
    return needExps.at(size_t(std::clamp(ofLevel, 0, LAST)));
}

// Cuts the fraction off: 3 points at a rate of 1.5 give 4.
int Spectrum_CatExp::WithRate(int points) const {
    return int(cat->GetEXPRate() * float(points));
}

void Spectrum_CatExp::AddExp(int addExp) {
    if (!isAlive) return;
    currExp += WithRate(addExp);
    if (currExp >= currNeedExp) {
        // One call brings one level at most, and the rest counts towards the next. With 90 of 100
        // points, 25 more leave 15.
        currExp -= currNeedExp;
        currNeedExp = NeedFor(++level);
        SetLevelSprite();
        if (dropItem) dropItem->DropItemBox();
    }
    SetExpGauge(true);
}

bool Spectrum_CatExp::IsLevelUp(int addExp) const {
    return currExp + WithRate(addExp) >= currNeedExp;
}

void Spectrum_CatExp::LevelUp(bool debug) {
    currExp = 0;
    ChangeLevel(1, !debug);
    if (!debug && dropItem) dropItem->DropItemBox();
}

// With 0 it redraws and keeps the points; any other step clears them and stops at level 1.
void Spectrum_CatExp::ChangeLevel(int by, bool glows) {
    if (by) currExp = 0;
    level = std::max(level + by, by ? 1 : 0);
    currNeedExp = NeedFor(level);
    SetLevelSprite();
    SetExpGauge(glows);
}

void Spectrum_CatExp::SaveExp() {
    Spectrum_Playerprefs::SetCatLevel(Spectrum_Define::selectedCatIndex, level);
    Spectrum_Playerprefs::SetCatExp(Spectrum_Define::selectedCatIndex, currExp);
}

void Spectrum_CatExp::ResetLevel() {
    level = 1;
    currExp = 0;
    ChangeLevel(0, false);
    SaveExp();
}

void Spectrum_CatExp::SetExpGauge(bool refreshBaseSprite) {
    expGaugeSprite->SetFillAmount(float(currExp) / float(std::max(currNeedExp, 1)));
    if (refreshBaseSprite) {
        // An earlier glow would otherwise end in the middle of the new one.
        m_glow.Stop();
        m_glow = Glow();
    }
    if (cat) cat->SetDebugText(currExp);
}

Routine Spectrum_CatExp::Glow() {
    expBaseSprite->SetSpriteName(BASE_SPRITE_GLOW);
    co_await RealSeconds(0.1);
    expBaseSprite->SetSpriteName(BASE_SPRITE);
}

void Spectrum_CatExp::SetLevelSprite() {
    auto show = [](Sprite& sprite, const std::string& name, float x) {
        ShowFrame(sprite, name);
        sprite.Object().SetLocalPosition({x, 4, 0});
    };
    // 37 shows as 3 and 7, and 5 as 0 and 5. From 100 on a single picture stands in the middle.
    bool hasDigits = level < 100;
    levelNumber2->SetAlpha(hasDigits ? 1 : 0);
    if (!hasDigits) return show(*levelNumber1, MANY_LEVELS, 0);
    show(*levelNumber1, levelNumberNames.at(size_t(level / 10)), -8);
    show(*levelNumber2, levelNumberNames.at(size_t(level % 10)), 9);
}
