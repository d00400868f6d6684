#pragma once
#include "platform/scene/component.h"

// Changes between two rows of menu buttons. The next scene begins with the row that the player chose last.
class NextMenuButton : public Component {
    COMPONENT(NextMenuButton)
public:
    void OnStart() override;
    void Next();

private:
    Routine Swap();
    void ShowButton() const;
    glm::vec3 PlaceOf(int row) const;

    std::vector<Ref<SceneObject>> MenuGroupArray;
    bool m_isRunning = false;
    bool m_isFirstMenu = true;
    float m_duration = 0.2f;
};
