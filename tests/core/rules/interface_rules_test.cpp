/*
 * Checks the helpers that act on scene objects, on the device and on touches. Most tests open a
 * Bench, build a few objects by hand, call one helper after another on them and read the result
 * back from the objects. Later checks in a test often build on the state left by earlier ones, so
 * the order of the calls matters. The rotation test works on the static Device instead and resets
 * it at both ends.
 */
#include <gtest/gtest.h>

#include "core/rules/custom_function_stage.h"
#include "core/rules/custom_function_ui.h"
#include "core/rules/helper.h"
#include "platform/device/device.h"
#include "platform/render/material.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/ui/button.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "support/bench.h"
#include "support/this_test.h"

using namespace CustomFunction;

TEST(InterfaceRulesTest, WindowsMoveBetweenTheInterfaces) {
    Bench bench;
    Root::Create("UI Root", "LowerUI", 10);
    SceneObject& upper = Root::Create("UpperUI Root", "UpperUI", 20).Object();
    SceneObject& window = Scene::Create("Window");
    SceneObject& part = Scene::Create("Part", &window);
    // The part is switched off to show that a new layer reaches inactive children too.
    part.SetActive(false);
    MoveUpperUIRoot(window, true, {3, 4, 0});
    EXPECT_EQ(window.Parent(), &upper);
    EXPECT_EQ(window.LocalPosition(), glm::vec3(3, 4, 0));
    EXPECT_EQ(part.Layer(), Layers::Index("UpperUI"));

    // Layer 0 marks the part. If ChangeLayer went down to the children although the window already
    // has the layer, the mark would be lost.
    part.SetLayer(0);
    ChangeLayer(window, "UpperUI");
    EXPECT_EQ(part.Layer(), 0);  // the window is there already
    ChangeTopLayer(window);
    EXPECT_EQ(part.Layer(), Layers::Index("LowerUI"));
    ChangeLayer(window, "HIDEMASK");
    EXPECT_EQ(part.Layer(), Layers::Index("HIDEMASK"));
    // The overload that takes a bool brings the window and its part back from HIDEMASK to LowerUI,
    // which is the layer the ignored part still has below.
    ChangeLayer(window, false);

    const std::string ignored[] = {"Part"};
    SetLayer(window, 5, ignored);
    EXPECT_EQ(window.Layer(), 5);
    EXPECT_EQ(part.Layer(), Layers::Index("LowerUI"));
    // The two searches differ at the start: FindChildByName may return the object it was given,
    // while Helper::FindChildGameObject looks below it only.
    EXPECT_EQ(FindChildByName("Window", window), &window);
    EXPECT_EQ(Helper::FindChildGameObject(&window, "Window"), nullptr);
}

TEST(InterfaceRulesTest, ARaisedWindowStaysInOrder) {
    Bench bench;
    SceneObject& window = Scene::Create("Window");
    // Without a panel there is no depth to report, and the answer is 0.
    EXPECT_EQ(ChangeUIDepth(window, 5), 0);
    Panel& panel = window.Add<Panel>();
    panel.SetDepth(3);
    Panel& inner = Scene::Create("Inner", &window).Add<Panel>();
    inner.SetDepth(7);
    Widget& widget = Scene::Create("Widget", &window).Add<Widget>();
    // The amount is added to the depths and does not replace them, so the order inside the window
    // holds: 3 becomes 103 and 7 becomes 107. The highest panel depth is returned.
    EXPECT_EQ(ChangeUIDepth(window, 100), 107);
    EXPECT_EQ(panel.Depth(), 103);
    EXPECT_EQ(widget.Depth(), 100);

    Button& button = window.Add<Button>();
    int calls = 0;
    button.ClickHandlers().Add(ThisTest(), [&] { calls += 10; });
    // The new handler takes the place of the old one. If both ran, calls would be 11.
    SetBtnEvent(window, {ThisTest(), [&] { ++calls; }});
    button.ClickHandlers().Run();
    EXPECT_EQ(calls, 1);
}

TEST(InterfaceRulesTest, TheScreenTurnsOnlyToTheSidesOfAGame) {
    Device::Reset();
    SetPortrait();
    // The second call checks that asking for the orientation already in force changes nothing.
    SetPortrait();
    EXPECT_FALSE(IsLandscape());
    EXPECT_TRUE(Device::IsRotationAllowed(ScreenOrientation::PortraitUpsideDown));
    EXPECT_FALSE(Device::IsRotationAllowed(ScreenOrientation::LandscapeLeft));
    // Toggling also swaps the allowed rotations: a game held sideways may turn to the other
    // landscape side but not back to portrait.
    ToggleDisplay();
    EXPECT_TRUE(IsLandscape());
    EXPECT_TRUE(Device::IsRotationAllowed(ScreenOrientation::LandscapeRight));
    EXPECT_FALSE(Device::IsRotationAllowed(ScreenOrientation::Portrait));
    Device::Reset();
}

TEST(InterfaceRulesTest, TouchesAreToldInUnitsOfTheScreenTheyBelongTo) {
    Bench bench({.width = 1280, .height = 640});
    // The x coordinate counts from the middle of the screen, so pixel 640 of 1280 gives 0.
    EXPECT_EQ(GetTouchPosition({640, 640}), glm::vec3(0, 640, 0));
    // With no finger down, x holds NO_TOUCH, so callers must test x before they use the position.
    EXPECT_EQ(Helper::GetCurrentTouchLocalPosition().x, Helper::NO_TOUCH);
    bench.Press({1280, 640});
    // The corner lies 640 pixels right of the middle and 320 above it. The result is 640 and 360,
    // so each axis has its own scale, here that of a screen 1280 by 720 units large.
    EXPECT_EQ(Helper::GetCurrentTouchLocalPosition(), glm::vec3(640, 360, 0));
    bench.Release({1280, 640});
}

TEST(InterfaceRulesTest, ObjectsFadeDarkAndBack) {
    Bench bench;
    SceneObject& object = Scene::Create("Box");
    auto material = std::make_shared<Material>(Shader::Find("Unlit/Texture"));
    ASSERT_TRUE(material->Has("_Color"));
    // The alpha of 0.5 differs from the colour parts, so that a fade which also touched alpha
    // would be noticed.
    material->Set("_Color", Color{1, 1, 1, 0.5f});
    MeshRenderer& renderer = object.Add<MeshRenderer>();
    renderer.SetMaterial(material);
    // Reads the renderer's own material. The shared one must keep its colour, or other objects
    // using it would darken too.
    auto brightness = [&] { return renderer.OwnMaterial()->GetColor("_Color"); };
    Routine fade = IDarkObject(object, true, 1);
    bench.StepSeconds(0.5);
    // Half of the one second has passed, so the colour is halfway from 1 to 0.5.
    EXPECT_NEAR(brightness().g, 0.75f, 0.02f);
    bench.StepSeconds(0.6);
    EXPECT_FALSE(fade.IsRunning());
    EXPECT_EQ(brightness(), (Color{0.5f, 0.5f, 0.5f, 0.5f}));
    EXPECT_EQ(material->GetColor("_Color").g, 1);
    // A duration of 0 takes effect within the call: no frame runs before the colour is read.
    IDarkObject(object, false, 0);
    EXPECT_EQ(brightness().g, 1);
}
