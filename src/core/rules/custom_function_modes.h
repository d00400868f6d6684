#pragma once
#include "core/rules/game_mode.h"

// How a mode is played, and how it groups its players.
#define GAMEMODE_TYPE_LIST(X) X(NONE, 0) X(BUBBLE, 1) X(CLASSIC, 2) X(QUIZ, 3)
ENUM(GAMEMODE_TYPE, GAMEMODE_TYPE_LIST)
#define GAMEMODE_TEAM_LIST(X) X(NONE, 1) X(INDIVIDUAL, 2) X(TEAM, 3) X(TRIPLE, 4) X(FREE_TEAM, 5)
ENUM(GAMEMODE_TEAM, GAMEMODE_TEAM_LIST)

// What differs from one game mode to another, and the rules of rooms that follow from it. A number that is no mode is
// treated like NONE.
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
bool CheckFamMode(GAMEMODE mode);
bool CheckTalkRoom();

bool IsQuizSubMenu(GAMEMODE mode);  // the modes of the quiz servers
bool IsFigureMode(GAMEMODE mode);
bool IsRecordGaugeActive(GAMEMODE mode);
bool IsMonsterMode(GAMEMODE mode);
bool IsNotSelectMusicAndStageMode(GAMEMODE mode);
bool IsExplorerMode(GAMEMODE mode);  // without the ZodaRazo modes, which have rules of their own
bool IsZodaRazoMode(GAMEMODE mode);
bool IsNotUseFiltering(GAMEMODE mode);
bool IsNotContainRandomMusic(GAMEMODE mode);
bool IsTeamNpcMode(GAMEMODE mode);
bool IsPoolPartyMode(GAMEMODE mode);
bool IsLabMode(GAMEMODE mode);
bool GetRandomMusicLevelMode(GAMEMODE mode);

// Some modes are for those who own their ticket.
bool PlayableThisMode(GAMEMODE mode);
// The levels of a random song; false for a mode without a range of its own.
bool GetRandomMusicLevelRange(GAMEMODE mode, int userLevelAverage, int& minMusicLevel, int& maxMusicLevel);
// The level that a draw from 1 to 100 gives.
int GetLevelByCumulativeProbability(int randomValue, GAMEMODE mode);
bool MakeFreeTeamStart(int count, int teamA, int teamB, int teamC);

// The slots that are taken, or those that are free, the last one first: there the computer's players sit down.
template <class Slot>
std::vector<Slot*> GetNPCSlotState(std::span<Slot* const> slots, bool isUsed) {
    std::vector<Slot*> found;
    for (Slot* slot : slots)
        if (slot->m_Empty != isUsed) found.push_back(slot);
    if (!isUsed) std::ranges::reverse(found);
    return found;
}

}  // namespace CustomFunction
