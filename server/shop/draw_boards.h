#pragma once
#include "server/world/game_world.h"

namespace Local {

struct DrawCell {
    uint32_t prize = 0;  // its number in tbl_paperdraw_reward
    bool isOpen = false;
    KEPT(prize, isOpen)
};

struct DrawBoard {
    std::vector<DrawCell> cells;  // none before it is dealt
    bool isOver = false;          // all is shown; the next look at it deals it anew
    uint32_t deal = 0;            // which one this is
    KEPT(cells, isOver, deal)
};

// The boards of one player and, as a shared record, those at which everybody draws.
struct DrawBoards {
    static constexpr const char* NAME = "drawBoards";
    std::map<uint32_t, DrawBoard> boards;
    KEPT(boards)
};

// How often a player has drawn at a deal of a board.
struct DrawTries {
    static constexpr const char* NAME = "drawTries";
    std::map<uint32_t, std::pair<uint32_t, uint32_t>> byBoard;  // the deal, and the draws
    KEPT(byBoard)
};

}  // namespace Local
