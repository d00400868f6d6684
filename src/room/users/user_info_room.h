#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"
#include "room/room_types.h"

class Char_WaitingRoom;
class CharAni;
class CharCtrl;
class NetComponent_CharMove;
class NetComponent_NotifyUserList;
class SlotUI_Side;
class Waitingroom_State;
struct PolymorphData;
struct UserInfo;

// Turns what the server says of a room's users into the lists of Waitingroom_State and into avatars, and tells the
// server how the local player moves. It owns the six holders.
class UserInfo_Room : public Component {
    COMPONENT(UserInfo_Room)
public:
    using User = std::shared_ptr<UserInfo>;
    static constexpr int SLOTS = 6;

    static Ref<UserInfo_Room> Inst() { return m_Inst; }  // none outside the room
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    // ---- The list
    void AddUser(const User& info);
    void CharInfoRefresh();  // asks for all of it again
    Routine ChangeAlterRoom(ENTER_TYPE type);
    void Exit();  // hears of no more users
    Ref<NetComponent_NotifyUserList> NetInfo() const;
    User GetUserInfo(uint32_t uid) const;
    User GetObserverUserInfo(uint32_t uid) const;
    void PetLevelUpdate(uint32_t uid, int level, const std::string& name);
    void Petflash(uint32_t uid);

    // ---- The avatars (room_holders.cpp); none for whoever has none
    Ref<Char_WaitingRoom> GetWaitingRoom(uint32_t uid) const;  // the holder of a player's slot
    Ref<SceneObject> GetObject(uint32_t uid) const;
    Ref<CharAni> GetCharAni(int slot) const;
    Ref<CharCtrl> GetPlayerCtrl() const;
    bool IsCharacterLoaded(uint32_t uid) const;
    bool IsLoadingComplete() const;
    bool OwnLoadingComplete() const;
    bool CheckAniChange(uint32_t uid) const;
    bool CheckAniChange(const std::vector<uint32_t>& uids) const;  // any of them
    void ResetWalkingZone();                                       // for another stage
    void ResetPosition();
    void ShowVvipEffect();
    void SetVIP();
    void ClearVIPSlot(uint32_t uid, int seat);

    // The local player walks; a spectator's camera does.
    void PlayerInfoMove(glm::vec3 position, glm::vec3 direction);
    void PlayerStop();

    // ---- Rides (room_rides.cpp)
    void DualRide(uint32_t masterUID, uint32_t slaveUID, bool isRide, uint32_t seat);
    void ReEquipDualRide(uint32_t masterUID, uint32_t slaveUID, uint32_t seat);  // on avatars that were built anew
    bool IsLoadingDualAni() const;                                               // somebody is getting off

    // ---- Event looks (transformations.cpp). They last while the player is away in a game or the shop.
    static OrderedMap<uint32_t, std::shared_ptr<::PolymorphData>> PolymorphData;
    static OrderedMap<uint32_t, User> OriginalUserInfoData;

private:
    void AddUser_Player(const User& info);
    void AddNewPlayer(const User& info);
    void ReplacePlayer(const User& info);
    void AddUser_Observer(const User& info);
    bool HasSlot(const UserInfo& info) const;
    void DropOutdated(const UserInfo& info);
    void LeavePremiumRoomAsMaster(const UserInfo& self);
    bool ShowOwnRole(const UserInfo& self);
    void SendFirstOption(const UserInfo& self);
    void SendFirstSong(const UserInfo& self);
    void JoinTeamAgainstNpcs(const UserInfo& self);
    void RemoveUser(uint32_t uid);
    void RemovePlayer(User user);
    void RemoveObserver(User user);
    void FreeSlot(const UserInfo& user);
    void AlterRoom(uint32_t uid, ENTER_TYPE enterType);
    void ShowObservers() const;
    void OnReady(uint32_t uid, bool isReady);
    void WaitingRoomMessage(const std::string& text);

    void StartRnd();
    void PlaceHolders();
    void CharMove(int type, uint32_t uid, glm::vec3 position, glm::vec3 direction, int64_t tick);

    void Mount(uint32_t masterUID, uint32_t slaveUID, uint32_t seat, bool isAgain);
    void Unmount(uint32_t masterUID, uint32_t slaveUID);
    Routine WaitOnFoot(Ref<CharCtrl> avatar, bool isPlayer);

    void PolymorphPlayer(uint32_t userUID, uint32_t eventUID);
    void RefreshPolymorph();
    static void KeepTransformation(UserInfo& info);
    static void DropTransformation(uint32_t uid);

    static inline Ref<UserInfo_Room> m_Inst;

    Ref<Waitingroom_State> m_state;
    std::shared_ptr<NetComponent_NotifyUserList> m_NetInfo;
    std::shared_ptr<NetComponent_CharMove> m_NetMove;
    std::map<uint32_t, bool> m_ReadyDic;  // notices that came before their users
    std::set<uint32_t> m_departed;        // whose late notices mean nothing
    std::array<Ref<Char_WaitingRoom>, SLOTS> m_Char_WR;
    Ref<SlotUI_Side> m_SlotSide;
    Ref<SceneObject> m_ObserverTaget;  // what a spectator's camera follows
    std::vector<Ref<CharAni>> m_loadingDualAni;
};
