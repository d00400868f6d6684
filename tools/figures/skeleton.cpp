/*
 * Holds the one skeleton that everything else refers to by index or name. A table gives each
 * joint's place in the world at rest, in metres, with its parent's name; MakeBones turns the names
 * into indices, and All builds the list once and keeps it. A bone works out its place and turn
 * against its parent on demand, for any Physique. Since indices are positions in the list, the
 * order of the table matters to all users.
 */
#include "figures/skeleton.h"

#include <fmt/format.h>

#include <stdexcept>

namespace {

struct Joint {
    std::string name;
    std::string parent;
    glm::vec3 place;
};

// Left is at -x: the figure looks along +z.
std::vector<Joint> Joints() {
    // A parent has to stand before its children, since MakeBones looks for it only among the bones
    // made so far. The root comes first, where Bones::ROOT expects it.
    std::vector<Joint> joints = {
        {"Bip01", "", {0, 0.95f, 0}},
        {"Bip01 Footsteps", "Bip01", {0, 0, 0}},
        {"Bip01 Pelvis", "Bip01", {0, 0.95f, 0}},
        {"Bip01 Spine", "Bip01 Pelvis", {0, 1.02f, 0}},
        {"Bip01 Spine1", "Bip01 Spine", {0, 1.18f, 0}},
        {"Bip01 Neck", "Bip01 Spine1", {0, 1.41f, 0}},
        {"Bip01 Head", "Bip01 Neck", {0, 1.48f, 0}},
        {"Bip01 HeadNub", "Bip01 Head", {0, 1.8f, 0}},
        {"Bip01 Ponytail1", "Bip01 Head", {0, 1.68f, -0.15f}},
        {"Bip01 Ponytail11", "Bip01 Ponytail1", {0, 1.56f, -0.21f}},
        {"Bip01 Ponytail12", "Bip01 Ponytail11", {0, 1.42f, -0.22f}},
        {"Bone Brooch", "Bip01 Spine1", {0, 1.32f, 0.1f}},
        {"Bone Skirt F", "Bip01 Pelvis", {0, 0.95f, 0.1f}},
        {"Bone Skirt B", "Bip01 Pelvis", {0, 0.95f, -0.1f}},
        {"Bone Skirt L", "Bip01 Pelvis", {-0.12f, 0.95f, 0}},
        {"Bone Skirt R", "Bip01 Pelvis", {0.12f, 0.95f, 0}},
    };
    for (float side : {-1.f, 1.f}) {
        std::string bip = side < 0 ? "Bip01 L " : "Bip01 R ";
        auto add = [&](const std::string& name, const std::string& parent, float x, float y, float z) {
            // A parent that starts with "Bip" is a full name from the middle of the body; others
            // get the prefix of this side, so "Calf" becomes "Bip01 L Calf".
            joints.push_back({bip + name, parent.starts_with("Bip") ? parent : bip + parent, {x * side, y, z}});
        };
        // The thighs hang from the spine but still follow the pelvis, which is the spine's parent.
        add("Thigh", "Bip01 Spine", 0.09f, 0.92f, 0);
        add("ThighTwist", "Thigh", 0.09f, 0.7f, 0);
        add("Calf", "Thigh", 0.09f, 0.5f, 0);
        add("CalfTwist", "Calf", 0.09f, 0.3f, 0);
        add("Foot", "Calf", 0.09f, 0.09f, 0);
        add("Toe0", "Foot", 0.09f, 0.03f, 0.1f);
        add("Toe0Nub", "Toe0", 0.09f, 0.03f, 0.17f);
        add("Clavicle", "Bip01 Neck", 0.04f, 1.37f, 0);
        add("UpperArm", "Clavicle", 0.16f, 1.36f, 0);
        add("UpArmTwist", "UpperArm", 0.28f, 1.36f, 0);
        add("Forearm", "UpperArm", 0.4f, 1.36f, 0);
        add("ForeTwist", "Forearm", 0.51f, 1.36f, 0);
        add("Hand", "Forearm", 0.62f, 1.36f, 0);
        for (int finger = 0; finger < 5; ++finger) {
            std::string name = fmt::format("Finger{}", finger);
            // From 3.5 cm ahead of the hand's middle for finger 0 to 3.7 cm behind it for finger
            // 4, which has no second joint.
            float z = 0.035f - 0.018f * float(finger);
            add(name, "Hand", 0.68f, 1.36f, z);
            if (finger < 4) add(name + "1", name, 0.71f, 1.36f, z);
        }
    }
    return joints;
}

std::vector<Bones::Bone> MakeBones() {
    std::vector<Bones::Bone> bones;
    for (const Joint& joint : Joints()) {
        Bones::Bone bone{joint.name, -1, joint.place};
        // A bone whose parent isn't found keeps -1 and counts as a root, as the first one does
        // with its empty parent name.
        for (size_t i = 0; i < bones.size(); ++i)
            if (bones[i].name == joint.parent) bone.parent = int(i);
        bones.push_back(std::move(bone));
    }
    // The capsule that takes touches lies along the root's z.
    bones[Bones::ROOT].axes = glm::angleAxis(glm::radians(-90.f), glm::vec3(1, 0, 0));
    // All bones but the root keep axes along the world's, so at rest their children need no turn.
    return bones;
}

}  // namespace

