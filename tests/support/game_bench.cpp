/*
 * Sets up a running client and the content server behind it, and clears away what both leave in
 * static state. The constructor packs screens, templates, pictures and sounds into bundles in the
 * folder m_served, lets the bundle loader take them over server, and then fills the UI table with
 * the addresses they were written under. ServedAddress ties the two sides together: the writer and
 * the table must both get their paths from it. The main scene and UIManager come last, once the
 * content is there. The destructor empties the tables, because they outlive the engine's objects.
 */
#include "support/game_bench.h"

#include "app/game_define.h"
#include "app/main_scene.h"
#include "app/scene_list.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/bundle_loader.h"
#include "assets/content_writer.h"
#include "assets/season_bg_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/audio/sound_data.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/scene/frame_loop.h"
#include "platform/template/templates.h"
#include "support/sample_world.h"

REFLECT(QuietSceneCtrl, SceneCtrl)

Routine QuietSceneCtrl::SceneProgress() {
    // Completion comes a frame after the start at the earliest, even when nothing holds the scene.
    co_await NextFrame();
    co_await Until([] { return !IsHeld; });
    LoadingComplete();
}

namespace {

std::shared_ptr<CustomABInfo> ServedAddress(const std::string& name) {
    // The name keeps its case here, while the bundle and its entry are lower-cased: Popup_Ok lies
    // at /quaveram/(os)/sample/Popup_Ok.
    return std::make_shared<CustomABInfo>(name, 1, "/quaveram/(os)/sample/" + name);
}

template <class Content>
void ServeBundle(ContentWriter& writer, const char* type, const std::string& name, const Content& content) {
    BundleWriter bundle(Culture::ToLower(name) + ".abpack");
    bundle.Add(type, Culture::ToLower(name), content);
    writer.AddAsset(ServedAddress(name)->Path, bundle.Finish(), 1, ContentWriter::Need::OnDemand);
}

// The packer's bundles, by the names of their screens.
std::map<std::string, std::vector<uint8_t>> PackedScreens() {
    std::map<std::string, std::vector<uint8_t>> screens;
    for (const EnumEntry& type : EnumInfoOf(UITYPE()).entries) {
        std::string file = fmt::format("{}/quaveram/android/fileresource/ui/{}.abpack", SampleWorld::Folder(),
                                       Culture::ToLower(type.name));
        // A screen without a packed file is left out, so it gets no entry in the UI table unless a
        // template supplies one.
        if (Files::Exists(file)) screens[type.name] = *Files::ReadBytes(file);
    }
    return screens;
}

}  // namespace

// What outlives the objects of a run.
void GameBench::Forget() {
    // Runs at both ends of a bench, so that a test starts from the same values whatever ran before
    // it.
    TouchCtrl::setTouchUI(true);
    TouchCtrl::setPriorityTouchUI(false);
    SceneManager::SetNowScene(SCENE::NONE);
}

GameBench::GameBench(const Options& options) {
    SeasonBGManager::Reset();
    Forget();
    Templates::AddFolder(Files::BuiltinFolder());
    std::map<std::string, std::vector<uint8_t>> screens = PackedScreens();
    for (const auto& [name, text] : options.templates) {
        BundleWriter bundle(Culture::ToLower(name) + ".abpack");
        bundle.Add("template", Culture::ToLower(name), text);
        // Assigning replaces a packed screen of the same name, which is how a test's template
        // wins.
        screens[name] = bundle.Finish();
    }

    ContentWriter writer(m_served);
    for (const auto& [name, bundle] : screens)
        writer.AddAsset(ServedAddress(name)->Path, bundle, 1, ContentWriter::Need::OnDemand);
    for (const auto& [name, color] : options.pictures)
        ServeBundle(writer, "picture", name, std::span<const uint8_t>(Image(8, 8, color).ToPng()));
    for (const auto& [name, seconds] : options.sounds) {
        // Half a second gives 4000 frames; a fraction of a frame is cut off.
        std::vector<SoundData::Frame> frames(size_t(seconds * 8000));
        ServeBundle(writer, "sound", name, std::span<const uint8_t>(SoundWriter::ToVorbis(frames, 8000, 0.1f)));
    }
    // Static, so the large picture is encoded once per process and not for each bench.
    static const std::vector<uint8_t> plain = Image(1280, 720, {0.2f, 0.2f, 0.4f, 1}).ToPng();
    for (const char* name : {"login_background", "default_background"}) {
        BundleWriter bundle(std::string(name) + ".abpack");
        bundle.Add("picture", name, plain);
        writer.AddAsset(fmt::format("/quaveram/(os)/texture/{}", name), bundle.Finish(), 1,
                        ContentWriter::Need::OnDemand);
    }
    // The pack is there but has nothing in it; the UI table is filled by hand further down.
    writer.AddPack("binarytable.abpack", BundleWriter("binarytable.abpack").Finish(), 1, ContentWriter::Need::Always);
    writer.Finish();

    Scene::Create("EventHub").Add<EventHub>();
    Scene::Create("PlayerInfo").Add<PlayerInfo>();
    Scene::Create("Server").Add<Server>().SetAssetURL(server.Url(), "");
    Routine update = BundleLoader::Inst()->InitBundleLoader();
    while (update.IsRunning()) {
        // Consent is given again on each turn, since the loop doesn't look whether the loader has
        // asked for it.
        BundleLoader::Inst()->ContinueDownload(true);
        bench.Step();
    }
    BinaryDataReader::dicUITable.clear();
    for (const auto& [name, bundle] : screens) BinaryDataReader::dicUITable[name] = ServedAddress(name);

    SceneEntry::Use(SCENE::LOGIN, "QuietSceneCtrl");
    Scene::Define(SceneString::Logo, [] {});  // where failures lead
    MainScene::Build();
    // The root is used at once, so MainScene::Build must have run before this.
    SceneObject& root = *Scene::Find("UI Root");
    Templates::Create("Prefab/NetLoading_UI", &root);
    Scene::Create("UIManager").Add<UIManager>().LoadTable();
    bench.Step(3);
}

GameBench::~GameBench() {
    // The objects go first, while the tables they may look at are still filled.
    Engine::Clear();
    SceneEntry::Use(SCENE::LOGIN, nullptr);
    // A test that ends while holding the scene would otherwise keep the next bench's log-in scene
    // unfinished.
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
    return bench.StepUntil([type] { return UIManager::Inst()->Loaded(type); });
}
