#pragma once

// Small value types that scenes, the interface kit and templates share.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // From 0xRRGGBBAA.
    static constexpr Color Hex(uint32_t rgba) {
        return {float(rgba >> 24 & 255) / 255, float(rgba >> 16 & 255) / 255, float(rgba >> 8 & 255) / 255,
                float(rgba & 255) / 255};
    }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend bool operator==(const Color&, const Color&) = default;
    friend Color operator*(const Color& x, const Color& y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
};
inline Color Mix(const Color& from, const Color& to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}

// A rectangle by its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    bool Contains(glm::vec2 point) const {
        return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Ray {
    glm::vec3 origin{0};
    glm::vec3 direction{0, 0, 1};  // of any length
};

// A curve through keys with their own slopes on each side. Outside its keys it holds the end values.
struct Curve {
    struct Key {
        float time = 0, value = 0, inSlope = 0, outSlope = 0;
        friend bool operator==(const Key&, const Key&) = default;
    };
    std::vector<Key> keys;

    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
    float At(float time) const;
    bool IsEmpty() const { return keys.empty(); }
    friend bool operator==(const Curve&, const Curve&) = default;
};

// Angles in degrees; a turn is made about z, then x, then y.
glm::quat FromEuler(glm::vec3 degrees);
glm::vec3 ToEuler(const glm::quat& rotation);  // each angle in [0, 360)
glm::quat LookRotation(glm::vec3 forward, glm::vec3 up = {0, 1, 0});
