#pragma once
#include "data/tables/ordered_map.h"
#include "platform/scene/scene_object.h"
#include "play/stage/light/footing.h"
#include "play/stage/light/stage_tint.h"

class Animator;
class CharManager_Ingame;
class ParticleSystem;
class Renderer;
enum class GAMEMODE : int;

// Keeps the dancers' feet on the floor and the foothold under the leader. For a show it lights some of them, sends the
// others below the stage and dims it.
class SpotlightManager : public Component {
    COMPONENT(SpotlightManager)
public:
    enum class ColorEnum { WHITE, GREEN, BLUE };
    using Avatars = OrderedMap<int, Ref<SceneObject>>;

    static Ref<SpotlightManager> Inst() { return m_inst; }  // none in a game without one
    void OnCreate() override;
    void OnDestroy() override;
    void OnLateFrame() override;

    virtual void Init(Ref<SceneObject> stage, const Avatars& characterDic, bool isBubble, bool inactiveAnimator);
    virtual void SetCharacterObjectList(int slot, Ref<SceneObject> avatar);
    void StartPosCorrection() { m_isInit = true; }

    void SetTopUserSlot(int slotNumber);
    void SetSpotlightUserSlot(int slotNumber);
    virtual void SetSpotlightUserSlots(std::vector<int> slotNumbers);  // the light follows the first

    virtual void OnSpotLight();
    virtual void OffSpotlight();
    virtual void OffSpotlightImmediate();                // the avatars stay where they are
    virtual void OffSpotlightImmediate_WhileShowTime();  // for good
    bool IsTurnOn() const { return m_turnOn; }
    void TurnOnSpotlight(ColorEnum color);  // over a game's ending
    void ShowFeverEffect();

    // For lights of teams.
    virtual void OffSpotlight(bool movePosY) {}
    virtual void PlayFiverEffect(float time) {}
    virtual void ShowFiverEffect(bool isPlay) {}
    virtual void OnSpotLightNotDance() {}

    Ref<SceneObject> GetTargetTransform() const { return m_targetTF; }  // what the dance-time camera looks at
    int GetMaxRenderQueue() const { return m_stage.MaxRenderQueue(); }

protected:
    virtual void DisconnectUser(int slot);
    virtual bool PlaceLight();       // false while those who are lit have no bodies yet
    virtual void OnShowEnds() {}
    void FitCameraTo(int slot);
    void TurnOn();                   // the lights alone
    void TurnOff();
    void SendOthersBelow();
    void BringAllBack();
    void StopFeverEffect();
    bool IsLit(int slot) const;
    Routine SpotColorAnimate();
    Routine iFadeOutIllumination();
    Routine iFadeInIllumination();

    Ref<SceneObject> m_spotlightRoot, m_targetTF;
    Ref<Renderer> m_spotlightRenderer, m_spotBottomRenderer;
    Ref<CharManager_Ingame> m_ingameCharManager;
    Avatars m_charDic;
    OrderedMap<int, Footing> m_footings;
    std::vector<int> m_litSlots{0};
    int m_topUserSlot = 0;
    bool m_isBubble = false;
    bool m_isInit = false;
    bool m_turnOn = false;
    bool m_onSpotlight = false;  // also while the stage brightens again
    bool m_offSpotlight = false;

private:
    void FindFootings();
    bool IsCorrected(int slot) const;
    glm::vec3 FloorUnder(int slot) const;
    void ShowRig();
    void StopParticles();
    void GoDark();
    void SetTint(const Color& cone, const Color& disc);
    void SetStageMoving(bool isMoving);

    static inline Ref<SpotlightManager> m_inst;
    std::vector<Ref<Animator>> m_animators;
    std::vector<Ref<ParticleSystem>> m_particles, m_subParticles;
    glm::vec3 m_endingLight{};
    bool m_hasSlimes = false;
    Ref<Animator> m_backgroundAnimator;  // of a stage that stands still during a show
    StageTint m_stage;
    std::map<int, float> m_preHeightDic;
    Routine m_spotlightAnimateCoroutine, m_fadeOutCoroutine, m_fadeInCoroutine;
};
