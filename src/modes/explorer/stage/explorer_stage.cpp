/*
 * Runs the floor of an explorer fight beside the dance manager on the same object. Build creates
 * the effects, Seat puts the players on their places and finds the own team, TakeTurn stores a
 * turn and OnTrap later plays the effects of the teams it endangers. Scores go to the dancers'
 * heads, and deaths and departures meet in CheckDeadUser, which ends the match.
 * ExplorerRuzizozStage keeps this course and replaces the effects, the boss, the rule for danger
 * and what counts as success.
 */
#include "modes/explorer/stage/explorer_stage.h"

#include "avatar/model/user_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/boss/boss_loader.h"
#include "modes/boss/grave_stone.h"
#include "modes/explorer/match/explorer_main_manager.h"
#include "platform/stage/particle_system.h"
#include "platform/template/templates.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(ExplorerStage, Component)
REFLECT(ExplorerRuzizozStage, ExplorerStage)

void ExplorerStage::OnCreate() {
    m_dancers = Object().Get<CharManager_Ingame>();
    EventHub::OnChangeGraveStone.Add(this, &ExplorerStage::ChangeGraveStone);
}

// ---- Building

void ExplorerStage::Build(const std::vector<Ref<SceneObject>>& places) {
    m_trapEffect = MakeEffects("SpecialModel/Explorer_effect_hole", places);
    m_healEffect = MakeEffects("SpecialModel/Explorer_effect_heal", places);
}

// Each between the two of its team.
ExplorerStage::Effects ExplorerStage::MakeEffects(const std::string& name,
                                                  const std::vector<Ref<SceneObject>>& places) {
    constexpr float OVER_THE_FLOOR = 0.01f;
    Effects effects;
    for (size_t team = 0; team < effects.size(); ++team) {
        // Team 0 is between places 0 and 1, team 2 between 4 and 5, so at() throws if fewer than
        // six are given.
        glm::vec3 middle = (places.at(2 * team)->Position() + places.at(2 * team + 1)->Position()) / 2.f;
        effects[team] = Templates::Create(name, &Object());
        if (effects[team]) effects[team]->SetPosition({middle.x, OVER_THE_FLOOR, middle.z});
    }
    return effects;
}

void ExplorerStage::Prepare(CharCtrl_Ingame& dancer) {
    PrepareGraveStone(dancer);
}

Routine ExplorerStage::LoadBoss() {
    constexpr int BOSS = 8;
    co_await Object().Add<BossLoader>().Load(BOSS, {PARTICLE_TYPE::AppearBoss});
}

ExplorersBySlot ExplorerStage::Seat(const std::vector<std::shared_ptr<ExplorerData>>& explorers) {
    ExplorersBySlot seated;
    for (const std::shared_ptr<ExplorerData>& explorer : explorers) {
        auto user = m_dancers->UserOf(explorer->UID);
        // An explorer without a user gets no entry in the result, so whoever reads it must expect
        // gaps.
        if (!user) continue;
        seated[uint8_t(user->m_SlotNum)] = explorer;
        if (IsOwnSlot(user->m_SlotNum)) m_ownTeam = explorer->TEAM;
        // The two of a team get neighbouring places, matching the pairs that MakeEffects takes the
        // middle of: CLASS 1 of TEAM 1 gives 1 + 2 - 3 = 0, CLASS 2 of TEAM 3 gives 2 + 6 - 3 = 5.
        m_dancers->SetPos(user->m_SlotNum, explorer->CLASS + 2 * explorer->TEAM - 3);
    }
    return seated;
}

// ---- Under their feet

void ExplorerStage::Play(const Ref<SceneObject>& effect) {
    if (!effect) return;
    for (const Ref<ParticleSystem>& particles : effect->GetAllInChildren<ParticleSystem>()) particles->Play(false);
}

void ExplorerStage::Stop(const Ref<SceneObject>& effect) {
    if (!effect) return;
    for (const Ref<ParticleSystem>& particles : effect->GetAllInChildren<ParticleSystem>()) particles->Stop(false);
}

void ExplorerStage::StopEffects() {
    for (const Ref<SceneObject>& effect : m_trapEffect) Stop(effect);
}

void ExplorerStage::TakeTurn(const ExplorerTurn& turn) {
    // The trap effects of all teams stop, whoever was in danger, so nothing of the last turn plays
    // on into the new one.
    StopEffects();
    m_turn = turn;
}

