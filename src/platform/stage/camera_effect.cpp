/*
 * Draws a camera's picture once more through a shader, and shakes objects. An enabled effect
 * offers its own camera one part that sorts behind the rest. When that part is drawn, the derived
 * class supplies a material, the picture so far is taken into a separate target, and a sheet over
 * the whole view shows it again through that material; a later effect thus starts from the result
 * of the one before. The shake stands apart and moves just its own object.
 */
#include "platform/stage/camera_effect.h"

#include "platform/device/chance.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/stage_vertex.h"

REFLECT(CameraEffect, Component)
REFLECT(GrayscaleEffect, CameraEffect, FIELDS(m_amount, m_rampOffset))
REFLECT(PixelateEffect, CameraEffect, FIELDS(m_blockCount))
REFLECT(ScreenShake, Component, METHODS(Shake, Stop))

CameraEffect::CameraEffect() = default;
CameraEffect::~CameraEffect() = default;

void CameraEffect::OnEnable() {
    static int s_effectOrder = 0;
    // The count is shared by all effects and rises at each enabling, so one that is switched off
    // and on again moves behind the others.
    m_order = ++s_effectOrder;
    Show();
}

void CameraEffect::OnDisable() {
    Hide();
}

void CameraEffect::Collect(const View& view, std::vector<Part>& parts) {
    if (&view.camera->Object() != &Object()) return;
    // After everything that the camera shows.
    parts.push_back({.sortingOrder = std::numeric_limits<int>::max(), .renderQueue = m_order});
}

void CameraEffect::Draw(const View& view, const Part&) {
    int x = int(view.pixels.x), y = int(view.pixels.y), width = int(view.pixels.width),
        height = int(view.pixels.height);
    std::shared_ptr<Material> material = Prepare({width, height});
    if (!material) return;
    if (!m_before || !m_before->Picture()->IsAlive() || m_before->Width() != width || m_before->Height() != height)
        m_before = std::make_unique<RenderTarget>(width, height, "before the effect", 0);
    if (!m_sheet || !m_sheet->IsAlive()) {
        m_sheet = std::make_unique<Mesh>(StageVertex::Fields(), int(sizeof(StageVertex)));
        std::array<StageVertex, 4> corners;
        for (size_t i = 0; i < 4; ++i) {
            corners[i].uv = {i == 1 || i == 2, i >= 2};
            corners[i].position = glm::vec3(corners[i].uv * 2.f - 1.f, 0);
        }
        m_sheet->SetVertices(corners.data(), corners.size());
        // Corners 0 to 3 go from the lower left over the lower right, so both triangles run
        // clockwise.
        m_sheet->SetIndices(std::array<uint32_t, 6>{0, 2, 1, 0, 3, 2});
    }

    m_before->TakeDrawn(x, y);
    material->SetMainTexture(m_before->Picture());
    if (material->Use()) m_sheet->Draw();
}

void GrayscaleEffect::SetShader(std::shared_ptr<Shader> shader) {
    m_shader = std::move(shader);
    // It was made with the shader before.
    m_material = nullptr;
}

const std::shared_ptr<Shader>& GrayscaleEffect::GetShader() {
    if (!m_shader || !m_shader->IsAlive()) SetShader(Shader::Find("Hidden/Custom Grayscale Effect"));
    return m_shader;
}

std::shared_ptr<Material> GrayscaleEffect::Prepare(glm::vec2) {
    if (m_amount <= 0 || !GetShader()) return nullptr;
    if (!m_material) m_material = std::make_shared<Material>(m_shader);
    m_material->Set("_Blend", m_amount);
    m_material->Set("_RampOffset", m_rampOffset);
    return m_material;
}

std::shared_ptr<Material> PixelateEffect::Prepare(glm::vec2 size) {
    if (!m_material || !m_material->GetShader() || !m_material->GetShader()->IsAlive())
        m_material = std::make_shared<Material>(Shader::Find("Hidden/Pixelate Effect"));
    float across = std::max(m_blockCount, 1.f);
    // At 1920 by 1080, 1024 blocks across give 1024 * 1080 / 1920 = 576 down.
    m_material->Set("_Blocks", glm::vec4(across, std::max(across * size.y / size.x, 1.f), 0, 0));
    return m_material;
}

static glm::vec3 PointInBall() {
    ChanceSequence& chance = Chance::Cosmetic();
    // Points of the cube that lie outside the ball are thrown away, which keeps the rest evenly
    // spread; about half of the tries hit.
    for (;;) {
        glm::vec3 point(chance.Float(-1, 1), chance.Float(-1, 1), chance.Float(-1, 1));
        if (glm::dot(point, point) <= 1) return point;
    }
}

void ScreenShake::Shake(float radius, float seconds) {
    // During a shake the object stands off its home, so the home known already is kept.
    if (!IsShaking()) m_home = Object().LocalPosition();
    m_radius = radius;
    m_rest = seconds;
}

void ScreenShake::Stop() {
    if (!IsShaking()) return;
    m_rest = 0;
    Object().SetLocalPosition(m_home);
}

void ScreenShake::OnLateFrame() {
    if (!IsShaking()) return;
    if (m_rest <= Time::Delta()) return Stop();
    m_rest -= Time::Delta();
    // Counted from home and not from the last place, or the object would wander off.
    Object().SetLocalPosition(m_home + PointInBall() * m_radius);
}
