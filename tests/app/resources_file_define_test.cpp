/*
 * Compares the picture names built from numbers, teams and flags with the names expected, mostly
 * at the edges of each range. One table holds all the calls, and a single loop checks them.
 */
#include "app/resources_file_define.h"

#include <gtest/gtest.h>

#include "room/room_types.h"

using Names = ResourcesFileDefine;

// Pictures are drawn for these names: where numbers end, the plainest one stands in.
TEST(ResourceNames, NumbersBecomePicturesWithinTheirRange) {
    // Some functions count from 0: RandomBPM(7) gives picture 08, and 8 is past the end and falls
    // back to 01. JellyRank counts from 1, and a rank out of range loses its team colour too, so 7
    // for TEAM_B gives the red first place. Other functions answer with an empty name or "none"
    // instead. The score of 4000000000 doesn't fit into a signed 32-bit number.
    const std::pair<std::string, const char*> cases[] = {
        {Names::DailyChallenge::SetDJiconNomal(9), "chlg_dj09_normal"},
        {Names::DailyChallenge::SetDJiconNomal(10), "chlg_dj10_normal"},
        {Names::ModeSetting::RandomBPM(0), "wsetting_random_set_bpm_01"},
        {Names::ModeSetting::RandomBPM(7), "wsetting_random_set_bpm_08"},
        {Names::ModeSetting::RandomBPM(8), "wsetting_random_set_bpm_01"},
        {Names::ModeSetting::RandomLevel(-1), "wsetting_random_set_level_01"},
        {Names::ModeSetting::Label("hot"), "wsetting_music_tag_hot"},
        {Names::ModeSetting::Label("old"), "none"},
        {Names::Ingame_SMTB::GetSMTB_BeatBoardString(10), "smtb_board_num9"},
        {Names::Ingame_SMTB::GetSMTB_BeatScoreString(3, true), "rank_combo_num3_yellow"},
        {Names::Ingame_SoloRank::GetSoloRankNumString(10), "solorank_num_0"},
        {Names::Ingame_Result::GetRankString(7), "result_cha_place01"},
        {Names::Ingame_Result::GetScoreNumString(4000000000), "result_score_total_0"},
        {Names::Tooltip::OffSprite(2), ""},
        {Names::Tooltip::PressSprite(8), "popup_character_btn10pet_click"},
        {Names::Tooltip::OnSprite(-1), ""},
        {Names::JellyRank(1, TEAM::TEAM_A, false), "jelly_rank_survival_red_pos01"},
        {Names::JellyRank(2, TEAM::TEAM_B, false), "rank_survival_blue_pos02"},
        {Names::JellyRank(7, TEAM::TEAM_B, false), "rank_survival_red_pos01"},
        {Names::JellyRank(1, TEAM::TEAM_B, true), "rank_survival_out"},
        {Names::InGame_TS_Classic::Rank(1, TEAM::TEAM_B, false), "rank_survival_blue_pos01"},
        {Names::InGame_TS_Classic::GetTrophy(6), "teamsv_scoreboard_trophy_7f"},
        {Names::RankingMatch::GetGroupBadge(10), "rankplay_group_01_diamond01"},
        {Names::Judge_Classic::HeadJudge(7), "head_all_crazy"},
        {Names::InGame_Classic::Rank(99), "rank_other_pos99"},
        {Resources_Shop::BuyingOption::GetText(0), "item_popup_coupon_slot_numfree"},
        {Resources_Shop::BuyingOption::GetText(4), ""},
    };
    // A mismatch doesn't end the loop, so one run reports every wrong name.
    for (const auto& [name, expected] : cases) EXPECT_EQ(name, expected);
}
