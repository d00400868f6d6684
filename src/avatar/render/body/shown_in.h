#pragma once
#include "platform/scene/scene_object.h"

// The components of a model that are active when the model is. An avatar may be dressed while it is switched off.
template <class T>
std::vector<Ref<T>> ShownIn(const SceneObject& model) {
    std::vector<Ref<T>> all = model.GetAllInChildren<T>(true);
    std::erase_if(all, [&](Ref<T> component) {
        for (const SceneObject* object = &component->Object(); object != &model; object = object->Parent().Get())
            if (!object->IsSelfActive()) return true;
        return false;
    });
    return all;
}

template <class T>
Ref<T> FirstShownIn(const SceneObject& model) {
    std::vector<Ref<T>> all = ShownIn<T>(model);
    return all.empty() ? nullptr : all.front();
}
