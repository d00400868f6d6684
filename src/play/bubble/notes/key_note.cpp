/*
 * Prepares one reusable note for a record of the chart and clears it away again. SetKeyNote first
 * winds up the previous note, then stores the records, and only then starts the path, arrow, ring
 * and head, because these read the records through their note.
 */
#include "play/bubble/notes/key_note.h"

#include "play/bubble/judge/note_rules.h"
#include "play/bubble/notes/key_note_head.h"
#include "play/bubble/notes/key_note_path.h"
#include "play/bubble/notes/note_field.h"

REFLECT(InGame_KeyNote, Component, FIELDS(Head, Ring, Tail, Arrow, Chain, Judge))

void InGame_KeyNote::SetField(NoteField& field) {
    m_field = field;
}

NoteField& InGame_KeyNote::Field() const {
    return *m_field;
}

void InGame_KeyNote::SetKeyNote(int depth, KeyNoteRecord current, KeyNoteRecord next, Ref<InGame_KeyNotePath> path) {
    // In a chart that is denser than its beat the last note may still be at work.
    Head->GiveWay();
    // Comes before Path is replaced, since it must hide the old one. It also makes the arrow
    // forget its placing.
    FadeOut();
    Object().SetActive(true);
    Judge->DisableGameObject();
    SetDepths(depth);
    CurrentBaseInfo = std::move(current);
    NextBaseInfo = std::move(next);
    Object().SetLocalPosition(CurrentBaseInfo->GetPos());

    Path = path;
    if (Path) {
        Path->Object().SetParent(Object(), false);
        Path->KeyNote = this;
        Path->PlayMesh();
        Tail->Init(glm::vec3(0));
    }
    if (Kind() == eKeyNoteKind::Chain) Chain->SetChain(CurrentBaseInfo->GetHitBeat());
    SetArrow(Path ? CurrentBaseInfo->GetPathObject()->GetEndPos() : glm::vec3(0));
    // A long note's arrow waits until the path has reached it.
    if (!Path) Arrow->EnableGameObject();
    Ring->ShowRing(CurrentBaseInfo->GetTime());
    // Last, because it runs a frame at once, which may already open the window or miss the note
    // and so change the other parts.
    Head->Init();
}

void InGame_KeyNote::SetDepths(int depth) {
    const Ref<InGame_KeyNoteBase> fromTheTop[PARTS] = {Judge, Chain, Ring, Head, Tail, Arrow};
    // Depth 2 gives the word 12 and the arrow 7, and depth 3 starts at 13, so notes never share a
    // depth.
    for (int i = 0; i < PARTS; ++i) fromTheTop[i]->SetDepth(depth * PARTS - i);
}

void InGame_KeyNote::SetArrow(glm::vec3 tailPos) {
    constexpr float TOO_NEAR = 50;
    // Without Init the arrow stays hidden, even when the path asks for it later.
    if (!NextBaseInfo || (IsLastInMission() && !Field().Rules().pointsAcrossMissions)) return;
    glm::vec3 way = NextBaseInfo->GetPos() - (GetPosition() + tailPos);
    // The angle is measured from straight up. A next note exactly to the right gives 90, negated
    // to turn clockwise.
    if (glm::length(way) >= TOO_NEAR) Arrow->Init(-glm::degrees(std::atan2(way.x, way.y)), tailPos);
}

void InGame_KeyNote::FadeOut() {
    const Ref<InGame_KeyNoteBase> parts[] = {Head, Ring, Path, Tail, Arrow, Chain};
    for (const Ref<InGame_KeyNoteBase>& part : parts)
        if (part) part->DisableGameObject();
}

void InGame_KeyNote::FadeOutAll() {
    // Unlike GiveWay, this drops a mission that is still open without reporting it.
    Head->Forget();
    FadeOut();
    Judge->DisableGameObject();
    // The path may go to another note before this one is used again.
    Path = nullptr;
    Object().SetActive(false);
}
