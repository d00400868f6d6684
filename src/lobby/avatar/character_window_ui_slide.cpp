/*
 * Adds a stage to the avatar's view and lets a window switch its camera, touch box and menu bar
 * together through SetCam. Rendering dresses an avatar in the given look and starts CheckLoading,
 * which shows a spinner, waits for the stage and then for the look, and reports through
 * loadingSuccessCallback. Stage and LoadingStage link the two loads: a request raises the flag,
 * and the wait ends when Stage is filled, the flag falls or the time is up. A stage should
 * therefore be requested before Rendering.
 */
#include "lobby/avatar/character_window_ui_slide.h"

#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/waits.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "platform/ui/touch_box.h"

REFLECT(CharacterWindowUI_Slide, CharacterWindowUI, FIELDS(m_MenuBarCam))

static constexpr const char* VIEW_LAYER = "ViewUI";

void CharacterWindowUI_Slide::OnCreate() {
    // Has to come before the base's OnCreate, which turns m_layer into the camera's mask.
    m_layer = VIEW_LAYER;
    CharacterWindowUI::OnCreate();
    // Read after the base has detached the camera's parent, so that it fits the place where SetCam
    // restores it.
    m_InitTR = m_Cam->Position();
    SetCam(false, false, false, false);
}

void CharacterWindowUI_Slide::OnDisable() {
    CharacterWindowUI::OnDisable();
    RemoveStage();
}

void CharacterWindowUI_Slide::OnDestroy() {
    CharacterWindowUI::OnDestroy();
    Ref<UIManager> ui = UIManager::Inst();
    if (ui && ui->Loaded(UITYPE::M_RANKING_BG)) ui->Remove(UITYPE::M_RANKING_BG);
}

// ---- On and off

void CharacterWindowUI_Slide::SetCam(bool isOn, bool resetCamera, bool isMenuBarCamCompulsionOn,
                                     bool isMenubarNonHide) {
    if (!m_CamScript) return;
    if (isOn) {
        m_Cam->SetPosition(m_InitTR);
        m_Cam->Parent()->SetLocalEuler(glm::vec3(0));
        m_CamScript->SetOrthographicSize(1);
    }
    m_CamScript->SetEnabled(isOn);
    Object().Get<TouchBox>()->SetEnabled(isOn);
    Ref<SceneObject> menuBar = isMenubarNonHide ? nullptr : Scene::FindTagged("Menubar");
    // Switching off always reaches the menu bar's camera. Switching on needs a menu bar found in
    // the scene or the compulsion flag, and isMenubarNonHide skips the search.
    if (m_MenuBarCam && (!isOn || isMenuBarCamCompulsionOn || menuBar)) m_MenuBarCam->SetEnabled(isOn);
    if (menuBar) CustomFunction::MoveUpperUIRoot(*menuBar, isOn);
    if (isOn && resetCamera) ResetCamera();
}

void CharacterWindowUI_Slide::DisableObject(bool isDisable) {
    m_CamScript->SetEnabled(!isDisable);
    const char* layer = isDisable ? "Default" : VIEW_LAYER;
    if (Stage)
        CustomFunction::ChangeLayerAll(*Stage, layer);
    else
        LoadRankingStage(layer, false);
}

// ---- The avatar

void CharacterWindowUI_Slide::Rendering(const FigureChar& look, bool isRare) {
    // While this is set, SetStageWithActive hides the stage it is given.
    m_isLoading = true;
    MakeCharacter("Info_Char", VIEW_LAYER, {8000, 0.05f, 0});
    CustomFunction::InputCharInfo(*m_CharInfo, look, isRare);
    ResetCamera();
    m_check = CheckLoading();
}

