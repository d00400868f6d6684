#pragma once
#include "server/social/fams.h"
#include "server/world/family.h"

namespace Local {

// Founds, runs and dissolves fams. What one member does, the others are told. Computer players apply to a new fam, and
// those who lead one take in whoever applies.
class FamAffairs : public Family {
public:
    explicit FamAffairs(GameWorld& world);
    void OnEnter(GameAccount& account) override { Consider(account); }  // who has applied in an earlier run

    // Whoever does it has an answer already and isn't told; none of the players for a computer's fam.
    void TakeIn(Fam& fam, GameAccount& applicant, const GameAccount* doer = nullptr);
    void TurnDown(Fam& fam, const GameAccount& applicant);
    void Promote(GameAccount& member, bool isUp, const GameAccount* doer = nullptr);
    void Expel(GameAccount& member, const GameAccount* doer = nullptr);

private:
    enum Kind : uint8_t;
    struct Target;

    // ---- About a whole fam
    void Found(Request& request);
    void Dissolve(Request& request);
    void Rename(Request& request);
    void HandOver(Request& request);
    void SendApplicants(uint32_t famUid);

    // ---- About who belongs to it
    void Apply(Request& request);
    void Consider(GameAccount& applicant);
    void Withdraw(Request& request);
    void Leave(Request& request);
    void AnswerApplicant(Request& request);
    void ChangeMember(Request& request);
    void ChangeText(Request& request);

    BodyWriter News(Kind kind, const GameAccount& about) const;
};

}  // namespace Local
