#include "server/items/belongings.h"

#include "platform/device/date_time.h"

namespace Local {

std::string DateText(int64_t ticks, int daysLater) {
    DateTime date = DateTime::FromTicks(ticks).AddDays(daysLater);
    return fmt::format("{:04}/{:02}/{:02}-{:02}:{:02}:{:02}:{:03}", date.Year(), date.Month(), date.Day(), date.Hour(),
                       date.Minute(), date.Second(), date.Millisecond());
}

void Belongings::Begin(GameWorld& world, const GameAccount& account) {
    constexpr uint32_t MALE_BODY = 301, FEMALE_BODY = 302;
    lastUid = uint64_t(account.uid) << 32;  // so that no two things of the world have the same
    if (world.Rules.isGenerous) {
        cash = 100'000, bonusCash = 5'000, beat = 5'000'000, gold = 100'000, luckyCoins = 1'000, stamps = 30;
        for (uint32_t coin : {10, 11, 12, 13, 14, 15, 10001}) coins[coin] = 10'000;
        for (uint32_t emote : {105, 106, 701, 702, 703, 704, 705, 706, 707}) Add(ThingKind::GENERAL, emote, 20);
    }
    bool isMale = account.gender == GameAccount::MALE;
    Add(ThingKind::GENERAL, isMale ? MALE_BODY : FEMALE_BODY).isUsed = true;
    for (const char* sheet : {"parts/face", "parts/hair", "parts/tunic", "parts/pants", "parts/shoes"}) {
        for (const Row& part : world.Tables.Rows(sheet)) {
            if (part.Text("byCondition") != "BASIC") continue;
            OwnedThing& thing = Add(ThingKind::PART, uint32_t(part.Number("iItemSN")));
            thing.period = 0;
            thing.isUsed = part.Text("byClass") == (isMale ? "M1" : "F2");
        }
    }
}

OwnedThing& Belongings::Add(uint8_t kind, uint32_t id, uint32_t count) {
    return Put({.kind = kind, .id = id, .uid = ++lastUid, .count = count});
}

OwnedThing& Belongings::Put(OwnedThing thing) {
    // Slot 0 of the sets stands for none.
    for (thing.slot = thing.kind == ThingKind::SET; InSlot(thing.kind, thing.slot);) ++thing.slot;
    return things.emplace_back(std::move(thing));
}

OwnedThing* Belongings::Find(uint8_t kind, uint32_t id) {
    auto thing = std::ranges::find_if(things, [&](const OwnedThing& t) { return t.kind == kind && t.id == id; });
    return thing == things.end() ? nullptr : &*thing;
}

OwnedThing* Belongings::InSlot(uint8_t kind, uint32_t slot) {
    auto thing = std::ranges::find_if(things, [&](const OwnedThing& t) { return t.kind == kind && t.slot == slot; });
    return thing == things.end() ? nullptr : &*thing;
}

OwnedThing Belongings::Take(const OwnedThing& thing) {
    OwnedThing taken = thing;
    things.erase(things.begin() + (&thing - things.data()));
    return taken;
}

void Belongings::UseUp(OwnedThing& thing) {
    if (--thing.count == 0) Take(thing);
}

}  // namespace Local
