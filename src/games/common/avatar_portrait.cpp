/*
 * Renders an avatar with a separate camera into a texture that the object's picture widget shows.
 * Film and FilmHead store an offset and pass through Begin, which sets up the lens and switches
 * camera and widget on. From then on Follow places the camera anew in each late frame, until Clear
 * is called or the target is gone.
 */
#include "games/common/avatar_portrait.h"

#include "avatar/model/look_types.h"
#include "platform/render/camera.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"

REFLECT(AvatarPortrait, Component, FIELDS(m_shows))

void AvatarPortrait::OnCreate() {
    Ref<TextureWidget> picture = Object().Get<TextureWidget>();
    m_camera = Scene::Create("Portrait_Camera").Add<Camera>();
    m_camera->SetDepth(-10);
    m_camera->SetTarget(std::make_shared<RenderTarget>(picture->Width(), picture->Height(), "portrait"));
    picture->SetTexture(m_camera->Target()->Picture());
    Clear();
}

void AvatarPortrait::OnDestroy() {
    // The camera sits on an object of its own, which would otherwise outlive the portrait.
    if (m_camera) Scene::Destroy(m_camera->Object());
}

void AvatarPortrait::Film(Ref<SceneObject> avatar, float height, float distance, uint32_t layers) {
    m_offset = {0, height, distance};
    m_turnsWithIt = true;
    m_head = avatar ? avatar->FindDeep("Bip01 Head") : nullptr;
    // Kept in the avatar's own space, as the resting place from which HeadAway measures, so the
    // avatar should be standing when this is called.
    if (m_head) m_headPlace = avatar->ToLocal(m_head->Position());
    Begin(avatar, distance, layers);
}

void AvatarPortrait::FilmHead(Ref<SceneObject> head, glm::vec3 fromThere, uint32_t layers) {
    m_offset = fromThere;
    m_turnsWithIt = false;
    Begin(head, glm::length(fromThere), layers);
}

void AvatarPortrait::Begin(Ref<SceneObject> target, float distance, uint32_t layers) {
    constexpr float DEPTH = 1;  // what stands further behind the avatar is left out
    m_target = target;
    m_camera->SetLayerMask(layers);
    // The angle at which m_shows just fills the height at this distance: 0.62 at distance 1 gives
    // 2 * atan(0.31), about 34 degrees.
    m_camera->SetFieldOfView(glm::degrees(2 * std::atan(m_shows / 2 / distance)));
    m_camera->SetClipPlanes(0.1f, distance + DEPTH);
    m_camera->Object().SetActive(true);
    Object().Get<TextureWidget>()->SetEnabled(true);
    Follow();
}

void AvatarPortrait::Clear() {
    m_target = nullptr;
    m_camera->Object().SetActive(false);
    Object().Get<TextureWidget>()->SetEnabled(false);
}

void AvatarPortrait::OnLateFrame() {
    if (m_target)
        Follow();
    else if (m_camera->Object().IsActive())
        Clear();  // the avatar has gone
}

// A jump, a fall or a dance takes it out of the picture; a breath doesn't.
glm::vec3 AvatarPortrait::HeadAway() const {
    constexpr float FREE = 0.1f;
    glm::vec3 away = m_head ? m_head->Position() - m_target->ToWorld(m_headPlace) : glm::vec3(0);
    float distance = glm::length(away);
    // Only the part beyond the free 0.1 counts, so the camera doesn't jump at the limit: a head
    // 0.3 away moves it by 0.2.
    return distance > FREE ? away * (1 - FREE / distance) : glm::vec3(0);
}

void AvatarPortrait::Follow() {
    // For FilmHead the offset is used as it is, in world axes, so the view doesn't turn with the
    // head.
    glm::vec3 face = m_target->Position(), side = m_offset;
    if (m_turnsWithIt) {
        face += HeadAway();
        face.y += m_offset.y;
        // Taken from the avatar's facing in each frame, which keeps the camera in front of it as
        // it turns.
        side = m_target->Forward() * m_offset.z;
    }
    m_camera->Object().SetPosition(face + side);
    m_camera->Object().LookAt(face);
}

float AvatarPortrait::HeightOf(FIGURE figure) {
    switch (figure) {
        case FIGURE::M1:
            return 1.57f;
        case FIGURE::F2:
            return 1.35f;
        case FIGURE::M3:
        case FIGURE::F3:
            return 0.7f;
        case FIGURE::M4:
            return 1.6f;
        case FIGURE::F4:
            return 1.4f;
        default:
            Log::Error("Quiz Camera Error Not Figure : {}", EnumName(figure));
            return 0;
    }
}
