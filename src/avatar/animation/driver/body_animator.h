#pragma once
#include "avatar/animation/driver/animation_part.h"
#include "platform/scene/callback.h"

class Animator;
class AnimatorOverride;

// How a state is started.
struct PlayOptions {
    bool isTrigger = true;  // blends into it; otherwise it shows at once
    bool isSpecialEmotion = false;
    int emotionID = -1;
    bool isCouple = false;
};

// The animators of body and ride. Every state reaches them, the worn items and the listeners through Play.
class BodyAnimator : public AnimationPart {
    COMPONENT(BodyAnimator)
public:
    void OnDestroy() override;

    void SetBody(Ref<SceneObject> body);
    Ref<SceneObject> Body() const { return m_BodyGO; }
    bool HasAnimator() const { return bool(m_MainAnimator); }
    void SetController(std::shared_ptr<AnimatorOverride> controller);
    void SetSpeed(float speed);
    void Restart();
    void Rebind();
    bool IsInitialized() const;
    Routine FirstPose();  // since the last rebind; a body that is switched off is not waited for long

    void SetRide(Ref<SceneObject> ride);
    Ref<SceneObject> Ride() const { return m_RideGO; }
    void SetRideActive(bool isActive);
    void ShowOwnRideAgain();  // but not a passenger's, which stays out of sight on another's

    void Play(std::string name, PlayOptions options = {});
    void AddListener(Ref<Component> owner, Callback<void(std::string)> listener);
    void RemoveListener(Ref<Component> owner);

private:
    void StartState(const std::string& name, bool isTrigger);
    void ResetTrigger();

    Ref<SceneObject> m_BodyGO, m_RideGO;
    Ref<Animator> m_MainAnimator, m_RideAnimator;
    std::string m_preTrigger;
    std::vector<std::pair<Ref<Component>, Callback<void(std::string)>>> m_listeners;
};
