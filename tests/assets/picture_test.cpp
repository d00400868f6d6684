/*
 * Checks how pictures and sounds travel from bundles on the server to the game: backgrounds,
 * textures and clips handed to callbacks, and textures that scene objects share. The fixture's
 * tests first put bundles on offer through m_writer and then call InGame, which opens a small
 * off-screen window in a client, starts the game and runs the checks there. What InGame returns is
 * kept and expected to be true, because the checks themselves run in another process. The test of
 * weights and colours needs no client and asks SeasonBGManager directly.
 */
#include "assets/asset_bundle_loader.h"
#include "assets/mobile_save_load.h"
#include "assets/season_bg_manager.h"
#include "content_fixture.h"
#include "core/sound/music_records.h"
#include "data/tables/binary_data_reader.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/sound_data.h"
#include "platform/bundle/bundle.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/template/templates.h"
#include "support/this_test.h"

using testing::ElementsAre;

// Each run is a process of its own: what is checked once in a run is checked in each of them.
class PictureTest : public ContentFixture {
protected:
    // The picture gets the same name as its bundle, and one flat colour, so that a single pixel is
    // enough to tell where a texture came from.
    static std::vector<uint8_t> PictureBundle(const std::string& name, Color color) {
        BundleWriter writer(name + ".abpack");
        writer.Add("picture", name, Image(4, 2, color).ToPng());
        return writer.Finish();
    }
    // The window is a local of the lambda, so it still exists while Engine::Clear runs and is
    // destroyed after it.
    bool InGame(const std::function<void()>& run) {
        return InClient([&] {
            Window window({.width = 8, .height = 8, .isOffScreen = true});
            StartGame();
            run();
            Engine::Clear();
        });
    }
    // Column 3 of row 1 is the last pixel of a 4 by 2 picture, so a texture of a smaller size
    // would not do here.
    static Color ColorOf(const std::shared_ptr<Texture>& texture) { return texture->Read().Get(3, 1); }

    const Color red = Color::Hex(0xFF0000FF), green = Color::Hex(0x00FF00FF), blue = Color::Hex(0x0000FFFF);
};

TEST_F(PictureTest, BackgroundsAreShownFromTheNextStartOn) {
    for (const char* name : {"login_background", "default_background"}) {
        m_writer.AddAsset(fmt::format("/quaveram/(os)/texture/{}", name),
                          PictureBundle(name, name[0] == 'l' ? red : green), 1, Need::OnDemand);
        // The built-in pictures are blue and the served ones red or green, so the colour shown
        // tells which of the two was taken.
        std::vector<uint8_t> builtin = Image(4, 2, blue).ToPng();
        Files::Write(m_data.File(fmt::format("builtin/BGTexture/{}.png", name)), builtin);
    }
    Files::SetBuiltinFolder(m_data.File("builtin"));
    // The first run checks just that the start has left the bytes of the login picture on the
    // device. The second is a new process on the same device and has to show them.
    bool isFirstGood = InGame([&] { EXPECT_TRUE(MobileSaveLoad::ReadBytes("login_background0.bytes")); });
    bool isSecondGood = InGame([&] {
        std::shared_ptr<Texture> login = SeasonBGManager::LoadLoginBackground();
        EXPECT_EQ(ColorOf(login), red);
        // Comparing the pointers shows that a second call hands out the same texture instead of
        // making another.
        EXPECT_EQ(SeasonBGManager::LoadLoginBackground(), login);
        EXPECT_EQ(ColorOf(SeasonBGManager::LoadDefaultBackground()), green);
        SeasonBGManager::UnloadImage();
    });
    // Of another size than the built-in picture.
    bool isThirdGood = InGame([&] {
        // At four bytes a pixel, 4 by 2 pixels take 32 bytes, so 31 cannot fill the picture. The
        // built-in blue one has to be shown instead.
        MobileSaveLoad::writeBinaryToFile("login_background0.bytes", std::vector<uint8_t>(31, 255));
        EXPECT_EQ(ColorOf(SeasonBGManager::LoadLoginBackground()), blue);
    });
    // The folder was set in the test's own process, so it has to be reset for the tests that
    // follow.
    Files::SetBuiltinFolder("");
    EXPECT_TRUE(isFirstGood && isSecondGood && isThirdGood);
}

