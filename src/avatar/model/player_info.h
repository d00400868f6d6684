#pragma once
#include "app/login_type.h"
#include "avatar/model/figure_char.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "platform/scene/callback.h"
#include "platform/scene/component.h"
#include "room/room_types.h"
#include "social/daily_challenge_state.h"
#include "social/fam_grade.h"

class NetComponent_DataCollector;
class NetComponent_ItemWear;
class NetComponent_Pet;
class NetComponent_QuestBook;
class NetComponent_RecvQuizEventInfo;
class NetComponent_RoomPunching;
class NetComponent_WaitingRoomSlot;
class NetScenario_WaitingroomToLobby;
class Packet;
class Reply;
enum class GAMEMODE : int;
enum class PetPacketType : int;
enum class UITYPE : int;
struct GeneralInfo;
struct ItemInfo;
struct ItemTableClass;
struct PartsInfo;
struct PetData;
struct PetInfo;
struct SetInfo;
struct UserInfo;
struct WearSlots;

// The local player: who they are, what they own and wear, their options, and where they stand in room and game. The
// requests that hear from the server write most of it directly. Lives as long as the main scene.
class PlayerInfo : public Component {
    COMPONENT(PlayerInfo)
public:
    PlayerInfo();
    void OnCreate() override;

    // The record created last, or null while there is none.
    static Ref<PlayerInfo> Inst() { return m_instance; }

    // Identity and progress.
    uint32_t m_UID = 0;
    std::string m_Nickname = "오류";
    int m_Level = 0;
    int m_Exp = 0;
    int m_LadderGrade = 1;
    int m_BestLadderGrade = 1;
    int m_LadderPoint = 0;
    int m_LadderGroup = 0;
    int m_macroLevel = 1;  // the macro window shows one tab more
    uint32_t m_coordiSlotLevel = 1;
    uint32_t m_todayPlayTime = 0;
    uint32_t m_seasonPlayTime = 0;
    int m_maxIQ = 1;
    int m_currntIQ = 1;
    uint32_t m_couponGauge = 1;
    uint32_t m_starGauge = 1;
    uint32_t m_amountReward = 0;
    int m_inventoryLevel = 0;
    // A visit to a game of the lab (games/lab/lab_visit.h): one is played, and it has turned the display upright.
    bool PlayingQuaveraLab = false;
    bool prevDisplay = false;
    DailyChallenge_State NowDailyState = DailyChallenge_State::NONE;
    int NowDailyStage = 1;
    GAMEMODE RankingMode;
    int RankMax = -1;

    // The wallet. Every write tells whoever shows it, also when the amount stays the same.
    int Cash() const { return m_Cash; }
    int SubCash() const { return m_SubCash; }  // a bonus that is spent before cash
    int TotalCash() const { return m_Cash + m_SubCash; }
    int GameMoney() const { return m_GameMoney; }
    int NPCCoin() const { return m_NPCCoin; }
    int RecycleCoin() const { return m_RecycleCoin; }
    int ThankCoin() const { return m_ThankCoin; }
    int WhaleCoin() const { return m_WhaleCoin; }
    int PetCoin() const { return m_PetCoin; }
    int NPC_TICKET() const { return m_NPC_Ticket; }
    int ArcadeCoin() const { return m_ArcadeCoin; }
    uint32_t Gold() const { return m_Gold; }
    uint32_t Mileage() const { return m_Mileage; }  // shown as lucky coins
    uint32_t Stamp() const { return m_Stamp; }
    void SetCash(int value);
    void SetSubCash(int value);
    void SetGameMoney(int value);
    void SetNPCCoin(int value);
    void SetRecycleCoin(int value);
    void SetThankCoin(int value);
    void SetWhaleCoin(int value);
    void SetPetCoin(int value);
    void SetNPC_TICKET(int value);
    void SetArcadeCoin(int value);
    void SetGold(uint32_t value);
    void SetMileage(uint32_t value);
    void SetStamp(uint32_t value);
    // Spends from both cash balances, the bonus first.
    void TotalCashMin(int num);

