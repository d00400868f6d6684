#pragma once
#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/ingame/user_controller.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "platform/ui/panel.h"
#include "support/bench.h"
#include "support/sample_world.h"

// A game without enemies, which counts what it is told.
class PlainRun : public IngameSceneController {
    COMPONENT(PlainRun)
public:
    void Initialize(bool) override { ++beginnings; }
    Routine StartIngame() override {
        ++runs;
        co_return;
    }
    void InitCombo() override { ++hurt; }
    void GameOver() override { ++falls; }
    void ShowResult(bool) override { ++results; }

    int beginnings = 0, runs = 0, hurt = 0, falls = 0, results = 0;
};

// A runner in that game, with the figure that players get.
struct RunnerRun {
    Bench bench;
    SampleWorld world{bench};

    RunnerRun() {
        Templates::AddText("run", R"({"name": "Run", "components": [{"type": "PlainRun"}], "children": [
            {"name": "User", "components": [{"type": "UserController", "MainTrans": "User/Figure", "IngameCon": "/", "WarningImage": "Warning"}],
             "children": [{"name": "Figure"}]},
            {"name": "Warning", "components": [{"type": "Panel", "alpha": 0}]}]})");
        m_run = Templates::Create("run");
        bench.StepUntil([this] { return User().LoadingComplete; });
    }
    PlainRun& Game() { return *m_run->Get<PlainRun>(); }
    UserController& User() { return *m_run->GetInChildren<UserController>(); }
    Panel& Warning() { return *m_run->GetInChildren<Panel>(); }

private:
    Ref<SceneObject> m_run;
};
