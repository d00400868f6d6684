/*
 * Declares the functions that turn sheet text into records, turn the words in its cells into enums
 * and numbers, and read or write a few small local files. The class declares no data members: a
 * call gives its result as a return value or through a reference argument. Records come back as
 * shared pointers, gathered in a keyed Table, in a plain List or in maps nested around these. The
 * sheet readers take the text itself, while several of the local-file functions take a path.
 */
#pragma once
#include "data/tables/ordered_map.h"

// A scoped enum declared with its underlying type can be passed by value and used as a map key
// without its list of values. The full definition must keep int as its base; another one, such as
// uint8_t, would conflict with these lines and not compile.
enum class ACCESSORY_CATEGORY : int;
enum class ACCESSORY_TYPE : int;
enum class ANITYPE : int;
enum class BUY_DATE : int;
enum class ColorFillter : int;
enum class COUPLE_TYPE : int;
enum class DANCETYPE : int;
enum class DAY : int;
enum class DayOfWeek : int;
enum class DiceGoodsType : int;
enum class DualRideAniType : int;
enum class eEvent_State : int;
enum class FIGURE : int;
enum class GAMEMODE : int;
enum class GENDER : int;
enum class ITEM_CONDITION : int;
enum class ItemFillterType : int;
enum class KEYNOTETYPE_CLASSIC : int;
enum class PARTS_CATEGORY : int;
enum class PARTS_TYPE : int;
enum class PRICE_TYPE : int;
enum class RATING_TYPE : int;
enum class RotationGameMode : int;
enum class SET_CATEGORY : int;
enum class SET_TYPE : int;
enum class StageType : int;
enum class TABLE_TYPE : int;
// Incomplete types are enough here, since the signatures hold records only through std::shared_ptr
// and take a SheetRow by reference. A signature or member that held one of these records by value
// could need its full definition in this header.
class SheetRow;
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
struct ChallengeReward;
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
struct FigureChar;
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
struct MusicBaseInfo;
struct MusicInfo;
struct Notice_Attendance;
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
struct STAGEINFO;
struct TextFormatType;
struct TitleInfo;
struct UserInfo;
struct VIPWaitingroom;
struct WR_INFO;
struct YUTGAME_MONEY_DATA;
struct ZOO_MONEY_DATA;

// The client's small local files, and the data tables in the form in which people write them. A reader takes a sheet's
// whole text; what is wrong with it ends the read with a SheetError. Whoever looks into a row includes the header of
// its record.
class XmlIO {
public:
    // The table owns pointers, not records. Copying a table leaves both copies pointing at the
    // same records, so a change made to a record through one copy shows in the other.
    template <class Key, class T>
    using Table = OrderedMap<Key, std::shared_ptr<T>>;
    // A vector has no key, so two records with the same ID can stand side by side, and finding one
    // takes a search. Copies share their records just as those of a Table do.
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;
    using Xml = std::string_view;

    // ---- The local files

    // The friend requests that the player has seen. A damaged list counts as missing.
    static std::vector<uint32_t> ReadReqList();
    // Takes bare ids. The template overload below ends here too, so both kinds of caller produce
    // the same file.
    static void WriteReqList(const std::vector<uint32_t>& list);
    template <class Contact>
    static void WriteReqList(const List<Contact>& list) {
        // Only the UID of each contact is kept, in list order and with duplicates: contacts 7, 9,
        // 7 give {7, 9, 7}. The pointers are followed without a check, so the list must hold no
        // null. An empty list is still passed on, as an empty vector.
        std::vector<uint32_t> senders;
        for (const auto& contact : list) senders.push_back(contact->UID);
        // A vector of uint32_t cannot match List<Contact>, which needs shared pointers as
        // elements, so this picks the plain overload and does not recurse.
        WriteReqList(senders);
    }

    // The bundles on the device. Without a file there is an empty one afterwards.
    static Table<std::string, ABInfo> ReadLoadedABTable(const std::string& path);
    // The argument is a path, whereas ReadABTable takes the text of a sheet. A std::string
    // converts to both parameter types, so the compiler does not notice when one is passed for the
    // other.
    static List<ABInfo> ReadABTable_List(const std::string& path);
    // A disk without room ends the game, after the player was told.
    static void WriteABTable(const Table<std::string, ABInfo>& items, const std::string& path,
                             bool tellsOfFullDisk = true);
    // Only the Table overload lets the caller choose tellsOfFullDisk; a caller with a List has no
    // such switch.
    static void WriteABTable(const List<ABInfo>& items, const std::string& path);

