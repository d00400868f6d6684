#pragma once
#include "data/tables/ordered_map.h"

enum class DANCETYPE : int;
enum class FIGURE : int;
struct DanceInfo;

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

// What the avatars of a mode's games do, besides the dances that all modes share.
struct ModeDancers {
    using Dances = OrderedMap<DANCETYPE, OrderedMap<FIGURE, std::shared_ptr<DanceInfo>>>;
    enum class Djs { None, AsOpponent, AsShow };
    enum class PartyMotions { Quiz, BoardGame, None };

    const Dances* dances = nullptr;                  // a table of the mode's own
    std::vector<ModeClip> clips;                     // in the dances' controller
    std::optional<GenericClips> generic;             // a second controller, for what isn't danced
    std::optional<GenericClips> genericOfNpcs;       // where it differs
    bool havePoses = true;                           // between their dances
    bool openInPose = true;                          // Bubble: or the mode has an opening of its own
    bool danceByGender = false;                      // as a man or a woman, whatever their figure
    bool canBeSlimes = false;                        // the others, for players who want to see no avatars but their own
    bool wearTeamBadges = false;                     // beside their names
    Djs djs = Djs::None;                             // who may go by the player's name, and have lines of their own
    PartyMotions partyMotions = PartyMotions::Quiz;  // in games without a song

    static ModeDancers OfDuel();  // they provoke each other, and one wins
};
