/*
 * Keeps the users of a game and their avatars, both found by slot. SetInfo fills the user list,
 * MakeAvatar creates and registers a dressed avatar, and Leavers calls RemoveUser when somebody
 * goes. A leaver's avatar and its entries disappear, while the user stays in m_User, so who is
 * still playing is told by m_CharDic. The virtual methods let a game add its own steps in between.
 */
#include "play/cast/game_cast.h"

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "play/cast/leavers.h"

REFLECT(GameCast, Component)

bool IsOwnSlot(int slot) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    return player && !player->IsObserver() && player->SlotNumber == slot;
}

bool IsOwnUid(uint32_t uid) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    return player && !player->IsObserver() && player->m_UID == uid;
}

GameCast::GameCast() = default;
GameCast::~GameCast() = default;

Ref<GameCast> GameCast::Find() {
    return Scene::FindFirst<GameCast>();
}

void GameCast::OnCreate() {
    m_Mode = GAMEMODE(SceneManager::GameMode());
    // Leavers keeps a reference to m_User, so the list is refilled in place and must outlive it.
    m_leavers = std::make_unique<Leavers>(m_User, Callback<void(uint32_t)>{this, &GameCast::RemoveUser});
    if (AlwaysHasMaster()) m_leavers->AlwaysNameMaster();
    PlayerInfo::Inst()->IsDied = false;
}

void GameCast::OnDestroy() {
    // First of all, so that no leaver is reported while the avatars are being destroyed.
    m_leavers.reset();
    for (const auto& [slot, avatar] : m_CharDic) Scene::Destroy(avatar);
}

void GameCast::SetInfo(const OrderedMap<uint32_t, User>& userDic) {
    m_User.clear();
    for (const auto& [uid, user] : userDic) m_User.push_back(user);
}

CharInfo& GameCast::MakeAvatar(const UserInfo& user) {
    SceneObject& avatar = Scene::Create(user.NickName());
    CharInfo& looks = Dress(avatar, user, user.m_SlotNum);
    // Being in this list also means that OnDestroy takes the avatar away.
    m_CharDic[user.m_SlotNum] = avatar;
    m_CharInfo[user.m_SlotNum] = looks;
    return looks;
}

CharInfo& GameCast::Dress(SceneObject& avatar, const UserInfo& user, int slot) {
    CharInfo& looks = avatar.Add<CharInfo>();
    looks.GetCharRnd()->SetSlotNumber(slot);
    looks.m_SlotNum = slot;
    // The slot is already set here, and the look comes after, so an override can prepare what the
    // look needs.
    BeforeDressing(looks);
    CustomFunction::InputCharInfo(looks, user, ShowsNames(), false);
    return looks;
}

// ---- Leaving

void GameCast::ImplementRemoveUser() {
    m_leavers->Open();
}

void GameCast::RemoveUser(uint32_t uid) {
    bool isKnown = false;
    // GetUserInfo gives a copy, so an override that changes m_User doesn't disturb the loop.
    for (const User& user : GetUserInfo()) {
        if (user->m_UID != uid) continue;
        isKnown = true;
        int slot = user->m_SlotNum;
        m_DisconnetUser.push_back(slot);
        // Slots without an avatar are recorded and announced too; only the steps below need one.
        EventHub::DisconnectUser(slot);
        if (!GetAvatar(slot)) continue;
        // The hook runs while the avatar and its entries still exist. Forget comes last, because
        // the slot is needed to look the avatar up.
        OnUserLeaves(*user);
        Scene::Destroy(GetAvatar(slot));
        Forget(slot);
    }
    if (!isKnown) return;  // a spectator
    OnCastChanged();
    // Counted after Forget: when one of two players leaves, the count is 1 here and not 2.
    if (PlayersLeft() == 1) OnOneLeft();
}

void GameCast::Forget(int slot) {
    m_CharDic.erase(slot);
    m_CharInfo.erase(slot);
}

// ---- Look-ups

OrderedMap<int, GameCast::User> GameCast::GetUserInfoList() const {
    OrderedMap<int, User> bySlot;
    // If two users had the same slot, the later one in the list would remain.
    for (const User& user : m_User) bySlot[user->m_SlotNum] = user;
    return bySlot;
}

GameCast::User GameCast::UserOf(uint32_t uid) const {
    auto found = std::ranges::find(m_User, uid, &UserInfo::m_UID);
    return found == m_User.end() ? nullptr : *found;
}

Ref<SceneObject> GameCast::GetAvatar(int slot) const {
    return m_CharDic.get(slot);
}

int GameCast::PlayersLeft() const {
    // Those who left are still in m_User but have no avatar, so they aren't counted.
    return int(std::ranges::count_if(
        m_User, [this](const User& user) { return !user->m_isNPC && m_CharDic.contains(user->m_SlotNum); }));
}

Ref<CharInfo> GameCast::PlayersInfo() const {
    for (const auto& [slot, looks] : m_CharInfo)
        if (looks->m_UID() == PlayerInfo::Inst()->m_UID) return looks;
    return nullptr;
}

int GameCast::PlayerSlotNum() const {
    Ref<CharInfo> own = PlayersInfo();
    // The fallback looks just like a real slot 1, so the result doesn't prove that the local
    // player has an avatar.
    return own ? own->m_SlotNum : 1;
}

int GameCast::PlayerPosIndex() const {
    Ref<CharInfo> own = PlayersInfo();
    return own ? own->PosIndex : 1;
}

FIGURE GameCast::GetFigure(int slot) const {
    Ref<CharInfo> looks = m_CharInfo.get(slot);
    // An empty slot counts as M1, and so IsKidFigure is false for it.
    return looks ? looks->Figure() : FIGURE::M1;
}

bool GameCast::IsKidFigure(int slot) const {
    return GetFigure(slot) == FIGURE::M3 || GetFigure(slot) == FIGURE::F3;
}

// Where names are hidden, some only know the one that is shown.
GameCast::User GameCast::FindUser(const std::string& nickName) const {
    // The whole list is searched for m_nickName before NickName is tried, so a match on the first
    // wins even if another user shows the same name.
    auto found = std::ranges::find(m_User, nickName, &UserInfo::m_nickName);
    if (found == m_User.end()) found = std::ranges::find(m_User, nickName, &UserInfo::NickName);
    return found == m_User.end() ? nullptr : *found;
}

std::string GameCast::GetAnonymousNickName(const std::string& name) const {
    User user = FindUser(name);
    // The meeting room goes first if both flags are set.
    if (user && PlayerInfo::Inst()->InMeetingRoom) return user->MeetingNickName;
    if (user && PlayerInfo::Inst()->InRotationRoom) return user->RotationRoomNickName;
    return "";
}

int GameCast::GetMeetingGender(const std::string& name) const {
    User user = FindUser(name);
    return user ? user->MeetingGender : 0;
}

TEAM GameCast::GetTeamByNickName(const std::string& name) const {
    User user = FindUser(name);
    // An unknown name gets TEAM_A, which can't be told from a real member of that team.
    return user ? user->m_Team : TEAM::TEAM_A;
}
