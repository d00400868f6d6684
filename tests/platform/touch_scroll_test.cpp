/*
 * Scrolls a clipped list with a simulated finger and checks where its rows come to rest, then does
 * the same for recycled rows and goes on to springs, grids and tables. A touch goes from the bench
 * to the row under the finger and from there to the view, which moves the content and shifts the
 * clip region the other way. Glides and springs take time, so the steps between an action and its
 * check are part of what is tested.
 */
#include "touch_fixture.h"

#include "platform/ui/center_on_child.h"
#include "platform/ui/grid.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "platform/ui/wrap_content.h"
#include "support/this_test.h"

// A region of 200 x 300 units around the origin.
class TouchScrollTest : public TouchTest {
protected:
    // The region reaches from y = 150 down to y = -150, and the row positions and scroll ranges in
    // the tests are worked out from that.
    TouchScrollTest() : object(Add("Scroll", {0, 0})), panel(object.Add<Panel>()), view(object.Add<ScrollView>()) {
        panel.SetDepth(1);
        panel.SetClipping(Panel::Clipping::Clip);
        panel.SetBaseClip({0, 0, 200, 300});
        panel.SetClipSoftness({0, 0});
    }
    // Rows of 100 units, the first at the top of the region.
    void AddRows(int count) {
        for (int i = 0; i < count; ++i) AddRow(i, &object, {0, 100 - i * 100});
    }
    SceneObject& AddRow(int number, SceneObject* parent, glm::vec2 position) {
        // DragScrollView hands a finger on the row to the view. The witness writes down what the
        // row hears, so that a test can tell a tap from a drag.
        SceneObject& row = AddWidget(std::to_string(number), position, {200, 100}, 0, parent).Object();
        row.Add<DragScrollView>();
        row.Add<TouchWitness>();
        return row;
    }
    float Scrolled() const { return object.LocalPosition().y; }
    // The clip has to move against the content, or the visible part would wander over the screen:
    // scrolled by 180, its offset is -180.
    void ExpectRegionStands() {
        EXPECT_NEAR(panel.ClipOffset().y, -object.LocalPosition().y, 0.01f);
        EXPECT_NEAR(panel.ClipOffset().x, -object.LocalPosition().x, 0.01f);
    }

    // Members start in the order of their declaration, and the panel and the view are added to the
    // object, so it has to come first.
    SceneObject& object;
    Panel& panel;
    ScrollView& view;
};

TEST_F(TouchScrollTest, FollowsTheFingerAndGlidesOn) {
    AddRows(20);
    std::string heard;
    view.DragStartedHandlers().Add(ThisTest(), [&] { heard += "start "; });
    view.DragFinishedHandlers().Add(ThisTest(), [&] { heard += "end "; });
    view.StoppedHandlers().Add(ThisTest(), [&] { heard += "rest "; });
    bench.Press(Place(0, -100));
    // Ten moves of 20 make 200 units. The first 20 turn the press into a drag and are lost, which
    // leaves 180.
    for (int y = -80; y <= 100; y += 20) bench.Move(Place(0, float(y)));
    EXPECT_NEAR(Scrolled(), 180, 0.01f);  // all but what made it a drag
    EXPECT_EQ(object.LocalPosition().x, 0);
    bench.Release(Place(0, 100));
    // The stopped handler has to stay silent here, because momentum still carries the list after
    // the finger has gone.
    EXPECT_EQ(heard, "start end ");
    EXPECT_GT(view.Momentum().y, 800);
    bench.StepSeconds(3);
    EXPECT_EQ(heard, "start end rest ");
    EXPECT_GT(Scrolled(), 400);
    // The press began on row 2, at y = -100. Once it is a drag, letting go must not click that
    // row.
    EXPECT_EQ(object.FindChild("2")->Get<TouchWitness>()->heard.find("click"), std::string::npos);
    ExpectRegionStands();
    // A tap on what rests is a tap.
    SceneObject* row = UiInput::ObjectAt(Place(0, 0)).object;
    bench.Touch(Place(0, 0));
    EXPECT_NE(row->Get<TouchWitness>()->heard.find("click"), std::string::npos);
}

TEST_F(TouchScrollTest, AFingerThatRestsThrowsNothing) {
    AddRows(20);
    bench.Press(Place(0, -100));
    for (int y = -80; y <= 100; y += 20) bench.Move(Place(0, float(y)));
    // The same drag let go at once leaves a momentum above 800, so it is the 0.3 seconds of
    // stillness that must use it up.
    bench.StepSeconds(0.3);
    bench.Release(Place(0, 100));
    EXPECT_EQ(view.Momentum(), glm::vec2(0));
}

