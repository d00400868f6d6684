#pragma once
#include "social/ranking/window/ranking_list_wrap.h"

enum class TextEnum : int;

#define RANKING_TYPE_LIST(X)                                                                             \
    X(NONE, 0)                                                                                           \
    X(SINGLE, 1)                                                                                         \
    X(CLASSIC, 2) X(BUBBLE, 3) X(TOP_LADDER, 4) X(GROUP_LADDER, 5) X(LEVEL_RANKING, 6) X(FAM_RANKING, 7) \
        X(COUPLE_RANKING, 8) X(IQ_RANKING, 9) X(EXPLORER_RANKING, 10) X(REWARD_RANKING, 11)
ENUM(RANKING_TYPE, RANKING_TYPE_LIST)

// One ranking of players, fams or couples: its row in the table by which the pages of the window show it.
struct RankingKind {
    enum class First { Top, Bottom, Own };  // which line is looked at first

    RANKING_TYPE type;
    TextEnum title;
    TextEnum cycle;        // when it is brought up to date
    int help;              // a row of the texture table
    bool hasLink = false;  // the help leads to a page
    First first = First::Top;
    size_t fewest = 1;  // lines, or none is looked at
    RankingListWrap::Lines (*lines)();

    static const RankingKind& Of(RANKING_TYPE type);
};
