/*
 * Runs the menu bar of a waiting room. OnStart fills it from the server and the room's state and
 * then subscribes to EventHub, whose events keep the lock, teams and spectators current. Buttons
 * ask the room's state first and answer with a message when a ready player, a spectator or a
 * punching event stands in the way. RemoveUI and RestoreUI both go through SetHidden, which keeps
 * the flag, the close button, the camera and the menu state in step. The back key's handlers for
 * the room are here too, since they act on this bar.
 */
#include "room/menu/menu_bar_waitingroom.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "play/row/mode_room.h"
#include "room/emotes/emotion_manager.h"
#include "room/menu/button_pictures.h"
#include "room/spectators/observer_ui.h"
#include "room/state/change_talk_room.h"
#include "room/state/waitingroom_state.h"
#include "room/sticks/ui_restore.h"
#include "room/users/user_info_room.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"
#include "social/pets/pet_system.h"

REFLECT(MenuBar_Waitingroom, MenuBar_Base,
        FIELDS(m_Close, m_TeamSelect, m_TeamC, m_ObserverDown, m_inviteButton, m_RoomNum, m_ObserverCount,
               m_CaptureObserverCount, m_RoomOption, m_TeamA, m_TeamB, m_ObserverButton, m_Restore),
        METHODS(OpenRoomOption, SelectTeamA, SelectTeamB, SelectTeamC, Observer, Intive, RemoveUI, RestoreUI))

static Waitingroom_State& Room() {
    return *Waitingroom_State::Inst();
}

static void Refuse(TextEnum why) {
    UIManager::Inst()->Popup_Message(why);
}

void MenuBar_Waitingroom::OnCreate() {
    MenuBar_Base::OnCreate();
    inst = this;
    m_ObserverDown->SetActive(false);
}

// Another finger may have hidden the interface after the scene was left.
void MenuBar_Waitingroom::OnDestroy() {
    // Calls ShowInterface and not RestoreUI, because only the camera's mask and the menu state
    // outlive the bar. Its own close button needs no change any more.
    if (m_isUI_Hide && UIManager::Inst()) ShowInterface(true);
}

void MenuBar_Waitingroom::OnStart() {
    MenuBar_Base::OnStart();
    m_Close->SetActive(false);
    m_RoomNum->SetText(std::to_string(Server::Inst()->m_RoomNum));
    // The present values are applied by hand, and the subscriptions below then bring the changes.
    // A room with a password counts as locked.
    SelectSecret(!Server::Inst()->m_RoomPassword.empty());
    ChangeGameMode(Room().m_SelectMode());
    EventHub::OnRoomSecret.Add(this, &MenuBar_Waitingroom::SelectSecret);
    EventHub::OnGameStart.Add(this, &MenuBar_Waitingroom::StartGame);
    EventHub::OnChangeGameMode.Add(this, &MenuBar_Waitingroom::ChangeGameMode);
    EventHub::OnObserver_Count.Add(this, &MenuBar_Waitingroom::SetObserverCount);
    EventHub::OnObserver_Down.Add(this, &MenuBar_Waitingroom::OnObserver_Down);
    EventHub::OnPlayerEnterType.Add(this, &MenuBar_Waitingroom::ShowEnterType);
    EventHub::OnFullSlideMenu.Add(this, &MenuBar_Waitingroom::LieOverPage);
}

// ---- What it shows

void MenuBar_Waitingroom::SelectSecret(bool isSecret) {
    SetButtonPictures(*m_RoomOption, isSecret ? "navi_wait_locked" : "navi_wait_change");
}

void MenuBar_Waitingroom::ChangeGameMode(GAMEMODE mode) {
    // Must be set before ShowTeamButtons, which reads it.
    m_currentMode = mode;
    bool hasClasses = ModeRoom::Of(mode).hasClasses;
    SetButtonPictures(*m_TeamA, hasClasses ? "navi_explorer_deal" : "navi_team_red");
    SetButtonPictures(*m_TeamB, hasClasses ? "navi_explorer_heal" : "navi_team_blue");
    m_inviteButton->SetActive(mode != GAMEMODE::ROOM_PUNCHING);
    ShowTeamButtons();
}

void MenuBar_Waitingroom::ShowTeamButtons() {
    using enum GAMEMODE_TEAM;
    GAMEMODE_TEAM kind = CustomFunction::GetModeTeam(m_currentMode);
    // In a TEAM mode with NPCs there is no side to choose, so the buttons stay away.
    bool hasTwoToChoose = kind == TEAM && !ModeRoom::Of(m_currentMode).hasNpcs;
    m_TeamSelect->SetActive(!m_isOverPage && (hasTwoToChoose || kind == TRIPLE || kind == FREE_TEAM));
    // FREE_TEAM offers the third team only from three users on: with 2 users it is off, with 3 it
    // comes on. TRIPLE has it regardless of the count.
    m_TeamC->SetActive(kind == TRIPLE || (kind == FREE_TEAM && Room().UserCount() > 2));
}

