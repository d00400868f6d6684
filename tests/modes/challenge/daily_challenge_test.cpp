/*
 * Plays the daily challenge through the client's screens against a local server, from the lobby
 * button to the mailed rewards. ChallengeWorld plans the server's day before the lobby comes up,
 * and its helpers then open the window, touch stages and answer the popup. The tests bend the plan
 * through Stage(), let a Dancer play or stay away, and compare the popup's question with the
 * server's Progress(). The parameterised walks cover both styles; the plain tests below them cover
 * refusals, slow music, repeated taps and unknown ids.
 */
#include <gmock/gmock-matchers.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "modes/challenge/daily_challenge_result.h"
#include "net/request/net_loading.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "server/items/belongings.h"
#include "server/play/daily_challenge.h"
#include "server/rooms/rooms.h"
#include "server/social/post_office.h"
#include "support/dancer.h"
#include "support/heard.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

using Local::ChallengeDay;
using Local::ChallengeProgress;
using Local::ChallengeStage;

namespace {

constexpr uint32_t EASY_CLASSIC = ChallengeDay::EASY_CLASSIC, EASY_BUBBLE = ChallengeDay::EASY_BUBBLE;
// UNBEATABLE is a target the Dancer can't reach, so a stage that has it is lost however well it is
// danced. The other two are item ids, looked up in the belongings and in the mail.
constexpr uint32_t UNBEATABLE = 900'000'000, CONTINUE_ITEM = 18, TROPHY_CHEST = 33;
constexpr const char* POPUP = "POPUP_DAILY_CHALLENGE_RETRY/Card/Answers/";

// The account starts with 70 cash and as many continue items as the test asks for. The lambda
// captures by value, as it is kept in the options and may run after the arguments are gone.
class ChallengeWorld : public LobbyWorld {
public:
    explicit ChallengeWorld(uint32_t type = EASY_CLASSIC, int continueItems = 0)
        : LobbyWorld({.prepare = [=](LobbyWorld& world) {
              world.Own<Local::Belongings>().cash = 70;
              for (int i = 0; i < continueItems; ++i)
                  world.Own<Local::Belongings>().Stow(Local::ThingKind::GENERAL, CONTINUE_ITEM);
              world.servers.Get<Local::DailyChallenge>().Today();
              world.servers.Get<Local::DailyChallenge>().Plan(type);
          }}) {}

