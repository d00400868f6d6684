// The whole road from the first connect to the log-out, against servers that were written apart from the client.
#include <gtest/gtest.h>

#include "app/update_info_define.h"
#include "core/screens/touch_ctrl.h"
#include "core/time/time_manager.h"
#include "core/waiting/long_wait.h"
#include "net/client_fixture.h"
#include "net/login/net_component_account.h"
#include "net/login/net_component_server_list.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "net/login/net_scenario_connect_login_server.h"
#include "net/login/net_scenario_create_character.h"
#include "net/login/net_scenario_master_server.h"
#include "net/request/net_scenario_placed.h"
#include "net/session/net_component_confirm_network_key.h"
#include "net/session/net_component_ping.h"
#include "net/session/net_component_server_time.h"
#include "net/session/net_scenario_change_server.h"
#include "net/session/net_scenario_disconnect_game_server.h"
#include "platform/device/settings.h"
#include "server/world/game_world.h"
#include "support/this_test.h"

namespace {

// Runs the client's scenarios against the servers of one GameWorld. The helpers build on each
// other: LogIn gets past the log-in server, FetchServers asks for the list, and EnterGame does
// both before it goes on to a game server. Start empties outcome, which from then on tells how the
// scenario went, and PumpUntil lets frames pass until a condition holds or its limit is over.
class SessionTest : public ClientTest {
protected:
    static constexpr float PATIENCE = 25;  // with a log-in server, in seconds

    SessionTest() {
        NetScenario_MasterServer::MasterAddress = world.MasterAddress();
        PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GUEST;
        PlayerInfo::Inst()->m_UDID = "phone-1";
        UpdateInfoDefine::IP = world.LoginAddress();
    }

    // A scenario of its own object, with a hearer on its outcome.
    template <class Scenario>
    Scenario& Start() {
        outcome.heard.clear();
        // The scenario belongs to its scene object and stays alive after the test has its answer.
        // Loops that start one per round therefore destroy the object, or an earlier round could
        // still report to outcome.
        Scenario& scenario = Scene::Create("flow").Add<Scenario>();
        // Success is heard as "plain" and a failure as its number. Nothing listens to
        // FailureCallback here, so a test that adds it to outcome can no longer tell success from
        // failure by "plain".
        scenario.SuccessCallback.Add(&outcome, &Hearer::Plain);
        scenario.FailureCallbackResult.Add(&outcome, &Hearer::Number);
        return scenario;
    }
    bool PumpUntilHeard() {
        return PumpUntil([this] { return !outcome.heard.empty(); });
    }

    bool LogIn() {
        Start<NetScenario_ConnectLoginServer>().ServerConnect(PATIENCE);
        return PumpUntilHeard() && outcome.heard.front() == "plain";
    }
    std::vector<std::shared_ptr<ServerInfo>> FetchServers() {
        auto request = MakeRequest<NetComponent_ReqServerList>();
        request->OnEvent();
        // Complete is set after a failure too, so the wait ends either way. The request has to be
        // held until then.
        PumpUntil([&] { return request->Complete; });
        return Server::Inst()->GetServer();
    }
    bool EnterGame(size_t server = 0) {
        if (!LogIn()) return false;
        auto servers = FetchServers();
        // Start has to come after the log-in: it empties outcome, which still holds the "plain" of
        // LogIn and would end the next wait at once.
        Start<NetScenario_ConnectGameServer>().Connect(servers.at(server), nullptr, false);
        return PumpUntilHeard() && manager->m_isConnectGameServer;
    }

