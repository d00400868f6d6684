/*
 * Drives the column of six room slots by touches and by messages from a scripted server, then
 * checks what the screen shows and which commands the client sent. A test sets the room's option
 * and members before Enter, which brings them to the client, and only then touches, sends or steps
 * time. Column reads the rows back by their height on screen, so the order compared is the one a
 * player sees. Commands are compared as raw bodies of message 339, in the order they went out.
 */
#include "avatar/tags/char_name_tag.h"
#include "core/screens/touch_ctrl.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/slots/star_gauge.h"
#include "room/state/waitingroom_state.h"
#include "support/screen_places.h"
#include "support/scripted_room.h"

using SlotCommands = std::vector<std::vector<uint8_t>>;  // command, list and slot

// The slots from top to bottom, each with its ground.
static std::vector<std::string> Column(ScriptedRoom& room) {
    // The map sorts by its key, and the height is negated so that the highest row comes first. Two
    // rows at the same height would share one entry, and the column would come out shorter than
    // six.
    std::map<float, std::string> rows;
    for (int slot = 0; slot < 6; ++slot) {
        Sprite& ground = room.bench.Get<Sprite>(fmt::format("Row{}/Background", slot));
        // Cuts off the common start of the picture's name: slot 3 with wait_slot_base_red becomes
        // "3 base_red".
        rows[-ground.Object().Position().y] =
            fmt::format("{} {}", slot, ground.SpriteName().substr(strlen("wait_slot_")));
    }
    std::vector<std::string> column;
    for (const auto& [depth, row] : rows) column.push_back(row);
    return column;
}

// Mode 15 sorts by team and, within a team, by slot: team 1 in slots 3 and 5, team 2 in slot 2,
// team 3 in slot 0. The locked slot 1 and the empty slot 4 follow behind.
TEST(SlotColumn, ListsTheTeamsOneAfterTheOther) {
    ScriptedRoom room;
    room.option.mode = 15;
    room.option.closedSlots = {1};
    room.Self().team = 3;
    room.Add({.uid = 102, .name = "Milo", .slot = 2, .team = 2, .isReady = true});
    room.Add({.uid = 103, .name = "Pippa", .slot = 3, .team = 1, .isDownloading = true, .level = 23, .body = 6});
    room.Add({.uid = 105, .name = "Nora", .slot = 5, .team = 1, .body = 8});
    room.Enter();
    EXPECT_THAT(Column(room), testing::ElementsAre("3 base_red", "5 base_red", "2 base_blue", "0 base_green",
                                                   "1 locked", "4 base_nothing"));
    room.bench.Look("room/teams");
    // The members keep their teams, so the mode alone has to bring the rows back to the order of
    // their slots and take the team colours away.
    room.option.mode = 2;
    room.SendOption();
    EXPECT_THAT(Column(room),
                testing::ElementsAre("0 base", "1 locked", "2 base", "3 base", "4 base_nothing", "5 base"));
}

// The first byte of a command is what is asked for: 1 closes a slot, 2 opens it, 3 sends out
// whoever sits there, and 4 hands the room over.
TEST(SlotColumn, TheMasterLocksKicksAndHandsOver) {
    ScriptedRoom room;
    room.Add({.uid = 102, .name = "Milo", .slot = 1});
    room.Enter();
    room.Touch("Row4/Background");
    room.bench.Step(5);
    EXPECT_EQ(Column(room)[4], "4 locked");
    EXPECT_FALSE(NetLoading::m_isNowLoading);
    room.Touch("Row4/Background");
    room.bench.Step(5);

    // Sending out asks first. No sends nothing, so two touches on Out leave a single {3, 1, 1} in
    // the list at the end.
    room.Touch("Row1/Out");
    room.Touch("No");
    room.Touch("Row1/Out");
    room.Touch("Yes");
    room.Touch("Row0/Master");
    room.bench.Look("room/hand_over");
    // Change in the master's own row sends nothing and ends the choice, so Master has to be
    // touched again before Row1 can be chosen.
    room.Touch("Row0/Change");
    EXPECT_FALSE(room.bench.Shows("Row1/Change"));
    room.Touch("Row0/Master");
    room.Touch("Row1/Change");
    room.bench.Step(5);
    EXPECT_EQ(room.Heard(339), (SlotCommands{{1, 1, 4}, {2, 1, 4}, {3, 1, 1}, {4, 1, 1}}));
}

