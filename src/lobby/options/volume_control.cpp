/*
 * Keeps one stored volume in step with a slider, two buttons and a percent label. The slider's
 * value is the single source: Percent is worked out from it, and the buttons move it through Step.
 * Init loads the stored number, and nothing is written back until Store is called.
 */
#include "lobby/options/volume_control.h"

#include <algorithm>
#include <cmath>

#include "core/widgets/custom_button_single.h"
#include "platform/device/settings.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"

REFLECT(VolumeControl, Component, FIELDS(m_slider, m_up, m_down, m_percent), METHODS(OnSlide))

static constexpr int FULL_VOLUME = 100, VOLUME_STEP = 10;

void VolumeControl::Init(const std::string& key, Callback<void(float)> onChange) {
    m_key = key;
    m_onChange = std::move(onChange);
    BindButton(*m_up, "option_volume_btn_up", VOLUME_STEP, m_goingUp);
    BindButton(*m_down, "option_volume_btn_down", -VOLUME_STEP, m_goingDown);
    // With false the loaded value isn't told as a change, so OnSlide can't be relied on here and
    // ShowPercent is called by hand. A stored 70 puts the slider at 0.7.
    m_slider->Set(float(Settings::GetInt(key, FULL_VOLUME)) / FULL_VOLUME, false);
    ShowPercent();
}

void VolumeControl::BindButton(CustomButtonSingle& button, const std::string& sprite, int step, Routine& repeat) {
    button.SetSprite(sprite, sprite + "_click", "");
    // The handlers run long after this call, so repeat must refer to a member, not to a local
    // routine.
    button.AddPressEvent({this, [this, step, &repeat] {
                              repeat.Stop();
                              repeat = Repeat(step);
                          }});
    button.AddDepressEvent({this, [&repeat] { repeat.Stop(); }});
    button.AddCancelEvent({this, [&repeat] { repeat.Stop(); }});
}

// Rounded: cut off, 0.8 would come back as 79.
int VolumeControl::Percent() const {
    return int(std::lround(m_slider->Value() * FULL_VOLUME));
}

void VolumeControl::Store() const {
    Settings::SetInt(m_key, Percent());
}

void VolumeControl::OnSlide() {
    ShowPercent();
    m_onChange(m_slider->Value());
}

void VolumeControl::ShowPercent() {
    m_percent->SetText(std::to_string(Percent()) + "%");
}

Routine VolumeControl::Repeat(int step) {
    // It steps first and waits afterwards: 0.3 seconds after each of the first four steps, then
    // 0.1. The loop ends by itself when Step returns false.
    for (int steps = 1; Step(step); ++steps) co_await Seconds(steps < 5 ? 0.3 : steps < 15 ? 0.1 : 0.05);
}

bool VolumeControl::Step(int step) {
    int wanted = Percent() + step;
    // From 95, a step of 10 wants 105, is cut to 100 and returns false. From 90 it reaches 100
    // exactly and returns true, so the next call ends the repeat.
    int percent = std::clamp(wanted, 0, FULL_VOLUME);
    m_slider->Set(float(percent) / FULL_VOLUME);
    return percent == wanted;
}
