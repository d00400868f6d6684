/*
 * Runs the developer's test components in a real engine beside a local content server. The first
 * test lets TestScene go from nothing to the lobby with a dressed player. The others have small
 * components download a dance, open a bundle within a bundle and show a text that changes on the
 * server. ToolBench provides engine, server and built-in templates, and clears the scene and the
 * static tables when a test ends.
 */
#include "diag/test_scene.h"

#include <gmock/gmock.h>

#include "app/main_scene.h"
#include "app/scene_list.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/scramble.h"
#include "avatar/model/player_info.h"
#include "core/screens/soft_key.h"
#include "core/screens/touch_ctrl.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "diag/test_assets.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/stage/animator.h"
#include "platform/template/templates.h"
#include "platform/ui/root.h"
#include "server/content/file_server.h"
#include "support/bench.h"
#include "support/every_table.h"
#include "support/sample_world.h"

namespace {

// An empty device beside a content server, and nobody has logged in.
struct ToolBench {
    Bench bench;
    FileServer content{SampleWorld::Folder()};

    ToolBench() { Templates::AddFolder(Files::BuiltinFolder()); }
    ~ToolBench() {
        Engine::Clear();
        TouchCtrl::setTouchUI(true);
        SceneManager::SetNowScene(SCENE::NONE);
        ItemTable::UnloadItemDataBase();
        ClearTables();
    }
};

}  // namespace

TEST(TestScene, OpensTheLobbyWithADressedPlayer) {
    ToolBench tools;
    Bench& bench = tools.bench;
    SceneEntry::Use(SCENE::LOGIN, "SceneCtrl");
    MainScene::Build();
    SceneObject& object = Scene::Create("Test");
    // The component's fields are filled in while its object is off, and the object is switched on
    // only when scene, server and mode are all in place.
    object.SetActive(false);
    TestScene& test = object.Add<TestScene>();
    test.m_Scene = SCENE::LOBBY;
    test.m_ContentServer = tools.content.Url();
    test.m_isAP = true;
    object.SetActive(true);
    // The lobby is reached only after frames have run, so the test waits for the scene to change
    // and stops here if it never does; the checks below need what was built on the way.
    ASSERT_TRUE(bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }, 120));
    EXPECT_TRUE(Scene::Find("LobbySceneCtrl"));
    for (const char* manager : {"EventHub", "NetworkManager", "UIManager", "SceneManager"})
        EXPECT_TRUE(Scene::Find(manager)) << manager;
    EXPECT_TRUE(SoftKey::instance());
    // Both settings come from the one flag m_isAP set above.
    EXPECT_EQ(Settings::GetInt("AP"), 1);
    EXPECT_EQ(Settings::GetInt("HideMode"), 1);

    auto usual = ItemManager::Item()->GetDefaultFigureInfo(FIGURE::F4);
    const PlayerInfo& player = *PlayerInfo::Inst();
    EXPECT_EQ(player.m_Figure, FIGURE::F4);
    // The default clothes must lie in the inventory in this order, from slot 0: face, hair, pants,
    // shoes, tunic.
    int slot = 0;
    for (int part : {usual->m_Face, usual->m_Hair, usual->m_Pants, usual->m_Shoes, usual->m_Tunic})
        EXPECT_EQ(ItemManager::Inventory()->GetID(TABLE_TYPE::PARTS, slot++), part);
    EXPECT_EQ(player.ID_Part(PARTS_TYPE::PART_TUNIC), usual->m_Tunic);
    bench.StepSeconds(3);
    bench.SavePicture("screens/diag/test_scene");
}

TEST(TestComponents, ADanceIsDownloadedAndDanced) {
    ToolBench tools;
    // Doubled braces are how the format call writes a single one; only the lone pair in the url is
    // filled in, with the server's address.
    Templates::AddText("dancer", fmt::format(R"({{"name": "Dancer", "components": [{{"type": "Animator"}},
        {{"type": "TestDanceAssetLoader", "obj": "/", "url": "{}/quaveram/android/fileresource/dance/disco"}}]}})",
                                             tools.content.Url()));
    Animator& animator = *Templates::Create("dancer")->Get<Animator>();
    // The clip is looked up anew each time, because the download replaces it and a pointer kept
    // from before would show the old one.
    auto dance = [&] { return animator.Controller()->GetClip("Dance1"); };
    float placeholder = dance()->Length();
    // The name stays Dance1 before and after, so the length is what tells the downloaded dance
    // from the placeholder.
    EXPECT_TRUE(tools.bench.StepUntil([&] { return dance()->Length() != placeholder; }));
    EXPECT_EQ(dance()->Name(), "Dance1");
}

TEST(TestComponents, AScrambledBundleIsOpenedPieceByPiece) {
    ToolBench tools;
    BundleWriter inner("bang.abpack"), outer("BOMB.abpack");
    inner.Add("text", "bang", std::string("boom"));
    std::vector<uint8_t> plain = inner.Finish();
    // Hiding and decrypting with the same key must give back the exact bytes, which the bundle
    // inside needs to be readable.
    EXPECT_EQ(TestDanceAssetLoader::DecryptMethod(Scramble::Hide(plain, "bang"), "bang"), plain);
    // The hidden bytes are a temporary that dies with this statement, so Add must not hold on to
    // the span for Finish.
    outer.Add("text", "bang", std::span<const uint8_t>(Scramble::Hide(plain, "bang")));
    std::vector<uint8_t> good = outer.Finish();
    std::string path = Files::DataFolder() + "/Test/Bundles/BOMB.abpack";
    // The file has to be in place before the loader is created on the next line.
    Files::Write(path, std::span<const uint8_t>(good));
    Scene::Create("Loader").Add<ResourceLoadTest>();
    tools.bench.Step(5);
}

TEST(TestComponents, AnAnnouncementIsShownAgainAndAgain) {
    ToolBench tools;
    tools.content.Serve("/updateinfo2.txt", "maintenance at noon");
    Templates::AddText("news", fmt::format(R"({{"name": "News", "components": [{{"type": "CasheTest",
        "dataPath": "{}/updateinfo2.txt"}}]}})",
                                           tools.content.Url()));
    Templates::Create("news");
    tools.bench.StepSeconds(0.5);
    EXPECT_TRUE(tools.bench.Shows("maintenance at noon\n" + tools.content.Url() + "/updateinfo2.txt"));
    tools.content.Serve("/updateinfo2.txt", "all is well");
    // Nothing tells the component of the new text; it must ask the server again by itself within
    // this half second.
    tools.bench.StepSeconds(0.5);
    EXPECT_TRUE(tools.bench.Shows("all is well\n" + tools.content.Url() + "/updateinfo2.txt"));
}
