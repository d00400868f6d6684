/*
 * Turns ranks, levels, judgements and enum values into the names of pictures, and a few of them
 * into texts or colours. The functions keep no state, so equal input gives equal names. Numbers go
 * through NumberedName or index a fixed table, and most of the work lies in the limits: a value
 * outside them gets a fallback picture or an empty name. The names must match the pictures
 * exactly, padding included.
 */
#include "app/resources_file_define.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/culture.h"
#include "room/room_types.h"
#include "social/chat_types.h"

// A picture's name with its number, if that lies between the first and the last; else the number `other`.
static std::string NumberedName(fmt::format_string<int> name, int64_t number, int first, int last, int other) {
    // The number arrives as int64_t, so a large uint32_t or an int raised by one is compared at
    // its true value and narrowed only once it is known to fit. `other` is used as it is and may
    // lie outside the limits. For limits 1 to 6 and a fallback of 1, 4 stays 4 and 9 becomes 1.
    return fmt::format(name, first <= number && number <= last ? int(number) : other);
}

static std::string TeamRank(int rank, TEAM team, bool isOut) {
    // Being out comes first and hides both team and rank. Otherwise rank 2 in TEAM_A gives
    // "rank_survival_red_pos02", and any other team value counts as blue.
    if (isOut) return "rank_survival_out";
    return fmt::format("rank_survival_{}_pos{:02}", team == TEAM::TEAM_A ? "red" : "blue", rank);
}

// First place has a picture of its own, "jelly_rank_survival_red_pos01" for TEAM_A, while 2 and 3
// use the plain team names. Any other rank still in play gets the fixed red name at the end.
std::string ResourcesFileDefine::JellyRank(int rank, TEAM team, bool isOut) {
    if (rank == 1 && !isOut) return "jelly_" + TeamRank(1, team, false);
    if (rank == 2 || rank == 3 || isOut) return TeamRank(rank, team, isOut);
    return "rank_survival_red_pos01";
}

std::string ResourcesFileDefine::RankingMatch::GetGroupBadge(int index) {
    static constexpr const char* badges[] = {RankingBadge_01, RankingBadge_02, RankingBadge_03, RankingBadge_04,
                                             RankingBadge_05, RankingBadge_06, RankingBadge_07, RankingBadge_08,
                                             RankingBadge_09, RankingBadge_10};
    // The index counts from 1 and the table from 0, so 2 picks RankingBadge_02 at position 1.
    // Everything outside 2 to 10 gets the first badge.
    return badges[2 <= index && index <= 10 ? index - 1 : 0];
}

std::string ResourcesFileDefine::Chatting::GetHeadlineString(eHeadlineType type) {
    // The position in this table is the value of eHeadlineType, so both have to keep the same
    // order.
    constexpr TextEnum texts[] = {TextEnum::Shout_Promotion,  TextEnum::Shout_Invitation, TextEnum::Shout_Congrats,
                                  TextEnum::Shout_Cheer,      TextEnum::Shout_Sympathy,   TextEnum::Shout_Encourage,
                                  TextEnum::Shout_Attendance, TextEnum::Shout_General,    TextEnum::Shout_Love,
                                  TextEnum::Shout_Propose};
    // As size_t a negative value would become very large, so the one comparison guards both ends.
    return size_t(type) < std::size(texts) ? TextManager::GetText(texts[size_t(type)]) : "";
}

std::string ResourcesFileDefine::Chatting::GetTextColor(ChatType type) {
    switch (type) {
        case ChatType::Fam:
            return Fam;
        case ChatType::Couple:
            return Couple;
        case ChatType::Whisper:
            return Whisper;
        default:
            return General;
    }
}

std::string ResourcesFileDefine::Chatting::GetTextColor(eTextColorType type) {
    switch (type) {
        case eTextColorType::RED:
            return Red;
        case eTextColorType::YELLOW:
            return Yellow;
        case eTextColorType::GREEN:
            return Green;
        case eTextColorType::BLUE:
            return Blue;
        case eTextColorType::PURPLE:
            return Purple;
        case eTextColorType::WHITE:
            return White;
        default:
            return General;
    }
}

