/*
 * Keeps the windows of the interface by UITYPE, from request to removal. CreateUI and
 * CreateIndependentUI record a load in m_loads and m_LoadingUI; when the object arrives, LoadObj
 * or LoadIndependentObj takes the load out, and Enter stores object and AssetUse in m_LoadedObj.
 * LoadTable has to run before, since StartLoad fails without the table. The open slide menu is
 * tracked apart from that in p_State, which the back key's ClosePage reads. WatchOpening clears up
 * after a window that doesn't open in time.
 */
#include "core/screens/ui_manager.h"

#include "app/app_records.h"
#include "app/scene_manager.h"
#include "assets/asset_use.h"
#include "assets/bundle_loader.h"
#include "avatar/model/player_info.h"
#include "core/popups/popup_base.h"
#include "core/rules/custom_function_texts.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/back_key.h"
#include "core/screens/background_types.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/widgets/particle_scaler.h"
#include "core/widgets/slide_window.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "lobby/login/server_list.h"
#include "net/request/net_loading.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/panel.h"
#include "platform/ui/ui_input.h"
#include "shop/buying/buying_option_common.h"
#include "social/chat/full_chat_window.h"

REFLECT(UIManager, Component, METHODS(CheckTouch))

constinit Ref<UIManager> UIManager::m_instance;

// In this order the back key closes them.
static constexpr UITYPE OTHER_UI[] = {
    UITYPE::COORDINATION,      UITYPE::DAILY_CHALLENGE,      UITYPE::NOTICE_UI,
    UITYPE::ATTENDANCE_REWORD, UITYPE::CHARACTERINFO_OPTOIN, UITYPE::FAM_OPTION,
    UITYPE::SHOUT_WINDOW,      UITYPE::TUTORIAL_UI,          UITYPE::ATTENDANCE_FAM_REWARD,
};

UIManager::UIManager() : m_bgType(BGType::Standard) {}
UIManager::~UIManager() = default;

void UIManager::OnCreate() {
    m_instance = this;
    IngamePlaying = false;  // whatever the last main scene was torn out of
    m_UIRoot = Scene::Find("UI Root");
    AddPrearrangedUI(UITYPE::GAMERESULT);
}

SceneObject& UIManager::UIRoot() {
    // The root can go down with its scene, so an empty Ref is looked up again.
    if (!m_UIRoot) m_UIRoot = Scene::Find("UI Root");
    return *m_UIRoot;
}

void UIManager::LoadTable() {
    m_UIInfo = &BinaryDataReader::dicUITable;
}

// ---- What is there

// An object that went down with its scene is not there any more.
const UIManager::Screen* UIManager::Find(UITYPE type) const {
    // An entry whose object is gone counts as absent but stays in the map, with its use, until
    // Enter or Remove discards it.
    auto found = m_LoadedObj.find(type);
    return found != m_LoadedObj.end() && found->second.object ? &found->second : nullptr;
}

Ref<SceneObject> UIManager::UIObj(UITYPE type) const {
    const Screen* screen = Find(type);
    return screen ? screen->object.Get() : nullptr;
}

Ref<SceneObject> UIManager::UIObj_Debug(UITYPE type) const {
    Ref<SceneObject> object = UIObj(type);
    if (!object) Log::Error("SoftKey.Event() 해당 타입의 UI가 존재하지 않음 : {}", EnumName(type));
    return object;
}

bool UIManager::IsShowing(UITYPE type) const {
    const Screen* screen = Find(type);
    return screen && screen->object->IsSelfActive();
}

void UIManager::Attach(SceneObject& object) {
    // The ordinary interface can't be seen behind a game of the lab.
    if (PlayerInfo::Inst() && PlayerInfo::Inst()->PlayingQuaveraLab)
        return CustomFunction::MoveUpperUIRoot(object, true);
    object.SetParent(&UIRoot(), false);
    object.SetLocalPosition(glm::vec3(0));
    object.SetLocalScale(glm::vec3(1));
}

void UIManager::Enter(UITYPE type, SceneObject& object, std::shared_ptr<AssetUse> use) {
    Discard(type);  // of an earlier object that went down with its scene
    m_LoadedObj[type] = {object, std::move(use)};
}

// For objects made elsewhere, so there is no AssetUse to keep. If the type is still there, Enter
// destroys the earlier object.
void UIManager::AddUI(UITYPE type, SceneObject& object) {
    Attach(object);
    Enter(type, object, nullptr);
}

