/*
 * Keeps the room's lists of players and observers in step with the server's notices, and has
 * slots, avatars and buttons follow. AddUser takes each announced record, clears away what
 * contradicts it and stores it as a player or an observer; RemoveUser and AlterRoom undo that.
 * Notices may come out of order, so early ready marks wait in m_ReadyDic and those who left are
 * remembered in m_departed. When the local player is announced, their role is shown and, where
 * due, the first room options are sent.
 */
#include "room/users/user_info_room.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "play/row/mode_room.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_char_move.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_waiting_room_slot.h"
#include "room/camera/taget_camera.h"
#include "room/slots/slot_ui_side.h"
#include "room/start/start_button_ui.h"
#include "room/state/change_talk_room.h"
#include "room/state/remembered_room.h"
#include "room/state/waitingroom_state.h"
#include "room/users/char_waiting_room.h"
#include "room/users/ride_seats.h"
#include "room/vip/waiting_room_observer_char.h"
#include "social/ranking/ranking_manager.h"

REFLECT(UserInfo_Room, Component)

void UserInfo_Room::OnCreate() {
    m_Inst = this;
    m_state = Waitingroom_State::Inst();
    m_NetInfo = MakeRequest<NetComponent_NotifyUserList>();
    m_NetInfo->OnAddUser.Add(this, &UserInfo_Room::AddUser);
    m_NetInfo->OnAlterRoom.Add(this, &UserInfo_Room::AlterRoom);
    m_NetMove = MakeRequest<NetComponent_CharMove>();
    m_NetMove->OnCharMove.Add(this, &UserInfo_Room::CharMove);
    EventHub::OnRemoveUser.Add(this, &UserInfo_Room::RemoveUser);
    EventHub::OnReady.Add(this, &UserInfo_Room::OnReady);
    EventHub::OnRecvWaitingRoomMessage.Add(this, &UserInfo_Room::WaitingRoomMessage);
    EventHub::OnDualRide.Add(this, &UserInfo_Room::DualRide);
    EventHub::OnNotifyPolymorph.Add(this, &UserInfo_Room::PolymorphPlayer);
    EventHub::OnRefreshRoomData.Add(this, &UserInfo_Room::RefreshPolymorph);
    // Comes last, because the holders are given m_NetMove when they are placed.
    StartRnd();
}

void UserInfo_Room::OnStart() {
    // The first list is asked for only here, when OnCreate has connected the handlers that receive
    // it.
    CharInfoRefresh();
    EventHub::OnUserInfoReflash.Add(this, &UserInfo_Room::CharInfoRefresh);
    EventHub::OnChangePlayerInfo.Add(this, &UserInfo_Room::CharInfoRefresh);  // a match of fams asks for the members'
}

void UserInfo_Room::OnDestroy() {
    m_NetInfo.reset();
    m_NetMove.reset();
    Scene::Destroy(m_ObserverTaget);
}

void UserInfo_Room::CharInfoRefresh() {
    // After Exit the request is gone, and later refresh events pass without effect.
    if (m_NetInfo) m_NetInfo->Reload();
}

Routine UserInfo_Room::ChangeAlterRoom(ENTER_TYPE type) {
    if (!m_NetInfo) co_return;
    // Only a failed change is handled here; a successful one is followed by notices of its own.
    if (!co_await m_NetInfo->AlterRoom(type)) WaitingRoom_ObserverChar::Inst()->m_isPlayerLoading = false;
}

void UserInfo_Room::Exit() {
    m_NetInfo.reset();
}

Ref<NetComponent_NotifyUserList> UserInfo_Room::NetInfo() const {
    return m_NetInfo.get();
}

UserInfo_Room::User UserInfo_Room::GetUserInfo(uint32_t uid) const {
    return m_state->GetUserInfo(uid);
}

UserInfo_Room::User UserInfo_Room::GetObserverUserInfo(uint32_t uid) const {
    return m_state->GetObserverInfo(uid);
}

void UserInfo_Room::PetLevelUpdate(uint32_t uid, int level, const std::string& name) {
    User user = GetUserInfo(uid);
    if (!user) return;
    // Level 0 and an empty name mean no news, so either can be updated without the other.
    if (level != 0) user->m_petLevel = level;
    if (!name.empty()) user->m_petName = name;
}

void UserInfo_Room::Petflash(uint32_t uid) {
    if (GetUserInfo(uid)) CharInfoRefresh();
}

void UserInfo_Room::WaitingRoomMessage(const std::string& text) {
    EventHub::SystemMessage(text);
}

