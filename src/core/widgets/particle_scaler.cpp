/*
 * Multiplies speeds, sizes, shapes and forces of particle systems by the ratio of the scale wanted
 * for the screen to the present one. A turn of the screen leads to ResetParticleScale, which
 * returns early while the size is the one last scaled for, so a second call does no harm.
 * ParticleLooper works on its own and sets looping once, at its creation.
 */
#include "core/widgets/particle_scaler.h"

#include "events/event_hub.h"
#include "platform/render/window.h"
#include "platform/stage/particle_system.h"
#include "platform/scene/scene_object.h"

REFLECT(ParticleScalerByScreen, Component, METHODS(SetParticleScale, ResetParticleScale))
REFLECT(ParticleLooper, Component)

void ParticleScalerByScreen::OnCreate() {
    Collect();
    EventHub::OnRotateScreen.Add(this, &ParticleScalerByScreen::OnRotateScreen);
}

// An inactive object can be scaled before its creation.
void ParticleScalerByScreen::Collect() {
    // Runs once, from OnCreate or the first scaling, whichever comes first; systems added below
    // later are not found.
    if (std::exchange(m_isCollected, true)) return;
    for (Ref<ParticleSystem> system : Object().GetAllInChildren<ParticleSystem>(true)) particles.push_back(system);
}

void ParticleScalerByScreen::SetParticleScale() {
    glm::ivec2 screen = ScreenSize();
    width = screen.x;
    height = screen.y;
    // The width at which the scale would be 1: 1080 at a scale of 0.5625 gives 1920.
    m_fullWidth = float(width) / scale;
}

static void ScaleConstants(ParticleValue& value, float factor) {
    // A start speed or size that isn't constant stays as it is.
    if (value.IsConstant()) value.Scale(factor);
}

static void ScaleParticles(ParticleSystem& system, float factor) {
    system.Clear();
    ScaleConstants(system.main.startSpeed, factor);
    ScaleConstants(system.main.startSize, factor);
    system.main.gravity.Scale(factor);
    if (system.shape.isOn) {
        system.shape.radius *= factor;
        system.shape.scale *= factor;
    } else {
        system.main.scaling = PARTICLE_SCALING::LOCAL;
    }
    auto scaleAll = [factor](auto&... values) { (values.Scale(factor), ...); };
    if (auto& velocity = system.velocity; velocity.isOn) scaleAll(velocity.x, velocity.y, velocity.z, velocity.speed);
    if (auto& limit = system.velocityLimit; limit.isOn) scaleAll(limit.x, limit.y, limit.z, limit.limit);
    if (auto& force = system.force; force.isOn) scaleAll(force.x, force.y, force.z);
    if (system.size.isOn) scaleAll(system.size.size);
}

void ParticleScalerByScreen::ResetParticleScale() {
    glm::ivec2 screen = ScreenSize();
    if (screen == glm::ivec2(width, height)) return;
    bool isLandscape = screen.x > screen.y;
    // Without an earlier SetParticleScale the longer side of the screen counts as the full width.
    if (m_fullWidth == 0) m_fullWidth = float(isLandscape ? screen.x : screen.y);
    width = screen.x;
    height = screen.y;
    // Always from how they were made: however often the screen turns, they come back to the same size.
    float wanted = isLandscape ? 1 : float(width) / m_fullWidth;
    // From 1920x1080 to 1080x1920, wanted is 1080 / 1920 = 0.5625 and so is the factor; turning
    // back gives 1 / 0.5625, which undoes it.
    float factor = wanted / std::exchange(scale, wanted);
    Collect();
    // What takes its scale from above has shrunk with the interface already.
    for (const Ref<ParticleSystem>& system : particles)
        if (system && system->main.scaling != PARTICLE_SCALING::HIERARCHY) ScaleParticles(*system, factor);
}

void ParticleLooper::OnCreate() {
    for (Ref<ParticleSystem> system : Object().GetAllInChildren<ParticleSystem>()) system->main.isLooping = true;
}
