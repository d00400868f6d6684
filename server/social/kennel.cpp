/*
 * Runs the pets: naming, feeding and bathing, levels, boosts, evolution, looks, wishes and the
 * alerts that pass between players in a room. A pet is two things, an accessory among the owner's
 * Belongings and a Pet record with the same UID; Find joins them and brings hunger and cleanliness
 * up to date. Care, play and victories end in GrowLove, which raises levels, gives presents and
 * renews the badge. Items are used up as the last condition of a request, after which a pointer to
 * a thing must be looked up again, while the Pet stays where it is.
 */
#include "server/social/kennel.h"

#include "platform/device/text.h"
#include "server/items/belongings.h"
#include "server/quests/presents.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"
#include "server/social/couples.h"

namespace Local {

FAMILY(Kennel)

namespace {

// The same numbers serve for requests and for the news about them. The four boosts take 8 to 11 in
// the order of Bonuses, so nothing else may use 9 to 11.
enum Kind : uint8_t {
    NAME = 1,
    RENAME = 2,
    INFO = 3,
    PLAY = 4,
    FEED = 5,
    BATHE = 6,
    REWARD = 7,
    FIRST_BOOST = 8,
    EVOLVE = 12,
    STYLE = 13,
    LINE = 14,
    ALERT = 15,
    AT_TOP = 16,
    WISH = 17,
    GRANT = 18,
};

namespace Alert {
// What an alert is about. Computer players answer ASK_NEEDS with NEEDS and BADGE, and ASK_PET with
// PET.
constexpr uint32_t NEEDS = 1, ASK_NEEDS = 2, ASK_PET = 3, PET = 4, BADGE = 5;
}

// BOOST_STONE is looked for among the materials, the other three among the general items.
constexpr uint32_t NAME_TAG = 1427, CLEAN_UP = 1428, CRYSTAL = 1429, BOOST_STONE = 430;
constexpr uint32_t LOVE_FOR_REWARD = 18000;
constexpr int64_t TICKS_OF_A_SECOND = 10'000'000;
constexpr size_t LONGEST_NAME = 8;

// A bonus grows by grades: one for every so many levels, each less likely than the last.
struct Bonus {
    // Grade n, counted from 0, is kept in bit firstBit + n of the pet's progress. The ranges 5 to
    // 10, 11 to 16, 17 to 19 and 20 to 21 touch, so a further chance in one row would run into the
    // next bonus. Bits 1 to 4 belong to the reward and the ages.
    int firstBit;
    uint32_t levels;
    std::vector<int> chances;
    uint32_t Pet::*value;
    const char* cells;  // of the pet's row, behind base_min_bonus_ and the like
};
const std::array<Bonus, 4>& Bonuses() {
    static const std::array<Bonus, 4> bonuses{{{5, 5, {50, 40, 30, 20, 10, 5}, &Pet::bonusExp, "exp"},
                                               {11, 5, {50, 40, 30, 20, 10, 5}, &Pet::bonusBeat, "beat"},
                                               {17, 10, {30, 20, 10}, &Pet::bonusLove, "love"},
                                               {20, 15, {10, 5}, &Pet::bonusFan, "fam"}}};
    return bonuses;
}

// The form of a pet's age; 0 when its row has none.
uint32_t FormOf(const Row& row, int age) {
    return uint32_t(row.Number(fmt::format("pet{}_iItemSN", age)));
}

// Looks through all four forms of each row, so a pet that has evolved or changed its look still
// leads to its row.
const Row* RowOf(const GameWorld& world, uint32_t item) {
    for (const Row& row : world.Tables.Rows("tbl_pet_info"))
        for (int age = 0; age < 4; ++age)
            if (FormOf(row, age) == item) return &row;
    return nullptr;
}

bool IsPet(const GameWorld& world, const OwnedThing& thing) {
    return thing.kind == ThingKind::ACCESSORY && RowOf(world, thing.id);
}

// Bits 2, 3 and 4 stand for ages 1, 2 and 3; the highest one decides.
int AgeOf(const Pet& pet) {
    return pet.Has(4) ? 3 : pet.Has(3) ? 2 : pet.Has(2) ? 1 : 0;
}

// The whole love a pet needs for the level, not the step from the level before. A level without a
// row gives 0, which any pet has, so callers must stop at TopLevel.
uint32_t LoveOf(const GameWorld& world, uint32_t level) {
    const Row* row = world.Tables.Find("tbl_pet_level", "pet_level", level);
    return row ? uint32_t(row->Number("pet_exp")) : 0;
}

// Relies on the table having rows and on the highest level being in the last.
uint32_t TopLevel(const GameWorld& world) {
    return uint32_t(world.Tables.Rows("tbl_pet_level").back().Number("pet_level"));
}

// Names need to differ only among one owner's pets. The pet's present name counts as taken, so
// renaming it to the same is refused.
bool IsFree(const Pets& pets, const std::string& name) {
    bool hasLength = !name.empty() && Text::Length(name) <= LONGEST_NAME;
    return hasLength && !std::ranges::count(pets.all, name, &Pet::name);
}

// False when the account has no such item. Call it after all other checks, or a refused request
// would cost the item.
bool UseUp(GameAccount& account, GameWorld& world, uint8_t kind, uint32_t item) {
    Belongings& own = world.Of<Belongings>(account);
    OwnedThing* thing = own.Find(kind, item);
    if (thing) own.UseUp(*thing);
    // Only tells whether there was one; the pointer isn't followed any more.
    return thing;
}

}  // namespace

// What one item does for a pet: it adds value to hunger or cleanliness, up to the full mark, and
// brings love. Only a gift may be used on somebody else's pet.
struct Kennel::Care {
    uint32_t item;
    Kind kind;
    int32_t value;
    uint32_t love;
    bool isGift;

