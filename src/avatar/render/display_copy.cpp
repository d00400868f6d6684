/*
 * Builds a second picture of an avatar and plays expressions on it. Make copies the wanted parts,
 * switches the copy off and gives it its own materials and face animation. PlayFacialAni loads the
 * face's drawings when first needed and then starts the animation.
 */
#include "avatar/render/display_copy.h"

#include "avatar/animation/faces/facial_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/render/controllers/premium_accessory_controller.h"
#include "avatar/render/face/face_texture.h"
#include "platform/scene/scene.h"
#include "platform/stage/renderer.h"

REFLECT(DisplayCopy, Component)

DisplayCopy& DisplayCopy::Make(const SceneObject& avatar) {
    Ref<SceneObject> tag = avatar.FindDeep("Tag");
    // A premium controller would begin by hiding its item.
    auto isForDisplay = [&](const Entity& part) {
        // The filter is asked about objects and components alike. Objects pass unless they are the
        // tag; components on the avatar's topmost object are left out.
        const auto* component = dynamic_cast<const Component*>(&part);
        if (!component) return &part != tag.Get();
        return &component->Object() != &avatar && !component->Class().IsA(PremiumAccessoryController::StaticClass());
    };
    SceneObject& copy = Scene::CopyOnly(avatar, isForDisplay);
    copy.SetActive(false);
    // Else it would blink and change its colours with the first.
    for (Ref<Renderer> renderer : copy.GetAllInChildren<Renderer>(true)) renderer->Materials();
    copy.Add<FacialAni>();
    DisplayCopy& made = copy.Add<DisplayCopy>();
    // Read from the first avatar, because the copy has no CharInfo. Without one the figure stays
    // NONE.
    if (Ref<CharInfo> info = avatar.Get<CharInfo>()) made.m_figure = info->m_Figure;
    return made;
}

void DisplayCopy::PlayFacialAni(const std::string& name, bool isLoop, float speed) {
    Ref<FaceTexture> face = Object().GetInChildren<FaceTexture>(true);
    if (!face || face->m_currentFaceName.empty()) return;
    FacialAni& animation = *Object().Get<FacialAni>();
    if (!std::exchange(m_hasDrawings, true)) {
        face->SetFacial(face->m_currentFaceName);
        animation.SetFaceTexture(m_figure, face);
    }
    animation.PlayAni(name, {}, speed, isLoop);
}
