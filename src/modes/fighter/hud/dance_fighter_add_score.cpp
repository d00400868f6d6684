/*
 * Counts a label from an old score to a new one, a point every 0.2 seconds. SetScore starts the
 * run, and OnFrame drives both the count and the glow.
 */
#include "modes/fighter/hud/dance_fighter_add_score.h"

#include "core/texts/text_format.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"

REFLECT(Dancefighter_AddScore, Component, FIELDS(m_label))

void Dancefighter_AddScore::SetScore(int prev, int cur) {
    if (prev == cur) return;
    m_shown = prev;
    m_target = cur;
    m_time = m_glows = 0;
    m_isPlay = true;
    ShowNumber();
}

void Dancefighter_AddScore::ShowNumber() {
    m_label->SetText(FillText("{0:#,##0}", m_shown));
}

void Dancefighter_AddScore::OnFrame() {
    constexpr float SCORE_DELAY = 0.2f;
    if (!m_isPlay) return;
    if ((m_time += Time::Delta()) >= SCORE_DELAY) {
        m_time = 0;
        // Ends one step past the target and then goes back to it: from 3 to 5 the label shows 4, 5
        // and 5 again.
        m_isPlay = ++m_shown <= m_target;
        if (!m_isPlay) m_shown = m_target;
        ShowNumber();
    }
    Glow();
}

void Dancefighter_AddScore::Glow() {
    constexpr float STRONGEST = 0.5f;
    m_glows = std::fmod(m_glows + Time::Delta(), 2 * STRONGEST);
    Color color = m_label->EffectColor();
    // Rises from 0 to 0.5 and falls again within a second: 0.25 at both 0.25 and 0.75 seconds.
    color.a = m_isPlay ? STRONGEST - std::abs(m_glows - STRONGEST) : 0;
    m_label->SetEffectColor(color);
}
