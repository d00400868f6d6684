#include "modes/fallen/fallen_stage.h"

#include "events/event_hub.h"
#include "modes/fallen/fallen_channel.h"
#include "modes/fallen/fallen_screen.h"
#include "platform/scene/scene.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(FallenStage, Component)

Ref<FallenStage> FallenStage::Find() {
    return Scene::FindFirst<FallenStage>();
}

void FallenStage::OnCreate() {
    EventHub::OnZombie.Add(this, &FallenStage::OnZombie);
}

CharManager_Ingame& FallenStage::Cast() const {
    return *Object().Get<CharManager_Ingame>();
}

Ref<FallenDancer> FallenStage::DancerIn(int slot) const {
    return Cast().GetCharCtrl(slot).As<FallenDancer>();
}

Ref<FallenDancer> FallenStage::VillainsDancer() const {
    return DancerIn(FallenChannel::VILLAIN_SLOT);
}

void FallenStage::LetVillainPose(const std::string& state) const {
    if (Ref<FallenDancer> villain = VillainsDancer()) villain->Pose(state);
}

// ---- Falling

// The server repeats it with each score.
void FallenStage::OnZombie(int slot, bool isFallen) {
    Ref<FallenDancer> dancer = DancerIn(slot);
    if (!isFallen || m_isOver || !dancer || dancer->m_isZombie) return;
    dancer->Fall();
    OnFall();
    if (Ref<FallenScreen> screen = FallenScreen::Find(); screen && IsOwnSlot(slot)) screen->OnOwnFall();
    EndIfAllHaveFallen();
}

// Who has left is not on the stage any more, and the villain counts as fallen.
void FallenStage::EndIfAllHaveFallen() const {
    if (!std::ranges::all_of(Cast().GetCharCtrl(), [](const auto& entry) { return entry.second->m_isZombie; })) return;
    if (Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>()) loop->EndEarly();
}

// ---- The end

void FallenStage::StageResult(bool isWon) {
    constexpr glm::vec3 OUT_OF_SIGHT{50'000'000, 0, 0};
    m_isOver = true;
    Cast().FootHoldActive(false);
    EventHub::SpeechBalloonSkip(true);
    if (!isWon) LightDefeat();
    for (const auto& [slot, dancer] : Cast().GetCharCtrl()) {
        bool isOwn = IsOwnSlot(slot);
        dancer->Object().SetPosition(isOwn ? glm::vec3(0) : OUT_OF_SIGHT);
        dancer->Object().SetEuler({0, 180, 0});
        if (!isOwn || !isWon) continue;
        auto winner = dancer.As<FallenDancer>();
        winner->Recover();
        winner->Win();
    }
}
