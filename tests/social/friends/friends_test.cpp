/*
 * Checks friends, requests and blocks from both ends: what the client's MSNManager lists and what
 * the server keeps in Relations. Tests act through the manager, through touches in the window or
 * as the server, then step the bench until the messages have passed and compare names in order.
 * Data written straight into Relations sends no message, so such tests restart the client to have
 * it read. Several tests are about timing: double taps, rows that move, late or missing answers.
 */
#include "server/social/friends.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "data/xml/xml_io.h"
#include "net/request/net_loading.h"
#include "platform/device/files.h"
#include "platform/ui/input_field.h"
#include "server/rooms/computer_players.h"
#include "server/social/pen_pals.h"
#include "social/friends/msn_manager.h"
#include "support/lobby_world.h"
#include "support/this_test.h"
#include "support/wanderer.h"

namespace {

using Names = std::vector<std::string>;

// Keeps the order of the contacts, so a comparison with the result also tests how the lists are
// sorted.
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
        // Cleo is stored before Abe, so a list that begins with Abe can't simply have kept the
        // stored order.
        world.Own<Local::Relations>() = {{add("Cleo"), add("Abe")}, {add("Bo")}, {add("Dax")}};
    }
    GameAccount& Other(const char* name) { return *servers.FindByName(name); }
};

TEST(Friends, OnlineOnesComeFirst) {
    FriendsWorld world;
    Ref<MSNManager> manager = MSNManager::Inst();
    EXPECT_EQ(NamesOf(manager->FriendArray()), (Names{"Abe", "Cleo"}));
    // Presence outweighs the name: once online, Cleo goes before Abe.
    world.servers.Get<Local::Friends>().TellPresence(world.Other("Cleo"), true);
    world.bench.Step(2);
    EXPECT_EQ(NamesOf(manager->FriendArray()), (Names{"Cleo", "Abe"}));
    // Whoever is no friend counts as online, as the next line shows; false for "abe" therefore
    // means that the offline Abe was found in spite of the small letter.
    EXPECT_FALSE(manager->CheckIsLogin("abe"));
    EXPECT_TRUE(manager->CheckIsLogin("a stranger"));
}

TEST(Friends, WhoLeavesWhileTheLinkIsLostIsOfflineAfterwards) {
    FriendsWorld world;
    world.servers.Get<Local::Friends>().TellPresence(world.Other("Cleo"), true);
    world.bench.Step(2);
    ASSERT_TRUE(MSNManager::Inst()->CheckIsLogin("Cleo"));
    // No message tells that Cleo has left. The new login alone has to bring the presence back to
    // offline, while the friendship stays.
    world.servers.Game.DropAll();
    world.Touch("Lost/Reconnect");
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); }, 60));
    world.GoToLobby();
    EXPECT_TRUE(MSNManager::Inst()->CheckIsFriend("Cleo"));
    EXPECT_FALSE(MSNManager::Inst()->CheckIsLogin("Cleo"));
}

TEST(Friends, WhoCanBeAsked) {
    FriendsWorld world;
    Local::PenPal(world.servers, 0);
    // isSent is what AddFriend returns: false when the client refuses the name itself, true when
    // the server is asked, even if its answer is a refusal as for Nobody. The cases with spaces
    // and odd capitals show that names are trimmed and compared without regard to case.
    struct Case {
        const char *name, *told;
        bool isSent;
    };
    for (Case c : {Case{"  ", "Enter a name.", false}, Case{" dAX ", "You have blocked this player.", false},
                   Case{"cleo", "This player is already your friend.", false},
                   Case{"Nobody", "There is no player with this name whom you can ask.", true},
                   Case{" Marigold", "Marigold is now on your friends list.", true}}) {
        EXPECT_EQ(MSNManager::Inst()->AddFriend(c.name), c.isSent) << c.name;
        EXPECT_TRUE(world.Shows(c.told, 2));
    }
    world.RestartServers();
    // By name alone Marigold would come last, so this order too depends on more than the name.
    EXPECT_EQ(NamesOf(MSNManager::Inst()->FriendArray()), (Names{"Marigold", "Abe", "Cleo"}));
}

