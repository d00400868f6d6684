#pragma once

#include "platform/render/named_assets.h"
#include "platform/scene/shapes.h"

class SceneObject;

// Values that something takes over time, joined by straight lines or held until the next one.
template <class T>
struct Keys {
    std::vector<float> times;
    std::vector<T> values;
    bool isStep = false;

    bool IsEmpty() const { return times.empty(); }
    void Add(float time, const T& value) {
        times.push_back(time);
        values.push_back(value);
    }
    // The key at or before the time and how far the next one is under way.
    std::pair<size_t, float> Find(float time) const {
        size_t last = times.size() - 1;
        if (time <= times[0]) return {0, 0.f};
        if (time >= times[last]) return {last, 0.f};
        // Keys mostly come at even distances, so the first guess is nearly always right.
        size_t i = size_t(float(last) * (time - times[0]) / (times[last] - times[0]));
        if (i >= last) i = last - 1;
        while (times[i] > time) --i;
        while (times[i + 1] <= time) ++i;
        return {i, isStep ? 0.f : (time - times[i]) / (times[i + 1] - times[i])};
    }
};

// A motion: where the objects below one object stand over time, what some of their fields hold, and which operations
// are called on the way. Objects are named by their path below the one that plays the clip; an empty path is itself.
class AnimationClip {
public:
    struct Track {
        std::string path;
        Keys<glm::vec3> position;
        Keys<glm::quat> rotation;  // neighbours lie on the same side, so that they can be mixed as they are
        Keys<glm::vec3> scale;
    };
    // Of the object: "active". Of its renderer's own materials: "material._Color". Of a component: "Label.m_color".
    struct FieldTrack {
        std::string path, field;
        Keys<glm::vec4> values;
    };
    struct Event {
        float time = 0;
        std::string operation;  // called by name on the object that plays the clip
        std::string argument;   // may be empty
    };

    explicit AnimationClip(std::string name, float length = 0) : m_name(std::move(name)), m_length(length) {}
    // A clip written as text; throws an error that names it when it is damaged. Each object has lists of keys, and a
    // key is its time followed by its numbers, rotations as angles in degrees:
    //   {"length": 1, "loop": true, "smooth": true, "objects": {"Door": {"rotation": [[0, 0, 0, 0], [1, 0, 90, 0]],
    //    "active": [[0, 1], [0.5, 0]]}}, "events": [[0.5, "OnDoor", "open"]]}
    static std::shared_ptr<AnimationClip> FromJson(std::string_view text, const std::string& name);

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    float Length() const { return m_length; }  // seconds
    bool IsLooping() const { return m_isLooping; }
    void SetLooping(bool isLooping) { m_isLooping = isLooping; }

    // The clip becomes as long as its last key unless it is longer already.
    void Add(Track track);
    void Add(FieldTrack track);
    void Add(Event event);
    const std::vector<Track>& Tracks() const { return m_tracks; }
    const std::vector<FieldTrack>& FieldTracks() const { return m_fieldTracks; }
    const std::vector<Event>& Events() const { return m_events; }  // by time

    // Puts everything below `root` where it is at that time, without playing.
    static void Sample(const std::shared_ptr<AnimationClip>& clip, SceneObject& root, float time);

private:
    std::string m_name;
    float m_length;
    bool m_isLooping = false;
    std::vector<Track> m_tracks;
    std::vector<FieldTrack> m_fieldTracks;
    std::vector<Event> m_events;
};

ASSET(AnimationClip)
