/*
 * Runs 2D physics through the engine's own loop: a test builds objects with colliders and bodies,
 * advances time with Engine::Step and checks places, speeds and callbacks. ContactNotes, added to
 * an object, turns its callbacks into a text such as "enter B, exit B", so one comparison covers
 * both what was told and in which order. The fixture empties the engine around each test and runs
 * on a manual clock. Gravity and the table of layers that meet are global, so whoever changes them
 * has to see that they are put back.
 */
#include <gtest/gtest.h>

#include "platform/physics/physics2d.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

// Writes down what it is told, as "enter Name".
class ContactNotes : public Component, public ContactListener2D {
    COMPONENT(ContactNotes)
public:
    void OnCollisionEnter2D(const Collision2D& collision) override {
        Note("hit", collision.other);
        points.assign(collision.points.begin(), collision.points.end());
        impulse = collision.Impulse();
        // Called last, because a hook may destroy this object or throw; the notes are complete by
        // then.
        if (onHit) onHit(collision);
    }
    void OnCollisionStay2D(const Collision2D&) override { ++stays; }
    void OnCollisionExit2D(Collider2D& other) override { Note("left", other); }
    void OnTriggerEnter2D(Collider2D& other) override { Note("enter", other); }
    void OnTriggerStay2D(Collider2D&) override { ++stays; }
    void OnTriggerExit2D(Collider2D& other) override { Note("exit", other); }
    void Note(const char* what, Collider2D& other) {
        if (!text.empty()) text += ", ";
        text += what + std::string(" ") + other.Name();
    }

    std::string text;
    // Counts collision stays and trigger stays together.
    int stays = 0;
    std::vector<Collision2D::Point> points;
    float impulse = 0;
    std::function<void(const Collision2D&)> onHit;
};
REFLECT(ContactNotes, Component)

namespace {

class Physics2DTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Clear();
        Time::UseManualClock(0);
    }
    void TearDown() override {
        Engine::Clear();
        // SetUp does not set gravity, so without this a test that switches it off would change the
        // tests after it.
        Physics2D::SetGravity({0, -9.81f});
        Time::UseRealClock();
    }

    // Each step is 0.02 s, so 50 steps make one second.
    static void Steps(int count) {
        for (int i = 0; i < count; ++i) Engine::Step(0.02);
    }
    static SceneObject& Put(const char* name, glm::vec2 place, SceneObject* parent = nullptr) {
        SceneObject& object = Scene::Create(name, parent);
        object.SetPosition({place, 0});
        return object;
    }
    static Body2D& Ball(const char* name, glm::vec2 place, float radius = 0.5f) {
        SceneObject& object = Put(name, place);
        object.Add<CircleCollider2D>().SetRadius(radius);
        return object.Add<Body2D>();
    }
    static BoxCollider2D& Floor(float top = 0) {
        // The box is 1 high and placed by its centre, hence half a unit below the wanted top. It
        // has no body and so stays where it is.
        auto& floor = Put("Floor", {0, top - 0.5f}).Add<BoxCollider2D>();
        floor.SetSize({20, 1});
        return floor;
    }
};

TEST_F(Physics2DTest, FallsAndLandsWithItsWeight) {
    Floor();
    Body2D& ball = Ball("Ball", {3, 4});
    ball.SetMass(2);
    auto& notes = ball.Object().Add<ContactNotes>();
    // Half a second of fall gives a speed of 9.81 / 2 and a drop of 9.81 / 8, about 1.23. Moving
    // in steps strays a little from that formula, so the place gets a wider tolerance than the
    // speed.
    Steps(25);
    EXPECT_NEAR(ball.Velocity().y, -9.81f / 2, 0.01f);
    EXPECT_NEAR(ball.Object().Position().y, 4 - 9.81f / 8, 0.1f);
    EXPECT_EQ(notes.text, "");
    // The ball's underside starts 3.5 above the floor and needs about 0.84 s to get down, so the
    // hit falls within these steps.
    Steps(25);
    ASSERT_EQ(notes.text, "hit Floor");
    ASSERT_EQ(notes.points.size(), 1u);
    EXPECT_NEAR(notes.points[0].place.x, 3, 0.01f);
    EXPECT_NEAR(notes.points[0].place.y, 0, 0.1f);
    EXPECT_NEAR(notes.points[0].normal.y, 1, 1e-4f);
    // From 3.5 high it arrives at 8.3 units a second.
    EXPECT_NEAR(notes.impulse, 2 * std::sqrt(2 * 9.81f * 3.5f), 0.5f);
    EXPECT_GT(notes.stays, 0);
    Steps(100);
    EXPECT_NEAR(ball.Object().Position().y, 0.5f, 0.02f);
    EXPECT_FALSE(ball.IsAwake());
    // An impulse of 4 on a mass of 2 adds a speed of 2, and it has to wake the sleeping body to
    // have any effect.
    ball.AddImpulse({0, 4});
    EXPECT_TRUE(ball.IsAwake());
    EXPECT_NEAR(ball.Velocity().y, 2, 1e-4f);
}

