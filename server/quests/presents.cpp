/*
 * Hands out presents and puts away things that were bought or sent. The form that takes a row
 * picks the cells for the account's gender and passes them to the form that takes a kind, which
 * credits the right store and announces it. StowFor sorts by kind as well, but announces nothing.
 * Both number a new book from the lastUid of the Belongings, which is raised before use.
 */
#include "server/quests/presents.h"

#include "platform/device/date_time.h"
#include "server/items/player_data.h"
#include "server/play/career.h"
#include "server/quests/quest_books.h"
#include "server/social/fam_office.h"

namespace Local {

void GivePresent(GameWorld& world, GameAccount& account, const Row& row) {
    std::string prefix = account.gender == GameAccount::MALE ? "man_item_" : "woman_item_";
    uint32_t count = std::max(uint32_t(row.Number(prefix + "count")), 1u);
    GivePresent(world, account, uint8_t(row.Number(prefix + "type")), uint32_t(row.Number(prefix + "seq")), count);
}

void GivePresent(GameWorld& world, GameAccount& account, uint8_t kind, uint32_t seq, uint32_t count) {
    constexpr uint8_t BEAT = 0, EXP = 101, CASH = 105;
    Belongings& own = world.Of<Belongings>(account);
    // A seq of 0 stands for no present, so a row can leave one gender without any.
    if (seq == 0) return;
    // Experience, money and books take no notice of count.
    if (kind == EXP) {
        Career::AddExp(world, account, seq);
    } else if (kind == BEAT || kind == CASH) {
        (kind == BEAT ? own.beat : own.cash) += seq;
        AnnounceMoney(world, account);
    } else if (kind == ThingKind::QUEST_BOOK) {
        AnnounceBook(world, account, world.Of<QuestBooks>(account).Add(world, seq, ++own.lastUid));
    } else {
        AnnounceThing(world, account, own.Stow(kind, seq, count));
    }
}

// What is still rented is rented on from its end, and what has ended begins anew in its place.
static bool Prolong(const GameWorld& world, Belongings& own, uint8_t kind, uint32_t id, const std::string& until) {
    OwnedThing* rented = own.FindRented(kind, id);
    if (until.empty() || !rented) return false;
    // With 3 days left, a new term of 7 ends 10 days from now; a negative rest counts as 0.
    int64_t left = std::max<int64_t>(DateTime::FromServerText(rented->until).Ticks() - world.Now(), 0);
    rented->until = DateText(DateTime::FromServerText(until).Ticks() + left);
    return true;
}

void StowFor(GameWorld& world, GameAccount& account, uint8_t kind, uint32_t id, uint8_t period) {
    Belongings& own = world.Of<Belongings>(account);
    // Prolong runs inside the last condition: the thing is stowed as a new one if that returns
    // false, which it does for an empty until too.
    if (kind == ThingKind::QUEST_BOOK)
        world.Of<QuestBooks>(account).Add(world, id, ++own.lastUid);
    else if (kind == ThingKind::FAM_PROFILE)
        world.Get<FamOffice>().FamOf(account)->decorations.push_back({.kind = kind, .id = id, .uid = ++own.lastUid});
    else if (std::string until = EndOfPeriod(world, period); !Prolong(world, own, kind, id, until))
        own.StowUntil(until, kind, id);
}

}  // namespace Local
