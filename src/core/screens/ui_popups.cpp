/*
 * Shows, lists and closes the client's popups, and lets the back key answer or close them.
 * Built-in ones are made from a template at their first use and shown within the call; messages
 * and notices wait in a coroutine for their bundle, and the popups of PopupUI arrive through a
 * callback. All share m_LoadedPopup except the notices and the maintenance window, which has its
 * own map, m_LoadPopupSystem. An entry in the list may stand for a popup that is still loading or
 * is hidden, so the queries also look at what is showing. Closing hides the reused popups and
 * discards the others.
 */
#include "app/scene_manager.h"
#include "assets/asset_bundle_loader.h"
#include "core/popups/notice_popup.h"
#include "core/popups/ok_popup.h"
#include "core/popups/popup_message.h"
#include "core/popups/small_popups.h"
#include "core/popups/yes_or_no_popup.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "lobby/login/login_warning_window.h"
#include "lobby/rooms/texture_waiting_room_info_popup.h"
#include "platform/scene/log.h"
#include "platform/template/templates.h"
#include "platform/ui/panel.h"
#include "platform/ui/ui_tools.h"
#include "play/row/mode_row.h"
#include "room/emotes/picker/emotion_ui.h"
#include "shop/wallet/wallet_view.h"
#include "social/chat/full_chat_window.h"

static std::string TextOf(TextEnum id, const UIManager::Texts& texts = {}) {
    std::vector<TextArgument> arguments(texts.begin(), texts.end());
    return TextManager::GetText(int(id), arguments);
}

// These are only hidden when they close.
static bool IsReused(UITYPE type) {
    // A type that isn't named here is discarded by PopupClose, so its next opening has to make or
    // load it again.
    switch (type) {
        case UITYPE::POPUP_YESORNO:
        case UITYPE::POPUP_YESORNO_MID:
        case UITYPE::POPUP_OK:
        case UITYPE::POPUP_MESSAGE:
        case UITYPE::POPUP_TEXT:
        case UITYPE::POPUP_TEXTURE:
            return true;
        default:
            return false;
    }
}

Ref<OkPopup> UIManager::GetOkPopup() const {
    return m_PopupOk;
}

// ---- What all have in common

void UIManager::EnterPopup(UITYPE type) {
    // A type is listed once. Opening it again while it is listed leaves it at its old place in the
    // order.
    if (std::ranges::find(m_LoadedPopup, type) == m_LoadedPopup.end()) m_LoadedPopup.push_back(type);
}

// A popup that ships with the client, made at its first use.
SceneObject& UIManager::MakePopup(UITYPE type, const char* path) {
    // Listed even if the object exists already, since PopupClose takes a reused popup off the list
    // but keeps its object.
    EnterPopup(type);
    // A present popup comes back as it is, hidden or showing; the caller has to follow with
    // ShowPopup.
    if (Ref<SceneObject> present = UIObj(type)) return *present;
    Ref<SceneObject> made = Templates::Create(path, &UIRoot());
    if (!made) throw Error(fmt::format("there is no popup {}", path));
    AddUI(type, *made);
    made->SetActive(false);  // shown, it finds the interface that is on top
    return *made;
}

// Activates the popup before it is moved to the top layer, then lets go of the held button, so
// that the press which led here no longer blocks the popup's own buttons.
void UIManager::ShowPopup(SceneObject& object) {
    UiTools::SetActive(object, true);
    CustomFunction::ChangeTopLayer(object);
    SetClickButton(nullptr);
}

void UIManager::HideChatKeyboard() {
    Ref<FullChatWindow> chat = FullChatWindow::Inst();
    if (chat && p_State == MenuState::FULLSCREEN_CHAT) chat->OnHideKeyboard(true);
}

// ---- OK

void UIManager::Popup_OK(const std::string& text, int sortOrder, int depth, Action act, bool closeOption) {
    // There is one OK popup. A second call while it is open takes over the same window, and the
    // earlier text and action are replaced without that action being run here.
    SceneObject& object = MakePopup(UITYPE::POPUP_OK, "Prefab/Popup/Popup_Ok");
    m_PopupOk = object.Get<OkPopup>();
    ShowPopup(object);
    m_PopupOk->SetText(text, closeOption);
    m_PopupOk->OkAction = std::move(act);
    HideChatKeyboard();
    Ref<Panel> panel = object.Get<Panel>();
    // Set last, so that the caller's order and depth stand whatever the steps above did to the
    // panel.
    panel->SetSortingOrder(sortOrder);
    panel->SetDepth(depth);
}

void UIManager::Popup_OK(TextEnum id, int sortOrder, int depth, bool closeOption) {
    Popup_OK(TextOf(id), sortOrder, depth, {}, closeOption);
}

