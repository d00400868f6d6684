#pragma once

#include "platform/scene/component.h"
#include "platform/video/video_clip.h"

class AudioSource;
class Texture;
class TextureWidget;

// Plays a film with its sound, in real time. After the end the last picture stays.
class VideoPlayer : public Component {
    COMPONENT(VideoPlayer)
public:
    const std::shared_ptr<VideoClip>& Clip() const { return m_clip; }
    void SetClip(std::shared_ptr<VideoClip> clip);
    float Length() const { return m_clip ? m_clip->Length() : 0; }
    // What the film is drawn into; null before the first play.
    const std::shared_ptr<Texture>& Picture() const { return m_texture; }
    CallbackList& OnFinished() { return m_onFinished; }

    void Play();  // from the start
    void Stop();
    bool IsPlaying() const { return m_isPlaying; }

    void OnFrame() override;
    void OnDisable() override { Stop(); }

private:
    void Show(size_t picture);

    std::shared_ptr<VideoClip> m_clip;
    Ref<TextureWidget> m_widget;  // shows the film, when there is one
    CallbackList m_onFinished;

    std::shared_ptr<Texture> m_texture;
    Ref<AudioSource> m_sound;
    bool m_isPlaying = false;
    uint64_t m_startFrame = 0;
    float m_time = 0;
    size_t m_shown = 0;
};
