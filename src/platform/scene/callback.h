#pragma once

#include "platform/scene/entity.h"
#include "platform/scene/running_as.h"

// Lets a plain object own callbacks and hear events: derive from it, or hold one and name that as the owner.
class Lifetime : public Entity {
public:
    Lifetime() = default;
};

template <class Signature>
class Callback;

// A function that somebody keeps for later. It has an owner, or it captures nothing:
//   {this, &Slot::SetIcon}        {this, [this, id](Picture picture) { ... }}        [] { Device::Quit(); }
// Once the owner is gone it reads as none. Calling one that is none does nothing, and gives a zero result.
template <class Result, class... Args>
class Callback<Result(Args...)> {
    template <class Function>
    static constexpr bool Fits =
        std::is_invocable_r_v<Result, const Function&, Args...> && !std::is_member_pointer_v<Function>;
    template <class Function>
    static constexpr bool CapturesNothing = std::is_empty_v<Function> || std::is_pointer_v<Function>;

public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class Function>
    requires(CapturesNothing<Function>&& Fits<Function>) Callback(Function function) : m_function(function) {}
    template <class Function>
    requires(!std::is_same_v<Function, Callback> && !CapturesNothing<Function> && Fits<Function>) Callback(Function)
    = delete;  // what captures needs an owner: {this, [this] { ... }}

    template <class Function>
    requires Fits<Function> Callback(Ref<Entity> owner, Function function)
        : m_function(std::move(function)), m_owner(owner), m_isOwned(true) {}
    template <class Owner, class Operation>
    requires(std::is_member_function_pointer_v<Operation>&& std::is_invocable_v<Operation, Owner*, Args...>)
        Callback(Owner* owner, Operation operation)
        : Callback(Ref<Entity>(owner), [owner, operation](Args... args) {
              return static_cast<Result>((owner->*operation)(std::forward<Args>(args)...));
          }) {}
    template <class Owner, class Operation>
    requires(std::is_member_function_pointer_v<Operation>&& std::is_invocable_v<Operation, Owner*, Args...>)
        Callback(Ref<Owner> owner, Operation operation)
        : Callback(owner.Get(), operation) {}

    explicit operator bool() const { return m_function && (!m_isOwned || m_owner); }
    bool IsOwnedBy(Ref<Entity> owner) const { return m_isOwned && m_owner.TargetId() == owner.TargetId(); }

    Result operator()(Args... args) const {
        if (!*this) return Result();
        auto function = m_function;  // it may replace this callback, or end whatever holds it
        RunningAs as(m_owner);
        return function(std::forward<Args>(args)...);
    }

private:
    std::function<Result(Args...)> m_function;
    Ref<Entity> m_owner;
    bool m_isOwned = false;
};
