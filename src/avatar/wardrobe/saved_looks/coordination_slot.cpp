#include "avatar/wardrobe/saved_looks/coordination_slot.h"

#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "avatar/wardrobe/saved_looks/coordination_ui.h"
#include "core/rules/custom_function_looks.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"

REFLECT(CoordinationCharSlot, Component, FIELDS(m_LoadingIcon))
REFLECT(CoordinationSlot, Component, FIELDS(CharSlot, m_Base, m_Delete), METHODS(OnClick, Delete))

void CoordinationCharSlot::OnCreate() {
    constexpr float FIRST_STUDIO = 500, STUDIO_WIDTH = 20;
    constexpr int STUDIOS = 12, SHARPNESS = 2;
    static int made = 0;
    m_studio = Scene::Create("Slot_Studio");
    m_studio->SetLayer(Layers::Index("ViewUI"));
    m_studio->SetPosition({FIRST_STUDIO + STUDIO_WIDTH * float(made++ % STUDIOS), 0, 0});

    m_CharUITexture = Object().Get<TextureWidget>();
    m_camera = Scene::Create("Camera", m_studio).Add<Camera>();
    m_camera->SetLayerMask(Layers::Mask({"ViewUI"}));
    m_camera->SetOrthographic(true);
    m_camera->SetDepth(-10);
    m_camera->SetTarget(
        std::make_shared<RenderTarget>(m_CharUITexture->Width() * SHARPNESS, m_CharUITexture->Height() * SHARPNESS));
    m_CharUITexture->SetTexture(m_camera->Target()->Picture());
    Clear();
}

void CoordinationCharSlot::OnDestroy() {
    Scene::Destroy(m_studio);
}

void CoordinationCharSlot::Clear() {
    m_coroutine.Stop();
    if (m_CharInfo) Scene::Destroy(&std::exchange(m_CharInfo, nullptr)->Object());
    Film(false);
    m_LoadingIcon->SetActive(false);
}

void CoordinationCharSlot::Film(bool isOn) {
    m_camera->Object().SetActive(isOn);
    m_CharUITexture->SetEnabled(isOn);
}

void CoordinationCharSlot::AddMover(SceneObject& avatar) {
    avatar.Add<CharCtrl>();
}

void CoordinationCharSlot::SetInfo(const FigureChar& look) {
    Clear();
    m_coroutine = Load(look);
}

Routine CoordinationCharSlot::Load(FigureChar look) {
    constexpr float SETTLING_SECONDS = 0.2f;
    m_LoadingIcon->SetActive(true);
    co_await EndOfFrame();
    SceneObject& avatar = Scene::Create("Slot_Char", m_studio);
    avatar.SetLayer(m_studio->Layer());
    m_CharInfo = avatar.Add<CharInfo>();
    AddMover(avatar);
    CustomFunction::InputCharInfo(*m_CharInfo, look, false);
    co_await Until([this] { return !m_CharInfo->NowLoading() && !m_CharInfo->IsLayerChangeCheck(); });
    co_await Seconds(SETTLING_SECONDS);
    FitCamera();
    m_LoadingIcon->SetActive(false);
    OnDressed();
}

// From the front, with room for a grown-up at least: kids look as small as they are.
void CoordinationCharSlot::FitCamera() {
    constexpr float LEAST_HEIGHT = 2.1f, MARGIN = 0.12f;
    float height = std::max(m_CharInfo->MaxHeight_Now() + 2 * MARGIN, LEAST_HEIGHT);
    m_camera->SetOrthographicSize(height / 2 + MARGIN);
    m_camera->Object().SetLocalPlace({0, height / 2, 6}, FromEuler({0, 180, 0}), glm::vec3(1));
}

void CoordinationSlot::SetInfo(std::shared_ptr<const SavedLook> saved) {
    m_Base->SetSpriteName(saved ? "qc_slot_normal" : "qc_slot_empty");
    m_Delete->SetActive(saved != nullptr);
    if (std::exchange(m_saved, saved) == saved) return;
    if (saved)
        CharSlot->SetInfo(saved->look);
    else
        CharSlot->Clear();
}

void CoordinationSlot::OnClick() {
    if (m_saved) Object().GetInParents<CoordinationUI>()->ChangeCoordi(m_saved);
}

void CoordinationSlot::Delete() {
    if (m_saved) Object().GetInParents<CoordinationUI>()->Delete(m_saved);
}
