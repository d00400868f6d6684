/*
 * Changes an event's handlers by building a new List and swapping it in through Replace, which
 * gives up this object's share of the old one; the last holder deletes it. A list that would end
 * up empty becomes null instead. Handlers whose owners are gone are swept out when another is
 * added.
 */
#include "events/event.h"

void EventHandlers::Replace(List* list) {
    List* old = std::exchange(m_list, list);
    if (old) Release(old);
}

int EventHandlers::Count() const {
    if (!m_list) return 0;
    return int(std::ranges::count_if(m_list->handlers, [](const EventHandler& one) { return !one.IsSilenced(); }));
}

void EventHandlers::AddHandler(const EventHandler& handler) {
    auto* list = new List;
    list->handlers.reserve(m_list ? m_list->handlers.size() + 1 : 1);
    if (m_list)
        std::ranges::copy_if(m_list->handlers, std::back_inserter(list->handlers),
                             [](const EventHandler& one) { return !one.IsSilenced(); });
    list->handlers.push_back(handler);
    Replace(list);
}

void EventHandlers::RemoveHandler(const EventHandler& handler) {
    if (!m_list) return;
    const auto& handlers = m_list->handlers;
    auto last = std::find(handlers.rbegin(), handlers.rend(), handler);
    if (last == handlers.rend()) return;
    if (handlers.size() == 1) return Clear();
    auto* list = new List{1, handlers};
    // Turns the reverse position into an index: with three handlers and a match on the last, rend
    // - last is 3, so index 2 goes.
    list->handlers.erase(list->handlers.begin() + (handlers.rend() - last - 1));
    Replace(list);
}

void EventHandlers::RemoveOperation(const EventHandler& handler) {
    if (!m_list) return;
    auto* list = new List{1, m_list->handlers};
    std::erase_if(list->handlers, [&](const EventHandler& other) { return other.HasOperation(handler); });
    Replace(list->handlers.empty() ? (delete list, nullptr) : list);
}
