/*
 * Puts dancers on a bench stage in an SMTB mode, raises the hub events that a channel would raise,
 * and reads the answer back from the scene: positions, sprite names, ranks and camera. The Show
 * bench loads the screens and settles them before a test begins. Since the board, the footholds
 * and the crowd keep their state between events, the order of the steps inside a test matters, and
 * time passes only when the bench is stepped.
 */
#include <gmock/gmock.h>

#include "avatar/animation/dance_table.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "modes/show/board/smtb_score.h"
#include "modes/show/hud/smtb_ui.h"
#include "modes/team/judged_player.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/dance_draw.h"
#include "support/heard.h"
#include "support/stage_bench.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using enum GAMEMODE;
using TEAM::TEAM_A, TEAM::TEAM_B, TEAM::TEAM_C;

// The index is the slot. In the scene TEAM_A is red with row 0, TEAM_B blue with row 1 and TEAM_C
// green with row 2.
const std::vector<TEAM> THREE{TEAM_A, TEAM_B, TEAM_C, TEAM_A, TEAM_B, TEAM_C};

// Pairs in the slots 0 and 3, 1 and 4, 2 and 5, and the show's screens. The player is in slot 0.
struct Show : StageBench {
    explicit Show(GAMEMODE mode, const std::vector<TEAM>& teams = THREE) : StageBench(Cast(mode, teams)) {
        // The two styles have different judge screens, and the tests look sprites up under the
        // screen's name, as in JUDGEEFFECT_SMTBClassic/Green.
        Load({mode == SMTB_CLASSIC ? UITYPE::JUDGEEFFECT_SMTBClassic : UITYPE::JUDGEEFFECT_SMTB});
        SMTB_UI::Find()->Init(120);
        bench.Step(2);
    }
    // The length of teams decides how many dancers there are: slot i gets teams[i], so a list of
    // four fills the slots 0 to 3.
    static Options Cast(GAMEMODE mode, const std::vector<TEAM>& teams) {
        Options options{.mode = mode, .slots = {}, .teams = teams};
        for (int slot = 0; slot < int(teams.size()); ++slot) options.slots.push_back(slot);
        return options;
    }
    static void Score(std::array<int, 3> scores, std::array<int, 3> beats) {
        EventHub::RecvScoreBoardData_SMTB(scores[0], scores[1], scores[2], beats[0], beats[1], beats[2]);
    }
    // The slot is the number of players already in the list, so the first grade goes to slot 0,
    // the second to slot 1 and so on. All of them count as judged.
    static void Grade(const std::vector<MISSION_JUDGE>& grades) {
        std::vector<JudgedPlayer> players;
        for (MISSION_JUDGE grade : grades)
            players.push_back({.slot = uint8_t(players.size()), .judge = grade, .isJudged = true});
        EventHub::RecvPersonalScore_SMTB(players);
    }
    float RowHeight(int row) { return Scene::Find(fmt::format("Row{}", row))->LocalPosition().y; }
    // Reads the number off the pictures: the character right after "rank_combo_num" in a sprite's
    // name is the digit. Digit0 is the leftmost, so 28 reads as "0028".
    std::string Beats(int row) {
        std::string digits;
        for (int i = 0; i < 4; ++i) {
            std::string name = bench.Get<Sprite>(fmt::format("Row{}/Base/Beats/Digit{}", row, i)).SpriteName();
            digits += name[std::string("rank_combo_num").size()];
        }
        return digits;
    }
    float X(int slot) const { return Avatar(slot).Position().x; }
};

