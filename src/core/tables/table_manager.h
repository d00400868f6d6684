#pragma once
#include "data/tables/binary_data_reader.h"

// The data tables as screens and game modes ask for them: under names of their own, and by the questions that they
// have. A miss answers none. The log-in makes it once the tables are loaded.
class TableManager : public Component {
    COMPONENT(TableManager)
public:
    using Reader = BinaryDataReader;
    template <class T>
    using Row = std::shared_ptr<T>;
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;

    static constexpr auto& m_PartsTable = Reader::dicPartsInfo;
    static constexpr auto& m_AccTable = Reader::dicAccInfos;
    static constexpr auto& m_SetTable = Reader::dicSetInfos;
    static constexpr auto& m_FaceTable = Reader::dicFaceInfos;
    static constexpr auto& m_GeneralTable = Reader::dicGeneralInfos;
    static constexpr auto& m_CoupleTable = Reader::dicCoupleInfos;
    static constexpr auto& m_QuestBookTable = Reader::dicQuestBookTable;
    static constexpr auto& m_NoticeLarge = Reader::listNoticeLarge;
    static constexpr auto& m_NoticeSmall = Reader::listNoticeSmall;
    static constexpr auto& m_UITable = Reader::dicUITable;
    static constexpr auto& m_ParticleTable = Reader::dicParticleTable;
    static constexpr auto& m_MusicBase = Reader::dicMusicListTable_Base;
    static constexpr auto& m_StageTable = Reader::dicStageinfoTable;
    static constexpr auto& m_WaittingRoomTable = Reader::dicWaitingRoomInfo;
    static constexpr auto& m_SharedTextureTable = Reader::dicSharedTextureInfo;
    static constexpr auto& m_BalloonTable = Reader::dicBalloonTable;
    static constexpr auto& m_BalloonAniTable = Reader::dicBalloonAniTable;
    static constexpr auto& m_TextureTable = Reader::listTextureTable;
    static constexpr auto& m_ModeTable = Reader::dicModeTable;  // in the order in which screens list the modes
    static constexpr auto& m_BroochTable = Reader::dicBroochTable;
    static constexpr auto& m_noticeAttendance = Reader::dicNoticeAttendce;
    static constexpr auto& m_IQTowerTable = Reader::dicIQTowerInfo;
    static constexpr auto& m_IQTowerRewardTable = Reader::dicIQTowerRewardInfo;
    static constexpr auto& m_QuizTable = Reader::dicQuizInfo;
    static constexpr auto& m_QuizChanceTable = Reader::dicQuizChanceInfo;
    static constexpr auto& m_QuizRewardTable = Reader::dicQuizRewardInfo;
    static constexpr auto& m_DiceOfFateMoneyTable = Reader::dicDiceOfFateMoenyInfo;
    static constexpr auto& m_YutGameMoneyTable = Reader::yutgameMoneyMoenyInfo;
    static constexpr auto& m_ZooMoneyTable = Reader::zooMoenyInfo;
    static constexpr auto& m_QuizMoneyData = Reader::quizMoneyInfo;

    static Ref<TableManager> Inst() { return m_Inst; }
    void OnCreate() override { m_Inst = this; }
    void SetTableManagerData();  // after every load of the tables

    static Row<MODEINFO> GetModeInfo(GAMEMODE mode);
    static bool IsGameModeCheck(GAMEMODE mode);  // there is such a mode
    static bool IsQuizMode(GAMEMODE mode);       // on the quiz servers

    static Row<ABInfo> GetTextureABInfo(const std::string& fileName);
    static Row<ABInfo> GetSharedTextureABInfo(const std::string& fileName);
    static Row<ABInfo> GetBroochABInfo(int id);  // the plainest brooch for one that the table lacks
    static Row<BalloonInfo> GetBalloonInfo(int id);
    static Row<BalloonInfo> GetBalloonInfo_AccID(int id);  // by the accessory that chooses it
    static const List<BalloonAni>* GetBalloonAniInfo(int id, int balloonType);
    static const List<RareAniInfo>* GetRareAni(const std::string& rareAniTable, FIGURE figure);
    static Row<ScaleItemData> GetScaleEventTable(int accItemID, GENDER gender, FIGURE figure);

    // What games cost and give.
    static List<QUIZ_REWARD_DATA> FindQuizRewardData(int player);
    static Row<DICEOFFATE_MONEY_DATA> GetDiceMoneyData(int userCount, DiceGoodsType goodsType);
    static Row<YUTGAME_MONEY_DATA> GetYutMoneyData(int userCount, DiceGoodsType goodsType);
    static Row<ZOO_MONEY_DATA> GetZooMoneyData(int userCount, DiceGoodsType goodsType);
    static Row<QUIZ_MONEY_DATA> GetQuizMoneyData(GAMEMODE mode, DiceGoodsType type);

    static List<Notice_Attendance> GetNoticeAttendanceData(FIGURE figure);
    static Row<Paperdraw> GetPaperDrawTable(int index);
    static List<PaperdrawReward> GetPaperDrawRewordTable(int index);
    static Row<NpcDjData> GetNpcDjTable(int djUid);

    // The side shops that are open, and the monthly shop's goods for the player's gender.
    static List<ShopInfoData> GetShopInfoTable();
    static std::vector<std::string> GetNPCMOnthlyShopIndex();
    static List<MonthlyShopData> GetNPCMonthlyShopTable(const std::string& category);

private:
    static Ref<TableManager> m_Inst;
};
