/*
 * Brings a runner's model in below its own object, picks out the animator, materials, effects and
 * face, and then poses, turns and moves that object. Load has to finish before poses show; until
 * then the missing parts are skipped. Layer 0 carries the body's state, layer 1 attacks and
 * shields, layer 2 damage. Two hold routines turn the figure back to idleAngle after an attack or
 * a shield, and m_animation has either the blink or the fall, so that one replaces the other.
 */
#include "games/ruradivove/ingame/runner_figure.h"

#include "assets/asset_use.h"
#include "avatar/render/materials/material_pass.h"
#include "core/rules/custom_function_scenes.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/ingame/character_facial_texture.h"
#include "games/ruradivove/ingame/fire_on_target_object.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"

REFLECT(RunnerFigure, Component)

RunnerFigure::RunnerFigure() = default;
// Defined here because the header only declares AssetUse, and unique_ptr needs the complete type
// to delete it.
RunnerFigure::~RunnerFigure() = default;

// ---- Its model

Routine RunnerFigure::Load() {
    return Load(AssetBundlePath::CharacterIndex());
}

Routine RunnerFigure::Load(int character) {
    m_asset = std::make_unique<AssetUse>();
    // The characters' sets are numbered in a row, so character 2 is FIRST_CHARACTER + 2.
    const SetInfo* set = ItemManager::Item()->GetSetItem(AssetBundlePath::FIRST_CHARACTER + character);
    if (set) {
        auto arrived = [this](Ref<SceneObject> model) { m_model = model; };
        m_asset->LoadModel(set->ABInfo, AssetUse::Source::Scrambled, {this, arrived});
        // The wait ends on failure too; whether m_model is set tells the difference.
        co_await Until([this] { return !m_asset->IsPending(); });
    }
    // An unknown set and a failed load both end here, before Gather needs the model.
    if (!m_model) {
        Log::Warning("The runner {} can't be had", character);
        CustomFunction::GotoLogo();
        co_return;
    }
    m_model->SetParent(&Object(), false);
    m_model->SetLayerDeep(Object().Layer());
    Gather();
    // This overwrites all three angles, so an owner that wants others must set them after Load has
    // ended.
    idleAngle = dashAngle = walkAngle = Object().LocalEuler();
}

void RunnerFigure::Gather() {
    MaterialPass::ForItem().Run(*m_model);
    m_animator = m_model->GetInChildren<Animator>(true);
    m_materials = HudMoves::MaterialsOf(*m_model);
    // Gives null when the model has no such effect, which is why the dash particle is tested
    // before each use.
    auto effect = [this](const char* name) {
        Ref<SceneObject> holder = m_model->FindDeep(name);
        return holder ? holder->GetInChildren<ParticleSystem>(true) : nullptr;
    };
    m_dashParticle = effect("Dash Particle");
    m_attackParticle = effect("Attack Particle");
    m_targetingParticle = m_model->GetInChildren<FireOnTargetObject>(true);
    m_facialTexture = m_model->GetInChildren<CharacterFacialTexture>(true);
}

void RunnerFigure::AimAt(Ref<SceneObject> target) {
    if (m_targetingParticle) m_targetingParticle->SetTarget(target);
}

// ---- Poses

void RunnerFigure::Play(const std::string& state, int layer) {
    if (m_animator) m_animator->Play(state, layer);
}

// Sets the same state on every layer, so that no attack or damage pose from before stays on top of
// the new one.
void RunnerFigure::Pose(const std::string& state, glm::vec3 angles) {
    constexpr int LAYERS = 3;  // the body, what its arms do, and what it suffers
    for (int layer = 0; layer < LAYERS; ++layer) Play(state, layer);
    Turn(angles);
}

void RunnerFigure::Turn(glm::vec3 angles) {
    Object().SetLocalEuler(angles);
}

// A hold that ran on would turn the figure back to idleAngle in the middle of a dash or of the
// victory turn.
void RunnerFigure::StopHolds() {
    m_attackHold.Stop();
    m_shieldHold.Stop();
}

Routine RunnerFigure::HoldPose(float seconds) {
    co_await Seconds(seconds);
    Turn(idleAngle);
}

void RunnerFigure::PlayAttack(int index) {
    constexpr std::array<float, 3> HOLDS = {0.467f, 0.467f, 0.433f};
    Turn(idleAngle);
    // An index out of range only turns the figure; a hold that is already running goes on.
    if (index < 0 || index >= int(HOLDS.size())) return;
    if (m_facialTexture) m_facialTexture->Attack(index);
    // States are counted from 1: index 0 plays "Attack1".
    Play(fmt::format("Attack{}", index + 1), 1);
    m_attackHold.Stop();
    m_attackHold = HoldPose(HOLDS[size_t(index)]);
}

