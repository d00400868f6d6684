/*
 * Plays a player who opens boxes by tapping, and checks both what the windows show and what the
 * server's state holds. BoxWorld puts one box among the belongings, opens the closet and supplies
 * the shared steps; PreviewWorld repeats this with boxes opening in the BOX_PREVIEW window. A test
 * takes the box, opens it, reveals what came out and then looks at the letters in the mailbox. A
 * drawn prize must stay out of the mail until it is kept or the player logs in again, whereas
 * packages and chosen things are sent without that step. Nearly every tap is followed by a wait,
 * because windows and server answers need steps of the bench to arrive.
 */
#include <gmock/gmock-matchers.h>

#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/items/boxes.h"
#include "server/social/post_office.h"
#include "shop/boxes/box_preview.h"
#include "shop/shop_world.h"

using namespace Local::ThingKind;
using testing::ElementsAre;
using testing::EndsWith;
using testing::Pair;

namespace {

// The boxes are stored under GENERAL and the key under MATERIAL, so a lookup needs the matching
// kind as well as the number.
constexpr uint32_t LUCKY_BOX = 601, PACKAGE = 602, CHOICE = 603, TREASURE = 604, BRONZE_KEY = 436;

class BoxWorld : public ShopWorld {
public:
    // The prepare callback goes to the base class before BoxWorld's own part exists. It therefore
    // works on the world it is given and on copies of the arguments, and must not use members of
    // BoxWorld.
    explicit BoxWorld(uint32_t box, uint32_t luckyCoins = 0, bool opensInPreview = false)
        : ShopWorld(LobbyWorld::Options{.prepare =
                                            [=](LobbyWorld& world) {
                                                auto& own = world.Own<Local::Belongings>();
                                                own.Add(GENERAL, box);
                                                // A treasure can't be opened without its key, so the
                                                // two are handed out together; a test of the missing
                                                // key has to take it away again.
                                                if (box == TREASURE) own.Add(MATERIAL, BRONZE_KEY);
                                                own.luckyCoins = luckyCoins;
                                            }},
                    "Shop", opensInPreview) {
        OpenCloset();
    }
    // Waits for the avatar as well as for touches to be let through, since a tap made earlier
    // could be lost. The result of the wait isn't checked here, so a closet that never gets ready
    // shows up as a failure in the next step of the test.
    void OpenCloset() {
        Touch("InvenButton");
        bench.StepUntil([&] { return !Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    }
    void Take(const std::string& box) {
        Search("Items", box);
        TouchCell(box);
        bench.Step(10);
    }
    // Asks the server's belongings rather than the screen, so it tells whether a box was really
    // used up.
    bool Has(uint32_t box) { return Own<Local::Belongings>().Find(GENERAL, box); }
    // What has come by mail: which things, and how many of each.
    std::vector<std::pair<uint32_t, uint32_t>> Mailed() {
        // Keeps the order of the letters, and ElementsAre compares in order too: the right things
        // in another order fail a test.
        std::vector<std::pair<uint32_t, uint32_t>> things;
        for (const Local::Letter& letter : Own<Local::Mailbox>().letters) things.emplace_back(letter.id, letter.count);
        return things;
    }
    // Gives a reference into the server's state, not a snapshot. Call it again after a further
    // draw to compare with the prize that counts now.
    const Local::BoxPrize& Prize() { return Own<Local::OpenedBox>().prize; }
    // Uncovers a prize by dragging from the shutter's label and returns once it can be kept. A
    // failed ASSERT leaves only this method: the test is marked as failed but goes on with its
    // next line.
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
    // The box is gone as soon as the server has drawn, before the shutter is pulled. From here on
    // the prize exists only in the opened box's record.
    EXPECT_FALSE(world.Has(LUCKY_BOX));
    bench.Look("shop/box_shutter");
    // The back key must not lead out while a prize is still covered; the Pull that follows only
    // works if the window has stayed.
    world.PressBack();
    world.Pull();
    bench.Look("shop/box_prize");
    // A prize of 3 pieces needs a name that ends in " x3"; a count of 1 leaves no number to look
    // for.
    std::string pieces = world.Prize().count > 1 ? fmt::format(" x{}", world.Prize().count) : "";
    EXPECT_THAT(bench.Get<Label>("Stage/Prize/Name").Text(), EndsWith(pieces));
    EXPECT_EQ(bench.Get<Label>("Content/Window/Terms/Left").Text(), "2");

    world.Touch("Draw again");
    world.Pull();
    // One further draw takes 3 of the 5 coins and leaves 2, less than the next one would cost. The
    // next tap must bring a notice instead of another shutter.
    EXPECT_EQ(world.Own<Local::Belongings>().luckyCoins, 2u);
    world.Touch("Draw again");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::RandomBox_Draw_ErrorOverCount)));
    bench.StepSeconds(3);
    // Two prizes have been drawn by now, yet none is sent while the player hasn't settled on one.
    // After "Keep it" exactly one letter is expected, with the last prize.
    EXPECT_THAT(world.Mailed(), ElementsAre());
    world.Touch("Keep it");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("Content/Window"); }));
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(world.Prize().id, world.Prize().count)));
}

