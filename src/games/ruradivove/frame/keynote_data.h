#pragma once
#include "core/sound/music_records.h"

// The song that has been chosen in the menu, for the game that follows.
struct KeynoteData {
    static inline std::shared_ptr<MusicInfo> Info;
    static inline std::string Keynote;  // the name of its chart
    static inline eLevelOfDifficulty Difficulty = eLevelOfDifficulty::None;

    // The menu clears both: games run at the song's pace, and hits cost the same in every song.
    static inline bool OnDifficulty = true;
    static inline bool FixSpeed = true;

    static void Choose(std::shared_ptr<MusicInfo> info) {
        Keynote = info->m_Keynote;
        Difficulty = info->m_Difficulty;
        Info = std::move(info);
    }
    static void Clear() {
        Info = nullptr;
        Keynote.clear();
        Difficulty = eLevelOfDifficulty::None;
    }

    // What a strike costs, in tens of attack points.
    static int AttackRate() { return OnDifficulty ? int(Difficulty) : 2; }
};
