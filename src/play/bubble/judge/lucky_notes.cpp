/*
 * Draws random notes until enough free single ones are marked as lucky.
 */
#include "play/bubble/judge/lucky_notes.h"

#include <algorithm>

#include "platform/device/chance.h"

void ChooseLuckyNotes(std::span<const KeyNoteRecord> notes, int count, ChanceSequence& chance) {
    auto isFree = [](const KeyNoteRecord& note) {
        return note->GetKeyNoteKind() == eKeyNoteKind::Single && !note->isLucky;
    };
    // The cap lets the loop end: without it, a count above the free notes would draw for ever.
    for (count = std::min(count, int(std::ranges::count_if(notes, isFree))); count > 0;) {
        const KeyNoteRecord& note = notes[size_t(chance.Int(0, int(notes.size())))];
        if (!isFree(note)) continue;
        note->isLucky = true;
        --count;
    }
}