    GameWorld world;
    Hearer outcome;
};

TEST_F(SessionTest, WalksFromTheMasterServerIntoTheGameAndOut) {
    // The constructor has filled in this address, so it is emptied to show that the master
    // server's answer brings it.
    UpdateInfoDefine::IP.clear();
    bool isFound = false;
    auto& master = Start<NetScenario_MasterServer>();
    master.delSuccessServerconnect = {ThisTest(), [&] { isFound = true; }};
    master.ServerConnect();
    ASSERT_TRUE(PumpUntil([&] { return isFound; }));
    EXPECT_EQ(UpdateInfoDefine::IP, world.LoginAddress());
    EXPECT_FALSE(manager->IsConnected());

    ASSERT_TRUE(LogIn());
    EXPECT_EQ(PlayerInfo::Inst()->m_UID, 1001u);
    EXPECT_EQ(PlayerInfo::Inst()->m_Level, 1);
    EXPECT_TRUE(manager->IsConnected());

    // The list ends in a separator, which must not add an empty third entry.
    world.Rules.contentServers = "http://a/;update::http://b/";
    auto content = MakeRequest<NetComponent_DownloadServer>();
    content->OnEvent();
    ASSERT_TRUE(PumpUntil([&] { return content->Complete; }));
    EXPECT_EQ(content->URL, (std::vector<std::string>{"http://a/", "update::http://b/"}));

    std::ranges::rotate(world.Servers, world.Servers.end() - 1);  // the quiz server comes first
    // Neither the changed order nor this extra entry may show in the list that comes back.
    world.Servers.push_back({2000, "hidden", "127.0.0.1", 1, 0});
    auto servers = FetchServers();
    ASSERT_EQ(servers.size(), 4u);
    EXPECT_EQ(servers[0]->ServerName, "Channel 1");
    EXPECT_EQ(servers[2]->Type, ServerType::Novice);
    EXPECT_EQ(servers[3]->Type, ServerType::Quiz);
    // A number above 32767 would turn negative if it were read as a signed 16-bit value.
    EXPECT_GT(servers[0]->Port, 32767);  // these servers take such ports

    // A new account makes its character first.
    Start<NetScenario_ConnectGameServer>().Connect(servers[0], nullptr, false);
    ASSERT_TRUE(PumpUntilHeard());
    EXPECT_EQ(outcome.heard, (std::vector<std::string>{"plain"}));
    EXPECT_TRUE(manager->m_isConnectGameServer);
    EXPECT_EQ(Server::Inst()->m_NowServer, servers[0]);
    auto& create = Start<NetScenairo_CreateCharacter>();
    create.Create("춤꾼", GENDER::FEMALE);
    ASSERT_TRUE(PumpUntilHeard());
    // Asks again with the same scenario and without Start, so outcome keeps both results in order.
    create.Create("춤꾼", GENDER::FEMALE);
    ASSERT_TRUE(PumpUntil([&] { return outcome.heard.size() == 2; }));
    EXPECT_EQ(outcome.heard, (std::vector<std::string>{"plain", "3"}));  // it has one now
    EXPECT_EQ(world.Accounts.at(0)->name, "춤꾼");
    EXPECT_EQ(world.Accounts.at(0)->gender, 3);

    // The keep-alive renews the key, which later requests carry.
    uint64_t firstKey = NetworkManager::Network_Key();
    auto alive = MakeRequest<NetComponent_ConfirmNetworkKey>();
    alive->OnEvent();
    ASSERT_TRUE(PumpUntil([&] { return alive->Complete; }));
    EXPECT_NE(NetworkManager::Network_Key(), firstKey);

    auto& change = Scene::Create("flow").Add<NetScenario_ChangeServer>();
    change.Connect(servers[1]);
    EXPECT_FALSE(TouchCtrl::EnableUI());
    ASSERT_TRUE(PumpUntil([&] { return Server::Inst()->m_NowServer == servers[1]; }));
    EXPECT_TRUE(TouchCtrl::EnableUI());
    EXPECT_TRUE(manager->m_isConnectGameServer);
    // Client and server must agree on the key after the change, or later requests would carry a
    // wrong one.
    EXPECT_EQ(world.Accounts.at(0)->key, NetworkManager::Network_Key());
}

TEST(MasterServer, PicksTheNewestServerForTheBuild) {
    using Master = NetComponent_ConnectMasterServer;
    struct Case {
        const char* list;
        int build, edition;
        const char* ip;  // none: no server fits
    };
    // The entry with the highest number not above the build is chosen: build 1150 gets 1115, since
    // 1200 is too new for it. Of two equal entries the first wins. An entry for edition 2 serves a
    // build of edition 2 but not one of edition 0. The third part may also name a platform, and
    // its capitals count: "IOS" rules the entry out here, while "ios" doesn't.
    for (const Case& c :
         {Case{"1100/a/rc;1115/b/live;1200/c/live", 1115, 0, "b"},
          Case{"1100/a/rc;1115/b/live;1200/c/live", 1150, 0, "b"}, Case{"1115/a/dev;1115/b/dev;", 1115, 0, "a"},
          Case{"1115/a/dev/ANDROID/2", 1115, 2, "a"}, Case{"1115/a/dev/ANDROID/2", 1115, 0, nullptr},
          Case{"1115/a/dev/IOS/0", 1115, 0, nullptr}, Case{"1115/a/IOS", 1115, 0, nullptr},
          Case{"1115/a/ios", 1115, 0, "a"}, Case{"-5/a/dev/ALL/0", 1115, 1, "a"}, Case{"", 1115, 0, nullptr},
          Case{";;", 1115, 0, nullptr}}) {
        auto servers = Master::ReadList(c.list);
        const Master::serverInfo* chosen = Master::Choose(servers, c.build, c.edition);
        EXPECT_EQ(chosen ? chosen->ip : "none", c.ip ? c.ip : "none") << c.list;
    }
    // An entry has three or five parts: two are too few, and four name a platform without an
    // edition. The number must be readable and in range. One bad entry spoils the whole list, even
    // if the one before it reads well.
    for (const char* list : {"40000/a/dev", "x/a/dev", "1115/a", "1115/a/dev/ALL", "1/a/dev;nonsense"})
        EXPECT_THROW(Master::ReadList(list), PacketError) << list;
}

TEST_F(SessionTest, AMasterListThatNamesNoServerEndsInAPopup) {
    for (const char* list : {"9999/a/dev", "nonsense"}) {
        world.Rules.masterList = list;
        auto& master = Start<NetScenario_MasterServer>();
        master.delSuccessServerconnect = [] { ADD_FAILURE(); };
        master.ServerConnect();
        // One waiting handler stands for a popup whose OK leads back. Calling it must also remove
        // it.
        ASSERT_TRUE(PumpUntil([&] { return EventHub::OnSquence_PopupOK.Count() == 1; })) << list;
        EventHub::Squence_PopupOK();
        EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 0);
        Scene::Destroy(&master.Object());
        Pump(1);
    }

