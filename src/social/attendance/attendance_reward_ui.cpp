/*
 * Runs the weekly attendance card: check-ins, late check-ins for a price, stamp trades and the tab
 * to the fam's view. The card starts transparent and asks for the week; SetInfo makes it visible
 * and, if today is still open, starts the check-in. SuccessAttendance then marks the day and
 * counts towards the full week. Requests share m_Net, which is given its values just before
 * OnEvent. The fam's view is loaded ahead and kept inactive until its tab is clicked.
 */
#include "social/attendance/attendance_reward_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "requests/net_component_attendance_reward.h"
#include "shop/prices/currency.h"
#include "social/attendance/attendance_fam_reward_ui.h"
#include "social/attendance/attendance_slot.h"
#include "social/fam/fam_manager.h"
#include "social/social_records.h"

REFLECT(AttendanceRewardUI, Component, FIELDS(m_DaySlot, m_Focus, m_AttendanceTab, m_Help, m_StampLabel),
        METHODS(OnClickTab, OnHelp, OffHelp, Close))

static constexpr int FULL_WEEK = 7;

static std::string AttendanceDayKey() {
    // The UID keeps players who share a device apart.
    return fmt::format("{}AttendanceDay", PlayerInfo::Inst()->m_UID);
}

bool AttendanceRewardUI::WasShownToday() {
    // The default of -1 stands for a card that was not shown yet.
    return Settings::GetInt(AttendanceDayKey(), -1) == TimeManager::GetDay();
}

void AttendanceRewardUI::RememberToday() {
    Settings::SetInt(AttendanceDayKey(), TimeManager::GetDay());
}

// ---- The window

void AttendanceRewardUI::OnCreate() {
    // Must exist before FetchWeek, which sends through it.
    m_Net = MakeRequest<NetComponent_AttendanceReward>();
    PrepareFamView();
    FetchWeek();
    EventHub::OnReconnect.Add(this, &AttendanceRewardUI::Close);
    EventHub::OnChangeStamp.Add(this, &AttendanceRewardUI::SetStamp);
    OffHelp();
}

void AttendanceRewardUI::OnStart() {
    // Table rows for which the card has no slot are skipped.
    for (const auto& [day, row] : BinaryDataReader::dicAttandanceList)
        if (size_t(day) < m_DaySlot.size()) Slot(day).SetInfo(*row);
    // Noted as soon as the card starts, whatever becomes of the check-in.
    RememberToday();
    SetStamp(PlayerInfo::Inst()->Stamp());
}

void AttendanceRewardUI::OnDestroy() {
    m_Net.reset();
    // The view that was loaded ahead goes too, even if it was never opened.
    if (Ref<SceneManager> scenes = SceneManager::Inst()) scenes->RemoveUI_AddScene(UITYPE::ATTENDANCE_FAM_REWARD);
}

void AttendanceRewardUI::Close() {
    UIManager::Inst()->Remove(UITYPE::ATTENDANCE_REWORD);
}

void AttendanceRewardUI::Send(int type, int day) {
    m_Net->SetType(type, day);
    m_Net->OnEvent();
}

// ---- The week

AttendanceSlot& AttendanceRewardUI::Slot(DayOfWeek day) const {
    // Slots lie in the order of DayOfWeek's values, and ALL has one of its own for the full week's
    // present.
    return *m_DaySlot.at(size_t(day));
}

// Nothing is seen without it, and a card that nobody sees could not be closed.
Routine AttendanceRewardUI::FetchWeek() {
    Ref<Panel> panel = Object().Get<Panel>();
    panel->SetAlpha(0);
    Send(NetComponent_AttendanceReward::Info, int(DayOfWeek::ALL));
    // The panel's alpha serves as the signal: SetInfo raises it to 1. The wait is one second
    // longer than the reply's limit, so the request can run out first; after that the unseen card
    // closes itself.
    if (!co_await Within(Reply::LIMIT + 1, [panel] { return panel->Alpha() > 0; })) Close();
}

void AttendanceRewardUI::SetInfo(const std::array<bool, 7>& days) {
    Object().Get<Panel>()->SetAlpha(1);
    for (size_t day = 0; day < days.size(); ++day) Slot(DayOfWeek(day)).SetAttendance(days[day]);
    // SuccessAttendance counts on from here: 5 days attended and 2 more make 7, which marks the
    // slot for the full week.
    m_AttendanceCount = int(std::ranges::count(days, true));
    Slot(DayOfWeek::ALL).SetAttendance(m_AttendanceCount == FULL_WEEK);

    int today = TimeManager::GetDayOfWeek();
    m_Focus->SetActive(!days[size_t(today)]);
    // A day already attended needs neither focus nor check-in, so reopening the card sends no
    // second one.
    if (days[size_t(today)]) return;
    m_Focus->SetPosition(Slot(DayOfWeek(today)).Object().Position());
    // Kept in a member so that ShowFamView can wait for it.
    m_checkIn = CheckInSoon();
}

Routine AttendanceRewardUI::CheckInSoon() {
    // Holds the check-in back until the scene has loaded, and half a second more.
    co_await Until([] { return !SceneManager::Inst()->Loading(); });
    co_await Seconds(0.5);
    Send(NetComponent_AttendanceReward::CheckIn, TimeManager::GetDayOfWeek());
}

