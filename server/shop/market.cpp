/*
 * Keeps the offers of players and computer players in one shared MarketBook and moves things and
 * money between closets, market and mail. Register takes a thing out of the closet and appends an
 * offer; Sell, GiveBack or the delayed look of Consider can then end it, and each of them settles
 * first and calls Remove last. Search lets Stock add computer players' offers before it gathers
 * results. Find returns pointers into the shared vector, which hold only until an offer is added
 * or removed.
 */
#include "server/shop/market.h"

#include "platform/device/date_time.h"
#include "server/rooms/computer_players.h"
#include "server/shop/goods.h"
#include "server/shop/till.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "server/suika/whale_coins.h"

namespace Local {

FAMILY(Market)

namespace {

constexpr uint8_t REGISTER = 1, SEARCH = 2, BUY = 3, LIST = 4, TAKE_BACK = 5;
constexpr uint32_t LOWEST_PRICE = 100;

uint32_t Setting(const GameWorld& world, int text) {
    return uint32_t(world.Tables.Find("texttable", "ID", text)->Number("ENGLISH"));
}
uint32_t LuckyCoins(const GameWorld& world) {
    return Setting(world, 20421);
}
uint32_t HighestPrice(const GameWorld& world) {
    return Setting(world, 20422);
}

// Takes the result of Goods::Find as it is, so an unknown thing is simply not traded. GENERAL
// things never are, whatever their row says.
bool IsTraded(const std::optional<Goods>& goods) {
    return goods && goods->kind != ThingKind::GENERAL && goods->row->Text("bTradeEnable") == "yes";
}

// Of a brooch its fusions and bonuses; nobody reads the first field.
std::string Details(const OwnedThing& thing) {
    // There are always seven fields: bonuses 7 and 9 give "0,1,7,9,0,0,0", none give
    // "0,0,0,0,0,0,0". Bonuses past the fifth are left out.
    constexpr size_t BONUSES = 5;
    if (thing.kind != ThingKind::ACCESSORY) return "";
    std::string details = thing.bonuses.empty() ? "0,0" : "0,1";
    for (size_t i = 0; i < BONUSES; ++i) details += fmt::format(",{}", i < thing.bonuses.size() ? thing.bonuses[i] : 0);
    return details;
}

}  // namespace

Market::Market(GameWorld& world) : Family(world) {
    On(450, REGISTER, Call(&Market::Register));
    On(450, SEARCH, Call(&Market::Search));
    On(450, BUY, Call(&Market::Sell));
    On(450, LIST, Call(&Market::List));
    On(450, TAKE_BACK, Call(&Market::GiveBack));
    On(305, 23, [](Request& request) {
        constexpr uint32_t FEES = 1, COUNT = 2, WHALE_COINS = 7;
        uint32_t coins = WhaleCoins::CollectedToday(request.world, request.account);
        request.Done(BodyWriter().U8(3).U32(FEES).U32(FEE).U32(COUNT).U32(MOST_OFFERS).U32(WHALE_COINS).U32(coins));
    });
    MayRefuse(450, [](Request& request) { request.SkipRest(), request.Refuse(); });
}

// Consider looks at an offer once and MarketBook doesn't keep its timer, so a returning seller's
// offers get another look. Several timers for one offer do no harm: once it is bought, the others
// no longer find its number.
void Market::OnEnter(GameAccount& account) {
    for (const MarketOffer& offer : Offers())
        if (offer.seller == account.uid) Consider(offer.number);
}

MarketOffer* Market::Find(uint64_t number) const {
    auto offer = std::ranges::find(Offers(), number, &MarketOffer::number);
    return offer == Offers().end() ? nullptr : &*offer;
}

void Market::Remove(uint64_t number) {
    std::erase_if(Offers(), [number](const MarketOffer& offer) { return offer.number == number; });
}

// ---- Lists

void Market::Search(Request& request) {
    constexpr size_t ENTRIES_A_PAGE = 50;
    uint8_t kind = request.U8();
    uint32_t id = request.U32();
    uint8_t priceType = request.U8();
    bool dearestFirst = request.U8() == 1;
    // Must come before the search, so that new offers are found and because it changes the vector
    // that the pointers in found lead into.
    Stock(kind, id, priceType);
    std::vector<const MarketOffer*> found;
    for (const MarketOffer& offer : Offers())
        if (offer.thing.kind == kind && offer.thing.id == id && offer.priceType == priceType &&
            offer.seller != request.account.uid && offer.until > world.Now())
            found.push_back(&offer);
    // Prices are unsigned, so they are widened before the sign is turned for a falling order.
    // Equal prices keep the order in which they were offered.
    std::ranges::stable_sort(found, {}, [=](const MarketOffer* offer) {
        return dearestFirst ? -int64_t(offer->price) : int64_t(offer->price);
    });
    // An empty page ends the list.
    for (size_t first = 0, count = 1; count > 0; first += count) {
        // With 120 offers the pages hold 50, 50, 20 and 0, and the last one ends the loop. With
        // nothing found only the empty page goes out.
        count = std::min(ENTRIES_A_PAGE, found.size() - first);
        BodyWriter page;
        page.U8(kind).U32(id).U8(uint8_t(count));
        for (const MarketOffer* offer : std::span(found).subspan(first, count))
            page.U64(offer->number)
                .U32(offer->thing.count)
                .U8(offer->priceType)
                .U32(offer->price)
                .CountedText(Details(offer->thing));
        request.Done(page);
    }
}

void Market::List(Request& request) {
    std::vector<BodyWriter> entries;
    for (const MarketOffer& offer : Offers()) {
        // Ended offers are listed too, since their things still wait here to be taken back.
        if (offer.seller != request.account.uid) continue;
        BodyWriter& entry = entries.emplace_back();
        entry.U64(offer.number).U8(offer.thing.kind).U32(offer.thing.id).U32(offer.thing.count).U8(offer.priceType);
        entry.U32(offer.price).Text(DateText(offer.until), 60).CountedText(Details(offer.thing));
    }
    request.DoneWithList(entries);
}

// ---- Selling

uint8_t Market::Check(Request& request, const MarketOffer& offer) const {
    const OwnedThing& thing = offer.thing;
    bool isPriced = offer.price >= LOWEST_PRICE && offer.price <= HighestPrice(world) &&
                    offer.priceType >= PriceType::BEAT && offer.priceType <= PriceType::GOLD;
    if (thing.count == 0 || !isPriced || !IsTraded(Goods::Find(world, thing.kind, thing.id))) return REFUSED;
    // The new offer isn't in the list yet, so the tenth passes and the eleventh gets FULL. Ended
    // offers that still wait for their seller count as well.
    if (std::ranges::count(Offers(), offer.seller, &MarketOffer::seller) >= ptrdiff_t(MOST_OFFERS)) return FULL;
    return request.Own<Belongings>().luckyCoins < LuckyCoins(world) ? NOT_ENOUGH : DONE;
}

// Nothing that is worn, that ends or that everybody has.
static OwnedThing* FindToSell(Belongings& own, uint8_t kind, uint32_t slot, uint64_t uid, uint32_t count) {
    OwnedThing* thing = own.InSlot(kind, slot);
    bool isFree = thing && thing->uid == uid && !thing->isUsed && thing->until.empty() && thing->period != 0;
    return isFree && thing->count >= count ? thing : nullptr;
}

static OwnedBook* FindToSell(QuestBooks& own, uint64_t uid, uint32_t count) {
    auto book = std::ranges::find(own.books, uid, &OwnedBook::uid);
    bool isFree = book != own.books.end() && !book->isEquipped && book->state == OwnedBook::OPEN && book->until.empty();
    return isFree && count == 1 ? &*book : nullptr;
}

// Fields are read in the order in which they arrive. Nothing changes until FindToSell and Check
// have agreed, so a refusal costs neither thing nor coins.
void Market::Register(Request& request) {
    uint8_t kind = request.U8();
    uint32_t slot = request.U32(), count = request.U32();
    MarketOffer offer{.seller = request.account.uid, .priceType = request.U8()};
    offer.price = request.U32();
    uint64_t uid = request.U64();
    Belongings& own = request.Own<Belongings>();
    QuestBooks& books = request.Own<QuestBooks>();
    OwnedBook* book = kind == ThingKind::QUEST_BOOK ? FindToSell(books, uid, count) : nullptr;
    OwnedThing* thing = kind == ThingKind::QUEST_BOOK ? nullptr : FindToSell(own, kind, slot, uid, count);
    if (!book && !thing) return request.Refuse();
    if (book) offer.book = *book;
    // A quest book is described as a thing too, so that Check, Search and Sell can treat all
    // offers alike. Its progress travels apart in offer.book.
    offer.thing = thing ? *thing : OwnedThing{.kind = kind, .id = book->id, .uid = uid};
    offer.thing.count = count;
    if (uint8_t result = Check(request, offer); result != DONE) return request.Refuse(result);

    own.luckyCoins -= LuckyCoins(world);
    if (book) std::erase_if(books.books, [uid](const OwnedBook& one) { return one.uid == uid; });
    if (thing && (thing->count -= count) == 0) own.Take(*thing);
    offer.number = ++world.Shared<MarketBook>().lastNumber;
    offer.until = DateTime::FromTicks(world.Now()).AddDays(DAYS).Ticks();
    Offers().push_back(offer);
    request.Done(BodyWriter().U64(offer.number));
    Consider(offer.number);
}

void Market::GiveBack(Request& request) {
    const MarketOffer* offer = Find(request.U64());
    if (!offer || offer->seller != request.account.uid) return request.Refuse();
    // A quest book goes back as the very copy that was stored; Hand would add a new one from its
    // id alone. The time isn't checked, so ended offers come back as well.
    if (offer->thing.kind == ThingKind::QUEST_BOOK)
        request.Own<QuestBooks>().books.push_back(offer->book);
    else
        Hand(request.account, offer->thing);
    Remove(offer->number);
    request.Done();
}

// ---- Buying

// A stack joins the one that is there; anything else stays what it was.
void Market::Hand(GameAccount& account, const OwnedThing& thing) {
    Belongings& own = world.Of<Belongings>(account);
    if (thing.kind == ThingKind::QUEST_BOOK)
        world.Of<QuestBooks>(account).Add(world, thing.id, ++own.lastUid);
    else if (thing.kind == ThingKind::MATERIAL)
        own.Stow(thing.kind, thing.id, thing.count);
    else
        own.Put(thing);
}

void Market::Sell(Request& request) {
    const MarketOffer* offer = Find(request.U64());
    if (!offer || offer->until <= world.Now()) return request.Refuse(GONE);
    const OwnedThing& thing = offer->thing;
    bool mayHave = offer->seller != request.account.uid &&
                   world.Get<Till>().CheckBuyer(request.account, *Goods::Find(world, thing.kind, thing.id)) == DONE;
    if (!mayHave) return request.Refuse();
    // Payment is the last step that can refuse, so it comes after the other checks and before
    // anything is handed over.
    if (!request.Own<Belongings>().PayPlayers(offer->priceType, offer->price)) return request.Refuse(NOT_ENOUGH);
    Hand(request.account, thing);
    PaySeller(*offer);
    Remove(offer->number);
    request.Done();
}

void Market::PaySeller(const MarketOffer& offer) {
    GameAccount* seller = world.FindByUid(offer.seller);
    if (!seller || IsComputer(*seller)) return;  // or they have withdrawn
    uint8_t currency = offer.priceType == PriceType::BEAT   ? Currency::BEAT
                       : offer.priceType == PriceType::CASH ? Currency::CASH
                                                            : Currency::GOLD;
    const OwnedThing& thing = offer.thing;
    // Of a price of 1000 the fee is 50, so the letter brings 950 in the currency of the offer.
    uint32_t fee = uint32_t(std::nearbyint(float(FEE) * 0.01f * float(offer.price)));
    std::string sold = fmt::format("{}/{}/{}", thing.kind, thing.id, thing.count);
    world.Get<PostOffice>().Deliver(*seller, {Letter::MARKET, "The market", sold, currency, offer.price - fee});
}

// ---- Computer players

uint32_t Market::Worth(uint8_t kind, uint32_t id, uint32_t count, uint8_t priceType) const {
    constexpr uint64_t UNSOLD = 2000;  // in beat, as are one cash and one gold here
    static const std::map<uint32_t, uint64_t> BEAT_FOR = {{PriceType::CASH, 10}, {PriceType::GOLD, 20}};
    auto inBeat = [](uint32_t currency) { return BEAT_FOR.contains(currency) ? BEAT_FOR.at(currency) : 1; };
    std::optional<Goods> goods = Goods::Find(world, kind, id);
    uint64_t price = goods ? std::ranges::max(goods->prices) * inBeat(goods->priceType) : 0;
    // A highest price of 50 gold makes 50 * 20 = 1000 beat, or 100 when asked in cash. The lower
    // limit is applied in beat, before the division, so in cash or gold the result can fall below
    // it; Stock therefore applies it again.
    return uint32_t(std::max<uint64_t>((price > 0 ? price : UNSOLD) * count, LOWEST_PRICE) / inBeat(priceType));
}

// Anew each day. Of every fourth thing nobody has one to spare.
void Market::Stock(uint8_t kind, uint32_t id, uint8_t priceType) {
    constexpr uint32_t MOST = 4;
    MarketBook& book = world.Shared<MarketBook>();
    int64_t today = DateTime::FromTicks(world.Now()).Date().Ticks();
    uint64_t key = uint64_t(kind) << 40 | uint64_t(priceType) << 32 | id;
    // IsTraded comes first, so that what can't be traded leaves no mark. The exchange sets today's
    // mark and returns the old one, so a second search on the same day adds nothing.
    if (!IsTraded(Goods::Find(world, kind, id)) || std::exchange(book.stocked[key], today) == today) return;
    // Of the ended offers only those of computer players or of accounts that are gone are dropped;
    // players can still take theirs back.
    std::erase_if(book.offers, [&](const MarketOffer& offer) {
        const GameAccount* seller = world.FindByUid(offer.seller);
        return offer.until <= world.Now() && (!seller || IsComputer(*seller));
    });
    // Id 7 gets 7 % 4 = 3 offers, id 8 none. A worth of 1000 is asked at 1000, 1150 and 1300 in
    // turn; materials come in stacks of 1, 5 and 9, each with the worth of its stack.
    for (uint32_t i = 0; i < id % MOST; ++i) {
        uint32_t count = kind == ThingKind::MATERIAL ? 1 + 4 * i : 1;
        uint32_t price = std::max(Worth(kind, id, count, priceType), LOWEST_PRICE) * (100 + 15 * i) / 100;
        uint32_t seller = world.Get<ComputerPlayers>().Regular(GameAccount::FEMALE, i).uid;
        // Raises lastNumber, which the offer below then takes as its own number, so this has to
        // stay ahead of it.
        OwnedThing thing{.kind = kind, .id = id, .uid = uint64_t(seller) << 32 | ++book.lastNumber, .count = count};
        int64_t until = DateTime::FromTicks(world.Now()).AddDays(DAYS).Ticks();
        book.offers.push_back({book.lastNumber, seller, thing, {}, priceType, price, until});
    }
}

void Market::Consider(uint64_t number) {
    constexpr double A_WHILE = 60;
    // Holds the number and not a pointer, since by then the offer may be sold, withdrawn or moved
    // in memory. What is too dear simply stays on offer.
    After(A_WHILE, [this, number] {
        const MarketOffer* offer = Find(number);
        if (!offer || offer->until <= world.Now()) return;
        const OwnedThing& thing = offer->thing;
        if (offer->price > Worth(thing.kind, thing.id, thing.count, offer->priceType)) return;
        PaySeller(*offer);
        Remove(number);
    });
}

}  // namespace Local