    // Nor does a list of a length that there is not.
    world.Master.On(13, [](ServerSession& session, BodyReader) { session.Send(14, BodyWriter().U16(0xFFFF)); });
    // The answer set up above holds a length of 0xFFFF and no text behind it. That has to end in
    // the same popup, not in a read past the end of the message.
    Start<NetScenario_MasterServer>().ServerConnect();
    EXPECT_TRUE(PumpUntil([&] { return EventHub::OnSquence_PopupOK.Count() == 1; }));
}

// The log-in scene tries again after 5 s whatever became of the first attempt.
TEST_F(SessionTest, TryingAgainSendsNothingTwice) {
    // The second attempt falls into a different stage of the first each time, from the same frame
    // up to ten frames later.
    for (int framesBetween : {0, 1, 2, 3, 5, 10}) {
        world.Master.Forget();
        int found = 0;
        auto& master = Start<NetScenario_MasterServer>();
        master.delSuccessServerconnect = {ThisTest(), [&] { ++found; }};
        master.ServerConnect();
        Pump(framesBetween);
        if (found == 0) master.ServerConnect();
        ASSERT_TRUE(PumpUntil([&] { return found > 0; }));
        // A second report would need some frames to arrive, so the count is checked only after
        // twenty more.
        Pump(20);
        EXPECT_EQ(found, 1) << framesBetween;
        // The earlier link may have got as far as asking, but nothing asks twice on one link.
        EXPECT_LE(world.Master.Received(13).size(), 2u);
        Scene::Destroy(&master.Object());
    }
}

