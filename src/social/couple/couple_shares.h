#pragma once

struct CoupleData;

// Who does more for a couple: as two gauges that share one width, and as a sentence.
struct CoupleShares {
    static constexpr int WIDTH = 410;

    int sender = WIDTH / 2, receiver = WIDTH / 2;
    const char *senderSprite = "gauge_him", *receiverSprite = "gauge_her";  // two alike still have a colour each
    std::optional<std::string> title;  // none: the table has nothing to say about it

    static CoupleShares Of(const CoupleData& couple);
};
