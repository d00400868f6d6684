#include "games/bridge/traffic/traffic_plan.h"

#include <gmock/gmock.h>

#include "platform/device/chance.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Ge;
using testing::Lt;

namespace {

using Kind = TrafficRules::Kind;
using enum TransportType;

// As the bridge has them, more or less.
const TrafficRules BRIDGE{.kinds = {{Car, 40, 1, 0.1f, 0.2f, {{10, 1}, {10, 1}, {10, 1.3f}, {10, 1.3f}}},
                                    {Subway, 25, 1.3f, 0.2f, 0.3f, {{10, 1}, {10, 1}}},
                                    {Helicopter, 20, 0.9f, 0.2f, 0.4f, {{11, 1}, {11, 1}, {11, 1}, {11, 1}}},
                                    {Boat, 15, 0.6f, 0.1f, 0.4f, {{5, 1}, {5, 1}}}}};

int Matching(const TrafficPlan& plan) {
    int count = 0;
    for (const auto& [type, launches] : plan.convoys)
        for (const Launch& launch : launches)
            if (launch.color == plan.question.color && (plan.question.type == None || plan.question.type == type))
                count += launch.cars;
    return count;
}

}  // namespace

// Seed 1 draws 0.24, 0.11, 0.46, 0.77 ...: colour 2 is asked, the car is of colour 1, trains would be of colour 4, and
// the car becomes the answer. Of ten seconds its way takes four, and it sets out after 0.77 of the rest.
TEST(TrafficPlan, DrawsInOneOrder) {
    SubtractiveRandom random(1);
    TrafficRules one{.kinds = {{Car, 100, 1, 0.1f, 0.2f, {{8, 1}}}}};
    TrafficPlan plan = PlanTraffic({RudevaBridge_QuestionType::Color, 1, 1, 1, 10, 1}, one, random);
    EXPECT_EQ(plan.question.color, 2);
    EXPECT_EQ(plan.question.type, None);
    ASSERT_EQ(plan.convoys.size(), 1u);
    const Launch& car = plan.convoys[0].launches.at(0);
    EXPECT_EQ(car.color, 2);
    EXPECT_THAT(car.showTime, AllOf(Ge(6 * 0.77f), Lt(6 * 0.78f)));
    EXPECT_EQ(random.Next(0, 100), 65);  // nothing else was drawn
}

// Each player's client makes the same plan, in which exactly the answer's vehicles match, trains have one colour and at
// most five cars, and boats need company.
TEST(TrafficPlan, HoldsTheAnswer) {
    int trains = 0;
    for (int seed = 0; seed < 400; ++seed) {
        TrafficOrder order{
            .questionType = seed % 2 ? RudevaBridge_QuestionType::Object : RudevaBridge_QuestionType::Color,
            .objTypeCount = 2 + seed % 3,
            .showCount = 5 + seed % 40,
            .answerCount = seed % 6};
        SubtractiveRandom random(seed), sameRandom(seed);
        TrafficPlan plan = PlanTraffic(order, BRIDGE, random);
        SCOPED_TRACE(seed);
        EXPECT_EQ(Matching(plan), order.answerCount);
        EXPECT_LE(int(plan.convoys.size()), order.objTypeCount);
        int vehicles = 0;
        std::set<int> trainColors;
        for (const auto& [type, launches] : plan.convoys) {
            if (type == Boat) EXPECT_GT(order.objTypeCount, 2);
            for (const Launch& launch : launches) {
                vehicles += launch.cars;
                EXPECT_TRUE(launch.cars == 1 || (type == Subway && launch.cars <= 5));
                EXPECT_GE(launch.showTime, 0);
                if (type == Subway) trainColors.insert(launch.color);
            }
        }
        trains += int(trainColors.size());
        EXPECT_LE(trainColors.size(), 1u);
        EXPECT_EQ(vehicles, plan.vehicles);
        TrafficPlan same = PlanTraffic(order, BRIDGE, sameRandom);
        ASSERT_EQ(same.convoys.size(), plan.convoys.size());
        EXPECT_EQ(same.convoys[0].launches.back().showTime, plan.convoys[0].launches.back().showTime);
    }
    EXPECT_GT(trains, 100);
}

// Three on one way: whoever comes too early waits until the one before has left room.
TEST(TrafficPlan, KeepsVehiclesApart) {
    SubtractiveRandom random(3);
    TrafficRules narrow{.kinds = {{Car, 100, 2, 1, 3, {{4, 1}}}}};
    TrafficPlan plan = PlanTraffic({RudevaBridge_QuestionType::Color, 1, 3, 1, 1, 1}, narrow, random);
    const std::vector<Launch>& cars = plan.convoys.at(0).launches;
    for (size_t i = 1; i < cars.size(); ++i)
        EXPECT_NEAR(cars[i].showTime - cars[i - 1].showTime, (1 + 3) / 2.f, 0.001f);
}

TEST(TrafficPlan, BadNumbers) {
    SubtractiveRandom random(1);
    for (TrafficOrder order : {TrafficOrder{.objTypeCount = 0, .showCount = 5}, {.objTypeCount = 2, .showCount = 0}})
        EXPECT_EQ(PlanTraffic(order, BRIDGE, random).vehicles, 0);
    TrafficOrder tooMany{
        .questionType = RudevaBridge_QuestionType::Object, .objTypeCount = 9, .showCount = 6, .answerCount = 80};
    TrafficPlan plan = PlanTraffic(tooMany, BRIDGE, random);
    EXPECT_EQ(Matching(plan), 6);
    EXPECT_EQ(plan.vehicles, 6);
    // One kind alone, also trains, of which those that would be of another colour stay away.
    TrafficRules trains{.kinds = {BRIDGE.kinds[1]}};
    for (int seed = 0; seed < 20; ++seed) {
        SubtractiveRandom any(seed);
        TrafficPlan alone = PlanTraffic({RudevaBridge_QuestionType::Object, 1, 9, 4, 10, 1}, trains, any);
        EXPECT_EQ(alone.vehicles, 4);
        EXPECT_EQ(Matching(alone), 4);
    }
}