TEST(SeasonBGManager, DrawsByWeightAndColoursTextsByTheSeason) {
    // The weights add up to 4, so 0.2 stands for 0.8 and falls to the first entry, and 0.9 stands
    // for 3.6 and falls to the third. 0.5 gives exactly 2, the border between the second and the
    // third, and the border belongs to the second.
    EXPECT_EQ(SeasonBGManager::IndexAt({1, 1, 2}, 0.2f), 0);
    EXPECT_EQ(SeasonBGManager::IndexAt({1, 1, 2}, 0.5f), 1);
    EXPECT_EQ(SeasonBGManager::IndexAt({1, 1, 2}, 0.9f), 2);
    // Weights that are all zero still have to give a valid index, while an empty list has none to
    // give and yields -1.
    EXPECT_EQ(SeasonBGManager::IndexAt({0, 0}, 0.5f), 1);
    EXPECT_EQ(SeasonBGManager::IndexAt({}, 0.5f), -1);

    // In a fresh folder no season colour is stored yet, so the defaults of black and white are
    // expected.
    TempFolder device;
    EXPECT_THAT(SeasonBGManager::GetSeasonTextColor(), ElementsAre(Color{0, 0, 0, 1}, Color{1, 1, 1, 1}));
    // The value does not fit a signed int and is stored as -16776961. Its bits have to be read
    // back as red 255, green 0, blue 0 and alpha 255.
    Settings::SetInt("SeasonTextColor", int(0xFF0000FF));
    EXPECT_EQ(SeasonBGManager::GetSeasonTextColor()[0], (Color{1, 0, 0, 1}));
}

