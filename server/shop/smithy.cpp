/*
 * Turns a blueprint and materials into a thing that reaches its receiver by mail. Both ways of
 * making lead to Make, which finishes its checks before it changes anything, then sets the
 * blueprint's rest, takes the materials and sends the letter. PriceOfRest prices the rest that
 * remains: Make takes a price above 0 as still resting, and EndRest charges it to end the rest
 * early.
 */
#include "server/shop/smithy.h"

#include "platform/device/date_time.h"
#include "server/social/post_office.h"

namespace Local {

FAMILY(Smithy)

Smithy::Smithy(GameWorld& world) : Family(world) {
    constexpr uint8_t FOR_ONESELF = 1, FOR_ANOTHER = 2, END_REST = 3;
    On(376, FOR_ONESELF, Call(&Smithy::MakeForOneself));
    On(376, FOR_ANOTHER, Call(&Smithy::MakeForAnother));
    On(376, END_REST, Call(&Smithy::EndRest));
    MayRefuse(376, [](Request& request) { request.SkipRest(), request.Refuse(); });
}

// As the protocol numbers body types. Without one it fits everybody.
static uint8_t FigureOf(const Row& result) {
    const std::string& body = result.Text("byClass");
    // "F1" gives 2 and "M2" gives (2 - 1) * 2 + 1 = 3. ResultOf compares exactly, so a result
    // without a body type is found only when the request says 0.
    return body.empty() ? 0 : uint8_t((body[1] - '1') * 2 + (body[0] == 'F' ? 2 : 1));
}

static std::map<uint32_t, uint32_t> MaterialsOf(const GameWorld& world, uint32_t blueprint) {
    std::map<uint32_t, uint32_t> materials;
    const Row* row = world.Tables.Find("blueprinttable_materials", "iItemSN", blueprint);
    // The columns are numbered from 1: a material_count of 2 reads material_sn_1 and material_sn_2
    // with their counts.
    for (int i = 1; row && i <= row->Number("material_count"); ++i)
        materials[uint32_t(row->Number(fmt::format("material_sn_{}", i)))] =
            uint32_t(row->Number(fmt::format("material_count_{}", i)));
    return materials;
}

static const Row* ResultOf(const GameWorld& world, uint32_t blueprint, uint8_t figure) {
    for (const Row& row : world.Tables.Rows("blueprinttable_rewards"))
        if (row.Number("iItemSN") == blueprint && FigureOf(row) == figure) return &row;
    return nullptr;
}

void Smithy::MakeForOneself(Request& request) {
    // Read in a statement of its own, because C++ leaves open in which order arguments are
    // evaluated.
    uint32_t slot = request.U32();
    request.Answer(BodyWriter().U8(Make(request.account, request.account, slot, request.U8())));
}

void Smithy::MakeForAnother(Request& request) {
    GameAccount* receiver = world.FindByName(request.Text(60));
    uint32_t slot = request.U32();
    uint8_t figure = request.U8();
    if (!receiver) return request.Refuse(NO_SUCH_PLAYER);
    // Players who name themselves pass the same account twice, and Make then doesn't treat it as a
    // gift.
    request.Answer(BodyWriter().U8(Make(request.account, *receiver, slot, figure)));
}

uint8_t Smithy::Make(GameAccount& maker, GameAccount& receiver, uint32_t slot, uint8_t figure) {
    Belongings& own = world.Of<Belongings>(maker);
    OwnedThing* blueprint = own.InSlot(ThingKind::BLUEPRINT, slot);
    const Row* row = blueprint ? world.Tables.Find("blueprinttable", "iItemSN", blueprint->id) : nullptr;
    const Row* made = row ? ResultOf(world, blueprint->id, figure) : nullptr;
    bool isGift = &maker != &receiver;
    if (!made) return NO_BLUEPRINT;
    if (PriceOfRest(*blueprint) > 0 || (isGift && row->Text("bPresentEnable") != "yes")) return REFUSED;
    // A result for neither gender takes the receiver's, so the check below can't fail for it.
    uint8_t gender = made->Text("eGender") == "Male"     ? GameAccount::MALE
                     : made->Text("eGender") == "Female" ? GameAccount::FEMALE
                                                         : receiver.gender;
    if (gender != receiver.gender) return OTHER_GENDER;
    auto materials = MaterialsOf(world, blueprint->id);
    // All materials are checked before any is taken, so a shortage of the last one costs nothing.
    for (auto [id, count] : materials) {
        const OwnedThing* owned = own.Find(ThingKind::MATERIAL, id);
        if (!owned || owned->count < count) return TOO_FEW_MATERIALS;
    }

    // In ticks of 100 nanoseconds: 3600 seconds * 10,000,000.
    constexpr int64_t HOUR = 36'000'000'000;
    if (row->Text("bReloadEnable") == "yes")
        blueprint->restsUntil = DateText(world.Now() + row->Number("cool_hours") * HOUR);
    for (auto [id, count] : materials) {
        OwnedThing& owned = *own.Find(ThingKind::MATERIAL, id);
        owned.count -= count;
        if (owned.count == 0) own.Take(owned);
    }
    // A gift bears the maker's name, anything else the sender from the table; the message comes
    // from the table in both cases.
    Letter letter{isGift ? Letter::GIFT : Letter::PRESENT_OF_THE_GAME, isGift ? maker.name : made->Text("sender"),
                  made->Text("message")};
    letter.thing = uint8_t(made->Number("item_type"));
    letter.id = uint32_t(made->Number("item_seq"));
    letter.period = uint8_t(made->Number("item_owner"));
    world.Get<PostOffice>().Send(maker, receiver, letter);

    // Everybody hears of what is rare.
    constexpr int64_t MAGIC = 2, SECRET = 3;
    int64_t rating = row->Number("byRatingType");
    if (rating == MAGIC || rating == SECRET)
        for (const auto& account : world.Accounts)
            world.Tell(*account, 378, BodyWriter().Text(maker.name, 60).U8(letter.thing).U32(letter.id).U8(0));
    return DONE;
}

// ---- The rest after that

uint32_t Smithy::PriceOfRest(const OwnedThing& blueprint, double secondsLater) const {
    constexpr uint32_t PRICE_OF_AN_HOUR = 100;
    if (blueprint.restsUntil.empty()) return 0;
    DateTime then = DateTime::FromTicks(world.Now()).AddSeconds(secondsLater);
    double minutes = (DateTime::FromServerText(blueprint.restsUntil) - then).TotalMinutes();
    // A begun hour counts in full: 61 minutes left cost 200, 60 cost 100. A rest that is over
    // costs 0.
    return minutes > 0 ? uint32_t(std::ceil(minutes / 60)) * PRICE_OF_AN_HOUR : 0;
}

void Smithy::EndRest(Request& request) {
    constexpr double UNDER_WAY = 10;  // the price may have changed since the player saw it
    Belongings& own = request.Own<Belongings>();
    OwnedThing* blueprint = own.InSlot(ThingKind::BLUEPRINT, request.U32());
    uint32_t price = request.U32();
    if (!blueprint) return request.Refuse(NO_BLUEPRINT);
    uint32_t due = PriceOfRest(*blueprint);
    if (due == 0) return request.Refuse(NOT_RESTING);
    // With 119 minutes and 55 seconds left 200 is due, but ten seconds earlier it was 300. Either
    // is accepted, and the player pays the one they sent.
    if (price != due && price != PriceOfRest(*blueprint, -UNDER_WAY)) return request.Refuse(WRONG_PRICE);
    if (!own.Pay(PriceType::BEAT, price)) return request.Refuse(NOT_ENOUGH_MONEY);
    blueprint->restsUntil.clear();
    request.Done();
}

}  // namespace Local
