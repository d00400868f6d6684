/*
 * Drives the sound manager through hand-stepped frames and a hand-pulled audio output, so that a
 * test decides how far game time and sound each move. Songs and effects are generated as tones,
 * packed into bundles and listed in the static tables before StartSound makes the manager. Wait
 * lets frames pass without pulling audio, while Play moves both together. The checks follow a
 * sound from request through loading to the sources on the manager's object, and count the bundles
 * left in memory. The last two tests skip the content and listen to the pulled samples themselves.
 */
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"

#include "app/scene_type.h"
#include "assets/asset_bundle_loader.h"
#include "assets/content_fixture.h"
#include "core/sound/juke_box.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_effect.h"
#include "data/tables/binary_data_reader.h"
#include "platform/audio/audio.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/sound_data.h"
#include "platform/bundle/bundle.h"
#include "platform/device/culture.h"
#include "platform/scene/time.h"
#include "support/heard.h"
#include "support/played_mode.h"

using Reader = BinaryDataReader;
using testing::SizeIs;

class SoundTest : public ContentFixture {
protected:
    SoundTest() { Audio::Open(Audio::Output::Manual); }
    // The scene goes first, while the audio its sources play through is still open. The tables are
    // static, so rows left in them would turn up in the next test.
    ~SoundTest() override {
        Engine::Clear();
        Audio::Close();
        Reader::dicMusicListTable_Base.clear();
        Reader::dicSoundEffectList.clear();
    }

    // A cosine starts at its peak, so even the first few samples are loud. 12000 of 32767 is about
    // 0.37 of full scale, well above the 0.1 that IsHeard looks for.
    static std::vector<uint8_t> Tone(float seconds) {
        std::vector<SoundData::Frame> frames(size_t(seconds * 8000));
        for (size_t i = 0; i < frames.size(); ++i)
            frames[i].left = frames[i].right = int16_t(12000 * std::cos(double(i) * 0.3));
        return SoundWriter::ToVorbis(frames, 8000, 0.1f);
    }
    // The name serves as the asset's name, the end of its path and the bundle's file name, which
    // is how Requests and Bundle::All can be matched to a sound.
    std::shared_ptr<ABInfo> AddSound(const std::string& name, float seconds) {
        auto address = std::make_shared<ABInfo>(name, 1, "/QuaveraM/(os)/sound/" + name);
        BundleWriter bundle(name + ".abpack");
        bundle.Add("sound", name, Tone(seconds));
        m_writer.AddAsset(address->Path, bundle.Finish(), 1, Need::OnDemand);
        return address;
    }
    // The table and the returned song share one base info. The juke box test ignores the return
    // value and relies on the table row alone.
    std::shared_ptr<MusicInfo> AddSong(const std::string& title, float seconds) {
        auto base = std::make_shared<MusicBaseInfo>();
        base->SetInfo(title, "", int(seconds), AddSound(title, seconds), true, false);
        Reader::dicMusicListTable_Base[title] = base;
        auto song = std::make_shared<MusicInfo>();
        song->m_BaseInfo = base;
        return song;
    }
    void StartSound() {
        StartGame();
        sound = &Scene::Create("SoundManager").Add<SoundManager>();
        music = sound->Object().Get<AudioSource>();
    }
    // At most 20000 steps of a millisecond, thus 20 s of game time, and no audio is pulled
    // meanwhile. A failed ASSERT leaves only this function; the test that called it goes on.
    void Wait(const std::function<bool()>& isDone) {
        for (int frames = 0; frames < 20000 && !isDone(); ++frames) Engine::Step(0.001);
        ASSERT_TRUE(isDone());
    }
    static void Play(double seconds) {
        // 2400 frames are 0.05 s at 48000 a second, so sound and game time stay level. The 1e-9
        // absorbs rounding: without it, twenty steps that add up to slightly less than 1 would
        // bring a 21st.
        for (double done = 0; done < seconds - 1e-9; done += 0.05) {
            Engine::Step(0.05);
            Audio::Pull(2400);
        }
    }
    // Empty unless the music source is really sounding, which tells a song that is merely loaded
    // from one that is heard.
    std::string Playing() const { return music->IsPlaying() ? sound->MusicName() : ""; }

