#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/singleton.h"

enum class DANCETYPE : int;
enum class DayOfWeek : int;
enum class DiceGoodsType : int;
enum class DualRideAniType : int;
enum class FIGURE : int;
enum class GAMEMODE : int;
enum class GENDER : int;
enum class RotationGameMode : int;
struct ABInfo;
struct ABInfo_Face;
struct ABInfo_Notice;
struct AccessoryInfo;
struct AttendanceInfo;
struct BalloonAni;
struct BalloonInfo;
struct BGTextureInfo;
struct BlueprintInfo;
struct BoxItemInfo;
struct BoxItemInfo_Couple;
struct ChallengeReward;
struct ChallengeReward_Couple;
struct CharacterAniInfo;
struct CollectionData;
struct CompositionTable;
struct CoupleInfo;
struct CouplePoseAniInfo;
struct CouponTableInfo;
struct CustomABInfo;
struct DanceInfo;
struct DICEOFFATE_MONEY_DATA;
struct DJInfo;
struct DyeingTable;
struct EmotionAniInfo;
struct EmotionInfo;
struct EventUIData;
struct FacialAnimation;
struct FamItemInfo;
struct FamProfileItemInfo;
struct GeneralInfo;
struct GroupAniInfo;
struct InveotorySlotTable;
struct IQTOERINFO;
struct IQTOWER_REWARD_DATA;
struct ItemTableClass;
struct JewelInfo;
struct Keynote_Classic;
struct KeyPattern_Classic;
struct LimitedSaleItemInfo;
struct MagicCloset_PerInfo;
struct MaterialInfo;
struct MODEINFO;
struct MonthlyShopData;
struct MusicBaseInfo;
struct MusicInfo;
struct Notice_Attendance;
struct NpcDjData;
struct NPCInfo;
struct Paperdraw;
struct PaperdrawReward;
struct ParticleData;
struct PartsInfo;
struct PetInfo;
struct PetLevel;
struct PolymorphData;
struct ProfileItemInfo;
struct QuestBookInfo;
struct QuestBookQuest;
struct QuestInfo;
struct QUIZ_CHANCE_DATA;
struct QUIZ_MONEY_DATA;
struct QUIZ_REWARD_DATA;
struct QUIZDATA;
struct RareAniInfo;
struct RareInfo;
struct Reward_Attendance;
struct ScaleItemData;
struct SeasonTextColor;
struct SetInfo;
struct ShopInfoData;
struct SpecialChar;
struct STAGEINFO;
struct TextFormatType;
struct TitleInfo;
struct TutorialCommmentInfo;
struct UserInfo;
struct VIPWaitingroom;
struct WR_INFO;
struct YUTGAME_MONEY_DATA;
struct ZOO_MONEY_DATA;

// Every data table of the game. The tables load once at each start, before anything reads them; from then on the whole
// game shares these stores. Whoever looks into a row includes the header of its record.
class BinaryDataReader : public Singleton<BinaryDataReader> {
    COMPONENT(BinaryDataReader)
public:
    template <class T>
    using Row = std::shared_ptr<T>;
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;
    template <class T>
    using Rows = OrderedMap<int, std::shared_ptr<T>>;
    using DanceList = OrderedMap<DANCETYPE, List<DanceInfo>>;
    using Dances = OrderedMap<DANCETYPE, OrderedMap<FIGURE, Row<DanceInfo>>>;

#define TABLE(name, asset, store, ...) static __VA_ARGS__ store;
#define PAIR(name, asset, first, second, ...) static __VA_ARGS__ first, second;
#define SECOND(name, store, ...) static __VA_ARGS__ store;
#define MERGED(names, store, ...) static __VA_ARGS__ store;
#define RECIPES(name, asset, store, ...) static __VA_ARGS__ store;
#define AGAIN(...)
#define STEP(...)
#include "data/tables/table_list.inc"
#undef TABLE
#undef PAIR
#undef SECOND
#undef MERGED
#undef RECIPES
#undef AGAIN
#undef STEP
    static std::vector<DanceList> dicDanceTables;  // one for each band of tempos
    static OrderedMap<std::string, Row<MusicBaseInfo>> dicMusicListTable_Base;
    static OrderedMap<int, std::string> dicWaitingRoomName;
    static OrderedMap<int, std::string> dicWaitingRoomName_Quiz;

    // Loads all of them from the opened table bundle, and shows how far it is on the log-in screen.
    Routine BinaryDataRead();

    // -1 past the last level.
    static int GetExp(int level);
    static int GetFamExp(int level);
    static int GetMaxExp();

    // Never none: an id that the table lacks gives an empty record.
    static Row<DJInfo> GetDJInfo(int id);
    static Row<NPCInfo> GetNPCInfo(int id);
    static List<UserInfo> ReadDJInfo();  // every DJ as a user
    static Row<UserInfo> ReadNPCInfo(int id);
    static Row<ChallengeReward> GetChallengeReward(GENDER gender, int id);

    static Row<Keynote_Classic> GetKeynoteClassic(int musicId);
    static Row<Keynote_Classic> GetClassic_Tutorial(int tutorialId);
    // By number of keys; empty for a table that is missing.
    static const OrderedMap<int, List<KeyPattern_Classic>>& GetKeyPattern(int id);

    // What the local player finds in a box, by gender.
    static List<BoxItemInfo> GetRandombox(int group) { return ContentsOf(dicRandomboxTable, group); }
    static List<BoxItemInfo> GetPackageboxTable(int group) { return ContentsOf(dicPackageboxTable, group); }
    static List<BoxItemInfo> GetSelectBoxTable(int group) { return ContentsOf(dicSelectBoxTable, group); }

    // In hundredths of a second; none for a device that is not listed.
    static std::optional<int> GetDeviceLatency(const std::string& model, const std::string& version);
    // Empty for an id that the table lacks.
    static std::vector<std::string> GetLoadingToolTip(int kind);
    static std::string GetWaitingRoomName(int id) { return dicWaitingRoomName.get(id); }
    static std::string GetWaitingRoomName_Quiz(int id) { return dicWaitingRoomName_Quiz.get(id); }

    // One more table is done. Counts only while a log-in screen is there to show it.
    static void TableCount();
    static int loadingcount;
    static float maxcount;

    // The opened table bundle: the bytes of a text asset, or null. BundleLoader fetches it and sets this.
    using Bytes = std::shared_ptr<const std::vector<uint8_t>>;
    static std::function<Bytes(const std::string& asset)> assetBundleBinary;

private:
    static List<BoxItemInfo> ContentsOf(const OrderedMap<int, List<BoxItemInfo_Couple>>& table, int group);
};
