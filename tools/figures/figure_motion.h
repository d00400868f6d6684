#pragma once

#include "figures/posture.h"

// Key poses over time, and what lies between them.
struct FigureMotion {
    // How a key is reached from the one before.
    enum class Ease { Smooth, Hit, Flow, Even, Rise, Fall };
    struct Key {
        float beat = 0;
        Posture posture;
        Ease ease = Ease::Smooth;
        bool isSliding = false;  // feet that change their place don't step there
    };

    std::string name;
    bool isLooping = false;
    float tempo = 120;      // beats a minute
    float bounce = 0;       // how far the hips dip on every beat
    std::vector<Key> keys;  // two or more, the first at beat 0

    float Beats() const { return keys.back().beat; }
    float Seconds() const { return Beats() * 60 / tempo; }
    Posture PostureAt(float beat) const;
    // With what swings by itself.
    BonePose PoseAt(float beat) const;

    // A binary glTF file. Skeletons scale a clip by themselves; a height is for bodies that don't.
    std::vector<uint8_t> Clip(float height = 1) const;
    // What moves each bone's points from where they were made to where they are at that beat.
    std::vector<glm::mat4> Moves(const Physique& physique, float beat) const;
};
