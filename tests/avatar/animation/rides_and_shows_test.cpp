/*
 * Plays through rides that several avatars share, and through the rare show that an aura brings
 * on. For the rides, Mount and Dismount go through the room's sequence: tell the riders, wait
 * until their clips are ready, link the bodies, start the idles. For the shows, Appear lets an
 * avatar enter quietly and then hands it the same look again with the show switched on. Several
 * tests compare the number of loaded bundles before and after, so a clip that isn't released makes
 * them fail.
 */
#include "animation_bench.h"
#include "avatar/animation/animation_manager.h"
#include "core/rules/custom_function_looks.h"
#include "core/waiting/busy.h"
#include "data/catalogue/small_item_records.h"
#include "net/request/net_loading.h"
#include "platform/device/text.h"
#include "platform/render/texture.h"
#include "platform/stage/renderer.h"
#include "platform/template/templates.h"

class SharedRides : public AnimationBench {
protected:
    // These two do what the room does when the server tells of a ride.
    void Mount(const Actor& master, const Actor& passenger, uint32_t seat) {
        // Call it for the master's ride as he wears it, once for each passenger. Seat 1 is the
        // master's, so passengers start at 2.
        std::string ride = master.info.m_DualRideAni;
        bool isMulti = AnimationManager::IsMultiRide(ride);
        master.ctrl.MultiRide_Master(passenger.ani, ride, false, nullptr, isMulti ? seat : 0);
        passenger.ctrl.DualRide_Slave(master.info.Object(), ride, false, seat);
        UntilReady({&master, &passenger});
        std::vector<std::string> links = Text::Split(master.info.GetRideInfo()->OnLink.str(), '|');
        // A ride for many lists its links by seat: the master takes entry 0 and seat 4 takes entry
        // 3. On a ride for two the master takes entry 1 and the passenger entry 2. A list that is
        // too short makes at() throw.
        master.rnd.LinkOnSlaveObject(links.at(isMulti ? 0 : 1), nullptr);
        passenger.rnd.LinkOnSlaveObject(links.at(isMulti ? seat - 1 : 2), master.rnd.GetRideBody());
        // Both are restarted in the same step, after the links are made, so their clips run in
        // time with each other.
        for (const Actor* rider : {&master, &passenger}) rider->ani.PlayAni(AniState::IdleStart, true, true);
    }
    void Dismount(const Actor& rider, uint32_t seat, bool isAll = true) {
        // With isAll false, one seat is given up and the rider stays on: this is how the master is
        // told that a passenger leaves. With true, the rider himself is done with sharing, and his
        // link is undone too.
        rider.ctrl.DualRide_Unload(seat, isAll);
        UntilReady({&rider});
        if (isAll) rider.rnd.LinkOnSlaveObject("", nullptr);
        bench.Step();
    }
    void UntilReady(std::vector<const Actor*> riders) {
        bench.StepUntil([&] {
            return std::ranges::none_of(riders, [](const Actor* rider) {
                return rider->ani.DualRideAniLoading || rider->ani.m_nowChangingAnimation;
            });
        });
    }
    // Looks up the rows of M1 whoever the rider is. A comparison with another figure's clip
    // therefore needs tables in which both use the same one.
    static std::string ClipOf(const char* table, DualRideAniType role, const char* slot) {
        return AnimationManager::GetMultiAniListForTable(table, FIGURE::M1, role).at(slot)->ABInfo->AssetName;
    }
};

TEST_F(SharedRides, TwoRideATandemAndGetOff) {
    Actor master = Enter(Wearing({"tandem"})), passenger = Enter(UsualLook(FIGURE::F2), {2, 0, 0});
    size_t bundles = BundleCount();
    Mount(master, passenger, 2);
    EXPECT_TRUE(master.ani.m_isDual && passenger.ani.m_isDual);
    EXPECT_EQ(passenger.Clip("Walk"), ClipOf("anitable_drtandem", DualRideAniType::SLAVE, "Walk"));
    master.ctrl.SetDir({-1, 0, -0.5f});
    master.ctrl.StartWalk(true);
    bench.StepSeconds(1.5);
    EXPECT_EQ(passenger.State(), "Walk");
    Save("tandem");

    Dismount(master, 1);
    Dismount(passenger, 2);
    EXPECT_EQ(master.Clip("Walk"), ClipOf("anitable_drtandem", DualRideAniType::SOLO, "Walk"));
    // Nobody told the master to stop, so he walks on alone, now with the clips for a single rider.
    bench.StepUntil([&] { return master.State() == "Walk"; });
    EXPECT_EQ(passenger.Clip("Stand1"), "stand1");
    EXPECT_TRUE(passenger.Idles() && passenger.IsOnItsFeet());
    EXPECT_FALSE(master.ani.m_isDual || passenger.info.m_isDualRideSlave);
    EXPECT_EQ(BundleCount(), bundles);
}

