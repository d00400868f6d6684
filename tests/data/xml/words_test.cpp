/*
 * Feeds words from table cells to the XmlIO converters and compares the enum values, flags and
 * heights they give back. The converters differ in whether case matters, whether digits are taken
 * and what an unknown word becomes, so accepted spellings stand beside near misses. Where a
 * conversion should also complain, a Logged object gathers the messages while it lives, and the
 * test compares them after the calls. The preload answer depends on a PlayerInfo in the scene as
 * well, so that test clears the engine around itself.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "avatar/animation/animation_types.h"
#include "avatar/model/look_types.h"
#include "avatar/model/player_info.h"
#include "data/catalogue/item_types.h"
#include "data/xml/xml_io.h"
#include "lobby/rooms/rotation_game_mode.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "play/stage_records.h"

using testing::ElementsAre;

namespace {

// What the log was told while it lives.
struct Logged {
    // Declared before id, since members are initialised in this order and the listener writes into
    // it.
    std::vector<std::string> texts;
    // The listener holds this, so a Logged must stay where it was built: a copy would share the id
    // and remove it a second time.
    int id = Log::AddListener([this](const std::string& text, const std::string&, Log::Kind kind) {
        // Info messages are dropped, so empty texts mean that no other kind was logged, not that
        // the log was silent.
        if (kind != Log::Kind::Info) texts.push_back(text);
    });
    ~Logged() { Log::RemoveListener(id); }
};

}  // namespace

TEST(XmlWords, ATextMayBeReplacedInItsPlace) {
    std::string text = "a,b";
    // Source and target are the same string here. The result tells whether something was replaced:
    // true for "a,b", then false, as "ab" has no comma left.
    EXPECT_TRUE(XmlIO::ReplaceString(text, text, ",", ""));
    EXPECT_EQ(text, "ab");
    EXPECT_FALSE(XmlIO::ReplaceString(text, text, ",", ""));
}

TEST(XmlWords, StandForValues) {
    EXPECT_EQ(XmlIO::StringToFigure("m1"), FIGURE::M1);
    EXPECT_EQ(XmlIO::StringToFigure("Form_03_Female_T"), FIGURE::F4T);
    // Case is forgiven, as "m1" shows, but a leading space is not trimmed.
    EXPECT_EQ(XmlIO::StringToFigure(" M1"), FIGURE::NONE);
    EXPECT_EQ(XmlIO::StringToFigure("9"), FIGURE::NONE);
    EXPECT_TRUE(XmlIO::StringToBoolean("yes"));
    EXPECT_FALSE(XmlIO::StringToBoolean("on"));
    EXPECT_EQ(XmlIO::StringToTableType("set"), TABLE_TYPE::SET);
    // Digits work too, but not every number has a type: 126 is known, 53 ends as NONE.
    EXPECT_EQ(XmlIO::StringToTableType("126"), TABLE_TYPE::DISCOUNT_COUPON_ALL);
    EXPECT_EQ(XmlIO::StringToTableType("GENERAL"), TABLE_TYPE::NONE);
    EXPECT_EQ(XmlIO::StringToTableType("53"), TABLE_TYPE::NONE);
    EXPECT_EQ(XmlIO::StringToGender("male"), GENDER::NONE);
    EXPECT_EQ(XmlIO::StringToGender("3"), GENDER::FEMALE);
    EXPECT_EQ(XmlIO::IntToGender(0), GENDER::FEMALE);
    EXPECT_EQ(XmlIO::StringToPriceType("gold"), PRICE_TYPE::CASH);
    // Compares the number behind the enum, so renumbering PRICE_TYPE breaks this even if its names
    // stay.
    EXPECT_EQ(int(XmlIO::StringToPriceType("Thankyou")), 12);
    EXPECT_EQ(XmlIO::StringToBuyDate("A|B|C"), BUY_DATE::ABC);
    EXPECT_EQ(XmlIO::StringToBuyDate("all"), BUY_DATE::NONE);
    // The words of the table are not the names of the enum: "Item" gives Flower, and "Flower"
    // itself is unknown.
    EXPECT_EQ(XmlIO::GetCoupleType("Item"), COUPLE_TYPE::Flower);
    EXPECT_EQ(XmlIO::GetCoupleType("Flower"), COUPLE_TYPE::NONE);
    EXPECT_EQ(XmlIO::StringToDualRideAniType("master"), DualRideAniType::NONE);
    EXPECT_EQ(XmlIO::StringToDualRideAniType("Slot6"), DualRideAniType::SLOT6);
    EXPECT_EQ(XmlIO::StringToAniType("Ride_Idle"), ANITYPE::RIDE_IDLE);
    // Both functions return an ANITYPE but know different words, so the one accepted above is NONE
    // here.
    EXPECT_EQ(XmlIO::StringToEmotionType("Ride_Idle"), ANITYPE::NONE);
    EXPECT_EQ(XmlIO::StringToEmotionType("Emotion"), ANITYPE::EMOTION);
    // The fallback here is NORMAL, not a NONE as for the rotation mode below.
    EXPECT_EQ(XmlIO::GetStageType("zombie"), StageType::NORMAL);
    EXPECT_EQ(XmlIO::GetRotationMode("Team"), RotationGameMode::TEAM);
    EXPECT_EQ(XmlIO::GetRotationMode("zuzuland"), RotationGameMode::NONE);
}

TEST(XmlWords, AnUnknownConditionIsNotSoldAndLogged) {
    Logged log;
    EXPECT_EQ(XmlIO::StringToCondition("soldout"), ITEM_CONDITION::SOLDOUT);
    EXPECT_TRUE(log.texts.empty());
    // The result equals that of a real "soldout", so the log alone tells the two apart.
    EXPECT_EQ(XmlIO::StringToCondition("Basics"), ITEM_CONDITION::SOLDOUT);
    EXPECT_THAT(log.texts, ElementsAre(testing::HasSubstr("Basics")));
}

TEST(XmlWords, APlayerMayAskForAllDownloads) {
    Engine::Clear();
    EXPECT_TRUE(XmlIO::IsPreload("1"));
    EXPECT_FALSE(XmlIO::IsPreload(""));
    // The flag turns the answer for an empty cell to true, while an explicit "2" stays false.
    Scene::Create("PlayerInfo").Add<PlayerInfo>().ResourcesFullDownload = true;
    EXPECT_TRUE(XmlIO::IsPreload(""));
    EXPECT_FALSE(XmlIO::IsPreload("2"));
    // A PlayerInfo left behind would change what an empty cell means to later tests.
    Engine::Clear();
}

TEST(XmlWords, PlaceAnItem) {
    EXPECT_EQ(XmlIO::StringToPartsType("face"), PARTS_TYPE::PART_FACE);
    EXPECT_EQ(XmlIO::StringToPartsType(""), PARTS_TYPE::NONE);
    EXPECT_EQ(XmlIO::StringToCategory_Parts("f_head_long"), PARTS_CATEGORY::F_HEAD_LONG);
    EXPECT_EQ(XmlIO::StringToCategory_Parts("ALL"), PARTS_CATEGORY::NONE);
    EXPECT_EQ(XmlIO::StringToCategory_Acc("M_ACC_PET"), ACCESSORY_CATEGORY::M_ACC_PET);
    EXPECT_EQ(XmlIO::StringToCategory_Acc("F_ACC_TABLE"), ACCESSORY_CATEGORY::NONE);
    EXPECT_EQ(XmlIO::StringToAccType("Arm_Arm"), ACCESSORY_TYPE::ARM_ARM);
    // Case matters here, unlike for the parts above.
    EXPECT_EQ(XmlIO::StringToAccType("arm_arm"), ACCESSORY_TYPE::NONE);
    EXPECT_EQ(XmlIO::StringToAccType("MultiRiding"), ACCESSORY_TYPE::DUALRIDING);
    EXPECT_EQ(XmlIO::StringToSetType("1", "1", "1", "1", "1"), SET_TYPE::ALL);
    EXPECT_EQ(XmlIO::StringToSetType("1", "0", "1", "0", "0"), SET_TYPE::HAIR_TOP);
    // The five flags count as one combination: 1,0,1,0,0 is HAIR_TOP, but four ones match no set.
    EXPECT_EQ(XmlIO::StringToSetType("1", "1", "1", "1", "0"), SET_TYPE::NONE);
    EXPECT_EQ(XmlIO::StringToSetType("1", "0", " 1", "0", "0"), SET_TYPE::NONE);
    EXPECT_FLOAT_EQ(XmlIO::GetDefaultNametagHeight(FIGURE::M1), 0.514f);
    EXPECT_FLOAT_EQ(XmlIO::GetDefaultNametagHeight(FIGURE::M1, ACCESSORY_TYPE::HEAD_TOP), 0.63f);
    // HEAD_TOP lifts the tag from 0.514 to 0.63, a PET leaves it at the figure's default.
    EXPECT_FLOAT_EQ(XmlIO::GetDefaultNametagHeight(FIGURE::M1, ACCESSORY_TYPE::PET), 0.514f);
    EXPECT_EQ(XmlIO::GetDefaultNametagHeight(FIGURE::COMMON), 0);
}

TEST(XmlWords, StylesAndColoursWarnOfWhatTheyDontKnow) {
    Logged log;
    EXPECT_TRUE(XmlIO::StringToStyleGender("M_HEAD_SHORT"));
    EXPECT_EQ(XmlIO::StringToStyle("M_HEAD_SHORT"), ItemFillterType::Head_Short);
    EXPECT_EQ(XmlIO::StringToStyle("F_SHOES"), ItemFillterType::NONE);
    EXPECT_THAT(XmlIO::StringToColorFillter("red,BLUE"), ElementsAre(ColorFillter::Red, ColorFillter::Blue));
    EXPECT_THAT(XmlIO::StringToColorFillter(""), ElementsAre(ColorFillter::NONE));
    EXPECT_EQ(XmlIO::StringToStyle("F_SHOES_BOOTS"), ItemFillterType::NONE);  // a list of its own, without a style
    EXPECT_TRUE(log.texts.empty());
    EXPECT_EQ(XmlIO::StringToStyle("F_HEAD_SQUARE"), ItemFillterType::NONE);
    EXPECT_FALSE(XmlIO::StringToStyleGender("X_HEAD_SHORT"));
    // One unknown word discards the whole list, even the valid red. The space stays part of "
    // blue", as the log shows.
    EXPECT_THAT(XmlIO::StringToColorFillter("red, blue"), ElementsAre(ColorFillter::NONE));
    // Compared in order, so the three calls above must keep their sequence. HEAD_SQUARE appears
    // without F_, as the gender is cut off before the style is looked up.
    EXPECT_THAT(log.texts, ElementsAre("The shop's filter has no style HEAD_SQUARE", "Style Error", " blue"));

    // The name is Korean for "red". The second filter matches it, so one match in the list is
    // enough.
    EXPECT_TRUE(XmlIO::CompareItemNameToColorFillter("레드", {ColorFillter::Blue, ColorFillter::Red}));
    EXPECT_TRUE(XmlIO::CompareItemNameToColorFillter("레드", {ColorFillter::ALL}));
    EXPECT_FALSE(XmlIO::CompareItemNameToColorFillter("레드", {ColorFillter::Etc}));
}