    // Stages count from 1 as on the screen, so Stage(1) is index 0. A 0 wraps round to a huge
    // index and at() throws. The result is a reference: what a test writes there changes the
    // server's plan.
    ChallengeStage& Stage(int number) {
        return servers.Get<Local::DailyChallenge>().Today().stages.at(size_t(number) - 1);
    }
    ChallengeProgress& Progress() { return servers.Get<Local::DailyChallenge>().ProgressOf(Account()); }
    // Waits until the loading flag has dropped and a few frames have passed, so that the next
    // touch meets a window that is ready. A failed ASSERT leaves this helper but not the test that
    // called it.
    void Open() {
        Touch("Daily DJ");
        ASSERT_TRUE(Shows("DAILY_CHALLENGE/Window"));
        ASSERT_TRUE(bench.StepUntil([] { return !NetLoading::m_isNowLoading; }));
        bench.Step(5);
    }
    void TouchStage(int stage) { bench.Touch(fmt::format("DAILY_CHALLENGE/Window/Stage{}/Button", stage)); }
    // True once a PlayLoop has started and not yet ended. The loop is looked up anew on each step,
    // because it doesn't exist until the song's scene is there.
    bool SongRuns() {
        return bench.StepUntil(
            [] {
                Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
                return loop && loop->HasStarted() && !loop->HasEnded();
            },
            90);
    }
    // Compares with the text the client itself would show, so it tells apart questions that share
    // one popup.
    bool Asks(TextEnum text) { return Shows(TextManager::GetText(text), 60); }
    void Press(const char* button) {
        bench.StepSeconds(0.6);  // nobody has read it sooner
        bench.Touch(POPUP + std::string(button));
        bench.Step(2);
    }
    // Ends when the popup is loaded, which happens after a stage is won as well as after it is
    // lost. The caller has to tell the two apart with Asks() or Progress().
    void Dance() {
        ASSERT_TRUE(SongRuns());
        Dancer(bench, {.error = 0.02})
            .DanceUntil([] { return UIManager::Inst()->Loaded(UITYPE::POPUP_DAILY_CHALLENGE_RETRY); }, 200);
    }
    // Being back means more than seeing the lobby: the server must have no room for the account,
    // and the client must have dropped its playing and loading flags, the PlayLoop and the shadow
    // player. The two seconds give late leftovers time to turn up.
    void ExpectLobby() {
        ASSERT_TRUE(IsInLobby());
        bench.StepSeconds(2);
        EXPECT_FALSE(servers.Get<Local::Rooms>().RoomOf(Account()));
        EXPECT_FALSE(UIManager::IngamePlaying || NetLoading::m_isNowLoading);
        EXPECT_FALSE(Scene::FindFirst<PlayLoop>() || Scene::Find("ShadowPlayer"));
    }
    // Keeps the order of the mailbox, so a test can check the order of the rewards too.
    std::vector<uint32_t> Mailed() {
        std::vector<uint32_t> things;
        for (const Local::Letter& letter : Own<Local::Mailbox>().letters) things.push_back(letter.id);
        return things;
    }
};

class ChallengeWalk : public testing::TestWithParam<uint32_t> {
protected:
    static std::string Picture(const char* name) {
        return fmt::format("modes/challenge/{}_{}", GetParam() == EASY_CLASSIC ? "classic" : "bubble", name);
    }
};
// The names go by index and must follow the order of the values: 0 is Classic, 1 is Bubble.
INSTANTIATE_TEST_SUITE_P(, ChallengeWalk, testing::Values(EASY_CLASSIC, EASY_BUBBLE),
                         [](const auto& style) { return style.index == 0 ? "Classic" : "Bubble"; });

// One run through the whole day: stage 1 is won, stage 2 is lost and then won with the continue
// item, 3 and 4 have no song, and 5 is won.
TEST_P(ChallengeWalk, AllFiveAreBeatenWithOneContinueAndTwoEmptyStages) {
    ChallengeWorld world(GetParam(), 1);
    Bench& bench = world.bench;
    world.Stage(1).score = 1;
    world.Stage(2).score = UNBEATABLE;
    world.Stage(3).song = world.Stage(4).song = 0;
    world.Stage(5).score = 1;
    world.Open();
    bench.Look(Picture("day"), {"Shade"});
    world.TouchStage(2);  // not yet
    EXPECT_TRUE(world.IsInLobby());
    world.TouchStage(1);
    ASSERT_TRUE(
        world.bench.StepUntil([] { return DailyChallengeResult::Find() && !SceneManager::Inst()->Loading(); }, 90));
    bench.StepSeconds(3);
    bench.Look(Picture("versus"));
    ASSERT_TRUE(world.SongRuns());
    Dancer dancer(bench);
    dancer.DanceFor(20);
    bench.SavePicture("screens/" + Picture("song"));
    // Waits for the name to be filled in as well, since the label can be on the screen while it is
    // still empty. Shows() comes first so that Get() isn't asked for a label that isn't there.
    ASSERT_TRUE(dancer.DanceUntil(
        [&] {
            return bench.Shows("DAILY_CHALLENGE_RESULT/Reward/Name") &&
                   bench.Get<Label>("DAILY_CHALLENGE_RESULT/Reward/Name").Text() != "";
        },
        200));
    bench.StepSeconds(2);
    bench.Look(Picture("won"));
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_NextStage));
    bench.Look(Picture("next"));
    // The server has moved on to stage 2 before the question is answered.
    EXPECT_EQ(world.Progress().stage, 2);
    world.Press("Reset");

    world.Dance();
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_Retey));
    bench.Look(Picture("retry"));
    // Lowered while the question is up, so that the second try at the same stage can be won.
    world.Stage(2).score = 1;
    world.Press("Continue");
    world.Dance();
    // The continue was paid for with the item, which is now gone.
    EXPECT_FALSE(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, CONTINUE_ITEM));
    // An empty stage is passed without a song: Reset at stage 3 brings the free pass and progress
    // 4, Reset at stage 4 brings the next free pass, and the Reset after the loop starts stage 5.
    for (int empty = 3; empty <= 4; ++empty) {
        EXPECT_EQ(world.Progress().stage, empty);
        world.Press("Reset");
        EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_FreePass_Ingame));
    }
    world.Press("Reset");
    world.Dance();
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_AllSuccess));
    world.Press("Reset");
    world.ExpectLobby();
    EXPECT_EQ(world.Progress().state, ChallengeProgress::COMPLETE);
    // Exactly these letters in this order; one more for an empty stage would fail here.
    EXPECT_THAT(world.Mailed(), testing::ElementsAre(2, 5, 8, TROPHY_CHEST));
    world.Open();
    bench.Look(Picture("complete"), {"Shade"});
}