TEST_F(SharedRides, SixRideABusAndOneGetsOff) {
    std::vector<Actor> riders{{Add(Wearing({"mtr"}))}};
    for (FIGURE figure : std::span(FIGURES).subspan(1)) riders.push_back({Add(UsualLook(figure))});
    Settle();
    // Seat n belongs to riders[n - 1]. The driver is told anew for each passenger, and his own
    // clips must survive the repetition.
    for (uint32_t seat = 2; seat <= 6; ++seat) Mount(riders[0], riders[seat - 1], seat);
    riders[0].ctrl.SetDir({-1, 0, -0.6f});
    riders[0].ctrl.StartWalk(true);
    bench.StepSeconds(1);
    for (const Actor& rider : riders) EXPECT_EQ(rider.State(), "Walk");
    EXPECT_EQ(riders[0].Clip("Walk"), "bus_drive");
    EXPECT_EQ(riders[5].Clip("Walk"), "bus_sway");
    // The lamps are the bus's face: the texture on their own material changes with what the bus
    // does, bright when it drives and blinking some time after it stops.
    Ref<Renderer> lamps = riders[0].rnd.GetRideBody()->FindDeep("Lamps")->Get<Renderer>();
    auto faceOfBus = [&] { return lamps->OwnMaterial()->MainTexture()->Name(); };
    EXPECT_EQ(faceOfBus(), "bright");
    Film({0, 1, 0}, 3.8f);
    Save("bus");
    riders[0].ctrl.StartWalk(false);
    bench.StepUntil([&] { return faceOfBus() == "blink"; });

    // Seat 4 is riders[3]. The driver gives up the seat first, then the passenger gets off; the
    // one in seat 5 must go on riding.
    Dismount(riders[0], 4, false);
    Dismount(riders[3], 4);
    riders[0].ctrl.StartWalk(true);
    bench.StepSeconds(1);
    EXPECT_TRUE(riders[3].Idles() && riders[3].IsOnItsFeet());
    EXPECT_EQ(riders[4].State(), "Walk");
}

TEST_F(SharedRides, APassengersOwnRideStaysOutOfSightUntilHeGetsOff) {
    Actor master = Enter(Wearing({"tandem"})), passenger = Enter(Wearing({"scooter"}));
    std::string onScooter = passenger.Clip("Stand1");
    Mount(master, passenger, 2);
    // Ending an emote and starting to walk are moments at which a hidden ride may come back. The
    // passenger's scooter must stay hidden through both, as he sits on the tandem.
    passenger.ani.ForceEndemotion();
    master.ctrl.StartWalk(true);
    EXPECT_FALSE(passenger.rnd.GetRideBody()->IsActive());
    Dismount(passenger, 2);
    EXPECT_TRUE(passenger.rnd.GetRideBody()->IsActive());
    EXPECT_EQ(passenger.Clip("Stand1"), onScooter);
}

TEST_F(SharedRides, APassengersSpinnerIsGivenBackOnceHoweverHisBuildEnds) {
    Actor passenger = Enter();
    Templates::Create("Prefab/NetLoading_UI");
    Ref<NetLoading> spinner = NetLoading::Inst();
    // Holds one count throughout, so a build that gives back too much shows as 0 and one that
    // gives back too little as 2.
    Busy somebodyElses = Busy::Spinner();
    auto board = [&] { passenger.ani.SetDualRideAni_Slave("anitable_mtrbus", DualRideAniType::SLOT6, 6); };
    board();
    board();
    // One for the other holder and one for the passenger: boarding again while the first build is
    // under way adds nothing. The build then ends in three ways, by finishing, by getting off
    // early and by the avatar's destruction, and each must lead back to 1.
    EXPECT_EQ(spinner->GetLoadingCount(), 2);
    UntilReady({&passenger});
    EXPECT_EQ(spinner->GetLoadingCount(), 1);
    board();
    passenger.ani.UnloadDualRideAni(6, true);
    EXPECT_EQ(spinner->GetLoadingCount(), 1);
    board();
    Scene::Destroy(passenger.info.Object());
    bench.Step();
    EXPECT_EQ(spinner->GetLoadingCount(), 1);
}

