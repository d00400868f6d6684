#pragma once
#include "platform/scene/callback.h"

class AssetUse;
class AudioSource;
struct MusicInfo;

// One downloaded song on one music source. The song that was asked for last is the one that comes onto it, whatever
// arrives before. Two entries of the song tables with the same audio are the same song.
class SongSource : public Lifetime {
public:
    using Song = std::shared_ptr<MusicInfo>;

    SongSource();
    ~SongSource() override;
    void PlaysOn(Ref<AudioSource> source) { m_source = source; }

    // `arrived` runs when it has taken the place of what was there; whoever wants to hear it plays it then.
    void Load(Song song, Callback<void()> arrived, Callback<void()> failed = {});
    bool IsLoading() const { return m_next != nullptr; }
    bool IsLoading(const Song& song) const { return AreSame(m_next, song); }
    void ForgetLoad();

    const Song& Now() const { return m_now; }  // none while the source holds another clip, or nothing
    bool Holds(const Song& song) const { return AreSame(m_now, song); }
    void LetGo();  // of what plays, and of its song

private:
    static bool AreSame(const Song& one, const Song& other);

    Ref<AudioSource> m_source;
    Song m_now, m_next;
    std::unique_ptr<AssetUse> m_nowUse, m_nextUse;
};
