#pragma once
#include "platform/scene/component.h"

class EffectController;

// Stands on an emote's prop that has several looks. All are hidden until one is chosen.
class EmotionObjectController : public Component {
    COMPONENT(EmotionObjectController)
public:
    void OnCreate() override;

    void SetType(int type);  // from 1
    void EffectPlay();

private:
    std::vector<Ref<SceneObject>> ObjTypes;
    Ref<EffectController> currentEffectController;
};