TEST_F(TouchScrollTest, SpringsBackFromBeyondItsEnds) {
    // Five rows are 500 units high and the region is 300, so the list runs from 0 to 200.
    AddRows(5);
    bench.Drag(Place(0, 0), Place(0, -200), 0.1);
    EXPECT_LT(Scrolled(), -50);
    bench.StepSeconds(1.5);
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
    view.SetDragAmount({0, 1});
    EXPECT_NEAR(Scrolled(), 200, 0.01f);
    bench.Drag(Place(0, -100), Place(0, 100), 0.1);
    bench.StepSeconds(1.5);
    EXPECT_NEAR(Scrolled(), 200, 0.01f);
    view.ResetPosition();
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
    ExpectRegionStands();
    // Without the spring it stops there.
    view.SetDragEffect(ScrollView::DragEffect::Momentum);
    bench.Drag(Place(0, 0), Place(0, -200), 0.1);
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
}

TEST_F(TouchScrollTest, StaysWhenAskedTo) {
    AddRows(2);
    // Two rows take 200 of the 300 units, so there is nothing to scroll to.
    view.SetStaysIfFits(true);
    bench.Press(Place(0, 0));
    bench.Move(Place(0, 40));
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
    bench.Release(Place(0, 0));
    AddRows(20);
    view.UpdatePosition();
    view.SetEnabled(false);
    bench.Drag(Place(0, 0), Place(0, 100), 0.1);
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
    view.SetEnabled(true);
    bench.Drag(Place(0, 0), Place(0, 100), 0.1);
    EXPECT_GT(Scrolled(), 50);
}

TEST_F(TouchScrollTest, ARowThatIsPutAwayUnderTheFingerDoesNotHoldTheList) {
    AddRows(20);
    bench.Press(Place(0, 0));
    bench.Move(Place(0, 50));
    // Row 1 lies at the origin and holds the finger. Once inactive it cannot be relied on to pass
    // on the drag or its end, so the view has to follow and let go without it.
    object.FindChild("1")->SetActive(false);
    bench.Move(Place(0, 100));
    EXPECT_GT(Scrolled(), 70);
    bench.Release(Place(0, 100));
    bench.Step(2);
    EXPECT_FALSE(view.IsDragging());
    bench.StepSeconds(2);
    float before = Scrolled();
    bench.Drag(Place(0, 0), Place(0, 100), 0.1);
    EXPECT_GT(Scrolled(), before + 50);
}

TEST_F(TouchScrollTest, BarsShowAndMoveTheContent) {
    SceneObject& track = Add("Bar", {150, 0});
    Widget& fill = track.Add<Widget>();
    fill.SetSize(20, 300);
    fill.SetDepth(5);
    UiTools::AddTouchBox(track);
    ScrollBar& bar = track.Add<ScrollBar>();
    bar.SetForeground(&fill);
    bar.SetDirection(ProgressBar::Direction::TopToBottom);
    view.SetScrollBars(nullptr, &bar);
    AddRows(6);
    bench.Step(2);
    view.UpdatePosition();
    EXPECT_NEAR(bar.Size(), 0.5f, 0.001f);
    EXPECT_EQ(bar.Value(), 0);
    view.MoveRelative({0, 150});
    EXPECT_NEAR(bar.Value(), 0.5f, 0.001f);
    // Half of the content shows, so half of the bar is filled. At value 0.5 the free half is split
    // evenly, a quarter on each side.
    EXPECT_EQ(fill.DrawnPart(), glm::vec4(0, 0.25f, 1, 0.75f));
    bench.Press(Place(150, 0));
    // The filled half leaves 150 units of travel. Going down by 75 adds 0.5 to the value, which is
    // the end of the list.
    bench.Move(Place(150, -75));
    EXPECT_NEAR(Scrolled(), 300, 0.5f);
    bench.Release(Place(150, -75));
    Window::Current()->Push({.kind = InputEvent::Kind::Wheel, .position = Place(0, 0), .delta = {0, 1}});
    bench.StepSeconds(2);
    EXPECT_NEAR(Scrolled(), 225, 5);  // a quarter of the region
}

TEST_F(TouchScrollTest, CentersTheNearestChild) {
    SceneObject& list = Add("List", {0, 0}, &object);
    for (int i = 0; i < 10; ++i) AddRow(i, &list, {0, -i * 100});
    CenterOnChild& center = list.Add<CenterOnChild>();
    std::string heard;
    center.CenterHandlers().Add(ThisTest(), [&](SceneObject* child) { heard += child->Name() + " "; });
    bench.Step();
    EXPECT_EQ(center.CenteredObject()->Name(), "0");
    view.SetMomentumAmount(1);
    // Row 1 starts 100 below the middle. A drag of 130 leaves it nearest even after the part that
    // is lost on becoming a drag.
    bench.Drag(Place(0, 0), Place(0, 130), 0.5);
    EXPECT_EQ(center.CenteredObject()->Name(), "1");
    bench.StepSeconds(2);
    EXPECT_NEAR(Scrolled(), 100, 0.01f);
    center.CenterOn(list.Child(4));
    bench.StepSeconds(2);
    EXPECT_NEAR(Scrolled(), 400, 0.01f);
    EXPECT_EQ(heard, "0 1 4 ");
}

