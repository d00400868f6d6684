#include "core/widgets/character_window_loading.h"

#include "core/rules/custom_function_ui.h"
#include "core/waiting/touch_pause.h"
#include "platform/render/camera.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_tools.h"

REFLECT(CharacterWindowLoading, Component, FIELDS(Widget, Rotation, tfLoading, tfDefault, tfQuizResult, tfFamPreview),
        METHODS(End))

constinit Ref<CharacterWindowLoading> CharacterWindowLoading::m_instance;

void CharacterWindowLoading::OnCreate() {
    m_isNowLoading = false;
    m_instance = this;
    Object().SetActive(false);
}

bool CharacterWindowLoading::Begin(bool withImage) {
    if (std::exchange(m_isNowLoading, true)) return false;
    Object().SetActive(true);
    Widget->SetActive(withImage);
    CustomFunction::ChangeTopLayer(Object());
    return true;
}

void CharacterWindowLoading::OnLateFrame() {
    const Camera* camera = m_view ? Camera::ForLayer(m_view->Layer()) : nullptr;
    if (!camera) return;
    glm::vec2 place = UiTools::FromScreen(camera->WorldToScreen(m_view->Position()), *tfLoading->Parent());
    tfLoading->SetLocalPosition({place, 0});
}

void CharacterWindowLoading::StartLoading(ShowPoint point, Ref<SceneObject> view) {
    if (!Begin(true)) return;
    Rotation->ResetToBeginning();
    Rotation->SetEnabled(true);
    const Ref<SceneObject> PLACES[] = {tfDefault, tfQuizResult, tfFamPreview};
    if (IsDeclared(point) && PLACES[int(point)]) tfLoading->SetPosition(PLACES[int(point)]->Position());
    m_view = view;
    OnLateFrame();
}

void CharacterWindowLoading::StartLoading_NoImage() {
    if (Begin(false)) m_noTouch = PauseTouches(*this);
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
    Object().SetActive(false);
    Rotation->SetEnabled(false);
    m_noTouch.Stop();
}
