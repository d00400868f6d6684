/*
 * Packs the sample world and checks what arrives at the other end. The PackerTest cases write
 * bundles to a folder, some let a client update itself from the served one, and they compare
 * request counts, numbers of assets made or whole file trees. Repacking after a small change shows
 * what depends on what. The chart and look tests need no packed world: they call the makers
 * directly, one reading the chart's bytes field by field, the other setting models before a camera
 * and comparing the picture.
 */
#include <filesystem>

#include "assets/asset_bundle_loader.h"
#include "content_fixture.h"
#include "core/sound/sound_effect.h"
#include "data/tables/binary_data_reader.h"
#include "packer/content_packer.h"
#include "platform/audio/audio_clip.h"
#include "platform/bundle/bundle.h"
#include "platform/device/culture.h"
#include "platform/render/camera.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/stage/animation_clip.h"
#include "platform/stage/model.h"
#include "platform/stage/renderer.h"
#include "support/bench.h"
#include "support/this_test.h"

using testing::IsEmpty;

// The sample world on its way to a device: packed, served, and taken over by the client's own update.
class PackerTest : public ContentFixture {
protected:
    // One or two of each kind are enough, and all that a start brings.
    static bool IsWanted(const AssetOrder& order) {
        static const std::set<std::string> names = {"m1_tunic_02",
                                                    "m1_face",
                                                    "m1_face_01_normal",
                                                    "stand1",
                                                    "acc_party_hat",
                                                    "set_grave_male",
                                                    "wr_garden",
                                                    "sparks",
                                                    "obj_bouquet",
                                                    "balloon_heart_10",
                                                    "stage_plaza_sicon",
                                                    "mode_team_bubble_sicon",
                                                    "help_bubble",
                                                    "profile_blue_wall",
                                                    "disco",
                                                    "metal_01",
                                                    "group_groupbow_ad",
                                                    "login_background",
                                                    "default_background"};
        return names.contains(order.name) || order.name.starts_with("season") || order.kind == "sound" ||
               order.kind == "ui";
    }
    // Packs into whatever the served folder already holds, so a second call on the same folder
    // shows what had to be made anew. In the result, assets counts what belongs to the world and
    // made only what this run produced.
    ContentPacker::Result Pack(const std::string& world, const std::string& served) {
        ContentPacker packer(world, served);
        packer.Pack(IsWanted);
        return packer.Done();
    }

    // The client's start, up to the end of its update.
    void Update() {
        Start();
        // The update is a routine that advances while Run goes round. The go-ahead for the
        // download is repeated on every pass, so it doesn't matter when the update comes to need
        // it.
        Routine update = BundleLoader::Inst()->InitBundleLoader();
        Run([&] {
            BundleLoader::Inst()->ContinueDownload(true);
            return !update.IsRunning();
        });
    }

    // Names are kept relative to the folder, so two trees in different places are equal when they
    // have the same files with the same bytes.
    static std::map<std::string, std::string> FilesOf(const std::string& folder) {
        std::map<std::string, std::string> files;
        for (const std::string& file : Files::ListAllFiles(folder)) files[file] = *Files::Read(folder + "/" + file);
        return files;
    }
};

TEST_F(PackerTest, AClientFetchesWhatIsNewAndNothingElse) {
    // The test edits a file further down, so it works on a copy and leaves the content folder
    // alone.
    std::string world = m_data.File("world");
    std::filesystem::copy("content", world, std::filesystem::copy_options::recursive);
    size_t assets = Pack(world, m_served).assets;
    EXPECT_TRUE(InClient([&] {
        Update();
        EXPECT_EQ(Settings::GetInt("EndDownload"), 1);
        EXPECT_GT(BinaryDataReader::dicPartsInfo.size(), 50u);
        EXPECT_TRUE(BundleLoader::LoadKeynoteFile("song_01", 1));
    }));
    // Games of the lab wait until somebody wants to play.
    EXPECT_TRUE(Files::Exists(m_served + "/quaveram/android/fileresource/ui/beat_runner_menu.abpack"));
    EXPECT_EQ(Requests("/beat_runner_menu.abpack"), 0) << "games of the lab wait until somebody wants to play";
    // Requests are counted from the beginning of the test and never reset. Equal numbers after the
    // second start therefore mean that the client asked for no bundle and no list again.
    int bundles = Requests(".abpack"), lists = Requests("crc");
    EXPECT_TRUE(InClient([&] { Update(); }));
    EXPECT_EQ(Requests(".abpack"), bundles);
    EXPECT_EQ(Requests("crc"), lists);

    std::string notice = world + "/templates/core/popups/NOTICE.json";
    // Changes the text of one popup. The number of assets has to stay the same while exactly one
    // is made and fetched, which brings the notice to 2 requests: one from the first start and one
    // now.
    Files::Write(notice, Text::Replace(*Files::Read(notice), "\"NOTICE\"", "\"Another Notice\""));
    ContentPacker::Result again = Pack(world, m_served);
    EXPECT_EQ(again.assets, assets);
    EXPECT_EQ(again.made, 1u);
    EXPECT_TRUE(InClient([&] { Update(); }));
    EXPECT_EQ(Requests(".abpack"), bundles + 1);
    EXPECT_EQ(Requests("/notice.abpack"), 2);
}

