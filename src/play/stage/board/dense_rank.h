#pragma once

// Ranks scores from the best down: equal ones share a rank, and the next has the next rank.
class DenseRank {
public:
    int Next(uint32_t score) {
        if (std::exchange(m_above, score) != score) ++m_rank;
        return m_rank;
    }

private:
    int m_rank = 0;
    std::optional<uint32_t> m_above;
};
