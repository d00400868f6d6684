/*
 * Feeds the room records and notices about its users in orders that are early, late, repeated or
 * contradictory, and checks that lists, slots and avatars still agree. A record describes a whole
 * user and is sent with Announce; the numbered messages change one thing about a user named by
 * uid. Avatars load over several frames, so a test settles the room before it looks at them, or
 * leaves that out on purpose to let events overlap. The client's own player is in the room from
 * the start and is part of the counts.
 */
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "support/scripted_room.h"

static std::string NameInSlot(ScriptedRoom& room, int slot) {
    return room.bench.Get<Label>(fmt::format("Row{}/NameLabel", slot)).Text();
}

static size_t AvatarCount() {
    // Counts avatars in the scene and not entries in a list, so one that was left behind by its
    // user shows up here.
    return size_t(std::ranges::count_if(Scene::FindAll<CharInfo>(), [](auto one) { return one->m_isWaitingroomChar; }));
}

TEST(RoomUsers, NoticesMayComeEarlyTwiceOrAfterTheUserHasLeft) {
    ScriptedRoom room;
    room.Enter();
    ScriptedRoom::Member milo{.uid = 102, .name = "Milo", .slot = 1};
    // These two arrive before the room knows 102. The ready mark has to wait for his record and
    // then appear in his slot.
    room.Send(319, BodyWriter().U32(102).U8(1));
    room.Send(399, BodyWriter().U8(1).U32(102));
    room.Announce(milo);
    room.Settle();
    EXPECT_EQ(room.bench.Get<Sprite>("Row1/Status").SpriteName(), "wait_slot_status_ready_on");

    // Marks him as downloading. The record that follows says nothing of a download, and must not
    // clear the mark.
    room.Send(399, BodyWriter().U8(1).U32(102));
    room.Announce(milo);
    EXPECT_FALSE(room.State().AllDown()) << "a known player keeps his download flag";

    room.Leave(102);
    // The second farewell finds nobody, and the notices after it name someone who is gone. None of
    // them may bring back an avatar or a name.
    room.Leave(102);
    room.Send(319, BodyWriter().U32(102).U8(1));
    room.Send(399, BodyWriter().U8(2).U32(102));
    room.Send(364, BodyWriter().U32(102).U8(1));
    room.Settle();
    // The one that remains is the player's own.
    EXPECT_EQ(AvatarCount(), 1u);
    EXPECT_EQ(NameInSlot(room, 1), "");
    room.Announce(milo);
    EXPECT_FALSE(room.State().AllReady()) << "he was ready in his last visit";
}

TEST(RoomUsers, TheSpectatorsDownloadMarkComesAndGoesWithThem) {
    ScriptedRoom room;
    room.Enter();
    Ref<SceneObject> mark = MenuBar_Waitingroom::Inst()->Object().FindDeep("Observer")->FindChild("Down");
    room.Announce({.uid = 102, .name = "Milo", .role = ScriptedRoom::SPECTATOR, .isDownloading = true});
    EXPECT_TRUE(mark->IsSelfActive());
    // Changes the role of 102 from spectator to player, which has to take the spectators' mark
    // down with him.
    room.Send(410, BodyWriter().U32(102).U8(ScriptedRoom::PLAYER));
    EXPECT_FALSE(mark->IsSelfActive());
}

TEST(RoomUsers, ABadRecordIsSkipped) {
    ScriptedRoom room;
    room.Enter();
    room.Announce({.uid = 102, .name = "Far", .slot = 6});
    // Read as a signed number this is -1, which a check against the upper end alone would let
    // through.
    room.Announce({.uid = 103, .name = "Negative", .slot = uint32_t(-1)});
    room.Announce({.uid = 104, .name = "Gallery", .slot = 8, .role = ScriptedRoom::SPECTATOR});
    room.Announce({.uid = 105, .name = "Hidden", .role = 3});
    room.Send(340, BodyWriter().U8(1).U8(1).U8(1).U8(200));
    // Only the player is left: the players' slots end at 5 and the spectators' at 7, and 3 is no
    // role.
    EXPECT_EQ(room.State().UserCount(), 1);
    EXPECT_EQ(room.State().ObserverCount(), 0);

    room.bench.ExpectError("Tunic not found");
    room.Announce({.uid = 106, .name = "Odd", .slot = 1, .tunic = 987654, .accessories = {987655}});
    room.Settle();
    // An unknown tunic is replaced by 1301, so the user still gets an avatar.
    EXPECT_EQ(room.State().GetCharInfo(106)->Tunic(), 1301);
}

TEST(RoomUsers, ARecordThatOvertakesANoticeWins) {
    ScriptedRoom room;
    room.Add({.uid = 102, .name = "Milo", .slot = 1});
    room.Enter();
    room.Announce({.uid = 103, .name = "Nora", .slot = 1});
    // Nora already stands in slot 1 when Milo's farewell arrives. It may remove Milo, but not
    // empty the slot.
    room.Leave(102);
    room.Settle();
    EXPECT_EQ(NameInSlot(room, 1), "Nora");

    // The same uid with another slot is a move: the old slot has to empty and the user must not be
    // lost.
    room.Announce({.uid = 103, .name = "Nora", .slot = 4});
    room.Settle();
    EXPECT_EQ(NameInSlot(room, 1), "");
    EXPECT_EQ(NameInSlot(room, 4), "Nora");
    EXPECT_TRUE(room.State().GetCharInfo(103));

    room.Announce({.uid = 103, .name = "Nora", .role = ScriptedRoom::SPECTATOR, .isDownloading = true});
    room.Settle();
    EXPECT_FALSE(room.State().InWaitingRoom_Player(103));
    EXPECT_FALSE(room.State().AllDown_Observer()) << "her old slot empties after she has taken the new one";
    EXPECT_EQ(AvatarCount(), 1u);
}

