/*
 * Runs three on-screen aids for developers inside a Bench: a panel opened by repeated taps, a
 * frame counter and a server overlay. Each is put into a scene by code or from a template text,
 * then tapped or given time, and its labels, alpha or position are compared.
 */
#include <gtest/gtest.h>

#include "app/update_info_define.h"
#include "diag/developer_controls.h"
#include "diag/server_overlays.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "support/bench.h"

TEST(DeveloperAids, ThePanelOpensAtTheSeventhTap) {
    Bench bench;
    SceneObject& root = Root::Create("UI Root", "UI", 0).Object();
    SceneObject& object = Scene::Create("Panel", &root);
    Panel& panel = object.Add<Panel>();
    DevelopMode& mode = object.Add<DevelopMode>();
    // Six taps are one short: the panel stays almost transparent and away from the centre.
    for (int tap = 1; tap <= 6; ++tap) mode.OnClick();
    EXPECT_LT(panel.Alpha(), 0.1f);
    EXPECT_EQ(object.LocalPosition(), glm::vec3(640, -360, 0));
    mode.OnClick();
    EXPECT_EQ(panel.Alpha(), 1);
    EXPECT_EQ(object.LocalPosition(), glm::vec3(0));
    mode.Close();
    // After Close a single tap brings back full alpha, not seven.
    mode.OnClick();
    EXPECT_EQ(panel.Alpha(), 1);
}

TEST(DeveloperAids, TheFrameCounterShowsTheLastHalfSecond) {
    Bench bench;
    Templates::AddText("fps", R"({"name": "FPS", "components": [{"type": "Label"}, {"type": "FPS", "m_Label": "/"}]})");
    Label& label = *Templates::Create("fps", &Root::Create("UI Root", "UI", 0).Object())->Get<Label>();
    // A little over half a second, so that a reading has been written.
    bench.StepSeconds(0.6);
    EXPECT_EQ(label.Text(), "FPS : 60.00");
    EXPECT_EQ(label.GetColor(), (Color{0, 1, 0, 1}));
}

TEST(DeveloperAids, TheOverlayListsTheServersAndLeaves) {
    Bench bench;
    UpdateInfoDefine::TYPE = UpdateInfoDefine::ServerType::RC;
    Scene::Create("Watermark").Add<CurrentVersionChecker>();
    OutputVersionInfo::Inst()->OutputStart({"1/10.0.0.1/dev", ""}, "dev");
    OutputLog::Inst()->SetLog("one");
    OutputLog::Inst()->AddLog("two", 2);
    // With a limit of 2 the oldest line, "one", drops out.
    OutputLog::Inst()->AddLog("three", 2);
    bench.Step(2);
    EXPECT_TRUE(bench.Shows("two\nthree\n"));
    EXPECT_TRUE(bench.Shows("CurrentServer = dev"));
    EXPECT_TRUE(bench.Shows("RC"));
    bench.StepSeconds(15.1);
    EXPECT_FALSE(bench.Shows("CurrentServer = dev"));
    // TYPE is static and would otherwise carry RC into later tests.
    UpdateInfoDefine::TYPE = UpdateInfoDefine::ServerType::DEV1;
}
