#pragma once

// An error that carries the calls that led to it, so that the log can show them.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& text);
    const std::string& Stack() const { return m_stack; }

private:
    std::string m_stack;
};

// The base of everything that a reference can name: scene objects and components.
class Entity {
public:
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;
    virtual ~Entity();

    // Unique while the program runs, and never 0.
    uint64_t Id() const { return uint64_t(m_generation) << 32 | m_index; }
    // True from its OnDestroy on: others can still name it until all have said goodbye, but events pass it over.
    bool HasLeft() const { return m_hasLeft; }

protected:
    Entity();

private:
    friend class SceneCopier;
    friend struct SceneTree;
    template <class T>
    friend class Ref;

    uint32_t m_index;
    uint32_t m_generation;
    Entity* m_copy = nullptr;  // this entity's counterpart while a tree is being copied
    bool m_hasLeft = false;
};

namespace detail {
struct EntitySlot {
    Entity* entity;
    uint32_t generation;
};
extern EntitySlot* g_entitySlots;
[[noreturn]] void ThrowNoneReference(const char* type);
}  // namespace detail

// The only way to keep hold of an object or component: reads as none once its target is destroyed, and using
// a none reference is an error that ends the callback, never a crash. It is made from a pointer, an object, nullptr or
// a reference to a subclass, so it is also what a function takes. It never turns into a pointer by itself: a pointer
// doesn't notice that its target is gone. T may be an interface that components offer.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (!target) return;
        const Entity* entity;
        if constexpr (std::is_base_of_v<Entity, T>)
            entity = target;
        else
            entity = &dynamic_cast<const Entity&>(*target);
        m_index = entity->m_index;
        m_generation = entity->m_generation;
    }
    Ref(T& target) : Ref(&target) {}
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
        : m_index(other.m_index), m_generation(other.m_generation) {}

    // The target, or null when there is none.
    T* Get() const {
        const detail::EntitySlot& slot = detail::g_entitySlots[m_index];
        if (slot.generation != m_generation) return nullptr;
        if constexpr (std::is_base_of_v<Entity, T>)
            return static_cast<T*>(slot.entity);
        else
            return dynamic_cast<T*>(slot.entity);
    }
    // The target as a subclass or an interface; none when it isn't one.
    template <class U>
    Ref<U> As() const {
        return dynamic_cast<U*>(Get());
    }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* target = Get()) return *target;
        detail::ThrowNoneReference(__PRETTY_FUNCTION__);
    }
    explicit operator bool() const {
        const detail::EntitySlot& slot = detail::g_entitySlots[m_index];
        return slot.generation == m_generation && slot.entity;
    }

    bool operator==(std::nullptr_t) const { return !*this; }
    template <class U>
    bool operator==(const U* other) const {
        return Get() == other;
    }
    template <class U>
    bool operator==(const Ref<U>& other) const {
        static_assert(
            requires(T * a, U * b) { a == b; }, "These two can never be the same");
        return Key() == other.Key();
    }
    // Tells targets apart also after they are gone: a key for maps and a stable order.
    uint64_t TargetId() const { return uint64_t(m_generation) << 32 | m_index; }

private:
    template <class U>
    friend class Ref;
    uint64_t Key() const { return *this ? TargetId() : 0; }

    uint32_t m_index = 0;
    uint32_t m_generation = 0;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return std::hash<uint64_t>()(ref.TargetId()); }
};