    // Saved looks; an empty slot is none.
    static List<FigureChar> ReadCoodiTable(const std::string& path);
    static void WriteCoodiTable(const List<FigureChar>& looks, const std::string& path);

    static void ExitApplication();

    // ---- The words of the sheets. One that is not listed gives the plainest value.

    static FIGURE StringToFigure(std::string_view text);
    static bool StringToBoolean(std::string_view text);
    // An exact comparison: "1" passes, while "true", "01" and " 1" do not.
    static bool IsTrue(std::string_view text) { return text == "1"; }
    // Not the opposite of IsTrue. For an empty cell or the word "true" both give false, so
    // replacing one by the negation of the other changes what such cells mean.
    static bool IsFalse(std::string_view text) { return text == "0"; }
    static TABLE_TYPE StringToTableType(std::string_view text);
    // Whether an asset is fetched before it is first needed.
    static bool IsPreload(std::string_view text);
    static GENDER StringToGender(std::string_view text);
    // Starts from a number instead of a word. GENDER is a scoped enum, so an int does not turn
    // into one by itself.
    static GENDER IntToGender(int number);
    static ITEM_CONDITION StringToCondition(std::string_view text);
    static BUY_DATE StringToBuyDate(std::string_view text);
    static PRICE_TYPE StringToPriceType(std::string_view text);
    static RATING_TYPE StringToRatingType(std::string_view text);
    static DAY StringToDay(std::string_view text);
    static DAY StringToPeriod(std::string_view text);  // of a reward; unlimited unless it says otherwise
    static COUPLE_TYPE GetCoupleType(std::string_view text);
    static eEvent_State StringToEventState(std::string_view text);
    // Whether there was anything to replace.
    static bool ReplaceString(std::string& out, std::string_view in, std::string_view from, std::string_view to);

    static PARTS_TYPE StringToPartsType(std::string_view text);
    static PARTS_CATEGORY StringToCategory_Parts(std::string_view text);
    static ACCESSORY_TYPE StringToAccType(std::string_view text);
    static ACCESSORY_CATEGORY StringToCategory_Acc(std::string_view text);
    // All five arguments have the same type, so the order head, face, tunic, pants, shoes has to
    // be kept by hand; swapped arguments still compile.
    static SET_TYPE StringToSetType(std::string_view head, std::string_view face, std::string_view tunic,
                                    std::string_view pants, std::string_view shoes);
    static SET_CATEGORY StringToCategory_Set(std::string_view text);
    // Gives a bool where StringToGender gives a GENDER. A scoped enum does not convert to bool, so
    // the compiler rejects a mix-up of the two results.
    static bool StringToStyleGender(std::string_view text);  // true: a male style
    static ItemFillterType StringToStyle(std::string_view text);
    // One text can give several filters, hence the vector. It has the type that
    // CompareItemNameToColorFillter takes as its second argument.
    static std::vector<ColorFillter> StringToColorFillter(std::string_view text);
    // Whether the colour in an item's name is one of its filters.
    static bool CompareItemNameToColorFillter(std::string_view name, const std::vector<ColorFillter>& filter);
    static std::vector<std::string> StringToShaderdTextureNames(std::string_view text);
    static float GetDefaultNametagHeight(FIGURE figure);
    // A separate overload rather than a default argument, so a caller without an accessory need
    // not pick an ACCESSORY_TYPE to stand for none.
    static float GetDefaultNametagHeight(FIGURE figure, ACCESSORY_TYPE type);

    static DualRideAniType StringToDualRideAniType(std::string_view text);
    static ANITYPE StringToAniType(std::string_view text);
    static ANITYPE StringToEmotionType(std::string_view text);
    static KEYNOTETYPE_CLASSIC StringToKeynoteType(std::string_view text);
    static StageType GetStageType(std::string_view text);
    static RotationGameMode GetRotationMode(std::string_view text);

    // The asset that a row names; none for an empty name.
    static std::shared_ptr<ABInfo> ReadABInfo(SheetRow& row);
    static std::shared_ptr<CustomABInfo> ReadCustomABInfo(SheetRow& row);
    // Has two results: the asset is returned and the type goes into the caller's string. The
    // reference is not const, so a literal or a temporary cannot be passed.
    static std::shared_ptr<ABInfo> ReadNewABInfo(SheetRow& row, std::string& type);
    // An icon of the row's thing, whose cells begin with the kind: "LIcon", "SIcon" or "RIcon".
    static std::shared_ptr<ABInfo> ReadIconInfo(SheetRow& row, const std::string& kind);

