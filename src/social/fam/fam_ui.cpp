/*
 * Keeps the window in step with the fam record in FamManager, which it reads through ShownFam.
 * Open shows the first tab and the record, OnSlidIn then puts an avatar on the stage and asks for
 * the board and the master's look, and Close clears the stage before the window slides out. A
 * changed record reaches the tabs through UpdateFamInfo, which may also leave a tab that the
 * player may no longer see. What the player writes passes HarmlessText and goes out through
 * FamManager. isOpenComplete tells whether the stage may take an avatar.
 */
#include "social/fam/fam_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "shop/prices/currency.h"
#include "social/attendance/attendance_fam_reward_ui.h"
#include "social/fam/fam_board_ui.h"
#include "social/fam/fam_event_tap.h"
#include "social/fam/fam_info_tap.h"
#include "social/fam/fam_item_shop.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_member_tap.h"
#include "social/fam/fam_purse.h"
#include "social/fam/fam_waiting_list.h"
#include "social/notes/introduction.h"
#include "social/profile/character_infomation.h"
#include "social/written_text.h"

// OnSlidIn names EndNameSlide as a string in CallLater and CancelCalls, so renaming it has to
// reach this list and both calls.
REFLECT(Fam_UI, SlideWindow,
        FIELDS(m_Taps, m_Buttons, m_FamInfoTap_Script, m_FamMemberTap_Script, m_FamBoard_Script, m_WaitingList_Scrpit,
               m_FamEvent_Script, m_famItemShop, m_SlideDonation, m_GoldenBell, m_CharWin, m_SubMenu, m_Help,
               m_NoticeEditor, m_SlideFamName, MaskTexture, m_CordiButton, m_SlideTween, m_lbFamName, m_Introduction,
               m_Notice, m_Comment, m_IntroductionScript),
        METHODS(OpenFamInfoTap, OpenMemberTap, OpenBoardTap, OpenWaitingListTap, OpenEventTap, ClickJoinButton,
                ClickJoinCancelButton, ClickLeaveButton, ClickBreakUpButton, Option, Cordi, Help_On, Help_Off,
                ChangeIntroduction, EditNotice, CloseNotice, ChangeNotice, InputComment, EndNameSlide))

static FamInfo& ShownFam() {
    // A reference to the one record, so ChangeNickName changes it for every reader. After a wait
    // it may hold another fam, which is why InputComment remembers the FamUID.
    return FamManager::Inst()->m_FamInfo;
}

// Looks up the window by the menu state that the constructor gave to SlideWindow. The result can
// be null and has to be tested.
Ref<Fam_UI> Fam_UI::Opened() {
    Ref<SlideWindow> window = SlideWindow::Holding(MenuState::FAM);
    return window ? window->Object().Get<Fam_UI>() : nullptr;
}

void Fam_UI::OnCreate() {
    SlideWindow::OnCreate();
    for (const Ref<SceneObject>& hidden : {m_SubMenu, m_Help, m_NoticeEditor}) hidden->SetActive(false);
    // Close doesn't end these subscriptions, so the three handlers test IsOpen themselves.
    EventHub::OnCharPreview.Add(this, &Fam_UI::CharacterPreview);
    EventHub::OnChangeFamName.Add(this, &Fam_UI::ChangeFamName);
    EventHub::OnChangeNickName.Add(this, &Fam_UI::ChangeNickName);
}

// The tabs have been made by now. One may be shown already.
void Fam_UI::OnStart() {
    // m_Taps begins with FamInfo, which is 1: at index 0 the test is 1 == m_State. NONE is 0 and
    // matches no index, so all tabs are hidden then.
    for (size_t index = 0; index < m_Taps.size(); ++index) m_Taps[index]->SetActive(index + 1 == size_t(m_State));
}

// ---- Opening and closing

void Fam_UI::Open() {
    SlideWindow::Open();
    m_Comment->SetValue("");  // it may have been meant for another fam
    // Close leaves m_State as it was, so the tab of the last visit may still be set. ShowTap puts
    // that one away, and UpdateFamInfo below then starts from the first page.
    ShowTap(NowTapState::FamInfo);
    m_CharWin->SetCam(true, false, false, false);
    UpdateFamInfo();
}

