/*
 * Checks the life of scene objects and their components: the order of callbacks, time, routines,
 * delayed calls, messages, copies and changes of scene. Probe components write what happens to
 * them into one global list, and Engine::Step plays a frame of a given length on a clock set by
 * hand, so the results don't depend on real time. A test builds objects, steps, and compares the
 * list that Notes() takes out and empties. Logged errors are collected by the fixture, which also
 * clears the engine before and after each test, because engine, clock and list are shared by all
 * of them.
 */
#include "platform/scene/scene.h"

#include <gtest/gtest.h>

#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/singleton.h"
#include "platform/scene/time.h"
#include "support/this_test.h"

#define PROBE_MODE_LIST(X) X(IDLE, 1) X(BUSY, 5)
ENUM(PROBE_MODE, PROBE_MODE_LIST)

struct ProbeRow {
    int amount = 0;
    // A reference inside a record inside a list: copying an object has to find and redirect it
    // there too.
    Ref<SceneObject> target;
};
RECORD(ProbeRow, amount, target)

static std::vector<std::string> g_probeNotes;

// Belongs to no component by itself, so its life depends on who starts it.
static Routine FreeProbeRoutine() {
    g_probeNotes.push_back("free begins");
    co_await NextFrame();
    g_probeNotes.push_back("free ends");
}

// Writes each callback with the name of its object into the shared list, so order can be compared
// across several objects. The rest are routines and operations that tests start directly or by
// name.
class Probe : public Component {
    COMPONENT(Probe)
public:
    void Note(const std::string& what) { g_probeNotes.push_back(Name() + ":" + what); }
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnFrame() override {
        Note("frame");
        // The reference is never set, so using it throws. The note is written before that, which
        // shows that the callback was reached.
        if (fails) m_none->SetActive(true);
    }
    void OnLateFrame() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override {
        Note("destroy");
        if (onGoodbye) onGoodbye();
    }
    // Runs the callbacks on behalf of this component, so a test can start something from inside
    // another component's call.
    void Finish() { onDone.Run(); }
    void Ring(int times, std::string word) { Note(fmt::format("ring {} {}", times, word)); }
    void Tick() { Note("tick"); }

    // The first step is noted at once by the caller's own call, since a routine runs until its
    // first wait. With NextFrame and two times, step 1 comes a frame later and the end a frame
    // after that.
    Routine Count(Wait wait, int times) {
        for (int i = 0; i < times; ++i) {
            Note("step " + std::to_string(i));
            co_await wait;
        }
        Note("end");
    }
    // Waits for a routine of the same component. When the inner one ends, this one goes on in the
    // same frame.
    Routine Outer() {
        co_await Count(NextFrame(), 2);
        Note("outer end");
    }
    // Fails only after a wait, so the error arises while the engine resumes the routine and not in
    // the caller.
    Routine Fails() {
        co_await NextFrame();
        m_none->SetActive(true);
    }
    Routine WaitsForFree() {
        co_await FreeProbeRoutine();
        Note("free was awaited");
    }
    // Takes a handle to a routine that already runs, so two callers can try to wait for the same
    // one.
    Routine WaitsFor(Routine other) {
        co_await other;
        Note("other ended");
    }
    Routine WaitsForFailing() {
        co_await Fails();
        // Must not be reached: a failure in the awaited routine ends this one too.
        Note("never");
    }

    bool fails = false;
    PROBE_MODE mode = PROBE_MODE::IDLE;
    Ref<Probe> friendProbe;
    std::vector<ProbeRow> rows;
    CallbackList onDone;
    std::function<void()> onGoodbye;

private:
    // Stays empty in every test, as a dependable source of an Error.
    Ref<SceneObject> m_none;
};
// Only the listed methods can be called by name: CallLater("Tock") throws because no such method
// is listed.
REFLECT(Probe, Component, FIELDS(mode, friendProbe, rows, onDone), METHODS(Ring, Tick, Finish))

class QuietProbe : public Probe {
    // Adds nothing of its own, so an operation called by name on it must be found in its base
    // class.
    COMPONENT(QuietProbe)
};
REFLECT(QuietProbe, Probe)