TEST_F(PackerTest, TheSameWorldGivesTheSameFilesWhateverWasThereBefore) {
    std::string fresh = m_data.File("fresh"), used = m_data.File("used");
    size_t made = Pack("content", fresh).made;
    // Fills the tree with one asset that IsWanted also takes, the tunic, and one that it doesn't,
    // song_04. The later pack may reuse the first but has to remove the second, or the trees would
    // differ.
    ContentPacker other("content", used);
    other.Pack([](const AssetOrder& order) { return order.name == "song_04" || order.name == "m1_tunic_02"; });
    EXPECT_TRUE(Files::Exists(used + "/quaveram/android/fileresource/music/song_04.abpack"));
    EXPECT_LT(Pack("content", used).made, made);  // the shirt was there
    // Compared inside EXPECT_TRUE because EXPECT_EQ would print the contents of both trees on a
    // failure.
    EXPECT_TRUE(FilesOf(fresh) == FilesOf(used));
}

TEST_F(PackerTest, AnotherTreeIsFilledFromTheCacheUnlessThatIsDamaged) {
    std::string cache = m_data.File("cache");
    auto pack = [&](const char* tree) {
        ContentPacker packer("content", m_data.File(tree));
        std::string told;
        packer.SetCache(PackerCache(cache));
        // Progress tells only of assets that have to be made. The first tree reports both, the
        // second nothing because the cache supplies them, and the third one, after a cache file
        // was cut short.
        packer.SetProgress([&](size_t done, size_t count) { told += fmt::format("{}/{} ", done, count); });
        packer.Pack([](const AssetOrder& order) { return order.name == "sparks" || order.name == "metal_01"; });
        return told;
    };
    EXPECT_EQ(pack("first"), "1/2 2/2 ");
    EXPECT_EQ(pack("second"), "");
    // Either asset's entry will do. A shortened file must be noticed and made again, not copied
    // into the tree, which the comparison of the first and third trees confirms.
    std::filesystem::resize_file(cache + "/" + Files::List(cache).front(), 40);
    EXPECT_EQ(pack("third"), "1/1 ");
    EXPECT_TRUE(FilesOf(m_data.File("first")) == FilesOf(m_data.File("second")));
    EXPECT_TRUE(FilesOf(m_data.File("first")) == FilesOf(m_data.File("third")));
}