// Made from what the client already knows, so the stage needn't wait for the server when nobody is
// being visited.
static std::shared_ptr<CharacterInfomation> CardOfPlayer() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    return std::make_shared<CharacterInfomation>(CharacterInfomation{.Name = player.m_Nickname,
                                                                     .Level = player.m_Level,
                                                                     .Exp = player.m_Exp,
                                                                     .UID = player.m_UID,
                                                                     .FamUID = player.m_FamUID,
                                                                     .FamName = player.m_FamName,
                                                                     .Char = player.GetFigureChar()});
}

// The master follows as soon as the server has told how he looks.
void Fam_UI::OnSlidIn() {
    FamManager& fams = *FamManager::Inst();
    m_SubMenu->SetActive(true);
    m_famItemShop->SlideInBackground();
    // Taken out of FamManager, not just read, so that the next opening without a visit shows the
    // player again.
    std::shared_ptr<CharacterInfomation> visited = std::exchange(fams.CharInfo, nullptr);
    Stage(visited ? visited : CardOfPlayer(), visited || PlayerInfo::Inst()->m_OnRarePlay);
    // A call left from an opening shortly before would cut the new slide short.
    CancelCalls("EndNameSlide");
    m_SlideTween->ResetToBeginning();
    m_SlideTween->PlayForward();
    // A tween of 0.5 seconds is set to its end after 0.6, when it should have arrived by itself.
    CallLater("EndNameSlide", m_SlideTween->Duration() + 0.1f);
    // Has to be set before the preview is asked for, because CharacterPreview drops cards until
    // then.
    isOpenComplete = true;
    fams.FirstReadBoard();
    // A MasterUID of 0 means that there is nobody to ask for, and the first card stays on the
    // stage.
    if (ShownFam().MasterUID != 0) fams.Preview(ShownFam().MasterUID);
}

void Fam_UI::EndNameSlide() {
    m_SlideTween->SetValue(m_SlideTween->To());
}

void Fam_UI::Close() {
    if (!IsOpen()) return;
    m_famItemShop->CloseFamItemShop();
    // Otherwise a load still under way would end in ShowTap on a closed window.
    m_LoadTap.Stop();
    // From here on a card that comes late can't put an avatar back on the stage that is cleared
    // below.
    isOpenComplete = false;
    m_CharWin->SetCam(false, false, false, false);
    m_CharWin->Remove(true);
    for (const Ref<SceneObject>& hidden : {m_SubMenu, m_Help, m_NoticeEditor}) hidden->SetActive(false);
    SlideWindow::Close();
}

void Fam_UI::OnSlidOut() {
    // Waits until the slide is over, so that the board doesn't go blank while it can still be
    // seen. FirstReadBoard fills it at the next opening.
    m_FamBoard_Script->RemoveAll();
    SlideWindow::OnSlidOut();
}

// ---- The stage

void Fam_UI::Stage(std::shared_ptr<CharacterInfomation> card, bool isRare) {
    // The card comes by value, so ShowPresents can pass m_CharInfo itself.
    m_CharInfo = std::move(card);
    m_CordiButton->Object().SetActive(m_CharInfo->UID != PlayerInfo::Inst()->m_UID);
    // This label gets the name of the person on the stage, not that of the fam.
    m_lbFamName->SetText(m_CharInfo->Name);
    // Set before Rendering, so that it is in place whenever loading ends.
    m_CharWin->loadingSuccessCallback = {m_CharWin, &CharacterWindowUI_Slide::ResetAllObjectPosition};
    m_CharWin->Rendering(m_CharInfo->Char, isRare);
}

// Whoever is no player any more may still be listed.
void Fam_UI::CharacterPreview(const std::shared_ptr<CharacterInfomation>& card) {
    if (IsOpen() && isOpenComplete && !card->Name.empty()) Stage(card, PlayerInfo::Inst()->m_OnRarePlay);
}

void Fam_UI::Cordi() {
    const FigureChar& look = m_CharInfo->Char;
    if (m_CharInfo->Name != PlayerInfo::Inst()->m_Nickname && CoordinateObject::IsForPlayer(look))
        CoordinateObject::TakeToShop(look, {this, &Fam_UI::Close});
}

