/*
 * Once a frame, the animators in a shared list are moved on: layer by layer a transition is taken,
 * the playing states gain time, and their clips go into a mixer that sets the pose. Due events and
 * the step of the root are gathered on the way; the step is applied before the pose, the events
 * are called last. A state's time counts plays of its clip, not seconds, so 1.5 is the middle of
 * the second turn. Parameters are kept as floats. They and the layers are found by the
 * controller's own indices, so a new controller version forces a rebind before either is used
 * again.
 */
#include "platform/stage/animator.h"

#include "platform/scene/failure.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "platform/stage/pose_mixer.h"

REFLECT(Animator, Component, FIELDS(m_controller, m_speed, m_hasRootMotion, m_motionScale),
        METHODS(SetTrigger, ResetTrigger, Rebind))

static std::vector<Ref<Animator>> s_animators;

// The list may grow or lose entries while it is walked. It is therefore read by index up to the
// count at the start: a push_back may move the storage, and an animator switched off and on again
// leaves an empty entry and gets a new one past the count.
static void AdvanceAnimators() {
    // Events may switch animators on and off; those begin in the next frame.
    for (size_t i = 0, count = s_animators.size(); i < count; ++i) {
        Animator* animator = s_animators[i].Get();
        if (animator) RunCallback("playing animations", *animator, [&] { animator->Advance(Time::Delta()); });
    }
    // Only now, with the walk over, can empty entries go; erasing one earlier would shift the
    // others and skip an animator.
    std::erase(s_animators, nullptr);
}
// The comma expression gives the call a value, so that it can run while statics are initialized.
static const bool s_animatorsJoined = (Engine::Join(Engine::Phase::Animation, &AdvanceAnimators), true);

// The 32-bit FNV-1a hash. The cast to uint8_t gives letters beyond ASCII the same hash whether
// char is signed or not. 0 is kept free to mean "no name", so a name that happens to hash to 0
// gets 1.
int Animator::Hash(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (char c : name) hash = (hash ^ uint8_t(c)) * 16777619u;
    return hash ? int(hash) : 1;
}
// An empty name would hash to the starting value, not to 0, hence the test. Given to Play, the 0
// means the present state.
int AnimatorState::NameHash() const {
    return name.empty() ? 0 : Animator::Hash(name);
}
int AnimatorState::PathHash() const {
    return path.empty() ? 0 : Animator::Hash(path);
}

Animator::Animator() : m_mixer(std::make_unique<PoseMixer>()) {}
Animator::~Animator() = default;

void Animator::OnEnable() {
    s_animators.push_back(this);
    Restart();
}

void Animator::OnDisable() {
    // Entries are emptied, not erased, because this may be called from an event while
    // AdvanceAnimators walks the list.
    for (Ref<Animator>& animator : s_animators)
        if (animator == this) animator = nullptr;
    m_isInitialized = false;
}

// Wraps the controller in an override of its own, so that clips replaced here don't reach others
// that play the same controller. Null is passed on as a null override.
void Animator::SetController(std::shared_ptr<const AnimatorController> controller) {
    SetController(controller ? std::make_shared<AnimatorOverride>(std::move(controller)) : nullptr);
}

void Animator::SetController(std::shared_ptr<AnimatorOverride> controller) {
    m_controller = std::move(controller);
    // With no numbers left, Restart takes the starting values of all parameters, even when the
    // version number happens to be the same.
    m_numbers.clear();
    Rebind();
}

void Animator::Rebind() {
    m_mixer->SetRootFixed(m_hasRootMotion);
    m_mixer->Bind(Object());
    Restart();
}

// Call it before the object is moved, since the path is read from its present parents. It grows
// from the object upwards: "Hand", then "Arm/Hand". The loop ends only because IsChildOf has made
// sure that this object is among those above.
void Animator::KeepHoldOf(SceneObject& object) {
    if (&object == &Object() || !object.IsChildOf(Object())) return;
    std::string path = object.Name();
    for (Ref<SceneObject> above = object.Parent(); above != &Object(); above = above->Parent())
        path = above->Name() + "/" + path;
    m_mixer->KeepHoldOf(path, object);
}

