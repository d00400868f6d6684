/*
 * Blends animation clips into the transforms, component fields and material properties of the
 * objects below a root. Bind sets the root; then each frame runs Begin, for each layer BeginLayer,
 * Add per clip and EndLayer, and last Apply, which writes the outcome. Add resolves a clip's paths
 * through BindingOf into indices of m_places and m_fields, and gathers weighted sums there.
 * EndLayer lays those sums over what earlier layers left, starting from the rest values noted at
 * first binding. What no clip moves any more is put back to rest once.
 */
#include "platform/stage/pose_mixer.h"

#include "platform/scene/scene_object.h"
#include "platform/stage/renderer.h"

namespace {

// What a clip can drive, as up to four numbers.
glm::vec4 ReadNumbers(const TypeInfo& type, const void* field) {
    glm::vec4 value(0);
    switch (type.kind) {
        case TypeKind::Bool:
            value.x = *static_cast<const bool*>(field);
            break;
        case TypeKind::Float:
            value.x = *static_cast<const float*>(field);
            break;
        case TypeKind::Integer:
        case TypeKind::Enum: {
            int64_t number = 0;
            std::memcpy(&number, field, type.size);
            // The bytes were copied into a zeroed 64-bit number, so without this an int32 of -1
            // would read as 4294967295.
            if (type.size == 4) number = int32_t(number);
            value.x = float(number);
            break;
        }
        case TypeKind::Vec2:
        case TypeKind::Vec3:
        case TypeKind::Vec4:
        case TypeKind::Color:
        case TypeKind::Rect:
            std::memcpy(&value, field, type.size);
            break;
        default:
            break;
    }
    return value;
}

// FieldOf lets only these kinds of component fields through. The list must match ReadNumbers, and
// WriteNumbers copies the vector kinds straight from four floats, so a type larger than 16 bytes
// must not join.
bool CanAnimate(const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
        case TypeKind::Float:
        case TypeKind::Integer:
        case TypeKind::Enum:
        case TypeKind::Vec2:
        case TypeKind::Vec3:
        case TypeKind::Vec4:
        case TypeKind::Color:
        case TypeKind::Rect:
            return true;
        default:
            return false;
    }
}

void WriteNumbers(const TypeInfo& type, void* field, const glm::vec4& value) {
    if (type.kind == TypeKind::Bool) {
        *static_cast<bool*>(field) = value.x > 0.5f;
    } else if (type.kind == TypeKind::Integer || type.kind == TypeKind::Enum) {
        int64_t number = int64_t(std::lround(value.x));
        std::memcpy(field, &number, type.size);
    } else {
        std::memcpy(field, &value, type.size);
    }
}

constexpr std::string_view MATERIAL_FIELD = "material.";

}  // namespace

void PoseMixer::Bind(SceneObject& root) {
    // What clips have moved goes back first, so that its rest is not taken from the middle of a motion.
    for (Place& place : m_places)
        if (place.isMoved && place.object && !(m_isRootFixed && place.path.empty()))
            place.object->SetLocalPlace(place.restPosition, place.restRotation, place.restScale);
    // The lists are emptied before the old values are written, because Write may run code that
    // binds again. m_held isn't touched and outlasts a change of root.
    std::vector<Field> fields = std::move(m_fields);
    m_places.clear();
    m_fields.clear();
    m_bindings.clear();
    m_root = root;
    for (const Field& field : fields)
        if (field.isMoved) Write(field, field.rest);
}

// Notes the whole branch by path, so Find still reaches these objects after they are moved
// elsewhere in the tree. Of two children with one name the later wins.
void PoseMixer::KeepHoldOf(const std::string& path, SceneObject& object) {
    m_held[path] = object;
    for (Ref<SceneObject> child : object.Children()) KeepHoldOf(path + "/" + child->Name(), *child);
}

Ref<SceneObject> PoseMixer::Find(const std::string& path) const {
    if (auto held = m_held.find(path); held != m_held.end()) return held->second;
    return path.empty() ? m_root : m_root->FindChild(path);
}

