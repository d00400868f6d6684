/*
 * Plays whole meetings against the local server in both styles, from the first proposal through
 * the vote to the couple and the result, and then puts such games through interruptions.
 * MeetingWorld adds to SongWorld the roles, the turn shown in the label and a way to vote for a
 * computer. A walk dances until the label shows the turn it waits for, then looks at the screen
 * and at the server's state, so its steps have to keep the order of the song.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/render/layers.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/meeting/dancers/meeting_stage.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "modes/meeting/stage/camera_ctrl_meeting.h"
#include "platform/device/date_time.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/bubble/chart/key_note_base_info.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/display/combo_manager.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/meeting/meeting_game.h"
#include "server/rooms/crowd.h"
#include "server/rooms/rooms.h"
#include "server/social/friends.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;
using Type = MeetingGenderType;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};
// ExpectNothingLeft gets these names once the result is closed, so they are the objects that must
// not outlive a meeting.
const std::vector<std::string> OWN_OBJECTS{"MEETING_UI", "MEETING_SCORE", "Meeting_HeartEffect", "Meeting_SBackground",
                                           "M_S_Dummy_Meeting_Result"};

struct MeetingWorld : SongWorld {
    static constexpr uint32_t LONG_SONG = 17;  // 18 missions in the Classic style: three moves and a dance time

    explicit MeetingWorld(Options options, Start start = Start::AtOnce) : SongWorld(std::move(options), start) {}
    // Five computers and the player fill the six roles, three of each sex.
    MeetingWorld(GAMEMODE mode, uint8_t gender, uint32_t song = 4)
        : SongWorld({.computers = 5,
                     .mode = mode,
                     .choose = [song](Local::RoomOptions& room) { room.song = song; },
                     .player = {.gender = gender}}) {}

    Local::MeetingGame& Meeting() { return dynamic_cast<Local::MeetingGame&>(Game()); }
    static MeetingMode_UI& Roles() { return *MeetingMode_UI::Inst(); }
    static std::string Label() { return Roles().Object().FindChild("Label")->Get<Sprite>()->SpriteName(); }
    // Adds up the points of the score messages, sub type 2. After the head come the mission, which
    // is read over, and the points: in a message that goes on with 3, 0, 0, 0, 1, 2, 0, 0 the
    // mission is 3 and the points are 0x0201 = 513.
    uint32_t ReportedPoints() const {
        uint32_t points = 0;
        for (const std::vector<uint8_t>& message : servers.Game.Received(345)) {
            BodyReader body(message);
            body.Raw(sizeof(uint64_t) + sizeof(uint16_t));  // who asks, and the mode
            if (body.U8() != 2) continue;
            body.U32();
            points += body.U32();
        }
        return points;
    }
    static bool IsVoting(SongWorld& world) { return world.bench.Shows("MEETING_UI/Vote/Count"); }
    // A failed ASSERT leaves only this function, so the calling test still goes on to its next
    // step.
    void DanceToVote() {
        ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return Label() == "meeting_round_select"; }));
        bench.StepSeconds(0.5);
    }
    // Its vote comes when the test says so.
    void LetVote(Type voter, Type chosen) {
        // The voter has to be in the room still, since what Find returns is dereferenced at once.
        Local::Member& computer = *Room().Find(Roles().GetUID(voter));
        BodyWriter vote = BodyWriter().U32(Roles().GetUID(chosen));
        BodyReader body(vote);
        // The handler gets the sub type 3 as an argument, so the body holds just the chosen uid.
        Meeting().OnMessage(computer, 3, body);
        bench.Step(3);
    }
};

class MeetingTest : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == MEETING_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/meeting/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
using MeetingWalk = MeetingTest;
auto StyleName = [](const auto& style) { return style.param == MEETING_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, MeetingWalk, testing::Values(MEETING_CLASSIC, MEETING_BUBBLE), StyleName);

TEST_P(MeetingWalk, AManIsChosenByWhomHeChoosesAndAsksForFriendship) {
    MeetingWorld world(GetParam(), GameAccount::MALE);
    Bench& bench = world.bench;
    EXPECT_EQ(world.Roles().OwnType(), Type::Male1);
    world.DanceTo(4);
    bench.Look(Picture("men_propose"), ON_STAGE);
    EXPECT_EQ(world.Label(), "meeting_round_male");
    Ref<SceneObject> flowers = CharManager_Ingame::Find()->GetAvatar(world.Me().slot)->FindDeep("Meeting_Flower");
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return flowers->IsActive(); }));
    bench.StepSeconds(0.9);
    bench.Look(Picture("his_proposal"), ON_STAGE);
    EXPECT_TRUE(flowers->IsActive());
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return world.Label() == "meeting_round_female"; }));
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return world.Label() == "meeting_round_change"; }));
    bench.Look(Picture("new_partners"), ON_STAGE);
    world.DanceToVote();
    if (!IsClassic()) {
        // Reports of running totals would add up to more: missions worth 100 and 200 would give
        // 100 + 300 = 400 instead of 300.
        EXPECT_EQ(world.ReportedPoints(), ComboManager::Inst()->GetScore()) << "each report has its mission's own";
    }
    bench.Look(Picture("vote"), ON_STAGE);
    // The buttons count the other sex from 0, so Slot1 is Female2, as the vote on the server
    // confirms below.
    world.Touch("Slot1/Button");
    bench.Look(Picture("chosen"), ON_STAGE);
    EXPECT_FALSE(bench.Shows("Slot0/Button"));
    EXPECT_EQ(world.Meeting().votes[world.Account().uid], world.Roles().GetUID(Type::Female2));
    // After whatever she says by herself.
    bench.StepUntil([&] { return world.Label() == "meeting_round_result"; }, 12);
    // A couple needs both votes. Sent only once the label shows the result, this vote has the last
    // word over one she may have cast before.
    world.LetVote(Type::Female2, Type::Male1);
    bench.StepSeconds(6);
    bench.Look(Picture("arrows"), ON_STAGE);
    const GameAccount& woman = *world.servers.FindByUid(world.Roles().GetUID(Type::Female2));
    ASSERT_TRUE(bench.StepUntil([&] { return world.Label() == "meeting_result_name"; }, 15));
    bench.StepSeconds(0.8);  // they take their pose
    bench.Look(Picture("couple"));
    EXPECT_EQ(bench.Get<::Label>("Names/Male").Text(), world.Account().name);
    EXPECT_EQ(bench.Get<::Label>("Names/Female").Text(), woman.name);
    EXPECT_THAT(world.Own<Local::Relations>().friends, testing::ElementsAre(woman.uid));

    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    int exp = PlayerInfo::Inst()->m_Exp;
    EXPECT_GT(exp, 0);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    // The experience has to outlast the servers, so it is compared again once they have started
    // anew.
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, exp);
}

TEST_P(MeetingWalk, AWomanWhoChoosesNobodyStaysAlone) {
    MeetingWorld world(GetParam(), GameAccount::FEMALE);
    Bench& bench = world.bench;
    EXPECT_EQ(world.Roles().OwnType(), Type::Female1);
    world.DanceTo(4);
    bench.Look(Picture("men_propose_to_her"), ON_STAGE);
    EXPECT_TRUE(bench.Shows("MEETING_UI/Glow"));
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return world.Label() == "meeting_round_couple"; }));
    bench.StepSeconds(0.7);
    bench.Look(Picture("her_proposal"), ON_STAGE);
    world.DanceToVote();
    // One leaves before she can make up her mind.
    world.servers.Get<Local::Rooms>().Leave(world.Room().Find(world.Roles().GetUID(Type::Male2))->account);
    bench.Step(3);
    // The buttons don't close up when a man leaves: that of Male2 goes, and Male3 keeps Slot2.
    EXPECT_FALSE(bench.Shows("Slot1/Button"));
    EXPECT_TRUE(bench.Shows("Slot2/Button"));
    // She touches nothing, so the vote has to run out by itself, within 12 seconds.
    ASSERT_TRUE(bench.StepUntil([&] { return world.Label() == "meeting_round_result"; }, 12));
    bench.StepSeconds(6.5);
    bench.Look(Picture("no_choice"), ON_STAGE);
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Meeting_FBackground"); }, 40));
    bench.Look(Picture("alone"));
    EXPECT_TRUE(world.Own<Local::Relations>().friends.empty());
    world.WaitForResult();
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

// From the tile of its weekday, as either sex.
TEST_P(MeetingWalk, ByTouchFromTheLobbyAndBack) {
    constexpr int FRIDAY = 5;
    SongWorld world({.player = {.prepare =
                                    [](LobbyWorld& world) {
                                        // Adding 7 keeps the remainder from going negative: on a
                                        // Saturday (5 - 6 + 7) % 7 gives 6 days, on a Friday 0.
                                        // The server's clock is set ahead by that many days of
                                        // 86400 seconds.
                                        int days = (FRIDAY - DateTime::Now().DayOfWeek() + 7) % 7;
                                        world.servers.Rules.clockAhead = days * 86400;
                                        world.servers.Get<Local::Crowd>().FillPeoplesRooms();
                                    }}},
                    SongWorld::Start::Later);
    // The world begins in a room, which has to be left before a tile of the lobby can be touched.
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    PlayerInfo::Inst()->SelectGameMode(IsClassic() ? RANK_CLASSIC : RANK_BUBBLE);  // as the button beside the tile does
    world.Touch(IsClassic() ? "Male" : "Female");
    world.WaitForRoom();
    EXPECT_EQ(world.Me().meetingGender, IsClassic() ? 1 : 2);
    // No button is touched from here on: the room has to start its game by itself within 90
    // seconds.
    ASSERT_TRUE(world.bench.StepUntil(SceneManager::InGameMode, 90));
    world.WaitForSong();
    EXPECT_EQ(MeetingTurns::IsMan(MeetingMode_UI::Inst()->OwnType()), IsClassic());
    world.DanceToResult();
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST(MeetingDanceTime, TheBestManAndTheBestWomanHaveTheStage) {
    MeetingWorld world(MEETING_CLASSIC, GameAccount::MALE, MeetingWorld::LONG_SONG);
    auto isLit = [] { return SpotlightManager::Inst()->IsTurnOn(); };
    ASSERT_TRUE(Dancer(world.bench).DanceUntil(isLit));
    world.bench.StepSeconds(1.5);
    world.bench.Look("modes/meeting/dance_time", ON_STAGE);
    // MeetingTurns still gives a turn to missions 12 and 13, but none may be shown while the light
    // is on.
    EXPECT_EQ(world.Label(), "");
    int shown = 0;
    // Height tells who is on the stage here: each dancer above -1 adds one to the sum.
    for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl())
        shown += dancer->Object().Position().y > -1;
    EXPECT_EQ(shown, 2);
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return !isLit(); }));
    // The mission after it has the turn that was due before it, with the first partner again.
    EXPECT_EQ(world.Label(), "meeting_round_male");
    // Mission 14 is the men's proposal of round 3, and three moves bring Male1 back to Female1.
    EXPECT_EQ(world.Roles().PartnerType(), Type::Female1);
    world.DanceToResult();
    world.CloseResult();
}

// ---- Bad days

// The others are in mid-song: there is no catching up with them.
TEST(MeetingBadDay, AScoreThatComesWhileTheSceneLoadsLosesTheGame) {
    MeetingWorld world({.computers = 5, .mode = MEETING_CLASSIC}, SongWorld::Start::Later);
    world.Launch();
    Heard links(EventHub::OnNetConnect);
    world.Room().TellAll(346, BodyWriter().U16(20).U8(2).U8(1).U32(0).U32(0).U32(5).U8(4).U32(1).U32(0));
    world.bench.Step(3);
    ASSERT_EQ(links.Count(), 1);
    // The first value of the event is false for a lost link. Reconnect then leads to the lobby and
    // not back into the song.
    EXPECT_FALSE(std::get<0>(links.Last()));
    world.Touch("Reconnect");
    EXPECT_TRUE(world.IsInLobby());
}

TEST(MeetingBadDay, APauseIntoTheMensTurnLeavesThemAtTheirNewPartners) {
    constexpr uint32_t SECOND_TURN_OF_MEN = 4;
    MeetingWorld world(MEETING_BUBBLE, GameAccount::MALE);
    const auto& notes = KeyNoteInfo::Inst().GetKeyNoteBaseInfoList();
    // The song must have a note of order 4 and another after it, since both are read straight from
    // the iterator.
    auto first = std::ranges::find(notes, SECOND_TURN_OF_MEN, [](const auto& note) { return note->GetOrder(); });
    double begin = first[0]->GetTime(), second = first[1]->GetTime();
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return SongWorld::PlayLength() > begin - 4; }));
    // The pause reaches from the present moment to the middle between the two notes, beyond the
    // start of the turn. With notes at 40 and 44 and the song at 36.5 it lasts 42 - 36.5 = 5.5
    // seconds.
    SongWorld::Pause((begin + second) / 2 - SongWorld::PlayLength());
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Label(), "meeting_round_male");
    std::set<uint32_t> shown;
    for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl())
        if (dancer->Object().Layer() == Layers::Index("Default")) shown.insert(dancer->UID());
    // Mission 4 is one move on, which puts Male1 with Female2; a move lost in the pause would show
    // Female1 instead.
    EXPECT_EQ(shown, (std::set{world.Account().uid, world.Roles().GetUID(Type::Female2)}));
}

// Takes the computers whose sex differs from the player's, which are the women when the player is
// a man. They are gathered first so that the loop doesn't walk the member list while Leave takes
// people out of it.
void AllWomenLeave(SongWorld& world) {
    std::vector<GameAccount*> leavers;
    for (Local::Member& member : world.Room().members)
        if (member.IsComputer() && member.meetingGender != world.Me().meetingGender) leavers.push_back(&member.account);
    for (GameAccount* account : leavers) world.servers.Get<Local::Rooms>().Leave(*account);
}

// Only the Classic style gets the long song, as its dance time begins with mission 12. The vote
// serves as the ceremony, and the whole other sex goes when the others leave.
GameAtRisk Meeting(GAMEMODE mode) {
    GameAtRisk game{.mode = mode,
                    // Nobody watches a meeting: its room takes three of each sex, and no others.
                    .only = {"Leavers", "LeaversAtTheEnd", "Pauses", "APlainDevice", "StrangeMessages", "MissingFiles",
                             "SilenceAtItsStart", "MissingMessages"},
                    .songWithDanceTime = mode == MEETING_CLASSIC ? MeetingWorld::LONG_SONG : 4,
                    .isCeremony = MeetingWorld::IsVoting,
                    .ownObjects = OWN_OBJECTS,
                    .othersLeave = AllWomenLeave,
                    .endsWithin = 15,
                    .questions = 1,
                    .needsAnswer = true};
    // Bodies from the sub type on, complete in length but with impossible contents: one uid for
    // all six roles, slot 77 among six, judge 200, and uids that nobody has.
    game.strangeMessages = {BodyWriter().U8(1).U32(1).U32(1).U32(1).U32(1).U32(1).U32(1),
                            BodyWriter().U8(2).U8(77).U32(1).U32(1).U32(1).U8(200).U32(1).U32(4'000'000'000),
                            BodyWriter().U8(3).U8(77).U32(4'000'000'000)};
    return game;
}
SURVIVES(MeetingClassic, MeetingWorld, Meeting(MEETING_CLASSIC))
SURVIVES(MeetingBubble, MeetingWorld, Meeting(MEETING_BUBBLE))

}  // namespace

// The mode is a template argument so that each style has a type of its own that is built without
// arguments.
template <GAMEMODE mode>
struct WanderedMeeting : SongWorld {
    WanderedMeeting() : SongWorld({.computers = 5, .mode = mode}) {}
};
using ClassicMeeting = WanderedMeeting<GAMEMODE::MEETING_CLASSIC>;
using BubbleMeeting = WanderedMeeting<GAMEMODE::MEETING_BUBBLE>;
WANDER(MeetingClassic, ClassicMeeting, )
WANDER(MeetingBubble, BubbleMeeting, )
