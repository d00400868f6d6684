#pragma once
#include "core/sound/music_records.h"
#include "data/tables/ordered_map.h"

// Which songs the record pages list, and in which order. In each group the first flag stands for all, and is set
// exactly while no other one is.
struct SongFilter {
    using Songs = std::vector<std::shared_ptr<MusicInfo>>;
    enum Order { NEWEST, HIGH_REWARD, LOW_REWARD };

    std::array<bool, 8> BPM{true};     // up to 90, 110, 130, 150, 170 and 200, and above
    std::array<bool, 11> Level{true};  // 1 to 10
    std::array<bool, 5> Record{true};  // the player's grade, 0 to 3
    std::string text;                  // in lower case
    int order = NEWEST;

    static void Set(std::span<bool> group, size_t index, bool isSet);

    // The songs are given by their numbers, the highest first.
    Songs Apply(const Songs& songs, const OrderedMap<int, int>& rewards) const;

private:
    bool Passes(MusicInfo& song) const;
};