void Animator::Restart() {
    m_layers.clear();
    m_isInitialized = false;
    if (!m_controller || !m_controller->Base()) return m_numbers.clear();
    const AnimatorController& base = *m_controller->Base();
    // Speeds and choices outlive a new start, triggers don't.
    if (m_version != m_controller->Version()) m_numbers.clear();
    m_version = m_controller->Version();
    // Asked before the resize, which would make a new list look like an old one.
    bool isNew = m_numbers.empty();
    m_numbers.resize(base.Parameters().size());
    for (size_t i = 0; i < m_numbers.size(); ++i)
        if (isNew || base.Parameters()[i].kind == AnimatorController::Kind::Trigger)
            m_numbers[i] = base.Parameters()[i].value;
    // Weights set by SetLayerWeight are lost here, as the layers are built anew from the
    // controller.
    for (const AnimatorController::Layer& layer : base.Layers())
        m_layers.push_back({.current = {.state = layer.start}, .next = {}, .weight = layer.weight});
}

// Without a controller there are no numbers, so the loop doesn't run and the null pointer isn't
// touched. GetNumber relies on the same.
void Animator::SetNumber(std::string_view name, float value) {
    for (size_t i = 0; i < m_numbers.size(); ++i)
        if (m_controller->Base()->Parameters()[i].name == name) m_numbers[i] = value;
}

float Animator::GetNumber(std::string_view name) const {
    for (size_t i = 0; i < m_numbers.size(); ++i)
        if (m_controller->Base()->Parameters()[i].name == name) return m_numbers[i];
    // An unknown name can't be told from a parameter that is 0; HasParameter can tell.
    return 0;
}

bool Animator::HasParameter(std::string_view name) const {
    std::vector<std::string> names = ParameterNames();
    return std::ranges::find(names, name) != names.end();
}

std::vector<std::string> Animator::ParameterNames() const {
    std::vector<std::string> names;
    if (m_controller && m_controller->Base())
        for (const AnimatorController::Parameter& parameter : m_controller->Base()->Parameters())
            names.push_back(parameter.name);
    return names;
}

const AnimatorController::State& Animator::StateAt(int layer, int state) const {
    return m_controller->Base()->Layers()[size_t(layer)].states[size_t(state)];
}

const std::shared_ptr<AnimationClip>& Animator::ClipOf(int layer, int state) const {
    return m_controller->ClipAt(size_t(StateAt(layer, state).slot));
}

// Takes "Idle" as well as "Base.Idle". The size is compared first so that the character after the
// layer's name exists. The full text is tried too, for a state whose own name begins like the
// layer and a dot. The first match wins.
int Animator::FindState(std::string_view state, int layer) const {
    if (layer < 0 || size_t(layer) >= m_layers.size()) return -1;
    const AnimatorController::Layer& owner = m_controller->Base()->Layers()[size_t(layer)];
    std::string_view name = state;
    if (name.size() > owner.name.size() && name.starts_with(owner.name) && name[owner.name.size()] == '.')
        name.remove_prefix(owner.name.size() + 1);
    for (size_t i = 0; i < owner.states.size(); ++i)
        if (owner.states[i].name == name || owner.states[i].name == state) return int(i);
    return -1;
}

bool Animator::Play(int hash, int layer, float time) {
    if (!hash) return Play(std::string(), layer, time);
    // A negative layer searches them all, another just itself: 1 of 3 runs from 1 to 2. A layer
    // past the end gives an empty range and so false.
    for (int i = std::max(layer, 0); i < (layer < 0 ? LayerCount() : std::min(layer + 1, LayerCount())); ++i) {
        const AnimatorController::Layer& owner = m_controller->Base()->Layers()[size_t(i)];
        for (const AnimatorController::State& state : owner.states)
            if (Hash(state.name) == hash || Hash(owner.name + "." + state.name) == hash)
                return Play(state.name, i, time);
    }
    return false;
}

bool Animator::CrossFade(const std::string& state, float seconds, int layer, float time) {
    if (layer == ANY_LAYER) {
        layer = 0;
        // When no layer has the state, this ends at LayerCount() and the range test below answers
        // false.
        if (!state.empty())
            while (layer < LayerCount() && FindState(state, layer) < 0) ++layer;
    }
    if (layer < 0 || size_t(layer) >= m_layers.size()) return false;
    Layer& target = m_layers[size_t(layer)];
    int index = state.empty() ? target.current.state : FindState(state, layer);
    if (index < 0) return false;
    if (seconds > 0) {
        // The state fading in until now, if there is one, is dropped at once, and the current one
        // fades against the new one. Both this and the cut below leave the state fresh, so its
        // first moment is shown before time is added.
        target.next = {index, time};
        target.blend = seconds;
        target.blended = 0;
    } else {
        target.current = {index, time};
        target.next = {};
    }
    return true;
}

