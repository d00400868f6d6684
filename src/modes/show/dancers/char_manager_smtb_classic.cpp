#include "modes/show/dancers/char_manager_smtb_classic.h"

#include "events/event_hub.h"
#include "play/judge_types.h"

REFLECT(CharManager_SMTBClassic, CharManager_Classic)

void CharManager_SMTBClassic::OnCreate() {
    PairDancers::OnCreate();
    EventHub::OnRecvPersonalScore_SMTB.Add(this, &CharManager_SMTBClassic::RecvScore);
    EventHub::OnSetOwnSlotNumbers.Add(this, &CharManager_SMTBClassic::SetOwnSlotNumbers);
}

void CharManager_SMTBClassic::OnDestroy() {
    PairDancers::OnDestroy();
    EventHub::OnRecvPersonalScore_SMTB.Remove(this, &CharManager_SMTBClassic::RecvScore);
    EventHub::OnSetOwnSlotNumbers.Remove(this, &CharManager_SMTBClassic::SetOwnSlotNumbers);
}

// A team shines when all of it were Wow.
void CharManager_SMTBClassic::RecvScore(const std::vector<int>& slot, const std::vector<uint32_t>&,
                                        const std::vector<int>&, const std::vector<MISSION_JUDGE>& judge,
                                        const std::vector<int>&, const std::vector<bool>&) {
    std::map<TEAM, bool> areAllWow;
    for (const auto& user : m_User)
        for (size_t i = 0; i < slot.size(); ++i)
            if (slot[i] == user->m_SlotNum)
                areAllWow.try_emplace(user->m_Team, true).first->second &= judge[i] == MISSION_JUDGE::WOW;
    EventHub::RecvTeamJudge(areAllWow[TEAM::TEAM_A], areAllWow[TEAM::TEAM_B], areAllWow[TEAM::TEAM_C]);
}

void CharManager_SMTBClassic::SetOwnSlotNumbers(int slot, int slot2) {
    std::vector<int> present;
    for (int one : {slot, slot2})
        if (GetCharCtrl(one)) present.push_back(one);
    m_stage->BringForward(present, present.size());
}
