/*
 * Turns the names of the avatar's motions into triggers of an item's own animator. The Play
 * methods decide whether a name gets through, CanPlay checks that the animator knows it, and
 * Remember keeps it in m_lastTrigger so that PlayIfNew can pass over a repeat. The derived class
 * also hides the item's meshes, judging by that last trigger, and asks the avatar about rides, so
 * its Init has to set the avatar first.
 */
#include "avatar/render/controllers/mesh_animation_controller.h"

#include "app/scene_manager.h"
#include "avatar/render/char_rnd.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"
#include "platform/stage/skinned_renderer.h"

REFLECT(MeshAnimationController, Component, FIELDS(m_emotionId))
REFLECT(MeshAnimationController_Func, MeshAnimationController, FIELDS(m_funcType))

// A placeholder that moves nothing is no clip.
static bool HasOneClip(const Animator& animator) {
    auto movesSomething = [](const auto& clip) { return !clip->Tracks().empty() || !clip->FieldTracks().empty(); };
    return animator.Controller() && std::ranges::count_if(animator.Controller()->Clips(), movesSomething) == 1;
}

void MeshAnimationController::OnCreate() {
    m_animator = Object().Get<Animator>();
    if (m_animator && HasOneClip(*m_animator) && m_animator->HasState("Default")) SingleAnimation = true;
}

void MeshAnimationController::OnDestroy() {
    if (m_charRndMgr) m_charRndMgr->DeleteMeshAniCon(this);
}

bool MeshAnimationController::isInitialized() const {
    return m_animator && m_animator->IsInitialized();
}

bool MeshAnimationController::IsAboutToMove() const {
    return m_animator && m_animator->IsActive() && m_animator->LayerCount() > 0 && !m_animator->IsInitialized();
}

bool MeshAnimationController::CanPlay(const std::string& name) const {
    return !(SingleAnimation && SingleAnimationPlayed) && m_animator && m_animator->HasParameter(name);
}

void MeshAnimationController::Remember(const std::string& name) {
    // Stores the new name and withdraws the old trigger, which might otherwise still be pending
    // and fire later.
    m_animator->ResetTrigger(std::exchange(m_lastTrigger, name));
    // Stop and Rebind pass an empty name, which must not use up the one play.
    if (SingleAnimation && !name.empty()) SingleAnimationPlayed = true;
}

void MeshAnimationController::Fire(const std::string& name) {
    Remember(name);
    m_animator->SetTrigger(name);
}

void MeshAnimationController::PlayIfNew(const std::string& name) {
    if (Object().IsActive() && name != m_lastTrigger && CanPlay(name)) Fire(name);
}

void MeshAnimationController::Play(const std::string& name, int emotionId) {
    // With m_emotionId 5, "Emotion" passes for emote 5 but not for 7, while "Walk" passes with
    // either.
    if (name != "Emotion" || m_emotionId == 0 || m_emotionId == emotionId) PlayIfNew(name);
}

void MeshAnimationController::Play_Immediately(const std::string& name) {
    // Unlike PlayIfNew, this doesn't ask whether the name is new, so the same motion can start
    // over.
    if (!CanPlay(name)) return;
    Remember(name);
    m_animator->Play(name);
}

void MeshAnimationController::Stop() {
    if (!m_animator) return;
    Remember({});
    m_animator->Play(std::string(), 0);
}

void MeshAnimationController::Rebind() {
    if (!m_animator) return;
    // Forgetting the last trigger lets the same motion fire again afterwards.
    Remember({});
    m_animator->Rebind();
}

// ---- With hiding

void MeshAnimationController_Func::OnCreate() {
    MeshAnimationController::OnCreate();
    meshRenderer = Object().GetAllInChildren<SkinnedRenderer>();
}

bool MeshAnimationController_Func::IsInTheWay() const {
    if (m_funcType == TYPE::NONE) return false;
    return m_charRndMgr->IsRide() || (m_funcType == TYPE::FIX_HIDE_AND_INGAME_HIDE && SceneManager::InGameMode());
}

void MeshAnimationController_Func::Init(Ref<CharRnd> charRndMgr) {
    MeshAnimationController::Init(charRndMgr);
    if (IsInTheWay()) ShowMeshes(false);
}

void MeshAnimationController_Func::Play(const std::string& name, int emotionId) {
    MeshAnimationController::Play(name, emotionId);
    if (m_funcType != TYPE::NONE) ShowMeshesByTrigger();
}

void MeshAnimationController_Func::Play(const std::string& name) {
    if (m_funcType == TYPE::NONE) return MeshAnimationController::Play(name);
    if (!m_charRndMgr || !Object().IsActive()) return;
    // On a ride "Walk" becomes "Fix", which hides the meshes; a "Walk" after the ride fires as
    // itself and shows them again. If the animator has no "Fix", trigger and meshes stay as they
    // were.
    std::string trigger = IsInTheWay() ? "Fix" : name;
    if (!CanPlay(trigger)) return;
    Fire(trigger);
    ShowMeshesByTrigger();
}

void MeshAnimationController_Func::ShowMeshesByTrigger() {
    ShowMeshes(m_lastTrigger != "Fix" && m_lastTrigger != "Emotion");
}

void MeshAnimationController_Func::ShowMeshes(bool isShown) {
    // Only the renderers are switched off. The object stays active, so Play still gets past its
    // IsActive check and can show them again.
    for (Ref<SkinnedRenderer> mesh : meshRenderer)
        if (mesh) mesh->SetEnabled(isShown);
}
