/*
 * Plays whole sessions of the client against servers in the same program, and a few smaller cases
 * beside them. The first tests build a LobbyWorld, change what the servers hold or how they
 * behave, step frames through its bench and compare the two sides. Requests and answers need
 * frames to travel, so nothing can be checked in the same step it was asked for. The later tests
 * put a quiz room on its own server and let a second family of handlers claim messages that are
 * already answered.
 */
#include "support/lobby_world.h"

#include "core/rules/game_mode.h"
#include "core/time/time_manager.h"
#include "data/tables/binary_data_reader.h"
#include "net/link/network_manager.h"
#include "platform/scene/time.h"
#include "server/items/belongings.h"
#include "server/world/family.h"
#include "support/room_world.h"

namespace {

// The results in the answers to a request for the player's money.
class MoneyAsker : public Entity {
public:
    MoneyAsker() { m_packets.AddPacketProc(PacketType::SC_ANS_USERINFO, this, &MoneyAsker::Hear); }
    // Two steps are the whole wait, so a silent server gives an empty list instead of blocking.
    // The exchange empties the store, so the next question starts without these results.
    std::vector<int> Ask(Bench& bench) {
        Packet packet(PacketType::CS_REQ_USERINFO, true);
        packet.Write<uint8_t>(MONEY);
        packet.Send();
        bench.Step(2);  // one sends it, the next brings the answer
        return std::exchange(m_results, {});
    }

private:
    static constexpr uint8_t MONEY = 2;
    void Hear(Packet& packet) {
        // The first byte tells which information the answer is about. The result behind it is read
        // only when that matches, so answers to other requests for user information are passed
        // over.
        if (packet.ReadAsByte() == MONEY) m_results.push_back(packet.ReadAsByte());
    }
    PacketListener m_packets;
    std::vector<int> m_results;
};

TEST(LobbyWorld, ThePlayerComesBackAfterRestartsWithWhatTheServersKept) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().cash = 500; }});
    EXPECT_TRUE(BinaryDataReader::dicPartsInfo.contains(1302));
    // The cash was set while the world was being prepared, and this thing is added to the finished
    // world. Both have to outlast the restarts.
    world.Own<Local::Belongings>().Add(Local::ThingKind::ACCESSORY, 2014);
    world.RestartClient();
    world.RestartServers();
    EXPECT_EQ(world.servers.Game.SessionCount(), 1u);
    // The client holds a key of its own, so this fails if the two sides disagree after the
    // restarts.
    EXPECT_EQ(world.Account().key, NetworkManager::Network_Key());
    EXPECT_EQ(world.Account().name, "Luna");
    EXPECT_EQ(world.Own<Local::Belongings>().cash, 500u);
    EXPECT_TRUE(world.Own<Local::Belongings>().Find(Local::ThingKind::ACCESSORY, 2014));
}

TEST(LobbyWorld, EveryRunTakesTheSameFramesAndTheServersDateGoesWithThem) {
    std::set<uint64_t> frames;
    for (int run = 0; run < 2; ++run) {
        LobbyWorld world({.prepare = [](LobbyWorld& world) { world.servers.Rules.clockAhead = 3600; }});
        // A set keeps equal numbers once: two runs that took the same frames leave one element,
        // and a run that took more or fewer leaves two.
        frames.insert(Time::FrameCount());
        world.bench.StepSeconds(5);
        // The servers are 3600 s ahead, so the client's date must lead the machine's by an hour,
        // also after five more seconds of frames.
        EXPECT_NEAR((TimeManager::GetDateTime() - DateTime::Now()).TotalSeconds(), 3600, 0.05);
    }
    EXPECT_EQ(frames.size(), 1u);
}

TEST(LobbyWorld, TheServersDenyAndRepeatOnDemand) {
    LobbyWorld world;
    MoneyAsker asker;
    // The lists give both the results and their number: Repeat brings the same 1 twice, Silent
    // brings nothing. None comes last to show that ordinary answers return after the trouble.
    const std::pair<Trouble, std::vector<int>> cases[] = {
        {Trouble::Deny, {2}}, {Trouble::Repeat, {1, 1}}, {Trouble::Silent, {}}, {Trouble::None, {1}}};
    for (const auto& [trouble, results] : cases) {
        world.servers.Misbehave(trouble);
        EXPECT_EQ(asker.Ask(world.bench), results) << int(trouble);
    }
}

TEST(RoomWorld, AGameWithoutASongHasItsRoomOnTheQuizServer) {
    RoomWorld world({.computers = 2, .mode = GAMEMODE::QUIZ_KING});
    EXPECT_EQ(world.Room().server, Local::Rooms::QUIZ_SERVER);
    // The entry in the room alone would not show where the player is connected, so the session is
    // asked too.
    EXPECT_EQ(world.servers.Get<Local::Rooms>().ServerOf(*world.servers.SessionOf(world.Account())),
              Local::Rooms::QUIZ_SERVER);
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.Computer(0).isReady && world.Computer(1).isReady; }, 10));
    world.bench.Look("server/quiz_room");
}

TEST(Family, CannotTakeWhatAnotherAnswers) {
    // The using lines make these members public here, so the test can call them from outside.
    struct Rival : Local::Family {
        using Family::Family, Family::On, Family::OnOtherKinds;
    };
    GameWorld world;
    Rival rival(world);
    auto nothing = [](Local::Request&) {};
    // The world's own families have claimed 305 already. A claim counts by message and kind
    // together: 305 with kind 2 is taken, as are 305 as a whole and its remaining kinds, but 305
    // with kind 200 is still free.
    EXPECT_THROW(rival.On(305, 2, nothing), std::logic_error);
    EXPECT_THROW(rival.On(305, nothing), std::logic_error);
    EXPECT_THROW(rival.OnOtherKinds(305, nothing), std::logic_error);
    EXPECT_THROW(rival.On(385, 1, nothing), std::logic_error);
    EXPECT_NO_THROW(rival.On(305, 200, nothing));
}

}  // namespace
