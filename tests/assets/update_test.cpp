/*
 * Runs the client's content update against test servers and checks what ends up on the device.
 * Serve writes what the servers offer, Update drives InitBundleLoader to its end, and
 * ExpectGoodEnd checks that the next start leaves the content kept in m_icons and m_chart and that
 * a further start requests nothing more. Several tests disturb the update by a kill, failing
 * servers, a damaged bundle or a full disk, and then call ExpectGoodEnd to show that the client
 * recovers. Runs in a client are separate processes, so they pass state on through the device's
 * files.
 */
#include <sys/resource.h>

#include <csignal>

#include "assets/mobile_save_load.h"
#include "assets/my_asset_bundle_manager.h"
#include "assets/season_bg_manager.h"
#include "content_fixture.h"
#include "data/tables/binary_data_define.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/scene/log.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// Each run of the client is a process of its own, so that it can be killed.
class UpdateTest : public ContentFixture {
protected:
    // A test starts with version 1 on offer and calls Serve again when it needs something newer.
    UpdateTest() { Serve({{"hat_01", "a hat"}, {"cap_02", "a cap"}}, "do re mi"); }

    // What the servers offer from now on.
    void Serve(const std::map<std::string, std::string>& icons, const std::string& chart, int version = 1) {
        m_icons = icons;
        m_chart = chart;
        ContentWriter writer(m_served);
        for (const auto& [name, text] : icons)
            writer.AddAsset("/QuaveraM/(os)/icon/" + name, TextBundle(name, text), version, Need::Always);
        BundleWriter charts("keynote1.abpack");
        charts.Add("text", "song_easy.bytes", chart);
        // The hard chart is the easy one twice over, so a mix-up of the two would show. ChartFile
        // reads the easy one as difficulty 1 and the hard one as 3.
        charts.Add("text", "song_hard.bytes", chart + chart);
        writer.AddPack("keynote1.abpack", charts.Finish(), version, Need::Always);
        BundleWriter tables("binarytable.abpack");
        tables.Add("text", "no table", "");
        writer.AddPack("binarytable.abpack", tables.Finish(), version, Need::Always);
        // Offered on demand, so the update has to leave it alone.
        writer.AddAsset("/QuaveraM/(os)/icon/rare", TextBundle("rare", "rare"), version, Need::OnDemand);
        for (const char* name : {"login_background", "default_background"})
            writer.AddAsset(fmt::format("/quaveram/(os)/texture/{}", name), TextBundle(name, "no picture"), version,
                            Need::OnDemand);
        writer.Finish();
    }

    // The client's start up to the end of the update. The player agrees to whatever is asked.
    void Update(const std::function<void()>& eachFrame = [] {}) {
        Start();
        Routine update = BundleLoader::Inst()->InitBundleLoader();
        Run([&] {
            // Both answers are given in each frame, whether or not the client is asking, so the
            // update cannot get stuck at a question.
            BundleLoader::Inst()->ContinueDownload(true);
            BundleLoader::Inst()->OnTryAgain();
            eachFrame();
            return !update.IsRunning();
        });
    }

    // The next start ends with exactly the content that the server offers.
    void ExpectGoodEnd() {
        bool isGood = InClient([&] {
            Update();
            EXPECT_EQ(Settings::GetInt("EndDownload"), 1);
            EXPECT_EQ(ChartFile("song", 1), m_chart);
            EXPECT_EQ(ChartFile("song", 3), m_chart + m_chart);
            for (const auto& [name, text] : m_icons) {
                auto info = std::make_shared<ABInfo>(name, 0, "/QuaveraM/(os)/icon/" + name);
                EXPECT_TRUE(MyAssetBundleManager::Inst()->CheckDownloaded(info)) << name;
                EXPECT_TRUE(BundleLoader::Inst()->IsDownLoadedCheck(*info)) << name;
                uint32_t crc = 0;
                int version = 0;
                BundleLoader::Inst()->GetBundleCrc(name + ".abpack", crc, version);
                // Asked for with the recorded version and checksum, the bundle has to be there at
                // once. A request that is still under way would mean that the cache does not hold
                // it.
                auto request = BundleCache::Fetch(BundleLoader::Inst()->GetDownloadInfo(*info).bundleURL, version, crc);
                ASSERT_TRUE(request->IsDone()) << name;
                ASSERT_TRUE(request->GetBundle()) << request->Error();
                EXPECT_EQ(request->GetBundle()->Load<TextAsset>(name)->Text(), text);
            }
        });
        EXPECT_TRUE(isGood);
        // After that there is nothing left to do.
        int bundles = Requests(".abpack"), lists = Requests("crc");
        // The requests were counted before this further start, and the counts must not have grown
        // after it.
        EXPECT_TRUE(InClient([&] { Update(); }));
        EXPECT_EQ(Requests(".abpack"), bundles);
        EXPECT_EQ(Requests("crc"), lists);
    }

