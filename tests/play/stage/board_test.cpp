/*
 * Runs the scoreboard, the song's info and the name plates of a staged match and compares what
 * they show with plain text and numbers. A test sends reports through StageBench or EventHub,
 * steps the clock and then reads the scene back: BoardLines and CounterOf turn labels and sprites
 * into strings, OnScreen turns a widget into a rectangle in pixels. Time matters, since outside a
 * duel the board ranks only some tenths of a second after a report, so the steps between a report
 * and a check belong to what is tested.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/stage/board/score_classic.h"
#include "play/stage/board/score_combo_count.h"
#include "play/stage/board/score_manager_classic.h"
#include "support/heard.h"
#include "support/screen_places.h"
#include "support/stage_bench.h"
#include "support/this_test.h"

namespace {

using Lines = std::vector<std::string>;

SceneObject& BoardRow(StageBench& stage, size_t index) {
    return stage.board->Object().Child(index);
}

// From the top down: height, rank, name and score.
Lines BoardLines(StageBench& stage) {
    std::map<float, std::string, std::greater<>> byHeight;
    for (Ref<SceneObject> row : stage.board->Object().Children()) {
        float y = row->LocalPosition().y;
        if (!row->IsActive() || y > 360) continue;
        auto text = [&](const char* child) { return row->FindChild(child)->Get<Label>()->Text(); };
        // The rank is a picture; the last two characters of its sprite's name are the number, as
        // 01.
        std::string rank = row->FindChild("Rank")->Get<Sprite>()->SpriteName();
        byHeight[y] = fmt::format("{} #{} {} {}", y, rank.substr(rank.size() - 2), text("Name"), text("Score"));
    }
    Lines lines;
    for (const auto& [y, line] : byHeight) lines.push_back(line);
    return lines;
}

// The digits that are shown, from the left.
std::string CounterOf(SceneObject& row) {
    // Keyed by x, so the order of the sprites in the scene does not matter; those with no alpha or
    // another name are passed over.
    std::map<float, char> digits;
    for (Ref<Sprite> sprite : row.FindChild("Combo")->GetAllInChildren<Sprite>())
        if (sprite->Alpha() > 0 && sprite->SpriteName().starts_with("rank_combo_num"))
            digits[sprite->Object().LocalPosition().x] = sprite->SpriteName().back();
    std::string text;
    for (auto [x, digit] : digits) text += digit;
    return text;
}

TEST(Scoreboard, RanksAMomentAfterAReportAndEqualScoresShareARank) {
    StageBench stage({.slots = {0, 1, 2, 5}, .ownSlot = 2});
    stage.Report(5, 500);
    stage.Report(2, 300);
    stage.Report(1, 500);
    // Nobody dances in slot 42, so this score, the highest, must neither get a row nor take a
    // rank.
    stage.Report(42, 9000);
    stage.bench.StepSeconds(0.25);
    EXPECT_EQ(BoardLines(stage)[0], "326 #01 Dancer0 0");
    stage.bench.StepSeconds(0.1);
    // Rows are 36 apart, but 41 on both sides of the player's own, slot 2's: 290 - 249 = 41 and
    // 249 - 208 = 41. After the two that share rank 1 comes rank 2, not 3.
    EXPECT_EQ(BoardLines(stage),
              (Lines{"326 #01 Dancer1 500", "290 #01 Dancer5 500", "249 #02 Dancer2 300", "208 #03 Dancer0 0"}));

    Heard stones(EventHub::OnChangeGraveStone);
    stage.Leave(1);
    EXPECT_EQ(BoardLines(stage), (Lines{"326 #01 Dancer5 500", "285 #02 Dancer2 300", "244 #03 Dancer0 0"}));
    EXPECT_EQ(stones.Count(), 1);
}

TEST(Scoreboard, TheLeaderIsToldWhenAllHaveReportedOrAfterTwoSeconds) {
    StageBench stage;
    Heard changes(EventHub::OnChangeTop);
    auto report = [&](std::vector<std::pair<int, uint32_t>> scores) {
        for (auto [slot, score] : scores) stage.Report(slot, score);
        stage.bench.StepSeconds(0.4);
    };
    report({{0, 10}, {1, 50}});
    report({{1, 60}, {2, 20}});  // the second report of one begins a new round
    EXPECT_EQ(changes.Count(), 0);
    // Slot 0 completes the round that slot 1 began, which now holds 60, 20 and 30; the lead goes
    // from slot 0 to slot 1.
    report({{0, 30}});
    EXPECT_THAT(changes.All(), testing::ElementsAre(std::tuple(0, 1)));

    stage.board->StartRecvScore();
    report({{2, 100}});
    // With the 0.4 s in report this makes 1.9 s, still short of two; the next 0.2 s go past them.
    stage.bench.StepSeconds(1.5);
    EXPECT_EQ(changes.Count(), 1);
    stage.bench.StepSeconds(0.2);
    EXPECT_EQ(changes.Last(), std::tuple(1, 2));
}

TEST(Scoreboard, ADuelRanksAtOnceTellsTheDifferenceAndMovesNobody) {
    StageBench stage({.mode = GAMEMODE::RANK_CLASSIC, .slots = {0, 1}});
    Heard changes(EventHub::OnChangeTop);
    std::vector<int> differences;
    stage.board->SetSoloRank({ThisTest(), [&](int difference) { differences.push_back(difference); }});
    EventHub::SetOwnSlotNumber(0);
    EventHub::SetEnemySlotNumber(1);
    stage.Report(0, 100);
    // The same score again changes no difference, so the callback hears just 100 - 0 and then 100
    // - 250.
    stage.Report(0, 100);
    stage.Report(1, 250);
    EXPECT_EQ(BoardLines(stage)[0], "326 #01 Dancer1 250");
    EXPECT_EQ(differences, (std::vector{100, -150}));
    EXPECT_EQ(changes.Count(), 0);
}

TEST(Scoreboard, ARowShowsItsComboOrItsFever) {
    StageBench stage({.slots = {0, 1, 2, 3, 4, 5}, .ownSlot = 2});
    struct Case {
        int fever;
        uint32_t combo;
        const char* counter;
        float gauge, feverSign;
    };
    // The gauge is fever / 50, at most 1: 10 gives 0.2 and 70 gives 1. From 50 on the sign takes
    // the counter's place. The counter stops at 999, and a combo of 0 shows no digit.
    const Case cases[] = {{10, 7, "7", 0.2f, 0}, {49, 40, "40", 0.98f, 0},  {50, 41, "", 1, 1},
                          {70, 61, "", 1, 1},    {5, 1000, "999", 0.1f, 0}, {0, 0, "", 0, 0}};
    SceneObject& row = BoardRow(stage, 1);
    for (const Case& it : cases) {
        stage.Report(1, 1, MISSION_JUDGE::COOL, 1, it.fever, it.combo);
        stage.bench.StepSeconds(2);
        EXPECT_EQ(CounterOf(row), it.counter);
        EXPECT_FLOAT_EQ(row.FindChild("FeverGauge")->Get<Sprite>()->FillAmount(), it.gauge);
        EXPECT_EQ(row.FindChild("FeverIcon")->Get<Sprite>()->Alpha(), it.feverSign);
    }
    for (int slot = 0; slot < 6; ++slot)
        stage.Report(slot, 1234567 >> slot, MISSION_JUDGE(7 - slot), 1, cases[slot].fever, cases[slot].combo);
    stage.bench.StepSeconds(0.6);
    stage.bench.SavePicture("screens/play/stage/marks");
    stage.bench.Look("play/stage/board", StageBench::NAME_TAGS);

    // CountBeads shows a 0, where a report with combo 0 showed nothing, and the number stays when
    // FeverTime is called after SetCombo.
    Score_ComboCount& counter = *row.GetInChildren<Score_ComboCount>();
    counter.CountBeads();
    EXPECT_EQ(CounterOf(row), "0");
    counter.SetCombo(120);
    counter.FeverTime(true);
    EXPECT_EQ(CounterOf(row), "120");
}

TEST(Scoreboard, ASpectatorsRowShowsOnlyTheirOwnScore) {
    StageBench stage({.slots = {0, 1}, .ownSlot = 9});
    EventHub::SendScore_Observer(1, 700, MISSION_JUDGE::COOL, 0, 3);
    stage.Report(Score_Classic::OBSERVER_SLOT, 5);
    stage.bench.StepSeconds(0.4);
    EXPECT_EQ(BoardLines(stage), (Lines{"326 #01 Dancer0 0", "290 #01 Dancer1 0", "254 #99 Watcher 700"}));
}

TEST(Scoreboard, NamesTheResultsLinesAlsoOfThoseWhoHaveLeft) {
    StageBench stage;
    stage.Leave(2);
    ResultRows result;
    // Given out of order, since the board sorts by rank. Slot 7 was not in the match, so its line
    // has an empty name and level 0.
    for (auto [slot, rank] : {std::pair(0, 3), {2, 1}, {7, 2}})
        result.push_back(std::make_shared<ResultSlot>(ResultSlot{.Slot = slot, .Rank = rank}));
    stage.board->SetResult(result);
    Lines lines;
    for (const auto& line : stage.board->m_Result)
        lines.push_back(fmt::format("{} {} {}", line->Name, line->Level, line->IsPlayer));
    EXPECT_EQ(lines, (Lines{"Dancer2 1 false", " 0 false", "Dancer0 1 true"}));
}

// In pixels, as the camera of its layer shows it.
Rect OnScreen(const Widget& widget) {
    const Camera& camera = *Camera::ForLayer(widget.Object().Layer());
    auto corners = widget.WorldCorners();
    glm::vec2 one(camera.WorldToScreen(corners[0])), other(camera.WorldToScreen(corners[2]));
    // Corners 0 and 2 are opposite; min and abs give the same rectangle whichever of them is
    // lower.
    glm::vec2 low = glm::min(one, other), size = glm::abs(other - one);
    return {low.x, low.y, size.x, size.y};
}

TEST(Scoreboard, CoversNobodysName) {
    StageBench stage({.slots = {0, 1, 2, 3, 4, 5}, .movesCamera = false});
    SceneObject& camera = Camera::Main()->Object();
    camera.SetPosition({0, 1.5f, -9});
    camera.SetEuler({6, 0, 0});  // the heads are as high in the picture as the board
    for (float x : {-2.4f, -1.6f}) {
        stage.Avatar(5).SetPosition({x, 0, 0});
        stage.bench.StepSeconds(2);
        Rect name = OnScreen(*stage.Avatar(5).FindDeep("NamePlate")->Get<Sprite>());
        for (size_t i = 0; i < 6; ++i) {
            Rect row = OnScreen(*BoardRow(stage, i).FindChild("Base")->Get<Sprite>());
            // One pixel of overlap is allowed on each side. isBelow is also true for a name that
            // is wholly above the row.
            bool isBeside = name.x >= row.x + row.width - 1 || row.x >= name.x + name.width - 1;
            bool isBelow = name.y + name.height <= row.y + 1 || row.y + row.height <= name.y + 1;
            EXPECT_TRUE(isBeside || isBelow) << x << " " << i;
        }
    }
    stage.bench.SavePicture("screens/play/stage/names_beside_the_board");
}

// The higher one would go up, to where the board is.
TEST(Scoreboard, NamesBelowItMakeRoomForEachOther) {
    StageBench stage({.slots = {0, 1, 2, 3, 4, 5}, .movesCamera = false});
    SceneObject& camera = Camera::Main()->Object();
    camera.SetPosition({0, 1.5f, -9});
    camera.SetEuler({-1, 0, 0});
    for (auto [slot, x] : {std::pair(5, -2.2f), {4, -1.6f}, {0, 0.8f}}) stage.Avatar(slot).SetPosition({x, 0, 0});
    stage.bench.StepSeconds(2);
    auto place = [&](int slot) { return OnScreen(*stage.Avatar(slot).FindDeep("NamePlate")->Get<Sprite>()); };
    Rect left = place(5), right = place(4);
    stage.bench.SavePicture("screens/play/stage/names_below_the_board");
    Rect common = ScreenPlaces::Common(left, right);
    // An overlap thinner than one pixel in either direction counts as none.
    EXPECT_LT(std::min(common.width, common.height), 1);
    Rect lowest = OnScreen(*BoardRow(stage, 5).FindChild("Base")->Get<Sprite>());
    // Screen heights grow upwards, so this compares a name's top with the lower edge of the bottom
    // row.
    for (const Rect& name : {left, right}) EXPECT_LT(name.y + name.height, lowest.y + 1);
}

TEST(SongInfo, CountsDownFromTheMusicsStartInWholeSecondsRoundedUp) {
    StageBench stage({.slots = {0}});
    auto text = [&](const char* child) { return stage.bench.Get<Label>(std::string("Song/") + child).Text(); };
    EXPECT_EQ(text("Tempo"), "bpm 128");
    EXPECT_EQ(text("Stars"), "★★★★");
    stage.bench.StepSeconds(3);
    // Three seconds have gone by but the music has not started, so the full 58 s still stand.
    EXPECT_EQ(text("Time"), "0:58");
    EventHub::IngameMusicStart();
    stage.bench.StepSeconds(49.5);
    // 58 - 49.5 = 8.5, rounded up to 9. The next check comes after 61.5 s, where the clock has
    // stopped at zero.
    EXPECT_EQ(text("Time"), "0:09");
    stage.bench.StepSeconds(12);
    EXPECT_EQ(text("Time"), "0:00");
}

}  // namespace