// Clips that name the same path share one entry and one rest. An index is returned rather than a
// pointer, because m_places may grow later.
int PoseMixer::PlaceOf(const std::string& path) {
    Ref<SceneObject> object = Find(path);
    if (!object) return -1;
    for (size_t i = 0; i < m_places.size(); ++i)
        if (m_places[i].path == path) return int(i);
    Place place{.object = object, .path = path};
    place.restPosition = object->LocalPosition();
    place.restRotation = object->LocalRotation();
    place.restScale = object->LocalScale();
    m_places.push_back(std::move(place));
    return int(m_places.size()) - 1;
}

int PoseMixer::FieldOf(const AnimationClip::FieldTrack& track) {
    Ref<SceneObject> object = Find(track.path);
    if (!object) return -1;
    for (size_t i = 0; i < m_fields.size(); ++i)
        if (m_fields[i].path == track.path && m_fields[i].name == track.field) return int(i);

    // The name tells the target: "active" is the object's switch, "material." comes before a
    // property of the renderer's materials, and anything else is a class and a field around the
    // first dot.
    Field field{.object = object, .name = track.field, .path = track.path};
    if (track.field == "active") {
        field.rest.x = object->IsSelfActive();
    } else if (track.field.starts_with(MATERIAL_FIELD)) {
        Ref<Renderer> renderer = object->Get<Renderer>();
        if (!renderer) return -1;
        field.component = renderer;
        std::shared_ptr<Material> material = renderer->OwnMaterial();
        if (material) field.rest = material->GetVector(track.field.substr(MATERIAL_FIELD.size()));
    } else {
        size_t dot = track.field.find('.');
        if (dot == track.field.npos) return -1;
        std::string_view type = std::string_view(track.field).substr(0, dot);
        const ClassInfo* wanted = ClassInfo::Find(type);
        for (Ref<Component> component : object->Components()) {
            // A base class's name fits too; the first component that matches is taken and later
            // ones aren't tried.
            if (!wanted || !component->Class().IsA(*wanted)) continue;
            field.info = component->Class().FindField(std::string_view(track.field).substr(dot + 1));
            field.component = component;
            field.notice = component->Class().FindMethod("OnAnimated");
            break;
        }
        if (!field.info || !CanAnimate(field.info->type())) return -1;
        field.rest =
            ReadNumbers(field.info->type(), reinterpret_cast<const char*>(field.component.Get()) + field.info->offset);
    }
    m_fields.push_back(std::move(field));
    return int(m_fields.size()) - 1;
}

const PoseMixer::Binding& PoseMixer::BindingOf(const std::shared_ptr<AnimationClip>& clip) {
    size_t count = clip->Tracks().size() + clip->FieldTracks().size();
    // The track count is compared as well, so a clip that has gained tracks is bound anew. The
    // reference returned is good until the next clip that has to be bound.
    for (Binding& binding : m_bindings)
        if (binding.clip == clip && binding.trackCount == count) return binding;
    // Clips that nobody else holds any more have been replaced.
    std::erase_if(m_bindings, [&clip](const Binding& old) { return old.clip == clip || old.clip.use_count() == 1; });
    Binding binding{clip, count, {}, {}};
    // A target that isn't found is stored as -1, which keeps the indices in step with the clip's
    // tracks.
    for (const AnimationClip::Track& track : clip->Tracks()) binding.places.push_back(PlaceOf(track.path));
    for (const AnimationClip::FieldTrack& track : clip->FieldTracks()) binding.fields.push_back(FieldOf(track));
    return m_bindings.emplace_back(std::move(binding));
}

void PoseMixer::Begin() {
    for (Place& place : m_places) {
        // Apply needs last frame's answer to know what has to go back to rest.
        place.wasMoved = place.isMoved;
        place.isMoved = false;
    }
    for (Field& field : m_fields) {
        field.wasMoved = field.isMoved;
        field.isMoved = false;
    }
}

