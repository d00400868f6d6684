#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"
#include "room/room_types.h"

class CharCtrl;
class CharInfo;
class NetComponent_ChangeTeam;
class NetComponent_GameRoomOptionChange;
class NetComponent_ItemDeal;
class NetComponent_MusicDownload;
enum class GAMEMODE : int;
enum class GAMEMODE_TEAM : int;
enum class LevelSection : int;
enum class MusicBPMSection : int;
enum class SlotState : int;
struct ABInfo;
struct GameRoomOption;
struct MusicInfo;
struct TradeInfo;
struct UserInfo;

// What this client knows of the room that it is in: the options, who is there, and the song. All screens of the room
// read it here, and the master's choices leave through it. It lives as long as the room's scene.
class Waitingroom_State : public Component {
    COMPONENT(Waitingroom_State)
public:
    using User = std::shared_ptr<UserInfo>;
    using Users = OrderedMap<uint32_t, User>;
    using Option = std::shared_ptr<GameRoomOption>;
    using Song = std::shared_ptr<MusicInfo>;

    static Ref<Waitingroom_State> Inst() { return m_Instance; }  // none outside the room
    void OnCreate() override;
    void OnDestroy() override;

    // ---- The build-up
    void Init() { LoadRoomOption(); }
    void SetSceneLoadingComplete();  // fetches the song, and launches a game that has been started meanwhile
    bool m_isLoad = false;           // an option has arrived
    bool sceneLoadingComplete = false;
    bool m_isReqDualRideInfo = false;  // the others have been asked for their rides

    // ---- The option (room_option.cpp). Before m_isLoad only mode, random music and its bands may be asked for.
    Option m_pRoomOption;
    GameRoomOption& LatestOption() const;  // the master's last, which the server may not have announced yet
    GAMEMODE m_SelectMode() const;
    GAMEMODE_TEAM GetTeamMode() const;
    bool IsTeamMode() const;
    Song m_SelectMusic() const;
    int m_SelectStage() const;
    bool m_isRandomMusic() const;
    bool m_isRandomStage() const;
    MusicBPMSection m_RandomBPMSection() const;
    LevelSection m_RandomLevelSection() const;
    uint32_t m_SelectPremium() const;  // 0 for the usual room
    bool IsPremium() const { return m_SelectPremium() != 0; }
    const std::vector<uint32_t>& GetVipSlot() const;
    const std::vector<SlotState>& m_ListObserverState() const;
    bool Entryable() const;
    bool Entryable_Observer() const;
    bool Entryable_Ghost() const;

    // These write this client's copy only.
    void SetSelectMode(GAMEMODE mode);
    void SetSelectMusic(const MusicInfo& song);
    void SetSelectStage(int stage);  // a random one for 0, and while the stage is random
    void SetRandomMusic(bool isRandom);
    void SetRandomStage(bool isRandom);
    void SetRandomBPMSection(MusicBPMSection section);
    void SetRandomLevelSection(LevelSection section);
    void SetSelectPremium(uint32_t id);
    void SetMapVipSlot(int slot, uint32_t uid);
    void ChangeUserInfo(SlotState state, int slot, ENTER_TYPE enterType);

    // These ask the server; they take effect when it sends the option to everybody.
    void LoadRoomOption();
    void ChangeRoomOption(GAMEMODE mode, int stage, bool isRandomStage, int music, bool isRandomMusic,
                          LevelSection levelSection, MusicBPMSection bpmSection, uint32_t premium);
    void ChangeRoomOption(const std::string& name, const std::string& password);
    void ChangeRoomOption_DefaultWaitingRoom();
    void ReloadRoomOption();  // as the player's settings have it
    void SendRoomInfo();
    void SendRandomInfo();  // draws what is left to chance
    void ChangeTalkRoom();  // opens the room too
    void Talkroom();
    static bool PlaysJukeBox(GAMEMODE mode);  // in place of a room's song
    static void AskForTalkRoom(NetComponent_GameRoomOptionChange& request, const GameRoomOption& option);
    bool RankingChallenge();  // takes the song of the record that the player wants to beat, if there is one
    void ChangeMode(GAMEMODE mode);
    void SavePrefab();

    bool m_isInitMusicChange = false;     // the master has sent the room's first song
    bool IsNotInitializeMusicID = false;  // a ranking match has no song yet
    uint8_t RoomMinLevel = 0, RoomMaxLevel = 0, RoomAverageLevel = 0;

    // ---- Who is there (room_members.cpp). UserInfo_Room fills the two lists; hidden users are in neither.
    Users m_UserDic;
    Users m_ObserverDic;
    OrderedMap<uint32_t, Ref<SceneObject>> m_UserObj;  // their avatars

