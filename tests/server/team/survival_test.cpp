#include <gmock/gmock.h>

#include "server/play/channel_game.h"
#include "server/rooms/rooms_fixture.h"

namespace {

using namespace Local;

constexpr uint32_t NIGHT_FERRY = 19;  // of 18 missions

// Two people against two, played by the test, and two spectators: one hears what all are told, one counts as a person.
class SurvivalRules : public ServerRooms {
protected:
    SurvivalRules()
        : room(Computers().OpenRoom(1, {.mode = 3, .song = NIGHT_FERRY}, 6, {.getsReady = false, .starts = false})) {
        for (Member& member : room.members) {
            member.team = uint8_t(member.slot % 2 + 1);
            member.ear = nullptr;
        }
        Player(5).role = Role::Spectator;
        Member& watcher = Player(4);
        watcher.role = Role::Spectator;
        watcher.ear = [this](uint16_t type, BodyReader body) {
            if (type == 346) told.push_back(Read(body));
        };
        game = std::dynamic_pointer_cast<ChannelGame>(Rooms().Modes.at(3).makeGame(room));
        room.game = game;
        for (int slot = 0; slot < 4; ++slot) game->OnLoaded(Player(slot));
        EXPECT_TRUE(PumpUntil([this] { return game->IsRunning(); }, 12));
    }
    Member& Player(int slot) {
        return *std::ranges::find_if(
            room.members, [slot](const Member& member) { return member.role == Role::Player && member.slot == slot; });
    }
    void Report(int slot, uint32_t mission, uint32_t gain, uint8_t grade) {
        std::vector<uint8_t> report = BodyWriter().U32(mission).U32(gain).U8(grade).U32(9).Bytes();
        BodyReader body(report);
        game->OnSignOfLife();
        game->OnMessage(Player(slot), 1, body);
    }
    // The round's state, both teams' scores and rounds; and of each player slot, mission, score, whether they are in
    // (1) or out (2), and whether they were judged.
    static std::string Read(BodyReader& body) {
        auto number = [&body](size_t bytes) { return bytes == 1 ? body.U8() : body.U32(); };
        std::string text;
        auto add = [&](const char* before, size_t bytes) { text += before + std::to_string(number(bytes)); };
        body.Raw(3);  // the mode and the kind of message
        add("", 1);
        text += ":";
        for (int i = 0; i < 4; ++i) add(" ", 4);
        for (int left = body.U8(); left > 0; --left) {
            add(" | ", 1);
            for (int i = 0; i < 2; ++i) add(" ", 4);
            body.Raw(5);  // grade and combo
            for (int i = 0; i < 2; ++i) add(" ", 1);
        }
        return text;
    }

    Room& room;
    std::shared_ptr<ChannelGame> game;
    std::vector<std::string> told;
};

constexpr uint8_t MISS = 0, BAD = 1, WOW = 4;

TEST_F(SurvivalRules, AMissionIsJudgedForAllAtOnceAndATeamThatIsOutLosesTheRound) {
    Report(0, 1, 100, WOW);
    Report(1, 1, 300, WOW);
    Report(3, 1, 20, MISS);
    Pump(60);
    EXPECT_TRUE(told.empty());  // the fourth still has half a second
    Pump(45);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0], "1: 100 320 0 0 | 0 1 100 1 1 | 1 1 300 1 1 | 2 1 0 1 0 | 3 1 20 2 1");

    // What was enough for the first mission is not for the second.
    for (int slot : {0, 2, 3}) Report(slot, 2, 10, WOW);
    Report(1, 2, 10, BAD);
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[1], "2: 120 340 1 0 | 0 2 110 1 1 | 1 2 310 2 1 | 2 2 10 1 1 | 3 2 30 2 1");

    // A new round, which all lose together: blue has made more of it.
    for (int slot : {0, 1, 2, 3}) Report(slot, 5, slot == 3 ? 40 : 10, MISS);
    ASSERT_EQ(told.size(), 3u);
    EXPECT_EQ(told[2], "2: 140 390 1 1 | 0 5 120 2 1 | 1 5 320 2 1 | 2 5 20 2 1 | 3 5 70 2 1");
}

TEST_F(SurvivalRules, TheFourthMissionOfARoundDecidesIt) {
    for (uint32_t mission = 1; mission <= 5; ++mission)
        for (int slot : {0, 1, 2, 3}) Report(slot, mission, slot == 0 && mission != 4 ? 20 : 10, WOW);
    ASSERT_EQ(told.size(), 5u);
    EXPECT_EQ(told[2], "1: 90 60 0 0 | 0 3 60 1 1 | 1 3 30 1 1 | 2 3 30 1 1 | 3 3 30 1 1");
    EXPECT_EQ(told[3], "1: 110 80 0 0 | 0 4 70 1 1 | 1 4 40 1 1 | 2 4 40 1 1 | 3 4 40 1 1");  // they were equal
    EXPECT_EQ(told[4], "2: 140 100 1 0 | 0 5 90 1 1 | 1 5 50 2 1 | 2 5 50 1 1 | 3 5 50 2 1");
}

TEST_F(SurvivalRules, NobodyWaitsForOneWhoHasLeftOrIsAMissionBehind) {
    for (int slot : {0, 1, 2}) Report(slot, 1, 10, WOW);
    Rooms().Leave(Player(3).account);
    Pump(3);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0], "1: 20 10 0 0 | 0 1 10 1 1 | 1 1 10 1 1 | 2 1 10 1 1");

    Report(0, 2, 10, WOW);
    Report(0, 3, 10, WOW);
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[1], "1: 30 10 0 0 | 0 2 20 1 1 | 1 2 10 1 0 | 2 2 10 1 0");
}

TEST_F(SurvivalRules, WhoeverWatchesDoesNotWaitForPlayersWhoSleep) {
    world.Habits.waitsAtTheEnd = false;
    for (int slot : {0, 1, 2, 3}) Report(slot, 1, 10, WOW);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_TRUE(PumpUntil([this] { return told.size() == 3; }, 60));

    Report(0, 9, 50, WOW);  // one is back, and the others have their moment again
    EXPECT_EQ(told.size(), 3u);
    for (int slot : {1, 2, 3}) Report(slot, 9, 10, WOW);
    ASSERT_EQ(told.size(), 4u);
    EXPECT_THAT(told[3], testing::HasSubstr("| 0 9 60 1 1 |"));
}

}  // namespace
