/*
 * Drives the quiz channel from both ends. One test calls its sending methods and compares the
 * bytes caught under message 345. The other feeds it handmade bodies of message 346 and looks at
 * what reaches its callbacks. Head writes the start that those bodies share, mode and then kind.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "games/quiz/king/net_scenario_ingame_quiz.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using QuizMessages = GameChannel;
// Narrowed to a byte to stand in the expected lists, where the 0 after it is the mode's high half.
constexpr auto KING = uint8_t(GAMEMODE::QUIZ_KING);

BodyWriter Head(uint8_t subType) {
    return BodyWriter().U16(KING).U8(subType);
}

TEST_F(QuizMessages, AskAndAnswer) {
    auto& quiz = Begin(GAMEMODE::QUIZ_KING).Channel<NetScenario_IngameQuiz>();
    quiz.Info({});
    quiz.Start(true, 3);
    quiz.Start(false, 4);
    quiz.Spin();
    EXPECT_THAT(Sent(345),
                ElementsAre(Bytes{KING, 0, 1}, Bytes{KING, 0, 2, 1, 3}, Bytes{KING, 0, 2, 2, 4}, Bytes{KING, 0, 5}));
    quiz.Decision(std::string(50, 'a'));
    // Gives an error time to show, so that its absence after 50 letters means something.
    world.bench.Step(5);
    EXPECT_FALSE(world.bench.Shows("RightAnswer Length OverCount"));
    quiz.Decision(std::string(51, 'b'));
    // Entries 4 and 5 are the two decisions: three bytes of head and 50 letters of two bytes make
    // 103, also for the 51 letters.
    for (size_t answer : {4, 5}) EXPECT_EQ(Sent(345).at(answer).size(), 103u);
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("RightAnswer Length OverCount"); }));
}

TEST_F(QuizMessages, TellTheQuestionsAndTheirResults) {
    auto& quiz = Begin(GAMEMODE::QUIZ_KING).Channel<NetScenario_IngameQuiz>();
    std::vector<std::vector<uint32_t>> lists;
    quiz.Info({net, [&](std::vector<uint32_t> questions, std::vector<uint32_t> cards) { lists = {questions, cards}; }});
    Tell(346, Head(1).U8(0).U8(2).U32(70'000).U32(4));
    Tell(346, Head(1).U8(1).U32(9).U8(0));  // nobody has asked for it
    EXPECT_THAT(lists, ElementsAre(ElementsAre(), ElementsAre(70'000u, 4u)));

    std::vector<QuizStartData> starts;
    quiz.delegateQuizStart = {net, [&](QuizStartData start) { starts.push_back(start); }};
    // Flag 1 must arrive as true and flag 2 as false.
    for (uint8_t flag : {1, 2}) Tell(346, Head(2).U8(7).U8(flag).U32(11).U32(12).U32(13));
    EXPECT_THAT(starts, ElementsAre(QuizStartData{7, true, 11, 12, 13}, QuizStartData{7, false, 11, 12, 13}));

    std::optional<QuizAnswerData> told;
    quiz.delegateQuizResult = {net, [&](QuizAnswerData result) { told = std::move(result); }};
    std::string longest(100, 'a');
    BodyWriter result = Head(3).Text(longest, 200).U8(1).U32(11).U8(3);  // the third line is missing
    Tell(346, result.U32(11).U32(500).Text("_12", 200).U8(1).I32(-30).U32(5).U32(0).Text("", 200).U8(0).I32(0));
    // The result has to come through with the two lines that are there, although its count says
    // three.
    ASSERT_TRUE(told);
    EXPECT_EQ(told->answer, longest);
    ASSERT_EQ(told->userDatas.size(), 2u);
    const QuizUserData& first = told->userDatas[0];
    EXPECT_EQ(std::tuple(first.UID, first.amountGold, first.rightAnswer, first.rank, first.increaseGold),
              std::tuple(11u, 500u, "_12", 1, -30));
}

}  // namespace
