#pragma once
#include "support/song_world.h"

// What every mode and game must survive: players who leave, pauses, a plain device, a server that says too little or
// too much. A game joins with its name, a SongWorld or a kind of it, and what differs from a plain dance:
//
//     SURVIVES(BombClassic, BombWorld, .mode = GAMEMODE::BOMB_CLASSIC, .questions = 1, .needsAnswer = true)
//
// Each hardship is a case of its own, such as BombClassicSurvives.Pauses.
#define SURVIVES(name, World, ...) \
    [[maybe_unused]] static const bool name##Survives = JoinHardships<World>(#name, __FILE__, __LINE__, {__VA_ARGS__});

// A game as the hardships know it.
struct GameAtRisk {
    using Condition = std::function<bool()>;
    using Moment = std::function<bool(SongWorld& world)>;

    GAMEMODE mode;
    int computers = 5;
    uint32_t song = 4;              // a short one
    std::vector<std::string> only;  // these hardships, where the others are tested more closely or with another game

    // ---- How it is played
    // Until the condition holds. False when it takes longer than so many seconds.
    std::function<bool(SongWorld& world, const Condition& condition, double limit)> play = Dance;
    // Rounds or questions will do as well: it only has to grow. The end is shortly before it is over.
    std::function<double(SongWorld& world)> progress = [](SongWorld&) { return SongWorld::PlayLength(); };
    double middle = 20, end = 55;
    std::vector<double> pauses{8, 13, 16, 22, 34, 38};
    double leadIn = 6;  // seconds that cover what comes before it, and its beginning

    // ---- The shows in it
    Moment isDanceTime = IsInTheLight;  // none: it has no dance time
    uint32_t songWithDanceTime = 7;     // the short one has none in the Classic style
    Moment isCeremony;                  // between its end and the result

    // ---- What is expected of it
    std::function<void(SongWorld& world)> expectPlaying;  // while it is played, of whoever plays or watches
    std::vector<std::string> ownObjects;                  // they must be gone afterwards
    bool needsStage = false;                              // also for those who have switched stages off

    // ---- Those who leave
    // The other teams, or all where there are none. Replaced where that happens in steps or shows who has won.
    std::function<void(SongWorld& world)> othersLeave = OthersLeave;
    double endsWithin = 150;  // seconds from then to the result: a game of teams is over

    // ---- What the server says
    size_t questions = 0;                     // that the mode asks it while it loads, those who watch too
    bool needsAnswer = false;                 // or the player is led back to the lobby
    std::vector<BodyWriter> strangeMessages;  // of the mode, from the sub-type on

    static bool Dance(SongWorld& world, const Condition& condition, double limit);
    static bool IsInTheLight(SongWorld& world);
    static void OthersLeave(SongWorld& world);
};

using WorldAtRisk = std::function<std::shared_ptr<SongWorld>(const SongWorld::Options& room)>;
bool JoinHardships(const std::string& name, const char* file, int line, GameAtRisk game, WorldAtRisk makeWorld);

template <class World>
bool JoinHardships(const std::string& name, const char* file, int line, GameAtRisk game) {
    auto makeWorld = [](const SongWorld::Options& room) {
        return std::make_shared<World>(room, SongWorld::Start::Later);
    };
    return JoinHardships(name, file, line, std::move(game), makeWorld);
}
