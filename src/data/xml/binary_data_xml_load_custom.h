#pragma once
#include "data/xml/xml_io.h"

struct BoxItemInfo_Couple;
struct ChallengeReward_Couple;
struct MonthlyShopData;
struct NPCInfo;
struct NpcDjData;
struct Paperdraw;
struct PaperdrawReward;
struct ShopInfoData;
struct TutorialCommmentInfo;

// Sheets that give whole tables, as the game holds them. Where XmlIO reads a sheet of the same name, this form is the
// table's. A later row of a key takes the place of an earlier one.
struct BinaryDataXmlLoadCustom {
    template <class Key, class T>
    using Table = XmlIO::Table<Key, T>;
    template <class T>
    using List = XmlIO::List<T>;
    using Xml = std::string_view;

    static OrderedMap<int, int> LevelLoader(Xml xml);
    static OrderedMap<int, std::string> ReadWaitingroomName(Xml xml, OrderedMap<int, std::string>& quizNames);
    static OrderedMap<int, std::vector<std::string>> ReadLoadingToolTip(Xml xml);
    static OrderedMap<std::string, OrderedMap<std::string, int>> ReadLatency(Xml xml);
    // 1: the sound delay, 2: the Bubble style, 3: the Classic style.
    static std::vector<TutorialCommmentInfo> ReadTutorialCommentInfoList(Xml xml, int mode);
    static OrderedMap<int, List<BoxItemInfo_Couple>> ReadRandomBoxTable(Xml xml);
    static Table<int, ChallengeReward_Couple> ReadChallengeReward(Xml xml);
    static OrderedMap<int, OrderedMap<int, List<KeyPattern_Classic>>> ReadKeyPattern(Xml xml);
    static Table<int, Keynote_Classic> ReadMusicTable(Xml xml);
    static Table<int, NPCInfo> NPCInfoLoader(Xml xml);
    static Table<int, DJInfo> DjInfoLoader(Xml xml);
    static OrderedMap<std::string, OrderedMap<std::string, List<FacialAnimation>>> ReadRideFacialTable(Xml xml);
    static List<Paperdraw> ReadPaperDrawTable(Xml xml);
    static List<PaperdrawReward> ReadPaperDrawRewardTable(Xml xml);
    static Table<int, NpcDjData> ReadNpcDjTable(Xml xml);
    static List<ShopInfoData> ReadShopInfoTable(Xml xml);
    static List<MonthlyShopData> ReadMonthlyShopTable(Xml xml);
};
