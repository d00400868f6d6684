#pragma once

struct CoupleData;

// Who does more for a couple: as two gauges that share one width, and as a sentence.
struct CoupleShares {
    static constexpr int WIDTH = 410;

    int sender = WIDTH / 2, receiver = WIDTH / 2;
    std::optional<std::string> title;  // none: the table has nothing to say about it

    static CoupleShares Of(const CoupleData& couple);
};
