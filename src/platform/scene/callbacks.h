#pragma once

#include "platform/scene/callback.h"
#include "platform/scene/value.h"

class Component;

// A list of handlers as widgets and tweens offer it: operations that a template binds by component and name, and
// functions that code adds. Handlers run in the order added; a handler whose owner is gone is skipped.
class CallbackList {
public:
    struct Handler {
        Ref<Component> target;
        std::string method;
        std::vector<Value> arguments;
        Callback<void()> call;
        bool once = false;
    };

    void Add(Ref<Component> target, std::string method, std::vector<Value> arguments = {});
    void Add(Callback<void()> call);
    void AddOnce(Callback<void()> call);
    void Set(Callback<void()> call);  // in place of all others
    // The same without the braces: Add(this, &Shop::Buy), Add(this, [this] { ... }).
    template <class Owner, class Function>
    requires std::is_constructible_v<Callback<void()>, Owner, Function>
    void Add(Owner&& owner, Function function) { Add({owner, std::move(function)}); }
    template <class Owner, class Function>
    void AddOnce(Owner&& owner, Function function) {
        AddOnce({owner, std::move(function)});
    }
    template <class Owner, class Function>
    void Set(Owner&& owner, Function function) {
        Set({owner, std::move(function)});
    }
    // Without a name: the functions that the component owns.
    void Remove(Ref<Component> target, std::string_view method = {});
    void Clear() { m_handlers.clear(); }
    bool IsEmpty() const { return m_handlers.empty(); }
    // Works on the list as it stands now: handlers may change it.
    void Run();

    std::vector<Handler>& Handlers() { return m_handlers; }
    const std::vector<Handler>& Handlers() const { return m_handlers; }

private:
    std::vector<Handler> m_handlers;
};
