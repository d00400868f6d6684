#pragma once
#include "core/widgets/custom_wrap.h"
#include "room/music_item.h"

class PlayListWindow;

// The songs of the play list window: all that the game has, of which it shows some.
class PlayListWrap : public CustomWrap {
    COMPONENT(PlayListWrap)
public:
    using Song = std::shared_ptr<MusicInfo>;
    using Songs = std::vector<Song>;

    void OnCreate() override;
    void OnStart() override;

    void SetItemInfo(Songs songs);
    const Songs& MusicInfoList() const { return m_ItemInfo; }
    const Songs& Shown() const { return m_FilterInfo; }
    bool IsShown(const Song& song) const;

    void SetFilter(MusicFilter filter);
    void SetFilter(const std::string& text);
    void Sorting();                    // again, after the list has changed
    void Sorting(MusicSortType type);  // by a column; a second time the other way round
    void SelectAll(bool isSelect);     // of those that are shown

    // The song that the window has in focus moves by one place.
    void MoveUp() { MoveCurrent(-1); }
    void MoveDown() { MoveCurrent(1); }
    void DeleteCurrentMusic();

    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    void UpdateItemList();
    void Filter();
    void UpdateLength();
    void MoveCurrent(int way);
    void ScrollRows(int rows);  // below 0 upward

    Songs m_ItemInfo, m_FilterInfo;
    MusicFilter m_Filter = MusicFilter::ALL;
    std::string m_FilterStr;  // in upper case
    MusicSortType m_SortingType = MusicSortType::NONE;
    bool m_isDescending = false;
    Ref<Sprite> SortingArrow;
    Ref<PlayListWindow> m_PlayList;
    Ref<CustomSpringPanel> m_Spring;
};
