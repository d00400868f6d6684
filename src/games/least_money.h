#pragma once

// What a money table's row asks of each player; none when the table lacks it.
std::optional<int> LeastMoney(const auto& row) {
    return row ? std::optional(row->minimumMoney) : std::nullopt;
}
