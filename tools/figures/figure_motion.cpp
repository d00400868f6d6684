/*
 * Plays motions that are written as postures at certain beats. PostureAt blends the two keys
 * around a beat, PoseAt turns that into bones and lets the hair lag behind, and Clip and Moves use
 * PoseAt for a file and for matrices. Keys must stand in the order of their beats, and there must
 * be at least two.
 */
#include "figures/figure_motion.h"

#include <glm/gtc/constants.hpp>
#include <glm/gtc/matrix_transform.hpp>

#include "figures/gltf_writer.h"
#include "figures/skeleton.h"

namespace {

using Ease = FigureMotion::Ease;

// Each way starts at 0 and ends at 1, so a key's posture is met exactly whatever the ease.
float Eased(Ease ease, float t) {
    switch (ease) {
        case Ease::Hit: {
            // Holds the pose before, then is there right on the beat.
            float late = std::max(t - 0.25f, 0.f) / 0.75f;
            // At t = 0.625 `late` is 0.5, and the way done is 0.125 * 2.5 = 0.31. It comes to rest
            // at 1.
            return late * late * late * (4 - 3 * late);
        }
        case Ease::Even:
            return t;
        case Ease::Rise:
            return t * (2 - t);
        case Ease::Fall:
            return t * t;
        default:
            return t * t * (3 - 2 * t);
    }
}

// How fast a number changes at a key, for each beat: not at all, unless the motion flows through it.
float SlopeAt(const FigureMotion& motion, size_t key, int number) {
    size_t last = motion.keys.size() - 1;
    if (!motion.isLooping && (key == 0 || key == last)) return 0;
    // The first and last keys of a loop are one moment, so each borrows the stretch on the other
    // side of the seam. The slope is the change over both stretches by their beats: 10 in one beat
    // and 10 in the next three make 20 / 4 = 5.
    size_t into = key == 0 ? last : key, outOf = key == last ? 1 : key + 1;
    float change = 0, beats = 0;
    for (size_t end : {into, outOf}) {
        const FigureMotion::Key &from = motion.keys[end - 1], &to = motion.keys[end];
        if (to.ease != Ease::Flow) return 0;
        change += to.posture.numbers[number] - from.posture.numbers[number];
        beats += to.beat - from.beat;
    }
    return change / beats;
}

// A foot that goes from one place on the floor to another is lifted on its way.
float StepHeight(const Posture& from, const Posture& to, int foot) {
    constexpr float HIGHEST = 8, SHARE_OF_THE_WAY = 0.3f;
    glm::vec3 a = from.Three(foot), b = to.Three(foot);
    // A way of 20 lifts the foot by 6, and one of 40 by 8 instead of 12. If either end is already
    // above the floor, nothing is added.
    return a.y > 0 || b.y > 0 ? 0 : std::min(glm::distance(a, b) * SHARE_OF_THE_WAY, HIGHEST);
}

// Hair stays behind where the head has just been.
void SwingHair(BonePose& now, const BonePose& before) {
    constexpr float DEGREES_A_METRE = 260, MOST = 40;
    size_t top = size_t(Bones::Number("Bip01 Ponytail1")), end = size_t(Bones::Number("Bip01 Ponytail11"));
    // Where the hair's root was a moment ago, seen from where it is now. A z of -0.1 alone turns
    // the hair back by 26 degrees and its end by 13; -0.2 would make 52 and is held at 40.
    glm::vec3 behind = glm::inverse(now.Places({})[top]) * before.Places({})[top][3];
    float back = std::clamp((std::abs(behind.y) * 0.6f - behind.z) * DEGREES_A_METRE, -5.f, MOST);
    float aside = std::clamp(behind.x * DEGREES_A_METRE, -MOST, MOST);
    now.turns[top] = FromEuler({back, 0, aside});
    now.turns[end] = FromEuler({back / 2, 0, aside / 2});
}

}  // namespace

