#pragma once
#include "platform/device/date_time.h"
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

class Sprite;

// Shows the seconds that are left, 10 to 0, by the clock that all players share: so it ends for everybody at the same
// moment, whatever has kept a device busy. More than 10 seconds don't show yet.
class DigitCountdown : public Component {
    COMPONENT(DigitCountdown)
public:
    void Start(double seconds, Callback<void()> ended);  // in place of one that runs, whose end is never told
    void Stop();                                         // without its end
    bool IsRunning() const { return m_end.has_value(); }
    void SetPrefix(const std::string& prefix) { m_prefix = prefix; }
    void Show(int number);
    void Clear();  // no digit
    void OnFrame() override;

private:
    Ref<Sprite> m_digits;
    std::string m_prefix;  // of the sprites' names; the number follows
    std::optional<DateTime> m_end;
    Callback<void()> m_ended;
};
