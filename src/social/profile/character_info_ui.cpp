/*
 * Shows one player's card in a sliding window, with its tabs, the figure on the stage and the
 * decorations. Open notes whose card is wanted in m_GuestBookUID and sends the requests; the
 * answer goes through RecvCharInfo into m_Info, SlideIn fills the window, and OnSlidIn brings on
 * the figure. Until the answer arrives m_Info still holds the previous card, so the two can speak
 * of different players. Select is where every change of tab ends up, and it also puts the card's
 * own look back on the stage.
 */
#include "social/profile/character_info_ui.h"

#include "app/scene_ctrl.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/tweens.h"
#include "requests/social/net_component_character_info.h"
#include "social/couple/couple_manager.h"
#include "social/fam/fam_manager.h"
#include "social/mail/mail_manager.h"
#include "social/profile/character_infomation.h"
#include "social/profile/collection_ui.h"
#include "social/profile/guest_book_ui.h"
#include "social/profile/profile_item_shop.h"
#include "social/profile/profile_ui.h"
#include "social/profile/wallet_ui.h"
#include "social/written_text.h"

REFLECT(CharacterInfo_UI, SlideWindow,
        FIELDS(m_Panels, m_Tabs, m_DecorationButton, m_OptionButton, m_FamButton, m_CoupleButton, m_CordiButton,
               m_DeleteAllButtonObject, m_SubMenu, m_BackMask, m_NameTween, m_NameLabel, m_Introduction, m_Comment,
               m_CharWin, m_ProfileScript, m_GuestBookScript, m_CollectionUI, m_WalletUI, decorationShop),
        METHODS(Profile, Guest, Collection, Wallet, OpenDecorationShop, Option, VisitFam, OpenCoupleUI, Cordi,
                ChangeIntroduce, AddComment, EndNameSlide))
REFLECT(PlayerCharaterInfo_Open, Component, METHODS(OnClick))

void PlayerCharaterInfo_Open::OnClick() {
    CharacterInfo_UI::Inst()->Open(PlayerInfo::Inst()->m_UID);
}

// What only decorates the card is not waited for longer.
static constexpr double PATIENCE = 5;

static bool IsLocalPlayer(uint32_t uid) {
    return uid == PlayerInfo::Inst()->m_UID;
}

void CharacterInfo_UI::OnCreate() {
    SlideWindow::OnCreate();
    m_Inst = this;
    m_Net = MakeRequest<NetComponent_CharacterInfo>();
    m_SubMenu->SetActive(false);
    EventHub::OnChangeNickName.Add(this, &CharacterInfo_UI::ChangeNickName);
}

void CharacterInfo_UI::OnStart() {
    if (!IsOpen()) Object().SetActive(false);
}

// Goes by the card that was asked for, not by the one in m_Info, so it already speaks for the new
// card while that is loading.
bool CharacterInfo_UI::IsPlayer() const {
    return IsLocalPlayer(m_GuestBookUID);
}

// ---- Opening

void CharacterInfo_UI::Open(uint32_t uid) {
    AskFor(UITYPE::CHARACTERINFO);
    UIManager::Inst()->CloseSlideMenu();
    if (std::exchange(m_GuestBookUID, uid) != uid) m_Comment->SetValue("");  // it was meant for somebody else
    m_scene = Scene::FindFirst<SceneCtrl>();
    m_opening.Stop();  // the last card may still be loading
    m_busy = Busy::Spinner();
    // Stays off until LoadedCoupleData finds that there is a couple.
    m_CoupleButton->SetInteractive(false);
    CoupleManager::Inst()->ReqCoupleData(uid, {this, &CharacterInfo_UI::LoadedCoupleData});
    // Answers can arrive after another card was asked for. With 5 opened and then 7, the answer
    // for 5 finds 7 in m_GuestBookUID and is dropped.
    auto receive = [this, uid](std::shared_ptr<CharacterInfomation> info) {
        if (uid == m_GuestBookUID) RecvCharInfo(std::move(info));
    };
    // Only a request without an answer ends the spinner here. After an answer it is up to
    // RecvCharInfo and the steps that follow it, down to OnSlidIn.
    m_Net->ReqInfomation(uid, {this, receive}).Then(this, [this](Outcome& outcome) {
        if (!outcome.IsAnswered()) m_busy.End();
    });
    m_GuestBookScript->Open(uid);
}

