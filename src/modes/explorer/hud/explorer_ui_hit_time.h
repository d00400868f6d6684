#pragma once
#include "platform/scene/scene_object.h"

class HitClock;
class Sprite;
class TapGauge;

// All tap while the watch runs. The dead only see it run.
class Explorer_UIHitTime : public Component {
    COMPONENT(Explorer_UIHitTime)
public:
    void OnPlay(bool isDealer, float time, Callback<void(float rate)> ended);
    void EndEarly();  // with what was tapped so far
    bool BreakOff();  // without a word; false when there was none

private:
    void End();

    Ref<HitClock> m_clock;
    Ref<TapGauge> m_taps;
    Ref<Sprite> Background, Foreground, TextSprite;
    std::vector<std::string> HitTimeImageStrings;  // of those three, for a dealer and for a healer
    Callback<void(float)> m_ended;
};

// With Ruzizoz only a full gauge counts, whoever taps.
class ExplorerRuzizoz_UIHitTime : public Explorer_UIHitTime {
    COMPONENT(ExplorerRuzizoz_UIHitTime)
};
