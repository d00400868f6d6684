#pragma once
#include "platform/scene/component.h"

class AudioClip;
struct MusicInfo;

// Lets a song be heard in place of the room's music, on the AudioSource beside it.
class SongPreview : public Component {
    COMPONENT(SongPreview)
public:
    using Song = std::shared_ptr<MusicInfo>;

    void Play(const Song& song);  // as soon as it is there; downloads it if need be
    void End();
    void OnDestroy() override { End(); }  // the game may start while somebody listens

private:
    void AssetLoad(std::shared_ptr<AudioClip> clip, Song song);
    void StopBGM();

    bool m_isPlaySampleMusic = false;
    float m_Volume = 1;  // of the room's music
    Song m_NowMusic;
    std::string m_NextPlayTilte;
};
