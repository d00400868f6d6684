#pragma once
#include "platform/scene/enums.h"

// The slide menu that is open.
// clang-format off
#define MENUSTATE_LIST(X)                                                                                 \
    X(NONE, 1) X(MESSANGER, 2) X(MAIL, 3) X(CHACRATER_INFO, 4) X(FULLSCREEN_CHAT, 5) X(EVENT_UI, 6)       \
    X(RANKING_LIST, 7) X(SERVER_LIST, 8) X(FAM, 9) X(NOTICE_UI, 10) X(SCREENSHOT_UI, 11) X(FREEBOARD, 12) \
    X(COUPLE_UI, 13) X(OBSERVERUI, 14) X(FLEAMARKET_UI, 15) X(MARKET_UI, 16) X(QUESTBOOK_UI, 17)          \
    X(QUAVERA_LAB, 18)
// clang-format on
ENUM(MenuState, MENUSTATE_LIST)
