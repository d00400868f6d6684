/*
 * Picks a pitch, height and distance for the dancer's figure, then moves the camera along with the
 * dancer whenever Follow is called.
 */
#include "play/stage/cameras/close_up.h"

#include "avatar/model/look_types.h"

// The camera doesn't hang on the dancer: it would end with one who leaves.
void CloseUp::Begin(SceneObject& camera, Ref<SceneObject> dancer, FIGURE figure) {
    using enum FIGURE;
    struct Shot {
        FIGURE figure;
        float pitch, height, z;
    };
    constexpr Shot SHOTS[] = {{M1, 3, 1.53f, -7.1f},   {F2, 2.3f, 1.25f, -6.5f}, {M3, 3.2f, 0.8f, -4.2f},
                              {F3, 3.2f, 0.8f, -4.2f}, {M4, 3, 1.55f, -7.8f},    {F4, 2.5f, 1.35f, -6.7f}};
    const Shot* shot = std::ranges::find(SHOTS, figure, &Shot::figure);
    // M1's shot serves a figure that has no row.
    if (shot == std::end(SHOTS)) shot = SHOTS;
    m_camera = camera;
    m_dancer = dancer;
    m_offset = {0, shot->height, shot->z};
    camera.SetEuler({shot->pitch, 0, 0});
}

void CloseUp::Follow() const {
    // The dancer's own height is dropped, so jumps don't shake the view: with M1's shot, a dancer
    // at (2, 0.3, 1) puts the camera at (2, 1.53, -6.1).
    if (m_camera && m_dancer) m_camera->SetPosition(m_dancer->Position() * glm::vec3(1, 0, 1) + m_offset);
}
