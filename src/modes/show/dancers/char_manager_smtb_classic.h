/*
 * Binds the pairs to the Classic style: poses load with its spotlight, and two events lead to the
 * teams' verdicts and to dancers stepping forward.
 */
#pragma once
#include "modes/show/dancers/pair_dancers.h"
#include "play/classic/char_manager_classic.h"

struct JudgedPlayer;

// The pairs of a show in the Classic style.
class CharManager_SMTBClassic : public PairDancers<CharManager_Classic, CharCtrl_SMTBClassic> {
    COMPONENT(CharManager_SMTBClassic)
public:
    void OnCreate() override;

protected:
    void LoadGenericAnimation() override { LoadPoses(false); }

private:
    void RecvScore(const std::vector<JudgedPlayer>& players);
    void SetOwnSlotNumbers(int slot, int slot2);
};
