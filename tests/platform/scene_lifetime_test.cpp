// Code that looks harmless, run while what it uses is ending.
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "events/event.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/singleton.h"
#include "support/bench.h"

using testing::ElementsAre;

namespace {

// Runs a call when it is destroyed. As a local of a routine or a member of a component it shows
// the moment at which that owner's memory is given up.
struct AtEnd {
    std::function<void()> call;
    ~AtEnd() {
        if (call) call();
    }
};

// Shared by TickForEver and the plain subscriber further down. Whoever counts with it sets it to 0
// first.
int g_ticks = 0;
Routine TickForEver() {
    // The count goes up after each wait, so starting the routine counts nothing and each later
    // frame adds one. Being a free function, it has no component of its own to end with.
    for (;; ++g_ticks) co_await NextFrame();
}

}  // namespace

// A component whose end can be watched at two moments: goodbye runs in OnDestroy, while the object
// is still whole, and lastMember runs in the destructor. Its routines give the tests something
// that is still waiting when the component goes.
class Mortal : public Component {
    COMPONENT(Mortal)
public:
    void OnDestroy() override {
        if (goodbye) goodbye();
    }
    void StartTicking() { TickForEver(); }
    // The guard lives in the frame of the routine, so release runs when that frame is destroyed.
    // The wait of 100 seconds outlasts every test here, which means that it is ended from outside.
    Routine Hold(std::function<void()> release) {
        AtEnd guard{release};
        co_await Seconds(100);
    }
    Routine WaitFor(std::function<bool()> condition) {
        co_await Until(condition);
        // Reached only if the routine is resumed after the condition came true, not if it was
        // ended during the wait.
        hasWaited = true;
    }

    std::function<void()> goodbye;
    // Members are destroyed in reverse order and before the base class, so this one reports before
    // Component's own destructor begins. Routines ended only there would come too late.
    AtEnd lastMember;
    bool hasWaited = false;
};
REFLECT(Mortal, Component, METHODS(StartTicking))

class SelfSeeker : public Singleton<SelfSeeker> {
    COMPONENT(SelfSeeker)
public:
    // Asks for the instance while that instance is still being created, which must neither make a
    // second one nor return none.
    void OnCreate() override { found = Inst(); }
    Ref<SelfSeeker> found;
};
REFLECT(SelfSeeker, Component)

class Phoenix : public Component {
    COMPONENT(Phoenix)
public:
    // Each one that ends leaves a new one, so destroying until nothing is left would never finish.
    void OnDestroy() override { Scene::Create("Phoenix").Add<Phoenix>(); }
};
REFLECT(Phoenix, Component)

class SceneLifetime : public testing::Test {
protected:
    // Without a parent the new object becomes a root of the scene.
    static Mortal& Make(const std::string& name, Ref<SceneObject> parent = nullptr) {
        return Scene::Create(name, parent).Add<Mortal>();
    }
    // Resets the counter before the step, so only what ran in this one frame is returned.
    int TicksInAFrame() {
        g_ticks = 0;
        bench.Step();
        return g_ticks;
    }

    Bench bench{{.width = 16, .height = 16}};
};

TEST_F(SceneLifetime, WhatIsMissingOrGoneIsAnErrorAndNoCrash) {
    SceneObject& object = Make("Window").Object();
    // FindChild, Get and Parent return empty references here. Using one throws an Error that can
    // be caught, instead of reading through a null pointer.
    EXPECT_THROW(object.FindChild("Close")->SetActive(false), Error);
    EXPECT_THROW(object.Get<Phoenix>()->SetEnabled(false), Error);
    EXPECT_THROW(object.Parent()->SetActive(false), Error);

    // The reference is taken while the component lives and used after the step that ends it, so it
    // must have noticed the end by itself.
    auto kept = Scene::Find("Window")->Get<Mortal>();
    Scene::Destroy(object);
    bench.Step();
    EXPECT_THROW(kept->SetEnabled(false), Error);
}

TEST_F(SceneLifetime, ChildrenMayBeAddedAndMovedWhileTheyAreWalked) {
    SceneObject &list = Scene::Create("List"), &bin = Scene::Create("Bin");
    for (const char* name : {"a", "b", "c"}) Scene::Create(name, list);
    std::string seen;
    // Each turn takes the current row out of the list and adds ten others. The walk still visits
    // the three rows it began with and none of the thirty new ones.
    for (Ref<SceneObject> row : list.Children()) {
        seen += row->Name();
        row->SetParent(bin);
        for (int i = 0; i < 10; ++i) Scene::Create("new", list);
    }
    EXPECT_EQ(seen, "abc");
}