void UIManager::Discard(UITYPE type) {
    auto found = m_LoadedObj.find(type);
    if (found == m_LoadedObj.end()) return;
    // Copied and erased before the object is destroyed: whatever runs during the destruction finds
    // the type gone already, and the use is held until Destroy has been called.
    Screen screen = found->second;
    m_LoadedObj.erase(found);
    if (screen.object) Scene::Destroy(screen.object.Get());
}

void UIManager::Remove(UITYPE type) {
    // Asked before Discard, which would make the answer false. If the type wasn't there, this call
    // cancels its load instead, with the marks and the touch hold that belong to it.
    bool wasThere = Loaded(type);
    Discard(type);
    if (wasThere || !m_loads.erase(type)) return;
    m_independentUI.erase(type);
    EndLoad(type);
}

// ---- Loading

UIManager::Info UIManager::FindInfo(const std::string& asset) const {
    return m_UIInfo ? m_UIInfo->get(asset) : nullptr;
}

bool UIManager::IsOnItsWay(UITYPE type) const {
    return m_loads.contains(type);
}

bool UIManager::StartLoad(UITYPE type, const std::string& asset, void (UIManager::*arrived)(UITYPE, Ref<SceneObject>)) {
    Info info = FindInfo(asset);
    if (!info) {
        Log::Error("UITYPE::{} has no row {} in uitable.xml", EnumName(type), asset);
        m_failedUI.insert(type);
        return false;
    }
    m_failedUI.erase(type);
    auto use = m_loads[type] = std::make_shared<AssetUse>();
    auto take = [this, type, arrived](Ref<SceneObject> object) { (this->*arrived)(type, object); };
    use->LoadModel(info, AssetUse::Source::Plain, {this, take});
    return true;
}

void UIManager::CreateUI(UITYPE type, bool blockTouch) {
    if (Loaded(type) || IsOnItsWay(type)) return;
    if (!StartLoad(type, ConvertEventUIType(type), &UIManager::LoadObj)) return;
    m_LoadingUI.push_back(type);
    // EndLoad lets go of this hold when the window arrives, when it fails and when Remove cancels
    // the load.
    if (blockTouch) m_blockUI[type] = Busy::NoTouch();
}

void UIManager::CreateIndependentUI(UITYPE type, bool addScene) {
    if (Loaded(type) || IsOnItsWay(type)) return;
    // The asset has the plain enum name here, without the event day's choice, and the object isn't
    // attached to the UI root.
    if (!StartLoad(type, EnumName(type), &UIManager::LoadIndependentObj)) return;
    m_LoadingUI.push_back(type);
    if (addScene) m_independentUI.insert(type);
}

// Ends in one of three ways. A wanted object gives its use, and the caller still has to call Enter
// and EndLoad. A second object for a type that is there is destroyed, and a missing object marks
// the type as failed; both give null with the load already ended.
std::shared_ptr<AssetUse> UIManager::TakeLoad(UITYPE type, Ref<SceneObject> object) {
    // extract gives an empty node for an unknown type, and mapped() needs a full one: the entry
    // from StartLoad must still be there.
    std::shared_ptr<AssetUse> load = std::move(m_loads.extract(type).mapped());
    if (object && !Loaded(type)) return load;
    if (object)
        Scene::Destroy(object);
    else
        m_failedUI.insert(type);
    EndLoad(type);
    return nullptr;
}

void UIManager::EndLoad(UITYPE type) {
    std::erase(m_LoadingUI, type);
    m_blockUI.erase(type);
}

void UIManager::LoadObj(UITYPE type, Ref<SceneObject> object) {
    std::shared_ptr<AssetUse> load = TakeLoad(type, object);
    if (!load) return;
    if (object->GetInChildren<ParticleSystem>(true)) object->GetOrAdd<ParticleScalerByScreen>().ResetParticleScale();
    Attach(*object);
    Enter(type, *object, load);
    EndLoad(type);
    SetClickButton(nullptr);
}

void UIManager::LoadIndependentObj(UITYPE type, Ref<SceneObject> object) {
    // Cleared before the early return, or a failed load would leave its mark for the next attempt.
    bool isOfScene = m_independentUI.erase(type);
    std::shared_ptr<AssetUse> load = TakeLoad(type, object);
    if (!load) return;
    Enter(type, *object, load);
    EndLoad(type);
    if (isOfScene && SceneManager::Inst()) SceneManager::Inst()->LoadedUI_AddScene(type);
}

void UIManager::AddPrearrangedUI(UITYPE type) {
    if (std::ranges::find(m_PrearrangedUI, type) == m_PrearrangedUI.end()) m_PrearrangedUI.push_back(type);
}

