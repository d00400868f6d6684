/*
 * Tests two small displays: a mark that follows a player and shows how he was judged, and a bar
 * that counts experience up through the levels. The mark is driven through EventHub, whose
 * judgements carry parallel lists for several players, and is read back from its sprite. The bar
 * takes its bounds from the static level table, so the test fills that table before the bar is
 * created and empties it at the end.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "core/widgets/marking_targets.h"
#include "core/widgets/progressbar_increase.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/date_time.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"
#include "support/bench.h"

using testing::ElementsAre;

class MarkTest : public testing::Test {
protected:
    MarkTest() {
        Scene::Create("EventHub").Add<EventHub>();
        // The root is scaled by 0.01, so the mark's local position is a hundred times that in the
        // world.
        Templates::AddText("test/marks", R"({"name": "Root", "scale": 0.01, "components": [
            {"type": "ExplorerZodaRazo_JudgeTimeSpriteName", "spriteNames": ["miss", "bad", "cool", "great"]}],
            "children": [{"name": "Mark", "components": [{"type": "Sprite"},
                {"type": "UISpriteMarkingTarget", "uiRoot": "/", "sprite": ".", "spriteName": "/"}]}]})");
        SceneObject& root = *Templates::Create("test/marks");
        object = root.FindChild("Mark");
        mark = object->Get<UISpriteMarkingTarget>();
        sprite = object->Get<Sprite>();
        player.SetPosition({2, 0, 3});
        player.SetEuler({0, 90, 0});
        // The mark belongs to player 7 and stands 1 above him. With the player at (2, 0, 3) that
        // makes (200, 100, 300) below the scaled root.
        mark->OnInitialize(7, &player, false, {0, 1, 0}, false, nullptr);
        bench.Step();
    }
    void Judge(uint32_t mission, uint8_t state, uint8_t judge) {
        // The lists belong together by position: player 7 is the second, so his state and
        // judgement are the second entries. The zeros are for player 3 and must not show on this
        // mark.
        EventHub::JudgeExplorerZodaRazo(mission, DateTime(), 0, 0, {3, 7}, {0, state}, {0, judge}, {});
    }
    std::string Shown() const { return sprite->Alpha() > 0 ? sprite->SpriteName() : ""; }

    Bench bench;
    SceneObject& player = Scene::Create("Player");
    Ref<SceneObject> object;
    Ref<UISpriteMarkingTarget> mark;
    Ref<Sprite> sprite;
};

TEST_F(MarkTest, ItStandsOverItsPlayer) {
    EXPECT_EQ(object->LocalPosition(), glm::vec3(200, 100, 300));
    EXPECT_NEAR(object->LocalEuler().y, 90, 0.01);
    player.SetPosition({0, 0, 0});
    bench.Step();
    EXPECT_EQ(object->LocalPosition(), glm::vec3(0, 100, 0));
}

TEST_F(MarkTest, ItShowsWhatAJudgementBringsForASecond) {
    Judge(1, 2, 2);
    EXPECT_EQ(Shown(), "") << "the first one only begins it";
    // Judgement 2 picks the name at index 2 of the sprite names, counted from 0: "cool".
    Judge(1, 2, 2);
    EXPECT_EQ(Shown(), "cool");
    bench.StepSeconds(0.5);
    // Halfway through its second it is at about 85 and still below its place at 100. After 1.1 s
    // it is gone.
    EXPECT_NEAR(object->LocalPosition().y, 85, 2) << "it rises to its place";
    bench.StepSeconds(0.6);
    EXPECT_EQ(Shown(), "");
    // There are four names, so a judgement of 9 has no picture and nothing is shown.
    Judge(1, 2, 9);
    Judge(5, 1, 2);
    EXPECT_EQ(Shown(), "");
    Judge(6, 1, 2);
    EXPECT_EQ(Shown(), "bad");
}

TEST(ProgressbarIncreaseTest, ExperienceFillsOneLevelAfterTheOther) {
    Bench bench;
    BinaryDataReader::dicLevelTable.clear();
    for (int exp : {0, 60, 1100, 5000})
        BinaryDataReader::dicLevelTable[int(BinaryDataReader::dicLevelTable.size()) + 1] = exp;
    Templates::AddText("test/bar", R"({"name": "Bar", "components": [{"type": "ProgressBar"},
        {"type": "ProgressbarIncrease", "AddExp": 105}], "children": [
        {"name": "exp", "components": [{"type": "Label"}]}, {"name": "level", "components": [{"type": "Label"}]}]})");
    SceneObject& bar = *Templates::Create("test/bar");
    auto texts = [&] {
        return std::vector{bar.FindChild("level")->Get<Label>()->Text(), bar.FindChild("exp")->Get<Label>()->Text()};
    };
    EXPECT_THAT(texts(), ElementsAre("1", "0/60"));
    bar.Get<ProgressbarIncrease>()->OnClick();
    bench.StepSeconds(0.52);
    EXPECT_THAT(texts(), ElementsAre("1", "50/60"));
    bench.StepSeconds(1);
    // Of the 105 gained, 60 fill level 1 and the other 45 go into level 2.
    EXPECT_THAT(texts(), ElementsAre("2", "45/1,040"));
    // There is no fixture here, so the shared table is emptied by hand for the tests that follow.
    BinaryDataReader::dicLevelTable.clear();
}
