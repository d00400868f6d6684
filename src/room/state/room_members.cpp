/*
 * Answers questions about the people in the room and applies the changes announced for them.
 * Players are kept in m_UserDic, observers in m_ObserverDic and avatars in m_UserObj, each found
 * by uid. An unknown uid or a missing avatar yields null, zero or an empty text, so callers must
 * expect these. A team change runs in two steps: ChangeTeam notes the wish in m_askedTeam and
 * sends it, and NotifyChangeTeam applies the answer and clears the wish.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "net/request/reply.h"
#include "requests/rooms/net_component_change_team.h"
#include "room/slots/slot_ui_side.h"
#include "room/start/start_button_ui.h"
#include "room/state/waitingroom_state.h"

using RoomUsers = Waitingroom_State::Users;

template <class Test>
static int CountUsers(const RoomUsers& users, Test test) {
    return int(std::ranges::count_if(users, [&](const auto& entry) { return test(*entry.second); }));
}

// The pointer belongs to the map's entry, so use it at once and don't keep it: the user may leave
// the room.
template <class Test>
static const UserInfo* FindUser(const RoomUsers& users, Test test) {
    for (const auto& [uid, user] : users)
        if (test(*user)) return user.get();
    return nullptr;
}

// ---- One user

Waitingroom_State::User Waitingroom_State::GetMemberInfo(uint32_t uid) const {
    User player = GetUserInfo(uid);
    return player ? player : GetObserverInfo(uid);
}

Waitingroom_State::User Waitingroom_State::GetPlayerInfo() const {
    return GetMemberInfo(PlayerInfo::Inst()->m_UID);
}

// Looks among the observers too, as a master may be watching.
bool Waitingroom_State::CheckMaster(uint32_t uid) const {
    User user = GetMemberInfo(uid);
    return user && user->m_isMaster;
}

bool Waitingroom_State::IsMaster() const {
    return CheckMaster(PlayerInfo::Inst()->m_UID);
}

bool Waitingroom_State::IsPlayerReady() const {
    User self = GetUserInfo(PlayerInfo::Inst()->m_UID);
    // A master's ready flag doesn't count as being ready, and an observer isn't found in m_UserDic
    // at all.
    return self && self->m_isReady && !self->m_isMaster;
}

// Unlike IsPlayerReady, this turns true as soon as the player has asked, before the server
// confirms it.
bool Waitingroom_State::WantsToPlay() const {
    User self = GetUserInfo(PlayerInfo::Inst()->m_UID);
    return self && !self->m_isMaster && StartButtonUI::Inst() && StartButtonUI::Inst()->WantsToPlay();
}

bool Waitingroom_State::IsPlayerObserver() const {
    return IsObserverPlayer(PlayerInfo::Inst()->m_UID);
}

uint32_t Waitingroom_State::GetUID(const std::string& nickName) const {
    // Compares what NickName() returns, whereas the two lookups below compare the m_nickName
    // field. Observers aren't searched, and 0 means that nobody fits.
    const UserInfo* user = FindUser(m_UserDic, [&](const UserInfo& user) { return user.NickName() == nickName; });
    return user ? user->m_UID : 0;
}

std::string Waitingroom_State::GetAnonymousNickName(const std::string& nickName) const {
    const UserInfo* user = FindUser(m_UserDic, [&](const UserInfo& user) { return user.m_nickName == nickName; });
    return user && PlayerInfo::Inst()->IsAnonymousMode() ? user->NickName() : "";
}

int Waitingroom_State::GetMeetingGender(const std::string& nickName) const {
    const UserInfo* user = FindUser(m_UserDic, [&](const UserInfo& user) { return user.m_nickName == nickName; });
    return user ? user->MeetingGender : 0;
}

// This is more than a question: a refusal also pops up its reason. A request to get ready that is
// still under way already closes the shop.
bool Waitingroom_State::CheckEnableShop() const {
    bool isReady = IsPlayerReady() || WantsToPlay();
    if (SceneManager::NowScene() != SCENE::WAITINGROOM || (!isReady && !IsPlayerObserver())) return true;
    UIManager::Inst()->Popup_Message(isReady ? TextEnum::Popup_Error_ReadyToShop
                                             : TextEnum::Popup_Error_ObserverToShop);
    return false;
}

// ---- All of them

int Waitingroom_State::CountTeam(TEAM team) const {
    return CountUsers(m_UserDic, [team](const UserInfo& user) { return user.m_Team == team; });
}

int Waitingroom_State::ReadyCount() const {
    // The master counts as ready: a master and three others, two of them ready, make 3.
    return CountUsers(m_UserDic, [](const UserInfo& user) { return user.m_isReady || user.m_isMaster; });
}

static bool LacksSong(const UserInfo& user) {
    return !user.m_isDownComplete;
}
bool Waitingroom_State::AllDown_Player() const {
    return !FindUser(m_UserDic, LacksSong);
}
bool Waitingroom_State::AllDown_Observer() const {
    return !FindUser(m_ObserverDic, LacksSong);
}

std::string Waitingroom_State::GetFamName(TEAM team) const {
    const UserInfo* user = FindUser(m_UserDic, [team](const UserInfo& user) { return user.m_Team == team; });
    return user ? user->FamName : "";
}

// Holds when all of team A share one fam and all of team B share another. A, A, B with fams 7, 7,
// 9 passes; with 7, 7, 7 the third user meets the other team's fam and fails. Anyone outside the
// two teams fails it as well.
bool Waitingroom_State::CheckFamMatching() const {
    uint32_t famOfA = 0, famOfB = 0;
    for (const auto& [uid, user] : m_UserDic) {
        bool isInA = user->m_Team == TEAM::TEAM_A;
        if (!isInA && user->m_Team != TEAM::TEAM_B) return false;
        // A reference, so that the assignment at the end of the loop body records the fam for the
        // team; 0 means that none has been seen yet.
        uint32_t& own = isInA ? famOfA : famOfB;
        uint32_t other = isInA ? famOfB : famOfA;
        if (own ? user->FamUID != own : user->FamUID == other) return false;
        own = user->FamUID;
    }
    return true;
}

float Waitingroom_State::FigureKidRatio() const {
    constexpr FIGURE KIDS[] = {FIGURE::M3, FIGURE::F3, FIGURE::M3T, FIGURE::F3T};
    int kids = CountUsers(m_UserDic, [&](UserInfo& user) { return std::ranges::count(KIDS, user.Figure()) > 0; });
    // There is nothing between 0 and 1: three kids among four players give 0. The first test keeps
    // an empty room at 0.
    return kids > 0 && kids == UserCount() ? 1 : 0;
}

int Waitingroom_State::GetAverageLevel() {
    int sum = 0;
    // The count is a second result, kept in a member: OnRefreshFuntion_UserNotify compares it with
    // the earlier one to see whether players came or went.
    m_userCount = 0;
    for (const auto& [uid, user] : m_UserDic) {
        if (user->m_isObserver) continue;
        sum += user->Level;
        ++m_userCount;
    }
    // Whole numbers only: levels 10, 11 and 11 give 32 / 3 = 10. With nobody to count the result
    // is 0.
    return m_userCount ? sum / m_userCount : 0;
}

bool Waitingroom_State::IsThereUseableSlot() const {
    return SlotUI_Side::Inst() && SlotUI_Side::Inst()->IsThereUseableSlot();
}

// ---- Their avatars

template <class T>
static Ref<T> OfAvatar(Ref<SceneObject> avatar) {
    return avatar ? avatar->Get<T>() : nullptr;
}

Ref<CharInfo> Waitingroom_State::GetCharInfo(uint32_t uid) const {
    // Observers are left out even if they have an avatar; GetNotObserverInfo relies on this.
    return IsObserverPlayer(uid) ? nullptr : OfAvatar<CharInfo>(m_UserObj.get(uid));
}

Ref<CharCtrl> Waitingroom_State::GetUserCtrl(uint32_t uid) const {
    return OfAvatar<CharCtrl>(m_UserObj.get(uid));
}

glm::vec3 Waitingroom_State::GetCharPos(uint32_t uid) const {
    Ref<SceneObject> avatar = m_UserObj.get(uid);
    // A missing avatar can't be told from one that stands at the origin.
    return avatar ? avatar->Position() : glm::vec3(0);
}

Ref<CharInfo> Waitingroom_State::PlayerCharInfo() const {
    // Goes around GetCharInfo, so it finds the player's avatar while they observe, too.
    return OfAvatar<CharInfo>(m_UserObj.get(PlayerInfo::Inst()->m_UID));
}

Ref<CharCtrl> Waitingroom_State::PlayerCtrl() const {
    return GetUserCtrl(PlayerInfo::Inst()->m_UID);
}

std::vector<Ref<CharInfo>> Waitingroom_State::GetNotObserverInfo() const {
    std::vector<Ref<CharInfo>> avatars;
    for (const auto& [uid, object] : m_UserObj)
        if (Ref<CharInfo> avatar = GetCharInfo(uid)) avatars.push_back(avatar);
    return avatars;
}

// ---- Changes

void Waitingroom_State::KickUser(uint32_t uid) {
    User user = GetUserInfo(uid);
    if (user && user->MeetingGender == 0 && SlotUI_Side::Inst()) SlotUI_Side::Inst()->KickUser(user->m_SlotNum);
}

void Waitingroom_State::ChangeTeam(TEAM team) {
    User self = GetUserInfo(PlayerInfo::Inst()->m_UID);
    bool isOnTheWay = m_askedTeam != TEAM::NONE;
    // Someone in team A who asks for B and then for A again is still in A on record. The second
    // request has to go out all the same, or the first would move them to B.
    if (!self || (self->m_Team == team && !isOnTheWay)) return;
    m_askedTeam = team;
    m_NetChangeTeam->ChangeTeam(team);
}

void Waitingroom_State::NotifyChangeTeam(TEAM team, uint32_t uid) {
    if (uid == PlayerInfo::Inst()->m_UID) {
        PlayerInfo::Inst()->NowTeam = team;
        // Only the answer to the latest wish ends it. In the case above the notice for B leaves
        // the wish for A standing, and the notice for A clears it.
        if (team == m_askedTeam) m_askedTeam = TEAM::NONE;
    }
    if (User user = GetUserInfo(uid)) {
        user->m_Team = team;
        EventHub::ChangeTeam(team, user->m_SlotNum);
    }
    RefreshIfMaster();
}

void Waitingroom_State::ChangeTitle(uint32_t uid, int title1, int title2, int title3) {
    User user = GetUserInfo(uid);
    if (!user) return;
    user->TitleID1 = title1;
    user->TitleID2 = title2;
    user->TitleID3 = title3;
}

void Waitingroom_State::RefreshIfMaster() const {
    if (IsMaster()) EventHub::RefreshMaster();
}
