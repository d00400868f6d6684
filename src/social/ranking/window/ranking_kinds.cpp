/*
 * Turns the rows that RankingManager keeps into lines of named texts and sprites, one form for all
 * kinds of ranking. RankingKind::Of finds the table entry for a type; its lines function fetches
 * the ranking from the manager at each call and sends every row through the line builder of its
 * kind. The builders share the helpers at the top for place, points, movement and gender.
 */
#include "social/ranking/window/ranking_kinds.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/culture.h"
#include "social/ranking/ranking_manager.h"

using Names = ResourcesFileDefine::RankingUI;
using Lines = RankingListWrap::Lines;

namespace {

// ---- What several kinds have in common

void ShowPlace(RankingLine& line, int rank) {
    // The first three places get a picture and no number: 2 gives ranking_tag_palce2, while 4
    // gives the text 4. A rank of 0 is shown as a dash.
    if (rank >= 1 && rank <= 3)
        line.sprites.emplace_back("RankEffect", fmt::format("ranking_tag_palce{}", rank));
    else
        line.texts.emplace_back("Rank", rank == 0 ? "-" : std::to_string(rank));
}

void ShowPoints(RankingLine& line, int64_t value, const char* sprite) {
    line.texts.emplace_back("Point", CustomFunction::ConvertToKillobyteStringWithComma(value));
    line.sprites.emplace_back("PointSprite", sprite);
}

// By how many places, if any.
std::string ShowMove(RankingLine& line, int now, int before) {
    // A smaller number is the better place, so going from 7 to 4 is Chart_Up and returns 3.
    // Without a move the returned text is empty.
    line.sprites.emplace_back("Fluctuation", now == before  ? Names::Chart_None
                                             : now < before ? Names::Chart_Up
                                                            : Names::Chart_Down);
    return now == before ? "" : std::to_string(std::abs(now - before));
}

// Only the first fifty are followed. Who wasn't among them before is new there.
void ShowFluctuation(RankingLine& line, int now, int before) {
    constexpr int FOLLOWED = 50;
    // With now at 12, a before of 80 or 0 is shown as new; with now at 60 there is no movement to
    // show, whatever came before.
    if (now > FOLLOWED || before > FOLLOWED || before == 0) {
        line.sprites.emplace_back("Fluctuation", now > FOLLOWED ? Names::Chart_None : Names::Chart_New);
    } else if (std::string places = ShowMove(line, now, before); !places.empty()) {
        const char* color = now < before ? Names::Chart_Color_Up : Names::Chart_Color_Down;
        line.texts.emplace_back("FluctuationLabel", fmt::format("[{}]{}[-]", color, places));
    }
}

std::string GenderSprite(GENDER gender) {
    return gender == GENDER::MALE ? Names::Gender_Male : Names::Gender_Female;
}

bool IsOwn(uint32_t uid) {
    return uid == PlayerInfo::Inst()->m_UID;
}

// The name stands in a row by itself; who has none is a place that nobody has taken.
RankingLine LineOf(const LadderUserInfo& info, const std::string& name) {
    // NickName is tested and not the name passed in, because LevelLine puts the level in front and
    // that text is never empty.
    RankingLine line{.id = info.UID, .isTouchable = !info.NickName.empty()};
    line.texts.emplace_back("NickName", name);
    return line;
}

template <class Row, class Fill>
Lines LinesOf(const Ranking<Row>& ranking, Fill fill) {
    // The lines keep the order of the ranking, so it has to be sorted beforehand. Each entry must
    // hold a row, since it is dereferenced here.
    Lines lines;
    for (const auto& [key, row] : ranking) lines.push_back(fill(*row));
    return lines;
}

// ---- Players

RankingLine LadderLine(const LadderUserInfo& info) {
    RankingLine line = LineOf(info, info.NickName);
    ShowPlace(line, info.NowRank);
    ShowPoints(line, info.LadderScore, Names::Point_Tag_PT);
    line.sprites.emplace_back("Gender", GenderSprite(info.Gender));
    line.sprites.emplace_back("Badge", Names::GetGroupBadge(info.LadderGrade));
    line.sprites.emplace_back("Base", IsOwn(info.UID) ? Names::PlayerSlot : "ranking_private_slot");
    return line;
}

RankingLine LevelLine(const LevelRankingInfo& info) {
    RankingLine line = LineOf(info, fmt::format("Lv.{} {}", info.Level, info.NickName));
    ShowPlace(line, info.NowRank);
    // LadderScore holds the experience here. At the maximum only the tag changes; the number is
    // still the player's own.
    bool isHighest = info.LadderScore >= BinaryDataReader::GetMaxExp();
    ShowPoints(line, info.LadderScore, isHighest ? Names::Point_Tag_Max : Names::Point_Tag_Exp);
    ShowFluctuation(line, info.NowRank, info.PreRank);
    line.sprites.emplace_back("Gender", GenderSprite(info.Gender));
    line.sprites.emplace_back("Base", IsOwn(info.UID) ? Names::PlayerSlot : "ranking_private_slot");
    return line;
}

RankingLine IQLine(const IQRankingInfo& info) {
    RankingLine line = LineOf(info, info.NickName);
    ShowPlace(line, info.NowRank);
    ShowPoints(line, info.IQ, "ranking_tag_iq");
    ShowFluctuation(line, info.NowRank, info.PreRank);
    line.sprites.emplace_back("Gender", GenderSprite(info.Gender));
    line.sprites.emplace_back("Base", IsOwn(info.UID) ? Names::PlayerSlot : "ranking_private_slot");
    return line;
}

void ShowKnownGender(RankingLine& line, GENDER gender) {
    // GenderSprite takes everything but MALE for female, so a row with GENDER::NONE would get a
    // female sign without this test.
    if (gender == GENDER::MALE || gender == GENDER::FEMALE) line.sprites.emplace_back("Gender", GenderSprite(gender));
}

RankingLine PrizeLine(const RewardInfo& info) {
    RankingLine line = LineOf(info, info.NickName);
    ShowPlace(line, info.NowRank);
    ShowPoints(line, info.AmountReword, "");
    ShowKnownGender(line, info.Gender);
    line.sprites.emplace_back("Base", IsOwn(info.UID) ? Names::RewardRank_Slot_Me : Names::RewardRank_Slot);
    return line;
}

// The list has a title for its first row, and the player's own gauge for its last.
RankingLine ExplorerLine(const ExplorerRankingInfo& info) {
    if (info.IsHead) {
        RankingLine title{.isTouchable = false, .isEntry = false};
        title.texts.emplace_back("GreateExplorer", TextManager::GetText(TextEnum::GreatExplorer_Title));
        return title;
    }
    RankingLine line = LineOf(info, info.NickName);
    // Otherwise both lines would carry the player's UID as their id.
    if (info.IsTail) line.id = ExplorerRankingInfo::TAIL_KEY;  // the player may be on the list as well
    ShowPlace(line, info.LadderGrade);
    ShowPoints(line, info.LadderScore, Names::Explorer_StarGauge);
    ShowKnownGender(line, info.Gender);
    line.sprites.emplace_back("Badge", Names::Explorer_Rank);
    // Only the last row gets the player's slot; the same player further up the list is drawn like
    // the others.
    line.sprites.emplace_back("Base", info.IsTail ? Names::Explorer_MySlot : Names::Explorer_Slot);
    return line;
}

// ---- Fams and couples

RankingLine FamLine(const FamRankingInfo& info) {
    RankingLine line{.id = info.UID};
    line.texts.emplace_back("NickName", fmt::format("Lv.{} {}", info.FamLevel, info.FamName));
    ShowPlace(line, info.NowRank);
    // A -1 for the next level is taken to mean that there is none. For a fam of level 10,
    // GetFamExp(11) is asked, and if it is -1 the line shows GetFamExp(10) in place of the fam's
    // points.
    bool isHighest = BinaryDataReader::GetFamExp(info.FamLevel + 1) == -1;
    if (isHighest)
        ShowPoints(line, BinaryDataReader::GetFamExp(info.FamLevel), Names::Point_Tag_Max);
    else
        ShowPoints(line, info.FamPoint, Names::Point_Tag_Exp);
    ShowFluctuation(line, info.NowRank, info.PreRank);
    bool isOwn = info.UID == PlayerInfo::Inst()->m_FamUID;
    line.sprites.emplace_back("Base", isOwn ? Names::PlayerSlot_Fam : "ranking_fam_slot");
    return line;
}

std::string CouplePoints(uint32_t points) {
    const std::vector<int>& levels = BinaryDataReader::vecCoupleLevelTable;
    // Points are cut off at the last entry of the level table: if that is 5000, then 5200 is shown
    // as 5000. An empty table sets no limit. The points are unsigned and the table is signed, so
    // they are compared as 64-bit numbers.
    if (!levels.empty() && int64_t(points) > levels.back()) return std::to_string(levels.back());
    return CustomFunction::ConvertToKillobyteStringWithComma(points);
}

RankingLine CoupleLine(const CoupleRankingInfo& info) {
    constexpr uint32_t FOLLOWED = 100;
    RankingLine line{.id = info.CoupleUID};
    // This replaces the whole list of texts, so it has to come before the helpers that append to
    // it.
    line.texts = {{"User1Name", info.User1Name},
                  {"User2Name", info.User2Name},
                  {"CoupleLevel", fmt::format("Lv. {}", info.CoupleLevel)},
                  {"Point", CouplePoints(info.CouplePoint)}};
    ShowPlace(line, int(info.CurrentRank));
    // Coming from 130 to 40 is new; from 130 to 120 is a plain move up by 10. The ranks are cast
    // to int because ShowMove subtracts them, and unsigned numbers would wrap around.
    if (info.PrevRank > FOLLOWED && info.CurrentRank <= FOLLOWED)
        line.sprites.emplace_back("Fluctuation", Names::Chart_New);
    else
        line.texts.emplace_back("FluctuationLabel", ShowMove(line, int(info.CurrentRank), int(info.PrevRank)));
    line.sprites.emplace_back("User1Gender", GenderSprite(info.User1Gender));
    line.sprites.emplace_back("User2Gender", GenderSprite(info.User2Gender));
    bool isOwn = IsOwn(info.User1UID) || IsOwn(info.User2UID);
    line.sprites.emplace_back("Base", isOwn ? Names::CoupleSlot_Me : Names::CoupleSlot);
    return line;
}

}  // namespace

