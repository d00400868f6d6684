/*
 * Shows what the player can do with another player, or with himself, after a name was touched.
 * Open creates the window and Init gives it the name; without a UID, FindUID first asks the server
 * for it. SetButtons then decides on each action from the friend list and the room, and only then
 * makes the panel visible. The button handlers work with the stored name and UID, and close the
 * tooltip once their action is under way.
 */
#include "social/tooltip/user_tooltip_popup.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "core/widgets/custom_button_single.h"
#include "lobby/menu/menu_bar_base.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/touch_box.h"
#include "requests/feedback.h"
#include "requests/net_component_player_lookup.h"
#include "requests/rooms/net_scenario_together.h"
#include "room/slots/player_slot_side.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/waiting_room_observer_char.h"
#include "shop/trading/trade_sell_window.h"
#include "social/chat/full_chat_window.h"
#include "social/friends/msn_manager.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"
#include "social/pets/pet_data.h"
#include "social/profile/character_info_ui.h"

REFLECT(UserTooltipPopup, Popup_Base, FIELDS(m_UserInfoLabel, m_CustomButtons),
        METHODS(Close, OpenCharacterInfo, PlayTogether, AddFriend, OpenSendMailPopup, OnEmotion, TradeWith, BlockUser,
                Whisper, Pet))
REFLECT(UserTooltipOpenButton, Component, METHODS(OnClick))
REFLECT(UserTooltipOpenButton_Slot, Component, METHODS(OnClick))

void UserTooltipPopup::Close() {
    CloseAs(UITYPE::POPUP_USERTOOLTIP);
}

// ---- Opening

void UserTooltipPopup::Open(const std::string& userName, uint32_t uid) {
    UIManager& host = *UIManager::Inst();  // what the name stood on may be gone before the tooltip comes
    // Both values are copied into the callback, because it runs when the window is ready and the
    // caller's string may be gone by then.
    auto show = [userName, uid](UserTooltipPopup& tooltip) {
        // A UID of 0 stands for unknown and leads to the Init that searches.
        uid ? tooltip.Init(userName, uid) : tooltip.Init(userName);
    };
    OpenWindow<UserTooltipPopup>(
        host, {.type = UITYPE::POPUP_USERTOOLTIP, .life = ScreenLife::LastingPopup, .then = {&host, show}});
}

bool UserTooltipPopup::OpenFromRoom(const std::string& shownName) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    bool isReal = !player.IsAnonymousMode() && !player.InRankingMatchRoom;
    isReal ? Open(shownName) : UIManager::Inst()->Popup_Message(TextEnum::Error_CannotUseThisGameMode);
    return isReal;
}

void UserTooltipOpenButton::OnClick() {
    // The label's text is taken as the name, so it must hold the bare name without any decoration.
    UserTooltipPopup::Open(Object().Get<Label>()->Text());
}

void UserTooltipOpenButton_Slot::OnClick() {
    Ref<PlayerSlot_Side> slot = Object().GetInParents<PlayerSlot_Side>(true);
    // A slot that nobody occupies does nothing.
    if (slot && slot->User()) UserTooltipPopup::OpenFromRoom(slot->User()->NickName());
}

// ---- Whom it is about

void UserTooltipPopup::OnCreate() {
    // Invisible until SetButtons has set up the buttons, so the player doesn't see them in an
    // unfinished state.
    Object().Get<Panel>()->SetAlpha(0);
    ListenToClosing();
}

void UserTooltipPopup::OnDestroy() {
    m_NetComponentReqUID.reset();
}

void UserTooltipPopup::ShowName(const std::string& userName) {
    // A search for an earlier name must end here, or its late answer would put another player's
    // UID beside the new name.
    m_search.Stop();
    m_UserName = userName;
    m_UserInfoLabel->SetText(userName);
}

void UserTooltipPopup::Init(const std::string& userName) {
    ShowName(userName);
    m_search = FindUID();
}

void UserTooltipPopup::Init(const std::string& userName, uint32_t uid) {
    ShowName(userName);
    // Must be set before SetButtons, which asks the room about this UID.
    m_UID = uid;
    SetButtons();
}

// Until it shows, a touch would reach what lies below it, and the tooltip would come up over another window.
Routine UserTooltipPopup::FindUID() {
    Busy busy = Busy::SpinnerAndNoTouch();
    m_NetComponentReqUID = MakeRequest<NetComponent_ReqUID>();
    m_NetComponentReqUID->ReqUID(m_UserName);
    co_await m_NetComponentReqUID->WaitComplete();
    m_UID = m_NetComponentReqUID->UID;
    // A UID of 0 means that no player was found, and the tooltip closes without having been seen.
    if (m_UID != 0) co_return SetButtons();
    // The message is only for a server that answered without finding the name. If no answer came,
    // this routine adds no message of its own.
    if (m_NetComponentReqUID->IsAnswered) Feedback::Message(TextEnum::Popup_ReqUID_Error);
    Close();
}

// ---- What is possible

void UserTooltipPopup::Allow(Action action, bool isOn) {
    using Pictures = ResourcesFileDefine::Tooltip;
    // The list in the scene must follow the order of Action, as the enumerator is the index.
    CustomButtonSingle& button = *m_CustomButtons[action];
    std::string picture = isOn ? Pictures::OnSprite(action) : Pictures::OffSprite(action);
    // An action without a picture for its state vanishes altogether. One that has an off picture
    // stays visible, but its touch box is disabled below.
    button.Object().SetActive(!picture.empty());
    button.SetSprite(picture, Pictures::PressSprite(action), "");
    button.Object().Get<TouchBox>()->SetEnabled(isOn);
}

