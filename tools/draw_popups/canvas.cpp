/*
 * Paints shapes that are given as functions: the distance from a point to the shape's edge,
 * negative inside and positive outside. Points are in pixels from the middle of the image, with y
 * going up. Shapes makes such functions, and Grown, Turned and Any build new ones out of others;
 * Fill then asks one for each pixel and blends the colour over what is there. The functions hold
 * copies of what they were made from, so they may outlive it.
 */
#include "canvas.h"

// The edge fades over `softness` pixels, half of them on either side: with 2, the cover is 1 at
// distance -1, 0.5 at 0 and nothing at 1. It must be above zero. The gradient spans the whole
// image, not the shape.
void Canvas::Fill(const Distance& distance, const Color& top, const Color& bottom, float softness) {
    for (int y = 0; y < m_image.height; ++y) {
        Color color = Mix(bottom, top, (float(y) + 0.5f) / float(m_image.height));
        for (int x = 0; x < m_image.width; ++x) {
            glm::vec2 point(float(x) + 0.5f - float(m_image.width) / 2, float(y) + 0.5f - float(m_image.height) / 2);
            float cover = std::clamp(0.5f - distance(point) / softness, 0.f, 1.f) * color.a;
            // This also keeps alpha above zero for the division below.
            if (cover <= 0) continue;
            Color below = m_image.Get(x, y);
            float alpha = cover + below.a * (1 - cover);
            // Colours are not premultiplied, so the new one weighs by its share of the final
            // alpha. Half cover on a pixel of alpha 0.5 gives alpha 0.75 and a weight of 2/3; on
            // an empty pixel the weight is 1, and the colour below leaves no trace.
            Color mixed = Mix(below, color, cover / alpha);
            m_image.Set(x, y, mixed.WithAlpha(alpha));
        }
    }
}

