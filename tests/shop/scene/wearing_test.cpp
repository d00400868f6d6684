/*
 * Checks what the player wears after a purchase when the preview also shows things that were only
 * tried on. TryOn dresses the preview, Buy pays through NetScenario_Shop, and then PlayerInfo on
 * the client and Belongings on the server are compared with what should be worn. What is merely
 * tried on has to give way to what the player wore before. Further tests save a piece for a
 * collection or a whole look, starting from the same preview.
 */
#include <gtest/gtest.h>

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/collections/collection_manager.h"
#include "avatar/wardrobe/saved_looks/coordination_slot.h"
#include "avatar/wardrobe/saved_looks/coordination_ui.h"
#include "core/texts/text_enum.h"
#include "data/inventory/inventory_table.h"
#include "events/event_hub.h"
#include "server/items/belongings.h"
#include "shop/net_scenario_shop.h"
#include "shop/prices/price_tag.h"
#include "shop/scene/shop_tag.h"
#include "shop/shop_world.h"
#include "social/chat_types.h"

namespace {

constexpr int USUAL_HAIR = 4201, OWN_HAIR = 4202, TRIED_HAIR = 4203, USUAL_SHIRT = 4301, SHIRT = 4302, OWN_SKIRT = 4402,
              ANOTHER_BODYS_SHIRT = 6302, PARTY_HAT = 2001, OWN_BROOCH = 9000003;

class WearingWorld : public ShopWorld {
public:
    explicit WearingWorld(std::function<void(Local::Belongings&)> fill = [](Local::Belongings&) {})
        : ShopWorld(LobbyWorld::Options{.prepare = [fill](LobbyWorld& world) {
              using namespace Local::ThingKind;
              Local::Belongings& own = world.Own<Local::Belongings>();
              // The player owns this from the start and wears it; two hairs mustn't be marked as
              // worn at once.
              own.Find(PART, USUAL_HAIR)->isUsed = false;
              own.Add(PART, OWN_HAIR).isUsed = true;
              own.Add(PART, OWN_SKIRT);
              own.Add(ACCESSORY, OWN_BROOCH);
              // A second brooch with the same ID. Its bonuses and isUsed are what tells it from
              // the plain one.
              Local::OwnedThing& fused = own.Add(ACCESSORY, OWN_BROOCH);
              fused.bonuses = {10, 10, 0, 0, 0};
              fused.isUsed = true;
              // Comes last, so a test's own things are added to all of the above.
              fill(own);
          }}) {}

    void TryOn(int id, TABLE_TYPE type = TABLE_TYPE::PARTS) {
        Avatar().Equip(*ItemManager::Item()->GetEquipInfo(type, id));
    }
    // Goes past the shop's windows and buys for one day without a coupon. Putting the thing on is
    // a message of its own, which is why it waits a little longer once IsBuying has ended.
    void Buy(int id, TABLE_TYPE type = TABLE_TYPE::PARTS) {
        auto entry = std::make_shared<ItemTableClass>(type, id);
        auto shop = Scene::FindFirst<NetScenario_Shop>();
        shop->BuyItem(entry, PriceTag::InShop(*entry, DAY::Day1, nullptr));
        bench.StepUntil([&] { return !shop->IsBuying(); });
        bench.StepSeconds(0.5);
    }
    // The part has to be owned, so false means that it is there but not worn.
    bool WearsOnServer(int part) {
        return Own<Local::Belongings>().Find(Local::ThingKind::PART, uint32_t(part))->isUsed;
    }
};

}  // namespace

TEST(Wearing, APurchaseIsPutOnAndHairThatWasOnlyTriedOnIsNot) {
    WearingWorld world;
    world.TryOn(TRIED_HAIR);
    world.TryOn(SHIRT);
    world.Buy(SHIRT);
    EXPECT_EQ(PlayerInfo::Inst()->ID_Tunic(), SHIRT);
    // Not USUAL_HAIR, which is owned as well but wasn't worn before.
    EXPECT_EQ(PlayerInfo::Inst()->ID_Hair(), OWN_HAIR);
    EXPECT_TRUE(world.WearsOnServer(SHIRT));
    EXPECT_TRUE(world.WearsOnServer(OWN_HAIR));
    EXPECT_FALSE(world.WearsOnServer(USUAL_SHIRT));
}

