#include "support/game_bench.h"

#include "app/main_scene.h"
#include "app/scene_list.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/bundle_loader.h"
#include "assets/content_writer.h"
#include "assets/season_bg_manager.h"
#include "avatar/player_info.h"
#include "core/touch_ctrl.h"
#include "core/ui_manager.h"
#include "data/binary_data_reader.h"
#include "events/event_hub.h"
#include "net/net_loading.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/template/templates.h"

REFLECT(QuietSceneCtrl, SceneCtrl)

Routine QuietSceneCtrl::SceneProgress() {
    co_await NextFrame();
    co_await Until([] { return !IsHeld; });
    LoadingComplete();
}

namespace {

std::shared_ptr<CustomABInfo> ServedAddress(const std::string& name) {
    return std::make_shared<CustomABInfo>(name, 1, "/quaveram/(os)/sample/" + name);
}

template <class Content>
void ServeBundle(ContentWriter& writer, const char* type, const std::string& name, const Content& content) {
    BundleWriter bundle(Culture::ToLower(name) + ".abpack");
    bundle.Add(type, Culture::ToLower(name), content);
    writer.AddAsset(ServedAddress(name)->Path, bundle.Finish(), 1, ContentWriter::Need::OnDemand);
}

}  // namespace

// What outlives the objects of a run.
void GameBench::Forget() {
    TouchCtrl::setTouchUI(true);
    TouchCtrl::setPriorityTouchUI(false);
    SceneManager::SetNowScene(SCENE::NONE);
}

GameBench::GameBench(const Options& options) {
    SeasonBGManager::Reset();
    Forget();
    Templates::AddFolder(Files::BuiltinFolder());
    std::map<std::string, std::string> templates = options.templates;
    std::string content = Files::BuiltinFolder() + "/../content/templates";
    for (const std::string& file : Files::List(content))
        if (file.ends_with(".json"))
            templates.emplace(file.substr(0, file.size() - 5), *Files::Read(content + "/" + file));

    ContentWriter writer(m_served);
    for (const auto& [name, text] : templates) ServeBundle(writer, "template", name, text);
    for (const auto& [name, color] : options.pictures)
        ServeBundle(writer, "picture", name, std::span<const uint8_t>(Image(8, 8, color).ToPng()));
    for (const char* name : {"login_background", "default_background"}) {
        BundleWriter bundle(std::string(name) + ".abpack");
        bundle.Add("picture", name, Image(1280, 720, {0.2f, 0.2f, 0.4f, 1}).ToPng());
        writer.AddAsset(fmt::format("/quaveram/(os)/texture/{}", name), bundle.Finish(), 1,
                        ContentWriter::Need::OnDemand);
    }
    writer.AddPack("binarytable.abpack", BundleWriter("binarytable.abpack").Finish(), 1, ContentWriter::Need::Always);
    writer.Finish();

    Scene::Create("EventHub").Add<EventHub>();
    Scene::Create("PlayerInfo").Add<PlayerInfo>();
    Scene::Create("Server").Add<Server>().SetAssetURL(server.Url(), "");
    Routine update = BundleLoader::Inst()->InitBundleLoader();
    while (update.IsRunning()) {
        BundleLoader::Inst()->ContinueDownload(true);
        bench.Step();
    }
    BinaryDataReader::dicUITable.clear();
    for (const auto& [name, text] : templates) BinaryDataReader::dicUITable[name] = ServedAddress(name);

    SceneEntry::Use(SCENE::LOGIN, "QuietSceneCtrl");
    MainScene::Build();
    SceneObject& root = *Scene::Find("UI Root");
    Templates::Create("Prefab/NetLoading_UI", &root);
    Scene::Create("UIManager").Add<UIManager>().LoadTable();
    bench.Step(3);
}

GameBench::~GameBench() {
    Engine::Clear();
    SceneEntry::Use(SCENE::LOGIN, nullptr);
    QuietSceneCtrl::IsHeld = false;
    BinaryDataReader::dicUITable.clear();
    BinaryDataReader::dicBGTextureInfo.clear();
    BinaryDataReader::listNoticeLarge.clear();
    Forget();
}

std::shared_ptr<ABInfo> GameBench::Picture(const std::string& name) const {
    return ServedAddress(name);
}

bool GameBench::WaitFor(UITYPE type) {
    return bench.WaitUntil([type] { return UIManager::Inst()->Loaded(type); });
}