// By team the rows begin as slots 3, 2 and 0. When Pippa in slot 3 goes to the third team, Milo in
// slot 2 moves to the top, and the place remembered for her Out button now holds his.
TEST(SlotColumn, WhoMovesUpUnderTheFingerIsNotSentOut) {
    ScriptedRoom room;
    room.option.mode = 15;
    room.Self().team = 3;
    room.Add({.uid = 102, .name = "Milo", .slot = 2, .team = 2});
    room.Add({.uid = 103, .name = "Pippa", .slot = 3, .team = 1});
    room.Enter();
    room.bench.StepSeconds(1);
    glm::vec2 first = room.bench.PlaceOf("Row3/Out");
    EventHub::ChangeTeam(TEAM::TEAM_C, 3);
    room.bench.Touch(first);
    room.bench.Step(5);
    EXPECT_FALSE(room.bench.Shows("Remove Milo from the room?")) << "it was meant for Pippa";
    // The guard lasts only a short while: after a second, the same touch counts for whoever is in
    // that place now.
    room.bench.StepSeconds(1);
    room.bench.Touch(first);
    room.bench.Step(5);
    EXPECT_TRUE(room.bench.Shows("Remove Milo from the room?"));
}

// Both controls are switches, so a second tap that counted would put back what the first one did:
// the slot would be open again and the name label at its old height.
TEST(SlotColumn, ASecondTapDoesNotUndoTheFirst) {
    ScriptedRoom room;
    room.Enter();
    room.bench.TouchTwice("Row4/Background");
    room.bench.StepSeconds(0.5);
    EXPECT_EQ(Column(room)[4], "4 locked");
    room.Touch("Translate/Switch");
    float name = room.bench.PlaceOf("Player1/NameLabel").y;
    room.bench.TouchTwice("Reduce");
    room.bench.StepSeconds(0.5);
    EXPECT_NE(room.bench.PlaceOf("Player1/NameLabel").y, name);
}

// A kick names only a slot, not a person. Milo was asked about, but Nora sits in slot 1 by the
// time of the Yes, so the Yes must be dropped.
TEST(SlotColumn, AKickIsNotForWhoeverTakesTheSlotMeanwhile) {
    ScriptedRoom room;
    room.Add({.uid = 102, .name = "Milo", .slot = 1});
    room.Enter();
    room.Touch("Row1/Out");
    room.Leave(102);
    room.Announce({.uid = 103, .name = "Nora", .slot = 1});
    room.Settle();
    room.Touch("Yes");
    room.bench.Step(5);
    EXPECT_TRUE(room.Heard(339).empty());

    // Nor can it be sent twice.
    room.servers.Game.On(339, [](ServerSession&, BodyReader) {});
    // The server now takes the command without a word, so touches stay closed even after a second,
    // until the answer 340 arrives.
    room.Touch("Row1/Out");
    room.Touch("Yes");
    room.bench.StepSeconds(1);
    EXPECT_FALSE(TouchCtrl::IsOpen());
    room.Send(340, BodyWriter().U8(3).U8(1).U8(1).U8(1));
    EXPECT_TRUE(TouchCtrl::IsOpen());
}

TEST(SlotColumn, OthersHaveNoCommands) {
    ScriptedRoom room;
    room.Self().isMaster = false;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isMaster = true});
    room.Enter();
    room.bench.Touch(room.bench.PlaceOf("Row4/Background"));
    room.bench.Step(5);
    EXPECT_TRUE(room.Heard(339).empty());
    EXPECT_FALSE(room.bench.Shows("Row1/Out") || room.bench.Shows("Row0/Master") || room.bench.Shows("Row1/Master"));
}

// The client closes slots 5, 4 and 3 by itself, from the bottom up and without a touch, and opens
// the same three again when the mode no longer needs them.
TEST(SlotColumn, KeepsSlotsForTheComputersDancers) {
    ScriptedRoom room;
    room.option.mode = 67;
    room.Self().team = 1;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .team = 1});
    room.Enter();
    // Slots 4 and 5 show computer dancers, two for the two players. Slot 3 is kept as well but has
    // none, and so it comes last, behind the free slot 2.
    EXPECT_THAT(Column(room), testing::ElementsAre("0 base_red", "1 base_red", "2 base_nothing", "4 base_blue_NPC",
                                                   "5 base_blue_NPC", "3 base_nothing_NPC"));
    EXPECT_EQ(room.Heard(339), (SlotCommands{{1, 1, 5}, {1, 1, 4}, {1, 1, 3}}));
    room.bench.Look("room/against_npcs");

    room.servers.Game.Forget();
    room.option.mode = 2;
    room.SendOption();
    room.bench.StepSeconds(1);
    EXPECT_EQ(room.Heard(339), (SlotCommands{{2, 1, 5}, {2, 1, 4}, {2, 1, 3}}));
    EXPECT_EQ(Column(room)[5], "5 base_nothing");
}