// Stands for one digit: 7 gives "7", but 12 gives "0", so a longer number has to be split up by
// the caller.
std::string ResourcesFileDefine::TitleMatch::GetNumberSprite(uint32_t count) {
    return NumberedName("{}", count, 0, 9, 0);
}

// The index isn't limited here or in the next two, so the caller has to pass one that has a
// picture. 3 gives "chlg_dj03_normal"; the round's name further down has no padding.
std::string ResourcesFileDefine::DailyChallenge::SetDJiconNomal(int index) {
    return fmt::format("chlg_dj{:02}_normal", index);
}
std::string ResourcesFileDefine::DailyChallenge::SetDJiconPass(int index) {
    return fmt::format("chlg_dj{:02}_passed", index);
}
std::string ResourcesFileDefine::DailyChallenge::SetDJiconRound(int index) {
    return fmt::format("chlg_intro_round{}", index);
}

std::string ResourcesFileDefine::RankingUI::GetSlotButton(int index) {
    return NumberedName("ranking_slot_btn_music{:02}", index, 1, 6, 1);
}

// Follows the same index rule as RankingMatch::GetGroupBadge, but looks the badge constants up
// from RankingUI.
std::string ResourcesFileDefine::RankingUI::GetGroupBadge(int index) {
    static constexpr const char* badges[] = {RankingBadge_01, RankingBadge_02, RankingBadge_03, RankingBadge_04,
                                             RankingBadge_05, RankingBadge_06, RankingBadge_07, RankingBadge_08,
                                             RankingBadge_09, RankingBadge_10};
    return badges[2 <= index && index <= 10 ? index - 1 : 0];
}

std::string ResourcesFileDefine::RankingUI::GetLadderName(int ladderRank) {
    // Counts on from the first rank's text, so the ten ladder texts must follow one another in
    // TextEnum. Rank 4 takes the one 3 further on; a rank outside 2 to 10 takes the first.
    return TextManager::GetText(int(TextEnum::Ranking_LadderRank01) +
                                (2 <= ladderRank && ladderRank <= 10 ? ladderRank - 1 : 0));
}

// The index means the same button here, in OffSprite and in PressSprite, so a new one belongs at
// the same place in all three tables, and the limit of 9 has to grow with them. Outside the table
// the name is empty.
std::string ResourcesFileDefine::Tooltip::OnSprite(int index) {
    static constexpr const char* names[] = {info_on,  together_on, addFriend_on, sendLetter_on, emotion_on,
                                            trade_on, block_on,    whisper_on,   pet_on};
    return 0 <= index && index < 9 ? names[index] : "";
}

std::string ResourcesFileDefine::Tooltip::OffSprite(int index) {
    static constexpr const char* names[] = {info_off,  together_off, addFriend_off, sendLetter_off, emotion_off,
                                            trade_off, block_off,    whisper_off,   pet_off};
    return 0 <= index && index < 9 ? names[index] : "";
}

std::string ResourcesFileDefine::Tooltip::PressSprite(int index) {
    static constexpr const char* names[] = {info_press,       together_press, addFriend_press,
                                            sendLetter_press, emotion_press,  trade_press,
                                            block_press,      whisper_press,  pet_press};
    return 0 <= index && index < 9 ? names[index] : "";
}

std::string ResourcesFileDefine::ModeSetting::RandomBPM(int bpm) {
    // The choices count from 0 and the pictures from 1: 3 gives "wsetting_random_set_bpm_04",
    // while -1 and 8 fall back to 01. Widening before the addition keeps the largest int from
    // overflowing.
    return NumberedName("wsetting_random_set_bpm_{:02}", int64_t(bpm) + 1, 2, 8, 1);
}

