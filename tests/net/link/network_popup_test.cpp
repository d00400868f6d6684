/*
 * Tests what the player sees and can touch when a link ends or a server has news. Each test steps
 * a GameBench with a NetworkManager joined to a server on the same machine, lets the server act
 * and then looks at popups, touches and signs. The steps first wait until both ends know of the
 * link, since a server can send only to sessions it has. Whether a closed link counts as a loss
 * depends on m_isConnectGameServer, which the tests set by hand.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/busy.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "server/world/game_world.h"
#include "support/game_bench.h"
#include "support/heard.h"

// A player whose link talks nonsense reads so, and can answer although the interface takes no touches any more.
TEST(NetworkPopup, ALostLinkEndsInAPopupThatCanBeAnswered) {
    GameBench world;
    LocalServer server;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress("127.0.0.1", server.Listen("127.0.0.1"));
    network.Connect();
    ASSERT_TRUE(world.bench.StepUntil([&] { return network.IsConnected() && server.SessionCount() == 1; }));
    // An older popup is open; the one about the link has to take its place.
    UIManager::Inst()->Popup_OK("something else");
    server.ForEach([](ServerSession& session) {
        std::vector<uint8_t> body(4 + 19997);
        session.SendRaw(BodyWriter().U16(19997).U16(202).Raw(body).Bytes());  // more than a message can hold
    });
    // Touches go off once the nonsense is noticed, so the touch on the popup below has to get
    // through in spite of that.
    ASSERT_TRUE(world.bench.StepUntil([&] { return !TouchCtrl::EnableUI(); }));
    EXPECT_TRUE(world.bench.Shows("Popup_Ok"));
    EXPECT_FALSE(world.bench.Shows("something else"));
    world.bench.Look("net/link_lost");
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
    ASSERT_TRUE(world.bench.StepUntil([&] { return network.IsConnected() && server.SessionCount() == 1; }));
    network.m_isConnectGameServer = true;
    // The notice sent below is passed over until the lobby has been entered.
    network.EnterLobby(true);
    // Held to the end of the test, as during a game. The popup must be within reach all the same.
    Busy noTouch = Busy::NoTouch();
    server.SendAll(201);
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Popup_Ok"); }));
    world.bench.Touch("Popup_Ok/Close");
    EXPECT_FALSE(world.bench.Shows("Popup_Ok"));
    // The priority ends with the answer, or touches would go on getting past the block that still
    // holds.
    EXPECT_FALSE(TouchCtrl::PriorityEnableUI());
}

TEST(NetworkPopup, ARestartThatLeavesItUnansweredLeavesNoTouchesOpen) {
    GameBench world;
    LocalServer server;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress("127.0.0.1", server.Listen("127.0.0.1"));
    network.Connect();
    ASSERT_TRUE(world.bench.StepUntil([&] { return network.IsConnected() && server.SessionCount() == 1; }));
    network.m_isConnectGameServer = true;
    network.EnterLobby(true);
    server.SendAll(201);
    // Waiting until the priority is on makes sure there is something to take back when the
    // manager's object goes.
    ASSERT_TRUE(world.bench.StepUntil([] { return TouchCtrl::PriorityEnableUI(); }));
    Scene::Destroy(network.Object());
    world.bench.Step(2);
    EXPECT_FALSE(TouchCtrl::PriorityEnableUI());
}

TEST(ServerNotice, TowerRecordsDisturbNoOtherGame) {
    GameBench world;
    GameWorld servers;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress(servers.MasterAddress(), 11001);
    network.Connect();
    ASSERT_TRUE(world.bench.StepUntil([&] { return network.IsConnected() && servers.Master.SessionCount() == 1; }));
    Heard levelUp(EventHub::OnLevelUp);  // sent after the record
    // Messages of one link arrive in order, so once the level-up is heard, the record before it
    // has been dealt with. Forget makes the count of 1 stand for this round alone.
    auto tellOfRecord = [&](SCENE scene) {
        SceneManager::SetNowScene(scene);
        levelUp.Forget();
        servers.Master.SendAll(435, BodyWriter().U8(3).U32(77).U32(12).Text("누리", 60));
        servers.Master.SendAll(328, BodyWriter().U32(77).Text("누리", 60).U32(5));
        return world.bench.StepUntil([&] { return levelUp.Count() == 1; });
    };
    for (SCENE scene : {SCENE::INGAME_CLASSIC, SCENE::INGAME_QUIZ_KING, SCENE::INGAME_DICE}) {
        ASSERT_TRUE(tellOfRecord(scene));
        // A popup may take some frames to load, so its absence counts only after a while.
        world.bench.StepSeconds(0.3);
        EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::ITEM_NOTICE_POPUP)) << EnumName(scene);
    }
    // The tower comes last. It proves that the record does bring up the popup, which would upset
    // the checks above if it were already loaded.
    ASSERT_TRUE(tellOfRecord(SCENE::QUIZ_IQTOWER));
    EXPECT_TRUE(world.WaitFor(UITYPE::ITEM_NOTICE_POPUP));
}

TEST(NetIcon, TellsOfALostGameServerOnce) {
    GameBench world;
    LocalServer server;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress("127.0.0.1", server.Listen("127.0.0.1"));
    Templates::AddText("test/icon", R"({"name": "NetIcon", "components": [{"type": "Panel"},
        {"type": "NetIcon", "Tex": "Sign"}], "children": [{"name": "Sign", "components": [{"type": "Label"}]}]})");
    SceneObject& icon = *Templates::Create("test/icon", &UIManager::Inst()->UIRoot());
    Templates::Remove("test/icon");
    SceneObject& sign = *icon.FindChild("Sign");
    // An ASSERT in a lambda leaves only the lambda, so the test runs on after a failure here. The
    // extra step lets the icon take note of the new link.
    auto connect = [&] {
        network.Connect();
        ASSERT_TRUE(world.bench.StepUntil([&] { return network.IsConnected() && server.SessionCount() == 1; }));
        world.bench.Step();
        EXPECT_FALSE(sign.IsActive());
    };
    auto loseLink = [&] {
        server.ForEach([](ServerSession& session) { session.Close(); });
        ASSERT_TRUE(world.bench.StepUntil([&] { return !network.IsConnected(); }));
        world.bench.Step(2);
    };

    connect();
    loseLink();  // a log-in server's link may end
    EXPECT_FALSE(sign.IsActive());

    connect();
    network.m_isConnectGameServer = true;
    Busy noTouch = Busy::NoTouch();
    // Made after connecting, so that it counts only what the loss brings.
    Heard lost(EventHub::OnNetConnect);
    loseLink();
    EXPECT_TRUE(sign.IsActive());
    EXPECT_TRUE(TouchCtrl::EnableUI());
    // The flag is off after the loss has been told, and the further frames in loseLink bring no
    // second telling. Each new round has to set it again.
    EXPECT_FALSE(network.m_isConnectGameServer);
    EXPECT_EQ(lost.Count(), 1);
    EXPECT_EQ(sign.Get<Label>()->Text(), TextManager::GetText(TextEnum::Network_Slowness));
    connect();

    // What has been said before is read first, and doesn't lie on it.
    network.m_isConnectGameServer = true;
    UIManager::Inst()->Popup_OK(TextEnum::Network_Slowness);
    loseLink();
    EXPECT_FALSE(sign.IsActive());
    world.bench.Touch("Popup_Ok/Close");
    world.bench.Step();
    EXPECT_TRUE(sign.IsActive());
}
