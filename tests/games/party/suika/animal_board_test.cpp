#include "games/party/suika/whale/animal_board.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using Top = AnimalBoard::Top;

TEST(AnimalBoard, CountsTheLargestAnimal) {
    AnimalBoard board;
    EXPECT_EQ(board.Add(0), Top::Same);  // a nail
    EXPECT_EQ(board.Add(3), Top::Higher);
    EXPECT_EQ(board.Add(5), Top::Higher);
    EXPECT_EQ(board.Add(4), Top::Same);
    EXPECT_THAT(board.Types(), ElementsAre(5, 4, 3));
    EXPECT_EQ(board.Remove(4), Top::Same);
    EXPECT_EQ(board.Remove(7), Top::Same);
    EXPECT_EQ(board.Remove(5), Top::Lower);
    EXPECT_EQ(board.Largest(), 3);
    EXPECT_EQ(board.Remove(3), Top::Emptied);
    board.Add(1);
    EXPECT_EQ(board.Remove(1), Top::Same);  // the smallest one is no loss
}

// Two equal animals touch, and each of them tells of it. What the others see must not hang on who speaks first, or on
// whether the one that fell has landed by then: the progress only rises, and the board is never taken for empty.
TEST(AnimalBoard, AMergeComesOutTheSameWhoeverTellsIt) {
    constexpr AnimalBoard::Id RESTING = 1, FALLING = 2, MERGED = 3;
    constexpr int TYPE = 5;
    for (bool isFallingFirst : {false, true}) {
        AnimalBoard board;
        board.Land(RESTING);
        board.Add(TYPE);
        int merged = 0;
        for (AnimalBoard::Id own : {isFallingFirst ? FALLING : RESTING, isFallingFirst ? RESTING : FALLING}) {
            AnimalBoard::Id other = own == RESTING ? FALLING : RESTING;
            if (board.Land(own)) EXPECT_NE(board.Add(TYPE), Top::Lower);
            ASSERT_TRUE(board.MayMerge(own, other));
            if (board.Merge(own, other)) {
                ++merged;
                board.Land(MERGED);
                EXPECT_EQ(board.Add(TYPE + 1), Top::Higher);
            }
            EXPECT_EQ(board.Remove(TYPE), Top::Same);
        }
        EXPECT_EQ(merged, 1);
        EXPECT_THAT(board.Types(), ElementsAre(TYPE + 1));
    }
}

TEST(AnimalBoard, NobodyMergesOrIsStruckTwice) {
    AnimalBoard board;
    board.Merge(1, 2);
    EXPECT_TRUE(board.MayMerge(2, 1));   // the partner still has to tell
    EXPECT_FALSE(board.MayMerge(3, 1));  // a third one comes too late
    EXPECT_TRUE(board.MayStrike(9));
    board.Strike(9, 3);
    EXPECT_FALSE(board.MayStrike(9));
    EXPECT_FALSE(board.MayMerge(4, 3));
}

}  // namespace
