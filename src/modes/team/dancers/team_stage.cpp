/*
 * Keeps which slots are out of the round and gives their dancers places on the stands. A judgement
 * enters through Take, which notes the slot and tells the hub; SendAside then puts the dancer
 * under the bucket at the team's next place aside. BeginRound resets the list and the counters but
 * not the dancers, whose buckets the managers see to.
 */
#include "modes/team/dancers/team_stage.h"

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "modes/team/judged_player.h"
#include "play/stage/dancers/char_manager_ingame.h"

void TeamStage::Build() {
    m_stands = TeamStands(m_dancers.Object(), "Dummy/M_S_Dummy_Team Survival");
}

Ref<CharCtrl_TS> TeamStage::Dancer(int slot) const {
    return m_dancers.GetCharCtrl(slot).As<CharCtrl_TS>();
}

std::vector<Ref<CharCtrl_TS>> TeamStage::All() const {
    std::vector<Ref<CharCtrl_TS>> all;
    for (const auto& [slot, dancer] : m_dancers.GetCharCtrl()) all.push_back(dancer.As<CharCtrl_TS>());
    return all;
}

void TeamStage::LineUp(int place, int slot) {
    if (Ref<CharCtrl_TS> dancer = Dancer(slot)) dancer->SetPos(m_stands.Place(dancer->m_Team, place));
}

// ---- Rounds

bool TeamStage::IsOut(int slot) const {
    return std::ranges::count(m_out, slot) > 0;
}

void TeamStage::Take(const JudgedPlayer& player, bool isRoundOver) {
    if (Ref<CharCtrl_TS> dancer = Dancer(player.slot)) dancer->HeadJudge(player.judge);
    // A slot is reported once a round, and not by a score that ends the round. It is listed before
    // the events go out, so IsOut is already true for those who hear them.
    if (!player.isOut || isRoundOver || IsOut(player.slot)) return;
    m_out.push_back(player.slot);
    EventHub::OutChar(player.slot);
    if (IsOwnSlot(player.slot)) EventHub::OutPlayer();
}

void TeamStage::SendAside(int slot) {
    Ref<CharCtrl_TS> dancer = Dancer(slot);
    // Without the IsOut test a repeated call would use up another place aside.
    if (!dancer || dancer->IsOut) return;
    dancer->Out();
    // Places are given in the order of leaving: the second red dancer out gets index 1.
    int& next = dancer->m_Team == TEAM::TEAM_A ? m_redAside : m_blueAside;
    dancer->StandAside(m_stands.PlaceAside(dancer->m_Team, next++));
}

void TeamStage::BeginRound() {
    m_out.clear();
    m_redAside = m_blueAside = 0;
}

void NotePlayersTeam(const UserInfo& user) {
    if (IsOwnSlot(user.m_SlotNum)) PlayerInfo::Inst()->NowTeam = user.m_Team;
}
