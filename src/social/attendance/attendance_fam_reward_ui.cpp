/*
 * Runs the fam's attendance window in two ways: Show opens the player's own board, requesting it
 * if need be, and Init shows what a shop item would bring. Both fill the day board, load the
 * banner panel and then bring up the avatar. The panel calls back into ChangeEquipItem at each
 * turn. m_inLoadComplete tells that board and banners are filled: until then the body cannot be
 * changed, and afterwards Show skips the loading.
 */
#include "social/attendance/attendance_fam_reward_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "social/attendance/attendance_fam_day_controller.h"
#include "social/attendance/attendance_fam_drag_panel.h"
#include "social/attendance/attendance_reward_ui.h"
#include "social/fam/fam_manager.h"
#include "social/social_records.h"

REFLECT(AttendanceFamRewardUI, Component,
        FIELDS(m_dayController, m_dragPanel, m_characterwindowsUI_slide, m_objTab, m_objHelp, m_labelFamName,
               m_lableLookName),
        METHODS(OnClickChangeBody, OnClickTab, ClickHelp, Close))

// Unseen until it is shown: it is loaded ahead.
void AttendanceFamRewardUI::OnCreate() {
    Object().Get<Panel>()->SetAlpha(0);
    m_objHelp->SetActive(false);
    // The body button changes this copy, and PlayerInfo keeps the player's own body.
    m_figure = PlayerInfo::Inst()->m_Figure;
}

void AttendanceFamRewardUI::OnDestroy() {
    // Closing either window takes the other along, as each removes its partner when destroyed. The
    // manager may be gone by then, hence the check.
    if (Ref<UIManager> ui = UIManager::Inst()) ui->Remove(UITYPE::ATTENDANCE_REWORD);
}

void AttendanceFamRewardUI::Close() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::ATTENDANCE_FAM_REWARD);
}

// ---- Opening

void AttendanceFamRewardUI::Show() {
    // The card switches this view off after loading it ahead, and OnCreate made it transparent, so
    // both are undone here.
    Object().SetActive(true);
    Object().Get<Panel>()->SetAlpha(1);
    if (Ref<SceneObject> card = UIManager::Inst()->UIObj(UITYPE::ATTENDANCE_REWORD)) card->SetActive(false);
    m_labelFamName->SetText(PlayerInfo::Inst()->m_FamName);
    if (m_inLoadComplete)
        ShowAvatar();
    else
        m_opening = OpenOwnBoard();
}

static bool IsOver(const AttendanceFamInfo& board) {
    // A board whose end is this very moment still counts as running.
    return TimeManager::ConvertDateTime(board.endDay) < TimeManager::GetDateTime();
}

Routine AttendanceFamRewardUI::OpenOwnBoard() {
    Ref<FamManager> fams = FamManager::Inst();
    // A board that is present and still running is used without a request.
    if (!fams->m_infoData || IsOver(*fams->m_infoData)) co_await fams->ReqAttendanceInfo(false);
    // Read again after the wait, since the request may have brought another board.
    std::shared_ptr<AttendanceFamInfo> board = fams->m_infoData;
    if (!board) {
        UIManager::Inst()->Popup_Message(TextEnum::Attendance_Click_Fail);
        co_return Close();
    }
    m_dayController->ShowBoard(*board, fams->m_FamInfo.m_isStemp);
    fams->SaveAttendanceDay(board->nowDay);
    EventHub::RefreshNew();
    // A begun day counts as a whole one: 2 days and 5 hours left give "D-3", and the last hours
    // give "D-1".
    m_dragPanel->Load(*this, TimeManager::LeftTime(TimeManager::ConvertDateTime(board->endDay)).Days() + 1);
    m_inLoadComplete = true;
    ShowAvatar();
}

// Needs no board from the server. The tabs are hidden, as there is no card to go back to, and a
// player without a fam sees their own nickname.
void AttendanceFamRewardUI::Init(int famItem) {
    constexpr int DAYS_OF_A_NEW_PERIOD = 30;
    const PlayerInfo& player = *PlayerInfo::Inst();
    Object().Get<Panel>()->SetAlpha(1);
    m_objTab->SetActive(false);
    m_labelFamName->SetText(player.m_IsFam ? player.m_FamName : player.m_Nickname);
    m_dayController->ShowSample(famItem);
    m_dragPanel->Load(*this, DAYS_OF_A_NEW_PERIOD);
    m_inLoadComplete = true;
    ShowAvatar();
}

