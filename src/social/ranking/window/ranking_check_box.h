#pragma once
#include "platform/scene/component.h"
#include "social/ranking/window/song_filter.h"

class Label;

#define SONG_GROUP_LIST(X) X(BPM, 0) X(Level, 1) X(Record, 2)
ENUM(SongGroup, SONG_GROUP_LIST)

// A tick of the panel: one tempo band, level or grade, or with the index 0 all of them.
class Ranking_CheckBox_Item : public Component {
    COMPONENT(Ranking_CheckBox_Item)
public:
    void OnClick();
    void Refresh(std::span<const bool> flags);

    SongGroup Group{};
    int Index = 0;

private:
    Ref<SceneObject> m_Check;
};

// Narrows the songs down by tempo, level and the player's grade. Nothing changes until it is confirmed.
class Ranking_CheckBox : public Component {
    COMPONENT(Ranking_CheckBox)
public:
    void OnStart() override;
    void Open();
    void Confirm();
    void Cancel();
    void Toggle(SongGroup group, int index);

private:
    std::span<bool> Flags(SongGroup group);
    void Refresh();

    Ref<SceneObject> m_Container;
    Ref<Label> m_FilterLabel;
    SongFilter m_songs;  // while it is open
};
