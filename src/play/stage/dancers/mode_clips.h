#pragma once
#include "avatar/animation/animation_types.h"

enum class GAMEMODE : int;

// A clip that a mode's dancers load besides their dances.
struct ModeClip {
    enum class Source {
        Dance,     // the mode's dance of this type
        BySide,    // the same, with a clip for the left and one for the right
        ByCouple,  // by side, and by whether the partner is grown up
        Ready,     // the usual pose between dances
        Motion,    // the body's own, by its name
        Emote,
    };

    const char* slot;
    DANCETYPE type{};
    Source source = Source::Dance;
    const char* name = nullptr;  // of a motion or emote
};

struct GenericClips {
    const char* controller;
    std::vector<ModeClip> clips;
};

namespace ModeClips {

bool HasDances(GAMEMODE mode);                             // and so the poses between them
std::span<const ModeClip> BesideDances(GAMEMODE mode);     // in the dances' own controller
const GenericClips* OfGeneric(GAMEMODE mode, bool isNPC);  // null for a mode without a generic controller

}  // namespace ModeClips
