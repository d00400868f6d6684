/*
 * JSON text becomes a controller that is shared and not changed afterwards, and overrides put
 * other clips in its place for one user. Reading goes from parameters to layers, and within a
 * layer from all states to their transitions, because names are turned into indices on the way and
 * must be known by then. Controllers are kept by name once read, while an override is made anew
 * for each request. An override counts a version up when its base changes, which tells its user
 * that indices into the old one no longer hold.
 */
#include "platform/stage/animator_controller.h"

#include <nlohmann/json.hpp>

#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/template/json_depth.h"

struct ControllerReader {
    using Json = nlohmann::json;
    static constexpr float FASTEST = 1000;

    AnimatorController& controller;
    float blend = 0;
    bool keepsTime = false;

    // Triggers come into being when first mentioned; other kinds must stand under "parameters", or
    // a misspelt name would pass unseen. A name that exists is returned whatever its kind, so a
    // plain condition can also ask for a bool.
    int ParameterOf(const std::string& name, bool isTrigger) {
        auto& parameters = controller.m_parameters;
        for (size_t i = 0; i < parameters.size(); ++i)
            if (parameters[i].name == name) return int(i);
        if (!isTrigger) throw Error(fmt::format("there is no parameter \"{}\"", name));
        parameters.push_back({name, AnimatorController::Kind::Trigger, 0});
        return int(parameters.size()) - 1;
    }

    void ReadParameters(const Json& json) {
        using Kind = AnimatorController::Kind;
        for (const auto& [name, value] : json.items()) {
            // The kind follows from how the value is written: a string is a trigger, true a bool,
            // 1 an integer, 1.0 a float. The text of the string isn't used. Null or a list ends up
            // as a float and throws when it is read.
            Kind kind = value.is_string()           ? Kind::Trigger
                        : value.is_boolean()        ? Kind::Bool
                        : value.is_number_integer() ? Kind::Integer
                                                    : Kind::Float;
            float start = kind == Kind::Trigger ? 0
                          : kind == Kind::Bool  ? float(value.get<bool>())
                                                : value.get<float>();
            controller.m_parameters.push_back({name, kind, start});
        }
    }

    AnimatorController::Condition ReadCondition(const std::string& text) {
        using Test = AnimatorController::Test;
        // Understands "jump", "!jump", "speed>0.5", "speed<2", "count=2" and "count!=2". The
        // search begins at the second character, so there is always one before the sign to look
        // at. There is no ">=": its "=" would be read as part of the number and throw. A space
        // before the sign belongs to the name.
        size_t sign = text.find_first_of("=<>", 1);
        if (text.empty()) throw Error("a condition is empty");
        if (sign == text.npos) {
            bool isOff = text[0] == '!';
            return {ParameterOf(text.substr(isOff), true), isOff ? Test::IsOff : Test::IsOn, 0};
        }
        bool isNot = text[sign] == '=' && text[sign - 1] == '!';
        Test test = isNot               ? Test::Different
                    : text[sign] == '=' ? Test::Equal
                    : text[sign] == '<' ? Test::Less
                                        : Test::Greater;
        // In "count!=2" the sign is at 6; one less leaves "count" as the name, and the number
        // begins at 7.
        return {ParameterOf(text.substr(0, sign - isNot), false), test,
                Json::parse(text.substr(sign + 1)).get<float>()};
    }

    static int StateOf(const AnimatorController::Layer& layer, const std::string& name) {
        for (size_t i = 0; i < layer.states.size(); ++i)
            if (layer.states[i].name == name) return int(i);
        throw Error(fmt::format("there is no state \"{}\"", name));
    }