// The loss is kept by the server: after the restart, touching stage 1 leads straight to the retry
// question. There is no continue item in this world, so the continue takes 50 of the 70 cash and
// leaves 20.
TEST_P(ChallengeWalk, ALostStageIsPaidForAfterARestart) {
    ChallengeWorld world(GetParam());
    world.Stage(1).score = UNBEATABLE;
    world.Open();
    world.TouchStage(1);
    world.Dance();
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_Retey));
    world.bench.PressKey(Key::Escape);
    world.ExpectLobby();
    world.RestartServers();
    world.Open();
    world.bench.Look(Picture("lost"), {"Shade"});
    world.TouchStage(1);
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_Retey));
    world.Press("Continue");
    EXPECT_TRUE(world.SongRuns());
    EXPECT_EQ(world.Own<Local::Belongings>().cash, 20u);
}

TEST_P(ChallengeWalk, WhoScoresNothingOrRunsOutOfTimeIsBackInTheLobby) {
    ChallengeWorld world(GetParam());
    world.Open();
    world.TouchStage(1);
    // Nobody dances here, so the song runs out with no score and the client goes back by itself,
    // without a question.
    ASSERT_TRUE(world.SongRuns());
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }, 200));
    world.ExpectLobby();
    EXPECT_EQ(world.Progress().state, ChallengeProgress::PLAYING) << "it doesn't count";

    world.Open();
    world.TouchStage(1);
    ASSERT_TRUE(world.SongRuns());
    // Set up once the song is running, so it counts just the chat that comes after the day has
    // ended.
    Heard chat(EventHub::OnChat);
    world.servers.Get<Local::DailyChallenge>().EndDay();
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_TimeOver));
    world.Press("Reset");
    world.ExpectLobby();
    world.bench.StepSeconds(5);
    EXPECT_EQ(chat.Count(), 0) << "the DJ's welcome is for the song";

    world.Open();
    world.TouchStage(1);  // on the way to its room
    world.servers.Get<Local::DailyChallenge>().EndDay();
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Popup_TimeOver));
    world.Press("Reset");
    // The day ended before the song began, so the challenge window was still loaded and has to go
    // as well.
    EXPECT_TRUE(world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::DAILY_CHALLENGE); }));
    world.ExpectLobby();
}

}  // namespace

TEST(DailyChallenge, ABadDayLeavesAWayOn) {
    struct Case {
        std::function<void(ChallengeWorld&)> happens;
        TextEnum says;
    };
    // Three ways for the opening to fail: the server refuses once, message 404 is taken but never
    // answered, or the day has a type the client turns down. Each has its own world, must name its
    // error, and must not leave the loading screen up.
    for (const auto& [happens, says] :
         {Case{[](ChallengeWorld& world) { world.servers.Rules.refusals = 1; }, TextEnum::DailyChallenge_Error01},
          Case{[](ChallengeWorld& world) { world.servers.Game.On(404, [](ServerSession&, BodyReader) {}); },
               TextEnum::DailyChallenge_Error01},
          Case{[](ChallengeWorld& world) { world.servers.Shared<ChallengeDay>().type = 1; },
               TextEnum::DailyChallenge_Popup01}}) {
        ChallengeWorld world;
        happens(world);
        world.Touch("Daily DJ");
        EXPECT_TRUE(world.Asks(says));
        EXPECT_FALSE(NetLoading::m_isNowLoading);
        world.Touch("Popup_Ok/Close");
    }
}

