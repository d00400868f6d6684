/*
 * Runs the sliding window with the ranking lists and the songs' records, and beside them the
 * avatar of whoever was touched. Open asks for the lists, Pop lets the window in once the last
 * reply is counted, and OnSlidIn sets the stage and has the current page look at a line. The pages
 * pass touches to CharView, LookAtPlayer or LookAtCouple, which fill the shared fields on who is
 * shown, and ShowButtons derives the buttons from those. CloseCharView empties these fields before
 * a new tab or filter picks its first line.
 */
#include "social/ranking/window/ranking_list_ui.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/custom_ui_input.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/tweens.h"
#include "requests/social/net_component_character_info.h"
#include "social/couple/couple_manager.h"
#include "social/profile/character_infomation.h"
#include "social/ranking/play_data.h"
#include "social/ranking/ranking_manager.h"
#include "social/ranking/window/ranking_check_box.h"
#include "social/ranking/window/ranking_couple.h"
#include "social/ranking/window/ranking_tap_record.h"

using Names = ResourcesFileDefine::RankingUI;

REFLECT(RankingListUI, SlideWindow,
        FIELDS(m_Pages, m_TabButtons, CharWin, NameBar, m_Couple, m_HideButton, m_ChallengeButton, m_ProfileButton,
               m_CoordiButton, m_VisitFamButton, m_VisitCoupleButton, m_Filter, m_BPMLevelLabel, m_PopupList, m_Input,
               m_Choice, m_aboveView),
        METHODS(OpenTap, SortingChange, Searching, Challenge, Cordi, UserToolTip, VisitFam, VisitCouple))

static constexpr struct Tab {
    // m_tab indexes this table, m_Pages and m_TabButtons alike, so a new tab needs its entry at
    // the same place in all three.
    RANKING_TYPE mode;
    const char *off, *on;
} TABS[] = {{RANKING_TYPE::SINGLE, Names::SingleButton_Off, Names::SingleButton_On},
            {RANKING_TYPE::CLASSIC, Names::ClassicButton_Off, Names::ClassicButton_On},
            {RANKING_TYPE::BUBBLE, Names::BubbleButton_Off, Names::BubbleButton_On},
            {RANKING_TYPE::FAM_RANKING, Names::FamRankingButton_Off, Names::FamRankingButton_On},
            {RANKING_TYPE::COUPLE_RANKING, Names::CoupleRankingButton_Off, Names::CoupleRankingButton_On}};

static bool HasSongs(RANKING_TYPE tab) {
    return tab == RANKING_TYPE::CLASSIC || tab == RANKING_TYPE::BUBBLE;
}

RANKING_TYPE RankingListUI::CurrentMode() const {
    return TABS[m_tab].mode;
}

void RankingListUI::OnCreate() {
    SlideWindow::OnCreate();
    m_Char = MakeRequest<NetComponent_CharacterInfo>();
    m_HideButton->SetActive(false);
    m_BPMLevelLabel->SetText(TextManager::GetText(TextEnum::Ranking_PopupList_BPM_Level));
    for (const Ref<SceneObject>& object : m_aboveView) CustomFunction::MoveUpperUIRoot(*object, true);
}

void RankingListUI::OnStart() {
    m_PopupList->Clear();
    for (TextEnum text : {TextEnum::Ranking_TypeList01_FromTheLatest, TextEnum::Ranking_TypeList02_HighReward,
                          TextEnum::Ranking_TypeList03_LowReward})
        m_PopupList->AddItem(TextManager::GetText(text));
    m_PopupList->Set(m_PopupList->Items().front(), false);
    ShowTab();
}

void RankingListUI::OnDestroy() {
    EndWaiting();
    SlideWindow::OnDestroy();
    // OnCreate moved these to the upper interface, so the window destroys them itself.
    for (const Ref<SceneObject>& object : m_aboveView) Scene::Destroy(object);
    m_Char.reset();
}

// ---- Opening and closing

void RankingListUI::Open() {
    constexpr int LISTS = 8;
    if (SceneManager::IsIngame() || Count > 0 || IsOpen()) return;
    Count = LISTS;
    m_busy = Busy::Spinner();
    RankingManager& rankings = *RankingManager::Inst();
    // Set before the request goes out, so that Pop is there to count even the earliest reply.
    rankings.SuccessFuntionRanking = {this, &RankingListUI::Pop};
    rankings.ReqAllRanking();
}

void RankingListUI::Pop() {
    // Each reply takes one off: with 8 lists the first seven calls leave 7 down to 1 and return,
    // and the eighth goes on.
    if (--Count > 0) return;
    EndWaiting();
    if (SceneManager::IsIngame() || !IsAskedFor(UITYPE::RANKING_LIST)) return;
    SlideWindow::Open();
    for (const Ref<RankingPage>& page : m_Pages)
        if (auto* ranked = dynamic_cast<RankingTap_Ranked*>(page.Get())) ranked->LoadDate();
}

