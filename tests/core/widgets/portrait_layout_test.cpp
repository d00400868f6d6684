/*
 * Checks two small widgets without a full game: the parts that keep a layout at the top of an
 * upright screen, and a button that reports drags. The layout parts are moved by the rotation
 * event alone, while the bench keeps its size.
 */
#include "core/widgets/portrait_layout.h"

#include <gtest/gtest.h>

#include "core/widgets/custom_widgets.h"
#include "events/event_hub.h"
#include "platform/ui/panel.h"
#include "support/bench.h"
#include "support/this_test.h"

TEST(PortraitLayout, KeepsTheLayoutAtTheTopOfAnUprightScreen) {
    Bench bench({.width = 540, .height = 960});
    Scene::Create("EventHub").Add<EventHub>();
    SceneObject &background = Scene::Create("BG"), &camera = Scene::Create("Camera"), &bars = Scene::Create("Blank");
    background.Add<PortraitBackgroundUI>();
    camera.Add<PortraitCameraUI>();
    Panel& panel = bars.Add<Panel>();
    bars.Add<PortraitBlankUI>();
    EXPECT_EQ(background.LocalPosition().y, 0) << "only the camera moves at once";
    // The number fits a layout 1280 wide and 720 high: 1280 * 960 / 540 = 2275.6, less 720 leaves
    // 1555.6, and half of that is 777.8.
    EXPECT_NEAR(camera.LocalPosition().y, -777.8, 0.05);

    EventHub::RotateScreen(true);
    EXPECT_NEAR(background.LocalPosition().y, 777.8, 0.05);
    EXPECT_EQ(panel.Alpha(), 0);
    EventHub::RotateScreen(false);
    EXPECT_EQ(background.LocalPosition().y, 0);
    EXPECT_EQ(camera.LocalPosition().y, 0);
    EXPECT_EQ(panel.Alpha(), 1);
}

TEST(DragButton, TellsOneDragForEachTimeItIsAsked) {
    Bench bench;
    auto& button = Scene::Create("Slot").Add<CustomButtonSingle_Drag>();
    int drags = 0;
    for (int asked = 1; asked <= 2; ++asked) {
        // A drag uses the callback up, so the second OnDrag goes unheard until it is added again.
        button.AddDragEvent({ThisTest(), [&] { ++drags; }});
        button.OnDrag({1, 0});
        button.OnDrag({1, 0});
        EXPECT_EQ(drags, asked);
    }
}