TEST(Friends, BlockingAFriendEndsTheFriendship) {
    FriendsWorld world;
    // Stays empty until the callback runs, so a missing answer isn't taken for a false one.
    std::optional<bool> answer;
    MSNManager::Inst()->AddBlock("abe", {ThisTest(), [&](bool isDone) { answer = isDone; }});
    world.bench.Step(5);
    EXPECT_EQ(answer, true);
    // With Dax unblocked, Abe alone is left among the blocks, and the blocking has taken Abe off
    // the friends.
    MSNManager::Inst()->RemoveBlock(world.Other("Dax").uid);
    world.bench.Step(3);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->FriendArray()), Names{"Cleo"});
    EXPECT_EQ(NamesOf(MSNManager::Inst()->BlockArray()), Names{"Abe"});
}

TEST(Friends, ASeenRequestIsNotNewAfterARestart) {
    FriendsWorld world;
    Bench& bench = world.bench;
    EXPECT_TRUE(UIManager::Inst()->MsnNotifyOn);
    world.Touch("CommunityButton");
    bench.Look("social/friends/friends");
    world.Touch("RequestTab");
    bench.Look("social/friends/requests");
    EXPECT_FALSE(UIManager::Inst()->MsnNotifyOn);

    // Bo's request has been seen, so the mark can come back only through this new one from the
    // second pen pal.
    world.servers.Get<Local::Friends>().Ask(Local::PenPal(world.servers, 1), world.Account());
    bench.Step(3);
    EXPECT_TRUE(UIManager::Inst()->MsnNotifyOn) << "one that comes while the tab is open";
    // Row 1 is the newcomer's, since Bo is the one who stays in the list.
    world.Touch("Requests/List/View/Rows/1/Refuse");
    bench.Step(3);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->RequestArray()), Names{"Bo"});
    // Which requests were seen is kept on the device: Bo's is still open after the restart, yet it
    // raises no mark.
    world.RestartClient();
    EXPECT_FALSE(UIManager::Inst()->MsnNotifyOn);

    world.Touch("CommunityButton");
    world.Touch("RequestTab");
    world.Touch("Requests/List/View/Rows/0/Accept");
    EXPECT_TRUE(world.Shows("Bo is now on your friends list.", 2));
    EXPECT_TRUE(MSNManager::Inst()->CheckIsFriend("Bo"));
    // An answered request has to leave the remembered ones too, or old entries would pile up.
    EXPECT_TRUE(XmlIO::ReadReqList().empty());
}

TEST(Friends, WithTheLastRequestNoneIsRememberedAsSeen) {
    FriendsWorld world;
    uint32_t bo = world.Other("Bo").uid, tookItBack = world.Other("Dax").uid;
    // Dax has no open request but is remembered as seen, like somebody who took a request back.
    // Such an entry has to go as well when the last request is answered.
    XmlIO::WriteReqList(std::vector<uint32_t>{tookItBack, bo});
    world.RestartClient();
    // RemoveFriend serves to refuse a request too, for Bo is no friend yet.
    MSNManager::Inst()->RemoveFriend(bo);
    world.bench.Step(3);
    EXPECT_TRUE(MSNManager::Inst()->RequestArray().empty());
    EXPECT_TRUE(XmlIO::ReadReqList().empty());
}

TEST(Friends, ATapIsForWhoeverWasThere) {
    FriendsWorld world;
    world.Own<Local::Relations>().requests.push_back(world.Other("Dax").uid);
    world.RestartClient();
    world.Touch("CommunityButton");
    world.Touch("Edit");
    // This is Abe's button when it is measured. Cleo comes online and moves into row 0, and the
    // tap 0.2 seconds later asks about Cleo, whom the player sees there.
    glm::vec2 first = world.bench.PlaceOf("Friends/List/View/Rows/0/Remove");
    world.servers.Get<Local::Friends>().TellPresence(world.Other("Cleo"), true);  // who moves up
    world.bench.StepSeconds(0.2);
    world.bench.Touch(first);
    EXPECT_TRUE(world.Shows("End your friendship with Cleo?"));
    world.Touch("Popup_YesOrNo/No");

    world.Touch("RequestTab");
    world.bench.StepSeconds(1);
    first = world.bench.PlaceOf("Requests/List/View/Rows/0/Refuse");
    world.bench.Touch(first);
    world.bench.StepSeconds(0.15);
    // The first tap refuses Bo, after which Dax moves up under the finger. This second one, 0.15
    // seconds later, was still meant for Bo and must leave Dax's request alone.
    world.bench.Touch(first);
    world.bench.StepSeconds(1);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->RequestArray()), Names{"Dax"});
}

