#pragma once

#include "platform/scene/scene.h"

// Trees of objects that are described as text: screens, popups, rows of lists. README.md beside this file says how
// they are written. A template is read at its first use and kept; Scene::Copy makes live objects of it.
namespace Templates {

// The template "popups/ok" is the file popups/ok.json in one of these folders, looked for in the order added.
void AddFolder(const std::string& folder);
// A template that comes from elsewhere, such as a downloaded bundle. It goes before files of its name.
void AddText(const std::string& name, std::string text);
void Remove(const std::string& name);
void Clear();  // all templates, texts and folders

bool Has(const std::string& name);
// Null when there is none, or when it has faults: the log names all of them with file, line and column.
const SceneObject* Get(const std::string& name);
// A live copy; null like Get.
Ref<SceneObject> Create(const std::string& name, Ref<SceneObject> parent = nullptr);

}  // namespace Templates
