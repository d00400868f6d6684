#pragma once
#include "games/ruradivove/kit/scoring.h"
#include "platform/scene/component.h"

class Animator;
class Material;
class PictureWidget;
class Renderer;
class Sprite;
class StoryIngameSceneController;
class Texture;
class UiArea;

// The creature that fires the bullets. Crazy strikes make it angry; a full gauge brings its fury, in which the whole
// landscape changes its look until the gauge has run empty.
class LauncherController : public Component {
    COMPONENT(LauncherController)
public:
    void OnStart() override;

    void SetEntrySpeed(float time);  // before a run: calm, and away
    void SetSpeed(float speed);
    void OnLauncher();   // comes onto the stage
    void OffLauncher();  // and leaves
    void AttackAnimation() const;
    void NormalAnimation() const;
    void StopLauncher();
    void AddDamage(JudgeType judge);
    void FeverTexture(bool isOn);  // turns round, and has its other look

    glm::vec3 DefaultPosition{6, 0.6f, 0}, TargetPosition{2.4f, 0.6f, 0};  // away, and on the stage
    Ref<SceneObject> RootLauncher;

private:
    static constexpr int FULL_RAGE = 100, RAGE_STEP = 3;

    struct Look {
        Ref<Animator> animator;
        std::vector<Ref<Renderer>> renderers;
        std::vector<std::shared_ptr<Material>> materials;
        std::shared_ptr<Material> face;
        void Find(const SceneObject& model, const std::string& faceName);
        void Show(bool isShown) const;
    };
    void ShowFaces(bool isHurt) const;
    void ShowRage();
    void WearGauge(bool isFury) const;
    void Glow();
    void StopGlow();
    void BeginMove(bool isEntry);
    Routine Move(glm::vec3 target, bool isEntry);
    Routine Rage();
    Routine BeHurt();
    Routine FlashIcon();
    Routine GlowGauge();
    Routine SwapModel(bool isOn);
    const Look& CurrentLook() const;

    Ref<StoryIngameSceneController> IngameCon;
    Ref<SceneObject> Launcher, FeverLauncher;
    std::string FacialMaterialName, FeverFacialMaterialName;
    std::shared_ptr<Texture> NormalFacialTexture, DamagedFacialTexture, NormalFacialTexture2, DamagedFacialTexture2;
    int LauncherRagePoint = FULL_RAGE;

    Ref<UiArea> LauncherHpBarGroup;
    Ref<PictureWidget> LauncherHealthBar, HpGaugeGlowImage, HpIconGlowImage;
    std::vector<Ref<Sprite>> m_gauge;                                   // its ground, bar and icon
    std::vector<std::string> m_normalGaugeSprites, m_furyGaugeSprites;  // of these

    Look m_normal, m_fever;
    int m_currentRagePoint = 0;
    bool m_isFury = false;
    bool m_isOnStage = false;
    float m_entryTime = 1;
    Routine m_move, m_furyAnimCoroutine, m_damageAnimCoroutine, m_gaugeGlow, m_iconGlow, m_swap;
};
