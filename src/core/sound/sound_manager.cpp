/*
 * Runs one music source and two effect sources. A song goes through Load to m_song and comes back
 * in SongArrived, which plays it unless it was only to be set; a plain clip goes onto the source
 * directly. Random play chains songs by a delayed call to RandomMusic, and Invoke_Update holds a
 * game's song to the real clock; StopBGM ends both. Effects go to the native pool when it is on
 * and has them, else to a source. OnCreate has to come before the rest, which uses its sources.
 */
#include "core/sound/sound_manager.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "app/scene_type.h"
#include "app/server.h"
#include "assets/asset_use.h"
#include "assets/my_asset_bundle_manager.h"
#include "core/rules/game_mode.h"
#include "core/sound/juke_box.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_effect.h"
#include "core/time/time_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/effect_pool.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "play/row/mode_row.h"

REFLECT(SoundManager, Component, METHODS(RandomMusic, Invoke_Update, InvokeIngameQuit))

constinit Ref<SoundManager> SoundManager::m_instance;
constinit Ref<MusicInfoTable> SoundManager::m_MusicInfoTable;
constinit Ref<JukeBox> SoundManager::m_JukeBox;

namespace {

using enum eSoundEffect;
// Both bounds are exclusive: effects 0 to 25 are the default ones, and 0 to 11 can go to the
// native pool. The order of the enum decides it, so an effect put in between changes group.
constexpr int DEFAULT_EFFECTS = int(SE_Title_Applause);  // loaded once and kept
constexpr int NATIVE_EFFECTS = int(SE_Box_Open_01);      // those that answer touches

std::shared_ptr<ABInfo> EffectAddress(eSoundEffect se) {
    return BinaryDataReader::dicSoundEffectList.get(SoundEffectKey(EnumName(se)));
}

// Settings hold whole percents: 70 gives 0.7, and a player without the setting gets full volume.
float StoredVolume(const char* key) {
    return float(Settings::GetInt(key, 100)) * 0.01f;
}

}  // namespace

// One entry for each effect, 82 for the numbers 0 to 81, so that an effect's number is its index
// without a check.
SoundManager::SoundManager() : m_Effect(EnumInfoOf(eSoundEffect()).entries.size()) {}
SoundManager::~SoundManager() = default;

void SoundManager::OnCreate() {
    m_instance = this;
    m_BGMSource = Object().Add<AudioSource>();
    m_song.PlaysOn(m_BGMSource);
    m_MusicInfoTable = Object().Add<::MusicInfoTable>();
    m_JukeBox = Object().Add<::JukeBox>();
    SetOptionBGMVolume(StoredVolume("SoundBGMVolume"));
    // The line above leaves the source alone while there is no server or scene manager. This one
    // sets it regardless, and the option still caps it: with 70 stored, 1 becomes 0.7.
    SetBGMVolume(1);
    m_SFXSource = Object().Add<AudioSource>();
    m_SFXSourceSub = Object().Add<AudioSource>();
    SetSoundEffectVolume(StoredVolume("SoundEffectVolume"));
}

MusicInfoTable* SoundManager::MusicInfoTable() {
    return m_MusicInfoTable.Get();
}
JukeBox* SoundManager::JukeBox() {
    return m_JukeBox.Get();
}

// ---- The music

void SoundManager::PlayBGM(Song song) {
    IngameQuit();
    RandomPlay_End();
    // The song is on the source already, so it starts again at once. A load under way is dropped,
    // else its song would take this one's place later.
    if (m_song.Holds(song)) {
        m_song.ForgetLoad();
        m_BGMSource->Stop();
        m_BGMSource->Play();
        return;
    }
    // A song already on its way keeps its load, which StopBGM would cancel. Load then just changes
    // m_isNoPlay, so a song that SetBGM asked for is played after all.
    if (!m_song.IsLoading(song)) StopBGM();
    Load(std::move(song), false);
}

void SoundManager::SetBGM(Song song) {
    if (m_song.Holds(song)) {
        m_song.ForgetLoad();
        m_BGMSource->Stop();
        return;
    }
    // What plays now goes on until the new song arrives.
    Load(std::move(song), true);
}

