/*
 * Loads one fam at a time into m_FamInfo and opens or refreshes the window that shows it. Opening
 * the own fam and visiting another both end in LoadAndShow, which asks for the fam by name,
 * fetches the event too if it is the player's own, and then calls ShowFamUI. Changes of membership
 * and fam events reach the same path through UpdateCurrentFam, which shows the result only while
 * the menu is on the fam page. Whatever reads m_FamInfo gets the fam loaded last, which may be a
 * visited one.
 */
#include "social/fam/fam_manager.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/open_window.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "requests/social/net_component_character_info.h"
#include "social/fam/fam_ui.h"
#include "social/fam/net_component_fam.h"
#include "social/fam/net_component_fam_board.h"

REFLECT(FamManager, Component)

// Each day of the roll call brings a stamp, and the one after the last its end. Not all members of all fams ask in the
// same second.
static Routine FollowRollCall(Ref<FamManager> fams) {
    constexpr float LONGEST_DELAY = 60;
    while (true) {
        co_await Until(TimeManager::NextDay());
        co_await Seconds(Chance::Cosmetic().Float(0, LONGEST_DELAY));
        // The flag is read after both waits, so it is the fam loaded by then that decides, not the
        // one from before midnight.
        if (fams->m_FamInfo.m_isAttendance) fams->ReqAttendanceInfo(true);
    }
}

void FamManager::OnCreate() {
    FollowRollCall(this);
    m_Inst = this;
    m_Net = MakeRequest<NetComponent_Fam>(m_FamInfo);
    m_NetBoard = MakeRequest<NetComponent_FamBoard>();
    m_NetPreview = MakeRequest<NetComponent_CharacterInfo>();
    EventHub::OnFamEventInfo.Add(this, &FamManager::RecvFamEventInfo);
    EventHub::OnFamEventOpen.Add(this, &FamManager::UpdateCurrentFam);
    EventHub::OnFamEventCalculate.Add(this, &FamManager::UpdateCurrentFam);
}

void FamManager::OnDestroy() {
    m_Net.reset();
    m_NetBoard.reset();
    m_NetPreview.reset();
}

bool FamManager::IsOwnFamShown() const {
    // m_FamUID can also name a fam that the player has only applied to, so m_IsFam is needed as
    // well.
    return PlayerInfo::Inst()->m_IsFam && m_FamInfo.FamUID == PlayerInfo::Inst()->m_FamUID;
}

std::string FamManager::GetName(uint32_t uid) const {
    auto member = std::ranges::find(m_FamInfo.MemberList, uid, &FamMemberInfo::UID);
    // Someone who isn't in the loaded list gets the Korean word for "none" instead of an empty
    // name.
    return member == m_FamInfo.MemberList.end() ? "없음" : member->NickName;
}

bool FamManager::IsFamItemPurchaseConditions() const {
    return PlayerInfo::Inst()->m_FamGrade <= FamGrade::MASTER && m_FamInfo.FamUID == PlayerInfo::Inst()->m_FamUID;
}

// ---- Loading

bool FamManager::m_isNowUpdating() const {
    return std::ranges::any_of(m_updates, &Reply::IsWaiting);
}

Reply FamManager::Updating(Reply reply) {
    // Answered replies are swept out only when a new one is added. Until then they may linger, but
    // m_isNowUpdating counts only those still waiting.
    std::erase_if(m_updates, std::not_fn(&Reply::IsWaiting));
    return m_updates.emplace_back(reply);
}

Reply FamManager::UpdatePlayerFam() {
    return Updating(m_Net->ReqUserFamInfo())
        .Otherwise(TextEnum::Fam_Error_UserInfoUpdate)
        .OnSuccess(this, &FamManager::TakeMembership);
}

// Whoever has been expelled keeps no stamps either.
void FamManager::TakeMembership() {
    if (!PlayerInfo::Inst()->m_IsFam) ClearAttendanceData();
    EventHub::ChangePlayerInfo();
    // Another standing brings other tabs and buttons.
    if (UIManager::Inst()->State() == MenuState::FAM) UpdateCurrentFam();
}

Reply FamManager::UpdatePlayerFam_Detail() {
    // Without a fam there is no name to ask for, so the caller gets an empty reply.
    if (!PlayerInfo::Inst()->m_IsFam) return {};
    return Updating(LoadFamMember(PlayerInfo::Inst()->m_FamName))
        .Otherwise(TextEnum::Fam_Error_UserInfoUpdate)
        .OnSuccess(this, [this] {
            // The master's UID in the loaded fam settles the grade, whatever grade was known
            // before.
            if (m_FamInfo.MasterUID == PlayerInfo::Inst()->m_UID) PlayerInfo::Inst()->SetFamGrade(FamGrade::MASTER);
        });
}

Reply FamManager::LoadFamMember(const std::string& famName) {
    // A retry still waiting belongs to the previous load. It is stopped and the count starts
    // again, so each newly requested fam has its full number of retries.
    m_retry.Stop();
    m_retries = 0;
    return m_Net->ReqFamInfo(famName);
}

Reply FamManager::ReadOwnFam(std::shared_ptr<FamInfo> fam) {
    return m_Net->ReqFamInfo(PlayerInfo::Inst()->m_FamName, std::move(fam));
}

