/*
 * Keeps two lists of shared songs: the full one, and the part that passes the present filter, from
 * which the rows are filled. Setting a filter or a search text runs Filter, then Sorting, then
 * Reset, so the rows are rebuilt from a finished list. Both lists point to the same songs, so a
 * number changed through the shown part holds for the full list too. The window above keeps the
 * focus and the last number given away, and must exist before a filter is set.
 */
#include "core/widgets/play_list_wrap.h"

#include "app/resources_file_define.h"
#include "core/widgets/play_list_window.h"
#include "platform/device/culture.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "room/song_order.h"

REFLECT(PlayListWrap, CustomWrap, FIELDS(SortingArrow))

static constexpr int ROWS_IN_VIEW = 5;

void PlayListWrap::OnCreate() {
    CustomWrap::OnCreate();
    m_PlayList = Object().GetInParents<PlayListWindow>(true);
    m_Spring = Object().GetInParents<CustomSpringPanel>(true);
}

void PlayListWrap::OnStart() {
    CustomWrap::OnStart();
    SortingArrow->SetAlpha(0);
}

// The rows stay as they are until SetFilter is called. Songs with the number 0, which SelectAll
// gives to those not chosen, come first.
void PlayListWrap::SetItemInfo(Songs songs) {
    m_ItemInfo = std::move(songs);
    m_SortingType = MusicSortType::NONE;
    std::ranges::stable_sort(m_ItemInfo, {}, [](const Song& song) { return song->PlayListID; });
}

bool PlayListWrap::IsShown(const Song& song) const {
    return std::ranges::find(m_FilterInfo, song) != m_FilterInfo.end();
}

void PlayListWrap::SetFilter(MusicFilter filter) {
    if (m_Spring) m_Spring->Reset();
    // Filter looks at the text first, so an old search would override the chosen filter.
    m_FilterStr.clear();
    m_Filter = filter;
    UpdateItemList();
}

void PlayListWrap::SetFilter(const std::string& text) {
    m_FilterStr = Culture::ToUpper(text);
    m_Filter = MusicFilter::NONE;
    UpdateItemList();
}

void PlayListWrap::UpdateItemList() {
    Filter();
    Sorting();
    Reset();
}

void PlayListWrap::Filter() {
    auto passes = [this](MusicInfo& song) {
        if (!m_FilterStr.empty()) return SongOrder::Matches(song, m_FilterStr);
        if (m_Filter == MusicFilter::NEW) return song.m_Label == "NEW";
        if (m_Filter == MusicFilter::SELECT) return song.m_isSelectedMusic;
        return m_Filter == MusicFilter::NONE || m_Filter == MusicFilter::ALL;
    };
    m_FilterInfo.clear();
    for (const Song& song : m_ItemInfo)
        if (passes(*song)) m_FilterInfo.push_back(song);
    // An empty result counts as all chosen, since all_of is true for no elements.
    m_PlayList->AllCheckMusicList(
        std::ranges::all_of(m_FilterInfo, [](const Song& song) { return song->m_isSelectedMusic; }));
    UpdateLength();
}

void PlayListWrap::UpdateLength() {
    int count = int(m_FilterInfo.size());
    // Rows count downward from 0: seven songs give -6 to 0. One song or none gives -1 to 0, and
    // InitItem switches off the spare row.
    SetRange(std::min(1 - count, -1), 0);
    SetScrollable(count > ROWS_IN_VIEW);
}

void PlayListWrap::Sorting() {
    if (m_SortingType == MusicSortType::NONE)
        SongOrder::SortById(m_FilterInfo, true);
    else if (m_SortingType == MusicSortType::SELECT)
        SongOrder::SortById(m_FilterInfo, m_isDescending);
    else
        SongOrder::Sort(m_FilterInfo, m_SortingType, m_isDescending);
    // The play list itself always stands in playing order.
    if (m_Filter == MusicFilter::SELECT)
        std::ranges::stable_sort(m_FilterInfo, {}, [](const Song& song) { return song->PlayListID; });
}

