/*
 * Gives a mode's ticket from fixed item numbers; each Bubble or Classic explorer variant has its
 * own.
 */
#include "core/rules/mode_tickets.h"

#include "core/rules/game_mode.h"

int TicketOfMode(GAMEMODE mode, bool isTest) {
    using enum GAMEMODE;
    // A test row never reaches the switch: EXPLORER_BUBBLE as a test gives 0, not 259.
    if (isTest) return mode == DANCE_FIGHTER_CLASSIC || mode == DANCE_FIGHTER_BUBBLE ? 442 : 0;
    switch (mode) {
        case EXPLORER_BUBBLE:
            return 259;
        case EXPLORER_CLASSIC:
            return 260;
        case EXPLORER_RUZIZOZ_BUBBLE:
            return 275;
        case EXPLORER_RUZIZOZ_CLASSIC:
            return 276;
        case EXPLORER_ZODARAZO_BUBBLE:
            return 326;
        case EXPLORER_ZODARAZO_CLASSIC:
            return 327;
        default:
            return 0;
    }
}
