/*
 * Measures what a crowded interface costs in a frame: updating changed labels, the same with
 * drawing, rebuilding a panel, and wrapping long Thai text. The first three set up the same screen
 * before their timed loop and then change a little of it in each pass, since an unchanged panel
 * would leave little to measure. Updating and drawing are separate calls, which lets the first
 * benchmark leave out the second's rendering and swap.
 */
#include <benchmark/benchmark.h>

#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"

namespace {

// 3,000 sprites of two atlases and 200 labels in one panel.
struct FullScreen {
    Window window{{.width = 1280, .height = 720, .isOffScreen = true}};
    std::vector<Label*> labels;
    std::vector<Sprite*> sprites;
    Ref<Panel> panel;

    FullScreen() {
        SceneObject& root = Root::Create("UI Root", "LowerUI", 0).Object();
        panel = root.Get<Panel>();
        std::vector<std::pair<SpriteData, Image>> pictures = {{{.name = "a"}, Image(32, 32, {1, 0, 0, 1})},
                                                              {{.name = "b"}, Image(32, 32, {0, 1, 0, 1})}};
        std::shared_ptr<Atlas> atlases[] = {Atlas::Pack("one", pictures), Atlas::Pack("two", pictures)};
        for (int i = 0; i < 3000; ++i) {
            Sprite& sprite = Scene::Create("Sprite", &root).Add<Sprite>();
            // Since i % 50 keeps the parity of i, all sprites of one depth share an atlas and the
            // atlases alternate from depth to depth.
            sprite.SetAtlas(atlases[i % 2]);
            sprite.SetSpriteName(i % 3 ? "a" : "b");
            sprite.SetSize(10, 10);
            sprite.SetDepth(i % 50);
            sprite.Object().SetLocalPlace({i % 100 * 12 - 600, i / 100 * 20 - 300, 0}, {1, 0, 0, 0}, glm::vec3(1));
            sprites.push_back(&sprite);
        }
        for (int i = 0; i < 200; ++i) {
            Label& label = Scene::Create("Label", &root).Add<Label>();
            label.SetDepth(i % 50);
            label.SetOverflow(Label::Overflow::ResizeFreely);
            label.SetText(fmt::format("점수 {} points", 100000 + i));
            label.Object().SetLocalPlace({i % 10 * 120 - 600, i / 10 * 30 - 300, 0}, {1, 0, 0, 0}, glm::vec3(1));
            labels.push_back(&label);
        }
        // The first step does the initial building here, outside the timed loops.
        Engine::Step();
    }
    // This body runs before the members are destroyed, so the scene goes while the window still
    // exists. The raw pointers in the lists are dead from then on.
    ~FullScreen() { Engine::Clear(); }
};

}  // namespace

// Our own share of a frame: changing 20 labels and bringing everything up to date, without the device's drawing.
static void InterfaceUpdate(benchmark::State& state) {
    FullScreen screen;
    int frame = 0;
    for (auto _ : state) {
        // Frame 0 changes labels 0 to 19, frame 9 labels 180 to 199, and frame 10 starts over at
        // 0. By then a label's number is 70 higher, so its text differs from the last one.
        for (int i = 0; i < 20; ++i)
            screen.labels[size_t(frame * 20 + i) % 200]->SetText(fmt::format("점수 {} points", 100000 + frame * 7 + i));
        ++frame;
        Panel::UpdateAll();
    }
    state.counters["draw calls"] = screen.panel->DrawCallCount();
}
BENCHMARK(InterfaceUpdate)->Unit(benchmark::kMicrosecond);

// The same with drawing, by a device in software.
static void InterfaceFrame(benchmark::State& state) {
    FullScreen screen;
    int frame = 0;
    for (auto _ : state) {
        for (int i = 0; i < 20; ++i)
            screen.labels[size_t(frame * 20 + i) % 200]->SetText(fmt::format("점수 {} points", 100000 + frame * 7 + i));
        ++frame;
        Panel::UpdateAll();
        Camera::RenderAll();
        screen.window.Swap();
    }
}
BENCHMARK(InterfaceFrame)->Unit(benchmark::kMicrosecond);

// One sprite is switched off or on: the panel is built anew.
static void InterfaceRebuild(benchmark::State& state) {
    FullScreen screen;
    int frame = 0;
    for (auto _ : state) {
        // Odd passes switch the sprite on and even ones off.
        screen.sprites[1000]->SetEnabled(++frame % 2);
        Panel::UpdateAll();
    }
}
BENCHMARK(InterfaceRebuild)->Unit(benchmark::kMicrosecond);

static void WrapThaiText(benchmark::State& state) {
    Window window({.width = 64, .height = 64, .isOffScreen = true});
    Label& label = Scene::Create("Chat", Root::Create("UI Root", "LowerUI", 0).Object()).Add<Label>();
    label.SetSize(400, 100);
    std::string text;
    // The word has ten code points, so 2,000 characters take 200 copies. There are no spaces to
    // break at.
    for (int i = 0; i < state.range(0) / 10; ++i) text += "สวัสดีครับ";
    for (auto _ : state) {
        TextLayout layout;
        // With atWords the text is laid out by TextLayout, otherwise by the label's own Wrap. Both
        // have a width of 400.
        if (state.range(1))
            layout.Set(text, {}, {.width = 400});
        else
            benchmark::DoNotOptimize(label.Wrap(text));
    }
    Engine::Clear();
}
BENCHMARK(WrapThaiText)
    ->ArgNames({"characters", "atWords"})
    ->ArgsProduct({{2'000, 20'000}, {0, 1}})
    ->Unit(benchmark::kMillisecond);