    // The fam, or the one that the player has applied to: only a member has m_IsFam and a grade. All are to be read,
    // and whatever changes them goes through the operations below.
    const bool& m_IsFam = m_fam.isMember;
    const uint32_t& m_FamUID = m_fam.uid;
    const FamGrade& m_FamGrade = m_fam.grade;
    const std::string& m_FamName = m_fam.name;
    FamTie TieToFam() const;
    void SetFam(FamTie tie, uint32_t uid = 0, std::string name = "");  // a member keeps the grade
    void ReadFam(Packet& answer);                                      // as the server tells it
    void SetFamGrade(FamGrade grade) { m_fam.grade = grade; }
    int FamLevel() const { return m_FamLevel; }
    void SetFamLevel(int level);
    void ChangeFamName(uint32_t uid, const std::string& name);  // only if it is the player's own fam
    bool FamAdministrator() const;
    bool RefreshFamItemInfo = false;  // the next full refetch fetches the fam's profile too

    // The worn look, as catalogue entries (player_look.cpp). None where nothing is worn.
    FIGURE m_Figure = FIGURE::NONE;
    GENDER m_Gender = GENDER::MALE;
    PartsInfo* m_Face = nullptr;
    PartsInfo* m_Hair = nullptr;
    PartsInfo* m_Pants = nullptr;
    PartsInfo* m_Shoes = nullptr;
    PartsInfo* m_Tunic = nullptr;
    OrderedMap<ACCESSORY_TYPE, AccessoryInfo*> m_Acc;
    SetInfo* m_Set = nullptr;
    GeneralInfo* m_General = nullptr;
    std::shared_ptr<FigureChar_Slot> m_FigureSlot;  // by inventory slot; the inventory shares it
    bool HasPremiumAccessory = false;
    AccessoryInfo* PremiumAccInfo = nullptr;
    bool m_isRefresh = false;  // the look was repaired and the server must hear of it
    GENDER PreviewGender() const;

    // By id, which is -1 for none.
    int ID_Part(PARTS_TYPE type) const;
    int ID_Face() const { return ID_Part(PARTS_TYPE::PART_FACE); }
    int ID_Hair() const { return ID_Part(PARTS_TYPE::PART_HAIR); }
    int ID_Tunic() const { return ID_Part(PARTS_TYPE::PART_TUNIC); }
    int ID_Pants() const { return ID_Part(PARTS_TYPE::PART_PANTS); }
    int ID_Shoes() const { return ID_Part(PARTS_TYPE::PART_SHOES); }
    int ID_Set() const;
    int ID_General() const;
    void SetID_Part(PARTS_TYPE type, int id);
    void SetID_Set(int id);
    void SetID_General(int id);
    SET_TYPE GetSetType() const;
    std::shared_ptr<ItemTableClass> ItemTable_Part(PARTS_TYPE type) const;  // as an entry for a list
    OrderedMap<ACCESSORY_TYPE, int> ID_Accesory() const;
    std::vector<int> ID_Accesory_Array() const;
    int GetBroochSlotNumber() const;

    AccessoryInfo* GetAcc(ACCESSORY_TYPE type) const { return m_Acc.get(type); }
    bool ContainsAcc(ACCESSORY_TYPE type) const { return m_Acc.contains(type); }
    void AddAcc(AccessoryInfo* info);  // worn in place of the one of its type; null changes nothing
    void RemoveAcc(ACCESSORY_TYPE type);
    void ResetAcc();
    void ResetFigure();  // all but the body type

    void SetFigureChar(const FigureChar& look);
    FigureChar GetFigureChar() const;
    FigureChar GetFigureChar_RemoveRidingObject() const;
    std::shared_ptr<UserInfo> GetUserInfo() const;  // the player as others know them

    // Whether the item is worn, or the copy of it that lies in this inventory slot.
    bool CheckEquipped(const ItemInfo& item) const;
    bool CheckEquipped(const ItemInfo& item, int slot) const;
    bool IsIncludeSetParts(PARTS_TYPE type) const;  // the worn set covers it
    void CheckError();                              // puts right what doesn't fit the body type
    Reply SetWear(const WearSlots& slots);          // tells the server
    // Changes clothes at once, and back should the server refuse it.
    Reply Wear(std::shared_ptr<FigureChar> look, std::shared_ptr<FigureChar_Slot> inSlots, const WearSlots& slots);

