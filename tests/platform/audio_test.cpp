/*
 * Plays known frames through audio sources, the mixer and an effect pool and compares what comes
 * out with what went in, often sample by sample. The fixture opens the Manual output, where
 * PullFrames takes exactly as many mixed frames as a test asks for, so starts, seeks and ends can
 * be checked to the frame. Two tests open other outputs instead, driven by the engine's steps or
 * by a device. Mixer, volume, pause and clock outlive a test, so TearDown puts them back. Two
 * further tests give damaged and differently coded bytes to the sound parsers.
 */
#include <gtest/gtest.h>

#include "platform/audio/audio.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/effect_pool.h"
#include "platform/audio/mixer.h"
#include "platform/device/files.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

namespace {

using Frame = SoundData::Frame;
constexpr int RATE = Mixer::RATE;

// No two frames near each other are alike, so that a shift by one shows.
std::vector<Frame> MakePattern(size_t count) {
    // Left climbs by 37 a frame and wraps at 20011, right falls by 53 and wraps at 19001: frame
    // 1000 is {16989, -14998}. The two wraps have no common factor, so no pair comes twice in the
    // lengths used here, and both values fit 16 bits.
    std::vector<Frame> frames(count);
    for (size_t i = 0; i < count; ++i) frames[i] = {int16_t(i * 37 % 20011), int16_t(-int(i * 53 % 19001))};
    return frames;
}

// The right side has half the strength of the left, which lets a test tell the channels apart. At
// strength 0.5 the left peaks at 16384 and the right at 8192.
std::vector<Frame> MakeTone(double hertz, double seconds, double strength = 0.5) {
    std::vector<Frame> frames(size_t(seconds * RATE));
    for (size_t i = 0; i < frames.size(); ++i) {
        auto value = int16_t(std::lround(std::sin(2 * M_PI * hertz * double(i) / RATE) * strength * 32767));
        frames[i] = {value, int16_t(value / 2)};
    }
    return frames;
}

std::shared_ptr<AudioClip> MakeClip(std::span<const Frame> frames) {
    return std::make_shared<AudioClip>("pattern", SoundWriter::ToWav(frames, RATE));
}

// Audio::Pull gives left and right in turn, two floats a frame. Scaling by 32768 and rounding
// gives back the 16-bit values, so an unchanged sound can be compared for equality and not just
// for nearness.
std::vector<Frame> PullFrames(size_t count) {
    std::vector<float> samples = Audio::Pull(count);
    std::vector<Frame> frames(count);
    for (size_t i = 0; i < count; ++i)
        frames[i] = {int16_t(std::lround(samples[2 * i] * 32768)), int16_t(std::lround(samples[2 * i + 1] * 32768))};
    return frames;
}

// The place of the first difference, or -1: a failure then says where, not 100,000 numbers.
int FirstDifference(std::span<const Frame> heard, std::span<const Frame> expected) {
    // Only the heard frames are walked: expected may be longer, so tests can pass the whole rest
    // of a pattern, but one that is too short differs at its end.
    for (size_t i = 0; i < heard.size(); ++i)
        if (i >= expected.size() || heard[i] != expected[i]) return int(i);
    return -1;
}

// Gives each test an empty scene with one AudioSource, a clock that stands at 0 and an output that
// is pulled by hand. The source belongs to its scene object, so the pointer is good only as long
// as that object lives.
class AudioTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Clear();
        Time::UseManualClock(0);
        Audio::Open(Audio::Output::Manual);
        source = &Scene::Create("Music").Add<AudioSource>();
    }
    void TearDown() override {
        // The scene goes first, so that no source is left to play; StopAll then ends voices that
        // were started without one.
        Engine::Clear();
        Mixer::Get().StopAll();
        Audio::SetVolume(1);
        // The pause has to be lifted before the pull below: a paused mixer gives silence without
        // moving on, and the fades would last into the next test.
        Audio::SetPaused(false);
        Audio::Pull(1024);  // what fades out
        Audio::Close();
        Time::UseRealClock();
    }
    AudioSource* source = nullptr;
};

