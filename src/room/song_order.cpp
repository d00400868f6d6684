/*
 * Sorts and filters the lists of songs. The sorts share one template, which is given a function
 * that takes the key from a song, while the two tests look at a single song and leave the list
 * alone. Nothing is carried over from one call to the next.
 */
#include "room/song_order.h"

#include "core/sound/music_info_table.h"
#include "platform/device/culture.h"
#include "room/music_item.h"

namespace SongOrder {

// Both directions compare strictly, so neither puts one of two equal songs first, and turning the
// direction doesn't turn ties. Texts go through Culture instead of the plain operators.
template <class Key>
static void SortBy(Songs& songs, bool isDescending, Key key) {
    std::ranges::stable_sort(songs, [&](const auto& a, const auto& b) {
        auto x = key(*a), y = key(*b);
        if constexpr (std::is_same_v<decltype(x), std::string>)
            return isDescending ? Culture::Compare(x, y) > 0 : Culture::Compare(x, y) < 0;
        else
            return isDescending ? x > y : x < y;
    });
}

void Sort(Songs& songs, MusicSortType type, bool isDescending) {
    switch (type) {
        case MusicSortType::LABEL:
            return SortBy(songs, isDescending, [](MusicInfo& song) { return song.m_Label; });
        // The flag is turned round for texts: descending asks SortBy for the ascending order, A
        // before Z.
        case MusicSortType::TITLE:
            return SortBy(songs, !isDescending, [](MusicInfo& song) { return song.Title(); });
        case MusicSortType::SINGER:
            return SortBy(songs, !isDescending, [](MusicInfo& song) { return song.Singer(); });
        case MusicSortType::TIME:
            return SortBy(songs, isDescending, [](MusicInfo& song) { return song.Time(); });
        case MusicSortType::BPM:
            return SortBy(songs, isDescending, [](MusicInfo& song) { return song.m_BPM; });
        case MusicSortType::LEVEL:
            return SortBy(songs, isDescending, [](MusicInfo& song) { return song.m_Level; });
        case MusicSortType::RECORD:
            return SortBy(songs, isDescending, [](MusicInfo& song) { return song.Record; });
        case MusicSortType::SELECT:
            return SortBy(songs, isDescending, [](MusicInfo& song) { return song.m_SortingID; });
        case MusicSortType::NONE:
            break;
    }
}

void SortById(Songs& songs, bool isDescending) {
    SortBy(songs, isDescending, [](MusicInfo& song) { return song.m_ID; });
}

// An empty text is found at position 0, so it matches whatever the song is.
bool Matches(MusicInfo& song, const std::string& upperText) {
    return Culture::ToUpper(song.Title()).find(upperText) != std::string::npos ||
           Culture::ToUpper(song.Singer()).find(upperText) != std::string::npos;
}

bool LiesInBands(const MusicInfo& song, LevelSection level, MusicBPMSection bpm) {
    constexpr int TEMPO_FROM[] = {60, 90, 110, 130, 150, 170, 200, std::numeric_limits<int>::max()};
    // This has to come first, as a tempo of 0 would fall out of the lowest band.
    if (song.m_Level == 0 && song.m_BPM == 0) return true;
    // A section of value 2 gives band 1, from 90 up to but not including 110. A value of 0 wraps
    // round, and band + 1 is 0 again and passes the first test, so the comparison with RANDOM is
    // needed too.
    if (size_t band = size_t(bpm) - 1; band + 1 < std::size(TEMPO_FROM) && bpm > MusicBPMSection::RANDOM)
        if (song.m_BPM < TEMPO_FROM[band] || song.m_BPM >= TEMPO_FROM[band + 1]) return false;
    if (level <= LevelSection::RANDOM) return true;
    if (level <= LevelSection::Level10) return song.m_Level == int(level);
    // Sections from here on hold two levels: Level3_4 gives 3 and 4, the next value 5 and 6.
    int lower = 3 + 2 * (int(level) - int(LevelSection::Level3_4));
    return song.m_Level == lower || song.m_Level == lower + 1;
}

std::optional<glm::vec3> ArrowPlace(MusicSortType type) {
    static const std::map<MusicSortType, float> PLACES = {{MusicSortType::LABEL, -446}, {MusicSortType::TITLE, -235},
                                                          {MusicSortType::SINGER, 32},  {MusicSortType::TIME, 233},
                                                          {MusicSortType::BPM, 354},    {MusicSortType::LEVEL, 470},
                                                          {MusicSortType::SELECT, 470}, {MusicSortType::RECORD, 280}};
    auto place = PLACES.find(type);
    if (place == PLACES.end()) return {};
    return glm::vec3(place->second, 216, 0);
}

}  // namespace SongOrder
