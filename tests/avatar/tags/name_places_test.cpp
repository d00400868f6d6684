/*
 * Checks how name tags make room for each other and for boards on the picture, and how they glide
 * to their new places. A table of arrangements goes through ArrangeNames, which returns for each
 * name the way to go from its home. NameGlide is then stepped frame by frame to see that such a
 * way is approached smoothly, or taken at once where gliding would be wrong.
 */
#include "avatar/tags/name_places.h"

#include <gtest/gtest.h>

#include <ostream>

namespace {

// The ways are offsets from each name's home and not places, in the same order as the names.
struct Arrangement {
    const char* rule;
    std::vector<NameSeen> names;
    std::vector<Rect> boards;
    std::vector<glm::vec2> ways;
};
// GoogleTest finds this by the argument's type and shows the rule in its output instead of the raw
// bytes.
void PrintTo(const Arrangement& arrangement, std::ostream* out) {
    *out << arrangement.rule;
}

// All names are 10 wide and 2 high, and the picture reaches from -50 to 50.
NameSeen At(float x, float y, glm::vec2 last = {0, 0}) {
    return {.home = {x, y, 10, 2}, .last = last};
}
// The mark is 1 wide and sits on the middle of the name's upper edge, from 4.5 to 5.5 along its
// width of 10.
NameSeen OwnAt(float x, float y) {
    return {.home = {x, y, 10, 2}, .mark = {x + 4.5f, y + 2, 1, 1}, .isPlayers = true};
}
NameSeen PinnedAt(float x, float y) {
    return {.home = {x, y, 10, 2}, .isPinned = true};
}

// Larger y is higher. In the third case the homes at 0, 0.5 and 1 overlap, so the names end at 0,
// 2 and 4 and their ways are 0, 1.5 and 3. With the player's own at 0.4, its mark reaches up to
// 3.4: a name that meets the mark rises that far, one beside it only to 2.4. The last way counts
// too, as a name that was above stays there until there is nearly room below.
const Arrangement ARRANGEMENTS[] = {
    {"Names with room stay at home", {At(0, 0), At(10, 0), At(0, 2)}, {{0, 4, 10, 5}}, {{0, 0}, {0, 0}, {0, 0}}},
    {"The higher one rises", {At(0, 1), At(5, 0)}, {}, {{0, 1}, {0, 0}}},
    {"Each rises above all that it meets", {At(0, 0), At(8, 0.5f), At(4, 1)}, {}, {{0, 0}, {0, 1.5f}, {0, 3}}},
    {"The player's own stays, with its mark", {At(0, 0), OwnAt(5, 0.4f)}, {}, {{0, 3.4f}, {0, 0}}},
    {"Or without it, where a board is", {At(5, 1), OwnAt(0, 0)}, {{0, 4.5f, 20, 2}}, {{0, 1.5f}, {0, 0}}},
    {"What is pinned stays, whoever else is there",
     {PinnedAt(0, 0.4f), OwnAt(5, 0)},
     {{0, 0, 4, 9}},
     {{0, 0}, {0, 2.4f}}},
    {"Others hang close over it beside its mark", {At(0, 0), OwnAt(8, 0.4f)}, {}, {{0, 2.4f}, {0, 0}}},
    {"Who only touches the player's own from below goes lower", {At(0, 0), OwnAt(5, 1)}, {}, {{0, -1}, {0, 0}}},
    {"Who hangs above the player's own stays there", {At(0, 0, {0, 4}), OwnAt(5, 1.4f)}, {}, {{0, 4.4f}, {0, 0}}},
    {"Until there is nearly room below", {At(0, 0, {0, 4}), OwnAt(5, 1.6f)}, {}, {{0, -0.4f}, {0, 0}}},
    {"Whoever has risen does so on", {At(0, 0, {0, 2.5f}), At(5, 0.5f)}, {}, {{0, 2.5f}, {0, 0}}},
    {"Below a board the lower one makes room", {At(0, 1), At(5, 2)}, {{0, 4, 20, 2}}, {{0, -1}, {0, 0}}},
    {"But not in front of its face", {At(0, 1), At(2, 1), At(4, 1)}, {{0, 3, 20, 2}}, {{0, -2}, {0, -2}, {0, 0}}},
    {"None rises through a thin board", {At(0, 0), At(5, 1)}, {{0, 3.5f, 20, 0.2f}}, {{0, -0.5f}, {0, 0.5f}}},
    {"One that a board covers goes a little down", {At(0, 0)}, {{-20, 1, 40, 5}}, {{0, -1}}},
    {"Or a little aside", {At(0, 0)}, {{-20, -5, 22, 20}}, {{2, 0}}},
    {"And rises there", {At(0, 1), At(12, 0)}, {{-20, -5, 23, 7}}, {{3, 1}, {0, 0}}},
    {"A board may cover the player's mark", {OwnAt(0, 0)}, {{-20, 2, 40, 5}}, {{0, 0}}},
    {"The picture's edge cuts none", {At(-52, 0), At(44, 0)}, {}, {{2, 0}, {-4, 0}}},
    {"But lets go who leaves with the head", {At(-56, 0)}, {}, {{0, 0}}},
};

class NamePlaces : public testing::TestWithParam<Arrangement> {};
INSTANTIATE_TEST_SUITE_P(Rules, NamePlaces, testing::ValuesIn(ARRANGEMENTS));

TEST_P(NamePlaces, HideNoneAndLieUnderNoBoard) {
    const auto& [rule, names, boards, expected] = GetParam();
    std::vector<glm::vec2> ways = ArrangeNames(names, {.areas = boards, .edge = 50});
    // Must stop the test on a mismatch, because the loop reads expected by the same index.
    ASSERT_EQ(ways.size(), expected.size());
    for (size_t i = 0; i < ways.size(); ++i) {
        EXPECT_NEAR(ways[i].x, expected[i].x, 0.001f) << "name " << i;
        EXPECT_NEAR(ways[i].y, expected[i].y, 0.001f) << "name " << i;
    }
}

constexpr float FRAME = 1.f / 60;

// The first step has nothing to glide from and lands at once. After that the way must grow in
// every frame without reaching its end early, cover less than a fifth in the first, and be within
// 0.001 after 61.
TEST(NameGlide, GlidesToAnotherPlaceAndKeepsUpWithABoard) {
    NameGlide name;
    EXPECT_EQ(name.Step({0, 0}, {0, 0}, FRAME), glm::vec2(0, 0));
    float first = name.Step({0, 0}, {0, 0.1f}, FRAME).y, way = first;
    for (int frame = 0; frame < 60; ++frame) {
        float next = name.Step({0, 0}, {0, 0.1f}, FRAME).y;
        ASSERT_GT(next, way);
        way = next;
    }
    EXPECT_LT(first, 0.02f);
    EXPECT_NEAR(way, 0.1f, 0.001f);

    // Home and way change by opposite amounts, so their sum stays at 0.1. The name must follow at
    // once, since any lag would push it into the board.
    for (float bob : {0.01f, 0.02f, 0.01f, 0.f})  // its head, while the name stays below the board
        EXPECT_NEAR(name.Step({0, bob}, {0, 0.1f - bob}, FRAME).y, 0.1f - bob, 0.001f);
}

// A home that moves by 0.01 in a frame keeps the last way, but a jump of 1 counts as a cut: the
// last way is forgotten, and the next step goes straight to 0.2.
TEST(NameGlide, IsInPlaceAtOnceAfterACut) {
    NameGlide name;
    name.Step({0, 0}, {0, 0.1f}, FRAME);
    EXPECT_EQ(name.Last({0.01f, 0}, FRAME), glm::vec2(0, 0.1f));
    EXPECT_EQ(name.Last({1, 0}, FRAME), glm::vec2(0, 0));
    EXPECT_EQ(name.Step({1, 0}, {0, 0.2f}, FRAME), glm::vec2(0, 0.2f));
}

}  // namespace
