#pragma once
#include "platform/scene/scene_object.h"

enum class TextEnum : int;
enum class UITYPE : int;

#define POPUPTYPE_LIST(X) X(NONE, 0) X(MESSAGE, 1) X(YESORNO, 2) X(OK, 3)
ENUM(POPUPTYPE, POPUPTYPE_LIST)

// Builds one logical scene and takes it down again. A subclass builds in SceneProgress: what it creates through LoadUI,
// LoadPopup and AddObj goes with the scene, and LoadingComplete ends the loading screen. SceneManager finds a scene's
// class by its name.
//
//   Routine ShopSceneCtrl::SceneProgress() {
//       co_await RequireUI(UITYPE::SHOP);
//       LoadingComplete();
//   }
class SceneCtrl : public Component {
    COMPONENT(SceneCtrl)
public:
    void StartScene();
    void StopScene();  // whatever it has made so far stays until DestroyScene
    bool Complete() const { return m_isComplete; }
    virtual void DestroyScene();  // an override ends with this one

    // Shown once the scene is ready.
    void SetPopup(POPUPTYPE type, TextEnum text);

    void LoadUI(UITYPE type, bool blockTouch);
    void LoadPopup(UITYPE type);
    void RemoveUI(UITYPE type);
    void RemovePopup(UITYPE type);                         // only one that the scene has loaded
    void AddUI(UITYPE type) { m_LoadUI.push_back(type); }  // made by somebody else
    void AddObj(Ref<SceneObject> obj);
    void RemoveObj(Ref<SceneObject> obj);

protected:
    virtual Routine SceneProgress() { co_return; }
    void LoadingComplete();
    // Loads a screen without which there is no scene. If it can't be had, the player tries again or goes to the logo.
    Routine RequireUI(UITYPE type);
    Routine RequireLastingUI(UITYPE type);  // one that stays for the run

    int m_loadingObjectCount = 0;  // steps of the build-up, for UIManager.SetProgressCount

private:
    void KeepSolidCamera();
    bool Forget(UITYPE type);

    std::vector<Ref<SceneObject>> m_LoadObj;
    std::vector<UITYPE> m_LoadUI;  // as often as it was loaded
    bool m_isComplete = true;
    POPUPTYPE m_PopupType = POPUPTYPE::NONE;
    TextEnum m_PopupText{};
    Routine m_coroutine;
};
