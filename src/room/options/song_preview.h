#pragma once
#include "core/sound/song_source.h"
#include "platform/scene/component.h"

// Lets a song be heard in place of the room's music, on the AudioSource beside it.
class SongPreview : public Component {
    COMPONENT(SongPreview)
public:
    using Song = SongSource::Song;

    void Play(const Song& song);  // as soon as it is there; downloads it if need be
    void End();
    void OnDestroy() override { End(); }  // the game may start while somebody listens

private:
    void Arrived();

    bool m_isPlaySampleMusic = false;
    float m_Volume = 1;  // of the room's music
    SongSource m_song;
};