TEST_F(PackerTest, APictureFollowsItsLinesAndItsFamilyAlone) {
    std::string world = m_data.File("world"), lines = world + "/artwork/balloon.sprites";
    std::filesystem::copy("content", world, std::filesystem::copy_options::recursive);
    auto pack = [&] {
        ContentPacker packer(world, m_served);
        packer.Pack([](const AssetOrder& order) {
            return order.name.starts_with("balloon_heart_") || order.name.starts_with("balloon_night_") ||
                   order.name == "metal_01";
        });
        return packer.Done().made;
    };
    auto picture = [&](const std::string& name) {
        auto bundle = Bundle::FromFile(m_served + "/quaveram/android/fileresource/balloon/" + name + ".abpack");
        return Image::Decode(*bundle->Read(name), name);
    };
    // The drawing leaves its fill open as ${color}, so one file serves pictures of different
    // colours.
    std::string family = R"(<svg><values color="#000000"/><rect width="99" height="99" fill="${color}"/></svg>)";
    Files::Write(world + "/artwork/flat.svg", family);
    // Several lines can apply to one picture, and for each property the first that states it wins.
    // balloon_heart_10 gets 4x4 from "*_10" and, as that line has no colour, red from the heart
    // line. balloon_heart_20 gets 8x8 and red, balloon_night_20 falls through to 6x6 and blue.
    Files::Write(lines, "*_10 flat 4x4\nballoon_heart_* flat 8x8 color=#FF0000\n* flat 6x6 color=#0000FF\n");
    const unsigned hearts = 3 * 2, nights = 3;  // sizes, and the heart has two frames
    // Six hearts, three nights and metal_01, which uses neither the lines nor the drawing and so
    // must not appear in the later counts.
    EXPECT_EQ(pack(), hearts + nights + 1);
    EXPECT_EQ(picture("balloon_heart_10").pixels, Image(4, 4, {1, 0, 0, 1}).pixels);
    EXPECT_EQ(picture("balloon_heart_20").pixels, Image(8, 8, {1, 0, 0, 1}).pixels);
    EXPECT_EQ(picture("balloon_night_20").pixels, Image(6, 6, {0, 0, 1, 1}).pixels);

    // Only the hearts take their colour from this line, so the nights stay as they are although
    // the same file was written.
    Files::Write(lines, Text::Replace(*Files::Read(lines), "#FF0000", "#00FF00"));
    EXPECT_EQ(pack(), hearts);
    // Both families are drawn from this file, so all nine are made again.
    Files::Write(world + "/artwork/flat.svg", Text::Replace(family, "99", "2"));
    EXPECT_EQ(pack(), hearts + nights);
}

// Each kind comes through the load that the game uses for it.
TEST_F(PackerTest, AClipThatNoFileDescribesStopsIt) {
    std::string world = m_data.File("world");
    std::filesystem::copy("content", world, std::filesystem::copy_options::recursive);
    // The order for disco remains while its description is gone. The packer must throw and name
    // the motion, so that no world is served with a clip missing.
    Files::Delete(world + "/motions/dances.motions");
    EXPECT_THAT([&] { Pack(world, m_served); },
                testing::ThrowsMessage<Error>(testing::HasSubstr("no file describes the motion \"disco\"")));
}

TEST_F(PackerTest, EveryKindOfAssetLoads) {
    Pack("content", m_served);
    EXPECT_TRUE(InClient([&] {
        Window window({.width = 8, .height = 8, .isOffScreen = true});
        Update();
        // The packed background has the size of the one in the program, or it couldn't take its place.
        Image builtin = Image::Load(Files::BuiltinPath("BGTexture/login_background.jpg"));
        // Different pixels show that the background came from the download, not from the program's
        // own copy.
        EXPECT_NE(SeasonBGManager::LoadLoginBackground()->Read().pixels, builtin.pixels);

        AssetBundleLoader& loader = *AssetBundleLoader::Inst();
        std::set<std::string> pending;
        std::vector<std::string> failed;
        auto address = [&](const std::string& path) {
            // The path is entered while the load's arguments are still being worked out, so even a
            // load that answers at once finds it here. Each path has to leave through arrived,
            // good or bad, or the wait below doesn't end.
            pending.insert(path);
            return std::make_shared<ABInfo>(path.substr(path.rfind('/') + 1), 1, "/quaveram/(os)/" + path);
        };
        auto arrived = [&](const std::string& path, bool isGood) {
            if (!isGood) failed.push_back(path);
            pending.erase(path);
        };
        // The returned callback runs long after this call, so it takes its own copy of the path.
        // The sets are only referred to, which is why Run has to finish before the block ends.
        auto lost = [&](const std::string& path) { return [&, path] { arrived(path, false); }; };

        for (const char* path : {"Parts/m1_tunic_02", "set/set_grave_male", "Acc/acc_party_hat",
                                 "emotionobj/obj_bouquet", "profile/profile_blue_wall"})
            loader.LoadEncryptedAsset(
                address(path), loader.ID(),
                {ThisTest(),
                 [&, path](SceneObject* copy, int) { arrived(path, copy->GetInChildren<Renderer>(true) != nullptr); }},
                {ThisTest(), lost(path)});
        for (const char* path : {"waitingroom/wr_garden", "particle/Sparks", "groupani/group_groupbow_ad"})
            loader.LoadAsset(
                address(path), loader.ID(),
                {ThisTest(),
                 [&, path](SceneObject* copy, int) { arrived(path, copy->GetInChildren<Renderer>(true) != nullptr); }},
                {ThisTest(), lost(path)});
        for (const char* path :
             {"itemicon/acc_party_hat_icon", "icon/stage_plaza_sicon", "icon/mode_team_bubble_sicon",
              "texture/help_bubble", "facial/m1_face_01_normal", "balloon/balloon_heart_10", "sharedtexture/metal_01"})
            loader.LoadTexture(address(path), path, loader.ID(),
                               {ThisTest(), [&, path](std::shared_ptr<Texture> picture, std::string,
                                                      int) { arrived(path, picture && picture->Width() >= 64); }},
                               {ThisTest(), lost(path)});
        for (const char* path : {"animation/stand1", "dance/disco"})
            loader.LoadEncryptedAnim(address(path), loader.ID(), "Stand1",
                                     {ThisTest(), [&, path](std::shared_ptr<AnimationClip> clip, std::string,
                                                            int) { arrived(path, clip && clip->Length() > 1); }},
                                     {ThisTest(), lost(path)});
        loader.LoadFaceModel(
            address("facial/m1_face"), loader.ID(),
            {ThisTest(), [&](int, std::shared_ptr<SceneObject> face) { arrived("facial/m1_face", face != nullptr); }},
            {ThisTest(), lost("facial/m1_face")});
        loader.LoadAudioClip(
            address("sound/se_touch"), loader.ID(),
            {ThisTest(), [&](std::shared_ptr<AudioClip> clip, std::shared_ptr<ABInfo>, eSoundEffect, bool,
                             int) { arrived("sound/se_touch", clip && clip->Length() > 0.05f); }},
            eSoundEffect::SE_Touch, false, {ThisTest(), lost("sound/se_touch")});
        // Failures are collected and compared after the wait, so one run lists all the paths that
        // didn't load.
        Run([&] { return pending.empty(); });
        EXPECT_THAT(failed, IsEmpty());
    }));
}

