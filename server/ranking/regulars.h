#pragma once
#include "server/world/family.h"

namespace Local {

struct Fam;

// A hundred computer players of all levels, who are known for their ranks. They lead fams, are couples, and hold the
// top record of every song that nobody has danced better.
class Regulars : public Family {
public:
    using Family::Family;

    void MoveIn();  // once for all runs; nobody does so unless it is asked for

private:
    uint32_t Roll(uint32_t sides);
    void Settle(GameAccount& account, size_t place);
    void FoundFams();
    void FillBoard(const Fam& fam);
    void Pair();
    void HoldRecords();

    std::vector<GameAccount*> m_all;  // men and women by turns
};

}  // namespace Local
