/*
 * Plays title matches as a player meets them, through the wheel, the beads, the vote and the
 * winner to the result, with a server in the same process whose game the tests can read and
 * change. That is how a walk knows the title beforehand and can make the player win. Another walk
 * starts from a room of its own, and one pauses past the song's end. The last part describes the
 * mode to the shared tests for hardships and for wandering about.
 */
#include <gmock/gmock.h>

#include "avatar/model/avatar_records.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/rooms/badges.h"
#include "server/title_match/title_game.h"
#include "support/hardships.h"
#include "support/own_room.h"
#include "support/stage_bench.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};
const std::vector<std::string> OWN_OBJECTS{"TITLEMATCH_WINDOW", "WIN_SPOT"};

// The count is shown while votes can be given, so it serves as the sign of that phase, here and
// for the hardships.
bool IsVoting(SongWorld& world) {
    return world.bench.Shows("TITLEMATCH_WINDOW/Vote/Count");
}

class TitleWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == TITLE_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/title_match/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
auto StyleName = [](const auto& style) { return style.param == TITLE_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, TitleWalk, testing::Values(TITLE_CLASSIC, TITLE_BUBBLE), StyleName);

// The player wins, although slots are empty between the others.
TEST_P(TitleWalk, TheWinnerOfTheVoteOwnsTheTitle) {
    // The song is started later because two computers must leave first. Their slots are then empty
    // between those who stay, and places no longer equal slots.
    SongWorld world({.computers = 5, .mode = GetParam(), .choose = [](Local::RoomOptions& room) { room.song = 4; }},
                    SongWorld::Start::Later);
    for (int leaver : {3, 1}) world.Room().Kick(world.Computer(leaver));
    Bench& bench = world.bench;
    bench.StepSeconds(1);
    world.Launch();
    // The game exists from the launch on. If it is of another kind, the cast to a reference throws
    // and ends the test.
    auto& match = dynamic_cast<Local::TitleGame&>(world.Game());
    // Set before the song is waited for, so that the wheel, the title's text and the record at the
    // end all have a known answer.
    match.title = 6;
    world.WaitForSong();
    bench.StepSeconds(1.5);
    bench.Look(Picture("wheel"), {"NameTag", "Lv. ", "Sign"});
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("TITLEMATCH_WINDOW/Beads"); }, 10));
    EXPECT_EQ(bench.Get<Label>("TITLEMATCH_WINDOW/Title/Text").Text(), "Star");
    world.DanceTo(12);
    bench.Look(Picture("beads"), ON_STAGE);
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return IsVoting(world); }));
    bench.Look(Picture("vote"), ON_STAGE);
    EXPECT_TRUE(SoundManager::Inst()->isPlaying());
    // A set keeps the slots in order, so its second element is the second dancer whichever slots
    // are empty.
    std::set<int> slots;
    for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl()) slots.insert(slot);
    for (int slot : slots)  // late scores, by which the second leads
        EventHub::RecvScore_Bead(9, slot == *std::next(slots.begin()) ? 2'000'000'000 : 1, slot, MISSION_JUDGE::COOL, 0,
                                 1, 1);
    bench.StepSeconds(1);

    uint32_t beads = match.BeadsOf(world.Account().uid);
    // One bead goes to Place1 and at least one must be left for Place0.
    ASSERT_GE(beads, 2u);
    for (const auto& [mission, report] : match.performances.at(world.Account().uid).missions)
        EXPECT_EQ(report.fever, 0) << "no fever ever comes";
    world.Touch("Place1/Vote");
    Ref<SceneObject> chosen;
    // The server keeps votes under the uid of the one they are for. So far the player has given
    // one, and this finds whom it reached.
    for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl())
        if (match.votes.contains(dancer->UID())) chosen = dancer->Object();
    ASSERT_TRUE(chosen);
    EXPECT_NEAR(chosen->Position().x, 0.6, 0.01) << "the button under an avatar is for another one";
    // Starts at one because the first bead is already given: of three beads, two more go here.
    for (uint32_t i = 1; i < beads; ++i) world.Touch("Place0/Vote");
    EXPECT_EQ(match.BeadsOf(world.Account().uid), 0u);
    bench.Step(2);
    EXPECT_TRUE(IsVoting(world));
    EXPECT_FALSE(bench.Shows("Place0/Vote")) << "there is no bead left to give";
    // Puts the player far ahead in the server's count, so the result doesn't hang on how the
    // computers vote.
    match.votes[world.Account().uid] = 99;
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("TITLEMATCH_WINDOW/Winner"); }, 20));
    bench.StepSeconds(1);
    bench.Look(Picture("winner"), ON_STAGE);
    EXPECT_EQ(bench.Get<Label>("Winner/Name").Text(), "Congratulations, " + world.Account().name + "!");

    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    EXPECT_EQ(PlayerInfo::Inst()->m_Title1_ID, 6);
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    // The title must be there again after a restart, so it has to be kept with the account.
    EXPECT_EQ(PlayerInfo::Inst()->m_Title1_ID, 6);
}

