/*
 * Fills the song page's scrolling list in stages. MusicListUpdate gathers the mode's songs within
 * the chosen bands into m_ItemInfo, Filter copies those that pass into m_FilterInfo, Sorting
 * orders them, and InitItem gives each row its song from Shown. A change restarts only at the
 * stage it concerns: new bands redo everything, a new filter starts from m_ItemInfo, and a new
 * sort column only reorders m_FilterInfo.
 */
#include "room/options/music_list_wrap.h"

#include "app/resources_file_define.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "platform/device/culture.h"
#include "platform/ui/sprite.h"
#include "room/custom_function_rooms.h"
#include "room/options/mode_setting.h"
#include "room/song_order.h"

REFLECT(MusicListWrap, CustomWrap, FIELDS(SortingArrow))
REFLECT(MusicItemSorting, Component, FIELDS(m_Type, m_Target), METHODS(OnClick))

static constexpr int SONGS_IN_VIEW = 5;

void MusicListWrap::OnStart() {
    CustomWrap::OnStart();
    m_hasStarted = true;
    Rebuild();
}

void MusicListWrap::OnEnable() {
    // Does nothing until OnStart has run the base class's start; OnStart then builds the list for
    // the first time.
    if (m_hasStarted) Rebuild();
}

void MusicListWrap::Rebuild() {
    if (Ref<ModeSetting> panel = ModeSetting::Inst())
        MusicListUpdate(panel->m_TempLevelSection, panel->m_TempBPMSection);
}

void MusicListWrap::MusicListUpdate(LevelSection level, MusicBPMSection bpm) {
    GAMEMODE mode = ModeSetting::Inst()->m_TempSelectMode;
    m_ItemInfo = SoundManager::MusicInfoTable()->GetMusicInfo(mode);
    if (!CustomFunction::IsNotUseFiltering(mode))
        std::erase_if(m_ItemInfo, [&](const Song& song) { return !SongOrder::LiesInBands(*song, level, bpm); });
    m_randomEntry = nullptr;
    // The front song is taken as the random entry and kept apart, so filter and sorting can't hide
    // or move it. This has to precede SortById, which could put another song in front.
    if (!CustomFunction::IsNotContainRandomMusic(mode) && !m_ItemInfo.empty()) {
        m_randomEntry = m_ItemInfo.front();
        m_ItemInfo.erase(m_ItemInfo.begin());
    }
    SongOrder::SortById(m_ItemInfo, true);
    m_SortingType = MusicSortType::NONE;
    SortingArrow->SetAlpha(0);
    Refill();
}

void MusicListWrap::SetFilter(MusicFilter filter) {
    m_FilterStr.clear();
    m_Filter = filter;
    Refill();
}

void MusicListWrap::SetFilter(const std::string& text) {
    m_FilterStr = Culture::ToUpper(text);
    m_Filter = MusicFilter::NONE;
    Refill();
}

// Filter rebuilds m_FilterInfo from scratch, so the sorting has to be applied again after it.
void MusicListWrap::Refill() {
    Filter();
    Sorting();
    Reset();
}

// A search text overrides the buttons. HOT shows hot songs if the list has one, otherwise those
// labelled NEW. An empty search lets every song through.
void MusicListWrap::Filter() {
    auto isHot = [](const Song& song) { return song->m_isHotMusic || song->m_Label == "HOT"; };
    bool showsHot = m_Filter == MusicFilter::HOT && std::ranges::any_of(m_ItemInfo, isHot);
    auto passes = [&](const Song& song) {
        if (!m_FilterStr.empty()) return SongOrder::Matches(*song, m_FilterStr);
        if (showsHot) return isHot(song);
        if (m_Filter == MusicFilter::NEW || m_Filter == MusicFilter::HOT) return song->m_Label == "NEW";
        return m_Filter == MusicFilter::NONE || m_Filter == MusicFilter::ALL;
    };
    m_FilterInfo.clear();
    std::ranges::copy_if(m_ItemInfo, std::back_inserter(m_FilterInfo), passes);
    int count = int(Shown().size());
    // Rows count downwards from 0: 12 songs give -11 to 0. With one song or none the lower end
    // stays at -1, and InitItem turns the surplus row off.
    SetRange(std::min(1 - count, -1), 0);
    SetScrollable(count > SONGS_IN_VIEW);
}

void MusicListWrap::Sorting() {
    // HOT has its own order by ranking until a column is chosen; songs of equal rank keep their
    // places. SELECT leaves the order alone.
    if (m_SortingType == MusicSortType::NONE && m_Filter == MusicFilter::HOT)
        std::ranges::stable_sort(m_FilterInfo, {}, [this](const Song& song) {
            return m_isDescending ? -song->m_hotRanking : song->m_hotRanking;
        });
    else if (m_SortingType != MusicSortType::SELECT)
        SongOrder::Sort(m_FilterInfo, m_SortingType, m_isDescending);
}

void MusicListWrap::Sorting(MusicSortType type) {
    using Names = ResourcesFileDefine::ModeSetting;
    // Compared before the new type is stored: a new column starts descending, and choosing it
    // again flips the direction.
    m_isDescending = type != m_SortingType || !m_isDescending;
    m_SortingType = type;
    SortingArrow->SetAlpha(1);
    SortingArrow->SetSpriteName(m_isDescending ? Names::SortingArrow_Down : Names::SortingArrow_Up);
    if (auto place = SongOrder::ArrowPlace(type)) SortingArrow->Object().SetLocalPosition(*place);
    Sorting();
    DataUpdate();
}

// The arrow shows only while its column does.
void MusicListWrap::SetEnableRecordLabel(bool isShown) {
    // The record column takes the place of time and BPM, so their arrow is hidden while it shows.
    if (m_SortingType == MusicSortType::TIME || m_SortingType == MusicSortType::BPM)
        SortingArrow->SetAlpha(isShown ? 0 : 1);
    if (m_SortingType == MusicSortType::RECORD && !isShown) SortingArrow->SetAlpha(0);
    Reset();
}

MusicListWrap::Songs MusicListWrap::Shown() const {
    Songs songs = m_FilterInfo;
    // Inserted after filtering and sorting, so the random entry is always on top.
    if (m_randomEntry) songs.insert(songs.begin(), m_randomEntry);
    return songs;
}

void MusicListWrap::InitItem(SceneObject& row, int, int realIndex) {
    // Indices arrive as 0, -1, -2 because of the range set in Filter; the absolute value is the
    // place in the list.
    size_t index = size_t(std::abs(realIndex));
    row.SetName(std::to_string(index));
    Songs songs = Shown();
    if (index < songs.size())
        row.Get<MusicItemContainer>()->SetInfo(songs[index], m_Filter);
    else
        row.Get<MusicItemContainer>()->SetOff();
}
