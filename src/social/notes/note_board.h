#pragma once
#include "net/request/reply.h"
#include "platform/scene/scene_object.h"

class TalkSorting;
struct TalkInfo;

// A board of notes in a window. Guest books, couples' talk and fams' boards derive from it: they hand it the notes that
// are theirs, and say who may delete one and how the server is asked.
class NoteBoard : public Component {
    COMPONENT(NoteBoard)
public:
    void OnCreate() override;
    void RemoveAll();
    void MoveTop();
    void ResetSpring();  // the list is where it was springing to

    void Delete(uint64_t talkUID);
    virtual bool MayDelete(const TalkInfo& note) const = 0;
    virtual void ReadOldTalk(uint64_t below) = 0;

protected:
    virtual Reply AskDelete(uint64_t talkUID) = 0;
    virtual void Changed() {}  // other notes are shown now

    Ref<TalkSorting> m_TalkSort;

private:
    std::map<uint64_t, Reply> m_deletions;  // by note
};
