/*
 * Checks the longer-lived state of the player: stored options, the repair of a look that does not
 * fit, shared rides, waiting times after wrong room guesses, pets and random titles. The tests
 * work on the PlayerInfo that the bench provides, mostly setting its fields directly and then
 * calling the check or query that reads them. Options go through Settings, so a second PlayerInfo
 * made later in the test stands for a restart.
 */
#include <gtest/gtest.h>

#include "avatar/model/avatar_records.h"
#include "avatar/model/player_info.h"
#include "avatar/model/title_manager.h"
#include "core/rules/game_mode.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "social/pets/pet_data.h"
#include "support/avatar_bench.h"

class PlayerState : public testing::Test {
protected:
    static AccessoryInfo* Accessory(int id) { return ItemManager::Item()->GetAccItem(id); }
    static PlayerInfo& Restarted() { return Scene::Create("PlayerInfo").Add<PlayerInfo>(); }

    AvatarBench stage;
    PlayerInfo& player = *PlayerInfo::Inst();
};

TEST_F(PlayerState, OptionsStartAsTheyShouldAndSurviveARestart) {
    // The default of -1 tells a missing key from an option that is off, so this also proves that
    // the options are written to the store at the start.
    for (const char* key :
         {"ON_STAGE", "ON_PARTICLE", "ON_CAMERA", "ON_SHADING", "ON_CHACTERONOFF", "ON_WAITINGROOM_CHACTERONOFF",
          "ON_MAIL", "ON_CAFE", "ON_INVITE", "ON_RAREPLAY_ONANDOFF", "CreateView", "ON_SHOUT", "IngameChatting"})
        EXPECT_EQ(Settings::GetInt(key, -1), 1) << key;
    EXPECT_EQ(Settings::GetInt("ON_AUDIOPLAY_ONANDOFF", -1), 0);
    EXPECT_EQ(PlayerInfo::GetGameMode(), GAMEMODE::RANK_CLASSIC);
    EXPECT_EQ(player.RankingMode, GAMEMODE::RANK_BUBBLE);

    player.m_OnCamera = false;
    // The camera flag is a plain field and needs this call to be stored. The calls after it have
    // to store their values themselves, since no further save follows.
    player.SaveOption();
    player.SetOnShout(false);
    player.SelectGameMode(GAMEMODE::RANK_CLASSIC);
    player.SetLastConnectUserList(std::vector<std::string>{"Mina", "Joon", "Mina"});
    // Only 1 counts as on, so a stored 2 reads as off.
    Settings::SetInt("ON_MAIL", 2);
    Settings::Delete("CreateView");  // a store from before that option
    // A missing key is not the same for each option: CreateView comes back on and ON_INVITE comes
    // back off.
    Settings::Delete("ON_INVITE");

    PlayerInfo& again = Restarted();
    EXPECT_TRUE(again.m_OnBackground && again.m_CreateView);
    EXPECT_FALSE(again.m_OnCamera || again.m_isOnShout || again.m_OnMail || again.m_OnInvite);
    EXPECT_EQ(again.RankingMode, GAMEMODE::RANK_CLASSIC);
    // The second "Mina" is dropped and the first keeps its place.
    EXPECT_EQ(again.GetLastConnectUserList(), (std::vector<std::string>{"Mina", "Joon"}));
}

TEST_F(PlayerState, ALookThatDoesNotFitTheBodyIsRepaired) {
    player.SetFigureChar(AvatarBench::UsualLook(FIGURE::M1));
    player.CheckError();
    EXPECT_FALSE(player.m_isRefresh);

    // A copy, so that limiting it to one figure does not change the catalogue.
    AccessoryInfo forMen = *Accessory(2004);
    forMen.Figure = FIGURE::M1;
    // The player's own AddAcc takes both rides, which leaves the repair something to sort out.
    for (AccessoryInfo* info : {Accessory(2001), &forMen, Accessory(2032), Accessory(2033)}) player.AddAcc(info);
    ASSERT_TRUE(player.m_isDualRideMaster());
    // The fields are set directly, so the parts and accessories remain those of the male figure.
    // The repair moves F1 to F2, gives it the usual parts and keeps only the hat, which fits.
    player.m_Figure = FIGURE::F1;
    player.m_Gender = GENDER::FEMALE;
    player.CheckError();

    EXPECT_TRUE(player.m_isRefresh);
    EXPECT_EQ(player.m_Figure, FIGURE::F2);
    for (PARTS_TYPE part : BODY_PARTS) EXPECT_EQ(player.ID_Part(part), AvatarBench::UsualLook(FIGURE::F2).Part(part));
    EXPECT_EQ(player.ID_Accesory_Array(), std::vector{2001}) << "two rides at once both go";
    EXPECT_FALSE(player.m_isDualRideMaster());
}

