/*
 * Keeps a player's purses and things, and the dates by which rented things end. New things go
 * through Put, which finds them a slot; Stow comes before it and lets things that stack join what
 * is there. EndRents dresses the player in the usual parts and then moves what is over into a
 * second list, from which it can return. Things live in a vector, so a pointer or reference to one
 * holds only until the next thing is added or taken out.
 */
#include "server/items/belongings.h"

#include "platform/device/date_time.h"

namespace Local {

// Every field has a fixed width and the largest unit comes first, so comparing two texts compares
// the times. EndRents relies on this.
std::string DateText(int64_t ticks, int daysLater) {
    DateTime date = DateTime::FromTicks(ticks).AddDays(daysLater);
    return fmt::format("{:04}/{:02}/{:02}-{:02}:{:02}:{:02}:{:03}", date.Year(), date.Month(), date.Day(), date.Hour(),
                       date.Minute(), date.Second(), date.Millisecond());
}

std::string EndOfPeriod(const GameWorld& world, uint8_t period) {
    constexpr int DAYS[] = {0, 1, 7, 30};
    // The check keeps the index inside DAYS: period 2 ends in 7 days, while 0, 4 and above give an
    // empty text.
    return period >= Period::DAY && period < Period::FOR_GOOD ? DateText(world.Now(), DAYS[period]) : "";
}

BodyWriter DescribeBonuses(const OwnedThing& thing) {
    constexpr size_t STATS = 5;
    BodyWriter body;
    // Bonuses of 3 and 1 are written as 3, 1, 0, 0, 0, and a sixth number would be left out.
    for (size_t stat = 0; stat < STATS; ++stat) body.U32(stat < thing.bonuses.size() ? thing.bonuses[stat] : 0);
    return body;
}

bool IsCounted(const GameWorld& world, const OwnedThing& thing) {
    // Materials are counted and the other kinds are not; only general things need a look at their
    // row, and without one they don't count.
    if (thing.kind != ThingKind::GENERAL) return thing.kind == ThingKind::MATERIAL;
    const Row* row = world.Tables.Find("qva_generalitemtable", "iItemSN", thing.id);
    return row && row->Text("byClass").empty() && row->Text("eRelativeType") != "Premium";
}

uint32_t PriceType::Of(const Row& item) {
    static const std::map<std::string, uint32_t> WORDS = {{"GMoney", BEAT}, {"Cash", CASH}, {"Gold", GOLD},
                                                          {"FamBeat", 5},   {"FamCash", 6}, {"NPC", 11},
                                                          {"Thankyou", 12}};
    auto word = WORDS.find(item.Text("byPriceType"));
    // A word that isn't in the list gives 0.
    return word == WORDS.end() ? 0 : word->second;
}

static constexpr const char* PART_SHEETS[] = {"parts/face", "parts/hair", "parts/tunic", "parts/pants", "parts/shoes"};

void Belongings::Begin(GameWorld& world, const GameAccount& account) {
    // The account's uid fills the upper 32 bits and a counter the lower ones. This must come
    // before the first Add, which already takes the next number.
    lastUid = uint64_t(account.uid) << 32;  // so that no two things of the world have the same
    if (world.Rules.isGenerous) {
        cash = 100'000, bonusCash = 5'000, beat = 5'000'000, gold = 100'000, luckyCoins = 1'000, stamps = 30;
        for (uint32_t coin : {10, 11, 12, 13, 14, 15}) coins[coin] = 10'000;
        for (uint32_t emote : {105, 106, 701, 702, 703, 704, 705, 706, 707}) Add(ThingKind::GENERAL, emote, 20);
        for (uint32_t pet : {7011, 7001, 7012, 7003, 7014}) Add(ThingKind::ACCESSORY, pet);
        for (uint32_t care = 1421; care <= 1429; ++care) Add(ThingKind::GENERAL, care, 20);
        Add(ThingKind::MATERIAL, 430, 20);
    }
    bool isMale = account.gender == GameAccount::MALE;
    KeepFirstBody(account).isUsed = true;
    for (const char* sheet : PART_SHEETS) {
        for (const Row& part : world.Tables.Rows(sheet)) {
            if (part.Text("byCondition") != "BASIC" || part.Text("eGender") != (isMale ? "Male" : "Female")) continue;
            // The reference is used up before the next Add, which may move all things to new
            // memory.
            OwnedThing& thing = Add(ThingKind::PART, uint32_t(part.Number("iItemSN")));
            thing.period = 0;
            thing.isUsed = part.Text("byClass") == (isMale ? "M1" : "F2");
        }
    }
}

OwnedThing& Belongings::KeepFirstBody(const GameAccount& account) {
    constexpr uint32_t MALE_BODY = 301, FEMALE_BODY = 302;
    uint32_t id = account.gender == GameAccount::MALE ? MALE_BODY : FEMALE_BODY;
    // A body that is already there is kept with its slot, so calling this again adds no second
    // one.
    OwnedThing* kept = Find(ThingKind::GENERAL, id);
    OwnedThing& body = kept ? *kept : Add(ThingKind::GENERAL, id);
    body.period = 0;
    return body;
}

OwnedThing& Belongings::Add(uint8_t kind, uint32_t id, uint32_t count) {
    return Put({.kind = kind, .id = id, .uid = ++lastUid, .count = count});
}

// A thing without a date overwrites a rented copy where it stands and takes over its slot and
// whether it is worn. Everything else is added in the lowest free slot of its kind: with 0, 1 and
// 3 taken, it gets 2.
OwnedThing& Belongings::Put(OwnedThing thing) {
    // Beside the one that lasts, the rented copy would be worn on, and go.
    if (OwnedThing* rented = thing.until.empty() ? FindRented(thing.kind, thing.id) : nullptr) {
        thing.slot = rented->slot;
        thing.isUsed = rented->isUsed;
        return *rented = std::move(thing);
    }
    // Slot 0 of the sets stands for none.
    for (thing.slot = thing.kind == ThingKind::SET; InSlot(thing.kind, thing.slot);) ++thing.slot;
    return things.emplace_back(std::move(thing));
}

OwnedThing& Belongings::Stow(uint8_t kind, uint32_t id, uint32_t count) {
    static const std::map<uint32_t, uint32_t> SHOUTS_OF_PACK = {{12, 20}, {13, 21}};
    // The pack is exchanged before the search, so that its shouts find the stack they belong to.
    if (kind == ThingKind::GENERAL && SHOUTS_OF_PACK.contains(id)) id = SHOUTS_OF_PACK.at(id);
    bool isStacked = kind == ThingKind::GENERAL || kind == ThingKind::MATERIAL;
    OwnedThing* stack = isStacked ? Find(kind, id) : nullptr;
    if (!stack) return Add(kind, id, count);
    stack->count += count;
    return *stack;
}

OwnedThing& Belongings::StowUntil(const std::string& until, uint8_t kind, uint32_t id) {
    constexpr uint8_t UNTIL_A_DATE = 2;
    // Add sees no date yet. A part that is rented again therefore replaces its old rented copy,
    // slot and all, and then gets the new date.
    OwnedThing& thing = Stow(kind, id);
    if (until.empty()) return thing;
    thing.period = UNTIL_A_DATE;
    thing.until = until;
    return thing;
}

void Belongings::EndRents(const GameWorld& world) {
    std::string now = DateText(world.Now());
    auto isOver = [&](const OwnedThing& thing) { return !thing.until.empty() && thing.until <= now; };
    for (const char* sheet : PART_SHEETS) {
        auto rowOf = [&](const OwnedThing& thing) {
            return thing.kind == ThingKind::PART ? world.Tables.Find(sheet, "iItemSN", thing.id) : nullptr;
        };
        // For a worn rent that is over, the player's usual parts from the same sheet are worn or
        // not by whether their class is that of the ended one. This has to happen before PutAside,
        // while the ended parts are still among the things.
        for (const OwnedThing& ended : things) {
            const Row* row = ended.isUsed && isOver(ended) ? rowOf(ended) : nullptr;
            if (!row) continue;
            for (OwnedThing& usual : things)
                if (const Row* its = usual.period == 0 ? rowOf(usual) : nullptr)
                    usual.isUsed = its->Text("byClass") == row->Text("byClass");
        }
    }
    PutAside(isOver);
}

void Belongings::PutAside(const std::function<bool(const OwnedThing&)>& isOver) {
    constexpr size_t MOST = 50;
    // The list is emptied first because the loop fills it again. What isn't over by the present
    // clock goes back through Put, as its old slot may be taken by now, and comes back unworn.
    for (OwnedThing& thing : std::exchange(ended, {}))
        if (isOver(thing))
            ended.push_back(std::move(thing));
        else
            Put(std::move(thing)).isUsed = false;
    std::ranges::copy_if(things, std::back_inserter(ended), isOver);
    std::erase_if(things, isOver);
    // The oldest are at the front and go first: of 53, the first 3 are dropped.
    if (ended.size() > MOST) ended.erase(ended.begin(), ended.end() - MOST);
}

bool Belongings::Pay(uint32_t priceType, uint32_t price) {
    // At a price of 100 with 30 bonus cash and 80 cash, the bonus gives 30 and the cash 70, which
    // leaves 0 and 10. The bonus never gives more than the price, so the subtractions below can't
    // wrap around.
    uint32_t fromBonus = priceType == PriceType::CASH ? std::min(price, bonusCash) : 0;
    uint32_t& purse = priceType == PriceType::CASH   ? cash
                      : priceType == PriceType::BEAT ? beat
                      : priceType == PriceType::GOLD ? gold
                                                     : coins[priceType];
    // Nothing has been taken up to here, so a refusal leaves every amount as it was.
    if (purse < price - fromBonus) return false;
    bonusCash -= fromBonus;
    purse -= price - fromBonus;
    return true;
}

bool Belongings::PayPlayers(uint32_t priceType, uint32_t price) {
    // With the bonus out of sight, the cash has to cover the whole price: 80 cash and 30 bonus
    // can't pay 100. The bonus is put back whether or not the payment succeeds.
    uint32_t kept = std::exchange(bonusCash, 0);
    bool isPaid = Pay(priceType, price);
    bonusCash = kept;
    return isPaid;
}

OwnedThing* Belongings::Find(uint8_t kind, uint32_t id) {
    auto thing = std::ranges::find_if(things, [&](const OwnedThing& t) { return t.kind == kind && t.id == id; });
    return thing == things.end() ? nullptr : &*thing;
}

OwnedThing* Belongings::FindRented(uint8_t kind, uint32_t id) {
    // Having a date is enough; it isn't compared with the clock.
    auto isIt = [&](const OwnedThing& t) { return t.kind == kind && t.id == id && !t.until.empty(); };
    auto thing = std::ranges::find_if(things, isIt);
    return thing == things.end() ? nullptr : &*thing;
}

OwnedThing* Belongings::InSlot(uint8_t kind, uint32_t slot) {
    auto thing = std::ranges::find_if(things, [&](const OwnedThing& t) { return t.kind == kind && t.slot == slot; });
    return thing == things.end() ? nullptr : &*thing;
}

OwnedThing Belongings::Take(const OwnedThing& thing) {
    // The place is worked out from the address, so this must be an element of things itself and
    // not a copy. It is copied out first because erasing moves the later things down over it.
    OwnedThing taken = thing;
    things.erase(things.begin() + (&thing - things.data()));
    return taken;
}

void Belongings::UseUp(OwnedThing& thing) {
    // The count must be at least 1. After the last piece the reference no longer stands for this
    // thing.
    if (--thing.count == 0) Take(thing);
}

}  // namespace Local
