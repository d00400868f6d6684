/*
 * Runs the window of spectators from opening to closing, and moves the player between playing and
 * watching. Open fills the list at once, while the camera, the first focus and the backdrop wait
 * for OnSlidIn. The list reports the selected spectator through SelectChar and RemoveChar, and
 * m_UserInfo keeps them for the tooltip and for later updates.
 */
#include "room/spectators/observer_ui.h"

#include "app/resources_file_define.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "lobby/avatar/character_window_ui_slide.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"
#include "play/row/mode_room.h"
#include "room/custom_function_rooms.h"
#include "room/menu/button_pictures.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/slots/slot_ui_side.h"
#include "room/spectators/observer_list.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "room/vip/waiting_room_observer_char.h"
#include "social/tooltip/user_tooltip_popup.h"

REFLECT(ObserverUI, SlideWindow, FIELDS(m_List, m_CharWin, m_NameTween, m_NameLabel, m_SubMenu, m_AlterButton),
        METHODS(OpenUserTooltip, AlterRoom))

void ObserverUI::OnCreate() {
    SlideWindow::OnCreate();
    m_SubMenu->SetActive(false);
    EventHub::OnUpdateObserver.Add(this, &ObserverUI::OnUpdateObserver);
}

void ObserverUI::OnDestroy() {
    SlideWindow::OnDestroy();
    // The backdrop has been taken out of its parent, so it wouldn't go along with the window.
    RemoveBackdrop();
}

// ---- Opening and closing

void ObserverUI::Open() {
    SlideWindow::Open();
    Raise(MenuBar_Waitingroom::IsUIHidden());
    // States go before spectators: a taken row sets itself to Male or Female, and a state set
    // afterwards would overwrite that.
    m_List->SetState(Waitingroom_State::Inst()->m_ListObserverState());
    FillList();
}

void ObserverUI::OnSlidIn() {
    m_CharWin->SetCam(true, false, false, true);
    m_List->Focus(0);
    m_SubMenu->SetActive(true);
    m_NameTween->ResetToBeginning();
    m_NameTween->PlayForward();
    // The backdrop comes 0.1 seconds after the name has moved in, at the earliest.
    m_coLoadstage = CoStageLoad(m_NameTween->Duration() + 0.1f);
}

void ObserverUI::Close() {
    if (!IsOpen()) return;
    Raise(false);
    SlideWindow::Close();
    // Stopped before the backdrop is removed below, or the routine could still go on to place it.
    m_coLoadstage.Stop();
    m_CharWin->SetCam(false, false, false, true);
    RemoveChar();
    RemoveBackdrop();
    m_CharWin->Remove(true);
    m_SubMenu->SetActive(false);
}

// Only the upper interface is drawn while the room's is hidden.
void ObserverUI::Raise(bool isRaised) {
    constexpr float ABOVE_UPPER_INTERFACE = 100;
    // The exchange stores the new value and leaves if nothing changes. Without that, a second
    // raise would read back the raised depth of 100 and keep it as the default.
    if (std::exchange(bHideMenuBar, isRaised) == isRaised) return;
    CustomFunction::MoveUpperUIRoot(Object(), isRaised);
    if (isRaised) fDefaultCharacterCameraDepth = m_CharWin->GetCameraDepth();
    m_CharWin->SetCameraDepth(isRaised ? ABOVE_UPPER_INTERFACE : fDefaultCharacterCameraDepth);
}

Routine ObserverUI::CoStageLoad(float delay) {
    // The time is fixed before loading, so loading counts towards the delay: with a delay of 0.5
    // seconds and 0.3 spent loading, 0.2 are left to wait.
    double due = Time::RealSinceStart() + delay;
    Ref<SceneObject> backdrop = co_await LoadScreen(UITYPE::M_OPSERVER_BG, ScreenLife::Lasting);
    if (!backdrop) co_return;
    backdrop->SetActive(false);
    co_await Until([due] { return Time::RealSinceStart() >= due; });
    // Tested again, as the backdrop may have been removed during the wait.
    if (!backdrop) co_return;
    backdrop->SetParent(nullptr);
    backdrop->SetLocalPlace(glm::vec3(0), FromEuler({0, 180, 0}), glm::vec3(1));
    m_CharWin->SetStage(*backdrop);
    backdrop->SetActive(true);
}

void ObserverUI::RemoveBackdrop() {
    Ref<UIManager> ui = UIManager::Inst();
    if (ui && ui->Loaded(UITYPE::M_OPSERVER_BG)) ui->Remove(UITYPE::M_OPSERVER_BG);
}

