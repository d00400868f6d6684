#pragma once

#include "platform/stage/animation_clip.h"

// What an animator can be in, and what leads from one state to the next. The states play placeholder clips, which
// whoever uses the controller replaces by name. It is written as text:
//
//   {"parameters": {"Speed": 1.0, "ACTION": 0, "IsOpen": false, "Go": "trigger"},
//    "blend": 0.2,
//    "layers": [{"name": "Base", "start": "Idle", "weight": 1, "mask": ["Bip01/Bip01 Spine"], "states": [
//      {"name": "Idle", "clip": "Idle", "loop": true, "trigger": true},
//      {"name": "Jump", "trigger": "Go", "then": "Idle", "speed": 1.5, "speedBy": "Speed", "length": 2,
//       "to": [{"state": "Idle", "if": ["IsOpen", "!Go", "ACTION=3", "Speed>0.5"], "after": 0.9, "blend": 0.1}]}]}]}
//
// A state's clip is named after the state unless it says otherwise. With "trigger" the trigger of that name, or of the
// state's own, leads to it from anywhere; with "then" it gives way to another state at its clip's end. Triggers need no
// entry among the parameters. With "motion" a state plays the clip of that name, until somebody replaces it; it may
// also be written out there. For what must stay on a beat: "keepsTime" at the top hands the time by which a state has
// run over on to the next, and a state's "earlyBy" names the parameter that says by how many seconds its trigger comes
// before its first moment.
//
//   {"from": "AniCtrl/Dance", "parameters": {...}, "states": [...]}
//
// begins like a built-in one. Its parameters and states are added to that, or take the place of those of their names; the
// states belong to the first layer.
class AnimatorController {
public:
    enum class Kind : uint8_t { Trigger, Bool, Integer, Float };
    struct Parameter {
        std::string name;
        Kind kind = Kind::Trigger;
        float value = 0;
    };
    enum class Test : uint8_t { IsOn, IsOff, Equal, Different, Greater, Less };
    struct Condition {
        int parameter = 0;
        Test test = Test::IsOn;
        float value = 0;
    };
    struct Transition {
        int state = 0;
        std::vector<Condition> conditions;
        float after = -1;  // not before the clip has been played so often; below 0: at any time
        float blend = 0;   // seconds
        bool keepsTime = false;
        int earlyParameter = -1;
    };
    struct State {
        std::string name;
        int slot = 0;
        float speed = 1;
        int speedParameter = -1;
        std::vector<Transition> transitions;
    };
    struct Layer {
        std::string name;
        float weight = 1;
        std::vector<std::string> mask;
        int start = 0;
        std::vector<State> states;
        std::vector<Transition> fromAnywhere;
    };

    // Throws an error that names the controller when it is damaged.
    static std::shared_ptr<const AnimatorController> FromJson(std::string_view text, const std::string& name);

    const std::string& Name() const { return m_name; }
    const std::vector<Parameter>& Parameters() const { return m_parameters; }
    const std::vector<Layer>& Layers() const { return m_layers; }
    // The placeholder clips, in order of their first use.
    const std::vector<std::shared_ptr<AnimationClip>>& Slots() const { return m_slots; }

private:
    friend struct ControllerReader;
    std::string m_name;
    std::vector<Parameter> m_parameters;
    std::vector<Layer> m_layers;
    std::vector<std::shared_ptr<AnimationClip>> m_slots;
};

ASSET(const AnimatorController)

// A controller with clips put into the places of its placeholders. An animator that uses it follows every change at
// once.
class AnimatorOverride {
public:
    explicit AnimatorOverride(std::shared_ptr<const AnimatorController> base = nullptr) { SetBase(std::move(base)); }

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::shared_ptr<const AnimatorController>& Base() const { return m_base; }
    // Drops every clip that was put in.
    void SetBase(std::shared_ptr<const AnimatorController> base);

    // None brings the placeholder back. False when the base has no placeholder of that name.
    bool SetClip(std::string_view slot, std::shared_ptr<AnimationClip> clip);
    // What a placeholder's place plays; null when there is no such place.
    std::shared_ptr<AnimationClip> GetClip(std::string_view slot) const;
    const std::shared_ptr<AnimationClip>& ClipAt(size_t slot) const { return m_clips[slot]; }
    const std::vector<std::shared_ptr<AnimationClip>>& Clips() const { return m_clips; }
    uint32_t Version() const { return m_version; }  // changes with the base

private:
    std::string m_name;
    std::shared_ptr<const AnimatorController> m_base;
    std::vector<std::shared_ptr<AnimationClip>> m_clips;
    uint32_t m_version = 0;
};

// Data names the base alone.
ASSET(AnimatorOverride)
