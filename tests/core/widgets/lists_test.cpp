/*
 * Tests the list widgets by building them from template text under a fresh root and working them
 * with simulated touches. The recycling lists are checked for which rows they show, where they end
 * and how they scroll back; the room list also for its order. The drop-down is opened, chosen from
 * and emptied, and the slots are held, dragged and dropped to change their order in a grid.
 * Positions are compared as numbers, so the sizes in the templates and those in the tests belong
 * together.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "core/rules/game_mode.h"
#include "core/widgets/custom_ui_popup_list.h"
#include "core/widgets/list_wraps.h"
#include "core/widgets/move_label.h"
#include "core/widgets/slot_depth.h"
#include "core/widgets/slot_drag_and_drop.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "lobby/rooms/room_info.h"
#include "platform/template/templates.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_list_wrap.h"
#include "support/bench.h"
#include "support/this_test.h"

using testing::Contains;
using testing::ElementsAre;

// Writes into each row which one of the list it is.
class NumberedWrap : public CustomWrap {
    COMPONENT(NumberedWrap)
public:
    // Real indices run downwards from 0, so the sign is turned: the row with index -3 is named
    // "3".
    void InitItem(SceneObject& row, int, int realIndex) override { row.SetName(std::to_string(-realIndex)); }
};
REFLECT(NumberedWrap, CustomWrap)

class ListWidgets : public testing::Test {
protected:
    // Registers the text as a template, creates it below a new root and lets one frame pass before
    // handing it over.
    SceneObject& Make(const std::string& text) {
        Templates::AddText("test/widget", text);
        SceneObject& made = *Templates::Create("test/widget", &Root::Create("Root", "LowerUI", 10).Object());
        made.SetLayerDeep(Layers::Index("LowerUI"));
        bench.Step();
        return made;
    }
    template <class Wrap>
    Wrap& MakeList() {
        // Six rows at 100 apiece for a view 400 high: four are visible, and the two spare ones are
        // moved round as the list scrolls. With the rows' parent at 150, the first row lies
        // directly below the view's upper edge at 200.
        std::string rows;
        for (int i = 0; i < 6; ++i)
            rows += std::string(i ? ", " : "") + R"({"name": "Row", "components": [
                {"type": "Widget", "width": 400, "height": 90}, {"type": "TouchBox", "size": [400, 90, 0]},
                {"type": "DragScrollView"}]})";
        // Doubled braces are how fmt writes a single one; the lone pairs take the name of the
        // wrap's class and the rows.
        return *Make(fmt::format(R"({{"name": "List", "components": [
            {{"type": "Panel", "clipping": "Clip", "clip": [0, 0, 400, 400], "softness": [0, 0]}},
            {{"type": "ScrollView"}}, {{"type": "CustomSpringPanel", "enabled": false}}],
            "children": [{{"name": "Rows", "position": [0, 150],
                "components": [{{"type": "{}", "itemSize": 100, "minIndex": -9999}}], "children": [{}]}}]}})",
                                 Wrap::StaticClass().name, rows))
                    .template GetInChildren<Wrap>();
    }
    // Names of the rows from top to bottom. They are sorted by height because recycling moves rows
    // without regard to their order as children.
    static std::vector<std::string> Rows(const CustomWrap& wrap) {
        std::vector<std::pair<float, std::string>> rows;
        for (Ref<SceneObject> row : wrap.Object().Children()) rows.push_back({-row->LocalPosition().y, row->Name()});
        std::ranges::sort(rows);
        std::vector<std::string> names;
        for (const auto& [y, name] : rows) names.push_back(name);
        return names;
    }

    Bench bench;
};

TEST_F(ListWidgets, ALongListGoesBackToItsTop) {
    auto& list = MakeList<NumberedWrap>();
    Panel& panel = bench.Get<Panel>("List");
    // A quick pull upwards by 300, which scrolls to later rows and leaves the list with momentum.
    bench.Drag({640, 200}, {640, 500}, 0.1);
    bench.Step(10);
    EXPECT_GT(std::stoi(Rows(list).front()), 0);
    // Still gliding.
    list.Reset();
    EXPECT_THAT(Rows(list), ElementsAre("0", "1", "2", "3", "4", "5"));
    // The panel is hidden while the list is put back, and is visible again within 20 frames.
    EXPECT_EQ(panel.Alpha(), 0);
    bench.Step(20);
    EXPECT_EQ(panel.Alpha(), 1);
    // Position and clip offset have to return together; one without the other would leave the view
    // beside its rows.
    EXPECT_EQ(panel.Object().LocalPosition(), glm::vec3(0));
    EXPECT_EQ(panel.ClipOffset(), glm::vec2(0));
}

TEST_F(ListWidgets, TheSpringJumpsToTheTopAndTellsIt) {
    MakeList<NumberedWrap>();
    auto& spring = bench.Get<CustomSpringPanel>("List");
    std::vector<std::string> told;
    // Both handlers write to one list, so the order is tested too: the spring's usual event comes
    // before the custom one.
    spring.FinishedHandlers().Add(ThisTest(), [&] { told.push_back("finished"); });
    spring.CustomFinishedHandlers().Add(ThisTest(), [&] {
        told.push_back("custom");
        EXPECT_EQ(SpringPanel::Current(), &spring);
    });
    // Scrolled by 250: the object moves up and the clip offset goes the other way by the same
    // amount, which keeps the view in place on the screen.
    spring.Object().SetLocalPosition({0, 250, 0});
    bench.Get<Panel>("List").SetClipOffset({0, -250});
    spring.Reset();
    EXPECT_EQ(bench.Get<Panel>("List").ClipOffset().y, 0);
    EXPECT_THAT(told, ElementsAre("finished", "custom"));
}

TEST_F(ListWidgets, ItemsStandFourInARow) {
    auto& list = MakeList<ItemListWrap>();
    // MinIndex is the negated number of rows of four, but at least two: 6 items need 2 rows and
    // give -2, 9 need 3 and give -3, 41 need 11 and give -11. Scrolling is switched on from the
    // third row.
    struct {
        size_t items;
        int lastRow;
        bool scrolls;
    } cases[] = {{0, -2, false}, {6, -2, false}, {8, -2, false}, {9, -3, true}, {41, -11, true}};
    for (const auto& [items, lastRow, scrolls] : cases) {
        list.SetItemInfo(ItemListWrap::Items(items, std::make_shared<ItemTableClass>()));
        EXPECT_EQ(list.MinIndex(), lastRow) << items;
        EXPECT_EQ(bench.Get<ScrollView>("List").IsEnabled(), scrolls) << items;
    }
    // A row is named after its first item, so the names go up by four.
    EXPECT_THAT(Rows(list), ElementsAre("0", "4", "8", "12", "16", "20"));
}

TEST_F(ListWidgets, RoomsComeInGroups) {
    // The last argument points to the flag of a menu entry that is to be set; left out, the room
    // is an ordinary one.
    auto room = [](const char* name, bool isWaiting, uint32_t type, bool RoomInfo::*menu = nullptr) {
        auto made = std::make_shared<RoomInfo>();
        made->m_RoomName = name;
        made->m_isWait = isWaiting;
        made->m_WRType = type;
        if (menu) (*made).*menu = true;
        return made;
    };
    // Mixed on purpose, so that the expected order can't come from the input. The menu entries
    // lead, then the waiting rooms, then those in play, and inside both groups the types 2 and 3
    // come before 0. Equal rooms keep their order: "waits" stays before "waits too".
    RoomListWrap::Rooms rooms = {room("plays", false, 0),
                                 room("waits", true, 0),
                                 room("meeting", true, 0, &RoomInfo::m_isMeetingRoomMenu),
                                 room("vip plays", false, 3),
                                 room("waits too", true, 0),
                                 room("shop", true, 0, &RoomInfo::m_isPackageShopMenu),
                                 room("vip waits", true, 2),
                                 room("quick", true, 0, &RoomInfo::m_IsQuickMenu)};
    auto& list = MakeList<RoomListWrap>();
    list.SetRoomInfo(rooms);
    std::vector<std::string> names;
    for (const auto& info : list.RoomInfos()) names.push_back(info->m_RoomName);
    EXPECT_THAT(names,
                ElementsAre("quick", "shop", "meeting", "vip waits", "waits", "waits too", "vip plays", "plays"));
    // Eight rooms give -4, which fits two rooms to a row.
    EXPECT_EQ(list.MinIndex(), -4);
    EXPECT_EQ(list.GetBottom(), 4);
    SceneObject& scroll = bench.Find("List");
    scroll.SetLocalPosition({0, 150, 0});
    bench.Get<Panel>("List").SetClipOffset({0, -150});
    // At the top the view of 400 ends with row 4. Scrolled by 150 its lower edge is at 550, inside
    // row 6, and a row that shows in part counts.
    EXPECT_EQ(list.GetBottom(), 6);
    // One step is a row of 100, and it stops at the top: 150 becomes 50, then 0 instead of -50.
    // The clip offset has to follow.
    list.ScrollUp();
    EXPECT_EQ(scroll.LocalPosition().y, 50);
    list.ScrollUp();
    EXPECT_EQ(scroll.LocalPosition().y, 0);
    EXPECT_EQ(bench.Get<Panel>("List").ClipOffset().y, 0);
    list.SetRoomInfo({});
    EXPECT_TRUE(list.RoomInfos().empty());
}

TEST(RoomInfoTest, OtherServersRoomsAreListedWhereTheyCanBeEntered) {
    // The room made with 3 stands on another server, the one made without a number on our own.
    RoomInfo own, other(3);
    own.m_isSecret = own.m_isWait = other.m_isWait = true;
    other.m_RoomID = 17;
    EXPECT_FALSE(own.IsSkipRoom());
    EXPECT_FALSE(other.IsSkipRoom());
    // The number fits 10'000'000 - 3 * 1'000 + 17, made of the server's 3 and the room's 17.
    EXPECT_EQ(other.ServerRoomID(), 9'997'017);
    // A secret room is no reason to skip on our own server, but it is on another one, unless the
    // mode is the one set below. A room there that no longer waits is skipped even in that mode.
    other.m_isSecret = true;
    EXPECT_TRUE(other.IsSkipRoom());
    other.m_Mode = GAMEMODE::RANK_INDIVIDUAL_BUBBLE;
    EXPECT_FALSE(other.IsSkipRoom());
    other.m_isWait = false;
    EXPECT_TRUE(other.IsSkipRoom());
    EXPECT_LT(own.SortValue(), other.SortValue());
}

class DropDownTest : public ListWidgets {
protected:
    // Builds the closed list with its button; depth chooses whether it opens above the button or
    // from under it.
    CustomUIPopupList& MakeDropDown(const char* depth, float y) {
        return *Make(fmt::format(R"({{"name": "Season", "position": [0, {}], "components": [
            {{"type": "Sprite", "atlas": "shapes", "spriteName": "box", "m_type": "Sliced", "width": 200, "height": 60}},
            {{"type": "TouchBox", "size": [200, 60, 0]}},
            {{"type": "CustomUIPopupList", "layerDepth": "{}", "HighlightSpriteWidth": 150, "HighlightSpriteHeight": 31,
             "atlas": "shapes", "backgroundSprite": "box", "highlightSprite": "box", "isAnimated": false,
             "items": ["Spring", "Summer", "Autumn"], "selectedItem": "Winter", "textColor": "#101010"}}]}})",
                                 y, depth))
                    .Get<CustomUIPopupList>();
    }
    // The highlight is the second child of the open list, after the background.
    SceneObject& Bar() { return bench.Find("Drop-down List").Child(1); }
};

TEST_F(DropDownTest, TheHighlightKeepsItsSize) {
    auto& list = MakeDropDown("Upper", 100);
    list.Show();
    EXPECT_EQ(list.Value(), "") << "it wasn't among the items";
    EXPECT_EQ(Bar().Get<Sprite>()->Width(), 150);
    // With "Upper" the open list gets a panel of its own. With "Under" it has none, and its
    // background lies at a lower depth than the button, as the next test checks.
    EXPECT_NE(bench.Find("Drop-down List").Get<Panel>(), nullptr);
    float first = Bar().LocalPosition().y;
    bench.Touch("Summer");
    EXPECT_EQ(list.Value(), "Summer");
    EXPECT_FALSE(PopupList::IsOpen());
    // Opened again, the highlight starts at the chosen item, and "Summer" stands below "Spring".
    list.Show();
    EXPECT_LT(Bar().LocalPosition().y, first);
    list.CloseSelf();
    // Without items there is nothing to open, so Show leaves the list closed.
    list.Clear();
    list.Show();
    EXPECT_FALSE(PopupList::IsOpen());
}

TEST_F(DropDownTest, ItComesOutFromUnderItsButton) {
    auto& list = MakeDropDown("Under", 100);
    list.Show();
    SceneObject& open = bench.Find("Drop-down List");
    EXPECT_EQ(open.Get<Panel>(), nullptr);
    EXPECT_LT(open.Child(0).Get<Sprite>()->Depth(), bench.Get<Sprite>("Season").Depth());
    bench.Touch("Autumn");
    EXPECT_EQ(list.Value(), "Autumn");
}

// As the picker of emotes does.
class DraggedSlots : public ListWidgets {
protected:
    // Builds twelve slots of 160 in a view of 640, which makes pages of four. The grid sorts by
    // name, so the numbers have two digits: "A2" would come after "A10". The tag holds the plain
    // number and identifies a slot later on.
    DraggedSlots() {
        std::string slots;
        for (int i = 0; i < 12; ++i)
            slots += fmt::format(R"({}{{"name": "A{:02}", "tag": "{}", "components": [
                {{"type": "Sprite", "width": 160, "height": 100}}, {{"type": "TouchBox", "size": [160, 100, 0]}},
                {{"type": "SlotDepth"}}],
                "children": [{{"name": "Name", "components": [{{"type": "MoveLabel"}}],
                              "children": [{{"name": "Text", "components": [{{"type": "Label", "text": "x"}}]}}]}}]}})",
                                 i ? ", " : "", i, i);
        Scene::Create("EventHub").Add<EventHub>();
        Make(R"({"name": "Pages", "components": [
            {"type": "Panel", "clipping": "Clip", "clip": [0, 0, 640, 200]}, {"type": "ScrollView", "movement": "Horizontal"}],
            "children": [{"name": "Slots", "position": [-240, 0], "components": [
                {"type": "Grid", "cellWidth": 160, "sorting": "Alphabetic"},
                {"type": "SlotDragAndDrop", "m_grid": "Slots", "m_ScrollPanel": "/"}],
                "children": [)" +
             slots + "]}]}");
        drag = bench.Get<SlotDragAndDrop>("Slots").Object().Get<SlotDragAndDrop>();
        // The plus turns the lambda into a plain function pointer. It can't capture anything,
        // which is why the dragged slot is kept in a static member.
        EventHub::OnDrag.Add(
            drag, +[](glm::vec2 place) {
                s_dragged->SetLocalPosition({place, 0});
            });
        for (Ref<SceneObject> slot : drag->Object().Children())
            EventListener::On(*slot).Press.Add(ThisTest(), [this](SceneObject* pressed, bool isPressed) {
                // Noted before the press is passed on, so that OnDrag already finds the right
                // slot.
                s_dragged = pressed;
                drag->Press(isPressed, pressed);
            });
    }
    // Reads the order from the grid, which sorts the slots, and not from the order of the
    // children.
    std::vector<std::string> Order() {
        std::vector<std::string> tags;
        for (SceneObject* slot : drag->Object().Get<Grid>()->GetChildList()) tags.push_back(slot->Tag());
        return tags;
    }
    // Slots are looked up by tag because dropping one gives them new names.
    SceneObject& Slot(int number) { return *Scene::FindTagged(std::to_string(number)); }

    static inline Ref<SceneObject> s_dragged;
    Ref<SlotDragAndDrop> drag;
};

TEST_F(DraggedSlots, AHeldSlotFindsAnotherPlace) {
    // Slot 0 stands here: 240 to the left of the middle at 640.
    glm::vec2 first(400, 360);
    bench.Press(first);
    // The pressed slot is raised by 20 at once, above its neighbours, and goes back to 0 when it
    // is let go of.
    EXPECT_EQ(Slot(0).Get<Sprite>()->Depth(), 20);
    // A slot has to be held for a while before it can be dragged; 1.1 s is enough.
    bench.StepSeconds(1.1);
    bench.Move(first + glm::vec2(200, 0));
    bench.Step(2);
    EXPECT_TRUE(drag->IsDragging());
    EXPECT_NEAR(Slot(0).LocalPosition().x, 200, 1);
    EXPECT_EQ(Slot(1).GetInChildren<Label>()->Alpha(), 1);
    // At 200 the dragged slot covers 120 to 280, and slot 2 begins at 240.
    EXPECT_EQ(Slot(2).GetInChildren<Label>()->Alpha(), 0) << "the dragged one covers its name";
    bench.Release(first + glm::vec2(200, 0));
    // Time for the slot to settle. Dropped at 200 it is nearest to the second place, so it ends at
    // exactly 160 and slot 1 comes first.
    bench.StepSeconds(0.3);
    std::vector<std::string> order = Order();
    order.resize(4);
    EXPECT_THAT(order, ElementsAre("1", "0", "2", "3"));
    EXPECT_EQ(Slot(0).LocalPosition(), glm::vec3(160, 0, 0));
    EXPECT_EQ(Slot(0).Get<Sprite>()->Depth(), 0);
    EXPECT_EQ(Slot(2).GetInChildren<Label>()->Alpha(), 1);
    // Dropping renames the slots by their place, with one letter for ten of them: place 10 becomes
    // "B0". A letter and one digit keep the sorting by name right.
    EXPECT_EQ(Slot(10).Name(), "B0");
}

TEST_F(DraggedSlots, ATapOrAWanderingFingerChangesNothing) {
    std::vector<std::string> order = Order();
    bench.Touch({400, 360});
    EXPECT_EQ(Slot(0).Get<Sprite>()->Depth(), 0);
    bench.Press({400, 360});
    // The finger moves away before the slot has been held long enough, so waiting afterwards
    // starts no drag.
    bench.Move({900, 360});
    bench.StepSeconds(1.5);
    EXPECT_FALSE(drag->IsDragging());
    bench.Release({900, 360});
    EXPECT_EQ(Order(), order);
}

TEST_F(DraggedSlots, BeyondTheEdgeThePageTurns) {
    bench.Press({400, 360});
    bench.StepSeconds(1.1);
    // The view ends 320 to the right of the middle, at 960, so this lies beyond its edge. Held
    // there for 2 s, the pages move by one width of 640.
    bench.Move({1100, 360});
    bench.StepSeconds(2);
    EXPECT_NEAR(bench.Find("Pages").LocalPosition().x, -640, 1);
    bench.Release({1100, 360});
}