AnimatorState Animator::Describe(int layer, const Playing& playing) const {
    if (playing.state < 0) return {};
    const AnimatorController::State& state = StateAt(layer, playing.state);
    const AnimationClip& clip = *ClipOf(layer, playing.state);
    // The absolute value keeps the length positive when a state runs backwards. A clip of 2
    // seconds at speed 0.5 lasts 4; at speed 0 it never ends, so its length is infinite.
    float speed = std::abs(state.speed * (state.speedParameter < 0 ? 1 : m_numbers[size_t(state.speedParameter)]));
    return {state.name, m_controller->Base()->Layers()[size_t(layer)].name + "." + state.name, playing.time,
            speed > 0 ? clip.Length() / speed : std::numeric_limits<float>::infinity(), clip.IsLooping()};
}

AnimatorState Animator::CurrentState(int layer) const {
    if (layer < 0 || size_t(layer) >= m_layers.size()) return {};
    return Describe(layer, m_layers[size_t(layer)].current);
}

AnimatorState Animator::NextState(int layer) const {
    if (layer < 0 || size_t(layer) >= m_layers.size()) return {};
    return Describe(layer, m_layers[size_t(layer)].next);
}

bool Animator::IsInTransition(int layer) const {
    return layer >= 0 && size_t(layer) < m_layers.size() && m_layers[size_t(layer)].next.state >= 0;
}

int Animator::LayerIndex(std::string_view name) const {
    for (size_t i = 0; i < m_layers.size(); ++i)
        if (m_controller->Base()->Layers()[i].name == name) return int(i);
    return -1;
}

void Animator::SetLayerWeight(int layer, float weight) {
    if (layer >= 0 && size_t(layer) < m_layers.size()) m_layers[size_t(layer)].weight = weight;
}

bool Animator::Allows(const AnimatorController::Transition& transition, float time) const {
    using Test = AnimatorController::Test;
    // A negative `after` asks for no time. Otherwise it is compared with all plays so far: 0.5 is
    // met halfway through the first turn and stays met in later ones. An empty list of conditions
    // counts as fulfilled.
    if (transition.after >= 0 && time < transition.after) return false;
    return std::ranges::all_of(transition.conditions, [this](const AnimatorController::Condition& condition) {
        float value = m_numbers[size_t(condition.parameter)];
        switch (condition.test) {
            case Test::IsOn:
                return value != 0;
            case Test::IsOff:
                return value == 0;
            case Test::Equal:
                return value == condition.value;
            case Test::Different:
                return value != condition.value;
            case Test::Greater:
                return value > condition.value;
            case Test::Less:
                return value < condition.value;
        }
        return false;
    });
}

Animator::Playing Animator::Entering(int layer, const AnimatorController::Transition& transition) const {
    Playing entering{transition.state, 0};
    if (!transition.keepsTime && transition.earlyParameter < 0) return entering;
    float seconds = 0;
    // Starts before the beginning: 0.2 seconds early in a state of 1 second gives the time -0.2. A
    // clip without a loop holds its first pose until 0, a loop shows the end of its turn.
    if (transition.earlyParameter >= 0) seconds = -m_numbers[size_t(transition.earlyParameter)];
    if (transition.keepsTime) {
        AnimatorState ending = CurrentState(layer);
        // What the ending state ran past its mark goes to the new one. At 1.05 plays with `after`
        // 1 and a length of 2 seconds, 0.1 seconds are left over, which is 0.1 plays of a state
        // lasting 1 second.
        seconds = (ending.time - transition.after) * ending.length;
        entering.isFresh = false;  // or this frame's time would be lost
    }
    // An endless ending state or a new one of length 0 can give infinity or no number; the state
    // then starts at 0.
    if (float time = seconds / Describe(layer, entering).length; std::isfinite(time)) entering.time = time;
    return entering;
}

