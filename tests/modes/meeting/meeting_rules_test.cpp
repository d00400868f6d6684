/*
 * Checks the arithmetic that decides whose turn a mission is and who dances with whom, and the
 * arrow that grows between two points. Turns and partners follow from a mission number or a count
 * of moves alone, so tables are enough for them. The arrow needs a scene, a renderer and simulated
 * time.
 */
#include "modes/meeting/hud/arrow_line.h"
#include "modes/meeting/meeting_turns.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"
#include "support/bench.h"

using Type = MeetingGenderType;
using enum MeetingTurn;

TEST(MeetingTurns, FollowFromTheMissionsNumber) {
    struct Case {
        uint32_t mission;
        MeetingRound classic;
    };
    // The twelfth change of mission brings a dance time of two missions, during which the turn stays.
    const Case cases[] = {{0, {Propose_Male, 0}},    {1, {Propose_Female, 0}}, {2, {CoupleMissin1, 0}},
                          {3, {CoupleMissin2, 0}},   {4, {Propose_Male, 1}},   {11, {CoupleMissin2, 2}},
                          {12, {Propose_Male, 3}},   {13, {Propose_Male, 3}},  {14, {Propose_Male, 3}},
                          {15, {Propose_Female, 3}}, {25, {CoupleMissin2, 5}}, {26, {Propose_Male, 6}},
                          {28, {Propose_Male, 6}}};
    // Four turns make a round, and the missions of past dance times are taken off first: 15 - 2 =
    // 13 is three rounds and one turn, hence the women's proposal in round 3. After the second
    // dance time, 28 - 4 = 24 is six full rounds.
    for (const Case& it : cases) EXPECT_EQ(MeetingTurns::OfClassic(it.mission), it.classic) << it.mission;
    // Here three turns make a round, counted from mission 1: mission 8 lies 7 after it, which is
    // two rounds and one turn.
    EXPECT_EQ(MeetingTurns::OfBubble(1), (MeetingRound{Propose_Male, 0}));
    EXPECT_EQ(MeetingTurns::OfBubble(3), (MeetingRound{CoupleMissin1, 0}));
    EXPECT_EQ(MeetingTurns::OfBubble(4), (MeetingRound{Propose_Male, 1}));
    EXPECT_EQ(MeetingTurns::OfBubble(8), (MeetingRound{Propose_Female, 2}));
}

TEST(MeetingTurns, TheMenMoveAlongAndAreBackAfterThreeMoves) {
    using enum MeetingGenderType;
    const std::vector<std::pair<Type, std::array<Type, 4>>> partners = {{Male1, {Female1, Female2, Female3, Female1}},
                                                                        {Male3, {Female3, Female1, Female2, Female3}},
                                                                        {Female1, {Male1, Male3, Male2, Male1}},
                                                                        {Female2, {Male2, Male1, Male3, Male2}},
                                                                        {None, {None, None, None, None}}};
    for (const auto& [type, expected] : partners)
        for (int moves = 0; moves < 4; ++moves)
            EXPECT_EQ(MeetingTurns::PartnerOf(type, moves), expected[size_t(moves)]) << int(type) << " " << moves;
    EXPECT_EQ(MeetingTurns::StandOf(Male3, 1), Male1);
    EXPECT_EQ(MeetingTurns::StandOf(Female3, 2), Female3);
}

TEST(MeetingArrow, GrowsFromOnePointToTheOther) {
    Bench bench;
    SceneObject& object = Scene::Create("Arrow");
    object.Add<MeshRenderer>();
    ArrowLine& arrow = object.Add<ArrowLine>();
    arrow.m_MovePos = {0, 0.65f, 0};
    arrow.Input({1, 0, 0}, {3, 5, 0});
    auto tip = [&] {
        glm::vec3 point = object.Get<MeshRenderer>()->Shape()->Positions().back();
        return object.Position() + object.Rotation() * point;
    };
    bench.StepSeconds(0.5);
    EXPECT_TRUE(arrow.IsDrawing());
    // The goal is 2 away, of which 1.75 grows with time and 0.25 is added whole, so half the time
    // gives 1 + 0.875 + 0.25 = 2.125.
    EXPECT_NEAR(tip().x, 1 + 1.75 / 2 + 0.25, 0.05);
    bench.StepSeconds(0.6);
    EXPECT_FALSE(arrow.IsDrawing());
    EXPECT_NEAR(tip().x, 3, 1e-4);
    // The height comes from m_MovePos; the 5 given to Input has no effect.
    EXPECT_NEAR(tip().y, 0.65, 1e-4);
    EXPECT_NEAR(tip().z, 0, 1e-4);
}
