/*
 * Turns a tempo change into the length and shape of a tween, which Play restarts from its
 * beginning; the subclasses only pick the tween and its share of the time.
 */
#include "play/classic/bar/beat_pulse.h"

#include "events/event_hub.h"
#include "platform/ui/tween.h"

REFLECT(BeatPulse, Component)
REFLECT(InGame_Lamp, BeatPulse, FIELDS(m_LampAlpha))
REFLECT(KeynoteBar_Ani, BeatPulse, FIELDS(m_BaseScale))

void BeatPulse::OnCreate() {
    EventHub::OnSetBPM.Add(this, &BeatPulse::SetBPM);
}

void BeatPulse::SetBPM(float _bpm, float) {
    constexpr float LONGEST_FLASH = 0.3f;
    // At 120 BPM a beat lasts 0.5 s, so the cap of 0.3 s holds; above 200 BPM the beat is shorter
    // than that and sets the length.
    PulsingTween().SetDuration(std::min(60 / _bpm, LONGEST_FLASH) * ShareOfFlash());
    PulsingTween().SetCurve({{{0, 0, 0, 0}, {0.5f, 1, 1, 1}, {1, 0, 0, 0}}});
}

void BeatPulse::Play() {
    PulsingTween().ResetToBeginning();
    PulsingTween().PlayForward();
}

Tween& InGame_Lamp::PulsingTween() const {
    return *m_LampAlpha;
}

Tween& KeynoteBar_Ani::PulsingTween() const {
    return *m_BaseScale;
}