    User GetUserInfo(uint32_t uid) const { return m_UserDic.get(uid); }
    User GetObserverInfo(uint32_t uid) const { return m_ObserverDic.get(uid); }
    User GetMemberInfo(uint32_t uid) const;  // player or spectator
    User GetPlayerInfo() const;              // of the local player
    bool IsObserverPlayer(uint32_t uid) const { return m_ObserverDic.contains(uid); }
    bool InWaitingRoom_Player(uint32_t uid) const { return m_UserDic.contains(uid); }
    bool InWaitingRoom(uint32_t uid) const { return InWaitingRoom_Player(uid) || IsObserverPlayer(uid); }
    bool CheckMaster(uint32_t uid) const;
    bool IsMaster() const;
    bool IsPlayerReady() const;  // a master never is
    bool WantsToPlay() const;    // ready, or asking to be; not who has taken it back
    bool IsPlayerObserver() const;
    uint32_t GetUID(const std::string& nickName) const;
    std::string GetAnonymousNickName(const std::string& nickName) const;
    int GetMeetingGender(const std::string& nickName) const;

    int UserCount() const { return int(m_UserDic.size()); }
    int ObserverCount() const { return int(m_ObserverDic.size()); }
    int CountTeam(TEAM team) const;
    int CountTeamA() const { return CountTeam(TEAM::TEAM_A); }
    int CountTeamB() const { return CountTeam(TEAM::TEAM_B); }
    int CountTeamC() const { return CountTeam(TEAM::TEAM_C); }
    int ReadyCount() const;  // with the master
    bool AllReady() const { return ReadyCount() == UserCount(); }
    bool AllDown_Player() const;
    bool AllDown_Observer() const;
    bool AllDown() const { return AllDown_Player() && AllDown_Observer(); }
    std::string GetFamName(TEAM team) const;
    bool CheckFamMatching() const;  // one fam against another
    float FigureKidRatio() const;   // 1 when all are kids, else 0
    int GetAverageLevel();
    bool IsThereUseableSlot() const;
    bool CheckEnableShop() const;  // tells the player why not

    Ref<CharInfo> GetCharInfo(uint32_t uid) const;  // none for a spectator
    Ref<CharCtrl> GetUserCtrl(uint32_t uid) const;
    glm::vec3 GetCharPos(uint32_t uid) const;
    Ref<CharInfo> PlayerCharInfo() const;
    Ref<CharCtrl> PlayerCtrl() const;
    std::vector<Ref<CharInfo>> GetNotObserverInfo() const;

    void KickUser(uint32_t uid);  // only one who has no part in a meeting
    void ChangeTeam(TEAM team);
    void NotifyChangeTeam(TEAM team, uint32_t uid);
    bool m_isNetgo = false;    // a game for stakes is being started: the teams stay as they are
    bool m_isRayCast = false;  // a finger is down on an avatar or a pet

    // ---- The song (room_music.cpp)
    enum class MusicDownloadEnum { NONE, DOWNLOADING, DONE };
    void ChangeMusic();
    void DownloadMusic(Song song, bool isRandom);
    MusicDownloadEnum MusicDownloading = MusicDownloadEnum::NONE;  // as last told to the others
    int m_NowMusicID = 0;                                          // 0 while random songs play

private:
    void RecvOption(const Option& option);
    void AdoptOwnRoom(const Option& option);
    void WithdrawReady(GAMEMODE before, GAMEMODE now);
    void ChangeSlot(int type, int slot, ENTER_TYPE enterType);
    void ShowOption(GAMEMODE prevMode);
    void OnSlotClear(GAMEMODE prevMode);
    void OnRoomMaxLevel(uint8_t level);
    void OnRoomMinLevel(uint8_t level) { RoomMinLevel = level; }
    void OnRoomAverageLevel(uint8_t level) { RoomAverageLevel = level; }
    void OnRefreshFuntion_UserNotify();
    void ChangeTitle(uint32_t uid, int title1, int title2, int title3);
    void RefreshIfMaster() const;
    void ItemDeal(const TradeInfo& info);
    void GameStart();
    Routine LaunchKeptStart();
    void OnGo(bool isSuccess);

    bool PrepareSong(const GameRoomOption& option);
    bool IsOtherMusic(const GameRoomOption& option) const;
    void FetchSong(Song song, bool isRandom);
    Routine OfferToFetchAgain(Song song, bool isRandom);
    void DownloadAsset(const ABInfo& info);
    void DownloadMusic_Apply(uint32_t uid, bool isStart);

    static inline Ref<Waitingroom_State> m_Instance;

    std::shared_ptr<NetComponent_ChangeTeam> m_NetChangeTeam;
    std::shared_ptr<NetComponent_GameRoomOptionChange> m_NetRoomOption;
    std::shared_ptr<NetComponent_ItemDeal> m_NetItemDeal;
    std::shared_ptr<NetComponent_MusicDownload> m_Download;

    bool m_isRequestPlay = false;  // the next option starts the music, whatever it says
    bool m_isStartKept = false;    // the game was started while the room was being built
    TEAM m_askedTeam{};            // last; none once the player has it
    int m_userCount = 0;           // when the average level was last worked out
    std::shared_ptr<ABInfo> m_NowDownMusic;
};
