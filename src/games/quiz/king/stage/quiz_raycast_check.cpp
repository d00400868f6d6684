/*
 * Opens the emote window for the avatar that a player taps. Presses count only while SetCheckState
 * has switched the check on and a camera is set.
 */
#include "games/quiz/king/stage/quiz_raycast_check.h"

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "platform/render/camera.h"
#include "platform/ui/ui_input.h"
#include "room/camera/raycast_check.h"
#include "room/emotes/picker/emotion_ui.h"

REFLECT(QuizRaycastCheck, Component)

void QuizRaycastCheck::OnStart() {
    // Observers aren't signed up at all, so SetCheckState(true) has no effect on their taps.
    if (!PlayerInfo::Inst()->IsObserver()) UiInput::AnyPress().Add(this, &QuizRaycastCheck::HandlePress);
}

void QuizRaycastCheck::OnDestroy() {
    UiInput::AnyPress().Remove(this);
}

void QuizRaycastCheck::SetCheckState(bool isOn) {
    isCheckState = isOn;
    if (!isOn && emotionUI) emotionUI->Close();
}

void QuizRaycastCheck::HandlePress(SceneObject*, bool isPressed) {
    std::shared_ptr<UiTouch> touch = UiInput::CurrentTouch();
    // Acts on release, not on press, and leaves touches over the UI alone.
    if (isPressed || !isCheckState || !targetCamera || !touch || touch->IsOverUi()) return;
    Ref<CharInfo> avatar = RaycastCheck::AvatarUnder(*targetCamera, touch->position);
    if (!avatar) return;
    UiInput::NoteTap(touch->position);
    // Kept so that SetCheckState(false) can close the window.
    emotionUI = UIManager::Inst()->OpenEmotionWindow(avatar->m_NickName, avatar->m_UID(), avatar->Figure());
}