TEST(ShowBoard, BeatsCountMoreThanScoresAndEqualTeamsShareARank) {
    struct Case {
        std::array<int, 3> scores, beats;
        std::array<int, 3> ranks;
        std::array<float, 3> heights;
        TEAM leader;
        std::vector<int> slots;
    };
    // One beat weighs as much as 10'000'000 points. In the last case A has one beat and C has
    // exactly that score, so both are first, and B with one point less is second, not third.
    const Case cases[] = {
        {{0, 0, 0}, {0, 0, 0}, {1, 1, 1}, {308, 236, 164}, TEAM_A, {0, 3}},
        {{120'000, 10'000, 120'000}, {3, 5, 3}, {2, 1, 2}, {236, 308, 164}, TEAM_B, {1, 4}},
        {{900'000, 0, 1'000'000}, {0, 0, 0}, {2, 3, 1}, {236, 164, 308}, TEAM_C, {2, 5}},
        {{0, 9'999'999, 10'000'000}, {1, 0, 0}, {1, 2, 1}, {236, 164, 308}, TEAM_A, {0, 3}},
    };
    // One board runs through all the cases, so their order matters. In the last case A and C are
    // level, yet C keeps the top row it had in the case before, 308 against 236, while TEAM_A is
    // named as the leader.
    Show show(SMTB_CLASSIC);
    for (const Case& it : cases) {
        SCOPED_TRACE(testing::PrintToString(it.beats));
        show.Score(it.scores, it.beats);
        Ref<SMTB_Score> board = SMTB_Score::Find();
        auto ranks = board->GetTeamRank();
        EXPECT_EQ((std::array{ranks[TEAM_A], ranks[TEAM_B], ranks[TEAM_C]}), it.ranks);
        EXPECT_EQ((std::array{show.RowHeight(0), show.RowHeight(1), show.RowHeight(2)}), it.heights);
        EXPECT_EQ(board->GetWinnerTeam(), it.leader);
        EXPECT_EQ(board->GetWinnerSlot(), it.slots);
    }
}

TEST(ShowBoard, BeatsCountUpInTenEqualStepsAndLandOnTheirNumber) {
    Show show(SMTB_CLASSIC);
    show.Score({}, {0, 3, 0});
    // Lets the first count finish, so that the next one surely starts from 3.
    show.bench.StepSeconds(2);
    EXPECT_EQ(show.Beats(1), "0003");
    show.Score({}, {0, 28, 0});
    std::vector<std::string> seen;
    show.bench.StepUntil(
        [&] {
            if (seen.empty() || seen.back() != show.Beats(1)) seen.push_back(show.Beats(1));
            return seen.back() == "0028";
        },
        3);
    // From 3 to 28 there are 25 beats to go, and a tenth of that in whole numbers is 2. Ten steps
    // lead from 5 to 23, and the missing 5 are made up in one jump to 28.
    EXPECT_THAT(seen,
                ElementsAre("0005", "0007", "0009", "0011", "0013", "0015", "0017", "0019", "0021", "0023", "0028"));
}

TEST(ShowBoard, TheResultIsSplitByTeamsWithoutThoseWhoHaveLeft) {
    Show show(SMTB_CLASSIC);
    show.Leave(4);
    ResultRows rows;
    for (int slot = 0; slot < 6; ++slot) {
        // The rows are shared pointers, so what SetResult fills in can be read from the same list
        // afterwards. The name of slot 4 stays empty because that dancer left before the result
        // came.
        rows.push_back(std::make_shared<ResultSlot>());
        rows.back()->Slot = slot;
        rows.back()->Rank = 6 - slot;
    }
    ResultKeeper::Find()->SetResult(rows);
    EXPECT_EQ(rows[0]->Name, "Dancer0");
    EXPECT_EQ(rows[5]->Team, TEAM_C);
    EXPECT_EQ(rows[4]->Name, "");
}

TEST(ShowStage, PairsStandOnTheirFootholdsAndTakeThemAlong) {
    for (GAMEMODE mode : {SMTB_CLASSIC, SMTB_BUBBLE}) {
        SCOPED_TRACE(int(mode));
        Show show(mode);
        for (auto [left, right, foothold] : {std::tuple(0, 3, "foothold_red"), std::tuple(1, 4, "foothold_blue"),
                                             std::tuple(2, 5, "foothold_green")}) {
            EXPECT_LT(show.X(left), show.X(right));
            EXPECT_NEAR(Scene::Find(foothold)->Position().x, (show.X(left) + show.X(right)) / 2, 0.05);
        }
        // With no scores yet all teams are level, and TEAM_A counts as the leader, so the mark for
        // the first place lies with the red pair.
        EXPECT_NEAR(Scene::Find("foothold_1st")->Position().x, Scene::Find("foothold_red")->Position().x, 0.01);
        // One partner is enough to keep the blue foothold. It goes when slot 4 leaves as well.
        show.Leave(1);
        show.bench.Step(2);
        EXPECT_TRUE(Scene::Find("foothold_blue"));
        show.Leave(4);
        show.bench.Step(2);
        EXPECT_FALSE(Scene::Find("foothold_blue"));
        // 99 is the rank of a team with nobody left. Its row no longer takes up room, so the green
        // row moves up from 164 to 236.
        EXPECT_EQ(SMTB_Score::Find()->GetTeamRank()[TEAM_B], 99);
        EXPECT_EQ(show.RowHeight(2), 236);
    }
}

TEST(ShowStage, TwoTeamsStandSideBySideWhicheverTheyAre) {
    // Green has slot 0, yet blue stands on the left: the sides follow the order of the teams, not
    // that of the slots.
    Show show(SMTB_CLASSIC, {TEAM_C, TEAM_B, TEAM_C, TEAM_B});
    EXPECT_LT(Scene::Find("foothold_blue")->Position().x, 0);
    EXPECT_GT(Scene::Find("foothold_green")->Position().x, 0);
    EXPECT_FALSE(Scene::Find("foothold_red"));
    EXPECT_EQ(Scene::Find("Blue")->LocalPosition().x, -250);
    EXPECT_EQ(Scene::Find("Green")->LocalPosition().x, 250);
}

TEST(ShowStage, TheCameraStandsBackForThreeTeamsAlsoWhenPartnersHaveLeft) {
    // Both lists have four dancers, so it is the number of teams that moves the camera. In the
    // second one B and C have a single dancer each.
    for (const auto& [teams, z] : {std::pair(std::vector{TEAM_A, TEAM_B, TEAM_A, TEAM_B}, -11.8f),
                                   std::pair(std::vector{TEAM_A, TEAM_B, TEAM_C, TEAM_A}, -12.5f)}) {
        Show show(SMTB_CLASSIC, teams);
        EXPECT_FLOAT_EQ(show.director->Object().FindChild("Fixed")->Position().z, z);
    }
}

TEST(ShowStage, BubbleDancesAreDrawnWithoutFalls) {
    Show show(SMTB_BUBBLE);
    // Has to be drawn before the seed is set again, as it marks how far the setup of the show had
    // moved the shared chance.
    uint32_t next = Chance::Shared().Next();
    int dances = Scene::FindFirst<DanceTable>()->DanceCount(DANCETYPE::DANCE2);
    // Replays the setup from the same seed; Cast leaves the seed at its default, so a fresh
    // Options has it. The draws have to come in the same order and number as in the setup. One
    // draw more or less there, such as one for a fall, would make the next number differ.
    Chance::SetSeed(StageBench::Options().seed);
    std::vector<int> low, high;
    for (int i = 0; i < 10; ++i) {
        DrawAnother(low, 1, 10);
        DrawAnother(high, 11, 20);
    }
    DanceDraw draw;
    for (int i = 0; i < 10; ++i) draw.Next(dances);
    EXPECT_EQ(Chance::Shared().Next(), next);
}

TEST(ShowStage, InADanceTimeTheLeadingPairHasTheMiddle) {
    Show show(SMTB_CLASSIC);
    float red = show.X(0), blue = show.X(1);
    // The pair named here goes to the middle, 0.6 to each side of it.
    EventHub::SetOwnSlotNumbers(0, 3);
    EXPECT_NEAR(show.X(0), -0.6, 0.01);
    EXPECT_NEAR(show.X(3), 0.6, 0.01);
    // A new call also sends the pair before it back to its place. With -1 for the partner the
    // single dancer stands at 0 instead of 0.6 beside it.
    EventHub::SetOwnSlotNumbers(1, -1);  // one whose partner has left
    EXPECT_NEAR(show.X(0), red, 0.01);
    EXPECT_NEAR(show.X(1), 0, 0.01);
    EventHub::ReturnOwnPosition();
    EXPECT_NEAR(show.X(1), blue, 0.01);
}

TEST(ShowStage, ATeamThatIsAllWowIsCheered) {
    using enum MISSION_JUDGE;
    Show show(SMTB_CLASSIC);
    Heard cheers(EventHub::OnRecvTeamJudge);
    // By slots, A has WOW and COOL, B has COOL twice and C has WOW in the slots 2 and 5. One WOW
    // is not enough, so only the third flag is set.
    show.Grade({WOW, COOL, WOW, COOL, COOL, WOW});
    EXPECT_EQ(cheers.Last(), std::tuple(false, false, true));
    auto isShown = [&](const char* team) {
        return show.bench.Get<Sprite>(fmt::format("JUDGEEFFECT_SMTBClassic/{}", team)).Alpha() > 0;
    };
    EXPECT_TRUE(isShown("Green"));
    EXPECT_FALSE(isShown("Red") || isShown("Blue"));
    show.bench.StepSeconds(1.2);
    EXPECT_FALSE(isShown("Green"));
}

TEST(ShowStage, EachTeamsCrazyHitsShowInItsPlace) {
    Show show(SMTB_BUBBLE);
    EventHub::RecvCrazyCount_SMTB(TEAM_A, 12, 0, 105);
    show.bench.StepSeconds(0.3);
    auto digit = [&](const char* path) {
        return show.bench.Get<Sprite>(fmt::format("JUDGEEFFECT_SMTB/{}/Front", path)).SpriteName();
    };
    // TEAM_A has the digits of a winner, 1 and 2 for its 12, and the others those of a loser, as
    // the 1 and 5 in 105 for TEAM_C.
    EXPECT_EQ(digit("Crazy0/Tens") + digit("Crazy0/Ones"), "teamsv_win_1teamsv_win_2");
    EXPECT_EQ(digit("Crazy2/Hundreds") + digit("Crazy2/Ones"), "teamsv_lose_1teamsv_lose_5");
    show.bench.Look("modes/show/bubble_crazy", StageBench::NAME_TAGS);
}

TEST(ShowCrowd, ShoutsWhoTakesTheBeatsOrThatTheyStay) {
    Show show(SMTB_CLASSIC);
    auto height = [&](const char* name) {
        return show.bench.Get<Sprite>(fmt::format("Audience/{}", name)).Object().LocalPosition().y;
    };
    // Taken before anything is shouted, as the measure for the rest. A sign comes into view by
    // moving down from here, while the crowd comes up from -574 to -249.
    float hidden = height("Win");
    SMTB_UI::Find()->IntroHide();
    show.bench.StepSeconds(1);
    // The board's 1234 and the 12 on the sign are separate numbers: the board shows 1 to 4 in its
    // digits from left to right.
    EventHub::RecvTotalBeat_SMTB(1234);
    EventHub::RecvWinTeam_SMTB(TEAM_B, 12);
    show.bench.StepSeconds(1.5);
    EXPECT_LT(height("Win"), hidden);
    EXPECT_EQ(height("Crowd"), -249);
    EXPECT_EQ(show.bench.Get<Label>("Audience/Win/Beats").Text(), "12");
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(show.bench.Get<Sprite>(fmt::format("Digit{}/Upper", i)).SpriteName(),
                  fmt::format("smtb_board_num{}", i + 1));
    show.bench.Look("modes/show/classic_win", StageBench::NAME_TAGS);
    // A draw has to push the winner's sign away at once, or both would hang there together.
    EventHub::RecvWinTeam_SMTB(TEAM::NONE, 3);  // before the other has gone
    show.bench.StepSeconds(1);
    EXPECT_EQ(height("Win"), hidden);
    EXPECT_LT(height("Draw"), hidden);
    show.bench.Look("modes/show/classic_draw", StageBench::NAME_TAGS);
    show.bench.StepSeconds(2);  // four beats, and the way
    EXPECT_EQ(height("Draw"), hidden);
    EXPECT_EQ(height("Crowd"), -574);
}

}  // namespace
