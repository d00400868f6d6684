/*
 * Plays a ranking match between two dancers, from the intro through the song to the result screen.
 * VersusBench fills the global player list, loads the result window and connects it to the stage;
 * Match() then starts the intro and End() delivers a result. The checks read labels, sprite names,
 * dancer states and the number of filming cameras, after stepping the bench far enough for each
 * phase.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "modes/ranking_match/bubble_manager_ranking_match.h"
#include "modes/ranking_match/ranking_match_result.h"
#include "modes/ranking_match/ranking_match_result_info.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"
#include "social/ranking/ranking_rows.h"
#include "support/stage_bench.h"
#include "support/this_test.h"

namespace {

// The player is the guest, on the right.
class VersusBench : public StageBench {
public:
    explicit VersusBench(GAMEMODE mode) : StageBench({.mode = mode, .slots = {0, 1}, .ownSlot = 1}) {
        // The list is global, so it is filled before the window is initialised and cleared in the
        // destructor; otherwise these two players would leak into the next test.
        Helper::g_LadderUserInfoList = {
            std::make_shared<LadderUserInfo>(LadderUserInfo{100, 0, 1200, GENDER::MALE, "Dancer0"}),
            std::make_shared<LadderUserInfo>(LadderUserInfo{101, 9, 3400, GENDER::FEMALE, "Dancer1"})};
        UIManager::Inst()->CreateIndependentUI(UITYPE::WIN_SPOT, false);
        Load({UITYPE::RANKING_MATCH_RESULT, UITYPE::WIN_EFFECT});
        versus = RankingMatchResult::Find();
        versus->Init(dancers, board, director);
    }
    ~VersusBench() { Helper::g_LadderUserInfoList.clear(); }

    // The results are taken by value so that the UIDs of the two listed players can be written
    // into them; callers leave that field at 0. The event has to come before Result(), which shows
    // what it delivered.
    void End(RankingMatchResultInfo left, RankingMatchResultInfo right) {
        left.UID = 100;
        right.UID = 101;
        EventHub::SetRankingMatchResult(
            {std::make_shared<RankingMatchResultInfo>(left), std::make_shared<RankingMatchResultInfo>(right)});
        versus->Result();
        bench.StepSeconds(1);
    }
    std::string Text(const char* path) { return versus->Object().FindChild(path)->Get<Label>()->Text(); }
    std::string Picture(const char* path) { return versus->Object().FindChild(path)->Get<Sprite>()->SpriteName(); }

    Ref<RankingMatchResult> versus;
};

TEST(Versus, TheIntroShowsBothAndThenHandsOverToTheSong) {
    VersusBench stage(GAMEMODE::RANK_BUBBLE);
    int starts = 0;
    // The two waits bracket this time: after 2 + 4.6 = 6.6 seconds the song must not have started,
    // and after 6.8 it must have started exactly once.
    stage.versus->SetDisplayTime(6.7f);
    stage.versus->Match({ThisTest(), [&] { ++starts; }});
    stage.bench.StepSeconds(2);
    EXPECT_EQ(stage.Filming().size(), 2u);
    EXPECT_EQ(stage.StateOf(1), "Provoke");
    EXPECT_EQ(stage.Picture("Left/Medal"), "ranking_01_brone01");
    EXPECT_EQ(stage.Picture("Right/Rank"), "rank_slot_2p_01_03gold");
    EXPECT_EQ(stage.Text("Right/Score"), "3400");
    EXPECT_TRUE(Scene::Find("S"));
    stage.bench.StepSeconds(4.6);
    EXPECT_EQ(starts, 0);
    stage.bench.StepSeconds(0.2);
    EXPECT_EQ(starts, 1);

    stage.versus->EndVersus(true);
    EXPECT_EQ(stage.Filming().size(), 1u);
    EXPECT_EQ(stage.StateOf(1), "Ready");
    EXPECT_EQ(StageLoader::Inst()->m_Obj->Layer(), Layers::Index("Default"));
    EXPECT_EQ(stage.board->Object().Get<Panel>()->Alpha(), 1);
}

TEST(Versus, AResultDuringTheIntroEndsIt) {
    VersusBench stage(GAMEMODE::RANK_CLASSIC);
    // The callback would start the song, so any call fails the test. The steps below run to 8
    // seconds in all, giving a forgotten intro time to finish.
    stage.versus->Match({ThisTest(), [] { ADD_FAILURE(); }});
    stage.bench.StepSeconds(2);
    stage.bench.Look("modes/ranking_match/intro");
    stage.Leave(0);
    stage.End({.Result = 3}, {.Result = 1});
    stage.bench.StepSeconds(5);
    EXPECT_EQ(stage.StateOf(1), "Win");
    EXPECT_EQ(stage.Filming().size(), 1u);
}

TEST(Versus, AScoreThatComesAfterTheSongLightsNobody) {
    VersusBench stage(GAMEMODE::RANK_BUBBLE);
    stage.Load({UITYPE::WOW_EFFECT1, UITYPE::BUBBLE_UI});
    auto& loop = stage.bench.Find("Bubble Manager").Add<BubbleManager_RankingMatch>();
    loop.ReadyBubbleMode(stage.dancers.As<CharManager_Bubble>(), nullptr, stage.director, GAMEMODE::RANK_BUBBLE);
    loop.SetDanceTime(true);
    stage.Report(0, 500);
    ASSERT_TRUE(SpotlightManager::Inst()->IsTurnOn());
    loop.EndBubbleMode();
    // The second dancer passes the first, 900 to 500, which could move the light during the song.
    // After EndBubbleMode() it must stay off.
    stage.Report(1, 900);
    EXPECT_FALSE(SpotlightManager::Inst()->IsTurnOn());
}

TEST(Versus, TheResultShowsWinLossOrDraw) {
    struct Case {
        const char* name;
        RankingMatchResultInfo left, right;
        const char *leftPose, *rightPose, *rightScore, *gain;
    };
    // Result 1 is a win, 2 a draw and 3 a loss. The change in score is unsigned, so a loss of 10
    // is stored wrapped as 4294967286 and must still be shown as -10, beside the new total 3400 -
    // 10 = 3390. The gains appear for the winner only: the losing case carries 40 and still
    // expects an empty text.
    const Case cases[] = {
        {"win",
         {0, 3, 1, 1190, uint32_t(-10)},
         {0, 1, 10, 3425, 25, 120, 300},
         "Lose",
         "Win",
         "3425 [3366ff](+25)",
         "120 experience, 300 beat"},
        {"lose", {0, 1, 2, 1225, 25}, {0, 3, 9, 3390, uint32_t(-10), 40, 0}, "Win", "Lose", "3390 [cc2929](-10)", ""},
        {"draw", {0, 2, 1, 1200}, {0, 2, 11, 3400}, "Win", "Win", "3400", ""},
    };
    for (const Case& it : cases) {
        VersusBench stage(GAMEMODE::RANK_CLASSIC);
        stage.End(it.left, it.right);
        EXPECT_EQ(stage.Picture("Result"), fmt::format("rank_result_{}", it.name));
        EXPECT_EQ(stage.StateOf(0), it.leftPose);
        EXPECT_EQ(stage.StateOf(1), it.rightPose);
        EXPECT_EQ(stage.Text("Right/Score"), it.rightScore);
        EXPECT_EQ(stage.Text("Gain/Amounts"), it.gain);
        // The comparison serves as the slot index: true gives spot 1, where the player stands. A
        // loss gives spot 0, and so does a draw.
        EXPECT_EQ(Scene::Find("WIN_SPOT")->Position(), stage.Spot(it.right.Result == 1));
        EXPECT_NEAR(stage.Brightness(), 0.2, 1e-4);
        stage.bench.Look(fmt::format("modes/ranking_match/{}", it.name));
    }
}

}  // namespace
