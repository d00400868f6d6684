/*
 * Shows the player's ladder group as a scrolling list, together with the day's matches. OnStart
 * collects the rows, finds the player's place and compares the rank with the one stored at the
 * last showing. RankingMatchWrap then scrolls to the player and fills its rows through InitItem,
 * which hands the gain to the player's own row alone.
 */
#include "social/ranking/match/ranking_match_group.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "diag/debug.h"
#include "platform/device/settings.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "social/ranking/ranking_manager.h"

using Names = ResourcesFileDefine::RankingMatch;

// What was shown last.
static constexpr const char *GRADE_KEY = "RankingMatchGrade", *RANK_KEY = "RankingMatchRank";

// ---- A row

REFLECT(RankingMatch_RankingSlot, Component,
        FIELDS(m_Base, m_RankSprite, m_FluctuationSprite, m_RankLabel, m_Name, m_Point, m_PT, m_FluctuationLabel))

void RankingMatch_RankingSlot::SetInfo(const LadderUserInfo& info, int gain) {
    constexpr const char* MEDALS[] = {Names::Rank1, Names::Rank2, Names::Rank3};
    // Ranks 1 to 3 show a medal and no number. Rank 4 shows "4" and no medal.
    bool hasMedal = info.NowRank >= 1 && info.NowRank <= std::ssize(MEDALS);
    bool isOwn = info.UID == PlayerInfo::Inst()->m_UID;
    m_RankSprite->SetSpriteName(hasMedal ? MEDALS[info.NowRank - 1] : "");
    m_RankLabel->SetText(hasMedal ? "" : std::to_string(info.NowRank));
    m_Name->SetText(info.NickName);
    m_Point->SetText(std::to_string(info.LadderScore));
    m_PT->SetText("[ffd400]PT[-]");
    m_Base->SetSpriteName(isOwn ? Names::Me_Base : Names::Nomarl_Base);
    m_FluctuationSprite->SetSpriteName(gain == 0 ? "" : gain > 0 ? Names::Chart_Up : Names::Chart_Down);
    // The number has no sign, so picture and colour tell the direction: a gain of -2 shows
    // Chart_Down and a 2.
    m_FluctuationLabel->SetText(gain == 0 ? ""
                                          : fmt::format("[{}]{}[-]", gain > 0 ? "ffd400" : "002bff", std::abs(gain)));
}

void RankingMatch_RankingSlot::SetOff() {
    for (const Ref<Label>& label : {m_RankLabel, m_Name, m_Point, m_PT, m_FluctuationLabel}) label->SetText("");
    for (const Ref<Sprite>& sprite : {m_RankSprite, m_FluctuationSprite}) sprite->SetSpriteName("");
    m_Base->SetSpriteName(Names::Nomarl_Base);
}

// ---- The list

REFLECT(RankingMatchWrap, CustomWrap)

void RankingMatchWrap::SetItemInfo(Rows rows, int start, int gain) {
    constexpr int FULL_VIEW = 6;  // so many fit without scrolling
    m_ItemInfo = std::move(rows);
    m_gain = gain;
    int count = int(m_ItemInfo.size());
    // Indices run downwards from 0. Ten players take 0 to -9 and the bound is -11, beyond the last
    // of them; InitItem blanks a row that has no player. The bound is never nearer than -2, even
    // for an empty list.
    SetRange(count > 1 ? -(count + 1) : -2, 0);
    SetScrollable(count > FULL_VIEW);
    FindPanel(Object());
    ReLoad();
    if (start == 0 || !m_Panel) return;
    float y = float(start * ItemSize());
    // The panel moves up by the rows to skip and its clip moves back by as much, so the window
    // stays in place while the list shifts. With start 6 and rows 100 high that is 600 and -600.
    // Wrap then arranges the rows for the new position.
    m_Panel->Object().SetLocalPosition({0, y, 0});
    m_Panel->SetClipOffset({0, -y});
    Wrap();
}

void RankingMatchWrap::InitItem(SceneObject& row, int, int realIndex) {
    row.SetName(std::to_string(-realIndex));
    auto index = size_t(-realIndex);
    Ref<RankingMatch_RankingSlot> slot = row.Get<RankingMatch_RankingSlot>();
    if (index >= m_ItemInfo.size()) return slot->SetOff();
    const LadderUserInfo& info = *m_ItemInfo[index];
    slot->SetInfo(info, info.UID == PlayerInfo::Inst()->m_UID ? m_gain : 0);
}

// ---- The group

REFLECT(RankingMatchRoomLoading, Component,
        FIELDS(RankingWrap, GroupSprite, GroupLabel, Today, Season, m_dayMaxPlayCount))

// Seven rows are in view, with the player in the middle of them except near either end.
static int FirstRowInView(int place, int count) {
    // The place counts from 1, the result from 0. Among 20 players, place 10 gives 6, so rows 6 to
    // 12 are in view and the player is the fourth. Place 19 gives 13, which shows the last seven.
    if (place < 4 || count < 8) return 0;
    return place > count - 3 ? count - 7 : place - 4;
}

void RankingMatchRoomLoading::OnStart() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    RankingManager& rankings = *RankingManager::Inst();
    Today->SetText(std::to_string(std::min(player.m_todayPlayTime, m_dayMaxPlayCount)));
    Season->SetText(std::to_string(m_dayMaxPlayCount));
    GroupLabel->SetText(rankings.GetGroupStr());

    RankingMatchWrap::Rows rows;
    int place = 0;
    for (const auto& [uid, row] : rankings.GetGroupRanking()) {
        rows.push_back(row);
        if (uid == player.m_UID) place = int(rows.size());
    }
    // Without the player's row there is no rank to compare, so the stored values stay as they are.
    // Past this check rows cannot be empty, which front() below needs.
    if (place == 0) {
        DEBUG::Log("The ladder group has no row of the player");
        return RankingWrap->SetItemInfo({}, 0, 0);
    }
    int grade = rows.front()->LadderGrade, rank = rows[size_t(place) - 1]->NowRank;
    bool isSameLadder = Settings::Has(RANK_KEY) && Settings::GetInt(GRADE_KEY) == grade;
    // From rank 8 to rank 5 is a gain of 3. Ranks of different grades are not compared, and the
    // first showing has no gain either.
    int gain = isSameLadder ? Settings::GetInt(RANK_KEY) - rank : 0;
    // The rows are copied, because the same call also reads their size and the order in which
    // arguments are evaluated is not fixed.
    RankingWrap->SetItemInfo(rows, FirstRowInView(place, int(rows.size())), gain);
    GroupSprite->SetSpriteName(Names::GetGroupBadge(grade));
    // Stored only after the gain is worked out, as these values replace the ones it is measured
    // against.
    Settings::SetInt(GRADE_KEY, grade);
    Settings::SetInt(RANK_KEY, rank);
}
