/*
 * Keeps the level of the fights in the stars of each account's career, held between FIRST and
 * EXTREME when read. A room plays at its master's level, which ExplorerOffice tells to clients
 * that ask, and beating it can raise a member's own.
 */
#include "server/explorer/explorer_levels.h"

#include "server/play/career.h"
#include "server/rooms/rooms.h"

namespace Local {

static uint32_t LevelOf(GameWorld& world, GameAccount& account) {
    return std::clamp(world.Of<Career>(account).stars, ExplorerLevels::FIRST, ExplorerLevels::EXTREME);
}

uint32_t ExplorerLevels::Of(const Room& room) {
    for (const Member& member : room.members)
        if (room.IsMaster(member)) return LevelOf(room.world, member.account);
    return FIRST;
}

void ExplorerLevels::BeatenBy(Room& room, uint32_t uid, uint32_t level) {
    Member* member = room.Find(uid);
    if (!member) return;
    uint32_t own = LevelOf(room.world, member->account);
    // A win at or above the own level raises it by a single step, however high the beaten level
    // was.
    if (own <= level && own < EXTREME) room.world.Of<Career>(member->account).stars = own + 1;
}

class ExplorerOffice : public RoomFamily {
public:
    explicit ExplorerOffice(GameWorld& world) : RoomFamily(world) {
        constexpr uint8_t LEVEL = 1;
        On(442, LEVEL, InRoom(&ExplorerOffice::TellLevel));
    }

private:
    void TellLevel(Request& request, Room& room, Member&) { request.Done(BodyWriter().U32(ExplorerLevels::Of(room))); }
};
FAMILY(ExplorerOffice)

}  // namespace Local
