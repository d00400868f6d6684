#pragma once
#include "core/popups/popup_types.h"
#include "core/screens/menu_state.h"
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

class AssetUse;
class EmotionUI;
class Label;
class LoadingProcess;
class OkPopup;
class Texture;
enum class BGType : int;
enum class FIGURE : int;
enum class TextEnum : int;
enum class UITYPE : int;
struct ABInfo;
struct CustomABInfo;
template <class Key, class Value>
class OrderedMap;

// The one owner of the client's screens, popups and of the loading screen. A routine that needs a screen awaits it:
//
//   Ref<Shop> shop = co_await LoadScreen<Shop>(UITYPE::SHOP);
//
// Screens come from downloaded bundles, by way of the UI table; the everyday popups are built in.
class UIManager : public Component {
    COMPONENT(UIManager)
public:
    static Ref<UIManager> Inst() { return m_instance; }
    static inline bool IngamePlaying = false;  // a game is being played

    UIManager();
    ~UIManager() override;
    void OnCreate() override;

    // ---- Screens (ui_manager.cpp)
    void LoadTable();  // once the tables are there; no screen can be had before
    bool Loaded(UITYPE type) const { return Find(type) != nullptr; }
    Ref<SceneObject> UIObj(UITYPE type) const;        // none while it isn't there
    Ref<SceneObject> UIObj_Debug(UITYPE type) const;  // and an error then
    SceneObject& UIRoot();
    void AddUI(UITYPE type, SceneObject& object);  // one that the caller has made
    // Neither starts a second load of a type.
    void CreateUI(UITYPE type, bool blockTouch = false);          // blockTouch: until it is there
    void CreateIndependentUI(UITYPE type, bool addScene = true);  // stays where its template puts it
    void Remove(UITYPE type);                                     // also while it is on its way
    void AddPrearrangedUI(UITYPE type);                           // goes when the lobby is entered
    void RemovePrearrangedUI();
    bool IsDownloadedUI(UITYPE type) const;
    // Brings a screen to the device that is played only now and then. The callback gets the index back.
    void DownloadUI(UITYPE type, int index, Callback<void(int)> callback, Callback<void()> failed = {});
    bool IsOnItsWay(UITYPE type) const;
    bool HasFailed(UITYPE type) const { return m_failedUI.contains(type); }  // its last load
    bool IsShowing(UITYPE type) const;                                       // there, and not hidden
    bool UILoading() const { return !m_LoadingUI.empty(); }
    // Windows that open in steps wait for answers and pictures on the way, and some never come. After so many seconds
    // such a window is given up, by `giveUp` or else removed: the log says which, the player is told, and the screen
    // behind it works again.
    //   WatchOpening(UITYPE::QUESTBOOK_UI, OpenInSteps());
    static constexpr float OPENING_LIMIT = 30;
    Routine WatchOpening(UITYPE type, Routine opening, Callback<void()> giveUp = {});
    // The look of an event day.
    std::string ConvertEventUIType(UITYPE type) const;  // the name of its template
    UITYPE GetEventUI(UITYPE type) const;

    // ---- Slide menus. Their windows tell when they open and close.
    MenuState State() const { return p_State; }
    void SetState(MenuState state);
    bool FullSizeMenu() const;
    bool HalfSizeMenu() const;
    void CloseSlideMenu() { CloseSlideMenu(false); }
    void CloseSlideMenu_Immediately() { CloseSlideMenu(true); }
    void EndPage(MenuState page);  // closes it if it is open, for what it shows is gone

    // ---- Other windows that the back key closes
    bool OtherUI() const;
    void CloseOtherUI();

    // ---- The button that is held down: only one acts at a time.
    Ref<SceneObject> ClickButton() const { return m_ClickButton; }
    void SetClickButton(Ref<SceneObject> button);
    void CheckTouch();

    // ---- The whole interface
    void DisableUIRoot();
    void EnableUIRoot();
    void ActiveUIRoot(bool isActive);

    // ---- Popups (ui_popups.cpp). Depths and orders are the panel's.
    using Action = Callback<void()>;
    using Answer = Callback<void(bool isYes)>;
    using Texts = std::vector<std::string>;  // for a text's placeholders
    void Popup_OK(const std::string& text, int sortOrder = 0, int depth = 150, Action act = {},
                  bool closeOption = false);
    void Popup_OK(TextEnum id, int sortOrder = 0, int depth = 150, bool closeOption = false);
    void Popup_OK(TextEnum id, Action act);
    void Popup_OK(TextEnum id, const Texts& texts);
    void Popup_YesOrNo(const std::string& text, Answer method = {},
                       YesNoPopup_ButtonType buttonType = YesNoPopup_ButtonType::Normal);
    void Popup_YesOrNo(TextEnum id, Answer method = {},
                       YesNoPopup_ButtonType buttonType = YesNoPopup_ButtonType::Normal);
    void Popup_YesOrNo(TextEnum id, const Texts& texts, Answer method = {},
                       YesNoPopup_ButtonType buttonType = YesNoPopup_ButtonType::Normal);
    void Popup_YesOrNo_MidSize(const std::string& text, Answer method = {},
                               YesNoPopup_ButtonType buttonType = YesNoPopup_ButtonType::Normal);
    void Popup_Message(const std::string& text);
    void Popup_Message(TextEnum id, const Texts& texts = {});
    void Popup_Text(const std::string& text);
    void Popup_Text(TextEnum id, const Texts& texts = {});
    // The picture of a room beside what was touched, and what its item `id` brings.
    void Popup_WaitingRoomInfoTexture(std::shared_ptr<Texture> tex, SceneObject& parent, int id);
    void Popup_Exit();
    void Close_Exit(bool isForGood = false);
    Ref<OkPopup> GetOkPopup() const;
    void PopupUI(UITYPE type);  // one that comes from a bundle
    void PopupAccountUI();
    void PopupClose(UITYPE type);
    void AllPopupClose();
    bool IsPopupOpen() const;
    bool IsAsking() const;  // a popup waits for its OK, yes or no
    void CloseToolTipPopup();
    EmotionUI* OpenEmotionWindow(const std::string& name, uint32_t uid, FIGURE figure);

