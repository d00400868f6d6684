#pragma once
#include "data/catalogue/item_types.h"

// The draws from one random box. The server draws: the first draw uses the box up, each further one costs lucky coins,
// and the prize of the last is kept by accepting it. Whoever shows them hands every RandomBoxSuccess to Take.
class RandomDraw {
public:
    struct Prize {
        eItemType type{};
        int id = 0;  // or the amount
        DAY day{};
    };
    enum class Answer { Refused, Drawn, Accepted };

    RandomDraw() = default;
    RandomDraw(int box, int luckyCoins, int maxDraws);

    int Box() const { return m_box; }
    int Left() const { return m_left; }    // draws
    int Price() const { return m_price; }  // in lucky coins, of a further one
    bool IsPayable() const;
    const Prize& Last() const { return m_last; }
    bool HasDrawn() const { return m_serial != 0; }

    void Draw() const;
    void Accept() const;
    Answer Take(bool isSuccess, uint32_t serial, bool isAccepted, const Prize& prize);

private:
    int m_box = 0, m_price = 0, m_left = 0;
    uint32_t m_serial = 0;  // of the last draw, 0 before the first
    Prize m_last;
};
