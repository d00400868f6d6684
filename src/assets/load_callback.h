#pragma once
#include "platform/scene/component.h"

// Whom a load hands its asset to: {this, &Slot::SetIcon}, or a function with the component that it belongs to. Once the
// component is gone, nobody is called, and the asset is let go of again.
template <class... Args>
class LoadCallback {
public:
    LoadCallback() = default;
    LoadCallback(std::nullptr_t) {}
    template <class Owner, class Class, class Result, class... Taken>
        requires std::is_invocable_v<Result (Class::*)(Taken...), Owner*, Args...>
    LoadCallback(Owner* owner, Result (Class::*operation)(Taken...))
        : LoadCallback(Ref<Component>(owner),
                       [owner, operation](Args... args) { (owner->*operation)(std::move(args)...); }) {}
    template <class Function>
        requires std::is_invocable_v<Function, Args...>
    LoadCallback(Ref<Component> owner, Function function)
        : m_hasOwner(true), m_owner(owner), m_function(std::move(function)) {}
    template <class Function>
        requires std::is_invocable_v<Function, Args...>
    LoadCallback(Function function) : m_function(std::move(function)) {}

    bool IsWanted() const { return m_function && (!m_hasOwner || m_owner); }
    void operator()(Args... args) const { m_function(std::move(args)...); }

private:
    bool m_hasOwner = false;
    Ref<Component> m_owner;
    std::function<void(Args...)> m_function;
};
