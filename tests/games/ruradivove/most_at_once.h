#pragma once
#include <algorithm>
#include <utility>
#include <vector>

// How many are under way at a time, at most. Each has a start and an end.
inline int MostAtOnce(const std::vector<std::pair<float, float>>& ways) {
    int most = 0;
    for (auto [start, end] : ways) {
        auto isUnderWay = [start](const auto& way) { return way.first <= start && start < way.second; };
        most = std::max(most, int(std::ranges::count_if(ways, isUnderWay)));
    }
    return most;
}
