#pragma once

#include "platform/scene/callbacks.h"
#include "platform/scene/reflect.h"
#include "platform/scene/routine.h"

class SceneObject;

// The behaviour of a scene object. A subclass starts with COMPONENT(Name), and its .cpp file holds REFLECT.
class Component : public Entity {
public:
    static const ClassInfo& StaticClass();
    virtual const ClassInfo& Class() const { return StaticClass(); }
    ~Component() override;

    SceneObject& Object() const { return *m_object; }
    const std::string& Name() const;

    bool IsEnabled() const { return m_isEnabled; }
    void SetEnabled(bool isEnabled);
    // Enabled, on an object that is active itself and in all its parents.
    bool IsActive() const;

    // Calls an operation that METHODS names, once after `delay` seconds of game time or again every `interval`.
    // Scheduled twice, it runs twice.
    void CallLater(std::string_view operation, float delay);
    void CallRepeating(std::string_view operation, float delay, float interval);
    void CancelCalls(std::string_view operation);
    void CancelCalls();
    bool IsCallPending(std::string_view operation) const;

    void StopRoutines();

    // The engine's callbacks. They may be overridden as public or protected. An error that leaves one is logged
    // with its stack, and the frame goes on with the next component.
    virtual void OnCreate() {}  // once, before anything else; on an inactive object when it is first activated
    virtual void OnEnable() {}  // whenever it becomes active
    virtual void OnStart() {}   // once, before its first frame
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after everything has moved: tags, balloons, cameras that follow
    virtual void OnDisable() {}
    virtual void OnDestroy() {}  // only for what was created
    virtual void OnPause(bool isPaused) {}
    virtual void OnFocus(bool hasFocus) {}
    virtual void OnQuit() {}

protected:
    Component() = default;

private:
    friend class SceneObject;
    friend class SceneCopier;
    friend class FrameLoop;
    friend struct SceneTree;
    friend class RoutineScheduler;
    friend struct RoutinePromise;

    void Wake();  // creation and enabling, when its object has become active
    void Enable();
    void Disable();

    SceneObject* m_object = nullptr;
    bool m_isEnabled = true;
    bool m_isCreated = false;
    bool m_isRunning = false;  // OnEnable was called and OnDisable was not
    bool m_isStarted = false;
    std::array<int32_t, 3> m_loopPlaces{-1, -1, -1};
    RoutinePromise* m_routines = nullptr;
};