void CharacterInfo_UI::LoadedCoupleData() {
    m_CoupleButton->SetInteractive(CoupleManager::Inst()->GetCoupleData() != nullptr);
}

void CharacterInfo_UI::RecvCharInfo(std::shared_ptr<CharacterInfomation> info) {
    if (info->Name.empty()) {
        m_busy.End();
        return UIManager::Inst()->Popup_OK(TextEnum::CharacterInfo_Error01);
    }
    // Tested before m_Info is replaced, so a card that comes too late leaves the previous one as
    // it was.
    if (UIManager::IngamePlaying || !m_scene || !IsAskedFor(UITYPE::CHARACTERINFO)) return m_busy.End();
    m_Info = std::move(info);
    // Has to come before SendDecorations, which refuses the whole card if one id has no item of
    // the right kind. Sending one's own card afterwards tells the server what replaced a
    // decoration that has run out.
    CheckDecorations();
    if (IsPlayer()) SendDecorations(*m_Info);
    m_ProfileScript->SetInfo(*m_Info, IsPlayer());
    m_FamButton->SetInteractive(m_Info->FamUID != 0);
    Object().SetActive(true);
    m_opening.Stop();
    m_opening = SlideIn();
}

// What has run out or was never heard of gives way to what everybody has.
void CharacterInfo_UI::CheckDecorations() {
    for (const CardDecoration& decoration : CARD_DECORATIONS) {
        // A reference into the card, so the assignment at the end of the loop changes m_Info
        // itself.
        uint32_t& id = (*m_Info).*decoration.id;
        const ProfileItemInfo* item = ItemManager::Item()->GetProfileItemInfo(int(id));
        // Only one's own card is checked against the inventory, since that holds the player's own
        // items. The usual decorations needn't be in it: a skin of 3 that isn't found there is
        // simply set to 3 again.
        bool isKept = item && item->Type == decoration.kind &&
                      (!IsPlayer() || ItemManager::Inventory()->GetInvenItem(TABLE_TYPE::PROFILEITEM, int(id)));
        if (!isKept) id = decoration.usual;
    }
}

Routine CharacterInfo_UI::SlideIn() {
    decorationShop->RefreshUI();
    // The slide waits for the decorations for 5 seconds at most, then goes on without them.
    co_await Within(PATIENCE, [this] { return decorationShop->isDone(); });
    // Close may have blocked touches for the card before this one, and this card must not come in
    // under that block.
    m_noTouch.End();
    // Asked again because the scene or the wish for the card may have gone during the wait.
    // RecvCharInfo has already made the object active, so it is hidden here.
    if (!m_scene || !IsAskedFor(UITYPE::CHARACTERINFO)) {
        m_busy.End();
        Object().SetActive(false);
        co_return;
    }
    bool isOwn = IsPlayer();
    m_NameLabel->SetText(m_Info->Name);
    m_DeleteAllButtonObject->SetActive(isOwn);
    // The last tab is the wallet, which exists only on one's own card.
    m_Tabs.back()->Object().SetActive(isOwn);
    m_DecorationButton->Object().SetActive(isOwn);
    m_DecorationButton->SetNormalSprite("cha_top_btn_skin");
    isDecorationOn = false;
    Select(State::Profile);
    m_CharWin->SetCam(true, false, false, false);
    SlideWindow::Open();
}

void CharacterInfo_UI::OnSlidIn() {
    m_busy.End();
    ShowAvatar();
}

