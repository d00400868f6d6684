/*
 * Plays the experience of a tap into the bar in small steps. OnClick blocks the touch box and
 * starts Fill, which calls Add for each step; Add carries the surplus into the next levels, and
 * Show redraws. The total in m_Exp is raised once, at the end of Fill.
 */
#include "core/widgets/progressbar_increase.h"

#include "data/tables/binary_data_reader.h"
#include "platform/audio/audio_source.h"
#include "platform/device/culture.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/touch_box.h"

REFLECT(ProgressbarIncrease, Component, FIELDS(AddExp, Audio), METHODS(OnClick))

void ProgressbarIncrease::OnCreate() {
    m_ExpProgressBar = Object().GetInChildren<ProgressBar>(true);
    auto label = [this](const char* name) {
        Ref<SceneObject> object = Object().FindChild(name);
        return object ? object->Get<Label>() : nullptr;
    };
    m_ExpLabel = label("exp");
    m_LevelLabel = label("level");
    m_inLevel = m_Exp - BinaryDataReader::GetExp(m_Level);
    Show();
}

int ProgressbarIncrease::Span() const {
    return BinaryDataReader::GetExp(m_Level + 1) - BinaryDataReader::GetExp(m_Level);
}

void ProgressbarIncrease::Show() {
    int span = Span();
    // A level without a span shows a full bar, which also avoids a division by zero.
    if (m_ExpProgressBar) m_ExpProgressBar->Set(span > 0 ? float(m_inLevel) / float(span) : 1);
    if (m_ExpLabel) m_ExpLabel->SetText(Culture::Grouped(int64_t(m_inLevel)) + "/" + Culture::Grouped(int64_t(span)));
    if (m_LevelLabel) m_LevelLabel->SetText(std::to_string(m_Level));
}

// One call can pass several levels: with spans of 10 and 20, adding 35 from 0 leaves 5 two levels
// up. The test for a positive span also keeps the loop from running forever.
void ProgressbarIncrease::Add(int experience) {
    m_inLevel += experience;
    // The last level has no end.
    while (Span() > 0 && m_inLevel >= Span()) m_inLevel -= Span(), ++m_Level;
    Show();
}

void ProgressbarIncrease::OnClick() {
    if (Audio) Audio->Play();
    if (auto box = Object().Get<TouchBox>()) box->SetEnabled(false);
    Fill();
}

Routine ProgressbarIncrease::Fill() {
    constexpr int STEPS = 20;
    for (int i = 0; i < STEPS; ++i) {
        co_await Seconds(0.05);
        Add(AddExp / STEPS);
    }
    // What the division drops: 107 gives twenty steps of 5, then 7.
    Add(AddExp % STEPS);
    m_Exp += AddExp;
    if (auto box = Object().Get<TouchBox>()) box->SetEnabled(true);
}
