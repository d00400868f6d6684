/*
 * Checks how a ParticleSystem makes, moves, ages and ends its particles, on a manual clock that
 * starts at 0. The tests build their systems through Still, which sends nothing by itself, then
 * switch on just what they are about and compare counts or places after steps of known length. The
 * expected numbers follow from rate, speed and time, so whoever changes a step has to work them
 * out again.
 */
#include <gtest/gtest.h>

#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/particle_system.h"

namespace {

class StageParticles : public testing::Test {
protected:
    void SetUp() override {
        Engine::Clear();
        Time::UseManualClock(0);
    }
    void TearDown() override { Engine::Clear(); }

    // Sends one particle straight ahead, and none by itself.
    ParticleSystem& Still(SceneObject* parent = nullptr) {
        ParticleSystem& system = Scene::Create("Effect", parent).Add<ParticleSystem>();
        system.emission.rate = 0;
        system.shape.isOn = false;
        return system;
    }
    static glm::vec3 WorldPlace(const ParticleSystem& system) {
        // Reads the first particle, so one must be alive. ToWorld makes the result comparable
        // whether positions are kept in the object's own space or in the world's.
        return glm::vec3(system.ToWorld() * glm::vec4(system.Particles()[0].position, 1));
    }
};

void ExpectPlace(const glm::vec3& a, const glm::vec3& b) {
    EXPECT_LT(glm::distance(a, b), 1e-4f) << fmt::format("({}, {}, {}) and ({}, {}, {})", a.x, a.y, a.z, b.x, b.y, b.z);
}

}  // namespace

TEST_F(StageParticles, ComeByRateAndInBurstsAndLiveTheirTime) {
    ParticleSystem& system = Still();
    system.main.duration = 1;
    system.main.startLifetime = 0.5f;
    system.emission.rate = 20;
    system.emission.bursts = {{.time = 0.3f, .count = 5, .cycles = 2, .interval = 0.1f}};
    // 0.26 seconds at 20 a second give 5.2, so 5 particles. The uneven step keeps the count away
    // from a whole number, where rounding could tip it.
    for (int i = 0; i < 5; ++i) Engine::Step(0.052);
    EXPECT_EQ(system.Particles().size(), 5u);
    // At 0.36 the rate has given 7, and the burst at 0.3 adds 5. At 0.46 it is 9 by rate and two
    // bursts, the second 0.1 after the first: 19.
    Engine::Step(0.1);
    EXPECT_EQ(system.Particles().size(), 12u) << "seven by rate, five at once";
    Engine::Step(0.1);
    EXPECT_EQ(system.Particles().size(), 19u);
    // At 0.96 whatever came up to 0.46 has lived its 0.5 seconds. The rate has made 19 by now, 9
    // of them before that, which leaves 10.
    for (int i = 0; i < 10; ++i) Engine::Step(0.05);
    EXPECT_EQ(system.Particles().size(), 10u) << "the rest are over";
    // This leads to 1.42, which is 0.42 into the second round and so past its bursts at 0.3 and
    // 0.4.
    Engine::Step(0.45);
    Engine::Step(0.01);
    EXPECT_GE(system.Particles().size(), 15u) << "the bursts come again in the next round";
}

TEST_F(StageParticles, StoppingLetsThemLiveOnAndClearingDoesNot) {
    ParticleSystem& system = Still();
    ParticleSystem& child = Still(&system.Object());
    child.Emit(3);
    system.Emit(2);
    // Without an argument the call reaches the child too. With false, as in Clear below, it keeps
    // to the system itself, and the child's three particles stay.
    system.Stop();
    EXPECT_TRUE(child.IsStopped());
    Engine::Step(0.1);
    EXPECT_EQ(system.Particles().size(), 2u);
    system.Clear(false);
    EXPECT_EQ(system.Particles().size(), 0u);
    EXPECT_EQ(child.Particles().size(), 3u);
    system.Play();
    EXPECT_TRUE(child.IsPlaying());
    child.Pause(false);
    float age = child.Particles()[0].age;
    Engine::Step(0.1);
    EXPECT_EQ(child.Particles()[0].age, age);

    // One that doesn't loop ends by itself, after its last particle.
    system.main.isLooping = false;
    system.main.duration = 0.5f;
    system.main.startDelay = 0.2f;
    system.main.startLifetime = 1;
    system.emission.rate = 10;
    system.Stop();
    system.Play(false);
    // The delay of 0.2 is just over, so nothing has come yet. After 0.5 more, 10 a second have
    // made 5. At 1.2 sending has ended but the last ones still live, and at 1.8 they are over,
    // since none can outlast 0.2 + 0.5 + 1 = 1.7.
    Engine::Step(0.2);
    EXPECT_TRUE(system.Particles().empty());
    Engine::Step(0.5);
    EXPECT_EQ(system.Particles().size(), 5u);
    Engine::Step(0.5);
    EXPECT_TRUE(system.IsPlaying());
    Engine::Step(0.6);
    EXPECT_TRUE(system.IsStopped());
}