void UserTooltipPopup::SetButtons() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    const MSNManager& messenger = *MSNManager::Inst();
    const bool isSelf = player.m_Nickname == m_UserName, isFriend = messenger.CheckIsFriend(m_UserName);
    Allow(PROFILE, true);
    // Following needs a target whom the messenger knows to be logged in.
    Allow(TOGETHER, !isSelf && messenger.CheckIsLogin(m_UserName));
    Allow(FRIEND, !isSelf && !isFriend);
    Allow(LETTER, !isSelf);
    Allow(BLOCK, !isSelf && !messenger.CheckListBlock(m_UserName));
    Allow(WHISPER, !isSelf);

    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // This also covers that the room exists, so the conditions below may use it once isHere is
    // true.
    const bool isHere = SceneManager::NowScene() == SCENE::WAITINGROOM && room && room->InWaitingRoom(m_UID);
    // The target must be there as a player and not merely be in the room, and an observer can't
    // use emotions. Unlike the other actions on a target, this one is allowed on oneself.
    Allow(EMOTION, isHere && room->InWaitingRoom_Player(m_UID) && !player.IsObserver());
    Allow(TRADE, isHere && !isSelf);
    Allow(PET, isHere && isSelf && !EquipPet().empty());
    Object().Get<Panel>()->SetAlpha(1);
}

std::string UserTooltipPopup::EquipPet() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // The pet's name is read from the room's entry for the player himself, not for the tooltip's
    // target. Without a room or an entry it is empty, which turns the pet button off.
    auto own = room ? room->GetUserInfo(PlayerInfo::Inst()->m_UID) : nullptr;
    return own ? own->m_petName : "";
}

// ---- What its buttons do

void UserTooltipPopup::OpenCharacterInfo() {
    MailManager::Inst()->MailPopupScript->Close();
    CharacterInfo_UI::Inst()->Open(m_UID);
    Close();
}

void UserTooltipPopup::PlayTogether() {
    // When leaving isn't possible now, the tooltip stays open.
    if (!NetScenario_Together::MayLeaveToFollow()) return;
    UIManager::Inst()->CloseSlideMenu();
    Scene::Create("Together").Add<NetScenario_Together>().FindUser(m_UserName);
    Close();
}

// The messenger tells what has become of these.
void UserTooltipPopup::AddFriend() {
    // Closes only when the messenger answers, and does so whether the answer is good or bad.
    MSNManager::Inst()->AddFriend(m_UserName, {this, [this](bool) { Close(); }});
}

void UserTooltipPopup::BlockUser() {
    MSNManager::Inst()->AddBlock(m_UserName, {this, [this](bool) { Close(); }});
}

void UserTooltipPopup::OpenSendMailPopup() {
    Close();
    MailManager::Inst()->MailPopupScript->SendMail(m_UserName);
}

void UserTooltipPopup::OnEmotion() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Asked again although SetButtons did so, since the player's role may have changed while the
    // tooltip was open.
    if (player.IsObserver()) return;
    if (WaitingRoom_ObserverChar::IsOpenCheck(player.m_UID))
        return Feedback::Message(TextEnum::VipRoomSlot_Emotion_Desc);
    UIManager::Inst()->CloseSlideMenu();
    Close();
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // The target may have left the room or given up the place since the buttons were set. Without
    // an avatar there is no figure to open the emotion window with, so a message comes instead.
    Ref<CharInfo> avatar = room && room->InWaitingRoom_Player(m_UID) ? room->GetCharInfo(m_UID) : nullptr;
    if (!avatar) return Feedback::Message(TextEnum::User_NotFind_WaitingRoom);
    UIManager::Inst()->OpenEmotionWindow(m_UserName, m_UID, avatar->Figure());
}

void UserTooltipPopup::TradeWith() {
    constexpr int LOWEST_TRADER = 5;
    // Level 4 is refused and level 5 may trade. The button itself doesn't depend on the level, so
    // the reason is told here, and the tooltip stays open.
    if (PlayerInfo::Inst()->m_Level < LOWEST_TRADER) return Feedback::Message(TextEnum::Trade_Msg_SellLevelLimit);
    UIManager::Inst()->CloseSlideMenu();
    TradeSellWindow::OpenFor(m_UserName, m_UID);
    Close();
}

void UserTooltipPopup::Whisper() {
    // Without a chat window the tooltip just closes.
    if (Ref<FullChatWindow> chat = FullChatWindow::Inst()) chat->OpenFullChatWindow(m_UserName);
    Close();
}

void UserTooltipPopup::Pet() {
    Ref<MenuBar_Base> bar = Scene::FindFirst<MenuBar_Base>();
    auto pet = PlayerInfo::Inst()->GetPetData(EquipPet());
    // If the pet window is already showing, or there is no menu bar or no data for the pet,
    // nothing happens and the tooltip stays.
    if (UIManager::Inst()->IsShowing(UITYPE::PetInfo) || !bar || !pet) return;
    // The player's own UID is right here, because the button is on only when the tooltip is about
    // himself.
    bar->OpenPet(PlayerInfo::Inst()->m_UID, pet->UID);
    Close();
}