void UIManager::RemovePrearrangedUI() {
    for (UITYPE type : m_PrearrangedUI) Remove(type);
}

bool UIManager::IsDownloadedUI(UITYPE type) const {
    Info info = FindInfo(EnumName(type));
    // False also for a window without a row or outside the asset bundles, and for those DownloadUI
    // reports failure at once. So false alone doesn't mean that a download can help.
    return info && BundleLoader::Inst()->IsAssetBundle(*info) && BundleLoader::Inst()->IsDownLoadedCheck(*info);
}

void UIManager::DownloadUI(UITYPE type, int index, Callback<void(int)> callback, Callback<void()> failed) {
    Info info = FindInfo(EnumName(type));
    if (!info || !BundleLoader::Inst()->IsAssetBundle(*info)) return failed();
    BundleLoader::Inst()->Co_DownLoadObject(info, index, std::move(callback), std::move(failed));
}

// ---- Event days

static std::shared_ptr<EventUIData> EventOfToday() {
    return CustomFunction::GetEventDayUI(TimeManager::GetDateTime());
}

std::string UIManager::ConvertEventUIType(UITYPE type) const {
    auto today = EventOfToday();
    switch (type) {
        case UITYPE::MENU_BAR_LOBBY_Event:
            return today ? today->ui_menubar : "";
        case UITYPE::CHAT_WINDOW_Event:
            return today ? today->ui_chatting : "";
        case UITYPE::LOBBY_TAG_Event:
            return today ? today->ui_lobbytag : "";
        case UITYPE::ROOM_LIST_Event:
            return today ? today->ui_roomlist : "";
        default:
            return EnumName(type);
    }
}

// ROOM_LIST becomes ROOM_LIST_Event only if today's event names an asset for it; otherwise the
// usual type comes back. Types outside the four pairs are logged and returned unchanged.
UITYPE UIManager::GetEventUI(UITYPE type) const {
    static constexpr std::pair<UITYPE, UITYPE> looks[] = {
        {UITYPE::ROOM_LIST, UITYPE::ROOM_LIST_Event},
        {UITYPE::MENU_BAR_LOBBY, UITYPE::MENU_BAR_LOBBY_Event},
        {UITYPE::CHAT_WINDOW, UITYPE::CHAT_WINDOW_Event},
        {UITYPE::LOBBY_TAG, UITYPE::LOBBY_TAG_Event},
    };
    for (auto [usual, ofEvent] : looks)
        if (type == usual) return ConvertEventUIType(ofEvent).empty() ? type : ofEvent;
    Log::Error("형식에 맞지않는 타입요구");
    return type;
}

// ---- Slide menus

void UIManager::SetState(MenuState state) {
    // Listeners aren't told of the chat: from MAIL to FULLSCREEN_CHAT and back to MAIL,
    // ChangeUILayer isn't called at all.
    MenuState former = std::exchange(p_State, state);
    // The chat lies over whatever menu is open.
    if (state != MenuState::FULLSCREEN_CHAT && former != MenuState::FULLSCREEN_CHAT) EventHub::ChangeUILayer(state);
}

bool UIManager::FullSizeMenu() const {
    switch (p_State) {
        case MenuState::CHACRATER_INFO:
        case MenuState::RANKING_LIST:
        case MenuState::FAM:
        case MenuState::FREEBOARD:
        case MenuState::COUPLE_UI:
        case MenuState::OBSERVERUI:
        case MenuState::MARKET_UI:
        case MenuState::QUESTBOOK_UI:
            return true;
        default:
            return false;
    }
}

// RANKING_LIST is in both groups, so full and half don't exclude each other. NOTICE_UI,
// SCREENSHOT_UI, FLEAMARKET_UI and QUAVERA_LAB are in neither, and ClosePage leaves them to the
// other steps.
bool UIManager::HalfSizeMenu() const {
    return p_State == MenuState::MESSANGER || p_State == MenuState::MAIL || p_State == MenuState::EVENT_UI ||
           p_State == MenuState::RANKING_LIST || p_State == MenuState::SERVER_LIST;
}