void Animator::TakeTransition(int layer) {
    Layer& target = m_layers[size_t(layer)];
    if (target.next.state >= 0) return;  // what is asked for meanwhile waits until the blend is over
    const AnimatorController& base = *m_controller->Base();
    const AnimatorController::Layer& owner = base.Layers()[size_t(layer)];
    // Transitions from anywhere go before the state's own, and the first allowed one is taken, so
    // their order is their rank. A layer takes one at most per call.
    for (const auto* transitions : {&owner.fromAnywhere, &owner.states[size_t(target.current.state)].transitions}) {
        for (const AnimatorController::Transition& transition : *transitions) {
            if (!Allows(transition, target.current.time)) continue;
            // Only the triggers of the transition taken are used up. Layers share the numbers and
            // are served in order, so a trigger used by a lower layer is already off for those
            // above it.
            for (const AnimatorController::Condition& condition : transition.conditions)
                if (base.Parameters()[size_t(condition.parameter)].kind == AnimatorController::Kind::Trigger)
                    m_numbers[size_t(condition.parameter)] = 0;
            (transition.blend > 0 ? target.next : target.current) = Entering(layer, transition);
            target.blend = transition.blend;
            target.blended = 0;
            return;
        }
    }
}

// However fast a loop runs, one frame tells the events and makes the steps of no more turns than these.
constexpr int MOST_TURNS_A_FRAME = 100;

// Where in its clip a state stands that has been played so often.
static float ClipTime(const AnimationClip& clip, float time) {
    // floor also brings negative times into the turn: -0.25 becomes 0.75. A whole number gives the
    // start of the clip, not its end.
    if (clip.IsLooping()) return (time - std::floor(time)) * clip.Length();
    return std::clamp(time, 0.f, 1.f) * clip.Length();
}

// The weight counts for the root's step alone; events are told however faint the state is.
void Animator::MoveOn(int layer, Playing& playing, float seconds, float weight) {
    const AnimatorController::State& state = StateAt(layer, playing.state);
    const std::shared_ptr<AnimationClip>& clip = ClipOf(layer, playing.state);
    float before = playing.time;
    if (!playing.isFresh) {
        float speed = state.speed * (state.speedParameter < 0 ? 1 : m_numbers[size_t(state.speedParameter)]);
        // A clip of length 0 counts a second as one play, so that transitions waiting for its end
        // still come.
        playing.time += clip->Length() > 0 ? seconds * speed / clip->Length() : seconds * speed;
        if (!std::isfinite(playing.time)) playing.time = before;
        if (m_hasRootMotion && layer == 0) MoveRoot(*clip, before, playing.time, weight);
    }
    // Running backwards tells no events.
    if (!clip->Events().empty() && clip->Length() > 0 && playing.time >= before) {
        // A first moment includes its own events, a later one those since the moment before.
        float from = playing.isFresh ? std::nextafter(before, -1.f) : before;
        float last = clip->IsLooping() ? std::floor(playing.time) : 0;
        float first = clip->IsLooping() ? std::floor(before) : 0;
        // Example: in a loop of 2 seconds, an event at 0.5 lies at 0.25 plays. Going from 0.9 to
        // 1.3, turn 0 gives 0.25, which is past, and turn 1 gives 1.25, which is due.
        for (float turn = 0; turn <= std::min(last - first, float(MOST_TURNS_A_FRAME)); ++turn)
            for (const AnimationClip::Event& event : clip->Events())
                if (float at = first + turn + event.time / clip->Length(); at > from && at <= playing.time)
                    m_dueEvents.push_back(event);
    }
    playing.isFresh = false;
}

