/*
 * Samples the emote animations at chosen frames and compares what would be seen. A table covers
 * the pictures of Background and Mark for each row's kind and time, and single checks then cover
 * scale, tilt, slide, height and alpha, which the table leaves out.
 */
#include "games/common/emote_frames.h"

using namespace Emotes;

namespace {

// By the pictures that can be seen, in frames of a thirtieth of a second; -1 while there is nothing.
TEST(GameEmotes, PlayLikeAFlipBook) {
    // The same length goes into every call of Background and Mark, but it ends just the Question
    // at 54: the Handcuff background still shows at 66 and the Sweat one at 64.
    constexpr float LENGTH = 54;
    auto background = [](Kind kind, float time) {
        // A frame may carry a picture while its alpha is zero, so alpha decides whether it counts
        // as seen.
        Frame frame = Background(kind, time, LENGTH);
        return frame.alpha > 0 ? frame.picture : -1;
    };
    auto mark = [](Kind kind, float time) {
        Frame frame = Mark(kind, time, LENGTH);
        return frame.alpha > 0 ? frame.picture : -1;
    };
    struct {
        Kind kind;
        float time;
        // Neighbouring times pin the frame at which a picture changes: the Handcuff background is
        // 0 at 11 and 1 at 12.
        int background, mark;
    } cases[] = {
        {Kind::Question, 7, 1, -1},  {Kind::Question, 11, 2, 1},   {Kind::Question, 21, 2, 4},
        {Kind::Question, 26, 3, 6},  {Kind::Question, 53, 2, 9},   {Kind::Question, 54, -1, -1},
        {Kind::Handcuff, 11, 0, -1}, {Kind::Handcuff, 12, 1, -1},  {Kind::Handcuff, 27, 3, 0},
        {Kind::Handcuff, 66, 2, -1}, {Kind::Handcuff, 72, -1, -1}, {Kind::Sweat, 0, 0, 0},
        {Kind::Sweat, 1, 1, 0},      {Kind::Sweat, 8, 3, 1},       {Kind::Sweat, 19, 2, 0},
        {Kind::Sweat, 46, 6, 0},     {Kind::Sweat, 49, 5, 0},      {Kind::Sweat, 64, 0, -1},
        {Kind::Sweat, 67, -1, -1},   {Kind::Smile, 6, 0, 0},       {Kind::Smile, 7, 1, 0},
        {Kind::Smile, 16, 1, 2},     {Kind::Smile, 25, 1, 3},      {Kind::Smile, 47, 2, 0},
        {Kind::Smile, 50, 0, -1},    {Kind::None, 5, -1, -1},
    };
    for (const auto& expected : cases) {
        EXPECT_EQ(background(expected.kind, expected.time), expected.background)
            << int(expected.kind) << " " << expected.time;
        EXPECT_EQ(mark(expected.kind, expected.time), expected.mark) << int(expected.kind) << " " << expected.time;
    }
    // The exclamation mark lands, nods and flies off.
    EXPECT_FLOAT_EQ(Mark(Kind::Handcuff, 21, LENGTH).scale, 0.43f);
    EXPECT_FLOAT_EQ(Mark(Kind::Handcuff, 33, LENGTH).tilt, 10);
    EXPECT_FLOAT_EQ(Mark(Kind::Handcuff, 53, LENGTH).slide, 5);
    // The mark is gone here while its background stays, as the row for 66 shows.
    EXPECT_EQ(Mark(Kind::Handcuff, 63, LENGTH).alpha, 0);
    // The drop swells and shrinks.
    EXPECT_FLOAT_EQ(Drop(Kind::Sweat, 14).height, 0.6f);
    EXPECT_FLOAT_EQ(Drop(Kind::Sweat, 56).alpha, 0.5f);
    EXPECT_EQ(Drop(Kind::Smile, 14).alpha, 0);
}

}  // namespace