TEST(RoomUsers, PeopleComeChangeAndGoWhileTheirAvatarsLoad) {
    ScriptedRoom room;
    room.Enter();
    // Slows the content down, so the records and the farewell below all arrive while earlier
    // avatars are still loading.
    room.content->Misbehave("/quaveram/", {.seconds = 1});
    room.Announce({.uid = 102, .name = "Milo", .slot = 1, .body = 7, .accessories = {2010}});
    room.Announce({.uid = 102, .name = "Milo", .slot = 1, .body = 7, .tunic = 7302});
    room.Leave(102);
    room.Announce({.uid = 103, .name = "Nora", .slot = 1, .body = 8, .accessories = {2032}});
    room.Announce({.uid = 103, .name = "Nora", .slot = 1, .body = 8, .tunic = 8302});
    room.bench.StepSeconds(40);
    EXPECT_EQ(AvatarCount(), 2u);
    EXPECT_EQ(NameInSlot(room, 1), "Nora");
    EXPECT_EQ(room.State().GetCharInfo(103)->Tunic(), 8302);
    // The first record had a ride and the second has none. The last record counts, even if the
    // ride's files arrive after it.
    EXPECT_FALSE(room.State().GetCharInfo(103)->IsRide());
    EXPECT_EQ(room.State().m_UserObj.size(), 2u);
}

TEST(RoomUsers, OthersWalkStopAndAreFoundWhereTheyStand) {
    auto move = [](uint8_t kind, glm::vec2 place, glm::vec2 direction, int64_t tick) {
        // The last number tells a walk from a stop: with 0 the user halts at the place given,
        // otherwise they set off from it.
        return BodyWriter().U8(kind).U32(102).F32(place.x).F32(place.y).F32(direction.x).F32(direction.y).I64(tick);
    };
    constexpr int FLYING_CARPET = 2045;  // which turns its rider, until they walk
    ScriptedRoom room;
    room.Enter();
    ScriptedRoom::Member milo{.uid = 102, .name = "Milo", .slot = 1, .body = 4, .tunic = 4301};
    room.Announce(milo);
    room.Send(336, move(2, {-2, 1}, {0, 0}, 0));  // before his avatar is dressed
    room.Settle();
    EXPECT_NEAR(room.State().GetCharPos(102).x, -2, 0.01);

    room.Send(336, move(1, {-2, 1}, {-1, 0}, 1));
    room.bench.StepSeconds(1);
    // One second at about one unit per second leads from -2 to -1. The direction in the message is
    // -1, as it points against the walk.
    EXPECT_NEAR(room.State().GetCharPos(102).x, -1, 0.1);
    room.Send(336, move(1, {-0.5f, 1}, {1, 0}, 0));
    room.bench.StepSeconds(2);
    // He stood near -1 when the stop came, so he still has to cover the way to -0.5 and must not
    // go past it.
    EXPECT_NEAR(room.State().GetCharPos(102).x, -0.5, 0.06);

    milo.accessories = {FLYING_CARPET};
    room.Announce(milo);
    room.Settle();
    for (int64_t tick : {1, 0}) {
        room.Send(336, move(1, {0, 1}, {-1, 0}, tick));
        room.bench.StepSeconds(1);
    }
    milo.accessories.clear();
    room.Announce(milo);
    room.Settle();
    // He walked towards positive x, which is a turn of 90 degrees. Taking the carpet away must not
    // give him back an older direction.
    EXPECT_NEAR(room.State().GetCharInfo(102)->Object().Euler().y, 90, 0.1) << "as he has walked";
}

TEST(RoomUsers, AnEventLookLastsUntilItsWearerChangesClothes) {
    ScriptedRoom room;
    ScriptedRoom::Member& milo = room.Add({.uid = 102, .name = "Milo", .slot = 1});
    room.Enter();
    auto wornSet = [&] {
        // The new look has to load first, so the set is read only after four seconds.
        room.bench.StepSeconds(4);
        return room.State().GetCharInfo(102)->Set();
    };
    EventHub::NotifyPolymorph(102, 2);  // that one is for another body
    EXPECT_EQ(wornSet(), -1);
    EventHub::NotifyPolymorph(102, 1);
    EXPECT_EQ(wornSet(), 1002);
    room.bench.Look("room/event_look");
    // The same record again is no change of clothes, so the event look stays; another tunic ends
    // it.
    room.Announce(milo);
    EXPECT_EQ(wornSet(), 1002);
    milo.tunic = 1302;
    room.Announce(milo);
    EXPECT_EQ(wornSet(), -1);
    EXPECT_TRUE(UserInfo_Room::PolymorphData.empty());
}

TEST(RoomUsers, TheMasterAsksForTheHighestLevelWhenAllSixAreReady) {
    ScriptedRoom room;
    for (uint32_t slot = 1; slot < 6; ++slot)
        room.Add({.uid = 100 + slot, .name = "Guest", .slot = slot, .isReady = slot > 2});
    room.Enter();
    room.servers.Game.Forget();
    room.Send(319, BodyWriter().U32(101).U8(1));
    EXPECT_TRUE(room.Heard(444).empty());
    room.Send(319, BodyWriter().U32(102).U8(1));
    // The first of the two missing guests causes no request; the second causes a single one.
    EXPECT_EQ(room.Heard(444), std::vector<std::vector<uint8_t>>{{15}});
}