void ExplorerStage::OnTrap() {
    for (size_t team = 0; team < m_trapEffect.size(); ++team)
        if (IsInDanger(m_turn.teams[team])) Play(m_trapEffect[team]);
}

// ---- Over their heads

void ExplorerStage::ShowScore(const ExplorerData& explorer, const ExplorerScore& score) {
    Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(score.slot);
    if (!dancer || !score.IsTurnOf(explorer)) return;
    dancer->JudgeExplorer(explorer.IsDealer(), score.IsGood(), false);
    // Only a healer's success goes further. The effect shows under whichever team it is, the sound
    // is for the own team alone.
    if (explorer.IsDealer() || !score.IsGood()) return;
    if (m_ownTeam == explorer.TEAM) SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Save);
    Play(m_healEffect[explorer.Team()]);
}

void ExplorerStage::MarkHitTime(const ExplorerData& explorer, uint8_t slot) {
    if (Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(slot))
        dancer->JudgeExplorer(explorer.IsDealer(), true, true);
}

// ---- The fallen

void ExplorerStage::Bury(CharCtrl_Ingame& dancer) {
    constexpr float TAG_TO_CAMERA = 180;
    dancer.ChangeZombie(TAG_TO_CAMERA);
}

void ExplorerStage::ChangeGraveStone(int slot) {
    if (slot < 0) return;  // a board has changed
    // The dancer is changed before the count, since the count may end the match. A slot without a
    // dancer counts all the same.
    if (Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(slot)) Bury(*dancer);
    CheckDeadUser(slot);
}

void ExplorerStage::CheckDeadUser(int slot) {
    // Whoever dies and then leaves is counted once. With six in Info() the sixth different slot
    // ends the match.
    if (std::ranges::count(m_deadUserList, slot)) return;
    m_deadUserList.push_back(slot);
    Ref<Explorer_MainManager> match = Explorer_MainManager::Find();
    if (match && m_deadUserList.size() == m_dancers->Info().size()) match->GameOver();
}

// ---- Ruzizoz

void ExplorerRuzizozStage::Build(const std::vector<Ref<SceneObject>>& places) {
    // No heal effects are made, and ShowScore below plays none.
    m_trapEffect = MakeEffects("SpecialModel/Explorer_Ruzizoz_lighting_effect", places);
}

void ExplorerRuzizozStage::Prepare(CharCtrl_Ingame& dancer) {
    PrepareGraveStone(dancer, ELECTRIC_STONES);
}

Routine ExplorerRuzizozStage::LoadBoss() {
    constexpr int RUZIZOZ = 9;
    using enum PARTICLE_TYPE;
    co_await Object().Add<BossLoader>().Load(RUZIZOZ, {AppearBoss_Ruzizoz, ThorEffect_Ruzizoz});
}

bool ExplorerRuzizozStage::IsInDanger(const ExplorerTurn::Team& team) const {
    constexpr uint8_t MOST_ELECTRIC = 3;
    return team.life == MOST_ELECTRIC || team.IsMarked();
}

bool ExplorerRuzizozStage::Succeeds(const ExplorerData& explorer, const ExplorerScore& score) const {
    const ExplorerTurn::Team& team = m_turn.teams[explorer.Team()];
    // A marked team has to meet exactly its target, so any other judgement fails, and being
    // debuffed makes no difference then.
    if (team.IsMarked()) return score.judge == team.target;
    if (score.isDebuffed && !ExplorerScore::IsBubble()) return false;
    // Only dealers from EXTREME_LEVEL upwards pass true here; a healer is measured alike on every
    // level.
    return score.IsGood(explorer.IsDealer() && Explorer_MainManager::Level() >= Explorer_MainManager::EXTREME_LEVEL);
}

void ExplorerRuzizozStage::ShowScore(const ExplorerData& explorer, const ExplorerScore& score) {
    Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(score.slot);
    if (dancer && score.IsTurnOf(explorer))
        dancer->JudgeExplorerRuzizoz(explorer.IsDealer(), Succeeds(explorer, score), false);
}

void ExplorerRuzizozStage::MarkHitTime(const ExplorerData& explorer, uint8_t slot) {
    if (Ref<CharCtrl_Ingame> dancer = m_dancers->GetCharCtrl(slot))
        dancer->JudgeExplorerRuzizoz(explorer.IsDealer(), true, true);
}

void ExplorerRuzizozStage::Bury(CharCtrl_Ingame& dancer) {
    dancer.Ruzizoz_ChangeZombie();
}