// Brings things on in order: the background, then the figure, then the name. The pose follows when
// the figure has loaded.
Routine CharacterInfo_UI::ShowAvatar() {
    // A call left from an earlier showing would push the name to its end in the middle of the new
    // slide.
    CancelCalls("EndNameSlide");
    decorationShop->SlideInBackground();
    co_await Within(PATIENCE, [this] { return decorationShop->isInitBackground(); });
    // Set before Render, so that loading can't finish before there is anybody to tell.
    m_CharWin->loadingSuccessCallback = {decorationShop, &ProfileItemShop::SlideInPose};
    Render(m_Info->Char);
    m_SubMenu->SetActive(true);
    m_NameTween->ResetToBeginning();
    m_NameTween->PlayForward();
    // A tenth of a second after the tween should be over, EndNameSlide puts the name exactly on
    // its end position.
    CallLater("EndNameSlide", m_NameTween->Duration() + 0.1f);
}

void CharacterInfo_UI::EndNameSlide() {
    m_NameTween->SetValue(m_NameTween->To());
}

// ---- Closing

void CharacterInfo_UI::Close() {
    // A card that is still loading isn't open yet, so this leaves it alone.
    if (!IsOpen()) return;
    SlideWindow::Close();
    StopRoutines();
    // Lasts until OnSlidOut, or until SlideIn if the next card is quicker.
    m_noTouch = Busy::NoTouch();
    m_busy.End();
    // Otherwise the Select in the next SlideIn would render a figure before ShowAvatar has
    // prepared the background.
    m_isChangeRendering = false;
    CancelCalls("EndNameSlide");
    m_SubMenu->SetActive(false);
    m_NameTween->SetValue(m_NameTween->From());
    m_CharWin->SetCam(false, false, false, false);
    m_CharWin->Remove(true);
    m_ProfileScript->Reset();
    m_GuestBookScript->RemoveAll();
}

// The next card may be on its way in.
void CharacterInfo_UI::OnSlidOut() {
    m_noTouch.End();
    if (!m_opening.IsRunning()) SlideWindow::OnSlidOut();
}

// ---- Tabs

void CharacterInfo_UI::Profile() {
    if (m_State != State::Profile) Select(State::Profile);
}

void CharacterInfo_UI::Guest() {
    if (m_State == State::Guest) return;
    m_GuestBookScript->ResetSpring();
    Select(State::Guest);
}

void CharacterInfo_UI::Wallet() {
    if (m_State == State::Wallet) return;
    Select(State::Wallet);
    // Comes after Select, so the wallet's panel is already the one shown when it is filled.
    m_WalletUI->Init();
}

void CharacterInfo_UI::Collection() {
    if (m_State == State::Collection) return;
    m_GuestBookScript->ResetSpring();
    // One's own collections are at hand, while those of others have to be loaded first. Until then
    // the old tab stays selected.
    if (!IsPlayer()) {
        ShowOthersCollections();
        return;
    }
    m_CollectionUI->SetCollection(CollectionManager::Inst()->GetColletionData(), m_GuestBookUID);
    Select(State::Collection);
}

Routine CharacterInfo_UI::ShowOthersCollections() {
    // Held by the routine itself, so touches come back on every way out, also when loading fails
    // and the tab doesn't change.
    Busy noTouch = Busy::NoTouch();
    CollectionManager& collections = *CollectionManager::Inst();
    if (!co_await collections.LoadCollectionData(m_GuestBookUID, m_Info->Char.Gender())) co_return;
    m_CollectionUI->SetCollection(*CollectionManager::Inst()->GetColletionData(m_GuestBookUID), m_GuestBookUID);
    Select(State::Collection);
}

