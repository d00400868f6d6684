/*
 * Builds animation clips, loads them from JSON and can pose a tree at a single moment. FromJson
 * reads key lists through ReadKeys and ReadTurns, which put extra keys where a smooth path or a
 * wide turn needs them, and passes the tracks to the Add overloads. These stretch the clip's
 * length to the last key or event. LoadAsset looks among the named assets before it reads a file.
 */
#include "platform/stage/animation_clip.h"

#include <nlohmann/json.hpp>

#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/scene/numbers.h"
#include "platform/stage/pose_mixer.h"
#include "platform/template/json_depth.h"

void AnimationClip::Add(Track track) {
    // A quaternion and its negative are the same rotation, but mixing neighbours of opposite sign
    // would go the long way round. Going from front to back compares each key with one that is
    // already settled.
    for (size_t i = 1; i < track.rotation.values.size(); ++i) {
        glm::quat& turn = track.rotation.values[i];
        if (glm::dot(turn, track.rotation.values[i - 1]) < 0) turn = -turn;
    }
    // Times must rise, as only the last is looked at. A clip of length 1 with a last key at 1.5
    // becomes 1.5 long; a longer given length stays.
    for (const std::vector<float>* times : {&track.position.times, &track.rotation.times, &track.scale.times})
        if (!times->empty()) m_length = std::max(m_length, times->back());
    m_tracks.push_back(std::move(track));
}

void AnimationClip::Add(FieldTrack track) {
    if (!track.values.times.empty()) m_length = std::max(m_length, track.values.times.back());
    m_fieldTracks.push_back(std::move(track));
}

void AnimationClip::Add(Event event) {
    m_length = std::max(m_length, event.time);
    // The list stays sorted by time, and events at the same time keep the order in which they were
    // added.
    auto place = std::ranges::upper_bound(m_events, event.time, {}, &Event::time);
    m_events.insert(place, std::move(event));
}

void AnimationClip::Sample(const std::shared_ptr<AnimationClip>& clip, SceneObject& root, float time) {
    // The mixer lives for this call only: one layer and one clip at full weight.
    PoseMixer mixer;
    mixer.Bind(root);
    mixer.Begin();
    mixer.BeginLayer(0, 1, {});
    mixer.Add(clip, time, 1);
    mixer.EndLayer();
    mixer.Apply();
}

namespace {

using ClipJson = nlohmann::json;

// Numbers by time; a smooth list runs through its keys without corners.
// Keys are put between those that are written, so a short text can ask for any number of them.
void CheckKeyCount(size_t count) {
    if (count > 2'000'000) throw Error("it has more keys than any clip");
}

Keys<glm::vec4> ReadKeys(const ClipJson& list, bool isSmooth, bool isStep) {
    Keys<glm::vec4> keys;
    for (const ClipJson& key : list) {
        float time = key.at(0).get<float>();
        // The size limit keeps the index into the four components in range. Strictly rising times
        // keep the spans that slope divides by above 0.
        if (key.size() > 5 || (!keys.times.empty() && time <= keys.times.back()))
            throw Error("a key is a time and up to four numbers, and later ones follow earlier ones");
        // Numbers that a key leaves out stay 0: [1, 5] means (5, 0, 0, 0) at time 1.
        glm::vec4 value(0);
        for (size_t i = 1; i < key.size(); ++i) value[int(i) - 1] = key.at(i).get<float>();
        keys.Add(time, value);
    }
    keys.isStep = isStep;
    // Steps must hold their values, and two keys would give the same straight line anyway.
    if (!isSmooth || isStep || keys.times.size() < 3) return keys;

    Keys<glm::vec4> fine;
    // The slope at a key runs from the key before to the key after; an end key stands in for its
    // missing neighbour. Values 0, 4, 6 at times 0, 1, 3 give slopes 4, 2 and 1.
    auto slope = [&keys](size_t i) {
        size_t before = i ? i - 1 : 0, after = std::min(i + 1, keys.times.size() - 1);
        return (keys.values[after] - keys.values[before]) / (keys.times[after] - keys.times[before]);
    };
    for (size_t i = 0; i + 1 < keys.times.size(); ++i) {
        float span = keys.times[i + 1] - keys.times[i];
        // About 30 keys a second: a span of 0.5 s gets 15 steps. The upper bound limits what a
        // single span can add between two checks of the count.
        int steps = std::clamp(ToInt(std::ceil(span * 30)), 1, 3000);
        CheckKeyCount(fine.times.size());
        for (int step = 0; step < steps; ++step) {
            float t = float(step) / float(steps), t2 = t * t, t3 = t2 * t;
            fine.Add(keys.times[i] + span * t,
                     (2 * t3 - 3 * t2 + 1) * keys.values[i] + (t3 - 2 * t2 + t) * span * slope(i) +
                         (3 * t2 - 2 * t3) * keys.values[i + 1] + (t3 - t2) * span * slope(i + 1));
        }
    }
    // The loop writes the start of each span but not its end, so the last key is still due.
    fine.Add(keys.times.back(), keys.values.back());
    return fine;
}

// Doesn't carry isStep over, so it suits only lists that are mixed between keys.
template <class T, class Convert>
Keys<T> ConvertKeys(const Keys<glm::vec4>& from, Convert convert) {
    Keys<T> to;
    for (size_t i = 0; i < from.times.size(); ++i) to.Add(from.times[i], convert(from.values[i]));
    return to;
}

// Angles are mixed as angles: a full turn stays one.
Keys<glm::quat> ReadTurns(const ClipJson& list, bool isSmooth) {
    Keys<glm::vec4> angles = ReadKeys(list, isSmooth, false), fine;
    for (size_t i = 0; i + 1 < angles.times.size(); ++i) {
        CheckKeyCount(fine.times.size());
        glm::vec4 change = angles.values[i + 1] - angles.values[i];
        float widest = std::max({std::abs(change.x), std::abs(change.y), std::abs(change.z)});
        // A turn about y from 0 to 360 gets 12 steps of 30 degrees. As quaternions its two ends
        // are the same rotation, so without keys between them nothing would turn.
        int steps = std::clamp(ToInt(widest / 30), 1, 3000);
        for (int step = 0; step < steps; ++step) {
            float t = float(step) / float(steps);
            fine.Add(angles.times[i] + (angles.times[i + 1] - angles.times[i]) * t, angles.values[i] + change * t);
        }
    }
    // An empty list has no last key to read and gives an empty track.
    if (!angles.times.empty()) fine.Add(angles.times.back(), angles.values.back());
    return ConvertKeys<glm::quat>(fine, [](const glm::vec4& value) { return FromEuler(glm::vec3(value)); });
}

}  // namespace

