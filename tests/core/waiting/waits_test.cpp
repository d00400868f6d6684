/*
 * Tests the awaitables that game routines use for conditions, questions, screens and assets, and
 * checks that spinner and touch gate are released at the end of a wait. Waiter runs the routines:
 * it holds a Busy, awaits one thing and writes the outcome into a string. The tests start such
 * routines, step the bench through the waiting time or touch a popup, and step on until nothing is
 * held. Then they compare the string and look whether a message was shown.
 */
#include "core/waiting/waits.h"

#include <gtest/gtest.h>

#include "assets/bundle_data_manager.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/busy.h"
#include "core/waiting/long_wait.h"
#include "data/tables/binary_data_reader.h"
#include "net/request/net_loading.h"
#include "platform/ui/panel.h"
#include "support/game_bench.h"

class Waiter : public Component {
    COMPONENT(Waiter)
public:
    // Writes down whether the outcome is anything.
    template <class T>
    Routine Await(Awaitable<T> awaited) {
        // Held as a local, so it is let go of when the routine returns, is stopped or dies with
        // its component.
        Busy busy = Busy::SpinnerAndNoTouch();
        T outcome = co_await awaited;
        told += outcome ? "yes " : "no ";
        // The outcome is kept in a member because the local one goes with the routine, and the
        // asset would be released with it.
        if constexpr (std::is_same_v<T, std::shared_ptr<Texture>>) picture = outcome;
        if constexpr (std::is_same_v<T, Ref<SceneObject>>) object = outcome;
    }
    Routine GiveUp() {
        co_await NextFrame();
        // Abandon ends this routine and the one awaiting it, so neither "child" nor "parent" is
        // ever written.
        co_await Abandon();
        told += "child ";
    }
    Routine AwaitOneThatGivesUp() {
        Busy busy = Busy::SpinnerAndNoTouch();
        co_await GiveUp();
        told += "parent ";
    }

    std::string told;
    std::shared_ptr<Texture> picture;
    Ref<SceneObject> object;
};
REFLECT(Waiter, Component)

namespace {

class WaitsTest : public testing::Test {
protected:
    // Both have to be checked, as a Busy holds the spinner and the touch gate together.
    static bool IsFree() { return NetLoading::Inst()->GetLoadingCount() == 0 && TouchCtrl::EnableUI(); }
    void Finish(double limit = 5) { bench.StepUntil(IsFree, limit); }

