#pragma once
#include "server/social/fams.h"
#include "server/world/family.h"

namespace Local {

// Knows who belongs to which fam, and tells clients about fams and their members.
class FamOffice : public Family {
public:
    static constexpr uint8_t MASTER = 1, SUBMASTER = 2, NORMAL = 3;

    explicit FamOffice(GameWorld& world);
    void OnEnter(GameAccount& account) override { TellPresence(account, true); }
    void OnLeave(GameAccount& account) override;

    // Null for none. A fam's place changes when another is founded or dissolved.
    Fam* FamOf(GameAccount& account);
    Fam* Find(uint32_t uid);
    Fam* FindByName(const std::string& name);
    Fam* AppliedTo(const GameAccount& account);

    uint8_t GradeOf(GameAccount& member);
    bool RunsFam(GameAccount& account);  // as its master or a submaster
    std::vector<GameAccount*> Members(const Fam& fam);
    std::vector<GameAccount*> Applicants(const Fam& fam);  // without those who have withdrawn from the game since
    GameAccount* AnyComputer(const Fam& fam);              // of its members; null for none
    void Announce(const Fam& fam, uint16_t type, const BodyWriter& news, const GameAccount* except = nullptr);

    void Join(GameAccount& account, const Fam& fam);
    void Leave(GameAccount& account);
    void Earn(GameAccount& account, uint32_t points);  // for the fam, by dancing

private:
    void TellPresence(GameAccount& account, bool isOnline);
    void TellMembership(Request& request);
    void Describe(Request& request);
    void ListMembers(const GameAccount& asker, const Fam& fam);
    void ListApplicants(Request& request);
};

}  // namespace Local
