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

void NoteBoard::Delete(uint64_t talkUID) {
    AskDelete(talkUID).Spinner().OnSuccess(this, [this, talkUID] {
        m_TalkSort->RemoveInfo(talkUID);
        Changed();
    });
}
