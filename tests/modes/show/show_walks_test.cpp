/*
 * Plays whole games of the show in a team world, from the room through song, dance times, ceremony
 * and result back to the room or lobby. The walks run in both styles and check the board, who
 * stands where, and that nothing of the show stays behind; the bad days let teams leave or send
 * odd numbers. A world drives the game and its room, a Dancer plays for the own player, and the
 * tests look at the scene in between. Most checks depend on the moment, since board and dancers
 * exist only while the stage does.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/show/board/smtb_score.h"
#include "modes/team/judged_player.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};
constexpr uint32_t LONG_SONG = 7;  // the Classic style has its first dance time after ten missions

class ShowTest : public testing::TestWithParam<GAMEMODE> {
public:
    static bool IsClassic() { return GetParam() == SMTB_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/show/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
    // The spotlights being on is taken as the sign of a dance time. The first check is needed
    // because there may be no manager yet.
    static bool IsShowOn() { return SpotlightManager::Inst() && SpotlightManager::Inst()->IsTurnOn(); }
    static bool IsCeremony() { return Scene::Find("M_S_Dummy_Couple") || Scene::Find("M_S_Dummy_Couple_Kid"); }
    // Needs a world made with Start::Later, as the song has to be changed in the room before
    // Launch. The options are copied first, so that everything but the song stays as it was.
    static void BeginLongSong(TeamWorld& world) {
        Local::RoomOptions options = world.Room().options;
        options.song = LONG_SONG;
        world.Room().SetOptions(options);
        world.bench.StepSeconds(1);
        world.Launch();
        world.WaitForSong();
    }
};
using ShowWalk = ShowTest;
using ShowBadDay = ShowTest;
// Gives names such as ShowWalk.ByTouchFromAnOwnRoom/Classic. Whatever is not SMTB_CLASSIC becomes
// "Bubble", so a third mode in the lists below would need a name of its own, as gtest wants names
// to be unique within a suite.
auto StyleName = [](const auto& style) { return style.param == SMTB_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, ShowWalk, testing::Values(SMTB_CLASSIC, SMTB_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, ShowBadDay, testing::Values(SMTB_CLASSIC, SMTB_BUBBLE), StyleName);

// Passed to ExpectNothingLeft once the stage is closed, so an object the show newly creates
// belongs in this list too.
const std::vector<std::string> OWN_OBJECTS{"SMTB_UI", "M_S_CoupleDummy4", "M_S_CoupleDummy6", "M_S_Dummy_Couple",
                                           "foothold_red"};

TEST_P(ShowWalk, ThreePairsDanceForTheBeats) {
    TeamWorld world(GetParam());
    Bench& bench = world.bench;
    // Both have to listen before the dancing starts, since the first number on the board, 10, is
    // checked at the end from the whole record.
    Heard winners(EventHub::OnRecvWinTeam_SMTB);
    Heard boards(EventHub::OnRecvTotalBeat_SMTB);
    bench.StepSeconds(IsClassic() ? 1.5 : 1.2);
    bench.Look(Picture("intro"), ON_STAGE);
    for (int second : {4, 6, 10, 12, 14, 18, 24, 30}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:02}", second)));
    }
    EXPECT_EQ(std::get<0>(boards.All().front()), 10);  // put there once, whoever asks
    EXPECT_GE(winners.Count(), 3);
    ASSERT_TRUE(Dancer(bench).DanceUntil([] { return IsCeremony(); }));
    bench.StepSeconds(1.5);
    bench.Look(Picture("honours"), ON_STAGE);
    Ref<SMTB_Score> board = SMTB_Score::Find();
    // The winner has to be read during the ceremony: once the result is closed the board is gone,
    // as checked below. In the ceremony only the avatars of this team are active.
    TEAM winner = board->GetWinnerTeam();
    for (const auto& user : CharManager_Ingame::Find()->Info()) {
        Ref<SceneObject> avatar = CharManager_Ingame::Find()->GetAvatar(user->m_SlotNum);
        EXPECT_EQ(avatar->IsActive(), user->m_Team == winner);
    }
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    // Kept from the time of the result, to be compared after the servers have started anew: what
    // was earned must have been stored and not just shown.
    int exp = int(PlayerInfo::Inst()->m_Exp);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    EXPECT_FALSE(SMTB_Score::Find());
    EXPECT_GT(exp, 0);
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    EXPECT_EQ(int(PlayerInfo::Inst()->m_Exp), exp);
}

TEST_P(ShowWalk, ByTouchFromAnOwnRoom) {
    OwnRoom world(GetParam());
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("room"), {"runs into"});
    world.StartSong();
    world.DanceToTheLobby();
}

TEST_P(ShowWalk, TwoPairsHaveTheSameShow) {
    // Three computers and the own player make two pairs, so the third team is empty and has the
    // rank 99.
    TeamWorld world({.computers = 3, .mode = GetParam()});
    world.DanceTo(10);
    world.bench.Look(Picture("two_teams"), ON_STAGE);
    EXPECT_EQ(SMTB_Score::Find()->GetTeamRank()[TEAM::TEAM_C], 99);
    world.DanceToResult();
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("result_of_two"));
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST_P(ShowWalk, TheLeadingPairHasTheMiddleInADanceTime) {
    TeamWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    BeginLongSong(world);
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([] { return IsShowOn(); }));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("show"), ON_STAGE);
    // Read while the dance time is on, so that these are the ones who were put in the middle. The
    // others are lowered to a height of -1 or below, out of sight.
    std::vector<int> leaders = SMTB_Score::Find()->GetWinnerSlot();
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    for (const auto& [slot, dancer] : dancers->GetCharCtrl()) {
        bool leads = std::ranges::count(leaders, slot) > 0;
        EXPECT_EQ(dancer->Object().Position().y > -1, leads) << slot;
        if (leads) EXPECT_NEAR(std::abs(dancer->Object().Position().x), 0.6, 0.01);
    }
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([] { return !IsShowOn(); }));
    // Scores that come after the end of a dance time must not switch the lights on again.
    EventHub::RecvPersonalScore_SMTB({});
    EXPECT_FALSE(IsShowOn());  // it came late
    world.bench.StepSeconds(1);
    for (const auto& [slot, dancer] : dancers->GetCharCtrl()) {
        EXPECT_GT(dancer->Object().Position().y, -1) << slot;
        // Back from the dance time the dancers stand by their places: 0 and 1 to the left of -1.5,
        // 4 and 5 to the right of 1.5, and 2 and 3 between them.
        int place = dancer->m_userInfo->m_positionNumber;
        EXPECT_EQ(dancer->Object().Position().x < -1.5, place < 2) << slot;
        EXPECT_EQ(dancer->Object().Position().x > 1.5, place > 3) << slot;
    }
    world.bench.Look(Picture("after_show"), ON_STAGE);
    world.DanceToResult();
    world.CloseResult();
}

TEST_P(ShowWalk, InARotationRoomAndOutToTheLobby) {
    TeamWorld world(IsClassic() ? ROTATION_SMTB_CLASSIC : ROTATION_SMTB_BUBBLE);
    world.DanceToResult();
    world.Touch("OK");
    EXPECT_TRUE(world.IsInLobby());
    world.ExpectNothingLeft(OWN_OBJECTS);
}

// ---- Bad days

TEST_P(ShowBadDay, TheLeadersLeaveTheirDanceTime) {
    TeamWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    BeginLongSong(world);
    // No Dancer plays here, so the own player makes no moves while the computers do. The own team
    // must not lead, as the leaders are about to be sent away, and the check below makes sure of
    // it.
    ASSERT_TRUE(world.bench.StepUntil([] { return IsShowOn(); }, 120));
    world.bench.StepSeconds(1);
    TEAM leader = SMTB_Score::Find()->GetWinnerTeam();
    ASSERT_NE(uint8_t(leader), world.Room().Find(PlayerInfo::Inst()->m_UID)->team);
    world.TeamLeaves(uint8_t(leader));
    world.bench.StepSeconds(2);
    world.bench.SavePicture("screens/" + Picture("leaders_left"));
    EXPECT_FALSE(Scene::FindFirst<PlayLoop>()->HasEnded());
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    // During the dance time one dancer above -1 is enough, so the stage is not empty without its
    // leaders. Afterwards all who remain must be back up.
    auto isOnStage = [](const auto& one) { return one.second->Object().Position().y > -1; };
    EXPECT_TRUE(std::ranges::any_of(dancers->GetCharCtrl(), isOnStage));
    ASSERT_TRUE(world.bench.StepUntil([] { return !IsShowOn(); }, 60));
    world.bench.StepSeconds(1);
    EXPECT_TRUE(std::ranges::all_of(dancers->GetCharCtrl(), isOnStage));
    world.WaitForResult();
    world.CloseResult();
}

// Who has nobody left is off the board. The game goes on between two teams, and ends when one is left.
void OthersLeaveOneByOne(SongWorld& world) {
    // Holds only for a TeamWorld, which is what both SURVIVES lines below name.
    auto& show = static_cast<TeamWorld&>(world);
    uint8_t own = world.Me().team;
    // Teams are numbered 1 to 3, and this is the one after the own: 1 gives 2, and 3 gives 1. The
    // last line takes the remaining one, so 1 gives 3, and 3 gives 2.
    show.TeamLeaves(own % 3 + 1);
    world.WaitForSong();
    // PlayLength can be negative before the song has begun, and the 5 seconds would then end too
    // early, so it counts from 0 at least.
    world.DanceTo(std::max(SongWorld::PlayLength(), 0.) + 5);
    EXPECT_FALSE(SongWorld::ShowsResult());
    EXPECT_FALSE(Scene::FindFirst<PlayLoop>()->HasEnded());
    show.TeamLeaves((own + 1) % 3 + 1);
}

GameAtRisk Show(GAMEMODE mode) {
    GameAtRisk game{.mode = mode,
                    .isCeremony = [](SongWorld&) { return ShowTest::IsCeremony(); },
                    .ownObjects = OWN_OBJECTS,
                    .othersLeave = OthersLeaveOneByOne,
                    .endsWithin = 15,
                    .questions = 1};
    // No team, the first, the last, and 9, which is no team at all.
    for (uint8_t winner : {0, 1, 3, 9}) {
        // 4'000'000'000 fits an unsigned 32-bit number but not a signed one, where it would turn
        // negative, and 99'999 has one digit more than the four on the board.
        BodyWriter beats = BodyWriter().U8(2).U32(4'000'000'000).U32(99'999).U8(winner);
        // Nine numbers fill the six team figures and the three crazy counts of Bubble. Classic has
        // no crazy counts, so there the last three fall where the players begin.
        for (int i = 0; i < 9; ++i) beats.U32(4'000'000'000u - uint32_t(i));
        // For Bubble this announces 99 players and brings one, in slot 77 with judge 200, both far
        // beyond the six dancers and the known grades.
        game.strangeMessages.push_back(beats.U8(99).U8(77).U32(1).U32(1).U8(200).U32(1).U8(1));
    }
    return game;
}
SURVIVES(ShowClassic, TeamWorld, Show(SMTB_CLASSIC))
SURVIVES(ShowBubble, TeamWorld, Show(SMTB_BUBBLE))

}  // namespace

// The mode is part of the type so that the world can be made without arguments, and each style
// gets a type name to hand to WANDER.
template <GAMEMODE mode>
struct WanderedShow : TeamWorld {
    WanderedShow() : TeamWorld(mode) {}
};
using ClassicShow = WanderedShow<GAMEMODE::SMTB_CLASSIC>;
using BubbleShow = WanderedShow<GAMEMODE::SMTB_BUBBLE>;
WANDER(ShowClassic, ClassicShow, )
WANDER(ShowBubble, BubbleShow, )