void UIManager::Popup_OK(TextEnum id, Action act) {
    // 0 and 150 repeat the defaults of the overload that takes a string; change them together.
    Popup_OK(TextOf(id), 0, 150, std::move(act));
}

void UIManager::Popup_OK(TextEnum id, const Texts& texts) {
    Popup_OK(TextOf(id, texts));
}

// ---- Questions

void UIManager::Ask(UITYPE type, const std::string& text, Answer method, YesNoPopup_ButtonType buttonType) {
    // An open question of the same type is withdrawn before its window is used again. The normal
    // and the mid-size question have separate windows, so neither withdraws the other.
    if (IsShowing(type)) UIObj(type)->Get<YesOrNoPopup>()->Withdraw();
    bool isMidSize = type == UITYPE::POPUP_YESORNO_MID;
    SceneObject& object =
        MakePopup(type, isMidSize ? "Prefab/Popup/Popup_YesOrNo_line6" : "Prefab/Popup/Popup_YesOrNo");
    ShowPopup(object);
    YesOrNoPopup& popup = *object.Get<YesOrNoPopup>();
    popup.SetText(text, buttonType, type);
    HideChatKeyboard();
    // The new answer is in place before the old one is called with false, so a callback that asks
    // something itself finds the popup complete. Nothing here uses the popup after that call.
    std::exchange(popup.Method, std::move(method))(false);  // one that the withdrawn question has led to
}

void UIManager::Popup_YesOrNo(const std::string& text, Answer method, YesNoPopup_ButtonType buttonType) {
    Ask(UITYPE::POPUP_YESORNO, text, std::move(method), buttonType);
}

void UIManager::Popup_YesOrNo(TextEnum id, Answer method, YesNoPopup_ButtonType buttonType) {
    Popup_YesOrNo(TextOf(id), std::move(method), buttonType);
}

void UIManager::Popup_YesOrNo(TextEnum id, const Texts& texts, Answer method, YesNoPopup_ButtonType buttonType) {
    Popup_YesOrNo(TextOf(id, texts), std::move(method), buttonType);
}

void UIManager::Popup_YesOrNo_MidSize(const std::string& text, Answer method, YesNoPopup_ButtonType buttonType) {
    Ask(UITYPE::POPUP_YESORNO_MID, text, std::move(method), buttonType);
}

// ---- Messages and notices, whose templates are downloaded

// Ends when the popup is there, or when its load has come to nothing.
Routine UIManager::WaitForPopup(UITYPE type) {
    // A load that is already on its way is shared: two notices in quick succession start one load,
    // and both routines go on when it ends. Callers must still check for the object, as a failed
    // load ends the wait too.
    if (!Loaded(type) && !IsOnItsWay(type)) StartLoad(type, EnumName(type), &UIManager::LoadObj);
    co_await Until([this, type] { return Loaded(type) || !IsOnItsWay(type); });
}

void UIManager::Popup_Message(const std::string& text) {
    // Listed before the load, so IsPopupOpen is already true while the template is on its way.
    EnterPopup(UITYPE::POPUP_MESSAGE);
    LoadPopupMessage(text);
    SetClickButton(nullptr);
}

// The text is taken by value because the routine can outlive the caller's string while it waits.
Routine UIManager::LoadPopupMessage(std::string text) {
    co_await WaitForPopup(UITYPE::POPUP_MESSAGE);
    Ref<SceneObject> object = UIObj(UITYPE::POPUP_MESSAGE);
    if (!object) {
        // Without this, a failed load would leave an entry for a popup that never appears, and
        // IsPopupOpen would stay true.
        std::erase(m_LoadedPopup, UITYPE::POPUP_MESSAGE);
        co_return;
    }
    // PopupClose or AllPopupClose may have taken the entry off during the wait. The message is
    // shown all the same, so it is listed again; otherwise this changes nothing.
    EnterPopup(UITYPE::POPUP_MESSAGE);
    UiTools::SetActive(*object, true);
    object->Get<PopupMessage>()->SetText(text);
    CustomFunction::ChangeTopLayer(*object);
}

void UIManager::Popup_Message(TextEnum id, const Texts& texts) {
    Popup_Message(TextOf(id, texts));
}

void UIManager::Notice(const std::string& text, NoticeType noticeType) {
    // Checked when the notice is asked for, not when its template arrives. A notice during a game
    // is dropped, not kept for later.
    if (!SceneManager::IsIngame()) LoadNotice(text, noticeType);
}

