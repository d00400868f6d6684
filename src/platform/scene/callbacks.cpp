/*
 * Keeps handlers of two kinds in one list: a component with a method name, looked up only when it
 * runs, or a stored function. Run walks a copy, so a handler may add, remove or clear entries
 * without disturbing the pass under way.
 */
#include "platform/scene/callbacks.h"

#include "platform/scene/component.h"

void CallbackList::Add(Ref<Component> target, std::string method, std::vector<Value> arguments) {
    m_handlers.push_back({target, std::move(method), std::move(arguments), nullptr});
}

void CallbackList::Add(Callback<void()> call) {
    // An empty method marks a function entry. Those whose owner is gone are swept out here, so a
    // list that is added to often doesn't pile them up.
    std::erase_if(m_handlers, [](const Handler& handler) { return handler.method.empty() && !handler.call; });
    m_handlers.push_back({nullptr, {}, {}, std::move(call)});
}

void CallbackList::AddOnce(Callback<void()> call) {
    Add(std::move(call));
    m_handlers.back().once = true;
}

void CallbackList::Set(Callback<void()> call) {
    Clear();
    Add(std::move(call));
}

void CallbackList::Remove(Ref<Component> target, std::string_view method) {
    std::erase_if(m_handlers, [&](const Handler& handler) {
        if (method.empty()) return handler.call.IsOwnedBy(target);
        return handler.target.TargetId() == target.TargetId() && handler.method == method;
    });
}

void CallbackList::Run() {
    if (m_handlers.empty()) return;
    std::vector<Handler> current = m_handlers;
    // Once-handlers leave before any handler runs, so one that triggers Run again isn't called
    // twice.
    std::erase_if(m_handlers, [](const Handler& handler) { return handler.once; });
    for (const Handler& handler : current) {
        if (handler.call) {
            handler.call();
        } else if (Component* target = handler.target.Get()) {
            const MethodInfo* method = target->Class().FindMethod(handler.method);
            if (!method) throw Error(fmt::format("{} has no operation {}", target->Class().name, handler.method));
            method->call(*target, handler.arguments);
        }
    }
}
