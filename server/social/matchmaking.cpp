/*
 * Players propose, answer and part by requests, and computer players by timers; both end in the
 * same methods, which check and change the shared Couples. An open proposal is a pair of UIDs in
 * m_proposals, suitor first, until Answer erases it and perhaps calls Unite. A wish to part is
 * noted in the couple itself, where the partner's answer finds it. Part takes the couple away, so
 * what is needed from it has to be read before.
 */
#include "server/social/matchmaking.h"

#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "server/social/couples.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"

namespace Local {

namespace Outcome {
constexpr uint8_t TAKEN = 3, TAKEN_ONESELF = 4, NO_ITEM = 5, TURNED_DOWN = 6, NOT_HERE = 9;
}

Matchmaking::Matchmaking(GameWorld& world) : Family(world) {
    On(CoupleNews::ASKED, 1, Call(&Matchmaking::HearProposal));
    On(CoupleNews::ASKED, 3, Call(&Matchmaking::HearAnswer));
    On(CoupleNews::ASKED, 5, Call(&Matchmaking::PartAtOnce));
    On(CoupleNews::ASKED, 6, Call(&Matchmaking::HearWishToPart));
    On(CoupleNews::ASKED, 7, Call(&Matchmaking::HearConsent));
}

// Only the one who has asked to part sets this off, and only while no refusal is noted. If they
// enter twice in a short time, the second timer finds the refusal of the first and stops.
void Matchmaking::OnEnter(GameAccount& account) {
    const Couple* couple = world.Shared<Couples>().Of(account.uid);
    if (!couple || couple->partingUid != account.uid || couple->isPartingRefused) return;
    LetThinkOfParting(*world.FindByUid(couple->PartnerOf(account.uid)));
}

// Propose and Court compare addresses with this account, so it has to be the same object at each
// call.
GameAccount& Matchmaking::Loner() {
    return world.Get<ComputerPlayers>().Regular(GameAccount::MALE, 1);
}

static Room* SharedRoom(GameWorld& world, const GameAccount& one, const GameAccount& other) {
    Room* room = world.Get<Rooms>().RoomOf(one);
    return room && room->Find(other.uid) ? room : nullptr;
}

// ---- Coming together

static BodyWriter ProposalOutcome(uint8_t result) {
    return BodyWriter().U8(4).U8(result);
}

void Matchmaking::HearProposal(Request& request) {
    const Couples& couples = world.Shared<Couples>();
    const GameAccount &suitor = request.account, *asked = world.FindByUid(request.U32());
    // This case has to come first, because a later one reads asked, which may be null here.
    uint8_t refusal = !asked || asked == &suitor || !SharedRoom(world, suitor, *asked) ? Outcome::NOT_HERE
                      : couples.Of(suitor.uid)                                         ? Outcome::TAKEN_ONESELF
                      : couples.Of(asked->uid)                                         ? Outcome::TAKEN
                                                                                       : 0;
    if (refusal) return world.Tell(suitor, CoupleNews::TOLD, ProposalOutcome(refusal));
    Propose(suitor, *asked);
}

void Matchmaking::Propose(const GameAccount& suitor, const GameAccount& asked) {
    // The set holds a pair once, so proposing again before the answer only sends the question
    // again. With a computer player, the first timer then answers and the second finds nothing to
    // erase.
    m_proposals.emplace(suitor.uid, asked.uid);
    world.Tell(asked, CoupleNews::TOLD, BodyWriter().U8(2).U32(suitor.uid).Text(suitor.name, 60));
    if (IsComputer(asked)) After(2, [this, &suitor, &asked] { Answer(suitor, asked, &asked != &Loner()); });
}

void Matchmaking::HearAnswer(Request& request) {
    const GameAccount* suitor = world.FindByUid(request.U32());
    bool isYes = request.U8() == 1;
    if (!suitor || !m_proposals.contains({suitor->uid, request.account.uid})) return request.Refuse();
    const Couples& couples = world.Shared<Couples>();
    if (isYes && (couples.Of(suitor->uid) || couples.Of(request.account.uid))) return request.Refuse(Outcome::TAKEN);
    request.Done();
    Answer(*suitor, request.account, isYes);
}

void Matchmaking::Answer(const GameAccount& suitor, const GameAccount& asked, bool isYes) {
    const Couples& couples = world.Shared<Couples>();
    // Erasing first lets a proposal be answered only once. Either of them may have found somebody
    // else since it was made, so the couples are checked again, and then even a yes ends as
    // TURNED_DOWN.
    if (m_proposals.erase({suitor.uid, asked.uid}) == 0) return;
    if (isYes && !couples.Of(suitor.uid) && !couples.Of(asked.uid)) return Unite(suitor, asked);
    world.Tell(suitor, CoupleNews::TOLD, ProposalOutcome(Outcome::TURNED_DOWN));
}

void Matchmaking::Unite(const GameAccount& suitor, const GameAccount& asked) {
    std::vector<Couple>& all = world.Shared<Couples>().all;
    // The first couple of all gets 1. A UID can come again: if there are 1, 2 and 3, and 3 parts,
    // the next couple is 3 too.
    uint32_t last = 0;
    for (const Couple& couple : all) last = std::max(last, couple.uid);
    // This may move the other couples in memory, so a Couple pointer from before must not be used
    // afterwards.
    all.push_back({.uid = last + 1, .senderUid = suitor.uid, .receiverUid = asked.uid, .since = world.Now()});

    BodyWriter news = ProposalOutcome(DONE);
    for (const GameAccount* one : {&suitor, &asked}) news.U32(one->uid).Text(one->name, 60);
    if (Room* room = SharedRoom(world, suitor, asked)) return room->TellAll(CoupleNews::TOLD, news);
    for (const GameAccount* one : {&suitor, &asked}) world.Tell(*one, CoupleNews::TOLD, news);
}

// After a dance together, while the room comes up: later the question would open under a finger that is about to touch
// something else.
void Matchmaking::KeepCourting() {
    world.Get<Rooms>().OnReturn.push_back([this](const Room& room, const Member& person) {
        if (Happens(world, 50)) Court(room, person);
    });
}

// Each person is asked once in a run.
void Matchmaking::Court(const Room& room, const Member& person) {
    const Couples& couples = world.Shared<Couples>();
    if (couples.Of(person.Uid()) || m_courted.contains(person.Uid())) return;
    for (const Member& other : room.members) {
        bool isMatch = IsComputer(other.account) && person.account.gender != other.account.gender &&
                       &other.account != &Loner() && !couples.Of(other.Uid());
        if (!isMatch) continue;
        // Noted only once there is a match, so a room without one leaves the question for a later
        // dance.
        m_courted.insert(person.Uid());
        return Propose(other.account, person.account);
    }
}

// ---- Parting

void Matchmaking::Part(const Couple& couple) {
    // Copied, because couple is an element of the vector that erase_if shifts below.
    uint32_t uid = couple.uid;
    // The boards go by the couple's UID, which Unite may give out again; left behind, they would
    // pass to the new couple.
    world.Shared<CoupleTalks>().boards.erase(uid);
    world.Shared<CoupleGuestBooks>().boards.erase(uid);
    std::erase_if(world.Shared<Couples>().all, [uid](const Couple& one) { return one.uid == uid; });
}

void Matchmaking::TellOfParting(const GameAccount& left, const GameAccount& leaver) {
    world.Get<PostOffice>().Deliver(*world.FindByUid(left.uid), {Letter::PARTED, leaver.name});
}

void Matchmaking::PartAtOnce(Request& request) {
    const Couple* couple = world.Shared<Couples>().Of(request.account.uid);
    Belongings& own = request.Own<Belongings>();
    OwnedThing* letter = own.Find(ThingKind::GENERAL, FAREWELL_LETTER);
    if (!couple) return request.Refuse();
    if (!letter) return request.Refuse(Outcome::NO_ITEM);
    // Used up only after both refusals, so a request that fails costs no letter.
    own.UseUp(*letter);
    const GameAccount& partner = *world.FindByUid(couple->PartnerOf(request.account.uid));
    Part(*couple);
    request.Done();
    TellOfParting(partner, request.account);
}

void Matchmaking::HearWishToPart(Request& request) {
    Couple* couple = world.Shared<Couples>().Of(request.account.uid);
    if (!couple || couple->IsPartingAsked(world.Now())) return request.Refuse();
    AskToPart(*couple, request.account);
    request.Done();
}

void Matchmaking::AskToPart(Couple& couple, const GameAccount& asker) {
    couple.partingUid = asker.uid;
    couple.partingSince = world.Now();
    // A refusal left from an earlier wish would keep OnEnter and ThinkOfParting from taking up
    // this one.
    couple.isPartingRefused = false;
    GameAccount& asked = *world.FindByUid(couple.PartnerOf(asker.uid));
    world.Get<PostOffice>().Deliver(asked, {Letter::WANTS_TO_PART, asker.name});
    LetThinkOfParting(asked);
}

void Matchmaking::LetThinkOfParting(const GameAccount& asked) {
    if (IsComputer(asked)) After(5, [this, &asked] { ThinkOfParting(asked); });
}

// Computer players want to stay together at first, and come to see it.
void Matchmaking::ThinkOfParting(const GameAccount& computer) {
    // Looks the couple up anew at each call: half a minute later it may have moved in memory, have
    // parted, or have had the wish turned round.
    auto wish = [this, &computer]() -> Couple* {
        Couple* couple = world.Shared<Couples>().Of(computer.uid);
        return couple && couple->partingUid == couple->PartnerOf(computer.uid) ? couple : nullptr;
    };
    Couple* couple = wish();
    if (!couple || couple->isPartingRefused) return;
    RefuseToPart(*couple, computer);
    // If the wish still stands, it is turned round: when player 7 has asked computer player 9,
    // partingUid goes from 7 to 9, and now 7 can agree through HearConsent.
    After(30, [this, wish, &computer] {
        if (Couple* still = wish()) AskToPart(*still, computer);
    });
}

// Who has asked gets an answer, and sees it on the page.
void Matchmaking::RefuseToPart(Couple& couple, const GameAccount& asked) {
    // partingUid stays as it is, so the wish is still there for the second look in ThinkOfParting
    // and for a later yes in HearConsent.
    couple.isPartingRefused = true;
    GameAccount& asker = *world.FindByUid(couple.PartnerOf(asked.uid));
    world.Get<PostOffice>().Deliver(asker, {Letter::PLAIN, asked.name, "Please let us stay together!"});
    CoupleNews::TellChange(world, asker.uid);
}

void Matchmaking::HearConsent(Request& request) {
    bool isYes = request.U8() == 1;
    Couple* couple = world.Shared<Couples>().Of(request.account.uid);
    if (!couple || couple->partingUid != couple->PartnerOf(request.account.uid)) return request.Refuse();
    const GameAccount& partner = *world.FindByUid(couple->partingUid);
    request.Done();
    if (!isYes) return RefuseToPart(*couple, request.account);
    Part(*couple);
    TellOfParting(partner, request.account);
    TellOfParting(request.account, partner);
}

FAMILY(Matchmaking)

}  // namespace Local
