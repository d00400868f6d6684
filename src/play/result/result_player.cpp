/*
 * Spreads the local player's result over the widgets of one panel. SetGameMode comes first, since
 * the judge gauge needs the mode before its tally; then SetInfo fills the panel from a row, or
 * SetInfo_Observer the parts that need none. The experience bar and the judge gauge animate by
 * themselves afterwards, while rank, magic and tags are set at once.
 */
#include "play/result/result_player.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_texts.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "play/result/record_gauge.h"
#include "play/result/result_exp_bar.h"
#include "play/result/result_judge_gauge.h"
#include "play/result/result_player_score.h"

REFLECT(Result_Player, Component,
        FIELDS(m_RankSprite, m_WinnerTeam, m_RecordSprite, m_ExpBar, m_NowMaigic, m_NextMaigic, m_MaigicProgressBar,
               m_PlayerScore, m_JudgeGauge, m_RecordGauge, m_ExpBonus, m_BeatBonus, m_MagicBonus, m_CoupleBonus,
               m_FamBonus, m_PremiumBonus))

void Result_Player::SetGameMode(GAMEMODE mode) {
    // A quiz hides the whole panel and returns before the judge gauge gets a mode.
    if (CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::QUIZ) return Object().SetActive(false);
    // A mode that is neither TEAM nor INDIVIDUAL leaves the winner picture's alpha as it is.
    GAMEMODE_TEAM teams = CustomFunction::GetModeTeam(mode);
    if (teams == GAMEMODE_TEAM::TEAM) m_WinnerTeam->SetAlpha(1);
    if (teams == GAMEMODE_TEAM::INDIVIDUAL) m_WinnerTeam->SetAlpha(0);
    m_JudgeGauge->SetMode(mode);
}

void Result_Player::SetInfo(const ResultSlot& row, const PlayTally& tally, TEAM winner) {
    constexpr const char* WINNERS[] = {"", "result_score_win_red", "result_score_win_blue", "result_score_win_green"};
    ShowRank(row.Rank);
    m_ExpBar->Show(row.Name, row.Level, row.Exp);
    m_PlayerScore->SetScore(row.Score, false);
    ShowMagic(row.MagicGauge);
    m_JudgeGauge->SetDate(tally);
    m_RecordGauge->SetTotalScore(row.Score);
    ShowTags(row);
    // The range keeps NONE and other values away from the array, which is indexed by the TEAM
    // value; for those the picture stays as it was.
    if (winner >= TEAM::TEAM_A && winner <= TEAM::TEAM_C) m_WinnerTeam->SetSpriteName(WINNERS[int(winner)]);
}

// There is no row here, so name, level and score come from PlayerInfo. With a gain of 0 the
// experience bar stays at its current value; magic, tags and record gauge are not touched.
void Result_Player::SetInfo_Observer(const PlayTally& tally) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    ShowRank(0);
    m_ExpBar->Show(player.m_Nickname, player.m_Level, 0);
    m_PlayerScore->SetScore(player.ObserverScore, false);
    m_JudgeGauge->SetDate(tally);
}

void Result_Player::ShowRank(int rank) {
    m_RankSprite->SetAlpha(1);
    m_RankSprite->SetSpriteName(ResourcesFileDefine::Ingame_Result::GetRankString(rank));
}

void Result_Player::ShowMagic(uint32_t gauge) {
    constexpr int FULL = 1000;
    m_NowMaigic->SetText(CustomFunction::ConvertToStringWithComma(gauge));
    m_NextMaigic->SetText(CustomFunction::ConvertToStringWithComma(FULL));
    // A gauge of 250 fills a quarter of the bar, one of 1000 all of it.
    m_MaigicProgressBar->Set(float(gauge) / FULL);
}

void Result_Player::ShowTags(const ResultSlot& row) {
    using enum ResultFlag;
    // A score of 0 shows no tag even with a record flag; with both flags the top record wins.
    bool isRecord = row.Score != 0 && (row.Has(TopRecord) || row.Has(PersonalBest));
    m_RecordSprite->SetAlpha(isRecord);
    if (isRecord)
        m_RecordSprite->SetSpriteName(row.Has(TopRecord) ? "result_score_graph_tag_top"
                                                         : "result_score_graph_tag_mybest");

    auto light = [](Ref<Sprite> tag, std::string name, bool isOn) { tag->SetSpriteName(name + (isOn ? "_on" : "")); };
    light(m_ExpBonus, "result_stag_01exp", row.Has(ExpBonus));
    light(m_BeatBonus, "result_stag_02beat", row.Has(BeatBonus));
    light(m_MagicBonus, "result_stag_03magic", row.Has(MagicBonus) || row.Has(Magic));
    light(m_CoupleBonus, "result_stag_04couple", row.Has(CoupleBonus));
    light(m_FamBonus, "result_stag_05fam", row.Has(FamBonus));
    light(m_PremiumBonus, "result_stag_06premium", row.Has(PremiumBonus));
}

void Result_Player::NewRecord(const ResultSlot& row) {
    m_RecordGauge->NewRecord(row);
}

void Result_Player::DisableRankSprite() {
    // Lasts until the next ShowRank, which sets the alpha to 1 again, so this call belongs after
    // SetInfo.
    m_RankSprite->SetAlpha(0);
}

void Result_Player::DisbleRecordStarSprite() {
    m_RecordGauge->HideStars();
}

bool Result_Player::m_Wait() const {
    return m_JudgeGauge->m_Wait();
}
