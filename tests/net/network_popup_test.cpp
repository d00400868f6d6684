#include <gtest/gtest.h>

#include "core/touch_ctrl.h"
#include "core/ui_manager.h"
#include "events/event_hub.h"
#include "net/network_manager.h"
#include "support/game_bench.h"
#include "support/local_server.h"

// A player whose link talks nonsense reads so, and can answer although the interface takes no touches any more.
TEST(NetworkPopup, ALostLinkEndsInAPopupThatCanBeAnswered) {
    GameBench world;
    LocalServer server;
    auto& network = Scene::Create("NetworkManager").Add<NetworkManager>();
    network.SetIPAdress("127.0.0.1", server.Listen("127.0.0.1"));
    network.Connect();
    ASSERT_TRUE(world.bench.WaitUntil([&] { return network.IsConnected() && server.SessionCount() == 1; }));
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
