/*
 * Checks the lookups that turn a tempo, a ride, a couple pose or an item into the animations to
 * play. The dance tests load a DanceTable component for a tempo and a mode and then query it,
 * while the others call static choosers or build a ControllerPlan. A plan is judged by its clips
 * in loading order and by the motions recorded beside them. Expected rows come from the static
 * tables of BinaryDataReader, and some tests change those tables first, so such a change has to
 * stand before the call that reads it.
 */
#include "animation_bench.h"
#include "avatar/animation/animation_manager.h"
#include "avatar/animation/controllers/controller_plan.h"
#include "avatar/animation/controllers/item_motions.h"
#include "avatar/animation/couples/couple_ani_manager.h"
#include "avatar/animation/dance_table.h"
#include "avatar/animation/driver/shared_ride.h"
#include "core/rules/game_mode.h"
#include "room/room_records.h"

using testing::ElementsAre;
using testing::IsEmpty;

class MotionTables : public AnimationBench {
protected:
    // Flattens a plan to "slot=asset" strings in clip order, so a comparison covers the order too,
    // and a slot that is loaded twice shows up twice.
    static std::vector<std::string> Loads(const ControllerPlan& plan) {
        std::vector<std::string> loads;
        for (const ControllerPlan::Clip& clip : plan.clips)
            loads.push_back(clip.slot + "=" + clip.address->AssetName.str());
        return loads;
    }
    // ListOf("wand", {"Walk"}) maps Walk to "m1wand_Walk". The m1 prefix is fixed, so the lists go
    // with plans for FIGURE::M1.
    static AnimationList ListOf(const std::string& family, std::initializer_list<const char*> slots) {
        AnimationList list;
        for (const char* slot : slots) list[slot] = "m1" + family + "_" + slot;
        return list;
    }
};

TEST_F(MotionTables, TheTempoChoosesTheBandWithItsUpperLimitIncluded) {
    DanceTable& dances = Scene::Create("Dances").Add<DanceTable>();
    // Nothing has been loaded yet, and the lookup has to answer with nothing instead of failing.
    EXPECT_FALSE(dances.GetDance(DANCETYPE::DANCE1, 0));
    // A limit belongs to the band below it: 80 is still band 0 and 80.5 is band 1, just as 168 is
    // band 4 and 168.01 is band 5.
    for (auto [bpm, band] :
         {std::pair{0.f, 0}, {80, 0}, {80.5f, 1}, {96, 1}, {116, 2}, {141, 3}, {168, 4}, {168.01f, 5}}) {
        dances.LoadTable(bpm, GAMEMODE::INDIVIDUAL_CLASSIC);
        const auto& expected = BinaryDataReader::dicDanceTables[size_t(band)].at(DANCETYPE::DANCE1);
        EXPECT_EQ(dances.GetDance(DANCETYPE::DANCE1, 1), expected[1]) << bpm;
        // An index equal to the number of dances comes round to entry 0, so with n dances index n
        // gives the first one again.
        EXPECT_EQ(dances.GetDance(DANCETYPE::DANCE1, dances.DanceCount(DANCETYPE::DANCE1)), expected[0]) << bpm;
    }
    EXPECT_FALSE(dances.GetDance(DANCETYPE::BOMB, 0));
    EXPECT_EQ(dances.GetReadyDance(DANCETYPE::READY, 0, GENDER::FEMALE),
              BinaryDataReader::dicFemaleDance.at(DANCETYPE::READY)[0]);
    // The table is keyed in lower case and the lookup lowers its argument, which is why "TwIsT"
    // finds "twist". A name without an entry has length 0.
    BinaryDataReader::dicDanceLengthList["twist"] = 3.5f;
    EXPECT_EQ(dances.GetDanceLength("TwIsT"), 3.5f);
    EXPECT_EQ(dances.GetDanceLength("unknown"), 0);
}

