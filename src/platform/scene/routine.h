#pragma once

#include "platform/scene/entity.h"

class Component;
class Routine;
class RoutineScheduler;

// What a routine waits for. A wait ends at the earliest in the next frame.
struct Wait {
    enum class Kind : uint8_t { Frame, EndOfFrame, FixedStep, Seconds, RealSeconds, Until };
    Kind kind;
    double seconds = 0;
    std::function<bool()> condition;
};
inline Wait NextFrame() {
    return {Wait::Kind::Frame};
}
inline Wait EndOfFrame() {
    return {Wait::Kind::EndOfFrame};
}
inline Wait NextFixedStep() {
    return {Wait::Kind::FixedStep};
}
inline Wait Seconds(double seconds) {
    return {Wait::Kind::Seconds, seconds};
}
inline Wait RealSeconds(double seconds) {
    return {Wait::Kind::RealSeconds, seconds};
}
// Asked at once, and then once a frame.
inline Wait Until(std::function<bool()> condition) {
    return {Wait::Kind::Until, 0, std::move(condition)};
}

// A wait with an outcome, which co_await gives. Other classes become one by an operation Awaited().
template <class T>
struct [[nodiscard]] Awaitable {
    std::function<bool()> isOver;  // asked at once, and then once a frame
    std::function<T()> outcome;    // asked once, when it is over

    Awaitable Awaited() const { return *this; }
};

// `co_await Abandon()` ends the routine and all that wait for it: they can't go on without what it was to bring.
struct Abandon {};

struct RoutinePromise {
    // The compiler hands over what the routine was called with: the host is the component that it belongs to, or,
    // for a free routine, the component whose callback or routine is running.
    RoutinePromise() { Begin(nullptr); }
    template <class First, class... Rest>
    explicit RoutinePromise(First& first, Rest&...) {
        if constexpr (std::is_base_of_v<Component, std::remove_const_t<First>>)
            Begin(const_cast<std::remove_const_t<First>*>(&first));
        else
            Begin(nullptr);
    }
    ~RoutinePromise();

    Routine get_return_object();
    struct StartAwaiter {
        RoutinePromise& promise;
        bool await_ready() noexcept;
        void await_suspend(std::coroutine_handle<>) noexcept {}
        void await_resume() noexcept { promise.Enter(); }
    };
    StartAwaiter initial_suspend() noexcept { return {*this}; }
    std::suspend_always final_suspend() noexcept;
    void return_void() {}
    void unhandled_exception();

    struct WaitAwaiter {
        RoutinePromise& promise;
        Wait wait;
        bool await_ready() { return wait.kind == Wait::Kind::Until && wait.condition(); }
        void await_suspend(std::coroutine_handle<RoutinePromise>) { promise.Suspend(std::move(wait)); }
        void await_resume() {}
    };
    struct RoutineAwaiter {
        RoutinePromise& promise;
        uint32_t index, generation;
        bool ownsChild;
        bool await_ready();
        void await_suspend(std::coroutine_handle<RoutinePromise>);
        void await_resume();
    };
    template <class T>
    struct OutcomeAwaiter : WaitAwaiter {
        std::function<T()> outcome;
        T await_resume() { return outcome(); }
    };
    WaitAwaiter await_transform(Wait wait) { return {*this, std::move(wait)}; }
    template <class Source>
    requires requires(const Source& source) { source.Awaited(); }
    auto await_transform(const Source& source) {
        auto awaited = source.Awaited();
        return OutcomeAwaiter<decltype(awaited.outcome())>{{*this, Until(std::move(awaited.isOver))},
                                                           std::move(awaited.outcome)};
    }
    WaitAwaiter await_transform(Abandon) {
        m_isStopped = true;
        return {*this, NextFrame()};
    }
    RoutineAwaiter await_transform(Routine&& routine);
    RoutineAwaiter await_transform(const Routine& routine);

private:
    friend class RoutineScheduler;
    friend class Routine;
    void Begin(Component* host);
    void Enter();
    void Leave();
    void Suspend(Wait wait);
    bool IsOrphan() const { return m_owner.TargetId() != 0 && !m_owner; }