TEST(Boxes, APrizeThatWasNeverAcceptedComesWithTheNextLogIn) {
    // With 100 coins, a further draw can't fail for want of money. That the coins are still 100
    // afterwards shows that the limit on draws held.
    BoxWorld world(TREASURE, 100);
    world.Take("Bronze Treasure");
    world.Touch("Content/Window/Closed/Open");
    world.Pull();
    world.Touch("Draw again");  // a treasure has one draw
    world.bench.Step(30);
    EXPECT_EQ(world.Own<Local::Belongings>().luckyCoins, 100u);
    EXPECT_THAT(world.Mailed(), ElementsAre());
    // Nobody pressed "Keep it", so the new log-in has to deliver the prize. It is read after the
    // restart, which means that the record of the opened box must outlive it.
    world.RestartServers();
    world.bench.StepSeconds(3);
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(world.Prize().id, world.Prize().count)));
}

TEST(Boxes, ARefusedDrawLeavesTheBoxClosedAndTheWayOutOpen) {
    BoxWorld world(LUCKY_BOX);
    world.Take("Lucky Box");
    // Set after the box was taken and right before the tap, so that the opening is the request
    // that gets refused.
    world.servers.Rules.refusals = 1;
    // Remembered before the opening: whatever that does to the music has to be undone when the
    // server refuses.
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
    // After "Skip" the window goes away by itself; there is no prize to accept, and the things are
    // already on their way.
    bench.StepSeconds(3.5);
    EXPECT_FALSE(bench.Shows("Content/Window"));
    // Each pair is a thing and its count, so 1421 comes five times in one letter, not in five
    // letters.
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
    // Answering "No" must keep the box and drop nothing into the mail. The later choice of row 2,
    // counted from 0, is the only one that may arrive.
    touch("0");
    world.Touch("No");
    EXPECT_TRUE(world.Has(CHOICE));
    touch("2");
    world.Touch("Yes");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("POPUP_ITEMSELECT"); }));
    EXPECT_FALSE(world.Has(CHOICE));
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(2010, 1)));
}

// ---- In the preview

namespace {

class PreviewWorld : public BoxWorld {
public:
    explicit PreviewWorld(uint32_t box, uint32_t luckyCoins = 0) : BoxWorld(box, luckyCoins, true) {}

    // Trying a thing on loads the avatar anew. Without the wait, Wears could still be asked about
    // the old clothes.
    void Choose(const std::string& slot) {
        bench.Touch("BOX_PREVIEW/Content/Window/List/View/Rows/" + slot);
        bench.StepUntil([&] { return !Avatar().IsLoading(); });
        bench.Step(5);
    }
    // Steps the bench until both the box's window and the results are gone, so it takes time and
    // isn't a mere look. False means that the wait ran out.
    bool IsClosed() {
        return bench.StepUntil([&] { return !bench.Shows("Content/Window") && !bench.Shows("Results/Window"); });
    }
};

const std::string OPEN = "BOX_PREVIEW/Content/Window/Buttons/Open", SHUTTER = "Stage/Frame/Shutter";

}  // namespace

