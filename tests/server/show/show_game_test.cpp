/*
 * Plays a show game of three teams with scripted messages and checks who wins the beats on the
 * board. The fixture opens a room of computers, silences them and turns the last into a spectator,
 * whose ear writes each score message down as text. The test then puts up beats, reports four
 * missions and compares the whole list of texts.
 */
#include <gmock/gmock.h>

#include "server/rooms/rooms_fixture.h"
#include "server/show/show_game.h"

namespace {

using namespace Local;

// Four people of three teams, played by the test, and a spectator who hears what all are told.
class ShowRules : public ServerRooms {
protected:
    ShowRules() : room(Computers().OpenRoom(1, {.mode = 14}, 5, {.getsReady = false, .starts = false})) {
        constexpr uint8_t TEAMS[] = {1, 2, 1, 3, 0};
        for (Member& member : room.members) {
            member.team = TEAMS[member.slot];
            member.ear = nullptr;
        }
        Member& watcher = Player(4);
        watcher.role = Role::Spectator;
        watcher.ear = [this](uint16_t type, BodyReader body) {
            if (type == 346) Hear(body);
        };
        // The room must hold the game before the players report that they have loaded; the game
        // runs only some time after all four have.
        game = std::dynamic_pointer_cast<ChannelGame>(Rooms().Modes.at(14).makeGame(room));
        room.game = game;
        for (int slot = 0; slot < 4; ++slot) game->OnLoaded(Player(slot));
        EXPECT_TRUE(PumpUntil([this] { return game->IsRunning(); }, 12));
    }
    Member& Player(int slot) { return *std::ranges::find(room.members, slot, &Member::slot); }
    void Ask(int slot) {
        BodyReader body({});
        game->OnMessage(Player(slot), 1, body);
    }
    // Reports one mission for all four players, in the order of their slots.
    void Dance(uint32_t mission, std::array<uint32_t, 4> gains) {
        for (size_t slot = 0; slot < gains.size(); ++slot) {
            std::vector<uint8_t> report = BodyWriter().U32(mission).U32(gains[slot]).U8(3).U32(9).Bytes();
            BodyReader body(report);
            game->OnMessage(Player(int(slot)), 2, body);
        }
    }
    // The board and what is announced; of an outcome also the winner, and each team's score and beats.
    void Hear(BodyReader& body) {
        body.U16();
        bool isOutcome = body.U8() == 2;
        // The numbers are read into variables first, because the order in which a call's arguments
        // are evaluated isn't fixed.
        uint32_t board = body.U32(), beats = body.U32();
        std::string text = fmt::format("{} {}", board, beats);
        if (isOutcome) {
            text += fmt::format(" won by {}:", body.U8());
            for (int i = 0; i < 6; ++i) text += fmt::format(" {}", body.U32());
        }
        told.push_back(text);
    }

    Room& room;
    std::shared_ptr<ChannelGame> game;
    std::vector<std::string> told;
};

TEST_F(ShowRules, TheBestTeamTakesTheBoardAndADrawLeavesItThere) {
    Ask(0);
    Ask(1);  // puts nothing on top
    game->OnSpectatorMessage(Player(4), 1);
    Dance(1, {100, 150, 100, 0});
    Dance(2, {30, 70, 40, 0});
    Dance(3, {0, 0, 0, 9});
    Dance(4, {0, 0, 0, 0});
    // Mission 1 gives team 1 100 + 100 against 150, and so the 10 on the board. In mission 2 both
    // gain 70, nobody wins (0), and the board grows to 20. Team 3 takes those 20 with a gain of 9,
    // since the gains of the mission count and not the totals. A mission in which nobody gains is
    // a draw too.
    EXPECT_THAT(told,
                testing::ElementsAre("10 10", "10 10 won by 1: 200 150 0 10 0 0", "20 10 won by 0: 270 220 0 10 0 0",
                                     "10 20 won by 3: 270 220 9 10 0 20", "20 10 won by 0: 270 220 9 10 0 20"));
}

}  // namespace