class Sleeper : public Component {
    COMPONENT(Sleeper)
public:
    // Keeps the clocks as they stood at each call, since a pause may be reported only after it is
    // over.
    void OnPause(bool isPaused) override { told.emplace_back(isPaused, Time::RealSinceStart(), Time::UtcTicks()); }
    void OnFixedStep() override { ++steps; }
    std::vector<std::tuple<bool, double, int64_t>> told;
    int steps = 0;
};
REFLECT(Sleeper, Component)

class ProbeService : public Singleton<ProbeService> {
    COMPONENT(ProbeService)
};
REFLECT(ProbeService, Component)

class SceneTest : public testing::Test {
protected:
    // Clears the engine first, as what was left may still say goodbye, and the list only after
    // that. Otherwise such notes would show up in the first comparison.
    SceneTest() {
        Engine::Clear();
        Time::UseManualClock(0);
        g_probeNotes.clear();
        m_listener = Log::AddListener([this](const std::string& text, const std::string& stack, Log::Kind kind) {
            if (kind == Log::Kind::Error) m_errors.push_back(text);
        });
    }
    ~SceneTest() override {
        Engine::Clear();
        Time::UseRealClock();
        // The listener captures this fixture and must not stay behind it.
        Log::RemoveListener(m_listener);
    }
    // Empties the list as it returns it, so the next comparison sees only what came after this
    // one.
    std::vector<std::string> Notes() { return std::exchange(g_probeNotes, {}); }
    using List = std::vector<std::string>;

    std::vector<std::string> m_errors;
    int m_listener;
};

TEST_F(SceneTest, CallbacksComeInOrderAndSkipInactiveObjects) {
    SceneObject& a = Scene::Create("a");
    a.Add<Probe>();
    // Creating and enabling happen inside Add, while start waits for the first frame.
    EXPECT_EQ(Notes(), (List{"a:create", "a:enable"}));
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:start", "a:frame", "a:late"}));
    a.SetActive(false);
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:disable"}));
    SceneObject& b = Scene::Create("b", &a);
    b.Add<Probe>();  // nothing happens before its first activation
    EXPECT_EQ(Notes(), List{});
    a.SetActive(true);
    // The parent comes first. It was created before and is merely enabled again, whereas the child
    // gets its delayed creation now.
    EXPECT_EQ(Notes(), (List{"a:enable", "b:create", "b:enable"}));
    Engine::Step(0.02);
    // Every start comes before the first frame callback, and every frame callback before the first
    // late one. The parent doesn't start a second time.
    EXPECT_EQ(Notes(), (List{"b:start", "a:frame", "b:frame", "a:late", "b:late"}));
}

// Notes each part of a frame that it hears of.
class FrameProbe : public Component {
    COMPONENT(FrameProbe)
public:
    void OnStart() override { g_probeNotes.push_back("start"); }
    void OnFixedStep() override { g_probeNotes.push_back("fixed step"); }
    void OnFrame() override { g_probeNotes.push_back("frame"); }
    void OnLateFrame() override { g_probeNotes.push_back("late"); }
    void OnDestroy() override { g_probeNotes.push_back("destroy"); }
    void Call() { g_probeNotes.push_back("delayed call"); }
    Routine Wait(Wait wait, std::string what) {
        co_await wait;
        g_probeNotes.push_back(what);
    }
};
REFLECT(FrameProbe, Component, METHODS(Call))

TEST_F(SceneTest, TheFrameKeepsItsOrder) {
    // What joins a phase may go on running after this test. The switch keeps it from writing into
    // the lists of later ones, and being static it can still be read then.
    static bool isNoting;
    isNoting = true;
    using Phase = Engine::Phase;
    for (auto [phase, what] :
         {std::pair(Phase::Input, "input"), {Phase::Animation, "animators"}, {Phase::Draw, "draw"}})
        Engine::Join(phase, {ThisTest(), [what = what] {
                                 if (isNoting) g_probeNotes.push_back(what);
                             }});
    FrameProbe& first = Scene::Create("a").Add<FrameProbe>();
    first.CallLater("Call", 0.01f);
    first.Wait(NextFrame(), "routine");
    first.Wait(EndOfFrame(), "end of frame");
    first.Wait(NextFixedStep(), "routine of the step");
    // A very short frame gets the first probe's start and its two frame routines out of the way.
    // The delayed call, due after 0.01, and the wait for a fixed step are still open.
    Engine::Step(0.001);
    Notes();
    Scene::Create("b").Add<FrameProbe>();
    first.Wait(NextFrame(), "routine");
    first.Wait(EndOfFrame(), "end of frame");
    // Asked for before the step, yet the object still takes part in the whole frame, and its
    // destroy is the last note of all.
    Scene::Destroy(&first.Object());
    Engine::Step(0.04);
    // The fixed steps come before the only start, which is that of the new probe. The routine
    // waiting for a fixed step goes on right after the first one, and the delayed call comes after
    // the frame callbacks and the routines.
    EXPECT_EQ(Notes(),
              (List{"input", "fixed step", "routine of the step", "fixed step", "start", "frame", "frame", "routine",
                    "delayed call", "animators", "late", "late", "draw", "end of frame", "destroy"}));
    isNoting = false;
}