TEST_F(StageParticles, StayInTheirSpace) {
    for (PARTICLE_SPACE space : {PARTICLE_SPACE::LOCAL, PARTICLE_SPACE::WORLD}) {
        SceneObject& parent = Scene::Create("Parent");
        parent.SetLocalScale({2, 2, 2});
        ParticleSystem& system = Still(&parent);
        system.main.space = space;
        system.main.scaling = PARTICLE_SCALING::HIERARCHY;
        system.main.startSpeed = 3;
        system.Object().SetEuler({0, 90, 0});
        system.Emit(1);
        // 3 a second for half a second is 1.5, doubled by the parent's scale to 3. The turn by 90
        // degrees around y points straight ahead along x.
        Engine::Step(0.5);
        ExpectPlace(WorldPlace(system), {3, 0, 0});
        // Moving the parent afterwards takes along particles kept in local space and leaves those
        // in world space where they are.
        parent.SetPosition({0, 10, 0});
        ExpectPlace(WorldPlace(system), {3, space == PARTICLE_SPACE::LOCAL ? 10.f : 0.f, 0});
    }
}

TEST_F(StageParticles, ForcesActInTheWorldWhateverWayTheyFace) {
    ParticleSystem& system = Still();
    system.Object().SetEuler({0, 0, 90});
    system.main.startSpeed = 0;
    system.main.gravity = 1;
    system.Emit(1);
    // The whole 9.81 is expected, not half of it: in one step of a second the speed changes first
    // and then moves the particle. Splitting the step would change the result.
    Engine::Step(1);
    ExpectPlace(WorldPlace(system), {0, -9.81f, 0});

    system.Clear();
    system.main.gravity = 0;
    system.main.startSpeed = 10;
    system.velocityLimit.isOn = true;
    system.velocityLimit.limit = 2;
    system.velocity.isOn = true;
    system.velocity.isInWorld = true;
    system.velocity.y = 1;
    system.velocity.speed = 0.5f;
    system.Emit(1);
    // The limit brings 10 down to 2 along z, the added 1 along y is not limited, and the factor
    // 0.5 halves both: (0, 0.5, 1). Were y taken in the turned object's space, it would end up
    // along x.
    Engine::Step(1);
    ExpectPlace(WorldPlace(system), {0, 0.5f, 1});
}

TEST_F(StageParticles, ValuesScaleInEveryModeAndBack) {
    Curve half = Curve::Linear(0, 0, 1, 0.5f);
    ParticleValue both = half;
    both.mode = PARTICLE_MODE::TWO_CURVES;
    both.minCurve = Curve::Linear(0, 1, 1, 1);
    const std::pair<ParticleValue, float> cases[] = {
        {ParticleValue(4), 4}, {ParticleValue(2, 6), 3}, {ParticleValue(half), 0.25f}, {both, 0.8125f}};
    for (auto [value, expected] : cases) {
        // The first argument is the place on the curve, the second the mix between the two bounds.
        // For both, the curves give 1 and 0.25 at 0.5, and a quarter of the way between them is
        // 0.8125.
        EXPECT_FLOAT_EQ(value.At(0.5f, 0.25f), expected);
        value.Scale(0.5625f);
        EXPECT_FLOAT_EQ(value.At(0.5f, 0.25f), expected * 0.5625f);
        value.Scale(1 / 0.5625f);
        EXPECT_FLOAT_EQ(value.At(0.5f, 0.25f), expected);
    }
}

TEST_F(StageParticles, StartInsideTheirShape) {
    ParticleSystem& system = Still();
    system.main.startSpeed = 1;
    system.main.maxParticles = 300;
    system.shape.isOn = true;
    system.shape.radius = 2;
    system.shape.angle = 30;
    system.shape.position = {0, 0, 5};
    // Counts through the kinds by number, so EDGE must stay the last of them and the numbers must
    // have no gaps.
    for (int kind = 0; kind <= int(PARTICLE_SHAPE::EDGE); ++kind) {
        system.shape.kind = PARTICLE_SHAPE(kind);
        // Without this the 300 of the shape before would fill maxParticles, and the next shape
        // would go untested.
        system.Clear();
        system.Emit(1000);
        EXPECT_EQ(system.Particles().size(), 300u);
        glm::vec3 middle(0);
        for (const ParticleSystem::Particle& particle : system.Particles()) {
            glm::vec3 place = particle.position - system.shape.position;
            middle += place / 300.f;
            EXPECT_LE(glm::length(place), 2.001f);
            EXPECT_NEAR(glm::length(particle.velocity), 1, 1e-4f);
            if (kind == int(PARTICLE_SHAPE::CONE)) EXPECT_GE(particle.velocity.z, std::cos(glm::radians(30.01f)));
        }
        // Only x and y are averaged, so a shape that reaches to one side along z passes too.
        EXPECT_LT(glm::length(glm::vec2(middle)), 0.4f) << "they lie evenly around the middle";
    }
}
