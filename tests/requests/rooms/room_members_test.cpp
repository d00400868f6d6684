/*
 * Enters sample rooms and checks what the client is told about the people in them and when the
 * game starts. EnterRoomOf puts the player among others, and Heard collects the events that
 * follow.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "avatar/model/user_info.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"
#include "requests/rooms/room_request_fixture.h"

using RoomMembers = RoomRequestTest;

TEST_F(RoomMembers, ANewcomerHearsOfEverybodyAndJoinsTheSmallerTeam) {
    auto users = MakeRequest<NetComponent_NotifyUserList>();
    Heard added(users->OnAddUser);
    // The three already there fill slots 0 to 2 as A, B, A, so the newcomer gets slot 3 and team
    // B, and is announced last.
    EnterRoomOf(3, {.mode = 9});

    std::vector<std::tuple<int, TEAM, bool>> seen;
    for (const auto& [user] : added.All()) seen.emplace_back(user->m_SlotNum, user->m_Team, user->m_isMaster);
    using enum TEAM;
    EXPECT_EQ(seen, (decltype(seen){{0, TEAM_A, true}, {1, TEAM_B, false}, {2, TEAM_A, false}, {3, TEAM_B, false}}));
    UserInfo& self = *std::get<0>(added.Last());
    EXPECT_EQ(self.m_nickName, "춤꾼");
    EXPECT_EQ(self.Level, 7);
    EXPECT_EQ(self.Figure(), FIGURE::M1);
    EXPECT_EQ(self.Tunic(), 1301);
    EXPECT_EQ(PlayerInfo::Inst()->SlotNumber, 3);
}

TEST_F(RoomMembers, AComputerStartsItsRoomWhenThePlayerIsReadyAndHasTheSong) {
    auto ready = MakeRequest<NetComponent_Ready>();
    Heard starts(EventHub::OnGameStart);
    Local::Room& room = EnterRoomOf(2);
    // Being ready is not enough while the song is loading: no start may come within these 180
    // steps.
    room.SetDownloading(Me(), true);
    ready->Ready(true);
    Pump(180);
    EXPECT_EQ(starts.Count(), 0);

    room.SetDownloading(Me(), false);
    ASSERT_TRUE(PumpUntil([&] { return starts.Count() == 1; }, 2));
    EXPECT_EQ(PlayerPrefsManager::GetDanceSeed(), int(room.danceSeed));
    EXPECT_EQ(room.state, Local::Room::State::Playing);
}
