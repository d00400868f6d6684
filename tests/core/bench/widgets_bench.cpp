/*
 * Measures a frame of scrolling through a long list whose eight row objects, built from a JSON
 * template, serve 10,000 entries. CountedWrap fills a row when it is given a new index and counts
 * this, from which the benchmark reports the rows filled per frame.
 */
#include <benchmark/benchmark.h>

#include "core/widgets/custom_wrap.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "support/bench.h"

class CountedWrap : public CustomWrap {
    COMPONENT(CountedWrap)
public:
    void InitItem(SceneObject& row, int, int realIndex) override {
        auto label = row.GetInChildren<Label>();
        // Indices run downwards from 0 to -9999, so the sign is turned: -42 becomes "Song 42".
        label->SetText("Song " + std::to_string(-realIndex));
        label->PrintedSize();  // lays the text out, which else waits for somebody to look
        ++filled;
    }
    int filled = 0;
};
REFLECT(CountedWrap, CustomWrap)

// A frame in which a list of 10,000 rows moves on by half a row: at most 0.2 ms.
static void ScrollLongList(benchmark::State& state) {
    Bench bench;
    std::string rows;
    for (int i = 0; i < 8; ++i)
        rows += std::string(i ? ", " : "") + R"({"name": "Row", "components": [
            {"type": "Sprite", "atlas": "shapes", "spriteName": "box", "m_type": "Sliced", "width": 600, "height": 68}],
            "children": [{"name": "Text", "components": [{"type": "Label", "width": 500, "height": 40}]}]})";
    Templates::AddText("test/list", R"({"name": "List", "components": [
        {"type": "Panel", "clipping": "Clip", "clip": [0, 0, 600, 430]}, {"type": "ScrollView"}],
        "children": [{"name": "Rows", "position": [0, 180], "components": [
            {"type": "CountedWrap", "itemSize": 73, "minIndex": -9999}], "children": [)" +
                                        rows + "]}]}");
    SceneObject& list = *Templates::Create("test/list", &Root::Create("Root", "LowerUI", 10).Object());
    bench.Step(3);
    Panel& panel = *list.Get<Panel>();
    float y = 0;
    for (auto _ : state) {
        // With rows 73 high, 36 a frame brings a new row about every second frame. After 9000 rows
        // it starts again from the top, short of the list's end.
        y = y < 9000 * 73 ? y + 36 : 0;
        list.SetLocalPosition({0, y, 0});
        // The offset cancels the movement of the list, so the visible window stays in place while
        // the rows pass through it.
        panel.SetClipOffset({0, -y});
        bench.Step();
    }
    state.counters["rows a frame"] = double(list.GetInChildren<CountedWrap>()->filled) / double(state.iterations());
}
BENCHMARK(ScrollLongList)->Unit(benchmark::kMicrosecond);