void SoundManager::Load(Song song, bool isNoPlay) {
    // Set before the call below, which returns early for a song that is already loading; the
    // newest wish counts on arrival.
    m_isNoPlay = isNoPlay;
    m_song.Load(std::move(song), {this, &SoundManager::SongArrived}, {this, &SoundManager::SongFailed});
}

void SoundManager::SongArrived() {
    if (m_isNoPlay) return RandomPlay_End();
    CancelCalls("RandomMusic");
    // The next song follows one second after the listed length of this one: 120 gives a call after
    // 121 seconds.
    if (m_isRandomPlay) CallLater("RandomMusic", float(m_song.Now()->Time() + 1));
    m_BGMSource->Play();
}

void SoundManager::SongFailed() {
    // The chain would end here without a new call. NowRandomID still names the song that failed,
    // so the next draw takes another if there is one.
    if (m_isRandomPlay) CallLater("RandomMusic", 1);
}

void SoundManager::PlayBGM() {
    m_BGMSource->Play();
}

void SoundManager::PlayBGM(Clip clip) {
    // StopBGM also empties m_song, so NowMusic doesn't go on naming a song while this clip plays.
    StopBGM();
    m_BGMSource->SetClip(std::move(clip));
    m_BGMSource->Play();
}

void SoundManager::StopBGM() {
    IngameQuit();  // else the next music would keep to that song's time
    m_song.ForgetLoad();
    RandomPlay_End();
    m_song.LetGo();
}

void SoundManager::PauseBGM() {
    // Goes by what the source does, not by m_isPause, which SetIsPause can change on its own.
    PauseBGM(m_BGMSource->IsPlaying());
}

void SoundManager::PauseBGM(bool isPause) {
    m_isPause = isPause;
    if (isPause)
        m_BGMSource->Pause();
    else
        m_BGMSource->Play();
}

void SoundManager::SetLoop(bool loop) {
    m_BGMSource->SetLoop(loop);
}

bool SoundManager::isPlaying() const {
    return isLoading() || m_BGMSource->IsPlaying();
}

bool SoundManager::IsReadyToPlay() const {
    Clip clip = GetPlayingAudioClip();
    // The old clip stays on the source while the next song loads, so having a clip isn't enough.
    return !isLoading() && clip && !clip->IsLoading();
}

std::shared_ptr<AudioClip> SoundManager::GetPlayingAudioClip() const {
    return m_BGMSource->Clip();
}

std::string SoundManager::MusicName() const {
    Clip clip = GetPlayingAudioClip();
    return clip ? clip->Name() : "";
}

float SoundManager::PlayTime() const {
    return m_BGMSource->Time();
}

void SoundManager::SetPlayTime(float seconds) {
    m_BGMSource->SetTime(seconds);
}

float SoundManager::BGMLenth() const {
    Clip clip = GetPlayingAudioClip();
    return clip ? clip->Length() : 180;
}

float SoundManager::GetBGMLength() const {
    Clip clip = GetPlayingAudioClip();
    return clip ? clip->Length() : 0;
}

void SoundManager::SetSpectrumData(std::span<float> samples) const {
    m_BGMSource->GetSpectrumData(samples, 0, Spectrum::Window::Blackman);
}

void SoundManager::PlayBGM(GAMEMODE mode, MusicBPMSection bpm, LevelSection level) {
    StartRandomPlay(MusicInfoTable()->GetRandomInfo(mode, bpm, level));
    if (RandomArray.empty())
        Log::Error("다운로드 완료된 랜덤음원이 존재하지 않음, MODE:{}, BPM:{}, LEVEL:{} ", EnumName(mode),
                   EnumName(bpm), EnumName(level));
    RandomMusic();
}

void SoundManager::PlayBGM(const Songs& songs) {
    StartRandomPlay(songs);
    RandomMusic();
}

void SoundManager::StartRandomPlay(const Songs& songs) {
    // Has to come before m_isRandomPlay is set, because StopBGM clears it.
    StopBGM();
    RandomArray.clear();
    for (const Song& song : songs)
        if (::JukeBox::IsDownloaded(*song)) RandomArray.push_back(song);
    m_isRandomPlay = true;
}

