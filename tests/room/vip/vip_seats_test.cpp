/*
 * Runs the premium rooms, where spectators sit on numbered seats as avatars, against the local
 * server. Spectators join, move or are put out on the server's side, and the tests wait until the
 * scene has followed: an avatar on its seat, a prop in motion, or nothing left behind. Seats in
 * the scene count from 1, while the slots behind them count from 0. The last test needs no server
 * and drives a single prop by hand, step by step in time.
 */
#include "avatar/animation/char_ani.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/render/material.h"
#include "platform/render/texture.h"
#include "platform/stage/mesh_renderer.h"
#include "room/state/waitingroom_state.h"
#include "room/vip/vip_waiting_room.h"
#include "room/vip/waiting_room_observer_char.h"
#include "server/items/belongings.h"
#include "support/room_world.h"

using Local::Role;
using Seats = WaitingRoom_ObserverChar;

static constexpr uint32_t MUSHROOM_ROOM = 501, POOL_ROOM = 502, SNOW_GLOBE_ROOM = 503;

static RoomWorld::Options GuestOfPremiumRoom() {
    return {
        .computers = 2, .isMaster = false, .choose = [](Local::RoomOptions& room) { room.premium = MUSHROOM_ROOM; }};
}

static bool TakesSeat(RoomWorld& world, uint32_t uid, const char* seat) {
    return world.bench.StepUntil([&] {
        // The avatar may not exist yet, so it is tested before anything is read from it. Standing
        // on the seat isn't enough either: its first motion has to be loaded as well.
        Ref<CharInfo> avatar = Seats::Inst()->GetObserver(uid);
        return avatar && avatar->GetCharAni()->m_isVipEmotionFirstLoad &&
               glm::distance(avatar->Object().Position(), Scene::Find(seat)->Position()) < 0.01f;
    });
}

TEST(PremiumRoom, TheMasterMovesEverybodyInAndOutAgain) {
    auto buyRooms = [](LobbyWorld& world) {
        // Only two of the three rooms are bought, so the list of choices must leave out 503.
        for (uint32_t room : {MUSHROOM_ROOM, POOL_ROOM})
            world.servers.Of<Local::Belongings>(world.Account()).Add(Local::ThingKind::GENERAL, room);
    };
    RoomWorld world({.computers = 2, .player = {.prepare = buyRooms}});
    uint32_t last = 0;
    for (int count = 0; count < 8; ++count) last = world.AddComputer({}, Role::Spectator).Uid();
    // Goes from one premium room straight into another and then, with 0, back to the ordinary
    // room.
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
        // Eight spectators, two computers and the player make 11. In the ordinary room spectators
        // have no avatars, which leaves 3.
        EXPECT_EQ(Scene::FindAll<CharInfo>().size(), room != 0 ? 11u : 3u);
        if (room != 0) EXPECT_TRUE(TakesSeat(world, last, "Seat8"));
        world.bench.Look(fmt::format("room/premium_{}", room), {"runs into"});
    }
    world.AddComputer();
    // The newcomer joins as a player, so one avatar is added to the three.
    EXPECT_TRUE(world.bench.StepUntil([] { return Scene::FindAll<CharInfo>().size() == 4; }));
}

TEST(PremiumRoom, APlayerTakesASeatAndLeavesOnlyTheirOwn) {
    RoomWorld world(GuestOfPremiumRoom());
    uint32_t own = world.Account().uid, others[3];
    for (uint32_t& uid : others) uid = world.AddComputer({}, Role::Spectator).Uid();
    world.Touch("Watch");
    world.bench.StepSeconds(1);
    world.Touch("Alter");
    // Three spectators came first, so the fourth seat is the next free one.
    EXPECT_TRUE(TakesSeat(world, own, "Seat4"));
    world.bench.StepUntil([] { return !Seats::Inst()->m_isPlayerLoading; });

    PlayerInfo::Inst()->m_isEnterRoom = true;  // as if they had only come to watch
    world.Touch("Alter");                      // back into the players' slot 2
    world.bench.StepUntil([&] { return !Seats::IsOpenCheck(own) && !Seats::Inst()->m_isPlayerLoading; });
    // The player's new slot among the players has the same number as this spectator's slot.
    // Leaving must clear the player's own seat and not whatever sits under number 2.
    EXPECT_EQ(Seats::Inst()->GetSlot(others[2]), 2);
    world.bench.StepSeconds(2);
    const SceneObject& avatar = Waitingroom_State::Inst()->PlayerCharInfo()->Object();
    EXPECT_EQ(avatar.Layer(), 0);
    EXPECT_LT(avatar.Forward().z, -0.99f) << "it shows its back";

    // The next change is refused by the server. The loading flag has to fall all the same, or the
    // player would count as loading for good.
    world.servers.Misbehave(Trouble::Deny);
    world.Touch("Alter");
    world.bench.StepSeconds(1);
    EXPECT_FALSE(Seats::Inst()->m_isPlayerLoading);
}

TEST(PremiumRoom, WhoLeavesWhileBeingSeatedLeavesNoAvatar) {
    RoomWorld world(GuestOfPremiumRoom());
    // Puts the spectator out at once, after a few frames and when seated for long, to hit
    // different stages of the loading.
    for (int frames : {0, 3, 10, 200}) {
        uint32_t uid = world.AddComputer({}, Role::Spectator).Uid();
        world.bench.Step(frames);
        world.Room().Kick(*world.Room().Find(uid));
        world.bench.StepSeconds(4);
        // The player and the two computers; a load that ends after its owner has left must not add
        // a fourth.
        EXPECT_EQ(Scene::FindAll<CharInfo>().size(), 3u) << frames;
    }
}

