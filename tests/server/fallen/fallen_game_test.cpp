#include "server/fallen/fallen_game.h"

#include "server/play/song_players.h"

namespace {

using FallenRules = SongPlayers;

TEST_F(FallenRules, WhoMissesMostOfAMissionIsInDanger) {
    struct Case {
        uint32_t mode;
        uint8_t missedMost, didWell;
    };
    // Who hits a few notes of a Bubble mission has still done badly, and not missed it.
    for (Case one : {Case{52, 0, 3}, {53, 1, 3}, {24, 0, 3}, {25, 1, 3}}) {
        auto& game = dynamic_cast<Local::FallenGame&>(Begin(one.mode, 6));
        for (uint32_t mission = 1; mission <= 12; ++mission) {
            Report(game, 0, 1, mission, one.didWell);
            Report(game, 1, 1, mission, one.missedMost);
        }
        EXPECT_EQ(game.fallen, std::set<uint32_t>{Player(1).Uid()}) << one.mode;
    }
}

}  // namespace