// ---- Somebody is announced: a newcomer, or anybody again

void UserInfo_Room::AddUser(const User& info) {
    if (!m_state->m_pRoomOption) return m_state->LoadRoomOption();  // the build-up asks for the users again
    // Everything below uses the slot number as an index, so a record with a bad one is dropped
    // whole.
    if (!HasSlot(*info)) return;
    bool isSelf = info->IsPlayer();
    if (isSelf) LeavePremiumRoomAsMaster(*info);
    if (info->m_EnterType == ENTER_TYPE::OBSERVER) AddUser_Observer(info);
    if (info->m_EnterType == ENTER_TYPE::PLAYER) AddUser_Player(info);
    // When the start button is missing, the own slot isn't marked below either.
    if (isSelf && !ShowOwnRole(*info)) return;

    if (info->Gender == GENDER::MALE) m_state->ChangeUserInfo(SlotState::Male, info->m_SlotNum, info->m_EnterType);
    if (info->Gender == GENDER::FEMALE) m_state->ChangeUserInfo(SlotState::Female, info->m_SlotNum, info->m_EnterType);
    if (isSelf && info->m_isMaster && ModeRoom::Of(m_state->m_SelectMode()).hasNpcs) m_SlotSide->PlayUpdateAddSlot();
}

bool UserInfo_Room::HasSlot(const UserInfo& info) const {
    // A negative slot number becomes huge in the cast and fails as well.
    if (info.m_EnterType == ENTER_TYPE::PLAYER) return size_t(info.m_SlotNum) < SLOTS;
    if (info.m_EnterType == ENTER_TYPE::OBSERVER) return size_t(info.m_SlotNum) < m_state->m_ListObserverState().size();
    return info.m_EnterType == ENTER_TYPE::HIDE;
}

// Nobody is in two places, and no two are in one. A record that says so has overtaken the notice of the change.
void UserInfo_Room::DropOutdated(const UserInfo& info) {
    std::vector<uint32_t> outdated;
    for (const auto* users : {&m_state->m_UserDic, &m_state->m_ObserverDic})
        for (const auto& [uid, user] : *users) {
            bool isSamePlace = user->m_EnterType == info.m_EnterType && user->m_SlotNum == info.m_SlotNum;
            // A record is outdated when just one of the two holds. If user 5 is announced in slot
            // 3, their old entry in slot 2 goes, and so does user 8 in slot 3. User 5 in slot 3
            // and user 9 in slot 1 stay.
            if (isSamePlace != (uid == info.m_UID)) outdated.push_back(uid);
        }
    // Removed only after the search, since RemoveUser erases from the very lists that were being
    // walked.
    for (uint32_t uid : outdated) EventHub::RemoveUser(uid);
    // Has to follow the removals, which may just have entered this user among the departed.
    m_departed.erase(info.m_UID);
}

void UserInfo_Room::LeavePremiumRoomAsMaster(const UserInfo& self) {
    // A reference, so the assignments below change the shared flag. It lets the options change
    // once per time as master: losing the role resets it, and in ROOM_PUNCHING it isn't touched.
    bool& hasLeft = WaitingRoomState::Inst()->bMasterWaitingRoomSetting;
    if (!self.m_isMaster)
        hasLeft = false;
    else if (m_state->m_SelectMode() != GAMEMODE::ROOM_PUNCHING && !std::exchange(hasLeft, true))
        m_state->ChangeRoomOption_DefaultWaitingRoom();
}

// False while the room has no start button yet.
bool UserInfo_Room::ShowOwnRole(const UserInfo& self) {
    EventHub::RefreshMaster();
    EventHub::PlayerEnterType(self.m_EnterType);
    if (self.m_EnterType == ENTER_TYPE::OBSERVER) {
        // The own record comes again with every list, and the camera target must not be made
        // twice.
        if (m_ObserverTaget) return true;
        m_ObserverTaget = Scene::Create("ObserverTaget");
        m_ObserverTaget->Add<ObserverTaget>();
        m_ObserverTaget->Add<TagetCamera>();
        return true;
    }
    // The member is emptied first, so that a later turn as observer creates a new target.
    Scene::Destroy(std::exchange(m_ObserverTaget, nullptr));
    if (!StartButtonUI::Inst()) return false;
    StartButtonUI::Inst()->OnReadyOn(self.m_isReady);
    return true;
}