TEST_F(SceneLifetime, AChildThatAGoodbyeMovesOutEndsAllTheSame) {
    Mortal& parent = Make("Parent");
    Ref<Mortal> child = Make("Child", parent.Object()), late;
    int goodbyes = 0;
    child->goodbye = [&] { ++goodbyes; };
    // By the time this runs the parent is already ending. Its child becomes a root and gets a new
    // child itself, yet both must go in the same step, each with its own goodbye, which makes two.
    parent.goodbye = [&] {
        child->Object().SetParent(nullptr);
        late = Make("Late", child->Object());
        late->goodbye = child->goodbye;
    };
    Scene::Destroy(parent.Object());
    bench.Step();
    EXPECT_FALSE(child);
    EXPECT_FALSE(late);
    EXPECT_EQ(goodbyes, 2);
}

TEST_F(SceneLifetime, GoodbyesMayMoveRootsWhileTheSceneChanges) {
    Mortal& first = Make("First");
    Ref<SceneObject> taken = Scene::Create("Taken"), sheltered = Scene::Create("Sheltered");
    SceneObject& kept = Scene::Create("Kept");
    Scene::KeepOnLoad(kept);
    // Both moves change the list of roots while the old scene is being cleared. One object goes
    // under a parent that is ending and ends with it, the other under one that is kept and stays.
    first.goodbye = [&] {
        taken->SetParent(first.Object());
        sheltered->SetParent(kept);
    };
    Scene::Define("Empty", [] {});
    // The change of scene is carried out in the step that follows, so the references are checked
    // after it.
    Scene::Load("Empty");
    bench.Step();
    EXPECT_FALSE(taken);
    EXPECT_TRUE(sheltered);
}

TEST_F(SceneLifetime, ClearingEndsEvenWhatComesBackForEver) {
    Scene::Create("Phoenix").Add<Phoenix>();
    // Clear has to give up on the endless chain with an error and still leave no roots behind.
    bench.ExpectError("Phoenix is made again");
    Engine::Clear();
    EXPECT_TRUE(Scene::Roots().empty());
}

TEST_F(SceneLifetime, ATemplateIsNotDestroyed) {
    Ref<SceneObject> pattern = Scene::CreateTemplate("Row");
    Ref<Mortal> part = pattern->Add<Mortal>();
    // Expected twice, because destroying the part and destroying the whole template are each
    // refused.
    bench.ExpectError("Row is a template");
    bench.ExpectError("Row is a template");
    Scene::Destroy(part);
    Scene::Destroy(pattern);
    // Destruction waits for the end of a frame, so only after a step is it certain that none was
    // scheduled.
    bench.Step();
    ASSERT_TRUE(pattern && part);
    Scene::DeleteTemplate(*pattern);
}

TEST_F(SceneLifetime, RoutinesEndBeforeTheMembersOfTheirComponent) {
    for (bool withObject : {true, false}) {
        std::vector<std::string> ended;
        Mortal& mortal = Make("Mortal");
        mortal.lastMember.call = [&] { ended.push_back("member"); };
        mortal.Hold([&] { ended.push_back("routine"); });
        // Destroying the whole object and destroying just the component must keep the same order:
        // the locals of the routine may use members, so they go first.
        withObject ? Scene::Destroy(mortal.Object()) : Scene::Destroy(mortal);
        bench.Step();
        EXPECT_THAT(ended, ElementsAre("routine", "member"));
    }
}

TEST_F(SceneLifetime, ADestructorFindsOnlyNeighboursThatAreLeft) {
    SceneObject& object = Scene::Create("Three");
    std::vector<size_t> found;
    for (int i = 0; i < 3; ++i)
        object.Add<Mortal>().lastMember.call = [&] { found.push_back(object.GetAll<Mortal>().size()); };
    Scene::Destroy(object);
    bench.Step();
    EXPECT_THAT(found, ElementsAre(2, 1, 0));
}