    // Null for an item that is no care at all. The table is static, so the pointer stays good.
    static const Care* Of(uint32_t item) {
        static constexpr Care all[] = {{1421, FEED, 10, 0, false},     {1422, FEED, 100, 100, false},
                                       {1423, FEED, 100, 100, true},   {1424, BATHE, 10, 0, false},
                                       {1425, BATHE, 100, 100, false}, {1426, BATHE, 100, 100, true}};
        auto care = std::ranges::find(all, item, &Care::item);
        return care == std::end(all) ? nullptr : &*care;
    }
    int32_t& NeedOf(Pet& pet) const { return kind == FEED ? pet.hunger : pet.clean; }
};

// Time is charged when somebody looks, not by a timer: one point of both needs for every ten
// minutes since seen.
void Pet::GetHungry(int64_t now) {
    constexpr int64_t TICKS_OF_A_POINT = 10 * 60 * TICKS_OF_A_SECOND;
    int64_t points = std::max<int64_t>(0, (now - seen) / TICKS_OF_A_POINT);
    // Moves on by whole points only. After 25 minutes two points go and seen advances by 20
    // minutes; the other 5 count next time. Setting it to now would keep a pet that is looked at
    // often from ever getting hungry.
    seen += points * TICKS_OF_A_POINT;
    hunger = int32_t(std::max<int64_t>(0, hunger - points));
    clean = int32_t(std::max<int64_t>(0, clean - points));
}

// The pointer holds until a pet is added to or removed from the list.
Pet* Pets::Find(uint64_t uid) {
    auto pet = std::ranges::find(all, uid, &Pet::uid);
    return pet == all.end() ? nullptr : &*pet;
}

void Pets::Forget(uint64_t uid) {
    std::erase_if(all, [uid](const Pet& pet) { return pet.uid == uid; });
}

// For the pets that Belongings give a generous server's players: one for each thing that a pet can be at.
void Pets::Begin(GameWorld& world, GameAccount& owner) {
    if (!world.Rules.isGenerous) return;
    struct Sample {
        const char* name;
        uint32_t level, progress;
        int32_t hunger, clean;
        uint32_t moreLove = 0;
    };
    // The first three are each due for their next evolution, which takes levels 10, 20 and 30. The
    // last has all three behind it and love to spare for rewards.
    static constexpr Sample SAMPLES[] = {{"Mochi", 10, 0, 25, 40},
                                         {"Biscuit", 20, 1 << 2, 60, 28},
                                         {"Duke", 30, 1 << 2 | 1 << 3, 80, 45},
                                         {"Bella", 30, 1 << 2 | 1 << 3 | 1 << 4, 90, 75, 3 * LOVE_FOR_REWARD}};
    std::vector<OwnedThing> things = world.Of<Belongings>(owner).things;
    std::erase_if(things, [&](const OwnedThing& thing) { return !IsPet(world, thing); });
    for (size_t i = 0; i < std::size(SAMPLES) && i + 1 < things.size(); ++i) {  // the first is still without a name
        const Sample& sample = SAMPLES[i];
        Pet pet{.uid = things[i + 1].uid,
                .name = sample.name,
                .level = sample.level,
                .love = LoveOf(world, sample.level) + sample.moreLove,
                .hunger = sample.hunger,
                .clean = sample.clean,
                .seen = world.Now(),
                .bonusExp = 5 + sample.level,
                .bonusBeat = 5 + sample.level,
                .bonusLove = sample.level / 5,
                .bonusFan = sample.level / 10,
                .progress = sample.progress,
                .created = DateText(world.Now(), -int(sample.level))};
        pet.lines[0] = "Yummy!", pet.lines[1] = "So fresh!", pet.lines[3] = "Again, again!";
        all.push_back(std::move(pet));
    }
}

Kennel::Kennel(GameWorld& world) : Family(world) {
    On(ASKED, NAME, Call(&Kennel::SetName));
    On(ASKED, RENAME, Call(&Kennel::Rename));
    On(ASKED, INFO, Call(&Kennel::List));
    On(ASKED, PLAY, Call(&Kennel::Play));
    On(ASKED, FEED, Call(&Kennel::CareFor));
    // Feeding and bathing share a method, which tells them apart by the request's kind.
    On(ASKED, BATHE, Call(&Kennel::CareFor));
    On(ASKED, REWARD, Call(&Kennel::ClaimReward));
    for (uint8_t bonus = 0; bonus < Bonuses().size(); ++bonus) On(ASKED, FIRST_BOOST + bonus, Call(&Kennel::Boost));
    On(ASKED, EVOLVE, Call(&Kennel::Evolve));
    On(ASKED, STYLE, Call(&Kennel::Style));
    On(ASKED, LINE, Call(&Kennel::WriteLine));
    On(ASKED, ALERT, Call(&Kennel::PassOnAlert));
    On(ASKED, GRANT, Call(&Kennel::GrantWish));
    MayRefuse(ASKED, [](Request& request) {
        if (request.kind != ALERT) request.Refuse();  // that has no answer
    });
}

void Kennel::OnStart() {
    world.Get<Rooms>().BeforeEntry.push_back([this](GameAccount& account) { BeforeRoom(account); });
    // News sent to a computer player comes to Hear, as there is no client to react to it.
    world.Get<ComputerPlayers>().Ears[TOLD] = [this](uint32_t uid, BodyReader news) { Hear(uid, news); };
}

// ---- Whose pet it is

Kennel::Named Kennel::Find(GameAccount& owner, uint64_t uid) {
    std::vector<OwnedThing>& things = world.Of<Belongings>(owner).things;
    auto thing = std::ranges::find(things, uid, &OwnedThing::uid);
    Pet* pet = thing == things.end() ? nullptr : world.Of<Pets>(owner).Find(uid);
    if (!pet) return {};
    pet->GetHungry(world.Now());
    return {&*thing, pet};
}

// The first used pet among the things decides. If that one has no name yet, the result is null.
Pet* Kennel::Worn(GameAccount& owner) {
    for (const OwnedThing& thing : world.Of<Belongings>(owner).things)
        if (thing.isUsed && IsPet(world, thing)) return Find(owner, thing.uid).pet;
    return nullptr;
}

// Badges hold copies, so this must follow each change of the name, the level or the pet that is
// worn.
void Kennel::ShowBadge(GameAccount& owner) {
    const Pet* pet = Worn(owner);
    Badges& badges = world.Of<Badges>(owner);
    badges.petLevel = pet ? pet->level : 0;
    badges.petName = pet ? pet->name : "";
}

// The thing must be a pet, as its row is used unchecked. Adding the record may move the owner's
// other pets, so earlier pointers to them are no longer good. The last wish is set to now, which
// keeps a new pet from wishing at once.
Pet& Kennel::Adopt(GameWorld& world, GameAccount& owner, const OwnedThing& thing, const std::string& name) {
    const Row& row = *RowOf(world, thing.id);
    Pet& pet = world.Of<Pets>(owner).all.emplace_back();
    pet.uid = thing.uid, pet.name = name, pet.seen = pet.wishedLast = world.Now(), pet.created = DateText(world.Now());
    for (const Bonus& bonus : Bonuses()) {
        auto least = uint32_t(row.Number(std::string("base_min_bonus_") + bonus.cells));
        auto most = uint32_t(row.Number(std::string("base_max_bonus_") + bonus.cells));
        // Both ends are included: 3 and 5 give 3, 4 or 5. The table's upper value must not be
        // below the lower.
        pet.*bonus.value = least + world.Dice() % (most - least + 1);
    }
    return pet;
}

Pet& Kennel::GiveTo(GameAccount& owner, uint32_t item, const std::string& name) {
    OwnedThing& thing = world.Of<Belongings>(owner).Add(ThingKind::ACCESSORY, item);
    thing.isUsed = true;
    Pet& pet = Adopt(world, owner, thing, name);
    ShowBadge(owner);
    return pet;
}

void Kennel::KeepCompany(GameAccount& computer) {
    static constexpr std::pair<uint32_t, const char*> PETS[] = {{7002, "Pumpkin"}, {7013, "Rocky"}, {7003, "Misty"}};
    constexpr int32_t HUNGRY = 25;
    // Every third UID gets a pet, and always the same one: 9 / 3 % 3 is 0 and gives the first, 12
    // / 3 % 3 is 1 and gives the second. One that wears a named pet already gets no other.
    if (computer.uid % 3 != 0 || Worn(computer)) return;
    auto [item, name] = PETS[computer.uid / 3 % std::size(PETS)];
    // Below the 31 at which IsInReach lets others feed it, so people find something to do.
    GiveTo(computer, item, name).hunger = HUNGRY;
}

void Kennel::SetName(Request& request) {
    OwnedThing* thing = request.Own<Belongings>().InSlot(ThingKind::ACCESSORY, request.U32());
    std::string name = request.Text(60);
    Pets& pets = request.Own<Pets>();
    // A pet with a record has its name already; changing that is for Rename and costs a name tag.
    if (!thing || !IsPet(world, *thing) || pets.Find(thing->uid) || !IsFree(pets, name)) return request.Refuse();
    Adopt(world, request.account, *thing, name);
    ShowBadge(request.account);
    request.Done();
}

void Kennel::Rename(Request& request) {
    OwnedThing* thing = request.Own<Belongings>().InSlot(ThingKind::ACCESSORY, request.U32());
    std::string name = request.Text(60);
    Pet* pet = thing ? Find(request.account, thing->uid).pet : nullptr;
    if (!pet || !IsFree(request.Own<Pets>(), name) || !UseUp(request.account, world, ThingKind::GENERAL, NAME_TAG))
        return request.Refuse();
    pet->name = name;
    ShowBadge(request.account);
    request.Done();
}

static BodyWriter Describe(const Pet& pet, const OwnedThing& thing) {
    BodyWriter record;
    record.U64(pet.uid).U32(thing.id).Text(pet.name, 60).U32(pet.level).U32(pet.love);
    record.I32(pet.hunger).I32(pet.clean).U32(pet.bonusExp).U32(pet.bonusBeat).U32(pet.bonusLove).U32(pet.bonusFan);
    record.U32(pet.progress).Text(pet.created, 60);
    for (const std::string& line : pet.lines) record.Text(line, 200);
    return record;
}

void Kennel::List(Request& request) {
    constexpr size_t MOST_RECORDS = 8;  // of what the client's buffer holds
    uint64_t wanted = request.U64();
    std::vector<BodyWriter> records;
    // Runs over a copy and looks each pet up again, which leaves out those whose thing is gone and
    // brings the needs up to date.
    for (const Pet& listed : std::vector(request.Own<Pets>().all)) {
        auto [thing, pet] = Find(request.account, listed.uid);
        if (pet && (wanted == 0 || wanted == pet->uid)) records.push_back(Describe(*pet, *thing));
    }
    if (wanted != 0) return records.empty() ? request.Refuse() : request.Done(BodyWriter().U8(1).Raw(records[0]));
    // Twenty pets go out as 8, 8 and 4. The part with count 0 after them ends the list, and it is
    // sent even when there are no pets.
    for (size_t first = 0; first < records.size(); first += MOST_RECORDS) {
        size_t count = std::min(MOST_RECORDS, records.size() - first);
        BodyWriter part;
        part.U8(uint8_t(count));
        for (const BodyWriter& record : std::span(records).subspan(first, count)) part.Raw(record);
        request.Done(part);
    }
    request.Done(BodyWriter().U8(0));
}

// ---- Care

void Kennel::GrowLove(GameAccount& owner, Pet& pet, uint32_t love) {
    const Row& row = *RowOf(world, Find(owner, pet.uid).thing->id);
    bool isMan = owner.gender == GameAccount::MALE;
    pet.love += love;
    // One gift of love may bring several levels. The love isn't spent on them, and the limit at
    // the top keeps the loop from levels without a row.
    for (uint32_t top = TopLevel(world); pet.level < top && pet.love >= LoveOf(world, pet.level + 1);) {
        ++pet.level;
        pet.bonusExp += uint32_t(row.Number("levelup_bonus_exp")),
            pet.bonusBeat += uint32_t(row.Number("levelup_bonus_beat"));
        if (pet.level % 5 == 0) pet.bonusLove += uint32_t(row.Number("levelup_bonus_love"));
        if (pet.level % 10 == 0) pet.bonusFan += uint32_t(row.Number("levelup_bonus_fam"));
        const Row& level = *world.Tables.Find("tbl_pet_level", "pet_level", pet.level);
        GivePresent(world, owner, uint8_t(level.Number(isMan ? "man_itemtype" : "woman_itemtype")),
                    uint32_t(level.Number(isMan ? "man_itemseq" : "woman_itemseq")));
        // Reached at most once per pet, as the loop doesn't run for one that is at the top
        // already.
        if (pet.level == top)
            world.Game.SendAll(TOLD, BodyWriter().U8(AT_TOP).U32(0).Text(owner.name, 60).U32(0).Text(pet.name, 60));
    }
    ShowBadge(owner);
}

// A dirty pet brings less, and a starving one nothing.
Kennel::Gains Kennel::GainsOf(GameAccount& owner) {
    const Pet* pet = Worn(owner);
    if (!pet || pet->hunger <= 0 || pet->clean <= 0) return {};
    // Above 50 the bonus is whole, from 31 to 50 half, from 1 to 30 a quarter.
    uint32_t quarters = pet->clean > 50 ? 4 : pet->clean > 30 ? 2 : 1;
    // Rounded up, so a small bonus doesn't vanish: 5 gives 5, 3 or 2. A bonus of 0 stays 0.
    auto share = [quarters](uint32_t bonus) { return (bonus * quarters + 3) / 4; };
    return {share(pet->bonusExp), share(pet->bonusBeat), share(pet->bonusLove), share(pet->bonusFan)};
}

void Kennel::ShareVictory(GameAccount& owner) {
    constexpr uint32_t LOVE = 10;
    if (Pet* pet = Worn(owner)) GrowLove(owner, *pet, LOVE);
}

void Kennel::Play(Request& request) {
    constexpr uint32_t LEVEL = 15, LOVE = 100;
    constexpr int32_t LEAST_HUNGER = 50, APPETITE = 10;
    Pet* pet = Worn(request.account);
    // Play takes 10 and asks for 50, so it leaves at least 40 and never makes a pet starve.
    if (!pet || pet->level < LEVEL || pet->hunger < LEAST_HUNGER) return request.Refuse();
    pet->hunger -= APPETITE;
    GrowLove(request.account, *pet, LOVE);
    request.Done();
}

// Others may help where there is need, with what is made for it.
bool Kennel::IsInReach(GameAccount& carer, GameAccount& owner, const Pet& pet, const Care& care) {
    constexpr int32_t HUNGRY = 31, DIRTY = 51;
    if (&carer == &owner) return true;
    Room* room = world.Get<Rooms>().RoomOf(carer);
    // The same limits as in TellNeeds, so help is allowed just when a need is shown.
    bool isNeeded = care.kind == FEED ? pet.hunger < HUNGRY : pet.clean < DIRTY;
    // The room itself is tested too, or two players who are both in none would count as being
    // together.
    return care.isGift && isNeeded && room && room == world.Get<Rooms>().RoomOf(owner);
}

void Kennel::CareFor(Request& request) {
    uint64_t uid = request.U64();
    uint32_t ownerUid = request.U32(), item = request.U32();
    GameAccount* owner = world.FindByUid(ownerUid);
    // Owners may care for any of their pets by its UID, worn or not. With UID 0, or for somebody
    // else, it is the pet that is worn.
    Pet* pet = !owner ? nullptr : owner == &request.account && uid ? Find(*owner, uid).pet : Worn(*owner);
    const Care* care = Care::Of(item);
    BodyWriter deed;
    deed.U64(pet ? pet->uid : uid).U32(request.account.uid).U32(ownerUid).U32(item);
    // The item must fit the request, and a need that is full already is refused so that nothing is
    // wasted. The owner is used only after the pet, which there is none of without an owner.
    bool isAllowed = pet && care && care->kind == request.kind && care->NeedOf(*pet) < Pet::FULL &&
                     IsInReach(request.account, *owner, *pet, *care);
    if (!isAllowed || !UseUp(request.account, world, ThingKind::GENERAL, item))
        return request.Answer(BodyWriter().U8(REFUSED).Raw(deed));

    care->NeedOf(*pet) = std::min(Pet::FULL, care->NeedOf(*pet) + care->value);
    GrowLove(*owner, *pet, care->love);
    Room* room = world.Get<Rooms>().RoomOf(request.account);
    if (!room) return request.Done(deed);
    // Has the kind and DONE in front as an answer would, and stands in for one.
    room->TellAll(TOLD, BodyWriter().U8(*request.kind).U8(DONE).Raw(deed));
    // A computer player has no client to show the new state. The pet was found by Worn here and
    // the owner is in this room, which is what TellNeeds requires.
    if (room->Find(ownerUid) && room->Find(ownerUid)->IsComputer()) TellNeeds(*owner);
}

// ---- What it grows into

static bool Succeeds(GameWorld& world, int percent) {
    return int(world.Dice() % 100) < percent;
}

void Kennel::ClaimReward(Request& request) {
    constexpr int FIRST_TAKEN = 1;
    auto [thing, pet] = Find(request.account, request.U64());
    uint32_t top = TopLevel(world);
    // Only love beyond the top level's amount can be spent, so the pet keeps what its level needs.
    if (!pet || pet->level < top || pet->love < LoveOf(world, top) + LOVE_FOR_REWARD) return request.Refuse();
    // The client may have shown 100 % a moment ago.
    int chance = pet->clean >= 99 ? 100 : pet->clean > 50 ? 50 : pet->clean > 0 ? 25 : 0;
    // Paid before the throw: a failure costs the love too.
    pet->love -= LOVE_FOR_REWARD;
    if (!Succeeds(world, chance)) return request.Refuse();
    // The first success takes the cells of reward 1 and sets the bit; each later one takes those
    // of reward 2.
    std::string cell = fmt::format("reward{}_{}_item", pet->Has(FIRST_TAKEN) ? 2 : 1,
                                   request.account.gender == GameAccount::MALE ? "man" : "woman");
    const Row& row = *RowOf(world, thing->id);
    pet->progress |= 1 << FIRST_TAKEN;
    GivePresent(world, request.account, uint8_t(row.Number(cell + "type")), uint32_t(row.Number(cell + "seq")));
    request.Done();
}

void Kennel::Boost(Request& request) {
    const Bonus& bonus = Bonuses()[*request.kind - FIRST_BOOST];
    auto [thing, pet] = Find(request.account, request.U64());
    if (!pet) return request.Refuse();
    // At level 12 the first bonus allows 12 / 5 = 2 grades. The loop below steps down to the
    // highest grade reached: with bit 5 set that is 1, so this try has a chance of 40 and sets bit
    // 6.
    size_t most = std::min<size_t>(bonus.chances.size(), pet->level / bonus.levels), grade = most;
    while (grade > 0 && !pet->Has(bonus.firstBit + int(grade) - 1)) --grade;
    // Read before the stone is used up, since that may move the things and leave the pointer
    // wrong.
    const Row& row = *RowOf(world, thing->id);
    if (grade >= most || !UseUp(request.account, world, ThingKind::MATERIAL, BOOST_STONE)) return request.Refuse();
    // The stone is gone by now, whether the boost succeeds or not.
    if (!Succeeds(world, bonus.chances[grade])) return request.Refuse();
    pet->progress |= 1u << (bonus.firstBit + int(grade));
    pet->*bonus.value += uint32_t(row.Number(std::string("reinforce_bonus_") + bonus.cells));
    request.Done();
}

void Kennel::Evolve(Request& request) {
    auto [thing, pet] = Find(request.account, request.U64());
    uint32_t slot = request.U32();
    int next = 1;
    while (pet && next <= 3 && pet->Has(1 + next)) ++next;
    // Next is the first age not reached yet, and 4 when there is none left. Ages 1, 2 and 3 need
    // levels 10, 20 and 30, and the slot must be the one the client believes the pet is in.
    bool isDue = pet && thing->slot == slot && next <= 3 && pet->level >= uint32_t(10 * next);
    if (!isDue || !UseUp(request.account, world, ThingKind::GENERAL, CRYSTAL)) return request.Refuse();
    thing = Find(request.account, pet->uid).thing;  // it may have moved up
    pet->progress |= 1u << (1 + next);
    // Without a form for this age the pet keeps its look, but the age counts all the same.
    if (uint32_t form = FormOf(*RowOf(world, thing->id), next)) thing->id = form;
    request.Done();
}

void Kennel::Style(Request& request) {
    auto [thing, pet] = Find(request.account, request.U64());
    uint32_t slot = request.U32();
    size_t look = request.U16();
    std::vector<uint32_t> looks;
    for (int age = 0; pet && age <= AgeOf(*pet); ++age)
        if (uint32_t form = FormOf(*RowOf(world, thing->id), age)) looks.push_back(form);
    bool isAllowed = pet && thing->slot == slot && look < looks.size() && thing->id != looks[look];
    if (!isAllowed || !UseUp(request.account, world, ThingKind::GENERAL, CLEAN_UP)) return request.Refuse();
    // Looked up again, as using up the item may have moved the things.
    Find(request.account, pet->uid).thing->id = looks[look];
    request.Done();
}

void Kennel::WriteLine(Request& request) {
    // The third line needs level 5 and the fifth level 25; the others are open to every pet.
    static const std::map<uint8_t, uint32_t> LEVELS = {{3, 5}, {5, 25}};
    Pet* pet = Find(request.account, request.U64()).pet;
    uint8_t step = request.U8();
    std::string text = request.Text(200);
    bool isAllowed =
        pet && step >= 1 && step <= pet->lines.size() && (!LEVELS.contains(step) || pet->level >= LEVELS.at(step));
    if (isAllowed) pet->lines[step - 1] = text;
    request.DoneIf(isAllowed);
}

// ---- In a room

void Kennel::PassOnAlert(Request& request) {
    uint32_t target = request.U32(), kind = request.U32(), sender = request.U32();
    BodyWriter news;
    // Reads and writes the fields in the same order. In the chain below, the language has the
    // number read before the text.
    news.U8(ALERT).U32(kind).U32(sender).U64(request.U64());
    news.U64(request.U64()).Text(request.Text(200), 200);
    Room* room = world.Get<Rooms>().RoomOf(request.account);
    // Dropped in silence, as alerts have no answer. Nobody can send one in another player's name.
    if (!room || sender != request.account.uid) return;
    if (target == 0) return room->TellAll(TOLD, news);
    if (const Member* member = room->Find(target)) room->Tell(*member, TOLD, news);
}

// The client must know of it before its pet comes into the room.
void Kennel::BeforeRoom(GameAccount& account) {
    constexpr int64_t BETWEEN_WISHES = 20 * 60 * TICKS_OF_A_SECOND;
    Pet* pet = Worn(account);
    // The time counts from the last wish, granted or not, so going in and out of rooms doesn't
    // bring more of them.
    if (!pet || world.Now() - pet->wishedLast < BETWEEN_WISHES) return;
    Wish(account, *pet, world.Dice() % 2 ? PetWish::PRAISE : PetWish::PLAYING);
}

// A pet has one wish at a time: a new one replaces the old, together with its end.
void Kennel::Wish(GameAccount& owner, Pet& pet, uint8_t wish, double seconds) {
    pet.wish = wish;
    pet.wishedLast = world.Now();
    pet.wishEnds = world.Now() + int64_t(seconds * double(TICKS_OF_A_SECOND));
    world.Tell(owner, TOLD, BodyWriter().U8(WISH).U64(pet.uid).U8(wish).Text(DateText(pet.wishEnds), 60));
}

void Kennel::GrantWish(Request& request) {
    constexpr uint32_t POINTS_FOR_PRAISE = 50, POINTS = 30;
    Pet* pet = Find(request.account, request.U64()).pet;
    uint8_t wish = request.U8();
    // Clients answer every wish but play with praise.
    bool isMeant = pet && pet->wish != 0 && (pet->wish == PetWish::PLAYING) == (wish == PetWish::PLAYING);
    if (!isMeant || world.Now() > pet->wishEnds) return request.Refuse();
    // Only players in a couple get points, but the wish is granted to others as well.
    if (Couple* couple = world.Shared<Couples>().Of(request.account.uid))
        couple->PointsOf(request.account.uid) += pet->wish == PetWish::PRAISE ? POINTS_FOR_PRAISE : POINTS;
    // Cleared so that the same wish can't be granted twice.
    pet->wish = 0;
    request.Done();
}

// Computer players answer for their pets as a client does.
void Kennel::Hear(uint32_t uid, BodyReader news) {
    if (news.U8() != ALERT) return;
    uint32_t kind = news.U32(), asker = news.U32();
    GameAccount& computer = *world.FindByUid(uid);
    const Pet* pet = Worn(computer);
    Room* room = world.Get<Rooms>().RoomOf(computer);
    if (!pet || !room) return;
    if (kind == Alert::ASK_NEEDS) TellNeeds(computer);
    if (const Member* member = room->Find(asker); member && kind == Alert::ASK_PET)
        room->Tell(*member, TOLD, BodyWriter().U8(ALERT).U32(Alert::PET).U32(uid).U64(pet->uid).U64(0).Text("", 200));
}

// The computer player must be in a room and wear a named pet; neither is checked here.
void Kennel::TellNeeds(GameAccount& computer) {
    const Pet& pet = *Worn(computer);
    const Room& room = *world.Get<Rooms>().RoomOf(computer);
    // Only one need is told, hunger first: hunger 25 with cleanliness 40 gives 2. With enough food
    // the same cleanliness gives 4, and anything below 31 gives 3.
    uint64_t need = pet.hunger < 31 ? 2 : pet.clean < 31 ? 3 : pet.clean < 51 ? 4 : 0;
    auto tell = [&](uint32_t kind, uint64_t data, uint64_t data2, const std::string& text) {
        room.TellAll(TOLD, BodyWriter().U8(ALERT).U32(kind).U32(computer.uid).U64(data).U64(data2).Text(text, 200));
    };
    tell(Alert::NEEDS, need, need, "");
    tell(Alert::BADGE, pet.level, 0, pet.name);
}

}  // namespace Local
