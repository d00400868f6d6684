#include "server/social/couples.h"

#include "platform/device/date_time.h"
#include "server/rooms/room_messages.h"
#include "server/world/family.h"

namespace Local {

uint32_t Couple::Level(const Tables& tables) const {
    const std::vector<Row>& levels = tables.Rows("tbl_couple_level");
    return uint32_t(std::ranges::count_if(
        levels, [this](const Row& level) { return uint32_t(level.Number("Couple_Point")) <= Points(); }));
}

class CoupleRecords : public Family {
public:
    explicit CoupleRecords(GameWorld& world) : Family(world) { On(424, 9, Tell); }

private:
    static void Tell(Request& request) {
        constexpr uint8_t SINGLE = 8;
        GameWorld& world = request.world;
        const Couple* couple = world.Shared<Couples>().Of(request.U32());
        if (!couple) return request.Refuse(SINGLE);

        GameAccount &sender = *world.FindByUid(couple->senderUid), &receiver = *world.FindByUid(couple->receiverUid);
        DateTime since = DateTime::FromTicks(couple->since);
        BodyWriter record;
        record.U32(couple->uid).U32(sender.uid).U32(receiver.uid).Text(sender.name, 60).Text(receiver.name, 60);
        record.U8(sender.gender).U8(receiver.gender).U32(couple->senderPoints).U32(couple->receiverPoints);
        record.U8(0)
            .Text(since.ToString("yyyy-MM-dd HH:mm:ss"), 60)
            .Text("", 60)
            .U32(0)
            .Text("", 60)
            .CountedText(couple->about);
        int days = (DateTime::FromTicks(world.Now()) - since).Days();
        record.U32(uint32_t(days) + 1).U32(couple->Level(world.Tables)).U32(couple->Points());
        record.U32(couple->pose).U32(couple->background).U32(couple->skin).U32(couple->flower);
        for (GameAccount* one : {&sender, &receiver}) record.CountedText(LookText(world, *one));
        request.Done(record);
    }
};
FAMILY(CoupleRecords)

}  // namespace Local