TEST(Friends, ARequestThatComesUnderTheFingerIsNotAnswered) {
    FriendsWorld world;
    world.Touch("CommunityButton");
    world.Touch("RequestTab");
    world.bench.StepSeconds(1);
    glm::vec2 first = world.bench.PlaceOf("Requests/List/View/Rows/0/Refuse");
    // Ann sorts before Bo, so this request pushes Bo's down to row 1.
    GameAccount& ann = world.servers.AddAccount("Ann", "Ann", GameAccount::MALE);
    world.servers.Get<Local::Friends>().Ask(ann, world.Account());
    world.bench.StepSeconds(0.2);
    ASSERT_EQ(NamesOf(MSNManager::Inst()->RequestArray()), (Names{"Ann", "Bo"}));
    world.bench.Touch(first);  // which was Bo's
    world.bench.StepSeconds(1);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->RequestArray()), (Names{"Ann", "Bo"}));
    // The same place works once the row has stood there for a second, and now it refuses Ann.
    world.bench.Touch(first);
    world.bench.StepSeconds(1);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->RequestArray()), Names{"Bo"});
}

TEST(Friends, ARequesterIsBlockedEvenWhenNothingCanBeStored) {
    FriendsWorld world;
    MSNManager::Inst()->SeeRequests();
    std::string file = Files::DataFolder() + "/ReqList.xml";
    Files::Delete(file);
    // A folder with something in it takes the place of the file, so the list of seen requests
    // can't be written. Blocking Bo, whose request has been seen, must succeed all the same.
    Files::CreateFolder(file + "/x");
    MSNManager::Inst()->AddBlock("Bo");
    world.bench.Step(5);
    EXPECT_EQ(NamesOf(MSNManager::Inst()->BlockArray()), (Names{"Bo", "Dax"}));
}

TEST(Friends, TheWindowKeepsThem) {
    FriendsWorld world;
    Bench& bench = world.bench;
    GameAccount& marigold = Local::PenPal(world.servers, 0);
    world.Touch("CommunityButton");
    world.Touch("Edit");
    // Row 0 is Abe. After the answer the Remove buttons are still there, so several friends can be
    // removed one after another; opening the popup below ends the editing.
    world.Touch("Friends/List/View/Rows/0/Remove");
    bench.Look("social/friends/question");
    world.Touch("Yes");
    EXPECT_TRUE(bench.StepUntil([] { return NamesOf(MSNManager::Inst()->FriendArray()) == Names{"Cleo"}; }));
    EXPECT_TRUE(bench.Shows("Friends/List/View/Rows/0/Remove"));

    world.Touch("Add a friend");
    ASSERT_TRUE(world.Shows("POPUP_ADDFRIEND"));
    EXPECT_FALSE(bench.Shows("Friends/List/View/Rows/0/Remove"));
    bench.Look("social/friends/add");
    InputField& name = bench.Get<InputField>("POPUP_ADDFRIEND/Window/Input");
    // left is what remains in the input: a name that is already a friend's stays there for
    // correction, while one the server doesn't find is cleared away.
    struct Case {
        const char *typed, *told, *left;
    };
    for (Case c : {Case{"cleo", "This player is already your friend.", "cleo"},
                   Case{"Nobody", "There is no player with this name whom you can ask.", ""}}) {
        name.SetValue(c.typed);
        world.Touch("POPUP_ADDFRIEND/Window/Buttons/Confirm");
        EXPECT_TRUE(world.Shows(c.told, 2));
        EXPECT_EQ(name.Value(), c.left);
        bench.StepSeconds(4);
    }
    name.SetValue("Marigold");
    world.Touch("POPUP_ADDFRIEND/Window/Buttons/Confirm");
    EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows("POPUP_ADDFRIEND"); }));

    world.Touch("BlockTab");
    bench.Look("social/friends/blocks");
    world.Touch("Unblock");
    world.Touch("Yes");
    world.Touch("Block a player");
    ASSERT_TRUE(world.Shows("POPUP_ADDBLOCK"));
    // Bo still has an open request; blocking has to remove it, as the empty requests below show.
    bench.Get<InputField>("POPUP_ADDBLOCK/Window/Input").SetValue("Bo");
    world.Touch("POPUP_ADDBLOCK/Window/Buttons/Confirm");
    EXPECT_TRUE(bench.StepUntil([] { return NamesOf(MSNManager::Inst()->BlockArray()) == Names{"Bo"}; }));
    const Local::Relations& kept = world.Own<Local::Relations>();
    // The server keeps friends in the order in which they were added, so Marigold stands behind
    // Cleo.
    EXPECT_EQ(kept.friends, (std::vector{world.Other("Cleo").uid, marigold.uid}));
    EXPECT_TRUE(kept.requests.empty());
    EXPECT_EQ(kept.blocks, std::vector{world.Other("Bo").uid});
    bench.StepSeconds(4);
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows("MESSANGER/Window"); }));
}