// A chart as the play reads it.
class ChartReader {
public:
    // Only a view is kept, so the bytes must outlive the reader.
    explicit ChartReader(std::span<const uint8_t> bytes) : m_bytes(bytes) {}
    template <class T>
    T Next() {
        T value{};
        EXPECT_GE(m_bytes.size(), sizeof(T));
        // On a chart that is too short the reader notes the failure, returns zero and stays where
        // it is. Zero counts then end the loops of the caller. ASSERT_GE can't be used here, as it
        // needs a function that returns void.
        if (m_bytes.size() < sizeof(T)) return value;
        // Flags of one byte put later fields at odd addresses, so they are copied out rather than
        // read through a cast pointer.
        std::memcpy(&value, m_bytes.data(), sizeof(T));
        m_bytes = m_bytes.subspan(sizeof(T));
        return value;
    }
    bool IsAtEnd() const { return m_bytes.empty(); }

private:
    std::span<const uint8_t> m_bytes;
};

// A mission is counted in for a bar, which begins when the last note of the one before it has been drawn.
TEST(PackerCharts, MissionsLieOnTheSongsBeatsWithABarToCountIn) {
    for (auto [bpm, seconds, missions] : {std::tuple(69, 68, 9), {128, 58, 10}, {155, 80, 15}, {192, 76, 17}})
        for (int difficulty = 1; difficulty <= 3; ++difficulty) {
            SCOPED_TRACE(fmt::format("{} beats a minute, difficulty {}", bpm, difficulty));
            AssetOrder song;
            song.facts = {{"title", "A Song"},
                          {"bpm", std::to_string(bpm)},
                          {"seconds", std::to_string(seconds)},
                          {"missions", std::to_string(missions)}};
            std::vector<uint8_t> bytes = Makers::Chart(song, difficulty);
            ChartReader chart(bytes);
            EXPECT_EQ(chart.Next<float>(), 0);
            EXPECT_EQ(chart.Next<float>(), float(bpm));
            // Reads must happen in the order of the file. Declarations in one statement are
            // evaluated from left to right, which the arguments of a function call would not
            // guarantee. The -100 stands for no note so far.
            float bar = chart.Next<float>(), last = -100;
            int steps = chart.Next<int>(), mission = 0, beat = 0, notes = 0;
            for (int i = 0; i < 3; ++i) chart.Next<float>();
            for (int groups = chart.Next<int>(); groups > 0; --groups) {
                chart.Next<int>();
                float start = chart.Next<float>(), end = chart.Next<float>();
                for (int count = chart.Next<int>(); count > 0; --count, ++notes) {
                    int kind = chart.Next<int>();
                    float time = chart.Next<float>(), x = chart.Next<float>(), y = chart.Next<float>();
                    chart.Next<float>();
                    // Turns seconds into steps of the bar. With a bar of 2 seconds and 16 steps, a
                    // note at 0.75 is step 6, and anything between two steps fails.
                    float step = time / bar * float(steps);
                    EXPECT_NEAR(step, std::round(step), 0.01f);
                    EXPECT_TRUE(time > start - 0.001f && time < end && time < float(seconds)) << time;
                    EXPECT_TRUE(std::abs(x) < 500 && std::abs(y) < 250);
                    int number = chart.Next<int>(), order = chart.Next<int>();
                    // exchange stores the new number and hands back the one before, so the numbers
                    // must rise from note to note across the whole chart, starting above 0.
                    EXPECT_GT(number, std::exchange(beat, number));
                    // Only the note that opens a mission has an order other than 0, and these
                    // count 1, 2, 3 without gaps.
                    if (order) {
                        EXPECT_EQ(order, ++mission);
                        // A note is drawn 0.7 seconds before its time. With a bar of 1.5 and the
                        // last note at 10, the next mission must open after 11.5. Before the first
                        // mission the limit is 0, so it opens after 2.2 at the earliest. last
                        // still holds the previous note here and may only be updated below.
                        EXPECT_GT(time - 0.7f - bar, std::max(0.f, last - 0.7f));
                    }
                    last = time;
                    chart.Next<uint8_t>();
                    // How much follows depends on the kind: nothing for 0, one number for 1 and 2,
                    // then a second for 2 and a curve for 1. Reading too much or too little would
                    // shift each field after it.
                    if (kind != 0) EXPECT_GE(chart.Next<int>(), 3);
                    if (kind == 2) EXPECT_GE(chart.Next<int>(), 2);
                    if (kind != 1) continue;
                    for (int i = 0; i < 3; ++i) chart.Next<float>();
                    chart.Next<uint8_t>();
                    EXPECT_GT(chart.Next<float>(), 0);
                    int points = chart.Next<int>();
                    // The curve is a chain in which each piece adds three points to the one it
                    // starts from: 4, 7, 10 and so on. With 7 points the flags read 0 1 1 0 1 1 0,
                    // where 0 marks the points at which pieces meet.
                    EXPECT_EQ(points % 3, 1);
                    for (int i = 0; i < points; ++i) {
                        for (int part = 0; part < 4; ++part) chart.Next<float>();
                        EXPECT_EQ(chart.Next<uint8_t>(), i % 3 != 0);
                    }
                }
            }
            // Nothing may be left over, so a field added to the chart has to be read here at the
            // same place.
            EXPECT_TRUE(chart.IsAtEnd());
            EXPECT_EQ(mission, missions);
            EXPECT_GT(notes, missions * 3);
        }
}

