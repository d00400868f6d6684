#pragma once

#include "platform/scene/entity.h"
#include "platform/stage/animation_clip.h"

class Component;
struct FieldInfo;
struct MethodInfo;

// Mixes clips and moves the objects below one object accordingly. A frame is: Begin, then for each layer its clips with
// BeginLayer, Add and EndLayer, then Apply.
class PoseMixer {
public:
    // Forgets what it found. From now on clips move what is below `root`.
    void Bind(SceneObject& root);
    bool IsBound() const { return bool(m_root); }
    // The path means this object from now on, wherever it hangs.
    void KeepHoldOf(const std::string& path, SceneObject& object);

    void Begin();
    // Only what the mask names, or what lies below it, is moved by the layer; an empty mask lets everything through.
    // The same number always comes with the same mask.
    void BeginLayer(size_t number, float weight, const std::vector<std::string>& mask);
    // Weights within a layer add up to 1.
    void Add(const std::shared_ptr<AnimationClip>& clip, float time, float weight);
    void EndLayer();
    void Apply();

    // Takes what clips say about the root itself out of the pose, for whoever moves it by steps.
    void SetRootFixed(bool isFixed) { m_isRootFixed = isFixed; }
    // What the positions that clips give are multiplied by.
    void SetMotionScale(float scale) { m_motionScale = scale; }

private:
    // Something that clips move, with what it was before: what a clip doesn't name goes back to that.
    struct Place {
        Ref<SceneObject> object;
        std::string path;
        glm::vec3 restPosition, restScale;
        glm::quat restRotation;
        glm::vec3 position, scale;  // the result of the layers so far
        glm::quat rotation;
        glm::vec3 positionSum, scaleSum;  // of the layer that is being mixed
        glm::quat rotationSum;
        float positionWeight, rotationWeight, scaleWeight;
        bool isMoved = false;                    // by any layer of this frame
        bool wasMoved = false;                   // in the frame before
        uint32_t knownMasks = 0, openMasks = 0;  // one bit for each layer
    };
    struct Field {
        Ref<SceneObject> object;
        Ref<Component> component;
        const FieldInfo* info = nullptr;
        std::string name;  // a material's property, or "active"
        std::string path;
        const MethodInfo* notice = nullptr;  // operation OnAnimated, for who must hear of a change
        glm::vec4 rest{0}, value{0}, sum{0};
        float weight = 0;
        bool isMoved = false, wasMoved = false;
        uint32_t knownMasks = 0, openMasks = 0;
    };
    struct Binding {
        std::shared_ptr<AnimationClip> clip;
        size_t trackCount;
        std::vector<int> places;  // for each track; -1: there is no such object
        std::vector<int> fields;
    };

    const Binding& BindingOf(const std::shared_ptr<AnimationClip>& clip);
    Ref<SceneObject> Find(const std::string& path) const;
    int PlaceOf(const std::string& path);
    int FieldOf(const AnimationClip::FieldTrack& track);
    template <class Target>
    bool IsOpen(Target& target) const;
    static void Write(const Field& field, const glm::vec4& value);

    Ref<SceneObject> m_root;
    std::map<std::string, Ref<SceneObject>> m_held;
    std::vector<Place> m_places;
    std::vector<Field> m_fields;
    std::vector<Binding> m_bindings;
    const std::vector<std::string>* m_mask = nullptr;
    uint32_t m_layerBit = 1;
    float m_layerWeight = 1;
    float m_motionScale = 1;
    bool m_isRootFixed = false;
};
