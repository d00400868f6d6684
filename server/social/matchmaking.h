#pragma once
#include "server/world/family.h"

namespace Local {

class Room;
struct Couple;
struct Member;

// How players become couples, and how they part. Computer players agree to both, but one always stays alone.
class Matchmaking : public Family {
public:
    static constexpr uint32_t FAREWELL_LETTER = 48;

    explicit Matchmaking(GameWorld& world);
    void OnEnter(GameAccount& account) override;  // a computer player may owe them an answer from the last run

    GameAccount& Loner();
    void Propose(const GameAccount& suitor, const GameAccount& asked);
    void Unite(const GameAccount& suitor, const GameAccount& asked);
    void AskToPart(Couple& couple, const GameAccount& asker);
    void KeepCourting();  // computer players propose by themselves; only when it is asked for

private:
    void HearProposal(Request& request);
    void HearAnswer(Request& request);
    void PartAtOnce(Request& request);
    void HearWishToPart(Request& request);
    void HearConsent(Request& request);
    void Answer(const GameAccount& suitor, const GameAccount& asked, bool isYes);
    void LetThinkOfParting(const GameAccount& asked);
    void ThinkOfParting(const GameAccount& computer);
    void RefuseToPart(Couple& couple, const GameAccount& asked);
    void Part(const Couple& couple);
    void TellOfParting(const GameAccount& left, const GameAccount& leaver);
    void Court(const Room& room, const Member& person);

    std::set<std::pair<uint32_t, uint32_t>> m_proposals;  // who has asked whom
    std::set<uint32_t> m_courted;
};

}  // namespace Local
