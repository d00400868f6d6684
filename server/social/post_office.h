#pragma once
#include "server/world/family.h"

namespace Local {

struct Letter {
    enum Kind : uint8_t {
        PLAIN = 1,
        GIFT = 2,
        WISH = 3,
        PRESENT_OF_THE_GAME = 4,
        EVENT_INVITATION = 5,
        PARTED = 6,
        WANTS_TO_PART = 7,
        MARKET = 8
    };

    uint8_t kind = PLAIN;
    std::string sender, text;
    uint8_t thing = 0;  // its kind, as ThingKind and Currency number them
    uint32_t id = 0;    // or the amount
    uint8_t period = 0;
    bool isRead = false, isTaken = false;
    int64_t uid = 0, sent = 0;
    uint32_t count = 1;  // of a thing; clients aren't told
    KEPT(kind, sender, text, thing, id, period, isRead, isTaken, uid, sent, count)
};

namespace Currency {
constexpr uint8_t BEAT = 0, EXP = 101, LOVE = 102, BONUS_CASH = 104, CASH = 105, LUCKY_COIN = 108, GOLD = 109;
}

struct Mailbox {
    static constexpr const char* NAME = "mailbox";
    static constexpr int DAYS_KEPT = 30;
    std::vector<Letter> letters;
    int64_t lastUid = 0;
    KEPT(letters, lastUid)
};

class PostOffice : public Family {
public:
    explicit PostOffice(GameWorld& world);

    int64_t Deliver(GameAccount& receiver, Letter letter);                        // gives its UID
    void Send(GameAccount& sender, GameAccount& receiver, const Letter& letter);  // computer players answer it
    void Welcome(GameAccount& player);                                            // with one mail of each everyday kind

private:
    void List(Request& request);
    void Write(Request& request);
    void Reply(const GameAccount& computer, GameAccount& sender, const Letter& letter);
    void Delete(Request& request);
    void Take(Request& request);
    uint8_t Pay(GameAccount& giver, const Letter& gift, uint8_t priceType);
    uint8_t Grant(GameAccount& receiver, const Letter& gift);
};

}  // namespace Local