// That window has an avatar in the same place.
Routine Fam_UI::ShowPresents(int item) {
    Busy busy = Busy::Spinner();
    auto window = co_await LoadScreen<AttendanceFamRewardUI>(UITYPE::ATTENDANCE_FAM_REWARD);
    // The player may have closed the fam's window while the other one was loading.
    if (!window || !IsOpen()) co_return;
    // While this is false, CharacterPreview ignores cards, so none can bring an avatar back behind
    // the other window.
    isOpenComplete = false;
    m_CharWin->SetCam(false, false, false, false);
    m_CharWin->Remove(true);
    window->Init(item);
    busy.End();
    // The Ref turns empty when its window is gone, which ends the wait.
    co_await Until([window] { return !window; });
    // If Close has run meanwhile, it has cleared the stage already, and nothing may be put back.
    if (!IsOpen()) co_return;
    isOpenComplete = true;
    m_CharWin->SetCam(true, false, false, false);
    m_famItemShop->SlideInBackground();
    Stage(m_CharInfo, PlayerInfo::Inst()->m_OnRarePlay);
}

void Fam_UI::Help_On() {
    m_Help->SetActive(true);
    SoftKey::instance()->AddBackEvent(*this);
}

void Fam_UI::Help_Off() {
    m_Help->SetActive(false);
}

// ---- What it shows

void Fam_UI::UpdateFamInfo() {
    m_FamInfoTap_Script->UpdateFamInfo();
    m_FamMemberTap_Script->SetFamInfo();
    m_FamBoard_Script->SetInfo();
    m_editedNotice.Follow(*m_Notice, ShownFam().Notice);
    m_WaitingList_Scrpit->Refresh();
    bool isAdministrator = PlayerInfo::Inst()->FamAdministrator();
    m_IntroductionScript->Show(ShownFam().Introduction, isAdministrator);
    // Whoever has just lost the right to see applicants is taken to the first page before the
    // button goes, as the tab would otherwise stay open without one.
    if (!isAdministrator && m_State == NowTapState::WaitingList) ShowTap(NowTapState::FamInfo);
    ShowButton(NowTapState::WaitingList, isAdministrator);
    m_SlideDonation->Refresh();
    m_GoldenBell->Refresh();
    UpdateEventPage();
    // Whether the shown fam is the player's own may have changed though the tab has not.
    UpdateBeside();
    m_famItemShop->Initialize();
}

void Fam_UI::UpdateEventPage() {
    // The event page needs both the player's own fam and event data; without either, its tab is
    // left and its button hidden.
    bool isOwn = FamManager::Inst()->IsOwnFamShown() && FamManager::Inst()->m_FamEventInfo;
    if (!isOwn && m_State == NowTapState::Event) ShowTap(NowTapState::FamInfo);
    if (isOwn) m_FamEvent_Script->Setting();
    // Only while the tab is closed, since an open one wears its "on" sprite. The event's button is
    // the last in the list.
    if (m_State != NowTapState::Event) m_Buttons.back()->SetNormalSprite(EventTabSprite());
    ShowButton(NowTapState::Event, isOwn);
}

void Fam_UI::RefreshItemSlot() {
    m_famItemShop->RefreshSlot();
}

void Fam_UI::ShowButton(NowTapState tab, bool isOn) {
    // NONE has no button, so WaitingList, which is 4, finds its button at index 3.
    m_Buttons[size_t(tab) - 1]->Object().SetActive(isOn);
}

void Fam_UI::ChangeNickName(uint32_t uid, const std::string& newName) {
    if (!IsOpen()) return;
    FamInfo& fam = ShownFam();
    bool isKnown = false;
    // Takes members and applicants alike, which are different types with the same two fields. It
    // returns true just for the person renamed.
    auto rename = [&](auto& person) {
        if (person.UID != uid) return false;
        person.NickName = newName;
        return isKnown = true;
    };
    // The record keeps the master's name a second time, so it has to follow here.
    for (FamMemberInfo& member : fam.MemberList)
        if (rename(member) && member.Grade == FamGrade::MASTER) fam.FamMasterName = newName;
    for (WaitingUserInfo& applicant : fam.WaitingUser) rename(applicant);
    if (isKnown) UpdateFamInfo();
}