Posture FigureMotion::PostureAt(float beat) const {
    // A loop wraps beats below 0 as well, which PoseAt needs when it looks back: -0.5 of 8 beats
    // is 7.5. Other motions stay at their first or last posture.
    beat = isLooping ? beat - std::floor(beat / Beats()) * Beats() : std::clamp(beat, 0.f, Beats());
    size_t next = 1;
    while (next + 1 < keys.size() && keys[next].beat < beat) ++next;
    // The ease belongs to the key that is being reached.
    const Key &from = keys[next - 1], &to = keys[next];
    float span = to.beat - from.beat, t = (beat - from.beat) / span, share = Eased(to.ease, t);

    Posture posture;
    for (int i = 0; i < Posture::COUNT; ++i) {
        // Bends the way so that it leaves and arrives with the slopes of its keys. Unless `to`
        // flows, both slopes are 0 and the ease alone counts.
        float curve = (1 - t) * SlopeAt(*this, next - 1, i) - t * SlopeAt(*this, next, i);
        posture.numbers[i] =
            glm::mix(from.posture.numbers[i], to.posture.numbers[i], share) + span * t * (1 - t) * curve;
    }
    // 4 * share * (1 - share) is 0 at both ends and 1 halfway, so the foot is highest in the
    // middle of its step. The number after a foot's first is its height.
    if (!to.isSliding)
        for (int foot : {Posture::L_FOOT, Posture::R_FOOT})
            posture.numbers[foot + 1] += StepHeight(from.posture, to.posture, foot) * 4 * share * (1 - share);
    // Deepest on each whole beat, and gone halfway between two.
    posture.dip = bounce * (1 + std::cos(beat * glm::two_pi<float>())) / 2;
    return posture;
}

BonePose FigureMotion::PoseAt(float beat) const {
    constexpr float HAIR_DELAY = 0.12f;  // seconds
    BonePose pose = BonePose::Of(PostureAt(beat));
    // The delay is turned into beats: at a tempo of 120 it is 0.24. At the start of a motion that
    // doesn't loop both postures are the same, and the hair hangs still.
    SwingHair(pose, BonePose::Of(PostureAt(beat - HAIR_DELAY * tempo / 60)));
    return pose;
}

std::vector<uint8_t> FigureMotion::Clip(float height) const {
    // At the dances' tempo, every 16th of a beat.
    constexpr float RATE = 32;
    const std::vector<Bones::Bone>& bones = Bones::All();
    GltfWriter file;
    std::vector<GltfWriter::Motion> tracks;
    for (const Bones::Bone& bone : bones)
        tracks.push_back({file.AddNode(bone.name, bone.parent, bone.LocalPlace({height}), bone.LocalTurn())});

    size_t footsteps = size_t(Bones::Number("Bip01 Footsteps"));
    // Both ends are written, so there is one pose more than frames: 4 seconds give 128 frames and
    // 129 poses.
    int frames = std::max(int(std::lround(Seconds() * RATE)), 1);
    for (int frame = 0; frame <= frames; ++frame) {
        BonePose pose = PoseAt(Beats() * float(frame) / float(frames));
        for (size_t i = 0; i < bones.size(); ++i) tracks[i].rotations.push_back(pose.turns[i]);
        tracks[Bones::ROOT].positions.push_back(pose.root * height);
        // What stands on the floor by this bone stays there, wherever the hips go.
        tracks[footsteps].positions.push_back(glm::inverse(bones[Bones::ROOT].axes) * -pose.root * height);
    }
    // A bone that rests costs nothing to play.
    for (GltfWriter::Motion& track : tracks) {
        // Nodes were added in the order of the bones, so a track's node is also its bone's index.
        // A track without turns leaves the bone at the turn its node was given above.
        auto isAtRest = [&](const glm::quat& turn) { return turn == bones[size_t(track.node)].LocalTurn(); };
        if (std::ranges::all_of(track.rotations, isAtRest)) track.rotations.clear();
    }
    // The rate is worked out again from the rounded frames, so the length stays exact: 2.01
    // seconds are 64 frames at about 31.84 a second.
    file.AddClip(name, isLooping, float(frames) / Seconds(), tracks);
    return file.Write();
}

std::vector<glm::mat4> FigureMotion::Moves(const Physique& physique, float beat) const {
    std::vector<glm::mat4> moves = PoseAt(beat).Places(physique);
    for (size_t i = 0; i < moves.size(); ++i) {
        const Bones::Bone& bone = Bones::All()[i];
        // Takes a point from its resting place into the bone's own axes, and the pose then carries
        // it to where the bone is now. Both sides must use the same physique, or points would
        // drift off their bones.
        moves[i] *= glm::translate(glm::mat4_cast(glm::inverse(bone.axes)), -physique.Scaled(bone.place));
    }
    return moves;
}