Routine UIManager::LoadNotice(std::string text, NoticeType noticeType) {
    co_await WaitForPopup(UITYPE::NOTICE);
    // Notices are not entered in m_LoadedPopup, so they don't count as open popups and
    // AllPopupClose leaves them alone. If the load failed, the text is lost without an error.
    if (Ref<SceneObject> object = UIObj(UITYPE::NOTICE)) object->Get<NoticePopup>()->SetText(text, noticeType);
}

void UIManager::Notice(TextEnum id, NoticeType noticeType, const Texts& texts) {
    Notice(TextOf(id, texts), noticeType);
}

void UIManager::ItemNotice(const std::string& text) {
    LoadItemNotice(text);
}

Routine UIManager::LoadItemNotice(std::string text) {
    co_await WaitForPopup(UITYPE::ITEM_NOTICE_POPUP);
    if (Ref<SceneObject> object = UIObj(UITYPE::ITEM_NOTICE_POPUP)) object->Get<ItemNoticePopup>()->SetText(text);
}

// ---- Text and picture

void UIManager::Popup_Text(const std::string& text) {
    SceneObject& object = MakePopup(UITYPE::POPUP_TEXT, "Prefab/Popup/Popup_Text");
    ShowPopup(object);
    // The leading colons are needed: inside this class the plain name means the method, not the
    // component.
    object.Get<::Popup_Text>()->SetText(text);
}

void UIManager::Popup_Text(TextEnum id, const Texts& texts) {
    Popup_Text(TextOf(id, texts));
}

void UIManager::Popup_WaitingRoomInfoTexture(std::shared_ptr<Texture> tex, SceneObject& parent, int id) {
    SceneObject& object = MakePopup(UITYPE::POPUP_TEXTURE, "Prefab/Popup/Popup_WaitingroomInfoTexture");
    ShowPopup(object);
    auto& popup = *object.Get<Texture_WaitingRoomInfoPopup>();
    if (auto item = TableManager::m_GeneralTable.get(id))
        popup.SetBonusParam({item->Bonus_Exp, item->Bonus_Beat, item->Bonus_Fam, item->Bonus_Couple});
    popup.SetTexture(std::move(tex), parent);
}

// ---- The question whether to quit

void UIManager::Popup_Exit() {
    if (Ref<SceneObject> present = UIObj(UITYPE::EXIT)) {
        // Where the mode keeps its windows, Close_Exit has only hidden this one, so showing it is
        // enough. Its list entry was kept as well.
        if (ModeRow::PlayedIn(SceneManager::NowScene()).windows.areKept) present->SetActive(true);
        return;
    }
    Ref<SceneObject> made = Templates::Create("Prefab/Popup/Popup_Exit", &UIRoot());
    if (!made) return;
    AddUI(UITYPE::EXIT, *made);
    // Listed as POPUP_OK, not as EXIT; Close_Exit takes off the same entry.
    EnterPopup(UITYPE::POPUP_OK);
}

void UIManager::Close_Exit(bool isForGood) {
    Ref<SceneObject> present = UIObj(UITYPE::EXIT);
    if (!present) return;
    // Hiding leaves the POPUP_OK entry in the list, which is why IsPopupOpen doesn't trust that
    // entry. With isForGood the window is discarded in every mode.
    if (ModeRow::PlayedIn(SceneManager::NowScene()).windows.areKept && !isForGood) {
        present->SetActive(false);
        return;
    }
    Discard(UITYPE::EXIT);
    std::erase(m_LoadedPopup, UITYPE::POPUP_OK);
}

// ---- Popups from bundles

void UIManager::PopupUI(UITYPE type) {
    HideChatKeyboard();
    if (Loaded(type)) {
        DEBUG::Log("현재 로드중인 팝업입니다.");
        return;
    }
    // Asking again while the load runs does nothing. Unlike Popup_Message, the popup is listed
    // only on arrival, so IsPopupOpen doesn't count it before then.
    if (!IsOnItsWay(type)) StartLoad(type, EnumName(type), &UIManager::LoadPopup);
}

void UIManager::LoadPopup(UITYPE type, Ref<SceneObject> object) {
    std::shared_ptr<AssetUse> load = TakeLoad(type, object);
    // A failed load or a second copy stops here, before anything is listed or attached.
    if (!load) return;
    EnterPopup(type);
    Attach(*object);
    Enter(type, *object, load);
    EndLoad(type);
    CustomFunction::ChangeTopLayer(*object);
    SetClickButton(nullptr);
}

