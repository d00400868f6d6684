/*
 * Checks how the client of the quiz event copes with what a server may tell it, also out of order,
 * twice, late or not at all. RulesWorld enters the event for real and then speaks for the server:
 * Begin hands out the questions, and Ask, TellDecision, TellTurn and TellEnd carry a round through
 * in that order. What the client sends back is kept in sent. The tests leave out, repeat or crowd
 * these messages and look at the marks, the prize, the popups and the next question asked for.
 */
#include <gmock/gmock.h>

#include "games/quiz_survival/event_world.h"
#include "games/quiz_survival/hud/quiz_survival_coupon.h"
#include "games/quiz_survival/hud/quiz_survival_reward.h"
#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"
#include "platform/ui/sprite.h"
#include "requests/net_component_recv_quiz_event_info.h"
#include "requests/quiz_event_info.h"

using testing::ElementsAre;

namespace {

using Bytes = std::vector<uint8_t>;

// The test says what the server would, and writes down what it is sent.
class RulesWorld : public EventWorld {
public:
    // Counted on from 1, so START is 5. This is the byte after the mode in message 346.
    enum Kind : uint8_t { LIST = 1, QUESTION, DECISION, TURN_RESULT, START };

    // The start is planned 3000 away, so that the server's own round doesn't get in between the
    // test's messages.
    explicit RulesWorld(std::initializer_list<const char*> missingFiles = {}) : EventWorld(1, 3000) {
        for (const char* file : missingFiles) content->Misbehave(file, {.status = 404});
        // Errors are let through only in a world that has files missing.
        if (missingFiles.size() > 0) bench.AllowErrors("");
        servers.Game.On(345, [this](ServerSession&, BodyReader body) {
            // Reads past the first ten bytes, so that an entry in sent begins with the kind of
            // message.
            body.U64(), body.U16();
            auto rest = body.Raw(body.Left());
            sent.emplace_back(rest.begin(), rest.end());
        });
        // Comes after the handler is in place, so that what the client sends on entering is caught
        // too.
        Enter();
    }
    void Tell(uint16_t type, const BodyWriter& body) {
        servers.Tell(Account(), type, body);
        // Lets the client work the message off before the test looks or tells the next thing.
        bench.Step(3);
    }
    void TellGame(Kind kind, const BodyWriter& body = {}) { Tell(346, BodyWriter().U16(35).U8(kind).Raw(body)); }
    void Begin(std::initializer_list<uint32_t> ids) {
        Tell(322, BodyWriter().Text("2024/01/01-00:00:00:000", 60).U32(0).U32(0));
        // The number of questions goes into one byte, so a list can't have more than 255.
        BodyWriter list = BodyWriter().U8(uint8_t(ids.size()));
        for (uint32_t id : ids) list.U32(id);
        TellGame(LIST, list);
    }
    // Questions are numbered from 1 in the order of Begin's list. The 5.1 seconds bring the client
    // from the message to a question that can be answered, so a test may touch a button right
    // after this.
    void Ask(uint8_t number) {
        TellGame(QUESTION, BodyWriter().U8(number));
        bench.StepSeconds(5.1);
    }
    void TellDecision(bool isIn, bool isRight) { TellGame(DECISION, BodyWriter().Bool(isIn).Bool(isRight).U32(0)); }
    // Only builds the body, for a test that wants to send several messages without a step between
    // them.
    static BodyWriter Turn(uint8_t number, const std::string& answer) {
        BodyWriter body = BodyWriter().Text(answer, 200).U8(number).U32(1000).U32(100).U32(20).U32(10);
        return body.Text("[b]Ann", 60).Text("Ben", 60).Text("Cem", 60);
    }
    void TellTurn(uint8_t number, const std::string& answer) { TellGame(TURN_RESULT, Turn(number, answer)); }
    void TellEnd(uint32_t prize) { Tell(347, BodyWriter().U16(35).U32(1000).U32(prize).U32(20).U32(10)); }
    // The last letter of a mark's sprite name tells it: o for a right answer, x for none.
    std::string Marks() {
        std::string marks;
        for (int i = 0; i < 12; ++i) marks += bench.Get<Sprite>(fmt::format("Etc/Marks/Mark{}", i)).SpriteName().back();
        return marks;
    }
    // Sprite 0 is the leftmost digit, so the text reads like the number on the screen, zeros in
    // front included.
    std::string Digits(const char* name, int count) {
        std::string digits;
        for (int i = 0; i < count; ++i)
            digits += bench.Get<Sprite>(fmt::format("Standing/{}{}", name, i)).SpriteName().back();
        return digits;
    }