// Made things in front of the game's own camera: colours, light, fronts and clothes fit together.
TEST(PackerLook, ADressedFigureAndAPetOnAStage) {
    Bench bench;
    std::vector<std::shared_ptr<Bundle>> bundles;
    // Sends one made thing through a bundle in memory and back, so the picture shows what a loaded
    // model looks like and not what the maker had in hand. The bundles stay in the list until the
    // test ends.
    auto place = [&](AssetMaker make, const AssetOrder& order, glm::vec3 at) {
        BundleWriter writer(order.name + ".abpack");
        make(order, writer);
        bundles.push_back(Bundle::FromMemory(writer.Finish()));
        SceneObject& object = bundles.back()->Load<Model>(order.name)->Create();
        object.SetPosition(at);
        // Figures and props are turned half round to face the camera, which stands at negative z,
        // while the stage is built facing it.
        object.SetEuler({0, order.kind == "stage" ? 0.f : 180.f, 0});
    };
    Scene::Create("Camera").Add<Camera>().Object().SetPosition({0, 1.3f, -3.2f});
    place(Makers::Place, {"", "stage", "stage_plaza"}, {0, 0, 0});
    place(Makers::Face, {"", "facial", "f2_face"}, {-0.4f, 0, 0});
    // The clothes are separate models placed exactly where the face is, so gaps or overlaps
    // between them would show in the picture.
    for (const char* part : {"f2_hair_04", "f2_tunic_02", "f2_pants_02", "f2_shoes_03"})
        place(Makers::Clothes, {"", "parts", part, {{"color", "Blue"}}}, {-0.4f, 0, 0});
    place(Makers::Prop, {"", "acc", "acc_royal_cat", {{"slot", "Pet"}}}, {0.7f, 0, -0.4f});
    bench.Step();
    bench.ExpectPicture("packer_stage");
}