void PlayListWrap::Sorting(MusicSortType type) {
    using Names = ResourcesFileDefine::ModeSetting;
    // Must come before the new type is stored. A new column starts descending, the same one again
    // turns round: true, false, true.
    m_isDescending = type != m_SortingType || !m_isDescending;
    m_SortingType = type;
    SortingArrow->SetAlpha(1);
    SortingArrow->SetSpriteName(m_isDescending ? Names::SortingArrow_Down : Names::SortingArrow_Up);
    if (auto place = SongOrder::ArrowPlace(type)) SortingArrow->Object().SetLocalPosition(*place);
    SongOrder::Sort(m_FilterInfo, type, m_isDescending);
    DataUpdate();
}

void PlayListWrap::SelectAll(bool isSelect) {
    // Numbers start over at 1 in the order shown. Songs outside the filter keep theirs, so
    // duplicates can arise, which MoveCurrent resolves.
    m_PlayList->PlayListIndex = 0;
    for (const Song& song : m_FilterInfo) {
        song->SetIsSelectedMusic(isSelect);
        song->PlayListID = isSelect ? ++m_PlayList->PlayListIndex : 0;
    }
    Reset();
}

void PlayListWrap::MoveCurrent(int way) {
    auto focused = std::ranges::find(m_FilterInfo, m_PlayList->FocusedMusic());
    if (focused == m_FilterInfo.end()) return;
    int index = int(focused - m_FilterInfo.begin()), count = int(m_FilterInfo.size()), next = index + way;
    if (next < 0 || next >= count) return;
    int &own = m_FilterInfo[size_t(index)]->PlayListID, &other = m_FilterInfo[size_t(next)]->PlayListID;
    // Songs that were numbered by different selections may share a number.
    if (own == other) {
        // With 4 and 4 a swap would change nothing, so the rows are first numbered by position, 1
        // to count.
        for (int i = 0; i < count; ++i) m_FilterInfo[size_t(i)]->PlayListID = i + 1;
        m_PlayList->PlayListIndex = std::max(m_PlayList->PlayListIndex, count);
    }
    std::swap(own, other);
    Sorting();

    // It stays in view.
    int first = m_Panel ? int(std::lrint(m_Panel->Object().LocalPosition().y / float(ItemSize()))) : 0;
    // With the panel three rows up, rows 3 to 7 are in view; a move from 7 to 8 then scrolls by
    // one.
    int last = first + ROWS_IN_VIEW - 1;
    bool canScroll = count > ROWS_IN_VIEW;
    if (canScroll && way < 0 && next < first)
        ScrollRows(next - first);
    else if (canScroll && way > 0 && next > last)
        ScrollRows(next - last);
    DataUpdate();
}

void PlayListWrap::ScrollRows(int rows) {
    if (!m_Panel) return;
    StopScrolling();
    float way = float(rows * ItemSize());
    // The clip offset goes the opposite way to the panel, so the visible cutout stays where it is
    // while the rows move.
    m_Panel->SetClipOffset(m_Panel->ClipOffset() - glm::vec2(0, way));
    m_Panel->Object().SetLocalPosition(m_Panel->Object().LocalPosition() + glm::vec3(0, way, 0));
    Wrap();
}

void PlayListWrap::DeleteCurrentMusic() {
    Song song = m_PlayList->FocusedMusic();
    if (!song || std::erase(m_FilterInfo, song) == 0) return;
    // The full list keeps the song. Of 1, 2, 3 the others stay 1 and 3, which still sorts in
    // playing order.
    song->SetIsSelectedMusic(false);
    song->PlayListID = 0;
    m_PlayList->ForgetFocus();
    Sorting();
    UpdateLength();
    DataUpdate();
    if (m_scroll) m_scroll->RestrictWithinBounds(true);
}

void PlayListWrap::InitItem(SceneObject& row, int, int realIndex) {
    size_t index = size_t(std::abs(realIndex));
    row.SetName(std::to_string(index));
    auto container = row.Get<MusicItemContainer>();
    if (m_ItemInfo.empty() || !container) return;
    if (index < m_FilterInfo.size())
        container->SetInfo(m_FilterInfo[index]);
    else
        container->SetOff();
}