TEST_F(SceneTest, GameTimeStandsStillWhileRealTimeRunsOn) {
    Probe& probe = Scene::Create("a").Add<Probe>();
    Engine::Step(0.5);
    EXPECT_EQ(Time::SinceStart(), 0.5);
    Notes();
    // Two waits in game time and one in real time, all of 0.05. With the scale at 0 only the real
    // one can end.
    probe.Count(Seconds(0.05), 1);
    probe.CallLater("Tick", 0.05f);
    probe.Count(RealSeconds(0.05), 1);
    Time::SetScale(0);
    Engine::Step(0.25);
    EXPECT_EQ(Time::Delta(), 0);
    EXPECT_EQ(Time::UnscaledDelta(), 0.25f);
    EXPECT_EQ(Time::SinceStart(), 0.5);
    EXPECT_EQ(Notes(), (List{"a:step 0", "a:step 0", "a:frame", "a:end", "a:late"}));
    Time::SetScale(2);
    Engine::Step(0.25);
    // 0.5 from before, nothing while the scale was 0, and 0.25 * 2 = 0.5 now. Both waits in game
    // time are over in this frame, the routine before the delayed call.
    EXPECT_EQ(Time::SinceStart(), 1);
    EXPECT_EQ(Notes(), (List{"a:frame", "a:end", "a:tick", "a:late"}));
    // The device sleeps for an hour: real time and the calendar know, the game doesn't.
    int64_t ticks = Time::UtcTicks();
    Engine::SetPaused(true);
    // Moves the clock without playing a frame.
    Time::Advance(3600);
    Engine::SetPaused(false);
    Engine::Step(0.25);
    EXPECT_EQ(Time::SinceStart(), 1.5);
    // Steps of 0.5 + 0.25 + 0.25 + 0.25 and the 3600 of sleep. Game time got only 0.25 * 2 for the
    // last step, from 1 to 1.5.
    EXPECT_EQ(Time::RealSinceStart(), 3601.25);
    // A tick is 100 nanoseconds, so 3600.25 seconds make 36,002,500,000 of them.
    EXPECT_EQ(Time::UtcTicks() - ticks, 36'002'500'000);
}

TEST_F(SceneTest, ASleepThatNobodyAnnouncedIsAPause) {
    Sleeper& sleeper = Scene::Create("a").Add<Sleeper>();
    Engine::Step(2);  // a slow frame
    EXPECT_TRUE(sleeper.told.empty());
    sleeper.steps = 0;
    // A gap this long is taken for sleep. The pause is reported afterwards, but with the clocks as
    // they stood at its beginning, at 2 seconds, and the return with those of 3602.
    Engine::Step(3600);
    EXPECT_EQ(sleeper.told,
              (std::vector<std::tuple<bool, double, int64_t>>{{true, 2, 20'000'000}, {false, 3602, 36'020'000'000}}));
    EXPECT_FALSE(Engine::IsPaused());
    // The gap adds neither game time nor fixed steps to catch up on.
    EXPECT_EQ(Time::SinceStart(), 2);
    EXPECT_EQ(sleeper.steps, 0);
    // This pause was announced, so it is told once, as the third entry. The long step that follows
    // adds no second report and doesn't lift the pause.
    Engine::SetPaused(true);  // in the background, where the game may run on
    Engine::Step(3600);
    EXPECT_TRUE(Engine::IsPaused());
    EXPECT_EQ(sleeper.told.size(), 3u);
}

TEST_F(SceneTest, DestructionTakesEffectAtTheEndOfTheFrame) {
    SceneObject& object = Scene::Create("a");
    Ref<Probe> probe = object.Add<Probe>();
    Engine::Step(0.02);
    Notes();
    Scene::Destroy(&object);
    // Destroy only marks the object. Until the end of the frame, references hold and Find still
    // returns it.
    EXPECT_TRUE(probe);
    EXPECT_EQ(Scene::Find("a"), &object);
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:frame", "a:late", "a:disable", "a:destroy"}));
    // The reference has emptied itself: it counts as false, equals nullptr, and throws when used.
    EXPECT_FALSE(probe);
    EXPECT_EQ(probe, nullptr);
    EXPECT_EQ(Scene::Find("a"), nullptr);
    EXPECT_THROW(probe->Tick(), Error);
}

TEST_F(SceneTest, AFailingCallbackIsLoggedAndTheFrameGoesOn) {
    Scene::Create("bad").Add<Probe>().fails = true;
    Scene::Create("good").Add<Probe>();
    Notes();
    Engine::Step(0.02);
    // The failure ends only that one callback. The other object gets its frame, and the failing
    // one still gets its late call.
    EXPECT_EQ(Notes(), (List{"bad:start", "good:start", "bad:frame", "good:frame", "bad:late", "good:late"}));
    ASSERT_EQ(m_errors.size(), 1u);
    EXPECT_EQ(m_errors[0], "OnFrame of Probe (bad) failed: A none reference to SceneObject was used");
}

TEST_F(SceneTest, RoutinesRunAtOnceAndThenOnceAFrame) {
    Probe& probe = Scene::Create("a").Add<Probe>();
    // Disabled, it notes no frame callbacks, so the list holds only what the routines write.
    probe.SetEnabled(false);  // routines live on in a disabled component
    Notes();
    Routine routine = probe.Outer();
    EXPECT_EQ(Notes(), (List{"a:step 0"}));
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:step 1"}));
    EXPECT_TRUE(routine.IsRunning());
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:end", "a:outer end"}));
    EXPECT_FALSE(routine.IsRunning());

    probe.Count(Seconds(0.05), 1);
    // Two steps make 0.04, less than the 0.05 waited for, and the third makes 0.06.
    Engine::Step(0.02);
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:step 0"}));
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:end"}));
}

TEST_F(SceneTest, RoutinesEndWithTheirHost) {
    Probe& probe = Scene::Create("a").Add<Probe>();
    Engine::Step(0.02);
    Notes();
    Routine stopped = probe.Outer();
    // Outer is waiting for Count at this point. Were Count left running, its next step would show
    // up in the list below.
    stopped.Stop();  // takes the routine that it waits for with it
    Routine deactivated = probe.Count(NextFrame(), 9);
    probe.Object().SetActive(false);
    EXPECT_FALSE(deactivated.IsRunning());
    Notes();
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), List{});
    // On an inactive object not even the part before the first wait runs. It is logged as an
    // error, not thrown, so the caller goes on.
    probe.Count(NextFrame(), 9);
    EXPECT_EQ(Notes(), List{});
    EXPECT_EQ(m_errors, (List{"A routine can't start: the object a is not active"}));
}

TEST_F(SceneTest, AFreeRoutineEndsWithTheOneThatStartedIt) {
    // The lobby waits for a free routine that it starts; the button that opened it may go meanwhile.
    Probe& lobby = Scene::Create("lobby").Add<Probe>();
    SceneObject& button = Scene::Create("button");
    Probe& opener = button.Add<Probe>();
    Notes();
    // The callback runs within a delayed call of the button's component, but the free routine is
    // started by a routine of the lobby. It belongs to the innermost one, the lobby, and so
    // outlives the button.
    opener.onDone.Add(ThisTest(), [&lobby] { lobby.WaitsForFree(); });
    opener.CallLater("Finish", 0);
    Engine::Step(0.02);
    button.SetActive(false);
    Notes();
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"lobby:frame", "free ends", "lobby:free was awaited", "lobby:late"}));
}

