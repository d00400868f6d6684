/*
 * Sets up a team song around a bomb and finds its dancers. For a mode with fams, the options are
 * wrapped before the base class gets them, so that the badges and teams are there before the scene
 * starts.
 */
#include "support/bomb_world.h"

#include "play/stage/dancers/char_manager_ingame.h"
#include "room/custom_function_rooms.h"
#include "server/rooms/badges.h"

// Even slots become fam 71 and team 1, odd ones fam 72 and team 2. TellAbout comes last, when
// badge and team are both set.
static void FormFams(RoomWorld& world) {
    for (Local::Member* player : world.Room().Players()) {
        bool isOwn = player->slot % 2 == 0;
        auto& badges = world.servers.Of<Local::Badges>(player->account);
        std::tie(badges.famUid, badges.famName) = std::pair(isOwn ? 71 : 72, isOwn ? "Comets" : "Owls");
        world.Room().SetTeam(*player, isOwn ? 1 : 2);
        world.Room().TellAbout(*player);
    }
}

static RoomWorld::Options WithFams(RoomWorld::Options options) {
    if (!CustomFunction::CheckFamMode(options.mode)) return options;
    // The caller's own step is kept and runs after this one, so it can still change what is set
    // here. The same goes for beforeScene.
    options.player.prepare = [then = options.player.prepare](LobbyWorld& world) {
        world.Own<Local::Badges>().famUid = 71;  // nobody without a fam comes in
        if (then) then(world);
    };
    options.beforeScene = [then = options.beforeScene](RoomWorld& world) {
        FormFams(world);
        if (then) then(world);
    };
    return options;
}

BombWorld::BombWorld(Options options, Start start) : TeamWorld(WithFams(std::move(options)), start) {}

// The cast to a reference throws std::bad_cast when the running game is of another kind.
Local::BombGame& BombWorld::Game() {
    return dynamic_cast<Local::BombGame&>(SongWorld::Game());
}

Ref<CharCtrl_Bomb> BombWorld::DancerIn(int slot) const {
    return CharManager_Ingame::Find()->GetCharCtrl(slot).As<CharCtrl_Bomb>();
}

Ref<CharCtrl_Bomb> BombWorld::DancerOf(uint32_t uid) const {
    for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl())
        if (dancer->UID() == uid) return dancer.As<CharCtrl_Bomb>();
    return nullptr;
}

// Expects every dancer to be a CharCtrl_Bomb, as the cast isn't checked.
std::vector<uint32_t> BombWorld::Holders() const {
    std::vector<uint32_t> uids;
    for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl())
        if (dancer.As<CharCtrl_Bomb>()->HasBomb()) uids.push_back(dancer->UID());
    return uids;
}
