/*
 * Plays a film by adding up unscaled frame time and drawing the picture due at that moment into
 * one texture. Play always begins with Stop, so it can restart a running film; the sound runs
 * beside it in an audio source that is added when first needed.
 */
#include "platform/video/video_player.h"

#include "platform/audio/audio_source.h"
#include "platform/render/texture.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(VideoPlayer, Component, FIELDS(m_clip, m_widget, m_onFinished), METHODS(Play, Stop))

void VideoPlayer::SetClip(std::shared_ptr<VideoClip> clip) {
    Stop();
    m_clip = std::move(clip);
    // The texture has the old film's size, so the next Play makes a new one.
    m_texture.reset();
}

void VideoPlayer::Play() {
    Stop();
    if (!m_clip || !IsActive()) return;
    if (!m_texture) m_texture = std::make_shared<Texture>(m_clip->Name(), m_clip->Width(), m_clip->Height());
    // Drawn before the widget gets the texture, so that it never shows an empty one.
    Show(0);
    if (m_widget) m_widget->SetTexture(m_texture);
    if (m_clip->Sound()) {
        if (!m_sound) m_sound = Object().Add<AudioSource>();
        m_sound->SetClip(m_clip->Sound());
        m_sound->Play();
    }
    m_startFrame = Time::FrameCount();
    m_time = 0;
    m_isPlaying = true;
}

void VideoPlayer::Stop() {
    m_isPlaying = false;
    if (m_sound) m_sound->Stop();
}

void VideoPlayer::Show(size_t picture) {
    m_texture->Update(m_clip->Picture(picture));
    m_shown = picture;
}

void VideoPlayer::OnFrame() {
    // The frame in which it began lasted long before that.
    if (!m_isPlaying || Time::FrameCount() == m_startFrame) return;
    m_time += Time::UnscaledDelta();
    // Decodes only when another picture is due; a long frame skips those in between.
    if (size_t picture = m_clip->PictureAt(m_time); picture != m_shown) Show(picture);
    if (m_time < m_clip->Length()) return;
    // Stopped before the callbacks run, so that one of them may call Play again.
    Stop();
    m_onFinished.Run();
}