    void SetTitleID(bool titlePinned, int titleID1, int titleID2, int titleID3);
    std::string m_TitleString() const;
    std::string m_LastTitle() const;
    int m_TitleCount = 0;
    int m_Title1_ID = 0;
    int m_Title2_ID = 0;
    int m_Title3_ID = 0;
    std::string m_Title1_Str;
    std::string m_Title2_Str;
    std::string m_Title3_Str;
    bool m_TitlePinned = false;

    // Pets and emotes (player_pets.cpp).
    std::shared_ptr<PetData> GetPetDataOfItem(int accid) const;
    std::shared_ptr<PetData> GetPetData(uint64_t petUID) const;
    std::shared_ptr<PetData> GetPetData(const std::string& petName) const;
    std::shared_ptr<PetData> GetPetData(const AccessoryInfo* info) const;
    int GetPetLevel(uint64_t petUID) const;
    std::shared_ptr<PetInfo> GetPetEmotionData() const;  // of the pet that is out
    int GetPetSpecialAnimationID(int plug) const;
    void OnPetInfo(bool isResult, const std::vector<std::shared_ptr<PetData>>& list);
    void OnPetResult(PetPacketType type, bool isResult, const std::string& param);
    void AddSpecialAnimation(const std::string& name);
    void ClearSpecialAnimation() { m_specialAnimationNames.clear(); }
    std::vector<std::shared_ptr<PetData>> m_Pets;
    std::vector<std::string> m_specialAnimationNames;  // the emotes that worn items bring
    std::vector<std::shared_ptr<ItemTableClass>> equipActionItem;

    // The current room (player_room.cpp).
    bool InMeetingRoom = false;
    bool InRotationRoom = false;
    bool InRankingMatchRoom = false;
    bool IsAnonymousMode() const { return InMeetingRoom || InRotationRoom; }
    RotationGameMode nowRotationMode = RotationGameMode::NONE;
    ENTER_TYPE m_EnterType = ENTER_TYPE::PLAYER;
    bool IsObserver() const { return m_EnterType == ENTER_TYPE::OBSERVER; }
    int SlotNumber = 0;
    TEAM NowTeam = TEAM::NONE;
    bool m_isEnterRoom = true;  // the room has not been told the avatar's place yet
    int WaitingRoomExit = 0;    // not 0 after the player was put out of a room, until the lobby has said so
    bool Polymorph = false;
    std::vector<std::string> m_userNameListInRoom;
    bool AddExplorerRanker(uint32_t uid);  // false when it is listed already
    void RemoveExplorerRanker(uint32_t uid);
    void ResetExplorerRanker() { m_explorerRankerList.clear(); }

    // Its slots and seats.
    void InitWaitingRoomSlot();  // before any of these
    bool IsRequstReady() const;  // no command waits for its news
    void SetVIPSlot(bool isIn, int slot);
    // The master's commands. Each is answered by the next news of any slot.
    Reply KickUser(int slotNumber);
    Reply KickUser_Observer(int slotNumber);
    Reply MasterChange(int slotNumber);
    Reply SlotLock(bool onLock, int slotNumber, bool isNonMsg = false);  // may keep quiet about a refused lock
    Reply SlotLock_Observer(bool onLock, int slotNumber);

    // The way out of it.
    void Banished(int slotNumber, ENTER_TYPE enterType);  // somebody was put out, perhaps the player
    void CallExcuteGotoLobby(Callback<void()> finish);    // once nothing is under way that must not be cut off
    void CancalGotoLobby() { m_coroutine.Stop(); }
    void LeaveWaitingRoom();
    void WaitForRecvLeaveRoom();  // the server puts the player out

