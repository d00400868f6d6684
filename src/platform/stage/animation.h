#pragma once

#include "platform/scene/component.h"
#include "platform/stage/animation_clip.h"

class PoseMixer;

// Plays clips by name, one at a time: what needs no states. A clip that doesn't loop stops at its end and leaves
// everything there.
class Animation : public Component {
    COMPONENT(Animation)
public:
    Animation();
    ~Animation() override;

    void AddClip(std::shared_ptr<AnimationClip> clip);
    const std::vector<std::shared_ptr<AnimationClip>>& Clips() const { return m_clips; }
    std::shared_ptr<AnimationClip> GetClip(std::string_view name) const;

    // From its beginning, unless it is playing already. An empty name: the first clip. False when there is none.
    bool Play(std::string name) { return CrossFade(std::move(name), 0); }
    bool CrossFade(std::string name, float seconds);
    void Stop();
    bool IsPlaying(std::string_view name = {}) const;
    float PlayTime() const { return m_time; }
    void SetPlayTime(float seconds) { m_time = seconds; }
    float Speed() const { return m_speed; }
    void SetSpeed(float speed) { m_speed = speed; }

    void OnEnable() override;
    void OnDisable() override;
    void Advance(float seconds);

private:
    std::vector<std::shared_ptr<AnimationClip>> m_clips;
    bool m_playsAtOnce = true;
    float m_speed = 1;

    std::shared_ptr<AnimationClip> m_playing, m_fading;
    float m_time = 0, m_fadingTime = 0;
    float m_blend = 0, m_blended = 0;
    std::unique_ptr<PoseMixer> m_mixer;
};
