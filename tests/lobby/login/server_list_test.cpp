/*
 * Gives the window five servers and checks which of them each tab shows and what a touch on one
 * does. The servers, the current one and the player's level are set before the window is created,
 * since its content depends on them.
 */
#include "lobby/login/server_list.h"

#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "support/game_bench.h"

using testing::ElementsAre;

namespace {

std::shared_ptr<ServerInfo> MakeServer(uint32_t uid, const std::string& name, ServerType type, int users) {
    return std::make_shared<ServerInfo>(ServerInfo{uid, name, "127.0.0.1", 1, users, type});
}

std::vector<std::string> ShownServers() {
    std::vector<std::string> names;
    for (Ref<ServerItem> entry : Scene::FindAll<ServerItem>())
        names.push_back(entry->Object().FindChild("Text")->Get<Label>()->Text());
    return names;
}

}  // namespace

TEST(ServerListWindow, ShowsEachKindInItsTab) {
    GameBench world;
    OrderedMap<uint32_t, std::shared_ptr<ServerInfo>> servers;
    // Handed over out of order, yet the first tab lists Sun, Moon and Beginners. With 200 users a
    // server is full and with 199 it is not, while -1 keeps it off the list.
    for (const auto& server :
         {MakeServer(1000, "Quiz", ServerType::Quiz, 3), MakeServer(100, "Beginners", ServerType::Novice, 10),
          MakeServer(1, "Sun", ServerType::Normal, 200), MakeServer(2, "Moon", ServerType::Normal, 199),
          MakeServer(3, "Hidden", ServerType::Normal, -1)})
        servers[server->UID] = server;
    EventHub::ServerList(servers);
    Server::Inst()->m_NowServer = servers[2];
    // Level 6 is too high for the beginners' server, which is why touching it below gives a popup.
    PlayerInfo::Inst()->m_Level = 6;

    UIManager::Inst()->CreateUI(UITYPE::SERVER_LIST);
    ASSERT_TRUE(world.WaitFor(UITYPE::SERVER_LIST));
    world.bench.Step(20);
    EXPECT_THAT(ShownServers(), ElementsAre("Sun", "Moon", "Beginners"));
    // Three entries need no scrolling, so the view is switched off.
    EXPECT_FALSE(world.bench.Get<ScrollView>("View").IsEnabled());
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::SERVER_LIST);
    world.bench.Look("lobby/login/server_list");

    // The full one and the beginners' only say why not.
    for (const char* name : {"Sun", "Beginners"}) {
        world.bench.Touch(name);
        // The popup is closed before the next name is touched; the list stays open behind it.
        world.bench.Touch("Popup_Ok/Close");
        world.bench.Step(10);
    }
    world.bench.Touch("Tabs/Quiz");
    world.bench.Step(20);
    EXPECT_THAT(ShownServers(), ElementsAre("Quiz"));
    world.bench.Touch("Tabs/Normal");
    world.bench.Step(20);
    world.bench.Touch("Moon");  // where the player is
    world.bench.Step(5);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::SERVER_LIST));
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
}
