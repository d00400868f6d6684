/*
 * Plays one clip at a time on an object and can blend it in over the clip before. Enabled
 * components stand in s_animations, which the engine's animation phase walks to call Advance. Play
 * and CrossFade only set the state; Advance then moves the time, applies the pose and sends the
 * clip's events as messages.
 */
#include "platform/stage/animation.h"

#include "platform/scene/failure.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/pose_mixer.h"

REFLECT(Animation, Component, FIELDS(m_clips, m_playsAtOnce, m_speed), METHODS(Play, Stop))

static std::vector<Ref<Animation>> s_animations;

static void AdvanceAnimations() {
    // Callbacks may enable further animations: an index survives the list's growth, and the count
    // taken beforehand leaves newcomers for the next round.
    for (size_t i = 0, count = s_animations.size(); i < count; ++i) {
        Animation* animation = s_animations[i].Get();
        if (animation) RunCallback("playing animations", *animation, [&] { animation->Advance(Time::Delta()); });
    }
    std::erase(s_animations, nullptr);
}
static const bool s_animationsJoined = (Engine::Join(Engine::Phase::Animation, &AdvanceAnimations), true);

Animation::Animation() : m_mixer(std::make_unique<PoseMixer>()) {}
Animation::~Animation() = default;

void Animation::OnEnable() {
    s_animations.push_back(this);
    // OnDisable leaves m_playing set, so a clip that was interrupted goes on from its old time
    // instead of starting over.
    if (m_playsAtOnce && !m_clips.empty() && !m_playing) Play({});
}

void Animation::OnDisable() {
    // The slot is emptied, not erased, because AdvanceAnimations may be walking the list; it drops
    // empty slots after its loop.
    for (Ref<Animation>& animation : s_animations)
        if (animation == this) animation = nullptr;
}

void Animation::AddClip(std::shared_ptr<AnimationClip> clip) {
    if (clip) m_clips.push_back(std::move(clip));
}

std::shared_ptr<AnimationClip> Animation::GetClip(std::string_view name) const {
    for (const std::shared_ptr<AnimationClip>& clip : m_clips)
        if (name.empty() || clip->Name() == name) return clip;
    return nullptr;
}

bool Animation::CrossFade(std::string name, float seconds) {
    std::shared_ptr<AnimationClip> clip = GetClip(name);
    if (!clip) return false;
    if (clip == m_playing) return true;
    // The old clip stays frozen at the time it had reached. A fade that starts during another one
    // drops the older clip at once.
    m_fading = seconds > 0 ? m_playing : nullptr;
    m_fadingTime = m_time;
    m_blend = seconds;
    m_blended = 0;
    m_playing = clip;
    // Played backwards, a clip begins at its end.
    m_time = m_speed < 0 ? clip->Length() : 0;
    return true;
}

void Animation::Stop() {
    m_playing = m_fading = nullptr;
    m_time = 0;
}

bool Animation::IsPlaying(std::string_view name) const {
    return m_playing && (name.empty() || m_playing->Name() == name);
}

void Animation::Advance(float seconds) {
    if (!m_playing) return;
    if (!m_mixer->IsBound()) m_mixer->Bind(Object());
    // Held here because Stop and the operations called below may release m_playing while its
    // events are still being read.
    std::shared_ptr<AnimationClip> clip = m_playing;
    float before = m_time;
    m_time += seconds * m_speed;
    m_blended += seconds;
    bool hasEnded = !clip->IsLooping() && (m_speed < 0 ? m_time <= 0 : m_time >= clip->Length());
    // In a looping clip of 2 s, 5 becomes 1 and -0.5 becomes 1.5; other clips stay at their ends.
    auto within = [](const AnimationClip& clip, float time) {
        if (!clip.IsLooping() || clip.Length() <= 0) return std::clamp(time, 0.f, clip.Length());
        return time - std::floor(time / clip.Length()) * clip.Length();
    };
    // A fade of 0.5 s that is 0.2 s old gives the new clip 0.4 and the old one 0.6.
    float share = m_fading && m_blended < m_blend ? m_blended / m_blend : 1;

    m_mixer->Begin();
    m_mixer->BeginLayer(0, 1, {});
    m_mixer->Add(clip, within(*clip, m_time), share);
    if (m_fading) m_mixer->Add(m_fading, within(*m_fading, m_fadingTime), 1 - share);
    m_mixer->EndLayer();
    m_mixer->Apply();
    if (share >= 1) m_fading = nullptr;

    float now = m_time;
    // Stopping comes before the events, so a clip that an event's operation starts isn't stopped
    // again; the time is saved first because Stop clears it.
    if (hasEnded) Stop();
    for (const AnimationClip::Event& event : clip->Events()) {
        // The turn of the clip in which the event comes next after the moment before.
        float at = event.time;
        // With an event at 0.5 in a loop of 2 s and a step from 4.4 to 4.6, ceil(1.95) = 2 turns
        // put it at 4.5, so it is sent.
        if (clip->IsLooping() && clip->Length() > 0) at += std::ceil((before - at) / clip->Length()) * clip->Length();
        // An event exactly at now waits for the next step, unless the clip has ended and no step
        // follows.
        if (at < before || (at >= now && !hasEnded)) continue;
        if (event.argument.empty())
            Object().SendMessage(event.operation);
        else
            Object().SendMessage(event.operation, {Value(event.argument)});
    }
}