void RankingListUI::EndWaiting() {
    // m_busy holds only while this window waits for its lists, so the callback isn't taken away at
    // other times. OnDestroy comes here too, when the manager may already be gone.
    if (m_busy && RankingManager::Inst()) RankingManager::Inst()->SuccessFuntionRanking = nullptr;
    m_busy.End();
    Count = 0;
}

void RankingListUI::OnSlidIn() {
    CharWin->SetCam(true, true, false, false);
    CharWin->RankStage();
    if (CurrentMode() == RANKING_TYPE::COUPLE_RANKING) CharWin->DisableObject(true);
    // Init has to come before LoadFirst, which picks from the list that Init filters. If the
    // records are still on their way, the song page remembers the wish and looks once they are in.
    for (const Ref<RankingPage>& page : m_Pages)
        if (auto* songs = dynamic_cast<RankingTap_Record*>(page.Get())) songs->Init();
    Page()->LoadFirst();
    m_HideButton->SetActive(true);
}

void RankingListUI::Close() {
    // Stands before the IsOpen test, so that closing also calls off an opening that still waits
    // for its lists.
    EndWaiting();
    if (!IsOpen()) return;
    m_Choice->Cancel();  // the back key leaves it open
    m_HideButton->SetActive(false);
    CloseCharView(true);
    CharWin->SetCam(false, false, false, false);
    SlideWindow::Close();
}

void RankingListUI::OnSlidOut() {
    // The song pages drop their lists here and not in Close, so the lists stay filled while the
    // window slides out.
    for (const Ref<RankingPage>& page : m_Pages) page->Close();
    SlideWindow::OnSlidOut();
}

// ---- The tabs

void RankingListUI::OpenTap(int index) {
    if (size_t(index) == m_tab) return;
    CloseCharView(false);
    // Must come before m_tab changes, because Page() reads it. The page being left has to stop
    // waiting, or its late records would bring somebody up on the new tab.
    Page()->LoadFirst_Cancel();
    m_tab = size_t(index);
    CharWin->DisableObject(CurrentMode() == RANKING_TYPE::COUPLE_RANKING);
    ShowTab();
    Page()->LoadFirst();
}

void RankingListUI::ShowTab() {
    for (size_t i = 0; i < m_Pages.size(); ++i) {
        m_Pages[i]->Object().SetActive(i == m_tab);
        m_TabButtons[i]->SetNormalSprite(i == m_tab ? TABS[i].on : TABS[i].off);
    }
    m_Filter->SetActive(HasSongs(CurrentMode()));
    ShowButtons();
}

// Each does something with whoever is shown.
void RankingListUI::ShowButtons() {
    using enum RANKING_TYPE;
    // Nothing here is remembered: the buttons follow from the fields alone, so whoever changes who
    // is shown has to call this afterwards.
    RANKING_TYPE tab = CurrentMode();
    // Asks for m_PreviewChar too, since CharView sets m_userUID even for an empty record, where
    // nobody is drawn.
    bool isSomebodyElse = m_PreviewChar && m_userUID != PlayerInfo::Inst()->m_UID;
    m_ChallengeButton->SetActive(m_NowSelect != nullptr);  // also a song that nobody has a record of
    m_ProfileButton->SetActive(m_PreviewChar && (tab == SINGLE || HasSongs(tab)));
    m_CoordiButton->SetActive(isSomebodyElse);
    m_VisitFamButton->SetActive(!m_FamName.empty());
    m_VisitCoupleButton->SetActive(tab == COUPLE_RANKING && m_Couple->ShowsOthers());
}

// ---- Songs

void RankingListUI::SetSongs(const SongFilter& filter) {
    m_songs = filter;
    Page()->LoadFirst_Cancel();
    CloseCharView(false);
    for (const Ref<RankingPage>& page : m_Pages)
        if (auto* songs = dynamic_cast<RankingTap_Record*>(page.Get())) songs->Filter();
    Page()->LoadFirst();
}

void RankingListUI::SortingChange() {
    const std::vector<std::string>& orders = m_PopupList->Items();
    // The place in the popup is the order itself, as OnStart filled it: 0 for the latest, 1 for
    // high and 2 for low reward. Rearranging the entries there would change what each one sorts
    // by.
    auto order = int(std::ranges::find(orders, m_PopupList->Value()) - orders.begin());
    if (order == m_songs.order) return;
    SongFilter songs = m_songs;
    songs.order = order;
    SetSongs(songs);
}

void RankingListUI::Searching() {
    SongFilter songs = m_songs;
    songs.text = Culture::ToLower(Text::Trim(m_Input->Value()));
    SetSongs(songs);
}

// ---- Whom to show

