#pragma once

#include "platform/scene/enums.h"

// What the sticks may show, as it travels on the wire.
#define EYUT_TYPE_LIST(X) X(NONE, 0) X(DO, 1) X(GE, 2) X(GEOL, 3) X(YUT, 4) X(MO, 5) X(BACK_DO, 6) X(OUT, 7)
ENUM(eYUT_TYPE, EYUT_TYPE_LIST)

// The ways over the board of the yut game. Its stones are numbered: 0 is the start and 30 the finish; 1 to 20 run
// around, with the corners 5, 10, 15 and 20; 21 to 29 lie on the two diagonals, which cross at 25.
namespace YutRoutes {

constexpr int START = 0, ENTRY = 20, CENTRE = 25, FINISH = 30;
using Route = std::vector<int>;  // the stones that a unit passes; the last one is where it stands then

int MoveCount(eYUT_TYPE thrown);  // -1 for a step back, 0 for what moves nothing

// Every way that the throw allows from there, each once. An empty one means that it may also stay.
std::vector<Route> From(int stone, int moveCount);
// The one that ends on the target; empty when none does.
Route To(int stone, int target, int moveCount);

// Where the marks of these routes' ends stand beside their stones, so that none hides its neighbour. In their order.
std::vector<glm::vec3> MarksBeside(const std::vector<Route>& routes);

// The stone itself and up to three that follow it, or that come before it, on the longest line through it.
Route Ahead(int stone);
Route Behind(int stone);

}  // namespace YutRoutes