void RunnerFigure::PlayShield(int index) {
    constexpr float HOLD = 0.433f;
    Turn(idleAngle);
    // Any other index strikes no pose, but the holds are still replaced below.
    if (index == 0 || index == 1) {
        if (m_facialTexture) m_facialTexture->Shield(index);
        Play(fmt::format("Shield{}", index + 1), 1);
    }
    StopHolds();
    m_shieldHold = HoldPose(HOLD);
}

void RunnerFigure::PlayDash() {
    StopHolds();
    Turn(dashAngle);
    if (m_facialTexture) m_facialTexture->Dash();
    // Clears an attack or shield from layer 1, so that the dash on layer 0 isn't overlaid by it.
    Play(RestState, 1);
    Play("Dash", 0);
    if (!m_dashParticle) return;
    // The effect keeps its direction while the body turns.
    SceneObject& effect = m_dashParticle->Object();
    // Kept only once per dash: a second PlayDash without PlayIdle between them would otherwise
    // store the angle that was already changed.
    if (!m_preDashParticleAngle) m_preDashParticleAngle = effect.LocalEuler();
    // For turns about one axis the two cancel out: with idle at 0 and dash at 30 degrees the
    // effect gets -30, and so still points to 0.
    effect.SetLocalEuler(idleAngle - dashAngle);
    m_dashParticle->Play();
}

void RunnerFigure::PlayIdle() {
    Turn(idleAngle);
    if (m_facialTexture) m_facialTexture->Walk();
    Play(RestState, 0);
    if (!m_dashParticle) return;
    if (m_preDashParticleAngle) m_dashParticle->Object().SetLocalEuler(*m_preDashParticleAngle);
    // Empty again means that no dash is under way, and the next one stores the angle afresh.
    m_preDashParticleAngle.reset();
    m_dashParticle->Stop();
}

void RunnerFigure::Win() {
    StopHolds();
    Turn(idleAngle + glm::vec3(0, 90, 0));
    if (m_dashParticle) m_dashParticle->Stop();
    if (m_facialTexture) m_facialTexture->Win();
    Play(WinState, 0);
}

// ---- What happens to it

void RunnerFigure::Hurt() {
    if (m_facialTexture) m_facialTexture->Damage();
    Play("Damage", 2);
    Turn(idleAngle);
    // A new hit during a blink starts the full second again.
    m_animation.Stop();
    m_animation = HudMoves::BlinkRed(*this, m_materials);
}

void RunnerFigure::Recover() {
    m_animation.Stop();
    // A stopped blink can leave the materials red. The default Color is the white with which
    // BlinkRed ends.
    HudMoves::Tint(m_materials, {});
}

void RunnerFigure::Fall(Callback<void()> hasFallen) {
    // Freezes the pose for the fall. RunTo switches the animator on again.
    if (m_animator) m_animator->SetEnabled(false);
    m_animation.Stop();
    if (m_dashParticle) m_dashParticle->Stop();
    m_animation = Die(std::move(hasFallen));
}

Routine RunnerFigure::Die(Callback<void()> hasFallen) {
    constexpr float HOP_SECONDS = 0.1f, HOP = 2, FALL_SPEED = 20;
    // ParticlePoolController slows time down for a deadly shot; the fall runs at normal speed.
    Time::SetScale(1);
    glm::vec3 place = Object().LocalPosition();
    for (float t = 0; t < 1; t += Time::Delta()) {
        // Rises to 2 within 0.1 seconds, then drops by 20 a second: at t = 0.6 the height is 2 -
        // 20 * 0.5 = -8.
        float height = t <= HOP_SECONDS ? HOP * t / HOP_SECONDS : HOP - FALL_SPEED * (t - HOP_SECONDS);
        Object().SetLocalPosition(place + glm::vec3(0, height, 0));
        co_await NextFrame();
    }
    // Frames rarely meet t = 1 exactly, so the end is set by hand, 16 below the start. The figure
    // stays there until someone moves it back.
    Object().SetLocalPosition(place + glm::vec3(0, HOP - FALL_SPEED * (1 - HOP_SECONDS), 0));
    co_await Seconds(2);
    hasFallen();
}

Routine RunnerFigure::RunTo(glm::vec3 place) {
    if (m_animator) m_animator->SetEnabled(true);
    Pose("Walk", walkAngle);
    RuraDivoveSoundManager::Play(SoundEffect::Run);
    glm::vec3 start = Object().LocalPosition();
    for (float t = 0; t < 1; t += Time::Delta()) {
        // Starts fast and slows down on arrival: at t = 0.5 three quarters of the way are done, 1
        // - 0.5 * 0.5 = 0.75.
        Object().SetLocalPosition(glm::mix(start, place, 1 - (1 - t) * (1 - t)));
        co_await NextFrame();
    }
    Object().SetLocalPosition(place);
    Pose(RestState, idleAngle);
}