// ---- Recycled rows ----

class TouchWrapTest : public TouchScrollTest {
protected:
    TouchWrapTest() : list(Add("List", {0, 100}, &object)), wrap(list.Add<WrapContent>()) {
        for (int i = 0; i < 6; ++i) AddRow(i, &list, {0, -i * 100});
        wrap.ItemHandlers().Add(ThisTest(), [this](SceneObject& row, int wrapIndex, int realIndex) {
            // Real indices fall on the way down, as y does, so the seventh row has index -6 and is
            // named 6.
            row.SetName(std::to_string(-realIndex));
            filled += fmt::format("{}:{} ", wrapIndex, realIndex);
        });
    }
    // The numbers that lie in the region, from the top.
    std::string Shown() const {
        std::map<int, std::string, std::greater<>> rows;
        for (Ref<SceneObject> row : list.Children()) {
            int y = int(std::lround(root.ToLocal(row->Position()).y));
            // A row reaches 50 from its middle and the region 150, so they overlap while the
            // middles are less than 200 apart. At rest 100, 0 and -100 count, and 200 does not.
            if (std::abs(y) < 200) rows[y] = row->Name();
        }
        std::string names;
        for (const auto& [y, name] : rows) names += name + " ";
        return names;
    }

    SceneObject& list;
    WrapContent& wrap;
    std::string filled;
};

