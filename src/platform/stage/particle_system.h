#pragma once

#include "platform/scene/component.h"
#include "platform/stage/particle_settings.h"
#include "platform/stage/renderer.h"

class Mesh;

// Sends out particles. Its settings are open to templates and code at any time; what they say of a start holds for
// particles that start from then on. The object's ParticleRenderer draws them.
class ParticleSystem : public Component {
    COMPONENT(ParticleSystem)
public:
    ParticleMain main;
    ParticleEmission emission;
    ParticleShape shape;
    ParticleVelocity velocity;
    ParticleVelocityLimit velocityLimit;
    ParticleForce force;
    ParticleSize size;
    ParticleRotation rotation;
    ParticleColors colors;
    ParticleSheet sheet;

    struct Particle {
        glm::vec3 position{0}, velocity{0};  // in the system's space or the world's
        float age = 0, lifetime = 1;
        float size = 1, rotation = 0;  // degrees
        float chance = 0;              // where it lies in every range
        Color color;
    };

    // With all systems below it, unless told otherwise. Stopping lets the particles that are there live on.
    void Play(bool withChildren = true);
    void Pause(bool withChildren = true);
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Emit(int count);

    bool IsPlaying() const { return m_state == State::Playing; }  // a system ends by itself once its last particle has
    bool IsStopped() const { return m_state == State::Stopped; }
    bool IsAlive() const { return IsPlaying() || !m_particles.empty(); }
    float PlayTime() const { return m_time; }
    std::span<const Particle> Particles() const { return m_particles; }

    // The particles' place and size in the world.
    glm::mat4 ToWorld() const;
    float SizeScale() const;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Advance(float seconds);

private:
    enum class State { Stopped, Playing, Paused };

    template <class Call>
    void ForEach(bool withChildren, Call call);
    glm::vec3 Scaling() const;
    float Chance();
    void EmitDue(float before, float after);
    void Start(Particle& particle);
    std::pair<glm::vec3, glm::vec3> Place();  // a start and its direction
    void Move(Particle& particle, float seconds, const glm::quat& toSpace);

    State m_state = State::Stopped;
    std::vector<Particle> m_particles;
    float m_time = 0;
    float m_due = 0;  // the part of a particle that has been earned
    uint32_t m_random = 0, m_seed = 0;
};

#define PARTICLE_LOOK_LIST(X) X(BILLBOARD, 0) X(STRETCHED, 1) X(HORIZONTAL, 2) X(VERTICAL, 3)
ENUM(PARTICLE_LOOK, PARTICLE_LOOK_LIST)

// Draws the particles of the system on its object as pictures that face the camera, are drawn out along their way, lie
// on the floor or stand upright.
class ParticleRenderer final : public Renderer {
    COMPONENT(ParticleRenderer)
public:
    ParticleRenderer();
    ~ParticleRenderer() override;

    void Collect(const View& view, std::vector<Part>& parts) override;
    void Draw(const View& view, const Part& part) override;

private:
    PARTICLE_LOOK m_look = PARTICLE_LOOK::BILLBOARD;
    float m_lengthScale = 2;  // of the stretched look: how many widths long
    float m_speedScale = 0;   // and how much longer for each unit of speed
    std::unique_ptr<Mesh> m_mesh;
};
