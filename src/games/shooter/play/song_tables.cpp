/*
 * Fetches the song tables and charts from the content servers and builds the list of playable
 * songs. LoadTables downloads the table pack, TakeSongs joins its two tables into musicDataList,
 * and SaveCharts stores the chart packs on the device. Problems with a pack are shown on the debug
 * label.
 */
#include "app/server.h"
#include "assets/anti_cache.h"
#include "assets/bundle_loader.h"
#include "core/sound/music_records.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/nrbf.h"
#include "games/shooter/play/debug_panel.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/bundle/bundle.h"
#include "platform/device/http.h"
#include "platform/scene/log.h"

static constexpr int PLAYABLE_LEVEL = 10;

// A pack of the content servers, which may take its time as long as bytes come. None, with an error, when it can't be
// had or is damaged.
struct PackRequest {
    std::unique_ptr<HttpRequest> request;

    explicit PackRequest(const std::string& name)
        : request(Http::Get(
              AntiCache::URLAntiCacheRandomizer(Server::Inst()->AssetURL(BinaryDataDefine::resourcePath(name))))) {}
    std::shared_ptr<Bundle> Open(std::string& error) const {
        // Meant for a finished request, so both callers wait for IsDone first.
        error = request->Error();
        if (!error.empty()) return nullptr;
        try {
            const std::string& body = request->Body();
            return Bundle::FromMemory({body.begin(), body.end()});
        } catch (const std::exception& damage) {
            error = damage.what();
            return nullptr;
        }
    }
};

Routine Spectrum_MusicPlayer::LoadTables() {
    auto pack = std::make_shared<PackRequest>(BinaryDataDefine::binaryTableFile);
    // The wait holds its own share of the request, which therefore outlives each check.
    co_await Until([pack] { return pack->request->IsDone(); });
    std::string error;
    std::shared_ptr<Bundle> tables = pack->Open(error);
    if (!tables) {
        m_debugLabel->OpenDebugLabel(error);
        co_return;
    }
    try {
        TakeSongs(*tables);
    } catch (const Nrbf::Error& damage) {
        m_debugLabel->OpenDebugLabel(damage.what());
        co_return;
    }
    co_await SaveCharts();
    // Set even when SaveCharts gave up early, but not when the tables failed. StartEndure waits
    // for it.
    loadedMusicTable = true;
}

void Spectrum_MusicPlayer::TakeSongs(const Bundle& tables) {
    OrderedMap<int, std::shared_ptr<MusicInfo>> songs;
    OrderedMap<std::string, std::shared_ptr<MusicBaseInfo>> records;
    auto read = [&](const char* name, auto& table) {
        // A missing table is logged and stays empty, which leaves no songs to list.
        if (auto bytes = tables.Read(name))
            Nrbf::Read(*bytes, table);
        else
            Log::Info("Text Asset is null");
    };
    read(BinaryDataDefine::MusicListTable_Bubble, songs);
    read(BinaryDataDefine::MusicListTable_Base, records);

    // Cleared after both tables are read, so a damaged one, which throws, leaves the old list as
    // it was.
    musicDataList.clear();
    for (const auto& [id, song] : songs) {
        if (!song || id == 0 || song->m_Level != PLAYABLE_LEVEL) continue;
        // The tables are joined by asset name; a song without a record, or with a record of
        // another mode, is left out.
        std::shared_ptr<MusicBaseInfo> record = records.get(song->m_AssetName);
        if (!record || (record->Mode != "Default" && record->Mode != "Serenta")) continue;
        song->m_BaseInfo = record;
        musicDataList.push_back(std::make_shared<Spectrum_MusicData>(
            Spectrum_MusicData{id, record->m_Time, record->m_Title, record->m_Singer, std::to_string(song->m_Level),
                               std::to_string(song->m_BPM), song->m_AssetName, record, song}));
    }
}

// Without the newest charts those on the device serve.
Routine Spectrum_MusicPlayer::SaveCharts() {
    constexpr int PACKS = 3;
    // The packs keynote1 to keynote3 are taken one after another. The first that fails ends the
    // loop, and those before it stay saved.
    for (int i = 1; i <= PACKS; ++i) {
        auto pack = std::make_shared<PackRequest>(fmt::format("keynote{}.abpack", i));
        co_await Until([pack] { return pack->request->IsDone(); });
        std::string error;
        std::shared_ptr<Bundle> charts = pack->Open(error);
        if (!charts) {
            m_debugLabel->OpenDebugLabel(error);
            co_return;
        }
        co_await BundleLoader::Inst()->LocalSaveKeyNote(charts);
    }
}
