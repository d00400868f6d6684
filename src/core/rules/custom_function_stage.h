#pragma once
#include "platform/scene/routine.h"

class SceneObject;
class Texture;

// What is done to models after they are loaded: their pictures, and their light.
namespace CustomFunction {

// A picture that ships inside the program, loaded once. None when there is none.
std::shared_ptr<Texture> LoadTexture(const std::string& path);
// Clothes and bodies that share a picture don't bring it: their materials say by name which one it is.
void RefreshShader(SceneObject& object);
// Of a body type's bare skin, by its code: "f2". The tanned twin's path ends in "_skin01".
std::string SkinTexturePath(std::string_view figure, bool isFoot);
std::string MatrialNameFilter(std::string_view name);  // without the marks of a copy

void DarkChangeStage(bool isDark);  // while something else is to be seen, unless the player keeps the stage off
// Fades to half the brightness, or back.
Routine IDarkObject(Ref<SceneObject> object, bool isDark, float duration);

}  // namespace CustomFunction