    uint32_t m_index = 0;
    Component* m_host = nullptr;
    RoutinePromise *m_nextOfHost = nullptr, *m_previousOfHost = nullptr;
    RoutinePromise* m_parent = nullptr;  // the routine that waits for this one
    RoutinePromise* m_child = nullptr;   // the routine that this one waits for
    Ref<Entity> m_owner;                 // its host, or the plain object whose handler started it
    Ref<Entity> m_outer;                 // whose callback runs on when this one waits or ends
    bool m_ownsChild = false;
    bool m_isOnStack = true;
    bool m_isDone = false;
    bool m_hasFailed = false;
    bool m_hasChildFailed = false;
    bool m_isStopped = false;
    uint64_t m_frame = 0;
    double m_due = 0;
    Wait m_wait{Wait::Kind::Frame};
};

// Something that takes time, as a coroutine on its component:
//   Routine Shop::Open() { co_await Seconds(1); ... }
// Calling it starts it: it runs at once up to its first wait, then at most once a frame, and ends when its component
// is destroyed or its object deactivated. `co_await Other()` waits for another routine, which ends with this one;
// `co_await kept` waits for one that was started before and lives on by itself.
// A free routine belongs to the component that is its first parameter, or else to whoever owns the code that starts it.
// What could be gone after a wait doesn't compile: see the end of this file.
class Routine {
public:
    Routine() = default;
    void Stop();
    bool IsRunning() const;

private:
    friend struct RoutinePromise;
    friend class RoutineScheduler;
    uint32_t m_index = 0;
    uint32_t m_generation = 0;
};

namespace detail {

// Whether a parameter only looks at something that belongs to the caller.
template <class T>
constexpr bool IsBorrowed = std::is_reference_v<T> ||
                            (std::is_pointer_v<T> && !std::is_function_v<std::remove_pointer_t<T>>);
template <class Char, class Traits>
constexpr bool IsBorrowed<std::basic_string_view<Char, Traits>> = true;
template <class T, size_t EXTENT>
constexpr bool IsBorrowed<std::span<T, EXTENT>> = true;
template <class T>
constexpr bool IsBorrowed<std::initializer_list<T>> = true;
template <class T>
constexpr bool IsBorrowed<std::reference_wrapper<T>> = true;
template <class T>
constexpr bool IsBorrowed<std::optional<T>> = IsBorrowed<std::remove_const_t<T>>;
template <class T>
constexpr bool IsBorrowed<std::vector<T>> = IsBorrowed<T>;

// The object of a member routine or a lambda comes first, as a reference. A component takes its routines with it, and
// an empty object has nothing to lose.
template <class First = int, class... Rest>
void CheckRoutine() {
    using Object = std::remove_cvref_t<First>;
    if constexpr (std::is_reference_v<First> && std::is_class_v<Object>)
        static_assert(std::is_base_of_v<Component, Object> || std::is_empty_v<Object>,
                      "A routine is a member of a component, a free function or a lambda without captures, and takes "
                      "its parameters by value: anything else can be gone after a wait");
    else
        static_assert(!IsBorrowed<std::remove_const_t<First>>,
                      "A routine takes its parameters by value: std::string, std::vector, Ref or std::shared_ptr");
    static_assert(!(IsBorrowed<std::remove_const_t<Rest>> || ...),
                  "A routine takes its parameters by value: std::string, std::vector, Ref or std::shared_ptr");
}

}  // namespace detail

template <class... Parameters>
struct std::coroutine_traits<Routine, Parameters...> {
    using promise_type = RoutinePromise;
    // A lambda's captures aren't known yet at its first wait. A function's body is compiled late enough to see them.
    using Check = std::integral_constant<void (*)(), &detail::CheckRoutine<Parameters...>>;
};