    std::vector<Bytes> sent;
};

constexpr uint32_t WITH_A_PICTURE = 109;

}  // namespace

TEST(SurvivalRules, MarksStandAtTheirQuestions) {
    RulesWorld world;
    world.Begin({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 101});
    // Drops what entering and the list have caused, so that the count below is that of the answer
    // alone.
    world.sent.clear();
    // The list has 12 questions, so number 200 must neither be shown nor cause a message.
    world.TellGame(RulesWorld::QUESTION, BodyWriter().U8(200));  // nonsense
    world.Ask(5);
    EXPECT_TRUE(world.Shows("Which animal lays eggs?"));
    world.Touch("Platypus");
    world.bench.Step(3);
    ASSERT_EQ(world.sent.size(), 1u);
    // Kind 3, question 5, then the text with two bytes a letter. The text field always takes 200
    // bytes, which makes 202 in all.
    EXPECT_THAT(Bytes(world.sent[0].begin(), world.sent[0].begin() + 4), ElementsAre(3, 5, 'P', 0));
    EXPECT_EQ(world.sent[0].size(), 202u);
    world.TellDecision(true, true);
    world.TellTurn(5, "Platypus");
    EXPECT_TRUE(world.Shows("[b]Ann"));
    // Once an outcome is shown the client asks for the next question by itself: kind 2, number 6.
    EXPECT_EQ(world.sent.back(), (Bytes{2, 6}));

    world.TellTurn(7, "honey");  // the client is out of step, and no decision has come
    EXPECT_EQ(world.sent.back(), (Bytes{2, 8}));
    // A decision names no question; it counts for the outcome that follows it. So question 12 gets
    // its mark, while 7, which came without a decision, stays an x.
    world.TellDecision(true, true);
    world.TellTurn(12, "O");
    world.TellEnd(100);
    EXPECT_EQ(world.Marks(), "xxxxoxxxxxxo");
    EXPECT_TRUE(world.Shows("Etc/Won"));
}

TEST(SurvivalRules, WhoIsOutWinsNothing) {
    RulesWorld world;
    world.Begin({1, WITH_A_PICTURE, 3});
    world.Ask(2);
    world.bench.Look("games/quiz_survival/picture");
    // The answer is right, but the player is no longer in. Being out weighs more: there is no
    // mark, and of the 500 told at the end nothing is won.
    world.TellDecision(false, true);
    world.TellTurn(2, "X");
    EXPECT_TRUE(world.Shows("Popup_Ok/Close"));
    world.bench.Touch("Popup_Ok/Close");
    world.TellEnd(500);
    EXPECT_EQ(world.Marks(), std::string(12, 'x'));
    EXPECT_EQ(IngameManager_QuizSurvival::Inst()->Prize(), 0u);
    EXPECT_EQ(world.bench.Get<Label>("Etc/Reward/Amount").Text(), "0");
}

TEST(SurvivalRules, TheEndMayComeTogetherWithTheLastOutcome) {
    RulesWorld world;
    world.Begin({1, 2, 3});
    world.Ask(2);
    world.TellDecision(false, false);
    // The statistics for question 2: one player, one line, and O chosen once. They are still on
    // the screen when the outcome and the end arrive.
    world.Tell(439, BodyWriter().U8(14).U8(2).U32(1).U8(1).Text("O", 200).U32(1));
    // Both the outcome and the end come twice, and the repetition must neither pay a prize nor
    // keep the final screen from coming.
    for (int i = 0; i < 2; ++i) world.TellTurn(2, "X");
    for (int i = 0; i < 2; ++i) world.TellEnd(500);
    EXPECT_EQ(IngameManager_QuizSurvival::Inst()->Prize(), 0u);
    world.bench.StepSeconds(12);
    EXPECT_TRUE(world.bench.Shows("Etc/Marks"));
}

