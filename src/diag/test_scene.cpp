/*
 * Brings up the scene chosen in m_Scene without going through the ones before it. OnCreate makes
 * the managers that have to outlast scene changes, and OnStart starts Open, which prepares tables
 * and a player where they are needed and ends with Load. From then on OnFrame compares m_Scene
 * with m_NowScene and loads again after a change. LOGO takes a path of its own: OnCreate makes no
 * managers for it, and OnStart loads its engine scene directly.
 */
#include "diag/test_scene.h"

#include "app/game_define.h"
#include "app/scene_list.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/bundle_loader.h"
#include "avatar/model/figure_char.h"
#include "avatar/model/player_info.h"
#include "core/screens/soft_key.h"
#include "core/screens/ui_manager.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "play/judge_types.h"

REFLECT(TestScene, Component, FIELDS(m_Scene, m_Character, m_HideMode, m_Judge, m_isAP, m_ContentServer))

static SceneObject& MakeSurvivor(const char* name) {
    SceneObject& object = Scene::Create(name);
    Scene::KeepOnLoad(object);
    return object;
}

void TestScene::OnCreate() {
    // Written before the return for LOGO, so that both paths find them. The codings differ: a set
    // m_isAP is stored as 1 and a clear one as 2, while a set m_HideMode is stored as 0 and a
    // clear one as 1.
    Settings::SetInt("AP", m_isAP ? 1 : 2);
    Settings::SetInt("APJ", int(m_Judge));
    Settings::SetInt("HideMode", m_HideMode ? 0 : 1);
    // Kept only for LOGO; the other scenes replace it below. If the object has none, OnFrame does
    // nothing.
    m_SceneMgr = Object().Get<SceneManager>();
    if (m_Scene == SCENE::LOGO) return;
    MakeSurvivor("EventHub").Add<EventHub>();
    MakeSurvivor("NetworkManager").Add<NetworkManager>();
    SceneObject& screens = MakeSurvivor("UIManager");
    screens.Add<UIManager>();
    screens.Add<SoftKey>();
    // A new one begins with the log-in, which would make all of these once more.
    SceneEntry::Use(SCENE::LOGIN, "SceneCtrl");
    m_SceneMgr = MakeSurvivor("SceneManager").Add<SceneManager>();
    SceneEntry::Use(SCENE::LOGIN, nullptr);
}

void TestScene::OnStart() {
    if (m_Scene == SCENE::LOGO)
        Scene::Load(SceneString::Logo);
    else
        m_opening = Open();
}

void TestScene::OnFrame() {
    // A change made while Open runs isn't lost, as Open ends with Load, which reads m_Scene
    // afresh. Loading earlier would open the scene before its tables and player are there.
    if (m_SceneMgr && !m_opening.IsRunning() && m_Scene != m_NowScene) Load();
}

void TestScene::Load() {
    // Noted before the call, so that OnFrame asks for each change once, even if loading takes many
    // frames.
    m_NowScene = m_Scene;
    m_SceneMgr->LoadScene(m_Scene, false, false);
}

Routine TestScene::Open() {
    if (m_Scene != SCENE::LOGIN && m_Scene != SCENE::SELECTGENDER) {
        co_await LoadTables();
        CreatePlayer();
    }
    Load();
}

// What the log-in would have brought: the catalogue dresses the player, and the table of screens opens the scene.
Routine TestScene::LoadTables() {
    if (!Server::Inst()) {
        std::string address = m_ContentServer.empty() ? "https://" LIVE_CONTENT_ADDRESS : m_ContentServer;
        Scene::Create("Server").Add<Server>().SetAssetURL(address, "");
    }
    Routine update = BundleLoader::Inst()->InitBundleLoader();
    // The tables below are set up only after the update has ended; until then the loader is told
    // in every frame to go on.
    while (update.IsRunning()) {
        BundleLoader::Inst()->ContinueDownload(true);
        co_await NextFrame();
    }
    if (!TableManager::Inst()) Scene::Create("TableManager").Add<TableManager>().SetTableManagerData();
    if (!ItemManager::Func()) Scene::Create("ItemManager").Add<ItemManager>().Init();
    UIManager::Inst()->LoadTable();
}

// Needs LoadTables to have run, since the catalogue and the inventory come from ItemManager. The
// player wears the default parts of m_Character, and the same five go into inventory slots 0 to 4
// in the order face, hair, pants, shoes, tunic.
void TestScene::CreatePlayer() {
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    ItemTable& catalogue = *ItemManager::Item();
    auto usual = catalogue.GetDefaultFigureInfo(m_Character);
    player.m_Figure = m_Character;
    player.m_Face = catalogue.GetPartsItem(usual->m_Face);
    player.m_Hair = catalogue.GetPartsItem(usual->m_Hair);
    player.m_Pants = catalogue.GetPartsItem(usual->m_Pants);
    player.m_Shoes = catalogue.GetPartsItem(usual->m_Shoes);
    player.m_Tunic = catalogue.GetPartsItem(usual->m_Tunic);
    int slot = 0;
    for (int part : {usual->m_Face, usual->m_Hair, usual->m_Pants, usual->m_Shoes, usual->m_Tunic})
        ItemManager::Inventory()->AddInven(std::make_shared<ItemTableClass>(TABLE_TYPE::PARTS, part), slot++);
}
