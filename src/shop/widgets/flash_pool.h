#pragma once
#include "platform/scene/scene_object.h"

// Shows copies of a template for as long as its tweens play, such as a "-10" that rises from a purse. While all copies
// are in use, another flash is left out, or takes the place of the one before if there is only one copy.
class FlashPool : public Component {
    COMPONENT(FlashPool)
public:
    void OnCreate() override;
    void OnDisable() override;

    // Into the copy's label and its sprite, if it has them; an empty sprite name leaves it as it is.
    void Play(const std::string& text, const std::string& sprite = "");

private:
    Ref<SceneObject> m_res;
    int m_count = 5;
    std::vector<Ref<SceneObject>> m_List;
};
