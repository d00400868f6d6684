#pragma once
#include "core/sound/music_records.h"

enum class LevelSection : int;
enum class MusicBPMSection : int;
enum class MusicSortType : int;

// What the lists of songs have in common. Songs with equal keys keep their order.
namespace SongOrder {

using Songs = std::vector<std::shared_ptr<MusicInfo>>;

// Descending begins with what people look for first: the longest, fastest and hardest songs, but titles and singers
// from A on. A type without an order of its own changes nothing.
void Sort(Songs& songs, MusicSortType type, bool isDescending);
void SortById(Songs& songs, bool isDescending);
// Whether title or singer contain the text, which is in upper case.
bool Matches(MusicInfo& song, const std::string& upperText);
// The random entry lies in all of them.
bool LiesInBands(const MusicInfo& song, LevelSection level, MusicBPMSection bpm);
// Where the arrow stands among the column heads; none for what has no column.
std::optional<glm::vec3> ArrowPlace(MusicSortType type);

}  // namespace SongOrder
