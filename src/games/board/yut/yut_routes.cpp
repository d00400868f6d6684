/*
 * Works out where a unit can go from a stone and how the marks on those places avoid each other.
 * It all rests on four lines, lists of stones in walking order: From, Ahead and Behind look a
 * stone up in them and step along, and To picks from what From returns. Many stones lie on several
 * lines, so From drops equal routes, while Ahead and Behind settle on the longest line. The lines
 * are built once and never change.
 */
#include "games/board/yut/yut_routes.h"

namespace YutRoutes {

// In the order of their numbers: a shorter way to the finish comes first.
static const std::vector<Route>& Lines() {
    static const std::vector<Route> lines = [] {
        // The first three begin on the crossings 25, 10 and 5. The last runs round the outside
        // from 0 to 20 and then to 30.
        std::vector<Route> all = {{25, 28, 29, 20, 30},
                                  {10, 26, 27, 25, 28, 29, 20, 30},
                                  {5, 21, 22, 25, 23, 24, 15, 16, 17, 18, 19, 20, 30},
                                  {}};
        for (int stone = START; stone <= ENTRY; ++stone) all.back().push_back(stone);
        all.back().push_back(FINISH);
        return all;
    }();
    return lines;
}

int MoveCount(eYUT_TYPE thrown) {
    if (thrown == eYUT_TYPE::BACK_DO) return -1;
    return thrown >= eYUT_TYPE::DO && thrown <= eYUT_TYPE::MO ? int(thrown) : 0;
}

// A forward move from these takes the line that begins there: 5 with a count of 3 leads over 21
// and 22 to 25, not to 8.
static bool IsCrossRoad(int stone) {
    return stone == 5 || stone == 10 || stone == CENTRE;
}

static Route Forward(const Route& line, Route::const_iterator from, int count) {
    // A throw that is too large ends on the finish: 18 with a count of 5 gives 19, 20, 30.
    auto end = line.end() - from > count ? from + 1 + count : line.end();
    return {from + 1, end};
}

static Route Back(const Route& line, Route::const_iterator from) {
    if (*from == 1) return {ENTRY};
    if (*from == ENTRY) return {1};
    // Nothing comes before the first stone of a line, but another line may still offer a step: 5
    // gets 4 from the outer one.
    return from == line.begin() ? Route() : Route{*(from - 1)};
}

std::vector<Route> From(int stone, int moveCount) {
    std::vector<Route> routes;
    for (const Route& line : Lines()) {
        auto from = std::ranges::find(line, stone);
        if (from == line.end()) continue;
        // From a crossing the unit turns off, and only then.
        if (moveCount > 0 && IsCrossRoad(stone) && from != line.begin()) continue;
        Route route;
        if (moveCount > 0) route = Forward(line, from, moveCount);
        if (moveCount < 0 && stone != START) route = Back(line, from);
        // From 20 with a count of 1 all four lines give 30, which is kept once. Forward moves thus
        // end up with one route; several come from steps back, as 15 may return to 24 or to 14.
        if (!std::ranges::count(routes, route)) routes.push_back(route);
    }
    return routes;
}

Route To(int stone, int target, int moveCount) {
    Route found;
    // The route is cut after the target, so a stone passed on the way counts as well: 5 with a
    // count of 3 and target 22 gives 21, 22.
    for (const Route& route : From(stone, moveCount))
        if (auto end = std::ranges::find(route, target); end != route.end()) found = {route.begin(), end + 1};
    return found;
}

// On the columns of the board a mark can step aside, on its rows and diagonals up or down.
static glm::vec3 Aside(int stone, bool isOther) {
    constexpr float STEP = 0.5f;
    float step = isOther ? -STEP : STEP;
    bool isInColumn = (stone >= 1 && stone <= 5) || (stone >= 10 && stone <= 15);
    if (stone == ENTRY || stone == START || stone == FINISH) return glm::vec3(0);
    return isInColumn ? glm::vec3(step, 0, 0) : glm::vec3(0, step, 0);
}

std::vector<glm::vec3> MarksBeside(const std::vector<Route>& routes) {
    // Zero means on the stone itself, and a mark that the loop doesn't move stays there.
    std::vector<glm::vec3> marks(routes.size(), glm::vec3(0));
    if (routes.empty()) return marks;
    const Route& longest = *std::ranges::max_element(routes, {}, &Route::size);
    auto markOn = [&](int stone) {
        // Reads the last stone, so the caller must not pass an empty route.
        auto endsThere = [stone](const Route& route) { return route.back() == stone; };
        return std::ranges::find_if(routes, endsThere) - routes.begin();
    };
    auto isMarked = [&](size_t place) {
        return place < longest.size() && markOn(longest[place]) != std::ssize(routes);
    };
    bool isOther = false, hasNeighbour = false;
    for (size_t place = 0; place < longest.size(); ++place) {
        if (!isMarked(place)) {
            isOther = false;
            continue;
        }
        // The last stone has none after it and takes over what held for the one before. With ends
        // on 16 and 17, the mark on 16 moves by 0.5 and the one on 17 by -0.5.
        hasNeighbour = isMarked(place + 1) || (place + 1 == longest.size() && hasNeighbour);
        if (!hasNeighbour) continue;
        marks[size_t(markOn(longest[place]))] = Aside(longest[place], isOther);
        isOther = !isOther;
    }
    return marks;
}

static const Route& LongestLine(int stone) {
    const Route* longest = &Lines().back();
    size_t length = 0;
    for (const Route& line : Lines()) {
        // 25 lies on lines of 5, 8 and 13 stones, and the longest wins: Ahead gives 25, 23, 24, 15
        // and Behind gives 25, 22, 21, 5.
        if (!std::ranges::count(line, stone) || line.size() <= length) continue;
        length = line.size();
        longest = &line;
    }
    return *longest;
}

constexpr int NEIGHBOURS = 4;

Route Ahead(int stone) {
    const Route& line = LongestLine(stone);
    auto from = std::ranges::find(line, stone);
    return {from, line.end() - from > NEIGHBOURS ? from + NEIGHBOURS : line.end()};
}

Route Behind(int stone) {
    const Route& line = LongestLine(stone);
    Route behind;
    for (auto at = std::ranges::find(line, stone); int(behind.size()) < NEIGHBOURS; --at) {
        behind.push_back(*at);
        // Leaves before the iterator would pass the beginning: Behind(1) is just 1, 0.
        if (at == line.begin()) break;
    }
    return behind;
}

}  // namespace YutRoutes