// The statistics of question 2 stand there while question 3 comes and goes.
TEST(SurvivalRules, AnOutcomeMayBeBehind) {
    RulesWorld world;
    world.Begin({1, 2, 3, 4, 5});
    world.Ask(2);
    world.TellDecision(true, true);
    world.Tell(439, BodyWriter().U8(14).U8(2).U32(1).U8(1).Text("O", 200).U32(1));
    world.TellTurn(2, "X");
    // Goes to the server directly and not through TellGame, which would step in between. So all
    // four messages wait together while the client is still busy with question 2.
    for (const auto& [kind, body] : {std::pair(RulesWorld::QUESTION, BodyWriter().U8(3)),
                                     {RulesWorld::DECISION, BodyWriter().Bool(false).Bool(false).U32(0)},
                                     {RulesWorld::TURN_RESULT, RulesWorld::Turn(3, "56")},
                                     {RulesWorld::QUESTION, BodyWriter().U8(4)}})
        world.servers.Tell(world.Account(), 346, BodyWriter().U16(35).U8(kind).Raw(body));
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.sent.back(), (Bytes{2, 4})) << "nobody asks for question 3 any more";
    // The decision that put the player out came in the middle of the backlog, and its popup must
    // not get lost.
    EXPECT_TRUE(world.Shows("Popup_Ok/Close"));
}

// 3 of 8 are 37.5 % and 5 of 8 are 62.5 %: halves go to the even side.
TEST(SurvivalRules, TheSameAnswerTwiceCountsForBoth) {
    RulesWorld world;
    world.Begin({1, 2, 3});
    world.Ask(2);
    BodyWriter counts = BodyWriter().U8(14).U8(2).U32(8).U8(3);
    // O comes in two lines, 1 and 2, which have to be added up to 3 of the 8 before the share is
    // worked out.
    for (auto [answer, count] : {std::pair("O", 1u), {"X", 5u}, {"O", 2u}}) counts.Text(answer, 200).U32(count);
    world.Tell(439, counts);
    world.bench.StepSeconds(1.5);  // one bar after the other
    EXPECT_EQ(world.bench.Get<Label>("Statistics/O/Text").Text(), "38%");
    EXPECT_EQ(world.bench.Get<Label>("Statistics/X/Text").Text(), "62%");

    world.TellTurn(2, "X");  // waits until they have gone
    world.bench.StepSeconds(8);
    // Ben is a name from the outcome, so he shows when it has appeared: not yet after these eight
    // seconds, but within two more.
    EXPECT_FALSE(world.bench.Shows("Ben"));
    world.bench.StepSeconds(2);
    EXPECT_TRUE(world.bench.Shows("Ben"));
}

// Others have been asked the questions that this client has missed, and their generators have gone on.
TEST(SurvivalRules, EverybodySeesTheChoicesInTheSameOrder) {
    RulesWorld world;
    DateTime start = NetComponent_RecvQuizEventInfo::Latest()->EventTime;
    // The seed is made from the event's start, which all clients know, so each gets the same
    // series without being told.
    SubtractiveRandom random(start.DayOfYear() + start.Minute());
    std::vector<std::string> choices;
    for (const char* question : {"56,54,48,63", "Violin,Harp,Guitar,Piano", "Platypus,Dolphin,Bat,Horse"}) {
        choices = Text::Split(question, ',');
        // Swaps from the last place down to the second: with n at 4 the last choice changes places
        // with one of the four, itself included. That is three draws a question. The first two
        // questions are shuffled only to use up their six draws; the order of the third is what
        // remains in choices.
        for (int n = 4; n >= 2; --n) std::swap(choices[random.Next(0, n)], choices[n - 1]);
    }
    world.Begin({3, 4, 5});
    // The first two questions are never asked here, so the client has to make up for their draws
    // itself.
    world.Ask(3);
    std::vector<std::string> shown;
    for (Ref<SceneObject> button : world.bench.Find("Answers/Objective/Choices").Children())
        shown.push_back(button->FindChild("Content")->Get<Label>()->Text());
    EXPECT_EQ(shown, choices);
}