// A fam that has only just been founded may come without its date.
void FamManager::CheckFoundingDay() {
    constexpr int MOST_RETRIES = 3;
    // An unreadable date is stored as MinValue too, so it also leads here. The limit keeps a fam
    // whose date stays missing from being fetched forever: after three retries it is left as it
    // is.
    if (m_FamInfo.OrganizationDay == DateTime::MinValue() && m_retries < MOST_RETRIES && !m_retry.IsRunning())
        m_retry = FetchAgainSoon();
}

Routine FamManager::FetchAgainSoon() {
    ++m_retries;
    co_await Seconds(1);
    // This asks m_Net directly, because LoadFamMember would stop the very routine that is running
    // and set the count back to 0, which would defeat the limit.
    m_Net->ReqFamInfo(m_FamInfo.FamName).OnSuccess(this, [] {
        if (Ref<Fam_UI> window = Fam_UI::Opened()) window->UpdateFamInfo();
    });
}

// ---- The window

void FamManager::OpenFamWindow(const std::string& famName) {
    OpenOwn(famName);
}

// Whatever else was opened meanwhile would lie below it.
Routine FamManager::OpenOwn(std::string famName) {
    // It lives as long as the routine, so touches stay blocked through every wait below and are
    // released on any way out.
    Busy busy = Busy::NoTouch();
    SlideWindow::AskFor(UITYPE::FAM_WINDOW);
    if (!co_await RefreshFamInventory()) co_return;
    // Otherwise the window would first stage the person from an earlier visit.
    CharInfo = nullptr;
    co_await LoadAndShow(famName, true);
}

void FamManager::OpenFamWindow(const std::string& famName, std::shared_ptr<CharacterInfomation> cinfo) {
    Visit(famName, std::move(cinfo));
}

Routine FamManager::Visit(std::string famName, std::shared_ptr<CharacterInfomation> cinfo) {
    Busy busy = Busy::NoTouch();
    SlideWindow::AskFor(UITYPE::FAM_WINDOW);
    if (IsOwnFamShown()) co_await RefreshFamInventory();
    CharInfo = cinfo;
    co_await LoadAndShow(famName, true);
}

Routine FamManager::UpdateCurrentFam() {
    return LoadAndShow(m_FamInfo.FamName, false);
}

// A window that the player has closed during a refresh stays closed. One whose fam was dissolved meanwhile closes.
Routine FamManager::LoadAndShow(std::string famName, bool opensWindow) {
    Outcome outcome = co_await LoadFamMember(famName);
    // Only a refusal that was actually answered counts as a dissolved fam. When no answer came,
    // the window stays open with what it has.
    if (outcome.IsAnswered() && !outcome && !opensWindow && UIManager::Inst()->State() == MenuState::FAM) {
        UIManager::Inst()->EndPage(MenuState::FAM);
        UIManager::Inst()->Popup_OK(TextEnum::FamEvent_Donation_NonexistentFam);
    }
    if (!outcome) co_return;
    // The event is fetched before the window is shown or refreshed, so that its page has data to
    // draw; if that fails, nothing is shown.
    if (IsOwnFamShown() && !co_await m_Net->SendEventInfo()) co_return;
    if (opensWindow || UIManager::Inst()->State() == MenuState::FAM) ShowFamUI();
}

static void OpenUnlessPlaying(Fam_UI& window) {
    // ShowFamUI has checked this already, but a game may have begun while the window was loading.
    SceneManager::IsIngame() ? SceneManager::Inst()->RemoveUI_AddScene(UITYPE::FAM_WINDOW) : window.Open();
}

void FamManager::ShowFamUI() {
    if (Ref<Fam_UI> window = Fam_UI::Opened())
        window->UpdateFamInfo();
    else if (!SceneManager::IsIngame())
        OpenWindow<Fam_UI>(*this,
                           {.type = UITYPE::FAM_WINDOW, .hold = Busy::SpinnerAndNoTouch, .then = OpenUnlessPlaying});
    // A board already held, or a period the loaded fam already reports, spares the request, so
    // refreshing the window doesn't send it each time.
    if (PlayerInfo::Inst()->m_IsFam && !m_FamInfo.m_isAttendance && !m_infoData) ReqAttendanceInfo(true);
}

void FamManager::Preview(uint32_t uid) {
    m_NetPreview->ReqInfomation(uid, [](std::shared_ptr<CharacterInfomation> card) { EventHub::CharPreview(card); });
}

// ---- The board

void FamManager::FirstReadBoard() {
    m_NetBoard->Read(m_FamInfo.FamUID);
}

void FamManager::ReadOldTalk() {
    // Reading goes on from the oldest message on show, so LastMessageUID has to be kept up to date
    // as older ones are added.
    m_NetBoard->Read(m_FamInfo.FamUID, LastMessageUID);
}

Reply FamManager::BoardWrite(const std::string& text) {
    return m_NetBoard->Wirte(text, m_FamInfo.FamUID);
}

Reply FamManager::BoardWrite_Notice(const std::string& text) {
    return m_NetBoard->Wirte(text, PlayerInfo::Inst()->m_FamUID);
}

Reply FamManager::BoardDelete(uint64_t messageUID) {
    return m_NetBoard->Delete(messageUID);
}
