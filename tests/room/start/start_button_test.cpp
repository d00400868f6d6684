/*
 * Checks when a game may start, and what the start button does until it has. The rules are tried
 * first without the button, on line-ups put straight into the room's state. The button is then
 * touched in a scripted room whose answers can be withheld or sent late. The client sends its
 * ready or the withdrawal of it as 318 and a start as 320; 319 tells who is ready, 321 refuses a
 * start and 322 begins the game. While an answer is due touches are closed, and TouchCtrl shows
 * whether they have opened again.
 */
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/settings.h"
#include "platform/ui/sprite.h"
#include "room/start/start_button_ui.h"
#include "room/start/start_rules.h"
#include "room/state/waitingroom_state.h"
#include "support/room_world.h"
#include "support/scripted_room.h"

static std::string StartPicture(ScriptedRoom& room) {
    return room.bench.Get<Sprite>("START_BUTTON/Start").SpriteName();
}

// Ready players, one for each letter: A, B and C are teams, and a dot is none.
static void LineUp(Waitingroom_State& state, GAMEMODE mode, std::string_view teams) {
    state.SetSelectMode(mode);
    state.m_UserDic.clear();
    for (char team : teams) {
        auto user = std::make_shared<UserInfo>();
        user->m_isReady = true;
        // Teams are numbered from 1, so 'C' - 'A' + 1 gives 3.
        user->m_Team = team == '.' ? TEAM::NONE : TEAM(team - 'A' + 1);
        // Each team is a fam of its own, so AABB is also a line-up of two different fams.
        user->FamUID = uint32_t(user->m_Team);
        // The dictionary was emptied above, so the keys run 500, 501, 502 and none repeats.
        state.m_UserDic.emplace(uint32_t(state.m_UserDic.size() + 500), user);
    }
}

TEST(StartRules, EachModeAsksForItsLineUp) {
    using enum GAMEMODE;
    using T = TextEnum;
    // isLit is only about the look of the button, while a refusal left out means that CheckStart
    // lets the start through. The two are checked apart because they can differ.
    struct Case {
        GAMEMODE mode;
        const char* teams;
        bool isLit;
        std::optional<TextEnum> refusal;
    };
    const Case cases[] = {
        {INDIVIDUAL_BUBBLE, "", false, T::obserb_nouser},
        {INDIVIDUAL_BUBBLE, ".", true},
        {TALKROOM, "..", false, T::StartGame_Error_TalkRoom},
        {ROOM_PUNCHING, "..", false, T::Error_CannotUseAtEvent},
        {TEAM_CLASSIC, "AAABB", false, T::StartGame_Error_TeamCount},
        {TEAM_JELLY_CAT_BUBBLE, "AB", true},
        {SMTB_BUBBLE, "AACC", true},
        {SMTB_BUBBLE, "AABCC", false, T::StartGame_Error_TeamCount},
        {QUIZ_TEAM, "AA", false, T::StartGame_Error_TeamCount},
        {TITLE_CLASSIC, ".", false, T::TitleMatch_Error01},
        {MONSTER_BUBBLE, "AA", true},
        {BOMB_BUBBLE, "AB", false},  // dark, and still the server is asked
        {DANCE_FIGHTER_CLASSIC, "AAABBB", true},
        {FAMBOMB_CLASSIC, "AABB", true},
        {FAMBOMB_CLASSIC, "AABBC", false, T::StartGame_Error_Condition},
        {MEETING_BUBBLE, "AABB", true, T::StartGame_Error_TeamCount},  // lit, and still refused
        {FIGURE_CLASSIC, ".....", false, T::StartGame_Error_Condition},
        {WINTER_SURVIVAL_BUBBLE, "......", true},
        {EXPLORER_BUBBLE, "AABB", false, T::CannotStartGame_NoItem},
        {TEAM_NPC_BUBBLE, "B", true, T::NPCMODE_Personal_Low},
        {TEAM_NPC_BUBBLE2, "A", true, T::TICKET_EMPTY},
        {QUIZ_DICE_GOLD, ".", true, T::TitleMatch_Error01},
        {QUIZ_LIAR_GOLD, "...", true, T::StartGame_Error_Condition},
        {QUIZ_YUT_BEAT, "AAB", false, T::StartGame_Error_TeamCount},
    };
    ScriptedRoom room;
    // One room serves all cases, since LineUp replaces both the mode and the players each time.
    room.Enter();
    for (const Case& c : cases) {
        // Puts the mode and the line-up into a failure's message, which would otherwise not tell
        // the cases apart.
        SCOPED_TRACE(fmt::format("{} {}", EnumName(c.mode), c.teams));
        LineUp(room.State(), c.mode, c.teams);
        EXPECT_EQ(StartRules::LooksReady(room.State()), c.isLit);
        EXPECT_EQ(StartRules::CheckStart(room.State()),
                  c.refusal ? TextManager::GetText(*c.refusal) : StartRules::Refusal());
    }
}