    // ---- Notices
    void Notice(const std::string& text, NoticeType noticeType);  // never in a game
    void Notice(TextEnum id, NoticeType noticeType, const Texts& texts = {});
    void ItemNotice(const std::string& text);
    static constexpr int CONSTRUCTION = 4;  // the only kind of warning window
    void WarningWindow(int type);
    void ClosePopupSystemMsg(int index);

    // ---- The loading screen (ui_loading.cpp)
    void SetLoadingBg(BGType type) { m_bgType = type; }
    void Loading(bool isLoading);  // asks for it, or ends it; both happen when the background has come
    bool IsTextureLoading() const { return bIsLoading; }
    void LoadingWall();
    Ref<LoadingProcess> LoadingProgress() const;
    void SetProgressCount(int maxValue);
    int GetProgressCount() const;
    void IncreaseProgress(const std::string& text = {}) { IncreaseProgress(1, text); }
    void IncreaseProgress(int value, const std::string& text = {});  // the text is for development servers
    void TestMessage(const std::string& text);

    bool MsnNotifyOn = false;   // a messenger request waits
    bool MailNotifyOn = false;  // unread mail does
    ::ChallengePopupType ChallengePopupType{};
    TextEnum ChallengePopupText{};

private:
    using Info = std::shared_ptr<ABInfo>;
    struct Screen {
        Ref<SceneObject> object;
        std::shared_ptr<AssetUse> use;  // none for what is built in
    };

    const Screen* Find(UITYPE type) const;
    Info FindInfo(const std::string& asset) const;
    // Whether the load has begun. Failures end it, so that it can be tried again.
    bool StartLoad(UITYPE type, const std::string& asset, void (UIManager::*arrived)(UITYPE, Ref<SceneObject>));
    // The load that has arrived; none for one that has failed, and for a second copy, which is gone then.
    std::shared_ptr<AssetUse> TakeLoad(UITYPE type, Ref<SceneObject> object);
    void EndLoad(UITYPE type);
    void LoadObj(UITYPE type, Ref<SceneObject> object);
    void LoadIndependentObj(UITYPE type, Ref<SceneObject> object);
    void LoadPopup(UITYPE type, Ref<SceneObject> object);
    void Attach(SceneObject& object);
    void Enter(UITYPE type, SceneObject& object, std::shared_ptr<AssetUse> use);
    void Discard(UITYPE type);  // a present one, with its asset
    void CloseSlideMenu(bool isImmediate);

    SceneObject& MakePopup(UITYPE type, const char* path);
    void ShowPopup(SceneObject& object);
    void EnterPopup(UITYPE type);
    void Ask(UITYPE type, const std::string& text, Answer method, YesNoPopup_ButtonType buttonType);
    void HideChatKeyboard();
    Routine LoadPopupMessage(std::string text);
    Routine LoadNotice(std::string text, NoticeType noticeType);
    Routine LoadItemNotice(std::string text);
    Routine WaitForPopup(UITYPE type);

    void LoadedTexture(std::shared_ptr<Texture> tex);
    void MakeLoadingScreen();
    bool ShowLoadingScreen(const std::shared_ptr<Texture>& tex);

    static Ref<UIManager> m_instance;

    const OrderedMap<std::string, std::shared_ptr<CustomABInfo>>* m_UIInfo = nullptr;
    std::map<UITYPE, Screen> m_LoadedObj;
    std::map<UITYPE, std::shared_ptr<AssetUse>> m_loads;  // on their way
    std::vector<UITYPE> m_LoadingUI;
    std::map<UITYPE, Busy> m_blockUI;  // whose arrival switches touch on again
    std::set<UITYPE> m_failedUI;
    std::vector<UITYPE> m_PrearrangedUI;
    std::set<UITYPE> m_independentUI;  // loads that the scene hears of
    Ref<SceneObject> m_UIRoot;
    Ref<SceneObject> m_ClickButton;
    MenuState p_State = MenuState::NONE;

    std::vector<UITYPE> m_LoadedPopup;  // the open ones, in the order of opening
    std::map<int, Ref<SceneObject>> m_LoadPopupSystem;
    Ref<OkPopup> m_PopupOk;

    BGType m_bgType;
    Ref<LoadingProcess> m_loadingProcess;
    Ref<Label> m_testlabel;
    Ref<SceneObject> m_rankingMatchRoomLoading;  // over the loading screen
    bool bIsLoading = false;
    std::shared_ptr<AssetUse> m_background;
};
