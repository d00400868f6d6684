/*
 * Packs short films in memory and checks how they play and how damaged ones are refused. The red
 * of a picture tells its number, so reading one pixel shows where the player is. The manual clock,
 * the audio output that follows it and Engine::Step() decide how far a film has run.
 */
#include <gtest/gtest.h>

#include "platform/audio/audio.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/mixer.h"
#include "platform/render/texture.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/video/video_player.h"
#include "support/this_test.h"

namespace {

// Ten pictures a second, each a little redder, with a steady sound.
std::vector<uint8_t> MakeFilm(int pictureCount) {
    std::vector<std::vector<uint8_t>> pictures;
    for (int i = 0; i < pictureCount; ++i) pictures.push_back(Image(32, 16, Color{float(i) / 10, 0, 0, 1}).ToJpeg(95));
    // As long as the pictures: each lasts a tenth of a second, which is RATE / 10 sound frames.
    std::vector<SoundData::Frame> sound(size_t(pictureCount) * Mixer::RATE / 10, SoundData::Frame{9000, 9000});
    return VideoClip::Pack(10, pictures, SoundWriter::ToWav(sound, Mixer::RATE));
}

TEST(Video, PlaysItsPicturesInRealTimeAndTellsItsEnd) {
    Window window({.width = 64, .height = 32, .isOffScreen = true});
    Engine::Clear();
    Time::UseManualClock(0);
    Audio::Open(Audio::Output::Clock);
    auto& player = Scene::Create("Film").Add<VideoPlayer>();
    player.Play();  // nothing yet
    EXPECT_FALSE(player.IsPlaying());
    player.SetClip(std::make_shared<VideoClip>("film", MakeFilm(10)));
    EXPECT_EQ(player.Length(), 1);
    int ends = 0;
    player.OnFinished().Add(ThisTest(), [&] { ++ends; });
    Time::SetScale(0);  // a film runs on while the game stands still
    player.Play();
    auto red = [&] { return player.Picture()->Read().Get(16, 8).r; };
    EXPECT_NEAR(red(), 0, 0.02f);
    // At 0.55 s picture 5 is on show, with a red of 0.5. The next step reaches 1.01 s, past the
    // length of 1, so the film ends and its last picture, 0.9, stays.
    Engine::Step(0.55);
    EXPECT_NEAR(player.Object().Get<AudioSource>()->Time(), 0.55f, 1e-3f);
    EXPECT_NEAR(red(), 0.5f, 0.02f);
    EXPECT_TRUE(player.IsPlaying());
    Engine::Step(0.46);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_FALSE(player.Object().Get<AudioSource>()->IsPlaying());
    EXPECT_EQ(ends, 1);
    EXPECT_NEAR(red(), 0.9f, 0.02f);
    player.Play();
    EXPECT_NEAR(red(), 0, 0.02f);
    // Switching the object off stops the film without counting as its end, so ends is still 1 two
    // seconds later.
    player.Object().SetActive(false);
    EXPECT_FALSE(player.IsPlaying());
    Engine::Step(2);
    EXPECT_EQ(ends, 1);
    Engine::Clear();
    Audio::Close();
    Time::UseRealClock();
}

TEST(Video, NamesADamagedFilm) {
    std::vector<uint8_t> film = MakeFilm(2);
    for (size_t size : {size_t(0), size_t(20), size_t(40), film.size() - 1}) {
        auto cut = film;
        cut.resize(size);
        EXPECT_THROW(VideoClip("cut", cut), Error) << size;
    }
    // One flipped bit leaves the length as it was, so a check of sizes alone would not notice it.
    film[film.size() / 2] ^= 1;
    try {
        VideoClip clip("opening", film);
        ADD_FAILURE() << "it was taken";
    } catch (const Error& error) {
        EXPECT_NE(std::string(error.what()).find("opening"), std::string::npos);
    }
    EXPECT_THROW(VideoClip::Pack(10, {Image(4, 4).ToJpeg(), Image(8, 4).ToJpeg()}, {}), Error);
    EXPECT_THROW(VideoClip::Pack(10, {}, {}), Error);
}

}  // namespace
