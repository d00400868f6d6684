/*
 * Hides what the avatar wears and hangs a slime model on its object instead, with a skin picked by
 * gender: blue for MALE, pink for every other value.
 */
#include "avatar/render/body/slime.h"

#include "avatar/model/char_info.h"
#include "core/rules/custom_function_stage.h"
#include "platform/render/material.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/model.h"

void PutSlimeOn(CharInfo& avatar, GENDER gender) {
    avatar.InactiveItems();
    SceneObject& slime = LoadAsset<Model>("SpecialModel/Slime")->Create(&avatar.Object());
    const char* skin = gender == GENDER::MALE ? "SpecialModel/Blueslime" : "SpecialModel/Pinkslime";
    slime.GetInChildren<MeshRenderer>()->OwnMaterial()->SetMainTexture(CustomFunction::LoadTexture(skin));
    slime.SetLocalPosition(glm::vec3(0));
    slime.SetEuler({-90, 180, 0});
}
