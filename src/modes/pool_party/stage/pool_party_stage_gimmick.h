#pragma once
#include "platform/render/material.h"
#include "platform/scene/scene_object.h"

class Animator;
class Renderer;

// The pool's machinery, by slot: the plates that throw people in, and the sirens that warn them.
class PoolPartyStageGimmick : public Component {
    COMPONENT(PoolPartyStageGimmick)
public:
    void OnCreate() override;
    void OnSiren(int slot, bool isPlay);
    void OnFlyingChair(int slot);  // the lamp stays lit

private:
    void SetLamp(size_t slot, bool isOn);

    std::vector<Ref<Animator>> flyingChairs, sirenAnimations;
    std::vector<Ref<Renderer>> sirenRenderer;
    Color m_onColor{1, 1, 1, 1}, m_offColor{0.3f, 0.3f, 0.3f, 1};
};