TEST_F(SharedRides, ThoseWhoShareARideIdleInOrder) {
    auto& rows =
        BinaryDataReader::dicDualRideItemAniTable.at("anitable_mtrbus").at(FIGURE::M1).at(DualRideAniType::SLOT3);
    // Adds the two idles to the passenger's slot, borrowed from the normal ones. Riders in one
    // vehicle have to go through them in a fixed order and begin again after the third.
    for (const char* slot : {"Stand2", "Stand3"}) rows[slot] = AnimationManager::GetNormalAniInfo(FIGURE::M1, slot);
    Actor passenger = Enter();
    auto heard = passenger.Listen();
    passenger.ani.SetDualRideAni_Slave("anitable_mtrbus", DualRideAniType::SLOT3, 3);
    UntilReady({&passenger});
    bench.StepSeconds(17);
    EXPECT_THAT(*heard, testing::ElementsAre("Stand1", "Stand2", "Stand3", "Stand1", "Stand2"));
}

// ---- Rare shows

class RareShows : public AnimationBench {
protected:
    RareShows() {
        // Makes the show take off whatever sits where the party hat does, so that the tests can
        // watch the hat vanish and return.
        for (const auto& row : AnimationManager::GetRareAniListForTable("anitable_moonaura", FIGURE::F2))
            row->RemoveAccType = Accessory("party_hat").Type;
    }
    Actor Appear() {
        Actor actor = Enter(look);
        // Counted after entering but before the show, so the show's own clips are not part of the
        // figure.
        bundles = BundleCount();
        CustomFunction::InputCharInfo(actor.info, look, true);
        bench.StepUntil([&] { return actor.ani.isPlayRareAni; });
        return actor;
    }
    static bool ShowsHat(const Actor& actor) { return actor.rnd.GetObj(Accessory("party_hat").Type)->IsActive(); }

    FigureChar look = Wearing({"moon_aura", "party_hat"}, FIGURE::F2);
    size_t bundles = 0;
};

TEST_F(RareShows, TheShowHidesAnAccessoryAndLeavesNothing) {
    Actor actor = Appear();
    EXPECT_EQ(actor.State(), "Rare");
    EXPECT_EQ(actor.Clip("Rare"), "moon_show");
    EXPECT_FALSE(ShowsHat(actor));
    // An emote asked for through the control during the show is dropped, whereas PlayEmotion in
    // the next test ends the show.
    actor.ctrl.SetEmotion_Single(1, "");
    EXPECT_TRUE(actor.ani.isEndEmotion);
    bench.StepSeconds(1.5);
    Save("rare_show");
    // 1.5 seconds have been stepped since the show began, so it lasts about four in all.
    EXPECT_NEAR(SecondsUntil([&] { return !actor.ani.isPlayRareAni_2; }), 2.5, FEW_FRAMES);
    bench.Step();
    EXPECT_TRUE(ShowsHat(actor));
    EXPECT_TRUE(actor.Idles());
    EXPECT_EQ(BundleCount(), bundles);
}

TEST_F(RareShows, AChangeOfLookOrAnEmoteEndsItProperly) {
    for (bool changesLook : {true, false}) {
        Actor actor = Appear();
        bench.StepSeconds(1);
        if (changesLook)
            CustomFunction::InputCharInfo(actor.info, look, false);
        else
            actor.ani.PlayEmotion("Hello");
        // Checked without a step in between: either way of ending the show must bring the hat back
        // within the call itself.
        EXPECT_TRUE(ShowsHat(actor));
        EXPECT_FALSE(actor.info.IsRareAni());
        bench.StepUntil([&] { return actor.ani.isEndEmotion && actor.Idles(); });
    }
}

TEST_F(RareShows, OneWithoutRowsIsPassedOver) {
    Accessory("moon_aura").AniFilename = "lost";
    // Listening starts before the avatar has settled, so a show state would be heard. With no rows
    // under the name, a single standing state is all that may come.
    Actor actor{Add(look)};
    auto heard = actor.Listen();
    CustomFunction::InputCharInfo(actor.info, look, true);
    Settle();
    EXPECT_THAT(*heard, testing::ElementsAre(testing::StartsWith("Stand")));
}