    // States with the same clip name share one slot, across layers too. The first to name it
    // decides what it holds; "motion", "length" and "loop" of later ones are passed over.
    int SlotOf(const std::string& name, const Json& state) {
        auto& slots = controller.m_slots;
        for (size_t i = 0; i < slots.size(); ++i)
            if (slots[i]->Name() == name) return int(i);
        if (state.contains("motion")) {
            const Json& motion = state["motion"];
            // A motion written in place is read here, a named one is copied, because SetName below
            // would otherwise rename the clip that others load.
            slots.push_back(motion.is_object() ? AnimationClip::FromJson(motion.dump(), name)
                                               : std::make_shared<AnimationClip>(*LoadAsset<AnimationClip>(motion)));
            slots.back()->SetName(name);
            return int(slots.size()) - 1;
        }
        // Without a motion the slot gets a clip that moves nothing but has a length, so that
        // states last and transitions come in time until an override fills it. A negative length
        // becomes 0.
        slots.push_back(std::make_shared<AnimationClip>(name, std::max(state.value("length", 1.f), 0.f)));
        slots.back()->SetLooping(state.value("loop", false));
        return int(slots.size()) - 1;
    }

    void ReadTransitions(const Json& json, AnimatorController::Layer& layer, size_t index) {
        AnimatorController::State& state = layer.states[index];
        for (const Json& entry : json.value("to", Json::array())) {
            AnimatorController::Transition transition;
            transition.state = StateOf(layer, entry.at("state").get<std::string>());
            for (const Json& condition : entry.value("if", Json::array()))
                transition.conditions.push_back(ReadCondition(condition.get<std::string>()));
            // A transition without conditions waits for one full play, or it would leave the state
            // at once; one with conditions doesn't wait unless it says so.
            transition.after = entry.value("after", transition.conditions.empty() ? 1.f : -1.f);
            transition.blend = entry.value("blend", blend);
            state.transitions.push_back(std::move(transition));
        }
        // Added after the "to" entries, so it is taken only when none of them is allowed.
        if (json.contains("then"))
            state.transitions.push_back(
                {StateOf(layer, json["then"].get<std::string>()), {}, 1, json.value("blend", blend), keepsTime});
        Json trigger = json.value("trigger", Json());
        if (trigger.is_null() || trigger == false) return;
        // "trigger": true names the trigger after the state, a string gives it another name.
        int parameter = ParameterOf(trigger.is_string() ? trigger.get<std::string>() : state.name, true);
        // Kept with the layer, so it can be taken from whichever state is playing, this one
        // included.
        layer.fromAnywhere.push_back({int(index), {{parameter}}, -1, json.value("blend", blend)});
        if (json.contains("earlyBy"))
            layer.fromAnywhere.back().earlyParameter = ParameterOf(json["earlyBy"].get<std::string>(), false);
    }

    void ReadLayer(const Json& json) {
        AnimatorController::Layer layer;
        layer.name = json.value("name", fmt::format("Layer {}", controller.m_layers.size()));
        layer.weight = json.value("weight", 1.f);
        layer.mask = json.value("mask", std::vector<std::string>());
        const Json& states = json.at("states");
        for (const Json& entry : states) {
            AnimatorController::State state;
            state.name = entry.at("name").get<std::string>();
            state.slot = SlotOf(entry.value("clip", state.name), entry);
            state.speed = entry.value("speed", 1.f);
            // Limits the speed in both directions.
            if (std::abs(state.speed) > FASTEST)
                throw Error(fmt::format("state \"{}\" has a speed of {}", state.name, state.speed));
            if (entry.contains("speedBy"))
                state.speedParameter = ParameterOf(entry["speedBy"].get<std::string>(), false);
            layer.states.push_back(std::move(state));
        }
        if (layer.states.empty()) throw Error(fmt::format("layer \"{}\" has no states", layer.name));
        if (json.contains("start")) layer.start = StateOf(layer, json["start"].get<std::string>());
        // A second pass, since a transition may lead to a state further down. Both lists have the
        // same order, so `i` means the same state in each.
        for (size_t i = 0; i < layer.states.size(); ++i) ReadTransitions(states.at(i), layer, i);
        controller.m_layers.push_back(std::move(layer));
    }
};

static nlohmann::json ParseController(std::string_view text) {
    // Done before parsing, so that text nested too deeply doesn't reach the parser.
    CheckJsonDepth(text);
    return nlohmann::json::parse(text, nullptr, true, true);  // with comments
}

static std::optional<std::string> ReadBuiltinController(const std::string& name) {
    return Files::Read(Files::BuiltinFolder() + "/" + name + ".json");
}

