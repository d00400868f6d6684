#include "play/row/mode_room.h"

#include "play/row/mode_row.h"

const ModeRoom& ModeRoom::Of(GAMEMODE mode) {
    static const ModeRoom usual;
    const ModeRow* row = ModeRow::Find(mode);
    return row ? row->room : usual;
}