    // ---- Assets

    static List<ABInfo_Notice> ReadNoticeLargeTextureTable(Xml xml);
    // Xml is a view that does not own its characters. The caller must keep the sheet's string
    // alive until the reader has returned; this holds for every reader that takes an Xml.
    static List<ABInfo> ReadNoticeTextureTable(Xml xml);
    // Shares the whole reading with ReadNoticeTextureTable, so a change to the columns expected
    // there changes this sheet as well.
    static List<ABInfo> ReadNoticeAttendanceTextureTable(Xml xml) { return ReadNoticeTextureTable(xml); }
    static Table<int, ABInfo> ReadTextureTable(Xml xml);
    static Table<std::string, ABInfo> ReadFaceModelTable(Xml xml);
    static Table<int, BGTextureInfo> ReadBGTexture(Xml xml);
    static Table<std::string, ABInfo> ReadSharedTextureTable(Xml xml);
    // One text can hold several sheets, and `sheet` names the one to read. Leaving it out means
    // "Sheet1", so a sheet with another name must be named by the caller.
    static Table<std::string, ABInfo> ReadABTable(Xml xml, const std::string& sheet = "Sheet1");
    // The same reading as ReadABTable, but without a default, so the caller has to name the sheet.
    static Table<std::string, ABInfo> ReadABTable_Sheet(Xml xml, const std::string& sheet) {
        return ReadABTable(xml, sheet);
    }
    static Table<std::string, ParticleData> ReadParticleTable(Xml xml);
    static Table<std::string, CustomABInfo> ReadUITable(Xml xml);
    static Table<std::string, ABInfo> ReadABTable_Music(Xml xml);
    // Goes through ReadABTable_Music unchanged, so both sheets must keep the same layout.
    // ReadABTable_BubbleMusic is declared as a reader of its own.
    static Table<std::string, ABInfo> ReadABTable_Classic(Xml xml) { return ReadABTable_Music(xml); }
    static Table<std::string, ABInfo> ReadABTable_BubbleMusic(Xml xml);
    // Works on a table that the caller already owns instead of returning a new one, unlike the
    // other ReadABTable functions.
    static void ReadABTable_Icon(Xml xml, Table<std::string, ABInfo>& icons);
    static Table<std::string, ABInfo> ReadABTable_Char(Xml xml);
    static Table<std::string, ABInfo> ReadABTable_Parts(Xml xml);
    static Table<std::string, ABInfo> ReadABTable_Stage(Xml xml, const std::string& sheet);
    // Modes are read just as stages are. A rule added to ReadABTable_Stage therefore applies to
    // mode sheets too.
    static Table<std::string, ABInfo> ReadABTable_Mode(Xml xml, const std::string& sheet) {
        return ReadABTable_Stage(xml, sheet);
    }
    static Table<int, ABInfo> ReadSoundEffectManager(Xml xml);

    // ---- Items

    // The textures of all faces go into `faces`.
    static Table<int, PartsInfo> ReadPartsItemTable(Xml xml, OrderedMap<std::string, List<ABInfo_Face>>& faces);
    static Table<int, AccessoryInfo> ReadAccItemTable(Xml xml);
    static Table<int, SetInfo> ReadSetItemTable(Xml xml);
    static List<ScaleItemData> ReadScaleItemData(Xml xml);
    static Table<int, GeneralInfo> ReadGeneralItemTable(Xml xml);
    static Table<int, CoupleInfo> ReadCoupleItemTable(Xml xml);
    static Table<int, ProfileItemInfo> ReadProfileItemTable(Xml xml);
    static Table<int, FamProfileItemInfo> ReadFamProfileItemTable(Xml xml);
    // Three sheets: the blueprints, their materials and what they can create.
    static Table<int, BlueprintInfo> ReadBlueprintTable(Xml items, Xml materials, Xml rewards);
    static Table<int, MaterialInfo> ReadMaterialTable(Xml xml);
    static Table<int, JewelInfo> ReadJewelTable(Xml xml);
    static Table<int, ABInfo> ReadBroochTable(Xml xml);
    static Table<int, FamItemInfo> ReadFamTable(Xml xml);
    static List<LimitedSaleItemInfo> ReadLimitItemTable(Xml xml);
    // None for a sheet with a period that no coupon has.
    static std::optional<Table<int, CouponTableInfo>> ReadCouponTable(Xml xml);
    // What the local player finds in a box.
    static List<BoxItemInfo> ReadRandomBoxTable(Xml xml, int box);
    static List<ItemTableClass> ReadTestItemList(Xml xml);
    static Table<FIGURE, RareInfo> ReadRareID(Xml xml);
    static std::vector<int> ReadRareGrade(Xml xml);
    static List<MagicCloset_PerInfo> ReadRarePer(Xml xml);
    static List<PetInfo> ReadPetItemTable(Xml xml);
    static List<PetLevel> ReadPetLevelTable(Xml xml);
    static List<DyeingTable> ReadDyeingTable(Xml xml);
    static List<CompositionTable> ReadCompositionTable(Xml xml);