namespace Shapes {

using Distance = Canvas::Distance;

// Counterclockwise, as y goes up: {1, 0} by 90 degrees becomes {0, 1}.
static glm::vec2 Rotate(glm::vec2 point, float degrees) {
    float angle = glm::radians(degrees), c = std::cos(angle), s = std::sin(angle);
    return {point.x * c - point.y * s, point.x * s + point.y * c};
}

Distance Disc(glm::vec2 center, float radius) {
    return [=](glm::vec2 p) { return glm::length(p - center) - radius; };
}

Distance Ellipse(glm::vec2 center, glm::vec2 radii, float degrees) {
    return [=](glm::vec2 p) {
        // Turning the point back has the same effect as turning the ellipse.
        glm::vec2 q = Rotate(p - center, -degrees);
        float length = glm::length(q / radii);
        // Near enough at the edge, where it counts.
        return length < 1e-4f ? -std::min(radii.x, radii.y) : (length - 1) * glm::length(q) / length;
    };
}

// `half` includes the rounding, so the radius should not exceed its smaller side. For half {10, 6}
// and radius 2, the point {10, 0} gives q = {2, -4} and a distance of 2 + 0 - 2 = 0.
Distance Box(glm::vec2 center, glm::vec2 half, float radius) {
    return [=](glm::vec2 p) {
        glm::vec2 q = glm::abs(p - center) - (half - radius);
        return glm::length(glm::max(q, 0.f)) + std::min(std::max(q.x, q.y), 0.f) - radius;
    };
}

Distance Lines(std::vector<glm::vec2> points, float width) {
    return [=](glm::vec2 p) {
        float nearest = std::numeric_limits<float>::max();
        for (size_t i = 1; i < points.size(); ++i) {
            glm::vec2 a = points[i - 1], way = points[i] - a;
            // Clamping keeps the nearest point on the segment, which makes ends and joints round.
            // The floor avoids dividing by zero when two points coincide.
            float along = std::clamp(glm::dot(p - a, way) / std::max(glm::dot(way, way), 1e-6f), 0.f, 1.f);
            nearest = std::min(nearest, glm::length(p - a - along * way));
        }
        return nearest - width / 2;
    };
}

Distance Star(glm::vec2 center, float outer, float inner, int tips) {
    return [=](glm::vec2 p) {
        // Half a tip, folded: between its point and the notch beside it.
        float step = glm::pi<float>() / float(tips);
        p -= center;
        // The angle counts from straight up and is folded onto the nearest tip: with 5 tips, 80
        // degrees becomes 8.
        float angle = std::abs(std::remainder(std::atan2(p.x, p.y), 2 * step)), length = glm::length(p);
        glm::vec2 q = length * glm::vec2(std::sin(angle), std::cos(angle));
        glm::vec2 tip(0, outer), edge = inner * glm::vec2(std::sin(step), std::cos(step)) - tip;
        // Measured to the endless line through the edge, so tips stay pointed when the star is
        // grown.
        return glm::dot(q - tip, glm::normalize(glm::vec2(-edge.y, edge.x)));
    };
}

Distance Grown(Distance shape, float by) {
    return [=](glm::vec2 p) { return shape(p) - by; };
}

Distance Turned(Distance shape, glm::vec2 about, float degrees) {
    return [=](glm::vec2 p) { return shape(about + Rotate(p - about, -degrees)); };
}

// The nearest shape wins, so where shapes overlap a translucent colour is laid on once.
Distance Any(std::vector<Distance> shapes) {
    return [=](glm::vec2 p) {
        float nearest = std::numeric_limits<float>::max();
        for (const Distance& shape : shapes) nearest = std::min(nearest, shape(p));
        return nearest;
    };
}

// Strokes are in units of the digit's height, around its middle. What is not 0 to 8 is drawn as a
// 9.
std::vector<std::vector<glm::vec2>> DigitStrokes(int digit) {
    using Stroke = std::vector<glm::vec2>;
    // Angles in degrees, 0 to the right.
    auto arc = [](glm::vec2 center, glm::vec2 radii, float from, float to) {
        Stroke points;
        for (int i = 0; i <= 24; ++i) {
            float angle = glm::radians(from + (to - from) * float(i) / 24);
            points.push_back(center + radii * glm::vec2(std::cos(angle), std::sin(angle)));
        }
        return points;
    };
    // Lines connects neighbouring points, so a straight stroke appears between the end of `a` and
    // the start of `b`.
    auto joined = [](Stroke a, const Stroke& b) {
        a.insert(a.end(), b.begin(), b.end());
        return a;
    };
    constexpr float W = 0.27f, H = 0.42f;  // half of the strokes' box
    switch (digit) {
        case 0:
            return {arc({0, 0}, {W, H}, 0, 360)};
        case 1:
            return {{{-0.13f, 0.28f}, {0.03f, H}, {0.03f, -H}}};
        case 2:
            return {joined(arc({0, 0.17f}, {0.25f, 0.25f}, 165, -35), {{-W, -H}, {W, -H}})};
        case 3:
            return {
                joined(arc({-0.01f, 0.2f}, {0.22f, 0.22f}, 150, -90), arc({-0.01f, -0.2f}, {0.26f, 0.22f}, 90, -150))};
        case 4:
            return {{{0.12f, -H}, {0.12f, H}, {-W, -0.15f}, {0.29f, -0.15f}}};
        case 5:
            return {
                joined({{0.22f, H}, {-0.18f, H}, {-0.21f, 0.06f}}, arc({-0.02f, -0.15f}, {0.27f, 0.27f}, 125, -145))};
        case 6:
            return {joined({{0.12f, H}, {-0.18f, 0.05f}}, arc({0, -0.16f}, {0.26f, 0.26f}, 150, 510))};
        case 7:
            return {{{-W, H}, {0.25f, H}, {-0.08f, -H}}};
        case 8:
            return {arc({0, 0.21f}, {0.21f, 0.21f}, -90, 270), arc({0, -0.2f}, {0.26f, 0.22f}, 90, 450)};
        default:
            // The 6 turned by half a circle: each point negated, each angle less 180.
            return {joined({{-0.12f, -H}, {0.18f, -0.05f}}, arc({0, 0.16f}, {0.26f, 0.26f}, -30, 330))};
    }
}

// The strokes' middle lines span 0.84 of `height`, and the width comes on top: 100 and 10 make a
// digit about 94 tall.
Distance Digit(int digit, glm::vec2 center, float height, float width) {
    std::vector<Distance> strokes;
    for (std::vector<glm::vec2> stroke : DigitStrokes(digit)) {
        for (glm::vec2& point : stroke) point = center + point * height;
        strokes.push_back(Lines(std::move(stroke), width));
    }
    return Any(std::move(strokes));
}

}  // namespace Shapes
