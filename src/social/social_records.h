#pragma once
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"

struct FigureChar;

// The days of the attendance table, and its rewards for a full week and for stamps.
#define DAYOFWEEK_LIST(X)                                                                                         \
    X(SUNDAY, 0)                                                                                                  \
    X(MONDAY, 1) X(TUESDAY, 2) X(WEDNESDAY, 3) X(THURSDAY, 4) X(FRIDAY, 5) X(SATURDAY, 6) X(ALL, 7) X(STAMP10, 8) \
        X(STAMP20, 9) X(STAMP30, 10) X(STAMP100, 11)
ENUM(DayOfWeek, DAYOFWEEK_LIST)

struct AttendanceInfo {
    int ID = 0;
    ::DayOfWeek DayOfWeek{};
    PRICE_TYPE PriceType{};  // what a later check-in costs
    int Price = 0;
    bool Isttendance = false;
    eItemType Male_ItemType{};
    int Male_ItemSeq = 0;
    DAY Male_Day{};
    int Male_ItemCount = 0;
    std::string Male_ItemStr;
    eItemType Female_ItemType{};
    int Female_ItemSeq = 0;
    DAY Female_Day{};
    int Female_ItemCount = 0;
    std::string Female_ItemStr;
};

#define QUEST_TYPE_LIST(X) X(NONE, 0) X(DEFAULT, 1) X(INPUT, 2) X(TUTORIAL, 3)
ENUM(QUEST_TYPE, QUEST_TYPE_LIST)

// An event quest, with the player's progress.
struct QuestInfo {
    int ID = 0;
    int Slot = -1;  // the server's entry for it; -1 for none
    int MaxSendCount = 1;
    std::string Title;
    std::string Desc;
    bool IsLimit = false;
    bool IsComplete = false;
    QUEST_TYPE Type{};
    std::string LimitTime;
    std::string CompleteTime;
    std::string State;
    std::string PopupUI;
    eItemType Male_ItemType{};
    int Male_ItemSeq = 0;
    int Male_Owner = 0;
    eItemType Female_ItemType{};
    int Female_ItemSeq = 0;
    int Female_Owner = 0;
    int NowCount = 0;
    int TempCount = 0;  // counted, but not yet confirmed by the server
    int MaxCount = 0;
    uint64_t ItemUid = 0;

    bool FullCharge() const { return NowCount + TempCount >= MaxCount; }
};

// Of a character in this costume; male for a body type without a gender.
GENDER CharacterGender(const FigureChar* costume);

// A DJ that the computer plays.
struct DJInfo {
    int ID = 0;
    std::string DJ_Name;
    std::vector<std::string> IntroArray;
    std::vector<std::string> ScoreHighArray;
    std::vector<std::string> ScoreLowArray;
    std::vector<std::string> FightingArray;
    std::shared_ptr<FigureChar> Costume;
    int BalloonID = 0;

    GENDER Gender() const;
};

struct ChallengeReward {
    eItemType ItemType{};
    int ItemID = 0;
    int Count = 0;
    DAY Day{};
};

struct ChallengeReward_Couple {
    std::shared_ptr<ChallengeReward> maleinfo;
    std::shared_ptr<ChallengeReward> femaleinfo;
};

// A banner of the guild attendance window, with what its preview avatar wears.
struct Notice_Attendance {
    int index = 0;
    int NoticeNum = 0;
    std::string assetName;
    std::string path;
    FIGURE Figure{};
    std::string Title;
    std::vector<int> item_type;
    std::vector<int> item_sn;
};

struct Reward_Attendance {
    int uid = 0;
    int itemId = 0;  // the attendance item that the row belongs to
    int day = 0;
    int man_itemType = 0;
    int man_itemSeq = 0;
    int man_ItemOwner = 0;
    int woman_itemType = 0;
    int woman_itemSeq = 0;
    int woman_ItemOwner = 0;
};
