/*
 * Taps through the closet as a player would and compares what the avatar wears, what the list
 * shows and what the server has on record. A ClosetWorld stocks the belongings through a given
 * function and opens the closet; the tests then search, tap and confirm, and read the server's
 * side through Things(). Trying something on changes the avatar alone and the record follows with
 * Confirm, so many checks stand in pairs around that tap. Some tests change the record behind the
 * client's back, delay answers or restart, to see whether both sides agree again.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "server/closet/closet.h"
#include "server/quests/presents.h"
#include "shop/closet/closet_world.h"
#include "support/wanderer.h"

using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using namespace Local::ThingKind;

namespace {

// No test adds USUAL_SHIRT: the player owns it from the start, and the tests rely on finding it to
// see what is worn underneath or instead.
constexpr uint32_t USUAL_SHIRT = 4301, STRIPE_SHIRT = 4302, WIND_HAIR = 4202, MOON_HAIR = 4203, PURPLE_DUST = 63;
constexpr uint32_t TITLE_ERASER = 49, TITLE_REMOVER = 51, FRIEND_LIST_ERASER = 112, FAM_NAME_CHANGE = 24,
                   YOUTH_BODY = 302;

}  // namespace

TEST(Closet, WhatIsTriedOnIsWornWhenThePlayerSaysSoAndAfterARestart) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, STRIPE_SHIRT);
        own.Add(PART, WIND_HAIR);
        own.Add(PART, MOON_HAIR);
    });
    Bench& bench = world.bench;
    bench.Look("shop/closet/all");
    world.Touch("LeftMenu/View/Rows/Hair");
    EXPECT_THAT(world.Listed(), Contains("Moonlight Hair"));
    EXPECT_THAT(world.Listed(), Not(Contains("Striped Shirt")));
    world.Search("Tops", "stripe");
    EXPECT_THAT(world.Listed(), ElementsAre("Striped Shirt"));
    world.TouchCell("Striped Shirt");
    EXPECT_TRUE(world.Wears(STRIPE_SHIRT));
    // The avatar already wears the shirt here, but the "Worn" mark follows the record, which
    // changes only with Confirm.
    EXPECT_FALSE(bench.Shows(world.Part("Striped Shirt", "Worn")));
    bench.Look("shop/closet/tried_on");

    world.Touch("Confirm");
    ASSERT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Wear_Success)));
    EXPECT_TRUE(bench.Shows(world.Part("Striped Shirt", "Worn")));
    // Both shirts go on the same part of the body, so wearing one must also clear isUsed on the
    // other.
    EXPECT_TRUE(world.Things().Find(PART, STRIPE_SHIRT)->isUsed);
    EXPECT_FALSE(world.Things().Find(PART, USUAL_SHIRT)->isUsed);

    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->ID_Part(PARTS_TYPE::PART_TUNIC), int(STRIPE_SHIRT));
    // The restart leaves the closet, so the way back through the shop has to be walked again
    // before Search can work.
    world.Touch("Shop");
    WaitForShop(world);
    world.Open();
    world.Search("Tops", "stripe");
    EXPECT_TRUE(bench.Shows(world.Part("Striped Shirt", "Worn")));
    bench.Touch(world.Part("Striped Shirt", "Delete"));
    EXPECT_TRUE(world.Shows("Take the item off first."));
}

TEST(Closet, ASetIsWornOverTheUsualClothesThatItCovers) {
    constexpr uint32_t UNIFORM = 4001;  // from the neck down
    ClosetWorld world([](Local::Belongings& own, int64_t now) {
        // The label shows one day less than the number given here: 3 reads as "2 days left" and 2
        // as "1 day left".
        own.StowUntil(Local::DateText(now, 3), PART, STRIPE_SHIRT);
        own.StowUntil(Local::DateText(now, 2), PART, WIND_HAIR);
        own.Add(SET, UNIFORM);
    });
    for (auto [item, left] : {std::pair("Windswept Hair", "1 day left"), {"Striped Shirt", "2 days left"}}) {
        world.Search("All", item);
        EXPECT_EQ(world.TextOf(world.Part(item, "Left")), left);
        world.TouchCell(item);
        // Taps don't count while a garment loads, so the next search has to wait for this one.
        world.WaitUntilReady();
    }
    world.Search("Sets", "");
    world.TouchCell("School Uniform");
    world.WaitUntilReady();
    world.Touch("Confirm");
    ASSERT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Wear_Success)));
    EXPECT_TRUE(world.Things().Find(SET, UNIFORM)->isUsed);
    // The uniform covers the body but not the head. The hair that was tried on is therefore worn
    // with it, while the striped shirt is dropped and the usual one keeps its isUsed underneath.
    EXPECT_TRUE(world.Things().Find(PART, WIND_HAIR)->isUsed);
    EXPECT_TRUE(world.Things().Find(PART, USUAL_SHIRT)->isUsed);
    EXPECT_FALSE(world.Things().Find(PART, STRIPE_SHIRT)->isUsed);
    world.bench.Look("shop/closet/set");
}

TEST(Closet, RefusedClothesComeOffTheAvatar) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, STRIPE_SHIRT); });
    world.Search("Tops", "stripe");
    world.TouchCell("Striped Shirt");
    ASSERT_TRUE(world.Wears(STRIPE_SHIRT));
    // Taken from the server's record only. The client isn't told, so it still offers the shirt and
    // the refusal has to come as the answer to Confirm.
    world.Things().Take(*world.Things().Find(PART, STRIPE_SHIRT));
    world.Touch("Confirm");
    ASSERT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Wear_Failure)));
    EXPECT_FALSE(world.Wears(STRIPE_SHIRT));
    // After the refusal the avatar goes back to what was worn before, not to an empty part.
    EXPECT_EQ(PlayerInfo::Inst()->ID_Part(PARTS_TYPE::PART_TUNIC), int(USUAL_SHIRT));
}

TEST(Closet, WhatCameInTheSoldShirtsPlaceIsNoShirt) {
    constexpr uint32_t PANTS = 4402;
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, STRIPE_SHIRT); });
    world.Search("Tops", "stripe");
    world.TouchCell("Striped Shirt");
    ASSERT_TRUE(world.Wears(STRIPE_SHIRT));
    // Copied as a number before Take, because the record it is read from is about to go.
    int slot = int(world.Things().Find(PART, STRIPE_SHIRT)->slot);
    world.Things().Take(*world.Things().Find(PART, STRIPE_SHIRT));
    world.Things().Add(PART, PANTS);
    // The case exists only if the pants land in the very slot that the shirt left; otherwise the
    // checks below would prove nothing.
    ASSERT_EQ(int(world.Things().Find(PART, PANTS)->slot), slot);
    // Unlike in the test above, the client hears of the change before Confirm. It then finds pants
    // where the shirt was tried on from, and must not take the slot number alone as proof that the
    // shirt is still there.
    ItemManager::UpdateUserInfo(USERINFO_TYPE::PARTS_INVEN, false);
    world.bench.StepSeconds(1);
    world.Touch("Confirm");
    // Confirm succeeds here, since the lost shirt is left out of what is asked for and the usual
    // one stays on.
    ASSERT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Wear_Success)));
    EXPECT_FALSE(world.Wears(STRIPE_SHIRT));
    EXPECT_TRUE(world.Things().Find(PART, USUAL_SHIRT)->isUsed);
    EXPECT_FALSE(world.Things().Find(PART, PANTS)->isUsed);
}

TEST(Closet, WhatTheAvatarShowsIsWornHoweverFastThePlayerConfirms) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, WIND_HAIR);
        own.Add(PART, MOON_HAIR);
    });
    world.Search("Hair", "");
    world.TouchCell("Windswept Hair");
    ASSERT_TRUE(world.Wears(WIND_HAIR));
    // With late answers, the second hair is tapped and confirmed while the first Confirm may still
    // be waiting for its own.
    world.servers.Misbehave(Trouble::Delay, 1);
    world.Touch("Confirm");
    world.TouchCell("Moonlight Hair");
    world.bench.StepSeconds(0.5);
    world.Touch("Confirm");
    world.bench.StepSeconds(5);
    // Which hair wins is left open. What counts is that avatar and record agree on both: if the
    // avatar shows 4203, then 4203 must be in use and 4202 must not.
    for (uint32_t hair : {WIND_HAIR, MOON_HAIR})
        EXPECT_EQ(world.Wears(int(hair)), world.Things().Find(PART, hair)->isUsed) << hair;
}

TEST(Closet, AGarmentThatIsStillOnItsWayShowsThatNoTapCounts) {
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.Add(PART, STRIPE_SHIRT); });
    world.Search("Tops", "stripe");
    // The garment's content takes 2 seconds, so the look at 0.5 seconds falls in the middle of
    // loading.
    world.content->Misbehave("", {.seconds = 2});
    world.bench.Touch(world.Part("Striped Shirt", "Icon"));
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(TouchCtrl::IsOpen());
    EXPECT_TRUE(world.bench.Shows("CHARACTER_WINDOW_LOADING/Loading/Picture"));
    world.WaitUntilReady();
    EXPECT_FALSE(world.bench.Shows("CHARACTER_WINDOW_LOADING/Loading/Picture"));
    EXPECT_TRUE(world.Wears(STRIPE_SHIRT));
}

TEST(Closet, GivesThingsUpForWhatTheQuestionPromises) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        // Starting from nothing, the 100 checked further down can only come from the sold shirt.
        own.beat = 0;
        own.Add(PART, MOON_HAIR);     // sold for cash
        own.Add(PART, STRIPE_SHIRT);  // sold for beat
        own.Add(GENERAL, TITLE_ERASER, 3);
        own.Add(GENERAL, TITLE_REMOVER);
        own.Find(GENERAL, YOUTH_BODY)->period = 1;  // as it was kept once
    });
    Bench& bench = world.bench;
    // Deletes one thing by way of the question and checks that it leaves the list. An ASSERT in
    // here ends only this lambda, not the test, so the checks after a failed call still run.
    auto giveUp = [&](const std::string& kind, const std::string& item, const std::string& question) {
        world.WaitUntilReady();
        world.Search(kind, item);
        bench.Touch(world.Part(item, "Delete"));
        ASSERT_TRUE(world.Shows(question));
        bench.Look("shop/closet/question");
        world.Touch("Yes");
        ASSERT_TRUE(world.Shows(item + " is gone."));
        bench.StepSeconds(4);  // the message covers the list
        EXPECT_THAT(world.Listed(), Not(Contains(item)));
    };
    world.Search("Hair", "Moonlight");
    // Tried on but not confirmed, to show that deleting a thing also takes it off the avatar.
    world.TouchCell("Moonlight Hair");
    ASSERT_TRUE(world.Wears(MOON_HAIR));
    giveUp("Hair", "Moonlight Hair", "Delete Moonlight Hair? You'll get purple dust for it.");
    EXPECT_FALSE(world.Wears(MOON_HAIR));
    ASSERT_TRUE(world.Things().Find(MATERIAL, PURPLE_DUST));
    EXPECT_EQ(world.Things().Find(MATERIAL, PURPLE_DUST)->count, 3u) << "as when it is taken apart";
    // The room counts kinds of material, not pieces: three dust take one place of the 60.
    EXPECT_EQ(world.TextOf("Room/Materials/Text"), "1/60");
    giveUp("Tops", "Striped Shirt", "Delete Striped Shirt? You'll get some beat for it.");
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 100);
    world.Search("All", "Title Eraser");
    EXPECT_EQ(world.TextOf(world.Part("Title Eraser", "Left")), "x3");
    // One Yes gives up the whole stack of three, and for no money, as the unchanged 100 below
    // shows.
    giveUp("All", "Title Eraser", "Delete Title Eraser (x3)?");
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 100);
    world.Search("Hair", "");
    EXPECT_FALSE(bench.Shows(world.Part(world.Listed()[0], "Delete"))) << "everyone has it";
    world.Search("All", "Title Remover");
    EXPECT_EQ(world.TextOf(world.Part("Title Remover", "Left")), "x1") << "and not forever";
    world.Search("All", "Youth Body");
    EXPECT_FALSE(bench.Shows(world.Part("Youth Body", "Delete"))) << "no shop sells it";
}

TEST(Closet, GrowsForCash) {
    // Enough for one extension and no more: 500 less 400 leaves 100, with which the second try is
    // turned down.
    ClosetWorld world([](Local::Belongings& own, int64_t) { own.cash = 500; });
    Bench& bench = world.bench;
    EXPECT_EQ(world.TextOf("Room/Sets/Text"), "0/30");
    world.Touch("Extend");
    ASSERT_TRUE(world.Shows("Expand the closet for 400 cash?"));
    world.Touch("Yes");
    // The level changes only once the server has answered, so the other numbers are read after it.
    bench.StepUntil([&] { return world.TextOf("Room/Extend/Level") == "1/5"; });
    EXPECT_EQ(world.TextOf("Room/Sets/Text"), "0/40");
    EXPECT_EQ(PlayerInfo::Inst()->Cash(), 100);
    world.WaitUntilReady();
    world.Touch("Extend");
    EXPECT_TRUE(world.Shows("You don't have enough cash."));
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_inventoryLevel, 1);
    // Set in the client alone, to reach the limit without paying for the levels between. It has to
    // come after the restart, since the log-in brings the server's level of 1 back.
    PlayerInfo::Inst()->m_inventoryLevel = 5;
    world.Touch("Shop");
    WaitForShop(world);
    world.Open();
    world.Touch("Extend");
    EXPECT_TRUE(world.Shows("The closet can't get any larger."));
}

TEST(Closet, UsesWhatCannotBeWorn) {
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        // Two of each, so that a use can be told from a refusal: one use leaves 1, a refusal
        // leaves 2.
        for (uint32_t item : {TITLE_ERASER, TITLE_REMOVER, FRIEND_LIST_ERASER, FAM_NAME_CHANGE})
            own.Add(GENERAL, item, 2);
    });
    world.Use("Friend List Eraser");
    ASSERT_TRUE(world.Shows("End all your friendships and blocks?"));
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("The item was used."));
    EXPECT_EQ(world.Things().Find(GENERAL, FRIEND_LIST_ERASER)->count, 1u);
    world.Use("Friend List Eraser");
    world.Touch("Yes");
    // The list is still narrowed to this name, so it runs empty when the last one is used up.
    world.bench.StepUntil([&] { return world.Listed().empty(); });

    // Refused before the question, after it, and for want of a fam. Nothing is used up.
    world.Use("Title Remover");
    EXPECT_TRUE(world.Shows("You have no titles."));
    // The eraser below is refused with the same words. The first message must be gone by then, or
    // it would pass for the second.
    world.bench.StepSeconds(4);
    world.Use("Title Eraser");
    ASSERT_TRUE(world.Shows("Remove all your titles?"));
    world.Touch("Yes");
    EXPECT_TRUE(world.Shows("You have no titles."));
    world.Use("Fam Name Change");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Chat_Error_FamMessage1)));
    for (uint32_t item : {TITLE_ERASER, TITLE_REMOVER, FAM_NAME_CHANGE})
        EXPECT_EQ(world.Things().Find(GENERAL, item)->count, 2u);
}

// Until then its place in the closet is still its own, so nothing else is worn or deleted for it.
TEST(Closet, ARentEndsWithTheNextLogIn) {
    constexpr uint32_t HAT = 2001, WATCH = 2014;
    ClosetWorld world([](Local::Belongings& own, int64_t now) {
        // The server's time runs in steps of 100 nanoseconds, ten million to the second.
        constexpr int64_t HOUR = 3600ll * 10'000'000;
        own.StowUntil(Local::DateText(now + HOUR), PART, STRIPE_SHIRT).isUsed = true;
        // Only one shirt may be in use, so the usual one makes way for the rented one.
        own.Find(PART, USUAL_SHIRT)->isUsed = false;
        own.StowUntil(Local::DateText(now + HOUR), ACCESSORY, HAT);
        own.Add(PART, WIND_HAIR);
    });
    // 3700 seconds is 100 more than the hour that both rents last, so hat and shirt have run out
    // while the player is still logged in.
    world.servers.Rules.clockAhead += 3700;
    TimeManager::ReloadTime();
    world.bench.StepSeconds(3);
    ItemManager::UpdateUserInfo(USERINFO_TYPE::BASE_INFO, true);  // as after every song
    // The watch arrives while the expired things still hold their places. If it were given one of
    // those, the deletion of the hat below could hit the watch.
    Local::GivePresent(world.servers, world.Account(), ACCESSORY, WATCH);
    world.bench.StepSeconds(2);

    world.Use("Windswept Hair");
    world.WaitUntilReady();
    // Confirm goes through although the shirt worn with the hair has expired.
    world.Touch("Confirm");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Wear_Success)));
    world.bench.StepSeconds(4);
    world.Search("All", "Party Hat");
    EXPECT_EQ(world.TextOf(world.Part("Party Hat", "Left")), "Expired");
    world.bench.Touch(world.Part("Party Hat", "Delete"));
    world.Touch("Yes");
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.Things().Find(ACCESSORY, HAT); }));
    // Shows that the deletion went to the hat's place and not to the present's.
    EXPECT_TRUE(world.Things().Find(ACCESSORY, WATCH));

    world.RestartClient();
    EXPECT_FALSE(world.Things().Find(PART, STRIPE_SHIRT));
    // The usual shirt was not in use when the rent began, so the log-in has to put it back on when
    // it removes the rented one.
    EXPECT_EQ(PlayerInfo::Inst()->ID_Part(PARTS_TYPE::PART_TUNIC), int(USUAL_SHIRT));
}

// Starts from a plain ShopWorld, with no things added for the occasion.
WANDER(Closet, ShopWorld, world.Touch("InvenButton"))