TEST(DailyChallenge, ManyTapsStartOneGame) {
    ChallengeWorld world;
    constexpr uint16_t CREATE_ROOM = 307;
    world.Open();
    // Forgets the messages from opening the window, so that the count below is of the taps alone.
    world.servers.Game.Forget();
    while (SceneManager::NowScene() == SCENE::LOBBY) {
        world.TouchStage(1);
        world.bench.Step(5);
    }
    EXPECT_TRUE(world.SongRuns());
    EXPECT_EQ(world.servers.Game.Received(CREATE_ROOM).size(), 1u);
}

// From then on the player would be alone in a hidden room, with the lobby on the screen.
TEST(DailyChallenge, WhoeverClosesItOnTheWayIsBackInTheLobby) {
    ChallengeWorld world;
    Local::Rooms& rooms = world.servers.Get<Local::Rooms>();
    // Music that takes 8 seconds keeps the client on its way long enough to be closed there. The
    // 10 seconds stepped afterwards outlast it, so a song that arrives late can't pull the player
    // back in.
    world.content->Misbehave("/music/", {.seconds = 8});
    world.Open();
    world.TouchStage(1);
    ASSERT_TRUE(world.bench.StepUntil([&] { return rooms.RoomOf(world.Account()) && TouchCtrl::IsOpen(); }));
    world.bench.Touch("DAILY_CHALLENGE/Window/Close");
    world.bench.StepSeconds(10);
    world.ExpectLobby();
    // Once, not merely present: 0 would be a player lost to the lobby, 2 one who was entered
    // twice.
    EXPECT_EQ(std::ranges::count(rooms.InLobby(1), &world.Account()), 1);
}

TEST(DailyChallenge, ASongThatIsLongOnItsWayIsWaitedForOrLeft) {
    for (bool leaves : {false, true}) {
        ChallengeWorld world;
        // Just the first request for music is left unanswered, so whoever chooses to wait gets the
        // song from a later one.
        world.content->Misbehave("/music/", {.isSilent = true, .times = 1});
        world.Open();
        world.TouchStage(1);
        world.Touch(leaves ? "Popup_YesOrNo/Yes" : "Popup_YesOrNo/No");
        if (leaves)
            world.ExpectLobby();
        else
            EXPECT_TRUE(world.SongRuns());
    }
}

// What the stages name may be newer than the client's tables.
TEST(DailyChallenge, AnUnknownSongOrDjLeavesAWayOn) {
    constexpr uint32_t UNKNOWN = 9999;
    ChallengeWorld world;
    world.Stage(1).song = UNKNOWN;
    world.Open();
    world.TouchStage(1);
    EXPECT_TRUE(world.Asks(TextEnum::DailyChallenge_Error01));
    world.ExpectLobby();

    ChallengeStage& stage = world.Stage(1);
    // A song that is known, so that the DJ is the one gap left in this stage.
    stage.song = world.Stage(2).song;
    stage.dj = UNKNOWN;
    world.servers.Get<Local::DailyChallenge>().EndDay();  // the client fetches them anew
    world.bench.StepSeconds(1);
    // The end of the day may have closed the window already; the question is answered if it is
    // still there.
    if (world.bench.Shows("DAILY_CHALLENGE")) world.Press("Reset");
    PlayerInfo::Inst()->m_isLive = true;  // players aren't told of gaps in the tables
    world.Open();
    world.TouchStage(1);
    EXPECT_TRUE(world.SongRuns());
}

WANDER(DailyChallenge, ChallengeWorld, world.Open())
