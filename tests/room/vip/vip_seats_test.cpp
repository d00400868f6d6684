#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/vip_waiting_room.h"
#include "room/vip/waiting_room_observer_char.h"
#include "server/items/belongings.h"
#include "support/room_world.h"

using Local::Role;
using Seats = WaitingRoom_ObserverChar;

static constexpr uint32_t MUSHROOM_ROOM = 501, POOL_ROOM = 502;

static RoomWorld::Options GuestOfPremiumRoom() {
    return {
        .computers = 2, .isMaster = false, .choose = [](Local::RoomOptions& room) { room.premium = MUSHROOM_ROOM; }};
}

static bool TakesSeat(RoomWorld& world, uint32_t uid, const char* seat) {
    return world.bench.StepUntil([&] {
        Ref<CharInfo> avatar = Seats::Inst()->GetObserver(uid);
        return avatar && avatar->GetCharAni()->m_isVipEmotionFirstLoad &&
               glm::distance(avatar->Object().Position(), Scene::Find(seat)->Position()) < 0.01f;
    });
}

TEST(PremiumRoom, TheMasterMovesEverybodyInAndOutAgain) {
    auto buyRooms = [](LobbyWorld& world) {
        for (uint32_t room : {MUSHROOM_ROOM, POOL_ROOM})
            world.servers.Of<Local::Belongings>(world.Account()).Add(Local::ThingKind::GENERAL, room);
    };
    RoomWorld world({.computers = 2, .player = {.prepare = buyRooms}});
    uint32_t last = 0;
    for (int count = 0; count < 8; ++count) last = world.AddComputer({}, Role::Spectator).Uid();
    for (uint32_t room : {MUSHROOM_ROOM, POOL_ROOM, 0u}) {
        world.Touch("Choices/Mode");
        world.Touch("PremiumButton");
        world.Touch(fmt::format("Room {}", room));
        EXPECT_FALSE(world.bench.Shows("Room 503"));  // not bought
        if (room == POOL_ROOM) world.bench.Look("room/options_rooms");
        world.Touch("Apply");
        world.bench.StepSeconds(12);
        EXPECT_EQ(Seats::IsOpenCheck(last), room != 0);
        EXPECT_EQ(world.bench.Shows("GameInfoBar/Bonus"), room != 0);
        EXPECT_EQ(Scene::FindAll<CharInfo>().size(), room != 0 ? 11u : 3u);
        if (room != 0) EXPECT_TRUE(TakesSeat(world, last, "Seat8"));
        world.bench.Look(fmt::format("room/premium_{}", room), {"runs into"});
    }
}

TEST(PremiumRoom, APlayerTakesASeatAndLeavesOnlyTheirOwn) {
    RoomWorld world(GuestOfPremiumRoom());
    uint32_t own = world.Account().uid, others[3];
    for (uint32_t& uid : others) uid = world.AddComputer({}, Role::Spectator).Uid();
    world.Touch("Watch");
    world.bench.StepSeconds(1);
    world.Touch("Alter");
    EXPECT_TRUE(TakesSeat(world, own, "Seat4"));
    world.bench.StepUntil([] { return !Seats::Inst()->m_isPlayerLoading; });

    world.Touch("Alter");  // back into the players' slot 2
    world.bench.StepUntil([&] { return !Seats::IsOpenCheck(own) && !Seats::Inst()->m_isPlayerLoading; });
    EXPECT_EQ(Seats::Inst()->GetSlot(others[2]), 2);
    world.bench.StepSeconds(2);
    EXPECT_EQ(Waitingroom_State::Inst()->PlayerCharInfo()->Object().Layer(), 0);

    world.servers.Misbehave(Trouble::Deny);
    world.Touch("Alter");
    world.bench.StepSeconds(1);
    EXPECT_FALSE(Seats::Inst()->m_isPlayerLoading);
}

TEST(PremiumRoom, WhoLeavesWhileBeingSeatedLeavesNoAvatar) {
    RoomWorld world(GuestOfPremiumRoom());
    for (int frames : {0, 3, 10, 200}) {
        uint32_t uid = world.AddComputer({}, Role::Spectator).Uid();
        world.bench.Step(frames);
        world.Room().Kick(*world.Room().Find(uid));
        world.bench.StepSeconds(4);
        EXPECT_EQ(Scene::FindAll<CharInfo>().size(), 3u) << frames;
    }
}

TEST(PremiumRoom, SpectatorsAreSlimesWhileAvatarsAreSwitchedOff) {
    RoomWorld world(GuestOfPremiumRoom());
    uint32_t uid = world.AddComputer({}, Role::Spectator).Uid();
    ASSERT_TRUE(TakesSeat(world, uid, "Seat1"));
    EventHub::OptionPopup(true);
    PlayerInfo::Inst()->m_OnCharacterWaitingOnOff = false;
    EventHub::OptionPopup(false);
    ASSERT_TRUE(TakesSeat(world, uid, "Seat1"));
    EXPECT_FALSE(Seats::Inst()->GetObserver(uid)->Object().FindDeep("Bip01 Head"));
    world.bench.Look("room/premium_slime", {"runs into"});
}

TEST(PremiumRoom, AFaceScreenGoesDownAndUpOnceForEachSitter) {
    Bench bench;
    SceneObject &seat = Scene::Create("Seat"), &screen = Scene::Create("Screen");
    auto& props = seat.Add<VipWaitingroom_Filter>();
    props.Init({.trans = seat, .fileter = VipRoomFilter::FACE_TEXTURE, .option = "0.5_1", .renderMat = screen});
    props.m_charocj = Scene::Create("Sitter");
    props.Stop();
    EXPECT_FALSE(props.IsPlay());

    props.Play(1);
    bench.StepSeconds(0.9);
    EXPECT_FALSE(screen.IsActive());
    bench.StepSeconds(0.9);
    EXPECT_TRUE(screen.IsActive() && props.IsPlay());
    bench.StepSeconds(0.4);
    props.Play(0);
    EXPECT_FALSE(props.IsPlay());

    props.Stop();
    bench.StepSeconds(0.7);
    EXPECT_TRUE(!screen.IsActive() && props.IsPlay());
    bench.StepSeconds(0.5);
    EXPECT_FALSE(props.IsPlay());
}
