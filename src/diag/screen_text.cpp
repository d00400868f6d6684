/*
 * Offers text and buttons that are called for anew in each frame, on top of scene objects that
 * persist between frames. Begin hides what the last round left unused and rewinds two counters;
 * each Draw or Button then takes the next object of its pool, in order of the calls, and builds
 * one only where the slot is empty. All objects hang under one root that is found by its name and
 * shared by every ScreenText. A press sets a flag in the button, which the next Button call for
 * that slot hands out.
 */
#include "diag/screen_text.h"

#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"

static SceneObject& ScreenTextRoot() {
    constexpr const char* NAME = "Developer Text";
    if (Ref<SceneObject> present = Scene::Find(NAME)) return *present;
    return Root::Create(NAME, NAME, 1000).Object();
}

// Where a place in pixels lies in the root's units.
static glm::vec3 CornerOf(const Rect& place, const Root& screen) {
    float unit = screen.UnitsPerPixel();
    // The root's origin is its middle and y grows upwards there. With a size of 1280 by 720 and
    // one unit per pixel the corner is (-640, 360), and the place (100, 50) lands on (-540, 310).
    glm::vec2 corner = screen.Size() / 2.f * glm::vec2(-1, 1);
    return {corner.x + place.x * unit, corner.y - place.y * unit, 0};
}

class ScreenButton : public Component {
    COMPONENT(ScreenButton)
public:
    void OnClick() { WasPressed = true; }
    void Show(const std::string& text, const Rect& place, int fontSize, const Root& screen);

    bool WasPressed = false;
    Ref<Label> Text;
};
REFLECT(ScreenButton, Component, METHODS(OnClick))

void ScreenButton::Show(const std::string& text, const Rect& place, int fontSize, const Root& screen) {
    glm::vec2 size = glm::vec2(place.width, place.height) * screen.UnitsPerPixel();
    Object().SetActive(true);
    // The touch box is laid around the object's own origin, so the object goes half a size right
    // and down from the corner: (50, -20) for a button of 100 by 40.
    Object().SetLocalPosition(CornerOf(place, screen) + glm::vec3(size.x / 2, -size.y / 2, 0));
    Object().Get<Sprite>()->SetSize(int(size.x), int(size.y));
    Object().Get<TouchBox>()->Set(glm::vec3(0), glm::vec3(size, 1));
    Text->SetFontSize(int(std::lround(float(fontSize) * screen.UnitsPerPixel())));
    Text->SetText(text);
}

ScreenText::~ScreenText() {
    // The scene may have destroyed an object already, hence the test of each Ref. The root stays,
    // because other ScreenTexts may still use it.
    for (const Ref<Label>& label : m_labels)
        if (label) Scene::Destroy(&label->Object());
    for (const Ref<ScreenButton>& button : m_buttons)
        if (button) Scene::Destroy(&button->Object());
}

// Has to run once before each frame's calls; without it the counters keep rising and each frame
// builds new objects. With five labels of which three were drawn, it empties slots 3 and 4. Labels
// are only emptied, since Draw doesn't activate them again, whereas buttons are switched off and
// Show switches them on.
void ScreenText::Begin() {
    // What the last frame had no use for.
    for (; m_used < m_labels.size(); ++m_used)
        if (m_labels[m_used]) m_labels[m_used]->SetText("");
    for (; m_usedButtons < m_buttons.size(); ++m_usedButtons)
        if (m_buttons[m_usedButtons]) m_buttons[m_usedButtons]->Object().SetActive(false);
    m_used = m_usedButtons = 0;
}

static Label& MakeLabel(SceneObject& parent) {
    Label& label = Scene::Create("Line", &parent).Add<Label>();
    label.Object().SetLayer(parent.Layer());
    label.SetOverflow(Label::Overflow::ResizeFreely);
    // Without markup the text appears as it was given, even if it contains brackets or tags.
    label.SetMarkup(false);
    return label;
}

void ScreenText::Draw(const std::string& text, const Rect& place, int fontSize, const Color& color) {
    SceneObject& root = ScreenTextRoot();
    if (m_used == m_labels.size()) m_labels.emplace_back();
    Ref<Label>& label = m_labels[m_used++];
    // True for a slot just added and also for a label destroyed along with its scene, so both are
    // built here.
    if (!label) {
        label = MakeLabel(root);
        // Makes the label's position its upper left corner, which is what CornerOf yields.
        label->SetRawPivot(Pivot::TopLeft);
    }
    const Root& screen = *root.Get<Root>();
    label->Object().SetLocalPosition(CornerOf(place, screen));
    label->SetFontSize(int(std::lround(float(fontSize) * screen.UnitsPerPixel())));
    label->SetColor(color);
    label->SetText(text);
}

bool ScreenText::Button(const std::string& text, const Rect& place, int fontSize) {
    SceneObject& root = ScreenTextRoot();
    if (m_usedButtons == m_buttons.size()) m_buttons.emplace_back();
    // A button is known only by its place in the order of calls. If an earlier button is left out
    // in one frame, the later ones move up a slot and take over each other's objects, pending
    // presses included.
    Ref<ScreenButton>& button = m_buttons[m_usedButtons++];
    if (!button) {
        SceneObject& object = Scene::Create("Button", &root);
        Sprite& ground = object.Add<Sprite>();
        ground.SetAtlas(LoadAsset<Atlas>("shapes"));
        ground.SetSpriteName("white");
        ground.SetColor({0.2f, 0.2f, 0.25f, 0.8f});
        object.Add<TouchBox>();
        button = object.Add<ScreenButton>();
        button->Text = MakeLabel(object);
        button->Text->SetDepth(1);
    }
    button->Show(text, place, fontSize, *root.Get<Root>());
    // Reading clears the flag, so one press is reported once.
    return std::exchange(button->WasPressed, false);
}
