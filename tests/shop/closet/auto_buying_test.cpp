/*
 * Runs the testers' tool in the closet that buys or dyes one item after another, and checks what
 * it leaves behind. TestersWorld opens the shop, the closet and the tool, and each test then
 * presses one button and waits for the process to end. The outcome is judged by the tool's report,
 * its progress text and the things that the server holds. The tool gives up again what it buys, so
 * the belongings should be the same afterwards.
 */
#include "diag/auto_buying_manager.h"

#include <gmock/gmock-matchers.h>

#include "app/update_info_define.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "shop/shop_world.h"

using Local::Belongings;
using namespace Local::ThingKind;
using testing::ElementsAre;

namespace {

constexpr uint32_t OWN_SHIRT = 4302;

// A rich tester in the closet.
class TestersWorld : public LobbyWorld {
public:
    // The base gets its belongings ready before anything is opened. The kind of server and the
    // live flag are set next, before the way leads into the shop and the closet where the tool is
    // looked for.
    TestersWorld()
        : LobbyWorld({.prepare = [](LobbyWorld& world) {
              auto& own = world.Own<Belongings>();
              own.cash = own.gold = 1'000'000, own.beat = 9'000'000;
              own.Add(PART, OWN_SHIRT);
              for (uint32_t plainFace : {4110, 6110, 8110}) own.Add(PART, plainFace);  // for expressions
              for (uint32_t paint : {54, 57, 60, 63, 171, 172, 173, 174, 175}) own.Add(MATERIAL, paint, 90);
          }}) {
        UpdateInfoDefine::TYPE = UpdateInfoDefine::ServerType::RC;
        PlayerInfo::Inst()->m_isLive = false;
        Touch("Shop");
        WaitForShop(*this);
        Touch("InvenButton");
        bench.StepSeconds(2);
        bench.Touch("AutoBuying/Test");
        bench.Step(5);
    }
    // Looks the tool up on every call and needs it to exist, which holds in the closet of this
    // world.
    AutoBuyingManager& Tool() { return *Scene::FindFirst<AutoBuyingManager>(); }
    std::string Progress() { return bench.Get<Label>("AutoBuying/Window/Progress/Text").Text(); }
    // False when the process is still running after the long wait, so callers must check the
    // result.
    bool Finishes() {
        return bench.StepUntil([&] { return !Tool().RunningBuyingProcess(); }, 3000);
    }
    size_t Count() { return Own<Belongings>().things.size(); }
    // Kind and id only, without order, uid or stack size. A multiset still notices when there is
    // one more or one fewer of the same thing.
    std::multiset<std::pair<int, uint32_t>> Things() {
        std::multiset<std::pair<int, uint32_t>> things;
        for (const Local::OwnedThing& thing : Own<Belongings>().things) things.emplace(thing.kind, thing.id);
        return things;
    }
};

}  // namespace

TEST(AutoBuying, BuysTheNewItemsAndGoesOnAfterAStop) {
    TestersWorld world;
    Bench& bench = world.bench;
    size_t owned = world.Count();
    uint32_t cash = world.Own<Belongings>().cash;
    bench.Touch("AutoBuying/Window/Buttons/BuyNew");
    // Waits for the third item, so that the stop falls in the middle of the run.
    ASSERT_TRUE(bench.StepUntil([&] { return world.Progress().starts_with("3/"); }, 200));
    EXPECT_THAT(world.Tool().Report(), ElementsAre());
    // The failure is announced from outside while an item is on its way. The run ends at the
    // fourth item, and the file ends with that 4, the place to go on from.
    EventHub::ItemBuyingFailResult("the till is closed");
    EXPECT_TRUE(world.Finishes());
    EXPECT_EQ(world.Progress().substr(0, 2), "4/");
    EXPECT_EQ(world.Count(), owned);
    EXPECT_THAT(Files::Read(Files::DataFolder() + "/buyingList.txt").value(), testing::EndsWith("\n4"));

    // The first run has left lines in the report. Their number is kept, so that only what the
    // second run adds is compared below.
    size_t reported = world.Tool().Report().size();
    bench.Touch("AutoBuying/Window/Buttons/BuyNewOn");
    EXPECT_EQ(world.Progress().substr(0, 2), "4/");
    EXPECT_TRUE(world.Finishes());
    bench.Look("shop/closet/test_tool");
    std::vector<std::string> report(world.Tool().Report().begin() + long(reported), world.Tool().Report().end());
    EXPECT_THAT(report, ElementsAre());
    EXPECT_EQ(world.Count(), owned);
    // The number of things is unchanged, so the spent cash is what shows that anything was bought.
    EXPECT_LT(world.Own<Belongings>().cash, cash);
}

TEST(AutoBuying, DyesEachItemInAllItsColours) {
    TestersWorld world;
    size_t owned = world.Count();
    world.bench.Touch("AutoBuying/Window/Buttons/DyeAll");
    ASSERT_TRUE(world.Tool().RunningBuyingProcess());
    EXPECT_TRUE(world.Finishes());
    EXPECT_THAT(world.Tool().Report(), ElementsAre());
    // An empty report would also fit a run that did nothing, so at least one message 440 must have
    // reached the server.
    EXPECT_FALSE(world.servers.Game.Received(440).empty());
    EXPECT_EQ(world.Count(), owned);
    EXPECT_TRUE(world.Own<Belongings>().Find(PART, OWN_SHIRT));
}

TEST(AutoBuying, BuysAllThatIsForSale) {
    TestersWorld world;
    // A copy from before the run, to which the two stacks of shouts are added as the only expected
    // difference.
    auto owned = world.Things();
    world.bench.Touch("AutoBuying/Window/Buttons/BuyAll");
    EXPECT_TRUE(world.Finishes());
    std::vector<std::string> report = world.Tool().Report();
    // What the tester has already can't be bought.
    std::erase_if(report, [](const std::string& line) {
        return line.find("Plain Face") != line.npos || line.find("Striped Shirt") != line.npos;
    });
    EXPECT_THAT(report, ElementsAre());
    // Packs of shouts have become stacks of shouts, which aren't what was bought.
    for (uint32_t shout : {20, 21}) owned.emplace(GENERAL, shout);
    EXPECT_EQ(world.Things(), owned);
}

// A client whose master server has used a word that it doesn't know takes itself for a developer's.
TEST(AutoBuying, IsNotForPlayersOfAnUnknownKindOfServer) {
    // A plain LobbyWorld, since TestersWorld goes on to press the tool's button. The way into the
    // closet is the same, and the tool must not be there at its end.
    LobbyWorld world;
    UpdateInfoDefine::TYPE = UpdateInfoDefine::ServerType::DEV1;
    UpdateInfoDefine::SetServerInfo(UpdateInfoDefine::IP, "beta");
    world.Touch("Shop");
    WaitForShop(world);
    world.Touch("InvenButton");
    world.bench.StepSeconds(2);
    EXPECT_FALSE(Scene::FindFirst<AutoBuyingManager>());
}
