/*
 * Runs a song world with a short song, and lets a team's computer players leave in the middle of
 * it.
 */
#include "support/team_world.h"

#include "modes/team/dancers/char_ctrl_ts.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/rooms/rooms.h"

static SongWorld::Options WithShortSong(SongWorld::Options options) {
    constexpr uint32_t SHORT_SONG = 4;
    auto chosen = options.choose;
    // The short song is set before the caller's own choice runs, so a test can still pick another.
    options.choose = [chosen](Local::RoomOptions& room) {
        room.song = SHORT_SONG;
        if (chosen) chosen(room);
    };
    return options;
}

TeamWorld::TeamWorld(Options options, Start start) : SongWorld(WithShortSong(std::move(options)), start) {}

void TeamWorld::TeamLeaves(uint8_t team) {
    // Collected first, so that the loop over the members is over before a Leave can change them.
    std::vector<GameAccount*> leavers;
    for (Local::Member& member : Room().members)
        if (member.IsComputer() && member.role == Local::Role::Player && member.team == team)
            leavers.push_back(&member.account);
    for (GameAccount* account : leavers) servers.Get<Local::Rooms>().Leave(*account);
}

Ref<CharCtrl_TS> TeamWorld::DancerIn(int slot) const {
    return CharManager_Ingame::Find()->GetCharCtrl(slot).As<CharCtrl_TS>();
}