TEST_F(Physics2DTest, ReportsEveryPairThatOneBodyTakesPartIn) {
    // What stands at the same place: a body's type or "none", and whether it is a trigger.
    struct Side {
        std::optional<BodyType2D> body;
        bool isTrigger;
    };
    constexpr auto DYNAMIC = BodyType2D::Dynamic, KINEMATIC = BodyType2D::Kinematic, STATIC = BodyType2D::Static;
    // The first side is A, which takes the notes, the second is B. A pair is reported in the rows
    // where at least one side is a trigger and at least one has a dynamic or kinematic body. The
    // last three rows lack one of the two and stay silent.
    const std::tuple<Side, Side, const char*> cases[] = {
        {{DYNAMIC, true}, {{}, false}, "enter B, exit B"},
        {{DYNAMIC, false}, {{}, true}, "enter B, exit B"},
        {{DYNAMIC, true}, {KINEMATIC, true}, "enter B, exit B"},
        {{KINEMATIC, true}, {{}, false}, "enter B, exit B"},
        {{KINEMATIC, true}, {{}, true}, "enter B, exit B"},
        {{KINEMATIC, false}, {{}, true}, "enter B, exit B"},
        {{KINEMATIC, true}, {KINEMATIC, true}, "enter B, exit B"},
        {{KINEMATIC, false}, {STATIC, true}, "enter B, exit B"},
        {{{}, true}, {{}, true}, ""},
        {{STATIC, true}, {{}, true}, ""},
        {{KINEMATIC, false}, {{}, false}, ""},
    };
    // Without gravity the dynamic bodies stay in place, so only the moves below start and end a
    // contact.
    Physics2D::SetGravity({0, 0});
    for (const auto& [first, second, expected] : cases) {
        SCOPED_TRACE(&std::get<2>(cases[0]) - &expected);
        Engine::Clear();
        SceneObject* objects[] = {&Put("A", {0, 0}), &Put("B", {5, 0})};
        for (auto [object, side] : {std::pair(objects[0], first), std::pair(objects[1], second)}) {
            object->Add<BoxCollider2D>().SetTrigger(side.isTrigger);
            if (side.body) object->Add<Body2D>().SetType(*side.body);
        }
        auto& notes = objects[0]->Add<ContactNotes>();
        Steps(2);
        EXPECT_EQ(notes.text, "");
        objects[1]->SetPosition({0.5f, 0, 0});
        Steps(40);
        // The first of the 40 steps brings the enter and the other 39 a stay each. An empty
        // expectation marks a silent pair, which has no stays to count.
        if (*expected) EXPECT_EQ(notes.stays, 39);
        objects[1]->SetPosition({5, 0, 0});
        Steps(1);
        EXPECT_EQ(notes.text, expected);
    }
}