void UserInfo_Room::AddUser_Player(const User& info) {
    // If the user has changed slots, this removes the old entry, and the user is then added as new
    // below instead of being replaced.
    DropOutdated(*info);
    // The event look must be on the record before it is stored and handed to the avatar's holder.
    KeepTransformation(*info);
    if (GetUserInfo(info->m_UID))
        ReplacePlayer(info);
    else
        AddNewPlayer(info);
    if (m_state->IsTeamMode()) EventHub::ChangeTeam(info->m_Team, info->m_SlotNum);
    if (info->IsPlayer() && ModeRoom::Of(m_state->m_SelectMode()).hasNpcs) JoinTeamAgainstNpcs(*info);
}

static bool NeedsSong(const GameRoomOption& option) {
    if (Waitingroom_State::PlaysJukeBox(option.m_Mode)) return false;
    // A song is missing when none is set or when the set one isn't in the list for this mode.
    return option.m_MusicID() == 0 ||
           !SoundManager::MusicInfoTable()->CheckMusicList(option.m_MusicID(), option.m_Mode);
}

void UserInfo_Room::ReplacePlayer(const User& info) {
    User& known = m_state->m_UserDic.at(info->m_UID);
    // The download state is carried over from the old record, and must be read before the next
    // line replaces that. `known` refers to the entry in the list itself.
    info->m_isDownComplete = known->m_isDownComplete;
    known = info;
    GetWaitingRoom(info->m_UID)->Change(info);
    if (!info->IsPlayer() || !info->m_isMaster) return;
    Change_TalkRoom::StartIfDue();
    if (!NeedsSong(*m_state->m_pRoomOption)) return;
    m_state->m_isInitMusicChange = true;
    m_state->SendRoomInfo();
}

void UserInfo_Room::AddNewPlayer(const User& info) {
    uint32_t uid = info->m_UID;
    // Comes first, because GetWaitingRoom finds the slot through this entry.
    m_state->m_UserDic.emplace(uid, info);
    GetWaitingRoom(uid)->Add(info);
    if (info->IsPlayer()) SendFirstOption(*info);
    // A ready notice that overtook the record is played back now that the user can be found, and
    // taken out so that it counts once.
    if (auto early = m_ReadyDic.extract(uid)) OnReady(uid, early.mapped());
    EventHub::AddRotationRoomUser(info->MeetingGender, uid);
    // The greeting depends on AddExplorerRanker, so it is called last, when the user is known to
    // be a ranker.
    if (RankingManager::Inst() && RankingManager::Inst()->IsExplorerRanker(uid) &&
        PlayerInfo::Inst()->AddExplorerRanker(uid))
        EventHub::SystemMessage(TextManager::GetText(TextEnum::GreatExplorer_Waitingroom, info->NickName()));
    WaitingRoom_ObserverChar::Inst()->PlayerCame(uid);
}

void UserInfo_Room::SendFirstOption(const UserInfo& self) {
    if (Settings::Has("RankingChallenge") && m_state->RankingChallenge()) return;
    // The value 1 marks a room just created. It is set back to 0 below, so the options go out this
    // way once.
    if (Settings::GetInt("CreateRoom") != 1) return SendFirstSong(self);
    m_state->m_isInitMusicChange = true;
    m_state->SendRoomInfo();
    Settings::SetInt("CreateRoom", 0);
}

// After a game a random song is drawn anew; after a visit to the shop it stays.
void UserInfo_Room::SendFirstSong(const UserInfo& self) {
    // The flag is set before sending, so later announcements of the master don't draw another
    // song.
    if (!self.m_isMaster || m_state->m_isInitMusicChange || SceneManager::PreScene() == SCENE::SHOP) return;
    Change_TalkRoom::StartIfDue();
    m_state->m_isInitMusicChange = true;
    m_state->SendRandomInfo();
}

void UserInfo_Room::JoinTeamAgainstNpcs(const UserInfo& self) {
    // Too many players for the slots left beside the NPCs: this one asks to become an observer.
    if (m_state->UserCount() > SlotUI_Side::NPC_SLOTS) ChangeAlterRoom(ENTER_TYPE::OBSERVER);
    if (self.m_Team != TEAM::TEAM_A && !m_state->m_isNetgo) m_state->ChangeTeam(TEAM::TEAM_A);
}

