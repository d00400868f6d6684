/*
 * Directs the screen of a boss fight by passing each event to the parts that show it, often with a
 * sound. Intro, Appear and IngameStart open the fight in that order, turns and hit times follow,
 * and Win or Lose closes it. A hit time takes over the screen for a while, and its result comes
 * back through EndHitTime before the caller hears of it.
 */
#include "modes/explorer/hud/explorer_ui_manager.h"

#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "modes/explorer/explorer_types.h"
#include "modes/explorer/hud/explorer_ui_hit_time.h"
#include "modes/explorer/hud/explorer_ui_score.h"
#include "modes/hit_time/damage_number_child.h"
#include "platform/scene/scene.h"
#include "platform/stage/camera_effect.h"

REFLECT(Explorer_UIManager, Component,
        FIELDS(WarningUI, IntroUI, LifeUI, TurnUI, StateUI, OutrageUI, HitTimeUI, ScoreObject, MainDamageChild,
               DamageChildren))

void Explorer_UIManager::Play(eSoundEffect sound) {
    SoundManager::Inst()->PlaySE(sound);
}

void Explorer_UIManager::OnDestroy() {
    if (Ref<SoundManager> sound = SoundManager::Inst()) sound->StopSE(false, false);
    // The effect was added to the UI camera, outside this component, so it wouldn't go away with
    // it and the screen would stay gray.
    if (m_grayscale) Scene::Destroy(Ref<Component>(m_grayscale));
}

void Explorer_UIManager::SetMember(const ExplorerData& explorer, uint8_t slot, bool isOwn) {
    // Team() turns the numbers 1 to 3 into 0 to 2. A TEAM still at 0 would wrap to a huge index,
    // and at() would throw.
    Explorer_UIScore& team = *ScoreObject.at(explorer.Team());
    team.SetMember(explorer, slot);
    if (isOwn) team.OwnSlot();
}

// ---- The start

void Explorer_UIManager::Intro() {
    SoundManager::Inst()->PlaySE(eSoundEffect::Zombie_Siren, true);
    IntroUI->OnPlay(WarningUI);
}

void Explorer_UIManager::Appear() {
    SoundManager::Inst()->StopSE(false, false);
    LifeUI->Fill();
    // This also ends the warning glow, which the intro started together with its text.
    IntroUI->Hide();
}

void Explorer_UIManager::IngameStart() {
    TurnUI->SetActive(true);
    for (const Ref<Explorer_UIScore>& team : ScoreObject) team->SetActive(true);
}

// ---- Turns

void Explorer_UIManager::NextTurn(bool isDealerTurn, bool isOwnTurn) {
    if (OutrageUI->IsPlaying()) {
        OutrageUI->Hide();
        WarningUI->Hide();
    }
    TurnUI->OnPlay(isDealerTurn, isOwnTurn);
}

void Explorer_UIManager::Outrage(uint8_t phase, bool isLate) {
    Play(eSoundEffect::SE_BS_Siren);
    if (isLate)
        LifeUI->ChangeIcon(phase);
    else
        OutrageUI->OnPlay(LifeUI, phase);
    WarningUI->OnPlay(true);
}

void Explorer_UIManager::Trap() {
    Play(eSoundEffect::SE_BS_Siren);
    StateUI->OnPlay("Explorer_warning_trap");
}

void Explorer_UIManager::SetTrapUI(size_t team, bool isTrapped) {
    ScoreObject.at(team)->SetTrap(isTrapped);
}

void Explorer_UIManager::OnTrap() {
    for (const Ref<Explorer_UIScore>& team : ScoreObject) team->OnTrap();
}

bool Explorer_UIManager::IsTrap(size_t team) const {
    return ScoreObject.at(team)->IsTrap();
}

// ---- What has been done

void Explorer_UIManager::GuardSuccess() {
    Play(eSoundEffect::Explorer_Shield);
    StateUI->OnPlay("Monster_outrage_save");
}

void Explorer_UIManager::GuardFail() {
    StateUI->OnPlay("Monster_outrage_boom");
}

void Explorer_UIManager::Heal() {
    StateUI->OnPlay("Explorer_outrage_heal");
}

void Explorer_UIManager::SetDamage(size_t team, uint32_t damage, bool isOwn) {
    // The player's own damage has one fixed place, whatever the team. With zero damage no team is
    // even looked up.
    if (damage > 0) (isOwn ? MainDamageChild : DamageChildren.at(team))->OnDamage(damage);
}

void Explorer_UIManager::Attack(float from, float to) {
    LifeUI->OnPlay(from, to);
}

bool Explorer_UIManager::SetScoreLife(size_t team, uint8_t life) {
    return ScoreObject.at(team)->SetLife(life);
}

void Explorer_UIManager::DrawWarning(bool isDead) {
    if (isDead)
        WarningUI->OnDead();
    else
        WarningUI->OnPlay(false);
}

// ---- Hit times

void Explorer_UIManager::HitTime(bool isDealer, float time, Callback<void(float rate)> ended) {
    // The callback is kept here instead of being passed on, so that EndHitTime can bring the
    // boss's life back first.
    m_hitTimeEnded = std::move(ended);
    LifeUI->SetActive(false);
    // EndHitTime doesn't show this again. It returns with the next NextTurn, whose OnPlay makes
    // both sprites visible.
    TurnUI->SetActive(false);
    StateUI->Hide();
    HitTimeUI->OnPlay(isDealer, time, {this, &Explorer_UIManager::EndHitTime});
}

void Explorer_UIManager::EndHitTime(float rate) {
    LifeUI->SetActive(true);
    m_hitTimeEnded(rate);
}

void Explorer_UIManager::EndHitTimeEarly() {
    HitTimeUI->EndEarly();
}

void Explorer_UIManager::BreakOffHitTime() {
    // Only a hit time that was really broken off brings the bar back. Otherwise this call could
    // reveal it before Appear does.
    if (HitTimeUI->BreakOff()) LifeUI->SetActive(true);
}

// ---- The end

void Explorer_UIManager::ShowResult(const char* picture) {
    constexpr glm::vec3 BELOW{0, -200, 0};
    // Finish and not Hide, because Hide leaves the glow on once the player's team has fallen.
    WarningUI->Finish();
    TurnUI->SetActive(false);
    for (const Ref<Explorer_UIScore>& team : ScoreObject) team->SetActive(false);
    // Stay starts no timer, so the result isn't taken away after a second as other messages are.
    StateUI->Stay(picture, BELOW);
}

void Explorer_UIManager::Win() {
    ShowResult("rank_result_win");
    LifeUI->Drain();
}

void Explorer_UIManager::Lose() {
    ShowResult("rank_result_lose");
    // Kept so that OnDestroy can remove it.
    m_grayscale = UIManager::Inst()->UIRoot().FindChild("UICamera")->Add<GrayscaleEffect>();
}
