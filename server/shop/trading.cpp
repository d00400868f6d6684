/*
 * Lets two players in rooms trade materials and blueprints for beat. An offer is checked, kept in
 * Offers and told to the buyer, whose answer must equal it in every field before anything changes
 * hands. The same check runs again on acceptance, because belongings, beat and whereabouts may
 * have changed since. Offers to computer players take the same path, except that a timer gives the
 * answer and later places an offer in the other direction.
 */
#include "server/shop/trading.h"

#include "server/closet/closet.h"
#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "server/shop/goods.h"

namespace Local {

FAMILY(Trading)

namespace {

// Clients send 1 and 3 under message 379; 2 and 4 are the notices that go out to the other player
// under 380.
constexpr uint8_t OFFER = 1, OFFER_NOTICE = 2, ANSWER = 3, ANSWER_NOTICE = 4;
constexpr uint8_t ACCEPTED = 1, REFUSAL = 2, BUSY = 3;
// MOST_BEAT bounds both the price of an offer and what the seller may own after the trade.
constexpr uint32_t LOWEST_LEVEL = 5, MOST_BEAT = 99'999'999;

// Nothing that ends is traded, nor a blueprint that rests.
OwnedThing* FindFor(const GameWorld& world, Belongings& own, const TradeOffer& offer) {
    std::string now = DateText(world.Now());
    auto thing = std::ranges::find_if(own.things, [&](const OwnedThing& thing) {
        // An empty restsUntil sorts before any date, so a thing that has never rested passes the
        // text comparison.
        return thing.kind == offer.kind && thing.id == offer.id && thing.until.empty() && !thing.isUsed &&
               thing.restsUntil <= now;
    });
    return thing == own.things.end() ? nullptr : &*thing;
}

// To the buyer of an offer that isn't there any more. One that its seller has corrected can be tried again.
uint8_t WhyGone(const std::vector<TradeOffer>& offers, const TradeOffer& gone) {
    // Place keeps at most one offer for the same seller and buyer, so a match here is the one that
    // replaced the offer being answered.
    bool isCorrected = std::ranges::any_of(
        offers, [&](const TradeOffer& o) { return o.seller == gone.seller && o.buyer == gone.buyer; });
    return isCorrected ? REFUSED : Trading::NOBODY_THERE;
}

}  // namespace

Trading::Trading(GameWorld& world) : Family(world) {
    On(379, OFFER, Call(&Trading::ReadOffer));
    On(379, ANSWER, Call(&Trading::ReadAnswer));
    MayRefuse(379, [](Request& request) { request.SkipRest(), request.Refuse(); });
}

// Whoever dances hears of no offers.
void Trading::OnStart() {
    world.Get<Rooms>().OnReturn.push_back([this](const Room&, const Member& dancer) {
        // Offers that arrived or waited during the dance are told now. Telling one again doesn't
        // change the list.
        for (const TradeOffer& offer : Offers)
            if (offer.buyer == dancer.Uid()) TellBuyer(offer);
    });
}

void Trading::OnLeave(GameAccount& account) {
    // Offers go in both directions, and no notice is sent. A late answer from the other player
    // finds nothing and gets NOBODY_THERE from WhyGone.
    std::erase_if(Offers, [&](const TradeOffer& o) { return o.seller == account.uid || o.buyer == account.uid; });
}

// ---- Requests

void Trading::ReadOffer(Request& request) {
    TradeOffer offer{.seller = request.account.uid, .buyer = request.U32()};
    std::string name = request.Text(60);
    offer.kind = request.U8();
    // The client names the thing by its slot. The id is taken from what the seller really has
    // there, since offers are kept and compared by id.
    const OwnedThing* thing = request.Own<Belongings>().InSlot(offer.kind, request.U32());
    offer.count = request.U32();
    offer.price = request.U32();
    const GameAccount* buyer = world.FindByUid(offer.buyer);
    // The uid and the name must belong to the same player.
    if (!buyer || buyer->name != name) return request.Refuse(NOBODY_THERE);
    if (request.account.level < LOWEST_LEVEL) return request.Refuse(LEVEL_TOO_LOW);
    if (!thing) return request.Refuse(WRONG_ITEM);
    offer.id = thing->id;
    // Place's result is the answer itself, so a broken rule reaches the seller as its Result
    // number.
    request.Answer(BodyWriter().U8(Place(offer)));
}

void Trading::ReadAnswer(Request& request) {
    uint8_t answer = request.U8();
    // The buyer is whoever sends the answer, so nobody can answer an offer made to someone else.
    TradeOffer offer{.seller = request.U32(), .buyer = request.account.uid};
    // The name is read just to get to the fields behind it.
    request.Text(60);
    offer.kind = request.U8();
    offer.id = request.U32();
    offer.count = request.U32();
    offer.price = request.U32();
    // Accept looks for the offer by itself and closes it on success. When it fails for lack of
    // room or beat, the offer stays and can be accepted later.
    if (answer == ACCEPTED) return request.Answer(BodyWriter().U8(Accept(offer)));
    if (std::ranges::find(Offers, offer) == Offers.end()) return request.Refuse(WhyGone(Offers, offer));
    if (answer != REFUSAL && answer != BUSY) return request.Refuse();
    request.Done();
    Close(offer, answer);
}

// ---- The rules

bool Trading::IsThere(uint32_t uid) const {
    const GameAccount* account = world.FindByUid(uid);
    return account && world.Get<Rooms>().RoomOf(*account);
}

// Gives the first rule that the offer breaks, or DONE. Place and Accept both rely on it, and
// Accept also on its proof that the seller has a fitting thing.
uint8_t Trading::Check(const TradeOffer& offer) const {
    if (offer.seller == offer.buyer) return TO_ONESELF;
    if (!IsThere(offer.seller) || !IsThere(offer.buyer)) return NOBODY_THERE;
    bool isTraded = offer.kind == ThingKind::MATERIAL || offer.kind == ThingKind::BLUEPRINT;
    std::optional<Goods> goods = isTraded ? Goods::Find(world, offer.kind, offer.id) : std::nullopt;
    if (!goods || goods->row->Text("bTradeEnable") != "yes") return WRONG_ITEM;
    if (offer.count == 0 || (offer.kind == ThingKind::BLUEPRINT && offer.count > 1)) return WRONG_COUNT;
    if (offer.price == 0 || offer.price > MOST_BEAT) return WRONG_PRICE;
    Belongings& own = world.Of<Belongings>(*world.FindByUid(offer.seller));
    const OwnedThing* thing = FindFor(world, own, offer);
    if (!thing || thing->count < offer.count) return TOO_FEW;
    // The seller must be able to hold the payment: 99,000,000 beat and a price of 1,500,000 make
    // 100,500,000, which is TOO_MUCH_BEAT. The sum is made in 64 bits so that it can't wrap.
    return uint64_t(own.beat) + offer.price > MOST_BEAT ? TOO_MUCH_BEAT : DONE;
}

bool Trading::HasRoom(GameAccount& buyer, const TradeOffer& offer) const {
    Belongings& own = world.Of<Belongings>(buyer);
    bool isStacked = offer.kind == ThingKind::MATERIAL;
    // Materials join a stack that the buyer has; a blueprint needs a place of its own each time.
    if (isStacked && own.Find(offer.kind, offer.id)) return true;
    return world.Of<Closet>(buyer).HasRoom(world, own, offer.kind);
}

uint8_t Trading::Place(const TradeOffer& offer) {
    if (uint8_t result = Check(offer); result != DONE) return result;
    // A new one takes the place of what the same player has offered before.
    std::erase_if(Offers, [&](const TradeOffer& o) { return o.seller == offer.seller && o.buyer == offer.buyer; });
    Offers.push_back(offer);
    TellBuyer(offer);
    // Consider just starts a timer, so the seller gets the result of placing before the computer
    // player decides.
    if (world.FindByUid(offer.buyer)->identity.starts_with(COMPUTER_IDENTITY)) Consider(offer);
    return DONE;
}

void Trading::TellBuyer(const TradeOffer& offer) const {
    BodyWriter notice;
    // These are the fields, in the same order, that ReadAnswer expects back behind the answer
    // code.
    notice.U8(OFFER_NOTICE).U32(offer.seller).Text(world.FindByUid(offer.seller)->name, 60);
    notice.U8(offer.kind).U32(offer.id).U32(offer.count).U32(offer.price);
    world.Tell(*world.FindByUid(offer.buyer), 380, notice);
}

uint8_t Trading::Accept(const TradeOffer& offer) {
    if (std::ranges::find(Offers, offer) == Offers.end()) return WhyGone(Offers, offer);
    if (uint8_t result = Check(offer); result != DONE) return result;
    GameAccount &seller = *world.FindByUid(offer.seller), &buyer = *world.FindByUid(offer.buyer);
    Belongings &from = world.Of<Belongings>(seller), &to = world.Of<Belongings>(buyer);
    if (!HasRoom(buyer, offer)) return NO_ROOM;
    // Pay is the last step that can fail. Every test stands before it, so a refused trade leaves
    // both players as they were.
    if (!to.Pay(PriceType::BEAT, offer.price)) return NOT_ENOUGH_BEAT;
    from.beat += offer.price;
    // Check has just found this thing and nothing has touched the seller's things since, so the
    // pointer isn't null.
    OwnedThing& thing = *FindFor(world, from, offer);
    thing.count -= offer.count;
    if (thing.count == 0) from.Take(thing);
    // The offer's kind and id are used here because the thing itself may be gone after Take.
    to.Stow(offer.kind, offer.id, offer.count);
    Close(offer, ACCEPTED);
    return DONE;
}

void Trading::Close(const TradeOffer& offer, uint8_t answer) {
    // The offer passed in may be an element of Offers. Erasing shifts the elements, so the
    // seller's uid and the value to compare are copied first.
    uint32_t seller = offer.seller;
    std::erase(Offers, TradeOffer(offer));
    world.Tell(*world.FindByUid(seller), 380, BodyWriter().U8(ANSWER_NOTICE).U8(answer));
}

// ---- Computer players

// What the shop asks, or a little for what it doesn't sell.
uint32_t Trading::FairPrice(const TradeOffer& offer) const {
    // The price is for all pieces together: three of an unsold item make 3 x 200 = 600. The item
    // must exist in the tables, which Check ensures for offers that were placed.
    constexpr int64_t UNSOLD = 200;
    int64_t price = Goods::Find(world, offer.kind, offer.id)->row->Number("iPrice");
    return uint32_t(price > 0 ? price : UNSOLD) * offer.count;
}

void Trading::Consider(const TradeOffer& offer) {
    constexpr double MOMENT = 2, LATER = 6;
    After(MOMENT, [this, offer] {
        // The offer may have been replaced or dropped while the timer ran. Then there is neither
        // an answer nor an offer in return.
        if (std::ranges::find(Offers, offer) == Offers.end()) return;
        // A successful Accept has closed the offer already, so Close runs just for too high a
        // price or a failed trade. With a fair price of 600, an offer at 600 is tried and one at
        // 601 refused.
        if (offer.price > FairPrice(offer) || Accept(offer) != DONE) Close(offer, REFUSAL);
        After(LATER, [this, offer] { OfferInReturn(offer.buyer, offer.seller); });
    });
}

void Trading::OfferInReturn(uint32_t seller, uint32_t buyer) {
    std::vector<const Row*> sold;
    for (const Row& row : world.Tables.Rows("tbl_item_material"))
        if (row.Number("iPrice") > 0) sold.push_back(&row);
    TradeOffer offer{.seller = seller, .buyer = buyer, .kind = ThingKind::MATERIAL};
    offer.id = uint32_t(AnyOf(world, sold)->Number("iItemSN"));
    // Gives 1 to 3 pieces: a roll of 7 leaves 1, which makes 2.
    offer.count = 1 + world.Dice() % 3;
    offer.price = FairPrice(offer);
    Belongings& own = world.Of<Belongings>(*world.FindByUid(seller));
    const OwnedThing* stock = own.Find(offer.kind, offer.id);
    // A computer player who has too few gets the whole count on top, or Check would refuse the
    // offer with TOO_FEW.
    if (!stock || stock->count < offer.count) own.Stow(offer.kind, offer.id, offer.count);
    // The result is dropped: if the other player has left the rooms by now, the offer simply isn't
    // made.
    Place(offer);
}

}  // namespace Local
