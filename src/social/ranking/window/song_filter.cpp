/*
 * Narrows a list of songs by tempo, level, grade and typed text, and sorts what is left by reward
 * if the order asks for it. Set keeps a group of flags consistent, Passes tests one song against
 * all groups and the text, and Apply runs Passes over the list.
 */
#include "social/ranking/window/song_filter.h"

#include "platform/device/culture.h"

void SongFilter::Set(std::span<bool> group, size_t index, bool isSet) {
    if (index == 0) std::ranges::fill(group, false);
    if (index != 0) group[index] = isSet;
    group[0] = std::ranges::none_of(group.subspan(1), std::identity());
}

static size_t TempoBand(int bpm) {
    constexpr int HIGHEST[] = {90, 110, 130, 150, 170, 200};
    // The first bound that isn't below bpm decides: 110 gives 2, 111 gives 3, and 201 lies past
    // the last bound and gives 7.
    return 1 + size_t(std::ranges::lower_bound(HIGHEST, bpm) - HIGHEST);
}

// What lies outside a group's numbers passes only with all.
template <size_t Size>
static bool IsWanted(const std::array<bool, Size>& group, size_t index) {
    return group[0] || (index >= 1 && index < Size && group[index]);
}

bool SongFilter::Passes(MusicInfo& song) const {
    if (!IsWanted(BPM, TempoBand(song.m_BPM)) || !IsWanted(Level, size_t(song.m_Level)) ||
        !IsWanted(Record, size_t(song.Record + 1)))
        return false;
    auto contains = [this](const std::string& name) { return Culture::ToLower(name).find(text) != std::string::npos; };
    return text.empty() || contains(song.Title()) || contains(song.Singer());
}

SongFilter::Songs SongFilter::Apply(const Songs& songs, const OrderedMap<int, int>& rewards) const {
    Songs wanted;
    for (const auto& song : songs)
        if (Passes(*song)) wanted.push_back(song);
    if (order != HIGH_REWARD && order != LOW_REWARD) return wanted;
    for (const auto& song : wanted) song->Reward = rewards.get(song->m_ID);
    // Songs with equal rewards keep the order in which they were given, which a plain sort
    // wouldn't promise.
    std::ranges::stable_sort(wanted, [this](const auto& a, const auto& b) {
        return order == HIGH_REWARD ? a->Reward > b->Reward : a->Reward < b->Reward;
    });
    return wanted;
}
