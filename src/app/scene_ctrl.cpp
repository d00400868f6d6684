/*
 * Runs a scene from start to end and remembers what it loaded, so that it can be cleared away
 * again. StartScene sets SceneProgress going, LoadingComplete opens the scene to touch and shows
 * the popup that SetPopup left for it, and DestroyScene empties the two lists that the loading
 * methods fill.
 */
#include "app/scene_ctrl.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/template/templates.h"
#include "social/chat/full_chat_window.h"

REFLECT(SceneCtrl, Component)

void SceneCtrl::StartScene() {
    m_isComplete = false;
    if (SceneManager::IsIngame()) KeepSolidCamera();
    m_coroutine = SceneProgress();
}

// Games are filmed by a camera of their own for solid things, which is part of the waiting room's set.
void SceneCtrl::KeepSolidCamera() {
    Ref<SceneObject> set = Templates::Create("Camera/WaitingRoom_Camera");
    if (!set) return;
    Ref<SceneObject> camera = set->FindChild("Solid_Camera");
    // The camera must leave its set before that is destroyed, or it would go with it. From here on
    // the list of objects owns its removal.
    camera->SetParent(nullptr);
    Scene::Destroy(set);
    AddObj(camera);
}

void SceneCtrl::StopScene() {
    m_coroutine.Stop();
    m_isComplete = true;
}

void SceneCtrl::SetPopup(POPUPTYPE type, TextEnum text) {
    m_PopupType = type;
    m_PopupText = text;
}

void SceneCtrl::LoadingComplete() {
    m_isComplete = true;
    // Taking the type out resets it, so a popup is shown once and not again at the next
    // completion.
    switch (std::exchange(m_PopupType, POPUPTYPE::NONE)) {
        case POPUPTYPE::OK:
            UIManager::Inst()->Popup_OK(m_PopupText);
            break;
        case POPUPTYPE::YESORNO:
            UIManager::Inst()->Popup_YesOrNo(m_PopupText);
            break;
        case POPUPTYPE::MESSAGE:
            UIManager::Inst()->Popup_Message(m_PopupText);
            break;
        case POPUPTYPE::NONE:
            break;
    }
    TouchCtrl::setTouchUI(true);
    if (SceneManager::InGameMode() && NetLoading::Inst()) NetLoading::Inst()->InitLoading();
    EventHub::SceneLoadComplate();
}

void SceneCtrl::DestroyScene() {
    Ref<UIManager> ui = UIManager::Inst();
    if (ui) ui->CloseSlideMenu_Immediately();
    // Upright the chat is no open menu, and the next scene isn't made for that.
    if (Ref<FullChatWindow> chat = FullChatWindow::Inst(); chat && chat->IsOpen()) chat->CloseFullChatWindow();
    // The list is emptied before the walk, so a RemoveObj call made meanwhile can't disturb it.
    for (const Ref<SceneObject>& object : std::exchange(m_LoadObj, {}))
        if (object) Scene::Destroy(object.Get());
    for (UITYPE type : std::exchange(m_LoadUI, {}))
        if (ui) ui->Remove(type);
    EventHub::ClosePopup();
}

void SceneCtrl::LoadUI(UITYPE type, bool blockTouch) {
    UIManager::Inst()->CreateUI(type, blockTouch);
    m_LoadUI.push_back(type);
}

Routine SceneCtrl::RequireUI(UITYPE type) {
    // Noted before the wait, so DestroyScene also removes a UI that is still loading.
    m_LoadUI.push_back(type);
    co_await RequireLastingUI(type);
}

// Leaves the UI out of m_LoadUI, so it outlives the scene. After a failed load the player is
// asked: yes tries again, no leads to the logo.
Routine SceneCtrl::RequireLastingUI(UITYPE type) {
    Ref<UIManager> ui = UIManager::Inst();
    ui->CreateUI(type);
    while (true) {
        co_await Until([&] { return !ui->IsOnItsWay(type); });
        if (ui->Loaded(type)) co_return;
        co_await NextFrame();  // a scene that has just begun closes all popups
        if (!co_await AskYesOrNo(TextEnum::UnKnown_Error)) break;
        ui->CreateUI(type);
    }
    CustomFunction::GotoLogo();
    co_await Abandon();
}

void SceneCtrl::LoadPopup(UITYPE type) {
    UIManager::Inst()->PopupUI(type);
    m_LoadUI.push_back(type);
}

// Takes out one entry only, so a type loaded twice stays listed once.
bool SceneCtrl::Forget(UITYPE type) {
    auto found = std::ranges::find(m_LoadUI, type);
    if (found == m_LoadUI.end()) return false;
    m_LoadUI.erase(found);
    return true;
}

void SceneCtrl::RemoveUI(UITYPE type) {
    UIManager::Inst()->Remove(type);
    Forget(type);
}

void SceneCtrl::RemovePopup(UITYPE type) {
    // Closes the popup only if this scene had listed it; RemoveUI removes in either case.
    if (Forget(type)) UIManager::Inst()->PopupClose(type);
}

void SceneCtrl::AddObj(Ref<SceneObject> obj) {
    if (obj) m_LoadObj.push_back(obj);
}

void SceneCtrl::RemoveObj(Ref<SceneObject> obj) {
    if (obj) std::erase(m_LoadObj, Ref<SceneObject>(obj));
}
