#pragma once
#include "platform/scene/enums.h"

enum class GAMEMODE : int;

// What a DJ says a line about.
#define MENTTYPE_LIST(X) X(Intro, 0) X(ScoreHigh, 1) X(ScoreLow, 2) X(Win, 3) X(Lose, 4) X(Fighting, 5)
ENUM(MentType, MENTTYPE_LIST)

// A game's DJs stand behind its players: DJ 3 in slot 13. Slots are told in a byte.
constexpr int FIRST_DJ_SLOT = 10, LAST_DJ = 245;

// The games against DJs that are a show as well: with cards, chat lines, fire and an ending.
bool IsDjShow(GAMEMODE mode);
