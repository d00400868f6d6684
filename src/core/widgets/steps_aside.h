#pragma once
#include "platform/scene/component.h"

class Widget;

// Stands on a sign that comes by itself and lies over every window. It takes the first of its places where it hides
// nothing that can be touched, and looks again while it shows, for a window may open below it. An avatar that can be
// turned does no harm there.
class StepsAside : public Component {
    COMPONENT(StepsAside)
public:
    void OnStart() override { TakePlace(); }
    void OnFrame() override;
    void TakePlace();  // for something new that it shows

private:
    void Choose(std::vector<glm::vec3> places);
    bool IsFree(glm::vec3 place) const;

    Ref<Widget> m_sign;  // as large as what shows, with its middle on the place
    std::vector<glm::vec3> m_places;
    float m_untilNextLook = 0;
};