// The other one must be whole by itself, so that none can begin with itself.
static nlohmann::json BeginLikeAnother(const nlohmann::json& json) {
    auto other = json.at("from").get<std::string>();
    std::optional<std::string> text = ReadBuiltinController(other);
    if (!text) throw Error(fmt::format("there is no controller \"{}\" to begin with", other));
    nlohmann::json whole = ParseController(*text);
    // Parameters of the same name replace the other's, new ones are added. Besides these and the
    // states nothing is taken from the new text: layers, "blend" and "keepsTime" stay those of the
    // other.
    whole["parameters"].update(json.value("parameters", nlohmann::json::object()));
    nlohmann::json& states = whole.at("layers").at(0).at("states");
    for (const nlohmann::json& state : json.value("states", nlohmann::json::array())) {
        // A state of the same name is replaced as a whole, not field by field, so it has to repeat
        // the transitions it wants to keep. New ones go to the end of the first layer.
        auto same = std::ranges::find_if(states, [&](const auto& other) { return other.at("name") == state.at("name"); });
        if (same == states.end())
            states.push_back(state);
        else
            *same = state;
    }
    return whole;
}

std::shared_ptr<const AnimatorController> AnimatorController::FromJson(std::string_view text, const std::string& name) {
    auto controller = std::make_shared<AnimatorController>();
    controller->m_name = name;
    try {
        nlohmann::json json = ParseController(text);
        // Before the reader is made, since its defaults come from the joined text.
        if (json.contains("from")) json = BeginLikeAnother(json);
        ControllerReader reader{*controller, json.value("blend", 0.f), json.value("keepsTime", false)};
        reader.ReadParameters(json.value("parameters", nlohmann::json::object()));
        for (const nlohmann::json& layer : json.at("layers")) reader.ReadLayer(layer);
        if (controller->m_layers.empty()) throw Error("it has no layers");
    } catch (const std::exception& error) {
        // Errors of the parser and of the reader both end here and get the controller's name; one
        // that is half read is never returned.
        throw Error(fmt::format("animator controller \"{}\" is damaged: {}", name, error.what()));
    }
    return controller;
}

template <>
std::shared_ptr<const AnimatorController> LoadAsset<const AnimatorController>(const std::string& name) {
    using Known = NamedAssets<const AnimatorController>;
    if (std::shared_ptr<const AnimatorController> controller = Known::Find(name)) return controller;
    std::optional<std::string> text = ReadBuiltinController(name);
    if (!text) throw Error(fmt::format("there is no animator controller \"{}\"", name));
    std::shared_ptr<const AnimatorController> controller = AnimatorController::FromJson(*text, name);
    // Reached only after reading went well, so a damaged controller isn't remembered and the next
    // request reads it again.
    Known::Add(name, controller);
    return controller;
}

template <>
std::shared_ptr<AnimatorOverride> LoadAsset<AnimatorOverride>(const std::string& name) {
    return std::make_shared<AnimatorOverride>(LoadAsset<const AnimatorController>(name));
}

void AnimatorOverride::SetBase(std::shared_ptr<const AnimatorController> base) {
    m_base = std::move(base);
    m_clips.clear();
    // The clips lie in the order of the base's slots, which lets one index serve both. Without a
    // base there are none, so SetClip and GetClip don't touch the null pointer.
    if (m_base) m_clips = m_base->Slots(), m_name = m_base->Name();
    ++m_version;
}

bool AnimatorOverride::SetClip(std::string_view slot, std::shared_ptr<AnimationClip> clip) {
    for (size_t i = 0; i < m_clips.size(); ++i) {
        if (m_base->Slots()[i]->Name() != slot) continue;
        // Null puts the base's own clip back. Slots go by the names in the base, whatever the clip
        // put there is called. The version stays, so a state that is playing goes on at the same
        // share of the new clip.
        m_clips[i] = clip ? std::move(clip) : m_base->Slots()[i];
        return true;
    }
    return false;
}

std::shared_ptr<AnimationClip> AnimatorOverride::GetClip(std::string_view slot) const {
    for (size_t i = 0; i < m_clips.size(); ++i)
        if (m_base->Slots()[i]->Name() == slot) return m_clips[i];
    return nullptr;
}
