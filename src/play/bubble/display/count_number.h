#pragma once
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

// The number of a count-down. Its sprites are named by a prefix and the number; 0 is the word that sends the player
// off.
class CountNumber : public Component {
    COMPONENT(CountNumber)
public:
    void OnCreate() override { Hide(); }
    void SetDepth(int depth) { m_sprite->SetDepth(depth); }
    float StepTime() const { return m_pop->Duration(); }
    void SetStepTime(float seconds) { m_pop->SetDuration(seconds); }

    void Show(int number, bool isHeard);  // 3 and 0 have a sound
    void Hide() { m_sprite->SetAlpha(0); }

private:
    Ref<Sprite> m_sprite;
    Ref<TweenScale> m_pop;
    std::string m_prefix;
};
