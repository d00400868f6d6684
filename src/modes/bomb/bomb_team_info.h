#pragma once

enum class TEAM : int;

// What the server says of a team before the song.
struct BombTeamInfo {
    TEAM team{};
    uint32_t life = 0;
    std::array<uint32_t, 3> users{};       // in the order in which they get the bomb
    uint32_t win = 0, draw = 0, lose = 0;  // the fam's matches so far

    bool operator==(const BombTeamInfo&) const = default;
};
