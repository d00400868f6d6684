#pragma once
#include "platform/scene/scene_object.h"

class Animator;
class Material;
class ParticleSystem;
class Renderer;
class Texture;

// A boss that players fight together. The template of its set adds a class derived from this one to the model, with its
// motions and faces; BossLoader brings it.
class BossFigure : public Component {
    COMPONENT(BossFigure)
public:
    void OnStart() override;  // it looks at the players

    // In the order in which the game has asked for them; what can't be had is none. The first belongs to its entrance.
    void TakeEffects(std::vector<Ref<ParticleSystem>> effects) { m_effects = std::move(effects); }
    float SecondsToLanding() const;  // from the entrance's beginning
    float SecondsOfEntrance() const;

protected:
    enum class Face { Calm, Hurt, Angry, Glad };
    void Act(const std::string& trigger);  // also when the animator stands still
    void ShowFace(Face face);              // for good
    void ShowHurt(double seconds);         // then the resting face
    void ShowHurtByTurns(Face first);      // and the resting one, half a second each
    virtual Face RestingFace() const { return Face::Calm; }
    void PlayEffect(size_t index);

    Ref<Animator> m_animator;

private:
    void PutOn(Face face);
    Routine Recover(double seconds);
    Routine TakeTurns(Face first);

    Ref<Renderer> m_faceMesh;
    std::vector<std::shared_ptr<Texture>> m_faces;  // in the order above; the last ones may be missing
    std::shared_ptr<Material> m_faceMaterial;
    std::vector<Ref<ParticleSystem>> m_effects;
    Routine m_faceChange;
};
