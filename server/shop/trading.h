#pragma once
#include "server/world/family.h"

namespace Local {

// What one player offers another, for beat.
struct TradeOffer {
    uint32_t seller = 0, buyer = 0;  // their accounts
    uint8_t kind = 0;                // of ThingKind
    uint32_t id = 0, count = 0, price = 0;
    bool operator==(const TradeOffer&) const = default;
};

// Trades between players in rooms. Each offer is kept until it is answered, and the answer must fit it. Computer
// players buy at fair prices, and then offer something in return.
class Trading : public Family {
public:
    explicit Trading(GameWorld& world);
    void OnStart() override;
    void OnLeave(GameAccount& account) override;

    enum Result : uint8_t {
        WRONG_ITEM = 3,
        TOO_FEW = 4,
        NOBODY_THERE = 5,
        NOT_ENOUGH_BEAT = 6,
        TO_ONESELF = 7,
        WRONG_PRICE = 8,
        WRONG_COUNT = 9,
        TOO_MUCH_BEAT = 10,
        NO_ROOM = 11,
        LEVEL_TOO_LOW = 13,
    };
    uint8_t Place(const TradeOffer& offer);  // checks it and tells the buyer
    uint8_t Accept(const TradeOffer& offer);
    std::vector<TradeOffer> Offers;  // those that wait for an answer

private:
    void ReadOffer(Request& request);
    void ReadAnswer(Request& request);
    uint8_t Check(const TradeOffer& offer) const;
    bool HasRoom(GameAccount& buyer, const TradeOffer& offer) const;
    bool IsThere(uint32_t uid) const;
    void TellBuyer(const TradeOffer& offer) const;
    uint32_t FairPrice(const TradeOffer& offer) const;
    void Close(const TradeOffer& offer, uint8_t answer);
    void Consider(const TradeOffer& offer);
    void OfferInReturn(uint32_t seller, uint32_t buyer);
};

}  // namespace Local
