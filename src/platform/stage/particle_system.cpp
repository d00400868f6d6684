/*
 * Simulates particles: how many start, with what values, how they move and when they end. Enabled
 * systems sit in a shared list that AdvanceParticles walks each time its phase of the frame loop
 * runs. Advance ages, moves and removes the particles there are, then passes the stretch of time
 * just covered to EmitDue, which counts what is due and has Emit and Start create it. Play, Pause
 * and Stop steer this through m_state. Positions are kept in the object's space or the world's,
 * and ToWorld and SizeScale bridge the difference for drawing.
 */
#include "platform/stage/particle_system.h"

#include "platform/scene/failure.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

REFLECT(ParticleSystem, Component,
        FIELDS(main, emission, shape, velocity, velocityLimit, force, size, rotation, colors, sheet),
        METHODS(Play, Pause, Stop, Clear, Emit))

static std::vector<Ref<ParticleSystem>> s_particleSystems;

static void AdvanceParticles() {
    // Going by index up to the count at the start keeps the walk valid if the list grows. Entries
    // emptied by OnDisable are removed only afterwards, so nothing shifts meanwhile.
    for (size_t i = 0, count = s_particleSystems.size(); i < count; ++i) {
        ParticleSystem* system = s_particleSystems[i].Get();
        if (system) system->Advance(Time::Delta());
    }
    std::erase(s_particleSystems, nullptr);
}
static const bool s_particlesJoined = (Engine::Join(Engine::Phase::AfterLate, &AdvanceParticles), true);

float ParticleValue::At(float time, float chance) const {
    switch (mode) {
        case PARTICLE_MODE::CONSTANT:
            return max;
        case PARTICLE_MODE::TWO_CONSTANTS:
            return min + (max - min) * chance;
        case PARTICLE_MODE::CURVE:
            return maxCurve.At(time) * multiplier;
        case PARTICLE_MODE::TWO_CURVES:
            break;
    }
    float low = minCurve.At(time);
    return (low + (maxCurve.At(time) - low) * chance) * multiplier;
}

void ParticleValue::Scale(float factor) {
    min *= factor;
    max *= factor;
    multiplier *= factor;
}

Color ParticleColors::At(float time) const {
    if (keys.empty()) return {};
    // Keys must be sorted by time. With keys at 0.2 and 0.6, time 0.3 mixes a quarter of the
    // second into the first.
    for (size_t i = 0; i < keys.size(); ++i) {
        if (keys[i].time < time) continue;
        if (i == 0) return keys[0].color;
        float span = keys[i].time - keys[i - 1].time;
        return Mix(keys[i - 1].color, keys[i].color, span > 0 ? (time - keys[i - 1].time) / span : 1);
    }
    return keys.back().color;
}

template <class Call>
void ParticleSystem::ForEach(bool withChildren, Call call) {
    if (!withChildren) return call(*this);
    for (Ref<ParticleSystem> system : Object().GetAllInChildren<ParticleSystem>(true)) call(*system);
}

void ParticleSystem::Play(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) {
        if (system.m_state == State::Stopped) {
            // A delay of 2 starts the clock at -2, and EmitDue sends out nothing before 0. A
            // paused system keeps its clock and goes on.
            system.m_time = -system.main.startDelay.At(0, system.Chance());
            system.m_due = 0;
        }
        bool isFresh = system.m_state == State::Stopped;
        // Has to be set before prewarming, because Advance emits only while playing.
        system.m_state = State::Playing;
        if (isFresh && system.main.isPrewarmed && system.main.isLooping)
            for (float time = 0; time < system.main.duration; time += 0.05f) system.Advance(0.05f);
    });
}

void ParticleSystem::Pause(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) {
        if (system.m_state == State::Playing) system.m_state = State::Paused;
    });
}

void ParticleSystem::Stop(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) { system.m_state = State::Stopped; });
}

void ParticleSystem::Clear(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) { system.m_particles.clear(); });
}

void ParticleSystem::OnCreate() {
    Object().GetOrAdd<ParticleRenderer>();
}

void ParticleSystem::OnEnable() {
    s_particleSystems.push_back(this);
    if (main.playsOnAwake) Play(false);
}

void ParticleSystem::OnDisable() {
    for (Ref<ParticleSystem>& system : s_particleSystems)
        if (system == this) system = nullptr;
    m_state = State::Stopped;
    m_particles.clear();
}

// Each system draws its own sparkle: the game's chance must be the same on every player's phone.
float ParticleSystem::Chance() {
    static uint32_t s_systemSeed = 1;
    // A changed seed starts the sequence anew. With a fixed seed the particles depend on the order
    // of the calls, so one more draw anywhere alters all that follow.
    if (!m_random || m_seed != main.seed) {
        m_seed = main.seed;
        m_random = m_seed ? m_seed : s_systemSeed += 0x9E3779B9u;
        // Zero would stay zero through the shifts below.
        if (!m_random) m_random = 1;
    }
    m_random ^= m_random << 13;
    m_random ^= m_random >> 17;
    m_random ^= m_random << 5;
    // 24 bits fit a float exactly, so the result may be 0 but never 1.
    return float(m_random >> 8) / float(1 << 24);
}

