/*
 * Runs the asset loader against the fixture's two servers: sharing and releasing assets, failures,
 * clearing, scrambled bundles and the addresses they come from. A test first adds bundles to the
 * writer and then calls StartGame, which writes the lists and updates the client, so anything
 * added later would not be in them. Load asks for an asset and frames are stepped until its
 * callback has noted the id or a failure. Requests tells how often the servers were really asked,
 * and Bundle::All what is still held in memory.
 */
#include "assets/asset_bundle_loader.h"
#include "assets/bundle_data_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "assets/scramble.h"
#include "content_fixture.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "support/heard.h"
#include "support/this_test.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class LoadingTest : public ContentFixture {
protected:
    static std::vector<uint8_t> ModelBundle(const std::string& name) {
        BundleWriter writer(name + ".abpack");
        writer.Add("template", name, fmt::format(R"({{"name": "{}"}})", name));
        return writer.Finish();
    }
    static std::shared_ptr<ABInfo> Address(const std::string& name, const std::string& folder = "parts") {
        // The version of 1 is only a first guess, which loading replaces with the one from the
        // server's list. The (os) in the path turns into android in the address.
        return std::make_shared<ABInfo>(name, 1, fmt::format("/QuaveraM/(os)/{}/{}", folder, name));
    }
    void Add(const std::string& name, std::span<const uint8_t> bundle) {
        m_writer.AddAsset(Address(name)->Path, bundle, 3, Need::OnDemand);
    }

    // What the loads of a test brought, in order.
    void Take(SceneObject* copy, int id) {
        // Both lists grow together, so an id and its copy stand at the same place.
        m_arrived.push_back(id);
        m_copies.push_back(copy);
    }
    void Load(const std::shared_ptr<ABInfo>& info, int id) {
        AssetBundleLoader::Inst()->LoadAsset(info, id,
                                             {ThisTest(), [this](SceneObject* copy, int id) { Take(copy, id); }},
                                             {ThisTest(), [this] { ++m_failures; }});
    }
    void Step(int frames) {
        for (int i = 0; i < frames; ++i) Engine::Step();
    }

    std::vector<int> m_arrived;
    std::vector<SceneObject*> m_copies;
    int m_failures = 0;
};

TEST_F(LoadingTest, SharesEachAssetAndLetsGoWithItsLastUser) {
    BundleWriter shared("packed.abpack");
    for (const char* name : {"hat", "cap", "wig"})
        shared.Add("template", name, fmt::format(R"({{"name": "{}"}})", name));
    m_writer.AddPack("packed.abpack", shared.Finish(), 2, Need::OnDemand);
    for (const char* name : {"hat", "cap", "wig"}) m_writer.MapAsset(name, "packed.abpack");
    StartGame();
    Heard recorded(EventHub::OnDownloadAsset);

    // Two separate addresses for one asset, written with a capital that the server's lists don't
    // have.
    auto hat = Address("Hat"), sameHat = Address("Hat"), cap = Address("cap"), wig = Address("wig");
    int id = 0;
    for (const auto& info : {hat, sameHat, cap, wig}) Load(info, id++);
    EXPECT_THAT(m_arrived, IsEmpty());  // never within the call
    Run([&] { return m_arrived.size() == 4; });
    EXPECT_EQ(m_copies[0]->Name(), "hat");
    // The asset is shared, but each load gets a copy of its own.
    EXPECT_NE(m_copies[0], m_copies[1]);
    // All three assets are in one pack, so four loads need one request. The event comes once for
    // each asset, not for each load, and the address has taken over the pack's version.
    EXPECT_EQ(Requests("packed.abpack"), 1);
    EXPECT_EQ(recorded.Count(), 3);
    EXPECT_EQ(hat->Version, 2);

    Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
    // Three unloads for four loads: hat still has its second user, and so the pack must stay.
    for (const auto& info : {hat, cap, wig}) loader->UnloadAsset(info);
    EXPECT_THAT(Bundle::All(), SizeIs(1));
    // An asset that was never loaded mustn't take a use away from the others.
    loader->UnloadAsset(Address("never loaded"));
    // Uses are counted by asset and not by address object: this ends the load that was made
    // through sameHat.
    loader->UnloadAsset(hat);
    EXPECT_THAT(Bundle::All(), IsEmpty());
    // One unload too many must leave no debt behind, or the load below would lose its asset.
    loader->UnloadAsset(hat);

    // From the device's cache now.
    Load(hat, 9);
    Run([&] { return m_arrived.size() == 5; });
    EXPECT_EQ(Requests("packed.abpack"), 1);
    EXPECT_EQ(recorded.Count(), 3);

    Ref<MyAssetBundleManager> registry = MyAssetBundleManager::Inst();
    EXPECT_TRUE(registry->CheckDownloaded(cap));
    registry->LoadedAssetbundle(std::make_shared<ABInfo>());
    EXPECT_FALSE(registry->CheckDownloaded(Address(""))) << "one without a name says nothing about the others";
}

