/*
 * Plays the runner's song on one source and its short effects through a pool. OnCreate must run
 * first, as it sets up the sources, volumes and effect numbers that the other methods use. A song
 * goes through m_song, which loads it and calls SongArrived to start it; pausing, resuming and
 * seeking then act on the source directly.
 */
#include "games/ruradivove/sound/rura_divove_sound_manager.h"

#include "core/sound/sound_manager.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/effect_pool.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/button.h"
#include "platform/ui/ui_input.h"

REFLECT(RuraDivoveSoundManager, Component, FIELDS(BGMSource, EffectSource),
        METHODS(StopSoundEffect, PauseBGM, ResumeBGM, StopBGM))
REFLECT(RunnerSoundButton, Component, METHODS(OnSoundButton))

constinit Ref<RuraDivoveSoundManager> RuraDivoveSoundManager::m_inst;

// By SoundEffect.
static constexpr std::array s_runnerSounds = {
    "Touch",        "drag",   "miss",    "se_button_touch_01", "run", "single_hit_1", "single_hit_2",
    "single_hit_3", "shield", "monster", "player_hit",
};

// Defined here, where EffectPool is complete: the header only declares it, and unique_ptr needs
// the whole type to delete it.
RuraDivoveSoundManager::RuraDivoveSoundManager() = default;
RuraDivoveSoundManager::~RuraDivoveSoundManager() = default;

void RuraDivoveSoundManager::OnCreate() {
    m_inst = this;
    if (!BGMSource) BGMSource = Object().Add<AudioSource>();
    if (!EffectSource) EffectSource = Object().Add<AudioSource>();
    m_song.PlaysOn(BGMSource);
    if (Ref<SoundManager> options = SoundManager::Inst()) {
        BGMSource->SetVolume(options->OptionBGMVolume());
        EffectSource->SetVolume(options->SoundEffectVolume());
    }
    m_pool = std::make_unique<EffectPool>(int(s_runnerSounds.size()));
    // The order must be that of the enum, as PlaySoundEffect uses its value as an index.
    for (const char* name : s_runnerSounds)
        m_soundEffectID.push_back(m_pool->Load(fmt::format("Sound Effects/{}.wav", name)));
    IsDone = true;
}

void RuraDivoveSoundManager::OnDestroy() {
    StopSoundEffect();
}

void RuraDivoveSoundManager::PlaySoundEffect(SoundEffect se, bool loop) {
    int file = m_soundEffectID[size_t(se)];
    // A second loop is ignored until StopSoundEffect sets the stream back to 0; effects that play
    // once don't touch it.
    if (!loop)
        m_pool->Play(file, EffectSource->Volume());
    else if (!m_loopingSoundEffectID)
        m_loopingSoundEffectID = m_pool->Play(file, EffectSource->Volume(), 1, EffectPool::ENDLESS);
}

void RuraDivoveSoundManager::StopSoundEffect() {
    m_pool->Stop(std::exchange(m_loopingSoundEffectID, 0));
}

void RuraDivoveSoundManager::PlayBGM(Song info) {
    if (m_song.Holds(info)) {
        // Another song may still be on its way; it must not arrive later and take the place of
        // this one.
        m_song.ForgetLoad();
        return PlayBGM();
    }
    // Asking again for the song that is already loading stops nothing; asking for another silences
    // the old one first.
    if (!m_song.IsLoading(info)) StopBGM();
    m_song.Load(std::move(info), {this, &RuraDivoveSoundManager::SongArrived});
}

void RuraDivoveSoundManager::SongArrived() {
    BGMSource->Play();
}

void RuraDivoveSoundManager::PlayBGM() {
    // Stopping first makes a paused or running song start over, where ResumeBGM goes on.
    BGMSource->Stop();
    BGMSource->Play();
}

void RuraDivoveSoundManager::PauseBGM() {
    BGMSource->Pause();
}

void RuraDivoveSoundManager::ResumeBGM() {
    BGMSource->Play();
}

void RuraDivoveSoundManager::StopBGM() {
    m_song.ForgetLoad();
    m_song.LetGo();
}

void RuraDivoveSoundManager::SetPlayTime(float seconds) {
    BGMSource->SetTime(seconds);
}

float RuraDivoveSoundManager::PlayTime() const {
    return BGMSource->Time();
}

float RuraDivoveSoundManager::BGMLenth() const {
    return BGMSource->Clip() ? BGMSource->Clip()->Length() : 0;
}

// ---- Buttons

void RunnerSoundButton::OnCreate() {
    UiInput::AnyClick().Add(this, [this](SceneObject* touched) {
        if (touched->Get<Button>()) OnSoundButton();
    });
}

void RunnerSoundButton::OnDestroy() {
    // The handler holds a pointer to this button, so it must go when the button does.
    UiInput::AnyClick().Remove(this);
}
