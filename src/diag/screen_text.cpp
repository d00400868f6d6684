#include "diag/screen_text.h"

#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"

static SceneObject& ScreenTextRoot() {
    constexpr const char* NAME = "Developer Text";
    if (Ref<SceneObject> present = Scene::Find(NAME)) return *present;
    return Root::Create(NAME, NAME, 1000).Object();
}

ScreenText::~ScreenText() {
    for (const Ref<Label>& label : m_labels)
        if (label) Scene::Destroy(&label->Object());
}

void ScreenText::Begin() {
    // What the last frame had no use for.
    for (; m_used < m_labels.size(); ++m_used)
        if (m_labels[m_used]) m_labels[m_used]->SetText("");
    m_used = 0;
}

void ScreenText::Draw(const std::string& text, const Rect& place, int fontSize, const Color& color) {
    SceneObject& root = ScreenTextRoot();
    if (m_used == m_labels.size()) m_labels.emplace_back();
    Ref<Label>& label = m_labels[m_used++];
    if (!label) {
        label = Scene::Create("Line", &root).Add<Label>();
        label->Object().SetLayer(root.Layer());
        label->SetRawPivot(Pivot::TopLeft);
        label->SetOverflow(Label::Overflow::ResizeFreely);
        label->SetMarkup(false);
    }
    const Root& screen = *root.Get<Root>();
    float unit = screen.UnitsPerPixel();
    glm::vec2 corner = screen.Size() / 2.f * glm::vec2(-1, 1);
    label->Object().SetLocalPosition({corner.x + place.x * unit, corner.y - place.y * unit, 0});
    label->SetFontSize(int(std::lround(float(fontSize) * unit)));
    label->SetColor(color);
    label->SetText(text);
}
