#include "server/quests/presents.h"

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
    if (seq == 0) return;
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

void StowFor(GameWorld& world, GameAccount& account, uint8_t kind, uint32_t id, uint8_t period) {
    Belongings& own = world.Of<Belongings>(account);
    if (kind == ThingKind::QUEST_BOOK)
        world.Of<QuestBooks>(account).Add(world, id, ++own.lastUid);
    else if (kind == ThingKind::FAM_PROFILE)
        world.Get<FamOffice>().FamOf(account)->decorations.push_back({.kind = kind, .id = id, .uid = ++own.lastUid});
    else
        own.StowUntil(EndOfPeriod(world, period), kind, id);
}

}  // namespace Local
