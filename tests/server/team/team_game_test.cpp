#include "server/team/team_game.h"

#include "server/rooms/rooms_fixture.h"

namespace {

using namespace Local;

// A game whose clients report their totals, and that passes each report on.
class GameOfTotals : public TeamGame {
public:
    using TeamGame::TeamGame;
    std::vector<std::string> judged;  // number of the mission, and what each has gained in it

protected:
    bool ReportsTotals() const override { return true; }
    void TellScore(const Performance& dancer, const ScoreReport& report) override {
        SongGame::TellScore(dancer, report);
    }
    void Judge(uint32_t mission, const Entries& entries) override {
        std::string text = fmt::format("{}:", mission);
        for (const Entry& entry : entries) text += fmt::format(" {}", entry.gain);
        judged.push_back(text);
    }
};

// Two people, played by the test, and a spectator who hears what all are told.
TEST_F(ServerRooms, ATeamGameTakesTotalsAndMayPassEachReportOn) {
    Room& room = Computers().OpenRoom(1, {.mode = 9}, 3, {.getsReady = false, .starts = false});
    std::vector<std::string> told;
    for (Member& member : room.members) member.ear = nullptr;
    Member& watcher = room.members.back();
    watcher.role = Role::Spectator;
    watcher.ear = [&told](uint16_t type, BodyReader body) {
        if (type != 346) return;
        body.Raw(3);  // the mode and the kind of message
        int slot = body.U8();
        uint32_t mission = body.U32();
        told.push_back(fmt::format("{} {} {}", slot, mission, body.U32()));
    };
    auto game = std::make_shared<GameOfTotals>(room, Style::Bubble);
    room.game = game;
    for (int slot : {0, 1}) game->OnLoaded(*room.InSlot(Role::Player, slot));
    ASSERT_TRUE(PumpUntil([&] { return game->IsRunning(); }, 12));

    auto report = [&](int slot, uint32_t mission, uint32_t total) {
        std::vector<uint8_t> bytes = BodyWriter().U32(mission).U32(total).U8(3).U32(9).Bytes();
        BodyReader body(bytes);
        game->OnMessage(*room.InSlot(Role::Player, slot), 1, body);
    };
    report(0, 1, 100), report(1, 1, 300);
    report(0, 0, 150);  // between the missions
    report(0, 2, 180), report(1, 2, 300);
    EXPECT_THAT(game->judged, testing::ElementsAre("1: 100 300", "2: 80 0"));
    EXPECT_THAT(told, testing::ElementsAre("0 1 100", "1 1 300", "0 0 150", "0 2 180", "1 2 300"));
}

}  // namespace
