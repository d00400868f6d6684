#pragma once
#include "platform/scene/component.h"

class Label;

// A round touch pad with a knob that follows the finger sideways. The game's event channel hears of it.
class SuikaStick : public Component {
    COMPONENT(SuikaStick)
public:
    void OnStart() override;

    glm::vec3 GetMoveVecter() const;               // of the knob from the pad's middle
    glm::vec3 CheckRadius(glm::vec3 point) const;  // held within the pad

private:
    void EventPress(bool isPressed);
    void EventDrag();
    void Follow();

    Ref<SceneObject> m_ground, m_stick;
    Ref<Label> m_label;
    float m_radius = 0;
};
