#pragma once

#include "platform/scene/scene.h"

// A component of which there is one at most, made at its first use on an object of its own that is named after the
// type. It ends with its engine scene; the next use makes a fresh one.
template <class T>
class Singleton : public Component {
public:
    static Ref<T> Inst() {
        if (s_instance) return s_instance;
        // It is known before it is created, for what its OnCreate calls may ask for it.
        SceneObject& object = Scene::Create(T::StaticClass().name);
        object.SetActive(false);
        s_instance = object.Add<T>();
        object.SetActive(true);
        return s_instance;
    }
    // Asks without making one.
    static Ref<T> Present() { return s_instance; }

private:
    static inline Ref<T> s_instance;
};
