/*
 * Numbers and names the backgrounds that a mode can ask for. UIManager::Loading compares the
 * number with the mode of each row in dicBGTextureInfo to find the picture, while KindOf in
 * ui_loading.cpp takes the name to choose the kind of loading screen. Both therefore matter: a
 * renamed member can lose its kind, and a renumbered one can lose its row.
 */
#pragma once
#include "platform/scene/enums.h"

// The screen backgrounds of the modes.
#define BGTYPE_LIST(X)                                                                                                \
    X(Individual, 0)                                                                                                  \
    X(Team_Classic, 1) X(Team_Bubble, 2) X(Standard, 3) X(RankingMatch, 4) X(Challenge, 5) X(Title, 6)                \
        X(SMTB_Classic, 7) X(SMTB_Bubble, 8) X(Bomb_Classic, 9) X(Bomb_Bubble, 10)                  \
            X(FamBomb_Classic, 11) X(FamBomb_Bubble, 12) X(Meeting_Classic, 13) X(Meeting_Bubble, 14)                 \
                X(Zombie_Classic, 15) X(Zombie_Bubble, 16) X(QUIZ_KING, 17) X(QUIZ_TEAM, 18) X(RankingMatch_Room, 19) \
                    X(QUIZ_RUDEVABRIDGE, 20) X(DefeatMonster, 21) X(QUIZ_Dice, 22) X(QUIZ_Yut, 23)                    \
                        X(Explorer_Bubble, 24) X(Explorer_Classic, 25) X(ExplorerRuzizoz_Bubble, 26)                  \
                            X(ExplorerRuzizoz_Classic, 27) X(ExplorerZodarazo, 28) X(FrozenWorld, 29)                 \
                                X(Figure_Classic, 30) X(Mole_Classic, 31) X(DanceFigter_Classic, 32)                  \
                                    X(DanceFigter_Bubble, 33) X(PoolParty_Classic, 34) X(PoolParty_Bubble, 35)        \
                                        X(Liar, 36) X(WinterSurvival_Classic, 37) X(WinterSurvival_Bubble, 38)        \
                                            X(Team_NPC_Classic, 40) X(Team_NPC_Bubble, 41) X(QUIZ_Zoo, 42)            \
                                                X(Team_Jelly_Cat_Classic, 43) X(Team_Jelly_Cat_Bubble, 44)            \
                                                    X(QUIZ_SUIKA, 45) X(None, 100000)
// The numbers have a gap at 39 and differ from those of eLoadingSceneType: FrozenWorld is 29 here
// and 22 there, so convert by name and not by cast.
ENUM(BGType, BGTYPE_LIST)
