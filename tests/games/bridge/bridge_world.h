#pragma once
#include "server/bridge/bridge_game.h"
#include "support/song_world.h"

// The bridge, from the room to its result.
struct BridgeWorld : SongWorld {
    BridgeWorld(Options options, Start start, uint8_t mostRounds = 2);
    explicit BridgeWorld(int computers = 3, uint8_t mostRounds = 12)
        : BridgeWorld(Options{.computers = computers}, Start::Later, mostRounds) {
        Launch();
    }
    static Options ForTheBridge(Options options);

    Local::BridgeGame& Bridge() { return dynamic_cast<Local::BridgeGame&>(*Room().game); }

    // Whatever is asked, the player touches the digits of this answer, or of the right one.
    static void Answer(SongWorld& world, const std::string& answer);
    static bool AnswerAll(SongWorld& world, const std::function<bool()>& condition, double limit);
    static bool IsAsked(Bench& bench);
    static int RoundShown();
};