    // Members are initialised in the order of their declaration, and bench below refers into this
    // one, so it has to stay first.
    GameBench world{{.templates = {{"SHOP", R"({"name": "Shop", "components": [{"type": "Panel"}]})"}},
                     .pictures = {{"red", Color{1, 0, 0, 1}}}}};
    Bench& bench = world.bench;
    UIManager& ui = *UIManager::Inst();
    Waiter& waiter = Scene::Create("waiter").Add<Waiter>();
};

TEST_F(WaitsTest, SpinnerAndGateAreLetGoOfHoweverTheRoutineEnds) {
    auto never = [] { return false; };
    waiter.Await(Within(100, never)).Stop();
    EXPECT_TRUE(IsFree());
    waiter.AwaitOneThatGivesUp();
    EXPECT_FALSE(IsFree());
    Finish();
    EXPECT_EQ(waiter.told, "");

    // Two waits overlap here: the first runs out after a second, but the gate must stay closed for
    // the second. Destroying the component then ends that one too.
    waiter.Await(Within(1, never));
    waiter.Await(Within(100, never));
    bench.StepSeconds(2);
    EXPECT_EQ(waiter.told, "no ");
    EXPECT_FALSE(TouchCtrl::IsOpen()) << "the other one still holds it";
    EXPECT_FALSE(bench.Shows("Popup_Ok"));
    Scene::Destroy(&waiter.Object());
    bench.Step();
    EXPECT_TRUE(IsFree());
}

TEST_F(WaitsTest, WhatIsNeededAndDoesntComeIsTold) {
    bool isThere = false;
    waiter.Await(Needed([&] { return isThere; }));
    waiter.Await(Needed([] { return false; }));
    // Still inside the time that Needed allows. The first wait then gets its thing, while the
    // second runs out during Finish and brings up the message.
    bench.StepSeconds(29);
    isThere = true;
    Finish();
    EXPECT_EQ(waiter.told, "yes no ");
    EXPECT_TRUE(bench.Shows("Popup_Ok"));
}

TEST_F(WaitsTest, WhatTakesItsTimeIsWaitedForUntilThePlayerHasHadEnough) {
    bool isThere = false;
    int progress = 0;
    auto isAsked = [&] { return ui.IsShowing(UITYPE::POPUP_YESORNO); };
    waiter.Await(AsLongAsItTakes([&] { return isThere; }, "leave?", [&] { return progress; }));
    // The player is asked after more than 20 and at most 26 s without progress. Progress starts
    // the count again, so 40 s in all bring no question here, and so does the answer No further
    // down.
    bench.StepSeconds(20);
    progress = 1;
    bench.StepSeconds(20);
    EXPECT_FALSE(isAsked()) << "it goes on";
    bench.StepSeconds(6);
    bench.Touch("Popup_YesOrNo/No");
    bench.StepSeconds(20);
    EXPECT_FALSE(isAsked());
    bench.StepSeconds(6);
    EXPECT_TRUE(isAsked());
    // When the thing arrives, the open question is taken back and the outcome is yes.
    isThere = true;
    Finish();
    EXPECT_FALSE(isAsked());

    Routine stopped = waiter.Await(AsLongAsItTakes([] { return false; }, "leave?"));
    bench.StepSeconds(26);
    EXPECT_TRUE(isAsked());
    stopped.Stop();
    bench.Step(2);
    EXPECT_FALSE(isAsked()) << "it went with who asked";

    waiter.Await(AsLongAsItTakes([] { return false; }, "leave?"));
    bench.StepSeconds(26);
    // Yes means leaving, so the wait ends with "no". The stopped routine before it wrote nothing.
    bench.Touch("Popup_YesOrNo/Yes");
    Finish();
    EXPECT_EQ(waiter.told, "yes no ");
}

TEST_F(WaitsTest, AQuestionHasItsOwnAnswerAlsoBehindAClosedGate) {
    waiter.Await(AskYesOrNo("replaced?"));
    // The second question takes the place of the first, which is thereby answered with no. A popup
    // that is closed from elsewhere counts as no as well.
    waiter.Await(AskYesOrNo("second?"));
    bench.Step(2);
    EXPECT_EQ(waiter.told, "no ");
    // The waiting routine itself keeps the touch gate closed, so the popup must take touches in
    // spite of it.
    bench.Touch("Popup_YesOrNo/Yes");
    Finish();
    waiter.Await(AskYesOrNo("taken away?"));
    ui.AllPopupClose();
    Finish();
    EXPECT_EQ(waiter.told, "no yes no ");
}

TEST_F(WaitsTest, AScreenComesOrIsRemovedOrStalls) {
    waiter.Await(LoadScreen<Panel>(UITYPE::SHOP));
    Finish();
    ui.Remove(UITYPE::SHOP);
    // Removing the screen while it loads is somebody's wish, so the outcome is no but no message
    // appears. A silent server below gives no with a message.
    waiter.Await(LoadScreen(UITYPE::SHOP));
    ui.Remove(UITYPE::SHOP);
    Finish();
    EXPECT_FALSE(bench.Shows("Popup_Ok"));

    world.server.Misbehave("", {.isSilent = true});
    bench.ExpectError("no byte for 30 s");
    waiter.Await(LoadScreen(UITYPE::SERVER_LIST));
    Finish(62);
    EXPECT_EQ(waiter.told, "yes no no ");
    EXPECT_TRUE(bench.Shows("Popup_Ok"));
}

TEST_F(WaitsTest, APauseInADownloadIsNoStall) {
    // A pause of 25 s stays below the 30 s after which a silent download fails. Exactly one more
    // request shows that it wasn't dropped and sent again.
    world.server.Misbehave("red", {.seconds = 25});
    waiter.Await(LoadPicture(world.Picture("red")));
    size_t requests = world.server.Requests().size();
    Finish(27);
    EXPECT_EQ(waiter.told, "yes ");
    EXPECT_EQ(world.server.Requests().size(), requests + 1);
}

TEST_F(WaitsTest, AssetsAreLetGoOfWithTheirHolders) {
    size_t before = BundleDataManager::Inst()->BundleCount();
    waiter.Await(LoadPicture(world.Picture("red")));
    waiter.Await(LoadPicture(world.Picture("red"))).Stop();
    waiter.Await(LoadCopyOf(BinaryDataReader::dicUITable.get("SHOP")));
    Finish();
    EXPECT_EQ(waiter.told, "yes yes ");
    // One bundle for the picture and one for the copy of the screen; the stopped request leaves
    // none behind. Both go once the waiter's picture and object are released and a frame has
    // passed.
    EXPECT_EQ(BundleDataManager::Inst()->BundleCount(), before + 2);
    waiter.picture = nullptr;
    Scene::Destroy(waiter.object);
    bench.Step();
    EXPECT_EQ(BundleDataManager::Inst()->BundleCount(), before);
}

}  // namespace
