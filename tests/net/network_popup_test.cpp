/*
 * Drives a client against local servers and checks what a broken link and server messages put on
 * the screen. Each test first waits until both ends count the connection, since the server can
 * send only to a session it already has.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "core/touch_ctrl.h"
#include "core/ui_manager.h"
#include "events/event_hub.h"
#include "net/network_manager.h"
#include "support/game_bench.h"
#include "support/game_server.h"
#include "support/heard.h"

// A player whose link talks nonsense reads so, and can answer although the interface takes no touches any more.
TEST(NetworkPopup, ALostLinkEndsInAPopupThatCanBeAnswered) {
    GameBench world;
    LocalServer server;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress("127.0.0.1", server.Listen("127.0.0.1"));
    network.Connect();
    ASSERT_TRUE(world.bench.WaitUntil([&] { return network.IsConnected() && server.SessionCount() == 1; }));
    // An unrelated popup is opened first to show that the message about the link takes its place.
    UIManager::Inst()->Popup_OK("something else");
    server.ForEach([](ServerSession& session) {
        std::vector<uint8_t> body(4 + 19997);
        session.SendRaw(BodyWriter().U16(19997).U16(202).Raw(body).Bytes());  // more than a message can hold
    });
    ASSERT_TRUE(world.bench.WaitUntil([&] { return !TouchCtrl::EnableUI(); }));
    EXPECT_TRUE(world.bench.Shows("Popup_Ok"));
    EXPECT_FALSE(world.bench.Shows("something else"));
    world.bench.Touch("Popup_Ok/Close");
    EXPECT_FALSE(world.bench.Shows("Popup_Ok"));
    EXPECT_TRUE(EventHub::OnSquence_PopupOK.IsEmpty()) << "the way back has begun";
}

TEST(NetworkPopup, ASessionTakenOverElsewhereCanBeConfirmedDuringAGame) {
    GameBench world;
    LocalServer server;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress("127.0.0.1", server.Listen("127.0.0.1"));
    network.Connect();
    ASSERT_TRUE(world.bench.WaitUntil([&] { return network.IsConnected() && server.SessionCount() == 1; }));
    // No log-in has taken place here, so the flag is set by hand to put the client into the state
    // of a player on a game server.
    network.m_isConnectGameServer = true;
    network.EnterLobby(true);
    TouchCtrl::setTouchUI(false);
    server.SendAll(201);
    ASSERT_TRUE(world.bench.WaitUntil([&] { return world.bench.Shows("Popup_Ok"); }));
    world.bench.Touch("Popup_Ok/Close");
    EXPECT_FALSE(world.bench.Shows("Popup_Ok"));
    EXPECT_FALSE(TouchCtrl::PriorityEnableUI());
}

TEST(ServerNotice, TowerRecordsDisturbNoOtherGame) {
    GameBench world;
    GameWorld servers;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress(servers.MasterAddress(), 11001);
    network.Connect();
    ASSERT_TRUE(world.bench.WaitUntil([&] { return network.IsConnected() && servers.Master.SessionCount() == 1; }));
    Heard levelUp(EventHub::OnLevelUp);  // sent after the record
    // Sends the record and then a level-up over the same link. Messages on one link keep their
    // order, so once the level-up is heard the record has been handled too, and a missing notice
    // means more than a message still on its way. Forget makes the count of 1 belong to this
    // round.
    auto tellOfRecord = [&](SCENE scene) {
        SceneManager::SetNowScene(scene);
        levelUp.Forget();
        servers.Master.SendAll(435, BodyWriter().U8(3).U32(77).U32(12).Text("누리", 60));
        servers.Master.SendAll(328, BodyWriter().U32(77).Text("누리", 60).U32(5));
        return world.bench.WaitUntil([&] { return levelUp.Count() == 1; });
    };
    for (SCENE scene : {SCENE::INGAME_CLASSIC, SCENE::INGAME_QUIZ_KING, SCENE::INGAME_DICE}) {
        ASSERT_TRUE(tellOfRecord(scene));
        // Gives a notice that opens with some delay the time to appear before its absence is
        // checked.
        world.bench.StepSeconds(0.3);
        EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ITEM_NOTICE_POPUP)) << EnumName(scene);
    }
    // The counterpart: the same messages do open the notice in this scene, so the rounds above
    // didn't pass merely because nothing works.
    ASSERT_TRUE(tellOfRecord(SCENE::QUIZ_IQTOWER));
    EXPECT_TRUE(world.WaitFor(UITYPE::ITEM_NOTICE_POPUP));
}
