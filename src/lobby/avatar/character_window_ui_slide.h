#pragma once
#include "core/widgets/character_window_loading.h"
#include "lobby/avatar/character_window_ui.h"

class CharCtrl;

// The same view within a sliding window, for anybody's look and with a stage behind it. Both stand on the layer ViewUI,
// which only its camera draws. The window switches it on when it has slid in, and off when it closes.
class CharacterWindowUI_Slide : public CharacterWindowUI {
    COMPONENT(CharacterWindowUI_Slide)
public:
    using ShowPoint = FigureSpinner::ShowPoint;

    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;

    // While it is on, the scene's menu bar lies above it, unless isMenubarNonHide.
    void SetCam(bool isOn, bool resetCamera, bool isMenuBarCamCompulsionOn, bool isMenubarNonHide);
    void DisableObject(bool isDisable);  // hides avatar and stage for a while

    using CharacterWindowUI::Rendering;
    void Rendering(const FigureChar& look, bool isRare) override;
    void Remove(bool removeStage);
    void MoveChar(glm::vec2 way) override;
    bool isLoading() const { return m_isLoading; }
    Ref<CharInfo> CurrentCharInfo() const { return m_CharInfo; }
    Ref<CharCtrl> CurrentCharCtrl() const;

    // For the next Rendering.
    void SetLoadingPoint(ShowPoint point) { loadingPoint = point; }
    void loadingImageView(bool isShown) { m_isLoadingImage = isShown; }
    Callback<void()> loadingSuccessCallback;  // called once

    // The stage becomes the view's own.
    void SetStage(const std::string& name);  // a built-in template
    void SetStage(SceneObject& stage);
    void SetStageWithActive(SceneObject& stage);  // hidden until the avatar is ready
    void RankStage();
    void ResetStagePosition();
    void ResetAllObjectPosition();
    Ref<SceneObject> Stage;
    bool LoadingStage = false;  // a stage is to come, and the avatar waits for it

protected:
    Routine CheckLoading() override;

private:
    Routine LoadRankingStage(std::string layer, bool resetsCamera);
    void RemoveStage();

    Ref<Camera> m_MenuBarCam;
    glm::vec3 m_InitTR{0};
    ShowPoint loadingPoint = ShowPoint::Default;
    bool m_isLoading = true;
    bool m_isLoadingImage = true;
};
