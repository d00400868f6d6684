/*
 * Adds Ruzizoz's messages to the common boss screen: shocks, weakened grades and team missions.
 * The manager plays a sound where there is one and hands the rest to the state part, the damage
 * number or a team's score. The state part clears itself before each message, so a new one
 * replaces the old instead of lying over it.
 */
#include "modes/explorer/hud/explorer_ruzizoz_ui_manager.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "modes/explorer/explorer_types.h"
#include "modes/explorer/hud/explorer_ui_score.h"
#include "modes/explorer/hud/judge_picture.h"
#include "modes/hit_time/damage_number_child.h"
#include "play/judge_types.h"

REFLECT(ExplorerRuzizoz_UIState, Explorer_UIState,
        FIELDS(OriginalJudgeSprite, DebuffSprite, bgSprite, AfterJudgeSprite, TargetSprite))
REFLECT(ExplorerRuzizoz_UIIntro, Explorer_UIIntro)
REFLECT(ExplorerRuzizoz_UIWarning, Explorer_UIWarning)
REFLECT(ExplorerRuzizoz_UIManager, Explorer_UIManager, FIELDS(HitDamageChild))

std::string ExplorerRuzizoz_UIIntro::Text() const {
    return TextManager::GetText(TextEnum::Explorer_RuzizozIntroText);
}

// ---- How the player has done

void ExplorerRuzizoz_UIState::Hide() {
    // The base stops the running timer and clears its own picture. Since Hide is virtual, the
    // base's OnPlay and HideSoon clear these five sprites as well.
    Explorer_UIState::Hide();
    for (const Ref<Sprite>& sprite : {OriginalJudgeSprite, DebuffSprite, bgSprite, AfterJudgeSprite, TargetSprite})
        sprite->SetAlpha(0);
}

void ExplorerRuzizoz_UIState::ShowDebuff(uint8_t judge, uint8_t after) {
    // The Bubble style has no picture of these two.
    bool isBubble = ExplorerScore::IsBubble();
    // Only the grade after the loss is swapped. The original one is drawn as it came.
    if (isBubble && after == int(MISSION_JUDGE::NORMAL)) after = int(MISSION_JUDGE::BAD);
    if (isBubble && after == int(MISSION_JUDGE::WOW)) after = int(MISSION_JUDGE::COOL);
    // Has to come before anything is shown, as it clears every sprite used below and stops an
    // older timer that would cut this message short.
    Hide();
    for (const Ref<Sprite>& sprite : {bgSprite, DebuffSprite}) sprite->SetAlpha(1);
    ShowJudge(*OriginalJudgeSprite, judge, {0.5f, 0.5f}, {0.5f, 0.5f});
    ShowJudge(*AfterJudgeSprite, after, {0.8f, 0.7f}, {0.7f, 0.7f});
    m_play = HideSoon();
}

void ExplorerRuzizoz_UIState::ShowTarget(uint8_t judge) {
    // OnPlay hides all the sprites first, so the grade must be drawn after it. The timer it starts
    // then takes both away after a second.
    OnPlay("Explorer_target");
    ShowJudge(*TargetSprite, judge, {0.7f, 0.7f}, {0.5f, 0.6f});
}

void ExplorerRuzizoz_UIState::ShowJudged(uint8_t judge) {
    Hide();
    ShowJudge(*StateSprite, judge, {1, 1}, {1, 1});
    m_play = HideSoon();
}

// ---- The screen

ExplorerRuzizoz_UIState& ExplorerRuzizoz_UIManager::State() const {
    // The cast isn't checked: StateUI must hold Ruzizoz's own state part, and ScoreObject likewise
    // his own scores.
    return static_cast<ExplorerRuzizoz_UIState&>(*StateUI);
}

void ExplorerRuzizoz_UIManager::GuardFail() {
    Play(eSoundEffect::Exp_Shockwave);
    StateUI->OnPlay("Monster_outrage_electric");
}

void ExplorerRuzizoz_UIManager::ResetElectric() {
    Play(eSoundEffect::Exp_Reset);
    StateUI->OnPlay("Monster_outrage_reset");
}

void ExplorerRuzizoz_UIManager::DebuffDamage(uint8_t judge, uint8_t after) {
    State().ShowDebuff(judge, after);
}

void ExplorerRuzizoz_UIManager::HitSetDamage(uint32_t damage) {
    // A hit time without damage shows no number.
    if (damage > 0) HitDamageChild->OnHitTimeDamage(damage);
}

void ExplorerRuzizoz_UIManager::Target(uint8_t judge) {
    Play(eSoundEffect::SE_BS_Siren);
    State().ShowTarget(judge);
}

void ExplorerRuzizoz_UIManager::SetStateTarget(uint8_t judge) {
    State().ShowJudged(judge);
}

void ExplorerRuzizoz_UIManager::OnTeamMission(size_t team, std::optional<uint8_t> target, bool isDead) {
    static_cast<ExplorerRuzizoz_UIScore&>(*ScoreObject.at(team)).OnTeamMission(target, isDead);
}
