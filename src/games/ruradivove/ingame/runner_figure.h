#pragma once
#include "platform/scene/component.h"

class Animator;
class AssetUse;
class CharacterFacialTexture;
class FireOnTargetObject;
class Material;
class ParticleSystem;

// A runner's body, as the player, the opponent and the team's displays have it: it is loaded from the item catalogue,
// strikes its poses, runs in, blinks when it is hurt and falls. It turns and moves the object that it stands on.
class RunnerFigure : public Component {
    COMPONENT(RunnerFigure)
public:
    RunnerFigure();
    ~RunnerFigure() override;

    // The one that the player has chosen, or another by its place among them. A client that can't have it starts anew.
    Routine Load();
    Routine Load(int character);
    bool IsLoaded() const { return m_model && m_animator; }
    Ref<SceneObject> Model() const { return m_model; }
    void AimAt(Ref<SceneObject> target);

    glm::vec3 idleAngle{0}, dashAngle{0}, walkAngle{0};
    // Its states while nothing happens, and when it has won. Opponents who face each other stand still: "Idle".
    std::string RestState = "Walk", WinState = "Win";

    void Play(const std::string& state, int layer);  // from its start

    void PlayAttack(int index);  // 0 to 2
    void PlayShield(int index);  // 0 and 1
    void PlayDash();
    void PlayIdle();
    void Win();
    void Hurt();                            // blinks
    void Fall(Callback<void()> hasFallen);  // hops and falls, and calls two seconds later
    void Recover();                         // white again, wherever a blink or a fall has stopped
    Routine RunTo(glm::vec3 place);         // within a second

    Ref<ParticleSystem> AttackParticle() const { return m_attackParticle; }
    Ref<FireOnTargetObject> Targeting() const { return m_targetingParticle; }

private:
    void Gather();
    void Pose(const std::string& state, glm::vec3 angles);  // the whole body
    void Turn(glm::vec3 angles);
    Routine HoldPose(float seconds);
    Routine Die(Callback<void()> hasFallen);
    void StopHolds();

    std::unique_ptr<AssetUse> m_asset;
    Ref<SceneObject> m_model;
    Ref<Animator> m_animator;
    std::vector<std::shared_ptr<Material>> m_materials;
    Ref<ParticleSystem> m_dashParticle, m_attackParticle;
    Ref<FireOnTargetObject> m_targetingParticle;
    Ref<CharacterFacialTexture> m_facialTexture;
    std::optional<glm::vec3> m_preDashParticleAngle;  // while it dashes
    Routine m_animation, m_attackHold, m_shieldHold;
};
