#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// The stopwatch of a hit time: its hand goes round once. In real time, since the song doesn't wait for anybody.
class HitClock : public Component {
    COMPONENT(HitClock)
public:
    void OnFrame() override;

    void Run(double seconds, Callback<void()> ended);
    void Stop();  // without a word
    bool IsRunning() const { return m_end.has_value(); }
    double SecondsLeft() const;

private:
    void Show(float part);

    Ref<SceneObject> m_hand;
    Ref<Sprite> m_gauge;     // may be none
    bool m_empties = false;  // the gauge; or it fills
    double m_length = 0;
    std::optional<double> m_end;  // as real time
    Callback<void()> m_ended;
};
