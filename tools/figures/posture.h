#pragma once

struct Physique;

// How a figure stands at one moment, in the few numbers that people give when they describe a pose. Lengths are
// centimetres of the grown-up man, angles degrees. content/motions/README.md says what each one means.
struct Posture {
    // Where each part's numbers begin.
    enum Part {
        AT = 0,       // the whole figure: right, up, ahead
        TURN = 3,     // the whole figure: yaw, pitch, roll
        HIPS = 6,     // right, up, ahead
        PELVIS = 9,   // pitch, yaw, roll
        CHEST = 12,   // pitch, yaw, roll
        HEAD = 15,    // pitch, yaw, roll
        L_HAND = 18,  // seen from the shoulder, so that arms swing in arcs: lift, swing, reach, elbow
        R_HAND = 22,
        L_FOOT = 26,  // out, up, ahead, heel, toes out
        R_FOOT = 31,
        COUNT = 36
    };
    std::array<float, COUNT> numbers{};
    float dip = 0;  // of the hips, after the legs have found the floor

    glm::vec3 Three(int part) const { return {numbers[part], numbers[part + 1], numbers[part + 2]}; }
};

// What a posture makes of the bones: feet and hands reach their places, and the hips sink as far as the legs need.
struct BonePose {
    glm::vec3 root{0};             // in metres
    std::vector<glm::quat> turns;  // of each bone against its parent

    static BonePose Of(const Posture& posture);
    // Each bone in the world, for a body of that build.
    std::vector<glm::mat4> Places(const Physique& physique) const;
};