    SoundManager* sound = nullptr;
    Ref<AudioSource> music;
};

TEST_F(SoundTest, TheSongAskedForLastIsPlayed) {
    auto first = AddSong("first", 20), second = AddSong("second", 20);
    StartSound();
    sound->PlayBGM(first);
    // A song counts as playing from the moment it is asked for, so the tests wait on isLoading or
    // on the source to know that it has arrived.
    EXPECT_TRUE(sound->isPlaying());
    sound->PlayBGM(second);
    sound->PlayBGM(second);
    Wait([&] { return !sound->isLoading(); });
    EXPECT_EQ(Playing(), "second");
    // The song that was overtaken must not keep its bundle; only that of the second may remain.
    Wait([] { return Bundle::All().size() == 1; });

    // The same again starts it over, and nothing that was on its way replaces it.
    Play(2);
    EXPECT_GT(sound->PlayTime(), 1);
    sound->SetBGM(first);
    sound->PlayBGM(second);
    EXPECT_EQ(sound->PlayTime(), 0);
    // A second of frames gives the first song time to arrive, had its load not been dropped.
    for (int i = 0; i < 100; ++i) Engine::Step(0.01);
    EXPECT_EQ(Playing(), "second");

    sound->StopBGM();
    EXPECT_FALSE(sound->isPlaying());
    EXPECT_FALSE(sound->IsReadyToPlay());
    EXPECT_THAT(Bundle::All(), SizeIs(0));
    // It was asked for three times, twice while loading and once while playing, yet fetched once.
    EXPECT_EQ(Requests("second.abpack"), 1);
}

TEST_F(SoundTest, ASongCanBeLoadedAheadAndStopped) {
    auto song = AddSong("song", 20);
    StartSound();
    sound->SetBGM(song);
    EXPECT_FALSE(sound->IsReadyToPlay());
    Wait([&] { return sound->IsReadyToPlay(); });
    // Ready to play is not playing: SetBGM loads the clip but leaves the source silent.
    EXPECT_EQ(Playing(), "");
    EXPECT_NEAR(sound->BGMLenth(), 20, 0.01);
    sound->StopBGM();

    sound->SetBGM(song);
    sound->PlayBGM(song);  // now it is to be heard after all
    Wait([&] { return !sound->isLoading(); });
    EXPECT_EQ(Playing(), "song");
    sound->StopBGM();

    sound->PlayBGM(song);
    sound->StopBGM();
    EXPECT_FALSE(sound->isPlaying());  // stopped while it was on its way
    for (int i = 0; i < 100; ++i) Engine::Step(0.01);
    EXPECT_EQ(Playing(), "");
    // With no song loaded the two lengths differ: one falls back to 180, the other to 0.
    EXPECT_EQ(sound->BGMLenth(), 180);
    EXPECT_EQ(sound->GetBGMLength(), 0);
}

TEST_F(SoundTest, ASongThatCantBeHadLeavesNothingWaiting) {
    auto song = std::make_shared<MusicInfo>();
    StartSound();
    sound->PlayBGM(song);
    // Without a base info there is nothing to load, so the request ends at once and needs no wait.
    EXPECT_FALSE(sound->isPlaying());
    song->m_BaseInfo = std::make_shared<MusicBaseInfo>();
    // No such bundle was ever added, so this request fails only after loading has begun.
    song->m_BaseInfo->m_ABInfo = std::make_shared<ABInfo>("lost", 1, "/QuaveraM/(os)/sound/lost");
    sound->PlayBGM(song);
    Wait([&] { return !sound->isLoading(); });
    EXPECT_FALSE(sound->isPlaying());
}

