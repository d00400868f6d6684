#pragma once
#include "core/sound/song_source.h"
#include "platform/scene/component.h"

class EffectPool;

#define RUNNER_SOUND_LIST(X)                                                                                  \
    X(Touch, 0)                                                                                               \
    X(Drag, 1)                                                                                                \
    X(Miss, 2)                                                                                                \
    X(ButtonTouch, 3) X(Run, 4) X(SingleHit1, 5) X(SingleHit2, 6) X(SingleHit3, 7) X(Shield, 8) X(Monster, 9) \
        X(PlayerHit, 10)
ENUM(SoundEffect, RUNNER_SOUND_LIST)

// All that the beat runner lets hear while the lobby's own sound is silent: the chosen song, as the menu's preview and
// as the game's music, and its short effects. It lives as long as the visit.
class RuraDivoveSoundManager : public Component {
    COMPONENT(RuraDivoveSoundManager)
public:
    RuraDivoveSoundManager();
    ~RuraDivoveSoundManager() override;
    void OnCreate() override;
    void OnDestroy() override;

    static Ref<RuraDivoveSoundManager> Inst() { return m_inst; }
    // For whoever may outlive the visit, and for those who don't care.
    static void Play(SoundEffect se, bool loop = false) {
        if (m_inst) m_inst->PlaySoundEffect(se, loop);
    }

    void PlaySoundEffect(SoundEffect se, bool loop = false);  // one at a time may loop
    void StopSoundEffect();                                   // the one that loops

    using Song = std::shared_ptr<MusicInfo>;
    void PlayBGM(Song info);  // from its start, as soon as it is there
    void PlayBGM();           // the one that is there, from its start
    void PauseBGM();
    void ResumeBGM();
    void StopBGM();  // and lets go of it
    void SetPlayTime(float seconds);
    float PlayTime() const;
    float BGMLenth() const;  // 0 without a song
    bool HasSong() const { return m_song.Now() != nullptr; }
    bool isLoading() const { return m_song.IsLoading(); }

    bool IsDone = false;  // the effects are loaded
    Ref<AudioSource> BGMSource;
    Ref<AudioSource> EffectSource;  // its volume is that of the effects; nothing plays on it

private:
    void SongArrived();

    static Ref<RuraDivoveSoundManager> m_inst;
    SongSource m_song;
    std::unique_ptr<EffectPool> m_pool;
    std::vector<int> m_soundEffectID;
    int m_loopingSoundEffectID = 0;  // its stream
};

// All buttons click while it is there: those of games and popups too.
class RunnerSoundButton : public Component {
    COMPONENT(RunnerSoundButton)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void OnSoundButton() { RuraDivoveSoundManager::Play(SoundEffect::ButtonTouch); }
};
