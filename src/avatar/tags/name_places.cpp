#include "avatar/tags/name_places.h"

#include "platform/ui/ui_tools.h"

static constexpr float TOUCH = 1e-4f;  // what is as close doesn't cover yet

static bool Cover(const Rect& a, const Rect& b) {
    return std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x) > TOUCH &&
           std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y) > TOUCH;
}

// A little below them, or else beside them: further down it would cover the face.
glm::vec2 WayAround(const BoardsSeen& boards, const Rect& sign, glm::vec2 last) {
    const float worthAside = last.x == 0 ? 3 : 6;  // as far for each step down
    glm::vec2 low(sign.x, sign.y), high(sign.x + sign.width, sign.y + sign.height);
    float aside = 0, down = 0;
    for (const Rect& board : boards.areas) {
        float left = board.x, right = board.x + board.width;
        if (left < high.x && low.x < right) down = std::min(down, board.y - high.y);
        if (left > high.x || low.x > right || board.y > high.y || low.y > board.y + board.height) continue;
        aside = left + right < 0 ? std::max(aside, right - low.x) : std::min(aside, left - high.x);
    }
    bool goesAside = std::abs(aside) < worthAside * std::abs(down);
    glm::vec2 way = aside == 0 ? glm::vec2(0) : goesAside ? glm::vec2(aside, 0) : glm::vec2(0, down);
    bool isInPicture = std::abs(low.x + high.x) < 2 * boards.edge;  // or else it goes out with its head
    if (isInPicture) way.x += std::max(-boards.edge - low.x - way.x, 0.f) - std::max(high.x + way.x - boards.edge, 0.f);
    return way;
}

// Where a name that rises from its place would reach the next board.
static float Ceiling(const BoardsSeen& boards, const Rect& place) {
    float ceiling = std::numeric_limits<float>::infinity(), top = place.y + place.height;
    for (const Rect& board : boards.areas)
        if (board.y > top - TOUCH && Cover(place, {board.x, place.y, board.width, place.height}))
            ceiling = std::min(ceiling, board.y);
    return ceiling;
}

// The next height, upwards or downwards, where the name covers none of those that stand.
static float HeightBeyond(const std::vector<Rect>& standing, Rect name, bool isUp) {
    for (size_t i = 0; i < standing.size(); ++i) {
        auto other = std::ranges::find_if(standing, [&](const Rect& other) { return Cover(name, other); });
        if (other == standing.end()) break;
        name.y = isUp ? other->y + other->height : other->y - name.height;
    }
    return name.y;
}

// One that only touches what hangs over it is nearer to its head a little lower than above that. It keeps to the side
// on which it was, so that a dancer who bobs doesn't send it up and down.
static float HeightClearOf(const std::vector<Rect>& standing, const Rect& home, bool hasRisen) {
    float below = HeightBeyond(standing, home, false), deepest = home.height * (hasRisen ? 0.25f : 0.75f);
    return home.y - below < deepest ? below : HeightBeyond(standing, home, true);
}

std::vector<glm::vec2> ArrangeNames(std::span<const NameSeen> names, const BoardsSeen& boards) {
    constexpr float DEEPEST = 1;  // of its height below its home: the face stays free
    std::vector<Rect> places(names.size()), standing;
    std::vector<float> highest(names.size());
    std::vector<size_t> order;
    for (size_t i = 0; i < names.size(); ++i)
        names[i].isPinned ? standing.push_back(names[i].home) : order.push_back(i);
    const size_t pinned = standing.size();

    // The player's own stays over its head, and the others rise above each other. Whoever has risen goes on doing so.
    std::ranges::stable_sort(
        order, {}, [&](size_t i) { return std::pair(!names[i].isPlayers, names[i].home.y + names[i].last.y); });
    for (size_t i : order) {
        Rect& place = places[i] = names[i].home;
        glm::vec2 way = WayAround(boards, place, names[i].last);
        place.x += way.x;
        place.y += way.y;
        highest[i] = Ceiling(boards, place) - place.height;
        place.y = HeightClearOf(standing, place, names[i].last.y > 0);
        standing.push_back(place);
        if (!names[i].isPlayers) continue;
        const Rect &home = names[i].home, &mark = names[i].mark;
        standing.push_back({mark.x + place.x - home.x, mark.y + place.y - home.y, mark.width, mark.height});
    }

    // Where a board leaves the highest no room, those below make some.
    std::ranges::stable_sort(order, std::greater(), [&](size_t i) { return places[i].y; });
    standing.resize(pinned);
    std::vector<glm::vec2> ways(names.size());
    for (size_t i : order) {
        const Rect& home = names[i].home;
        Rect& place = places[i];
        place.y = std::min(place.y, highest[i]);
        float lowest = std::min(place.y, home.y - DEEPEST * home.height);
        place.y = std::max(HeightBeyond(standing, place, false), lowest);
        standing.push_back(place);
        ways[i] = {place.x - home.x, place.y - home.y};
    }
    return ways;
}

glm::vec2 NameGlide::Step(glm::vec2 home, glm::vec2 way, float seconds) {
    constexpr float STRENGTH = 8, SUDDEN = 0.25f;  // the latter a second
    glm::vec2 change = way - m_way, move = home + way - m_home - m_way;
    if (IsCut(home, seconds))
        m_behind = {0, 0};
    else if (std::min(glm::length(change), glm::length(move)) > SUDDEN * seconds)
        m_behind -= change;
    m_behind -= m_behind * UiTools::SpringPart(STRENGTH, seconds);
    m_home = home;
    m_way = way;
    return way + m_behind;
}

bool NameGlide::IsCut(glm::vec2 home, float seconds) const {
    constexpr float FASTEST = 3;  // a second: neither dancers nor cameras move like that
    return glm::distance(m_home, home) > FASTEST * seconds;
}
