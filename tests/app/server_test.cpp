/*
 * Checks how Server keeps the list of servers and builds content addresses, and how
 * UpdateInfoDefine turns the name of a service into its kind and address. Lists are sent through
 * the EventHub, which the fixture creates before the Server, and the tests then ask the Server
 * what has arrived.
 */
#include "app/server.h"

#include <gtest/gtest.h>

#include "app/update_info_define.h"
#include "core/rules/custom_function_scenes.h"
#include "events/event_hub.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"

class ServerTest : public testing::Test {
protected:
    ServerTest() {
        Engine::Clear();
        Scene::Create("EventHub").Add<EventHub>();
        server = &Scene::Create("Server").Add<Server>();
    }
    ~ServerTest() override { Engine::Clear(); }

    static std::shared_ptr<ServerInfo> Make(uint32_t uid, const char* name) {
        ServerInfo info;
        info.UID = uid;
        info.ServerName = name;
        return std::make_shared<ServerInfo>(info);
    }

    Server* server;
};

TEST_F(ServerTest, ListsReplaceEachOther) {
    EventHub::ServerList({{7, Make(7, "old")}});
    EventHub::ServerList({{103, Make(103, "하나")}, {5, Make(5, "둘")}});
    server->CCU(5, 120);
    // Server 7 went away with the first list. A late user count for it must not bring it back.
    server->CCU(7, 99);
    EXPECT_EQ(server->GetServerName(7), "");
    EXPECT_EQ(server->GetServer(7), nullptr);
    ASSERT_EQ(server->GetServer().size(), 2u);
    EXPECT_EQ(server->GetServer()[0]->ServerName, "하나");  // in the order listed
    EXPECT_EQ(server->GetServer(5)->UserCount, 120);
}

TEST_F(ServerTest, ContentComesFromTheMainServerAndItsMirrors) {
    server->SetAssetURL("http://main", "");
    EXPECT_FALSE(server->IsPatches());
    // Without a patch address the main one takes its place.
    EXPECT_EQ(server->GetPatchAssetURL(), "http://main");
    EXPECT_EQ(server->AssetURL("/quaveram/Android/Hat_01"), "http://main/quaveram/android/hat_01");
    // A path that ends in a slash is put in lower case but gets no server in front.
    EXPECT_EQ(server->AssetURL("/Folder/"), "/folder/");

    server->SetAssetURL("http://main", "http://patch");
    EXPECT_TRUE(server->IsPatches());
    EXPECT_EQ(server->GetPackResourcePath("icons"), "http://patch/quaveram_update/android/packresource/icons");

    // Each list is a ring of its own: b leads to c, c back to a, and m1 to m2. An address from
    // neither list comes back unchanged.
    server->SetAssetURL({"http://m1", "http://m2"}, {"http://a", "http://b", "http://c"});
    EXPECT_EQ(server->ConverNextUrl("http://b/x"), "http://c/x");
    EXPECT_EQ(server->ConverNextUrl("http://c/x"), "http://a/x");
    EXPECT_EQ(server->ConverNextUrl("http://m1/x"), "http://m2/x");
    EXPECT_EQ(server->ConverNextUrl("http://else/x"), "http://else/x");
}

TEST_F(ServerTest, TheMasterServerNamesTheKindOfService) {
    using Type = UpdateInfoDefine::ServerType;
    UpdateInfoDefine::SetServerInfo("10.0.0.1", "dev");
    EXPECT_EQ(UpdateInfoDefine::TYPE, Type::DEV1);
    EXPECT_EQ(UpdateInfoDefine::UpdataInfoURL, "http://10.0.0.1/updateinfo.txt");
    UpdateInfoDefine::SetServerInfo("10.0.0.2", "Live");
    EXPECT_EQ(UpdateInfoDefine::TYPE, Type::LIVE);
    std::string live = UpdateInfoDefine::UpdataInfoURL;
    EXPECT_TRUE(live.starts_with("https://"));
    // A name that isn't known counts as live and gets the live address, but the IP is still taken
    // over. The same holds after dev further down, so it isn't just the previous kind that
    // remains.
    UpdateInfoDefine::SetServerInfo("10.0.0.3", "beta");
    EXPECT_EQ(UpdateInfoDefine::TYPE, Type::LIVE);
    EXPECT_EQ(UpdateInfoDefine::UpdataInfoURL, live);
    EXPECT_EQ(UpdateInfoDefine::IP, "10.0.0.3");
    UpdateInfoDefine::SetServerInfo("", "dev");
    EXPECT_TRUE(CustomFunction::IsTestServer());
    UpdateInfoDefine::SetServerInfo("", "beta");
    EXPECT_FALSE(CustomFunction::IsTestServer()) << "players would find the testers' tools";
    // These values are static, so the test leaves them at dev for those that follow.
    UpdateInfoDefine::SetServerInfo("", "dev");
}