// A refusal must not lead to the same request over and over. Only a change in the slots, here
// Milo's arrival, makes the client ask for all three again.
TEST(SlotColumn, ARefusedCloseWaitsForTheSlotsToChange) {
    ScriptedRoom room;
    room.option.mode = 67;
    room.Self().team = 1;
    room.refusesSlotCommands = true;
    room.Enter();
    room.servers.Game.Forget();
    room.bench.StepSeconds(5);
    EXPECT_TRUE(room.Heard(339).empty());
    room.Announce({.uid = 102, .name = "Milo", .slot = 1, .team = 1});
    room.bench.StepSeconds(5);
    EXPECT_EQ(room.Heard(339).size(), 3u);
}

// In message 399, 1 begins a user's download and 2 ends it. The end has pictures of its own: two
// seconds after it the last one still stands, and after three and a half the mark is gone.
TEST(SlotColumn, MarksADownloadAndItsEnd) {
    ScriptedRoom room;
    room.Add({.uid = 102, .name = "Milo", .slot = 1});
    room.Enter();
    Sprite& mark = room.bench.Get<Sprite>("Row1/Down");
    room.Send(399, BodyWriter().U8(2).U32(102));
    EXPECT_EQ(mark.Alpha(), 0) << "an end without a start";
    room.Send(399, BodyWriter().U8(1).U32(102));
    room.bench.StepSeconds(5);
    EXPECT_THAT(mark.SpriteName(), testing::StartsWith("wait_slot_music_down0"));
    room.Send(399, BodyWriter().U8(2).U32(102));
    room.bench.StepSeconds(2);
    EXPECT_EQ(mark.SpriteName(), "wait_slot_music_end08");
    EXPECT_EQ(mark.Alpha(), 1);
    room.bench.StepSeconds(1.5);
    EXPECT_EQ(mark.Alpha(), 0);
}

// The levels lie at the edges of the steps: normal runs from 20 to 24, so 19 is still easy and 25
// is already hard.
TEST(SlotColumn, ShowsTheExplorersStars) {
    for (auto [level, star] : {std::pair(19, "easy"), {20, "normal"}, {24, "normal"}, {25, "hard"}, {28, "extreme"}})
        EXPECT_EQ(StarGauge::StarOf(level), fmt::format("stargauge_star_{}", star));
    ScriptedRoom room;
    room.option.mode = 43;
    room.Self().team = 1;
    room.Enter();
    EXPECT_FALSE(room.Heard(442).empty());
    room.Send(443, BodyWriter().U8(1).U8(1).U32(26));
    room.Touch("X 26");
    room.bench.Look("room/explorer_stars");
    room.option.mode = 2;
    room.SendOption();
    EXPECT_FALSE(room.bench.Shows("X 26"));
}

TEST(SlotColumn, ShowsTodaysGamesOfACountedMode) {
    ScriptedRoom room;
    room.option.mode = 53;
    room.Enter();
    auto marks = [&] {
        return std::ranges::count_if(room.bench.Find("Marks").Children(), [](Ref<SceneObject> mark) {
            return mark->Name().starts_with("Mark") && mark->Get<Sprite>()->Alpha() > 0;
        });
    };
    // The third argument is the count; the nines around it would show if another were read. A
    // count for mode 52 changes nothing here, and four games light no more than three marks.
    EventHub::ModeCount(53, 9, 2, 9, 9, 9);
    EventHub::ModeCount(52, 9, 1, 9, 9, 9);
    EXPECT_EQ(marks(), 2);
    EventHub::ModeCount(53, 9, 4, 9, 9, 9);
    EXPECT_EQ(marks(), 3);
    room.Touch("Record/Plate");
    EXPECT_TRUE(room.bench.Shows("Break the ice!"));
    room.bench.Look("room/mode_record");
}

// The names of dancers at the edges, with their badges, stand beside the column and the board of the mode.
TEST(SlotColumn, CoversNoNames) {
    ScriptedRoom room;
    room.option.mode = 53;
    // Sixteen letters in each name make for wide tags; short names could pass without proving
    // much.
    room.Add({.uid = 104, .name = "MoonlightWhisper", .slot = 4});
    room.Add({.uid = 105, .name = "Wilhelminadances", .slot = 5});
    room.Enter();
    room.bench.StepSeconds(1);
    for (const char* board : {"Row0/Background", "Row1/Background", "Row2/Background", "Record/Plate"}) {
        Rect ground = *ScreenPlaces::Of(room.bench.Get<Sprite>(board));
        for (Ref<CharNameTag> tag : Scene::FindAll<CharNameTag>())
            for (const char* part : {"Lines/Name", "Lines/RankIcon"}) {
                // The smaller side of the overlap has to stay below 1, so a name may touch a board
                // along an edge: 40 wide and 0.5 high still passes.
                Rect covered =
                    ScreenPlaces::Common(ground, *ScreenPlaces::Of(*tag->Object().FindChild(part)->Get<Widget>()));
                EXPECT_LT(std::min(covered.width, covered.height), 1) << board << " and " << part;
            }
    }
}
