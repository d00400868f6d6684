/*
 * Mutes the room's music, loads the chosen song into the AudioSource beside it and plays it on
 * arrival; End() drops the song and restores the volume.
 */
#include "room/options/song_preview.h"

#include "core/sound/sound_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"

REFLECT(SongPreview, Component)

void SongPreview::Play(const Song& song) {
    // Only the first song saves the volume. The next would read the 0 set here, and End() would
    // restore silence.
    if (!std::exchange(m_isPlaySampleMusic, true)) {
        m_Volume = SoundManager::Inst()->BGMVolume();
        SoundManager::Inst()->BGMVolume(0);
    }
    if (m_song.Holds(song)) return m_song.ForgetLoad();  // another one may be on its way
    m_song.PlaysOn(Object().Get<AudioSource>());
    m_song.Load(song, {this, &SongPreview::Arrived});
}

void SongPreview::Arrived() {
    Ref<AudioSource> audio = Object().Get<AudioSource>();
    if (!audio) return Log::Error("ModeSetting.AssetLoad() m_Audio is null");
    audio->SetVolume(SoundManager::Inst()->OptionBGMVolume());
    audio->Play();
}

void SongPreview::End() {
    if (!std::exchange(m_isPlaySampleMusic, false)) return;
    m_song.ForgetLoad();
    m_song.LetGo();
    if (SoundManager::Inst()) SoundManager::Inst()->BGMVolume(m_Volume);
}