std::string ResourcesFileDefine::ModeSetting::RandomLevel(int level) {
    // Shifted by one like the BPM, with 15 pictures: 14 gives 15, and 15 falls back to 01.
    return NumberedName("wsetting_random_set_level_{:02}", int64_t(level) + 1, 2, 15, 1);
}

std::string ResourcesFileDefine::ModeSetting::Label(const std::string& str) {
    // Lower case makes the comparison blind to spelling, and is also what the picture's name
    // needs: "HOT" gives "wsetting_music_tag_hot".
    std::string word = Culture::ToLower(str);
    bool isKnown = word == "new" || word == "hot" || word == "event" || word == "random";
    return isKnown ? "wsetting_music_tag_" + word : "none";
}

std::string ResourcesFileDefine::ModeSetting::Level(int level) {
    // The fallback lies outside the limits on purpose of its own name: level 0 or 11 gives
    // "wsetting_music_tag_star00".
    return NumberedName("wsetting_music_tag_star{:02}", level, 1, 10, 0);
}

std::string ResourcesFileDefine::InGame_Classic::GetNum(int num) {
    return NumberedName("rank_combo_num{}", num, 0, 9, 0);
}

std::string ResourcesFileDefine::InGame_Classic::Rank(int rank) {
    // 99 is a special value and must be asked for first, or the limits would turn it into
    // "rank_me_pos01".
    return rank == 99 ? "rank_other_pos99" : NumberedName("rank_me_pos{:02}", rank, 1, 6, 1);
}

// Only 1 and 99 are told apart; every other rank is "fight", so the player at rank 3 gets
// "Monster_rank_me_fight".
std::string ResourcesFileDefine::InGame_Classic::MonsterModeRank(int rank, bool isPlayer) {
    return fmt::format("Monster_rank_{}_{}", isPlayer ? "me" : "other",
                       rank == 1    ? "1st"
                       : rank == 99 ? "dead"
                                    : "fight");
}

std::string ResourcesFileDefine::InGame_TS_Classic::GetTrophy(int index) {
    // The index counts from 0: 0 gives "teamsv_scoreboard_trophy_1f", 6 gives 7f, and 7 is back at
    // 1f.
    return NumberedName("teamsv_scoreboard_trophy_{}f", int64_t(index) + 1, 2, 7, 1);
}

// Differs from JellyRank in first place, which has the plain team name here.
std::string ResourcesFileDefine::InGame_TS_Classic::Rank(int rank, TEAM team, bool isOut) {
    if (isOut || (1 <= rank && rank <= 3)) return TeamRank(rank, team, isOut);
    return "rank_survival_red_pos01";
}

std::string ResourcesFileDefine::Judge_Classic::Beat(int judge) {
    static constexpr const char* names[] = {Beat_Miss, Beat_20, Beat_40, Beat_50, Beat_60,
                                            Beat_70,   Beat_80, Beat_90, Beat_100};
    // 3 picks Beat_50 and 8 picks Beat_100; 0 and everything outside the table count as a miss.
    return names[1 <= judge && judge <= 8 ? judge : 0];
}

std::string ResourcesFileDefine::Judge_Classic::HeadSuccess(bool isSuccess) {
    return isSuccess ? "Jelly_success_small" : "Jelly_fail_small";
}

std::string ResourcesFileDefine::Judge_Classic::HeadJudge(int judge) {
    static constexpr const char* names[] = {"miss", "bad",       "normal",  "cool",
                                            "wow",  "all_combo", "all_wow", "all_crazy"};
    // 5 gives "head_all_combo", and 8 falls back to "head_miss".
    return std::string("head_") + names[1 <= judge && judge <= 7 ? judge : 0];
}

