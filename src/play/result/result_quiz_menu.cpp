/*
 * Fills the panel from one player's row and the game's QuizResultData. SetInfo sets the gauge and
 * the answer marks whatever the mode, then lets the mode's row decide which of three panels is
 * active, or none. ShowStatistics and ShowStakes fill two of those panels, and the bridge's two
 * labels are filled in place. A null row is allowed on each of these paths.
 */
#include "play/result/result_quiz_menu.h"

#include "core/rules/game_mode.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "play/result/result_slot.h"
#include "play/row/mode_row.h"

REFLECT(Result_QuizMenu, Component,
        FIELDS(m_goSustatisticsState, m_goRudevaBridgeState, m_goDiceOfFateState, m_spResultStates, m_rightAnswers,
               m_speeds, m_lbRudevaBridge_MaxLevel, m_lbRudevaBridge_RoundLevel, m_lbDiceOfFate_Prize,
               m_lbDiceOfFate_Admission, m_lbDiceOfFate_Total, m_spDiceOfFate_Icon, m_MaigicProgressBar))

void Result_QuizMenu::SetInfo(const ResultSlot* info, QuizResultData quizResult) {
    constexpr float FULL = 1000;
    // A gauge of 250 gives 0.25, and without a row the bar is empty.
    m_MaigicProgressBar->Set(info ? float(info->MagicGauge) / FULL : 0);
    for (size_t question = 0; question < m_spResultStates.size(); ++question) {
        // With 3 answers and 5 marks, the last two marks get the neutral bar. Answers beyond the
        // number of marks aren't shown.
        bool wasAsked = question < quizResult.states.size();
        m_spResultStates[question]->SetSpriteName(!wasAsked                     ? "result_bridge_bar"
                                                  : quizResult.states[question] ? "result_tag_o"
                                                                                : "result_tag_x");
        m_spResultStates[question]->MakePixelPerfect();
    }

    using enum ModeResult::OwnGame;
    // A mode without a row gets the default one, whose ownGame is None, so all three panels go
    // off.
    ModeResult::OwnGame game = ModeRow::Of(quizResult.nowGameMode).result.ownGame;
    m_goSustatisticsState->SetActive(game == Answers);
    m_goRudevaBridgeState->SetActive(game == Bridge);
    m_goDiceOfFateState->SetActive(game == Stakes);
    if (game == Answers) ShowStatistics(quizResult);
    if (game == Bridge) {
        m_lbRudevaBridge_MaxLevel->SetText(fmt::format("{}단계", quizResult.maxLevel));
        m_lbRudevaBridge_RoundLevel->SetText(fmt::format("{}단계", quizResult.roundLevel));
    }
    if (game == Stakes) ShowStakes(info, quizResult);
}

// Result() works on the copy that SetInfo took by value, not on the caller's object. The loop
// counts m_rightAnswers but also indexes m_speeds, which needs at least as many labels.
void Result_QuizMenu::ShowStatistics(QuizResultData& result) {
    result.Result();
    for (size_t kind = 0; kind < m_rightAnswers.size(); ++kind) {
        bool isCounted = kind < result.typeCount.size();
        m_rightAnswers[kind]->SetText(isCounted ? fmt::format("{}%", result.rightAnswerSustatistics[kind]) : "-");
        // At most two decimals, and none that say nothing.
        float seconds = isCounted ? std::round(result.speedSustatistics[kind] * 100) / 100 : 0;
        // For example, 2.498 becomes 249.8, then 250, then 2.5, and reads "2.5sec".
        m_speeds[kind]->SetText(isCounted ? fmt::format("{:g}sec", seconds) : "-");
    }
}

void Result_QuizMenu::ShowStakes(const ResultSlot* info, const QuizResultData& result) {
    const ModeResult& mode = ModeRow::Of(result.nowGameMode).result;
    // Without a fixed entry, a prize of 300 and a total of 200 give an entry of -100.
    int prize = result.dicePrize, total = result.diceTotal, entry = mode.entry.value_or(total - prize);
    // Here a spectator gets zeros, and whoever isn't first gets the total as a loss in both
    // places: 200 turns the entry and the total into -200.
    if (mode.loserPaysTotal) {
        if (!info)
            prize = entry = total = 0;
        else if (info->Rank != 1)
            entry = total = -total;
    }
    for (auto [label, amount] : {std::pair{m_lbDiceOfFate_Prize, prize}, {m_lbDiceOfFate_Admission, entry}}) {
        // The parent goes with the label, so prize and entry appear or vanish together while the
        // total stays.
        label->Object().Parent()->SetActive(mode.showsEntry);
        label->SetText(std::to_string(amount));
    }
    m_lbDiceOfFate_Total->SetText(std::to_string(total));
    m_spDiceOfFate_Icon->SetSpriteName(result.goodsType == DiceGoodsType::Gold ? "result_tag_gold" : "result_tag_beat");
}
