#pragma once
#include "platform/scene/scene_object.h"

// Leads a new player through the lessons, before the lobby is seen or heard. It destroys its object at the end.
class TutorialChecker : public Component {
    COMPONENT(TutorialChecker)
public:
    static Ref<TutorialChecker> Inst() { return m_Inst; }
    void OnCreate() override;
    void OnDestroy() override;

    Routine CheckStart();
    void ShowBlack() { m_Black->SetActive(true); }
    void DisableBlack() { m_Black->SetActive(false); }

private:
    static inline Ref<TutorialChecker> m_Inst;
    Ref<SceneObject> m_Black;  // covers the lobby while no lesson does
};
