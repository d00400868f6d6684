/*
 * Describes the two quiz modes as rows of settings: the scene and screens each opens, what runs it
 * and how its result is kept. The team row starts as a copy of the single one and overwrites what
 * differs, so a change in QuizKing() reaches both modes unless TeamQuiz() sets that field again.
 */
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "games/quiz/king/net_scenario_ingame_quiz.h"
#include "play/result/result_keeper.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "room/start/line_ups.h"

class Ingame_QuizSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Ingame_QuizSceneCtrl)
};
REFLECT(Ingame_QuizSceneCtrl, InGame_ClassicSceneCtrl)

// Quizzes go by the IQ, not by the level.
class QuizResultKeeper : public ResultKeeper {
    COMPONENT(QuizResultKeeper)
public:
    // The base class fills m_Result, so it has to run first. A line whose slot has no user keeps
    // the level and team the base gave it.
    void SetResult(const ResultRows& result) override {
        ResultKeeper::SetResult(result);
        for (const auto& line : m_Result)
            if (std::shared_ptr<UserInfo> user = UserOf(line->Slot)) {
                line->Level = user->IQ;
                line->Team = user->m_Team;
            }
    }
};
REFLECT(QuizResultKeeper, ResultKeeper)

static ModeRow QuizKing() {
    ModeRow row;
    row.launch = {.scene = SCENE::INGAME_QUIZ_KING,
                  .background = BGType::QUIZ_KING,
                  .object = "CharManager_Quiz",
                  .avatars = "CharManager_Quiz",
                  .records = ModeLaunch::Records::None,
                  .clearsSingleGame = true,
                  .stopsMusic = false};
    row.buildUp.screens = {UITYPE::INGAMEQUIZ_UI, UITYPE::CHATWINDOW_WAITINGROOM, UITYPE::EMOTION,
                           UITYPE::PLAYLIST_CONTROLLER};
    row.buildUp.worldScreens = {UITYPE::BOMB_ENDING_EFFECT};
    row.buildUp.hasWowEffect = false;
    row.buildUp.loop = "InGameManager_Quiz";
    row.buildUp.loopObject = "Quiz_Manager";
    // This has to match the class name above letter for letter; as it is a string, the compiler
    // won't notice a rename.
    row.buildUp.board = "QuizResultKeeper";
    row.buildUp.boardScreen = UITYPE::INGAMEQUIZ_UI;
    row.buildUp.lastPause = 0;
    row.rules.pingsAtOnce = true;
    // OfQuiz() assigns the whole result, so ownGame can only be set after it.
    row.result = ModeResult::OfQuiz();
    row.result.ownGame = ModeResult::OwnGame::Answers;
    row.channel = MakeChannel<NetScenario_IngameQuiz>;
    return row;
}

static ModeRow TeamQuiz() {
    ModeRow row = QuizKing();
    row.room.looksReady = LineUps::Pairs;
    row.launch.scene = SCENE::INGAME_QUIZ_TEAM;
    row.launch.background = BGType::QUIZ_TEAM;
    row.launch.clearsSingleGame = false;
    row.result.scoreGround = 12;
    row.result.ownGame = ModeResult::OwnGame::None;
    return row;
}

// Built while the program loads. An entry holds the function, not a finished row.
static const ModeRow::Registration QUIZ_ROWS[] = {{{GAMEMODE::QUIZ_KING}, QuizKing}, {{GAMEMODE::QUIZ_TEAM}, TeamQuiz}};