// The new name isn't written here. It must be in the record before the event is raised, or the
// tabs are redrawn with the old one.
void Fam_UI::ChangeFamName(uint32_t uid, const std::string&) {
    if (IsOpen() && uid == ShownFam().FamUID) UpdateFamInfo();
}

// ---- Tabs

struct FamTabSprites {
    // A null off means that the sprite depends on the event, and EventTabSprite chooses it.
    const char *on, *off;
};
static constexpr FamTabSprites FAM_TABS[] = {{"fam_tab_01fam_on", "fam_tab_01fam_off"},
                                             {"fam_tab_02members_on", "fam_tab_02members_off"},
                                             {"fam_tab_03board_on", "fam_tab_03board_off"},
                                             {"fam_tab_04pending_on", "fam_tab_04pending_off"},
                                             {"fam_tab_05event_on", nullptr}};

// The event's tab tells how far it is.
const char* Fam_UI::EventTabSprite() const {
    // No event data counts as NONE and gives the plain sprite.
    std::shared_ptr<FamEventInfoData> event = FamManager::Inst()->m_FamEventInfo;
    FAM_EVENT_STATE state = event ? event->eventState : FAM_EVENT_STATE::NONE;
    return state == FAM_EVENT_STATE::IN_PROGRESS ? "fam_tab_05event_off_ing"
           : state == FAM_EVENT_STATE::CALCULATE ? "fam_tab_05event_off_ing_done"
                                                 : "fam_tab_05event_off";
}

void Fam_UI::CloseTap() {
    // Without this test NONE would give 0 - 1, which wraps round to an index far outside both
    // lists.
    if (m_State == NowTapState::NONE) return;
    if (m_State == NowTapState::Board) m_FamBoard_Script->ResetSpring();
    size_t index = size_t(std::exchange(m_State, NowTapState::NONE)) - 1;
    m_Taps[index]->SetActive(false);
    m_Buttons[index]->SetNormalSprite(FAM_TABS[index].off ? FAM_TABS[index].off : EventTabSprite());
}

// The tab must not be NONE, which has no page. Showing the tab that is open already closes it
// first and opens it afresh.
void Fam_UI::ShowTap(NowTapState tab) {
    CloseTap();
    m_State = tab;
    size_t index = size_t(tab) - 1;
    m_Taps[index]->SetActive(true);
    m_Buttons[index]->SetNormalSprite(FAM_TABS[index].on);
    if (tab == NowTapState::Event) m_FamEvent_Script->Show();
    UpdateBeside();
}

// Beside the own fam's first page its purse stands in place of the name. There the banner shows as a whole; under the
// others' texts lies a calm ground.
void Fam_UI::UpdateBeside() {
    bool isFirst = m_State == NowTapState::FamInfo, isOwnFirst = isFirst && FamManager::Inst()->IsOwnFamShown();
    m_SlideFamName->SetActive(!isOwnFirst);
    m_SlideDonation->Object().SetActive(isOwnFirst);
    m_GoldenBell->Object().SetActive(isOwnFirst);
    m_GoldenBell->Refresh();
    MaskTexture->SetActive(!isFirst);
}

// These two open at once, and what others have written or asked meanwhile follows.
void Fam_UI::OpenBoardTap() {
    ShowTap(NowTapState::Board);
    // Emptied first, so that FirstReadBoard fills the board from its beginning.
    m_FamBoard_Script->RemoveAll();
    FamManager::Inst()->FirstReadBoard();
}

void Fam_UI::OpenWaitingListTap() {
    ShowTap(NowTapState::WaitingList);
    FamManager::Inst()->UpdateCurrentFam();
}

void Fam_UI::LoadTap(NowTapState tab) {
    // The page is hidden at once, so nobody reads old data while the record loads. Further taps
    // during a load start no second one.
    CloseTap();
    if (!m_LoadTap.IsRunning()) m_LoadTap = LoadAndShowTap(tab);
}