void RankingListUI::CloseCharView(bool removeStage) {
    // Stopped first, or a ShowPlayer still in its 0.3 seconds would dress somebody after all is
    // cleared.
    m_preview.Stop();
    m_NowSelect = nullptr;
    // With 0 here, a reply still under way for player 7 no longer matches and is dropped, and
    // touching the same player or couple again sends a new request.
    m_NowCharUID = m_NowCoupleUID = m_userUID = 0;
    m_PreviewChar = nullptr;
    m_MasterChar = nullptr;
    m_FamName.clear();
    NameBar->Close();
    m_Couple->Close();
    CharWin->Remove(removeStage);
    for (const Ref<RankingPage>& page : m_Pages) page->Unfocus();
    ShowButtons();
}

void RankingListUI::Render(const FigureChar& look) {
    m_PreviewChar = std::make_shared<FigureChar>(look);
    CharWin->Rendering(look, PlayerInfo::Inst()->m_OnRarePlay);
    ShowButtons();
}

void RankingListUI::CharView(std::shared_ptr<PlayData> record) {
    if (!IsOpen() || record == m_NowSelect) return;
    m_NowSelect = record;
    m_userUID = record->UserUID;
    m_userName = record->UserName;
    NameBar->SetInfo(*record);
    // Costume is read only for an available record. For an empty one the avatar goes but
    // m_NowSelect stays, which keeps the challenge button up.
    if (record->IsAvailable) return Render(*record->Costume);
    m_PreviewChar = nullptr;
    CharWin->Remove(false);
    ShowButtons();
}

void RankingListUI::LookAtPlayer(uint32_t uid, const std::string& famName) {
    // The exchange stores the new uid and hands back the old one, so a repeated touch ends here.
    // Touch 5 and then 9, and the reply for 5 finds 9 in m_NowCharUID and is dropped, whichever
    // reply comes first.
    if (!IsOpen() || std::exchange(m_NowCharUID, uid) == uid) return;
    auto show = [this, uid, famName](std::shared_ptr<CharacterInfomation> player) {
        if (uid != m_NowCharUID || player->Name.empty()) return;
        m_preview.Stop();
        m_preview = ShowPlayer(player, famName);
    };
    m_Char->ReqInfomation(uid, {this, show}).OnFailure(this, [this, uid] {
        if (uid == m_NowCharUID) m_NowCharUID = 0;  // or a second touch would do nothing
    });
}

// Who runs a finger over the list doesn't have everybody dressed.
Routine RankingListUI::ShowPlayer(std::shared_ptr<CharacterInfomation> player, std::string famName) {
    // The parameters are taken by value because the routine goes on after its caller has returned,
    // when references could dangle.
    co_await Seconds(0.3);
    m_MasterChar = player;
    m_FamName = famName;
    m_userName = player->Name;
    m_userUID = player->UID;
    NameBar->SetName(player->Name);
    Render(player->Char);
}

void RankingListUI::LookAtCouple(uint32_t uid, Callback<void()> whenShown) {
    if (!IsOpen()) return;
    if (std::exchange(m_NowCoupleUID, uid) == uid) return whenShown();  // the list may be a new one
    auto show = [this, uid, whenShown] {
        auto couple = CoupleManager::Inst()->GetCoupleData();
        // A reply for a couple touched earlier is passed over, and so is its message.
        if (uid != m_NowCoupleUID) return;
        if (!couple) return UIManager::Inst()->Popup_Message(TextEnum::Couple_IsNotCouple);
        m_Couple->Show(*couple);
        whenShown();
        ShowButtons();
    };
    CoupleManager::Inst()->ReqCoupleData(uid, {this, show}).OnFailure(this, [this, uid] {
        if (uid == m_NowCoupleUID) m_NowCoupleUID = 0;
    });
}

// ---- The name bar

REFLECT(RankingNameBar, Component, FIELDS(m_Name, m_Score, m_Day))

void RankingNameBar::Show(const std::string& name, const std::string& score, const std::string& day) {
    Object().SetActive(true);
    m_Name->SetText(name);
    m_Score->SetText(score);
    m_Day->SetText(day);
    Ref<TweenPosition> slide = Object().Get<TweenPosition>();
    // Rewound first, so the bar slides in anew for each name.
    slide->ResetToBeginning();
    slide->PlayForward();
}

void RankingNameBar::SetInfo(const PlayData& data) {
    if (!data.IsAvailable) return Show(TextManager::GetText(TextEnum::Ranking_NoneData), "", "");
    Show(data.UserName, Culture::Grouped(int64_t(data.TotalScore)), data.ShortDate());
}

void RankingNameBar::SetName(const std::string& name) {
    // The empty texts wipe the score and day that a song's record may have left.
    Show(name, "", "");
}

void RankingNameBar::Close() {
    Object().SetActive(false);
}