TEST_F(LoadingTest, ReleasesWhatNobodyWantsAnyMore) {
    Add("hat", ModelBundle("hat"));
    StartGame();
    Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
    int first = loader->ID(), second = loader->ID();
    EXPECT_EQ(second, first + 1);
    Load(Address("hat"), first);
    Load(Address("hat"), second);
    // Given up before it has come: this load must neither deliver a copy nor keep a hold on the
    // bundle.
    loader->SetUnload(first);
    // Its owner is gone before the asset comes.
    SceneObject& owner = Scene::Create("owner");
    Server& component = owner.Add<Server>();
    loader->LoadTexture(Address("hat"),
                        LoadCallback<std::shared_ptr<Texture>>(Ref<Component>(component),
                                                               [&](std::shared_ptr<Texture>) { ADD_FAILURE(); }));
    // The callback belongs to a component of this object. No frame has been stepped since the
    // request, so the owner is surely gone first.
    Scene::Destroy(&owner);
    Run([&] { return m_arrived.size() == 1; });
    // A few frames more, so that a delivery that shouldn't happen has time to show itself.
    Step(3);
    EXPECT_THAT(m_arrived, ElementsAre(second));
    loader->UnloadAsset(Address("hat"));
    // One unload is enough, which shows that the two abandoned loads hold nothing.
    EXPECT_THAT(Bundle::All(), IsEmpty());
}

TEST_F(LoadingTest, AFailedLoadIsToldAndTriedAgain) {
    Add("hat", ModelBundle("hat"));
    StartGame();
    m_server.Misbehave("hat", {.status = 404});
    // Both servers have to refuse, since a failed attempt goes on to the mirror.
    m_mirror.Misbehave("hat", {.status = 404});
    for (int i = 0; i < 3; ++i) Load(Address("hat"), i);
    Run([&] { return m_failures == 3; });
    // Counted over both servers and for all three loads together, each of which is still told of
    // its failure.
    EXPECT_EQ(Requests("hat.abpack"), 10);
    Load(Address("hat"), 3);
    Run([&] { return m_failures == 4; });
    EXPECT_EQ(Requests("hat.abpack"), 11);  // no more attempts until it has come once
    m_server.Behave();
    m_mirror.Behave();
    Load(Address("hat"), 4);
    Run([&] { return !m_arrived.empty(); });
    EXPECT_THAT(m_arrived, ElementsAre(4));
}

TEST_F(LoadingTest, ClearingEverythingEndsWhatIsUnderWay) {
    Add("hat", ModelBundle("hat"));
    Add("cap", ModelBundle("cap"));
    StartGame();
    Load(Address("hat"), 0);
    Run([&] { return !m_arrived.empty(); });
    // The delay keeps the download under way while everything is cleared.
    m_server.Misbehave("cap", {.seconds = 0.2});
    m_mirror.Misbehave("cap", {.seconds = 0.2});
    Load(Address("cap"), 1);
    Step(5);
    AssetBundleLoader::Inst()->UnloadALL();
    // The same asset again at once: what is left of the ended load mustn't get in its way.
    Load(Address("cap"), 2);
    Run([&] { return m_arrived.size() == 2; });
    EXPECT_THAT(m_arrived, ElementsAre(0, 2));
    // The load that was cleared away gets its failure callback and no copy, so its caller isn't
    // left waiting.
    EXPECT_EQ(m_failures, 1);
}

