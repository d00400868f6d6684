/*
 * Fits the dancers of either style to a boss fight: it picks a layout by their number, loads the
 * boss, and passes rages and deaths from EventHub on to the dancer of the slot. Each change of a
 * grave stone also starts a check that makes the screen lose the fight if nobody is found alive a
 * second later. The template's bodies stand in this source file, so both managers are instantiated
 * at its end.
 */
#include "modes/boss_fight/dancers/boss_fight_dancers.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/boss/grave_stone.h"
#include "modes/boss_fight/hud/defeat_monster_ui_manager.h"
#include "platform/scene/log.h"
#include "play/stage/dancers/char_ctrl_ingame.h"

REFLECT(CharManager_DefeatMonster_Classic, CharManager_Classic)
REFLECT(CharManager_DefeatMonster_Bubble, CharManager_Bubble)

template <class Base>
void BossFightDancers<Base>::OnCreate() {
    Base::OnCreate();
    EventHub::OnChangeGraveStone.Add(this, &BossFightDancers::ChangeGraveStone);
    EventHub::OnJudgeOutrage.Add(this, &BossFightDancers::JudgeOutrage);
}

// ---- Building

template <class Base>
void BossFightDancers<Base>::ChooseLayout() {
    constexpr size_t MOST = 6;
    size_t players = this->m_User.size();
    // A number out of range is logged but does not stop the loading: 7 would take the odd layout
    // and 0 the even one.
    if (players < 1 || players > MOST) Log::Error("CharManager_Bubble_Monster.Init(), m_User.Length : {}", players);
    this->UseLayout(players % 2 ? "Dummy/M_S_Dummy_Monster5" : "Dummy/M_S_Dummy_Monster6");
}

template <class Base>
void BossFightDancers<Base>::InitController(CharCtrl_Ingame& controller) {
    Base::InitController(controller);
    PrepareGraveStone(controller);
}

// There is no light to be set up.
template <class Base>
void BossFightDancers<Base>::LoadGenericAnimation() {
    for (const Ref<CharCtrl_Ingame>& dancer : this->Dancers())
        dancer->LoadGenericAnimation(this->m_Mode, dancer->m_userInfo->m_isMaster, false);
}

template <class Base>
Routine BossFightDancers<Base>::LoadExtras() {
    constexpr int MONSTER = 7;
    co_await this->Object().template Add<BossLoader>().Load(MONSTER, {PARTICLE_TYPE::AppearBoss});
}

// ---- Playing

template <class Base>
void BossFightDancers<Base>::JudgeOutrage(uint32_t mission, int slot, bool isBlocked) {
    Ref<DefeatMonster_UIManager> screen = DefeatMonster_UIManager::Find();
    // Without a screen the mission counts as one without a rage.
    if (Ref<CharCtrl_Ingame> dancer = this->GetCharCtrl(slot))
        dancer->JudgeOutrage(isBlocked, screen && screen->PreMissionIsOutrage(mission));
}

// Also when somebody has left, who may have been the last to live.
template <class Base>
void BossFightDancers<Base>::ChangeGraveStone(int slot) {
    constexpr float TAG_TO_CAMERA = 180;
    if (Ref<CharCtrl_Ingame> dancer = this->GetCharCtrl(slot)) dancer->ChangeZombie(TAG_TO_CAMERA);
    LoseGame();
}

template <class Base>
Routine BossFightDancers<Base>::LoseGame() {
    // The dancers are looked at after the wait, so what counts is who lives then, not who lived at
    // the event. If no dancers are left at all, the loop finds nobody alive and the fight is lost.
    co_await Seconds(1);
    for (const auto& [slot, dancer] : this->m_CharCtrl)
        if (!dancer->m_isZombie) co_return;
    // Deaths close together start several checks. Only the first Lose has an effect, as SetResult
    // refuses once the fight is decided.
    if (Ref<DefeatMonster_UIManager> screen = DefeatMonster_UIManager::Find()) screen->Lose();
}

template class BossFightDancers<CharManager_Classic>;
template class BossFightDancers<CharManager_Bubble>;