TEST_F(PictureTest, PicturesAndSoundsComeAsTheirCallersAskForThem) {
    m_writer.AddAsset(
        "/QuaveraM/(os)/itemicon/hat_icon",
        [&] {
            BundleWriter writer("hat_icon.abpack");
            writer.Add("picture", "hat", Image(4, 2, red).ToPng());
            return writer.Finish();
        }(),
        1, Need::OnDemand);
    SoundData::Frame silence[100] = {};
    BundleWriter sound("click.abpack");
    sound.Add("sound", "click", SoundWriter::ToWav(silence, 22050));
    m_writer.AddAsset("/QuaveraM/(os)/sound/click", sound.Finish(), 1, Need::OnDemand);
    bool isGood = InGame([&] {
        Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
        auto icon = std::make_shared<ABInfo>("hat", 0, "/QuaveraM/(os)/itemicon/hat_icon");
        auto click = std::make_shared<ABInfo>("click", 0, "/QuaveraM/(os)/sound/click");
        int arrived = 0;
        loader->LoadTexture(icon, "my_hat_icon", loader->ID(),
                            {ThisTest(), [&](std::shared_ptr<Texture> picture, std::string name) {
                                 // The texture takes the requested name without its "_icon", so
                                 // my_hat_icon becomes my_hat, while the callback gets the name as
                                 // it was passed.
                                 EXPECT_EQ(picture->Name(), "my_hat");
                                 EXPECT_EQ(name, "my_hat_icon");
                                 ++arrived;
                             }});
        loader->LoadSharedTexture(
            icon, loader->ID(), 7, "Cap",
            {ThisTest(), [&](int index, std::shared_ptr<Texture> picture, int, std::string object) {
                 EXPECT_EQ(picture->Name(), "hat_icon");
                 // The index and the object's name come back as they were given, so a caller can
                 // tell which of its requests is answered.
                 EXPECT_EQ(fmt::format("{} {}", index, object), "7 Cap");
                 ++arrived;
             }});
        loader->LoadAudioClip(
            click, loader->ID(),
            {ThisTest(),
             [&](std::shared_ptr<AudioClip> clip, std::shared_ptr<ABInfo> info, eSoundEffect, bool, int) {
                 EXPECT_TRUE(clip);
                 EXPECT_EQ(info, click);
                 ++arrived;
             }},
            eSoundEffect(), false);
        // A picture is no sound.
        loader->LoadAudioClip(icon, loader->ID(),
                              {ThisTest(),
                               [&](std::shared_ptr<AudioClip> clip, std::shared_ptr<ABInfo>, eSoundEffect, bool, int) {
                                   // The callback has to come even on failure, with an empty clip,
                                   // or a caller that waits for it would wait for good.
                                   EXPECT_FALSE(clip);
                                   ++arrived;
                               }},
                              eSoundEffect(), false);
        // A song knows the name of its audio only; the address stands in the list that all songs share.
        auto song = std::make_shared<MusicInfo>(), unlisted = std::make_shared<MusicInfo>();
        song->m_AssetName = "click";
        BinaryDataReader::dicMusicListTable_Base["click"] = std::make_shared<MusicBaseInfo>();
        BinaryDataReader::dicMusicListTable_Base["click"]->m_ABInfo = click;
        auto hear = [&](std::shared_ptr<AudioClip> clip, std::shared_ptr<MusicInfo> heard) {
            EXPECT_TRUE(clip);
            EXPECT_EQ(heard, song);
            ++arrived;
        };
        loader->LoadAudioClip(song, {ThisTest(), hear});
        // This song has no asset name that the list knows, so the second callback has to run. Were
        // hear called instead, its comparison with the listed song would fail.
        loader->LoadAudioClip(unlisted, {ThisTest(), hear}, {ThisTest(), [&] { ++arrived; }});
        // Six callbacks are due: two pictures, the click, the refused picture, the listed song and
        // the unlisted one. They hold references to locals of this lambda, so it must not return
        // before they have run.
        Run([&] { return arrived == 6; });
    });
    EXPECT_TRUE(isGood);
}

TEST_F(PictureTest, SharedPicturesAreLetGoWithTheItem) {
    for (const char* name : {"smoke", "fire"})
        m_writer.AddAsset(fmt::format("/QuaveraM/(os)/sharedtexture/{}", name), PictureBundle(name, red), 1,
                          Need::OnDemand);
    bool isGood = InGame([&] {
        // The keys are lower case while the template says Smoke and Fire, so the names have to be
        // matched without regard to case.
        for (const char* name : {"smoke", "fire"})
            BinaryDataReader::dicSharedTextureInfo[name] =
                std::make_shared<ABInfo>(name, 1, fmt::format("/QuaveraM/(os)/sharedtexture/{}", name));
        NamedAssets<Material>::Add("skin", std::make_shared<Material>(nullptr, "skin"));
        Templates::AddText("torch", R"({"name": "Torch", "components": [{"type": "TextureAnimation_ShT", "Mat": "skin",
            "TextureNames": ["Smoke", "Fire"], "Frame": [1, 1], "PlayTextureIndex": [0, 1]}]})");
        Ref<SceneObject> first = Templates::Create("torch"), second = Templates::Create("torch");
        // Both objects animate this one material, so the test watches the material and not an
        // object.
        std::shared_ptr<Material> skin = NamedAssets<Material>::Find("skin");
        Run([&] { return skin->MainTexture() && skin->MainTexture()->Name() == "fire"; });
        Scene::Destroy(first);
        Scene::Destroy(second);
        Scene::Destroy(Templates::Create("torch"));  // before its pictures come
        // The bundles have to go with their last user. The third object was destroyed while its
        // pictures were still on their way, and these must not keep a bundle open either.
        Run([] { return Bundle::All().empty(); });
    });
    EXPECT_TRUE(isGood);
}
