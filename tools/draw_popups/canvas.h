#pragma once
#include "platform/render/image.h"

// Paints a picture from shapes that are given by how far a point lies outside of them. The origin is the middle, y runs
// upward, lengths are pixels.
class Canvas {
public:
    using Distance = std::function<float(glm::vec2)>;

    Canvas(int width, int height) : m_image(width, height, {1, 1, 1, 0}) {}

    void Fill(const Distance& distance, const Color& color, float softness = 1) {
        Fill(distance, color, color, softness);
    }
    // From the top of the picture to its bottom.
    void Fill(const Distance& distance, const Color& top, const Color& bottom, float softness = 1);

    const Image& Picture() const { return m_image; }

private:
    Image m_image;
};

namespace Shapes {

Canvas::Distance Disc(glm::vec2 center, float radius);
Canvas::Distance Ellipse(glm::vec2 center, glm::vec2 radii, float degrees = 0);
Canvas::Distance Box(glm::vec2 center, glm::vec2 half, float radius);
Canvas::Distance Lines(std::vector<glm::vec2> points, float width);
Canvas::Distance Star(glm::vec2 center, float outer, float inner, int tips);
Canvas::Distance Grown(Canvas::Distance shape, float by);
// Turned about a point.
Canvas::Distance Turned(Canvas::Distance shape, glm::vec2 about, float degrees);
Canvas::Distance Any(std::vector<Canvas::Distance> shapes);

// A number as a person would write it, one high and two thirds as wide, around the origin.
std::vector<std::vector<glm::vec2>> DigitStrokes(int digit);
Canvas::Distance Digit(int digit, glm::vec2 center, float height, float width);

}  // namespace Shapes