// The step that the clip makes between two moments, seen from where the root stands at the first.
void Animator::MoveRoot(const AnimationClip& clip, float from, float to, float weight) {
    const AnimationClip::Track* root = nullptr;
    for (const AnimationClip::Track& track : clip.Tracks())
        if (track.path.empty()) root = &track;
    if (!root) return;
    auto at = [root](float time) {
        Motion motion;
        if (!root->position.IsEmpty()) {
            auto [key, rest] = root->position.Find(time);
            motion.position = root->position.values[key];
            // Find gives a rest of 0 at the last key and for steps, so key + 1 is read only where
            // it exists.
            if (rest > 0) motion.position = glm::mix(motion.position, root->position.values[key + 1], rest);
        }
        if (!root->rotation.IsEmpty()) {
            auto [key, rest] = root->rotation.Find(time);
            motion.rotation = root->rotation.values[key];
            if (rest > 0) motion.rotation = glm::slerp(motion.rotation, root->rotation.values[key + 1], rest);
        }
        return motion;
    };
    auto add = [this, weight, &at](float start, float end) {
        Motion a = at(start), b = at(end);
        glm::quat back = glm::inverse(a.rotation);
        // The way is first turned into the root's own view at the start, then by what has been
        // gathered so far, so that steps of several turns and states follow one another.
        m_rootStep.position += m_rootStep.rotation * (back * (b.position - a.position)) * weight;
        // The turn is weighted by going only part of the way from no rotation: 40 degrees at
        // weight 0.25 add 10.
        m_rootStep.rotation =
            glm::normalize(m_rootStep.rotation * glm::slerp(glm::quat(1, 0, 0, 0), back * b.rotation, weight));
    };
    if (!clip.IsLooping()) return add(ClipTime(clip, from), ClipTime(clip, to));
    // A loop is cut where it wraps, or the jump from its end to its start would count as a step
    // back. From 0.9 to 2.3 it adds 0.9 to the end, a full turn, and 0 to 0.3. The end is given as
    // Length(), because ClipTime would turn it into 0.
    for (int turn = 0; turn < MOST_TURNS_A_FRAME && std::floor(from) < std::floor(to); ++turn) {
        add(ClipTime(clip, from), clip.Length());
        from = std::floor(from) + 1;
    }
    add(ClipTime(clip, from), ClipTime(clip, to));
}

void Animator::Advance(float seconds) {
    if (!m_controller || !m_controller->Base()) return;
    // A new base has other states: they start from the beginning.
    if (m_version != m_controller->Version()) Rebind();
    if (!m_mixer->IsBound()) m_mixer->Bind(Object());
    m_mixer->SetRootFixed(m_hasRootMotion);
    m_mixer->SetMotionScale(m_motionScale);
    m_rootStep = {};
    seconds *= m_speed;

    m_mixer->Begin();
    for (int i = 0; i < int(m_layers.size()); ++i) {
        Layer& layer = m_layers[size_t(i)];
        // Judged by the time reached in the last call, before this one's seconds are added.
        TakeTransition(i);
        float share = 0;
        if (layer.next.state >= 0) {
            // Blends follow the animator's speed but grow when it runs backwards too. With a blend
            // of 0.2 and steps of 0.05, a fresh state has shares of 0, 0.25, 0.5 and 0.75, then
            // takes over. `blend` is above 0 whenever there is a next state, so the division
            // holds.
            if (!layer.next.isFresh) layer.blended += std::abs(seconds);
            share = std::min(layer.blended / layer.blend, 1.f);
            if (share >= 1) {
                // Done before MoveOn, so that the new state moves once and with full weight.
                layer.current = layer.next;
                layer.next = {};
                share = 0;
            }
        }
        MoveOn(i, layer.current, seconds, 1 - share);
        if (layer.next.state >= 0) MoveOn(i, layer.next, seconds, share);

        m_mixer->BeginLayer(size_t(i), layer.weight, m_controller->Base()->Layers()[size_t(i)].mask);
        for (const Playing* playing : {&layer.current, &layer.next}) {
            if (playing->state < 0) continue;
            const std::shared_ptr<AnimationClip>& clip = ClipOf(i, playing->state);
            m_mixer->Add(clip, ClipTime(*clip, playing->time), playing == &layer.next ? share : 1 - share);
        }
        m_mixer->EndLayer();
    }
    m_isInitialized = true;
    if (m_hasRootMotion) {
        SceneObject& object = Object();
        // The position comes first: the step is seen from the rotation at the start of the frame,
        // and turning first would bend it.
        object.SetLocalPosition(object.LocalPosition() + object.LocalRotation() * m_rootStep.position);
        object.SetLocalRotation(glm::normalize(object.LocalRotation() * m_rootStep.rotation));
    }
    m_mixer->Apply();
    // Last, because an event may play another state or set a controller, which changes the layers
    // used above.
    if (!m_dueEvents.empty()) RunEvents();
}

void Animator::RunEvents() {
    // The list is taken out first, so that an operation that calls Advance fills and runs a new
    // one instead of changing this one.
    for (const AnimationClip::Event& event : std::exchange(m_dueEvents, {})) {
        if (event.argument.empty())
            Object().SendMessage(event.operation);
        else
            Object().SendMessage(event.operation, {Value(event.argument)});
    }
}