TEST_F(SoundTest, RandomSongsFollowEachOtherWithoutRepeating) {
    auto first = AddSong("first", 3), second = AddSong("second", 3);
    auto third = AddSong("not downloaded", 3);
    StartSound();
    for (const auto& song : {first, second}) {
        // Fetches two of the three songs beforehand without playing them.
        AssetBundleLoader::Inst()->LoadAudioClip_NoPlay(song);
        Wait([&] { return JukeBox::IsDownloaded(*song); });
    }
    sound->PlayBGM(SoundManager::Songs{first, second, third});
    std::string last;
    for (int i = 0; i < 4; ++i) {
        Wait([&] { return !sound->isLoading() && Playing() != "" && Playing() != last; });
        last = Playing();
        // 3.9 s outlasts a song of 3 s, so its successor gets a turn. The wait above accepts only
        // a title other than the last.
        Play(3.9);
    }
    sound->RandomPlay_End();
    Play(2);
    EXPECT_FALSE(sound->isPlaying());
}

TEST_F(SoundTest, TheSongOfAGameKeepsToRealTime) {
    auto song = AddSong("song", 12);
    StartSound();
    // Has to exist before the music starts, or the event would pass uncounted.
    Heard started(EventHub::OnIngameMusicStart);
    sound->SetBGM(song);
    Wait([&] { return sound->IsReadyToPlay(); });
    sound->PlayMusic_Ingame();
    EXPECT_EQ(started.Count(), 1);
    Play(4.5);
    music->Stop();  // as by a call
    Play(1);
    EXPECT_TRUE(music->IsPlaying());
    // 4.5 s played and 1 s since the stop make 5.5: the music resumes where it would have been,
    // not where it broke off.
    EXPECT_NEAR(sound->PlayTime(), 5.5, 0.1);
    for (int i = 0; i < 6; ++i) Engine::Step(0.05);  // the computer is too busy to play
    Play(1.3);
    // Six steps without a pull add 0.3 s of game time but no sound. The music catches up: 5.5 +
    // 0.3 + 1.3 = 7.1.
    EXPECT_NEAR(sound->PlayTime(), 7.1, 0.1);
    Play(4);
    // The song stands at about 11.1 of its 12 s here, too near the end to be resumed.
    music->Stop();
    Play(3);
    EXPECT_FALSE(music->IsPlaying());  // in its last second it is left alone

    sound->PlayMusic_Ingame(2);  // it starts late
    Play(1);
    music->Stop();
    Play(1);
    // The clock counts from the late start: 2 + 1 + 1 = 4.
    EXPECT_NEAR(sound->PlayTime(), 4, 0.1);
    sound->PlayBGM(song);  // the next music has a time of its own, even if it is the same
    Play(2);
    EXPECT_NEAR(sound->PlayTime(), 2, 0.1);

    sound->PlayMusic_Ingame();
    // After quitting, a stopped song is no longer brought back, unlike during the game above.
    sound->IngameQuit();
    music->Stop();
    Play(2);
    EXPECT_FALSE(music->IsPlaying());
}

TEST_F(SoundTest, EffectsComeWithTheProgramAndWithTheirScene) {
    for (eSoundEffect se :
         {eSoundEffect::SE_Snap, eSoundEffect::result_win, eSoundEffect::Frozen_Ice, eSoundEffect::Suika_end})
        Reader::dicSoundEffectList[SoundEffectKey(EnumName(se))] = AddSound(Culture::ToLower(EnumName(se)), 0.5f);
    StartSound();
    sound->LoadDefaultSound();
    // Four sounds are in the table, but only SE_Snap and result_win belong to the default set; the
    // other two wait for a scene.
    EXPECT_EQ(sound->DefaultSoundCount(), 2);  // nobody waits for those that the table lacks
    Wait([&] { return sound->DefaultSoundCount() == 0; });
    EXPECT_THAT(Bundle::All(), SizeIs(2));

    SetPlayedMode(GAMEMODE::QUIZ_SUIKA_GOLD);
    sound->ChangeSound(SCENE::INGAME_SUIKA);
    // Changing to the same scene twice must still load its one effect only once, which makes three
    // bundles with the two defaults.
    sound->ChangeSound(SCENE::INGAME_SUIKA);
    Wait([] { return Bundle::All().size() == 3; });
    for (int i = 0; i < 50; ++i) Engine::Step(0.01);
    // Of the sources on the object, number 2 plays the effects started with true and number 1 the
    // others.
    Ref<AudioSource> sub = sound->Object().GetAll<AudioSource>()[2];
    sound->PlaySE(eSoundEffect::Suika_end, true);
    EXPECT_TRUE(sub->IsPlaying());
    sound->StopSE(false, false);
    EXPECT_FALSE(sub->IsPlaying());
    // Frozen_Ice has a table row but is not among the effects of this scene, so asking for it does
    // nothing.
    sound->PlaySE(eSoundEffect::Frozen_Ice);
    EXPECT_FALSE(sound->Object().GetAll<AudioSource>()[1]->IsPlaying());

    sound->ChangeSound(SCENE::LOBBY);
    // Leaving the scene lets go of its effect, and the default ones stay.
    EXPECT_THAT(Bundle::All(), SizeIs(2));
    sound->PlaySE(eSoundEffect::Suika_end, true);
    EXPECT_FALSE(sub->IsPlaying());
    sound->PlaySE(eSoundEffect::SE_Snap);
    EXPECT_TRUE(sound->Object().GetAll<AudioSource>()[1]->IsPlaying());
}

