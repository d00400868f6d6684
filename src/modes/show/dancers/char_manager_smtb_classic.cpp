/*
 * Boils the judgements of single players down to one verdict for each team, and brings the dancers
 * of given slots to the middle.
 */
#include "modes/show/dancers/char_manager_smtb_classic.h"

#include "events/event_hub.h"
#include "modes/team/judged_player.h"

REFLECT(CharManager_SMTBClassic, CharManager_Classic)

void CharManager_SMTBClassic::OnCreate() {
    // Creates m_stage, which the listeners added below need.
    PairDancers::OnCreate();
    EventHub::OnRecvPersonalScore_SMTB.Add(this, &CharManager_SMTBClassic::RecvScore);
    EventHub::OnSetOwnSlotNumbers.Add(this, &CharManager_SMTBClassic::SetOwnSlotNumbers);
}

// A team shines when all of it were Wow.
void CharManager_SMTBClassic::RecvScore(const std::vector<JudgedPlayer>& players) {
    // A team starts at true with its first judged player, and any judgement other than Wow turns
    // it false for good.
    std::map<TEAM, bool> areAllWow;
    for (const auto& user : m_User)
        for (const JudgedPlayer& player : players)
            if (player.slot == user->m_SlotNum)
                areAllWow.try_emplace(user->m_Team, true).first->second &= player.judge == MISSION_JUDGE::WOW;
    // A team without a judged player isn't in the map; the look-up adds it as false, so it doesn't
    // shine.
    EventHub::RecvTeamJudge(areAllWow[TEAM::TEAM_A], areAllWow[TEAM::TEAM_B], areAllWow[TEAM::TEAM_C]);
}

void CharManager_SMTBClassic::SetOwnSlotNumbers(int slot, int slot2) {
    std::vector<int> present;
    for (int one : {slot, slot2})
        if (GetCharCtrl(one)) present.push_back(one);
    // Slots without a dancer were left out, so one who is alone gets the layout for one.
    m_stage->BringForward(present, present.size());
}
