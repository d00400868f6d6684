#pragma once

#include "platform/scene/component.h"

// Functions that code adds to hear of something, and what they are told. They run in the order added, on the list as it
// stands when it happens; those whose owner is gone are skipped.
template <class... A>
class Handlers {
public:
    using Call = Callback<void(A...)>;

    void Add(Call call) {
        std::erase_if(m_calls, [](const Call& other) { return !other; });
        m_calls.push_back(std::move(call));
    }
    void Set(Call call) { m_calls = {std::move(call)}; }
    // The same without the braces: Add(this, &Pad::Move), Add(this, [this] { ... }).
    template <class Owner, class Function>
    void Add(Owner&& owner, Function function) {
        Add({owner, std::move(function)});
    }
    template <class Owner, class Function>
    void Set(Owner&& owner, Function function) {
        Set({owner, std::move(function)});
    }
    void Remove(Ref<Entity> owner) {
        std::erase_if(m_calls, [&](const Call& call) { return call.IsOwnedBy(owner); });
    }
    void Clear() { m_calls.clear(); }
    bool IsEmpty() const { return m_calls.empty(); }

    void Run(A... arguments) const {
        if (m_calls.empty()) return;
        std::vector<Call> current = m_calls;
        for (const Call& call : current) call(arguments...);
    }

private:
    std::vector<Call> m_calls;
};

// Names the component whose handlers run, until the end of the block.
template <class T>
class CurrentScope {
public:
    CurrentScope(Ref<T>& current, T* now) : m_current(current), m_former(std::exchange(current, Ref<T>(now))) {}
    ~CurrentScope() { m_current = m_former; }
    CurrentScope(const CurrentScope&) = delete;

private:
    Ref<T>& m_current;
    Ref<T> m_former;
};
