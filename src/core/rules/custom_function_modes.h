#pragma once
#include "platform/scene/enums.h"

enum class GAMEMODE : int;

// How a mode is played, and how it groups its players.
#define GAMEMODE_TYPE_LIST(X) X(NONE, 0) X(BUBBLE, 1) X(CLASSIC, 2) X(QUIZ, 3)
ENUM(GAMEMODE_TYPE, GAMEMODE_TYPE_LIST)
#define GAMEMODE_TEAM_LIST(X) X(NONE, 1) X(INDIVIDUAL, 2) X(TEAM, 3) X(TRIPLE, 4) X(FREE_TEAM, 5)
ENUM(GAMEMODE_TEAM, GAMEMODE_TEAM_LIST)

// What the table of all modes says. A number that is no mode is treated like NONE. Whatever else differs stands in the
// modes' rows (play/row/mode_row.h).
namespace CustomFunction {

GAMEMODE_TYPE GetModeType(GAMEMODE mode);
bool IsBubbleMode(GAMEMODE mode);    // all that isn't Classic, quizzes too
int GetModeSendType(GAMEMODE mode);  // 1: scores are sent for each player, 0: for each team
GAMEMODE_TEAM GetModeTeam(GAMEMODE mode);
bool IsRotationMode(GAMEMODE mode);
bool IsNormalRoom(GAMEMODE mode);
bool IsEnterableMode(GAMEMODE mode);      // by its number, or by following a player into it
bool IsGotoLobbyGameMode(GAMEMODE mode);  // after the game, instead of back to the room
bool IsRegistableRecord(GAMEMODE mode);
bool IsIndividualRankingMatchingMode(GAMEMODE mode);

bool IsQuizSubMenu(GAMEMODE mode);  // the modes of the quiz servers
bool IsLabMode(GAMEMODE mode);

}  // namespace CustomFunction
