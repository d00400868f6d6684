/*
 * Keeps a few motions as text in the program and gives them out as clips or as bone places at one
 * moment. The text is read once, on first use, into a book that all calls share. Each call takes
 * its motion from there by name and fits it to the style's build.
 */
#include "figures/figure.h"
#include "figures/motion_book.h"
#include "figures/skeleton.h"

// Icons, backdrops and the platform's reference pictures have motions of their own: they shouldn't all change whenever
// somebody improves a dance.
static const MotionBook& PlainMotions() {
    static const MotionBook book(R"(
pose stand feet 10 0 0 hands 14 -49 5
loop Stand1
  3 hips 0 -2 0 head 0 8 0 | mirror
loop Walk flow slide
  .5 rfoot 9 0 26 -12 lfoot 9 0 -26 25 rhand 9 -46 -16 lhand 5 -42 24 | .5 rfoot 9 0 0 lfoot 9 11 0 20 hands 9 -49 5
  mirror
loop Dance1 bounce 5
  1 feet 16 0 0 hips -2 -4 0 rhand 28 34 10 | 1 hips -6 -4 0 chest 0 0 8 head -4 0 -8 lhand 30 42 8 rhand 4 -34 4 60
  1 hips 2 -4 0 lhand 28 34 10 | 1 hips 6 -4 0 chest 0 0 -8 head -4 0 8 rhand 30 42 8 lhand 4 -34 4 60
loop Dance2 bounce 4
  1 rfoot 14 32 30 25 hands 30 38 10 chest -4 0 -6 head 0 0 8 | 1 feet 12 0 0 hands 34 16 14 chest 4 head 4 | mirror
)");
    return book;
}

namespace Figures {

std::vector<uint8_t> Clip(const FigureStyle& style, const std::string& name) {
    return PlainMotions().Get(name).Clip(style.height);
}

std::vector<glm::mat4> Pose(const FigureStyle& style, const std::string& clip, float moment) {
    FigureMotion motion = PlainMotions().Get(clip);
    // The moment is a share of the whole motion: 0.5 of one that lasts 4 beats is beat 2.
    return motion.Moves({style.height, style.width}, moment * motion.Beats());
}

std::span<const char* const> ClipNames() {
    // Must name the same loops as the text above; "stand" is a pose and so isn't among them.
    static constexpr const char* names[] = {"Stand1", "Walk", "Dance1", "Dance2"};
    return names;
}

}  // namespace Figures