    static std::string ChartFile(const std::string& name, int difficulty) {
        // A missing file becomes the text "none", so that the comparison fails with a readable
        // message.
        auto bytes = BundleLoader::LoadKeynoteFile(name, difficulty);
        return bytes ? std::string(bytes->begin(), bytes->end()) : "none";
    }

    std::map<std::string, std::string> m_icons;
    std::string m_chart;
};

TEST_F(UpdateTest, BringsTheDeviceUpToDateOnce) {
    ExpectGoodEnd();
    EXPECT_EQ(Requests("rare"), 0);
    int hats = Requests("hat_01"), caps = Requests("cap_02");
    // Everything moves to version 2, but among the old icons the text of cap_02 alone differs. The
    // content and not the version has to decide what is fetched again.
    Serve({{"hat_01", "a hat"}, {"cap_02", "another cap"}, {"wig_03", "a wig"}}, "fa so la", 2);
    ExpectGoodEnd();
    EXPECT_EQ(Requests("hat_01"), hats);  // a new version of the same content
    EXPECT_EQ(Requests("cap_02"), caps + 1);
}

// The slash put before each path lets "/filecrc.bytes" match a file at the top of the folder, and
// keeps it from matching "storagedfilecrc.bytes".
static bool HasFileEnding(const std::string& folder, std::string_view ending) {
    return std::ranges::any_of(Files::ListAllFiles(folder), [&](auto& file) { return ("/" + file).ends_with(ending); });
}

TEST_F(UpdateTest, SurvivesBeingKilledAtAnyMoment) {
    for (const char* moment : {"/storagedstartloadcrc.bytes", "/storagedfilecrc.bytes", ".part", "/hat_01.abpack/1",
                               "/song_easy.bytes", "/startloadcrc.bytes", "/filecrc.bytes"}) {
        SCOPED_TRACE(moment);
        // Each moment gets an empty device, otherwise files from the round before would trigger
        // the kill too early.
        TempFolder device;
        UseMirrors();
        auto updateAndStay = [&] {
            Update();
            std::this_thread::sleep_for(std::chrono::seconds(10));  // the last moments come just before the end
        };
        // The client is stopped as soon as such a file appears. A result of true would mean that
        // it reached its end without the file being seen.
        bool hasEnded = InClient(updateAndStay, [&] { return HasFileEnding(device.Path(), moment); });
        EXPECT_FALSE(hasEnded);
        ExpectGoodEnd();
    }
}

TEST_F(UpdateTest, GetsOverServersThatFail) {
    struct Trouble {
        const char* path;
        HttpTrouble trouble;
    };
    // One server fails for good, the other so many times: after three the player has to try again.
    for (const Trouble& trouble :
         {Trouble{"startloadcrc", {.isCutOff = true, .times = 4}},
          Trouble{"binaryhashdata", {.status = 503, .times = 4}},
          Trouble{"normalbundlepath", {.status = 404, .times = 1}}, Trouble{"volumes", {.isCutOff = true, .times = 1}},
          Trouble{"binarytable", {.status = 404, .times = 4}}, Trouble{"hat_01", {.isCutOff = true, .times = 4}},
          Trouble{"keynote1", {.status = 500, .times = 1}}}) {
        SCOPED_TRACE(trouble.path);
        TempFolder device;
        UseMirrors();
        // A thousand failures outlast the test, so the content has to come from the mirror. Where
        // the mirror fails four times, that is more than the three attempts, and the OnTryAgain in
        // Update has to set the download going again.
        HttpTrouble lasting = trouble.trouble;
        lasting.times = 1000;
        m_server.Misbehave(trouble.path, lasting);
        m_mirror.Misbehave(trouble.path, trouble.trouble);
        ExpectGoodEnd();
        m_server.Behave();
    }
}

