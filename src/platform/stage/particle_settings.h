#pragma once

#include "platform/scene/reflect.h"

// What a particle system can be told, module by module: plain records that templates fill and code changes.

#define PARTICLE_MODE_LIST(X) X(CONSTANT, 0) X(CURVE, 1) X(TWO_CURVES, 2) X(TWO_CONSTANTS, 3)
ENUM(PARTICLE_MODE, PARTICLE_MODE_LIST)

#define PARTICLE_SPACE_LIST(X) X(LOCAL, 0) X(WORLD, 1)
ENUM(PARTICLE_SPACE, PARTICLE_SPACE_LIST)

// Which scale makes particles larger: that of all parents, the object's own, or none but for where they start.
#define PARTICLE_SCALING_LIST(X) X(HIERARCHY, 0) X(LOCAL, 1) X(SHAPE, 2)
ENUM(PARTICLE_SCALING, PARTICLE_SCALING_LIST)

#define PARTICLE_SHAPE_LIST(X) X(SPHERE, 0) X(HEMISPHERE, 1) X(CONE, 2) X(BOX, 3) X(CIRCLE, 4) X(EDGE, 5)
ENUM(PARTICLE_SHAPE, PARTICLE_SHAPE_LIST)

// A number that may lie anywhere between two, and may change over a particle's life or a system's time (0 to 1).
struct ParticleValue {
    PARTICLE_MODE mode = PARTICLE_MODE::CONSTANT;
    float min = 0, max = 0;  // a constant is `max` alone
    float multiplier = 1;    // of the curves
    Curve minCurve, maxCurve;

    ParticleValue() = default;
    ParticleValue(float constant) : max(constant) {}
    ParticleValue(float low, float high) : mode(PARTICLE_MODE::TWO_CONSTANTS), min(low), max(high) {}
    ParticleValue(Curve curve) : mode(PARTICLE_MODE::CURVE), maxCurve(std::move(curve)) {}

    bool IsConstant() const { return mode == PARTICLE_MODE::CONSTANT || mode == PARTICLE_MODE::TWO_CONSTANTS; }
    float At(float time, float chance) const;
    float Peak() const { return IsConstant() ? max : multiplier; }  // for how long a system lasts, and the like
    void Scale(float factor);
};
RECORD(ParticleValue, mode, min, max, multiplier, minCurve, maxCurve)

struct ParticleMain {
    float duration = 5;
    bool isLooping = true;
    bool playsOnAwake = true;
    bool isPrewarmed = false;  // begins as if it had played for its duration
    int maxParticles = 1000;
    float speed = 1;
    uint32_t seed = 0;  // the same particles every time; 0: others in every system
    PARTICLE_SPACE space = PARTICLE_SPACE::LOCAL;
    PARTICLE_SCALING scaling = PARTICLE_SCALING::LOCAL;
    ParticleValue startDelay, startLifetime = 5, startSpeed = 5, startSize = 1, startRotation, gravity;
    Color startColor, otherStartColor;  // anything between the two
};
RECORD(ParticleMain, duration, isLooping, playsOnAwake, isPrewarmed, maxParticles, speed, seed, space, scaling,
       startDelay, startLifetime, startSpeed, startSize, startRotation, gravity, startColor, otherStartColor)

struct ParticleBurst {
    float time = 0;
    ParticleValue count = 30;
    int cycles = 1;  // how often, `interval` seconds apart; 0: until the system's time is over
    float interval = 0.01f;
};
RECORD(ParticleBurst, time, count, cycles, interval)

struct ParticleEmission {
    bool isOn = true;
    ParticleValue rate = 10;  // a second
    std::vector<ParticleBurst> bursts;
};
RECORD(ParticleEmission, isOn, rate, bursts)

// Where particles start, and the direction in which they do: a cone and a circle open along +z.
struct ParticleShape {
    bool isOn = true;
    PARTICLE_SHAPE kind = PARTICLE_SHAPE::CONE;
    float radius = 1;
    float angle = 25;     // of a cone's side, in degrees
    float thickness = 1;  // 0: from the surface only
    glm::vec3 position{0}, rotation{0}, scale{1};
};
RECORD(ParticleShape, isOn, kind, radius, angle, thickness, position, rotation, scale)

// Over a particle's life.
struct ParticleVelocity {
    bool isOn = false;
    bool isInWorld = false;
    ParticleValue x, y, z, speed = 1;
};
RECORD(ParticleVelocity, isOn, isInWorld, x, y, z, speed)

struct ParticleVelocityLimit {
    bool isOn = false;
    bool isSeparate = false;  // a limit for each axis instead of one for the speed
    ParticleValue x, y, z, limit = 1;
    float damping = 1;  // how much of what is too fast goes away: 1 at once
};
RECORD(ParticleVelocityLimit, isOn, isSeparate, x, y, z, limit, damping)

struct ParticleForce {
    bool isOn = false;
    bool isInWorld = false;
    ParticleValue x, y, z;
};
RECORD(ParticleForce, isOn, isInWorld, x, y, z)

struct ParticleSize {
    bool isOn = false;
    ParticleValue size = Curve::Linear(0, 1, 1, 0);
};
RECORD(ParticleSize, isOn, size)

struct ParticleRotation {
    bool isOn = false;
    ParticleValue degrees = 45;  // a second
};
RECORD(ParticleRotation, isOn, degrees)

struct ParticleColorKey {
    float time = 0;
    Color color;
};
RECORD(ParticleColorKey, time, color)

struct ParticleColors {
    bool isOn = false;
    std::vector<ParticleColorKey> keys;
    Color At(float time) const;
};
RECORD(ParticleColors, isOn, keys)

// The material's picture holds frames, row by row from the top.
struct ParticleSheet {
    bool isOn = false;
    int columns = 1, rows = 1;
    ParticleValue frame = Curve::Linear(0, 0, 1, 1);  // 0: the first, 1: after the last
    float cycles = 1;
};
RECORD(ParticleSheet, isOn, columns, rows, frame, cycles)
