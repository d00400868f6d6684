#pragma once
#include "core/popups/popup_types.h"
#include "platform/scene/scene_object.h"

class Texture;
enum class TextEnum : int;
enum class UITYPE : int;
struct ABInfo;

// What a routine of the game waits for. Each of these has an end and an outcome: see README.md.

// ---- Conditions. The outcome is whether it has come true.

constexpr double LONGEST_WAIT = 30;
Awaitable<bool> Within(double seconds, std::function<bool()> condition);  // silent: for decoration
Awaitable<bool> Needed(std::function<bool()> condition);                  // tells the player when it doesn't

// ---- Screens. One that is there already comes at once. The outcome is none when the screen was removed on its way,
// or when it can't be had, which the player is told.

enum class ScreenLife {
    OfScene,       // SceneManager::CreateUI_AddScene
    PopupOfScene,  // SceneManager::CreatePopup_AddScene
    Lasting,       // UIManager::CreateUI
    LastingPopup,  // UIManager::PopupUI
    Independent,   // UIManager::CreateIndependentUI: goes with the scene, and stays where its template puts it
};
Awaitable<Ref<SceneObject>> LoadScreen(UITYPE type, ScreenLife life = ScreenLife::OfScene);

// Gives the screen's component.
template <class T>
Awaitable<Ref<T>> LoadScreen(UITYPE type, ScreenLife life = ScreenLife::OfScene) {
    Awaitable<Ref<SceneObject>> screen = LoadScreen(type, life);
    return {screen.isOver, [outcome = screen.outcome]() -> Ref<T> {
                Ref<SceneObject> object = outcome();
                return object ? object->GetInChildren<T>(true) : nullptr;
            }};
}

// ---- Assets. The outcome is none, in silence, when it can't be had. The asset is let go of with the picture's last
// holder, or with the copy.

Awaitable<std::shared_ptr<Texture>> LoadPicture(std::shared_ptr<ABInfo> info);
Awaitable<Ref<SceneObject>> LoadCopyOf(std::shared_ptr<ABInfo> info);

// ---- The player

// A question that is replaced or taken away is answered no.
Awaitable<bool> AskYesOrNo(const std::string& text, YesNoPopup_ButtonType buttons = YesNoPopup_ButtonType::Normal);
Awaitable<bool> AskYesOrNo(TextEnum text, YesNoPopup_ButtonType buttons = YesNoPopup_ButtonType::Normal);
// Over when the popup has closed, also if it shows another text by then.
Wait TellAndWait(const std::string& text);
Wait TellAndWait(TextEnum text);
