/*
 * Builds one template text with a root and 299 children, then times how long reading it into
 * objects takes. The text is made once, before the timed loop, while each pass reads it and
 * deletes the resulting tree, so the time covers both and no trees pile up.
 */
#include <benchmark/benchmark.h>

#include "platform/template/template_reader.h"

class BenchPanel : public Component {
    COMPONENT(BenchPanel)
public:
    std::string text;
    int size = 0;
    Color color;
    glm::vec2 pivot{0};
    Ref<SceneObject> target;
    CallbackList onClick;
    void OnClick() {}
};
REFLECT(BenchPanel, Component, FIELDS(text, size, color, pivot, target, onClick), METHODS(OnClick))

static void ReadTemplateOf300Objects(benchmark::State& state) {
    // Children refer to each other crosswise by 300 - i: Item1 targets Item299, which comes far
    // later in the text.
    std::string text = R"({"name": "Root", "components": [{"type": "BenchPanel"}], "children": [)";
    for (int i = 1; i < 300; ++i)
        text += fmt::format(R"({}
  {{"name": "Item{}", "position": [{}, 20.5], "components": [
    {{"type": "BenchPanel", "text": "A label's text", "size": 24, "color": "#FFCC00", "pivot": [0.5, 0.5],
     "target": "Item{}", "onClick": {{"target": "/", "call": "OnClick"}}}}]}})",
                            i > 1 ? "," : "", i, i * 10, 300 - i);
    text += "]}";
    for (auto _ : state) {
        SceneObject* tree = TemplateReader("bench").Read(text);
        if (!tree) state.SkipWithError("the template has faults");
        if (tree) Scene::DeleteTemplate(*tree);
    }
}
BENCHMARK(ReadTemplateOf300Objects)->Unit(benchmark::kMicrosecond);
