/*
 * Tests the life of a request from its sending to its callbacks, and what surrounds it: flows that
 * wait for an outcome, the shared loading spinner, the warning of a slow link, and a sign-in that
 * tries again. TestRequest only counts how often it is sent, and the tests end it by hand through
 * Success and Failure. Hearer writes callbacks down as text, so their order and number are
 * compared in one go.
 */
#include "app/scene_manager.h"
#include "net/client_fixture.h"
#include "net/login/google_login.h"
#include "net/request/net_loading.h"
#include "net/request/net_scenario.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/template/templates.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "support/bench.h"

namespace {

struct TestRequest : EventComponent_SuccessOrFailure {
    static inline int alive = 0;
    int sent = 0;

    TestRequest() { ++alive; }
    ~TestRequest() override { --alive; }
    void OnComponent() override { ++sent; }
    using EventComponent_SuccessOrFailure::Failure;
    using EventComponent_SuccessOrFailure::Success;
};

class RequestTest : public ClientTest {
protected:
    Hearer hearer;
};

TEST_F(RequestTest, ThePlainCallbackHearsEveryOutcomeLast) {
    TestRequest request;
    // The number is heard before "plain" although its callback is added later.
    request.FailureCallback.Add(&hearer, &Hearer::Plain);
    request.FailureCallbackResult.Add(&hearer, &Hearer::Number);
    request.SuccessCallback.Add(&hearer, &Hearer::Plain);
    request.OnEvent();
    EXPECT_FALSE(request.Complete);
    request.Failure(7);
    EXPECT_EQ(hearer.heard, (std::vector<std::string>{"7", "plain"}));
    EXPECT_TRUE(request.Complete);

    request.Dispose();
    // After Dispose nothing is sent, so the count stays at 1.
    request.OnEvent();
    EXPECT_EQ(request.sent, 1);
    request.Failure(8);  // only the plain callbacks are forgotten
    EXPECT_EQ(hearer.heard, (std::vector<std::string>{"7", "plain", "8"}));
}

struct Owner : Entity {
    Request<TestRequest> request = MakeRequest<TestRequest>();
    void LetGo() { request.reset(); }
};

TEST_F(RequestTest, LivesOnWhileItsOwnCallbackLetsGoOfIt) {
    Owner owner;
    // Taken before the call, because owner.request is null afterwards. The reference holds until
    // the next frame, when the object is destroyed.
    TestRequest& request = *owner.request;
    request.SuccessCallback.Add(&owner, &Owner::LetGo);
    request.Success();
    EXPECT_EQ(owner.request, nullptr);
    EXPECT_TRUE(request.Complete);  // the callback has returned into it
    EXPECT_EQ(TestRequest::alive, 1);
    Pump(1);
    EXPECT_EQ(TestRequest::alive, 0);
}

struct TestFlow : NetScenario {
    COMPONENT(TestFlow)
public:
    Request<TestRequest> request = MakeRequest<TestRequest>();
    int steps = 0;
    Routine Run() {
        // A success adds 1 and a failure 10, so the sum shows both kinds: 1, then 11, then 21.
        steps += co_await request->WaitComplete() ? 1 : 10;
    }
};
REFLECT(TestFlow, NetScenario)

TEST_F(RequestTest, AFlowWaitsForTheOutcome) {
    auto& flow = Scene::Create("flow").Add<TestFlow>();
    // Waiting also sends: sent becomes 1 without a call of OnEvent by the test.
    flow.Run();
    Pump(3);
    EXPECT_EQ(flow.request->sent, 1);
    EXPECT_EQ(flow.steps, 0);
    flow.request->Success();
    Pump(2);
    EXPECT_EQ(flow.steps, 1);

    // The request may go while a flow still waits for it.
    flow.Run();
    flow.request.reset();
    Pump(3);
    EXPECT_EQ(flow.steps, 11);

    // And nobody waits for ever.
    flow.request = MakeRequest<TestRequest>();
    flow.Run();
    Pump(46 * 60);
    EXPECT_EQ(flow.steps, 21);
}

TEST(NetLoading, GoesOffWithTheLastRequest) {
    Bench bench;
    SceneManager::SetNowScene(SCENE::LOBBY);  // in a game it never shows
    Templates::AddFolder(Files::BuiltinFolder());
    Root& root = Root::Create("UI Root", "LowerUI", 0);
    SceneObject& object = *Templates::Create("Prefab/NetLoading_UI", &root.Object());
    Panel& panel = *object.Get<Panel>();
    NetLoading& spinner = *object.Get<NetLoading>();
    EXPECT_EQ(panel.Alpha(), 0);

    // This is the depth to go back to when the raised spinner ends, even while the lingering one
    // keeps the panel visible.
    panel.SetDepth(3);
    Busy raised = Busy::Spinner(90, 4), lingering = Busy::LingeringSpinner();
    EXPECT_EQ(panel.Depth(), 90);
    bench.Step(12);
    bench.Look("net/spinner");
    raised.End();
    EXPECT_EQ(panel.Depth(), 3);
    EXPECT_EQ(panel.Alpha(), 1);
    EXPECT_TRUE(NetLoading::m_isNowLoading);

    // One that starts within the last one's second keeps it on.
    lingering.End();
    // A lingering spinner stays on for a second after its end. At 1.1 s the new one holds it, and
    // as that one doesn't linger, its end switches the panel off at once.
    bench.StepSeconds(0.5);
    Busy next = Busy::Spinner();
    bench.StepSeconds(0.6);
    EXPECT_TRUE(NetLoading::m_isNowLoading);
    next.End();
    EXPECT_FALSE(NetLoading::m_isNowLoading);
    EXPECT_FALSE(object.IsActive());

    // Who was forgotten doesn't end the next one's.
    Busy forgotten = Busy::Spinner();
    // InitLoading forgets the running ones, so the late End of an old one must leave the new count
    // of 1 alone.
    spinner.InitLoading();
    next = Busy::Spinner();
    forgotten.End();
    EXPECT_EQ(spinner.GetLoadingCount(), 1);
    // The current scene is shared by the whole program and is put back for the tests that follow.
    SceneManager::SetNowScene(SCENE::NONE);
}

TEST_F(RequestTest, WarnsOfASlowLinkOneAnswerAtATime) {
    Templates::AddText(
        "test/ping",
        R"({"name": "Ping", "components": [{"type": "PingRendering", "PingSprite": "Icon", "Tween": "Icon"}],
                                        "children": [{"name": "Icon", "components": [{"type": "Sprite"}, {"type": "TweenAlpha"}]}]})");
    Ref<SceneObject> warning = Templates::Create("test/ping");
    ASSERT_NE(warning, nullptr);
    for (auto [seconds, isShown] :
         {std::pair(0.75f, false), {0.76f, true}, {0.9f, false}, {0.9f, true}, {0.1f, false}}) {
        // Above 0.75 s an answer flips the icon: 0.76 shows it, the first 0.9 hides it and the
        // second shows it again. The quick answer at the end leaves it hidden.
        EventHub::Ping(seconds);
        EXPECT_EQ(warning->FindChild("Icon")->Get<Sprite>()->IsEnabled(), isShown) << seconds;
    }
    Templates::Remove("test/ping");
}