// A card or page takes the bar above itself, and the teams' buttons would lie on it. The spectators' leaves them room.
void MenuBar_Waitingroom::LieOverPage(bool isOpen) {
    // Kept as a field, so that a change of mode or of the number of users while a page is open
    // doesn't bring the buttons back over it.
    m_isOverPage = isOpen && UIManager::Inst()->State() != MenuState::OBSERVERUI;
    ShowTeamButtons();
}

void MenuBar_Waitingroom::ChangePersonCount() {
    // Of the kinds of team, only FREE_TEAM depends on the number of users.
    if (CustomFunction::GetModeTeam(m_currentMode) == GAMEMODE_TEAM::FREE_TEAM) ShowTeamButtons();
}

void MenuBar_Waitingroom::SetObserverCount(int count) {
    m_ObserverCount->SetText(std::to_string(count));
    m_CaptureObserverCount->SetText(std::to_string(count));
}

void MenuBar_Waitingroom::ObserverDown(bool isDownloading) {
    m_ObserverDown->SetActive(isDownloading);
}

void MenuBar_Waitingroom::ShowEnterType(ENTER_TYPE type) {
    // HIDE leaves the button's pictures as they are.
    if (type == ENTER_TYPE::HIDE) return;
    SetButtonPictures(*m_ObserverButton, type == ENTER_TYPE::OBSERVER ? "navi_wait_spectating" : "navi_wait_spectate");
}

// ---- The room's own buttons

bool MenuBar_Waitingroom::IsRefusedAtEvent() const {
    // A true result means that the message has already been shown, so the caller just stops.
    if (Room().m_SelectMode() != GAMEMODE::ROOM_PUNCHING) return false;
    Refuse(TextEnum::Error_CannotUseAtEvent);
    return true;
}

void MenuBar_Waitingroom::OpenRoomOption() {
    // The master is let through before the event is checked, so no message appears for them.
    // ExitButton turns this round: there it is the master whom an event holds back.
    if (Room().IsMaster() || !IsRefusedAtEvent()) UIManager::Inst()->PopupUI(UITYPE::POPUP_ROOMOPTION);
}

void MenuBar_Waitingroom::SelectTeamA() {
    SelectTeam(TEAM::TEAM_A);
}
void MenuBar_Waitingroom::SelectTeamB() {
    SelectTeam(TEAM::TEAM_B);
}
void MenuBar_Waitingroom::SelectTeamC() {
    SelectTeam(TEAM::TEAM_C);
}

void MenuBar_Waitingroom::SelectTeam(TEAM team) {
    // Only the first two teams can stand for classes, so a refusal for TEAM_C always speaks of
    // teams.
    bool isClass = team != TEAM::TEAM_C && ModeRoom::Of(m_currentMode).hasClasses;
    if (Room().IsPlayerReady())
        return Refuse(isClass ? TextEnum::Popup_Error_ReadyToClassSelect : TextEnum::Popup_Error_ReadyToTeamSelect);
    // While m_isNetgo is set the touch is dropped without a message.
    if (!Room().m_isNetgo) Room().ChangeTeam(team);
}

void MenuBar_Waitingroom::Observer() {
    // Read before CloseSlideMenu, which may change the state. A second touch thus only closes the
    // spectators' window, while a first one closes whatever slide menu is open and then opens it.
    bool isOpen = UIManager::Inst()->State() == MenuState::OBSERVERUI;
    UIManager::Inst()->CloseSlideMenu();
    if (isOpen) return;
    OpenWindow<ObserverUI>(*this, {.type = UITYPE::OBSERVERUI, .then = [](ObserverUI& window) { window.Open(); }});
}

void MenuBar_Waitingroom::Intive() {
    MailManager::Inst()->MailPopupScript->Invite("");
}

void MenuBar_Waitingroom::OpenPetTag(uint32_t userUID, uint32_t ownerUID, uint64_t petUID, int accID, int plug) {
    // While a window is still opening or already loaded, further touches are dropped, so quick
    // taps don't open a second one.
    if (!IsActive() || m_openingPet.IsRunning() || UIManager::Inst()->Loaded(UITYPE::PetInfo)) return;
    // Captures by value, because it runs after this call has returned and its parameters are gone.
    auto select = [=](PetSystem& window) {
        window.SelectTag(userUID, ownerUID, petUID, accID, ePET_ALRAM_STATE(plug));
    };
    // The isReady test holds SelectTag back until the window reports m_IsStart.
    m_openingPet = OpenWindow<PetSystem>(*this, {.type = UITYPE::PetInfo,
                                                 .life = ScreenLife::PopupOfScene,
                                                 .hold = nullptr,
                                                 .isReady = [](PetSystem& window) { return window.m_IsStart; },
                                                 .then = {this, select}});
}

// ---- The common buttons, as far as a room has its say

void MenuBar_Waitingroom::CoordiButton() {
    if (Room().IsPlayerReady()) return Refuse(TextEnum::Coordination_Error05);
    if (Room().IsPlayerObserver()) return Refuse(TextEnum::Coordination_Error06);
    MenuBar_Base::CoordiButton();
}

