#pragma once

#include "platform/scene/component.h"
#include "platform/stage/animator_controller.h"

class PoseMixer;

// What a layer of an animator is doing.
struct AnimatorState {
    std::string name;  // empty: there is no such state
    std::string path;  // with its layer: "Base.Idle"
    float time = 0;    // how often the clip has been played; the fraction is where it stands now
    float length = 0;  // of the clip at the state's speed, in seconds
    bool isLooping = false;

    int NameHash() const;
    int PathHash() const;
};

// Plays the states of a controller on its object and everything below it. Triggers and other parameters are heard in
// the animation part of the frame, after per-frame callbacks and routines. Switched off, it stands still; switched on
// again, it starts anew.
class Animator : public Component {
    COMPONENT(Animator)
public:
    Animator();
    ~Animator() override;

    void SetController(std::shared_ptr<AnimatorOverride> controller);
    void SetController(std::shared_ptr<const AnimatorController> controller);
    const std::shared_ptr<AnimatorOverride>& Controller() const { return m_controller; }
    // True once it has shown its first pose with the controller that it has now.
    bool IsInitialized() const { return m_isInitialized; }

    // Names without a parameter are ignored.
    void SetTrigger(const std::string& name) { SetNumber(name, 1); }
    void ResetTrigger(const std::string& name) { SetNumber(name, 0); }
    void SetBool(const std::string& name, bool value) { SetNumber(name, value); }
    void SetInteger(const std::string& name, int value) { SetNumber(name, float(value)); }
    void SetFloat(const std::string& name, float value) { SetNumber(name, value); }
    float GetNumber(std::string_view name) const;
    bool HasParameter(std::string_view name) const;
    std::vector<std::string> ParameterNames() const;

    // A state by its name or its path, from a place in its clip (0: start, 1: end), on the first layer that has it
    // unless one is named. An empty name starts the layer's present state there. False when there is no such state.
    static constexpr int ANY_LAYER = -1;
    bool Play(const std::string& state, int layer = ANY_LAYER, float time = 0) {
        return CrossFade(state, 0, layer, time);
    }
    bool Play(int hash, int layer = ANY_LAYER, float time = 0);  // 0: the present state
    bool CrossFade(const std::string& state, float seconds, int layer = ANY_LAYER, float time = 0);
    bool HasState(std::string_view state, int layer = 0) const { return FindState(state, layer) >= 0; }
    AnimatorState CurrentState(int layer = 0) const;
    AnimatorState NextState(int layer = 0) const;  // while one gives way to another
    bool IsInTransition(int layer = 0) const;
    static int Hash(std::string_view name);

    float Speed() const { return m_speed; }
    void SetSpeed(float speed) { m_speed = speed; }
    int LayerCount() const { return int(m_layers.size()); }
    int LayerIndex(std::string_view name) const;  // -1: none
    void SetLayerWeight(int layer, float weight);
    // What clips say about this object itself moves it on from where it stands, instead of putting it there.
    void SetRootMotion(bool hasRootMotion) { m_hasRootMotion = hasRootMotion; }

    // Finds the objects below it again, puts back what clips had moved, and starts anew.
    void Rebind();
    // An object below it is about to be hung elsewhere: clips go on moving it, and all below it, by their old paths.
    void KeepHoldOf(SceneObject& object);
    // Moves on by itself, outside the frame.
    void Advance(float seconds);

    void OnEnable() override;
    void OnDisable() override;

private:
    struct Playing {
        int state = -1;
        float time = 0;
        bool isFresh = true;  // shows its first moment before it moves on
    };
    struct Layer {
        Playing current, next;
        float blend = 0, blended = 0;  // seconds
        float weight = 1;
    };
    struct Motion {
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
    };

    void SetNumber(std::string_view name, float value);
    int FindState(std::string_view state, int layer) const;
    const AnimatorController::State& StateAt(int layer, int state) const;
    const std::shared_ptr<AnimationClip>& ClipOf(int layer, int state) const;
    AnimatorState Describe(int layer, const Playing& playing) const;
    void Restart();
    Playing Entering(int layer, const AnimatorController::Transition& transition) const;
    void TakeTransition(int layer);
    bool Allows(const AnimatorController::Transition& transition, float time) const;
    void MoveOn(int layer, Playing& playing, float seconds, float weight);
    void MoveRoot(const AnimationClip& clip, float from, float to, float weight);
    void RunEvents();

    std::shared_ptr<AnimatorOverride> m_controller;
    uint32_t m_version = 0;
    std::vector<float> m_numbers;
    std::vector<Layer> m_layers;
    float m_speed = 1;
    bool m_hasRootMotion = false;
    float m_motionScale = 1;  // of the positions in its clips: a small body dances what was made for a tall one
    bool m_isInitialized = false;
    Motion m_rootStep;
    std::vector<AnimationClip::Event> m_dueEvents;
    std::unique_ptr<PoseMixer> m_mixer;
};
