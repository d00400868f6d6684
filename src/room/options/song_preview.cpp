#include "room/options/song_preview.h"

#include "assets/asset_bundle_loader.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"

REFLECT(SongPreview, Component)

void SongPreview::Play(const Song& song) {
    if (!std::exchange(m_isPlaySampleMusic, true)) {
        m_Volume = SoundManager::Inst()->BGMVolume();
        SoundManager::Inst()->BGMVolume(0);
    }
    m_NextPlayTilte = song->Title();  // also for the one that plays: another may be on its way
    if (m_NowMusic && m_NowMusic->m_AssetName == song->m_AssetName) return;
    AssetBundleLoader::Inst()->LoadAudioClip(song, {this, &SongPreview::AssetLoad});
}

void SongPreview::AssetLoad(std::shared_ptr<AudioClip> clip, Song song) {
    if (!m_isPlaySampleMusic || song->Title() != m_NextPlayTilte)
        return AssetBundleLoader::Inst()->UnloadAsset(song->ABInfo());
    StopBGM();
    m_NowMusic = song;
    Ref<AudioSource> audio = Object().Get<AudioSource>();
    if (!audio) return Log::Error("ModeSetting.AssetLoad() m_Audio is null");
    audio->SetVolume(SoundManager::Inst()->OptionBGMVolume());
    audio->SetClip(std::move(clip));
    audio->Play();
}

void SongPreview::StopBGM() {
    if (Ref<AudioSource> audio = Object().Get<AudioSource>()) {
        audio->Stop();
        audio->SetClip(nullptr);
    }
    Song song = std::exchange(m_NowMusic, nullptr);
    if (song && AssetBundleLoader::Inst()) AssetBundleLoader::Inst()->UnloadAsset(song->ABInfo());
}

void SongPreview::End() {
    if (!std::exchange(m_isPlaySampleMusic, false)) return;
    StopBGM();
    if (SoundManager::Inst()) SoundManager::Inst()->BGMVolume(m_Volume);
}
