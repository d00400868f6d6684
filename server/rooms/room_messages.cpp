/*
 * Turns a room, a member or a look into the bytes of a message, and reads a room's options back
 * from one. Nothing is kept here: a record is put together from slots, accounts, belongings and
 * tables when it is asked for. Fields stand in a row without names, so the order and width of the
 * calls are the format, and writer and reader must change together. DescribeMember holds a look
 * and LookText reads one back, so both follow DescribeLook.
 */
#include "server/rooms/room_messages.h"

#include "server/items/belongings.h"
#include "server/rooms/badges.h"

namespace Local {

// They share a byte with the owner's gender, so no gender may have these numbers.
static constexpr uint8_t OPEN_SLOT = 4, CLOSED_SLOT = 5;

// A taken slot has the number of its owner's gender.
static BodyWriter SlotStates(Room& room, Role role) {
    BodyWriter states;
    // With owners of gender 1 in slots 0 and 2, and slot 5 closed, the six player slots give 1 4 1
    // 4 4 5.
    for (int slot = 0; slot < Room::SlotCount(role); ++slot) {
        const Member* owner = room.InSlot(role, slot);
        states.U8(owner ? owner->account.gender : room.closedSlots.contains({role, slot}) ? CLOSED_SLOT : OPEN_SLOT);
    }
    return states;
}

BodyWriter DescribeForList(Room& room) {
    const RoomOptions& options = room.options;
    BodyWriter body;
    body.U32(room.number).Bool(options.isSecret).Bool(room.state != Room::State::Waiting).Text(options.name, 60);
    body.U32(options.mode).U32(options.premium);
    for (Role role : {Role::Player, Role::Spectator, Role::Hidden})
        body.U32(room.Count(role)).Raw(SlotStates(room, role));
    body.U32(0);
    // 0 is somebody who has not said as what they meet, and clients keep away from such a room.
    for (int slot = 0; slot < Room::PLAYER_SLOTS; ++slot) {
        // A closed slot also reads 4 here; the states above tell it apart.
        const Member* player = room.InSlot(Role::Player, slot);
        body.U8(player ? player->meetingGender : OPEN_SLOT);
    }
    return body;
}

BodyWriter DescribeOptions(Room& room) {
    const RoomOptions& options = room.options;
    BodyWriter body;
    body.Text(options.name, 60).U8(options.isSecret ? 1 : 2).Text(options.password, 20).U32(options.premium);
    body.U32(options.mode).U32(options.stage).U32(options.song);
    // Yes is 2 in these two flags, while it is 1 in isSecret.
    body.U8(options.isRandomSong ? 2 : 1).U8(options.isRandomStage ? 2 : 1);
    body.U8(options.songPool).U8(options.levelBand).U8(options.tempoBand);
    for (Role role : {Role::Player, Role::Spectator, Role::Hidden})
        body.U32(Room::SlotCount(role)).Raw(SlotStates(room, role));
    body.U32(Room::SPECTATOR_SLOTS);
    for (int seat = 0; seat < Room::SPECTATOR_SLOTS; ++seat) {
        const Member* spectator = room.InSlot(Role::Spectator, seat);
        body.U32(options.premium != 0 && spectator && spectator->isSeated ? spectator->Uid() : 0);
    }
    return body;
}

// Members in braces are initialized from first to last, so the reads follow the order in which
// DescribeOptions writes its first twelve fields.
RoomOptions ReadOptions(BodyReader& body) {
    return {.name = body.Text(60),
            .isSecret = body.U8() == 1,
            .password = body.Text(20),
            .premium = body.U32(),
            .mode = body.U32(),
            .stage = body.U32(),
            .song = body.U32(),
            .isRandomSong = body.U8() == 2,
            .isRandomStage = body.U8() == 2,
            .songPool = body.U8(),
            .levelBand = body.U8(),
            .tempoBand = body.U8()};
}

BodyWriter DescribeLook(GameWorld& world, GameAccount& account) {
    const std::vector<OwnedThing>& things = world.Of<Belongings>(account).things;
    auto worn = [&](uint8_t kind, auto fits) {
        auto thing =
            std::ranges::find_if(things, [&](auto& one) { return one.isUsed && one.kind == kind && fits(one.id); });
        return thing == things.end() ? -1 : int32_t(thing->id);
    };
    BodyWriter look;
    // Bodies share their kind with other general items, so the file name in the table picks them
    // out.
    look.I32(worn(ThingKind::GENERAL, [&](uint32_t id) {
        const Row* item = world.Tables.Find("qva_generalitemtable", "iItemSN", id);
        return item && item->Text("strFileName").starts_with("Bone_");
    }));
    // Parts share one kind, and the sheet that has the id decides the column.
    for (const char* sheet : {"parts/hair", "parts/face", "parts/tunic", "parts/pants", "parts/shoes"})
        look.I32(worn(ThingKind::PART, [&](uint32_t id) { return world.Tables.Find(sheet, "iItemSN", id); }));
    look.I32(worn(ThingKind::SET, [](uint32_t) { return true; }));

    BodyWriter accessories;
    for (const OwnedThing& thing : things)
        if (thing.isUsed && thing.kind == ThingKind::ACCESSORY) accessories.U32(thing.id);
    // The count is taken from the length: three ids are 12 bytes, and 12 / 4 is 3.
    return look.U8(uint8_t(accessories.Bytes().size() / 4)).Raw(accessories);
}

// A body 5 with accessories 40 and 41 and nothing else gives "5,-1,-1,-1,-1,-1,-1,2,40,41,", with
// a comma at the end too.
std::string LookText(GameWorld& world, GameAccount& account) {
    constexpr int BODY_PARTS_AND_SET = 7;
    const BodyWriter described = DescribeLook(world, account);
    BodyReader look(described);
    std::string text;
    for (int i = 0; i < BODY_PARTS_AND_SET; ++i) text += std::to_string(look.I32()) + ",";
    int accessories = look.U8();
    text += std::to_string(accessories) + ",";
    for (int i = 0; i < accessories; ++i) text += std::to_string(look.U32()) + ",";
    return text;
}

// Where nobody is known by name, each goes by a title.
static uint32_t AliasOf(Room& room, const Member& member) {
    if (room.Rules().visitors != Visitors::Always) return 0;
    const std::vector<Row>& titles = room.world.Tables.Rows("titletable");
    // Room 12, slot 3 and ten titles give row 5. The table must not be empty, or the remainder has
    // no value.
    return uint32_t(titles[(room.number + member.slot) % titles.size()].Number("ID"));
}

BodyWriter DescribeMember(Room& room, const Member& member) {
    GameAccount& account = member.account;
    const Badges& badges = room.world.Of<Badges>(account);
    BodyWriter body;
    body.U32(account.uid).Text(account.name, 60).U8(account.gender).U32(account.level);
    body.Bool(room.IsMaster(member)).U8(uint8_t(member.role)).U32(member.slot).U8(member.team);
    body.U8(member.isReady ? 1 : 2).U8(member.isDownloading ? 1 : 2);
    body.U32(badges.famUid).Text(badges.famName, 60).U32(badges.ladderGrade);
    body.Raw(DescribeLook(room.world, account)).U8(0);
    body.U32(badges.title1).U32(badges.title2).U32(badges.title3).U32(AliasOf(room, member)).U8(member.meetingGender);
    return body.U32(badges.iq).U32(badges.icon).U32(badges.petLevel).Text(badges.petName, 60);
}

BodyWriter DescribeWhereabouts(const Member& member) {
    // Throws when there are no whereabouts, so callers set or check them first.
    const auto& [at, direction, since] = member.whereabouts.value();
    return BodyWriter().U32(member.Uid()).F32(at.x).F32(at.z).F32(direction.x).F32(direction.z).I64(since);
}

}  // namespace Local