void SoundManager::RandomPlay_End() {
    m_isRandomPlay = false;
    CancelCalls("RandomMusic");
}

void SoundManager::RandomMusic() {
    if (!m_isRandomPlay) return;
    // A call may still be waiting when the next song is asked for by hand; it would cut that song
    // short.
    CancelCalls("RandomMusic");
    m_song.LetGo();
    if (RandomArray.empty()) return Log::Error("RandomArray.Count is 0");
    int next = 0;
    // Draws until the place differs from the last one: with three songs and 1 played last, 0 or 2
    // comes out. A single song has to skip the loop, which would not end for it.
    if (RandomArray.size() > 1) {
        do next = Chance::Cosmetic().Int(0, int(RandomArray.size()));
        while (next == NowRandomID);
    }
    NowRandomID = next;
    Load(RandomArray[size_t(next)], false);
}

// ---- The song of a game

void SoundManager::PlayMusic_Ingame(double lateness) {
    Clip clip = GetPlayingAudioClip();
    if (!clip) return;
    // Calls left from an earlier start would end this song too soon or correct it twice a second.
    CancelCalls("InvokeIngameQuit");
    CancelCalls("Invoke_Update");
    m_BGMSource->Stop();
    m_BGMSource->SetLoop(false);
    m_BGMSource->Play();
    if (lateness > 0) SetPlayTime(float(lateness));
    m_InGameMusic = true;
    // The clock is set back by the lateness. Begun at 100 with a lateness of 2, the start counts
    // as 98, so Invoke_Update finds 2 seconds gone at once.
    m_IngameStartTime = Time::RealSinceStart() - lateness;
    PlayerPrefsManager::SetPlayedMusicTime(TimeManager::GetDateTime().ToString());
    // A clip of 120 seconds that begins 2 late is let go after 117, when it stands at 119. The
    // timing ends there, and the source plays its last second undisturbed.
    CallLater("InvokeIngameQuit", clip->Length() - 1 - float(lateness));
    CallRepeating("Invoke_Update", 1, 1);
    EventHub::IngameMusicStart();
}

void SoundManager::Invoke_Update() {
    constexpr float LONGEST_LAG = 0.02f;  // a busy computer plays gaps, and each would keep the rest of the song late
    if (!m_InGameMusic) return;
    auto elapsed = float(Time::RealSinceStart() - m_IngameStartTime);
    if (m_BGMSource->IsPlaying()) {
        // Corrects a source that lags, not one that is ahead. At 10.05 seconds gone and 10 played
        // it jumps to 10.05; at 10.01 gone it is left alone.
        if (elapsed - PlayTime() > LONGEST_LAG) SetPlayTime(elapsed);
        return;
    }
    // A silent source has either reached its end or been interrupted. Without a clip the length is
    // 0, so the timing ends here too.
    if (elapsed >= GetBGMLength()) return InvokeIngameQuit();
    m_BGMSource->Play();
    // Goes on where the song would be by now, not where it was interrupted.
    m_BGMSource->SetTime(elapsed);
}

void SoundManager::InvokeIngameQuit() {
    m_InGameMusic = false;
    CancelCalls("InvokeIngameQuit");
    CancelCalls("Invoke_Update");
}

void SoundManager::IngameQuit() {
    if (m_InGameMusic) InvokeIngameQuit();
}

// ---- Volumes

void SoundManager::SetOptionBGMVolume(float volume) {
    // Stored first, since SetBGMVolume takes the new option as its cap.
    m_OptionBGMVolume = volume;
    BGMVolume(volume);
}

float SoundManager::BGMVolume() const {
    return m_BGMSource->Volume();
}

// While muted, the shop and the quiz server keep the volume they have, and the lobby gets 0. Other
// scenes get what was asked for, up to the option. FadeBGM passes through here at each step, so a
// fade can't break the mute.
void SoundManager::BGMVolume(float volume) {
    if (!Server::Inst() || !SceneManager::Inst()) return;
    SCENE scene = SceneManager::NowScene();
    if (m_isMute && (scene == SCENE::SHOP || Server::Inst()->currentServer() == ServerType::Quiz)) return;
    if (m_isMute && scene == SCENE::LOBBY) volume = 0;
    SetBGMVolume(volume);
}

