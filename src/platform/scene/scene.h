#pragma once

#include "platform/scene/scene_object.h"

// The world: one tree of objects under unnamed roots, and the engine scenes that fill it.
namespace Scene {

SceneObject& Create(std::string name, Ref<SceneObject> parent = nullptr);
SceneObject& CreateTemplate(std::string name, Ref<SceneObject> parent = nullptr);
void DeleteTemplate(SceneObject& root);

// Copies an object or template with all below it. References within the tree point to the copies, all others stay.
// The copy is active if the original is, and its components are created before this returns.
SceneObject& Copy(const SceneObject& original, Ref<SceneObject> parent = nullptr);
// Without the objects and components that aren't wanted, which are never created.
using Wanted = std::function<bool(const Entity&)>;
SceneObject& CopyOnly(const SceneObject& original, const Wanted& isWanted);

// Takes effect at the end of the frame: until then the object is found, reads as present, and its code runs on.
// None is ignored. A template belongs to whoever made it, and destroying it is an error.
void Destroy(Ref<SceneObject> object, float delay = 0);
void Destroy(Ref<Component> component);

// Only active objects are found.
Ref<SceneObject> Find(std::string_view name);  // a path such as "UI Root/Window" works too
Ref<SceneObject> FindTagged(std::string_view tag);
std::vector<Ref<SceneObject>> Roots();
template <class T>
Ref<T> FindFirst(bool withInactive = false) {
    for (Ref<SceneObject> root : Roots())
        if (Ref<T> match = root->GetInChildren<T>(withInactive)) return match;
    return nullptr;
}
template <class T>
std::vector<Ref<T>> FindAll(bool withInactive = false) {
    std::vector<Ref<T>> all;
    for (Ref<SceneObject> root : Roots()) {
        auto some = root->GetAllInChildren<T>(withInactive);
        all.insert(all.end(), some.begin(), some.end());
    }
    return all;
}

// Engine scenes by name. Loading one happens at the end of the frame: it destroys every object whose root is not
// kept, then builds the scene.
void Define(const std::string& scene, std::function<void()> build);
void Load(const std::string& scene);
const std::string& Current();
void KeepOnLoad(SceneObject& object);  // its whole root survives

}  // namespace Scene

// Up to 32 named layers that cameras, touches and contacts select by.
namespace Layers {
void Number(std::initializer_list<std::string_view> names);  // from 0, before anybody asks for one
int Index(std::string_view name);                            // names not seen before get the next free number
const std::string& Name(int layer);
uint32_t Mask(std::initializer_list<std::string_view> names);
}  // namespace Layers
