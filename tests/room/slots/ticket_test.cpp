/*
 * Checks that a player who stays in an open room past midnight gets the new day's tickets without
 * entering again.
 */
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "server/djs/dj_tickets.h"
#include "support/room_world.h"

TEST(DailyTickets, ANewDayBringsThemWhileTheRoomIsOpen) {
    RoomWorld world({.mode = GAMEMODE::TEAM_NPC_BUBBLE2, .player = {.prepare = [](LobbyWorld& world) {
                                                             Local::DjTickets::LeftToday(world.servers,
                                                                                         world.Account()) = 0;
                                                         }}});
    // None come by themselves in these two seconds, so the three below are due to midnight.
    world.bench.StepSeconds(2);
    EXPECT_EQ(PlayerInfo::Inst()->NPC_TICKET(), 0);
    world.PassMidnight();
    EXPECT_EQ(PlayerInfo::Inst()->NPC_TICKET(), 3);
}
