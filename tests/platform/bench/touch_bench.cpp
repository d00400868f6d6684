/*
 * Times two costs of touch input: scrolling a long list that reuses its rows, and finding the
 * object under a point. Both build their scene by hand under a fresh root and clear the engine
 * before and after, because the scene is shared by the whole process. The scrolling one also
 * switches drawing off and takes over the clock, and has to give both back for the benchmarks that
 * follow.
 */
#include <benchmark/benchmark.h>

#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "platform/ui/wrap_content.h"
#include "support/this_test.h"

// A list of 10,000 rows of ten widgets, four of them texts, over eight row objects. A finger moves it by half a row
// each frame, so that every second frame fills a row anew.
static void ScrollALongList(benchmark::State& state) {
    Engine::Clear();
    Engine::SetDrawing(false);
    Time::UseManualClock(0);
    SceneObject& root = Root::Create("UI Root", "LowerUI", 0).Object();
    auto add = [](const std::string& name, SceneObject& parent, glm::vec2 position) -> SceneObject& {
        SceneObject& object = Scene::Create(name, &parent);
        object.SetLayer(parent.Layer());
        object.SetLocalPlace({position, 0}, {1, 0, 0, 0}, {1, 1, 1});
        return object;
    };
    SceneObject& scroll = add("Scroll", root, {0, 0});
    Panel& panel = scroll.Add<Panel>();
    panel.SetClipping(Panel::Clipping::Clip);
    panel.SetBaseClip({0, 0, 800, 600});
    ScrollView& view = scroll.Add<ScrollView>();
    SceneObject& list = add("List", scroll, {0, 250});
    WrapContent& wrap = list.Add<WrapContent>();
    // The indices -9999 to 0 make 10,000 rows.
    wrap.SetRange(-9999, 0);
    for (int i = 0; i < 8; ++i) {
        // Eight rows of 100 stand against a view 600 high, so two can wait outside it and be
        // filled for the next index.
        SceneObject& row = add("Row", list, {0, -i * 100});
        row.Add<Widget>().SetSize(800, 100);
        UiTools::AddTouchBox(row);
        row.Add<DragScrollView>();
        // Nine parts at x from -320 to 320, with the row's own widget, make the ten widgets.
        for (int part = 0; part < 9; ++part) {
            SceneObject& object = add("Part", row, {part * 80 - 320, 0});
            if (part < 4)
                object.Add<Label>();
            else
                object.Add<Sprite>();
        }
    }
    int filled = 0;
    wrap.ItemHandlers().Add(ThisTest(), [&filled](SceneObject& row, int, int realIndex) {
        ++filled;
        for (Ref<SceneObject> part : row.Children())
            if (Ref<Label> label = part->Get<Label>()) label->SetText(std::to_string(realIndex));
    });
    // One frame: the clock moves first, then the input is handled, then the engine steps, so that
    // the step sees both the new time and the new touch.
    auto step = [](const InputEvent& event) {
        Time::Advance(1.0 / 60);
        UiInput::Process(std::span(&event, 1));
        Engine::Step();
    };
    float y = 100;
    step(InputEvent::Touch(0, TouchPhase::Began, {640, y}));
    for (auto _ : state) {
        y += 50;
        // After ten moves, from 150 to 600, the finger has to be lifted and set down at 100 again.
        // That is not part of scrolling, so the timer stands still meanwhile.
        if (y > 600) {
            state.PauseTiming();
            step(InputEvent::Touch(0, TouchPhase::Ended, {640, y}));
            // The rows span about 1,000,000 units. Going back at 900,000 keeps the list from
            // reaching its end, where no more rows would be filled.
            if (view.Bounds() && scroll.LocalPosition().y > 900'000) view.ResetPosition();
            y = 100;
            step(InputEvent::Touch(0, TouchPhase::Began, {640, y}));
            state.ResumeTiming();
        }
        step(InputEvent::Touch(0, TouchPhase::Moved, {640, y}));
    }
    state.counters["rows a frame"] = double(filled) / double(state.iterations());
    Engine::Clear();
    Engine::SetDrawing(true);
    Time::UseRealClock();
}
BENCHMARK(ScrollALongList)->Unit(benchmark::kMicrosecond);

// What finding the object under a finger costs on a full screen.
static void FindAmong500TouchBoxes(benchmark::State& state) {
    Engine::Clear();
    SceneObject& root = Root::Create("UI Root", "LowerUI", 0).Object();
    for (int i = 0; i < 500; ++i) {
        SceneObject& object = Scene::Create("Box", &root);
        object.SetLayer(root.Layer());
        // 25 columns 50 apart and 20 rows 35 apart. The boxes are 60 by 40, so neighbours overlap
        // and a point can lie in more than one.
        object.SetLocalPlace({i % 25 * 50 - 600, i / 25 * 35 - 340, 0}, {1, 0, 0, 0}, {1, 1, 1});
        object.Add<Widget>().SetSize(60, 40);
        UiTools::AddTouchBox(object);
    }
    for (auto _ : state) benchmark::DoNotOptimize(UiInput::ObjectAt({640, 360}).object);
    Engine::Clear();
}
BENCHMARK(FindAmong500TouchBoxes)->Unit(benchmark::kMicrosecond);
