#pragma once
#include "app/scene_ctrl.h"
#include "app/scene_type.h"

class LogTracer;
class TextureWidget;
struct SceneEntry;

// Leads from one logical scene to the next, all within the engine scene "Main": takes the old one down, shows the
// loading screen, and makes the controller that builds the new one. Others reach the present controller through it.
class SceneManager : public Component {
    COMPONENT(SceneManager)
public:
    static Ref<SceneManager> Inst() { return m_instance; }
    void OnCreate() override;
    void OnDisable() override;

    // ---- Where the player is
    static SCENE NowScene() { return m_NowScene; }
    static void SetNowScene(SCENE scene) { m_NowScene = scene; }
    static SCENE PreScene() { return m_PreScene; }
    static int GameMode();  // of the room, as GAMEMODE
    // Menus come first in SCENE; the quiz server's board and party games are a group of their own; all others are
    // in-game scenes, NONE too.
    static bool IsMenu(SCENE scene) { return scene >= SCENE::LOGO && scene <= SCENE::SERVER_SELECT; }
    static bool CheckIngame(SCENE scene) { return !IsMenu(scene) && !IsPartyGame(scene); }
    static bool IsIngame() { return CheckIngame(m_NowScene); }
    static bool IsIngameQuiz() { return IsPartyGame(m_NowScene); }
    static bool IsPreScene_Ingame() { return CheckIngame(m_PreScene); }
    static bool IsInGameMode(SCENE scene) { return !IsMenu(scene); }  // of either group
    static bool InGameMode() { return IsInGameMode(m_NowScene); }
    bool Loading() const;                                         // the present scene is still being built
    bool IsBetweenScenes() const { return m_SceneCtrl.empty(); }  // one is being taken down, and none is there yet

    // ---- On to another place
    // Duplication: the loading screen is up already.
    void LoadScene(SCENE scene, bool isLoading, bool Duplication);
    static bool IsHeld();  // nothing is loaded while an invitation counts down to take the player elsewhere
    void StopScene();
    void SetPopup(POPUPTYPE type, TextEnum text);  // shown when the next scene is ready
    void CloseLoading();

    // Objects that go from one scene into the next.
    void AddObject(Ref<SceneObject> obj) { m_TempList.push_back(obj); }
    void DestroyAllTempList();
    void ClearAllTempList() { m_TempList.clear(); }

    // ---- The present scene's controller; nothing happens without one.
    void GameObject_AddScene(Ref<SceneObject> obj);
    void GameObject_RemoveScene(Ref<SceneObject> obj);
    void CreateUI_AddScene(UITYPE type, bool blockTouch = false);
    void RemoveUI_AddScene(UITYPE type);
    void CreatePopup_AddScene(UITYPE type);
    void RemovePopup_AddScene(UITYPE type);
    void LoadedUI_AddScene(UITYPE type);

    static inline bool InTutorial = false;
    static inline bool IsFirstMenu = true;  // which page of the lobby's menu comes first
    bool IsEndIngame = true;
    bool IsDisconneted = false;  // the lobby tells the player and clears it
    Ref<LogTracer> m_LogTracer;

private:
    static bool IsPartyGame(SCENE scene);
    Ref<SceneCtrl> NowCtrl() const;
    Routine WaitingLoadingScreen(SCENE scene, bool isLoading);
    Routine WaitingForPreLoadedUI(SCENE scene);
    void DestroyScenes();
    void Load(SCENE scene, bool isLoading);
    Routine LoadingCheck(Ref<SceneCtrl> controller, bool useLoading);
    void SetUIBG(const SceneEntry& entry);

    static Ref<SceneManager> m_instance;
    static inline SCENE m_PreScene = SCENE::NONE;
    static inline SCENE m_NowScene = SCENE::NONE;

    Ref<TextureWidget> m_BG;
    Ref<SceneObject> m_BGCam;
    std::vector<Ref<SceneObject>> m_TempList;
    std::map<SCENE, Ref<SceneCtrl>> m_SceneCtrl;
    bool m_isSetPopup = false;
    POPUPTYPE m_PopupType = POPUPTYPE::NONE;
    TextEnum m_PopupText{};
};
