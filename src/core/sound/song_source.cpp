#include "core/sound/song_source.h"

#include "assets/asset_bundle_loader.h"
#include "assets/bundle_data_manager.h"
#include "core/sound/music_records.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/log.h"

SongSource::~SongSource() {
    if (!m_now || !AssetBundleLoader::Present() || !BundleDataManager::Present()) return;
    AssetBundleLoader::Present()->UnloadAsset(m_now->ABInfo());
}

bool SongSource::AreSame(const Song& one, const Song& other) {
    if (!one || !other) return false;
    std::shared_ptr<ABInfo> audio = one->ABInfo(), otherAudio = other->ABInfo();
    return one == other || (audio && otherAudio && audio->Path == otherAudio->Path);
}

void SongSource::Load(Song song, Callback<void()> arrived, Callback<void()> failed) {
    if (IsLoading(song)) return;
    ForgetLoad();
    if (!song->ABInfo()) return Log::Warning("The song {} has no audio", song->m_ID);
    m_next = song;
    auto take = [this, load = m_load, arrived, failed](const std::shared_ptr<AudioClip>& clip, const Song& music) {
        if (load != m_load || !clip) {
            AssetBundleLoader::Inst()->UnloadAsset(music->ABInfo());
            return GiveUp(load, failed);
        }
        // A song that isn't kept packed takes ten times its size in memory.
        if (!clip->IsCompressed()) Log::Error("{} CompressedInMemory가 아님!!!", clip->Name());
        ForgetLoad();
        LetGo();
        m_now = music;
        m_source->SetClip(clip);
        arrived();
    };
    auto giveUp = [this, load = m_load, failed] { GiveUp(load, failed); };
    AssetBundleLoader::Inst()->LoadAudioClip(song, {this, take}, {this, giveUp});
}

void SongSource::ForgetLoad() {
    ++m_load;
    m_next = nullptr;
}

void SongSource::GiveUp(int load, const Callback<void()>& failed) {
    if (load != m_load) return;
    Log::Warning("The song {} can't be had", m_next->Title());
    ForgetLoad();
    failed();
}

void SongSource::LetGo() {
    m_source->Stop();
    m_source->SetClip(nullptr);
    if (m_now) AssetBundleLoader::Inst()->UnloadAsset(m_now->ABInfo());
    m_now = nullptr;
}