TEST_F(MotionTables, AModeWithoutDancesOfItsOwnKeepsThoseThatWereLoaded) {
    DanceTable& dances = Scene::Create("Dances").Add<DanceTable>();
    dances.LoadTable(120, GAMEMODE::ROTATION_BOMB_BUBBLE);
    EXPECT_TRUE(dances.GetAddDance(DANCETYPE::BOMB, FIGURE::M1));
    // Neither this load nor the one by mode alone brings additional dances, so the BOMB entry from
    // the first load has to be there still.
    dances.LoadTable(120, GAMEMODE::INDIVIDUAL_CLASSIC);
    dances.LoadTable(GAMEMODE::QUIZ_KING);
    EXPECT_TRUE(dances.GetAddDance(DANCETYPE::BOMB, FIGURE::M1));
    // This mode has additional dances of its own, and they replace the earlier ones instead of
    // joining them: BOMB goes and LG_Win is found.
    dances.LoadTable(GAMEMODE::QUIZ_ZOO_GOLD);
    EXPECT_FALSE(dances.GetAddDance(DANCETYPE::BOMB, FIGURE::M1));
    EXPECT_TRUE(dances.GetAddDance(DANCETYPE::LG_Win, FIGURE::M1));
}

TEST_F(MotionTables, RolesOnARideChooseRowsAndFaces) {
    using enum DualRideAniType;
    // The role is what the avatar asks with, and rows is the key whose entry it should be given;
    // the two differ where a table has numbered slots instead of roles.
    struct Case {
        const char* table;
        DualRideAniType role, rows;
        const char* faces;
    };
    // The tandem table is read by the role itself. In the bus table MASTER_KID reads SLOT1 and
    // SLAVE reads SLOT2, while a role that is already a slot, such as SLOT4, stays as it is.
    for (const Case& c : {Case{"anitable_drtandem", SOLO, SOLO, "drtandem_solo_"},
                          {"anitable_drtandem", SLAVE_KID, SLAVE_KID, "drtandem_slave_kid_"},
                          {"anitable_mtrbus", MASTER_KID, SLOT1, "mtrbus_slot1_"},
                          {"anitable_mtrbus", SLAVE, SLOT2, "mtrbus_slot2_"},
                          {"anitable_mtrbus", SLOT4, SLOT4, "mtrbus_slot4_"}}) {
        EXPECT_TRUE(AnimationManager::GetDualAniListForTable(c.table, FIGURE::F2, c.role) ==
                    BinaryDataReader::dicDualRideItemAniTable.at(c.table).at(FIGURE::F2).at(c.rows))
            << c.faces;
        EXPECT_EQ(SharedRide::FacePrefix(c.table, c.role), c.faces);
    }
}

TEST_F(MotionTables, AClipsNameLosesItsFigure) {
    // Indexing creates the entry if there is none, and its key is enough for "drhorse" to resolve
    // to "sht_drhorse". "drpony" has no such partner and keeps its name.
    BinaryDataReader::dicDualRideItemAniTable["sht_drhorse"];
    // "F2Bunny" loses two characters and its capital, "mbunny" only one. "dream" loses its d
    // although it begins like "drpony", and in "xxm3y" the two leading letters go while the m3
    // behind them stays.
    for (auto [clip, family] : {std::pair{"F2Bunny", "bunny"},
                                {"mbunny", "bunny"},
                                {"drhorse", "sht_drhorse"},
                                {"drpony", "drpony"},
                                {"dream", "ream"},
                                {"xxm3y", "m3y"}})
        EXPECT_EQ(ItemMotions::GetTableName(clip), family);
}

TEST_F(MotionTables, APoseThatBothSidesShareWinsIfItServesThePartner) {
    auto shared = std::make_shared<CouplePoseAniInfo>();
    // The shared pose serves M3 and M4 only. A partner of M4 therefore gets the ST key, while M1
    // falls back to a one-sided key, S or T according to the last argument. A pose number that is
    // not in the table gives an empty key.
    shared->TargetFigure = {FIGURE::M3, FIGURE::M4};
    BinaryDataReader::dicCoupleposeList["3_ST_FORM_01_FEMALE"] = {shared};
    EXPECT_EQ(CoupleAniManager::ChooseKey(3, FIGURE::F2, FIGURE::M4, true), "3_ST_FORM_01_FEMALE");
    EXPECT_EQ(CoupleAniManager::ChooseKey(3, FIGURE::F2, FIGURE::M1, true), "3_S_FORM_01_FEMALE");
    EXPECT_EQ(CoupleAniManager::ChooseKey(3, FIGURE::F2, FIGURE::M1, false), "3_T_FORM_01_FEMALE");
    EXPECT_EQ(CoupleAniManager::ChooseKey(99, FIGURE::F2, FIGURE::M1, false), "");
}