TEST(Friends, ASecondTapAsksNobodyAgain) {
    FriendsWorld world;
    Bench& bench = world.bench;
    Local::PenPal(world.servers, 0);
    world.Touch("CommunityButton");
    bench.StepSeconds(1);
    // Edit is a switch, so a second tap that counted would turn the Remove buttons off again.
    bench.TouchTwice("Window/Friends/Edit");
    EXPECT_TRUE(bench.Shows("Friends/List/View/Rows/0/Remove"));

    world.Touch("Add a friend");
    ASSERT_TRUE(world.Shows("POPUP_ADDFRIEND"));
    bench.Get<InputField>("POPUP_ADDFRIEND/Window/Input").SetValue("Marigold");
    // The answer is held back, so the second tap falls into the wait. A repeated question about
    // somebody who is a friend by then would show in the refusal looked for below.
    world.servers.Misbehave(Trouble::Delay, 1);
    bench.TouchTwice(bench.PlaceOf("POPUP_ADDFRIEND/Window/Buttons/Confirm"), 0.5);
    EXPECT_TRUE(world.Shows("Marigold is now on your friends list.", 3));
    bench.StepSeconds(2);
    EXPECT_FALSE(bench.Shows("There is no player with this name whom you can ask."));
    EXPECT_FALSE(bench.Shows("POPUP_ADDFRIEND"));
}

TEST(Friends, OneIsFollowedIntoTheRoom) {
    LobbyWorld world;
    Local::Room& room = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {}, 1);
    // Following starts from the friends list, so the room's first member is made a friend, with 4
    // seconds for the answer.
    MSNManager::Inst()->AddFriend(room.members.front().account.name);
    world.bench.StepSeconds(4);
    world.Touch("CommunityButton");
    world.Touch("Friends/List/View/Rows/0/Together");
    EXPECT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::WAITINGROOM; }, 60));
    // Asks the server as well, since the scene alone doesn't tell which room was entered.
    EXPECT_TRUE(room.Find(world.Account().uid));
}

WANDER(Messenger, FriendsWorld, world.Touch("CommunityButton"))

TEST(Friends, ALongListScrolls) {
    FriendsWorld world;
    std::vector<uint32_t>& friends = world.Own<Local::Relations>().friends;
    for (int i = 0; i < 40; ++i)
        friends.push_back(world.servers.AddAccount(fmt::format("f{}", i), fmt::format("Friend {}", i), 3).uid);
    // The forty were written straight into the server's data, so the client has to load its list
    // anew.
    world.RestartClient();
    world.Touch("CommunityButton");
    ASSERT_TRUE(world.Shows("Friends/List/View/Rows/3/Text"));
    world.bench.StepSeconds(0.5);  // until it has slid in
    world.bench.Drag(world.bench.PlaceOf("Friends/List/View/Rows/3/Text"), world.bench.PlaceOf("FriendTab"));
    world.bench.StepSeconds(1);
    // Abe is first by name; out of sight means that the rows really moved.
    EXPECT_FALSE(world.bench.Shows("Abe"));
    world.bench.Look("social/friends/many");
}

TEST(Friends, AnothersNewsIsNoAnswer) {
    FriendsWorld world;
    // Leaves the removal of Abe without an answer. Then Cleo ends the friendship from the other
    // side. That news removes Cleo but must not pass for the answer about Abe, so the client goes
    // on waiting until it gives up within the 10 seconds below.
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
