#pragma once

#include "platform/scene/component.h"

// A thing in the scene: a name, a place in the tree and in space, and components that make it behave.
// Space is left-handed: y up, yaw 0 looks along +z, angles in degrees.
class SceneObject final : public Entity {
public:
    ~SceneObject() override;

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::string& Tag() const { return m_tag; }
    void SetTag(std::string tag) { m_tag = std::move(tag); }
    int Layer() const { return m_layer; }
    void SetLayer(int layer) { m_layer = layer; }
    void SetLayerDeep(int layer);  // with all descendants

    bool IsSelfActive() const { return m_isSelfActive; }
    bool IsActive() const { return m_isActive; }  // itself and all its parents
    void SetActive(bool isActive);

    // The tree.
    Ref<SceneObject> Parent() const { return m_parent; }
    void SetParent(Ref<SceneObject> parent, bool keepsWorldPlace = true);
    size_t ChildCount() const { return m_children.size(); }
    SceneObject& Child(size_t index) const { return *m_children.at(index); }
    // As they are now: the tree may change while the list is walked.
    std::vector<Ref<SceneObject>> Children() const { return {m_children.begin(), m_children.end()}; }
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    bool IsChildOf(const SceneObject& other) const;  // an object is its own child
    SceneObject& Root();
    // By path, such as "Window/Close"; inactive children too; none when there is none.
    Ref<SceneObject> FindChild(std::string_view path) const;
    // By name among all descendants, depth first.
    Ref<SceneObject> FindDeep(std::string_view name) const;
    std::string Path() const;  // for messages
    // Changes whenever any object leaves its place in the tree: who keeps what it found above an object looks again.
    static uint32_t TreeVersion() { return s_treeVersion; }

    // Components.
    template <class T>
    T& Add() {
        return static_cast<T&>(Add(T::StaticClass()));
    }
    Component& Add(const ClassInfo& info);
    template <class T>
    Ref<T> Get() const {
        for (Component* component : m_components)
            if (T* match = As<T>(component)) return match;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        Ref<T> present = Get<T>();
        return present ? *present : Add<T>();
    }
    // In this object first, then depth first below it.
    template <class T>
    Ref<T> GetInChildren(bool withInactive = false) const {
        if (!withInactive && !m_isActive) return nullptr;
        if (Ref<T> own = Get<T>()) return own;
        for (SceneObject* child : m_children)
            if (Ref<T> match = child->GetInChildren<T>(withInactive)) return match;
        return nullptr;
    }
    template <class T>
    Ref<T> GetInParents(bool withInactive = false) const {
        for (const SceneObject* object = this; object; object = object->m_parent)
            if (withInactive || object->m_isActive)
                if (Ref<T> match = object->Get<T>()) return match;
        return nullptr;
    }
    template <class T>
    std::vector<Ref<T>> GetAll() const {
        std::vector<Ref<T>> all;
        Collect(all);
        return all;
    }
    template <class T>
    std::vector<Ref<T>> GetAllInChildren(bool withInactive = false) const {
        std::vector<Ref<T>> all;
        CollectDeep(all, withInactive);
        return all;
    }
    std::vector<Ref<Component>> Components() const { return {m_components.begin(), m_components.end()}; }
    size_t ComponentCount() const { return m_components.size(); }
    Component& ComponentAt(size_t index) const { return *m_components.at(index); }

    // Calls the operation on every component that names it in METHODS; an inactive object hears nothing.
    // Returns how many were called.
    int SendMessage(std::string_view operation, std::span<const Value> arguments = {});
    int SendMessage(std::string_view operation, std::initializer_list<Value> arguments) {
        return SendMessage(operation, std::span(arguments.begin(), arguments.size()));
    }
    int BroadcastMessage(std::string_view operation, std::span<const Value> arguments = {});  // children too

    // Place, relative to the parent and in the world.
    glm::vec3 LocalPosition() const { return m_localPosition; }
    glm::quat LocalRotation() const { return m_localRotation; }
    glm::vec3 LocalEuler() const { return ToEuler(m_localRotation); }
    glm::vec3 LocalScale() const { return m_localScale; }
    void SetLocalPosition(glm::vec3 position);
    void SetLocalRotation(glm::quat rotation);
    void SetLocalEuler(glm::vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }
    void SetLocalScale(glm::vec3 scale);
    void SetLocalPlace(glm::vec3 position, glm::quat rotation, glm::vec3 scale);
    glm::vec3 Position() const { return glm::vec3(WorldMatrix()[3]); }
    glm::quat Rotation() const;
    glm::vec3 Euler() const { return ToEuler(Rotation()); }
    glm::vec3 WorldScale() const;
    void SetPosition(glm::vec3 position);
    void SetRotation(glm::quat rotation);
    void SetEuler(glm::vec3 degrees) { SetRotation(FromEuler(degrees)); }
    void Translate(glm::vec3 by, bool inOwnSpace = true);
    void Rotate(glm::vec3 degrees);  // about its own axes
    void LookAt(glm::vec3 point, glm::vec3 up = {0, 1, 0}) { SetRotation(LookRotation(point - Position(), up)); }
    glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }
    glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
    glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
    const glm::mat4& WorldMatrix() const;
    glm::vec3 ToWorld(glm::vec3 point) const { return glm::vec3(WorldMatrix() * glm::vec4(point, 1)); }
    glm::vec3 ToLocal(glm::vec3 point) const;
    // Changes whenever the world matrix may have changed: lets drawing keep what it computed.
    uint32_t PlaceVersion() const { return m_placeVersion; }

    // A template is a tree that is only ever copied: none of its components runs.
    bool IsTemplate() const { return m_isTemplate; }

private:
    friend class Component;
    friend class FrameLoop;
    friend class SceneCopier;
    friend struct SceneTree;

    SceneObject(std::string name, bool isTemplate) : m_name(std::move(name)), m_isTemplate(isTemplate) {}

    template <class T>
    static T* As(Component* component) {
        if constexpr (requires { T::StaticClass(); })
            return component->Class().IsA(T::StaticClass()) ? static_cast<T*>(component) : nullptr;
        else
            return dynamic_cast<T*>(component);  // an interface that components may also offer
    }
    template <class T>
    void Collect(std::vector<Ref<T>>& all) const {
        for (Component* component : m_components)
            if (T* match = As<T>(component)) all.push_back(match);
    }
    template <class T>
    void CollectDeep(std::vector<Ref<T>>& all, bool withInactive) const {
        if (!withInactive && !m_isActive) return;
        Collect(all);
        for (SceneObject* child : m_children) child->CollectDeep(all, withInactive);
    }
    void Detach();
    void UpdateActive();
    void MarkMoved();

    static inline uint32_t s_treeVersion = 1;
    std::string m_name;
    std::string m_tag;
    SceneObject* m_parent = nullptr;
    std::vector<SceneObject*> m_children;
    std::vector<Component*> m_components;

    glm::vec3 m_localPosition{0};
    glm::quat m_localRotation{1, 0, 0, 0};
    glm::vec3 m_localScale{1};
    mutable glm::mat4 m_worldMatrix{1};
    uint32_t m_placeVersion = 1;
    mutable bool m_isPlaceStale = false;

    int m_layer = 0;
    bool m_isSelfActive = true;
    bool m_isActive = false;
    bool m_isTemplate = false;
    bool m_survivesLoad = false;
    bool m_isDoomed = false;  // its destruction is under way
};
