#pragma once
#include "room/music_item.h"

class PlayListWindow;
class PlayListWrap;
class PlayList_Checker;

// A song in the play list window, with a box to choose it.
class PlayList_MusicItem : public MusicItem {
    COMPONENT(PlayList_MusicItem)
public:
    void OnCreate() override;
    void Setting(Song info, MusicFilter filter) override;
    void OnClick() override;
    void SelectItem();  // or no longer
    void SetActiveChecker(bool enable);

private:
    Ref<PlayList_Checker> Checker();

    Ref<PlayListWrap> m_PlayListWrap;
    Ref<PlayListWindow> m_PlayListWindow;
    Ref<PlayList_Checker> m_Checker;
};

class PlayList_Checker : public Component {
    COMPONENT(PlayList_Checker)
public:
    void OnClick();
    void AcitiveChecker(bool enable);  // the tick
};

// The head of a column: a tap sorts the list by it.
class PlayList_MusicItemSorting : public Component {
    COMPONENT(PlayList_MusicItemSorting)
public:
    void OnClick();

private:
    MusicSortType m_Type = MusicSortType::NONE;
    Ref<PlayListWrap> m_Target;
};
