#include "play/result/result_quiz_menu.h"

#include "core/rules/game_mode.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "play/result/result_slot.h"

REFLECT(Result_QuizMenu, Component,
        FIELDS(m_goSustatisticsState, m_goRudevaBridgeState, m_goDiceOfFateState, m_spResultStates, m_rightAnswers,
               m_speeds, m_lbRudevaBridge_MaxLevel, m_lbRudevaBridge_RoundLevel, m_lbDiceOfFate_Prize,
               m_lbDiceOfFate_Admission, m_lbDiceOfFate_Total, m_spDiceOfFate_Icon, m_MaigicProgressBar))

void Result_QuizMenu::SetInfo(const ResultSlot* info, QuizResultData quizResult) {
    constexpr float FULL = 1000;
    m_MaigicProgressBar->Set(info ? float(info->MagicGauge) / FULL : 0);
    for (size_t question = 0; question < m_spResultStates.size(); ++question) {
        bool wasAsked = question < quizResult.states.size();
        m_spResultStates[question]->SetSpriteName(!wasAsked                     ? "result_bridge_bar"
                                                  : quizResult.states[question] ? "result_tag_o"
                                                                                : "result_tag_x");
        m_spResultStates[question]->MakePixelPerfect();
    }

    using enum GAMEMODE;
    GAMEMODE mode = quizResult.nowGameMode;
    constexpr GAMEMODE WITH_STAKES[] = {QUIZ_DICE_GOLD, QUIZ_DICE_BEAT, QUIZ_YUT_GOLD,  QUIZ_YUT_BEAT,
                                        QUIZ_LIAR_GOLD, QUIZ_ZOO_GOLD,  QUIZ_SUIKA_GOLD};
    m_goSustatisticsState->SetActive(mode == QUIZ_KING);
    m_goRudevaBridgeState->SetActive(mode == QUIZ_RUDEVABRIDGE);
    m_goDiceOfFateState->SetActive(std::ranges::count(WITH_STAKES, mode) > 0);
    if (mode == QUIZ_KING) ShowStatistics(quizResult);
    if (mode == QUIZ_RUDEVABRIDGE) {
        m_lbRudevaBridge_MaxLevel->SetText(fmt::format("{}단계", quizResult.maxLevel));
        m_lbRudevaBridge_RoundLevel->SetText(fmt::format("{}단계", quizResult.roundLevel));
    }
    if (m_goDiceOfFateState->IsActive()) ShowStakes(info, quizResult);
}

void Result_QuizMenu::ShowStatistics(QuizResultData& result) {
    result.Result();
    for (size_t kind = 0; kind < m_rightAnswers.size(); ++kind) {
        bool isCounted = kind < result.typeCount.size();
        m_rightAnswers[kind]->SetText(isCounted ? fmt::format("{}%", result.rightAnswerSustatistics[kind]) : "-");
        // At most two decimals, and none that say nothing.
        float seconds = isCounted ? std::round(result.speedSustatistics[kind] * 100) / 100 : 0;
        m_speeds[kind]->SetText(isCounted ? fmt::format("{:g}sec", seconds) : "-");
    }
}

void Result_QuizMenu::ShowStakes(const ResultSlot* info, const QuizResultData& result) {
    using enum GAMEMODE;
    int prize = result.dicePrize, total = result.diceTotal, entry = total - prize;
    GAMEMODE mode = result.nowGameMode;
    if (mode == QUIZ_SUIKA_GOLD) entry = -MERGE_GAME_FEE;
    if (mode == QUIZ_YUT_GOLD || mode == QUIZ_YUT_BEAT) {
        if (!info)
            prize = entry = total = 0;
        else if (info->Rank != 1)
            entry = total = -total;
    }
    for (auto [label, amount] : {std::pair{m_lbDiceOfFate_Prize, prize}, {m_lbDiceOfFate_Admission, entry}}) {
        label->Object().Parent()->SetActive(mode != QUIZ_LIAR_GOLD);
        label->SetText(std::to_string(amount));
    }
    m_lbDiceOfFate_Total->SetText(std::to_string(total));
    m_spDiceOfFate_Icon->SetSpriteName(result.goodsType == DiceGoodsType::Gold ? "result_tag_gold" : "result_tag_beat");
}