TEST_F(TouchWrapTest, FillsEachRowForItsPlaceInTheList) {
    wrap.SetRange(-9999, 0);
    bench.Step();
    EXPECT_EQ(Shown(), "0 1 2 ");
    filled.clear();
    view.MoveRelative({0, 100});
    bench.Step();
    EXPECT_EQ(filled, "");  // the spare rows were there already
    view.MoveRelative({0, 200});
    bench.Step();
    // Row 0 is now 400 above the middle. Six rows make a ring of 600 units, so it comes back at
    // -200 with index -6.
    EXPECT_EQ(filled, "0:-6 ");
    EXPECT_EQ(Shown(), "3 4 5 ");
    // Scrolled by 500,000 in all, row 5000 is at the top, and one step has to bring the row
    // objects over thousands of places.
    view.MoveRelative({0, 500'000 - 300});
    bench.Step();
    EXPECT_EQ(Shown(), "5000 5001 5002 ");
    view.SetDragAmount({0, 1});
    bench.Step();
    EXPECT_EQ(Shown(), "9997 9998 9999 ");
    bench.Drag(Place(0, 0), Place(0, 140), 0.1);  // against the end
    bench.StepSeconds(2);
    EXPECT_EQ(Shown(), "9997 9998 9999 ");
    view.ResetPosition();
    bench.Step();
    EXPECT_EQ(Shown(), "0 1 2 ");
    filled.clear();
    wrap.DataUpdate();
    EXPECT_EQ(std::ranges::count(filled, ' '), 6);
}

TEST_F(TouchWrapTest, AFlingRunsThroughTheListAndStopsAtItsEnd) {
    wrap.SetRange(-30, 0);
    bench.Step();
    // Eight drags of 280 give at most 2240, but the end lies at 31 * 100 - 300 = 2800. Gliding has
    // to cover the rest and still stop there.
    for (int i = 0; i < 8; ++i) bench.Drag(Place(0, -140), Place(0, 140), 0.1);
    bench.StepSeconds(3);
    EXPECT_EQ(Shown(), "28 29 30 ");
    ExpectRegionStands();
}

TEST_F(TouchWrapTest, RowsWithoutDataDoNotCount) {
    wrap.ItemHandlers().Add(
        [](SceneObject& row, int, int realIndex) { row.Get<Widget>()->SetEnabled(realIndex > -8); });
    wrap.SetRange(-8, 0);  // one blank row at the end
    bench.Step();
    for (int i = 0; i < 4; ++i) bench.Drag(Place(0, -140), Place(0, 140), 0.1);
    bench.StepSeconds(3);
    // Eight rows with data are 800 units, less the region's 300. Counting the blank ninth would
    // give 600.
    EXPECT_NEAR(Scrolled(), 500, 0.01f);
}

TEST_F(TouchWrapTest, RunsOnWithoutLimits) {
    bench.Step();
    view.MoveRelative({0, -1000});
    bench.Step();
    EXPECT_EQ(Shown(), "-10 -9 -8 ");
}

// ---- Springs and layouts ----

TEST_F(TouchScrollTest, SpringsStopAtTheirTargets) {
    AddRows(10);
    SpringPanel& spring = SpringPanel::Begin(object, {0, 300, 0}, 8);
    int ends = 0;
    // Adds 1 only if this spring is the current one during the call, so the count checks both.
    spring.FinishedHandlers().Add(ThisTest(), [&] { ends += SpringPanel::Current() == &spring; });
    bench.StepSeconds(0.1);
    EXPECT_TRUE(Scrolled() > 50 && Scrolled() < 300 && spring.IsEnabled());
    bench.StepSeconds(2);
    // No tolerance here: a spring must land exactly on its target and then switch itself off.
    EXPECT_TRUE(Scrolled() == 300 && ends == 1 && !spring.IsEnabled());
    ExpectRegionStands();
    SceneObject& shutter = Add("Shutter", {0, 0});
    SpringPosition::Begin(shutter, {0, 450, 0});
    bench.StepSeconds(2);
    EXPECT_EQ(shutter.LocalPosition(), glm::vec3(0, 450, 0));
    EXPECT_FALSE(shutter.Get<SpringPosition>()->IsEnabled());
}

TEST_F(TouchTest, GridArrangesItsActiveChildren) {
    SceneObject& object = Add("Grid", {0, 0});
    for (const char* name : {"C", "A", "Hidden", "B", "D"}) Add(name, {0, 0}, &object);
    object.FindChild("Hidden")->SetActive(false);
    Grid& grid = object.Add<Grid>();
    grid.SetCellSize(100, 50);
    grid.SetMaxPerLine(3);
    auto places = [&] {
        std::string text;
        for (SceneObject* child : grid.GetChildList())
            text += fmt::format("{}{},{} ", child->Name(), child->LocalPosition().x, child->LocalPosition().y);
        return text;
    };
    grid.Reposition();
    EXPECT_EQ(places(), "C0,0 A100,0 B200,0 D0,-50 ");
    grid.SetSorting(LayoutSorting::Alphabetic);
    grid.SetArrangement(Grid::Arrangement::Vertical);
    grid.SetRepositionNow(true);
    bench.Step();
    // Lines now run downwards, three to a column, so the fourth name opens a second column at x =
    // 100.
    EXPECT_EQ(places(), "A0,0 B0,-50 C0,-100 D100,0 ");
    grid.SetAnimates(true);
    object.FindChild("A")->SetActive(false);
    grid.Reposition();
    bench.Step(2);
    float y = object.FindChild("B")->LocalPosition().y;
    EXPECT_TRUE(y > -50 && y < 0);
    bench.StepSeconds(1.5);
    EXPECT_EQ(places(), "B0,0 C0,-50 D0,-100 ");
}

TEST_F(TouchTest, TableGivesEachChildItsRoom) {
    SceneObject& object = Add("Table", {0, 0});
    AddWidget("A", {0, 0}, {100, 20}, 0, &object);
    AddWidget("B", {0, 0}, {40, 60}, 0, &object);
    AddWidget("C", {0, 0}, {60, 30}, 0, &object);
    Table& table = object.Add<Table>();
    table.SetColumns(2);
    // With 5 on each side the first column is 110 wide and the first row 60 + 10 = 70 high. B lies
    // at x = 110 + 5 + 20 = 135 and C at y = -(70 + 5 + 15) = -90.
    table.SetPadding({5, 5});
    table.Reposition();
    // Widgets have their origin in the middle.
    for (auto [name, place] : {std::pair("A", glm::vec2(55, -15)), {"B", {135, -35}}, {"C", {35, -90}}})
        EXPECT_LT(glm::distance(glm::vec2(object.FindChild(name)->LocalPosition()), place), 0.01f) << name;
}

TEST_F(TouchTest, TableClosesRanksByItself) {
    SceneObject& object = Add("Table", {0, 0});
    for (const char* name : {"A", "B", "C"}) AddWidget(name, {0, 0}, {100, 20}, 0, &object);
    object.FindChild("A")->SetActive(false);
    object.Add<Table>();
    auto place = [&](const char* name) { return std::lround(object.FindChild(name)->LocalPosition().x); };
    bench.Step();
    EXPECT_EQ(std::pair(place("B"), place("C")), std::pair(50l, 150l));
    // Two children show before and after, so the table has to notice which ones they are and not
    // just how many.
    object.FindChild("A")->SetActive(true);
    object.FindChild("B")->SetActive(false);
    bench.Step();
    EXPECT_EQ(std::pair(place("A"), place("C")), std::pair(50l, 150l));
    // What has been moved on purpose stays there while the same ones show.
    object.FindChild("C")->SetLocalPosition({170, 0, 0});
    bench.Step(2);
    EXPECT_EQ(place("C"), 170);
}
