/*
 * Turns the server's state for each slot into poses, sirens, falls and camera shots, and ends the
 * game once everybody has fallen or left. Begin creates the camera, and until then notices and the
 * footing correction are skipped. After that a notice passes through React, which keeps the slot's
 * last state in m_places. Falls and departures both end in Out, which collects the slots in
 * deadUserList and starts the ending when that set is full.
 */
#include "modes/pool_party/stage/pool_stage.h"

#include <numeric>

#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "modes/pool_party/hud/pool_party_ui.h"
#include "modes/pool_party/stage/cinema_camera_pool_party.h"
#include "modes/pool_party/stage/pool_party_stage_gimmick.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(PoolStage, Component, METHODS(CallEndGame))

void PoolStage::OnCreate() {
    EventHub::OnRecvScorePoolParty.Add(this, &PoolStage::OnRecvScorePoolParty);
    EventHub::OnEndGame.Add(this, &PoolStage::OnEndGame);
}

void PoolStage::OnDestroy() {
    // Begin made the camera from a template, so it is taken down together with the stage.
    if (cinemaCamera) Scene::Destroy(&cinemaCamera->Object());
}

Ref<CharCtrl_Ingame> PoolStage::Dancer(int slot) const {
    return Object().Get<CharManager_Ingame>()->GetCharCtrl(slot);
}

// Those who have fallen are below the floor.
void PoolStage::OnLateFrame() {
    if (!cinemaCamera) return;
    for (int slot = 0; slot < int(m_places.size()); ++slot) {
        Ref<CharCtrl_Ingame> dancer = Dancer(slot);
        if (!dancer || !Stands(slot)) continue;
        Footing& footing = m_places[size_t(slot)].footing;
        // The footing is made on the first frame that finds the dancer, and kept in the slot's
        // place until Fall releases it.
        if (!footing.HasBody()) footing = Footing::Of(slot, dancer->Object());
        footing.Correct();
    }
}

// ---- Poses

void PoolStage::Begin() {
    auto mode = GAMEMODE(SceneManager::GameMode());
    bool isWinter = mode == GAMEMODE::WINTER_SURVIVAL_CLASSIC || mode == GAMEMODE::WINTER_SURVIVAL_BUBBLE;
    // The count sets the range of poses: 4 allows Idle0 to Idle3, and winter adds Idle4. The faces
    // count from one, so Idle3 goes with PP_Idle4.
    m_idlePoses = isWinter ? 5 : 4;
    if (Ref<SceneObject> stage = StageLoader::Inst()->m_Obj)
        stageGimmick = stage->GetInChildren<PoolPartyStageGimmick>(true);
    cinemaCamera = Templates::Create("Camera/CinemaCamera_PoolParty")->Get<CinemaCamera_PoolParty>();

    // Neighbours differ until all poses are taken.
    std::vector<int> poses;
    for (const auto& [slot, dancer] : Object().Get<CharManager_Ingame>()->GetCharCtrl()) {
        dancer->ChangeAnimationController(true, true);
        // With four poses the first four dancers each get a different one. The fifth finds the
        // list empty, refills it and may repeat any of them.
        if (poses.empty()) {
            poses.resize(size_t(m_idlePoses));
            std::iota(poses.begin(), poses.end(), 0);
        }
        auto drawn = poses.begin() + Chance::Cosmetic().Int(0, int(poses.size()));
        Idle(slot, *drawn);
        poses.erase(drawn);
    }
}

void PoolStage::Idle(int slot, int pose) {
    if (Ref<CharCtrl_Ingame> dancer = Dancer(slot))
        dancer->OnAnimation(fmt::format("Idle{}", pose), true, fmt::format("PP_Idle{}", pose + 1), true);
}

Routine PoolStage::PlayIdleAnimation(int slot) {
    constexpr double SECONDS_OF_REACTION = 3.167;
    co_await RealSeconds(SECONDS_OF_REACTION);
    // The game can end during the wait. Without this check the idle pose would replace the
    // winner's pose.
    if (!m_isOver) Idle(slot, Chance::Cosmetic().Int(0, m_idlePoses));
}

// ---- What the server says

// Only one fall of a notice is filmed: the player's own, or else the first.
void PoolStage::OnRecvScorePoolParty(const Players& players) {
    if (!cinemaCamera) return;  // they aren't there yet
    bool isRecorded = false;
    auto falls = [&](int slot) { return Stands(slot) && players[size_t(slot)].state == PoolState::FALLEN; };
    // The player's own fall needs a pass of its own before the others. If slots 1 and 4 fall and
    // the player is 4, slot 4 is filmed here; slot 1 still falls below, but without a shot.
    for (int slot = 0; slot < int(players.size()); ++slot) {
        if (!IsOwnSlot(slot) || !falls(slot) || !Dancer(slot)) continue;
        Record(slot);
        OfferNoteSwitch();
        isRecorded = true;
    }
    for (int slot = 0; slot < int(players.size()); ++slot) {
        Ref<CharCtrl_Ingame> dancer = Dancer(slot);
        if (!dancer) continue;
        dancer->HeadJudge(players[size_t(slot)].judge);
        // The flag is only touched when somebody falls, so the first fall sets it and later ones
        // see it set. This must come before React, which stores the new state and thereby makes
        // falls() false.
        if (falls(slot) && !std::exchange(isRecorded, true)) Record(slot);
        if (Stands(slot)) React(slot, players[size_t(slot)]);
    }
}

