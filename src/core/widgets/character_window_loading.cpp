#include "core/widgets/character_window_loading.h"

#include "core/rules/custom_function_ui.h"
#include "core/waiting/touch_pause.h"
#include "platform/render/camera.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_tools.h"

REFLECT(CharacterWindowLoading, Component, FIELDS(Widget, Rotation, tfLoading, tfDefault, tfQuizResult, tfFamPreview),
        METHODS(End, ShowPicture))

constinit Ref<CharacterWindowLoading> CharacterWindowLoading::m_instance;

void CharacterWindowLoading::OnCreate() {
    m_isNowLoading = false;
    m_instance = this;
    Object().SetActive(false);
}

bool CharacterWindowLoading::Begin(ShowPoint point, Ref<SceneObject> view) {
    if (std::exchange(m_isNowLoading, true)) return false;
    Object().SetActive(true);
    Widget->SetActive(false);
    CustomFunction::ChangeTopLayer(Object());
    const Ref<SceneObject> PLACES[] = {tfDefault, tfQuizResult, tfFamPreview};
    if (IsDeclared(point) && PLACES[int(point)]) tfLoading->SetPosition(PLACES[int(point)]->Position());
    m_view = view;
    return true;
}

void CharacterWindowLoading::ShowPicture() {
    Widget->SetActive(true);
    Rotation->ResetToBeginning();
    Rotation->SetEnabled(true);
    OnLateFrame();
}

void CharacterWindowLoading::OnLateFrame() {
    const Camera* camera = m_view ? Camera::ForLayer(m_view->Layer()) : nullptr;
    if (!camera) return;
    glm::vec2 place = UiTools::FromScreen(camera->WorldToScreen(m_view->Position()), *tfLoading->Parent());
    tfLoading->SetLocalPosition({place, 0});
}

void CharacterWindowLoading::StartLoading(ShowPoint point, Ref<SceneObject> view) {
    if (Begin(point, view)) ShowPicture();
}

void CharacterWindowLoading::StartLoading_NoImage(Ref<SceneObject> view) {
    constexpr float UNNOTICED = 0.15f;  // seconds: no finger gets from one button to another sooner
    if (!Begin(ShowPoint::Default, view)) return;
    m_noTouch = PauseTouches(*this);
    CallLater("ShowPicture", UNNOTICED);
}

void CharacterWindowLoading::EndLoading() {
    if (m_isNowLoading) CallLater("End", 1);
}

void CharacterWindowLoading::EndLoading(bool isNow) {
    if (isNow)
        EndLoadingImmediately();
    else
        EndLoading();
}

void CharacterWindowLoading::EndLoadingImmediately() {
    if (m_isNowLoading) End();
}

void CharacterWindowLoading::End() {
    m_isNowLoading = false;
    CancelCalls("ShowPicture");
    Object().SetActive(false);
    Rotation->SetEnabled(false);
    m_noTouch.Stop();
}