void PoseMixer::BeginLayer(size_t number, float weight, const std::vector<std::string>& mask) {
    m_layerBit = 1u << (number & 31);
    m_layerWeight = std::clamp(weight, 0.f, 1.f);
    // Only the address is kept: the mask has to live until the layer's last Add.
    m_mask = mask.empty() ? nullptr : &mask;
    for (Place& place : m_places) {
        place.positionWeight = place.rotationWeight = place.scaleWeight = 0;
        place.positionSum = place.scaleSum = glm::vec3(0);
        place.rotationSum = glm::quat(0, 0, 0, 0);
    }
    for (Field& field : m_fields) {
        field.weight = 0;
        field.sum = glm::vec4(0);
    }
}

template <class Target>
bool PoseMixer::IsOpen(Target& target) const {
    if (!m_mask) return true;
    // The answer is remembered per layer bit, so a layer's mask should stay the same until Bind
    // clears the entries. The mask "Hips/Spine" opens itself and "Hips/Spine/Arm", but not
    // "Hips/Spine2".
    if (!(target.knownMasks & m_layerBit)) {
        target.knownMasks |= m_layerBit;
        for (const std::string& name : *m_mask)
            if (target.path.starts_with(name) && (target.path.size() == name.size() || target.path[name.size()] == '/'))
                target.openMasks |= m_layerBit;
    }
    return target.openMasks & m_layerBit;
}

void PoseMixer::Add(const std::shared_ptr<AnimationClip>& clip, float time, float weight) {
    if (!clip || weight <= 0) return;
    size_t known = m_places.size();
    const Binding& binding = BindingOf(clip);
    // Binding a new clip may add places in the middle of a layer, after BeginLayer has cleared the
    // others.
    for (size_t i = known; i < m_places.size(); ++i) {
        m_places[i].positionWeight = m_places[i].rotationWeight = m_places[i].scaleWeight = 0;
        m_places[i].positionSum = m_places[i].scaleSum = glm::vec3(0);
        m_places[i].rotationSum = glm::quat(0, 0, 0, 0);
    }
    const std::vector<AnimationClip::Track>& tracks = clip->Tracks();
    for (size_t i = 0; i < tracks.size(); ++i) {
        if (binding.places[i] < 0) continue;
        const AnimationClip::Track& track = tracks[i];
        Place& place = m_places[size_t(binding.places[i])];
        if (!IsOpen(place)) continue;
        if (!track.rotation.IsEmpty()) {
            auto [key, rest] = track.rotation.Find(time);
            glm::quat turn = track.rotation.values[key];
            if (rest > 0) {
                const glm::quat& next = track.rotation.values[key + 1];
                turn = turn * (1 - rest) + next * rest;
                turn = turn * (1 / std::sqrt(glm::dot(turn, turn)));
            }
            // A quaternion and its negative are the same turn; adding with the matching sign keeps
            // two that are alike from cancelling out.
            float side = glm::dot(place.rotationSum, turn) < 0 ? -weight : weight;
            place.rotationSum = place.rotationSum + turn * side;
            place.rotationWeight += weight;
        }
        auto add = [time, weight](const Keys<glm::vec3>& keys, glm::vec3& sum, float& total) {
            if (keys.IsEmpty()) return;
            auto [key, rest] = keys.Find(time);
            // Keys 2 and 6 with rest 0.25 and weight 0.5 add 0.75 + 0.75 = 1.5, which is 3 at half
            // weight.
            sum += keys.values[key] * ((1 - rest) * weight);
            if (rest > 0) sum += keys.values[key + 1] * (rest * weight);
            total += weight;
        };
        add(track.position, place.positionSum, place.positionWeight);
        add(track.scale, place.scaleSum, place.scaleWeight);
    }
    const std::vector<AnimationClip::FieldTrack>& fields = clip->FieldTracks();
    for (size_t i = 0; i < fields.size(); ++i) {
        if (binding.fields[i] < 0 || fields[i].values.IsEmpty()) continue;
        Field& field = m_fields[size_t(binding.fields[i])];
        if (!IsOpen(field)) continue;
        auto [key, rest] = fields[i].values.Find(time);
        field.sum += fields[i].values.values[key] * ((1 - rest) * weight);
        if (rest > 0) field.sum += fields[i].values.values[key + 1] * (rest * weight);
        field.weight += weight;
    }
}

