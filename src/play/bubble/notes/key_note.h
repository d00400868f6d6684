#pragma once
#include "play/bubble/chart/key_note_base_info.h"
#include "play/bubble/notes/key_note_parts.h"

class InGame_KeyNoteHead;
class InGame_KeyNotePath;
class NoteField;

// Shows one note of the chart after another.
class InGame_KeyNote : public Component {
    COMPONENT(InGame_KeyNote)
public:
    static constexpr int PARTS = 6;  // so many depths a note takes

    void SetField(NoteField& field);
    NoteField& Field() const;

    // A note of a higher `depth` lies over one of a lower. `path` is a long note's.
    void SetKeyNote(int depth, KeyNoteRecord current, KeyNoteRecord next, Ref<InGame_KeyNotePath> path);
    void SetTailPos(glm::vec3 pos) { Tail->SetPos(pos); }
    void FadeOut();     // all but the grade's word
    void FadeOutAll();  // and it waits for its next note

    glm::vec3 GetPosition() const { return Object().LocalPosition(); }
    eKeyNoteKind Kind() const { return CurrentBaseInfo->GetKeyNoteKind(); }
    bool IsLastInMission() const { return !NextBaseInfo || NextBaseInfo->GetOrder() != 0; }
    int NextBeat() const { return NextBaseInfo ? NextBaseInfo->GetBeat() : 0; }

    Ref<InGame_KeyNoteHead> Head;
    Ref<InGame_KeyNoteRing> Ring;
    Ref<InGame_KeyNotePath> Path;
    Ref<InGame_KeyNoteTail> Tail;
    Ref<InGame_KeyNoteArrow> Arrow;
    Ref<InGame_KeyNoteChain> Chain;
    Ref<InGame_KeyNoteJudge> Judge;
    KeyNoteRecord CurrentBaseInfo, NextBaseInfo;

private:
    void SetDepths(int depth);
    void SetArrow(glm::vec3 tailPos);

    Ref<NoteField> m_field;
};
