/*
 * Turns the particles of the system on the same object into quads that depend on the camera, and
 * draws them as one mesh. Collect offers a part only while there are particles; Draw then builds
 * the vertices in world space and hands them to the form of Painter::Draw that takes no bones. The
 * vertex and index lists are statics shared by all renderers, so each draw empties them first.
 */
#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/stage_vertex.h"

REFLECT(ParticleRenderer, Renderer, FIELDS(m_look, m_lengthScale, m_speedScale))

ParticleRenderer::ParticleRenderer() = default;
// Defined here because the header only declares Mesh, and the unique_ptr needs the whole type to
// delete it.
ParticleRenderer::~ParticleRenderer() = default;

void ParticleRenderer::Collect(const View& view, std::vector<Part>& parts) {
    Ref<ParticleSystem> system = Object().Get<ParticleSystem>();
    if (system && !system->Particles().empty()) AddPart(view, parts, 0, Object().Position());
}

// The part of the picture that holds one frame: its lower left corner and its size.
static glm::vec4 FrameOf(const ParticleSheet& sheet, float life, float chance) {
    if (!sheet.isOn || sheet.columns < 1 || sheet.rows < 1) return {0, 0, 1, 1};
    int count = sheet.columns * sheet.rows;
    float moment = life * sheet.cycles;
    moment -= std::floor(moment);
    // A curve that reaches 1 gives an index one past the last frame, hence the clamp.
    int frame = std::clamp(int(sheet.frame.At(moment, chance) * float(count)), 0, count - 1);
    glm::vec2 size(1 / float(sheet.columns), 1 / float(sheet.rows));
    // Frames count from the top but v from the bottom: in 4 columns and 2 rows frame 5 is the
    // second of the lower row, so its corner is (0.25, 0).
    return {float(frame % sheet.columns) * size.x, 1 - float(frame / sheet.columns + 1) * size.y, size.x, size.y};
}

void ParticleRenderer::Draw(const View& view, const Part&) {
    const ParticleSystem& system = *Object().Get<ParticleSystem>();
    glm::mat4 toWorld = system.ToWorld();
    // Particles in world space took the scale into their size when they started; here it would
    // count twice.
    float scale = system.main.space == PARTICLE_SPACE::WORLD ? 1 : system.SizeScale();
    const SceneObject& eye = view.camera->Object();
    glm::vec3 right = eye.Right(), up = eye.Up(), back = -view.forward;
    if (m_look == PARTICLE_LOOK::HORIZONTAL) right = {1, 0, 0}, up = {0, 0, 1}, back = {0, 1, 0};
    if (m_look == PARTICLE_LOOK::VERTICAL) up = {0, 1, 0};

    static std::vector<StageVertex> s_vertices;
    static std::vector<uint32_t> s_corners;
    s_vertices.clear();
    s_corners.clear();
    for (const ParticleSystem::Particle& particle : system.Particles()) {
        float life = std::min(particle.age / particle.lifetime, 1.f);
        float size = particle.size * scale / 2;
        if (system.size.isOn) size *= system.size.size.At(life, particle.chance);
        glm::vec3 center = glm::vec3(toWorld * glm::vec4(particle.position, 1));
        float angle = glm::radians(particle.rotation);
        glm::vec3 side = (right * std::cos(angle) - up * std::sin(angle)) * size;
        glm::vec3 top = (right * std::sin(angle) + up * std::cos(angle)) * size;
        if (m_look == PARTICLE_LOOK::STRETCHED) {
            glm::vec3 way = glm::mat3(toWorld) * particle.velocity;
            if (float speed = glm::length(way); speed > 1e-5f) {
                // Half the length: with size 1, scale 1, m_lengthScale 2, m_speedScale 0.1 and
                // speed 10 it is 1 + 0.5, so the quad is 3 long.
                top = way / speed * (size * m_lengthScale + speed * m_speedScale / 2);
                // Turns the quad about its way to face the viewer. Motion straight along the view
                // has no such side and keeps the one from above.
                glm::vec3 across = glm::cross(way, back);
                if (float length = glm::length(across); length > 1e-5f) side = across * (size / length);
            }
        }
        Color color = particle.color;
        if (system.colors.isOn) color = color * system.colors.At(life);
        uint32_t packed = PackColor(color), first = uint32_t(s_vertices.size());
        glm::vec4 frame = FrameOf(system.sheet, life, particle.chance);
        for (glm::vec2 corner : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)})
            s_vertices.push_back({.position = center + side * (corner.x * 2 - 1) + top * (corner.y * 2 - 1),
                                  .color = packed,
                                  .uv = glm::vec2(frame) + corner * glm::vec2(frame.z, frame.w)});
        for (uint32_t corner : {0, 1, 2, 0, 2, 3}) s_corners.push_back(first + corner);
    }
    if (!m_mesh || !m_mesh->IsAlive()) m_mesh = std::make_unique<Mesh>(StageVertex::Fields(), int(sizeof(StageVertex)));
    m_mesh->SetVertices(s_vertices.data(), s_vertices.size(), true);
    m_mesh->SetIndices(s_corners);
    Painter::Draw(*m_mesh, *MaterialOf(0), view);
}
