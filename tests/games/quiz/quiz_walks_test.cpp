/*
 * Plays rounds against the local server, mostly by touch: a full one with three others, one alone,
 * team rounds, and rounds in which the player is away or the others leave. The usual beat is
 * WaitForQuestion, Answer, then WaitFor the right answer, and a question's result is read from the
 * client only after that. Those results are counted from 0, so question n stands at n - 1.
 * AnswerTo skips quickly to the place where a test begins.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_ctrl.h"
#include "core/rules/game_mode.h"
#include "games/quiz/king/screen/quiz_question_panel.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "games/quiz/king/stage/quiz_table_ui.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "quiz_world.h"
#include "room/emotes/picker/emotion_ui.h"
#include "server/items/belongings.h"
#include "support/hardships.h"
#include "support/wanderer.h"

// Whoever has answered may tease the others.
static void EmoteAt(QuizWorld& world, uint32_t uid) {
    Bench& bench = world.bench;
    const CharData& rival = *QuizWorld::Client()->charManager->GetCharacterData(uid);
    // Aims 1.2 above the character's position, projected to the screen, so that the touch lands on
    // the body and not at the feet.
    bench.Touch(glm::vec2(Camera::Main()->WorldToScreen(rival.charObj->Position() + glm::vec3(0, 1.2f, 0))));
    ASSERT_TRUE(EmotionUI::Loaded()->IsOpen());
    bench.StepSeconds(0.3);
    world.Look("emotes");
    bench.Touch("Hello");
    const CharData& own = *QuizWorld::Client()->charManager->GetCharacterData(world.Me().Uid());
    auto turn = [&] { return own.charCtrl->Object().LocalEuler().y; };
    // The turn is read only once the emote plays; before that the character may still face
    // forward.
    ASSERT_TRUE(bench.StepUntil([&] { return own.charCtrl->m_AniCtrl->IsPlayEmotion; }, 3));
    EXPECT_NE(turn(), 0) << "towards the other one";
    // Facing forward again means exactly 0, not nearly.
    EXPECT_TRUE(bench.StepUntil([&] { return turn() == 0; }, 8));
}

// All by touch, from the room's start button to the lobby.
TEST(QuizWalk, TwelveQuestionsWithThreeOthers) {
    // This constructor neither launches the room nor keeps the computers from taking chances. The
    // start button does the first, and the test does the second as soon as the server has a game.
    QuizWorld world({.computers = 3, .mode = GAMEMODE::QUIZ_KING}, SongWorld::Start::Later);
    Bench& bench = world.bench;
    world.Touch("START_BUTTON/Start");
    ASSERT_TRUE(bench.StepUntil([&] { return world.Room().game != nullptr; }));
    world.Quiz().computersTakeChances = false;
    constexpr uint32_t WITH_PICTURE = 208;
    // Index 1 is the second question. It has to be swapped before the server asks it.
    world.Quiz().questions.at(1) = WITH_PICTURE;
    world.WaitForSong();
    bench.StepSeconds(4);
    world.Look("opening");
    world.WaitFor(QuizWorld::State::MiniMap);
    bench.StepSeconds(0.2);
    world.Look("map");
    for (int question = 1; question <= 12; ++question) {
        bool showsAll = question <= 3;
        world.WaitForQuestion(question);
        if (showsAll) world.Look(fmt::format("question{}", question));
        // The fourth question is left to run out, and must be recorded as not right below.
        if (question != 4) world.Answer();
        bench.StepSeconds(1.5);
        // Comes after the player's own answer, as emotes are for those who have answered.
        if (question == 3) EmoteAt(world, world.Computer(0).Uid());
        if (showsAll) world.Look(fmt::format("answered{}", question));
        world.WaitFor(QuizWorld::State::RightAnswer);
        EXPECT_EQ(QuizWorld::Client()->MyQuizResultData.states[size_t(question - 1)], question != 4);
        bench.StepSeconds(1);
        if (showsAll) world.Look(fmt::format("result{}", question));
        // The standings come once, after the sixth question.
        if (question != 6) continue;
        world.WaitFor(QuizWorld::State::RankingView);
        bench.StepSeconds(1);
        world.Look("standings");
    }
    // Both amounts are read before the ending. Read after the payment, the old balance would
    // already contain what was won, and the sum below would count it twice.
    uint32_t won = world.Quiz().gold[world.Me().Uid()], before = world.Own<Local::Belongings>().gold;
    world.WaitFor(QuizWorld::State::Ending, 60);
    bench.StepSeconds(6);
    world.Look("ending");
    world.WaitForResult();
    bench.StepSeconds(2);
    world.Look("final");
    EXPECT_EQ(world.Own<Local::Belongings>().gold, before + won);
    world.CloseResult();
    world.ExpectNothingLeft({"Quiz_Manager", "CharManager_Quiz", "Quiz_CameraCtrl", "Table_Frame", "QuizSpotligth"});
    world.Touch("ExitButton");
    world.Touch("Yes");
    EXPECT_TRUE(world.IsInLobby());
}

// Alone there is nobody to compare with: no chance, no standings and no ending. The server waits.
TEST(QuizWalk, Alone) {
    QuizWorld world(0);
    Bench& bench = world.bench;
    world.WaitForSong();
    std::set<QuizWorld::State> seen;
    for (int question = 1; question <= 12; ++question) {
        world.WaitForQuestion(question);
        if (question == 1) world.Look("alone");
        if (question == 2) SongWorld::Pause(30);
        world.Answer();
        // Steps until the client has ended or the server has asked the next question, and notes
        // each phase passed on the way. HasEnded is asked first, so that Quiz(), which needs the
        // room's game, isn't touched once the round is over.
        bench.StepUntil(
            [&] {
                seen.insert(QuizWorld::Phase());
                EXPECT_FALSE(bench.Shows("INGAMEQUIZ_UI/Chance"));
                return QuizWorld::Client()->HasEnded() || world.Quiz().asked > question;
            },
            30);
    }
    EXPECT_FALSE(seen.contains(QuizWorld::State::RankingView) || seen.contains(QuizWorld::State::Ending));
    world.WaitForResult();
    bench.StepSeconds(2);
    world.Look("final_alone");
    world.CloseResult();
}

// Two share a table, its place and its gold.
TEST(QuizWalk, TeamsOfTwo) {
    for (int players : {4, 6}) {
        QuizWorld world(players - 1, GAMEMODE::QUIZ_TEAM);
        Bench& bench = world.bench;
        world.WaitForSong();
        world.Quiz().skill = 0.6;
        // Four players go on to the sixth question, after which the standings follow; with six
        // players one question is enough to see the tables.
        for (int question = 1; question <= (players == 4 ? 6 : 1); ++question) {
            world.WaitForQuestion(question);
            world.Answer();
            world.WaitFor(QuizWorld::State::RightAnswer);
            bench.StepSeconds(1);
            if (question <= 2) world.Look(fmt::format("team{}_{}", players, question));
            // Compares each player with each of the same team, so it holds for whatever way the
            // teams are made up.
            for (const Local::Member* one : world.Room().Players())
                for (const Local::Member* mate : world.Room().Players())
                    if (one->team == mate->team)
                        EXPECT_EQ(world.Quiz().gold[one->Uid()], world.Quiz().gold[mate->Uid()]);
        }
        EXPECT_GT(world.Quiz().gold[world.Me().Uid()], 0u);
        if (players != 4) continue;
        world.WaitFor(QuizWorld::State::RankingView);
        bench.StepSeconds(1);
        world.Look("team_standings");
        // Goes on from the sixth question and answers 7 to 12, all of them rightly.
        world.AnswerTo(12);
        world.WaitFor(QuizWorld::State::Ending, 60);
        bench.StepSeconds(5);
        world.Look("team_ending");
        world.WaitForResult();
        bench.StepSeconds(2);
        world.Look("team_final");
        const std::vector<Local::OwnedThing>& things = world.Own<Local::Belongings>().things;
        EXPECT_TRUE(std::ranges::count(things, Local::ThingKind::MATERIAL, &Local::OwnedThing::kind))
            << "the diamond on the map is for whoever knows everything";
    }
}

// Whoever was away for two questions waits for the next one, and plays that.
TEST(QuizWalk, ComesBackForTheNextQuestion) {
    QuizWorld world;
    Bench& bench = world.bench;
    world.AnswerTo(1);
    SongWorld::Pause(45);
    bench.StepSeconds(0.2);
    world.Look("waiting");
    // The question that is running on return counts as missed as well. If it is number 3, the
    // player waits for number 4, whose result stands at index 3.
    int missed = QuizWorld::Client()->QuizCount;
    EXPECT_GE(missed, 2);
    ASSERT_TRUE(bench.StepUntil([&] { return QuizWorld::Client()->QuizCount > missed; }, 60));
    world.WaitForQuestion(missed + 1);
    world.Answer();
    world.WaitFor(QuizWorld::State::RightAnswer);
    EXPECT_TRUE(QuizWorld::Client()->MyQuizResultData.states[size_t(missed)]);
}

// Then the server waits for the player, who must not wait for the server.
TEST(QuizWalk, AllOthersLeaveMeanwhile) {
    QuizWorld world(1);
    world.AnswerTo(1);
    world.WaitForQuestion(2);
    // The others go while question 2 is still open and unanswered. Only then does the player go
    // away, so nobody is left to carry the round on.
    GameAtRisk::OthersLeave(world);
    SongWorld::Pause(60);
    world.WaitForQuestion(3);
    world.Answer();
    world.WaitFor(QuizWorld::State::RightAnswer);
    // Index 2 is question 3, the first one answered after the return.
    EXPECT_TRUE(QuizWorld::Client()->MyQuizResultData.states[2]);
}

// The leaders' table stands alone meanwhile.
TEST(QuizWalk, WhateverEndsTheStandingsBringsTheTablesBack) {
    QuizWorld world(3, GAMEMODE::QUIZ_TEAM);
    world.AnswerTo(6);
    world.WaitFor(QuizWorld::State::RankingView);
    world.bench.StepSeconds(1);
    // Collects the tables' x positions in a set, where mates who share a table fall together: four
    // players in two teams give two values.
    auto places = [&] {
        std::set<float> tables;
        for (const Local::Member* player : world.Room().Players()) {
            const CharData& seat = *QuizWorld::Client()->charManager->GetCharacterData(player->Uid());
            tables.insert(seat.tableUI->Frame()->Position().x);
        }
        return tables;
    };
    // The set is sorted, so its first value is the table furthest to the left. Below -1000 at
    // least one has been moved out of sight; above -10 all of them are back.
    EXPECT_LT(*places().begin(), -1000);
    // Breaks the standings off from outside instead of letting them run out.
    QuizWorld::Client()->ingameUI->ShowSynchronization();
    EXPECT_EQ(places().size(), 2u);
    EXPECT_GT(*places().begin(), -10);
}

static void StandAtDesks(QuizWorld& world) {
    world.AnswerTo(1);
}
// The third argument is code that the macro runs, and the name world in it has to come from the
// macro.
WANDER(QuizKing, QuizWorld, StandAtDesks(world))