// The windows write the state themselves when they close. One that is gone can't.
void UIManager::CloseSlideMenu(bool) {
    if (Ref<SlideWindow> window = SlideWindow::Holding(p_State)) return window->Close();
    switch (p_State) {
        case MenuState::FULLSCREEN_CHAT:
            if (Ref<FullChatWindow> chat = FullChatWindow::Inst()) chat->CloseFullChatWindow();
            break;
        case MenuState::SERVER_LIST:
            if (Ref<SceneObject> window = UIObj(UITYPE::SERVER_LIST))
                window->GetInChildren<ServerList>(true)->Close();
            else
                SetState(MenuState::NONE);
            break;
        case MenuState::FAM:
        case MenuState::COUPLE_UI:
        case MenuState::MARKET_UI:
        case MenuState::QUESTBOOK_UI:
            SetState(MenuState::NONE);
            break;
        default:
            break;
    }
}

// What the page sells goes with it. Any other popup over it stays, and would hide all that follows.
void UIManager::EndPage(MenuState page) {
    if (p_State != page) return;
    if (Ref<SceneObject> purchase = UIObj(UITYPE::BUYINGOPTION_COMMON)) purchase->Get<BuyingOptionCommon>()->Withdraw();
    CloseSlideMenu();
    for (const Ref<Popup_Base>& popup : Scene::FindAll<Popup_Base>()) popup->ToTop();
}

bool BackKey::ClosePage() {
    UIManager& ui = *UIManager::Inst();
    bool isOpen = ui.State() == MenuState::FULLSCREEN_CHAT || ui.FullSizeMenu() || ui.HalfSizeMenu();
    if (isOpen) ui.CloseSlideMenu();
    return isOpen;
}

// ---- Other windows

bool UIManager::OtherUI() const {
    return std::ranges::any_of(OTHER_UI, [&](UITYPE type) {
        Ref<SceneObject> object = UIObj(type);
        return object && object->IsActive();
    });
}

void UIManager::CloseOtherUI() {
    // One window goes per call: with NOTICE_UI and TUTORIAL_UI loaded, NOTICE_UI is removed first.
    // Remove destroys it, so the next opening has to load it again.
    auto open = std::ranges::find_if(OTHER_UI, [&](UITYPE type) { return Loaded(type); });
    if (open != std::end(OTHER_UI)) Remove(*open);
}

bool BackKey::CloseOtherWindow() {
    bool isOpen = UIManager::Inst()->OtherUI();
    if (isOpen) UIManager::Inst()->CloseOtherUI();
    return isOpen;
}

// ---- The held button

void UIManager::SetClickButton(Ref<SceneObject> button) {
    // Cancelled first, so that a new button doesn't add a second repeating call and a null button
    // ends the polling.
    CancelCalls("CheckTouch");
    m_ClickButton = button;
    if (button) CallRepeating("CheckTouch", 0.1f, 0.1f);
}

void UIManager::CheckTouch() {
    bool isTouched = std::ranges::any_of(UiInput::Fingers(), [](const UiInput::Finger& finger) {
        return finger.phase != TouchPhase::Ended && finger.phase != TouchPhase::Canceled;
    });
    if (!isTouched) SetClickButton(nullptr);
}

// ---- The whole interface

void UIManager::DisableUIRoot() {
    // Only invisible: the objects stay active, unlike with ActiveUIRoot(false).
    UIRoot().Get<Panel>()->SetAlpha(0);
}

void UIManager::EnableUIRoot() {
    UIRoot().Get<Panel>()->SetAlpha(1);
}

void UIManager::ActiveUIRoot(bool isActive) {
    UIRoot().SetActive(isActive);
}

// ---- Windows that don't get open

Routine UIManager::WatchOpening(UITYPE type, Routine opening, Action giveUp) {
    // Counted in frames: a client that sleeps waits for nothing.
    for (float waited = 0; waited < OPENING_LIMIT; waited += std::min(Time::UnscaledDelta(), 0.1f)) {
        // One frame adds at most 0.1 s, so a frame of 5 s after a sleep doesn't use up the limit.
        co_await NextFrame();
        if (!opening.IsRunning()) co_return;
    }
    Log::Error("{} has not opened within {} s", EnumName(type), OPENING_LIMIT);
    // Stopped before the clean-up, or it could still go on with a window that has been given up.
    opening.Stop();
    // giveUp takes the place of Remove, so a caller that passes one has to clear the window away
    // itself.
    if (giveUp)
        giveUp();
    else
        Remove(type);
    CloseSlideMenu_Immediately();
    SetClickButton(nullptr);
    // Drops all touch holds and starts a new round. A holder that lets go later carries the old
    // round's number and no longer changes the count.
    TouchCtrl::setTouchUI(true);
    if (NetLoading::Inst()) NetLoading::Inst()->InitLoading();
    // Comes last, when menus are closed and touches count again, so that it can be answered.
    Popup_OK(TextEnum::Network_Slowness);
}
