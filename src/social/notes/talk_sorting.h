#pragma once
#include "platform/scene/scene_object.h"

class CustomSpringPanel;
class NoteBoard;
class Panel;
struct TalkInfo;

// A column of notes in balloons, the newest on top, in a scrolled panel. Pulling it up beyond its end, or the button
// there, asks the board for older ones.
class TalkSorting : public Component {
    COMPONENT(TalkSorting)
public:
    using Note = std::shared_ptr<TalkInfo>;

    void OnStart() override;
    void OnEnable() override { Reposition(); }

    void AddInfo(const Note& note);
    void RemoveInfo(uint64_t uid);
    void RemoveAll();
    void MoveTop();
    std::vector<Note> Notes() const;  // as they are shown

    void ReadOldTalk();
    void Reposition();
    void RepositionReadButton();  // closes the gap of a note that is gone

protected:
    // Where the notes begin; a list with something above them places that first.
    virtual float LayOutHead(bool closesGap) { return TOP; }

    static constexpr float TOP = 620;

private:
    struct TalkSortingItem {
        Note note;
        Ref<SceneObject> object;
        float height = 0;
    };

    float LayOut(float y);
    void PlaceReadButton(float y);
    void Finish();

    Ref<SceneObject> m_Obj;         // the balloon that is copied for each note
    Ref<SceneObject> m_ReadButton;  // asks for older ones
    Ref<Panel> m_ScrollPanel;
    std::vector<TalkSortingItem> m_Talk;
};