TEST(Wearing, ABroochThatWasOnlyLookedAtLeavesThePlayersOwnOn) {
    constexpr int SILVER_BROOCH = 9000002;
    WearingWorld world;
    world.TryOn(SILVER_BROOCH, TABLE_TYPE::ACCESSORY);
    world.TryOn(SHIRT);
    world.Buy(SHIRT);
    EXPECT_TRUE(world.WearsOnServer(SHIRT));
    const auto& things = world.Own<Local::Belongings>().things;
    // The ID alone could also find the plain brooch, so it has to be a worn one.
    auto worn = std::ranges::find_if(things, [](const auto& thing) { return thing.id == OWN_BROOCH && thing.isUsed; });
    ASSERT_NE(worn, things.end());
    EXPECT_FALSE(worn->bonuses.empty()) << "and not the plain one";
}

TEST(Wearing, OnlyOnePremiumAccessoryIsWorn) {
    using Local::ThingKind::ACCESSORY;
    constexpr int PREMIUM_WINGS = 2043, PREMIUM_WAND = 2038, PAPER_WINGS = 2010;
    for (bool hasWand : {true, false}) {
        SCOPED_TRACE(hasWand);
        WearingWorld world([&](Local::Belongings& own) {
            own.Add(ACCESSORY, PREMIUM_WINGS).isUsed = true;
            if (hasWand) own.Add(ACCESSORY, PREMIUM_WAND);
        });
        world.TryOn(PREMIUM_WAND, TABLE_TYPE::ACCESSORY);
        // The paper wings aren't owned, so the premium wings would come back in their place. The
        // wand is premium too and owned, so they have to stay off.
        if (hasWand) world.TryOn(PAPER_WINGS, TABLE_TYPE::ACCESSORY);
        world.TryOn(SHIRT);
        world.Buy(SHIRT);
        auto& own = world.Own<Local::Belongings>();
        if (hasWand) EXPECT_TRUE(own.Find(ACCESSORY, PREMIUM_WAND)->isUsed);
        EXPECT_EQ(own.Find(ACCESSORY, PREMIUM_WINGS)->isUsed, !hasWand) << "only tried on, the wand takes no place";
    }
}

TEST(Wearing, ARideThatWasOnlyTriedOnLeavesThePlayersOwnOn) {
    using Local::ThingKind::ACCESSORY;
    constexpr int SCOOTER = 2032, TANDEM = 2033;
    WearingWorld world([](Local::Belongings& own) { own.Add(ACCESSORY, SCOOTER).isUsed = true; });
    // The tandem isn't owned and can't be worn, but the scooter mustn't be dropped for it.
    world.TryOn(TANDEM, TABLE_TYPE::ACCESSORY);
    world.TryOn(SHIRT);
    world.Buy(SHIRT);
    EXPECT_TRUE(world.WearsOnServer(SHIRT));
    EXPECT_TRUE(world.Own<Local::Belongings>().Find(ACCESSORY, SCOOTER)->isUsed);
}

TEST(Wearing, ABroochIsShownBelowWhatIsSaidInTheChat) {
    WearingWorld world;
    world.TryOn(OWN_BROOCH, TABLE_TYPE::ACCESSORY);
    EventHub::Chat("Jasper", "Are you coming back? We can still dance one.", ChatType::General);
    world.bench.StepSeconds(0.5);
    // Both can be in view and still overlap; the picture shows how they lie.
    ASSERT_TRUE(world.bench.Shows("SHOP_TAG/Samples/Tag"));
    ASSERT_TRUE(world.bench.Shows("CHATTING_SHOP/Chat/Line"));
    world.bench.Look("shop/brooch");
}