TEST_F(LoadingTest, ReadsScrambledAssets) {
    std::vector<uint8_t> inner = ModelBundle("f2_face_07");
    BundleWriter outer("f2_face_07.abpack");
    // A whole bundle, hidden with the asset's name, is carried as a text inside another bundle of
    // that name.
    outer.Add("text", "f2_face_07", Scramble::Hide(inner, "f2_face_07"));
    Add("f2_face_07", outer.Finish());
    BundleWriter damaged("bad.abpack");
    // Arrives without trouble but can't be revealed, so the failure has to come from the
    // unpacking.
    damaged.Add("text", "bad", "nothing that was ever a bundle");
    Add("bad", damaged.Finish());
    StartGame();

    auto info = Address("f2_face_07"), bad = Address("bad");
    Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
    loader->LoadEncryptedAsset(info, 5, {ThisTest(), [this](SceneObject* copy, int id) { Take(copy, id); }});
    loader->LoadEncryptedAsset(bad, 6, {ThisTest(), [this](SceneObject* copy, int id) { Take(copy, id); }},
                               {ThisTest(), [this] { ++m_failures; }});
    // Set within the call, before anything has arrived.
    EXPECT_TRUE(info->isDecrypted);
    Run([&] { return !m_arrived.empty() && m_failures == 1; });
    EXPECT_EQ(m_copies.at(0)->Name(), "f2_face_07");
    loader->UnloadDecryptedAsset(info);
    // Neither the inner nor the outer bundle may be left over, nor anything of the damaged one.
    EXPECT_THAT(Bundle::All(), IsEmpty());
}

TEST(Scramble, RevealsWhatItHid) {
    // Names both short and long, one of them with letters of several bytes, against sizes from a
    // single byte to far more than the name's length.
    for (const char* name : {"", "ab", "abc", "hat_01", "모자_01", "a_rather_long_name_of_an_asset"})
        for (size_t size : {1, 5, 100, 4096}) {
            std::vector<uint8_t> bytes(size);
            for (size_t i = 0; i < size; ++i) bytes[i] = uint8_t(i * 7);
            EXPECT_EQ(Scramble::Reveal(Scramble::Hide(bytes, name), name), bytes) << name << " " << size;
        }
    // Six bytes that Hide didn't make give an empty result and not an error.
    EXPECT_THAT(Scramble::Reveal(std::vector<uint8_t>(6), "abc"), IsEmpty());
}

TEST_F(LoadingTest, AddressesFollowTheListsOfTheServerAndTheDevice) {
    Add("alone", ModelBundle("alone"));
    m_writer.AddPack("pack.abpack", ModelBundle("a"), 3, Need::OnDemand);
    m_writer.AddPack("dance.abpack", ModelBundle("b"), 1, Need::Always);
    // The same name leads to one pack as an asset and to another as an animation; which one is
    // meant depends on the method asked. The pack given for "lost" is on no list.
    m_writer.MapAsset("inpack", "pack.abpack");
    m_writer.MapAnimation("inpack", "dance.abpack");
    m_writer.MapAsset("lost", "nowhere.abpack");
    StartGame();
    Ref<BundleLoader> loader = BundleLoader::Inst();
    std::string packs = m_server.Url() + "/quaveram/android/packresource/";

    BundleAddress alone = loader->GetDownloadInfo(*Address("Alone"));
    EXPECT_EQ(alone.bundleName, "alone.abpack");
    EXPECT_EQ(alone.fileName, "alone");
    // An asset with a bundle of its own keeps its folder in the address, while packs lie in a
    // folder of their own.
    EXPECT_EQ(alone.bundleURL, m_server.Url() + "/quaveram/android/fileresource/parts/alone.abpack");
    EXPECT_EQ(loader->GetDownloadInfo(*Address("InPack")).bundleURL, packs + "pack.abpack");
    EXPECT_EQ(loader->GetDownloadAnimationInfo(*Address("inpack")).bundleURL, packs + "dance.abpack");
    // The name is mapped, but its pack can't be found, so the address is empty.
    EXPECT_EQ(loader->GetDownloadInfo(*Address("lost")).bundleURL, "");

    EXPECT_TRUE(loader->IsAssetBundle(*Address("alone")));
    EXPECT_FALSE(loader->IsAssetBundle(*Address("lost")));
    EXPECT_FALSE(loader->IsDownLoadedCheck(*Address("alone")));
    EXPECT_TRUE(loader->IsDownLoadedCheck(*Address("inpack")));  // the dance comes with every start
    // Both begin at 1 to prove that an unknown bundle sets them to 0 and doesn't just leave them
    // alone.
    uint32_t crc = 1;
    int version = 1;
    loader->GetBundleCrc("unknown.abpack", crc, version);
    EXPECT_EQ(crc, 0u);
    EXPECT_EQ(version, 0);
    EXPECT_EQ(loader->GetServerBundleInfo("dance.abpack")->version, 1);
    // The pack on demand isn't found here, though the one needed at every start is: callers have
    // to expect null even for a pack that is served.
    EXPECT_EQ(loader->GetServerBundleInfo("pack.abpack"), nullptr);
}
