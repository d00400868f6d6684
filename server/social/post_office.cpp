/*
 * Letters lie in the receiver's Mailbox, and Deliver is what puts them there and tells the
 * receiver. A player's letter comes in through Write, which checks it, has a gift paid for by Pay
 * and hands it to Send; computer players get no copy but send a Reply after a moment. What a
 * letter brings reaches its receiver only when Take calls Grant, and isTaken then keeps it from
 * being given again.
 */
#include "server/social/post_office.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/play/career.h"
#include "server/quests/presents.h"
#include "server/shop/coupons.h"
#include "server/shop/goods.h"
#include "server/social/pen_pals.h"
#include "server/world/former_names.h"

namespace Local {

namespace Post {
constexpr uint16_t ASKED = 350, TOLD = 351;
constexpr uint8_t LIST = 1, A_LETTER = 2, SEND = 3, DELETE = 4, READ = 5, TAKE = 6, END_WISH = 7;
constexpr uint8_t NO_MONEY = 3, WRONG_KIND = 4, NO_SUCH_ITEM = 5, WRONG_CURRENCY = 6, NO_SUCH_PLAYER = 11,
                  CANT_BE_SENT = 12, LEVEL_TOO_LOW = 13;
}  // namespace Post

static BodyWriter DescribeLetter(const Letter& letter, const GameAccount& receiver) {
    BodyWriter body;
    body.U8(Post::A_LETTER).I64(letter.uid).U8(letter.kind).Text(letter.sender, 60).Text(receiver.name, 60);
    body.Text("no title", 100).CountedText(letter.text).Bool(letter.isRead);
    body.U8(letter.thing).U32(letter.id).U8(letter.period).I64(0).Bool(letter.isTaken);
    return body.Text(DateText(letter.sent), 60).Text(DateText(letter.sent, Mailbox::DAYS_KEPT), 60);
}

// Reads the UID from the request, so it can be called once for each. It searches the player's own
// mailbox only, and the pointer holds until letters are added to it or removed.
static Letter* NamedLetter(Request& request) {
    std::vector<Letter>& letters = request.Own<Mailbox>().letters;
    auto letter = std::ranges::find(letters, request.I64(), &Letter::uid);
    return letter == letters.end() ? nullptr : &*letter;
}

PostOffice::PostOffice(GameWorld& world) : Family(world) {
    using namespace Post;
    On(ASKED, LIST, Call(&PostOffice::List));
    On(ASKED, SEND, Call(&PostOffice::Write));
    On(ASKED, DELETE, Call(&PostOffice::Delete));
    On(ASKED, TAKE, Call(&PostOffice::Take));
    On(ASKED, READ, [](Request& request) {
        Letter* letter = NamedLetter(request);
        // The assignment is meant: it marks the letter and yields true, so the request succeeds,
        // while a missing letter stops at the null check.
        request.DoneIf(letter && (letter->isRead = true));
    });
    On(ASKED, END_WISH, [](Request& request) {
        Letter* wish = NamedLetter(request);
        // A wish brings nothing to take, so isTaken marks here that it has ended.
        request.DoneIf(wish && wish->kind == Letter::WISH && (wish->isTaken = true));
    });
}

// The letter is a copy, and its UID and time are set here whatever the caller left in them. The
// first UID is 1, so a lastUid of 0 tells List that nothing has ever come.
int64_t PostOffice::Deliver(GameAccount& receiver, Letter letter) {
    Mailbox& mailbox = world.Of<Mailbox>(receiver);
    letter.uid = ++mailbox.lastUid;
    letter.sent = world.Now();
    mailbox.letters.push_back(letter);
    world.Tell(receiver, Post::TOLD, DescribeLetter(letter, receiver));
    return letter.uid;
}

void PostOffice::Welcome(GameAccount& player) {
    constexpr uint32_t WINGS = 2010, SERVER_SHOUT = 12;
    const std::string &her = PenPal(world, 0).name, &him = PenPal(world, 1).name;
    for (const Letter& letter : {
             Letter{Letter::PLAIN, her, "Welcome!\nWrite to me whenever you like, I always answer."},
             Letter{Letter::GIFT, him, "Wings for a week. Try them on!", ThingKind::ACCESSORY, WINGS, 2},
             Letter{Letter::PRESENT_OF_THE_GAME, her, "Something to start with.", Currency::BEAT, 1000},
             Letter{Letter::MARKET, "The market", "8/12/1", Currency::GOLD, 50},
             Letter{Letter::WISH, him, "Would you get me one of these?", ThingKind::GENERAL, SERVER_SHOUT,
                    Period::FOR_GOOD},
         })
        Deliver(player, letter);
}

void PostOffice::List(Request& request) {
    Mailbox& mailbox = request.Own<Mailbox>();
    // Letters sent before this moment are over: they are no longer shown, even while they are
    // still kept.
    int64_t oldest = DateTime::FromTicks(world.Now()).AddDays(-Mailbox::DAYS_KEPT).Ticks();
    auto isOver = [oldest](const Letter& letter) { return letter.sent < oldest; };
    // They go only when there are many: this computer's clock may be ahead for a moment.
    constexpr size_t MOST = 500;
    // With 503 letters this is 3, and with 500 or fewer it is 0; std::min keeps the unsigned
    // difference from wrapping round.
    size_t surplus = mailbox.letters.size() - std::min(mailbox.letters.size(), MOST);
    // The count goes down only for letters that are over, so the order of the conditions matters.
    // With a surplus of 3 and ten letters over, three go; with two over, just those two go and 501
    // stay.
    std::erase_if(mailbox.letters,
                  [&](const Letter& letter) { return surplus > 0 && isOver(letter) && surplus-- > 0; });
    for (const Letter& letter : mailbox.letters)
        if (!isOver(letter)) world.Tell(request.account, Post::TOLD, DescribeLetter(letter, request.account));
    // Comes after the loop, because Deliver already tells of each letter and the loop would send
    // them a second time. Deleting them does not bring them back, as lastUid keeps counting.
    if (mailbox.lastUid == 0 && world.Rules.isGenerous) Welcome(request.account);
}

// The goods have to exist, which Write checks before, as value() throws without them. A period of
// 0 is priced as FOR_GOOD. The money is taken in the last step, so a refusal costs nothing.
uint8_t PostOffice::Pay(GameAccount& giver, const Letter& gift, uint8_t priceType) {
    constexpr uint32_t GIVING_LEVEL = 5;
    if (giver.level < GIVING_LEVEL) return Post::LEVEL_TOO_LOW;
    const Goods goods = Goods::Find(world, gift.thing, gift.id).value();
    std::optional<uint32_t> price = goods.PriceFor(gift.period ? gift.period : Period::FOR_GOOD);
    if (goods.priceType != priceType) return Post::WRONG_CURRENCY;
    if (!goods.isSold || !price) return Post::CANT_BE_SENT;
    return world.Of<Belongings>(giver).Pay(priceType, *price) ? DONE : Post::NO_MONEY;
}

void PostOffice::Write(Request& request) {
    Letter letter{request.U8(), request.account.name};
    std::string name = request.Text(60);
    GameAccount* receiver = world.FindByName(name);
    // A name that nobody bears now may still lead to the player who had it before.
    if (!receiver) receiver = world.FindByUid(world.Shared<FormerNames>().OwnerOf(name));
    // Read only to get to the next field: a Letter keeps no title, and DescribeLetter sends a
    // fixed one.
    request.Text(100);
    letter.text = request.CountedText();
    // The fields have to be read in the order in which they were sent, and all of them are read
    // before the first refusal.
    letter.thing = request.U8(), letter.id = request.U32(), letter.period = request.U8();
    uint8_t priceType = request.U8();
    if (!receiver) return request.Refuse(Post::NO_SUCH_PLAYER);
    if (letter.kind < Letter::PLAIN || letter.kind > Letter::WISH) return request.Refuse(Post::CANT_BE_SENT);
    if (letter.kind != Letter::PLAIN && !Goods::Find(world, letter.thing, letter.id))
        return request.Refuse(Post::NO_SUCH_ITEM);
    // Paying is the last check, so a letter that is refused for another reason has cost nothing.
    if (uint8_t result = letter.kind == Letter::GIFT ? Pay(request.account, letter, priceType) : DONE; result != DONE)
        return request.Refuse(result);
    request.Done();
    Send(request.account, *receiver, letter);
}

void PostOffice::Send(GameAccount& sender, GameAccount& receiver, const Letter& letter) {
    if (!IsComputer(receiver)) return void(Deliver(receiver, letter));
    // The letter is captured as a copy, since the one in Write is gone when the timer runs; the
    // two accounts are references and have to outlive it.
    After(3, [this, &receiver, letter, &sender] { Reply(receiver, sender, letter); });
}

// Computer players answer letters, and grant every wish.
void PostOffice::Reply(const GameAccount& computer, GameAccount& sender, const Letter& letter) {
    Letter reply{Letter::PLAIN, computer.name,
                 letter.kind == Letter::GIFT ? "Thank you so much!" : FriendlyWords(world)};
    if (letter.kind == Letter::WISH) {
        // The copy keeps the thing, its id and its period, so the sender gets just what they
        // wished for, as a gift that Take accepts.
        reply = letter;
        reply.kind = Letter::GIFT, reply.sender = computer.name, reply.text = "Here you are!";
    }
    Deliver(sender, reply);
}

void PostOffice::Delete(Request& request) {
    int64_t uid = request.I64();
    // The number of erased letters is the result: 0 for an unknown UID, which refuses the request.
    request.DoneIf(std::erase_if(request.Own<Mailbox>().letters, [uid](const Letter& one) { return one.uid == uid; }));
}

// What id means depends on thing: an amount for money, coins and exp, but the number of an item
// for goods. So BEAT with 1000 adds 1000 beats. Nothing has been given yet when WRONG_KIND is
// returned.
uint8_t PostOffice::Grant(GameAccount& receiver, const Letter& gift) {
    constexpr uint8_t FIRST_COIN = 11, LAST_COIN = 15, RECYCLING_COIN = 58, RECYCLING_PRICE_TYPE = 10;
    Belongings& own = world.Of<Belongings>(receiver);
    // Pointers into the belongings, so that adding below changes the purse itself.
    const std::map<uint8_t, uint32_t*> purses = {{Currency::BEAT, &own.beat},
                                                 {Currency::CASH, &own.cash},
                                                 {Currency::GOLD, &own.gold},
                                                 {Currency::LUCKY_COIN, &own.luckyCoins},
                                                 {Currency::BONUS_CASH, &own.bonusCash}};
    if (purses.contains(gift.thing)) {
        *purses.at(gift.thing) += gift.id;
    } else if (gift.thing == RECYCLING_COIN || (gift.thing >= FIRST_COIN && gift.thing <= LAST_COIN)) {
        // Coins 11 to 15 are kept under their own number, but 58 is kept under 10.
        own.coins[gift.thing == RECYCLING_COIN ? RECYCLING_PRICE_TYPE : gift.thing] += gift.id;
    } else if (gift.thing == Currency::EXP) {
        Career::AddExp(world, receiver, gift.id);
    } else if (gift.thing == CouponBook::ONE_KIND || gift.thing == CouponBook::ALL_KINDS) {
        world.Of<CouponBook>(receiver).Add(gift.id, EndOfPeriod(world, gift.period));
    } else if (!Goods::Find(world, gift.thing, gift.id) || gift.thing == ThingKind::FAM_PROFILE) {
        return Post::WRONG_KIND;
    } else {
        // Only goods heed count; each one is stowed by itself.
        for (uint32_t i = 0; i < gift.count; ++i) StowFor(world, receiver, gift.thing, gift.id, gift.period);
    }
    return DONE;
}

void PostOffice::Take(Request& request) {
    Letter* gift = NamedLetter(request);
    bool isGift = gift && gift->kind != Letter::PLAIN && gift->kind != Letter::WISH;
    // The refusal names the thing, or 0 if there is no such letter.
    if (!isGift || gift->isTaken || gift->thing == Currency::LOVE)
        return request.Answer(BodyWriter().U8(REFUSED).U8(gift ? gift->thing : 0));
    if (uint8_t result = Grant(request.account, *gift); result != DONE) return request.Refuse(result);
    // Set only after Grant has succeeded, so a gift that was refused can be asked for again.
    gift->isTaken = true;
    request.Done(BodyWriter().U8(gift->thing).U32(gift->id).U8(gift->period));
}

FAMILY(PostOffice)

}  // namespace Local