TEST_F(SceneTest, OnlyOneRoutineCanWaitForAnother) {
    Probe& probe = Scene::Create("a").Add<Probe>();
    Routine other = probe.Count(NextFrame(), 1);
    probe.WaitsFor(other);
    // The second wait is refused at once and that routine ends with an error. The first one isn't
    // disturbed and goes on in the same frame in which the other ends.
    Routine second = probe.WaitsFor(other);
    EXPECT_FALSE(second.IsRunning());
    EXPECT_EQ(m_errors, (List{"a routine of Probe (a) failed: Two routines can't wait for the same one"}));
    Notes();
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:start", "a:frame", "a:end", "a:other ended", "a:late"}));
}

TEST_F(SceneTest, WhatAGoodbyeAddsSaysItsOwn) {
    SceneObject& object = Scene::Create("a");
    // Adds a child to an object that is already ending. The child still gets its whole life, from
    // create to destroy, within the same frame and after the parent's own goodbye.
    object.Add<Probe>().onGoodbye = [&object] { Scene::Create("late", &object).Add<Probe>(); };
    Notes();
    Scene::Destroy(&object);
    Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:start", "a:frame", "a:late", "a:disable", "a:destroy", "late:create", "late:enable",
                             "late:disable", "late:destroy"}));
}

TEST_F(SceneTest, AFailingRoutineIsLoggedOnceAndEndsTheOneThatWaits) {
    Probe& probe = Scene::Create("a").Add<Probe>();
    Routine routine = probe.WaitsForFailing();
    Notes();
    // More frames than the failure needs, so a repeated error or a late resumption would show.
    for (int i = 0; i < 3; ++i) Engine::Step(0.02);
    EXPECT_FALSE(routine.IsRunning());
    EXPECT_EQ(std::ranges::count(g_probeNotes, "a:never"), 0);
    // One entry for two routines: the waiting one ends silently and only the one that failed is
    // logged.
    ASSERT_EQ(m_errors.size(), 1u);
    EXPECT_EQ(m_errors[0], "a routine of Probe (a) failed: A none reference to SceneObject was used");
}

