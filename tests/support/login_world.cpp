#include "support/login_world.h"

#include <sqlite3.h>

#include "app/game_start.h"
#include "app/scene_manager.h"
#include "app/update_info_define.h"
#include "assets/address_records.h"
#include "assets/content_writer.h"
#include "assets/season_bg_manager.h"
#include "core/screens/touch_ctrl.h"
#include "core/sound/sound_effect.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "diag/log_tcp_client.h"
#include "net/login/net_scenario_master_server.h"
#include "platform/audio/sound_data.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/render/named_assets.h"
#include "platform/render/texture.h"
#include "platform/scene/frame_loop.h"
#include "support/every_table.h"

static constexpr const char* SCREENS[] = {"CREATE_CHARACTER", "POPUP_MESSAGE", "NOTICE", "ACCOUNT_UI"};

template <class Info>
static std::shared_ptr<Info> AddSample(ContentWriter& writer, const char* type, const std::string& name,
                                       std::span<const uint8_t> bytes, ContentWriter::Need need) {
    BundleWriter bundle(Culture::ToLower(name) + ".abpack");
    bundle.Add(type, Culture::ToLower(name), bytes);
    auto address = std::make_shared<Info>(name, 1, "/quaveram/(os)/sample/" + name);
    writer.AddAsset(address->Path, bundle.Finish(), 1, need);
    return address;
}

static std::span<const uint8_t> BytesOf(const std::string& text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

// Without recipes.
static std::vector<uint8_t> ItemDatabase(const std::string& file) {
    sqlite3* database = nullptr;
    sqlite3_open(file.c_str(), &database);
    std::string table = fmt::format("CREATE TABLE {} (composition_seq)", BinaryDataDefine::CompositionTable);
    sqlite3_exec(database, table.c_str(), nullptr, nullptr, nullptr);
    sqlite3_close(database);
    return *Files::ReadBytes(file);
}

static void WriteSampleContent(const std::string& folder) {
    ContentWriter writer(folder);
    OrderedMap<std::string, std::shared_ptr<CustomABInfo>> screens;
    for (const char* name : SCREENS) {
        std::string text = *Files::Read(fmt::format("{}/../content/templates/{}.json", Files::BuiltinFolder(), name));
        screens[name] = AddSample<CustomABInfo>(writer, "template", name, BytesOf(text), ContentWriter::Need::Always);
    }
    std::vector<SoundData::Frame> click(800);
    std::vector<uint8_t> sound = SoundWriter::ToWav(click, 8000);
    decltype(BinaryDataReader::dicSoundEffectList) sounds;
    for (const EnumEntry& effect : EnumInfoOf(eSoundEffect()).entries) {
        if (effect.value > int(eSoundEffect::result_lose)) break;
        sounds[SoundEffectKey(effect.name)] =
            AddSample<ABInfo>(writer, "sound", Culture::ToLower(effect.name), sound, ContentWriter::Need::OnDemand);
    }
    for (const char* name : {"login_background", "default_background"}) {
        BundleWriter bundle(std::string(name) + ".abpack");
        bundle.Add("picture", name, Image(1280, 720, {0.2f, 0.2f, 0.4f, 1}).ToPng());
        writer.AddAsset(fmt::format("/quaveram/(os)/texture/{}", name), bundle.Finish(), 1,
                        ContentWriter::Need::OnDemand);
    }
    OrderedMap<int, std::string> texts;
    for (const EnumEntry& text : EnumInfoOf(TextEnum()).entries) texts[int(text.value)] = text.name;

    TableBundle tables;
    tables.AddTable(BinaryDataDefine::UITable, screens);
    tables.AddTable(BinaryDataDefine::SoundEffectTable, sounds);
    tables.AddTable(BinaryDataDefine::TextTable, texts);
    tables.Add(BinaryDataDefine::ItemDB, ItemDatabase(folder + "/items.db"));
    writer.AddPack(BinaryDataDefine::binaryTableFile, tables.Pack(), 1, ContentWriter::Need::Always);
    writer.Finish();
}

LoginWorld::LoginWorld() : contentFolder(bench.Folder().File("served")) {
    WriteSampleContent(contentFolder);
    content = std::make_unique<FileServer>(contentFolder);
    ServerThread::Run([this] {
        servers.Rules.contentServers = content->Url();
        servers.Rules.masterList = "1/" + servers.LoginAddress() + "/LIVE;";
    });
    NetScenario_MasterServer::MasterAddress = servers.MasterAddress();
}

LoginWorld::~LoginWorld() {
    Kill();
    ClearTables();
    NetScenario_MasterServer::MasterAddress = MASTER_SERVER_ADDRESS;
}

void LoginWorld::Start() {
    Settings::Reload();
    SeasonBGManager::Reset();
    for (const char* name : {"login", "default"})  // an earlier run may have poured other pictures into them
        NamedAssets<Texture>::Remove(fmt::format("BGTexture/{}_background", name));
    LogTcpClient::Reset();
    UpdateInfoDefine::TYPE = UpdateInfoDefine::ServerType::DEV1;
    StartGame();
}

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
}

bool LoginWorld::Shows(const std::string& what, double limit) {
    return bench.WaitUntil([&] { return bench.Shows(what) && TouchCtrl::IsOpen(); }, limit);
}

void LoginWorld::Touch(const std::string& what) {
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

bool LoginWorld::IsInLobby() {
    return bench.WaitUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }, 30);
}