void CharacterInfo_UI::Select(State state) {
    static constexpr const char* TABS[] = {"cha_tab_01profile", "cha_tab_02guest", "cha_tab_03collection",
                                           "cha_tab_04wallet"};
    m_State = state;
    for (size_t i = 0; i < m_Tabs.size(); ++i) {
        // States count from 1 and the lists from 0: Collection is 3, so index 2 is shown and gets
        // "cha_tab_03collection_on".
        bool isShown = i + 1 == size_t(state);
        m_Panels[i]->SetAlpha(isShown);
        m_Tabs[i]->SetNormalSprite(std::string(TABS[i]) + (isShown ? "_on" : "_off"));
    }
    m_BackMask->SetActive(state != State::Profile);
    // The flag is cleared only when the new tab isn't Collection, as the second half isn't
    // evaluated otherwise. The figure is rendered again only if a look from the collections was on
    // the stage.
    if (state != State::Collection && std::exchange(m_isChangeRendering, false)) Render(m_Info->Char);
    // The wallet leaves the two buttons below as the tab before it had set them.
    if (state == State::Wallet) return;
    // The collections have a button of their own that takes a look to the shop.
    m_CordiButton->Object().SetActive(!IsPlayer() && state != State::Collection);
    m_OptionButton->SetInteractive(IsPlayer() || state == State::Collection);
}

// ---- Looks

void CharacterInfo_UI::Render(const FigureChar& look) {
    m_CharWin->Rendering(look, PlayerInfo::Inst()->m_OnRarePlay);
}

void CharacterInfo_UI::CollectionRenderingChar(const FigureChar& look) {
    m_CharWin->Rendering(look, true);
    m_CollectionUI->SetFigureChar(look);
    // Tells Select that the stage no longer matches m_Info->Char.
    m_isChangeRendering = true;
}

// The look becomes the card's own. With the flag cleared, leaving the collections doesn't render
// it a second time.
void CharacterInfo_UI::ChangeRenderingChar(const FigureChar& look) {
    m_Info->Char = look;
    m_isChangeRendering = false;
}

void CharacterInfo_UI::Cordi() {
    const FigureChar& look = m_Info->Char;
    // One's own look isn't taken to the shop. Close is handed over as a callback rather than
    // called here.
    if (m_Info->Name != PlayerInfo::Inst()->m_Nickname && CoordinateObject::IsForPlayer(look))
        CoordinateObject::TakeToShop(look, {this, &CharacterInfo_UI::Close});
}

// ---- Decorations

void CharacterInfo_UI::OpenDecorationShop() {
    isDecorationOn = !isDecorationOn;
    m_DecorationButton->SetNormalSprite(isDecorationOn ? "cha_top_btn_skin_on" : "cha_top_btn_skin");
    isDecorationOn ? decorationShop->Show() : decorationShop->Hide();
    // Needed at each opening, so that the back key reaches BackClose and closes the decorations
    // before the card.
    if (isDecorationOn) SoftKey::instance()->AddBackEvent(*this);
}

// Returns true only if it had decorations to close; with false the key is left for others.
bool CharacterInfo_UI::BackClose() {
    if (!IsOpen() || !isDecorationOn) return false;
    OpenDecorationShop();
    return true;
}

void CharacterInfo_UI::ChangeProfileItem(COUPLE_TYPE type, uint32_t id) {
    // Starts from what was last sent, not from what is shown, because each request carries all
    // three ids. If a skin of 5 is still unanswered when the pose changes to 4, the second request
    // has to carry both, or it would undo the skin.
    CharacterInfomation changed = m_sentCard.Or(*m_Info);
    for (const CardDecoration& decoration : CARD_DECORATIONS)
        if (decoration.kind == type) changed.*decoration.id = id;
    // Only the ids are copied back. The rest of the card, such as the name, may have changed since
    // the copy was made.
    m_sentCard.Keep(changed, SendDecorations(changed)).OnSuccess(this, [this, changed] {
        for (const CardDecoration& decoration : CARD_DECORATIONS) (*m_Info).*decoration.id = changed.*decoration.id;
        decorationShop->RefreshSlot();
    });
}

