#pragma once

// What lies on a board, and what may still happen to it. It knows nothing of physics: whoever touches what, and
// whichever of two tells it first, comes out the same.
class AnimalBoard {
public:
    using Id = uint64_t;
    enum class Top { Same, Higher, Lower, Emptied };  // what has become of the largest animal

    // ---- Landing. Once for each.
    bool Land(Id id) { return m_landed.insert(id).second; }
    bool HasLanded(Id id) const { return m_landed.contains(id); }

    // ---- The types of the landed animals. The largest one is the player's progress.
    Top Add(int type);
    Top Remove(int type);
    int Largest() const { return m_types.empty() ? 0 : m_types.front(); }
    const std::vector<int>& Types() const { return m_types; }  // the largest first

    // ---- Merges. Both partners tell of it, and each is in one merge only.
    bool MayMerge(Id one, Id other) const { return m_gone.contains(one) == m_gone.contains(other); }
    bool Merge(Id one, Id other);  // false for the second one to tell

    // ---- Nails. Each strikes once, and what it has struck merges no more.
    bool MayStrike(Id nail) const { return !m_struck.contains(nail); }
    void Strike(Id nail, Id animal);

    void Clear() { *this = {}; }

private:
    std::vector<int> m_types;
    std::unordered_set<Id> m_landed, m_gone, m_struck;
};
