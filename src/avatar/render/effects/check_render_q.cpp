/*
 * Logs the object's name and the render queue of its first shared particle material, once at the
 * start. Without a renderer or material it logs nothing.
 */
#include "avatar/render/effects/check_render_q.h"

#include "platform/render/material.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/particle_system.h"

REFLECT(CheckRenderQ, Component)

void CheckRenderQ::OnStart() {
    Ref<ParticleRenderer> renderer = Object().Get<ParticleRenderer>();
    if (!renderer || renderer->SharedMaterials().empty() || !renderer->SharedMaterials()[0]) return;
    Log::Info("{}|{}", Name(), renderer->SharedMaterials()[0]->RenderQueue());
}