TEST_F(Physics2DTest, LayersDecideWhatMeetsAndMayChange) {
    int bullet = Layers::Index("Bullet"), enemy = Layers::Index("Enumy"), idle = Layers::Index("Idle");
    Physics2D::SetLayersMeet(bullet, idle, false);
    Body2D& body = Ball("Shot", {0, 0});
    body.SetType(BodyType2D::Kinematic);
    body.Object().SetLayer(bullet);
    auto& notes = body.Object().Add<ContactNotes>();
    SceneObject& target = Put("Target", {0, 0});
    target.SetLayer(idle);
    auto& collider = target.Add<CircleCollider2D>();
    collider.SetTrigger(true);
    Steps(2);
    EXPECT_EQ(notes.text, "");
    // Neither object moves: the change of layer alone must start the contact, and the change back
    // must end it.
    target.SetLayer(enemy);
    Steps(2);
    EXPECT_EQ(notes.text, "enter Target");
    target.SetLayer(idle);
    Steps(1);
    EXPECT_EQ(notes.text, "enter Target, exit Target");
    target.SetLayer(enemy);
    Steps(1);
    notes.text.clear();
    collider.SetEnabled(false);  // heard at once
    EXPECT_EQ(notes.text, "exit Target");
    EXPECT_FALSE(Physics2D::DoLayersMeet(idle, bullet));
    // The fixture does not restore this table, so the test does. Giving the two layers in the
    // other order also shows that their order does not matter.
    Physics2D::SetLayersMeet(idle, bullet, true);
    EXPECT_TRUE(Physics2D::DoLayersMeet(bullet, idle));
}

TEST_F(Physics2DTest, TellsBothPartnersAlthoughTheFirstGivesUp) {
    Physics2D::SetGravity({0, 0});
    // The balls are 0.2 apart, and at 5 units a second the left one covers 0.1 in a step, so they
    // meet well within the ten steps.
    Body2D *left = &Ball("Left", {-0.6f, 0}), *right = &Ball("Right", {0.6f, 0});
    int hits = 0;
    for (Body2D* body : {left, right}) {
        body->Object().Add<ContactNotes>().onHit = [&hits, body](const Collision2D& collision) {
            ++hits;
            EXPECT_NE(collision.OtherBody(), body);
            // Each partner switches off and destroys itself in the middle of the report. The other
            // must still be told, with a valid OtherBody, even after the first has thrown as well.
            body->SetSimulated(false);
            Scene::Destroy(&body->Object());
            if (hits == 1) throw Error("a mistake of the first");
        };
    }
    left->SetVelocity({5, 0});
    std::string report;
    int listener = Log::AddListener([&](const std::string& text, const std::string&, Log::Kind) { report = text; });
    Steps(10);
    // The listener writes to a local string by reference, so it must be gone before the test
    // returns.
    Log::RemoveListener(listener);
    EXPECT_EQ(hits, 2);
    EXPECT_NE(report.find("a mistake of the first"), std::string::npos);
    EXPECT_EQ(Scene::Find("Left"), nullptr);
}

TEST_F(Physics2DTest, HangsUntilItIsReleased) {
    SceneObject& dropper = Put("Dropper", {0, 5});
    Body2D& piece = Ball("Piece", {0, 4});
    // While it is not simulated the piece follows its parent: it neither falls nor reports the
    // zone, although the dropper's move to x = 2 carries it right into it.
    piece.SetSimulated(false);
    piece.Object().SetParent(&dropper);
    Put("Zone", {2, 4}).Add<BoxCollider2D>().SetTrigger(true);
    auto& notes = piece.Object().Add<ContactNotes>();
    Steps(10);
    dropper.SetPosition({2, 5, 0});
    Steps(10);
    EXPECT_EQ(piece.Object().Position(), glm::vec3(2, 4, 0));
    EXPECT_EQ(notes.text, "");
    // Letting go must keep the place in the world, x = 2, rather than turn the offset from the
    // dropper into a position.
    piece.Object().SetParent(nullptr);
    piece.SetSimulated(true);
    Steps(10);
    EXPECT_LT(piece.Object().Position().y, 4);
    EXPECT_NEAR(piece.Object().Position().x, 2, 1e-5f);
    EXPECT_EQ(notes.text, "enter Zone");
    piece.SetType(BodyType2D::Kinematic);
    // A kinematic body is not pulled by gravity but keeps the speed it has, so the speed from the
    // fall has to be cleared for it to stand still.
    piece.SetVelocity({0, 0});
    glm::vec3 place = piece.Object().Position();
    Steps(10);
    EXPECT_EQ(piece.Object().Position(), place);
}