glm::vec3 ParticleSystem::Scaling() const {
    switch (main.scaling) {
        case PARTICLE_SCALING::HIERARCHY:
            return Object().WorldScale();
        case PARTICLE_SCALING::LOCAL:
            return Object().LocalScale();
        case PARTICLE_SCALING::SHAPE:
            break;
    }
    return glm::vec3(1);
}

glm::mat4 ParticleSystem::ToWorld() const {
    if (main.space == PARTICLE_SPACE::WORLD) return glm::mat4(1);
    glm::mat3 turn = glm::mat3_cast(Object().Rotation());
    glm::vec3 scale = Scaling();
    return glm::mat4(glm::vec4(turn[0] * scale.x, 0), glm::vec4(turn[1] * scale.y, 0), glm::vec4(turn[2] * scale.z, 0),
                     glm::vec4(Object().Position(), 1));
}

float ParticleSystem::SizeScale() const {
    glm::vec3 scale = glm::abs(Scaling());
    return std::max({scale.x, scale.y, scale.z});
}

std::pair<glm::vec3, glm::vec3> ParticleSystem::Place() {
    if (!shape.isOn) return {glm::vec3(0), glm::vec3(0, 0, 1)};
    // inner is the share of the radius kept empty: 0 at thickness 1. The square root below then
    // gives half the radius for a chance of 0.25, as that half holds a quarter of the area.
    float turn = Chance() * 6.2831853f, inner = 1 - shape.thickness;
    glm::vec3 round(std::cos(turn), std::sin(turn), 0);
    // Evenly over the area, not crowded in the middle.
    float out = shape.radius * std::sqrt(inner * inner + (1 - inner * inner) * Chance());
    glm::vec3 place(0), direction(0, 0, 1);
    switch (shape.kind) {
        case PARTICLE_SHAPE::SPHERE:
        case PARTICLE_SHAPE::HEMISPHERE: {
            // An even z gives even directions over the ball, since slices of equal height have
            // equal surface.
            float z = shape.kind == PARTICLE_SHAPE::SPHERE ? Chance() * 2 - 1 : Chance();
            direction = round * std::sqrt(1 - z * z) + glm::vec3(0, 0, z);
            place =
                direction * (shape.radius * std::cbrt(inner * inner * inner + (1 - inner * inner * inner) * Chance()));
            break;
        }
        case PARTICLE_SHAPE::CONE: {
            // The lean grows from the axis to the rim: halfway out, a cone of 25 degrees leans
            // 12.5. Without a radius, chance takes the place of the distance.
            float lean = glm::radians(shape.angle) * (shape.radius > 0 ? out / shape.radius : std::sqrt(Chance()));
            place = round * out;
            direction = round * std::sin(lean) + glm::vec3(0, 0, std::cos(lean));
            break;
        }
        case PARTICLE_SHAPE::CIRCLE:
            place = round * out;
            direction = round;
            break;
        case PARTICLE_SHAPE::BOX:
            place = {Chance() - 0.5f, Chance() - 0.5f, Chance() - 0.5f};
            break;
        case PARTICLE_SHAPE::EDGE:
            place = {(Chance() * 2 - 1) * shape.radius, 0, 0};
            direction = {0, 1, 0};
            break;
    }
    glm::quat tilt = FromEuler(shape.rotation);
    return {shape.position + tilt * (place * shape.scale), tilt * direction};
}

void ParticleSystem::Start(Particle& particle) {
    float time = main.duration > 0 ? std::clamp(m_time / main.duration, 0.f, 1.f) : 0;
    particle.chance = Chance();
    // Kept above 0 because Move and the renderer divide by it.
    particle.lifetime = std::max(main.startLifetime.At(time, Chance()), 0.0001f);
    particle.size = main.startSize.At(time, Chance());
    particle.rotation = main.startRotation.At(time, Chance());
    particle.color = Mix(main.startColor, main.otherStartColor, Chance());
    auto [place, direction] = Place();
    // The scale of the shape counts even where that of the particles doesn't.
    if (main.scaling == PARTICLE_SCALING::SHAPE) place *= Object().WorldScale();
    particle.position = place;
    particle.velocity = direction * main.startSpeed.At(time, Chance());
    // In local space the object's turn and scale are applied at drawing, so particles follow it.
    // In world space they are settled once, here, and later moves of the object leave the
    // particles behind.
    if (main.space == PARTICLE_SPACE::LOCAL) return;
    glm::vec3 scale = Scaling();
    particle.position = Object().Position() + Object().Rotation() * (place * scale);
    particle.velocity = Object().Rotation() * (particle.velocity * scale);
    particle.size *= SizeScale();
}