TEST_F(MotionTables, AVipStageFillsTheIdlesWithItsLastName) {
    // The bar separates two names for three idle slots: Wait takes Stand1, ShopIdle takes Stand2,
    // and as the last name it is repeated in Stand3.
    ControllerPlan plan = ControllerPlan::VipRoom(FIGURE::M1, {.Animation_Idle = "Wait|ShopIdle"});
    EXPECT_THAT(Loads(plan),
                ElementsAre("Stand1=wait", "Stand2=shop_idle", "Stand3=shop_idle", "Walk=walk", "Wait=wait"));
    // Two slots hold this clip, and the name has to lead to the first of them.
    EXPECT_EQ(plan.motions.StateOf("ShopIdle"), "Stand2");
}

TEST_F(MotionTables, ItemsReplaceTheSlotsThatTheyName) {
    const CharInfo& avatar = Enter().info;
    auto plan = [&](AnimationOrder order, const AnimationList& list, bool hasActionItem = false) {
        return ControllerPlan::Item(FIGURE::M1, {order, list, hasActionItem}, avatar, nullptr);
    };
    // The list names no idle, so the ordinary stands, walk and wait are all loaded, and Walk then
    // comes a second time at the end.
    ControllerPlan walkOnly = plan(AnimationOrder::Acc_Wing, ListOf("wand", {"Walk"}));
    EXPECT_THAT(Loads(walkOnly),
                ElementsAre("Stand1=stand1", "Stand2=stand2", "Stand3=stand3", "Walk=walk", "Wait=wait", "Walk=walk"));
    EXPECT_EQ(walkOnly.motions.idles.size(), 3u);
    EXPECT_FALSE(walkOnly.motions.walk);

    // Stand2 is not named and so is not loaded at all, unlike in the plan above, because this list
    // does bring idles.
    AnimationList wand = ListOf("wand", {"Stand1", "Stand3", "SpecialEmotion"});
    EXPECT_THAT(Loads(plan(AnimationOrder::Acc_Hand, wand)),
                ElementsAre("Stand1=wand_hold", "Stand3=stand3", "SpecialEmotion=wand_cast"));
    // The same list worn as a ride leaves the special emotion out.
    EXPECT_THAT(Loads(plan(AnimationOrder::Acc_Ride, wand)), ElementsAre("Stand1=wand_hold", "Stand3=stand3"));
    // A family whose names lead to no clips must end in exactly the plain plan, not in a plan with
    // empty slots.
    EXPECT_EQ(Loads(plan(AnimationOrder::Acc_Hand, ListOf("lost", {"Stand1", "Walk"}))),
              Loads(ControllerPlan::Normal(FIGURE::M1)));

    // With an action item the plan gets a second set of slots, prefixed with Action, beside the
    // list's own Stand1.
    AnimationList idleOnly = ListOf("wand", {"Stand1"});
    EXPECT_THAT(Loads(plan(AnimationOrder::Acc_Hand, idleOnly, true)),
                ElementsAre("Stand1=wand_hold", "ActionStand1=wand_conduct", "ActionStand2=wand_hold",
                            "ActionWalk=wand_skip", "ActionSpecialEmotion=bow"));
    // One missing row turns the whole Action set back to ordinary clips, not just its own slot:
    // ActionStand2 changes from wand_hold to stand2, ActionWalk from wand_skip to walk, and
    // ActionSpecialEmotion disappears.
    BinaryDataReader::dicItemAniTable.at("anitable_wand").at(FIGURE::M1).erase("ActionStand1");
    EXPECT_THAT(Loads(plan(AnimationOrder::Acc_Hand, idleOnly, true)),
                ElementsAre("Stand1=wand_hold", "ActionStand1=stand1", "ActionStand2=stand2", "ActionStand3=stand3",
                            "ActionWalk=walk"));
}

TEST_F(MotionTables, ABoardGamePassesOverAnIdleThatTheFigureLacks) {
    // The gap must not shift the idles that follow it: QZ_Stand3 still maps to Stand3 and does not
    // move up to Stand2.
    BinaryDataReader::dicEmotionAnimationTable.at(FIGURE::F3).erase("QZ_Stand2");
    ControllerPlan plan = ControllerPlan::BoardGame(FIGURE::F3);
    EXPECT_EQ(plan.motions.idles.size(), 2u);
    EXPECT_EQ(plan.motions.statesByName,
              (std::map<std::string, std::string>{{"QZ_Stand1", "Stand1"}, {"QZ_Stand3", "Stand3"}}));
    // A figure without motions gives an empty plan instead of an error.
    EXPECT_THAT(Loads(ControllerPlan::Normal(FIGURE::F1)), IsEmpty());
}