TEST(Wearing, OneOfSeveralPiecesIsPickedForACollection) {
    constexpr int COLLECTION = 1;  // its pieces: the shirt, the skirt and shoes
    WearingWorld world;
    world.TryOn(SHIRT);
    world.TryOn(OWN_SKIRT);
    // Two pieces of the collection are on, so the player is asked which one to save. Row 1 is the
    // skirt, piece 1, and the shirt, piece 0, has to stay unsaved.
    Scene::FindFirst<ShopTag>()->SaveCollection();
    ASSERT_TRUE(world.Shows("POPUP_ITEMSELECT"));
    world.bench.Look("shop/collection_choice");
    world.Touch("POPUP_ITEMSELECT/Window/List/View/Rows/1");
    EXPECT_TRUE(world.bench.StepUntil([] { return CollectionManager::Inst()->GetState(COLLECTION, 1); }));
    EXPECT_FALSE(CollectionManager::Inst()->GetState(COLLECTION, 0));
    EXPECT_FALSE(world.bench.Shows("POPUP_ITEMSELECT"));
}

TEST(Wearing, WhatTheServerRefusesIsTakenOffAgain) {
    WearingWorld world;
    // Takes the place of the server's answer about wearing and leaves the purchase itself alone.
    // The 2 counts as a refusal, as the message below shows.
    world.servers.Game.On(329, [](ServerSession& session, BodyReader) { session.Send(330, BodyWriter().U8(2)); });
    world.TryOn(SHIRT);
    world.Buy(SHIRT);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Wear_Failure)));
    EXPECT_EQ(PlayerInfo::Inst()->ID_Tunic(), USUAL_SHIRT);
    // The inventory keeps its own record of the slot that is worn, and it has to go back as well.
    const InventoryTable& inventory = *ItemManager::Inventory();
    EXPECT_EQ(inventory.GetUsedItemSlot().PartSlot(PARTS_TYPE::PART_TUNIC),
              inventory.GetSlotNum(TABLE_TYPE::PARTS, USUAL_SHIRT));
}

TEST(Wearing, APurchaseThatCantBeWornYetLeavesTheNextChangeItsMessage) {
    WearingWorld world;
    // This shirt keeps the whole preview from being worn, so the hat is bought but not put on.
    // Default then clears the preview, and the next change has to tell of its success in spite of
    // the purchase before it.
    world.TryOn(ANOTHER_BODYS_SHIRT);
    world.TryOn(PARTY_HAT, TABLE_TYPE::ACCESSORY);
    world.Buy(PARTY_HAT, TABLE_TYPE::ACCESSORY);
    ASSERT_TRUE(world.Own<Local::Belongings>().Find(Local::ThingKind::ACCESSORY, PARTY_HAT));
    world.Touch("Default");
    Scene::FindFirst<NetScenario_Shop>()->BuyToWear();
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Wear_Success)));
}

TEST(Wearing, ALookIsSavedInTheClosetAndPutOnAgain) {
    WearingWorld world;
    Bench& bench = world.bench;
    world.Touch("InvenButton");
    world.Touch("Save look");
    EXPECT_TRUE(world.Shows("Your look is saved."));
    world.Touch("ShopButton");
    world.TryOn(SHIRT);
    world.Buy(SHIRT);
    ASSERT_EQ(PlayerInfo::Inst()->ID_Tunic(), SHIRT);
    bench.StepSeconds(4);  // the messages are gone

    world.Touch("CoordiButton");
    // none_of also holds for an empty list, so there has to be at least one picture as well.
    bench.StepUntil([] {
        auto pictures = Scene::FindAll<CoordinationCharSlot>();
        return !pictures.empty() && std::ranges::none_of(pictures, [](const auto& it) { return it->Loading(); });
    });
    bench.Look("shop/saved_looks");
    world.Touch("Looks/Look1");
    bench.StepUntil([] { return !Scene::FindFirst<CoordinationUI>(); });
    // The look was saved before SHIRT was bought, so it brings back the usual one.
    EXPECT_EQ(PlayerInfo::Inst()->ID_Tunic(), USUAL_SHIRT);
    EXPECT_TRUE(world.WearsOnServer(USUAL_SHIRT));
}
