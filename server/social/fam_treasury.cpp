/*
 * Looks after a fam's two funds, beat and cash, and the events whose prizes are paid from them.
 * Members give from their own belongings, and the master opens an event, which takes all its
 * prizes out of the funds at once. While it runs, FamOffice::Earn adds to the members'
 * contributions; Settle then posts the prizes by rank, returns what is left and clears the event,
 * and only after that can another be opened. RingBell spends a bell to double the points earned
 * for a day. EarnOn lets computer players earn, and settles events that no player's master will.
 */
#include "server/social/fam_treasury.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/social/fam_office.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"

namespace Local {

FAMILY(FamTreasury)

namespace {

constexpr uint8_t GIVE_BEAT = 29, GIVE_CASH = 30, OPEN = 31, SETTLE = 32;  // of 387
constexpr uint8_t RING = 27, HAS_RUNG = 28, EVENT = 33;                    // of 389

struct Limits {
    uint8_t kind;
    uint32_t most;  // as one prize
};
constexpr Limits PRIZES[] = {{Currency::BEAT, 1'000'000}, {Currency::CASH, 10'000}};

// An amount of 0 passes, so a rank may go without a prize. Cash of 10,000 passes and 10,001
// doesn't; a kind that isn't in the table fails.
bool IsPrize(const FamPrize& prize) {
    return std::ranges::any_of(PRIZES,
                               [&](const Limits& one) { return one.kind == prize.kind && prize.amount <= one.most; });
}

}  // namespace

FamTreasury::FamTreasury(GameWorld& world) : Family(world) {
    for (uint8_t kind : {GIVE_BEAT, GIVE_CASH}) On(387, kind, Call(&FamTreasury::Give));
    On(387, OPEN, Call(&FamTreasury::OpenEvent));
    On(387, SETTLE, Call(&FamTreasury::SettleEvent));
    On(389, RING, Call(&FamTreasury::RingBell));
    On(389, EVENT, Call(&FamTreasury::TellEvent));
}

void FamTreasury::Give(Request& request) {
    constexpr uint8_t NO_MEMBER = 7, IS_FULL = 14, TOO_POOR = 16;
    constexpr uint32_t MOST = 2'000'000'000;
    uint32_t amount = request.U32();
    bool isBeat = request.kind == GIVE_BEAT;
    Fam* fam = world.Get<FamOffice>().FamOf(request.account);
    if (!fam) return request.Refuse(NO_MEMBER);
    // A reference, so that adding to it below changes the fam's own fund.
    uint32_t& funds = isBeat ? fam->beat : fam->cash;
    if (amount == 0) return request.Refuse();
    // Compares with the room that is left, because the sum of the two could wrap in 32 bits. With
    // 1,999,999,000 in the fund, 1,000 still fits and 1,001 is refused. The min keeps the room
    // from going below zero.
    if (amount > MOST - std::min(funds, MOST)) return request.Refuse(IS_FULL);
    // The last of the checks, because it takes the player's money: nothing after it may refuse.
    if (!request.Own<Belongings>().PayPlayers(isBeat ? PriceType::BEAT : PriceType::CASH, amount))
        return request.Refuse(TOO_POOR);
    funds += amount;
    BodyWriter gift = BodyWriter().Text(request.account.name, 60).U32(amount);
    request.Done(gift);
    // The others get the same gift as the giver's answer, with the kind and DONE put before it.
    world.Get<FamOffice>().Announce(*fam, 388, BodyWriter().U8(*request.kind).U8(DONE).Raw(gift), &request.account);
}

// For a day more.
void FamTreasury::RingBell(Request& request) {
    Fam* fam = world.Get<FamOffice>().FamOf(request.account);
    OwnedThing* bell = request.Own<Belongings>().Find(ThingKind::GENERAL, BELL);
    // A fam with no further level in the table can't ring. All this is tested before the bell is
    // used up.
    if (!fam || !bell || !world.Tables.Find("famleveltable", "LEVEL", fam->level + 1)) return request.Refuse();
    request.Own<Belongings>().UseUp(*bell);
    // Days add up: with 5 hours left, another ring makes it 29. If the time has run out, the day
    // counts from now.
    fam->bellUntil = std::max(fam->bellUntil, world.Now()) + TimeSpan::FromDays(1).Ticks;
    const std::string& name = request.account.name;
    world.Shared<FamBoards>().Write(world, fam->uid, 0, name + " has rung the golden bell!");
    request.Done();
    world.Get<FamOffice>().Announce(*fam, 390, BodyWriter().U8(HAS_RUNG).U32(request.account.uid).Text(name, 60));
}

// ---- Events

// There is always a record: without an event, one that waits to be opened.
void FamTreasury::TellEvent(Request& request) {
    constexpr uint8_t WAITING = 1, RUNNING = 2, OVER = 3, NO_PRIZE = 255, FOR_GOOD = 4;
    constexpr size_t RANKS = 4;
    const Fam* fam = world.Get<FamOffice>().FamOf(request.account);
    // A copy, so that filling up the prizes below doesn't touch the fam's event.
    FamEvent event = fam ? fam->event : FamEvent();
    bool isThere = event.end != 0;
    uint8_t state = !isThere ? WAITING : event.IsRunning(world.Now()) ? RUNNING : OVER;
    auto date = [&](int64_t ticks) { return isThere ? DateText(ticks) : ""; };
    BodyWriter record;
    record.U32(isThere).Text(event.title, 60).U8(state).Text(date(event.start), 60).Text(date(event.end), 60);
    event.prizes.resize(RANKS, {NO_PRIZE, 0});
    // The event keeps one prize a rank, but the message has a place for each gender, so each is
    // written twice.
    for (const FamPrize& prize : event.prizes)
        for (int gender = 0; gender < 2; ++gender)
            record.U8(prize.kind).U32(prize.amount).U8(prize.kind == NO_PRIZE ? 0 : FOR_GOOD);
    request.Done(record);
}

// The fam pays at once, so that the prizes are there in the end.
void FamTreasury::OpenEvent(Request& request) {
    constexpr uint8_t TOO_FEW = 3, TOO_LITTLE_BEAT = 11, TOO_LITTLE_CASH = 12;
    constexpr uint32_t CONTRIBUTION = 1, LONGEST = 7;
    constexpr size_t FEWEST = 3;
    uint32_t type = request.U32();
    FamEvent event{.title = request.Text(60), .start = world.Now()};
    uint32_t days = request.U32();
    bool isValid = type == CONTRIBUTION && !event.title.empty() && days >= 1 && days <= LONGEST;
    uint32_t beat = 0, cash = 0;
    for (int rank = 0; rank < 4; ++rank) {
        FamPrize prize;
        for (int gender = 0; gender < 2; ++gender) {
            // Braces read from left to right, so the kind is taken from the request before the
            // amount. Parentheses of a call would leave that order open.
            FamPrize one{request.U8(), request.U32()};
            request.U8();  // for how long, which money has no use for
            // The first gender's prize sets the rank's, and the second must equal it, as the event
            // has room for only one.
            isValid =
                isValid && IsPrize(one) && (gender == 0 || (one.kind == prize.kind && one.amount == prize.amount));
            prize = one;
        }
        // Added only while everything is valid, which bounds the sums: four prizes come to
        // 4,000,000 beat or 40,000 cash at most, far from wrapping.
        if (isValid) (prize.kind == Currency::BEAT ? beat : cash) += prize.amount;
        event.prizes.push_back(prize);
    }
    FamOffice& office = world.Get<FamOffice>();
    Fam* fam = office.FamOf(request.account);
    // An event that is over but not settled still has an end, and so bars a new one, which would
    // overwrite prizes already paid for.
    if (!isValid || !fam || fam->masterUid != request.account.uid || fam->event.end != 0) return request.Refuse();
    if (office.Members(*fam).size() < FEWEST) return request.Refuse(TOO_FEW);
    if (fam->beat < beat) return request.Refuse(TOO_LITTLE_BEAT);
    if (fam->cash < cash) return request.Refuse(TOO_LITTLE_CASH);
    // Both funds have been checked by now, so a fam that lacks one of them doesn't lose the other.
    fam->beat -= beat, fam->cash -= cash;
    event.end = event.start + TimeSpan::FromDays(int(days)).Ticks;
    fam->event = event;
    // Everybody starts from 0, so that only what is earned during this event counts for its ranks.
    for (GameAccount* member : office.Members(*fam)) world.Of<FamMember>(*member).contribution = 0;
    request.Done();
    office.Announce(*fam, 388, BodyWriter().U8(OPEN).U8(DONE), &request.account);
}

void FamTreasury::SettleEvent(Request& request) {
    Fam* fam = world.Get<FamOffice>().FamOf(request.account);
    if (!fam || !fam->event.IsOver(world.Now()) || fam->masterUid != request.account.uid) return request.Refuse();
    Settle(*fam, &request.account);
    request.Done();
}

void FamTreasury::Settle(Fam& fam, const GameAccount* doer) {
    FamOffice& office = world.Get<FamOffice>();
    // Has to come before the two steps below, since it reads the prizes and the title from the
    // event and the ranks from the contributions.
    HandOut(fam);
    fam.event = {};
    for (GameAccount* member : office.Members(fam)) world.Of<FamMember>(*member).contribution = 0;
    // The doer is left out, having an answer of their own. With null, as from EarnOn, all members
    // are told.
    office.Announce(fam, 388, BodyWriter().U8(SETTLE).U8(DONE), doer);
}

// Those who have given as much share a rank and its prize. What nobody has won goes back to the fam.
void FamTreasury::HandOut(Fam& fam) {
    // Sorted from the highest contribution down, with equals in one group. Members who gave
    // nothing aren't in it and win nothing.
    std::map<uint32_t, std::vector<GameAccount*>, std::greater<>> byContribution;
    for (GameAccount* member : world.Get<FamOffice>().Members(fam))
        if (uint32_t given = world.Of<FamMember>(*member).contribution) byContribution[given].push_back(member);
    auto rank = byContribution.begin();
    // Prizes of 1,000 and 500 with contributions of 300, 300 and 100 give the first two 500 each,
    // and the third gets the whole second prize: a tie doesn't use up the next rank. Three who
    // share 1,000 get 333 each, and 1 goes back.
    for (const FamPrize& prize : fam.event.prizes) {
        uint32_t left = prize.amount;
        if (rank != byContribution.end()) {
            const std::vector<GameAccount*>& winners = (rank++)->second;
            uint32_t share = prize.amount / uint32_t(winners.size());
            for (GameAccount* winner : winners) {
                // A prize smaller than its group can't be split, so nobody gets a letter and all
                // of it stays in left.
                if (share == 0) continue;
                left -= share;
                world.Get<PostOffice>().Deliver(*winner, {.kind = Letter::PRESENT_OF_THE_GAME,
                                                          .sender = fam.name,
                                                          .text = fmt::format("Your prize in \"{}\"", fam.event.title),
                                                          .thing = prize.kind,
                                                          .id = share});
            }
        }
        (prize.kind == Currency::BEAT ? fam.beat : fam.cash) += left;
    }
}

// Meant to be started once: each round books the next, 20 seconds later, and another start would
// make the computer players earn twice as often.
void FamTreasury::EarnOn() {
    constexpr double BETWEEN_SONGS = 20;
    FamOffice& office = world.Get<FamOffice>();
    for (Fam& fam : world.Shared<Fams>().all) {
        const GameAccount* master = world.FindByUid(fam.masterUid);
        // A player who is master settles by request. Where the master is a computer or has no
        // account, nobody would ask, so it is done here as soon as the event is over.
        if (fam.event.IsOver(world.Now()) && (!master || IsComputer(*master))) Settle(fam);
        if (!fam.event.IsRunning(world.Now())) continue;
        // An odd throw lets the member earn 20 to 99 points, before the doubling by a bell. They
        // go through Earn like a player's, so they count for the fam's level and the ranks.
        for (GameAccount* member : office.Members(fam))
            if (IsComputer(*member) && world.Dice() % 2) office.Earn(*member, 20 + world.Dice() % 80);
    }
    After(BETWEEN_SONGS, [this] { EarnOn(); });
}

}  // namespace Local
