/*
 * Turns the few numbers of a posture into a turn for each bone, and those into matrices in the
 * world. The hips are settled first, low enough for both feet; then legs and arms are solved as
 * pairs of bones with a hinge. Solved turns are in the figure's space, so each has its parent's
 * turn taken off before it is stored. Places then walks down the bone list and fits the result to
 * a build.
 */
#include "figures/posture.h"

#include <glm/gtc/matrix_transform.hpp>

#include "figures/skeleton.h"
#include "platform/scene/shapes.h"

namespace {

constexpr float CM = 0.01f;
constexpr glm::vec3 UP{0, 1, 0}, AHEAD{0, 0, 1};

// From the ankle to the ends of the sole, and from the wrist to the middle of the hand.
constexpr float TOE_LENGTH = 0.15f, HEEL_LENGTH = 0.06f, PALM_LENGTH = 0.07f;
// Elbows stand a little off the body by themselves.
constexpr float ELBOW_AT_EASE = 25;

glm::vec3 RestPlace(const std::string& bone) {
    return Bones::All()[size_t(Bones::Number(bone))].place;
}

// A positive roll leans to the right.
glm::quat Lean(const glm::vec3& degrees) {
    // A positive turn about z tips the head towards -x, the figure's left, hence the minus.
    return FromEuler({degrees.x, degrees.y, -degrees.z});
}

// Two bones with a hinge between them.
struct Limb {
    float upper, lower;
    glm::vec3 restAxis, restBulge;  // where it points at rest, and where its joint goes when it bends

    // A hair short of straight, so that the joint keeps a slight bend even at full reach: a leg of
    // 0.42 + 0.41 m reaches 0.8296 m.
    float Length() const { return (upper + lower) * 0.9995f; }

    // The turns of both bones that bring the end to the target, or as near as it gets.
    std::pair<glm::quat, glm::quat> Reach(const glm::vec3& target, const glm::vec3& bulge) const {
        // The target must not be zero, and the bulge must be a unit vector at right angles to it,
        // or the frames in Aim aren't pure rotations. Both callers see to that by turning a
        // perpendicular vector along with the axis.
        glm::vec3 axis = glm::normalize(target), hinge = glm::cross(axis, bulge);
        float distance = std::clamp(glm::length(target), std::abs(upper - lower) + 0.05f, Length());
        // The law of cosines gives how far along the axis the joint lies; Pythagoras gives how far
        // it stands out. For a leg with its target at 0.7 m that is 0.356 m along and 0.223 m out.
        float along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
        glm::vec3 joint = axis * along + bulge * std::sqrt(std::max(upper * upper - along * along, 0.f));
        return {Aim(joint, hinge), Aim(axis * distance - joint, hinge)};
    }

private:
    static glm::mat3 Frame(const glm::vec3& axis, const glm::vec3& hinge) {
        return {axis, hinge, glm::cross(axis, hinge)};
    }
    glm::quat Aim(const glm::vec3& direction, const glm::vec3& hinge) const {
        // The transposed rest frame is its inverse, so the product takes the rest direction to the
        // wanted one and the rest hinge to the wanted hinge. Matching the hinge too fixes the
        // twist, which a direction alone would leave open.
        return glm::quat_cast(Frame(glm::normalize(direction), hinge) *
                              glm::transpose(Frame(restAxis, glm::cross(restAxis, restBulge))));
    }
};

struct Side {
    // -1 for left and 1 for right, so that the same numbers mirror each other on both sides.
    float sign;
    std::string bip;
    int hand, foot;

    glm::vec3 Rest(const char* bone) const { return RestPlace(bip + bone); }
    float Between(const char* a, const char* b) const { return glm::distance(Rest(a), Rest(b)); }
    Limb Leg() const { return {Between("Thigh", "Calf"), Between("Calf", "Foot"), -UP, AHEAD}; }
    Limb Arm() const {
        return {Between("UpperArm", "Forearm"), Between("Forearm", "Hand") + PALM_LENGTH, {sign, 0, 0}, -AHEAD};
    }
};

// Works in the figure's own space; what moves the figure as a whole comes last.
class Poser {
public:
    explicit Poser(const Posture& posture) : m_posture(posture), m_pelvis(Lean(posture.Three(Posture::PELVIS))) {
        // Starts from the rest turns; Turn multiplies the posture onto them.
        for (const Bones::Bone& bone : Bones::All()) m_pose.turns.push_back(bone.LocalTurn());
    }

    BonePose Pose() {
        const Side sides[] = {{-1, "Bip01 L ", Posture::L_HAND, Posture::L_FOOT},
                              {1, "Bip01 R ", Posture::R_HAND, Posture::R_FOOT}};
        // The order matters: both feet must have pulled the hips down, and the dip must be in,
        // before a leg is solved, because its target is measured from the final hip. The second
        // foot can only lower the hips further, which keeps the first one in reach.
        m_hips = RestPlace("Bip01") + m_posture.Three(Posture::HIPS) * CM;
        for (const Side& side : sides) SinkHipsFor(side);
        m_hips.y -= m_posture.dip * CM;
        for (const Side& side : sides) PoseLeg(side), PoseArm(side);

        // Taking off the pelvis's turn keeps the chest upright when only the pelvis leans. Arms
        // and head hang from the chest and follow it.
        Turn("Bip01 Spine1", glm::inverse(m_pelvis) * Lean(m_posture.Three(Posture::CHEST)));
        Turn("Bip01 Head", Lean(m_posture.Three(Posture::HEAD)));
        glm::vec3 whole = m_posture.Three(Posture::TURN);
        // The posture gives yaw before pitch, Lean wants pitch first. Pitch and roll turn the
        // figure about its hips; only yaw also swings the hips around the spot where it stands.
        Turn("Bip01 Pelvis", Lean({whole.y, whole.x, whole.z}) * m_pelvis);
        m_pose.root = m_posture.Three(Posture::AT) * CM + FromEuler({0, whole.x, 0}) * m_hips;
        // Moves the result out, so a Poser is good for one call.
        return std::move(m_pose);
    }

private:
    void Turn(const std::string& bone, const glm::quat& turn) { m_pose.turns[size_t(Bones::Number(bone))] *= turn; }

