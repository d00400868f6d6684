#pragma once
#include "platform/scene/callbacks.h"
#include "platform/scene/component.h"

// Keeps its object on a layer, whoever moves it to another.
class FixedLayer : public Component {
    COMPONENT(FixedLayer)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    std::string Layer;
    int m_Layer = 0;
};

// Runs what a template lists for the turns of its object's life.
class MonoEventTrigger : public Component {
    COMPONENT(MonoEventTrigger)
public:
    void OnCreate() override { onAwake.Run(); }
    void OnEnable() override { onEnable.Run(); }
    void OnStart() override { onStart.Run(); }
    void OnDisable() override { onDisable.Run(); }
    void OnDestroy() override { onDestroy.Run(); }

private:
    CallbackList onAwake, onEnable, onStart, onDisable, onDestroy;
};

// Lets its object pop up, a little too large at first, and shrink away again.
class UIScaleAnimation : public Component {
    COMPONENT(UIScaleAnimation)
public:
    void OnStart() override;
    void Open();
    void Close();

private:
    float duration = 0.2f;
    float startDelay = 0.2f;
    glm::vec3 scaleTo{1, 1, 1};
    Curve animationCurve{{{0, 0, 0, 1}, {0.7f, 1.2f, 1, 1}, {1, 1, 1, 0}}};
};
