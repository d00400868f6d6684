/*
 * Lists the fields of each stored record, with its base or void in second place. The three records
 * of single board games add no fields of their own to BOARD_MONEY_DATA.
 */
#include "games/game_records.h"

#include "core/rules/game_mode.h"
#include "data/tables/nrbf.h"

STORED(IQTOERINFO, void, ID, StageInfo)
STORED(QUIZDATA, void, ID, Type, category, Question, Wrongs, Difficulty, Examiner, Image)
STORED(IQTOWER_REWARD_DATA, void, ID, IQ, Gold)
STORED(QUIZ_CHANCE_DATA, void, ID, Type, Target, Title, Content, IconName, isQuestion)
STORED(QUIZ_REWARD_DATA, void, ID, Player, Difficulty, Rewards)
STORED(QUIZ_MONEY_DATA, void, GameMode, goodsType, minimumMoney)
STORED(BOARD_MONEY_DATA, void, ID, UserCount, Tiers, goodsType, minimumMoney)
STORED(DICEOFFATE_MONEY_DATA, BOARD_MONEY_DATA)
STORED(YUTGAME_MONEY_DATA, BOARD_MONEY_DATA)
STORED(ZOO_MONEY_DATA, BOARD_MONEY_DATA)