TEST_F(Physics2DTest, ChangesShapeAndSurfaceInPlay) {
    Floor();
    Body2D& ball = Ball("Ball", {0, 0.5f});
    auto& notes = ball.Object().Add<ContactNotes>();
    auto circle = ball.Object().Get<CircleCollider2D>();
    Steps(50);
    // The radius grows from 0.5 by 0.02 a step to about 0.78, and the ball resting on the floor
    // must rise with it. The tolerance below also admits one more turn of the loop through float
    // rounding.
    for (float radius = 0.5f; radius < 0.8f; radius += 0.02f) {
        circle->SetRadius(radius);
        Steps(1);
    }
    Steps(50);
    EXPECT_EQ(notes.text, "hit Floor");  // and never left it
    EXPECT_NEAR(ball.Object().Position().y, 0.78f, 0.03f);

    // Two that share a surface: what one changes counts for the other.
    auto rubber = std::make_shared<PhysicsMaterial2D>();
    circle->SetMaterial(rubber);
    Body2D& other = Ball("Other", {5, 3});
    other.Object().Get<Collider2D>()->SetMaterial(rubber);
    circle->Material().bounciness = 1;
    Steps(45);  // down in 0.71 s, up again for the rest
    // After falling 2.5 it lands at about 7 units a second and leaves as fast. Some 0.19 s later
    // gravity has left about 5.2 of that; without the shared bounce it would lie still.
    EXPECT_GT(other.Velocity().y, 4);
}

TEST_F(Physics2DTest, ScalesWithTheInterfaceItStandsIn) {
    Physics2D::SetGravity({0, 0});
    SceneObject& root = Put("UI Root", {0, 0});
    root.SetLocalScale(glm::vec3(1.0f / 360));
    SceneObject& cat = Put("Cat", {0, 0}, &root);
    cat.Add<CircleCollider2D>().SetRadius(30);
    cat.Add<Body2D>().SetType(BodyType2D::Kinematic);
    auto& notes = cat.Add<ContactNotes>();
    // A part of the body that stands on a child turns and moves with it.
    SceneObject& ear = Scene::Create("Ear", &cat);
    // The ear's capsule reaches from 70 to 130 above the cat's middle. The ear has no body of its
    // own and counts as part of the cat's, so its contacts arrive in the cat's notes.
    ear.SetLocalPosition({0, 100, 0});
    ear.Add<CapsuleCollider2D>().SetSize({10, 60});
    SceneObject& shot = Scene::Create("Shot", &root);
    shot.Add<BoxCollider2D>().SetSize({10, 10});
    shot.Get<Collider2D>()->SetTrigger(true);
    auto touchesAt = [&](glm::vec2 place) {
        // Moving the shot far away for one step ends any earlier contact, so the answer depends
        // only on the place asked about.
        shot.SetLocalPosition({500, 500, 0});
        Steps(1);
        notes.text.clear();
        shot.SetLocalPosition({place, 0});
        Steps(1);
        return notes.text == "enter Shot";
    };
    // The shot reaches 5 to each side. At 30 it overlaps the circle of radius 30, while at 42 its
    // near side is at 37 and misses. The ear's end at 130 is tried in the same way with 130 and
    // 142.
    EXPECT_TRUE(touchesAt({30, 0}));
    EXPECT_FALSE(touchesAt({42, 0}));
    EXPECT_TRUE(touchesAt({0, 130}));
    EXPECT_FALSE(touchesAt({0, 142}));
    // A turn of -90 degrees swings the ear from +y to +x. Doubling the cat then puts the ear's end
    // at 260, while the shot, a child of the root, keeps its size.
    cat.SetLocalEuler({0, 0, -90});
    EXPECT_TRUE(touchesAt({130, 0}));
    EXPECT_FALSE(touchesAt({0, 130}));
    cat.SetLocalScale({2, 2, 2});
    EXPECT_TRUE(touchesAt({260, 0}));
}

