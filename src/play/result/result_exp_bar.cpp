/*
 * Animates the experience bar with a coroutine: Show sets name and level, iProgressExpbar adds the
 * gain in 20 steps of 0.05 s, about one second, and ShowGain redraws after each. EnterLevel
 * computes the span of m_level, so it has to run again whenever m_level changes.
 */
#include "play/result/result_exp_bar.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "data/tables/binary_data_reader.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"

REFLECT(Result_ExpBar, Component, FIELDS(m_Nickname, m_NowExp, m_NextExp, m_ExpProgressBar))

void Result_ExpBar::Show(const std::string& name, int level, int gained) {
    m_name = name;
    m_level = level;
    m_Nickname->SetText(level == 0 ? name : fmt::format("Lv. {} {}", level, name));
    if (level != 0) iProgressExpbar(gained);
}

Routine Result_ExpBar::iProgressExpbar(int gained) {
    constexpr int STEPS = 20;
    if (!EnterLevel()) co_return;
    m_before = PlayerInfo::Inst()->m_Exp - BinaryDataReader::GetExp(m_level);
    m_ExpProgressBar->Set(float(m_before) / float(m_span));
    for (int step = 1; step <= STEPS; ++step) {
        co_await Seconds(0.05);
        if (!ShowGain(double(gained) * step / STEPS)) co_return;
    }
}

bool Result_ExpBar::EnterLevel() {
    int next = BinaryDataReader::GetExp(m_level + 1);
    m_span = next - BinaryDataReader::GetExp(m_level);
    // A negative figure for the next level, or one that does not grow, marks the last level. The
    // test also keeps m_span positive for the divisions.
    if (next >= 0 && m_span > 0) return true;
    m_ExpProgressBar->Set(1);
    m_NowExp->SetText("Max");
    m_NextExp->SetText("Max");
    return false;
}

bool Result_ExpBar::ShowGain(double gained) {
    if (m_before + gained >= m_span) {
        // The old span has to be taken off before EnterLevel replaces it. With 80 of 100 and a
        // gain of 50, step 8 reaches 100, m_before becomes -20, and the next level ends at 30.
        m_before -= m_span;
        m_Nickname->SetText(fmt::format("Lv. {}. {}", ++m_level, m_name));
        if (!EnterLevel()) return false;
    }
    double current = m_before + gained;
    m_ExpProgressBar->Set(float(current) / float(m_span));
    m_NowExp->SetText(CustomFunction::ConvertToStringWithComma(int(std::nearbyint(current))));
    m_NextExp->SetText(CustomFunction::ConvertToStringWithComma(m_span));
    return true;
}
