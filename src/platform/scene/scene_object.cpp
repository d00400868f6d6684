/*
 * Keeps one object's links to its parent, children and components, along with the two states that
 * flow down the tree: whether it is active, and where it stands. Activity is pushed down at once
 * by UpdateActive, which then wakes or disables the components concerned. Place is handled lazily:
 * a setter marks the subtree stale, and WorldMatrix works a matrix out when somebody reads it.
 * World setters convert to the parent's space and end in the local ones, so all marking goes
 * through MarkMoved.
 */
#include "platform/scene/scene_object.h"

#include "platform/scene/failure.h"
#include "platform/scene/routine_scheduler.h"
#include "platform/scene/scene_tree.h"

// Both loops end because each deletion takes its own entry out of the list: a child by its Detach,
// a component by SceneTree::Delete. No goodbye is said here; DestroyNow does that beforehand.
SceneObject::~SceneObject() {
    Detach();
    while (!m_children.empty()) delete m_children.back();
    while (!m_components.empty()) SceneTree::Delete(*m_components.front());
}

void SceneObject::Detach() {
    ++s_treeVersion;
    auto& siblings = m_parent ? m_parent->m_children : SceneTree::roots;
    auto place = std::ranges::find(siblings, this);
    // A template without a parent is in no list, so not finding it is normal.
    if (place != siblings.end()) siblings.erase(place);
    m_parent = nullptr;
}

void SceneObject::SetLayerDeep(int layer) {
    m_layer = layer;
    for (SceneObject* child : m_children) child->SetLayerDeep(layer);
}

// Changes the object's own wish. Below an inactive parent nothing else happens until that parent
// becomes active.
void SceneObject::SetActive(bool isActive) {
    if (m_isSelfActive == isActive) return;
    m_isSelfActive = isActive;
    UpdateActive();
}

// An object is active if it wishes to be and its parent is. The walk stops where the flag doesn't
// change, since everything below depends on it and so can't change either.
void SceneObject::UpdateActive() {
    // All flags change before the first callback, so that callbacks see the tree as it will be.
    std::vector<Component*> changed;
    auto mark = [&changed](auto& self, SceneObject& object) -> void {
        bool isActive =
            !object.m_isTemplate && object.m_isSelfActive && (!object.m_parent || object.m_parent->m_isActive);
        if (object.m_isActive == isActive) return;
        object.m_isActive = isActive;
        changed.insert(changed.end(), object.m_components.begin(), object.m_components.end());
        for (SceneObject* child : object.m_children) self(self, *child);
    };
    mark(mark, *this);
    // Nothing is deleted before the end of the frame, so the pointers hold.
    for (Component* component : changed) {
        // The flag is read again here, as an earlier callback in this loop may have switched the
        // object back. Doomed objects aren't woken any more.
        if (component->m_object->m_isActive) {
            if (!component->m_object->m_isDoomed) component->Wake();
        } else {
            component->Disable();
            component->StopRoutines();
        }
    }
}

void SceneObject::SetParent(Ref<SceneObject> newParent, bool keepsWorldPlace) {
    SceneObject* parent = newParent.Get();
    if (parent == m_parent) return;
    // IsChildOf counts the object itself, so this also refuses an object as its own parent. A loop
    // would make every walk up or down endless.
    if (parent && parent->IsChildOf(*this)) throw Error("An object can't be put below itself: " + Path());
    if (parent && parent->m_isTemplate != m_isTemplate) throw Error("Templates and objects don't mix: " + Path());
    glm::vec3 position, scale;
    glm::quat rotation;
    // Must be read before Detach, as all three are worked out through the old parent.
    if (keepsWorldPlace) position = Position(), rotation = Rotation(), scale = WorldScale();
    Detach();
    m_parent = parent;
    if (parent)
        parent->m_children.push_back(this);
    else if (!m_isTemplate)
        SceneTree::roots.push_back(this);
    MarkMoved();
    if (keepsWorldPlace) {
        if (parent) {
            glm::vec3 outer = parent->WorldScale();
            // A world scale of 2 below a parent of scale 4 becomes 0.5. On an axis where the
            // parent is scaled to 0 no local value can restore it, so the world value is kept.
            for (int i = 0; i < 3; ++i) scale[i] = outer[i] != 0 ? scale[i] / outer[i] : scale[i];
        }
        // Written without a mark, as the place is already stale and nothing has read the matrix
        // since.
        m_localScale = scale;
        SetRotation(rotation);
        SetPosition(position);
    }
    // Comes last, so that callbacks see the object in its final place.
    UpdateActive();
}

