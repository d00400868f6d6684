/*
 * Reads a mode's room settings out of its ModeRow.
 */
#include "play/row/mode_room.h"

#include "play/row/mode_row.h"

const ModeRoom& ModeRoom::Of(GAMEMODE mode) {
    return ModeRow::Of(mode).room;
}