TEST_F(SceneTest, DelayedCallsGoByNameAndCanBeCancelled) {
    Probe& probe = Scene::Create("a").Add<Probe>();
    probe.SetEnabled(false);
    Notes();
    // Two calls by the same name are two calls: the second doesn't replace the first. Both are due
    // at 0.05 and run in the third step, at 0.06, although the component is disabled.
    probe.CallLater("Tick", 0.05f);
    probe.CallLater("Tick", 0.05f);
    probe.CallRepeating("Tick", 0.1f, 0.1f);
    EXPECT_THROW(probe.CallLater("Tock", 1), Error);
    for (int i = 0; i < 3; ++i) Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:tick", "a:tick"}));
    // Sixteen steps lead from 0.06 to 0.38, past 0.1, 0.2 and 0.3, which makes three ticks.
    for (int i = 0; i < 16; ++i) Engine::Step(0.02);
    EXPECT_EQ(Notes(), (List{"a:tick", "a:tick", "a:tick"}));
    probe.CancelCalls("Tick");
    EXPECT_FALSE(probe.IsCallPending("Tick"));
    // Runs past 0.4, where the next tick would have come.
    for (int i = 0; i < 16; ++i) Engine::Step(0.02);
    EXPECT_EQ(Notes(), List{});
}

TEST_F(SceneTest, MessagesReachOperationsByNameWithArguments) {
    SceneObject& object = Scene::Create("a");
    object.Add<QuietProbe>();
    Notes();
    // The result is the number of components that took the message. An unknown name or an inactive
    // object gives 0 and no error.
    EXPECT_EQ(object.SendMessage("Ring", {3, "bell"}), 1);
    EXPECT_EQ(object.SendMessage("Knock"), 0);
    EXPECT_EQ(Notes(), (List{"a:ring 3 bell"}));
    object.SetActive(false);
    EXPECT_EQ(object.SendMessage("Ring", {3, "bell"}), 0);
}

