#pragma once

#include "platform/scene/component.h"

class Sprite;

// Shows all pictures of its sprite's atlas whose names begin alike, one after the other in the order of their names.
class SpriteAnimation : public Component {
    COMPONENT(SpriteAnimation)
public:
    int FrameCount();
    int FramesPerSecond() const { return m_framesPerSecond; }
    void SetFramesPerSecond(int frames) { m_framesPerSecond = std::max(frames, 1); }
    void SetNamePrefix(const std::string& prefix);
    bool IsPlaying() const { return m_isPlaying; }

    void Play() { m_isPlaying = true; }
    void Pause() { m_isPlaying = false; }
    void ResetToBeginning();  // and plays

    void OnFrame() override;

private:
    void FindSprites();
    void ShowSprite();

    int m_framesPerSecond = 30;
    std::string m_namePrefix;
    bool m_loops = true;
    bool m_keepsSize = false;  // else each picture brings its own
    bool m_isPlaying = true;

    std::vector<std::string> m_names;
    bool m_isListed = false;
    size_t m_index = 0;
    float m_time = 0;
};
