/*
 * Plays boss fights by handing the reports of two players straight to the running game and
 * comparing what a spectator is told. The tests set lives and the boss's life directly, send hit
 * times or whole missions, and check damage, lost lives and rages. Messages arrive only when the
 * server is pumped, so each check comes after a pump.
 */
#include "server/boss_fight/boss_fight.h"

#include <gmock/gmock.h>

#include "server/rooms/rooms_fixture.h"

using testing::ElementsAre;

namespace {

using namespace Local;

// Two people whom the test plays, and a spectator who hears what all are told.
class BossFightRules : public ServerRooms {
protected:
    // WOW is a player's best grade here, and also the byte by which a message of kind 4 tells that
    // the boss rages.
    static constexpr uint8_t MISS = 0, WOW = 4;

    BossFightRules() : room(Computers().OpenRoom(1, {.mode = 41}, 3, {.getsReady = false, .starts = false})) {
        for (Member& member : room.members) member.ear = nullptr;
        // Has to be found before its role changes, because Player finds only members whose role is
        // Player.
        Member& watcher = Player(2);
        watcher.role = Role::Spectator;
        watcher.ear = [this](uint16_t type, BodyReader body) {
            if (type == 346) told.push_back(Read(body));
        };
        room.game = Rooms().Modes.at(41).makeGame(room);
        for (int slot : {0, 1}) Game().OnLoaded(Player(slot));
        EXPECT_TRUE(PumpUntil([this] { return Game().IsRunning(); }, 12));
    }
    // Throws std::bad_cast if the room's game is of another type.
    Local::BossFight& Game() { return dynamic_cast<Local::BossFight&>(*room.game); }
    Member& Player(int slot) {
        return *std::ranges::find_if(
            room.members, [slot](const Member& member) { return member.role == Role::Player && member.slot == slot; });
    }
    void Send(int slot, uint8_t subType, const BodyWriter& report) {
        std::vector<uint8_t> bytes = report.Bytes();
        BodyReader body(bytes);
        Game().OnMessage(Player(slot), subType, body);
    }
    // Forgets what was told before, so that told holds this mission's lines alone, the boss's
    // first.
    void Mission(uint32_t mission, uint8_t first, uint8_t second) {
        told.clear();
        Send(0, 3, BodyWriter().U32(mission).U32(100).U8(first).U8(0).U32(9));
        Send(1, 3, BodyWriter().U32(mission).U32(100).U8(second).U8(0).U32(9));
        Pump(1);
    }
    // The kind of message; of a player's the slot, the boss's life and the lives that are left.
    static std::string Read(BodyReader& body) {
        body.U16();
        uint8_t subType = body.U8();
        // Stands in front of what differs by kind, so it is read even for the boss's own message,
        // which doesn't show it.
        uint32_t bossLife = body.U32();
        if (subType == 4) return fmt::format("boss {} {}", body.U8() == WOW ? "WOW" : "calm", body.U8());
        int slot = body.U8();
        if (subType == 2) return fmt::format("{} taps, boss {}", slot, bossLife);
        // Skips what lies between the slot and the lives.
        body.Raw(14);
        return fmt::format("{}: boss {}, lives {}", slot, bossLife, body.U32());
    }

    Room& room;
    std::vector<std::string> told;
};

TEST_F(BossFightRules, EachMissionHurtsTheBossOrThePlayers) {
    // A WOW takes 20000 and a MISS nothing but a life of the player's own: 100000 falls to 80000,
    // then to 60000.
    Game().bossLife = Game().fullLife = 100'000;
    Mission(1, WOW, MISS);
    EXPECT_THAT(told, ElementsAre("boss calm 1", "0: boss 80000, lives 5", "1: boss 80000, lives 4"));
    Game().lives[Player(1).Uid()] = 1;
    Mission(2, WOW, MISS);
    EXPECT_THAT(told, ElementsAre("boss calm 1", "0: boss 60000, lives 5", "1: boss 60000, lives 0"));
    // The dead do no damage, whatever they report.
    Mission(3, WOW, WOW);
    EXPECT_THAT(told, ElementsAre("boss calm 1", "0: boss 40000, lives 5"));
    // Below a half it has begun to rage: only the best holds out.
    constexpr uint8_t COOL = 3;
    // In a rage COOL still takes 16000, from 40000 to 24000, but costs a life.
    Mission(4, COOL, WOW);
    EXPECT_THAT(told, ElementsAre("boss WOW 2", "0: boss 24000, lives 4"));
    Mission(5, WOW, WOW);
    Mission(6, WOW, WOW);
    // The two WOWs lead from 24000 over 4000 to 0, and not below.
    EXPECT_THAT(told, ElementsAre("boss calm 1", "0: boss 0, lives 4"));
}

TEST_F(BossFightRules, EveryHitMayBringARageButOnlyOne) {
    Game().fullLife = 100'000;
    Game().bossLife = 60'000;
    // 50 taps take 12000, from 60000 to 48000, which is below half of the full life.
    Send(0, 2, BodyWriter().U8(50));  // to 48 %
    Mission(1, WOW, WOW);
    EXPECT_THAT(told, ElementsAre("boss WOW 2", "0: boss 28000, lives 5", "1: boss 8000, lives 5"));
    // Misses don't hurt the boss, so this rage comes from mission 1. Its two hits, to 28000 and to
    // 8000, bring one rage together, and mission 3 is calm.
    Mission(2, MISS, MISS);
    EXPECT_EQ(told[0], "boss WOW 2");
    Mission(3, MISS, MISS);
    EXPECT_EQ(told[0], "boss calm 1");

    Game().bossLife = 30'000;  // one that has raged twice is done with it
    Mission(4, WOW, MISS);
    Mission(5, MISS, MISS);
    EXPECT_EQ(told[0], "boss calm 1");
}

TEST_F(BossFightRules, TheLastHitsCountInFull) {
    Game().bossLife = 3'000;
    Mission(1, WOW, WOW);
    EXPECT_EQ(Game().bossLife, 0u);
    // Each is credited with a whole WOW, though the boss had only 3000 left for both.
    for (int slot : {0, 1}) EXPECT_EQ(Game().damage[Player(slot).Uid()], 20'000u);
}

TEST_F(BossFightRules, AHitTimeCountsOnceForEachWhoLives) {
    Game().bossLife = 100'000;
    Game().lives[Player(1).Uid()] = 0;
    // Only the first report counts, 100000 - 12000 = 88000: the second is a repetition, and the
    // third comes from a player without lives.
    for (int slot : {0, 0, 1}) Send(slot, 2, BodyWriter().U8(50));
    Pump(1);
    EXPECT_THAT(told, ElementsAre("0 taps, boss 88000"));
}

}  // namespace
