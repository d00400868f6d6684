#pragma once
#include "server/items/belongings.h"
#include "server/quests/quest_books.h"
#include "server/world/family.h"

namespace Local {

struct MarketOffer {
    uint64_t number = 0;
    uint32_t seller = 0;  // an account
    OwnedThing thing;     // its count is what is offered
    OwnedBook book;       // of a quest book, how far it is
    uint8_t priceType = 0;
    uint32_t price = 0;  // for all of them
    int64_t until = 0;   // then it is only kept for its seller
    KEPT(number, seller, thing, book, priceType, price, until)
};

struct MarketBook {
    static constexpr const char* NAME = "market";
    std::vector<MarketOffer> offers;
    uint64_t lastNumber = 0;
    std::map<uint64_t, int64_t> stocked;  // when computer players have last offered an item for a currency
    KEPT(offers, lastNumber, stocked)
};

// Where players sell to each other. A thing on offer is out of its seller's closet until it is taken back; what it has
// brought comes by mail, less the fee. Computer players offer most things that somebody looks for, and buy what costs
// no more than it is worth.
class Market : public Family {
public:
    explicit Market(GameWorld& world);
    void OnEnter(GameAccount& account) override;

    static constexpr uint32_t FEE = 5;  // of a hundred
    static constexpr size_t MOST_OFFERS = 10;
    static constexpr int DAYS = 3;
    enum Result : uint8_t { NOT_ENOUGH = 3, FULL = 4, GONE = 4 };

    // What computer players give for it at most.
    uint32_t Worth(uint8_t kind, uint32_t id, uint32_t count, uint8_t priceType) const;

private:
    void List(Request& request);
    void Search(Request& request);
    void Register(Request& request);
    void Sell(Request& request);
    void GiveBack(Request& request);

    std::vector<MarketOffer>& Offers() const { return world.Shared<MarketBook>().offers; }
    MarketOffer* Find(uint64_t number) const;
    void Remove(uint64_t number);
    uint8_t Check(Request& request, const MarketOffer& offer) const;
    void Stock(uint8_t kind, uint32_t id, uint8_t priceType);
    void Consider(uint64_t number);
    void Hand(GameAccount& account, const OwnedThing& thing);
    void PaySeller(const MarketOffer& offer);
};

}  // namespace Local
