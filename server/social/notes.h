#pragma once
#include "server/world/game_world.h"

namespace Local {

// A note on somebody's board.
struct Note {
    uint64_t uid = 0;
    uint32_t writer = 0;  // 0 is the game itself
    std::string text;
    int64_t written = 0;
    KEPT(uid, writer, text, written)
};

// Boards by their owners' UIDs, the newest notes last. Each kind of board is a record of its own that derives from
// this.
struct NoteBoards {
    static constexpr size_t PAGE = 10, LONGEST = 150;

    std::map<uint32_t, std::vector<Note>> boards;
    uint64_t lastUid = 0;
    KEPT(boards, lastUid)

    Note& Write(GameWorld& world, uint32_t owner, uint32_t writer, const std::string& text);
    // The next page below a note, or the newest for 0, as it is sent: the newest first.
    std::vector<const Note*> PageBelow(uint32_t owner, uint64_t uid) const;
    // The note, and whose board it is on; none for one that is gone.
    std::pair<uint32_t, const Note*> Find(uint64_t uid) const;
    bool Delete(uint64_t uid);

    static BodyWriter Describe(GameWorld& world, uint32_t owner, const Note& note);
};

}  // namespace Local
