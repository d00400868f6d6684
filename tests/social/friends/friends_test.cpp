#include "server/social/friends.h"

#include "core/screens/ui_manager.h"
#include "data/xml/xml_io.h"
#include "net/request/net_loading.h"
#include "server/social/pen_pals.h"
#include "social/friends/msn_manager.h"
#include "support/lobby_world.h"
#include "support/this_test.h"

namespace {

using Names = std::vector<std::string>;

Names NamesOf(const std::vector<MSNManager::Contact>& contacts) {
    Names names;
    for (const auto& contact : contacts) names.push_back(contact->Name);
    return names;
}

// Luna has the friends Cleo and Abe, a request of Bo, and has blocked Dax. None of them is online.
struct FriendsWorld : LobbyWorld {
    FriendsWorld() : LobbyWorld({.prepare = Prepare}) {}
    static void Prepare(LobbyWorld& world) {
        auto add = [&](const char* name) { return world.servers.AddAccount(name, name, GameAccount::MALE).uid; };
        world.Own<Local::Relations>() = {{add("Cleo"), add("Abe")}, {add("Bo")}, {add("Dax")}};
    }
    GameAccount& Other(const char* name) { return *servers.FindByName(name); }
};

TEST(Friends, OnlineOnesComeFirst) {
    FriendsWorld world;
    Ref<MSNManager> manager = MSNManager::Inst();
    EXPECT_EQ(NamesOf(manager->FriendArray()), (Names{"Abe", "Cleo"}));
    world.servers.Get<Local::Friends>().TellPresence(world.Other("Cleo"), true);
    world.bench.Step(2);
    EXPECT_EQ(NamesOf(manager->FriendArray()), (Names{"Cleo", "Abe"}));
    EXPECT_FALSE(manager->CheckIsLogin("abe"));
    EXPECT_TRUE(manager->CheckIsLogin("a stranger"));
}

TEST(Friends, WhoCanBeAsked) {
    FriendsWorld world;
    Local::PenPal(world.servers, 0);
    struct Case {
        const char *name, *told;
        bool isSent;
    };
    for (Case c : {Case{"  ", "Enter a name.", false}, Case{" dAX ", "You have blocked this player.", false},
                   Case{"cleo", "This player is your friend already.", false},
                   Case{"Nobody", "The request could not be sent.", true},
                   Case{" Marigold", "Marigold is your friend now.", true}}) {
        EXPECT_EQ(MSNManager::Inst()->AddFriend(c.name), c.isSent) << c.name;
        EXPECT_TRUE(world.Shows(c.told, 2));
    }
    world.RestartServers();
    EXPECT_EQ(NamesOf(MSNManager::Inst()->FriendArray()), (Names{"Marigold", "Abe", "Cleo"}));
}

TEST(Friends, BlockingAFriendEndsTheFriendship) {
    FriendsWorld world;
    std::optional<bool> answer;
    MSNManager::Inst()->AddBlock("Abe", {ThisTest(), [&](bool isDone) { answer = isDone; }});
    world.bench.Step(5);
    EXPECT_EQ(answer, true);
    MSNManager::Inst()->RemoveBlock(world.Other("Dax").uid);
    world.bench.Step(3);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->FriendArray()), Names{"Cleo"});
    EXPECT_EQ(NamesOf(MSNManager::Inst()->BlockArray()), Names{"Abe"});
}

TEST(Friends, ASeenRequestIsNotNewAfterARestart) {
    FriendsWorld world;
    EXPECT_TRUE(UIManager::Inst()->MsnNotifyOn);
    XmlIO::WriteReqList(std::vector<uint32_t>{world.Other("Bo").uid});
    world.RestartClient();
    EXPECT_FALSE(UIManager::Inst()->MsnNotifyOn);
    MSNManager::Inst()->Accept(world.Other("Bo").uid);
    world.bench.Step(3);
    EXPECT_TRUE(MSNManager::Inst()->CheckIsFriend("Bo"));
    EXPECT_TRUE(XmlIO::ReadReqList().empty());
}

TEST(Friends, AnothersNewsIsNoAnswer) {
    FriendsWorld world;
    world.servers.Game.On(348, [](ServerSession&, BodyReader) {});
    MSNManager::Inst()->RemoveFriend(world.Other("Abe").uid);
    world.servers.Get<Local::Friends>().Part(world.Other("Cleo"), world.Account());
    world.bench.Step(5);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->FriendArray()), Names{"Abe"});
    EXPECT_TRUE(NetLoading::m_isNowLoading);
    world.bench.StepSeconds(10);
    EXPECT_FALSE(NetLoading::m_isNowLoading);
}

}  // namespace
