#pragma once
#include "platform/scene/scene_object.h"

// Holds the button that leaves a game. Only a game that the player plays alone offers it.
class Ingame_Shortcut : public Component {
    COMPONENT(Ingame_Shortcut)
public:
    void OnStart() override;

    void SetActive_Exit(bool active);
    void ExitButton_Click();  // as if it were tapped; a hidden button ignores it
    bool IsSingleGame() const { return m_isSingleGame; }

private:
    Ref<SceneObject> ExitButton;
    bool m_isSingleGame = false;
};
