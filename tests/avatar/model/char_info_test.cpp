/*
 * Dresses one avatar on a bench and checks what is shown, hidden, announced and recorded after
 * each change. A change updates the avatar's records at once, while the visible parts follow
 * through loading, so tests settle the stage before they look at parts and look at the hidden
 * state both before and after. The accessories and sets come from the shared ItemManager, and
 * several tests write to those records before they dress the avatar.
 */
#include "avatar/model/char_info.h"

#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_looks.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "support/avatar_bench.h"
#include "support/heard.h"

class Dressing : public testing::Test {
protected:
    static constexpr int HAT = 2001, GLASSES = 2004, SCOOTER = 2032, TANDEM = 2033, HEART_BALLOON = 6002;

    Dressing() { stage.Settle(); }
    static AccessoryInfo* Accessory(int id) { return ItemManager::Item()->GetAccItem(id); }
    bool IsHidden() const { return Layers::Name(avatar.Object().Layer()) == "HIDEMASK"; }
    // The parts that are seen, by their first letters.
    std::string ShownParts() const {
        std::string shown = avatar.GetCharRnd()->GetfaceObject() ? "f" : "";
        // The face is index 0 and was asked for above, so the loop starts at 1. The letters have
        // to stay in the order of BODY_PARTS; a part that a set covers just leaves its letter out.
        for (size_t i = 1; i < BODY_PARTS.size(); ++i)
            if (avatar.GetCharRnd()->GetObj(BODY_PARTS[i])) shown += "fhtps"[i];
        return shown;
    }
    // Two sets of the figure, as these kinds.
    static std::array<int, 2> Sets(SET_TYPE first, SET_TYPE second) {
        std::vector<SetInfo*> sets;
        for (const auto& [id, set] : ItemManager::Item()->GetSetItem())
            if (set->Figure == FIGURE::M1) sets.push_back(set.get());
        // The kinds are written into the catalogue's own records, and at() throws if the figure
        // has fewer than two sets.
        sets.at(0)->Type = first;
        sets.at(1)->Type = second;
        return {sets[0]->ID, sets[1]->ID};
    }

    AvatarBench stage;
    FigureChar look = AvatarBench::UsualLook(FIGURE::M1);
    CharInfo& avatar = stage.Add(look);
};

