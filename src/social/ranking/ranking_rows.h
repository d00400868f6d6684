#pragma once
#include "avatar/model/look_types.h"
#include "data/tables/ordered_map.h"

#define LADDERINFOTYPE_LIST(X) X(Base, 0) X(Level, 1) X(IQ, 2) X(Explorer, 3) X(Reward, 4)
ENUM(LadderInfoType, LADDERINFOTYPE_LIST)

// A player on a ladder or in a ranking match, and the base of the other rankings' players.
struct LadderUserInfo {
    uint32_t UID = 0;
    int LadderGrade = 0;
    int LadderScore = 0;
    GENDER Gender = GENDER::NONE;
    std::string NickName;
    int NowRank = 0;
    int LadderGroup = 0;
    LadderInfoType InfoType = LadderInfoType::Base;
};

struct LevelRankingInfo : LadderUserInfo {  // LadderScore is the experience
    LevelRankingInfo() { InfoType = LadderInfoType::Level; }
    int PreRank = 0, Level = 0;
};

struct IQRankingInfo : LadderUserInfo {
    IQRankingInfo() { InfoType = LadderInfoType::IQ; }
    int PreRank = 0, IQ = 0;
};

struct ExplorerRankingInfo : LadderUserInfo {  // LadderGrade is the rank, LadderScore the star gauge
    static constexpr uint32_t HEAD_KEY = 0, TAIL_KEY = 0xFFFFFFFF;
    ExplorerRankingInfo() { InfoType = LadderInfoType::Explorer; }
    bool IsHead = false;
    bool IsTail = false;  // the player's own line below the list
};

struct RewardInfo : LadderUserInfo {
    RewardInfo() { InfoType = LadderInfoType::Reward; }
    bool IsHead = false, IsTail = false;
    int AmountReword = 0;
};

struct FamRankingInfo {
    uint32_t UID = 0;
    int PreRank = 0, NowRank = 0;
    int FamLevel = 0;
    std::string FamName;
    int FamPoint = 0;
    uint32_t MasterUID = 0;
};

struct CoupleRankingInfo {
    uint32_t CoupleUID = 0, User1UID = 0, User2UID = 0;
    uint32_t CoupleLevel = 0, CouplePoint = 0;
    uint32_t CurrentRank = 0, PrevRank = 0;
    GENDER User1Gender{}, User2Gender{};
    std::string User1Name, User2Name;
};

// By UID, in the order in which it is shown.
template <class Row>
using Ranking = OrderedMap<uint32_t, std::shared_ptr<Row>>;
