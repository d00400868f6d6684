/*
 * Shows a number either as text or digit by digit in sprites, with commas and an optional minus.
 * The one-argument SetScore writes text; the other does so just for modes that count seconds, and
 * otherwise clears the sprites through Init first, so that no digits of a longer score stay
 * behind.
 */
#include "play/result/result_player_score.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "platform/scene/log.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_result.h"

REFLECT(Result_Player_Score, Component, FIELDS(m_ScoreNum, m_Comma, m_minus, m_Text))

void Result_Player_Score::Init() {
    for (Ref<Sprite> digit : m_ScoreNum) digit->SetSpriteName("");
    for (Ref<Sprite> comma : m_Comma) comma->SetSpriteName("");
    if (m_minus) m_minus->SetEnabled(false);
}

void Result_Player_Score::SetScore(int value) {
    m_Text->SetText(std::to_string(value));
}

void Result_Player_Score::SetScore(uint32_t score, bool isNegative) {
    using Names = ResourcesFileDefine::Ingame_Result;
    if (ModeResult::Current().countsSeconds) return m_Text->SetText(score == 0 ? "0초" : fmt::format("+{}초", score));

    Init();
    size_t shown = 0;
    // The body runs at least once, so a score of 0 still shows one digit. For 1234 it places 4, 3
    // and 2, then m_Comma[0] and the 1.
    do {
        // With more digits than sprites, only the lowest ones are shown.
        if (shown == m_ScoreNum.size()) {
            Log::Error("Score Length Over!! - m_ScoreNum.Length : {}, Score : {}", shown, score);
            break;
        }
        if (shown > 0 && shown % 3 == 0) m_Comma.at(shown / 3 - 1)->SetSpriteName(Names::ScoreNum_Comma);
        m_ScoreNum[shown++]->SetSpriteName(Names::GetScoreNumString(score % 10));
        score /= 10;
    } while (score > 0);
    if (isNegative && m_minus) ShowMinusBefore(*m_ScoreNum.at(shown - 1));
}

void Result_Player_Score::ShowMinusBefore(const Sprite& digit) {
    // Half of each width, rounded up: widths of 30 and 21 give 15 + 11 = 26, and the minus goes
    // that far to the left of the leading digit.
    int distance = (digit.Width() + 1) / 2 + (m_minus->Width() + 1) / 2;
    m_minus->Object().SetLocalPosition(digit.Object().LocalPosition() - glm::vec3(distance, 0, 0));
    m_minus->SetEnabled(true);
}