TEST_F(SessionTest, ALogInThatLeadsNowhereFailsWhenPatienceIsOver) {
    struct Case {
        const char* what;
        std::function<void()> prepare;
    };
    const Case cases[] = {
        {"no server", [&] { world.Login.Misbehave(Trouble::Refuse); }},
        {"no answer", [&] { world.Login.Misbehave(Trouble::Silent); }},
        {"refused keys", [&] { world.Rules.refusesKeys = true; }},
        {"a group without keys", [&] { world.Rules.modulus = 1; }},
        {"half an answer", [&] { world.Login.Misbehave(Trouble::CloseMidMessage); }},
    };
    for (const Case& c : cases) {
        // Each case changes one thing only, so the trouble and the rules of the case before are
        // put back first.
        world.Login.Misbehave(Trouble::None);
        world.Rules = {};
        c.prepare();
        auto& login = Start<NetScenario_ConnectLoginServer>();
        login.ServerConnect(PATIENCE);
        double start = Time::SinceStart();
        // Nothing that outcome listens to is called in these cases, so the end is read from the
        // pending time-out call.
        ASSERT_TRUE(PumpUntil([&] { return !login.IsCallPending("TimeOut"); })) << c.what;
        // Even a server that refuses at once doesn't end the attempt early: it lasts the full 25
        // s.
        EXPECT_NEAR(Time::SinceStart() - start, PATIENCE, 0.1) << c.what;
        EXPECT_TRUE(outcome.heard.empty()) << c.what;
        EXPECT_FALSE(manager->IsConnected()) << c.what;
        Scene::Destroy(&login.Object());
    }
    EXPECT_TRUE(world.Login.Received(101).empty());
}

TEST_F(SessionTest, TheCallerHearsOfANoticeAtLogIn) {
    world.Rules.loginResult = 11;
    world.Rules.loginNotice = "점검 중";
    auto& login = Start<NetScenario_ConnectLoginServer>();
    login.ServerConnect(PATIENCE);
    ASSERT_TRUE(PumpUntilHeard());
    EXPECT_EQ(outcome.heard, (std::vector<std::string>{"11"}));
    EXPECT_EQ(login.Notice(), "점검 중");
    EXPECT_EQ(PlayerInfo::Inst()->m_UID, 0u);
}

TEST_F(SessionTest, AGameServerTellsWhatAnAccountMayDo) {
    ASSERT_TRUE(LogIn());
    auto servers = FetchServers();
    struct Case {
        uint8_t result, restriction;
        bool succeeds, hasPlace, isChatBlocked;
    };
    // Results 1 and 2 succeed. Of the failures listed, 10 is the only one that still sets
    // m_isConnectGameServer. Restriction 6 blocks the chat of a player who gets in, while 2 and 8
    // come with a failure and leave the chat flag alone.
    for (const Case& c : {Case{1, 0, true, true, false}, Case{1, 6, true, true, true}, Case{2, 0, true, true, false},
                          Case{3, 0, false, false, false}, Case{5, 2, false, false, false},
                          Case{9, 0, false, false, false}, Case{10, 8, false, true, false}}) {
        world.Rules.gameResult = c.result;
        world.Rules.restriction = c.restriction;
        world.Rules.restrictionReason = "spam";
        PlayerInfo::Inst()->m_isBlockChatting = false;
        Hearer success;
        auto request = MakeRequest<NetComponent_ConnectGameServer>();
        request->SuccessCallback.Add(&success, &Hearer::Plain);
        request->SetServerInfo(servers[0]);
        request->OnEvent();
        // The result stands at NO_ANSWER until the server has replied, which tells waiting from
        // each of the replies.
        ASSERT_TRUE(PumpUntil([&] { return request->Result() != Outcome::NO_ANSWER; }));
        EXPECT_EQ(request->Result(), c.result);
        EXPECT_EQ(success.heard.size(), c.succeeds) << int(c.result);
        // Result 3 follows a case that set the flag, so a refused log-in has to end with it
        // cleared.
        EXPECT_EQ(manager->m_isConnectGameServer, c.hasPlace) << int(c.result);
        EXPECT_EQ(PlayerInfo::Inst()->m_isBlockChatting, c.isChatBlocked) << int(c.result);
        if (c.restriction) {
            EXPECT_EQ(request->EndDayString(), "2024-06-01 00:00:00");
            EXPECT_EQ(request->Reason(), "spam");
        }
    }
}