// A stage that doesn't come is only missed.
Routine CharacterWindowUI_Slide::CheckLoading() {
    FigureSpinner spinner =
        m_isLoadingImage ? FigureSpinner::Over(Object(), loadingPoint) : FigureSpinner::NoTouch(Object());
    // Without a request this passes at once. LoadRankingStage lowers the flag when nothing came,
    // which ends the wait early.
    co_await Within(LONGEST_WAIT, [this] { return !LoadingStage || Stage; });
    ResetStagePosition();
    co_await Within(LONGEST_WAIT, [this] { return !NowLoading() && !(m_CharInfo && m_CharInfo->IsReadyRareAni()); });
    if (m_Char) {
        // The shadow is added before the layer changes, so that it moves to ViewUI along with the
        // avatar.
        Templates::Create("BIP/Shadow", m_Char);
        CustomFunction::ChangeLayerAll(*m_Char, VIEW_LAYER);
    }
    spinner.End();
    loadingPoint = ShowPoint::Default;
    // Taking the callback out first makes it run once, and leaves the member free for a new one
    // set during the call.
    std::exchange(loadingSuccessCallback, {})();
    Reposition();
    m_isLoading = false;
    // SetStageWithActive may have hidden it during the wait.
    if (Stage) Stage->SetActive(true);
}

void CharacterWindowUI_Slide::Remove(bool removeStage) {
    // Stopping the wait also keeps loadingSuccessCallback from being called for an avatar that was
    // taken away.
    m_check.Stop();
    Scene::Destroy(m_Char);
    if (!removeStage || !Stage) return;
    LoadingStage = false;
    RemoveStage();
}

void CharacterWindowUI_Slide::MoveChar(glm::vec2 way) {
    if (m_CharInfo && !m_CharInfo->IsPlayRareAni()) CharacterWindowUI::MoveChar(way);
}

Ref<CharCtrl> CharacterWindowUI_Slide::CurrentCharCtrl() const {
    return m_Char ? m_Char->Get<CharCtrl>() : nullptr;
}

// ---- The stage

void CharacterWindowUI_Slide::SetStage(const std::string& name) {
    if (!name.empty()) {
        LoadingStage = true;
        // A stage already there stays, whatever the name. Another one needs Remove(true) first.
        if (!Stage) Stage = Templates::Create(name);
        if (Stage) CustomFunction::ChangeLayerAll(*Stage, VIEW_LAYER);
    }
    ResetCamera();
}

void CharacterWindowUI_Slide::SetStage(SceneObject& stage) {
    Stage = stage;
    ResetStagePosition();
    CustomFunction::ChangeLayerAll(stage, VIEW_LAYER);
    ResetCamera();
}

void CharacterWindowUI_Slide::SetStageWithActive(SceneObject& stage) {
    SetStage(stage);
    if (m_isLoading) stage.SetActive(false);
}

void CharacterWindowUI_Slide::RankStage() {
    // Raised before the load begins, so that a Rendering called meanwhile waits for the stage.
    LoadingStage = true;
    if (Stage)
        ResetCamera();
    else
        LoadRankingStage(VIEW_LAYER, true);
}

// The layer is taken by value: a reference to the caller's temporary string would dangle after the
// first wait.
Routine CharacterWindowUI_Slide::LoadRankingStage(std::string layer, bool resetsCamera) {
    Ref<SceneObject> stage = co_await LoadScreen(UITYPE::M_RANKING_BG, ScreenLife::Lasting);
    if (!stage) {
        LoadingStage = false;
        co_return;
    }
    Stage = stage;
    stage->SetParent(nullptr);
    stage->SetLocalPlace(glm::vec3(0), FromEuler({0, 180, 0}), glm::vec3(1));
    stage->SetActive(true);
    CustomFunction::ChangeLayerAll(*stage, layer);
    if (resetsCamera) ResetCamera();
}

void CharacterWindowUI_Slide::RemoveStage() {
    // Emptied before anything is destroyed, so a later call, such as the one from OnDisable, finds
    // nothing left to remove.
    Ref<SceneObject> stage = std::exchange(Stage, nullptr);
    Ref<UIManager> ui = UIManager::Inst();
    if (stage && ui && ui->Loaded(UITYPE::M_RANKING_BG)) ui->Remove(UITYPE::M_RANKING_BG);
    Scene::Destroy(stage);
}

void CharacterWindowUI_Slide::ResetStagePosition() {
    if (Stage) Stage->SetLocalPosition({0, m_isKid ? -0.35f : 0, 0});
}

void CharacterWindowUI_Slide::ResetAllObjectPosition() {
    // Goes first because it sets m_isKid, which decides the height of the stage.
    Reposition();
    ResetStagePosition();
}