TEST_F(UpdateTest, WaitsForAGoodBundleInPlaceOfADamagedOne) {
    std::string file = m_served + "/quaveram/android/fileresource/icon/hat_01.abpack";
    std::string good = Files::Read(file).value(), bad = good;
    // One flipped bit leaves the size as it was, so the damage can be found in the content alone.
    bad[bad.size() / 2] ^= 1;
    Files::Write(file, bad);
    bool hasAsked = InClient([&] {
        Start();
        Routine update = BundleLoader::Inst()->InitBundleLoader();
        double stop = Time::RealSinceStart() + 5;
        // OnTryAgain is left out here, so after five seconds the update must still be waiting and
        // must not have recorded an end.
        Run([&] {
            BundleLoader::Inst()->ContinueDownload(true);
            return Time::RealSinceStart() > stop;
        });
        EXPECT_TRUE(update.IsRunning());
        EXPECT_EQ(Settings::GetInt("EndDownload"), 0);
        // The good file goes back while the client is still running, so a single OnTryAgain has to
        // be enough, without a new start.
        Files::Write(file, good);
        BundleLoader::Inst()->OnTryAgain();
        Run([&] { return !update.IsRunning(); });
        EXPECT_EQ(Settings::GetInt("EndDownload"), 1);
    });
    EXPECT_TRUE(hasAsked);
    ExpectGoodEnd();
}

TEST_F(UpdateTest, TakesListsThatAreAheadOfTheirDigests) {
    std::string digests = m_served + "/quaveram_update/android/packresource/" + BinaryDataDefine::HashData();
    std::string old = Files::Read(digests).value();
    Serve({{"hat_01", "a new hat"}}, "fa so la", 2);
    // Now the lists and bundles are of version 2 while the digests are still those of version 1.
    // The client has to take the new chart all the same.
    Files::Write(digests, old);
    EXPECT_TRUE(InClient([&] {
        Update();
        EXPECT_EQ(ChartFile("song", 1), m_chart);
    }));
}

TEST_F(UpdateTest, GoesOnWhenAFullDiskHasSpaceAgain) {
    Serve(m_icons, std::string(20'000, 'x'));
    bool isWaiting = InClient([&] {
        // A write beyond the size limit raises SIGXFSZ, which would end the process. With the
        // signal ignored the write merely fails, much as on a full disk.
        std::signal(SIGXFSZ, SIG_IGN);
        // The easy chart has 20,000 bytes and the hard one 40,000, so neither fits into a file of
        // 15,000. The limit ends with this process, and the next start can write both.
        rlimit limit{15'000, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
        Start();
        Routine update = BundleLoader::Inst()->InitBundleLoader();
        double stop = Time::RealSinceStart() + 5;
        Run([&] {
            BundleLoader::Inst()->ContinueDownload(true);
            return Time::RealSinceStart() > stop;
        });
        EXPECT_TRUE(update.IsRunning());
    });
    EXPECT_TRUE(isWaiting);
    ExpectGoodEnd();
}

TEST_F(UpdateTest, SavesItsRecordEveryTenSecondsWhileAssetsCome) {
    Update();
    std::string record = MobileSaveLoad::pathForDocumentsFile(BinaryDataDefine::fileCRC(0));
    auto savesAfter = [&](int seconds) {
        for (int i = 0; i < seconds * 10; ++i) Engine::Step(0.1);
        // With the old record deleted, a file that exists afterwards must have been written by
        // this very call.
        Files::Delete(record);
        MyAssetBundleManager::Inst()->LoadedAssetbundle(std::make_shared<ABInfo>("rare", 1, "/icon/rare"));
        return Files::Exists(record);
    };
    EXPECT_TRUE(savesAfter(11));
    EXPECT_FALSE(savesAfter(9));
    // The 9 seconds before brought no save and still count, so 2 more make 11 since the last one.
    EXPECT_TRUE(savesAfter(2));
}