TEST(SurvivalRules, TheCountersRunToTheirValues) {
    RulesWorld world;
    Bench& bench = world.bench;
    QuizSurvival_Reward& standing = bench.Get<QuizSurvival_Reward>("Standing");
    standing.SetInfo_Immediately(12'345'678, 1250);
    EXPECT_EQ(world.Digits("Prize", 7), "0345678");
    EXPECT_EQ(world.Digits("User", 4), "1250");
    standing.SetInfo_Immediately(100, 7);
    // Runs evenly for about two seconds: after one it stands half way, at 100 + 40 / 2 = 120, and
    // after 2.5 it has arrived.
    standing.SetInfo(140, 7);
    bench.StepSeconds(1);
    EXPECT_NEAR(std::stoi(world.Digits("Prize", 7)), 120, 4);
    bench.StepSeconds(1.5);
    EXPECT_EQ(world.Digits("Prize", 7), "0000140");

    QuizSurvival_Coupon& coupon = bench.Get<QuizSurvival_Coupon>("Coupon");
    auto shown = [&] { return bench.Get<Label>("Coupon/Text").Text(); };
    coupon.SetCount_Immediately(40);
    // The first step is taken at once, so 41 shows without any time passing, and 43 is reached
    // within 0.8 seconds.
    coupon.SetCount(43);
    EXPECT_EQ(shown(), "41[ffff00]/1000[-]");
    bench.StepSeconds(0.8);
    EXPECT_EQ(shown(), "43[ffff00]/1000[-]");
    // A count that falls from 995 to 5 ends at 5 without the message about a coupon; from 9995 to
    // 5 the message comes.
    coupon.SetCount_Immediately(995);
    coupon.SetCount(5);
    bench.StepSeconds(3);
    EXPECT_EQ(shown(), "5[ffff00]/1000[-]");
    EXPECT_FALSE(bench.Shows("Your gauge is full: here is a new coupon!"));
    coupon.SetCount_Immediately(9995);
    coupon.SetCount(5);
    EXPECT_TRUE(world.Shows("Your gauge is full: here is a new coupon!", 5));
}

TEST(SurvivalRules, AskWithoutStageAndPictures) {
    RulesWorld world({"/stage/", "/texture/quiz_"});
    world.Begin({1, WITH_A_PICTURE, 77'777});
    world.Ask(2);
    EXPECT_TRUE(world.bench.Shows("This is a violin."));
    world.bench.Touch("Answers/OX/X");
    // The unknown question leaves the one before it on the screen.
    world.Ask(3);  // no table has it
    EXPECT_TRUE(world.bench.Shows("This is a violin."));
    // The outcome is still worked off, and the client asks for number 4 as it would after any
    // other question.
    world.TellTurn(3, "X");
    EXPECT_EQ(world.sent.back(), (Bytes{2, 4}));
}

// Before the start a crowd may still load.
TEST(SurvivalRules, ASilentServerKeepsNobody) {
    // Nothing more is told after Begin, or after START. Before the start the player is asked and
    // may stay, so the popup has Yes; afterwards there is only a notice to close. Both ways lead
    // to the lobby.
    for (bool hasStarted : {false, true}) {
        RulesWorld world;
        world.Begin({1, 2, 3});
        if (hasStarted) world.TellGame(RulesWorld::START);
        ASSERT_TRUE(world.Shows(hasStarted ? "The quiz has stopped. You are going back to the lobby."
                                           : "Not everybody is ready yet.\nLeave the room and go to the lobby?",
                                90));
        world.Touch(hasStarted ? "Popup_Ok/Close" : "Popup_YesOrNo/Yes");
        EXPECT_TRUE(world.IsIn(SCENE::LOBBY));
    }
}

TEST(SurvivalRules, AnEventWithoutADateIsLongPast) {
    LobbyWorld world;
    // Returns the record that the client holds after the message, so that a later call can be
    // compared with an earlier one.
    auto tell = [&](uint8_t state, const char* time) {
        world.servers.Tell(world.Account(), 439,
                           BodyWriter().U8(3).U8(state).Text(time, 60).U32(12).U32(109).U32(5000).U32(70));
        world.bench.Step(2);
        return NetComponent_RecvQuizEventInfo::Latest();
    };
    std::shared_ptr<QuizEventInfo> info = tell(2, "2024/06/01-20:30:00.000");
    EXPECT_EQ(info->EventTime, DateTime(2024, 6, 1, 20, 30, 0));
    EXPECT_EQ(info->NowUser, 12u);
    EXPECT_EQ(info->RewardType, eItemType::Item_Gold);
    EXPECT_EQ(info->TotalReward, 5000u);
    EXPECT_EQ(info->Prize, 70u);
    // The same time is sent again, but with state 0 it doesn't count and a fixed date in 1985
    // takes its place. The record is changed and not replaced, so info, held since the first
    // message, shows the new date too.
    EXPECT_EQ(tell(0, "2024/06/01-20:30:00.000"), info) << "there is one record";
    EXPECT_EQ(info->EventTime, DateTime(1985, 7, 14, 11, 59, 0));
}
