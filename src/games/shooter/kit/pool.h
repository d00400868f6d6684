#pragma once
#include "platform/scene/entity.h"

// Things that lie ready in the screen, so that nothing is made in play. The one that came back first goes out first.
// When all are out there is none, and whatever wanted one is left out.
template <class T>
class SpectrumPool {
public:
    // Takes every one back, wherever it is.
    void Fill(std::vector<Ref<T>> things) {
        m_all = std::move(things);
        m_free.assign(m_all.begin(), m_all.end());
    }
    void Refill() { m_free.assign(m_all.begin(), m_all.end()); }

    Ref<T> Take() {
        if (m_free.empty()) return nullptr;
        Ref<T> first = m_free.front();
        m_free.pop_front();
        return first;
    }
    // One that is back already stays where it is in the row.
    void GiveBack(Ref<T> thing) {
        if (thing && std::ranges::find(m_free, thing) == m_free.end()) m_free.push_back(thing);
    }

    const std::vector<Ref<T>>& All() const { return m_all; }
    size_t FreeCount() const { return m_free.size(); }

private:
    std::vector<Ref<T>> m_all;
    std::deque<Ref<T>> m_free;
};
