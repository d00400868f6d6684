#pragma once

struct MusicInfo;

// Which songs a mode is danced to.
struct ModeSongs {
    using Test = std::function<bool(const MusicInfo&)>;

    // What the songs of one random draw must pass, in place of the tempo and the level that the room asks for.
    Test (*fitting)() = nullptr;
    bool areAllFitting = false;  // players can't choose others either
};
