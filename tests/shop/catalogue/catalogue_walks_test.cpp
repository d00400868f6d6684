/*
 * Walks through the shop's catalogue and tries things on, with touches, keys and drags on a
 * simulated screen. The catalogue tests compare world.Listed(), the names on show, before and
 * after each filter; the others look at the avatar, the camera and the samples beside it. Filters
 * last from one touch to the next, so the order within a test matters and a filter has to be
 * undone before the next one is judged. Special offers and belongings are prepared on the server
 * before the shop opens.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "platform/render/camera.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/shop/secret_shop.h"
#include "shop/catalogue/shop_ui.h"
#include "shop/shop_world.h"

using testing::AllOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::UnorderedElementsAre;

namespace {

constexpr int STRIPE_SHIRT = 4302, LITTLE_SHIRT = 6302;

}  // namespace

TEST(Catalogue, IsNarrowedByEveryMeansThatItOffers) {
    ShopWorld world;
    Bench& bench = world.bench;
    EXPECT_THAT(world.Listed(), Contains("Moonlight Hair"));
    world.Touch("LeftMenu/View/Rows/Tops");
    EXPECT_THAT(world.Listed(), Not(Contains("Moonlight Hair")));
    // The full number of tops is the measure for later: Category0 has to bring back exactly as
    // many.
    size_t tops = world.Listed().size();
    bench.Look("shop/tops");

    bench.Touch("Categories/Grid/Category2");
    // Each holds for an empty list as well, so the list must also be shown to have something in
    // it.
    EXPECT_THAT(world.Listed(), AllOf(Not(IsEmpty()), Each(HasSubstr("Shirt"))));
    world.Touch("Cart");
    world.Touch("Fashion");
    EXPECT_THAT(world.Listed(), AllOf(Not(IsEmpty()), Each(HasSubstr("Shirt")))) << "after a look into the cart";
    bench.Touch("Categories/Grid/Category0");
    EXPECT_EQ(world.Listed().size(), tops);

    bench.Touch("Tools/Figure");
    bench.Look("shop/body_types");
    bench.Touch("Kid");
    // Contains compares whole names here, so "Little Striped Shirt" doesn't pass for "Striped
    // Shirt".
    EXPECT_THAT(world.Listed(), AllOf(Contains("Little Striped Shirt"), Not(Contains("Striped Shirt"))));
    bench.Touch("Tools/Figure");
    // The body filter is lifted before the search, which is meant to be judged by itself.
    world.Touch("All bodies");

    bench.Touch("Tools/Search");
    // Small letters find "Pullover" too, so the search doesn't mind the case.
    bench.Type("pull");
    EXPECT_THAT(world.Listed(), AllOf(Not(IsEmpty()), Each(HasSubstr("Pullover"))));
    bench.Type("xx");
    EXPECT_THAT(world.Listed(), IsEmpty());
    bench.Look("shop/nothing_found");
    // Typing adds to what is there: "pull" and "xx" make six letters, and six backspaces empty the
    // field.
    for (int i = 0; i < 6; ++i) bench.PressKey(Key::Backspace);

    bench.Touch("Tools/Price");
    world.Touch("Cash, lowest first");
    // Index 3 is the fourth place. The three hot things keep the front whatever the order by price
    // says.
    EXPECT_EQ(world.Listed()[3], "Little Cosy Pullover") << "after the three that are hot";
    bench.Look("shop/by_price");
}

TEST(Catalogue, LeavesOutStylesAndColours) {
    ShopWorld world;
    Bench& bench = world.bench;
    world.Touch("LeftMenu/View/Rows/Tops");
    size_t tops = world.Listed().size();
    bench.Touch("Tools/Style");
    bench.Look("shop/styles");
    // A touch on a style switches it off, and the things of that style leave the list. The shirt
    // has to go with these two.
    bench.Touch("Sleeveless");
    bench.Touch("Short sleeves");
    EXPECT_LT(world.Listed().size(), tops);
    EXPECT_THAT(world.Listed(), Not(Contains("Striped Shirt")));
    bench.Touch("StylePopup/Outside");
    bench.Look("shop/styles_chosen");
    bench.Touch("Tools/Color");
    bench.Look("shop/colours");
    // With everything on, ALL switches every colour off and nothing is left. Green then comes back
    // alone, which is why only jackets may be listed.
    bench.Touch("ColorPopup/Card/Options/ALL");
    EXPECT_THAT(world.Listed(), IsEmpty());
    bench.Touch("Green");
    EXPECT_THAT(world.Listed(), Each(HasSubstr("Jacket")));
    // The popup is closed by the key, and the five steps give it time to go.
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("ColorPopup/Card"));

    // Another kind begins with everything.
    world.Touch("LeftMenu/View/Rows/Hair");
    EXPECT_THAT(world.Listed(), Contains("Moonlight Hair"));
}

TEST(Catalogue, OffersSomeThingsForAWhile) {
    ShopWorld world(LobbyWorld::Options{.prepare = [](LobbyWorld& world) {
        // The day is planned by the servers' own clock and before the client asks, so the offers
        // are open when the shop appears.
        world.servers.Shared<Local::SecretSchedule>().PlanDay(world.servers.Now());
    }});
    Bench& bench = world.bench;
    world.Touch("LeftMenu/View/Rows/Tops");
    EXPECT_THAT(world.Listed(), AllOf(Contains("Stage Jacket"), Not(Contains("Pink Cosy Pullover"))));
    std::vector<std::string> first = world.Listed();
    // Only the first two places are compared, and in any order, since the test doesn't care which
    // of the two comes first.
    first.resize(2);
    EXPECT_THAT(first, UnorderedElementsAre("White Cosy Pullover", "Black Cosy Pullover"));
    world.Touch("LeftMenu/View/Rows/Secret");
    EXPECT_THAT(world.Listed(), AllOf(Contains("Pink Cosy Pullover"), Not(Contains("Stage Jacket"))));
    EXPECT_TRUE(bench.Shows("SHOP_TAG/Closing"));
    bench.Look("shop/secret");
    // Neither the closing time nor the secret row belongs to this other shop, so both must vanish
    // with the change.
    world.Touch("FamShop");
    EXPECT_FALSE(bench.Shows("SHOP_TAG/Closing"));
    EXPECT_FALSE(bench.Shows("LeftMenu/View/Rows/Secret"));
}

TEST(Catalogue, WorksWithoutAnAnswerAboutTheSecretShop) {
    ShopWorld world(LobbyWorld::Options{
        .prepare = [](LobbyWorld& world) { world.servers.Game.On(426, [](ServerSession&, BodyReader) {}); }});
    EXPECT_THAT(world.Listed(), Contains("Moonlight Hair"));
    // Sixteen seconds go by without the answer, and the list must still react to the menu
    // afterwards.
    world.bench.StepSeconds(16);
    world.Touch("LeftMenu/View/Rows/Tops");
    EXPECT_THAT(world.Listed(), Contains("Stage Jacket"));
    EXPECT_FALSE(world.bench.Shows("LeftMenu/View/Rows/Secret"));
}

TEST(Catalogue, TellsWhatThePlayerHas) {
    using namespace Local::ThingKind;
    ShopWorld world(LobbyWorld::Options{.prepare = [](LobbyWorld& world) {
        Local::Belongings& own = world.Own<Local::Belongings>();
        // One thing for each mark: a hair that is owned but not worn, a shirt that is worn, and a
        // stack of two. The top 4301 is taken off first so that 4302 is the one in use.
        own.Add(PART, 4202);
        own.Find(PART, 4301)->isUsed = false;
        own.Add(PART, 4302).isUsed = true;
        own.Add(GENERAL, 602, 2);
    }});
    // Joins the sprite's name and the count into one text. An empty result means neither is shown,
    // and "x2" means there is a count without a sprite.
    auto mark = [&](const std::string& item) {
        SceneObject& cell = world.Cell(item).Object();
        return cell.FindDeep("Owned")->Get<Sprite>()->SpriteName() + cell.FindDeep("Count")->Get<Label>()->Text();
    };
    world.Touch("LeftMenu/View/Rows/Hair");
    EXPECT_EQ(mark("Windswept Hair"), "item_slot_purchased");
    EXPECT_EQ(mark("Moonlight Hair"), "");
    world.Touch("LeftMenu/View/Rows/Tops");
    world.bench.Touch("Categories/Grid/Category2");
    EXPECT_EQ(mark("Striped Shirt"), "item_slot_Equipped");
    world.bench.Look("shop/owned");
    // The limited things are opened by a direct call instead of a touch on the menu.
    Scene::FindFirst<ShopUI>()->ItemCategory(FILTER_TYPE::LIMITED);
    const ItemInfo& box = *ItemManager::Item()->GetItemInfo(TABLE_TYPE::GENERAL, 602);
    world.bench.Touch("Tools/Search");
    world.bench.Type(box.ItemName.str());
    world.bench.Step(4);
    EXPECT_EQ(mark(box.ItemName.str()), "x2");
    EXPECT_EQ(world.Cell(box.ItemName.str()).Object().FindDeep("Limited")->GetInChildren<Label>()->Text(), "0/1");
    world.bench.Look("shop/limited");
}

// A second touch on a cell takes the piece off again. A piece for another body changes the
// avatar's figure, even when the offer to buy that body is declined.
TEST(TryingOn, DressesTheAvatarAndOffersAMissingBodyOnce) {
    ShopWorld world;
    Bench& bench = world.bench;
    world.Touch("LeftMenu/View/Rows/Tops");
    world.TouchCell("Stage Jacket");
    EXPECT_TRUE(world.Wears(4304));
    bench.Look("shop/tried_on");
    world.TouchCell("Stage Jacket");
    EXPECT_FALSE(world.Wears(4304));

    world.TouchCell("Little Stage Jacket");
    bench.Look("shop/missing_body");
    world.Touch("Popup_YesOrNo/No");
    EXPECT_TRUE(world.Wears(6304));
    EXPECT_EQ(world.Avatar().Figure(), FIGURE::F3);
    bench.StepSeconds(1);  // it shows when its first motion has begun
    bench.Look("shop/other_body");
    // Also made for the little body, which the avatar has by now, so the question must not come a
    // second time.
    world.TouchCell("Little Cosy Pullover");
    EXPECT_TRUE(world.Wears(6303));
    EXPECT_FALSE(bench.Shows("Popup_YesOrNo"));

    // Back to the start in one touch: the tried piece goes and the figure is F2 again.
    bench.Touch("Default");
    EXPECT_FALSE(world.Wears(6303));
    EXPECT_EQ(world.Avatar().Figure(), FIGURE::F2);
}

TEST(TryingOn, ShowsBalloonsAndBroochesBesideTheAvatar) {
    ShopWorld world;
    Bench& bench = world.bench;
    // Drags the menu up by the distance between two of its rows to bring the lower ones into
    // reach, then waits for it to come to rest.
    bench.Drag(bench.PlaceOf("LeftMenu/View/Rows/Skins"), bench.PlaceOf("LeftMenu/View/Rows/New"));
    bench.StepSeconds(2);
    world.Touch("LeftMenu/View/Rows/Balloons");
    world.TouchCell(world.Listed()[0]);
    bench.Look("shop/balloon");
    EXPECT_TRUE(bench.Shows("Samples/Balloon"));
    world.Touch("LeftMenu/View/Rows/Brooches");
    world.TouchCell(world.Listed()[0]);
    // A brooch takes the balloon's place, so the two samples are never seen together here.
    EXPECT_FALSE(bench.Shows("Samples/Balloon"));
    EXPECT_TRUE(bench.Shows("Lv. 1  Luna"));
    bench.Look("shop/brooch");
}

TEST(TryingOn, TurnsAndPinchesTheAvatar) {
    ShopWorld world;
    Bench& bench = world.bench;
    SceneObject& avatar = world.Avatar().Object();
    Camera& camera = bench.Get<Camera>("Rig/Camera");
    float yaw = avatar.Euler().y;
    // One finger, 60 to the right and 10 down, turns the avatar and must leave the camera's view
    // alone.
    bench.Drag({200, 300}, {260, 310});
    EXPECT_GT(std::abs(avatar.Euler().y - yaw), 30);
    EXPECT_EQ(camera.FieldOfView(), 38);
    // Two fingers begin 40 apart and each moves 4 a step. At i = 43 they are at 8 and 392, which
    // is 384 apart, and the view has narrowed from 38 to 22.
    bench.Press({180, 300}, 0);
    bench.Press({220, 300}, 1);
    for (int i = 0; i < 44; ++i) {
        bench.Move({float(180 - 4 * i), 300}, 0);
        bench.Move({float(220 + 4 * i), 300}, 1);
        bench.Step();
    }
    bench.Release({24, 300}, 0);
    bench.Release({376, 300}, 1);
    EXPECT_EQ(camera.FieldOfView(), 22);
    bench.Look("shop/close_up");
}

TEST(TryingOn, ShowsAWaitingRoomBesideItsCell) {
    ShopWorld world;
    Bench& bench = world.bench;
    world.Search("Rooms", "Room");
    const char* window = "Popup_WaitingroomInfoTexture/Window/Sprite";
    for (const char* room : {"Mushroom Forest Room", "Snow Globe Room"}) {
        world.TouchCell(room);
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows(window); })) << room;
        bench.Look(std::string("shop/room_") + room[0], {"covered"});
        // The second room's window stays open, because the rest of the test needs it.
        if (room[0] == 'S') break;
        bench.Touch(window);
        EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows(window); }));
    }
    // The window must keep its place while the messenger opens. Escape then closes one thing at a
    // time, the window first and the messenger after it.
    glm::vec2 place = bench.PlaceOf(window);
    world.Touch("CommunityButton");
    ASSERT_TRUE(bench.StepUntil([] { return UIManager::Inst()->State() == MenuState::MESSANGER; }));
    bench.StepSeconds(1);
    EXPECT_EQ(bench.PlaceOf(window), place);
    bench.PressKey(Key::Escape);
    EXPECT_FALSE(bench.Shows(window));
    bench.PressKey(Key::Escape);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
}
