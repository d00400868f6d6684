#include "play/stage/dancers/dance_draw.h"

#include "platform/device/chance.h"

void DrawAnother(std::vector<int>& drawn, int first, int last) {
    int number;
    do number = Chance::Int(first, last + 1);
    while (std::ranges::count(drawn, number));
    drawn.push_back(number);
}

int DanceDraw::Next(int count) {
    if (count <= 0) return 0;
    // What was drawn from a longer list may have used up a shorter one.
    if (std::ranges::count_if(m_used, [count](int used) { return used < count; }) == count) m_used.clear();
    DrawAnother(m_used, 0, count - 1);
    int drawn = m_used.back();
    if (int(m_used.size()) == count) m_used.clear();
    return drawn;
}
