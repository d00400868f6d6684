/*
 * Checks pets through the client's net component: what is told of a computer's pet, who may feed
 * it with what, and how a wish is granted. The pets are given directly in the kennel, and their
 * values are set before the client asks.
 */
#include "server/social/kennel.h"

#include "server/rooms/rooms_fixture.h"
#include "social/pets/net_component_pet.h"

using Alerts = std::vector<std::tuple<int, uint32_t, uint64_t, uint64_t, std::string>>;

TEST_F(ServerRooms, AComputersPetTellsItsNeedsAndTakesWhatOthersGive) {
    EnterRoomOf(1);
    GameAccount& host = Rooms().RoomOf(*account)->members.front().account;
    Local::Kennel& kennel = world.Get<Local::Kennel>();
    Local::Pet& pet = kennel.GiveTo(host, 7002, "Pumpkin");
    // Hungry but clean, so that only food is wanted. The level and the name come back in one of
    // the alerts.
    pet.hunger = 25, pet.clean = 90, pet.level = 4;
    NetComponent_Pet& net = *NetComponent_Pet::OfPlayer();
    Heard alerts(EventHub::OnPetAlret);
    net.ReqAlert(host.uid, ePet_ALRAM_PLUG::GIVE_EVENT_STATE, account->uid, 0, 0, "");
    net.ReqAlert(host.uid, ePet_ALRAM_PLUG::GIVE_PET_UID, account->uid, 0, 0, "");
    net.ReqAlert(0, ePet_ALRAM_PLUG::PET_MESSAGE, host.uid, 2, 0, "In another's name");
    ASSERT_TRUE(PumpUntil([&] { return alerts.Count() >= 3; }));
    // Gives the message sent under the host's uid time to arrive. It must not: the list below has
    // three alerts, and none carries its text.
    Pump(5);
    EXPECT_EQ(alerts.All(),
              (Alerts{{1, host.uid, 2, 2, ""}, {5, host.uid, 4, 0, "Pumpkin"}, {4, host.uid, pet.uid, 0, ""}}));

    Local::Belongings& own = Own();
    for (uint32_t food : {1422, 1423}) own.Add(Local::ThingKind::GENERAL, food, 2);
    auto feed = [&](uint32_t food) {
        // A new listener for each meal, made before the request, so that an earlier result can't
        // be taken for this one.
        Heard results(EventHub::OnPetResult);
        net.ReqFeedAndBathe(PetPacketType::FEED, 0, host.uid, int(food));
        EXPECT_TRUE(PumpUntil([&] { return results.Count() > 0; }));
        return std::get<1>(results.Last());
    };
    EXPECT_FALSE(feed(1422)) << "that is for one's own";
    EXPECT_TRUE(feed(1423));
    // Two of this food were given, so the refusal isn't for want of it: the first meal had already
    // brought hunger to 100.
    EXPECT_FALSE(feed(1423)) << "it isn't hungry any more";
    EXPECT_EQ(pet.hunger, 100);
    // The first three alerts were the answers above, so index 3 is the one that followed the meal.
    EXPECT_EQ(std::get<2>(alerts.All()[3]), 0u) << "and everybody hears so";
}

TEST_F(ServerRooms, APetWishesForSomethingBeforeItsRoomIsEntered) {
    Local::Kennel& kennel = world.Get<Local::Kennel>();
    Local::Pet& pet = kennel.GiveTo(*account, 7002, "Mimi");
    // Set before the room is entered, because the wish must already be in the client's list when
    // that is done.
    pet.wishedLast = 0;
    NetComponent_Pet& net = *NetComponent_Pet::OfPlayer();
    EnterRoomOf(1);
    ASSERT_EQ(net.listPetster.size(), 1u);
    const Pet_AlramData& wish = net.listPetster[0];
    EXPECT_EQ(wish.data2, pet.uid);
    EXPECT_TRUE(wish.data == Local::PetWish::PRAISE || wish.data == Local::PetWish::PLAYING);
    Heard results(EventHub::OnPetResult);
    // The same wish is answered twice, and only the first answer counts.
    for (int i = 0; i < 2; ++i) net.ReqPetster(pet.uid, int(wish.data));
    ASSERT_TRUE(PumpUntil([&] { return results.Count() == 2; }));
    std::string own = std::to_string(account->uid);
    EXPECT_EQ(results.All(), (std::vector<decltype(results)::Call>{{PetPacketType::PETSTER, true, own},
                                                                   {PetPacketType::PETSTER, false, own}}));
}
