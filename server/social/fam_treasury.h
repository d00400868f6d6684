#pragma once
#include "server/social/fams.h"
#include "server/world/family.h"

namespace Local {

// A fam's funds and what becomes of them: donations, the golden bell, and contests in who earns most for the fam.
class FamTreasury : public Family {
public:
    static constexpr uint32_t BELL = 61;  // the general item

    explicit FamTreasury(GameWorld& world);
    void OnStart() override { EarnOn(); }
    void HandOut(Fam& fam);  // the prizes of its contest, if it has one

private:
    void Give(Request& request);
    void RingBell(Request& request);
    void TellEvent(Request& request);
    void OpenEvent(Request& request);
    void SettleEvent(Request& request);
    void Settle(Fam& fam, const GameAccount* doer = nullptr);  // who has an answer already and isn't told
    void EarnOn();  // computer players, while there is something to win; and one who leads a fam gives out the prizes
};

}  // namespace Local