    // ---- Motions

    using Motions = Table<std::string, CharacterAniInfo>;
    // The inner maps are held by value: copying the outer map copies each inner one, while the
    // CharacterAniInfo records stay shared.
    static OrderedMap<FIGURE, Motions> ReadCharacterAniTable(Xml xml);
    // Gives the motions of a single figure, in the same type that the overload above stores under
    // each FIGURE, so code that works on one Motions can take either.
    static Motions ReadCharacterAniTable(Xml xml, FIGURE figure);
    static OrderedMap<FIGURE, OrderedMap<DualRideAniType, Motions>> ReadDualRideAnimation(Xml xml);
    // Takes both keys of the nested map above and gives one innermost Motions, without the two
    // outer levels.
    static Motions ReadDualRideAnimation(Xml xml, FIGURE figure, DualRideAniType role);
    static Table<int, EmotionInfo> ReadEmotionTable(Xml xml);
    static OrderedMap<FIGURE, Table<std::string, EmotionAniInfo>> ReadEmotionAniTable(Xml xml);
    static Table<int, GroupAniInfo> ReadGroupAniTable(Xml xml);
    static Table<std::string, ABInfo> ReadGroupAniTableTable(Xml xml);
    // Three levels: a string, then a FIGURE, then a list. The list lets one figure have several
    // entries under the same string, which a Table as the last level would not.
    static OrderedMap<std::string, OrderedMap<FIGURE, List<FacialAnimation>>> ReadFacialTable(Xml xml);
    static OrderedMap<std::string, OrderedMap<std::string, List<FacialAnimation>>> ReadRideFacialTable(Xml xml);
    static OrderedMap<int, OrderedMap<int, List<BalloonAni>>> ReadBalloonAniTable(Xml xml);
    static OrderedMap<std::string, List<CouplePoseAniInfo>> ReadCouplePoseTable(Xml xml);
    static List<RareAniInfo> ReadRareAniTable(Xml xml, FIGURE figure);

    using Dances = OrderedMap<DANCETYPE, List<DanceInfo>>;
    using FigureDances = OrderedMap<DANCETYPE, Table<FIGURE, DanceInfo>>;
    static OrderedMap<std::string, float> ReadDanceLength(Xml xml);
    static Dances ReadDanceTable(Xml xml);
    static Dances ReadDance_SmallTable(Xml xml);
    // Inside each DANCETYPE the records are keyed by FIGURE, so a figure has at most one DanceInfo
    // there. Dances holds a list instead, where several can follow each other; the two types are
    // not interchangeable.
    static FigureDances ReadDance_General(Xml xml);
    static FigureDances ReadDance_Once(Xml xml);
    // Both results leave through references of the same type, so passing them in the wrong order
    // compiles and swaps the two sets.
    static void ReadDance_GenderTable(Xml xml, Dances& male, Dances& female);
    static FigureDances ReadFailDanceTable(Xml xml);

    // ---- Songs

    static Table<std::string, MusicBaseInfo> ReadMusicListTable_Base(Xml xml);
    static Table<int, MusicInfo> ReadMusicInfoTable_Classic(Xml xml);
    static Table<int, MusicInfo> ReadMusicInfoTable_Bubble(Xml xml);
    // Gives one record for the id, not a table of them, so a caller that needs several ids calls
    // it once for each.
    static std::shared_ptr<Keynote_Classic> ReadMusicTable(Xml xml, int id);
    static OrderedMap<int, List<KeyPattern_Classic>> ReadKeyPattern(Xml xml, int patternID);
    static OrderedMap<int, std::vector<int>> ReadMissionTable(Xml xml);

    // ---- Places, modes and characters