const RankingKind& RankingKind::Of(RANKING_TYPE type) {
    using enum RANKING_TYPE;
    using enum TextEnum;
    constexpr int HELP_PRIVATE = 6, HELP_FAM = 7, HELP_COUPLE = 8, HELP_EXP = 9, HELP_IQ = 13, HELP_EXPLORER = 16;
    // Built at the first call and kept until the program ends, so the references given out stay
    // valid. It holds functions and not lines, so the rows are read from the manager afresh each
    // time. With fewest at 2, an explorer list that has just its title counts as having nobody to
    // look at.
    static const RankingKind KINDS[] = {
        {GROUP_LADDER, Ranking_TypeList04_GroupRanking, Ranking_UpdateCucle01, HELP_PRIVATE, true, First::Own, 1,
         [] { return LinesOf(RankingManager::Inst()->GetGroupRanking(), LadderLine); }},
        {TOP_LADDER, Ranking_TypeList05_TopRanking, Ranking_UpdateCucle01, HELP_PRIVATE, true, First::Top, 1,
         [] { return LinesOf(RankingManager::Inst()->GetTopRanking(), LadderLine); }},
        {REWARD_RANKING, Ranking_TypeList13_Cash, Ranking_TypeList13_Cash_initialization, HELP_PRIVATE, true,
         First::Top, 2, [] { return LinesOf(RankingManager::Inst()->GetRewardRankingList(), PrizeLine); }},
        {LEVEL_RANKING, Ranking_TypeList06_LevelRanking, Ranking_UpdateCucle01, HELP_EXP, false, First::Top, 1,
         [] { return LinesOf(RankingManager::Inst()->GetLevelRanking(), LevelLine); }},
        {IQ_RANKING, Ranking_TypeList11_IQRanking, Ranking_UpdateCucle01, HELP_IQ, false, First::Top, 1,
         [] { return LinesOf(RankingManager::Inst()->GetIQRanking(), IQLine); }},
        {EXPLORER_RANKING, Ranking_TypeList12_Explorer, Ranking_UpdateCucle02, HELP_EXPLORER, false, First::Bottom, 2,
         [] { return LinesOf(RankingManager::Inst()->GetExplorerRankingList(), ExplorerLine); }},
        {FAM_RANKING, Ranking_TypeList07_FamPointRanking, Ranking_UpdateCucle01, HELP_FAM, false, First::Top, 1,
         [] { return LinesOf(RankingManager::Inst()->GetFamRanking(), FamLine); }},
        {COUPLE_RANKING, Ranking_TypeList08_CouplePointRanking, Ranking_UpdateCucle01, HELP_COUPLE, false, First::Top,
         1, [] { return LinesOf(RankingManager::Inst()->GetCoupleRanking(), CoupleLine); }},
    };
    // The type must be one with a row in the table, as the result of the search is dereferenced
    // directly. NONE, SINGLE, CLASSIC and BUBBLE have no row.
    return *std::ranges::find(KINDS, type, &RankingKind::type);
}