TEST_F(SceneLifetime, AConditionMayDeactivateItsOwnObject) {
    for (bool answer : {true, false}) {
        Mortal& mortal = Make("Mortal");
        bool isArmed = false;
        auto capture = std::make_shared<int>();
        std::weak_ptr<int> watch = capture;
        static bool s_outlivedItself;
        // The condition switches off the object whose routine is waiting for it, and that ends the
        // routine in the middle of the call. The function must stay alive until it returns. The
        // shared pointer is moved into it, so only the function and its copies hold it, and the
        // weak one shows when the last of them is gone.
        Routine routine = mortal.WaitFor([&, capture = std::move(capture)] {
            // Answers false until it is armed, so the deactivation happens in the step and not
            // while the routine is being started.
            if (!isArmed) return false;
            std::weak_ptr<int> own = capture;
            // Copied first: after SetActive the function touches only its locals and a static,
            // none of which live in its captures.
            bool result = answer;
            mortal.Object().SetActive(false);
            s_outlivedItself = own.expired();
            return result;
        });
        isArmed = true;
        bench.Step();
        EXPECT_FALSE(s_outlivedItself);
        EXPECT_FALSE(routine.IsRunning());
        // Even with the answer true the routine doesn't go on, because it ended before the answer
        // was returned.
        EXPECT_FALSE(mortal.hasWaited);
        EXPECT_TRUE(watch.expired());
    }
}

TEST_F(SceneLifetime, AServiceMayJoinDuringItsOwnPhase) {
    // Services stay for the whole program.
    static int s_calls, s_toJoin;
    s_calls = 0, s_toJoin = 100;
    Engine::Join(Engine::Phase::AfterLate, [] {
        // Joins a hundred services to the phase that is running, and only once, since the counter
        // stays at 0 afterwards.
        for (; s_toJoin > 0; --s_toJoin) Engine::Join(Engine::Phase::AfterLate, [] { ++s_calls; });
    });
    Engine::Join(Engine::Phase::AfterLate, [] { s_calls += 1000; });
    bench.Step();
    // What joins during a phase first runs in the next one, and the service already in the list
    // isn't lost while the list grows: 1000 now, then 1000 + 1000 + 100 = 2100.
    EXPECT_EQ(s_calls, 1000);
    bench.Step();
    EXPECT_EQ(s_calls, 2100);
}

TEST_F(SceneLifetime, ASingletonFindsItselfWhileItIsCreated) {
    Ref<SelfSeeker> seeker = SelfSeeker::Inst();
    EXPECT_EQ(seeker->found, seeker);
    // A single instance shows that the request from within OnCreate didn't create another.
    EXPECT_EQ(Scene::FindAll<SelfSeeker>().size(), 1u);
}

TEST_F(SceneLifetime, AFreeRoutineEndsWithWhoeverStartedIt) {
    // Three ways in which code of a component gets called from elsewhere. In each the routine must
    // belong to the component, not to the event or callback, which is gone once the call returns.
    const std::pair<const char*, void (*)(Mortal&)> ways[] = {
        {"an event",
         [](Mortal& owner) {
             Event<void()> event;
             event.Add(&owner, &Mortal::StartTicking);
             event();
         }},
        {"a callback", [](Mortal& owner) { Callback<void()>(&owner, &Mortal::StartTicking)(); }},
        {"a message", [](Mortal& owner) { owner.Object().SendMessage("StartTicking"); }},
    };
    for (const auto& [way, start] : ways) {
        Mortal& owner = Make("Owner");
        start(owner);
        EXPECT_EQ(TicksInAFrame(), 1) << way;
        Scene::Destroy(owner.Object());
        bench.Step();
        EXPECT_EQ(TicksInAFrame(), 0) << way;
    }

    // The owner needn't be a component. A bare Lifetime will do, and its routine ends as soon as
    // it is destroyed, without a frame between.
    auto plain = std::make_unique<Lifetime>();
    Callback<void()>(*plain, [] { TickForEver(); })();
    EXPECT_EQ(TicksInAFrame(), 1);
    plain.reset();
    EXPECT_EQ(TicksInAFrame(), 0);
}

TEST_F(SceneLifetime, APlainSubscriberThatLeavesDuringARaiseIsNotCalled) {
    // Subscribes for exactly as long as it lives: the constructor adds it and the destructor
    // removes it. The event must therefore outlive its subscribers, which is why it is declared
    // before them below.
    struct Subscriber : Lifetime {
        Subscriber(Event<void()>& event, std::function<void()> call) : event(event), call(call) {
            event.Add(this, &Subscriber::Hear);
        }
        ~Subscriber() override { event.Remove(this, &Subscriber::Hear); }
        void Hear() { ++g_ticks, call(); }
        Event<void()>& event;
        std::function<void()> call;
    };
    Event<void()> event;
    std::optional<Subscriber> second;
    // The first subscriber destroys the second during the raise. Subscribed first, it is called
    // first, and the second must then be skipped although it was there when the raise began: one
    // tick instead of two.
    Subscriber first(event, [&] { second.reset(); });
    second.emplace(event, [] {});
    g_ticks = 0;
    event();
    EXPECT_EQ(g_ticks, 1);
}
