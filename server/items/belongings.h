#pragma once
#include "server/world/game_world.h"

namespace Local {

// The kinds of things, as the protocol numbers them.
namespace ThingKind {
constexpr uint8_t PART = 1, ACCESSORY = 7, GENERAL = 8, SET = 9, MATERIAL = 51, BLUEPRINT = 52, COUPLE = 54,
                  FAM_PROFILE = 55, PROFILE = 56, QUEST_BOOK = 57;
}

// The currencies of prices.
namespace PriceType {
constexpr uint32_t BEAT = 2, CASH = 3, GOLD = 4;
// Among the shops' own coins: what DJs are worth, and how often one may still dance against them today.
constexpr uint32_t DJ_COIN = 11, DJ_GAMES_LEFT = 10001;
uint32_t Of(const Row& item);
}  // namespace PriceType

// A period of 1 to 4: a day, a week, 30 days, for good.
namespace Period {
constexpr uint8_t DAY = 1, FOR_GOOD = 4;
}

// As clients read dates.
std::string DateText(int64_t ticks, int daysLater = 0);
std::string EndOfPeriod(const GameWorld& world, uint8_t period);  // of one that begins now; empty when it has none

struct OwnedThing {
    uint8_t kind = 0;
    uint32_t slot = 0;
    uint32_t id = 0;
    uint64_t uid = 0;
    bool isUsed = false;
    uint8_t period = 1;  // 0 for everyone's own, 1 unlimited, 2 until a date
    std::string until;
    uint32_t count = 1;
    std::vector<uint32_t> bonuses;  // of a fused brooch: experience, beat, couple, fam, lucky coins
    std::string restsUntil;         // of a blueprint that has been used
    KEPT(kind, slot, id, uid, isUsed, period, until, count, bonuses, restsUntil)
};

// The five numbers, also of what has none.
BodyWriter DescribeBonuses(const OwnedThing& thing);

// What is used up piece by piece, and so told by its number, also the last one. Body types and rooms stay.
bool IsCounted(const GameWorld& world, const OwnedThing& thing);

// A player's money and inventories.
struct Belongings {
    static constexpr const char* NAME = "belongings";

    uint32_t cash = 0, beat = 3000, gold = 0, luckyCoins = 0, bonusCash = 0, stamps = 0;
    std::map<uint32_t, uint32_t> coins;  // the shops' own, by price type
    std::vector<OwnedThing> things;
    std::vector<OwnedThing> ended;  // rents, for the day when it was only this computer's clock that was ahead
    uint64_t lastUid = 0;
    KEPT(cash, beat, gold, luckyCoins, bonusCash, stamps, coins, things, ended, lastUid)

    // A body, and the parts that everyone has.
    void Begin(GameWorld& world, const GameAccount& account);
    // No shop sells the body that a player begins with, so it can't be given up. Who once could has it again.
    OwnedThing& KeepFirstBody(const GameAccount& account);

    // Both go into the first free slot of their kind. What lasts for good takes the place of a rented copy.
    OwnedThing& Add(uint8_t kind, uint32_t id, uint32_t count = 1);
    OwnedThing& Put(OwnedThing thing);
    // What is used up joins its stack, and a pack of shouts becomes the shouts.
    OwnedThing& Stow(uint8_t kind, uint32_t id, uint32_t count = 1);
    OwnedThing& StowUntil(const std::string& until, uint8_t kind, uint32_t id);  // an empty date: for good
    void EndRents(const GameWorld& world);  // the usual clothes are worn again in place of those that go
    // Cash is taken from the bonus first. False, and nothing happens, when there isn't enough.
    bool Pay(uint32_t priceType, uint32_t price);
    bool PayPlayers(uint32_t priceType, uint32_t price);  // bonus cash stays with whom it was given to
    OwnedThing* Find(uint8_t kind, uint32_t id);
    OwnedThing* FindRented(uint8_t kind, uint32_t id);  // also when its time is over
    OwnedThing* InSlot(uint8_t kind, uint32_t slot);
    OwnedThing Take(const OwnedThing& thing);
    void UseUp(OwnedThing& thing);  // one of its count

private:
    void PutAside(const std::function<bool(const OwnedThing&)>& isOver);
};

}  // namespace Local