TEST(BoxPreview, WhatARandomBoxHoldsIsTriedOnAndThenDrawn) {
    constexpr int JACKET = 4304;
    PreviewWorld world(LUCKY_BOX, 5);
    Bench& bench = world.bench;
    world.Take("Lucky Box");
    ASSERT_TRUE(world.Shows(OPEN));
    world.Choose("0");
    EXPECT_TRUE(world.Wears(JACKET));
    bench.Look("shop/preview_random");
    world.Choose("0");
    EXPECT_FALSE(world.Wears(JACKET));
    // Each touch of the slot turns the fitting over: on, off and now on again. The jacket has to
    // be on when the box is opened, or the last check of this test would prove nothing.
    world.Choose("0");

    bench.Touch(OPEN);
    ASSERT_TRUE(world.Shows("Touch to open!"));
    EXPECT_FALSE(world.Has(LUCKY_BOX));
    bench.Look("shop/preview_shutter");
    world.PressBack();
    bench.Touch(SHUTTER);
    ASSERT_TRUE(world.Shows("Keep it"));
    bench.Look("shop/preview_prize");
    world.Touch("Draw again");
    ASSERT_TRUE(world.Shows("Touch to open!"));
    EXPECT_EQ(world.Own<Local::Belongings>().luckyCoins, 2u);
    bench.Touch(SHUTTER);
    ASSERT_TRUE(world.Shows("Keep it"));
    world.Touch("Draw again");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::RandomBox_Draw_ErrorOverCount)));
    bench.StepSeconds(3);

    // A prize that the server doesn't hand out yet stays.
    world.servers.Rules.refusals = 1;
    world.Touch("Keep it");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Item_UseError)));
    EXPECT_THAT(world.Mailed(), ElementsAre());
    bench.StepSeconds(3);
    // The single refusal is used up, so the same button now succeeds; the prize must have survived
    // the first attempt unchanged.
    world.Touch("Keep it");
    EXPECT_TRUE(world.IsClosed());
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(world.Prize().id, world.Prize().count)));
    EXPECT_FALSE(world.Wears(JACKET)) << "it was only tried on";
}

TEST(BoxPreview, ATreasureNeedsItsKey) {
    PreviewWorld world(TREASURE);
    Bench& bench = world.bench;
    auto& own = world.Own<Local::Belongings>();
    // The key is kept in a local so that the very same thing can be put back for the second half
    // of the test.
    Local::OwnedThing key = own.Take(*own.Find(MATERIAL, BRONZE_KEY));
    // The server's belongings were changed directly, so the client's material inventory has to be
    // brought up to date before the box is chosen.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::MATERIAL_INVEN, false);
    bench.Step(5);
    world.Take("Bronze Treasure");
    world.Touch(OPEN);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Treasure_Empty_Bronze)));
    bench.StepSeconds(3);
    world.PressBack();
    EXPECT_TRUE(world.IsClosed());

    own.Put(key);
    ItemManager::UpdateUserInfo(USERINFO_TYPE::MATERIAL_INVEN, false);
    bench.Step(5);
    world.Take("Bronze Treasure");
    bench.Look("shop/preview_treasure");
    float volume = SoundManager::Inst()->BGMVolume();
    world.servers.Rules.refusals = 1;
    bench.Touch(OPEN);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Item_UseError)));
    bench.StepSeconds(3);
    EXPECT_EQ(SoundManager::Inst()->BGMVolume(), volume);
    bench.Touch(OPEN);  // it is still there
    ASSERT_TRUE(world.Shows("Open the chest"));
    // The key is spent with the successful opening, before the chest is touched. The refused
    // attempt must have left it alone, since the second one needed it.
    EXPECT_FALSE(own.Find(MATERIAL, BRONZE_KEY));
    bench.Look("shop/preview_chest");
    world.Touch("Open the chest");
    ASSERT_TRUE(world.Shows("Keep it"));
    EXPECT_FALSE(bench.Shows("Draw again"));
    bench.Look("shop/preview_found");
    world.Touch("Keep it");
    EXPECT_TRUE(world.IsClosed());
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(world.Prize().id, world.Prize().count)));
}

TEST(BoxPreview, APackageShowsAllThatItHeldUntilATouch) {
    PreviewWorld world(PACKAGE);
    world.Take("Starter Package");
    world.Touch(OPEN);
    ASSERT_TRUE(world.Shows("Congratulations!"));
    world.bench.StepSeconds(1.5);
    world.bench.Look("shop/preview_package");
    world.bench.Touch("Results/Package/Note");
    world.bench.Step(5);
    EXPECT_FALSE(world.bench.Shows("Congratulations!"));
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(4302, 1), Pair(4402, 1), Pair(1421, 5), Pair(12, 3)));
}