void MenuBar_Waitingroom::BlueprintButton() {
    // Unlike CoordiButton, this doesn't refuse spectators.
    if (Room().IsPlayerReady()) return Refuse(TextEnum::Popup_Error_ReadyToBlueprint);
    MenuBar_Base::BlueprintButton();
}

void MenuBar_Waitingroom::ShopButton() {
    GoToShop(false);
}

void MenuBar_Waitingroom::InvenButton() {
    GoToShop(true);
}

void MenuBar_Waitingroom::GoToShop(bool isInventory) {
    if (IsRefusedAtEvent()) return;
    EmotionManager::Inst()->SendDualRide_Unload(0);
    isInventory ? MenuBar_Base::InvenButton() : MenuBar_Base::ShopButton();
    if (!Room().CheckEnableShop()) return;
    // Stores 1 for the inventory and 0 for the shop, before LoadScene, so that the value is in
    // place when the shop's scene starts.
    Settings::SetInt("ShopState", isInventory);
    if (isInventory) Settings::SetInt("IsInven", 1);
    SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
}

// An event goes on without a guest, but not without its host, whose prize is at stake.
void MenuBar_Waitingroom::ExitButton() {
    // With a full-size menu open, this button only closes that menu. Leaving takes another touch.
    if (UIManager::Inst()->FullSizeMenu()) return UIManager::Inst()->CloseSlideMenu();
    if (!Room().IsMaster() || !IsRefusedAtEvent()) AskToLeave();
}

// The bar is hidden in rooms that start by themselves, and a hidden object runs no routines.
void MenuBar_Waitingroom::AskToLeave() {
    UIManager::Inst()->Popup_YesOrNo(TextEnum::Scene_GotoLobby, {this, &MenuBar_Waitingroom::Leave});
}

void MenuBar_Waitingroom::Leave(bool isYes) {
    if (!isYes) return;
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    // In these rooms being ready isn't the player's own choice, so it must not keep them from
    // leaving. Elsewhere a player who wants to play has to take that back first.
    bool isReadyByItself = player->IsAnonymousMode() || player->InRankingMatchRoom;
    if (Room().WantsToPlay() && !isReadyByItself) return Refuse(TextEnum::Popup_Error_ReadyToExit);
    UserInfo_Room::Inst()->Exit();
    player->LeaveWaitingRoom();
    Change_TalkRoom::CloseIfAny();
}

// ---- Without the interface, for a picture

void MenuBar_Waitingroom::RemoveUI() {
    // Refuses when the screen is higher than wide. The message says that this can't be used in
    // portrait.
    if (ScreenSize().x < ScreenSize().y) return UIManager::Inst()->Popup_Message("세로화면에서는 사용할 수 없습니다.");
    UIManager::Inst()->CloseSlideMenu();
    SetHidden(true);
}

void MenuBar_Waitingroom::RestoreUI() {
    SetHidden(false);
}

void MenuBar_Waitingroom::StartGame() {
    // The check matters: RestoreUI sets the menu state to NONE even if nothing was hidden, which
    // would lose the state of an open menu.
    if (m_isUI_Hide) RestoreUI();
}

void MenuBar_Waitingroom::SetHidden(bool isHidden) {
    m_isUI_Hide = isHidden;
    m_Close->SetActive(isHidden);
    ShowInterface(!isHidden);
    m_Restore->RestoreUI(!isHidden);
}

void MenuBar_Waitingroom::ShowInterface(bool isShown) {
    Ref<Camera> camera = UIManager::Inst()->UIRoot().FindChild("UICamera")->Get<Camera>();
    // With a mask of 0 the camera draws no layer, while the interface's objects stay active and
    // keep their state.
    camera->SetLayerMask(isShown ? Layers::Mask({"LowerUI"}) : 0);  // the upper interface has a camera of its own
    UIManager::Inst()->SetState(isShown ? MenuState::NONE : MenuState::SCREENSHOT_UI);
}

void MenuBar_Waitingroom::SetJoystickParent(Ref<SceneObject> parent) {
    m_Close->SetActive(true);
    m_Restore->SetJoystickParent(parent);
}

bool BackKey::RestoreRoomInterface() {
    // Taken before RestoreUI clears the flag. The result tells whether the back key has been used
    // up here.
    bool isHidden = MenuBar_Waitingroom::IsUIHidden();
    if (isHidden) MenuBar_Waitingroom::Inst()->RestoreUI();
    return isHidden;
}

// In the waiting room this returns true even when nothing happens, so the key is used up in
// anonymous and ranking rooms, where it must not lead out.
bool BackKey::LeaveRoom() {
    if (SceneManager::NowScene() != SCENE::WAITINGROOM) return false;
    Ref<MenuBar_Waitingroom> bar = MenuBar_Waitingroom::Inst();
    if (bar && !PlayerInfo::Inst()->IsAnonymousMode() && !PlayerInfo::Inst()->InRankingMatchRoom) bar->ExitButton();
    return true;
}