void AttendanceFamRewardUI::OnClickTab(Ref<SceneObject> tab) {
    Ref<SceneObject> card = UIManager::Inst()->UIObj(UITYPE::ATTENDANCE_REWORD);
    if (tab->Name() != "Attendance" || !card) return;
    card->SetActive(true);
    // The card's tab sprites and its notice mark are set anew, as they may be out of date by now.
    card->GetInChildren<AttendanceRewardUI>()->TabButtonSetting();
    Object().SetActive(false);
}

void AttendanceFamRewardUI::ClickHelp() {
    m_objHelp->SetActive(!m_objHelp->IsSelfActive());
}

// ---- The avatar

bool AttendanceFamRewardUI::CharLoading() const {
    return m_characterwindowsUI_slide->isLoading();
}

// While the card is shown its stage is gone, and dressing stands still.
void AttendanceFamRewardUI::ShowAvatar() {
    m_characterwindowsUI_slide->SetCam(true, false, false, true);
    // A stage that still stands is kept when the window is shown again.
    if (!m_characterwindowsUI_slide->Stage) m_characterwindowsUI_slide->RankStage();
    if (CharLoading()) Dress();
}

void AttendanceFamRewardUI::Dress() {
    auto notice = m_dragPanel->GetTableData(m_figure);
    // Without a banner for this body a default notice stands in, so ChangeEquipItem has something
    // to read.
    ChangeEquipItem(notice ? *notice : Notice_Attendance());
}

// TableType decides the cast, so it must name the item's real class. Other types are passed over.
static void PutOn(Outfit outfit, EquipInfo& item) {
    if (item.TableType == TABLE_TYPE::PARTS) outfit.PutOn(static_cast<PartsInfo&>(item), -1);
    if (item.TableType == TABLE_TYPE::ACCESSORY) outfit.PutOn(static_cast<AccessoryInfo&>(item), -1);
    if (item.TableType == TABLE_TYPE::SET) outfit.PutOn(static_cast<SetInfo&>(item), -1);
}

// What the catalogue lacks is left out.
void AttendanceFamRewardUI::ChangeEquipItem(const Notice_Attendance& notice) {
    // Each look starts from the usual one, so items of the banner before do not pile up. item_type
    // and item_sn run in parallel: entry i of both makes one item.
    FigureChar look = Outfit::UsualLook(m_figure);
    for (size_t i = 0; i < notice.item_type.size(); ++i)
        if (EquipInfo* item = ItemManager::Item()->GetEquipInfo(TABLE_TYPE(notice.item_type[i]), notice.item_sn[i]))
            PutOn(Outfit(look), *item);
    m_lableLookName->SetText(notice.Title);
    m_characterwindowsUI_slide->SetLoadingPoint(CharacterWindowUI_Slide::ShowPoint::FamPreview);
    m_characterwindowsUI_slide->Rendering(look, false);
}

static FIGURE NextBody(FIGURE figure) {
    static const std::map<FIGURE, FIGURE> NEXT = {{FIGURE::M1, FIGURE::M3}, {FIGURE::M3, FIGURE::M4},
                                                  {FIGURE::M4, FIGURE::M1}, {FIGURE::F2, FIGURE::F3},
                                                  {FIGURE::F3, FIGURE::F4}, {FIGURE::F4, FIGURE::F2}};
    // Three bodies of each gender follow one another in a ring, M4 leading back to M1 and F4 to
    // F2. A body outside the rings stays as it is.
    auto next = NEXT.find(figure);
    return next == NEXT.end() ? figure : next->second;
}

void AttendanceFamRewardUI::OnClickChangeBody() {
    if (!m_inLoadComplete || CharLoading()) return;
    m_figure = NextBody(m_figure);
    // Dress has the panel load the new body's table before the look is put on.
    Dress();
    // Gives the player the full 30 seconds with the new body before the banner moves on.
    m_dragPanel->ResetTime();
}
