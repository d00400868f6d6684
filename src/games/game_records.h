#pragma once
#include "assets/address_records.h"
#include "platform/scene/enums.h"

enum class GAMEMODE : int;

// The stage of a quiz or board game.
struct IQTOERINFO {
    int ID = 0;
    std::shared_ptr<ABInfo> StageInfo;
};

#define EQUIZTYPE_LIST(X) X(NONE, 0) X(OX, 1) X(OBJECTIVE, 2) X(SUBJECTIVE, 3) X(IQTOWER_Random, 4)
ENUM(EQuizType, EQUIZTYPE_LIST)

#define EQUIZCATEGORY_LIST(X)                                                                                  \
    X(None, 0)                                                                                                 \
    X(CurrenEvent, 1) X(Country, 2) X(Culture, 3) X(Sport, 4) X(Entertainment, 5) X(History, 6) X(Nonsense, 7) \
        X(FourCharacterIdiom, 8) X(Adage, 9) X(Mathematics, 10) X(Organism, 11) X(ScienceAndIT, 12)
ENUM(EQuizCategory, EQUIZCATEGORY_LIST)

struct QUIZDATA {
    int ID = 0;
    EQuizType Type{};
    EQuizCategory category{};
    std::string Question;
    std::vector<std::string> Wrongs;
    int Difficulty = 0;
    std::string Examiner;
    std::shared_ptr<ABInfo> Image;  // none when the question has no picture
};

// A floor of the IQ tower.
struct IQTOWER_REWARD_DATA {
    int ID = 0;
    int IQ = 0;
    int Gold = 0;
};

struct QUIZ_CHANCE_DATA {
    int ID = 0;
    int Type = 0;
    int Target = 0;
    std::string Title;
    std::string Content;
    std::string IconName;
    bool isQuestion = false;
};

// The prizes for a number of players, by the order of their answers.
struct QUIZ_REWARD_DATA {
    int ID = 0;
    int Player = 0;
    int Difficulty = 0;
    std::vector<int> Rewards;
};

#define DICEGOODSTYPE_LIST(X) X(None, 0) X(Gold, 1) X(Beat, 2)
ENUM(DiceGoodsType, DICEGOODSTYPE_LIST)

struct QUIZ_MONEY_DATA {
    GAMEMODE GameMode{};
    DiceGoodsType goodsType{};
    int minimumMoney = 0;
};

// What a board game costs for a number of players, and its rising prize thresholds.
struct BOARD_MONEY_DATA {
    int ID = 0;
    int UserCount = 0;
    std::vector<int> Tiers;
    DiceGoodsType goodsType{};
    int minimumMoney = 0;
};
struct DICEOFFATE_MONEY_DATA : BOARD_MONEY_DATA {};
struct YUTGAME_MONEY_DATA : BOARD_MONEY_DATA {};
struct ZOO_MONEY_DATA : BOARD_MONEY_DATA {};

// A tile of the dice board, as the server describes it.
struct DICEOFFATE_MAP_DATA {
    int ID = 0;
    int Map_Type = 0;
    int Tile_SN = 0;
    int Tile_Type = 0;
    int Tile_Linked = 0;
    int Tile_GoldType = 0;
    int Tile_GoldValue = 0;
};