struct TestSignIn : SignInService {
    bool isSignedIn = false;
    int failures = 0;  // before it succeeds
    int asked = 0;
    bool IsAuthenticated() const override { return isSignedIn; }
    void Authenticate(Callback<void(bool)> answer) override {
        // With 3 failures the calls counted 0, 1 and 2 fail and the fourth succeeds. The answer is
        // given within the call.
        isSignedIn = asked++ >= failures;
        answer(isSignedIn);
    }
    void SignOut() override { isSignedIn = false; }
    std::string PlayerId() const override { return isSignedIn ? "g-17" : ""; }
};

TEST_F(RequestTest, SignsInWithThreeMoreTries) {
    struct Case {
        bool isSignedIn;
        int failures, asked;
        const char* outcome;
    };
    // A player already signed in isn't asked at all, and after four failed calls the log-in gives
    // up.
    for (const Case& c :
         {Case{true, 9, 0, "true"}, Case{false, 0, 1, "true"}, Case{false, 3, 4, "true"}, Case{false, 9, 4, "false"}}) {
        auto service = std::make_unique<TestSignIn>();
        TestSignIn& signIn = *service;
        signIn.isSignedIn = c.isSignedIn;
        signIn.failures = c.failures;
        Device::Use(std::move(service));
        Hearer outcome;
        EventHub::OnLoginPlatform.Add(&outcome, &Hearer::Flag);
        // The id found in the case before would otherwise remain and hide a missing one.
        PlayerInfo::Inst()->m_UniqueStr.clear();
        GoogleLogin& login = Scene::Create("GoogleLogin").Add<GoogleLogin>();
        login.Initialize();
        login.Login();
        Pump(80);
        EXPECT_EQ(outcome.heard, (std::vector<std::string>{c.outcome})) << c.failures;
        EXPECT_EQ(signIn.asked, c.asked) << c.failures;
        EXPECT_EQ(PlayerInfo::Inst()->m_UniqueStr, c.outcome == std::string("true") ? "g-17" : "");
    }
    Device::Reset();
}

TEST_F(RequestTest, AFailedSignInSignsOutBeforeItTriesAgain) {
    // Fails, but leaves the player half signed in, and goes on failing while that lasts.
    struct Stuck : TestSignIn {
        void Authenticate(Callback<void(bool)> answer) override {
            // The first call fails in any case. A second one without a sign-out finds wasSignedIn
            // true and fails too, so only a SignOut in between lets it succeed.
            bool wasSignedIn = std::exchange(isSignedIn, true);
            answer(asked++ > 0 && !wasSignedIn);
        }
    };
    Device::Use(std::make_unique<Stuck>());
    Hearer outcome;
    EventHub::OnLoginPlatform.Add(&outcome, &Hearer::Flag);
    Scene::Create("GoogleLogin").Add<GoogleLogin>().Login();
    Pump(80);
    EXPECT_EQ(outcome.heard, std::vector<std::string>{"true"});
    Device::Reset();
}

}  // namespace