TEST_F(Dressing, ASetHidesWhatItCoversAndGivesItBack) {
    auto [hood, overall] = Sets(SET_TYPE::HAIR_TOP, SET_TYPE::TOP_BOTTOM_SHOES);
    avatar.SetSet(hood);
    // Hair chosen under a hood is remembered but not shown, and it has to appear once the next set
    // leaves the head free.
    avatar.SetHair(1202);
    stage.Settle();
    EXPECT_EQ(ShownParts(), "fps");

    avatar.SetSet(overall);
    stage.Settle();
    EXPECT_EQ(ShownParts(), "fh");
    EXPECT_EQ(avatar.GetCharRnd()->GetObj(PARTS_TYPE::PART_HAIR)->Name().find("m1_hair_02"), 0u);

    // Both calls come before the stage settles, so the unknown set and the removal overlap in
    // loading.
    avatar.SetSet(999'999);
    avatar.SetSet(-1);
    stage.Settle();
    EXPECT_EQ(ShownParts(), "fhtps") << "an unknown set in between must not keep the old one on";
}

TEST_F(Dressing, OnlyChangesThatNeedNewMotionsHideTheAvatar) {
    Heard shown(EventHub::OnCharLoadComplate);
    // The same look again has nothing to load, so the avatar does not even count as loading.
    avatar.SetEquip(look, false, false);
    EXPECT_FALSE(avatar.NowLoading());

    // A hat and another part go onto the motions the avatar already has, so it stays visible and
    // no completion is announced. Its height reads 0 until the hat has been loaded.
    look.AddAcc(HAT);
    look.SetPart(1302);
    avatar.SetEquip(look, false, false);
    EXPECT_FALSE(IsHidden());
    EXPECT_EQ(avatar.MaxHeight(), 0);
    stage.Settle();
    EXPECT_GT(avatar.MaxHeight(), CustomFunction::GetDefaultHeadHeight(FIGURE::M1));
    EXPECT_EQ(shown.Count(), 0);

    // The scooter brings motions of its own. The avatar is hidden until they are there, and then
    // the completion is announced once.
    look.AddAcc(SCOOTER);
    avatar.SetEquip(look, false, false);
    EXPECT_TRUE(IsHidden());
    stage.Settle();
    EXPECT_FALSE(IsHidden());
    EXPECT_EQ(shown.Count(), 1);

    avatar.SetEquip(look, false, true);
    EXPECT_TRUE(IsHidden()) << "a reset builds everything anew";
    stage.Settle();
    EXPECT_TRUE(CustomFunction::CheckEqual(avatar.GetFigureChar(), look));
    EXPECT_EQ(ShownParts(), "fhtps");
}

TEST_F(Dressing, TheRideSetsThePaceAlsoWhenAnotherChangeCutsIn) {
    Accessory(SCOOTER)->SpeedRate = 1.75f;
    auto pace = [&] { return avatar.Object().Get<CharCtrl>()->m_speedRate; };
    FigureChar riding = AvatarBench::UsualLook(FIGURE::F3);
    riding.AddAcc(SCOOTER);
    avatar.SetEquip(riding, false, false);
    // The second look comes in before the first has settled, and the pace of the scooter must not
    // get lost with the load that was cut off.
    riding.AddAcc(HAT);
    avatar.SetEquip(riding, false, false);
    stage.Settle();
    EXPECT_EQ(pace(), 1.75f);
    EXPECT_TRUE(avatar.IsKid());

    // In this state the ride is left off although the look still contains it.
    avatar.isQuizTabeState = true;
    avatar.SetEquip(riding, false, false);
    stage.Settle();
    EXPECT_FALSE(avatar.IsRide());
    avatar.isQuizTabeState = false;
    avatar.SetEquip(look, false, false);
    stage.Settle();
    EXPECT_EQ(pace(), 1);
}

TEST_F(Dressing, AccessoriesKeepTheirBooks) {
    Heard changes(EventHub::OnChangeAcc);
    Accessory(HAT)->Front_Fix = Accessory(GLASSES)->Front_Fix = true;
    // Six calls make five announcements, because the second HAT changes nothing. The tandem comes
    // last and takes the scooter's place as the current ride.
    for (int id : {HAT, HAT, GLASSES, HEART_BALLOON, SCOOTER, TANDEM}) avatar.AddAcc(Accessory(id));
    EXPECT_EQ(changes.Count(), 5);
    EXPECT_EQ(avatar.SpeechBalloonID, 2);
    EXPECT_EQ(avatar.GetCurrentRideID(), TANDEM);
    EXPECT_TRUE(avatar.m_isDualRide);
    stage.Settle();
    EXPECT_FALSE(avatar.GetCharRnd()->GetObj(ACCESSORY_TYPE::RIDING));

    // The glasses also fix the face to the front, so the flag must outlast the hat. Removing
    // everything then clears it together with the ride.
    avatar.RemoveAcc(Accessory(HAT));
    EXPECT_TRUE(avatar.isFrontFixAcc);
    avatar.RemoveAcc();
    EXPECT_FALSE(avatar.isFrontFixAcc || avatar.IsRide() || avatar.m_isDualRide);
}

TEST_F(Dressing, AFigureWithoutASkeletonBlocksNobody) {
    // This look has no parts at all, and settling still has to come to an end and leave the avatar
    // ready for the next look.
    avatar.SetEquip(FigureChar{.m_Figure = FIGURE::F1}, false, false);
    EXPECT_TRUE(stage.Settle());
    avatar.SetEquip(look, false, false);
    stage.Settle();
    EXPECT_EQ(ShownParts(), "fhtps");
}

TEST_F(Dressing, CarriesABoxUntilItsItemsHaveComeOrFailed) {
    AccessoryInfo& glasses = *Accessory(GLASSES);
    glasses.SetPath("/quaveram/(os)/acc/lost_in_the_post");
    // The errors are announced to the bench before the loading that causes them starts.
    for (int load = 0; load < 4; ++load) stage.bench.ExpectError("lost_in_the_post");
    look.AddAcc(HAT);
    look.AddAcc(glasses);
    // The look is held back as a whole: even the hat, which can be loaded, is not on yet while the
    // box is carried.
    CustomFunction::InputChar(avatar, look, false);
    EXPECT_TRUE(avatar.Delivery);
    EXPECT_FALSE(avatar.GetAcc(HAT));

    // The glasses never come, and that must not keep the hat or the body from being shown.
    stage.Settle();
    EXPECT_FALSE(IsHidden());
    EXPECT_TRUE(avatar.GetCharRnd()->GetObj(Accessory(HAT)->Type));
    EXPECT_EQ(ShownParts(), "fhtps");
}

TEST_F(Dressing, ALookThatWaitedForDownloadsDoesNotOvertakeANewerOne) {
    FigureChar withHat = look;
    withHat.AddAcc(HAT);
    CustomFunction::InputChar(avatar, withHat, false);
    // The plain look is put on while the one with the hat still waits. When the download is
    // complete, the waiting look is out of date and has to be dropped.
    avatar.SetEquip(look, false, false);
    stage.bench.StepUntil([] { return MyAssetBundleManager::Inst()->CheckDownloaded(Accessory(HAT)->ABInfo); });
    stage.Settle();
    EXPECT_FALSE(avatar.GetAcc(HAT));
}

TEST_F(Dressing, TitlesReadAsOnePhrase) {
    struct Case {
        std::array<int, 3> ids;
        const char* text;
    };
    // The last title gives its second word and those before it their first, each in its own
    // colour: title 1 is "Bird" alone but "Early" in front of title 4. A zero in first place
    // empties the phrase, and the unknown 999 counts as absent, so title 1 is the last again.
    for (const Case& it : {Case{{1, 0, 0}, "[0d49ff]Bird"}, Case{{1, 4, 0}, "[0d49ff]Early [e52222]Head"},
                           Case{{4, 3, 8}, "[e52222]Sleepy [0d49ff]Golden [0d49ff]DJ"}, Case{{0, 7, 9}, ""},
                           Case{{1, 999, 0}, "[0d49ff]Bird"}}) {
        avatar.SetTitleID(it.ids[0], it.ids[1], it.ids[2]);
        EXPECT_EQ(avatar.m_TitleString, it.text);
    }
}
