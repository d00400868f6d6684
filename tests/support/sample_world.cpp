#include "support/sample_world.h"

#include <filesystem>

#include "app/server.h"
#include "assets/bundle_loader.h"
#include "assets/season_bg_manager.h"
#include "avatar/model/player_info.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/bundle/bundle.h"
#include "platform/device/files.h"
#include "platform/scene/frame_loop.h"
#include "platform/template/templates.h"
#include "support/bench.h"
#include "support/every_table.h"

std::string SampleWorld::Folder() {
    // Test programs lie in the build's folder "tests".
    std::string folder = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "world";
    if (!Files::IsFolder(folder)) throw Error("the sample world is not packed: build the target \"world\"");
    return folder;
}

void SampleWorld::LoadTables() {
    std::shared_ptr<Bundle> bundle =
        Bundle::FromFile(Folder() + BinaryDataDefine::resourcePath(BinaryDataDefine::binaryTableFile));
    BinaryDataReader::assetBundleBinary = [bundle](const std::string& table) {
        std::optional<std::vector<uint8_t>> bytes = bundle->Read(table);
        return bytes ? std::make_shared<const std::vector<uint8_t>>(std::move(*bytes)) : nullptr;
    };
    Routine loading = BinaryDataReader::Inst()->BinaryDataRead();
    while (loading.IsRunning()) Engine::Step(0.01);
}

SampleWorld::SampleWorld(Bench& bench) {
    SeasonBGManager::Reset();
    Templates::AddFolder(Files::BuiltinFolder());
    Scene::Create("EventHub").Add<EventHub>();
    Scene::Create("PlayerInfo").Add<PlayerInfo>();
    Scene::Create("Server").Add<Server>().SetAssetURL(content.Url(), "");
    Routine update = BundleLoader::Inst()->InitBundleLoader();
    while (update.IsRunning()) {
        BundleLoader::Inst()->ContinueDownload(true);
        bench.Step();
    }
    Scene::Create("TableManager").Add<TableManager>().SetTableManagerData();
    Scene::Create("ItemManager").Add<ItemManager>().Init();
    bench.Step();
}

SampleWorld::~SampleWorld() {
    Engine::Clear();
    ItemTable::UnloadItemDataBase();
    ClearTables();
}
