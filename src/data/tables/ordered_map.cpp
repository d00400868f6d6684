#include "data/tables/ordered_map.h"

void EntryOrder::Append(Link* link) {
    link->previous = m_ends.previous;
    link->next = &m_ends;
    link->previous->next = m_ends.previous = link;
}

void EntryOrder::Remove(Link* link) {
    link->previous->next = link->next;
    link->next->previous = link->previous;
}

void EntryOrder::Swap(EntryOrder& other) noexcept {
    std::swap(m_ends, other.m_ends);
    // The neighbours of each end still point to the other one; an empty order is its own neighbour.
    for (EntryOrder* order : {this, &other}) {
        EntryOrder* former = order == this ? &other : this;
        if (order->m_ends.next == &former->m_ends)
            order->m_ends.previous = order->m_ends.next = &order->m_ends;
        else
            order->m_ends.next->previous = order->m_ends.previous->next = &order->m_ends;
    }
}
