#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <string>
#include <string_view>
#include <vector>

// How a body differs from the grown-up man's, for whom bones, clothes and motions are described.
struct Physique {
    float height = 1;
    float width = 1;  // on top of the height

    // "m1", "f2" and grown-up, "m3", "f3" and small, "m4", "f4" and tall.
    static Physique Of(std::string_view body);
    glm::vec3 Scaled(const glm::vec3& place) const;
};

// The skeleton that bodies, clothes and motions share. It looks along +z with spread arms; its left is at -x.
namespace Bones {

struct Bone {
    std::string name;
    int parent = -1;
    glm::vec3 place{0};          // in the world
    glm::quat axes{1, 0, 0, 0};  // in the world

    glm::vec3 LocalPlace(const Physique& physique) const;
    glm::quat LocalTurn() const;
};

constexpr size_t ROOT = 0;

const std::vector<Bone>& All();     // parents come before their children
int Number(std::string_view name);  // throws when there is none

// Accessories are made once, for the grown-up man. On the skeleton of each body these bones carry a child that is
// scaled to that body, so that what is bound to it fits: "Fit L Hand" on "Bip01 L Hand". Empty for other bones.
std::string FitOf(std::string_view bone);

}  // namespace Bones