void UIManager::PopupClose(UITYPE type) {
    if (Ref<SceneObject> object = UIObj(type)) {
        if (IsReused(type)) {
            object->SetActive(false);
        } else {
            // ACCOUNT_UI is exempt from the lookup in the UI table. For other types a missing
            // entry is only logged, and the popup is discarded all the same.
            if (type != UITYPE::ACCOUNT_UI && !FindInfo(EnumName(type)))
                Log::Error("UIManager.PopupClose:없는 타입:{}", EnumName(type));
            Discard(type);
        }
    }
    // Done even when there is no object, so that a message still loading leaves the list too.
    auto listed = std::ranges::find(m_LoadedPopup, type);
    if (listed != m_LoadedPopup.end()) m_LoadedPopup.erase(listed);
}

void UIManager::AllPopupClose() {
    // The map is emptied before the windows are destroyed, so nothing that runs meanwhile can find
    // them in it.
    for (auto& [index, window] : std::exchange(m_LoadPopupSystem, {}))
        if (window) Scene::Destroy(window.Get());
    // A copy, because PopupClose erases from m_LoadedPopup and would upset a loop over it.
    std::vector<UITYPE> open = m_LoadedPopup;
    // An OK popup that leads on stays open. With POPUP_TEXT and POPUP_OK listed, only the text is
    // closed, and POPUP_OK remains in the member list, since it is struck from the copy alone.
    if (IsShowing(UITYPE::POPUP_OK) && m_PopupOk->LeadsOn()) std::erase(open, UITYPE::POPUP_OK);
    for (UITYPE type : open) PopupClose(type);
}

void UIManager::PopupAccountUI() {
    // Only lists the type; no window is made or shown here. PopupClose takes it off again.
    m_LoadedPopup.push_back(UITYPE::ACCOUNT_UI);
}

bool UIManager::IsPopupOpen() const {
    // These two are listed as one, and each may be hidden without the other.
    if (IsShowing(UITYPE::POPUP_OK) || IsShowing(UITYPE::EXIT)) return true;
    // A POPUP_OK entry is passed over because it can outlast its window: after Close_Exit has
    // hidden the exit question, the list may hold just POPUP_OK, and the answer is false.
    return std::ranges::any_of(m_LoadedPopup, [](UITYPE type) { return type != UITYPE::POPUP_OK; });
}

bool UIManager::IsAsking() const {
    // Goes by what is showing, not by the list. The exit question isn't counted.
    return IsShowing(UITYPE::POPUP_OK) || IsShowing(UITYPE::POPUP_YESORNO) || IsShowing(UITYPE::POPUP_YESORNO_MID);
}

void UIManager::CloseToolTipPopup() {
    for (Ref<WalletView> wallet : Scene::FindAll<WalletView>()) wallet->OpenBonusCashHelp(true);
}

EmotionUI* UIManager::OpenEmotionWindow(const std::string& name, uint32_t uid, FIGURE figure) {
    // Starts no load: if the picker isn't there, nothing opens and the caller gets null.
    Ref<EmotionUI> picker = EmotionUI::Loaded();
    if (picker) picker->Open(name, uid, figure);
    return picker.Get();
}

bool BackKey::AnswerQuestion() {
    const UIManager& ui = *UIManager::Inst();
    if (!ui.IsAsking()) return false;
    // One window is dealt with at a time, the OK popup first, then the mid-size question, then the
    // normal one. The back key answers a question with no, never with yes.
    if (ui.IsShowing(UITYPE::POPUP_OK)) return DoInWindow(UITYPE::POPUP_OK, &OkPopup::Close);
    bool isMidSize = ui.IsShowing(UITYPE::POPUP_YESORNO_MID);
    return DoInWindow(isMidSize ? UITYPE::POPUP_YESORNO_MID : UITYPE::POPUP_YESORNO, &YesOrNoPopup::No);
}

bool BackKey::ClosePopups() {
    // Read before the event goes out, since its handlers may close the popups and the key would
    // then seem to have had nothing to do.
    bool isOpen = UIManager::Inst()->IsPopupOpen();
    if (isOpen) EventHub::ClosePopup();
    return isOpen;
}

// ---- The maintenance notice

void UIManager::WarningWindow(int type) {
    if (type != CONSTRUCTION) return;
    // Must come before the new window is stored: overwriting the entry would lose the reference to
    // the old window and leave it on screen.
    ClosePopupSystemMsg(type);
    Ref<LoginWarningWindow> window = LoginWarningWindow::Open();
    if (!window) return;
    m_LoadPopupSystem[type] = window->Object();
    window->SetText(TextOf(TextEnum::Construct_MSG));
    window->Init(int(LoginWarningWindow::Layout::Construction));
    window->SetType(9);
}

void UIManager::ClosePopupSystemMsg(int index) {
    auto found = m_LoadPopupSystem.find(index);
    if (found == m_LoadPopupSystem.end()) return;
    // The reference may be empty; the entry is erased either way.
    if (found->second) Scene::Destroy(found->second.Get());
    m_LoadPopupSystem.erase(found);
}