TEST_P(TitleWalk, ByTouchFromAnOwnRoom) {
    OwnRoom world(GetParam());
    world.StartSong();
    world.DanceToTheLobby();
}

TEST(TitlePause, WhoComesBackAfterTheSongStillVotes) {
    SongWorld world({.computers = 3, .mode = TITLE_CLASSIC, .choose = [](Local::RoomOptions& room) { room.song = 4; }});
    world.DanceTo(52);
    // From second 52 the nine seconds lead to 61, so the song's end passes while the game is
    // paused. The vote must begin all the same.
    SongWorld::Pause(9);  // the song lasts 58 s
    world.bench.StepSeconds(0.5);
    EXPECT_TRUE(IsVoting(world));
    // The others are done, and their server can't wait any longer.
    std::vector<Ref<Camera>> filming = StageBench::Filming();
    // The server's call to finish comes in the middle of the vote. It must neither end the vote
    // nor change the camera that films it.
    EventHub::RecvIngameQuit();
    world.bench.StepSeconds(0.5);
    EXPECT_TRUE(IsVoting(world));
    EXPECT_EQ(StageBench::Filming(), filming);
    world.WaitForResult();
    world.CloseResult();
}

// ---- Bad days

GameAtRisk TitleMatch(GAMEMODE mode) {
    GameAtRisk game{.mode = mode,
                    .leadIn = 9,
                    .isCeremony = IsVoting,
                    .ownObjects = OWN_OBJECTS,
                    .questions = 2,  // the title, and who has won it
                    .needsAnswer = true};
    if (mode == TITLE_CLASSIC) game.isDanceTime = nullptr;  // and no fever
    // A title number too large for a signed integer, a vote between two players who aren't there,
    // and a score for slot 77 with an unknown grade. The score has Classic's layout, so for Bubble
    // it is also a byte too long.
    game.strangeMessages = {BodyWriter().U8(1).U32(4'000'000'000), BodyWriter().U8(3).U32(7).U32(8),
                            BodyWriter().U8(2).U8(77).U32(1).U32(1).U8(200).U8(1).U32(1).U32(4'000'000'000)};
    return game;
}
SURVIVES(TitleClassic, SongWorld, TitleMatch(TITLE_CLASSIC))
SURVIVES(TitleBubble, SongWorld, TitleMatch(TITLE_BUBBLE))

}  // namespace

// As the wanderer is given a type, the mode is a template argument and the constructor needs none.
template <GAMEMODE mode>
struct WanderedTitleMatch : SongWorld {
    WanderedTitleMatch() : SongWorld({.computers = 4, .mode = mode}) {}
};
using ClassicTitleMatch = WanderedTitleMatch<GAMEMODE::TITLE_CLASSIC>;
using BubbleTitleMatch = WanderedTitleMatch<GAMEMODE::TITLE_BUBBLE>;
WANDER(TitleClassic, ClassicTitleMatch, )
WANDER(TitleBubble, BubbleTitleMatch, )
