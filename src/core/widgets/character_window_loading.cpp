/*
 * Runs one shared spinner for a queue of holders. A FigureSpinner owns a Use, whose constructor
 * and destructor enter it into m_uses and take it out; the front one decides where the picture
 * stands and whether touches are paused. When the front one ends the next is shown, and with the
 * last the object goes off.
 */
#include "core/widgets/character_window_loading.h"

#include "core/rules/custom_function_ui.h"
#include "core/waiting/touch_pause.h"
#include "platform/render/camera.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_tools.h"

REFLECT(CharacterWindowLoading, Component, FIELDS(Widget, Rotation, tfLoading, tfDefault, tfQuizResult, tfFamPreview),
        METHODS(ShowPicture))

constinit Ref<CharacterWindowLoading> CharacterWindowLoading::m_instance;

void CharacterWindowLoading::OnCreate() {
    m_instance = this;
    Object().SetActive(false);
}

void CharacterWindowLoading::OnLateFrame() {
    // Worked out in each late frame, because the view may move. Without a view or a camera the
    // picture stays at the point that Show chose.
    Ref<SceneObject> view = m_uses.empty() ? nullptr : m_uses.front()->view;
    const Camera* camera = view ? Camera::ForLayer(view->Layer()) : nullptr;
    if (!camera) return;
    glm::vec2 place = UiTools::FromScreen(camera->WorldToScreen(view->Position()), *tfLoading->Parent());
    tfLoading->SetLocalPosition({place, 0});
}

void CharacterWindowLoading::StartLoading(const Use& use) {
    // Keeps the bare address. That holds because a Use can't be copied and lives on the heap, so
    // moving its FigureSpinner doesn't move it.
    m_uses.push_back(&use);
    if (m_uses.size() == 1) Show(use);
}

void CharacterWindowLoading::EndLoading(const Use& use) {
    // Has to be asked before the erase, which changes the front. A Use that was still waiting
    // leaves without touching what is shown.
    bool wasShown = m_uses.front() == &use;
    std::erase(m_uses, &use);
    if (!wasShown) return;
    // A call left over from this use would bring up the next one's picture too early.
    CancelCalls("ShowPicture");
    m_noTouch.Stop();
    m_uses.empty() ? Object().SetActive(false) : Show(*m_uses.front());
}

void CharacterWindowLoading::Show(const Use& use) {
    constexpr float UNNOTICED = 0.15f;  // seconds: no finger gets from one button to another sooner
    Object().SetActive(true);
    Widget->SetActive(false);
    CustomFunction::ChangeTopLayer(Object());
    const Ref<SceneObject> PLACES[] = {tfDefault, tfQuizResult, tfFamPreview};
    if (IsDeclared(use.point) && PLACES[int(use.point)]) tfLoading->SetPosition(PLACES[int(use.point)]->Position());
    if (!use.isBrief) return ShowPicture();
    m_noTouch = PauseTouches(*this);
    // A brief use that ends after 0.1 seconds never shows the picture; one of 0.3 seconds shows it
    // for the second half.
    CallLater("ShowPicture", UNNOTICED);
}

void CharacterWindowLoading::ShowPicture() {
    Widget->SetActive(true);
    Rotation->ResetToBeginning();
    Rotation->SetEnabled(true);
    // Places it at once, or it could first be seen at the old spot.
    OnLateFrame();
}

// ---- Its holders

CharacterWindowLoading::Use::Use(Ref<SceneObject> figureView, ShowPoint showPoint, bool isBriefUse)
    : view(figureView), point(showPoint), isBrief(isBriefUse) {
    if (spinner) spinner->StartLoading(*this);
}

CharacterWindowLoading::Use::~Use() {
    if (spinner) spinner->EndLoading(*this);
}

FigureSpinner FigureSpinner::Over(Ref<SceneObject> view, ShowPoint point) {
    FigureSpinner spinner;
    spinner.m_use = std::make_unique<CharacterWindowLoading::Use>(view, point, false);
    return spinner;
}

FigureSpinner FigureSpinner::NoTouch(Ref<SceneObject> view) {
    FigureSpinner spinner;
    spinner.m_use = std::make_unique<CharacterWindowLoading::Use>(view, ShowPoint::Default, true);
    return spinner;
}
