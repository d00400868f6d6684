/*
 * Drives a banner that turns through notice pictures, by drags, by waiting and by direct calls to
 * its widget. Open fills the static notice table, builds the banner from its template and steps
 * until the widget has loaded; after that Shown names the picture that rests in the middle. Bundle
 * counts show whether the widget gives back what it loaded.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "assets/bundle_data_manager.h"
#include "core/screens/ui_manager.h"
#include "core/widgets/notice_list_ui.h"
#include "data/tables/binary_data_reader.h"
#include "platform/template/templates.h"
#include "platform/ui/sprite.h"
#include "support/game_bench.h"

using testing::ElementsAre;

static constexpr const char* BANNER = R"({"name": "Banner", "layer": "LowerUI", "components": [
    {"type": "Panel", "depth": 5, "clipping": "Clip", "clip": [0, 0, 400, 200]}, {"type": "TouchBox", "size": [400, 200, 0]},
    {"type": "NoticeListUI", "ItemUI1": "One", "ItemUI2": "Two", "ScrollBaseObject": "Dots",
     "ScrollActiveObjectOriginal": "Dots/Dot", "AutoScrolling": true}],
    "children": [{"name": "One", "components": [{"type": "TextureWidget", "width": 400, "height": 200}]},
        {"name": "Two", "components": [{"type": "TextureWidget", "width": 400, "height": 200}]},
        {"name": "Dots", "position": [0, -80],
         "children": [{"name": "Dot", "components": [{"type": "Sprite", "width": 20, "height": 20}]}]}]})";

class NoticeTest : public testing::Test {
protected:
    static GameBench::Options Pictures() {
        GameBench::Options options;
        options.pictures = {{"red", {1, 0, 0, 1}}, {"green", {0, 1, 0, 1}}, {"blue", {0, 0, 1, 1}}};
        return options;
    }
    // The table is static and outlives the fixture, so without this the next test would start with
    // these notices.
    ~NoticeTest() override { BinaryDataReader::listNoticeSmall.clear(); }
    void Open(const std::vector<std::string>& pictures) {
        for (const std::string& name : pictures) BinaryDataReader::listNoticeSmall.push_back(world.Picture(name));
        Templates::AddText("test/banner", BANNER);
        notices = Templates::Create("test/banner", Scene::Find("UI Root"))->Get<NoticeListUI>();
        ASSERT_TRUE(bench.StepUntil([&] { return !notices->NowLoading(); }));
    }
    // The picture in the middle.
    std::string Shown() {
        // The two widgets take turns in the middle. The comparison is exact, so during a slide
        // neither is at 0 and the answer is an empty string.
        for (const char* name : {"Banner/One", "Banner/Two"})
            if (bench.Find(name).LocalPosition().x == 0) return bench.Get<TextureWidget>(name).MainTexture()->Name();
        return "";
    }
    // A negative way drags to the left and brings the next picture, a positive one the picture
    // before. The half second lets the slide come to rest, which Shown needs.
    std::string Swipe(float way) {
        bench.Drag({640, 360}, {640 + way, 360}, 0.1);
        bench.StepSeconds(0.5);
        return Shown();
    }

    // bench refers into world, so world has to stay declared before it.
    GameBench world{Pictures()};
    Bench& bench = world.bench;
    Ref<NoticeListUI> notices;
};

TEST_F(NoticeTest, SwipesGoRound) {
    Open({"red", "green", "blue"});
    std::vector<float> dots;
    for (Ref<SceneObject> dot : bench.Find("Banner/Dots").Children()) dots.push_back(dot->LocalPosition().x);
    // Three dots stand 20 apart around the middle: -20, 0, 20.
    EXPECT_THAT(dots, ElementsAre(-20, 0, 20));
    EXPECT_EQ(Shown(), "red");
    EXPECT_EQ(Swipe(-60), "green");
    EXPECT_EQ(bench.Get<Sprite>("Banner/Dots/1").SpriteName(), "lobby_slot_ad_slide_active");
    EXPECT_EQ(bench.Get<Sprite>("Banner/Dots/0").SpriteName(), "lobby_slot_ad_slide");
    EXPECT_EQ(Swipe(60), "red");
    // Going back from the first picture leads to the last one.
    EXPECT_EQ(Swipe(60), "blue");
    EXPECT_EQ(Swipe(-60), "red");
}

TEST_F(NoticeTest, TheyMoveOnByThemselves) {
    Open({"red", "green"});
    bench.StepSeconds(3.6);
    EXPECT_EQ(Shown(), "green");
    // Chosen in the middle of a slide, hidden in the middle of another.
    notices->DragScroll(true);
    bench.Step(5);
    // Five frames into the slide from green to red, index 1 calls green back.
    notices->SetIndex(1);
    bench.StepSeconds(0.5);
    EXPECT_EQ(Shown(), "green");
    notices->DragScroll(true);
    bench.Step(5);
    notices->Object().SetActive(false);
    notices->Object().SetActive(true);
    // No frame passes after the hiding, so the switch off and on must itself bring the broken
    // slide to its end.
    EXPECT_EQ(Shown(), "red");
}

TEST_F(NoticeTest, APictureThatIsMissingIsPassedOver) {
    bench.ExpectError("gone.abpack");
    bench.ExpectError("gone.abpack can't be had");
    Open({"red", "gone", "blue"});
    UIManager::Inst()->AllPopupClose();  // which speaks of the missing file
    EXPECT_EQ(Swipe(-60), "blue");
    // The missing picture keeps its index 1, so blue is still 2.
    EXPECT_EQ(notices->CurrentIndex(), 2);
    EXPECT_EQ(Swipe(-60), "red");
}

TEST_F(NoticeTest, TheyLetGoOfWhatTheyGot) {
    Open({"red", "green"});
    EXPECT_EQ(BundleDataManager::Inst()->BundleCount(), 2u);
    // The same notices elsewhere, gone before they have come.
    Ref<SceneObject> second = Templates::Create("test/banner", Scene::Find("UI Root"));
    bench.Step();
    Scene::Destroy(second);
    bench.StepSeconds(0.5);
    // The destroyed banner asked for the same two pictures; its going must neither leave bundles
    // behind nor take those of the first banner.
    EXPECT_EQ(BundleDataManager::Inst()->BundleCount(), 2u);
    EXPECT_EQ(Swipe(-60), "green");
    Scene::Destroy(&notices->Object());
    EXPECT_TRUE(bench.StepUntil([] { return BundleDataManager::Inst()->BundleCount() == 0; }));
}
