#pragma once
#include "games/ruradivove/lane/lane_scene_controller.h"

class ParticleSystem;
class PortraitUIController;
enum class Lane : uint8_t;

// The runner in a raid. Where a hit lands something bursts: each lane takes its effects in turn, and a long note plays
// those of the middle all together, as long as it lasts.
class PortraitUserController : public LaneUserController {
    COMPONENT(PortraitUserController)
public:
    void OnCreate() override;
    void Initialize(glm::vec3 defaultPos, glm::vec3 walk, glm::vec3 idle, glm::vec3 dash) override;
    void AnimateHpBar(float rate) override;

    void PlayKeynoteParticle(Lane lane);
    void StopKeynoteParticle();

private:
    struct Pool {
        std::vector<Ref<ParticleSystem>> effects;
        size_t next = 0;
        void PlayNext();
    };

    Ref<SceneObject> LeftParticlePoolObject, RightParticlePoolObject, CenterParticlePoolObject;
    Ref<PortraitUIController> uiController;
    Pool m_left, m_right, m_center;
};