void SoundManager::SetBGMVolume(float volume) {
    m_BGMSource->SetVolume(std::min(volume, m_OptionBGMVolume));
}

float SoundManager::SoundEffectVolume() const {
    return m_SFXSource->Volume();
}

void SoundManager::SetSoundEffectVolume(float volume) {
    m_SFXSource->SetVolume(volume);
    m_SFXSourceSub->SetVolume(volume);
}

void SoundManager::FadeOutBGM() {
    // Two fades at once would set the volume against each other, so the earlier one ends first.
    m_fade.Stop();
    m_fade = FadeBGM(BGMVolume(), 0.5f);
}

void SoundManager::FadeInBGM() {
    m_fade.Stop();
    m_fade = FadeBGM(BGMVolume(), 1);
}

// Moves the volume by 0.02 a frame, so its duration hangs on the frame rate. From 0.5 to 1 with an
// option of 0.55 it sets 0.52 and 0.54, and the last call asks for 1 and gets 0.55. Without the
// cap in `end` it would spend many more frames at that volume.
Routine SoundManager::FadeBGM(float from, float to) {
    constexpr float step = 0.02f;
    bool isRising = to > from;
    float end = std::min(to, m_OptionBGMVolume);
    for (float volume = from; isRising ? volume + step < end : volume - step > end;) {
        volume += isRising ? step : -step;
        BGMVolume(volume);
        co_await EndOfFrame();
    }
    BGMVolume(to);
}

// ---- Effects

AudioSource& SoundManager::EffectSource(bool isMain) const {
    // True gives m_SFXSource. PlayAudioClip and StopAudioClip hand in their `sub` as it is, so
    // there true means this source, while the Quiz methods turn theirs round first.
    return isMain ? *m_SFXSource : *m_SFXSourceSub;
}

void SoundManager::PlaySE(eSoundEffect se) {
    if (SoundEffectVolume() == 0 || PlayNative(se, false)) return;
    m_SFXSource->PlayOnce(m_Effect[size_t(se)].clip);
}

void SoundManager::PlaySE(eSoundEffect se, bool loop) {
    if (SoundEffectVolume() == 0 || PlayNative(se, loop)) return;
    PlaySeAssetBundle(se, loop, false, false);
}

void SoundManager::PlaySE_UseSoundTurm(eSoundEffect se) {
    constexpr double shortest = 0.05;
    double now = Time::RealSinceStart();
    // The gap holds across all effects that come this way. After one at 10.00 another at 10.03 is
    // dropped, and one at 10.06 is played, because a dropped one doesn't move the time.
    if (m_soundEffectTurm >= 0 && now - m_soundEffectTurm < shortest) return;
    m_soundEffectTurm = now;
    PlaySE(se);
}

void SoundManager::StopSE(bool isSub, bool stopSFX) {
    if (SoundEffectVolume() == 0) return;
    if (m_pool && m_playingEffectID) m_pool->Stop(m_playingEffectID);
    // PlayNative starts a loop just when this is 0, so it has to be cleared for the next one.
    m_playingEffectID = 0;
    StopAudioClip(isSub, stopSFX);
}

void SoundManager::PlaySeAssetBundle(eSoundEffect se, bool isLoop, bool isSub, bool play) {
    PlayAudioClip(m_Effect[size_t(se)].clip, isSub, isLoop, play);
}

void SoundManager::PlayAudioClip(const Clip& clip, bool sub, bool loop, bool play) {
    AudioSource& source = EffectSource(sub);
    // A single effect is played once over the source; a loop, or `play`, makes the clip the
    // source's own in place of the one before.
    if (!loop && !play) return source.PlayOnce(clip);
    source.SetClip(clip);
    source.SetLoop(loop);
    source.Play();
}

void SoundManager::StopAudioClip(bool sub, bool stop) {
    AudioSource& source = EffectSource(sub);
    // Without `stop`, a source that doesn't loop may finish what it plays.
    if (source.IsLooping() || stop) source.Stop();
    source.SetLoop(false);
}

