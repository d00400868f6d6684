/*
 * Runs the client inside the test's own process against the world's servers, and drives the log-in
 * screens by touch. The constructor tells the servers where the content is and the client where
 * the master server is, but leaves the start to the caller. `Start` and `Kill` may alternate in
 * one world: static state outlives a client, so both reset parts of it for the next one.
 */
#include "support/login_world.h"

#include "app/game_start.h"
#include "app/scene_manager.h"
#include "app/update_info_define.h"
#include "assets/season_bg_manager.h"
#include "core/screens/touch_ctrl.h"
#include "data/catalogue/item_table.h"
#include "diag/log_tcp_client.h"
#include "net/login/net_scenario_master_server.h"
#include "platform/device/settings.h"
#include "platform/render/named_assets.h"
#include "platform/render/texture.h"
#include "platform/scene/frame_loop.h"
#include "support/every_table.h"
#include "support/one_clock.h"
#include "support/sample_world.h"
#include "support/served_content.h"

LoginWorld::LoginWorld(const Bench::Options& screen)
    : bench(screen), content(std::make_unique<FileServer>(SampleWorld::Folder())) {
    servers.Rules.contentServers = content->Url();
    servers.Rules.masterList = "1/" + servers.LoginAddress() + "/LIVE;";
    NetScenario_MasterServer::MasterAddress = servers.MasterAddress();
}

LoginWorld::~LoginWorld() {
    // The client goes first, while the address of this world's master server is still set.
    Kill();
    NetScenario_MasterServer::MasterAddress = MASTER_SERVER_ADDRESS;
}

void LoginWorld::Start() {
    Settings::Reload();
    SeasonBGManager::Reset();
    for (const char* name : {"login", "default"})  // an earlier run may have poured other pictures into them
        NamedAssets<Texture>::Remove(fmt::format("BGTexture/{}_background", name));
    LogTcpClient::Reset();
    UpdateInfoDefine::TYPE = UpdateInfoDefine::ServerType::DEV1;
    // The content has to change before `StartGame`, or the client could fetch it unaltered.
    if (servers.Habits.lacksOurTexts) ServeWithoutOurTexts(*content);
    if (servers.Habits.digestsAreOld) ServeOldDigests(*content);
    StartGame();
}

// Unlike a bare `Kill`, this gives the engine its quit step and saves the settings before the
// client is torn down.
void LoginWorld::Quit() {
    Engine::Quit();
    Settings::SaveForGood();
    Kill();
}

void LoginWorld::Kill() {
    Engine::Clear();
    TouchCtrl::setTouchUI(true);
    TouchCtrl::setPriorityTouchUI(false);
    SceneManager::SetNowScene(SCENE::NONE);
    ItemTable::UnloadItemDataBase();
    ClearTables();
    OneClock::Settle();
}

bool LoginWorld::Shows(const std::string& what, double limit) {
    return bench.StepUntil([&] { return bench.Shows(what) && TouchCtrl::IsOpen(); }, limit);
}

void LoginWorld::Touch(const std::string& what) {
    // A failed assertion returns from this method alone, so a caller such as `SignInAsGuest` goes
    // on to its next touch.
    ASSERT_TRUE(Shows(what)) << what;
    if (disturb) disturb();
    bench.Step(20);  // what has just appeared moves into its place
    bench.Touch(what);
}

void LoginWorld::SignInAsGuest() {
    Touch("Play as a guest");
    Touch("Popup_YesOrNo/Yes");
    Touch("ContractPopup/Game/Agree");
    Touch("ContractPopup/Collect/Agree");
}

void LoginWorld::CreateCharacter(const std::string& name) {
    Touch("FSeclectButton");
    Touch("NickInput");
    bench.Type(name);
    Touch("Create");
}

// Returns false when the wait of 60 runs out, where `LobbyWorld::GoToLobby` throws.
bool LoginWorld::IsInLobby() {
    return bench.StepUntil(
        [this] {
            return SceneManager::NowScene() == SCENE::LOBBY && !SceneManager::Inst()->Loading() &&
                   !bench.Shows("LoadingScene");
        },
        60);
}