    glm::vec3 HipOf(const Side& side) const { return m_hips + m_pelvis * (side.Rest("Thigh") - RestPlace("Bip01")); }

    // A tilted foot stands on its toes or its heel.
    glm::vec3 AnkleOf(const Side& side) const {
        glm::vec3 sole = m_posture.Three(side.foot) * CM;
        float tilt = glm::radians(m_posture.numbers[side.foot + 3]);
        // At a tilt of 30 degrees the ankle is 0.078 + 0.075 = 0.153 m up, on the toes; at -30
        // degrees it is 0.078 + 0.03 = 0.108 m up, on the heel.
        float height =
            side.Rest("Foot").y * std::cos(tilt) + std::max(TOE_LENGTH * std::sin(tilt), -HEEL_LENGTH * std::sin(tilt));
        return {sole.x * side.sign, std::max(sole.y, 0.f) + height, sole.z};
    }

    // A lifted foot pulls ever less: a high kick may fall short, a step may not.
    void SinkHipsFor(const Side& side) {
        glm::vec3 leg = HipOf(side) - AnkleOf(side);
        float length = side.Leg().Length(), lift = std::max(m_posture.numbers[side.foot + 1], 0.f) * CM;
        // The greatest height of the hip above the ankle at this sideways and forward distance.
        // With a foot on the floor 0.4 m to the side of its hip it is 0.727 m; upright hips at
        // rest are 0.83 m above the ankle and sink by 0.103 m.
        float highest = std::sqrt(std::max(length * length - leg.x * leg.x - leg.z * leg.z, 0.f)) + lift;
        m_hips.y -= std::max(leg.y - highest, 0.f);
    }

    void PoseLeg(const Side& side) {
        float heel = m_posture.numbers[side.foot + 3], toesOut = m_posture.numbers[side.foot + 4] * side.sign;
        glm::vec3 target = AnkleOf(side) - HipOf(side);
        // The knee points ahead, turned out with the toes, and tilts with the leg as it leaves the
        // vertical.
        glm::vec3 knee = glm::quat(-UP, glm::normalize(target)) * FromEuler({0, toesOut, 0}) * AHEAD;
        auto [thigh, calf] = side.Leg().Reach(target, knee);
        Turn(side.bip + "Thigh", glm::inverse(m_pelvis) * thigh);
        Turn(side.bip + "Calf", glm::inverse(thigh) * calf);
        // With the calf's turn taken off, heel and toes keep their angles to the floor however the
        // leg bends.
        Turn(side.bip + "Foot", glm::inverse(calf) * FromEuler({heel, toesOut, 0}));
    }

    void PoseArm(const Side& side) {
        glm::vec3 hand = m_posture.Three(side.hand);
        float lift = glm::radians(hand.x), swing = glm::radians(hand.y);
        // Zero lift and swing point straight out to the side; a swing of 90 points ahead, a lift
        // of -90 down.
        glm::vec3 axis{std::cos(lift) * std::cos(swing) * side.sign, std::sin(lift), std::cos(lift) * std::sin(swing)};
        float elbow = glm::radians(ELBOW_AT_EASE + m_posture.numbers[side.hand + 3]);
        // An elbow angle of 0 lets the elbow hang down and 90 turns it outwards, for an arm that
        // points ahead; other directions turn this along. A posture's 0 means 25 degrees, its 65
        // means 90.
        glm::vec3 bulge = glm::quat(AHEAD, axis) * glm::vec3(std::sin(elbow) * side.sign, -std::cos(elbow), 0);
        // At least 1 cm, so that the target has a direction. Reach then keeps the hand 0.1 m or
        // more from the shoulder.
        auto [upper, fore] = side.Arm().Reach(axis * std::max(hand.z, 1.f) * CM, bulge);
        Turn(side.bip + "UpperArm", upper);
        Turn(side.bip + "Forearm", glm::inverse(upper) * fore);
    }

    const Posture& m_posture;
    glm::quat m_pelvis;
    glm::vec3 m_hips{0};
    BonePose m_pose;
};

}  // namespace

BonePose BonePose::Of(const Posture& posture) {
    return Poser(posture).Pose();
}

std::vector<glm::mat4> BonePose::Places(const Physique& physique) const {
    std::vector<glm::mat4> places;
    for (const Bones::Bone& bone : Bones::All()) {
        bool isRoot = bone.parent < 0;
        // The root moves in proportion to the height, so that a small body takes smaller steps;
        // its width has no say.
        glm::vec3 place = isRoot ? root * physique.height : bone.LocalPlace(physique);
        glm::mat4 local = glm::translate(glm::mat4(1), place) * glm::mat4_cast(turns[places.size()]);
        // Relies on parents coming before their children in the list: the parent's matrix must be
        // there already.
        places.push_back(isRoot ? local : places[size_t(bone.parent)] * local);
    }
    return places;
}
