#pragma once
#include "platform/scene/component.h"

struct AccessoryInfo;

// A quiz desk isn't worn: the avatar that tries it on stands behind it. This stands beside the avatar's CharInfo.
class QuizDesk : public Component {
    COMPONENT(QuizDesk)
public:
    void OnDestroy() override { Remove(); }

    void Show(const AccessoryInfo& desk);  // once the avatar is dressed
    bool Remove();                         // also one that is on its way; false when there was none
    Ref<SceneObject> Frame() const { return m_frame; }

private:
    Routine LoadQuizTable();
    void Reveal();

    const AccessoryInfo* m_desk = nullptr;
    Ref<SceneObject> m_frame;
    Routine m_building;
};
