/*
 * Cycles through help pictures on a timer, stays alive across scene loads, and while animating
 * destroys its own object as soon as the current scene is not LOGIN.
 */
#include "lobby/help/helper_window.h"

#include "app/scene_manager.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(HelperWindow, Component, FIELDS(strSpriteNames, spriteHelperl, fAnimationSpeed),
        METHODS(StartAnimation, EndAnimation))

void HelperWindow::OnStart() {
    Scene::KeepOnLoad(Object());
    StartAnimation();
}

void HelperWindow::StartAnimation() {
    isAnimation = true;
    fAnimationTimer = fAnimationSpeed;
}

void HelperWindow::EndAnimation() {
    isAnimation = false;
    Scene::Destroy(&Object());
}

void HelperWindow::OnFrame() {
    if (!isAnimation) return;
    if (SceneManager::NowScene() != SCENE::LOGIN) return EndAnimation();
    fAnimationTimer -= Time::Delta();
    if (fAnimationTimer < 0) {
        // Needs at least one name; with six, index 5 gives 6 % 6 = 0.
        iCurrentImageID = (iCurrentImageID + 1) % strSpriteNames.size();
        // Starts a full period again, without carrying over the overshoot.
        fAnimationTimer = fAnimationSpeed;
    }
    CurrentSpriteName = strSpriteNames[iCurrentImageID];
    spriteHelperl->SetSpriteName(CurrentSpriteName);
}
