/*
 * Keeps one song on a music source and at most one more on its way, each with the AssetUse that
 * holds its audio. Load cancels the earlier request, while the song on the source stays until the
 * new clip arrives; then LetGo clears the source before the new song and its use move in. A failed
 * load leaves the old song where it is.
 */
#include "core/sound/song_source.h"

#include "assets/asset_use.h"
#include "core/sound/music_records.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/log.h"

SongSource::SongSource() = default;
SongSource::~SongSource() = default;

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
    m_nextUse = std::make_unique<AssetUse>();
    auto take = [this, song, arrived, failed](const AssetUse::Sound& clip) {
        // The request is cleared before `failed` or `arrived` runs, so that either can call Load
        // again, even for the same song.
        std::unique_ptr<AssetUse> use = std::move(m_nextUse);
        m_next = nullptr;
        if (!clip) {
            Log::Warning("The song {} can't be had", song->Title());
            return failed();
        }
        // A song that isn't kept packed takes ten times its size in memory.
        if (!clip->IsCompressed()) Log::Error("{} CompressedInMemory가 아님!!!", clip->Name());
        LetGo();
        m_now = song;
        m_nowUse = std::move(use);
        if (m_source) m_source->SetClip(clip);
        arrived();
    };
    m_nextUse->LoadSong(song, {this, take});
}

void SongSource::ForgetLoad() {
    m_next = nullptr;
    m_nextUse.reset();
}

void SongSource::LetGo() {
    if (m_source) {
        m_source->Stop();
        m_source->SetClip(nullptr);
    }
    m_now = nullptr;
    m_nowUse.reset();
}