void AttendanceRewardUI::SuccessAttendance(DayOfWeek day) {
    Slot(day).Attendance();
    // A late check-in is for another day and leaves today's focus alone.
    if (int(day) == TimeManager::GetDayOfWeek()) m_Focus->SetActive(false);
    // Counts before it compares, so it must be called once for each newly attended day.
    if (++m_AttendanceCount == FULL_WEEK) Slot(DayOfWeek::ALL).Attendance();
}

Routine AttendanceRewardUI::AdditionalAttendance(DayOfWeek day) {
    std::shared_ptr<AttendanceInfo> row = BinaryDataReader::dicAttandanceList.get(day);
    // Late check-in can be bought with game money or cash. A day without a row, or with another
    // kind of price, does nothing.
    if (!row || (row->PriceType != PRICE_TYPE::GAMEMONEY && row->PriceType != PRICE_TYPE::CASH)) co_return;
    // Whoever cannot pay gets the reason at once and is not asked.
    if (std::optional<TextEnum> refusal = Currency::Refusal(row->PriceType, row->Price))
        co_return UIManager::Inst()->Popup_Message(*refusal);
    TextEnum question = row->PriceType == PRICE_TYPE::CASH ? TextEnum::Attendance_Additional_Cash
                                                           : TextEnum::Attendance_Additional_Beat;
    if (co_await AskYesOrNo(TextManager::GetText(question, row->Price)))
        Send(NetComponent_AttendanceReward::LateCheckIn, int(day));
}

// ---- Stamps

void AttendanceRewardUI::SetStamp(uint32_t stampCount) {
    m_StampLabel->SetText(std::to_string(stampCount));
    // Each trade gets the whole balance, not a share of it.
    for (Ref<AttendanceSlot_Stamp> trade : Object().GetAllInChildren<AttendanceSlot_Stamp>(true))
        trade->ShowStamps(stampCount);
}

Routine AttendanceRewardUI::UseStamp(int count) {
    // With 8 stamps, a trade for 10 ends in this message before the question is put.
    if (PlayerInfo::Inst()->Stamp() < uint32_t(count))
        co_return UIManager::Inst()->Popup_Message(TextEnum::Attendance_Stamp02);
    if (!co_await AskYesOrNo(TextManager::GetText(TextEnum::Attendance_Stamp01, count))) co_return;
    // Nothing is deducted here; the label follows when OnChangeStamp reports the new balance.
    m_Net->SetStamp(count);
    m_Net->OnEvent();
}

// ---- The fam's tab

static bool HasFamAttendance() {
    return PlayerInfo::Inst()->m_IsFam && FamManager::Inst()->m_FamInfo.m_isAttendance;
}

Routine AttendanceRewardUI::PrepareFamView() {
    // A fam member whose fam shows no attendance yet may just lack the data, so it is requested or
    // awaited first.
    if (PlayerInfo::Inst()->m_IsFam && !HasFamAttendance()) {
        Ref<FamManager> fams = FamManager::Inst();
        if (!fams->m_infoData) fams->ReqAttendanceInfo(true);
        co_await Within(LONGEST_WAIT, [fams] { return !fams->m_isNowUpdating(); });
    }
    TabButtonSetting();
    // Asked again, as the update may have changed the answer.
    if (!HasFamAttendance()) co_return;
    // Loaded ahead, so that the tab switches at once.
    Ref<SceneObject> view = co_await LoadScreen(UITYPE::ATTENDANCE_FAM_REWARD);
    // If the player has clicked the tab meanwhile, ShowFamView is at work on this view, and
    // switching it off would undo that.
    if (view && !m_switch.IsRunning()) view->SetActive(false);
}

void AttendanceRewardUI::TabButtonSetting() {
    Ref<SceneObject> own = m_AttendanceTab->FindChild("Attendance"), fams = m_AttendanceTab->FindChild("AttendanceFam");
    // A card without both tabs is left as it is.
    if (!own || !fams) return;
    own->Get<Button>()->SetNormalSprite("atd_popup_btn_check_click");
    fams->Get<Button>()->SetNormalSprite("atd_popup_btn_fam");
    // The mark shows that a fam stamp is waiting to be seen.
    fams->FindChild("Notify")->SetActive(HasFamAttendance() && FamManager::Inst()->m_FamInfo.m_isStemp);
}

void AttendanceRewardUI::OnClickTab(Ref<SceneObject> tab) {
    if (tab->Name() != "AttendanceFam") return;
    if (!HasFamAttendance()) return UIManager::Inst()->Popup_Message(TextEnum::Attendance_Click_Fail);
    // Further clicks are ignored while a switch is under way.
    if (!m_switch.IsRunning()) m_switch = ShowFamView();
}

// A hidden card does nothing, so today's check-in goes first.
Routine AttendanceRewardUI::ShowFamView() {
    // The routine ends once the check-in is sent, so its reply may still be on the way.
    co_await Until([this] { return !m_checkIn.IsRunning(); });
    auto view = co_await LoadScreen<AttendanceFamRewardUI>(UITYPE::ATTENDANCE_FAM_REWARD);
    // If the view fails to load, the card stays as it is, since Show is what hides it.
    if (view) view->Show();
}
