#pragma once
#include "core/widgets/custom_wrap.h"
#include "room/music_item.h"

enum class LevelSection : int;
enum class MusicBPMSection : int;

// The songs of the option panel's mode: cut down to the bands, then filtered, then sorted. The entry for a random song
// stays first through all of that.
class MusicListWrap : public CustomWrap {
    COMPONENT(MusicListWrap)
public:
    using Song = std::shared_ptr<MusicInfo>;
    using Songs = std::vector<Song>;

    void OnStart() override;
    void OnEnable() override;

    void MusicListUpdate(LevelSection level, MusicBPMSection bpm);
    void SetFilter(MusicFilter filter);
    void SetFilter(const std::string& text);
    void Sorting(MusicSortType type);  // by a column; a second time the other way round
    void SetEnableRecordLabel(bool isShown);
    Songs Shown() const;

    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

private:
    void Rebuild();
    void Refill();
    void Filter();
    void Sorting();

    Song m_randomEntry;  // none in a mode without one
    Songs m_ItemInfo, m_FilterInfo;
    MusicFilter m_Filter = MusicFilter::ALL;
    std::string m_FilterStr;  // in upper case
    MusicSortType m_SortingType = MusicSortType::NONE;
    bool m_isDescending = false;
    bool m_hasStarted = false;
    Ref<Sprite> SortingArrow;
};

// The head of a column.
class MusicItemSorting : public Component {
    COMPONENT(MusicItemSorting)
public:
    void OnClick() { m_Target->Sorting(m_Type); }

private:
    MusicSortType m_Type = MusicSortType::NONE;
    Ref<MusicListWrap> m_Target;
};
