/*
 * Makes sure that NetConnect exists under "UI Root", then completes only once the character
 * creation screen is there.
 */
#include "app/select_gender_scene_ctrl.h"

#include "core/screens/ui_type.h"
#include "platform/template/templates.h"

REFLECT(SelectGenderSceneCtrl, SceneCtrl)

Routine SelectGenderSceneCtrl::SceneProgress() {
    if (!Scene::Find("NetConnect")) Templates::Create("Prefab/NetConnect", Scene::Find("UI Root"));
    co_await RequireUI(UITYPE::CREATE_CHARACTER);
    LoadingComplete();
}
