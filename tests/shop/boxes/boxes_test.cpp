#include <gmock/gmock-matchers.h>

#include "core/sound/sound_manager.h"
#include "core/texts/text_manager.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/items/boxes.h"
#include "server/social/post_office.h"
#include "shop/shop_world.h"

using namespace Local::ThingKind;
using testing::ElementsAre;
using testing::Pair;

namespace {

constexpr uint32_t LUCKY_BOX = 601, PACKAGE = 602, CHOICE = 603, TREASURE = 604;

class BoxWorld : public ShopWorld {
public:
    explicit BoxWorld(uint32_t box, uint32_t luckyCoins = 0)
        : ShopWorld(LobbyWorld::Options{.prepare = [=](LobbyWorld& world) {
              auto& own = world.Own<Local::Belongings>();
              own.Add(GENERAL, box);
              own.luckyCoins = luckyCoins;
          }}) {
        OpenCloset();
    }
    void OpenCloset() {
        Touch("InvenButton");
        bench.StepUntil([&] { return !Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    }
    void Take(const std::string& box) {
        Search("Items", box);
        TouchCell(box);
        bench.Step(10);
    }
    bool Has(uint32_t box) { return Own<Local::Belongings>().Find(GENERAL, box); }
    // What has come by mail: which things, and how many of each.
    std::vector<std::pair<uint32_t, uint32_t>> Mailed() {
        std::vector<std::pair<uint32_t, uint32_t>> things;
        for (const Local::Letter& letter : Own<Local::Mailbox>().letters) things.emplace_back(letter.id, letter.count);
        return things;
    }
    const Local::BoxPrize& Prize() { return Own<Local::OpenedBox>().prize; }
    void Pull() {
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Pull it up!"); }));
        glm::vec2 shutter = bench.PlaceOf("Pull it up!");
        bench.Drag(shutter, shutter + glm::vec2(0, 150));
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Keep it"); }));
    }
    void PressBack() {
        bench.PressKey(Key::Escape);
        bench.Step(10);
    }
};

}  // namespace

TEST(Boxes, ARandomBoxIsPulledOpenDrawnAgainAndItsLastPrizeKept) {
    BoxWorld world(LUCKY_BOX, 5);  // a further draw costs 3
    Bench& bench = world.bench;
    world.Take("Lucky Box");
    bench.Look("shop/box_random");
    world.Touch("What's inside?");
    ASSERT_TRUE(world.Shows("POPUP_ITEMSELECT"));
    bench.Look("shop/box_contents");
    world.PressBack();
    EXPECT_FALSE(bench.Shows("POPUP_ITEMSELECT"));

    world.Touch("Content/Window/Closed/Open");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Pull it up!"); }));
    EXPECT_FALSE(world.Has(LUCKY_BOX));
    bench.Look("shop/box_shutter");
    world.PressBack();
    world.Pull();
    bench.Look("shop/box_prize");
    EXPECT_EQ(bench.Get<Label>("Content/Window/Left").Text(), "2");

    world.Touch("Draw again");
    world.Pull();
    EXPECT_EQ(world.Own<Local::Belongings>().luckyCoins, 2u);
    world.Touch("Draw again");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::RandomBox_Draw_ErrorOverCount)));
    bench.StepSeconds(3);
    EXPECT_THAT(world.Mailed(), ElementsAre());
    world.Touch("Keep it");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("Content/Window"); }));
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(world.Prize().id, world.Prize().count)));
}

TEST(Boxes, APrizeThatWasNeverAcceptedComesWithTheNextLogIn) {
    BoxWorld world(TREASURE, 100);
    world.Take("Bronze Treasure");
    world.Touch("Content/Window/Closed/Open");
    world.Pull();
    world.Touch("Draw again");  // a treasure has one draw
    world.bench.Step(30);
    EXPECT_EQ(world.Own<Local::Belongings>().luckyCoins, 100u);
    EXPECT_THAT(world.Mailed(), ElementsAre());
    world.RestartServers();
    world.bench.StepSeconds(3);
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(world.Prize().id, world.Prize().count)));
}

TEST(Boxes, ARefusedDrawLeavesTheBoxClosedAndTheWayOutOpen) {
    BoxWorld world(LUCKY_BOX);
    world.Take("Lucky Box");
    world.servers.Rules.refusals = 1;
    float volume = SoundManager::Inst()->BGMVolume();
    world.Touch("Content/Window/Closed/Open");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Item_UseError)));
    world.bench.StepSeconds(3);
    EXPECT_TRUE(world.Has(LUCKY_BOX));
    EXPECT_EQ(SoundManager::Inst()->BGMVolume(), volume);
    world.PressBack();
    EXPECT_FALSE(world.bench.Shows("Content/Window"));
}

TEST(Boxes, APackageShowsAndSendsAllThatItHolds) {
    BoxWorld world(PACKAGE);
    Bench& bench = world.bench;
    world.Take("Starter Package");
    bench.Look("shop/box_package");
    world.Touch("Content/Window/Closed/Open");
    ASSERT_TRUE(world.Shows("Skip"));
    EXPECT_FALSE(world.Has(PACKAGE));
    world.Touch("Skip");
    bench.Look("shop/box_package_open");
    bench.StepSeconds(3.5);
    EXPECT_FALSE(bench.Shows("Content/Window"));
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(4302, 1), Pair(4402, 1), Pair(1421, 5), Pair(12, 3)));
}

TEST(Boxes, OneThingIsChosenFromASelectBox) {
    BoxWorld world(CHOICE);
    Bench& bench = world.bench;
    world.Take("Choose One Box");
    ASSERT_TRUE(world.Shows("POPUP_ITEMSELECT"));
    bench.Look("shop/box_choice");
    auto touch = [&](const std::string& row) {
        bench.Touch("POPUP_ITEMSELECT/Window/List/View/Rows/" + row);
        bench.Step(10);
    };
    touch("0");
    world.Touch("No");
    EXPECT_TRUE(world.Has(CHOICE));
    touch("2");
    world.Touch("Yes");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("POPUP_ITEMSELECT"); }));
    EXPECT_FALSE(world.Has(CHOICE));
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(2010, 1)));
}