// The stake itself is enough: 499 gold is refused and 500 is not.
TEST(StartRules, AStakeIsAskedOfEveryPlayerButNoSpectator) {
    ScriptedRoom room;
    room.Enter();
    PlayerInfo& player = *PlayerInfo::Inst();
    LineUp(room.State(), GAMEMODE::QUIZ_SUIKA_GOLD, "..");
    player.SetGold(499);
    EXPECT_EQ(StartRules::CheckReady(room.State()), "You need at least 500 gold to play.");
    player.SetGold(500);
    EXPECT_EQ(StartRules::CheckReady(room.State()), std::nullopt);

    LineUp(room.State(), GAMEMODE::QUIZ_DICE_BEAT, ".");  // alone, the stake is that for two
    // With no money at all, whatever the stake is can't be paid, so the test needs no amount and
    // matches only the form of the text.
    player.SetGameMoney(0);
    EXPECT_THAT(*StartRules::CheckReady(room.State()), testing::MatchesRegex("You need [0-9]+ beat to roll the dice."));
    LineUp(room.State(), GAMEMODE::QUIZ_DICE_BEAT, "..");
    EXPECT_TRUE(StartRules::CheckStart(room.State()));
    // Nothing but the role changes between the two checks, so the missing stake was the only
    // reason for the refusal before.
    player.m_EnterType = ENTER_TYPE::OBSERVER;
    EXPECT_EQ(StartRules::CheckStart(room.State()), std::nullopt);
}

// The reasons have an order: a player's download, then a spectator's, then somebody who isn't
// ready. Each step takes one reason away and so brings out the next.
TEST(StartButton, WaitsForSongsAndForEverybody) {
    ScriptedRoom room;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isDownloading = true});
    room.Add({.uid = 103, .name = "Sam", .role = ScriptedRoom::SPECTATOR, .isDownloading = true});
    room.Enter();
    room.Send(399, BodyWriter().U8(1).U32(102));
    auto expectRefusal = [&](const char* text) {
        EXPECT_EQ(StartPicture(room), "wait_btn_start_off");
        room.Touch("START_BUTTON/Start");
        EXPECT_TRUE(room.Shows(text, 1));
        room.bench.StepSeconds(4);
    };
    expectRefusal("A player is still downloading the song.");
    room.Send(399, BodyWriter().U8(2).U32(102));
    expectRefusal("A spectator is still downloading the song.");
    room.Send(399, BodyWriter().U8(2).U32(103));
    expectRefusal("Not everyone is ready yet.");
    // Sam begins another download and leaves in the middle of it. Somebody who is gone must not
    // hold up the start.
    room.Send(399, BodyWriter().U8(1).U32(103));
    room.Send(319, BodyWriter().U32(102).U8(1));
    room.Leave(103);
    EXPECT_EQ(StartPicture(room), "wait_btn_start_on");

    // The second touch comes while the first start is still unanswered and must not send another.
    room.Touch("START_BUTTON/Start");
    room.Touch("START_BUTTON/Start");
    EXPECT_EQ(room.Heard(320).size(), 1u);
    EXPECT_EQ(Settings::GetInt("ShadowPlayer"), 0);
}

