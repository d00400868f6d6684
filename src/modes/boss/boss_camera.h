#pragma once
#include "platform/scene/scene_object.h"

class Animator;

// Films a fight with a boss. Its template has it where it stands still.
class BossCamera : public Component {
    COMPONENT(BossCamera)
public:
    void OnCreate() override;

    void Announce();                     // as the camera to which tags turn
    float Fly(const std::string& move);  // gives how many seconds it takes
    void StandStill();
    void Shake();
    void StopShaking();
    bool IsShaking() const;

private:
    Ref<Animator> m_moves;
    glm::vec3 m_place{0};
    glm::quat m_view{1, 0, 0, 0};
};
