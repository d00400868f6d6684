/*
 * Plays pet care inside a waiting room, where the player sits beside a computer player and the
 * server's Kennel holds a pet for both. The window PetInfo is reached through MenuBar_Waitingroom,
 * either by OpenPetTag with a sign that tells what is wanted, or by OpenPet with the pet's uid.
 * The tests then watch whether the window goes by itself, what the server recorded and what the
 * avatar in the room wears. Items added on the server after the start are fetched with
 * UpdateUserInfo before the client is asked to use them.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_manager.h"
#include "requests/user_info_types.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/state/waitingroom_state.h"
#include "server/items/belongings.h"
#include "server/social/kennel.h"
#include "social/pets/pet_system.h"
#include "support/room_world.h"

using Local::ThingKind::GENERAL;

// Beside a computer player with a pet that somebody should feed.
class PetRoom : public testing::Test {
protected:
    // The two preparations run at different stages: the player's own pet is given with the lobby,
    // the computer player's only once that player exists, just before the scene.
    PetRoom() : world({.computers = 1, .beforeScene = Prepare, .player = {.prepare = PrepareOwn}}) {}

    static void Prepare(RoomWorld& world) {
        world.servers.Get<Local::Kennel>().GiveTo(world.Computer(0).account, 7002, "Pumpkin").hunger = 25;
    }
    static void PrepareOwn(LobbyWorld& world) {
        Local::Pet& own = world.servers.Get<Local::Kennel>().GiveTo(world.Account(), 7012, "Mimi");
        // A love of 10500 is where level 15 begins, and bit 2 marks the first growth as done, so
        // the next one is due at level 20.
        own.level = 15, own.love = 10500, own.progress = 1 << 2;
        for (uint32_t food : {1421, 1423}) world.Own<Local::Belongings>().Add(GENERAL, food, 2);
    }
    void TouchSign(ePET_ALRAM_STATE sign) {
        uint32_t host = world.Computer(0).Uid();
        // A stranger's pet is named by its owner and its item 7002; its uid is passed as 0.
        MenuBar_Waitingroom::Inst()->OpenPetTag(world.Account().uid, host, 0, 7002, int(sign));
    }
    bool IsGone() { return !UIManager::Inst()->Loaded(UITYPE::PetInfo); }

    RoomWorld world;
    // Has to stay below world, since members are built in the order of their declaration.
    Local::Kennel& kennel = world.servers.Get<Local::Kennel>();
};

TEST_F(PetRoom, AStrangersPetTakesWhatIsMeantForOthers) {
    TouchSign(ePET_ALRAM_STATE::FEED);
    ASSERT_TRUE(world.Shows("Pet Feast"));
    // The player owns biscuits too, so their absence shows that the list was narrowed to food for
    // others' pets.
    EXPECT_FALSE(world.bench.Shows("Pet Biscuit"));
    world.bench.Touch("Use");
    EXPECT_TRUE(world.bench.StepUntil([&] { return IsGone(); })) << "it has done its one thing";
    EXPECT_EQ(kennel.Worn(world.Computer(0).account)->hunger, 100);
    EXPECT_EQ(world.Own<Local::Belongings>().Find(GENERAL, 1423)->count, 1u);

    for (ePET_ALRAM_STATE nothing : {ePET_ALRAM_STATE::EVOLUTON, ePET_ALRAM_STATE::PETSTER_PRAISE}) {
        TouchSign(nothing);
        // Waits for the window to come before waiting for it to go; otherwise IsGone would be true
        // at once and prove nothing.
        EXPECT_TRUE(world.bench.StepUntil([&] { return !IsGone(); }));
        EXPECT_TRUE(world.bench.StepUntil([&] { return IsGone(); })) << "an unseen window would stay";
    }
}

TEST_F(PetRoom, ItGrowsByItsSignAndEverybodySeesIt) {
    Local::Belongings& own = world.Own<Local::Belongings>();
    Local::Pet& pet = *kennel.Worn(world.Account());
    // 10500 and 8500 make 19000, the start of level 20, where the second growth is due.
    kennel.GrowLove(world.Account(), pet, 8500);
    own.Add(GENERAL, 1429);
    ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, false);
    // Gives the fetched inventory time to arrive, so that the client knows of item 1429 when the
    // sign is touched.
    world.bench.StepSeconds(2);
    uint32_t me = world.Account().uid;
    MenuBar_Waitingroom::Inst()->OpenPetTag(me, me, pet.uid, 7012, int(ePET_ALRAM_STATE::EVOLUTON));
    // The server's record changes first; the window goes on for a while and has to close without a
    // touch.
    ASSERT_TRUE(world.bench.StepUntil([&] { return own.Find(Local::ThingKind::ACCESSORY, 7013); }));
    ASSERT_TRUE(world.bench.StepUntil([&] { return IsGone(); }, 20));
    EXPECT_TRUE(own.Find(Local::ThingKind::ACCESSORY, 7013)->isUsed);
    // The room's avatar follows later than the server's record, and it may be missing for a
    // moment, hence the null checks.
    EXPECT_TRUE(world.bench.StepUntil([&] {
        Ref<CharInfo> avatar = Waitingroom_State::Inst()->GetCharInfo(me);
        const AccessoryInfo* worn = avatar ? avatar->GetAcc().get(ACCESSORY_TYPE::PET) : nullptr;
        return worn && worn->ID == 7013;
    }));
}

// A song may start at any moment.
TEST_F(PetRoom, IsWornAgainWhenTheWindowGoesWhileItGrows) {
    Local::Belongings& own = world.Own<Local::Belongings>();
    Local::Pet& pet = *kennel.Worn(world.Account());
    kennel.GrowLove(world.Account(), pet, 8500);
    own.Add(GENERAL, 1429);
    ItemManager::UpdateUserInfo(USERINFO_TYPE::GENERAL_INVEN, false);
    world.bench.StepSeconds(2);
    uint32_t me = world.Account().uid;
    MenuBar_Waitingroom::Inst()->OpenPetTag(me, me, pet.uid, 7012, int(ePET_ALRAM_STATE::EVOLUTON));
    // Looks the item up at each use instead of keeping a pointer into the belongings.
    auto grown = [&] { return own.Find(Local::ThingKind::ACCESSORY, 7013); };
    ASSERT_TRUE(world.bench.StepUntil(grown));
    // Slower answers widen the gap between taking the pet off and putting it on again, so that the
    // next step can catch it.
    world.servers.Misbehave(Trouble::Delay, 0.5);
    ASSERT_TRUE(world.bench.StepUntil([&] { return !grown()->isUsed; }, 30)) << "taken off first";
    // Takes the window away in the middle of that gap. The pet must still be put on again, and
    // touches must not stay locked.
    SceneManager::Inst()->RemovePopup_AddScene(UITYPE::PetInfo);
    EXPECT_TRUE(world.bench.StepUntil([&] { return grown()->isUsed; }));
    EXPECT_TRUE(TouchCtrl::EnableUI());
}

TEST_F(PetRoom, PlayingTakesALittleHungerAndBringsLove) {
    uint64_t mimi = kennel.Worn(world.Account())->uid;
    MenuBar_Waitingroom::Inst()->OpenPet(world.Account().uid, mimi);
    world.Touch("Main/Page/Play");
    ASSERT_TRUE(world.bench.StepUntil([&] { return IsGone(); }));
    // The 10500 it started with and 100 for playing.
    EXPECT_EQ(kennel.Worn(world.Account())->love, 10600u);
    EXPECT_EQ(kennel.Worn(world.Account())->hunger, 50);
}

TEST_F(PetRoom, SilenceIsToldAndTheWindowWorksOn) {
    MenuBar_Waitingroom::Inst()->OpenPet(world.Account().uid, kennel.Worn(world.Account())->uid);
    ASSERT_TRUE(world.Shows("Main/Page/Play"));
    // Lets the window settle first, so that the silence meets the change of lines and not
    // something asked for on opening.
    world.bench.StepSeconds(2);
    world.servers.Game.On(462, [](ServerSession&, BodyReader) {});
    world.Touch("Main/Page/Lines");
    world.Touch("Messages/Window/Line1/Input");
    world.bench.Type("Hi");
    world.Touch("Messages/Window/Done");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Pet_NetError, "MESSAGE_CHANGE")));
    // The failed request must not leave the window locked: its close button still has to work.
    world.Touch("Main/Page/Close");
    EXPECT_TRUE(world.bench.StepUntil([&] { return IsGone(); }));
}