Reply CharacterInfo_UI::SendDecorations(const CharacterInfomation& card) {
    std::map<COUPLE_TYPE, uint32_t> ids;
    for (const CardDecoration& decoration : CARD_DECORATIONS) {
        uint32_t id = card.*decoration.id;
        const ProfileItemInfo* item = ItemManager::Item()->GetProfileItemInfo(int(id));
        // One bad id stops the whole request, and the caller gets an empty Reply.
        if (!item || item->Type != decoration.kind) {
            UIManager::Inst()->Popup_OK("Error - Change Profile Item");
            return {};
        }
        // The usual one goes out as 0: a skin of 3 is sent as 0, a skin of 5 as 5.
        ids[decoration.kind] = id == decoration.usual ? 0 : id;
    }
    return m_Net->SendChangeProfileItem(ids[COUPLE_TYPE::Skin], ids[COUPLE_TYPE::Pose], ids[COUPLE_TYPE::Background]);
}

// ---- Other windows

void CharacterInfo_UI::Option() {
    SceneManager::Inst()->CreateUI_AddScene(UITYPE::CHARACTERINFO_OPTOIN);
}

void CharacterInfo_UI::VisitFam() {
    if (!m_Info->FamName.empty()) FamManager::Inst()->OpenFamWindow(m_Info->FamName, m_Info);
}

Routine CharacterInfo_UI::OpenCoupleUI() {
    if (!CoupleManager::Inst()->GetCoupleData()) {
        UIManager::Inst()->Popup_OK(TextEnum::Couple_NotCouple);
        co_return;
    }
    // The inventory is refreshed before the screen loads, so the screen doesn't start on old
    // contents.
    co_await CoupleManager::Inst()->RefreshInventory();
    co_await LoadScreen(UITYPE::COUPLE_UI);
}

// ---- What is written

void CharacterInfo_UI::ChangeIntroduce() {
    m_Introduction->RemoveFocus();
    std::optional<std::string> text = IsPlayer() ? HarmlessText(m_Introduction->Value()) : std::nullopt;
    if (!text) return;
    // The lambda shares the card that was edited. If another card is open when the answer comes,
    // the text still goes into the right one and the profile on screen isn't touched.
    m_Net->ChangeIntroduce(*text).OnSuccess(this, [this, text = *text, card = m_Info] {
        card->Introduce = text;
        if (IsOpen() && card == m_Info) m_ProfileScript->ChangeIntroduce(text);
    });
}

void CharacterInfo_UI::AddComment() {
    if (PlayerInfo::Inst()->m_isBlockChatting) return UIManager::Inst()->Popup_Message(TextEnum::BlockChatting);
    std::string text = m_Comment->Value();
    if (Text::Trim(text).empty()) return UIManager::Inst()->Popup_Message(TextEnum::Shout_Error_NoneMsg);
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    std::optional<std::string> harmless = HarmlessText(text);
    if (!harmless) return;
    // Emptied before the answer, so a second press can't send the same comment again. If writing
    // fails, giveBack returns the text as it was typed, without line breaks, unless another
    // player's card has been asked for since.
    m_Comment->SetValue("");
    auto giveBack = [this, text, owner = m_GuestBookUID] {
        if (owner == m_GuestBookUID) GiveBack(*m_Comment, text);
    };
    // Name and note are copied now, as m_Info may be another card by the time the comment is
    // written. A comment in one's own guest book sends no mail.
    auto tellOwner = [name = m_Info->Name, note = *harmless] {
        if (name == PlayerInfo::Inst()->m_Nickname) return;
        std::string message = TextManager::GetText(TextEnum::GuestBook_Comment) + note;
        MailManager::Inst()->SendMail(name, {.title = "", .message = message}, [](bool) {});
    };
    m_GuestBookScript->Write(*harmless).OnSuccess(this, tellOwner).OnFailure(this, giveBack);
    m_GuestBookScript->MoveTop();
}

void CharacterInfo_UI::ChangeNickName(uint32_t uid, const std::string& newName) {
    // IsOpen comes first because m_Info is empty until a first card has arrived. A closed card
    // needs no update, since Open asks for it anew.
    if (!IsOpen() || uid != m_Info->UID) return;
    m_Info->Name = newName;
    m_ProfileScript->SetInfo(*m_Info, IsPlayer());
    m_NameLabel->SetText(newName);
}