// The outcome isn't looked at: LoadTap has closed the old tab, and after a failed load there would
// be no page at all if this didn't show one.
Routine Fam_UI::LoadAndShowTap(NowTapState tab) {
    co_await FamManager::Inst()->UpdateCurrentFam();
    ShowTap(tab);
}

// ---- Membership

void Fam_UI::ClickJoinButton() {
    FamManager::Inst()->JoinFam(ShownFam().FamUID, ShownFam().FamName);
}

void Fam_UI::ClickJoinCancelButton() {
    FamManager::Inst()->CancelJoin();
}

Routine Fam_UI::ClickLeaveButton() {
    if (co_await AskYesOrNo(TextEnum::Fam_Popup_Leave)) FamManager::Inst()->LeaveFam();
}

// What is in the purse would go with the fam.
static std::string QuestionToDissolve() {
    std::string purse;
    // Amounts of 0 are left out, and two amounts are joined by a comma. With 500 beat and no cash,
    // just the beat is named; with neither, the plain question is asked.
    for (auto [money, amount] :
         {std::pair(PRICE_TYPE::GAMEMONEY, ShownFam().FamBeat), {PRICE_TYPE::CASH, ShownFam().FamCash}})
        if (amount > 0) purse += (purse.empty() ? "" : ", ") + Currency::AmountText(money, amount);
    std::string question = TextManager::GetText(TextEnum::Fam_Popup_BreakUp);
    if (purse.empty()) return question;
    return fmt::format("{}\n{}: {}", question, TextManager::GetText(TextEnum::FamEvent_Contribution_Money), purse);
}

Routine Fam_UI::ClickBreakUpButton() {
    if (co_await AskYesOrNo(QuestionToDissolve())) FamManager::Inst()->BreakFam();
}

void Fam_UI::Option() {
    SceneManager::Inst()->CreateUI_AddScene(UITYPE::FAM_OPTION);
}

// ---- What is written

// Begins to write it, or is done with it.
void Fam_UI::ChangeIntroduction() {
    std::string text = m_Introduction->Value();
    m_Introduction->RemoveFocus();
    // An unchanged text costs no request.
    if (text == ShownFam().Introduction) return;
    if (std::optional<std::string> harmless = HarmlessText(text)) FamManager::Inst()->ChangeIntroduction(*harmless);
}

void Fam_UI::EditNotice() {
    m_NoticeEditor->SetActive(true);
    m_editedNotice.Fill(*m_Notice, ShownFam().Notice);
    SoftKey::instance()->AddBackEvent(*this);
}

void Fam_UI::CloseNotice() {
    m_NoticeEditor->SetActive(false);
}

bool Fam_UI::BackClose() {
    // Closing a panel by its own button doesn't take back the event added for it, so this may be
    // called with both closed. False then tells that nothing was closed here.
    if (!m_Help->IsActive() && !m_NoticeEditor->IsActive()) return false;
    m_Help->IsActive() ? Help_Off() : CloseNotice();
    return true;
}

// The editor closes upon success only, so a notice that was refused can still be corrected.
void Fam_UI::ChangeNotice() {
    std::optional<std::string> text = HarmlessText(m_Notice->Value());
    if (!text) return;
    // What is written or opened meanwhile would be closed by the answer.
    FamManager::Inst()->ChangeNotice(*text).Holding(Busy::NoTouch()).OnSuccess(this, &Fam_UI::CloseNotice);
}

void Fam_UI::InputComment() {
    if (PlayerInfo::Inst()->m_isBlockChatting) return UIManager::Inst()->Popup_Message(TextEnum::BlockChatting);
    std::string text = m_Comment->Value();
    // Trimmed just for this test; the text goes out with its outer blanks.
    if (Text::Trim(text).empty()) return;
    // Line breaks vanish without a blank in their place: "a", a break and "b" become "ab".
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    std::optional<std::string> harmless = HarmlessText(text);
    if (!harmless) return;
    // Emptied before the answer, so the next comment can be begun. If writing fails, the text
    // comes back, unless another fam is shown by then.
    m_Comment->SetValue("");
    FamManager::Inst()->BoardWrite(*harmless).OnFailure(this, [this, text, fam = ShownFam().FamUID] {
        if (fam == ShownFam().FamUID) GiveBack(*m_Comment, text);
    });
}
