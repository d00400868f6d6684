/*
 * Holds the songs in three stages: all of them sorted, those inside the chosen bands, and those
 * that also match the search. Each stage is built from the one before, and the rows read only the
 * last. Sorting renews just the first two, so its caller has to search afterwards before the rows
 * change. A row that is clicked hands its song to the menu, which keeps the choice; the rows ask
 * the menu whether they are the chosen one.
 */
#include "games/ruradivove/menu/keynote_list.h"

#include "app/resources_file_define.h"
#include "core/sound/music_info_table.h"
#include "games/ruradivove/menu/menu_scene_controller.h"
#include "platform/device/chance.h"
#include "platform/device/culture.h"
#include "platform/ui/sprite.h"
#include "room/song_order.h"

REFLECT(KeynoteList, CustomWrap, FIELDS(SortingArrow))
REFLECT(KeynoteDataContainer, MusicItem, FIELDS(randomBPMImage, randomLevelImage),
        METHODS(ActiveBPMPanel, ActiveLevelPanel))

using Names = ResourcesFileDefine::ModeSetting;

void KeynoteList::SetSongs(Songs songs) {
    m_songs = std::move(songs);
    Reorder();
    Search("");
}

void KeynoteList::Sorting(MusicSortType type) {
    // Another column starts descending, the same one again turns round. LABEL is preset as
    // descending, so choosing it first gives ascending.
    m_isDescending = type != m_SortingType || !m_isDescending;
    m_SortingType = type;
    SortingArrow->SetSpriteName(m_isDescending ? Names::SortingArrow_Down : Names::SortingArrow_Up);
    if (auto place = SongOrder::ArrowPlace(type)) SortingArrow->Object().SetLocalPosition(*place);
    Reorder();
}

// Texts run from Z to A first here, like everything else.
void KeynoteList::Reorder() {
    // Without a first entry, begin() + 1 below would lie past the end.
    if (m_songs.empty()) return;
    Songs songs(m_songs.begin() + 1, m_songs.end());
    bool isText = m_SortingType == MusicSortType::TITLE || m_SortingType == MusicSortType::SINGER;
    if (m_SortingType == MusicSortType::LABEL)
        SongOrder::SortById(songs, m_isDescending);
    else
        SongOrder::Sort(songs, m_SortingType, m_isDescending != isText);
    // Only the places from 1 on are written back, so the random entry stays at 0.
    std::ranges::move(songs, m_songs.begin() + 1);
    m_filtered.clear();
    std::ranges::copy_if(m_songs, std::back_inserter(m_filtered),
                         [this](const Song& song) { return SongOrder::LiesInBands(*song, levelSection, bpmSection); });
}

void KeynoteList::Search(const std::string& text) {
    // Show gets a copy, so m_filtered stays whole for the next search.
    if (text.empty()) return Show(m_filtered);
    Songs found;
    std::ranges::copy_if(m_filtered, std::back_inserter(found), [upper = Culture::ToUpper(text)](const Song& song) {
        return SongOrder::Matches(*song, upper);
    });
    Show(std::move(found));
}

void KeynoteList::Show(Songs songs) {
    constexpr int SONGS_IN_VIEW = 5;
    m_shown = std::move(songs);
    randomMusicIndex = 0;
    int count = int(m_shown.size());
    // Rows count downwards: 8 songs give -7 to 0. None or one gives -1 to 0, and InitItem turns
    // off the row that has no song.
    SetRange(std::min(1 - count, -1), 0);
    SetScrollable(count > SONGS_IN_VIEW);
    Reset();
}

// The first place is the random entry's own.
KeynoteList::Song KeynoteList::PickRandomMusicData() {
    int count = int(m_shown.size());
    if (count == 0) return nullptr;
    // Two entries always give 1, a single one gives 0. From three on there are at least two places
    // to draw from, so the loop can end.
    int drawn = std::min(1, count - 1);
    if (count > 2) do
            drawn = Chance::Int(1, count);
        while (drawn == randomMusicIndex);
    randomMusicIndex = drawn;
    const Song& song = m_shown[size_t(drawn)];
    // An entry with ID 0 is the random one itself. Callers take null as nothing to play.
    return song->m_ID != 0 ? song : nullptr;
}

KeynoteList::Song KeynoteList::Find(int id) const {
    // Looks through all songs, since a room may name one that the bands or the search hide here.
    auto song = std::ranges::find(m_songs, id, &MusicInfo::m_ID);
    return song == m_songs.end() ? nullptr : *song;
}

void KeynoteList::InitItem(SceneObject& row, int, int realIndex) {
    auto index = size_t(std::abs(realIndex));
    row.SetName(std::to_string(index));
    Ref<MusicItemContainer> container = row.Get<MusicItemContainer>();
    index < m_shown.size() ? container->SetInfo(m_shown[index]) : container->SetOff();
}

// ---- A song

void KeynoteDataContainer::Setting(Song info, MusicFilter filter) {
    // The base comes first: info is moved away, and everything below reads m_Info.
    MusicItem::Setting(std::move(info), filter);
    Ref<MenuSceneController> menu = Object().GetInParents<MenuSceneController>(true);
    ShowFocus(menu->IsChosen(*m_Info));
    if (m_Info->m_ID != 0) return;
    randomBPMImage->SetSpriteName(Names::RandomBPM(int(menu->Songs().bpmSection)));
    randomLevelImage->SetSpriteName(Names::RandomLevel(int(menu->Songs().levelSection)));
}

void KeynoteDataContainer::ActiveBPMPanel() {
    Object().GetInParents<MenuSceneController>()->ActiveBPMPanel();
}

void KeynoteDataContainer::ActiveLevelPanel() {
    Object().GetInParents<MenuSceneController>()->ActiveLevelPanel();
}

void KeynoteDataContainer::OnClick() {
    Object().GetInParents<MenuSceneController>()->SetSelectMusic(m_Info, true);
}