TEST_F(PlayerState, WhatASetCoversIsNeitherWornNorRepaired) {
    player.SetFigureChar(AvatarBench::UsualLook(FIGURE::M1));
    const PartsInfo &tunic = *player.m_Tunic, &pants = *player.m_Pants;
    SetInfo hood;
    hood.ID = 77, hood.Type = SET_TYPE::HAIR_TOP, hood.Figure = FIGURE::M1;
    player.m_Set = &hood;
    // The slots tell copies of the same item apart: the pants from slot 4 are worn, the same pants
    // from slot 5 are not.
    player.m_FigureSlot =
        std::make_shared<FigureChar_Slot>(FigureChar_Slot{.m_TunicSlot = 3, .m_PantsSlot = 4, .m_SetSlot = 9});

    // The hood covers the tunic, so it does not count as worn, even when its own slot is given.
    EXPECT_FALSE(player.CheckEquipped(tunic) || player.CheckEquipped(tunic, 3));
    EXPECT_TRUE(player.CheckEquipped(pants) && player.CheckEquipped(pants, 4));
    EXPECT_FALSE(player.CheckEquipped(pants, 5)) << "a second copy";
    EXPECT_TRUE(player.CheckEquipped(hood) && player.CheckEquipped(hood, 9));

    // Missing hair is no error while the hood covers it. Once the hood belongs to another figure
    // it is taken off, the gap shows, and the usual hair 1201 fills it.
    player.m_Hair = nullptr;
    player.CheckError();
    EXPECT_FALSE(player.m_isRefresh);
    hood.Figure = FIGURE::F2;
    player.CheckError();
    EXPECT_EQ(player.ID_Set(), -1);
    EXPECT_EQ(player.ID_Hair(), 1201);
}

TEST_F(PlayerState, SeatsSayWhoRidesAlong) {
    struct Case {
        const char* ownRide;
        std::array<uint32_t, 3> seats;
        bool isShared, isPassenger;
    };
    constexpr uint32_t ME = AvatarBench::PLAYER_UID;
    // The seats are master, slave and third. A tandem with only its master is not shared, and with
    // 5 beside him it is. The third seat makes a ride shared on the bus but not on the tandem,
    // although its rider counts as a passenger on both.
    for (const Case& it : {Case{"", {0, 0, 0}, false, false}, Case{"tandem", {ME, 0, 0}, false, false},
                           Case{"tandem", {ME, 5, 0}, true, false}, Case{"", {5, ME, 0}, true, true},
                           Case{"MTRbus", {5, 0, ME}, true, true}, Case{"tandem", {5, 0, ME}, false, true}}) {
        player.m_OwnerDualRideAni = it.ownRide;
        // An array is tuple-like, so tuple_cat turns the three seats into a tuple that can be
        // assigned to the three fields at once.
        std::tie(player.m_DualRideMasterUID, player.m_DualRideSlaveUID, player.m_multiRide3rdUID) =
            std::tuple_cat(it.seats);
        SCOPED_TRACE(fmt::format("{} {}", it.ownRide, fmt::join(it.seats, ",")));
        EXPECT_EQ(player.OnDualRideMasterAndSlave(), it.isShared);
        EXPECT_EQ(player.m_isMultiRideSlaveEquip(), it.isPassenger);
    }
}

TEST_F(PlayerState, EachWrongGuessWaitsASecondLonger) {
    player.SetRoomPunchingDelay(4, 0);
    EXPECT_EQ(player.GetRoomPunchingDelay(4), 0);
    // The count stops at 11 and the wait is one second less than the count, so 20 wrong guesses
    // cost 10 seconds.
    player.SetRoomPunchingDelay(4, 20);
    EXPECT_EQ(player.GetRoomPunchingCount(4), 11);
    EXPECT_EQ(player.GetRoomPunchingDelay(4), 10);
    // Of the 10 seconds 6.5 are left, and 7 is told. Room 5 has its own count and is not held up.
    stage.bench.StepSeconds(3.5);
    EXPECT_EQ(player.GetRoomPunchingDelay(4), 7);
    EXPECT_EQ(player.GetRoomPunchingDelay(5), 0);
    player.InitRoomPunchingCount(4);
    stage.bench.StepSeconds(1);
    EXPECT_EQ(player.GetRoomPunchingDelay(4), 0);
    EXPECT_EQ(player.GetRoomPunchingCount(4), 0);
}

TEST_F(PlayerState, NewsOfOnePetLeaveTheOthers) {
    auto pet = [](uint64_t uid, int level) { return std::make_shared<PetData>(PetData{.UID = uid, .Level = level}); };
    EventHub::PetInfo(true, {pet(1, 1), pet(2, 2)});
    // The news replaces pet 1 and puts it at the end, so the order becomes 2, 1.
    EventHub::PetInfo(true, {pet(1, 5)});
    // An answer marked false changes nothing, whereas an empty list marked true removes all pets,
    // and a missing pet has level 0.
    EventHub::PetInfo(false, {});
    ASSERT_EQ(player.m_Pets.size(), 2u);
    EXPECT_EQ(player.m_Pets.back()->UID, 1u);
    EXPECT_EQ(player.GetPetLevel(1), 5);
    EventHub::PetInfo(true, {});
    EXPECT_EQ(player.GetPetLevel(2), 0);
}

TEST_F(PlayerState, ADrawForAKindOfTitleThatIsMissingEnds) {
    // The draw is random, so it is repeated to make a title of the wrong kind likely to show.
    for (int draw = 0; draw < 20; ++draw) EXPECT_FALSE(TitleManager::GetRandom(false)->IsGoodTitle());
    // With these ids gone no title of that kind is left, and the draw has to give up with null
    // instead of drawing on. An empty table ends the same way.
    for (int id : {4, 5, 7, 9}) BinaryDataReader::dicTitleList.erase(id);
    EXPECT_EQ(TitleManager::GetRandom(false), nullptr);
    BinaryDataReader::dicTitleList.clear();
    EXPECT_EQ(TitleManager::GetRandom(true), nullptr);
}