TEST_F(SoundTest, TheJukeBoxPlaysOneAfterAnother) {
    AddSong("a", 3);
    AddSong("b", 3);
    // With shuffling off the order is known, a before b.
    Settings::SetInt("PlayListShuffle", 0);
    Settings::Save();
    StartSound();
    JukeBox& box = *SoundManager::JukeBox();
    Play(1);
    EXPECT_FALSE(sound->isPlaying());
    box.TurnOn();
    Wait([&] { return Playing() == "a"; });
    Play(4);
    Wait([&] { return Playing() == "b"; });

    box.Pause();
    // Longer than b lasts, so a pause that let the song run on would be noticed. The second Pause
    // call resumes it.
    Play(5);
    EXPECT_FALSE(sound->isPlaying());
    box.Pause();
    EXPECT_EQ(Playing(), "b");
    box.TurnOff();
    Play(5);
    EXPECT_FALSE(sound->isPlaying());
}

// Listening uses up the frames it pulls, so each call moves the sound on. Unless told otherwise it
// takes one buffer.
static bool IsHeard(int frames = Audio::GetConfiguration().bufferSize) {
    return std::ranges::any_of(Audio::Pull(size_t(frames)), [](float sample) { return std::abs(sample) > 0.1f; });
}

TEST_F(SoundTest, TouchesAreAnsweredByTheDeviceItself) {
    sound = &Scene::Create("SoundManager").Add<SoundManager>();
    sound->PlaySE(eSoundEffect::SE_Snap);
    EXPECT_FALSE(IsHeard());  // nothing is loaded
    sound->SetOnNativeAudio(true);
    sound->PlaySE(eSoundEffect::SE_Snap);
    EXPECT_TRUE(IsHeard());
    // Pulls a second of sound so that the snap has died away before the drag begins.
    Audio::Pull(48000);
    sound->PlaySE(eSoundEffect::SE_Drag, true);
    sound->PlaySE(eSoundEffect::SE_Drag, true);
    Audio::Pull(96000);
    EXPECT_TRUE(IsHeard(24000));  // still
    // The drag was started twice and still sounds after two seconds; one stop has to silence it
    // altogether.
    sound->StopSE(false, false);
    Audio::Pull(100);
    EXPECT_FALSE(IsHeard(24000));
    sound->SetOnNativeAudio(false);
    sound->PlaySE(eSoundEffect::SE_Snap);
    EXPECT_FALSE(IsHeard());
}

TEST_F(SoundTest, AMusicStartIsHeardWithTheNextPeriod) {
    sound = &Scene::Create("SoundManager").Add<SoundManager>();
    auto clip = std::make_shared<AudioClip>("tone", Tone(12));
    // Sound has already been pulled when the music starts, and IsHeard then takes a single buffer,
    // so a start delayed by more than that would fail.
    Audio::Pull(5000);
    sound->PlayBGM(clip);
    EXPECT_TRUE(IsHeard());
}
