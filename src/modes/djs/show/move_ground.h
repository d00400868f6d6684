#pragma once
#include "platform/scene/component.h"

class CharCtrl_TS;
class ParticleSystem;

// The fire at a DJ's feet. It goes where the dancer goes, and out under the bucket.
class MoveGround : public Component {
    COMPONENT(MoveGround)
public:
    void Init(Ref<CharCtrl_TS> dancer);
    void IsActive(bool isBurning) { m_isActive = isBurning; }
    void OnLateFrame() override;

private:
    void Show(bool isShown);

    Ref<CharCtrl_TS> m_dancer;
    Ref<SceneObject> m_target;
    std::vector<Ref<ParticleSystem>> m_particle;
    bool m_isActive = false;
    bool m_isShown = false;
};