size_t SceneObject::SiblingIndex() const {
    auto& siblings = m_parent ? m_parent->m_children : SceneTree::roots;
    return size_t(std::ranges::find(siblings, this) - siblings.begin());
}

// The index counts the siblings without this object: in A, B, C, moving A to 1 gives B, A, C.
// Anything too large puts it last.
void SceneObject::SetSiblingIndex(size_t index) {
    auto& siblings = m_parent ? m_parent->m_children : SceneTree::roots;
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::min(index, siblings.size()), this);
}

// True for the object itself as well.
bool SceneObject::IsChildOf(const SceneObject& other) const {
    const SceneObject* object = this;
    while (object && object != &other) object = object->m_parent;
    return object != nullptr;
}

SceneObject& SceneObject::Root() {
    SceneObject* object = this;
    while (object->m_parent) object = object->m_parent;
    return *object;
}

// Of several children with the same name, each is tried until the rest of the path fits. Inactive
// ones are found too.
Ref<SceneObject> SceneObject::FindChild(std::string_view path) const {
    size_t slash = path.find('/');
    std::string_view name = path.substr(0, slash);
    for (SceneObject* child : m_children) {
        if (child->m_name != name) continue;
        if (slash == path.npos) return child;
        if (Ref<SceneObject> found = child->FindChild(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

// Depth first: a match anywhere below the first child comes before the second child itself.
Ref<SceneObject> SceneObject::FindDeep(std::string_view name) const {
    for (SceneObject* child : m_children) {
        if (child->m_name == name) return child;
        if (Ref<SceneObject> found = child->FindDeep(name)) return found;
    }
    return nullptr;
}

std::string SceneObject::Path() const {
    return m_parent ? m_parent->Path() + "/" + m_name : m_name;
}

Component& SceneObject::Add(const ClassInfo& info) {
    // A class without `create` can't be instantiated.
    if (!info.create) throw Error(fmt::format("{} is only a base and can't be added to {}", info.name, Path()));
    Component* component = info.create();
    component->m_object = this;
    m_components.push_back(component);
    // The object and the list entry must be set before this, as the woken component may use both.
    // On an inactive object, UpdateActive does it later.
    if (m_isActive) component->Wake();
    return *component;
}

// Returns how many components had the operation. Disabled components are called too. The loop goes
// by index because a called method may add components, which then get the message as well.
int SceneObject::SendMessage(std::string_view operation, std::span<const Value> arguments) {
    if (!m_isActive) return 0;
    int count = 0;
    for (size_t i = 0; i < m_components.size(); ++i) {
        Component* component = m_components[i];
        const MethodInfo* method = component->Class().FindMethod(operation);
        if (!method) continue;
        method->call(*component, arguments);
        ++count;
    }
    return count;
}

int SceneObject::BroadcastMessage(std::string_view operation, std::span<const Value> arguments) {
    int count = SendMessage(operation, arguments);
    for (Ref<SceneObject> child : Children()) count += child->BroadcastMessage(operation, arguments);
    return count;
}

// Three moves with no read in between walk the subtree once and raise the version by 1.
void SceneObject::MarkMoved() {
    // A stale object has only stale ones below it, and whoever read its version read its matrix too.
    if (m_isPlaceStale) return;
    m_isPlaceStale = true;
    ++m_placeVersion;
    for (SceneObject* child : m_children) child->MarkMoved();
}

void SceneObject::SetLocalPosition(glm::vec3 position) {
    // An unchanged value leaves the matrices of the whole subtree valid.
    if (m_localPosition == position) return;
    m_localPosition = position;
    MarkMoved();
}

void SceneObject::SetLocalRotation(glm::quat rotation) {
    if (m_localRotation == rotation) return;
    m_localRotation = rotation;
    MarkMoved();
}

void SceneObject::SetLocalScale(glm::vec3 scale) {
    if (m_localScale == scale) return;
    m_localScale = scale;
    MarkMoved();
}

void SceneObject::SetLocalPlace(glm::vec3 position, glm::quat rotation, glm::vec3 scale) {
    m_localPosition = position;
    m_localRotation = rotation;
    m_localScale = scale;
    MarkMoved();
}

// Asking the parent first refreshes every stale ancestor, which keeps the rule that nothing below
// a stale object is fresh. With a parent at (5, 0, 0), scaled by 2 and not turned, a local
// position of (1, 0, 0) gives 2 * 1 + 5 = 7 on x.
const glm::mat4& SceneObject::WorldMatrix() const {
    if (!m_isPlaceStale) return m_worldMatrix;
    glm::mat3 turn = glm::mat3_cast(m_localRotation);
    if (m_parent) {
        // Column by column: the last row is always the same, and a product of whole matrices works it out too.
        const glm::mat4& outer = m_parent->WorldMatrix();
        auto turned = [&outer](glm::vec3 way) { return outer[0] * way.x + outer[1] * way.y + outer[2] * way.z; };
        for (int axis = 0; axis < 3; ++axis) m_worldMatrix[axis] = turned(turn[axis] * m_localScale[axis]);
        m_worldMatrix[3] = turned(m_localPosition) + outer[3];
    } else {
        m_worldMatrix = {glm::vec4(turn[0] * m_localScale.x, 0), glm::vec4(turn[1] * m_localScale.y, 0),
                         glm::vec4(turn[2] * m_localScale.z, 0), glm::vec4(m_localPosition, 1)};
    }
    m_isPlaceStale = false;
    return m_worldMatrix;
}

glm::quat SceneObject::Rotation() const {
    return m_parent ? m_parent->Rotation() * m_localRotation : m_localRotation;
}

// Multiplies axis by axis and ignores turns in between, so below an unevenly scaled parent a
// turned child gets an approximation.
glm::vec3 SceneObject::WorldScale() const {
    return m_parent ? m_parent->WorldScale() * m_localScale : m_localScale;
}

void SceneObject::SetPosition(glm::vec3 position) {
    SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position);
}

void SceneObject::SetRotation(glm::quat rotation) {
    // Takes the parent's turn off from the left, as Rotation puts it on there. Normalising keeps
    // rounding errors from growing over repeated calls.
    SetLocalRotation(m_parent ? glm::normalize(glm::inverse(m_parent->Rotation()) * rotation) : rotation);
}

// The distance is in world units in both cases: own space turns it but doesn't scale it.
void SceneObject::Translate(glm::vec3 by, bool inOwnSpace) {
    SetPosition(Position() + (inOwnSpace ? Rotation() * by : by));
}

void SceneObject::Rotate(glm::vec3 degrees) {
    // Multiplied on the right, so it turns about the object's own axes as they stand now.
    SetLocalRotation(glm::normalize(m_localRotation * FromEuler(degrees)));
}

glm::vec3 SceneObject::ToLocal(glm::vec3 point) const {
    const glm::mat4& matrix = WorldMatrix();
    glm::mat3 turn(matrix);
    // The determinant is the volume scale: 1e-7 on each axis gives 1e-21 and counts as nothing,
    // while 1e-6 gives 1e-18 and is still inverted.
    if (std::abs(glm::determinant(turn)) < 1e-20f) return glm::vec3(0);  // scaled to nothing
    // Undoes the matrix in reverse order: at (5, 0, 0) with scale 2, the point (7, 0, 0) becomes
    // (2, 0, 0) and then (1, 0, 0).
    return glm::inverse(turn) * (point - glm::vec3(matrix[3]));
}
