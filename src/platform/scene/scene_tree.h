#pragma once

#include "platform/scene/scene.h"

// The world's roots and what waits to be destroyed; only the platform itself uses it.
struct SceneTree {
    static std::vector<SceneObject*> roots;

    struct Doomed {
        Ref<Entity> target;
        double due;  // game time
    };
    static std::vector<Doomed> doomed;

    static SceneObject* Make(std::string name, SceneObject* parent, bool isTemplate);
    static void DestroyDue();  // at the end of a frame
    static bool EndsThisFrame(const SceneObject& object);
    static void SayGoodbye(Component& component);
    static void Doom(SceneObject& part, std::vector<SceneObject*>& parts, std::vector<Component*>& created);
    static void DestroyNow(SceneObject& object);
    static void DestroyNow(Component& component);
    static void Delete(SceneObject* object) { delete object; }
    static void Delete(Component& component);
    static void Keep(SceneObject& root) { root.m_survivesLoad = true; }
    static void SwitchScene();
    static void DestroyAll();
};

// Per-frame callbacks by kind, in the order in which components became active, and delayed calls.
class FrameLoop {
public:
    enum List { FRAME, LATE_FRAME, FIXED_STEP };

    static void Add(Component& component);
    static void Remove(Component& component);
    static void Step();
    static void Tell(void (*call)(Component&));  // every created component

    struct DelayedCall {
        Ref<Component> target;
        const MethodInfo* method;
        double due;
        float interval;  // below 0: once
        uint64_t id;
    };
    static std::vector<DelayedCall> calls;
    static void ClearLists();

private:
    static void RunDelayedCalls();
    static void StartNew();
    static void Compact();
    template <class Call>
    static void Run(List list, Call call);

    static std::array<std::vector<Component*>, 3> s_lists;
    static std::array<size_t, 3> s_gaps;
    static std::vector<Ref<Component>> s_toStart;
};
