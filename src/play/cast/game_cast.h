#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"

class CharInfo;
class Leavers;
enum class FIGURE : int;
enum class GAMEMODE : int;
enum class TEAM : int;
struct UserInfo;

// Who takes part in a game, each with an avatar in a slot, whatever is played. It is made in the waiting room and carried
// into the game's scene, where a class of the game's own builds and moves the avatars. A slot without one is ignored
// everywhere.
class GameCast : public Component {
    COMPONENT(GameCast)
public:
    using User = std::shared_ptr<UserInfo>;
    using Users = std::vector<User>;

    GameCast();
    ~GameCast() override;
    static Ref<GameCast> Find();  // the scene's
    // An override of these begins with this class's.
    void OnCreate() override;
    void OnDestroy() override;

    virtual void SetInfo(const OrderedMap<uint32_t, User>& userDic);
    bool Loading = true;  // until every body is built

    // The game is about to start. Until then nobody's avatar is taken away.
    virtual void ImplementRemoveUser();

    // ---- Look-ups
    Users GetUserInfo() const { return m_User; }  // also those who have left
    const Users& Info() const { return m_User; }
    OrderedMap<int, User> GetUserInfoList() const;
    User UserOf(uint32_t uid) const;  // none for an unknown one
    const OrderedMap<int, Ref<CharInfo>>& GetCharInfo() const { return m_CharInfo; }
    Ref<SceneObject> GetAvatar(int slot) const;
    const std::vector<int>& GetDisconnetUser() const { return m_DisconnetUser; }
    std::vector<int> TakeDisconnectArray() { return std::exchange(m_DisconnetUser, {}); }
    int PlayersLeft() const;  // characters that the game plays are none
    int PlayerSlotNum() const;
    int PlayerPosIndex() const;
    FIGURE GetFigure(int slot) const;
    bool IsKidFigure(int slot) const;
    std::string GetAnonymousNickName(const std::string& name) const;
    int GetMeetingGender(const std::string& name) const;
    TEAM GetTeamByNickName(const std::string& name) const;

protected:
    Ref<CharInfo> PlayersInfo() const;  // the avatar of the local player
    // The avatar of the slot, dressed in the user's look and named after them. What moves it is its owner's matter.
    CharInfo& MakeAvatar(const UserInfo& user);
    // The same with an object that the game makes, and puts into the cast's lists itself if it belongs there.
    CharInfo& Dress(SceneObject& avatar, const UserInfo& user, int slot);
    virtual void BeforeDressing(CharInfo& looks) {}   // for what the look is told to: motions must be there by then
    virtual bool ShowsNames() const { return true; }  // over their heads

    // ---- Leaving
    virtual bool AlwaysHasMaster() const { return false; }  // or its duties pass on only until the start
    virtual void RemoveUser(uint32_t uid);
    virtual void OnUserLeaves(const UserInfo& user) {}  // the avatar is still there
    virtual void Forget(int slot);                      // it goes
    virtual void OnCastChanged() {}                     // somebody has left
    virtual void OnOneLeft() {}                         // of the players; after that

    GAMEMODE m_Mode{};
    Users m_User;
    OrderedMap<int, Ref<SceneObject>> m_CharDic;
    OrderedMap<int, Ref<CharInfo>> m_CharInfo;
    std::vector<int> m_DisconnetUser;

private:
    User FindUser(const std::string& nickName) const;

    std::unique_ptr<Leavers> m_leavers;
};

// Whether it is the local player who plays in this slot, or by this uid. A spectator doesn't.
bool IsOwnSlot(int slot);
bool IsOwnUid(uint32_t uid);