std::string ResourcesFileDefine::Judge_Classic::Judge(bool isBlocked) {
    return isBlocked ? "Monster_outrage_sword_small" : "Monster_outrage_boom_small";
}
std::string ResourcesFileDefine::Judge_Classic::JudgeRuzizoz(bool isBlocked) {
    return isBlocked ? "Monster_outrage_save_small" : "Monster_outrage_electric_small";
}
std::string ResourcesFileDefine::Judge_Classic::JudgeResetRuzizoz(bool isBlocked) {
    return isBlocked ? Reset : "Monster_outrage_electric_small";
}
std::string ResourcesFileDefine::Judge_Classic::JudgeOutrage(bool isBlocked) {
    return isBlocked ? "Monster_outrage_save_small" : "Monster_outrage_boom_small";
}
// An empty name is the answer when nothing was blocked.
std::string ResourcesFileDefine::Judge_Classic::HitTimeJudge(bool isBlocked) {
    return isBlocked ? "Monster_HitTime_Time_electric" : "";
}

std::string ResourcesFileDefine::ItemSelect::GetNum(int num) {
    return NumberedName("item_popup_coupon_slot_num{}", num, 0, 9, 0);
}

// `day` is the number of the choice and not of days: 2 gives ChangeSlot_Day7, whereas 7 lies
// outside and gives an empty name.
std::string ResourcesFileDefine::ItemSelect::GetChangeDay(int day) {
    static constexpr const char* names[] = {"", ChangeSlot_Day1, ChangeSlot_Day7, ChangeSlot_Day30};
    return names[1 <= day && day <= 3 ? day : 0];
}

std::string Resources_Shop::BuyingOption::GetNum(int num) {
    return ResourcesFileDefine::ItemSelect::GetNum(num);
}
std::string Resources_Shop::BuyingOption::GetText(int day) {
    // 0 has to be caught here, because GetChangeDay answers it with an empty name.
    return day == 0 ? Free : ResourcesFileDefine::ItemSelect::GetChangeDay(day);
}

std::string ResourcesFileDefine::Ingame_SoloRank::GetSoloRankNumString(int num) {
    return NumberedName("solorank_num_{}", num, 0, 9, 0);
}

std::string ResourcesFileDefine::Ingame_Result::GetMusicLevelString(int level) {
    return NumberedName("result_song_level_{:02}", level, 1, 10, 1);
}
std::string ResourcesFileDefine::Ingame_Result::GetSlotRankString(int rank) {
    return NumberedName("result_rank_upnum{:02}", rank, 1, 6, 1);
}
std::string ResourcesFileDefine::Ingame_Result::GetRankString(int rank) {
    // Place 0 has a name of its own, "result_cha_place00"; 7 falls back to 01.
    return NumberedName("result_cha_place{:02}", rank, 0, 6, 1);
}
std::string ResourcesFileDefine::Ingame_Result::GetScoreNumString(uint32_t num) {
    return NumberedName("result_score_total_{}", num, 0, 9, 0);
}
std::string ResourcesFileDefine::Ingame_Result::GetLevelNumString(int num) {
    return NumberedName("result_recieve_levelup_num{}", num, 0, 9, 0);
}

std::string ResourcesFileDefine::Ingame_SMTB::GetSMTB_RankString(int rank) {
    return NumberedName("rank_smtb_pos{:02}", rank, 1, 3, 1);
}
std::string ResourcesFileDefine::Ingame_SMTB::GetSMTB_BeatBoardString(int num) {
    // Here the fallback is 9 and not 0, so 10 shows as 9, and so does a negative number.
    return NumberedName("smtb_board_num{}", num, 0, 9, 9);
}
std::string ResourcesFileDefine::Ingame_SMTB::GetSMTB_BeatScoreString(int num, bool isPlayer) {
    // Shares its names with InGame_Classic::GetNum except for the fallback of 9 and the player's
    // suffix: 5 gives "rank_combo_num5_yellow".
    return NumberedName("rank_combo_num{}", num, 0, 9, 9) + (isPlayer ? "_yellow" : "");
}

std::string ResourcesFileDefine::Quiz_Survival::GetRewordString(uint32_t num) {
    return NumberedName("score_prize_{}", num, 0, 9, 0);
}
std::string ResourcesFileDefine::Quiz_Survival::GetUserString(uint32_t num) {
    return NumberedName("score_user_{}", num, 0, 9, 0);
}
