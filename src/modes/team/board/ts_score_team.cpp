/*
 * Keeps a team's rows in order of score. SetUserInfo fills the rows, each report updates them, and
 * CheckRank then sorts them, sets those who are out apart, and places rows and avatars. Slot holds
 * all rows for good, while m_SlotScore holds only the players still there, so sums over the one
 * include leavers and sums over the other do not.
 */
#include "modes/team/board/ts_score_team.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/team/board/score_observer.h"
#include "modes/team/board/ts_score_slot.h"
#include "modes/team/judged_player.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "play/loop/play_loop.h"
#include "play/stage/board/dense_rank.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(TS_Score_Team, Component, FIELDS(Slot, m_ObserverSlot))

float TS_Score_Team::HeightInTeam(size_t place) {
    // Place 0 is at 265, place 2 at 193.
    return 265 - 36 * float(place);
}

void TS_Score_Team::OnStart() {
    // Disconnect ends the game when m_SlotScore is empty, so SetUserInfo must have run before
    // someone from this list is taken off.
    if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find())
        for (int slot : dancers->GetDisconnetUser()) Disconnect(slot);
    EventHub::OnRecvScore_TS.Add(this, &TS_Score_Team::RecvScore_TS);
    EventHub::OnDisconnectUser.Add(this, &TS_Score_Team::Disconnect);
    if (m_ObserverSlot) m_ObserverSlot->Object().SetActive(PlayerInfo::Inst()->IsObserver());
}

void TS_Score_Team::SetUserInfo(const std::vector<std::shared_ptr<UserInfo>>& info) {
    // Rows beyond the number of players are hidden and get no user.
    for (size_t i = 0; i < Slot.size(); ++i) {
        Slot[i]->Object().SetActive(i < info.size());
        if (i >= info.size()) continue;
        Slot[i]->SetUser(info[i]);
        if (!m_SlotScore.emplace(info[i]->m_SlotNum, Slot[i]).second)
            Log::Error("TS_Score_Team.SetUserInfo(List<UserInfo> _info), NickName{}, m_SlotNum{}", info[i]->NickName(),
                       info[i]->m_SlotNum);
    }
    // Nobody is out yet, so all are ranked together.
    CheckRank(true);
}

// ---- Ranks

void TS_Score_Team::RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players) {
    // Players who are not in the map, such as those of the other team or leavers, are passed over.
    for (const JudgedPlayer& player : players)
        if (Ref<TS_Score_Slot> row = m_SlotScore.get(player.slot))
            row->SetScore(player.score, player.isOut, player.isJudged);
    CheckRank(isComplete);
}

TS_Score_Team::Rows TS_Score_Team::SortRows() {
    Rows rows;
    // The map is emptied and filled again in sorted order, because its order is the one that
    // GetUserSlotList gives out.
    for (const auto& [slot, row] : std::exchange(m_SlotScore, {})) rows.push_back(row);
    // Stable, so that players with equal scores do not swap rows at each report.
    std::ranges::stable_sort(rows, std::greater(), [](const Ref<TS_Score_Slot>& row) { return row->Score(); });
    for (const Ref<TS_Score_Slot>& row : rows) m_SlotScore[row->Slot()] = row;
    return rows;
}

void TS_Score_Team::Rank(const Rows& rows, size_t firstPlace, bool movesAvatars) {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    DenseRank rank;
    for (size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetPosition(HeightInTeam(firstPlace + i));
        // Without scores the rank is the place in this list, counted from 1. Otherwise it comes
        // from the scores, which arrive in descending order. Each call counts afresh, so those who
        // are out are ranked among themselves.
        rows[i]->SetRank(rows[i]->HasNoScore() ? int(i) + 1 : rank.Next(rows[i]->Score()));
        if (movesAvatars && dancers) dancers->SetPosToSlot(int(i), rows[i]->Slot());
    }
}

// Between two rounds all are ranked alike. Within one, those who are out come below the others.
void TS_Score_Team::CheckRank(bool isComplete) {
    Rows rows = SortRows();
    // Both parts keep their order by score. `out` is the first row of those who are out, or the
    // end when the round is complete, which leaves the second call an empty list.
    auto out = isComplete ? rows.end()
                          : std::ranges::stable_partition(rows, [](const auto& row) { return !row->Out(); }).begin();
    Rank(Rows(rows.begin(), out), 0, true);
    // With three in and two out, these rows take places 3 and 4, and their avatars are not moved.
    Rank(Rows(out, rows.end()), size_t(out - rows.begin()), false);
    if (m_ObserverSlot) m_ObserverSlot->SetPos(HeightInTeam(rows.size()));
}

// ---- Leavers

void TS_Score_Team::Disconnect(int slotNum) {
    if (Ref<TS_Score_Slot> row = m_SlotScore.get(slotNum)) {
        row->Disconnect();
        // Must go before CheckRank, which would otherwise give the row a height on the board
        // again.
        m_SlotScore.erase(slotNum);
        CheckRank(false);
    }
    // Reached for leavers of either team. m_endGame sees to it that this board ends the game only
    // once.
    if (!m_SlotScore.empty() || std::exchange(m_endGame, true)) return;
    if (Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>()) loop->EndEarly();
}

// ---- Totals

std::vector<int> TS_Score_Team::GetUserSlotList() const {
    std::vector<int> slots;
    for (const auto& [slot, row] : m_SlotScore) slots.push_back(slot);
    return slots;
}

int TS_Score_Team::GetCrazyCount() const {
    int sum = 0;
    // Unlike the team's score, this leaves out those who have gone.
    for (const auto& [slot, row] : m_SlotScore) sum += row->GetCrazyCount();
    return sum;
}

uint32_t TS_Score_Team::GetTeamScore() const {
    uint32_t sum = 0;
    // Rows without a player hold 0 and add nothing.
    for (const Ref<TS_Score_Slot>& row : Slot) sum += row->Score();
    return sum;
}

std::shared_ptr<UserInfo> TS_Score_Team::UserOf(int slot) const {
    for (const Ref<TS_Score_Slot>& row : Slot)
        if (row->User() && row->Slot() == slot) return row->User();
    return nullptr;
}