std::shared_ptr<AnimationClip> AnimationClip::FromJson(std::string_view text, const std::string& name) {
    try {
        CheckJsonDepth(text);
        ClipJson json = ClipJson::parse(text);
        // This is a lower bound: a negative length counts as 0, and later keys and events extend
        // it.
        auto clip = std::make_shared<AnimationClip>(name, std::max(json.value("length", 0.f), 0.f));
        clip->SetLooping(json.value("loop", false));
        bool isSmooth = json.value("smooth", false);
        ClipJson objects = json.value("objects", ClipJson::object());
        size_t keyCount = 0;
        // Adds up the keys of all lists, so that many lists, each within the limit, can't pass it
        // together.
        auto counted = [&keyCount](auto keys) {
            CheckKeyCount(keyCount += keys.times.size());
            return keys;
        };
        for (const auto& [path, lists] : objects.items()) {
            Track track{path, {}, {}, {}};
            // The three place fields gather in one track for the object; any other name becomes a
            // field track of its own, and "active" switches in steps instead of being mixed.
            for (const auto& [field, list] : lists.items()) {
                auto toVector = [](const glm::vec4& value) { return glm::vec3(value); };
                if (field == "position")
                    track.position = ConvertKeys<glm::vec3>(counted(ReadKeys(list, isSmooth, false)), toVector);
                else if (field == "rotation")
                    track.rotation = counted(ReadTurns(list, isSmooth));
                else if (field == "scale")
                    track.scale = ConvertKeys<glm::vec3>(counted(ReadKeys(list, isSmooth, false)), toVector);
                else
                    clip->Add(FieldTrack{path, field, counted(ReadKeys(list, isSmooth, field == "active"))});
            }
            // An object with field tracks alone gets no empty place track.
            if (!track.position.IsEmpty() || !track.rotation.IsEmpty() || !track.scale.IsEmpty())
                clip->Add(std::move(track));
        }
        // An event is [time, operation] or [time, operation, argument]; without the third, the
        // argument is empty text.
        for (const ClipJson& event : json.value("events", ClipJson::array()))
            clip->Add(Event{event.at(0).get<float>(), event.at(1).get<std::string>(),
                            event.size() > 2 ? event.at(2).get<std::string>() : std::string()});
        return clip;
    } catch (const std::exception& error) {
        // Parser errors don't know which clip they concern, so its name is added here.
        throw Error(fmt::format("clip \"{}\" is damaged: {}", name, error.what()));
    }
}

template <>
std::shared_ptr<AnimationClip> LoadAsset<AnimationClip>(const std::string& name) {
    if (std::shared_ptr<AnimationClip> clip = NamedAssets<AnimationClip>::Find(name)) return clip;
    std::optional<std::string> text = Files::Read(Files::BuiltinFolder() + "/" + name + ".json");
    if (!text) throw Error(fmt::format("there is no clip \"{}\"", name));
    std::shared_ptr<AnimationClip> clip = AnimationClip::FromJson(*text, name);
    // Reached only after a successful read, so a damaged clip isn't registered and the next
    // request reads the file again.
    NamedAssets<AnimationClip>::Add(name, clip);
    return clip;
}
