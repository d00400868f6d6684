/*
 * Plays whole liar games against a local server in the same process, so that a walk can touch the
 * screen, set the server's state directly and compare the two. PlayTo brings the game to a phase,
 * and StepSeconds then gives the screen time to catch up before pictures and labels are checked.
 * Drawing the liar and setting insight beforehand decide how a round ends: with 100 the liar is
 * caught, with 0 they get away. Later walks take something away, such as players, the server, the
 * game's objects or its topics, and expect the client to find its way out.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/date_time.h"
#include "platform/device/device.h"
#include "platform/device/soft_keyboard.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/rooms/rooms.h"
#include "support/liar_world.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using Phase = LiarWorld::Game::Phase;
using testing::HasSubstr;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};

// An empty string can mean a hidden label as well as an empty one, so callers may poll it before
// the label is there.
std::string TextOf(Bench& bench, const std::string& label) {
    return bench.Shows(label) ? bench.Get<Label>(label).Text() : "";
}

TEST(LiarWalk, ACitizenHearsTheOthersSpeaksAndVotes) {
    LiarWorld world;
    Bench& bench = world.bench;
    LiarWorld::Game& game = world.Server();
    game.insight = 100;
    // With a computer as the liar, the player is a citizen and gets to see the word.
    world.DrawLiar(world.Computer(1));
    bench.StepSeconds(1);
    bench.Touch("3 minutes");
    bench.Look("games/liar/vote_time");
    bench.Touch("Set it");
    bench.StepSeconds(1.5);
    EXPECT_EQ(game.voteSeconds, 180);
    EXPECT_EQ(world.Gold(), 3000 - LiarWorld::STAKE);
    bench.Look("games/liar/intro", ON_STAGE);

    world.PlayTo(Phase::Opening);
    bench.StepSeconds(4);
    bench.Look("games/liar/citizen");
    bench.StepSeconds(4);
    bench.Look("games/liar/topics", ON_STAGE);
    bench.StepSeconds(7);
    bench.Look("games/liar/topic", ON_STAGE);
    bench.StepSeconds(2);
    bench.Look("games/liar/word", ON_STAGE);
    EXPECT_EQ(TextOf(bench, "Popup/Word/Text"), game.word);
    world.PlayTo(Phase::Talking);
    bench.StepSeconds(1.6);
    bench.Look("games/liar/bet", ON_STAGE);
    bench.StepSeconds(2.5);
    bench.Look("games/liar/reminder");

    // Somebody else's text grows while it is typed.
    auto speaks = [&](const Local::Member& member) { return game.speakerUid == member.Uid(); };
    // More than three letters are awaited so that there is a real beginning to compare with. While
    // the label is hidden its text is empty and the condition fails.
    auto somebodyTypes = [&] { return !speaks(world.Me()) && TextOf(bench, "Talk/Text").size() > 3; };
    ASSERT_TRUE(bench.StepUntil(somebodyTypes, 30));
    std::string before = TextOf(bench, "Talk/Text");
    bench.StepSeconds(0.3);
    // Containing the earlier text and being longer together prove that the text was extended, not
    // replaced by another one.
    EXPECT_THAT(TextOf(bench, "Talk/Text"), HasSubstr(before));
    EXPECT_GT(TextOf(bench, "Talk/Text").size(), before.size());
    bench.Look("games/liar/listening", ON_STAGE);

    // One's own is relayed letter by letter too, and final when it is sent.
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("LIAR_UI/Talk/Send"); }, 60));
    bench.StepSeconds(1);
    bench.Type("You [b]know[/b] it");
    bench.Step(3);
    // Send hasn't been touched yet: the server already knows the text because it is relayed while
    // it is typed. The tags arrive as plain letters.
    EXPECT_EQ(world.Gambler(world.Me()).talk, "You [b]know[/b] it");
    EXPECT_TRUE(speaks(world.Me()));
    bench.Look("games/liar/speaking", ON_STAGE);
    bench.Touch("Talk/Send");
    bench.StepSeconds(0.8);
    // Sending ends the turn at once, without waiting for the speaker's clock.
    EXPECT_FALSE(speaks(world.Me()));
    EXPECT_EQ(TextOf(bench, "Talk/Input/Text"), "You [b]know[/b] it");
    bench.Look("games/liar/said", ON_STAGE);

    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("LIAR_UI/Seat1/Choice"); }, 60));
    world.Room().Say(world.Computer(0), "I [ff0000]think it was Jun");
    bench.StepSeconds(1);
    bench.Look("games/liar/vote", ON_STAGE);
    EXPECT_EQ(TextOf(bench, world.SeatOf(world.Me()) + "/Balloon/Text"), "You [b]know[/b] it");
    // The bracket that would open a colour tag is shown as a full-width one, so chat can't colour
    // the label. The player's own words in the balloon above keep their ordinary brackets.
    EXPECT_THAT(TextOf(bench, "Vote/Chat"), HasSubstr("I ［ff0000]think it was Jun"));
    bench.Touch(world.SeatOf(world.Computer(1)) + "/Choice");
    bench.Step(3);
    EXPECT_EQ(world.Gambler(world.Me()).vote, world.Computer(1).Uid());
    EXPECT_TRUE(bench.Shows(world.SeatOf(world.Me()) + "/Window/HasVoted"));
    // Taken before the votes are settled, since the liar's payment is added to the pot on the way
    // to the next phase.
    uint32_t pot = game.fund;
    world.PlayTo(Phase::AwaitingClients);
    bench.StepSeconds(0.5);
    bench.Look("games/liar/votes", ON_STAGE);
    EXPECT_GT(game.fund, pot);  // the liar has paid
    bench.StepSeconds(5);
    bench.Look("games/liar/liar", ON_STAGE);
    bench.StepSeconds(4);
    bench.Look("games/liar/caught", ON_STAGE);
    EXPECT_EQ(TextOf(bench, "Word/Plate/Text"), game.word);
}

struct Bet {
    const char* button;  // none: the time runs out
    uint32_t gold;       // what the player has, after the stake
    uint32_t money;      // that is bet, of a pot of 2400
    bool isAllin;
};

// Each row of the table is one round that the liar wins. For "Half", 5000 gold becomes 6200 and
// the pot of 2400 falls to 1200. Then a fourth round is lost with everything at stake, and a fifth
// is spent watching, so the order of the parts matters: the end of the game relies on the rounds
// played before it.
TEST(LiarWalk, TheLiarBetsWinsAndLosesAll) {
    LiarWorld world;
    Bench& bench = world.bench;
    LiarWorld::Game& game = world.Server();
    // Letting the time run out counts as the small bet: the last row gains the same 100 as "A
    // little", and 700 becomes 800.
    const Bet BETS[] = {{"A little", 2400, 100, false}, {"Half", 5000, 1200, false}, {nullptr, 700, 100, false}};
    for (const Bet& bet : BETS) {
        SCOPED_TRACE(bet.money);
        // Pot, insight and gold are set anew for each round, so that no row depends on what the
        // one before it won.
        game.fund = 2400;
        game.insight = 0;
        world.Gold() = bet.gold;
        world.DrawLiar(world.Me());
        world.PlayTo(Phase::Opening);
        bench.StepSeconds(4);
        // Only the first row has 2400 gold, which makes it the one whose pictures are taken.
        if (bet.gold == 2400) bench.Look("games/liar/you_lie");
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("LIAR_UI/Popup/Bets"); }, 20));
        // The liar must not learn the word, so the popup that a citizen gets stays away.
        EXPECT_FALSE(bench.Shows("Popup/Word"));
        bench.StepSeconds(1);
        if (bet.gold == 2400) bench.Look("games/liar/your_bet", ON_STAGE);
        if (bet.button) bench.Touch(bet.button);
        world.PlayTo(Phase::AwaitingClients);
        EXPECT_EQ(world.Gold(), bet.gold + bet.money);
        EXPECT_EQ(game.fund, 2400 - bet.money);
        bench.StepSeconds(9);
        bench.Look("games/liar/got_away", ON_STAGE);
    }

    // Everything is lost: from now on the player only watches, and the others go on.
    uint32_t gold = world.Gold() = 900;
    game.insight = 100;
    game.fund = 2400;
    world.DrawLiar(world.Me());
    ASSERT_TRUE(LiarWorld::Play(
        world, [&] { return bench.Shows("LIAR_UI/Popup/Bets"); }, 40));
    bench.Touch("All of it");
    world.PlayTo(Phase::Talking);
    bench.StepSeconds(1.8);
    EXPECT_EQ(bench.Get<Sprite>("Fund/Stamp").SpriteName(), "liar_round_betting_AllIn");
    bench.Look("games/liar/all_in", ON_STAGE);
    world.PlayTo(Phase::AwaitingClients);
    EXPECT_EQ(world.Gold(), 0u);
    EXPECT_EQ(game.fund, 2400 + gold);

    world.PlayTo(Phase::Opening);
    bench.StepSeconds(6);
    EXPECT_TRUE(bench.Shows(world.SeatOf(world.Me()) + "/Window/Bankrupt"));
    auto isMyTurn = [&] { return game.speakerUid == world.Me().Uid(); };
    while (game.phase != Phase::Voting) {
        // Asked every second until the vote, so a turn given to the bankrupt player at any point
        // of the talk would be caught.
        ASSERT_FALSE(isMyTurn());
        bench.StepSeconds(1);
    }
    bench.StepSeconds(5);
    // A bankrupt player has no vote either: the seats offer no choice although voting has begun.
    EXPECT_FALSE(bench.Shows("Seat1/Choice") || bench.Shows("Seat4/Choice"));
    bench.Look("games/liar/bankrupt", ON_STAGE);

    // The fifth round is the last one.
    ASSERT_TRUE(LiarWorld::Play(
        world,
        [&] {
            // All three are needed: the sprite is read only once it is shown, and the phase and
            // its name tell the end of the game from the results of a single round.
            return bench.Shows("Results/Result") && game.phase == Phase::Ending &&
                   bench.Get<Sprite>("Results/Result").SpriteName() == "liar_result_best";
        },
        60));
    bench.StepSeconds(2);
    bench.Look("games/liar/winner", ON_STAGE);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look("games/liar/result");
    world.CloseResult();
    world.ExpectNothingLeft({"LIAR_UI", "Liar_Manager", "CharManager_Lair", "Portrait_Camera"});
}

// The clocks run out one after the other, and nobody has to do anything.
TEST(LiarWalk, FromTheLobbyAndBackWithoutAWord) {
    // The walk starts with 2000 gold, and the total on the result screen is measured against that
    // number.
    OwnRoom world(GAMEMODE::QUIZ_LIAR_GOLD, [](LobbyWorld& world) { world.Own<Local::Belongings>().gold = 2000; });
    // Remembered rather than assumed, so that the lobby is compared with what it really was before
    // the game.
    bool hadMusic = SoundManager::Inst()->isPlaying();
    world.StartSong();
    EXPECT_FALSE(SoundManager::Inst()->isPlaying());  // the game has its own
    LiarWorld::Game& game = LiarWorld::GameIn(world);
    // One round is enough here, which keeps the wait for the result within its limit.
    game.lastRound = 1;
    world.bench.StepSeconds(12);
    EXPECT_EQ(game.phase, Phase::AwaitingClients);  // also the clock of the vote's time
    ASSERT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 300));
    world.bench.StepSeconds(1);
    uint32_t gold = world.Own<Local::Belongings>().gold;
    // The cast keeps a loss negative: 1700 gold gives -300, where unsigned arithmetic would wrap
    // round to 4294966996.
    EXPECT_EQ(TextOf(world.bench, "Quiz/Stakes/Total"), std::to_string(int(gold) - 2000));
    world.CloseResult();
    EXPECT_EQ(SoundManager::Inst()->isPlaying(), hadMusic);
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), gold);
    world.RestartClient();
    // After a restart the client can't rely on what it remembered, so an equal amount shows that
    // the server holds the same gold.
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), gold);
}

TEST(LiarWalk, GesturesAndHesitation) {
    LiarWorld world;
    Bench& bench = world.bench;
    world.PlayTo(Phase::Opening);
    bench.StepSeconds(8);
    for (const char* name : {"Sweat", "Smile", "Handcuff", "Question"}) {
        bench.Touch(fmt::format("LIAR_UI/Emotes/{}", name));
        bench.StepSeconds(0.9);
        EXPECT_GT(bench.Get<Sprite>(world.SeatOf(world.Me()) + "/Window/Emotes/Background").Alpha(), 0) << name;
        bench.Look(fmt::format("games/liar/emote_{}", name), ON_STAGE);
        bench.StepSeconds(1.5);
    }
    // Who says nothing for three seconds sweats, until they begin.
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("LIAR_UI/Talk/Send"); }, 90));
    bench.StepSeconds(4);
    Sprite& sweat = bench.Get<Sprite>(world.SeatOf(world.Me()) + "/Window/Emotes/Background");
    // Only the eleven letters of the prefix are compared, so any sprite whose name starts that way
    // will do.
    EXPECT_EQ(sweat.SpriteName().substr(0, 11), "slot_flurry");
    EXPECT_GT(sweat.Alpha(), 0);
    bench.Look("games/liar/hesitates", ON_STAGE);
    bench.Type("Well");
    bench.Step(3);
    EXPECT_EQ(sweat.Alpha(), 0);
}

TEST(LiarWalk, SpeakerLiarAndTooManyLeave) {
    LiarWorld world({.computers = 5, .isMaster = false});
    Bench& bench = world.bench;
    LiarWorld::Game& game = world.Server();
    // The uid must still be in the room, as the account is read from the member that Find returns.
    auto leave = [&](uint32_t uid) { world.servers.Get<Local::Rooms>().Leave(world.Room().Find(uid)->account); };
    bench.StepSeconds(1);
    bench.Look("games/liar/waiting");
    // With the player as the liar, the speaker who leaves below is surely a citizen, and the round
    // goes on. The liar's own departure is tried afterwards and cancels the round.
    world.DrawLiar(world.Me());
    world.PlayTo(Phase::Talking);
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("LIAR_UI/Talk/Text"); }, 20));
    bench.StepSeconds(1.5);
    uint32_t speaker = game.speakerUid;
    ASSERT_NE(speaker, world.Me().Uid());
    leave(speaker);
    bench.StepSeconds(1);
    EXPECT_NE(game.speakerUid, speaker);
    EXPECT_TRUE(bench.Shows(world.SeatOf(*world.Room().Find(game.speakerUid)) + "/Window/Turn"));

    world.PlayTo(Phase::AwaitingClients, 120);
    world.DrawLiar(world.Computer(0));
    world.PlayTo(Phase::Talking);
    // Noted before the liar leaves: a cancelled round is played again under the same number
    // instead of being counted.
    uint16_t round = game.round;
    leave(game.liarUid);
    bench.StepSeconds(3);
    bench.Look("games/liar/cancelled");
    EXPECT_EQ(game.phase, Phase::AwaitingClients);
    world.PlayTo(Phase::Opening, 20);
    EXPECT_EQ(game.round, round);

    while (world.Room().Count(Local::Role::Player) > 2) leave(world.Computer(0).Uid());
    world.WaitForResult();
    world.CloseResult();
}

TEST(LiarWalk, TheNextOneSpeaksWhenTheFirstLeavesJustBeforeTheirTurn) {
    LiarWorld world({.computers = 4});
    world.DrawLiar(world.Me());
    world.PlayTo(Phase::Talking);
    const Local::Member& first = *world.Room().Find(world.Server().speakerUid);
    ASSERT_TRUE(first.IsComputer());
    // The seat is worked out while the speaker is still in the room; after Leave the reference to
    // them must not be used any more.
    std::string mark = world.SeatOf(first) + "/Window/Turn";
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows(mark); }, 20));  // the screen fades in
    world.servers.Get<Local::Rooms>().Leave(first.account);
    world.bench.StepSeconds(2);
    EXPECT_TRUE(world.bench.Shows(world.SeatOf(*world.Room().Find(world.Server().speakerUid)) + "/Window/Turn"));
}

// A phone's keyboard that is 300 pixels high.
struct PhoneKeyboard : SoftKeyboard {
    std::shared_ptr<KeyboardSession> Open(const KeyboardRequest&) override {
        return session = std::make_shared<KeyboardSession>();
    }
    bool Exists() const override { return true; }
    bool IsOpen() const override { return session && session->isActive; }
    int Height() const override { return 300; }
    void Close() override { session->isActive = false; }
    std::shared_ptr<KeyboardSession> session;
};

TEST(LiarWalk, OnAPhoneTheBoxStandsOnTheKeyboard) {
    LiarWorld world;
    Bench& bench = world.bench;
    auto keyboard = std::make_unique<PhoneKeyboard>();
    // Ownership moves to Device below, so the reference is taken first. It holds until another
    // keyboard is put in use at the end of the walk.
    PhoneKeyboard& phone = *keyboard;
    phone.Mode = SoftKeyboard::InputMode::Resize;  // it leaves touches to the screen
    Device::Use(std::move(keyboard));
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("LIAR_UI/Talk/Send"); }, 150));
    bench.StepSeconds(1);
    EXPECT_TRUE(phone.IsOpen());
    // The box usually stands at -360; a keyboard of 300 lifts it to -60, and closing it brings the
    // box back.
    EXPECT_NEAR(bench.Find("LIAR_UI/Talk").LocalPosition().y, -360 + 300, 0.01);
    phone.session->text = "It has four legs";
    bench.Step(3);
    EXPECT_EQ(world.Gambler(world.Me()).talk, "It has four legs");
    bench.Look("games/liar/phone", ON_STAGE);
    bench.Touch("Talk/Send");
    bench.Step(3);
    EXPECT_FALSE(phone.IsOpen());
    EXPECT_EQ(bench.Find("LIAR_UI/Talk").LocalPosition().y, -360);
    Device::Use(std::make_unique<SoftKeyboard>());  // or the next test would have it
}

// A round that began four seconds ago: the header and the darkness are over, and the role is there.
TEST(LiarWalk, WhoHearsLateJoinsInTheMiddle) {
    LiarWorld world;
    Bench& bench = world.bench;
    world.PlayTo(Phase::Opening);
    world.Server().phase = Phase::Ending;
    // The time is written into the messages, and the client counts from it instead of from their
    // arrival. Four seconds in ticks are taken off the server's clock.
    int64_t began = world.servers.Now() - 4 * TimeSpan::TicksPerSecond;
    auto tell = [&](uint8_t subType, const BodyWriter& body = {}) {
        world.Room().TellAll(346, BodyWriter().U16(63).U8(subType).Text(Local::DateText(began), 60).Raw(body));
    };
    tell(1, BodyWriter().U16(9).U32(500).Text("Fruit", 200).Text("plum", 200).U8(0).U8(0));
    tell(7);
    bench.Step(10);
    EXPECT_EQ(bench.Get<Sprite>("Above/Character").Alpha(), 1);
    EXPECT_TRUE(bench.Shows("Above/Captions/Main"));
    // At least 4.8 seconds have passed by then, so an even fade would be at 0.74 or less. Half a
    // second later it is beyond 5.3, and the fade is over.
    bench.StepSeconds(0.8);  // it fades from 4.67 to 5.17
    EXPECT_LT(bench.Get<Sprite>("Above/Character").Alpha(), 0.8f);
    bench.StepSeconds(0.5);
    EXPECT_FALSE(bench.Shows("Above/Character"));
}

// The server falls silent in the middle of a round.
TEST(LiarWalk, NobodyWaitsForASilentServer) {
    LiarWorld world;
    world.PlayTo(Phase::Talking);
    // Without its game the room sends nothing more, so the message box has to come from the
    // client's own waiting.
    world.Room().game = nullptr;
    ASSERT_TRUE(world.Shows("Popup_Ok/Close", 150));
    world.Touch("Popup_Ok/Close");
    EXPECT_TRUE(world.IsInLobby());
}

// While the scenes change, the game may go some frames before its screen.
TEST(LiarWalk, TheScreenAsksNothingOfAGameThatIsGone) {
    LiarWorld world;
    world.PlayTo(Phase::Talking);
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("LIAR_UI/Talk"); }, 20));
    // The screen is left standing on purpose while both objects it belongs with go. It has to get
    // through the following frames without them and disappear as well.
    Scene::Destroy(Scene::Find("CharManager_Lair"));
    Scene::Destroy(Scene::Find("Liar_Manager"));
    world.bench.StepSeconds(20);
    EXPECT_FALSE(world.bench.Shows("LIAR_UI"));
}

TEST(LiarWalk, WithoutTopicsThereIsNoGame) {
    // Starting later leaves time to empty the table of topics before the game is launched and
    // looks for them.
    LiarWorld world({}, SongWorld::Start::Later);
    BinaryDataReader::liarGameModeInfo.clear();
    world.Launch();
    ASSERT_TRUE(world.Shows("Popup_Ok/Close", 60));
    world.Touch("Popup_Ok/Close");
    EXPECT_TRUE(world.IsInLobby());
}

// Handed to the shared cases below as their sign that the game is being played: the first seat is
// on the screen.
void ExpectSeats(SongWorld& world) {
    EXPECT_TRUE(world.bench.Shows("LIAR_UI/Seat1/Window"));
}

const std::vector<std::string> OWN_OBJECTS{"LIAR_UI", "Liar_Manager", "CharManager_Lair", "Portrait_Camera"};

// Runs the shared cases named in the list with four computers. The strange messages begin at the
// subtype, without the 63: one is an explanation from uid 0-like data with an odd final mark, the
// other names numbers that need not belong to anybody.
SURVIVES(Liar, LiarWorld, .mode = GAMEMODE::QUIZ_LIAR_GOLD, .computers = 4,
         .only = {"Leavers", "LeaversAtTheEnd", "Pauses", "APlainDevice", "OnlyWatching", "StrangeMessages",
                  "MissingMessages"},
         .play = LiarWorld::Play, .progress = LiarWorld::Progress, .middle = 3, .end = 4, .pauses = {2, 2, 3, 3, 4},
         .isDanceTime = nullptr, .expectPlaying = ExpectSeats, .ownObjects = OWN_OBJECTS, .needsStage = true,
         .strangeMessages = {BodyWriter().U8(3).Text("2026/12/27-12:00:00:000", 60).U8(0).Text("?", 200).U8(99),
                             BodyWriter().U8(4).Text("2026/12/27-12:00:00:000", 60).U32(1).U32(2)})

WANDER(Liar, LiarWorld, )

}  // namespace
