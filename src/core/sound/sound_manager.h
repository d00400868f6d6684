#pragma once
#include "core/sound/song_source.h"
#include "platform/scene/component.h"

class AssetUse;
class AudioClip;
class AudioSource;
class EffectPool;
class JukeBox;
class MusicInfoTable;
enum class eSoundEffect : int;
enum class GAMEMODE : int;
enum class LevelSection : int;
enum class MusicBPMSection : int;
enum class SCENE : int;
struct MusicInfo;

// Everything that the client lets hear: one music, and the effects over it. Songs are downloaded; the one that was
// asked for last is played, whatever arrives before it. The log-in makes it once the tables are loaded, with the song
// tables and the lobby's jukebox beside it.
class SoundManager : public Component {
    COMPONENT(SoundManager)
public:
    using Song = std::shared_ptr<MusicInfo>;
    using Songs = std::vector<Song>;
    using Clip = std::shared_ptr<AudioClip>;

    SoundManager();
    ~SoundManager() override;
    void OnCreate() override;

    static Ref<SoundManager> Inst() { return m_instance; }
    static ::MusicInfoTable* MusicInfoTable();
    static ::JukeBox* JukeBox();

    // ---- The music
    void PlayBGM(Song song);  // from its start, if it is the one on show already
    void SetBGM(Song song);   // only loads it; IsReadyToPlay tells when it is there
    void PlayBGM();
    void PlayBGM(Clip clip);
    void StopBGM();
    void PauseBGM();  // or go on
    void PauseBGM(bool isPause);
    void SetLoop(bool loop);
    bool isPlaying() const;  // or about to
    bool isLoading() const { return m_song.IsLoading(); }
    bool isPause() const { return m_isPause; }
    void SetIsPause(bool isPause) { m_isPause = isPause; }
    bool IsReadyToPlay() const;
    const Song& NowMusic() const { return m_song.Now(); }  // none while another clip plays
    Clip GetPlayingAudioClip() const;
    std::string MusicName() const;
    float PlayTime() const;  // seconds
    void SetPlayTime(float seconds);
    float BGMLenth() const;      // 180 without music
    float GetBGMLength() const;  // 0 without music
    void SetSpectrumData(std::span<float> samples) const;

    // One song after another, never the same twice in a row unless there is only one. Only those that need no download.
    void PlayBGM(GAMEMODE mode, MusicBPMSection bpm, LevelSection level);
    void PlayBGM(const Songs& songs);
    void RandomMusic();  // the next one
    void RandomPlay_End();
    bool m_isRandomPlay = false;

    // The song of a game. Until its last second it is kept in step with the real time, whatever interrupts it.
    void PlayMusic_Ingame(double lateness = 0);
    void IngameQuit();

    // ---- Volumes, 0 to 1. The player's option is the most that the music gets.
    float OptionBGMVolume() const { return m_OptionBGMVolume; }
    void SetOptionBGMVolume(float volume);
    float BGMVolume() const;
    void BGMVolume(float volume);     // as the scene allows
    void SetBGMVolume(float volume);  // whatever the scene
    float SoundEffectVolume() const;
    void SetSoundEffectVolume(float volume);
    bool m_isMute = false;  // the player has silenced the lobby's music
    void FadeOutBGM();      // to the half, while something else is to be heard
    void FadeInBGM();

    // ---- Effects. One that isn't loaded is silent.
    void PlaySE(eSoundEffect se);
    void PlaySE(eSoundEffect se, bool loop);
    void PlaySE_UseSoundTurm(eSoundEffect se);  // not again within 50 ms
    void StopSE(bool isSub, bool stopSFX);      // the one that loops
    void PlaySeAssetBundle(eSoundEffect se, bool isLoop, bool isSub, bool play);
    void PlayAudioClip(const Clip& clip, bool sub, bool loop, bool play);
    void StopAudioClip(bool sub, bool stop);
    void QuizPlaySE(const Clip& clip, bool loop, bool isSub);
    void QuizStopSE(bool isSub);
    void PlayResultBGM(bool isWin);
    void PlayRankingIntroBGM();
    void PlayChallengeIntroBGM();
    void StopResultSE();

    void LoadDefaultSound();  // those that every scene uses; done when the count is 0
    int DefaultSoundCount() const { return m_defaultSoundCount; }
    void ChangeSound(SCENE scene);  // lets go of the last scene's effects and loads this one's
    // The effects that answer touches can go to the device directly, which is quicker on some.
    bool OnNativeAudio() const { return m_pool != nullptr; }
    void SetOnNativeAudio(bool isOn);

private:
    struct Effect {
        Clip clip;
        std::unique_ptr<AssetUse> use;
    };

    void Load(Song song, bool isNoPlay);
    void SongArrived();
    void SongFailed();
    void StartRandomPlay(const Songs& songs);
    void Invoke_Update();
    void InvokeIngameQuit();
    Routine FadeBGM(float from, float to);

    void LoadEffect(eSoundEffect se, bool isDefault);
    void LoadNativeAudio();
    bool PlayNative(eSoundEffect se, bool loop);
    AudioSource& EffectSource(bool isMain) const;

    static Ref<SoundManager> m_instance;
    static Ref<::MusicInfoTable> m_MusicInfoTable;
    static Ref<::JukeBox> m_JukeBox;

    Ref<AudioSource> m_BGMSource;
    Ref<AudioSource> m_SFXSource;
    Ref<AudioSource> m_SFXSourceSub;
    float m_OptionBGMVolume = 1;
    Routine m_fade;

    SongSource m_song;
    bool m_isNoPlay = false;  // it will not be played when it arrives
    bool m_isPause = false;
    Songs RandomArray;
    int NowRandomID = -1;

    bool m_InGameMusic = false;
    double m_IngameStartTime = 0;

    std::vector<Effect> m_Effect;  // by eSoundEffect
    int m_defaultSoundCount = 0;
    double m_soundEffectTurm = -1;
    std::unique_ptr<EffectPool> m_pool;
    std::vector<int> m_SFX_ID;
    int m_playingEffectID = 0;  // the looped one; 0 for none
};
