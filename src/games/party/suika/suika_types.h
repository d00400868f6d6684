#pragma once
#include "games/quiz/quiz_result_data.h"
#include "platform/scene/enums.h"

// What travels on the game's own event channel. The text's words are joined by "_".
#define ESUIKA_PARAM_LIST(X) X(NONE, 0) X(TOUCH, 1) X(NETWORK, 2) X(QUITUSER, 3)
ENUM(eSuika_Param, ESUIKA_PARAM_LIST)

// The sub-types of the game's messages. Their names are the first words of NETWORK texts: "UPDATE_2_7".
#define ERECVPACKETTYPE_SUIKA_LIST(X) X(NONE, 0) X(UPDATE, 1) X(ENDGAME, 2) X(SINK, 3) X(SINKALL, 4)
ENUM(eRecvPacketType_Suika, ERECVPACKETTYPE_SUIKA_LIST)

struct SuikaINI {
    static constexpr int TEX_GOLD = 500;
    static constexpr int MINIMUM_USER_COUNT = 1;  // with fewer the game is over
    static constexpr float NEXT_ICON_SIZE = 74;
    static constexpr float PROFILE_ICON_SIZE = 60;
    static constexpr float DEFAULT_LINE_DRAG = 4;
    static constexpr int DEFAULT_SCORE = 1;
};
