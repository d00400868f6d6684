/*
 * Passes a window's calls on to its TalkSorting child, and removes a note once the server has
 * deleted it.
 */
#include "social/notes/note_board.h"

#include "core/widgets/custom_wrap.h"
#include "social/notes/talk_sorting.h"

REFLECT(NoteBoard, Component)

void NoteBoard::OnCreate() {
    m_TalkSort = Object().GetInChildren<TalkSorting>(true);
}

void NoteBoard::RemoveAll() {
    m_TalkSort->RemoveAll();
    Changed();
}

void NoteBoard::MoveTop() {
    m_TalkSort->MoveTop();
}

void NoteBoard::ResetSpring() {
    Ref<CustomSpringPanel> spring = Object().GetInChildren<CustomSpringPanel>(true);
    if (spring && spring->IsEnabled()) spring->End();
}

// A second touch would be refused, since the note is gone by then.
void NoteBoard::Delete(uint64_t talkUID) {
    // The first deletion of a note creates an empty reply here; each note waits for its own.
    Reply& deletion = m_deletions[talkUID];
    if (deletion.IsWaiting()) return;
    deletion = AskDelete(talkUID).Spinner().OnSuccess(this, [this, talkUID] {
        // Runs on success only, so a refused note stays.
        m_TalkSort->RemoveInfo(talkUID);
        Changed();
    });
}