    // The ride that the player shares. 0 is an empty seat.
    bool m_isDualRideMaster() const { return !m_OwnerDualRideAni.empty(); }
    bool m_isDualRide() const { return m_DualRideMasterUID || m_DualRideSlaveUID; }
    bool m_isMultiRide() const { return GetMultiRideTable(); }
    bool m_isMultiRideSlave() const { return m_DualRideMasterUID && m_DualRideMasterUID != m_UID; }
    bool m_isMultiRideSlaveEquip() const { return SitsFrom(2); }
    bool m_isMultiRidePickUp() const;
    bool OnDualRideMasterAndSlave() const;
    bool IsMasterMultiRide(uint32_t uid) const;
    AccessoryInfo* GetMultiRideTable() const;
    std::array<uint32_t, 6> GetMultiRideUserUID() const;  // the owner first
    static bool IsMultiRideName(std::string_view name);   // of a ride for more than two
    std::string m_OwnerDualRideAni;                       // of the worn ride for two; not empty marks the ride's owner
    uint32_t m_DualRideMasterUID = 0;
    uint32_t m_DualRideSlaveUID = 0;
    uint32_t m_multiRide3rdUID = 0;
    uint32_t m_multiRide4rdUID = 0;
    uint32_t m_multiRide5rdUID = 0;
    uint32_t m_multiRide6rdUID = 0;

    // Guessing the code of a punching room: each wrong guess makes the player wait a second longer.
    void SetRoomPunchingDelay(int roomNumber, int count);
    float GetRoomPunchingDelay(int roomNumber) const;
    int GetRoomPunchingCount(int roomNumber) const;
    void InitRoomPunchingCount(int roomNumber);
    void RoomPunchingEventResult(uint8_t type, Packet& packet);

    // The current or last game.
    void OnLevelUp(uint32_t uid, const std::string& nickname, int level);
    uint32_t ObserverScore = 0;
    bool IsDied = false;
    bool isGameWin = false;
    int inGameScore = 0;
    UITYPE BubbleTouchParticle;
    UITYPE WinParticle;
    UITYPE WowParticle;

    // What is under way.
    bool m_isLive = false;          // the live service: raw error texts are not shown
    bool IsSendAlivePacket = true;  // some modes keep the line silent
    bool ResourcesFullDownload = false;
    bool m_isInit = false;          // the lobby has been built once
    bool EnterVaruvasShop = false;  // the shop opens its secret part
    bool NowBuying = false;
    bool NowDeleting = false;

    // The account.
    LOGIN_TYPE m_LoginType = LOGIN_TYPE::NONE;
    std::string m_UDID;
    std::string m_Email;
    std::string m_UniqueStr;
    std::string m_UniqueStr_old;
    std::string m_LoginPlatform;
    std::string m_DeviceUDID;
    bool m_isBlockChatting = false;

    // The names that the player has written or given to, which are offered again.
    const std::vector<std::string>& GetLastConnectUserList() const { return m_lastConnectUserList; }
    void SetLastConnectUserList(const std::string& userName) { SetLastConnectUserList(std::span(&userName, 1)); }
    void SetLastConnectUserList(std::span<const std::string> userNames);

    // The options that this device keeps (player_options.cpp).
    static constexpr const char* ON_BACKGROUND_KEY = "ON_STAGE";
    static constexpr const char* ON_EFFECT_KEY = "ON_PARTICLE";
    static constexpr const char* ON_CAMERA_KEY = "ON_CAMERA";
    static constexpr const char* ON_SHADER_KEY = "ON_SHADING";
    static constexpr const char* ON_CHARACTERONOFF_KEY = "ON_CHACTERONOFF";
    static constexpr const char* ON_CHARACTERWAITINGROOM_ONOFF_KEY = "ON_WAITINGROOM_CHACTERONOFF";
    static constexpr const char* ON_MALE_KEY = "ON_MAIL";
    static constexpr const char* ON_CAFE_KEY = "ON_CAFE";
    static constexpr const char* ON_INVITE_KEY = "ON_INVITE";
    static constexpr const char* ON_SHOUT_KEY = "ON_SHOUT";
    static constexpr const char* ON_CHARTER_RAREPLAY_KEY = "ON_RAREPLAY_ONANDOFF";
    static constexpr const char* ON_CHARTER_AUDIOPLAY_KEY = "ON_AUDIOPLAY_ONANDOFF";
    static constexpr const char* ON_FUNC_CREATEVIEW = "CreateView";
    static constexpr const char* RANKING_MATCH_MODE = "RANKING_MATCH_MODE";
    bool m_OnBackground = true;
    bool m_OnEffect = true;
    bool m_OnCamera = true;
    bool m_OnShader = true;
    bool m_OnCharacterOnOff = true;
    bool m_OnCharacterWaitingOnOff = true;
    bool m_OnInvite = true;
    bool m_OnMail = true;
    bool m_OnCafe = true;
    bool m_isOnShout = true;
    bool m_OnRarePlay = true;
    bool m_OnNativeAudio = false;
    bool m_CreateView = false;
    bool m_IsIngameChatting = true;
    bool GCOptimize = false;
    int keyboardLogicType = 0;  // how the soft keyboard is measured, as the server says
    void SaveOption() const;    // those of the options window; the others are stored as they are set
    void LobbyOptionCheck();
    void SetOnShout(bool isOn);
    void SetOnAudiaPlay(bool isOn);
    bool IsIngameChatting() const;  // chat lines are hidden by this option in games only
    void SetIsIngameChatting(bool isOn);

