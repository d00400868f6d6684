/*
 * Turns a tally of grades into bars that fill over time and a closing mark. SetDate computes the
 * shares, picks the mark and starts the run; OnFrame moves the bars and, once they all stand at
 * their share, shows the mark and ends the run. SetMode has to come before SetDate, which judges
 * by m_Mode. Without grades, or while inactive, no run starts and the mark stays as it was.
 */
#include "play/result/result_judge_gauge.h"

#include <numeric>

#include "core/rules/custom_function_modes.h"
#include "platform/device/settings.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"

REFLECT(Result_JudgeGauge, Component, FIELDS(m_Sliders, m_All))

static uint32_t GradeCount(const PlayTally& tally) {
    return std::accumulate(tally.grades.begin(), tally.grades.end(), 0u);
}

Result_JudgeGauge::AllType Result_JudgeGauge::MarkOf(GAMEMODE mode, const PlayTally& tally) {
    uint32_t total = GradeCount(tally);
    if (total == 0) return AllType::NONE;
    GAMEMODE_TYPE style = CustomFunction::GetModeType(mode);
    if (style == GAMEMODE_TYPE::CLASSIC) {
        if (tally.grades[0] == total) return AllType::WOW;
        if (Settings::GetInt("AllCombo_Classic") == 1) return AllType::ALLCOMBO;
    } else if (style == GAMEMODE_TYPE::BUBBLE) {
        // From the strictest down, as the first match wins: 90 and 10 of 100 in the two best
        // grades miss CRAZY but give WOW, even with a full combo.
        if (tally.grades[0] == total) return AllType::CRAZY;
        if (tally.grades[0] + tally.grades[1] == total) return AllType::WOW;
        if (tally.maxCombo == total) return AllType::ALLCOMBO;
    }
    return AllType::NONE;
}

void Result_JudgeGauge::SetDate(const PlayTally& tally) {
    uint32_t total = GradeCount(tally);
    for (size_t grade = 0; grade < m_shares.size(); ++grade) {
        m_shares[grade] = total > 0 ? float(tally.grades[grade]) / float(total) : 0;
        Ref<Label> label = m_Sliders.at(grade)->Object().GetInChildren<Label>(true);
        // Each share is rounded by itself, so the labels need not add up to 100: three equal
        // grades give 33% each.
        label->SetText(fmt::format("{}%", std::lrint(m_shares[grade] * 100)));
    }
    m_AllType = MarkOf(m_Mode, tally);
    m_isPlay = total > 0 && IsActive();
}

void Result_JudgeGauge::OnFrame() {
    constexpr float BARS_A_SECOND = 0.5f;
    if (!m_isPlay) return;
    bool isFull = true;
    for (size_t grade = 0; grade < m_shares.size(); ++grade) {
        ProgressBar& bar = *m_Sliders[grade];
        if (bar.Value() == m_shares[grade]) continue;
        // Clamping lands the bar on exactly the share, as the equality test above needs. A share
        // of 0.8 takes about 1.6 s from empty.
        bar.Set(std::min(bar.Value() + Time::Delta() * BARS_A_SECOND, m_shares[grade]));
        isFull = false;
    }
    if (!isFull) return;
    ShowMark();
    m_isPlay = false;
}

void Result_JudgeGauge::ShowMark() {
    constexpr const char* MARKS[] = {"", "result_judge_resutl_crazy", "result_judge_resutl_wow",
                                     "result_judge_resutl_combo"};
    // Indexed by AllType, so the names have to follow the enum's order.
    m_All->SetSpriteName(MARKS[int(m_AllType)]);
    m_All->SetAlpha(m_AllType != AllType::NONE);
    if (m_AllType != AllType::NONE) m_All->MakePixelPerfect();
}
