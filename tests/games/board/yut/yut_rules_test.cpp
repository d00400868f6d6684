/*
 * Checks the client's table of yut routes, first against written examples and then against the
 * server's rules for 30 places and six throws. The client draws its walks from these routes while
 * the server decides where a unit may land, so a change to one needs the same change to the other.
 */
#include <gmock/gmock.h>

#include "games/board/yut/yut_routes.h"
#include "server/yut/yut_game.h"

using testing::ElementsAre;
using testing::UnorderedElementsAreArray;

namespace {

using Routes = std::vector<YutRoutes::Route>;

TEST(YutRoutes, TurnOffAtCrossings) {
    // A route lists the places stepped on, without the start: 3 steps from 5 give 21, 22, 25. An
    // empty route stays put.
    struct {
        int stone, count;
        Routes routes;
    } cases[] = {
        {0, -1, {{}}},
        {0, 2, {{1, 2}}},
        {1, -1, {{20}}},
        {20, -1, {{1}}},
        {5, 3, {{21, 22, 25}}},
        {10, 3, {{26, 27, 25}}},
        {25, 3, {{28, 29, 20}}},
        {19, 5, {{20, 30}}},
        {20, 1, {{30}}},
        {28, 2, {{29, 20}}},
        {25, -1, {{}, {27}, {22}}},
        {15, -1, {{24}, {14}}},
        {22, 2, {{25, 23}}},
        {7, 0, {{}}},
    };
    for (const auto& [stone, count, routes] : cases)
        EXPECT_EQ(YutRoutes::From(stone, count), routes) << stone << " by " << count;
    EXPECT_THAT(YutRoutes::To(3, 5, 2), ElementsAre(4, 5));
    EXPECT_THAT(YutRoutes::To(3, 9, 2), ElementsAre());
    EXPECT_THAT(YutRoutes::Ahead(4), ElementsAre(4, 5, 6, 7));
    EXPECT_THAT(YutRoutes::Behind(2), ElementsAre(2, 1, 0));
}

// Both ends know the board by themselves.
TEST(YutRoutes, AreTheServers) {
    for (int stone = 0; stone < 30; ++stone)
        for (int thrown = 1; thrown <= 6; ++thrown) {
            std::set<int> targets;
            // Routes count by their last place here, and the set merges those that end alike.
            for (const auto& route : YutRoutes::From(stone, YutRoutes::MoveCount(eYUT_TYPE(thrown))))
                if (!route.empty()) targets.insert(route.back());
            std::set<uint8_t> servers = Local::YutGame::Targets(uint8_t(stone), Local::YutGame::Throw(thrown));
            EXPECT_THAT(std::vector<int>(servers.begin(), servers.end()), UnorderedElementsAreArray(targets))
                << stone << " by " << thrown;
        }
}

}  // namespace