TEST(BoxPreview, TheChosenThingComesOutOfASelectBox) {
    PreviewWorld world(CHOICE);
    world.Take("Choose One Box");
    world.Touch(OPEN);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Error_NoneSelect)));
    world.bench.StepSeconds(3);
    // The second choice replaces the first: only the thing in slot 2 is mailed in the end.
    world.Choose("1");
    world.Choose("2");
    world.bench.Look("shop/preview_choice");
    world.Touch(OPEN);
    world.Touch("No");
    EXPECT_TRUE(world.Has(CHOICE));
    // No slot is touched again after the "No", so the choice has to outlast a declined question.
    world.Touch(OPEN);
    world.Touch("Yes");
    EXPECT_TRUE(world.IsClosed());
    EXPECT_THAT(world.Mailed(), ElementsAre(Pair(2010, 1)));
}

TEST(BoxPreview, ABoxIsBoughtFromItsPreviewInTheShop) {
    ShopWorld world;
    Bench& bench = world.bench;
    world.Search("Limited", "Lucky Box");
    world.TouchCell("Lucky Box");
    ASSERT_TRUE(world.Shows("BOX_PREVIEW/Content/Window/Buttons/Buy"));
    bench.Look("shop/preview_buy");
    // The player doesn't own this box yet, so the preview offers to buy it and not to open it.
    EXPECT_FALSE(bench.Shows(OPEN));
    world.Touch("Buttons/Buy");
    world.Touch("BUYINGOPTION/Window/Chances");
    ASSERT_TRUE(world.Shows("CHANCE_NOTICE_UI/Window"));
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("CHANCE_NOTICE_UI/Window"));
    ASSERT_TRUE(bench.Shows("BUYINGOPTION/Window"));
    // Each press of the back key closes just the topmost window: first the chances, then the
    // purchase, while the preview stays.
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_TRUE(bench.Shows("BOX_PREVIEW/Content/Window")) << "only the purchase was given up";
    world.Touch("Buttons/Buy");
    world.Touch("BUYINGOPTION/Window/Actions/Buy");
    world.Touch("Yes");
    EXPECT_TRUE(bench.StepUntil([&] { return world.Own<Local::Belongings>().Find(GENERAL, LUCKY_BOX); }));
    EXPECT_FALSE(bench.Shows("BOX_PREVIEW/Content/Window"));

    // Whatever was touched in the shop since: the player's own box is there to be opened.
    bench.StepSeconds(4);
    world.Search("Items", "Title Eraser");
    world.TouchCell("Title Eraser");
    world.Touch("InvenButton");
    bench.StepUntil([&] { return !world.Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    world.Search("Items", "Lucky Box");
    world.TouchCell("Lucky Box");
    EXPECT_TRUE(world.Shows(OPEN));
    EXPECT_FALSE(bench.Shows("BOX_PREVIEW/Content/Window/Buttons/Buy"));
}

TEST(BoxPreview, InAWaitingRoomABoxIsOnlyLookedAt) {
    RoomWorld world;
    SceneManager::Inst()->CreateUI_AddScene(UITYPE::BOX_PREVIEW);
    // The scene isn't there at once, and Inst() is null until it is; calling PreviewOpen earlier
    // would go through a null pointer.
    ASSERT_TRUE(world.bench.StepUntil([] { return BoxPreview::Inst() != nullptr; }));
    BoxPreview::Inst()->PreviewOpen(*ItemManager::Item()->GetGeneralItem(LUCKY_BOX));
    ASSERT_TRUE(world.Shows("Stage Jacket"));
    world.bench.Look("shop/preview_in_room");
    EXPECT_FALSE(world.bench.Shows(OPEN));
    EXPECT_FALSE(world.bench.Shows("Buttons/Buy"));
    world.Touch("BOX_PREVIEW/Content/Window/List/View/Rows/0");  // there is nobody to try it on
    world.bench.PressKey(Key::Escape);
    world.bench.Step(5);
    EXPECT_FALSE(world.bench.Shows("BOX_PREVIEW/Content/Window"));
}
