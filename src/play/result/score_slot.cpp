/*
 * Shows a score and, apart from it, a gain that pops up, stays and fades. SetScore and AddScore
 * don't affect each other, so a caller that wants both changes must make both calls.
 */
#include "play/result/score_slot.h"

#include "platform/scene/time.h"
#include "platform/ui/label.h"

REFLECT(ScoreSlot, Component, FIELDS(ScoreLabel))

void ScoreSlot::OnStart() {
    Ref<SceneObject> gain = Object().FindChild("Add Score Label");
    m_addScoreLabel = gain ? gain->Get<Label>() : nullptr;
    if (m_addScoreLabel) m_addScoreLabel->SetColor(Color::Hex(0xFFEB04FF));
}

void ScoreSlot::SetScore(uint32_t score) {
    ScoreLabel->SetText(std::to_string(score));
}

void ScoreSlot::SetPlayerSlot() {
    ScoreLabel->SetFontSize(23);
    ScoreLabel->SetSize(98, 34);
}

void ScoreSlot::AddScore(uint32_t gain) {
    // Without the child label, or before OnStart has found it, a gain is dropped.
    if (gain == 0 || !m_addScoreLabel || !IsActive()) return;
    m_addScoreLabel->SetText(fmt::format("+{}", gain));
    m_addScoreLabel->SetAlpha(1);
    StopRoutines();  // the last gain's would hide this one
    ShowGain();
}

Routine ScoreSlot::ShowGain() {
    constexpr float POPPED = 0.1f, FADES = 1.1f, GONE = 1.4f;
    auto age = [start = Time::RealSinceStart()] { return float(Time::RealSinceStart() - start); };
    SceneObject& gain = m_addScoreLabel->Object();
    // The scale falls from 2 to 1, and is 1.5 after 0.05 seconds. The last frame may stop short of
    // 1, hence the line below.
    for (; age() < POPPED; co_await NextFrame()) gain.SetLocalScale(glm::vec3(2 - age() / POPPED));
    gain.SetLocalScale(glm::vec3(1));
    co_await Until([age] { return age() >= FADES; });
    // Halfway, at 1.25 seconds, the alpha is 0.5.
    for (; age() < GONE; co_await NextFrame()) m_addScoreLabel->SetAlpha(1 - (age() - FADES) / (GONE - FADES));
    m_addScoreLabel->SetAlpha(0);
}
