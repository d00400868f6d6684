/*
 * Ties the dancers to the events of a Classic song: scores bring fail dances and head reactions,
 * fever moves the camera and the spotlight, and a change at the top swaps two dancers. Init stores
 * the fail dances and builds the stage for the song's tempo. The position in the fail list is
 * shared by all slots.
 */
#include "play/classic/char_manager_classic.h"

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "play/classic/ingame_manager_classic.h"
#include "play/judge_types.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(CharManager_Classic, CharManager_Ingame)

void CharManager_Classic::OnCreate() {
    CharManager_Ingame::OnCreate();
    EventHub::OnFeverTime.Add(this, &CharManager_Classic::FeverTime);
    EventHub::OnChangeTop.Add(this, &CharManager_Classic::ChangeTop);
    EventHub::OnRecvScore.Add(this, &CharManager_Classic::Score);
}

void CharManager_Classic::Init(const PatternManager_Classic& pattern, std::vector<int> fail) {
    m_FailNum = std::move(fail);
    auto bpm = float(pattern.m_Keynote->BPM);
    LoadDanceTable(bpm, m_Mode);
    BuildStage(bpm);
}

void CharManager_Classic::InitController(CharCtrl_Ingame& controller) {
    controller.Init(m_Mode);
    LeadByTheSlot(controller);
}

void CharManager_Classic::LeadByTheSlot(CharCtrl_Ingame& controller) {
    // The loop calls for a dance as it opens the first slot's input.
    constexpr float BEATS_EARLY = 0.3f;
    // A tempo of 0 would mean a division by zero, so the lead is then left alone. At 120 BPM it is
    // 0.3 * 60 / 120 = 0.15 s.
    if (controller.m_BPM > 0) controller.SetLead(BEATS_EARLY * 60 / controller.m_BPM);
}

void CharManager_Classic::LoadGenericAnimation() {
    InitSpotlight(false);
    for (const Ref<CharCtrl_Ingame>& dancer : Dancers())
        dancer->LoadGenericAnimation(m_Mode, dancer->m_Slot == 0, false);
}

void CharManager_Classic::Score(uint32_t mission, uint32_t, int slot, MISSION_JUDGE judge, int, uint32_t) {
    // Wraps before use: with three entries, an index of 3 goes back to 0. An empty list gives 0
    // too, but the check below keeps it from being read.
    if (m_FailIndex >= m_FailNum.size()) m_FailIndex = 0;
    if (Ref<CharCtrl_Ingame> dancer = GetCharCtrl(slot)) {
        if (judge == MISSION_JUDGE::MISS && !m_FailNum.empty() && DancesNow(*dancer)) {
            dancer->Result(false, m_FailNum[m_FailIndex]);
            m_Mission[slot] = mission;
        }
        dancer->HeadJudge(judge);
    }
    // Dancers whose misses arrive between two scores of the own slot get the same entry, since
    // only the own slot moves the index.
    if (IsOwnSlot(slot)) ++m_FailIndex;
}

void CharManager_Classic::FeverTime(bool isFever) {
    if (PlayerInfo::Inst()->IsObserver()) return;
    if (!CamCtr) CamCtr = Scene::FindFirst<CameraCtrl_Base>();
    Ref<SceneObject> own = GetAvatar(PlayerSlotNum());
    // Starting the close-up needs the own avatar, but ending it doesn't, so the camera can still
    // return when the avatar has gone during the fever.
    if (CamCtr && (own || !isFever)) CamCtr->FeverCamera(PlayerPosIndex(), isFever, own);
    Ref<SpotlightManager> spotlight = SpotlightManager::Inst();
    if (!spotlight) return;
    if (!isFever) return spotlight->OffSpotlight();
    spotlight->SetSpotlightUserSlot(PlayerSlotNum());
    spotlight->OnSpotLight();
}

void CharManager_Classic::ChangeTop(int slot1, int slot2) {
    Ref<CharInfo> falling = m_CharInfo.get(slot1), rising = m_CharInfo.get(slot2);
    if (!rising) return;
    // With nobody in the falling slot there is no index to trade, so the rising dancer takes 1.
    if (falling)
        std::swap(falling->PosIndex, rising->PosIndex);
    else
        rising->PosIndex = 1;
    ChangePlaces(slot1, slot2);
}

void CharManager_Classic::OnOneLeft() {
    // A duel can't go on with one dancer, so the loop is told to end it; other games keep the base
    // class's handling.
    if (!IsDuel()) return CharManager_Ingame::OnOneLeft();
    if (auto loop = Scene::FindFirst<InGameManager_Classic>()) loop->ForcedTermination();
}