void ParticleSystem::Emit(int count) {
    // What doesn't fit under maxParticles is dropped, not put off.
    for (; count > 0 && int(m_particles.size()) < main.maxParticles; --count) {
        m_particles.emplace_back();
        Start(m_particles.back());
    }
}

// What becomes due between two moments of the system's time, of which the later one is left out.
void ParticleSystem::EmitDue(float before, float after) {
    if (!emission.isOn || after <= 0) return;
    before = std::max(before, 0.f);
    // Fractions carry over: rate 10 in steps of 0.016 earns 0.16 each, so the seventh reaches
    // 1.12, sends one and keeps 0.12.
    m_due +=
        std::max(emission.rate.At(main.duration > 0 ? before / main.duration : 0, Chance()), 0.f) * (after - before);
    int count = int(std::min(m_due, 1e6f));
    m_due -= float(count);
    for (const ParticleBurst& burst : emission.bursts) {
        // Zero cycles fill the duration: from time 0, 5 seconds at intervals of 0.5 give 11, of
        // which the last, at 5, falls outside the half-open range.
        int cycles = burst.cycles > 0 ? burst.cycles : burst.interval > 0 ? int(main.duration / burst.interval) + 1 : 1;
        for (int i = 0; i < cycles; ++i) {
            float time = burst.time + float(i) * burst.interval;
            if (time >= after) break;
            if (time >= before) count += int(std::lround(burst.count.At(0, Chance())));
        }
    }
    Emit(count);
}

void ParticleSystem::Move(Particle& particle, float seconds, const glm::quat& toSpace) {
    float life = std::min(particle.age / particle.lifetime, 1.f), chance = particle.chance;
    auto vector = [life, chance](const auto& module) {
        return glm::vec3(module.x.At(life, chance), module.y.At(life, chance), module.z.At(life, chance));
    };
    constexpr float FALL = 9.81f;
    // Velocity changes before position, and the limit comes after gravity and force so that it
    // holds for both.
    particle.velocity += toSpace * glm::vec3(0, -FALL * main.gravity.At(life, chance) * seconds, 0);
    if (force.isOn) particle.velocity += (force.isInWorld ? toSpace * vector(force) : vector(force)) * seconds;
    if (velocityLimit.isOn) {
        glm::vec3 slow = particle.velocity;
        if (velocityLimit.isSeparate) {
            glm::vec3 limit = glm::abs(vector(velocityLimit));
            slow = glm::clamp(slow, -limit, limit);
        } else if (float speed = glm::length(slow), limit = velocityLimit.limit.At(life, chance); speed > limit) {
            slow *= limit / speed;
        }
        // At speed 10 with limit 4 and damping 0.5, the speed becomes 7.
        particle.velocity = glm::mix(particle.velocity, slow, std::clamp(velocityLimit.damping, 0.f, 1.f));
    }
    // The velocity module adds to this step alone: the stored velocity, which the limit and the
    // stretched look use, stays free of it.
    glm::vec3 step = particle.velocity;
    if (velocity.isOn) {
        step += velocity.isInWorld ? toSpace * vector(velocity) : vector(velocity);
        step *= velocity.speed.At(life, chance);
    }
    particle.position += step * seconds;
    if (rotation.isOn) particle.rotation += rotation.degrees.At(life, chance) * seconds;
}

void ParticleSystem::Advance(float seconds) {
    if (m_state == State::Paused) return;
    seconds *= main.speed;
    // Directions of the world, as seen from the space in which the particles move.
    glm::quat toSpace = main.space == PARTICLE_SPACE::WORLD ? glm::quat(1, 0, 0, 0) : glm::inverse(Object().Rotation());
    for (Particle& particle : m_particles) {
        particle.age += seconds;
        Move(particle, seconds, toSpace);
    }
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (m_state != State::Playing) return;

    float before = m_time;
    m_time += seconds;
    if (main.isLooping) {
        // With a duration of 0 the loop below would never end.
        float duration = std::max(main.duration, 0.01f);
        while (m_time >= duration) {
            // Going from 4.9 to 5.2 with a duration of 5 emits for 4.9 to 5, then for 0 to 0.2, so
            // a burst at 0.1 isn't missed.
            EmitDue(before, duration);
            before = 0;
            m_time -= duration;
        }
        EmitDue(before, m_time);
    } else {
        if (before < main.duration) EmitDue(before, std::min(m_time, main.duration));
        // m_time runs on past the duration until the last particle is gone; only then does the
        // system count as stopped.
        if (m_time >= main.duration && m_particles.empty()) m_state = State::Stopped;
    }
}
