#pragma once

#include "platform/scene/entity.h"
#include "platform/scene/value.h"

class Component;

// A list of handlers as widgets and tweens offer it: operations that a template binds by component and name, and
// functions that code adds. Handlers run in the order added; a handler whose component is gone is skipped.
class CallbackList {
public:
    struct Handler {
        Ref<Component> target;
        std::string method;
        std::vector<Value> arguments;
        std::function<void()> call;
        bool once = false;
    };

    void Add(Ref<Component> target, std::string method, std::vector<Value> arguments = {});
    void Add(std::function<void()> call);
    // The function is skipped once its owner is gone.
    void Add(Ref<Component> owner, std::function<void()> call);
    void AddOnce(std::function<void()> call);
    void Set(std::function<void()> call);
    void Remove(Ref<Component> target, std::string_view method);
    void Clear() { m_handlers.clear(); }
    bool IsEmpty() const { return m_handlers.empty(); }
    // Works on the list as it stands now: handlers may change it.
    void Run();

    std::vector<Handler>& Handlers() { return m_handlers; }
    const std::vector<Handler>& Handlers() const { return m_handlers; }

private:
    std::vector<Handler> m_handlers;
};