// Songs and screens of the link before go on for a while.
TEST_F(SessionTest, OnlyTheLogInGoesToAServerThatHasNotTakenItYet) {
    ASSERT_TRUE(EnterGame());
    std::set<int> sent;
    world.Game.Watch([&](uint16_t type, BodyReader) { sent.insert(type); });
    // The delay stretches the time between the link being up and the log-in being answered, in
    // which other senders try their luck.
    world.Game.Misbehave(Trouble::Delay, 0.5);
    Start<NetScenario_ConnectGameServer>().Connect(Server::Inst()->m_NowServer, nullptr, false);
    Hearer asker;
    auto request = MakeRequest<NetComponent_Secession>();
    request->FailureCallbackResult.Add(&asker, &Hearer::Number);
    ASSERT_TRUE(PumpUntil([&] {
        // The request is repeated until it is told something. It fails with LINK_LOST although the
        // link itself is up.
        if (manager->IsConnected() && asker.heard.empty()) request->ReqSecession();
        if (!manager->m_isConnectGameServer) Packet(PacketType::CS_REQ_PING, false).Send();
        return !outcome.heard.empty();
    }));
    EXPECT_TRUE(manager->m_isConnectGameServer);
    EXPECT_EQ(sent, (std::set{int(PacketType::CS_REQ_KEY), int(PacketType::CS_REQ_INTERIMKEY),
                              int(PacketType::CS_REQ_NETWORKKEY)}));
    EXPECT_EQ(asker.heard, std::vector{std::to_string(Outcome::LINK_LOST)});
}

TEST_F(SessionTest, NothingGoesToAServerWhoseLogInWasGivenUp) {
    ASSERT_TRUE(EnterGame());
    std::vector<int> sent;
    world.Game.Watch([&](uint16_t type, BodyReader) { sent.push_back(type); });
    auto logIn = MakeRequest<NetComponent_ConnectGameServer>();
    logIn->SetServerInfo(Server::Inst()->m_NowServer);
    logIn->OnEvent();
    // Lets go of the request before the link is up, so nobody is left to log in on it.
    logIn.reset();
    ASSERT_TRUE(PumpUntil([&] { return manager->IsConnected(); }));
    Packet(PacketType::CS_REQ_PING, false).Send();
    int frames = 0;
    PumpUntil([&] { return ++frames > 20; });
    EXPECT_EQ(sent, std::vector<int>());
}

TEST_F(SessionTest, WhoeverIsLoggedOutByASecondLogInIsToldWhy) {
    ASSERT_TRUE(EnterGame());
    manager->EnterLobby(true);
    world.Oust(*world.Accounts.at(0));
    ASSERT_TRUE(PumpUntil([&] { return !manager->IsConnected(); }));
    EXPECT_FALSE(manager->m_isConnectGameServer);  // else the lost link would be told
    EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 1);
}

TEST_F(SessionTest, AGameServerThatCannotBeReachedFails) {
    ASSERT_TRUE(LogIn());
    auto servers = FetchServers();
    world.Game.Misbehave(Trouble::Refuse);
    Hearer failure;
    auto& scenario = Start<NetScenario_ConnectGameServer>();
    // Start listens only for the numbered failure, and the plain one is what this test waits for.
    scenario.FailureCallback.Add(&failure, &Hearer::Plain);
    scenario.Connect(servers[0], nullptr, false);
    ASSERT_TRUE(PumpUntil([&] { return !failure.heard.empty(); }));
    // It can be tried again, with the same scenario.
    world.Game.Misbehave(Trouble::None);
    scenario.Connect(servers[0], nullptr, false);
    ASSERT_TRUE(PumpUntilHeard());
    EXPECT_EQ(failure.heard.size(), 1u);
}

