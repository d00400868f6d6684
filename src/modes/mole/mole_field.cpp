/*
 * Shows the moles in their holes, grades the taps on them and draws the score. Ingame_MoleManager
 * picks a free hole and hands it a type, a mission and a timing; from then on that MoleComponent
 * moves its mole by the game's clock. Each tap that a mole owes is told once, by OnClick or as a
 * miss by Settle, and m_hp counts those still open. Play must come before the first ShowMole,
 * because it gives the holes their clock and callback.
 */
#include "modes/mole/mole_field.h"

#include <numeric>

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "modes/mole/mole_list.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(MoleComponent, Component, FIELDS(Mole, Mask, Helmet, Punch, Light, Bonus, Bonus2), METHODS(OnClick))
REFLECT(ScoreSprite, Component, FIELDS(Sprites, SpriteNames))
REFLECT(Ingame_MoleManager, Component,
        FIELDS(m_themeAtlas, Moles, m_score, MainSprite, SpriteNames, Duration, m_moleScoreGlow, m_countDown, m_over))

static constexpr float BEST_DEPTH = 0.1f, GOOD_DEPTH = 0.3f;

// Sinking takes half as long as rising. With begin 9 and rise 1 the top is at 10, sinking starts
// at 10.5 and the mole is gone at 11; the depth is 0.1 at 9.9 and 0.2 at 10.6. Before begin it
// stays 1.
std::optional<float> MoleTiming::DepthAt(double time) const {
    double top = begin + rise, sinks = top + rise / 2, gone = sinks + rise / 2;
    if (time >= gone) return std::nullopt;
    if (time < top) return float(std::min((top - time) / rise, 1.0));
    return time < sinks ? 0 : float((time - sinks) / (gone - sinks));
}

// The depth doesn't matter for a mask. Any other mole that is tapped deeper than GOOD_DEPTH counts
// as a Miss, and the tap is used up all the same.
MoleTap GradeTap(MoleType mole, float depth) {
    if (mole == MoleType::Mask) return MoleTap::Masked;
    return depth <= BEST_DEPTH ? MoleTap::Best : depth <= GOOD_DEPTH ? MoleTap::Good : MoleTap::Miss;
}

// ---- A hole

void MoleComponent::OnCreate() {
    PlaceMole(1);
    for (const Ref<Sprite>& sprite : {Mask, Helmet, Punch, Light, Bonus, Bonus2}) sprite->SetAlpha(0);
}

void MoleComponent::SetGame(Callback<double()> clock, TellResult tell) {
    m_clock = std::move(clock);
    m_tell = std::move(tell);
}

// It may still hold one that came late in the mission before.
void MoleComponent::ShowMole(MoleType type, uint32_t mission, MoleTiming timing) {
    // Must come before m_mission changes, so that misses still owed go to the old mission.
    Settle();
    m_type = type;
    m_mission = mission;
    m_timing = timing;
    m_hp = TapsOwed(type);
    Mole->SetSpriteName(type == MoleType::Hat    ? "wiam_theme1_whack3"
                        : type == MoleType::Mask ? "wiam_theme1_whack1"
                                                 : "wiam_theme1_whack2");
    Mask->SetAlpha(type == MoleType::Mask);
    Helmet->SetAlpha(type == MoleType::Hat);
    Punch->SetAlpha(0);
    // Resets m_depth, so that PlaceMole sees the next best moment as a new one. OnFrame then
    // places the mole by the clock, and settles it at once if its time is already over.
    PlaceMole(1);
    OnFrame();
}

void MoleComponent::OnFrame() {
    if (!m_timing) return;
    std::optional<float> depth = m_timing->DepthAt(m_clock());
    PlaceMole(depth.value_or(1));
    if (!depth) Settle();
}

// The light goes on as the best moment begins, also for a helmet's second tap, and a tap in that moment puts it out.
void MoleComponent::PlaceMole(float depth) {
    constexpr float HIDDEN = -200;
    bool wasBest = std::exchange(m_depth, depth) <= BEST_DEPTH, isBest = depth <= BEST_DEPTH;
    Mole->Object().SetLocalPosition({0, HIDDEN * depth, 0});
    if (isBest != wasBest) Light->SetAlpha(isBest && m_hp > 0);
}

void MoleComponent::Settle() {
    m_timing.reset();
    // An untouched helmet tells two misses, a mole that got all its taps none.
    while (m_hp > 0) {
        --m_hp;
        m_tell({m_mission, MoleTap::Miss});
    }
}

