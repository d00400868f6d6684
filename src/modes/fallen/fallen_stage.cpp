/*
 * Follows who has fallen and stages the ending. Each zombie event runs through OnZombie, which
 * fells the dancer, tells the screen if it is the player's own and asks whether anybody is left;
 * if not, the loop ends early. StageResult then closes the stage to further falls and leaves one
 * dancer in sight.
 */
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
    // m_isOver matters after StageResult: Recover clears the winner's m_isZombie, so a late report
    // would otherwise fell the winner again.
    if (!isFallen || m_isOver || !dancer || dancer->m_isZombie) return;
    // Fall has to set m_isZombie, or the next report repeats the fall and the check below never
    // finds everybody down.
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

// Who watches sees one of those who have held out, or nobody has.
int FallenStage::SlotOfStar(bool isWon) const {
    int star = FallenChannel::VILLAIN_SLOT;
    for (const auto& [slot, dancer] : Cast().GetCharCtrl()) {
        if (IsOwnSlot(slot)) return slot;
        // After a victory the first who has not fallen is taken, after a defeat the first who has.
        // The villain's own slot cannot end the search, as it equals the starting value.
        if (star == FallenChannel::VILLAIN_SLOT && dancer->m_isZombie != isWon) star = slot;
    }
    return star;
}

void FallenStage::StageResult(bool isWon) {
    constexpr glm::vec3 OUT_OF_SIGHT{50'000'000, 0, 0};
    m_isOver = true;
    Cast().FootHoldActive(false);
    EventHub::SpeechBalloonSkip(true);
    if (!isWon) LightDefeat();
    // Chosen before Recover, which clears the flag the choice rests on.
    int star = SlotOfStar(isWon);
    for (const auto& [slot, dancer] : Cast().GetCharCtrl()) {
        dancer->Object().SetPosition(slot == star ? glm::vec3(0) : OUT_OF_SIGHT);
        dancer->Object().SetEuler({0, 180, 0});
    }
    Ref<FallenDancer> winner = DancerIn(star);
    if (!isWon || !winner) return;
    winner->Recover();
    winner->Win();
}