// The mode changes after the start was asked for, so 322 arrives in a mode without a game. The
// client has to stay in the room, say so, and let the button send a second 320 later.
TEST(StartButton, AStartWithoutAGameIsToldAndCanBeTriedAgain) {
    ScriptedRoom room;
    room.Enter();
    room.Touch("START_BUTTON/Start");
    room.option.mode = 10;  // a talk room has no game
    room.SendOption();
    room.Send(322, BodyWriter().Text("2026/01/01-12:00:00:000", 60).U32(0).U32(7));
    EXPECT_TRUE(room.Shows(TextManager::GetText(TextEnum::CannotUserableFuntion), 2));
    EXPECT_FALSE(UIManager::IngamePlaying);
    room.option.mode = 2;
    room.SendOption();
    room.bench.StepSeconds(4);
    room.Touch("START_BUTTON/Start");
    EXPECT_EQ(room.Heard(320).size(), 2u);
}

TEST(StartButton, ARefusedStartFreesTheTeamsAgain) {
    ScriptedRoom room;
    room.option.mode = 48;
    room.Self().team = 1;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .team = 2, .isReady = true});
    room.Enter();
    PlayerInfo::Inst()->SetGold(100'000);
    EXPECT_FALSE(room.bench.Shows("SelectTeamC")) << "with two players";
    room.Touch("START_BUTTON/Start");
    EXPECT_FALSE(TouchCtrl::IsOpen());
    // Called directly because touches are closed: the state itself must hold the team while a
    // start is under way. The refusal 321 then sets it free.
    room.State().ChangeTeam(TEAM::TEAM_A);
    EXPECT_TRUE(room.Heard(363).empty());
    room.Send(321, BodyWriter().U8(2));
    room.bench.StepSeconds(4);
    room.Touch("SelectTeamB");
    EXPECT_EQ(room.Self().team, 2);
}

// The shop, for one, would leave the game to run without the player.
TEST(StartButton, NothingElseTakesTouchesUntilTheGameIsThere) {
    RoomWorld world({.computers = 1});
    ASSERT_TRUE(world.bench.StepUntil([] { return Waitingroom_State::Inst()->AllReady(); }));
    // The delay opens a gap between the start and the game. Were touches to open within it, the
    // wait below would end early, with the player not yet in a game.
    world.servers.Misbehave(Trouble::Delay, 2);
    world.Touch("START_BUTTON/Start");
    ASSERT_TRUE(world.bench.StepUntil([] { return TouchCtrl::IsOpen() || !Waitingroom_State::Inst(); }, 20));
    EXPECT_TRUE(SceneManager::IsIngame());
}

// The touches fall at 0, 0.3 and 1.3 seconds. The first makes the player ready, the second comes
// too soon to count, and the third takes the ready back.
TEST(StartButton, TwoHastyTapsMakeAPlayerReady) {
    ScriptedRoom room;
    room.Self().isMaster = false;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isMaster = true});
    room.Enter();
    glm::vec2 ready = room.bench.PlaceOf("START_BUTTON/Start");
    for (double pause : {0.3, 1., 0.3}) {
        room.bench.Touch(ready);
        room.bench.StepSeconds(pause);
    }
    EXPECT_EQ(room.Heard(318), (std::vector<std::vector<uint8_t>>{{1}, {2}})) << "the third one took it back";
}