TEST_F(Physics2DTest, CastsRaysDownToWhatLiesThere) {
    Floor(-100);
    SceneObject& zone = Put("Zone", {0, 3});
    zone.Add<BoxCollider2D>().SetTrigger(true);
    auto& hill = Put("Hill", {4, -2}).Add<EdgeCollider2D>();
    hill.SetPoints({{-1, 0}, {0, 1}, {1, 0}});
    auto hit = Physics2D::RayCast({0, 10}, {0, -1});
    ASSERT_TRUE(hit);
    EXPECT_EQ(&hit->collider->Object(), &zone);
    EXPECT_NEAR(hit->point.y, 3.5f, 1e-4f);
    // The direction has length 2, yet the distance comes back in world units: from 10 down to -100
    // is 110. The last argument leaves out triggers, so the ray passes through the zone.
    hit = Physics2D::RayCast({0, 10}, {0, -2}, 1e9f, ~0u, false);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider->Name(), "Floor");
    EXPECT_NEAR(hit->distance, 110, 1e-2f);
    // The hill's points are relative to its object, so the peak is at (4, -1). Half a unit beside
    // it the slope has dropped to -1.5.
    EXPECT_NEAR(Physics2D::RayCast({4.5f, 10}, {0, -1})->point.y, -1.5f, 1e-4f);
    EXPECT_FALSE(Physics2D::RayCast({0, 10}, {0, 1}));
    // A ray of length 5 ends at y = 5, above the zone's top at 3.5. The next line shows that a
    // direction of zero length finds nothing.
    EXPECT_FALSE(Physics2D::RayCast({0, 10}, {0, -1}, 5));
    EXPECT_FALSE(Physics2D::RayCast({0, 10}, {0, 0}));
    zone.SetLayer(Layers::Index("Ignore Raycast"));
    EXPECT_EQ(Physics2D::RayCast({0, 10}, {0, -1})->collider->Name(), "Floor");
}

TEST_F(Physics2DTest, MovesSmoothlyBetweenSteps) {
    Physics2D::SetGravity({0, 0});
    Body2D& ball = Ball("Ball", {0, 0});
    ball.SetInterpolated(true);
    ball.SetVelocity({1, 0});
    std::vector<float> way;
    for (int i = 0; i < 30; ++i) {
        float before = ball.Object().Position().x;
        // These frames are shorter than a physics step of 0.02 s, so without interpolation the
        // ball would stand still in some frames and jump in others.
        Engine::Step(0.008);
        way.push_back(ball.Object().Position().x - before);
    }
    for (size_t i = 5; i < way.size(); ++i) EXPECT_NEAR(way[i], 0.008f, 1e-4f) << i;
    ball.SetVelocity({0, 0});
    Steps(2);
    // 30 frames of 0.008 s at one unit a second make 0.24. Once the ball has stopped, the
    // interpolated place must catch up with the real one.
    EXPECT_NEAR(ball.Object().Position().x, 0.24f, 1e-4f);
}

TEST_F(Physics2DTest, LivesWithShapesThatAreNone) {
    SceneObject& object = Put("Odd", {0, 0});
    object.Add<Body2D>();
    object.Add<PolygonCollider2D>();
    // The three points lie on one line and enclose no area. Like the other empty shapes here they
    // must not keep the body from falling.
    object.Add<PolygonCollider2D>().SetPoints({{0, 0}, {1, 1}, {2, 2}});
    object.Add<CircleCollider2D>().SetRadius(0);
    object.Add<BoxCollider2D>().SetSize({0, 0});
    object.Add<EdgeCollider2D>().SetPoints({{0, 0}});
    Steps(3);
    EXPECT_LT(object.Position().y, 0);
    object.SetLocalScale({0, 0, 0});
    Steps(3);
    // Nothing is checked after this; the test only requires that the steps return with a place
    // that is not a number.
    object.SetPosition({std::numeric_limits<float>::quiet_NaN(), 0, 0});
    Steps(3);
}

// A solid box keeps a skin around it, which a trigger must not have: fields may be laid out in hundredths.
TEST_F(Physics2DTest, ABoxTriggerReportsOnlyWhatTouchesIt) {
    SceneObject& box = Put("Box", {0, 0});
    box.Add<BoxCollider2D>().SetSize({0.1f, 0.1f});
    box.Get<BoxCollider2D>()->SetTrigger(true);
    auto& notes = box.Add<ContactNotes>();
    // The box reaches to 0.05 and the ball has a radius of 0.05, so they touch at a distance of
    // 0.1. At 0.107 a gap of 0.007 remains, and at 0.098 they overlap by 0.002.
    Body2D& ball = Ball("Ball", {0.107f, 0}, 0.05f);
    ball.SetType(BodyType2D::Kinematic);
    ball.Object().Get<CircleCollider2D>()->SetTrigger(true);
    Steps(2);
    EXPECT_EQ(notes.text, "");
    ball.Object().SetPosition({0.098f, 0, 0});
    Steps(2);
    EXPECT_EQ(notes.text, "enter Ball");
}

}  // namespace
