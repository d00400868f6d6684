#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"

class CharCtrl_Ingame;
class CharInfo;
class DanceTable;
class Leavers;
enum class DANCETYPE : int;
enum class FIGURE : int;
enum class GAMEMODE : int;
enum class TEAM : int;
struct UserInfo;

// The avatars of one game, by their slots. It is made in the waiting room and carried into the game's scene, where the
// style's Init builds them. A slot without an avatar is ignored everywhere.
class CharManager_Ingame : public Component {
    COMPONENT(CharManager_Ingame)
public:
    using User = std::shared_ptr<UserInfo>;
    using Users = std::vector<User>;
    static constexpr int SINGLE_LAYOUT = 99;

    CharManager_Ingame();
    ~CharManager_Ingame() override;
    static Ref<CharManager_Ingame> Find();  // the scene's
    // An override of these begins with this class's.
    void OnCreate() override;
    void OnDestroy() override;

    virtual void SetInfo(const OrderedMap<uint32_t, User>& userDic);
    bool Loading = true;        // until every body is built
    bool Loading_Dance = true;  // until every clip is there too
    int DummyCount = 0;         // the layout: 1 to 6 dancers, or SINGLE_LAYOUT

    // The game is about to start. Until then nobody's avatar is taken away.
    void ImplementRemoveUser();
    void InactiveCharacters();  // in the ranking rooms' games, slimes stand for the others

    // ---- Commands
    virtual void Dance(bool isDouble, int danceNum);
    virtual void Dance();
    void PlayAni(const std::string& name, bool isTrigger);
    void PlayAni(const std::string& name, bool isTrigger, uint32_t uid);
    void PlayAni(const std::string& name, bool isTrigger, int slot);
    virtual void PlayAni(const std::string& name, bool isTrigger, TEAM team) {}
    void PlayAni();  // the usual faces
    void ChangeAnimationController(bool isGeneric);
    void HideAcc(int type, bool isHide);
    virtual void DisableCharacters();
    virtual void FootHoldActive(bool isActive);
    void SetFootHoldPos(glm::vec3 pos);
    virtual void SetPos(int slotNum, int posNum);
    virtual void SetPosToSlot(int posNum, int slot) {}  // a team's board has ranked them: the first has place 0
    void SetResultPosition();
    virtual void OnTrap() {}
    virtual void Opening() {}
    virtual void Ending() {}
    virtual void Ending(TEAM team) {}
    virtual void StartKeynote() {}

    // ---- Look-ups
    Users GetUserInfo() const { return m_User; }  // also those who have left
    const Users& Info() const { return m_User; }
    OrderedMap<int, User> GetUserInfoList() const;
    const OrderedMap<int, Ref<CharInfo>>& GetCharInfo() const { return m_CharInfo; }
    const OrderedMap<int, Ref<CharCtrl_Ingame>>& GetCharCtrl() const { return m_CharCtrl; }
    Ref<CharCtrl_Ingame> GetCharCtrl(int slot) const;
    Ref<SceneObject> GetAvatar(int slot) const;
    const std::vector<int>& GetDisconnetUser() const { return m_DisconnetUser; }
    std::vector<int> TakeDisconnectArray() { return std::exchange(m_DisconnetUser, {}); }
    int PlayerSlotNum() const;
    int PlayerPosIndex() const;
    FIGURE GetFigure(int slot) const;
    bool IsKidFigure(int slot) const;
    glm::vec3 GetWinnerPosition(int slot) const;
    glm::vec3 GetTopUserPos() const;
    std::string GetAnonymousNickName(const std::string& name) const;
    int GetMeetingGender(const std::string& name) const;
    TEAM GetTeamByNickName(const std::string& name) const;

protected:
    // ---- Building. BuildStage is: the layout, AddChar and SetPos for each user, LoadDance, the watch, the foothold.
    void LoadDanceTable(float bpm, GAMEMODE mode);
    void BuildStage(float bpm);
    virtual void ChooseLayout();
    void UseLayout(const std::string& name);
    virtual int SpotOf(const UserInfo& user, int index) const;
    virtual bool IsDuel() const { return false; }  // a ranking match
    // The one way to an avatar, also for characters that the game plays: AddController, then InitController.
    Ref<CharCtrl_Ingame> AddChar(const User& info, float bpm);
    virtual CharCtrl_Ingame& AddController(SceneObject& avatar);
    virtual void InitController(CharCtrl_Ingame& controller) {}
    virtual void LoadDance();
    void SetDances(DANCETYPE dance, DANCETYPE success, int danceNum, int index);  // on all of Dancers()
    virtual std::vector<Ref<CharCtrl_Ingame>> Dancers() const;                    // of the users, in their order
    virtual void MakeFootHold();

    // ---- Loading. The watch waits for bodies, for dances, then for the generic clips and LoadExtras.
    virtual Routine CheckLoading();
    virtual void LoadGenericAnimation() {}
    virtual Routine LoadExtras() { co_return; }
    virtual void OnLoaded() {}  // just before Loading_Dance is cleared
    void InitSpotlight(bool isBubble);

    // ---- Playing
    void ChangePlaces(int oldLeader, int newLeader);
    virtual Routine ChangePos(Ref<SceneObject> newLeader);  // to the top spot, whose dancer has left

    // ---- Leaving
    virtual void RemoveUser(uint32_t uid);
    virtual void OnUserLeaves(const UserInfo& user) {}  // the avatar is still there
    virtual void OnOneLeft();                           // shows the exit button

    GAMEMODE m_Mode{};
    Users m_User;
    std::vector<Ref<SceneObject>> m_CharPos;  // the first is the top spot
    OrderedMap<int, Ref<SceneObject>> m_CharDic;
    OrderedMap<int, Ref<CharInfo>> m_CharInfo;
    OrderedMap<int, Ref<CharCtrl_Ingame>> m_CharCtrl;
    OrderedMap<int, uint32_t> m_Mission;
    Ref<DanceTable> m_DanceTable;
    Ref<SceneObject> m_DummyTr, m_footHold;
    std::vector<int> m_FailNum;
    std::vector<int> m_DisconnetUser;
    int m_NowDanceNum = 0;

private:
    Ref<CharInfo> PlayersInfo() const;
    User FindUser(const std::string& nickName) const;

    std::unique_ptr<Leavers> m_leavers;
};

// Whether the local player dances in this slot. A spectator has none.
bool IsOwnSlot(int slot);
// The game is danced against a recorded player.
bool HasShadowPlayer();
