/*
 * Drives the animators of an avatar's body and ride, and is where a state's name is turned into
 * what is shown. Play translates the name through the current motion set, then passes it to the
 * worn items, the body and the listeners in that order. The body alone may get an action form of
 * it. A trigger that was set is remembered in m_preTrigger, and it is dropped whenever the body or
 * controller changes.
 */
#include "avatar/animation/driver/body_animator.h"

#include "avatar/animation/char_ani.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "core/waiting/waits.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"

REFLECT(BodyAnimator, AnimationPart)

void BodyAnimator::OnDestroy() {
    Scene::Destroy(m_MainAnimator);
    Scene::Destroy(m_RideAnimator);
}

// ---- The body

void BodyAnimator::SetBody(Ref<SceneObject> body) {
    m_BodyGO = body;
    m_MainAnimator = body ? body->Get<Animator>() : nullptr;
    // The remembered trigger belonged to the former animator and must not be reset on the new one.
    m_preTrigger.clear();
}

void BodyAnimator::SetController(std::shared_ptr<AnimatorOverride> controller) {
    if (m_MainAnimator) m_MainAnimator->SetController(std::move(controller));
    m_preTrigger.clear();
}

void BodyAnimator::SetSpeed(float speed) {
    if (m_MainAnimator) m_MainAnimator->SetSpeed(speed);
}

void BodyAnimator::Restart() {
    if (!m_MainAnimator) return;
    m_MainAnimator->SetEnabled(false);
    m_MainAnimator->SetEnabled(true);
}

void BodyAnimator::Rebind() {
    if (!m_MainAnimator) return;
    // The trigger is withdrawn before the rebind, so that it cannot start its state afterwards.
    ResetTrigger();
    m_MainAnimator->Rebind();
}

bool BodyAnimator::IsInitialized() const {
    if (!m_MainAnimator) return false;
    bool showsRide = m_RideAnimator && m_RideGO && m_RideGO->IsSelfActive();
    return m_MainAnimator->IsInitialized() || !showsRide || m_RideAnimator->IsInitialized();
}

Routine BodyAnimator::FirstPose() {
    constexpr double Patience = 1;
    // The wait also ends when the animator disappears, and after one second in any case.
    co_await Within(Patience, [this] { return !m_MainAnimator || m_MainAnimator->IsInitialized(); });
}

// ---- The ride

void BodyAnimator::SetRide(Ref<SceneObject> ride) {
    // Setting the same ride again changes nothing, so its animator is not looked up anew.
    if (ride.TargetId() == m_RideGO.TargetId()) return;
    m_RideGO = ride;
    m_RideAnimator = ride ? ride->GetInChildren<Animator>() : nullptr;
    if (m_RideAnimator) m_RideAnimator->SetRootMotion(true);
    // Without a ride the walk loses its start and stop motions, so it goes straight into its loop
    // and from there straight to idling.
    if (!ride) Part<BasicMotions>().DropWalkBeginAndEnd();
}

void BodyAnimator::SetRideActive(bool isActive) {
    if (!m_RideGO) return;
    m_RideGO->SetActive(isActive);
    Rnd().SwapLinkOnRideObject(isActive);
    if (isActive && m_RideGO->Layer() != Object().Layer()) m_RideGO->SetLayerDeep(Object().Layer());
}

void BodyAnimator::ShowOwnRideAgain() {
    if (m_RideGO && !m_RideGO->IsSelfActive() && !Info().m_isDualRideSlave) SetRideActive(true);
}

// ---- States

void BodyAnimator::Play(std::string name, PlayOptions options) {
    // The translation comes first so that items, body and listeners agree on the state.
    name = Part<BasicMotions>().Motions().StateOf(name);
    CharRnd& items = Rnd();
    if (options.isTrigger)
        items.PlayMeshAni(name, options.isSpecialEmotion, options.emotionID, options.isCouple, items.IsPremiumAni());
    else
        items.PlayMeshAni_Immediately(name, options.isCouple, items.IsPremiumAni());
    // Items and listeners are told even when the body has no animator.
    if (m_MainAnimator) StartState(name, options.isTrigger);
    // The loop runs over a copy, since a listener may add or remove listeners while it is called.
    for (const auto& [owner, listener] : std::vector(m_listeners)) listener(name);
}

void BodyAnimator::StartState(const std::string& name, bool isTrigger) {
    ResetTrigger();
    // For an action idle "Stand1" becomes "ActionStand1" here, and nowhere else.
    std::string state = Part<BasicMotions>().IsActionMotion(name) ? "Action" + name : name;
    if (!isTrigger) m_MainAnimator->Rebind();
    // Premium accessories of this kind jump from state to state, and the body has to keep in step with them.
    if (!isTrigger || Ani().m_order == AnimationOrder::Acc_PremiumPlay) {
        m_MainAnimator->Play(state);
        return;
    }
    m_MainAnimator->SetTrigger(state);
    // A trigger stays set until a transition uses it. Keeping its name lets the next state
    // withdraw it; otherwise the old state could still start later.
    m_preTrigger = state;
}

void BodyAnimator::ResetTrigger() {
    if (!m_preTrigger.empty()) m_MainAnimator->ResetTrigger(std::exchange(m_preTrigger, {}));
}

void BodyAnimator::AddListener(Ref<Component> owner, Callback<void(std::string)> listener) {
    // An owner has one listener at most, and a new one replaces it. The removal also sweeps out
    // entries whose owner is gone.
    RemoveListener(owner);
    m_listeners.emplace_back(owner, std::move(listener));
}

void BodyAnimator::RemoveListener(Ref<Component> owner) {
    std::erase_if(m_listeners, [&](const auto& entry) { return !entry.first || entry.first == owner; });
}
