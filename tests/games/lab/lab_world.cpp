#include "lab_world.h"

#include <gmock/gmock-matchers.h>

#include "app/version.h"
#include "assets/address_records.h"
#include "avatar/model/player_info.h"
#include "core/sound/sound_manager.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/nrbf.h"
#include "platform/bundle/bundle.h"
#include "platform/bundle/bundle_writer.h"
#include "platform/device/device.h"
#include "platform/device/digest.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "support/sample_world.h"

REFLECT(SmallGame, LabGame)

Routine SmallGame::Prepare() {
    co_await Seconds(0.5);
    m_isReady = true;
}

namespace {

std::string GameScreen(const char* frame, const char* title) {
    return fmt::format(
        R"({{"template": "parts/lab_screen", "name": "SmallGame", "components": [{{"type": "SmallGame"}}],
        "children": [{{"name": "Game", "components": [{{"type": "Panel"}}, {{"type": "ScreenFrame", "frame": {}}}], "children": [
          {{"name": "Title", "style": "headline", "text": "{}", "position": [0, 100]}},
          {{"template": "parts/button", "name": "Leave", "text": "Leave", "onClick": "Leave"}}]}}]}})",
        frame, title);
}

std::span<const char> CharsOf(const std::vector<uint8_t>& bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Each by its own name, and in the list of what comes on demand.
void ServeGames(FileServer& content) {
    using Define = BinaryDataDefine;
    auto file = [](const std::string& name) {
        return *Files::ReadBytes(SampleWorld::Folder() + Define::resourcePath(name));
    };
    auto serve = [&](const std::string& path, const std::vector<uint8_t>& bytes) {
        auto chars = CharsOf(bytes);
        content.Serve(path, {chars.begin(), chars.end()});
    };
    OrderedMap<std::string, BundleInfo> list;
    Nrbf::Read(file(Define::fileCRC(0)), list);
    for (auto [screen, text] :
         {std::pair<std::string, std::string>("redizuride_punch", GameScreen("[720, 1280]", "Small Cat")),
          {"beat_runner_menu", GameScreen("[1280, 720]", "Small Runner")},
          {"beat_runner_ingame", GameScreen("[1280, 720]", "Run")}}) {
        std::string name = screen + ".abpack", path = "quaveram/android/fileresource/ui/" + name;
        BundleWriter writer(name);
        writer.Add("template", screen, text);
        std::vector<uint8_t> bundle = writer.Finish();
        list[name] = {path, name, 1, Bundle::FromMemory(bundle)->Crc()};
        serve("/" + path, bundle);
    }
    std::vector<uint8_t> files = Nrbf::Write(list);
    for (int copy = 0; copy < Define::NUM_OF_DUMMY_BINARY_FILE; ++copy)
        serve(Define::resourcePath(Define::fileCRC(copy)), files);
    std::vector<std::string> digests = {Digest::Sha256Hex(file(Define::startLoadCRC(0))), Digest::Sha256Hex(files)};
    serve(
        fmt::format("/{}_{}/{}/packresource/{}", Version::RootPath, Define::updatePath, Define::os, Define::HashData()),
        Nrbf::Write(digests));
}

}  // namespace

LabWorld::LabWorld(Luck luck)
    : LobbyWorld({.prepare = [luck](LobbyWorld& world) {
          SmallGame::IsGood = true;
          SmallGame::Shown = 0;
          ServeGames(*world.content);
          auto& own = world.Own<Local::Belongings>();
          own.coins[15] = luck.coins;
          own.cash = luck.cash;
      }}) {}

void LabWorld::OpenLab() {
    Touch("MoreMenuButton");
    Touch("QuaveraLab Button");
    Shows("QUAVERA_LAB");
    bench.Step(20);
}

bool LabWorld::CanPlay(const std::string& game) {
    return bench.StepUntil([&] { return Mark(game) == "lab_popup_btn_play"; }, 20);
}

void LabWorld::Download(const std::string& game) {
    Touch("Window/" + game);
    CanPlay(game);
}

void LabWorld::Play(const std::string& game) {
    int before = SmallGame::Shown;
    Touch("Window/" + game);
    bench.StepUntil([&] { return SmallGame::Shown > before; });
    bench.Step(10);
}

size_t LabWorld::Requests(const std::string& screen) {
    return size_t(std::ranges::count_if(content->Requests(), [&](const std::string& request) {
        return request.find(screen + ".abpack") != request.npos;
    }));
}

bool LabWorld::IsLobbyAsBefore() {
    bench.Step(2);
    return !LabGame::Playing() && !PlayerInfo::Inst()->PlayingQuaveraLab && Device::IsLandscape() &&
           SoundManager::Inst()->Object().IsActive() && !SoundManager::Inst()->isPause() &&
           UIManager::Inst()->UIRoot().Get<Panel>()->Alpha() == 1;
}