Physique Physique::Of(std::string_view body) {
    // Their heads are about where the client's cameras expect them.
    constexpr std::pair<std::string_view, Physique> BODIES[] = {{"f2", {0.88f, 0.98f}},
                                                                {"m3", {0.48f, 1.32f}},
                                                                {"f3", {0.46f, 1.32f}},
                                                                {"m4", {1.09f, 0.92f}},
                                                                {"f4", {0.95f, 0.9f}}};
    for (const auto& [name, physique] : BODIES)
        if (name == body) return physique;
    // Other names, "m1" among them, get the grown-up man's build.
    return {};
}

glm::vec3 Physique::Scaled(const glm::vec3& place) const {
    // Width comes on top of height: for "m3" x and z shrink by 0.48 * 1.32 = 0.634 and y by 0.48,
    // so a shoulder at (0.16, 1.36) moves to (0.101, 0.653).
    return {place.x * width * height, place.y * height, place.z * width * height};
}

namespace Bones {

glm::vec3 Bone::LocalPlace(const Physique& physique) const {
    if (parent < 0) return physique.Scaled(place);
    const Bone& above = All()[size_t(parent)];
    // The offset is measured in the world and then seen along the parent's axes. Under the root,
    // whose z points up, 0.95 m down becomes -0.95 along z.
    return glm::inverse(above.axes) * physique.Scaled(place - above.place);
}

glm::quat Bone::LocalTurn() const {
    // For the root's children this undoes the root's tilt, so that they stand along the world's
    // axes again.
    return parent < 0 ? axes : glm::inverse(All()[size_t(parent)].axes) * axes;
}

const std::vector<Bone>& All() {
    static const std::vector<Bone> bones = MakeBones();
    return bones;
}

int Number(std::string_view name) {
    for (size_t i = 0; i < All().size(); ++i)
        if (All()[i].name == name) return int(i);
    throw std::runtime_error("the figure has no bone " + std::string(name));
}

std::string FitOf(std::string_view bone) {
    // The end decides, so twist bones and the plain "Spine" get nothing. The new name keeps all
    // from the first space on, which a matching bone must therefore have.
    for (std::string_view end : {"Footsteps", "Pelvis", "Spine1", "UpperArm", "Forearm", "Hand", "Thigh", "Calf"})
        if (bone.ends_with(end)) return "Fit" + std::string(bone.substr(bone.find(' ')));
    return {};
}

}  // namespace Bones