TEST_F(AudioTest, StartsWithTheNextFrameAndPlaysEveryFrameAsPacked) {
    auto pattern = MakePattern(30000);
    source->SetClip(MakeClip(pattern));
    // Setting a clip alone starts nothing: 100 frames are silent, and the pattern must still begin
    // at its frame 0 after Play.
    EXPECT_EQ(FirstDifference(PullFrames(100), std::vector<Frame>(100)), -1);
    source->Play();
    EXPECT_EQ(FirstDifference(PullFrames(777), std::span(pattern)), -1);
    EXPECT_NEAR(source->Time(), 777.0 / RATE, 1e-6);
    // 777 + 29223 are the 30000 frames of the clip, so this pull ends exactly on its last one and
    // the next must be silent from its first.
    EXPECT_EQ(FirstDifference(PullFrames(29223), std::span(pattern).subspan(777)), -1);
    EXPECT_EQ(FirstDifference(PullFrames(1024), std::vector<Frame>(1024)), -1);
    EXPECT_FALSE(source->IsPlaying());
    // A clip that has run out puts the source back to the start, unlike a seek beyond the end.
    EXPECT_EQ(source->Time(), 0);
}

TEST_F(AudioTest, PausesSeeksAndLoopsToTheFrame) {
    auto pattern = MakePattern(6000);
    source->SetClip(MakeClip(pattern));
    // A place set before Play is where playing begins.
    source->SetTime(1000.0f / RATE);
    source->Play();
    EXPECT_EQ(FirstDifference(PullFrames(500), std::span(pattern).subspan(1000)), -1);

    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(FirstDifference(PullFrames(300), std::vector<Frame>(300)), -1);
    source->Play();
    // 1000 + 500 frames were heard before the pause. The 300 silent ones must not count, so it
    // goes on at 1500.
    EXPECT_EQ(FirstDifference(PullFrames(500), std::span(pattern).subspan(1500)), -1);

    source->SetLoop(true);
    source->SetTime(5900.0f / RATE);
    EXPECT_EQ(FirstDifference(PullFrames(100), std::span(pattern).subspan(5900)), -1);
    // The 100 frames before ended on the clip's last, 5999; the loop must join frame 0 to it with
    // neither a gap nor a repeated frame.
    EXPECT_EQ(FirstDifference(PullFrames(6000), pattern), -1);
    source->SetLoop(false);  // the start that was prepared already must not be heard
    // The round that is due when the loop is switched off is still played whole, and after its
    // 6000 frames comes silence.
    EXPECT_EQ(FirstDifference(PullFrames(6000), pattern), -1);
    EXPECT_EQ(FirstDifference(PullFrames(10), std::vector<Frame>(10)), -1);
    EXPECT_FALSE(source->IsPlaying());

    source->Play();
    source->SetTime(500);  // beyond the end: that is where it stands, and it is over
    // The clip lasts 6000 / 48000 = 0.125 s, so 500 s is cut back to that. The source counts as
    // over once the next frames are pulled.
    EXPECT_NEAR(source->Time(), source->Clip()->Length(), 1e-4);
    PullFrames(10);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, StreamsPackedMusicWithoutAGap) {
    auto bytes = SoundWriter::ToVorbis(MakeTone(440, 12), RATE);
    auto clip = std::make_shared<AudioClip>("song", bytes);
    ASSERT_TRUE(clip->IsCompressed());
    ASSERT_TRUE(clip->Sound()->IsCompressed());  // long enough to be decoded while it plays
    EXPECT_NEAR(clip->Length(), 12, 1e-4);
    // Vorbis does not give back the exact frames that were packed, so the clip decoded in one go
    // is the measure here, not the tone it was made from.
    std::vector<Frame> whole(clip->Sound()->FrameCount());
    ASSERT_EQ(clip->Sound()->Read()->Read(whole), whole.size());

    source->SetClip(clip);
    source->Play();
    EXPECT_EQ(FirstDifference(PullFrames(RATE * 5), whole), -1);
    source->SetTime(9);
    // The seek leaves exactly 12 - 9 = 3 seconds, so this pull takes the last frame, and one more
    // is pulled before the source is asked whether it still plays.
    EXPECT_EQ(FirstDifference(PullFrames(RATE * 3), std::span(whole).subspan(RATE * 9)), -1);
    PullFrames(1);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, MixesEffectsOverTheClipByVolume) {
    auto low = MakeClip(std::vector<Frame>(4000, {4000, 2000}));
    source->SetVolume(0.5f);
    source->SetClip(low);
    source->Play();
    source->PlayOnce(low, 0.5f);
    // The clip gives 4000 * 0.5 = 2000. The effect is lowered by its own volume and the source's,
    // 4000 * 0.5 * 0.5 = 1000. Together that is 3000 on the left and half of it on the right.
    EXPECT_EQ(PullFrames(10)[9], (Frame{3000, 1500}));
    source->SetMuted(true);
    PullFrames(1024);  // a change is faded in
    EXPECT_EQ(PullFrames(10)[9], Frame());
    source->SetMuted(false);
    Audio::SetVolume(0.5f);
    PullFrames(1024);
    // The volume of all audio comes on top of the source's: 3000 * 0.5 = 1500. Only 2078 frames
    // have been pulled by now, so both 4000-frame sounds are still there to be heard.
    EXPECT_EQ(PullFrames(10)[9], (Frame{1500, 750}));
    Audio::SetPaused(true);
    // 5000 frames are more than the whole clip has, so the source can still be playing afterwards
    // only if the pause holds its place.
    EXPECT_EQ(PullFrames(5000)[9], Frame());
    Audio::SetPaused(false);
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(AudioTest, WhatIsCutFadesOutWithoutAClick) {
    constexpr int16_t LOUD = 16000;
    // A constant level has no steps of its own, so every step measured below comes from the fade.
    source->SetClip(MakeClip(std::vector<Frame>(RATE, {LOUD, LOUD})));
    source->Play();
    PullFrames(1000);
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
    std::vector<Frame> heard = PullFrames(1024);
    int last = LOUD, steepest = 0;
    // exchange hands out the frame before and keeps this one. As last begins at LOUD, a drop on
    // the very first frame counts too. Steps below 80 mean that 16000 needs more than 200 frames
    // to reach 0.
    for (Frame frame : heard) steepest = std::max(steepest, std::abs(std::exchange(last, frame.left) - frame.left));
    EXPECT_LT(steepest, LOUD / 200) << "over 5 ms at least";
    EXPECT_EQ(heard[RATE / 100], Frame()) << "and 10 ms at most";
}

TEST_F(AudioTest, ManySoundsAtOnceAreLoweredInsteadOfCut) {
    auto loud = MakeClip(MakeTone(440, 1, 0.6));
    // Three tones of 0.6 in step add up to peaks of 1.8, well beyond full scale.
    for (int i = 0; i < 3; ++i) source->PlayOnce(loud);
    auto height = [](Frame frame) { return std::abs(frame.left) / 32768.0; };
    std::vector<Frame> heard = PullFrames(RATE);
    // A whole tone is as near its peaks for an eighth of the time; one that was cut, for two thirds.
    EXPECT_NEAR(double(std::ranges::count_if(heard, [&](Frame frame) { return height(frame) > 0.98; })) / RATE, 0.12,
                0.05);
    // The effects ended with the second pulled above. Half a second of silence then gives the
    // lowering time to wear off, so that the quiet tone comes through unchanged.
    PullFrames(RATE / 2);
    auto quiet = MakeTone(440, 1, 0.3);
    source->SetClip(MakeClip(quiet));
    source->Play();
    EXPECT_EQ(FirstDifference(PullFrames(1000), quiet), -1) << "as packed again";
}

TEST_F(AudioTest, EndsWithItsObjectAndStartsWithIt) {
    source->SetClip(MakeClip(MakePattern(RATE)));
    source->Play();
    source->Object().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    // The clip lasts a whole second, so silence after 1024 frames can only come from the object
    // being switched off. Only the last frame is looked at, because the cut sound fades out first.
    EXPECT_EQ(PullFrames(1024).back(), Frame());
    source->Object().SetActive(true);
    source->Play();
    Scene::Destroy(&source->Object());
    // From here on the test looks only at the mix: source pointed into the object that was
    // destroyed.
    Engine::Step(0.01);
    EXPECT_EQ(PullFrames(1024).back(), Frame());
}

TEST_F(AudioTest, FollowsTheClockWithoutADevice) {
    Audio::Open(Audio::Output::Clock);
    // Half a second is 30 steps of 1/60. After 29 of them the source must still play, and the last
    // step of 1.1/60 carries it over the end. Nothing is pulled here; the steps alone move the
    // sound.
    source->SetClip(MakeClip(MakePattern(RATE / 2)));
    source->Play();
    for (int i = 0; i < 29; ++i) Engine::Step(1.0 / 60);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->Time(), 29.0 / 60, 1e-4);
    Engine::SetPaused(true);  // off the screen no device plays on
    Time::Advance(5);
    Engine::SetPaused(false);
    // A step of no length would show whether the 5 seconds that went by during the pause are made
    // up for afterwards.
    Engine::Step(0);
    EXPECT_NEAR(source->Time(), 29.0 / 60, 1e-4);
    Engine::Step(1.1 / 60);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(AudioTest, OpensADeviceOrGoesOnWithoutOne) {
    auto clip = MakeClip(MakePattern(RATE));
    auto playFor = [&](const char* driver, Audio::Output expected) {
        // SDL looks for its driver in the environment when audio is opened, so this has to come
        // before Open.
        setenv("SDL_AUDIODRIVER", driver, 1);
        Audio::Open(Audio::Output::Speaker);
        EXPECT_EQ(Audio::CurrentOutput(), expected);
        source->SetClip(clip);
        source->Play();
        // A device plays in real time and the Clock output by the steps, so each round both sleeps
        // and steps 5 ms. 200 rounds are the limit for an output that does not move.
        for (int i = 0; i < 200 && source->Time() < 0.05f; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            Engine::Step(0.005);
        }
        EXPECT_GE(source->Time(), 0.05f);
        // A reset with another buffer size must not stop what plays, on a device or without one.
        // The clip's full second leaves room for that.
        Audio::Reset({.bufferSize = 256});
        EXPECT_TRUE(source->IsPlaying());
        EXPECT_EQ(Audio::GetConfiguration().bufferSize, 256);
        source->Stop();
    };
    playFor("dummy", Audio::Output::Speaker);  // a device that is there but silent
    playFor("none", Audio::Output::Clock);
    unsetenv("SDL_AUDIODRIVER");
}

TEST_F(AudioTest, ShowsATonesBandInTheSpectrum) {
    constexpr int BANDS = 512;
    double bandWidth = RATE / 2.0 / BANDS;
    // A band is 24000 / 512 = 46.875 Hz wide, so this tone has 4687.5 Hz. It fits exactly 100
    // times into 1024 frames, which keeps it within its band even with the rectangular window.
    source->SetClip(MakeClip(MakeTone(bandWidth * 100, 1, 1)));
    // Filled with 7 so that it shows whether a source that does not play writes zeros or leaves
    // the bands alone.
    std::vector<float> bands(BANDS, 7);
    source->GetSpectrumData(bands, 0, Spectrum::Window::Blackman);
    EXPECT_EQ(*std::ranges::max_element(bands), 0);
    source->Play();
    // The bands are expected at full strength all the same: the spectrum is that of the clip,
    // before the source's volume.
    source->SetVolume(0.1f);
    PullFrames(10000);
    for (auto window : {Spectrum::Window::Rectangular, Spectrum::Window::Hamming, Spectrum::Window::Blackman}) {
        source->GetSpectrumData(bands, 0, window);
        EXPECT_EQ(std::ranges::max_element(bands) - bands.begin(), 100);
        EXPECT_NEAR(bands[100], 1, 0.01);
        EXPECT_LT(bands[110], 0.01);
        source->GetSpectrumData(bands, 1, window);
        // Channel 1 is the right side, which MakeTone makes half as strong.
        EXPECT_NEAR(bands[100], 0.5, 0.01);
    }
}

TEST_F(AudioTest, NamesADamagedSound) {
    auto wav = SoundWriter::ToWav(MakePattern(2000), RATE);
    auto vorbis = SoundWriter::ToVorbis(MakeTone(300, 1), RATE);
    // Both helpers take the bytes by value, so each case damages a copy of its own and the good
    // sound stays whole for the next.
    auto changed = [](std::vector<uint8_t> bytes, size_t place, uint8_t value) {
        bytes[place] = value;
        return bytes;
    };
    auto cut = [](std::vector<uint8_t> bytes, size_t size) {
        bytes.resize(size);
        return bytes;
    };
    // The name of a case is also the name of its clip, and the error has to contain it. The wav
    // cases write into the header fields for the format's length (16), the channels (22) and the
    // bits (34); the inverted vorbis byte is sure to differ from the old one.
    const std::pair<const char*, std::vector<uint8_t>> cases[] = {
        {"empty", {}},
        {"a text", std::vector<uint8_t>(100, 'x')},
        {"wav cut", cut(wav, wav.size() - 1)},
        {"wav cut to its head", cut(wav, 45)},
        {"wav of 0 channels", changed(wav, 22, 0)},
        {"wav of 6 channels", changed(wav, 22, 6)},
        {"wav of 12 bits", changed(wav, 34, 12)},
        {"wav with a format too short", changed(wav, 16, 4)},
        {"vorbis cut", cut(vorbis, vorbis.size() - 5)},
        {"vorbis cut in its head", cut(vorbis, 1000)},
        {"vorbis with a wrong byte", changed(vorbis, vorbis.size() - 500, uint8_t(~vorbis[vorbis.size() - 500]))},
    };
    for (const auto& [name, bytes] : cases) {
        try {
            AudioClip clip(name, bytes);
            ADD_FAILURE() << name << " was taken";
        } catch (const Error& error) {
            EXPECT_NE(std::string(error.what()).find(name), std::string::npos) << error.what();
        }
    }
}

TEST_F(AudioTest, ReadsEveryWavCoding) {
    auto wav = SoundWriter::ToWav(std::vector<Frame>(30, Frame{0x4000, 0x4000}), RATE);
    // Rewrites coding, channels and bits in the header and repeats one sample over the 120 data
    // bytes. The header's own frame size stays that of 16-bit stereo, so the right counts come out
    // only if the parser works from channels and bits.
    auto coded = [&](int kind, int channels, int bits, std::vector<uint8_t> sample) {
        auto bytes = wav;
        bytes[20] = uint8_t(kind), bytes[22] = uint8_t(channels), bytes[34] = uint8_t(bits);
        for (size_t i = 44; i < bytes.size(); ++i) bytes[i] = sample[(i - 44) % sample.size()];
        return SoundData::Parse("coded", bytes);
    };
    // Each sample stands for half of full scale: 8 bits are unsigned, (0xC0 - 0x80) * 256 =
    // 0x4000; 24 and 32 bits drop their low bytes, the 9s; the float is 0.5. Mono must come out on
    // both sides.
    const std::shared_ptr<const SoundData> sounds[] = {coded(1, 1, 8, {0xC0}), coded(1, 1, 16, {0, 0x40}),
                                                       coded(1, 2, 24, {9, 0, 0x40}), coded(1, 1, 32, {9, 9, 0, 0x40}),
                                                       coded(3, 1, 32, {0, 0, 0, 0x3F})};
    // 120 bytes divided by the bytes of a frame, such as 120 / (2 * 3) = 20 for 24-bit stereo.
    const uint32_t counts[] = {120, 60, 20, 30, 30};
    for (size_t i = 0; i < std::size(sounds); ++i) {
        std::vector<Frame> frames(1);
        sounds[i]->Read()->Read(frames);
        EXPECT_EQ(frames[0], (Frame{0x4000, 0x4000})) << i;
        EXPECT_EQ(sounds[i]->FrameCount(), counts[i]) << i;
    }
}

TEST_F(AudioTest, KeepsTheImportantEffectsWhenThePoolIsFull) {
    std::string folder = testing::TempDir() + "audio_pool";
    ASSERT_TRUE(
        Files::Write(folder + "/Sound Effects/tap.wav", SoundWriter::ToWav(std::vector<Frame>(500, {100, 100}), RATE)));
    std::string builtin = Files::BuiltinFolder();
    Files::SetBuiltinFolder(folder);
    {
        // Room for two sounds at once. The pool has a block of its own, so that its end can be
        // tested while an endless effect still plays.
        EffectPool pool(2);
        int tap = pool.Load("Sound Effects/tap.wav");
        ASSERT_GT(tap, 0);
        EXPECT_EQ(pool.Load("Sound Effects/missing.wav"), 0);
        EXPECT_EQ(pool.Play(12345, 1), 0);

        // The third argument is the rank: this loop with 5 must outlast everything below, which is
        // played with 1 or 0.
        int loop = pool.Play(tap, 1, 5, EffectPool::ENDLESS);
        int first = pool.Play(tap, 1, 1);
        EXPECT_GT(first, 0);
        EXPECT_EQ(PullFrames(10)[5], (Frame{200, 200}));
        EXPECT_GT(pool.Play(tap, 0.5f, 1), 0);  // in the first one's place
        PullFrames(10);                         // which fades out
        EXPECT_EQ(PullFrames(10)[5], (Frame{150, 150}));
        // Both places are held by higher ranks, 5 and 1, so a sound of rank 0 is turned away with
        // 0 instead of pushing one out.
        EXPECT_EQ(pool.Play(tap, 1, 0), 0);
        PullFrames(600);
        EXPECT_EQ(PullFrames(10)[5], (Frame{100, 100}));  // only the loop is left
        // A number that was never given out must be ignored and leave the loop alone.
        pool.Stop(std::numeric_limits<int>::min());
        pool.Stop(loop);
        EXPECT_EQ(PullFrames(600)[599], Frame());

        pool.Play(tap, 1, 1, 2);  // three times in all
        // Three times 500 frames: the last of them, 1499, still sounds, and the pull after it is
        // silent.
        EXPECT_EQ(PullFrames(1500)[1499], (Frame{100, 100}));
        EXPECT_EQ(PullFrames(10)[5], Frame());
        pool.Play(tap, 1, 1, EffectPool::ENDLESS);
    }
    // The endless effect must have ended with its pool, as nobody is left who could stop it.
    EXPECT_EQ(PullFrames(600)[599], Frame());
    Files::SetBuiltinFolder(builtin);
    Files::Delete(folder);
}

}  // namespace