    static Table<int, STAGEINFO> ReadStageTable(Xml xml);
    static Table<GAMEMODE, MODEINFO> ReadModeTable(Xml xml);
    static Table<int, WR_INFO> ReadWaitingroomTable(Xml xml);
    static Table<int, VIPWaitingroom> ReadVIPWaitingroomTable(Xml xml);
    static std::string ReadWaitingroomName(Xml xml, int index);
    static std::vector<RotationGameMode> ReadRotationMode(Xml xml);
    static std::shared_ptr<DJInfo> ReadDJInfo(Xml xml, int id);
    // Dresses them from the item catalogue, which must be there.
    static Table<int, UserInfo> ReadSpecialChar(Xml xml);
    static OrderedMap<std::string, std::vector<std::string>> ReadLiarGameModeTable(Xml xml);

    static Table<int, IQTOERINFO> ReadIQTowerTable(Xml xml);
    static Table<int, QUIZDATA> ReadQuizTable(Xml xml);
    static Table<int, IQTOWER_REWARD_DATA> ReadIQTowerRewardTable(Xml xml);
    static Table<int, QUIZ_CHANCE_DATA> ReadQuizChanceTable(Xml xml);
    static Table<int, QUIZ_REWARD_DATA> ReadQuizRewardTable(Xml xml);
    // Looked up in two steps, first by GAMEMODE and then by DiceGoodsType. Only the inner level
    // holds shared records.
    static OrderedMap<GAMEMODE, Table<DiceGoodsType, QUIZ_MONEY_DATA>> ReadQuizMoneyTable(Xml xml);
    static Table<int, YUTGAME_MONEY_DATA> ReadYutgameMoneyTable(Xml xml);
    static Table<int, DICEOFFATE_MONEY_DATA> ReadDiceOfFateMoneyTable(Xml xml);
    static Table<int, ZOO_MONEY_DATA> ReadZooMoneyTable(Xml xml);

    // ---- Texts

    enum class Language { KOREA = 1, ENGLISH = 2 };
    static std::vector<std::string> ReadAbusiveLang(Xml xml);
    // The values of Language start at 1, so a zero-initialised Language is neither KOREA nor
    // ENGLISH. Pick one of the two explicitly instead of relying on a default.
    static OrderedMap<int, std::string> ReadTextTable(Xml xml, Language language);
    static std::vector<std::string> ReadTextOptionTitleTable(Xml xml);
    static std::vector<std::string> ReadTextOptionTextTable(Xml xml);
    static OrderedMap<int, Table<int, TextFormatType>> ReadCoupleLoveTextTable(Xml xml);
    // The texts that ship inside the program.
    static OrderedMap<std::string, std::string> ReadTextTable_Local(Language language);
    static Table<int, TitleInfo> ReadTitleTable(Xml xml);
    static List<SeasonTextColor> ReadSeasonTextable(Xml xml);
    static Table<int, BalloonInfo> ReadBalloonTable(Xml xml);

    // ---- Progress and rewards

    static int ReadExpTable(Xml xml, int level);  // -1 for a level that is not listed
    static int ReadMaxExp(Xml xml);
    static std::vector<int> ReadCoupleExpTable(Xml xml);
    static int ReadCoupleMaxExpTable(Xml xml);
    static OrderedMap<int, InveotorySlotTable> ReadInventorySlotData(Xml xml);
    // Answers in two parts: the number is returned and `exists` is set through the reference. The
    // int alone cannot show whether there was an entry, so look at `exists` before using it.
    static int ReadLatency(Xml xml, std::string_view deviceModel, std::string_view osVersion, bool& exists);
    static Table<int, Notice_Attendance> ReadNoticeAttendceTable(Xml xml);
    static Table<int, Reward_Attendance> ReadRewardAttendceTable(Xml xml);
    static Table<DayOfWeek, AttendanceInfo> ReadAttendanceTable(Xml xml);
    static std::shared_ptr<ChallengeReward> ReadChallengeReward(Xml xml, int challengeID);
    static Table<int, QuestInfo> ReadQuestTable(Xml xml);
    static Table<int, QuestBookInfo> ReadQuestBookTable(Xml xml);
    // Both levels are keyed by uint32_t, while ReadQuestBookTable is keyed by int. A negative int
    // used as a key here would wrap: -1 becomes 4294967295.
    static OrderedMap<uint32_t, Table<uint32_t, QuestBookQuest>> ReadQuestBookQuestTable(Xml xml);
    static Table<uint32_t, CollectionData> ReadCollectionItem(Xml xml);
    static OrderedMap<FIGURE, Table<uint32_t, PolymorphData>> ReadEventEquip(Xml xml);
    static List<EventUIData> ReadEventUI(Xml xml);
};