    // The style of ranking matches.
    void SelectGameMode(GAMEMODE mode);
    static bool IsSelectedGameMode();
    static GAMEMODE GetGameMode();
    void ReloadRankingMode();

    // Which bonus items are used by themselves. The server keeps these, in this order.
    bool m_OnExp = false;
    bool m_OnAri_Exp = false;
    bool m_OnBeat = false;
    bool m_OnFampoint = false;
    bool m_OnMagicmatrial = false;
    bool m_OnExp_smallstar = false;
    bool m_OnBeat_smallstar = false;
    bool m_OnFriendship_smallstar = false;
    bool m_OnLove_smallstar = false;
    bool m_OnExp_star = false;
    bool m_OnBeat_star = false;
    bool m_OnFriendship_star = false;
    bool m_OnLove_star = false;

    // The requests that this record owns.
    void InitNetComponents();
    void SendDeviceData(const std::string& deviceData, int latency);
    void SendSelectedGender(bool isMale);
    void SendGetLuckyCoin();
    void RequestQuestBookState(uint8_t type, uint64_t idNumber);
    void RequestQuestBookReward(uint32_t questOrder);
    Ref<NetScenario_WaitingroomToLobby> m_NetToLobby;
    std::shared_ptr<NetComponent_ItemWear> m_NetWear;
    std::shared_ptr<NetComponent_WaitingRoomSlot> m_NetSlot;
    std::shared_ptr<NetComponent_DataCollector> m_DataCollector;
    std::shared_ptr<NetComponent_RecvQuizEventInfo> m_EventInfo;
    std::shared_ptr<NetComponent_QuestBook> m_NetQuestBook;
    std::shared_ptr<NetComponent_RoomPunching> m_RoomPunching;
    std::shared_ptr<NetComponent_Pet> m_PetNet;

private:
    struct Fam {
        bool isMember = false;
        uint32_t uid = 0;
        FamGrade grade = FamGrade::NORMAL;
        std::string name;
    };
    struct RoomPunching {
        float delay = 0;  // seconds until the next guess
        int count = 0;    // wrong guesses
    };

    void LoadOptions();
    bool SitsFrom(int seat) const;
    Routine iExcuteGotoLobby(Callback<void()> finish);
    Routine WaitForRoomPunchingDelay(int roomNumber);
    Routine LevelUpAnimation();

    static Ref<PlayerInfo> m_instance;

    int m_Cash = 0;
    int m_SubCash = 0;
    int m_GameMoney = 0;
    int m_RecycleCoin = 0;
    int m_NPCCoin = 0;
    int m_ThankCoin = 0;
    int m_WhaleCoin = 0;
    int m_ArcadeCoin = 0;
    int m_PetCoin = 0;
    int m_NPC_Ticket = 0;
    uint32_t m_Gold = 0;
    uint32_t m_Mileage = 0;
    uint32_t m_Stamp = 0;
    Fam m_fam;
    int m_FamLevel = 0;
    std::vector<uint32_t> m_explorerRankerList;  // those in the room, each announced once
    std::vector<std::string> m_lastConnectUserList;
    std::map<int, RoomPunching> m_roomPunching;  // by room number
    Routine m_coroutine;                         // on its way to the lobby
};