TEST(PremiumRoom, SpectatorsAreSlimesWhileAvatarsAreSwitchedOff) {
    RoomWorld world(GuestOfPremiumRoom());
    uint32_t uid = world.AddComputer({}, Role::Spectator).Uid();
    ASSERT_TRUE(TakesSeat(world, uid, "Seat1"));
    EventHub::OptionPopup(true);
    // The option changes while its popup counts as open, and the avatar is looked at after the
    // popup has closed.
    PlayerInfo::Inst()->m_OnCharacterWaitingOnOff = false;
    EventHub::OptionPopup(false);
    ASSERT_TRUE(TakesSeat(world, uid, "Seat1"));
    // The figure on the seat has no such bone, which tells it from a dressed avatar.
    EXPECT_FALSE(Seats::Inst()->GetObserver(uid)->Object().FindDeep("Bip01 Head"));
    world.bench.Look("room/premium_slime", {"runs into"});
}

TEST(PremiumRoom, EachKindOfPropServesItsSitter) {
    RoomWorld::Options options = GuestOfPremiumRoom();
    options.choose = [](Local::RoomOptions& room) { room.premium = SNOW_GLOBE_ROOM; };
    RoomWorld world(options);
    std::vector<uint32_t> sitters;
    for (int seat = 0; seat < 8; ++seat) sitters.push_back(world.AddComputer({}, Role::Spectator).Uid());
    ASSERT_TRUE(TakesSeat(world, sitters.back(), "Seat8"));
    // Seats count from 1 and the list from 0, so seat 7 is the seventh sitter at index 6.
    auto leave = [&](int seat) { world.Room().Kick(*world.Room().Find(sitters[size_t(seat - 1)])); };

    // The two screens show their sitters' faces once they have come up again.
    auto screen = [](int seat) { return Scene::Find(fmt::format("Hook{}/Thing", seat))->FindChild("Screen"); };
    EXPECT_TRUE(world.bench.StepUntil([&] { return screen(1)->IsActive() && screen(2)->IsActive(); }));
    world.bench.StepSeconds(3);
    world.bench.Look("room/premium_503", {"runs into"});
    Image face = screen(1)->Get<MeshRenderer>()->OwnMaterial()->MainTexture()->Read();
    // Collects the different reds along the middle row of the picture; a face gives many, an empty
    // screen just one.
    std::set<float> reds;
    for (int i = 0; i < face.width; ++i) reds.insert(face.Get(i, face.height / 2).r);
    EXPECT_GT(reds.size(), 10u) << "it is one colour without a face";
    leave(1);
    EXPECT_TRUE(world.bench.StepUntil([&] { return !screen(1)->IsActive(); }));

    // The motions of the others begin anew every four seconds; which of its two a prop plays then is chance.
    auto moves = [&](const std::string& object, auto state) {
        auto before = state(*Scene::Find(object));
        // Waits for any change from the state at the call. The limit is long because the wanted
        // motion may lose the draw several times in a row.
        return world.bench.StepUntil([&] { return state(*Scene::Find(object)) != before; }, 60);
    };
    auto turn = [](SceneObject& object) { return object.LocalEuler(); };
    EXPECT_TRUE(moves("Seat3", turn));
    EXPECT_TRUE(moves("Hook5/Thing", turn));
    // This prop either changes its size or its place, so both are waited for, one after the other.
    EXPECT_TRUE(moves("Hook6/Thing", [](SceneObject& object) { return object.LocalScale(); }));
    EXPECT_TRUE(moves("Hook6/Thing", [](SceneObject& object) { return object.LocalPosition(); }));
    EXPECT_TRUE(Scene::Find("Hook7/Thing"));
    leave(7);
    EXPECT_TRUE(world.bench.StepUntil([] { return !Scene::Find("Hook7/Thing"); }));
    // Only the prop of the sitter who left may go; its neighbour stays.
    EXPECT_TRUE(Scene::Find("Hook8/Thing"));
}

TEST(PremiumRoom, AFaceScreenGoesDownAndUpOnceForEachSitter) {
    Bench bench;
    SceneObject &seat = Scene::Create("Seat"), &screen = Scene::Create("Screen");
    auto& props = seat.Add<VipWaitingroom_Filter>();
    props.Init({.trans = seat, .fileter = VipRoomFilter::FACE_TEXTURE, .option = "0.5_1", .renderMat = screen});
    props.m_charocj = Scene::Create("Sitter");
    // Nothing has come up yet, so this must not start a way down.
    props.Stop();
    EXPECT_FALSE(props.IsPlay());

    props.Play(1);
    bench.StepSeconds(0.9);
    // The screen is still hidden after 0.9 seconds and is up after 1.8, while the motion goes on.
    EXPECT_FALSE(screen.IsActive());
    bench.StepSeconds(0.9);
    EXPECT_TRUE(screen.IsActive() && props.IsPlay());
    bench.StepSeconds(0.4);
    props.Play(0);
    EXPECT_FALSE(props.IsPlay());

    props.Stop();
    bench.StepSeconds(0.7);
    // The way down hides the screen before the motion ends: at 0.7 seconds it is gone but still
    // playing, at 1.2 it is over.
    EXPECT_TRUE(!screen.IsActive() && props.IsPlay());
    bench.StepSeconds(0.5);
    EXPECT_FALSE(props.IsPlay());
}