void PoolStage::React(int slot, const PoolPlayer& player) {
    // An unknown state leaves the stored one alone, so the next notice is still compared with the
    // last real state.
    if (player.state == PoolState::UNKNOWN) return;
    CharCtrl_Ingame& dancer = *Dancer(slot);
    Place& place = m_places[size_t(slot)];
    PoolState before = std::exchange(place.preState, player.state);
    // A looping reaction stays until something replaces it; a single one hands over to an idle
    // pose. The earlier wait is stopped first, or its idle pose would cut into the new reaction.
    auto react = [&](const char* pose, const char* face, bool isLoop) {
        place.idle.Stop();
        dancer.OnAnimation(pose, false, face, isLoop);
        if (!isLoop) place.idle = PlayIdleAnimation(slot);
    };
    // The siren needs no call here, because OnFlyingChair stops it.
    if (player.state == PoolState::FALLEN) return Fall(slot);
    if (stageGimmick) stageGimmick->OnSiren(slot, player.state == PoolState::IN_DANGER);
    if (player.state == PoolState::IN_DANGER) return react("Attack1", "PP_Huk4", true);
    // Getting out of danger comes before the judge: even with a bad note the dancer shows relief.
    if (before == PoolState::IN_DANGER) return react("Attack2", "PP_Alive", false);
    if (player.judge <= MISSION_JUDGE::BAD) react("Attack3", "PP_Fail", false);
}

void PoolStage::Fall(int slot) {
    Place& place = m_places[size_t(slot)];
    place.idle.Stop();
    place.footing.Release();
    // Pose and face share the number drawn, as in Fail2 with PP_Flying2.
    int way = Chance::Cosmetic().Int(1, 3);
    CharCtrl_Ingame& dancer = *Dancer(slot);
    dancer.OnAnimation(fmt::format("Fail{}", way), false, fmt::format("PP_Flying{}", way), false);
    dancer.DisableNameTag();
    if (stageGimmick) stageGimmick->OnFlyingChair(slot);
    cinemaCamera->OnSplash(slot);
    Out(slot);
}

void PoolStage::Record(int slot) {
    if (Ref<PoolPartyUI> screen = PoolPartyUI::Find()) screen->OnRecord();
    cinemaCamera->PlayCinemaCamera(slot, Dancer(slot)->Object());
}

// Whoever only watches the rest may do so without notes.
void PoolStage::OfferNoteSwitch() {
    size_t players = Object().Get<CharManager_Ingame>()->Info().size();
    // The player's own fall isn't in deadUserList yet, hence the one added. Of four players with
    // two out, 2 + 1 < 4 and the switch is offered; with three out nobody is left to watch.
    if (deadUserList.size() + 1 < players) SceneManager::Inst()->CreateUI_AddScene(UITYPE::SET_VISIBLE_KEYNOTEBUTTON);
}

void PoolStage::ChangeFixedCamera() {
    if (cinemaCamera) cinemaCamera->ChangeFixedCamera();
}

// ---- The end

void PoolStage::Leave(int slot) {
    if (size_t(slot) >= m_places.size()) return;
    // Somebody who has already fallen is passed over, since OnSiren would put out the lamp that
    // stays lit after a fall.
    if (stageGimmick && Stands(slot)) stageGimmick->OnSiren(slot, false);
    m_places[size_t(slot)].idle.Stop();
    Out(slot);
}

void PoolStage::Out(int slot) {
    constexpr float SECONDS_TO_SEE_IT = 3;
    // A set counts a slot once, even if its user falls first and leaves later.
    deadUserList.insert(slot);
    // The flag is only exchanged once everybody is out, so the ending starts a single time, and
    // not at all if the game is already over.
    if (deadUserList.size() < Object().Get<CharManager_Ingame>()->Info().size() || std::exchange(m_isOver, true))
        return;
    EventHub::StopGame();
    CallLater("CallEndGame", SECONDS_TO_SEE_IT);
}

void PoolStage::CallEndGame() {
    EventHub::EndGame(true);
}

void PoolStage::OnEndGame(bool isGameOver) {
    m_isOver = true;
    // Those still standing cheer only if the game didn't end as a game over. The flag above keeps
    // pending idle poses from following.
    for (int slot = 0; !isGameOver && slot < int(m_places.size()); ++slot)
        if (Ref<CharCtrl_Ingame> dancer = Stands(slot) ? Dancer(slot) : nullptr)
            dancer->OnAnimation("Win", false, "PP_Win", false);
}
