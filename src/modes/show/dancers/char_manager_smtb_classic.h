#pragma once
#include "modes/show/dancers/pair_dancers.h"
#include "play/classic/char_manager_classic.h"

// The pairs of a show in the Classic style.
class CharManager_SMTBClassic : public PairDancers<CharManager_Classic, CharCtrl_SMTBClassic> {
    COMPONENT(CharManager_SMTBClassic)
public:
    void OnCreate() override;
    void OnDestroy() override;

protected:
    void LoadGenericAnimation() override { LoadPoses(false); }

private:
    void RecvScore(const std::vector<int>& slot, const std::vector<uint32_t>& mission, const std::vector<int>& score,
                   const std::vector<MISSION_JUDGE>& judge, const std::vector<int>& comboCount,
                   const std::vector<bool>& isJudged);
    void SetOwnSlotNumbers(int slot, int slot2);
};