TEST(StartButton, ReadyWaitsForItsAnswerAndIsTakenBackForAStakeThatWasOnItsWay) {
    ScriptedRoom room;
    room.Self().isMaster = false;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isMaster = true});
    room.Enter();
    room.servers.Game.On(318, [](ServerSession&, BodyReader) {});
    room.Touch("START_BUTTON/Start");
    EXPECT_FALSE(TouchCtrl::IsOpen());
    // Goes past the closed touches, to show that the button too sends nothing while its first
    // request is unanswered.
    StartButtonUI::Inst()->OnStartButton();
    EXPECT_EQ(room.Heard(318), (std::vector<std::vector<uint8_t>>{{1}}));
    room.bench.StepSeconds(16);  // which is late, but counts
    // Without an answer the server may still count the player as ready, so the shop stays closed.
    EXPECT_FALSE(room.State().CheckEnableShop());

    // Mode 63 has a stake that the player hasn't agreed to. The withdrawal goes out at once,
    // without waiting for the answer to the ready.
    room.option.mode = 63;
    room.SendOption();
    EXPECT_EQ(room.Heard(318), (std::vector<std::vector<uint8_t>>{{1}, {2}}));
    // Both answers come late but in order. The first must not make the player ready for the new
    // stake, and the second opens touches again.
    for (uint8_t state : {1, 2}) room.Send(319, BodyWriter().U32(room.Self().uid).U8(state));
    EXPECT_TRUE(TouchCtrl::IsOpen());
    EXPECT_FALSE(room.State().WantsToPlay());

    // Who was ready and only watches now may leave.
    room.Send(319, BodyWriter().U32(room.Self().uid).U8(1));
    EXPECT_TRUE(room.State().WantsToPlay());
    // No 319 takes the ready back this time; the new role in the announcement has to do it.
    room.Self().role = ScriptedRoom::SPECTATOR;
    room.Announce(room.Self());
    EXPECT_FALSE(room.State().WantsToPlay());
}

TEST(StartButton, WhoComesBackToAGameThatHasBegunIsToldAndMayLeave) {
    ScriptedRoom room;
    room.Self().isMaster = false;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isMaster = true});
    room.Enter();
    room.Touch("ShopButton");
    ASSERT_TRUE(room.bench.StepUntil(
        [] { return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading(); }, 60));
    room.Self().isReady = true;
    // Whatever the client asks for, the answer is that it is ready, so it can't take its ready
    // back.
    room.servers.Game.On(
        318, [&room](ServerSession& client, BodyReader) { client.Send(319, BodyWriter().U32(room.Self().uid).U8(1)); });
    room.Enter();
    EXPECT_TRUE(room.Shows(TextManager::GetText(TextEnum::Popup_Room_NotWaitingRoom), 2));
    room.Touch("ExitButton");
    room.Touch("Yes");
    EXPECT_TRUE(room.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }, 20));
}

TEST(StartButton, AMasterWhoComesBackToAGameThatHasBegunIsToldSo) {
    ScriptedRoom room;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isReady = true});
    room.Enter();
    // In the first round Milo's ready is taken back after the start, which tells that the game is
    // over, so the return is silent. The round without that sign comes last, because the test then
    // leaves the room from it.
    for (bool isOver : {true, false}) {
        room.Touch("ShopButton");
        ASSERT_TRUE(room.bench.StepUntil(
            [] { return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading(); }, 60));
        // The start arrives while the player is in the shop, so the client has to remember it
        // until the room is entered again.
        room.Send(322, BodyWriter().Text("2026/12/28-12:00:00:000", 60).U32(0).U32(7));
        if (isOver) room.Send(319, BodyWriter().U32(102).U8(2));
        room.Enter();
        EXPECT_EQ(room.bench.Shows(TextManager::GetText(TextEnum::Popup_Room_NotWaitingRoom)), !isOver);
    }
    room.Touch("ExitButton");
    room.Touch("Yes");
    EXPECT_TRUE(room.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }, 20));
}

// The setting outlives the program, so a 1 left behind would still hold in the next game. The
// start itself has to set it to 0, for spectators too.
TEST(StartButton, ASpectatorsGameKnowsNoRecordedOpponent) {
    ScriptedRoom room;
    room.Self().role = ScriptedRoom::SPECTATOR;
    room.Self().isMaster = false;
    room.Add({.uid = 102, .name = "Milo", .isMaster = true});
    room.Enter();
    Settings::SetInt("ShadowPlayer", 1);  // the program ended in the middle of a game alone
    room.Send(322, BodyWriter().Text("2026/01/01-12:00:00:000", 60).U32(0).U32(7));
    EXPECT_TRUE(UIManager::IngamePlaying);
    EXPECT_EQ(Settings::GetInt("ShadowPlayer"), 0);
}