void PoseMixer::EndLayer() {
    for (Place& place : m_places) {
        if (place.positionWeight + place.rotationWeight + place.scaleWeight <= 0) continue;
        // The first layer to touch a place starts from its rest; later ones go on from the result
        // so far.
        if (!place.isMoved) {
            place.position = place.restPosition;
            place.rotation = place.restRotation;
            place.scale = place.restScale;
            place.isMoved = true;
        }
        // What only one of two mixed clips moves is shared with what was there before.
        auto merge = [this](glm::vec3& result, const glm::vec3& sum, float weight) {
            // Weight 0.5 of a clip at 2 over a value of 10, in a full layer, gives 10 * 0.5 + 1 =
            // 6. The sum isn't divided by its weight, so a layer's weights should add up to 1 at
            // most.
            if (weight > 0) result = result * (1 - weight * m_layerWeight) + sum * m_layerWeight;
        };
        merge(place.position, place.positionSum * m_motionScale, std::min(place.positionWeight, 1.f));
        merge(place.scale, place.scaleSum, std::min(place.scaleWeight, 1.f));
        if (place.rotationWeight > 0) {
            // The same mix for turns: the old one joins with the sign nearer to the new, and the
            // result is normalized. A sum of nearly nothing leaves the old one in place.
            float rest = 1 - std::min(place.rotationWeight, 1.f) * m_layerWeight;
            glm::quat turn = place.rotationSum * m_layerWeight;
            if (rest > 0.0001f) turn = turn + place.rotation * (glm::dot(turn, place.rotation) < 0 ? -rest : rest);
            float length = glm::dot(turn, turn);
            if (length > 1e-12f) place.rotation = turn * (1 / std::sqrt(length));
        }
    }
    for (Field& field : m_fields) {
        if (field.weight <= 0) continue;
        if (!field.isMoved) field.value = field.rest;
        field.isMoved = true;
        field.value = field.value * (1 - std::min(field.weight, 1.f) * m_layerWeight) + field.sum * m_layerWeight;
    }
}

void PoseMixer::Write(const Field& field, const glm::vec4& value) {
    if (field.name == "active") {
        if (field.object) field.object->SetActive(value.x > 0.5f);
        return;
    }
    Component* component = field.component.Get();
    if (!component) return;
    // Only a material's property comes without info, and FieldOf stored a Renderer for it, so the
    // cast below holds.
    if (!field.info) {
        std::string property = field.name.substr(MATERIAL_FIELD.size());
        for (const std::shared_ptr<Material>& material : static_cast<Renderer*>(component)->Materials())
            if (material) material->Set(property, value);
        return;
    }
    WriteNumbers(field.info->type(), reinterpret_cast<char*>(component) + field.info->offset, value);
    if (field.notice) field.notice->call(*component, {});
}

void PoseMixer::Apply() {
    for (Place& place : m_places) {
        // What moved neither now nor last frame is left alone, so other code may place it. What
        // has just stopped moving gets its rest once.
        if (!place.isMoved && !place.wasMoved) continue;
        SceneObject* object = place.object.Get();
        // An empty path is the root; when fixed, it keeps its place whatever the clips say.
        if (!object || (m_isRootFixed && place.path.empty())) continue;
        if (place.isMoved)
            object->SetLocalPlace(place.position, place.rotation, place.scale);
        else
            object->SetLocalPlace(place.restPosition, place.restRotation, place.restScale);
    }
    if (m_fields.empty()) return;
    // Changing a field may call code that binds this anew.
    std::vector<std::pair<Field, glm::vec4>> changes;
    for (const Field& field : m_fields)
        if (field.isMoved || field.wasMoved) changes.emplace_back(field, field.isMoved ? field.value : field.rest);
    for (const auto& [field, value] : changes) Write(field, value);
}
