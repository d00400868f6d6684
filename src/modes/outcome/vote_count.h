#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// The ten seconds of a vote, as a digit that counts them down. They pass for everybody alike, so also while the phone
// is put away.
class VoteCount : public Component {
    COMPONENT(VoteCount)
public:
    void OnCreate() override;
    void OnFrame() override;

    void Begin(Callback<void()> ended);
    void Hide();  // also ends it, without a word
    bool IsRunning() const { return m_end.has_value(); }

private:
    void Show(int seconds);

    Ref<Sprite> m_digit;
    int m_shown = 0;
    std::optional<double> m_end;  // as real time
    Callback<void()> m_ended;
};
