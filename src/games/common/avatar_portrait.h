#pragma once
#include "platform/scene/component.h"

class Camera;
enum class FIGURE : int;

// A live picture of a player's avatar, on the picture widget of its object. It has a camera of its own, which goes with
// it and follows the avatar. What the camera sees is the game's: most move each avatar to a layer of its own.
class AvatarPortrait : public Component {
    COMPONENT(AvatarPortrait)
public:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override;

    // From in front of the avatar, at the height of its face.
    void Film(Ref<SceneObject> avatar, float height, float distance, uint32_t layers);
    // Its head, from always the same side.
    void FilmHead(Ref<SceneObject> head, glm::vec3 fromThere, uint32_t layers);
    void Clear();

    // How high the faces of the standing figures are. Most games use this table.
    static float HeightOf(FIGURE figure);

private:
    void Begin(Ref<SceneObject> target, float distance, uint32_t layers);
    void Follow();
    glm::vec3 HeadAway() const;

    float m_shows = 0.62f;  // so much of the avatar's height
    Ref<Camera> m_camera;
    Ref<SceneObject> m_target, m_head;
    glm::vec3 m_offset{0}, m_headPlace{0};  // the head's is the standing avatar's
    bool m_turnsWithIt = false;
};