void MoleComponent::OnClick() {
    // Also ignores taps on an empty hole, as Settle leaves m_hp at 0.
    if (m_hp == 0) return;
    // Must be read before m_hp drops. A helmet's second tap has a sprite and a routine of its own,
    // so its label doesn't cut the first one short.
    bool isSecond = m_type == MoleType::Hat && m_hp == 1;
    --m_hp;
    Light->SetAlpha(0);
    Punch->SetAlpha(1);
    // m_depth is from the last time the mole was placed, so the tap is graded by where it was
    // shown.
    MoleTap tap = GradeTap(m_type, m_depth);
    const char* label = tap == MoleTap::Best     ? "wiam_theme1_bonus3"
                        : tap == MoleTap::Good   ? "wiam_theme1_bonus1"
                        : tap == MoleTap::Masked ? "wiam_theme1_bonus5"
                                                 : "wiam_theme1_bonus0";
    Routine& bonus = m_bonuses[isSecond];
    bonus.Stop();
    bonus = IDrawBonus(label, isSecond ? Bonus2 : Bonus);
    SoundManager::Inst()->PlaySE(eSoundEffect::Monster_Hit);
    m_tell({m_mission, tap});
}

// The name is taken by value, since the routine goes on after the caller's string is gone. The
// label climbs from 80 towards 100, stays for half a second and fades.
Routine MoleComponent::IDrawBonus(std::string sprite, Ref<Sprite> bonus) {
    constexpr float LOW = 80, CLIMB = 20, SECONDS = 0.25f, STAY = 0.5f;
    bonus->SetSpriteName(sprite);
    bonus->SetAlpha(1);
    float x = bonus->Object().LocalPosition().x;
    for (float time = 0; time < SECONDS; time += Time::Delta()) {
        bonus->Object().SetLocalPosition({x, LOW + CLIMB * time / SECONDS, 0});
        co_await NextFrame();
    }
    co_await Seconds(STAY);
    for (float time = 0; time < SECONDS; time += Time::Delta()) {
        bonus->SetAlpha(1 - time / SECONDS);
        co_await NextFrame();
    }
    bonus->SetAlpha(0);
}

// ---- The score

bool ScoreSprite::SetScore(uint32_t score) {
    // m_currentScore starts at 0, so a first score of 0 changes nothing.
    if (std::exchange(m_currentScore, score) == score) return false;
    // With four sprites, 37 becomes 0037 and 12345 becomes 9999.
    std::string digits = fmt::format("{:0{}}", score, Sprites.size());
    if (digits.size() > Sprites.size()) digits.assign(Sprites.size(), '9');
    for (size_t i = 0; i < Sprites.size(); ++i) Sprites[i]->SetSpriteName(SpriteNames[size_t(digits[i] - '0')]);
    return true;
}

// ---- The field

Ref<Ingame_MoleManager> Ingame_MoleManager::Find() {
    return Scene::FindFirst<Ingame_MoleManager>();
}

void Ingame_MoleManager::OnCreate() {
    if (m_themeAtlas)
        for (const Ref<Sprite>& sprite : Object().GetAllInChildren<Sprite>(true)) sprite->SetAtlas(m_themeAtlas);
    m_moleScoreGlow->Object().Get<Sprite>()->SetAlpha(0);
    OnReset();
}

void Ingame_MoleManager::Play(float beat, Callback<double()> clock, TellResult tell) {
    for (const Ref<MoleComponent>& mole : Moles) mole->SetGame(clock, tell);
    m_moleScoreGlow->SetDuration(2 * beat);
    m_moleScoreGlow->SetEnabled(true);
}

void Ingame_MoleManager::TakeCountDown(SceneObject& countDown) {
    countDown.SetParent(m_countDown, false);
    countDown.SetLocalPosition(glm::vec3(0));
}

void Ingame_MoleManager::OnReset() {
    m_free.resize(Moles.size());
    std::iota(m_free.begin(), m_free.end(), 0);
}

// A drawn hole leaves m_free until OnReset, so the moles of a mission get different holes. There
// must be at least as many holes as moles in a mission, which is 8 when it is doubled.
void Ingame_MoleManager::ShowMole(MoleType type, uint32_t mission, MoleTiming timing) {
    auto hole = m_free.begin() + Chance::Int(0, int(m_free.size()));
    Moles[*hole]->ShowMole(type, mission, timing);
    m_free.erase(hole);
}

void Ingame_MoleManager::SetScore(uint32_t score) {
    if (!m_score->SetScore(score)) return;
    m_animation.Stop();
    m_animation = PlaySpriteAnimation();
}

Routine Ingame_MoleManager::PlaySpriteAnimation() {
    constexpr int LOOPS = 2;
    for (int loop = 0; loop < LOOPS; ++loop)
        for (size_t frame = 0; frame < SpriteNames.size(); ++frame) {
            MainSprite->SetSpriteName(SpriteNames[frame]);
            // With six names and a Duration of 0.6 each frame lasts 0.1 seconds, and both loops
            // together 1.2.
            co_await Seconds(Duration / float(SpriteNames.size()));
        }
    MainSprite->SetSpriteName(SpriteNames.front());
}
