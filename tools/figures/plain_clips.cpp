#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "figures/figure.h"
#include "figures/gltf_writer.h"
#include "figures/skeleton.h"

namespace {

// Motions: where the hips are and how each bone is turned, in degrees, at a moment of the clip from 0 to 1.
struct Posture {
    glm::vec3 hips{0};
    std::map<std::string, glm::vec3> turns;

    void Arm(const std::string& side, float lift, float swing, float bend) {
        // Lift: from hanging (-75) over level (0) to raised; the elbow bends forward.
        float sign = side == "L" ? -1 : 1;
        turns["Bip01 " + side + " UpperArm"] = {0, -swing * sign, lift * sign};
        turns["Bip01 " + side + " Forearm"] = {0, -bend * sign, 0};
    }
    void Leg(const std::string& side, float lift, float knee, float apart) {
        float sign = side == "L" ? -1 : 1;
        turns["Bip01 " + side + " Thigh"] = {-lift, 0, apart * sign};
        turns["Bip01 " + side + " Calf"] = {knee, 0, 0};
        turns["Bip01 " + side + " Foot"] = {lift - knee, 0, -apart * sign};
    }
    // Both knees give way so that the feet stay on the floor.
    void Bend(float degrees) {
        Leg("L", degrees, degrees * 2, 4);
        Leg("R", degrees, degrees * 2, 4);
        hips.y -= 0.83f * (1 - std::cos(glm::radians(degrees)));
    }
};

float Wave(float time, float turns, float phase = 0) {
    return std::sin((time * turns + phase) * glm::two_pi<float>());
}

Posture PostureAt(const std::string& clip, float t) {
    Posture p;
    if (clip == "Walk") {
        float step = Wave(t, 1);
        p.Leg("L", step * 28, std::max(0.f, Wave(t, 1, 0.2f)) * 45, 0);
        p.Leg("R", -step * 28, std::max(0.f, -Wave(t, 1, 0.2f)) * 45, 0);
        p.hips.y = -0.03f + 0.02f * Wave(t, 2, 0.25f);
        p.Arm("L", -72, -step * 25, 25);
        p.Arm("R", -72, step * 25, 25);
        p.turns["Bip01 Spine1"] = {3, step * 6, 0};
    } else if (clip == "Dance1") {
        // Four beats: sway to each side while the arms take turns.
        p.Bend(10 + 9 * Wave(t, 4, 0.25f));
        p.hips.x = 0.05f * Wave(t, 2);
        float up = std::clamp(Wave(t, 1) * 1.6f, -1.f, 1.f);
        p.Arm("R", -5 + 55 * up, 10, 35 + 25 * Wave(t, 4));
        p.Arm("L", -5 - 55 * up, 10, 35 - 25 * Wave(t, 4));
        p.turns["Bip01 Spine1"] = {4, 10 * Wave(t, 2), 7 * Wave(t, 2)};
        p.turns["Bip01 Head"] = {-4, -8 * Wave(t, 2), -8 * Wave(t, 2, 0.05f)};
    } else if (clip == "Dance2") {
        // Both arms beat above the head, a leg kicks out now and then.
        p.Bend(8 + 8 * Wave(t, 4, 0.25f));
        float kick = std::max(0.f, Wave(t, 2));
        if (t < 0.5f)
            p.Leg("R", 10 + 55 * kick, 20, 4);
        else
            p.Leg("L", 10 + 55 * kick, 20, 4);
        p.Arm("L", 50 + 15 * Wave(t, 4), 20, 60);
        p.Arm("R", 50 - 15 * Wave(t, 4), 20, 60);
        p.turns["Bip01 Spine1"] = {-3 + 4 * Wave(t, 4), 0, 5 * Wave(t, 2)};
        p.turns["Bip01 Head"] = {5 * Wave(t, 4), 0, 6 * Wave(t, 2)};
    } else {
        p.Bend(3 + 2 * Wave(t, 1));
        p.Arm("L", -70 + 2 * Wave(t, 1), 5, 18);
        p.Arm("R", -70 + 2 * Wave(t, 1), 5, 18);
        p.turns["Bip01 Spine1"] = {1.5f * Wave(t, 1), 0, 0};
        p.turns["Bip01 Head"] = {0, 8 * Wave(t, 1, 0.3f), 0};
    }
    float swing = clip == "Stand1" ? 4.f : 18.f;
    p.turns["Bip01 Ponytail1"] = {-6 + swing * 0.4f * Wave(t, 4, 0.1f), 0, swing * Wave(t, 2, 0.55f)};
    p.turns["Bip01 Ponytail11"] = {0, 0, swing * 0.7f * Wave(t, 2, 0.5f)};
    for (const char* side : {"L", "R"})
        for (int finger = 1; finger < 5; ++finger)
            p.turns[fmt::format("Bip01 {} Finger{}", side, finger)] = {0, 0, side[0] == 'L' ? 25.f : -25.f};
    return p;
}

glm::quat TurnOf(const Posture& posture, const Bones::Bone& bone) {
    auto turn = posture.turns.find(bone.name);
    return turn == posture.turns.end() ? bone.LocalTurn() : bone.LocalTurn() * FromEuler(turn->second);
}

}  // namespace

namespace Figures {

std::vector<uint8_t> Clip(const FigureStyle& style, const std::string& name) {
    constexpr float RATE = 30;
    float length = name == "Walk" ? 1.f : name == "Stand1" ? 3.f : 2.f;
    Physique physique{style.height, style.width};
    const std::vector<Bones::Bone>& bones = Bones::All();
    GltfWriter file;
    std::vector<GltfWriter::Motion> motions;
    for (const Bones::Bone& bone : bones)
        motions.push_back({file.AddNode(bone.name, bone.parent, bone.LocalPlace(physique), bone.LocalTurn())});
    int frames = int(length * RATE);
    for (int frame = 0; frame <= frames; ++frame) {
        Posture posture = PostureAt(name, float(frame) / float(frames));
        for (size_t i = 0; i < bones.size(); ++i) motions[i].rotations.push_back(TurnOf(posture, bones[i]));
        motions[Bones::ROOT].positions.push_back(physique.Scaled(bones[Bones::ROOT].place + posture.hips));
    }
    file.AddClip(name, true, RATE, motions);
    return file.Write();
}

std::vector<glm::mat4> Pose(const FigureStyle& style, const std::string& clip, float moment) {
    Posture posture = PostureAt(clip, moment);
    Physique physique{style.height, style.width};
    std::vector<glm::mat4> places, moves;
    for (const Bones::Bone& bone : Bones::All()) {
        bool isRoot = bone.parent < 0;
        glm::vec3 place = isRoot ? physique.Scaled(bone.place + posture.hips) : bone.LocalPlace(physique);
        glm::mat4 local = glm::translate(glm::mat4(1), place) * glm::mat4_cast(TurnOf(posture, bone));
        places.push_back(isRoot ? local : places[size_t(bone.parent)] * local);
        moves.push_back(places.back() * glm::mat4_cast(glm::inverse(bone.axes)) *
                        glm::translate(glm::mat4(1), -physique.Scaled(bone.place)));
    }
    return moves;
}

std::span<const char* const> ClipNames() {
    static constexpr const char* names[] = {"Stand1", "Walk", "Dance1", "Dance2"};
    return names;
}

}  // namespace Figures