void SoundManager::QuizPlaySE(const Clip& clip, bool loop, bool isSub) {
    PlayAudioClip(clip, !isSub, loop, false);
}

void SoundManager::QuizStopSE(bool isSub) {
    StopAudioClip(!isSub, true);
}

void SoundManager::PlayResultBGM(bool isWin) {
    m_SFXSourceSub->PlayOnce(m_Effect[size_t(isWin ? result_win : result_lose)].clip);
}

void SoundManager::PlayRankingIntroBGM() {
    m_SFXSourceSub->PlayOnce(m_Effect[size_t(intro_ranking)].clip);
}

void SoundManager::PlayChallengeIntroBGM() {
    m_SFXSourceSub->PlayOnce(m_Effect[size_t(intro_challenge)].clip);
}

void SoundManager::StopResultSE() {
    m_SFXSource->Stop();
}

void SoundManager::LoadDefaultSound() {
    // The full count of 26 is set before the first load, and each effect takes one off: when it is
    // there already, missing from the table, or answered. The log-in would wait forever for one
    // that took nothing off.
    m_defaultSoundCount = DEFAULT_EFFECTS;
    for (int se = 0; se < DEFAULT_EFFECTS; ++se) {
        if (m_Effect[size_t(se)].clip)
            --m_defaultSoundCount;
        else
            LoadEffect(eSoundEffect(se), true);
    }
    if (m_pool) LoadNativeAudio();
}

void SoundManager::LoadEffect(eSoundEffect se, bool isDefault) {
    Effect& effect = m_Effect[size_t(se)];
    effect.use.reset();
    std::shared_ptr<ABInfo> address = EffectAddress(se);
    if (!address) {
        // The start waits for every default effect, but nobody needs one that there isn't.
        Log::Warning("The sound table has no {}", EnumName(se));
        if (isDefault) --m_defaultSoundCount;
        return;
    }
    auto arrived = [this, se, isDefault](Clip clip) {
        m_Effect[size_t(se)].clip = std::move(clip);
        // Counts an empty clip as well, so a failed load doesn't hold up the start.
        if (isDefault) --m_defaultSoundCount;
    };
    effect.use = std::make_unique<AssetUse>();
    effect.use->LoadSound(address, {this, arrived});
}

void SoundManager::ChangeSound(SCENE scene) {
    // Drops clips and uses from 26 on; the default effects below stay.
    for (size_t se = DEFAULT_EFFECTS; se < m_Effect.size(); ++se) m_Effect[se] = {};
    for (eSoundEffect se : ModeRow::PlayedIn(scene).buildUp.sounds) LoadEffect(se, false);
}

void SoundManager::SetOnNativeAudio(bool isOn) {
    if (isOn == OnNativeAudio()) return;
    if (isOn)
        LoadNativeAudio();
    else
        m_pool.reset();
}

void SoundManager::LoadNativeAudio() {
    m_pool = std::make_unique<EffectPool>(NATIVE_EFFECTS);
    // The numbers belong to the pool that gave them, so none may outlive it.
    m_playingEffectID = 0;
    m_SFX_ID.clear();
    for (int se = 0; se < NATIVE_EFFECTS; ++se) {
        auto address = EffectAddress(eSoundEffect(se));
        // An effect without an entry gets the touch sound, which also keeps m_SFX_ID in step with
        // the effect numbers.
        std::string name = address ? std::string(address->AssetName) : "Touch";
        m_SFX_ID.push_back(m_pool->Load(fmt::format("Sound Effects/{}.wav", name)));
    }
}

// False when the effect goes another way.
bool SoundManager::PlayNative(eSoundEffect se, bool loop) {
    if (!m_pool || int(se) >= NATIVE_EFFECTS) return false;
    int file = m_SFX_ID[size_t(se)];
    // 0 means that the pool has no such file; the caller then plays the effect on a source.
    if (!file) return false;
    if (!loop)
        m_pool->Play(file, SoundEffectVolume());
    else if (!m_playingEffectID)
        m_playingEffectID = m_pool->Play(file, SoundEffectVolume(), 1, EffectPool::ENDLESS);
    return true;
}