TEST_F(SessionTest, AServerChangeWithoutAnAnswerEnds) {
    // In the first round the current server doesn't answer the wish to leave. In the second the
    // log-out works and the next server keeps silent, which starts a wait of its own.
    for (bool isLoggedOut : {false, true}) {
        ASSERT_TRUE(EnterGame());
        world.Game.Misbehave(isLoggedOut ? Trouble::None : Trouble::Silent);
        auto& change = Start<NetScenario_ChangeServer>();
        change.FailureCallback.Add(&outcome, &Hearer::Plain);
        change.Connect(Server::Inst()->GetServer(2));
        double start = Time::SinceStart();
        if (isLoggedOut) {
            // The new server takes the connection and says nothing.
            ASSERT_TRUE(PumpUntil([&] { return !manager->IsConnected(); }));
            // Only now may the server fall silent, since the log-out before needed its answer.
            world.Game.Misbehave(Trouble::Silent);
            // The wait for the new server counts from 2 s after the old link ended.
            start = Time::SinceStart() + 2;
        }
        ASSERT_TRUE(PumpUntil([&] { return !outcome.heard.empty(); }, 60)) << isLoggedOut;
        EXPECT_NEAR(Time::SinceStart() - start, LONGEST_ANSWER, 0.1) << isLoggedOut;
        EXPECT_EQ(EventHub::OnSquence_PopupOK.Count(), 1) << isLoggedOut;  // back to the logo
        world.Game.Misbehave(Trouble::None);
        Scene::Destroy(&change.Object());
        Pump(1);
    }
}

TEST_F(SessionTest, TheNextRunLogsOutASessionLeftBehind) {
    ASSERT_TRUE(EnterGame());
    EXPECT_TRUE(NetScenario_DisconnectGameServer::IsNeeded());
    EXPECT_NE(world.Accounts.at(0)->key, 0u);

    // The client ends without a log-out and starts again.
    Scene::Destroy(&manager->Object());
    Pump(1);
    EXPECT_EQ(NetworkManager::Inst(), nullptr);
    // The fixture's helpers work through manager, so it has to point at the new object.
    manager = Scene::Create("NetworkManager").Add<NetworkManager>();
    bool isOut = false;
    auto& logOut = Start<NetScenario_DisconnectGameServer>();
    logOut.delSuccessGameServerServerDisconnect = {ThisTest(), [&] { isOut = true; }};
    logOut.ServerConnect();
    ASSERT_TRUE(PumpUntil([&] { return isOut; }));
    EXPECT_EQ(world.Accounts.at(0)->key, 0u);

    Engine::Step(121);
    EXPECT_FALSE(NetScenario_DisconnectGameServer::IsNeeded());
    Settings::Delete("GameServerIP");
    isOut = false;
    // With no stored address there is nothing to log out from, and success is told within the
    // call, before a frame passes.
    logOut.ServerConnect();
    EXPECT_TRUE(isOut);
}

TEST_F(SessionTest, ARefusedKeepAliveIsALostLink) {
    ASSERT_TRUE(EnterGame());
    world.Rules.keepAliveResult = 2;
    Hearer hearer;
    EventHub::OnNetConnect.Add(&hearer, &Hearer::Flag);
    auto alive = MakeRequest<NetComponent_ConfirmNetworkKey>();
    // While this flag is off OnEvent sends nothing, so ten frames later the count is unchanged.
    PlayerInfo::Inst()->IsSendAlivePacket = false;
    alive->OnEvent();
    Pump(10);
    EXPECT_TRUE(world.Game.Received(301).size() == 1);  // the log-in alone
    PlayerInfo::Inst()->IsSendAlivePacket = true;
    alive->OnEvent();
    ASSERT_TRUE(PumpUntil([&] { return !hearer.heard.empty(); }));
    EXPECT_EQ(hearer.heard.front(), "false");
    EXPECT_FALSE(manager->IsConnected());
}

TEST_F(SessionTest, TheSilenceOfALostLinkDoesntEndTheNextOne) {
    ASSERT_TRUE(EnterGame());
    Scene::Create("TimeManager").Add<TimeManager>().RecvAlive();
    // 25 s of silence on the first link and about 6 s on the second make 31 s. The count must
    // start over with the new link, or the old silence could end it during the second stretch.
    Engine::Step(25);
    manager->Disconnect();
    ASSERT_TRUE(EnterGame());
    Pump(6 * 60);
    EXPECT_TRUE(manager->IsConnected());
}

