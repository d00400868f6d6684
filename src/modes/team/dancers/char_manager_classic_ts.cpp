/*
 * Turns hub events into what the Classic team dancers do. A mission's scores bring fail poses and
 * grades, a won round sets one team dancing and puts the other under buckets, and a new round
 * readies all of them. A player goes out by way of the hub: RecvScore_TS hands the score to the
 * stage's Take, which reports the slot, and OutChar then has the stage move the dancer.
 */
#include "modes/team/dancers/char_manager_classic_ts.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "modes/team/judged_player.h"

REFLECT(CharManager_Classic_TS, CharManager_Classic)

void CharManager_Classic_TS::OnCreate() {
    CharManager_Classic::OnCreate();
    EventHub::OnOutChar.Add(this, &CharManager_Classic_TS::OutChar);
    EventHub::OnNewRound.Add(this, &CharManager_Classic_TS::NewRound);
    EventHub::OnWinnerTeam.Add(this, &CharManager_Classic_TS::WinnerTeam);
    EventHub::OnRecvScore_TS.Add(this, &CharManager_Classic_TS::RecvScore_TS);
}

// ---- Building

void CharManager_Classic_TS::InitController(CharCtrl_Ingame& controller) {
    TeamDancers::InitController(controller);
    controller.Init("TS_ClassicDance", m_Mode);
    LeadByTheSlot(controller);
}

Ref<CharCtrl_Classic_TS> CharManager_Classic_TS::GetCharCtrl_TS(int slot) const {
    return GetCharCtrl(slot).As<CharCtrl_Classic_TS>();
}

std::vector<Ref<CharCtrl_Classic_TS>> CharManager_Classic_TS::TeamDancers() const {
    std::vector<Ref<CharCtrl_Classic_TS>> all;
    for (const auto& [slot, dancer] : m_CharCtrl) all.push_back(dancer.As<CharCtrl_Classic_TS>());
    return all;
}

// ---- Missions

int CharManager_Classic_TS::FailPose(uint32_t mission) const {
    return mission >= 1 && mission < m_FailNum.size() ? m_FailNum[mission - 1] : m_FailNum.empty() ? 1 : m_FailNum[0];
}

void CharManager_Classic_TS::RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players) {
    bool isRedWow = true, isBlueWow = true;
    for (const JudgedPlayer& player : players) {
        Ref<CharCtrl_Classic_TS> dancer = GetCharCtrl_TS(player.slot);
        // Read before Take, which may add the player to the list. Who is put out by this very
        // score still counts against the team's Wow, while who was out before doesn't.
        bool wasOut = m_stage.IsOut(player.slot);
        // A miss that also puts the player out gets no fail pose, as the bucket is for them.
        if (dancer && player.judge == MISSION_JUDGE::MISS && !player.isOut)
            dancer->Result(false, FailPose(player.mission));
        m_stage.Take(player, isComplete);
        if (!wasOut && dancer && player.judge != MISSION_JUDGE::WOW)
            (dancer->m_Team == TEAM::TEAM_A ? isRedWow : isBlueWow) = false;
    }
    if (isRedWow) EventHub::TeamWow(TEAM::TEAM_A);
    if (isBlueWow) EventHub::TeamWow(TEAM::TEAM_B);
}

// ---- Rounds

void CharManager_Classic_TS::WinnerTeam(TEAM team) {
    // The losing team gets its buckets where it stands: Out moves nobody and adds nothing to the
    // stage's list.
    for (const Ref<CharCtrl_Classic_TS>& dancer : TeamDancers()) {
        if (dancer->m_Team == team)
            dancer->Win();
        else
            dancer->Out();
    }
}

void CharManager_Classic_TS::NewRound(bool) {
    // This empties the stage's list, but each dancer has an IsOut of its own. ReadyAni clears that
    // one, without which SendAside would pass the dancer over in the next round.
    m_stage.BeginRound();
    for (const Ref<CharCtrl_Classic_TS>& dancer : TeamDancers()) dancer->ReadyAni();
}
