#pragma once

#include "platform/scene/scene.h"

// A component of which there is one at most, made at its first use on an object of its own that is named after the
// type. It ends with its engine scene; the next use makes a fresh one.
template <class T>
class Singleton : public Component {
public:
    static T* Inst() {
        if (T* present = s_instance.Get()) return present;
        SceneObject& object = Scene::Create(T::StaticClass().name);
        T& made = object.Add<T>();
        s_instance = made;
        return &made;
    }
    // Asks without making one.
    static T* Present() { return s_instance.Get(); }

private:
    static inline Ref<T> s_instance;
};