TEST_F(SceneTest, CopiesPointIntoThemselves) {
    SceneObject& root = Scene::CreateTemplate("window");
    SceneObject& child = Scene::CreateTemplate("button", &root);
    Probe& a = root.Add<Probe>();
    Probe& b = child.Add<Probe>();
    SceneObject& outside = Scene::Create("outside");
    a.mode = PROBE_MODE::BUSY;
    a.friendProbe = b;
    // One row points to an object inside the template and one outside, since only the first may be
    // redirected.
    a.rows = {{1, child}, {2, outside}};
    b.onDone.Add(a, "Ring", {7, "x"});
    EXPECT_EQ(Notes(), List{});  // a template never runs

    SceneObject& copy = Scene::Copy(root);
    // Copying brings the template to life at once, the root before its child, each created and
    // enabled in turn.
    EXPECT_EQ(Notes(), (List{"window:create", "window:enable", "button:create", "button:enable"}));
    Probe& copyA = *copy.Get<Probe>();
    Probe& copyB = *copy.FindChild("button")->Get<Probe>();
    EXPECT_EQ(copyA.mode, PROBE_MODE::BUSY);
    EXPECT_EQ(copyA.friendProbe, &copyB);
    // References within the copied tree lead to the copies. The second row still names the same
    // outside object.
    EXPECT_EQ(copyA.rows[0].target, &copy.Child(0));
    EXPECT_EQ(copyA.rows[1].target, &outside);
    copyB.onDone.Run();
    // The callback was copied with its stored arguments and calls the operation by name.
    EXPECT_EQ(Notes(), (List{"window:ring 7 x"}));
    Scene::DeleteTemplate(root);
}

TEST_F(SceneTest, LoadingASceneDestroysWhatIsNotKept) {
    Scene::Define("Second", [] { Scene::Create("built"); });
    Ref<SceneObject> kept = Scene::Create("kept"), gone = Scene::Create("gone");
    Ref<ProbeService> service = ProbeService::Inst();
    EXPECT_EQ(service->Name(), "ProbeService");
    Scene::KeepOnLoad(*kept);
    Scene::Load("Second");
    // Load only schedules the change. What isn't kept goes in the next step, together with the
    // singleton, which nobody asked to keep.
    EXPECT_TRUE(gone);
    Engine::Step(0.02);
    EXPECT_TRUE(kept);
    EXPECT_FALSE(gone);
    EXPECT_FALSE(service);
    // Present returns the instance if there is one, whereas Inst made one above. Inst here would
    // hide that the service is gone.
    EXPECT_EQ(ProbeService::Present(), nullptr);
    EXPECT_NE(Scene::Find("built"), nullptr);
    // An undefined name is an error at the call itself, not in a later frame.
    EXPECT_THROW(Scene::Load("Third"), Error);
}

TEST_F(SceneTest, ReparentingKeepsTheWorldPlaceOrTheLocalValues) {
    SceneObject& parent = Scene::Create("parent");
    parent.SetLocalPlace({10, 0, 0}, FromEuler({0, 90, 0}), glm::vec3(2));
    SceneObject& child = Scene::Create("child");
    child.SetLocalPosition({1, 2, 3});
    // By default the place in the world is kept, so the local values change: a scale of 1 under a
    // parent of 2 becomes 0.5.
    child.SetParent(&parent);
    EXPECT_LT(glm::distance(child.Position(), glm::vec3(1, 2, 3)), 1e-5f);
    EXPECT_NEAR(child.LocalScale().x, 0.5f, 1e-6f);
    child.SetParent(nullptr);
    child.SetLocalScale(glm::vec3(1));
    child.SetLocalPosition({0, 0, 1});
    // With false the local values are kept and the world place changes: (0, 0, 1) doubled is (0,
    // 0, 2), turned by 90 degrees it is (2, 0, 0), and with the parent at 10 it becomes (12, 0,
    // 0).
    child.SetParent(&parent, false);
    // The parent looks along +x and doubles lengths.
    EXPECT_LT(glm::distance(child.Position(), glm::vec3(12, 0, 0)), 1e-5f);
    // An object can't go under its own child, as that would close the tree into a ring.
    EXPECT_THROW(parent.SetParent(&child), Error);
}

TEST(Shapes, EulerAnglesComeBackAndYawTurnsFromZToX) {
    EXPECT_LT(glm::distance(FromEuler({0, 90, 0}) * glm::vec3(0, 0, 1), glm::vec3(1, 0, 0)), 1e-6f);
    for (glm::vec3 angles : {glm::vec3(10, 200, 30), {350, 20, 90}, {90, 40, 0}, {0, 0, 180}}) {
        glm::quat there = FromEuler(angles), back = FromEuler(ToEuler(there));
        // Compares rotations and not angles, since several sets of angles can mean the same one,
        // above all at a pitch of 90. A quaternion and its negative are the same rotation too,
        // hence the absolute value.
        EXPECT_NEAR(std::abs(glm::dot(there, back)), 1, 1e-5) << angles.x << " " << angles.y << " " << angles.z;
    }
}