void UserInfo_Room::AddUser_Observer(const User& info) {
    DropOutdated(*info);
    DropTransformation(info->m_UID);
    // Asked before the record is stored, after which everybody would seem known.
    bool isNew = !GetObserverUserInfo(info->m_UID);
    if (isNew) WaitingRoom_ObserverChar::Inst()->SpectatorCame(info->m_UID);
    m_state->m_ObserverDic[info->m_UID] = info;
    if (isNew && info->IsPlayer()) SendFirstSong(*info);
    EventHub::DownloadMusic_Ani(info->m_UID, !info->m_isDownComplete);
    ShowObservers();
}

void UserInfo_Room::ShowObservers() const {
    EventHub::Observer_Count(m_state->ObserverCount());
    EventHub::Observer_Down(m_state->AllDown_Observer());
    EventHub::UpdateObserver();
}

// ---- Somebody leaves, or changes sides

void UserInfo_Room::RemoveUser(uint32_t uid) {
    DropTransformation(uid);
    // The local pointer keeps the record alive while the helpers erase its entry and go on reading
    // it. Players are looked up before observers.
    if (User player = GetUserInfo(uid))
        RemovePlayer(player);
    else if (User observer = GetObserverUserInfo(uid))
        RemoveObserver(observer);
    m_ReadyDic.erase(uid);
    // A ready notice that arrives late for this user will be ignored instead of kept for a
    // newcomer.
    m_departed.insert(uid);
    // The owner's seat is left out here. The temporary list behind the view lives until the end of
    // this statement, which is long enough.
    FreeSeatsOf(uid, FromSeat(SeatsOf(*PlayerInfo::Inst()), Char_WaitingRoom::FIRST_PASSENGER_SEAT));
}

void UserInfo_Room::FreeSlot(const UserInfo& user) {
    // The master of such a room takes its options along, so they are loaded again.
    if (user.m_isMaster && m_state->m_SelectMode() == GAMEMODE::ROOM_PUNCHING) m_state->LoadRoomOption();
    EventHub::ChangeSlot(NetComponent_WaitingRoomSlot::OPEN, user.m_SlotNum,
                         user.m_EnterType);  // the state hears it too
}

// The avatar's holder hears the same notice.
void UserInfo_Room::RemovePlayer(User user) {
    FreeSlot(*user);
    EventHub::EmotionWaitingRemoveUser(user->m_UID);
    EventHub::RemoveRotationRoomUser(user->MeetingGender);
    m_state->m_UserDic.erase(user->m_UID);
    PlayerInfo::Inst()->RemoveExplorerRanker(user->m_UID);
}

void UserInfo_Room::RemoveObserver(User user) {
    FreeSlot(*user);
    WaitingRoom_ObserverChar::Inst()->SpectatorLeft(user->m_UID);
    m_state->m_ObserverDic.erase(user->m_UID);
    // Comes after the erase, so that the counts no longer include the one who left.
    ShowObservers();
    // Perhaps everybody has been waiting for this one's download.
    if (!user->m_isDownComplete && m_state->IsMaster()) EventHub::RefreshMaster();
}

// The user's new record follows with the whole list.
void UserInfo_Room::AlterRoom(uint32_t uid, ENTER_TYPE enterType) {
    // Towards player, only the observer's place is cleared; towards observer, the whole removal
    // runs, and the avatar goes with it.
    if (User observer = GetObserverUserInfo(uid); observer && enterType == ENTER_TYPE::PLAYER) {
        m_state->ChangeUserInfo(SlotState::Open, observer->m_SlotNum, ENTER_TYPE::OBSERVER);
        m_state->m_ObserverDic.erase(uid);
    }
    if (enterType == ENTER_TYPE::OBSERVER && GetUserInfo(uid)) EventHub::RemoveUser(uid);
    ShowObservers();
}

void UserInfo_Room::OnReady(uint32_t uid, bool isReady) {
    if (User user = GetUserInfo(uid)) {
        user->m_isReady = isReady;
        m_SlotSide->SetReady(user->m_SlotNum, isReady);
    } else if (!m_departed.contains(uid)) {
        // Kept for AddNewPlayer, which asks for it when the record arrives.
        m_ReadyDic[uid] = isReady;
    }
    Ref<StartButtonUI> button = StartButtonUI::Inst();
    if (!button) return;
    // The master's button depends on everybody, so it is refreshed whoever the notice is about.
    // For others only their own notice counts.
    if (m_state->IsMaster()) return button->RefreshStartButton();
    if (uid != PlayerInfo::Inst()->m_UID) return;
    button->OnReadyOn(isReady);
    Settings::SetInt("ShadowPlayer", 0);
    Settings::SetInt("SingleGame", 0);
}
