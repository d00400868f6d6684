#pragma once

#include "platform/scene/component.h"

// Functions that code adds to hear of something, and what they are told. They run in the order added, on the list as it
// stands when it happens; those whose owner is gone are skipped.
template <class... A>
class Handlers {
public:
    using Call = std::function<void(A...)>;

    void Add(Call call) { m_entries.push_back({{}, false, std::move(call)}); }
    void Add(Ref<Component> owner, Call call) {
        std::erase_if(m_entries, [](const Entry& entry) { return entry.isOwned && !entry.owner; });
        m_entries.push_back({owner, true, std::move(call)});
    }
    void Set(Call call) {
        Clear();
        Add(std::move(call));
    }
    void Remove(Ref<Component> owner) {
        std::erase_if(m_entries, [&](const Entry& entry) { return entry.isOwned && entry.owner == owner; });
    }
    void Clear() { m_entries.clear(); }
    bool IsEmpty() const { return m_entries.empty(); }

    void Run(A... arguments) const {
        if (m_entries.empty()) return;
        std::vector<Entry> current = m_entries;
        for (const Entry& entry : current)
            if (!entry.isOwned || entry.owner) entry.call(arguments...);
    }

private:
    struct Entry {
        Ref<Component> owner;
        bool isOwned;
        Call call;
    };
    std::vector<Entry> m_entries;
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
