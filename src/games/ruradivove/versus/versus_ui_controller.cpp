/*
 * Keeps and shows the score, combo and judgements of a duel. SetScore does the main work: it
 * counts the judgement and updates the combo, then either hands a miss to the runner and the
 * scene, or adds the points, shows the lane's sign and lets the scene play the effect. The combo
 * has to be updated before the points, which depend on it.
 */
#include "games/ruradivove/versus/versus_ui_controller.h"

#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/lane/lane_chart.h"
#include "games/ruradivove/versus/versus_bars.h"
#include "games/ruradivove/versus/versus_ingame_scene_controller.h"
#include "games/ruradivove/versus/versus_user_controller.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(VersusUIController, Component,
        FIELDS(JudgeSprites, JudgeImage, ComboText, ScoreText, UserNameText, EnumyNameText, UserHp, EnumyHp))

void VersusUIController::OnCreate() {
    IngameCon = Object().GetInParents<VersusIngameSceneController>(true);
    // The heights are read before any judgement has been animated, so that each later move can
    // start from the same place.
    for (size_t i = 0; i < m_signs.size(); ++i) m_signs[i].restHeight = JudgeImage[i]->Object().LocalPosition().y;
}

void VersusUIController::OnStart() {
    auto show = [](Label& label, int64_t level, const std::string& name) {
        label.SetText(fmt::format("LV {}. {}", level, name));
    };
    show(*UserNameText, QVE_SceneManager::Level, QVE_SceneManager::NickName);
    show(*EnumyNameText, QVE_SceneManager::EnumyLevel, QVE_SceneManager::EnumyName);
}

void VersusUIController::Initialize() {
    StopRoutines();
    InitCombo();
    ScoreText->SetText("0");
    for (const Ref<Sprite>& sign : JudgeImage) sign->SetAlpha(0);
    for (const Ref<VersusHealthBarUI>& bar : {UserHp, EnumyHp}) bar->OnInitialize();
}

void VersusUIController::InitCombo() {
    m_comboMove.Stop();
    m_combo = 0;
    ComboText->SetText("0");
}

// None and the miss share code 0, and the codes leave gaps: judgement 3 becomes 3, but 4 becomes
// 6. The table has to grow with JudgeType, whose value is its index.
uint8_t VersusUIController::CodeOf(JudgeType judge) {
    constexpr std::array<uint8_t, 6> CODES = {0, 0, 2, 3, 6, 7};
    return CODES[size_t(judge)];
}

void VersusUIController::SetScore(JudgeType judge, int elapseHP, int score, size_t index, const LaneNote& note) {
    if (judge == JudgeType::None) return;
    // A miss weighs as many counts as elapseHP says; any other judgement of a note counts once,
    // however long it was held.
    m_counts.Add(judge, judge == JudgeType::Miss ? elapseHP : 1);
    if (judge < JudgeType::Cool) {
        InitCombo();
    } else {
        ComboText->SetText(std::to_string(++m_combo));
        m_comboMove.Stop();
        m_comboMove = HudMoves::PopCombo(*this, {&ComboText->Object()});
    }
    auto count = uint16_t(note.length);
    // A miss leaves here, without points, sign or effect. The scene knows the note by its index +
    // 1.
    if (judge == JudgeType::Miss) {
        IngameCon->Runner().MissKeynoteParticle(index, note.lane, count);
        return IngameCon->ReqGameMode(uint16_t(index + 1), CodeOf(judge), count);
    }
    // The combo already includes this note, or is 0 if the judgement was below Cool.
    m_score += Scoring::WithCombo(Scoring::Share(judge, score), m_combo);
    ScoreText->SetText(std::to_string(m_score));
    Ref<Sprite> image = JudgeImage[size_t(note.lane)];
    Sign& sign = m_signs[size_t(note.lane)];
    // The sprite names begin with the miss, whose value is 1, hence the - 1. None has returned at
    // the top, so the index cannot drop below 0.
    image->SetSpriteName(JudgeSprites[size_t(judge) - 1]);
    sign.move.Stop();
    // The move gets the stored rest height, because a sign whose former move was just stopped may
    // stand anywhere on its way.
    sign.move = HudMoves::ShowJudgement(*this, image, sign.restHeight);
    IngameCon->PlayEffect(index, note.lane, CodeOf(judge), count);
}