TEST_F(SessionTest, ALinkIsWatchedFromItsFirstAnswerOn) {
    ASSERT_TRUE(EnterGame());
    Hearer hearer;
    EventHub::OnNetConnect.Add(&hearer, &Hearer::Flag);
    world.Game.Misbehave(Trouble::Silent);
    auto& time = Scene::Create("TimeManager").Add<TimeManager>();
    // OnAlive alone starts no watch: 35 s of silence pass unnoticed. After RecvAlive the same 35 s
    // are enough to report the link as lost.
    time.OnAlive();
    EXPECT_FALSE(PumpUntil([&] { return !hearer.heard.empty(); }, 35));
    time.RecvAlive();
    EXPECT_TRUE(PumpUntil([&] { return !hearer.heard.empty(); }, 35));
}

TEST_F(SessionTest, MeasuresTheLink) {
    ASSERT_TRUE(EnterGame());
    world.Game.Misbehave(Trouble::None);
    auto ping = MakeRequest<NetComponent_Ping>();
    ping->PingCheck();
    ASSERT_TRUE(PumpUntil([&] { return ping->m_CheckComplete; }));
    // One check sends seven pings, so the second one below brings the count to 14.
    EXPECT_EQ(world.Game.Received(354).size(), 7u);
    EXPECT_GE(ping->ping, 16);  // a frame at least

    // A scene's own check measures again and tells the server, which names the start as it would in a game.
    world.Game.On(355, [](ServerSession& session, BodyReader) {
        session.Send(356, BodyWriter().Text("2026/01/01-12:00:00:000", 60));
    });
    Scene::Create("check").Add<NetScenario_LatencyCheck>().Ping();
    ASSERT_TRUE(PumpUntil([&] { return Settings::Has("LantacyedStartTime"); }));
    EXPECT_EQ(world.Game.Received(354).size(), 14u);
}

TEST_F(SessionTest, APlacedRequestForTheServersEndsWithItsAnswer) {
    ASSERT_TRUE(LogIn());
    Ref<SceneObject> object = Scene::Create("servers");
    // Adding the component is enough to send its request. The Ref turns null once the object has
    // been removed after the answer.
    object->Add<NetScenario_Req_Server>();
    EXPECT_TRUE(PumpUntil([&] { return !object; }));
}

TEST_F(SessionTest, LinksAndDeletesAnAccount) {
    ASSERT_TRUE(EnterGame());
    Hearer hearer;
    auto link = MakeRequest<NetComponent_RegistNetworkKey>();
    link->NextCallbackResult.Add(&hearer, &Hearer::Number);
    link->SetRegistData(LOGIN_TYPE::GOOGLE, "Google", "g-17");
    link->SendRegistKey();
    ASSERT_TRUE(PumpUntil([&] { return !hearer.heard.empty(); }));
    // 1 is the success here, whereas the secession below succeeds with 0.
    EXPECT_EQ(hearer.heard.back(), "1");
    EXPECT_EQ(world.Accounts.at(0)->identity, "Google/g-17");

    auto secession = MakeRequest<NetComponent_Secession>();
    secession->FailureCallbackResult.Add(&hearer, &Hearer::Number);
    secession->SuccessCallback.Add(&hearer, &Hearer::Plain);
    world.Rules.secessionResult = 4;
    secession->ReqSecession();
    ASSERT_TRUE(PumpUntil([&] { return secession->Complete; }));
    EXPECT_EQ(hearer.heard.back(), "4");
    world.Rules.secessionResult = 0;
    // The same request is used twice. ReqSecession has to clear Complete, or the wait would end at
    // once with the "4" of the first round still the latest thing heard.
    secession->ReqSecession();
    ASSERT_TRUE(PumpUntil([&] { return secession->Complete; }));
    EXPECT_EQ(hearer.heard.back(), "plain");
}

}  // namespace
