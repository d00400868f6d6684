/*
 * Notes are appended to their owner's board with UIDs that count up over all boards of a record,
 * so a UID alone names a note, and Find and Delete go through the boards until they meet it.
 */
#include "server/social/notes.h"

#include "server/items/belongings.h"

namespace Local {

Note& NoteBoards::Write(GameWorld& world, uint32_t owner, uint32_t writer, const std::string& text) {
    return boards[owner].emplace_back(Note{++lastUid, writer, text, world.Now()});
}

std::vector<const Note*> NoteBoards::PageBelow(uint32_t owner, uint64_t uid) const {
    std::vector<const Note*> page;
    auto board = boards.find(owner);
    if (board == boards.end()) return page;
    // Walking backwards gives the newest first: of notes 1 to 25 on a board, 0 gives 25 to 16, and
    // 16 then gives 15 to 6.
    for (auto note = board->second.rbegin(); note != board->second.rend() && page.size() < PAGE; ++note)
        if (uid == 0 || note->uid < uid) page.push_back(&*note);
    return page;
}

std::pair<uint32_t, const Note*> NoteBoards::Find(uint64_t uid) const {
    for (const auto& [owner, notes] : boards) {
        auto note = std::ranges::find(notes, uid, &Note::uid);
        if (note != notes.end()) return {owner, &*note};
    }
    return {};
}

bool NoteBoards::Delete(uint64_t uid) {
    for (auto& [owner, notes] : boards)
        if (std::erase_if(notes, [uid](const Note& note) { return note.uid == uid; })) return true;
    return false;
}

BodyWriter NoteBoards::Describe(GameWorld& world, uint32_t owner, const Note& note) {
    // A writer without an account is sent with an empty name.
    const GameAccount* writer = world.FindByUid(note.writer);
    BodyWriter body;
    body.U64(note.uid).U32(owner).U32(note.writer).Text(writer ? writer->name : "", 60);
    return body.Text(DateText(note.written), 60).CountedText(note.text);
}

}  // namespace Local