// ---- The spectators

void ObserverUI::OnUpdateObserver() {
    if (!IsOpen()) return;
    FillList();
    const auto& spectators = Waitingroom_State::Inst()->m_ObserverDic;
    // A selected spectator who has left is cleared first, so that the next line can select the one
    // who remains. While the window slides nothing is selected here, since OnSlidIn sets the focus
    // itself.
    if (m_UserInfo && !spectators.contains(m_UserInfo->m_UID)) RemoveChar();
    if (spectators.size() == 1 && !m_UserInfo && !IsSliding()) m_List->Focus(spectators.begin()->second->m_SlotNum);
}

void ObserverUI::FillList() {
    using Pictures = ResourcesFileDefine::Observer;
    Waitingroom_State& room = *Waitingroom_State::Inst();
    ObserverList::Spectators bySlot;
    // The room keeps its spectators by UID, the list wants them by slot. When two share a slot,
    // the first stays and the second is logged and not shown.
    for (const auto& [uid, spectator] : room.m_ObserverDic)
        if (!bySlot.emplace(spectator->m_SlotNum, spectator).second)
            Log::Error("Two spectators have the slot {}", spectator->m_SlotNum);
    m_List->SetInfo(std::move(bySlot));
    SetButtonPictures(*m_AlterButton, room.IsPlayerObserver() ? Pictures::JoingameButton : Pictures::ObserverButton);
}

// The spectator must not be null; for an empty slot the list calls RemoveChar instead.
void ObserverUI::SelectChar(User spectator) {
    m_UserInfo = std::move(spectator);
    m_NameLabel->SetText(m_UserInfo->NickName());
    m_CharWin->Rendering(m_UserInfo->m_FigureChar, PlayerInfo::Inst()->m_OnRarePlay);
}

void ObserverUI::RemoveChar() {
    m_UserInfo = nullptr;
    m_CharWin->Remove(false);
    m_NameLabel->SetText("");
}

void ObserverUI::OpenUserTooltip() {
    if (m_UserInfo) UserTooltipPopup::Open(m_UserInfo->NickName(), m_UserInfo->m_UID);
}

// ---- Changing sides

static bool IsTiedUp(const Waitingroom_State& room) {
    Ref<CharInfo> avatar = room.PlayerCharInfo();
    return (avatar && avatar->IsRareAni()) || PlayerInfo::Inst()->m_isDualRide() ||
           PlayerInfo::Inst()->m_isMultiRidePickUp();
}

// An empty result means that the change may go ahead. The order of the tests decides which message
// the player gets when several apply.
static std::optional<TextEnum> WhyNoPlaceIsFree(const Waitingroom_State& room) {
    if (!room.IsPlayerObserver())
        return room.Entryable_Observer() ? std::nullopt : std::optional(TextEnum::Popup_Error_ObserverToAlter01);
    if (CustomFunction::CheckFamMode(room.m_SelectMode()) && !PlayerInfo::Inst()->m_IsFam)
        return TextEnum::ModeError_NotFam;
    // The dictionary holds observers too, so those who play are counted apart.
    auto players = std::ranges::count_if(room.m_UserDic, [](const auto& user) { return !user.second->m_isObserver; });
    if (ModeRoom::Of(room.m_SelectMode()).hasNpcs && players >= SlotUI_Side::NPC_SLOTS)
        return TextEnum::NPCMODE_Observer_UserMax;
    return room.Entryable() ? std::nullopt : std::optional(TextEnum::Popup_Error_ObserverToAlter02);
}

void ObserverUI::AlterRoom() {
    Waitingroom_State& room = *Waitingroom_State::Inst();
    if (IsTiedUp(room)) return;
    // A reference, so that setting it below marks the change as under way and a second press ends
    // here.
    bool& isSwitching = WaitingRoom_ObserverChar::Inst()->m_isPlayerLoading;
    if (isSwitching) return;
    // Asked before the flag is set, so a refusal leaves the button usable.
    if (auto refusal = WhyNoPlaceIsFree(room)) return UIManager::Inst()->Popup_Message(*refusal);
    isSwitching = WaitingRoom_ObserverChar::IsVipRoom();  // until the seat is taken or left
    UserInfo_Room::Inst()->ChangeAlterRoom(room.IsPlayerObserver() ? ENTER_TYPE::PLAYER : ENTER_TYPE::OBSERVER);
}
