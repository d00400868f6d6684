#pragma once
#include "server/social/fams.h"
#include "server/world/family.h"

namespace Local {

// Knows who belongs to which fam, and tells clients about fams and their members.
class FamOffice : public Family {
public:
    explicit FamOffice(GameWorld& world);

    Fam* FamOf(GameAccount& account);  // null for who has none
    void Join(GameAccount& account, const Fam& fam);
    std::vector<GameAccount*> Members(const Fam& fam);
    void TakeInNewcomers() { m_isOpen = true; }  // players without a fam find themselves in one, once

private:
    void TellMembership(Request& request);
    void Describe(Request& request);
    void ListMembers(const GameAccount& asker, const Fam& fam);

    bool m_isOpen = false;
};

}  // namespace Local
