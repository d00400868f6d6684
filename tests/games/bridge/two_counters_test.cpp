// Two clients, each a process with a data folder of its own, on one bridge.
#include <gmock/gmock.h>

#include "bridge_world.h"
#include "games/bridge/traffic/rudeva_bridge_transport_manager.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "support/lock_step.h"

namespace {

// The last two name environment variables, through which the first process tells the second where
// to write its story and whether it watches.
constexpr const char *SECOND_PHONE = "phone-2", *STORY_VARIABLE = "SECOND_COUNTERS_STORY", *WATCHES = "SECOND_WATCHES";

// Two rounds: what crosses, where and when, and the keys for the answer.
std::string CountAndTell(Bench& bench) {
    // Both processes run this same function, so a difference in traffic, its order, its times or
    // the keys shows up as different text.
    std::string story;
    for (int round : {1, 2}) {
        EXPECT_TRUE(bench.StepUntil([=] { return BridgeWorld::RoundShown() == round; }, 90));
        bench.StepSeconds(1);
        for (const auto& [type, launches] : Scene::FindFirst<RudevaBridge_TransportManager>()->Plan().convoys)
            for (const Launch& launch : launches)
                story += fmt::format("{} {} x{} on {} at {}\n", EnumName(type), launch.color, launch.cars, launch.way,
                                     launch.showTime);
        EXPECT_TRUE(bench.StepUntil([&] { return BridgeWorld::IsAsked(bench); }, 60));
        bench.Touch("Question/Box");
        bench.StepSeconds(0.5);
        // The labels are taken in the order of the children, so the layout of the keys is compared
        // too. No digit is touched before Accept.
        for (Ref<SceneObject> key : bench.Find("Answers/Subjective/Keys").Children())
            story += key->FindChild("Label")->Get<Label>()->Text();
        bench.Touch("Answers/Subjective/Accept");
        story += "\n";
    }
    return story;
}

}  // namespace

class TwoCounters : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(, TwoCounters, testing::Bool(),
                         [](const auto& watches) { return watches.param ? "OneWatches" : "BothPlay"; });

TEST_P(TwoCounters, SeeTheSameTraffic) {
    BridgeWorld world(SongWorld::Options{}, SongWorld::Start::Later);
    world.servers.AddAccount(SECOND_PHONE, "Milo", GameAccount::FEMALE);
    std::string storyFile = world.bench.Folder().File("story.txt");
    setenv(STORY_VARIABLE, storyFile.c_str(), true);
    // Both variables are set before the second process is started, which reads them with getenv.
    setenv(WATCHES, GetParam() ? "1" : "0", true);
    SecondProcess guest("TheSecondCounter.DISABLED_Joins", world.servers.MasterAddress());
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Room().members.size() == 2; }, 120));
    world.bench.StepSeconds(GetParam() ? 8 : 12);
    // The guest joined last and so is the last member. The server marks it ready on its behalf,
    // unless it watches.
    if (!GetParam()) world.Room().SetReady(world.Room().members.back(), true);
    world.bench.StepSeconds(1);
    world.Touch("START_BUTTON/Start");
    std::string story = CountAndTell(world.bench);
    // Without a least length, two stories that are both nearly empty would pass as equal.
    EXPECT_GT(story.size(), 300u);
    // The guest writes its file as its last step, so the file is read after the process has ended.
    ASSERT_TRUE(world.bench.StepUntil([&] { return guest.HasEnded(); }, 30));
    EXPECT_TRUE(guest.HasPassed());
    EXPECT_EQ(Files::Read(storyFile).value_or(""), story);
}

// Disabled only so that it never runs by itself: the case above starts it.
TEST(TheSecondCounter, DISABLED_Joins) {
    // Without a master address no first process has started this one, and there is nothing to
    // join.
    if (!SecondProcess::MasterAddress()) GTEST_SKIP();
    // Declared before the world, so it outlives it; the world's prepare step hands it to Join by
    // reference.
    std::optional<LockStep> step;
    LobbyWorld world({.prepare = [&](LobbyWorld&) { SecondProcess::Join(SECOND_PHONE, step); }});
    EnterQuizRoom(world, std::string(getenv(WATCHES)) == "1");
    Files::Write(getenv(STORY_VARIABLE), CountAndTell(world.bench));
}
