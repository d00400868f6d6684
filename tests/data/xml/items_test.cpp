/*
 * Feeds small hand-made sheets to the readers of the item tables and checks the records that come
 * back. The constants hold rows that read without error, and a test changes a few cells with With,
 * turns the rows into XML with SheetOf and hands that to a reader. Most readers here report a
 * faulty sheet with a SheetError, so many tests pair a good row with variants that must throw. The
 * readers get their sheets as text and need no scene, apart from the random box of XmlIO, which
 * has to find a player first.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/model/player_info.h"
#include "data/catalogue/small_item_records.h"
#include "data/inventory/item_table_class.h"
#include "data/xml/binary_data_xml_load_custom.h"
#include "data/xml/xml_io.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "shop/shop_records.h"
#include "xml_sheets.h"

using testing::ElementsAre;

namespace {

// The cells that clothes, accessories and sets have in common. The columns given through All are
// there but blank. That differs from a column set to Missing, which makes the read fail, as
// SharedMesh shows further down.
const Cells Wearable = Cells{{"iItemSN", "10"},
                             {"iItem_Group", "3"},
                             {"strItemName", "Rock (And) Roll"},
                             {"strFileName", "Top_01"},
                             {"eGender", "Male"},
                             {"byClass", "M1"},
                             {"bSellEnable", "yes"},
                             {"byCondition", "1"},
                             {"byPriceType", "Gold"},
                             {"strBuyDate", "ALL"},
                             {"iPrices", "1,2,3,4,5"},
                             {"ePart_eGender_ePart_Style", "M_TUNIC_LONG"},
                             {"strAniClipNameList", "Idle"},
                             {"fSpeedRate", "0"},
                             {"byDay", "1"},
                             {"byMonth", "2"},
                             {"wYear", "2020"}} +
                       All("", {"strDesc", "eColor", "AniFilename", "strAniClipNameList_ActionOn", "SharedMesh",
                                "SharedTexture", "SharedIcon", "Nametag_Height", "Emotion_Composition", "Version",
                                "Path", "Preload", "bTradeEnable", "bSaleEnable"});
const Cells Part =
    Wearable + Cells{{"ePart", "Tunic"}} + All("", {"ItemAni_Unuse", "PremiumFace_AniType", "Facial_Texture"});
const Cells Accessory =
    Wearable + Cells{{"ePart", "Head_Top"}} +
    All("", {"iPremium", "onLink", "Front_Fix", "None_Bip_Add_Pos", "UseBlending", "Linked", "AddParticle_ParticleName",
             "AddParticle_BipName", "FixedPos", "FixedScale", "StartAngle", "Blend_Per"});
// The five flags of eParts say which places the set fills. Here the first and the third are on,
// which reads as HAIR_TOP.
const Cells Set = Wearable + Cells{{"eParts", "1,0,1,0,0"}};

using Faces = OrderedMap<std::string, XmlIO::List<ABInfo_Face>>;

// Reads one row and returns a copy, because the table it comes from is gone at the end of the
// statement. The changes must leave iItemSN at 10, or at(10) finds nothing. The reader fills a map
// of faces on the side: a test that looks at them passes its own, otherwise a local one takes them
// and is dropped.
PartsInfo ReadPart(const Cells& changes, Faces* faces = nullptr) {
    Faces unused;
    return *XmlIO::ReadPartsItemTable(SheetOf({With(Part, changes)}), faces ? *faces : unused).at(10);
}
// The same for an accessory, whose reader has no map of faces to fill. Here too the row must keep
// the number 10.
AccessoryInfo ReadAccessory(const Cells& changes) {
    return *XmlIO::ReadAccItemTable(SheetOf({With(Accessory, changes)})).at(10);
}

// One row that the readers of general, couple and profile items all accept. Gender and price type
// are numbers here, where the row for wearables has words, and iPrices has six entries instead of
// five.
const Cells Sold =
    Cells{{"iItemSN", "10"},
          {"strItemName", "Bone"},
          {"strFileName", "Acc_Bone01"},
          {"limit_total_quantity", "9"},
          {"eGender", "3"},
          {"byClass", "F2"},
          {"bSellEnable", "1"},
          {"byCondition", "2"},
          {"byPriceType", "3"},
          {"iPrices", "100,200,300,400,500,600"},
          {"strBuyDate", "A"},
          {"Version", "3"},
          {"ServerSendSN", "4"},
          {"eRelativeType", ""},
          {"strDesc", ""}} +
    All("0", {"randombox_luckycoin", "randombox_max_draw", "bonus_exp", "bonus_beat", "bonus_fam", "bonus_love",
              "limit_level", "perEXP", "perBeat", "addFamPoint", "addCouplePoint", "CameraType"});

}  // namespace

// The expected values show what a blank cell turns into and which fields are worked out from
// others. One style cell, M_TUNIC_LONG, gives both the category and the filter type, and "(And)"
// in the name becomes an ampersand.
TEST(XmlItems, AWearableItemReadsItsColumns) {
    PartsInfo item = ReadPart({});
    EXPECT_EQ(item.ItemName, "Rock & Roll");
    EXPECT_EQ(item.Type, PARTS_TYPE::PART_TUNIC);
    EXPECT_EQ(item.Category, PARTS_CATEGORY::M_TUNIC_LONG);
    EXPECT_EQ(item.ItemFilterType, ItemFillterType::Tunic_Long);
    EXPECT_TRUE(item.IsStyleGenderMALE);
    // The order of iPrices is day, week, month, indefinite, fixed. Five different numbers make a
    // swap of two of them visible.
    EXPECT_THAT((std::vector{item.PriceDay, item.PriceWeek, item.PriceMonth, item.PriceIndefinite, item.PriceFixed}),
                ElementsAre(1, 2, 3, 4, 5));
    // The text "0" in fSpeedRate comes out as the normal rate of 1. The next test shows that "0.0"
    // stays 0, so the spelling decides and not the value.
    EXPECT_EQ(item.SpeedRate, 1);
    EXPECT_EQ(item.Path(), "/quaveram/(os)/Parts/Top_01");
    EXPECT_EQ(item.ABInfo->Path, item.Path());
    // A blank Version counts as 1, for the item as well as for its icon.
    EXPECT_EQ(item.Version(), 1);
    EXPECT_EQ(item.FileName, "Top_01");
    EXPECT_EQ(item.IconABInfo->Path, "/QuaveraM/(os)/itemicon/Top_01_icon");
    EXPECT_EQ(item.IconABInfo->Version, 1);
    EXPECT_EQ(item.AniFileNameIdle, "Idle");
    // This is the height for a blank cell on clothes. Accessories have another, 0.63.
    EXPECT_FLOAT_EQ(item.NametagHeight, 0.514f);
}

TEST(XmlItems, SomeCellsChangeHowOthersCount) {
    EXPECT_EQ(ReadPart({{"fSpeedRate", "0.0"}}).SpeedRate, 0);
    EXPECT_FLOAT_EQ(ReadPart({{"Nametag_Height", "50"}}).NametagHeight, 0.7f);
    // The bar in SharedIcon parts the usual icon from the one shown in action. Nothing stands
    // before it, so there is no usual icon, and "On" after it becomes the asset On_icon, which
    // takes the Version of the row. SharedTexture is split at its bars and put in lower case, and
    // the gap in "A||b" stays as an empty entry, so later textures keep their positions.
    PartsInfo item = ReadPart({{"SharedIcon", "|On"}, {"Version", "7"}, {"SharedTexture", "A||b"}});
    EXPECT_TRUE(item.FileName.empty());
    EXPECT_FALSE(item.IconABInfo);
    EXPECT_EQ(item.IconActionAbInfo->AssetName, "On_icon");
    EXPECT_EQ(item.IconActionAbInfo->Version, 7);
    EXPECT_THAT(item.SharedTexture, ElementsAre("a", "", "b"));
    // Clips are told apart by position alone: of the eight, D is the fourth and becomes Begin, E
    // the fifth and Walk, G the seventh and Special, H the eighth and Special2. The eighth comes
    // out in lower case while the others checked from this list keep theirs. The list for ActionOn
    // is in lower case too, with its sixth clip as End.
    item = ReadPart({{"strAniClipNameList", "A,B,C,D,E,F,G,H"}, {"strAniClipNameList_ActionOn", "A,B,C,D,E,F,G"}});
    EXPECT_EQ(item.AniFileNameBegin, "D");
    EXPECT_EQ(item.AniFileNameWalk, "E");
    EXPECT_EQ(item.AniFileNameSpecial, "G");
    EXPECT_EQ(item.AniFileNameSpecial2, "h");
    EXPECT_EQ(item.ActionOn_AniFileNameEnd, "f");
}

TEST(XmlItems, AnItemWithAWrongCellFailsTheSheet) {
    // One fault at a time in an otherwise good row: a price too few, a gap among the prices, only
    // three clips, a day one above what a byte holds, a column that is absent instead of blank,
    // and a face whose premium type is a single space.
    for (const Cells& change : std::vector<Cells>{{{"iPrices", "1,2,3,4"}},
                                                  {{"iPrices", "1,2,,4,5"}},
                                                  {{"strAniClipNameList", "A,B,C"}},
                                                  {{"byDay", "256"}},
                                                  {{"SharedMesh", Missing}},
                                                  {{"ePart", "Face"}, {"PremiumFace_AniType", " "}}})
        EXPECT_THROW(ReadPart(change), SheetError) << change[0].first << change[0].second;
    Faces faces;
    // Two rows with the number 10 must fail, so that neither silently takes the place of the
    // other.
    EXPECT_THROW(XmlIO::ReadPartsItemTable(SheetOf({Part, Part}), faces), SheetError);
    EXPECT_THROW(XmlIO::ReadSetItemTable(SheetOf({With(Set, {{"eParts", "1,0,1,0"}})})), SheetError);
}

// Reading a face also files its textures in the map, under AniFilename, or under the file name
// where that is blank. The map is handed on from read to read here, so later steps find what
// earlier ones left.
TEST(XmlItems, FacesGatherTheirTextures) {
    Faces faces;
    Cells face{{"ePart", "Face"}, {"AniFilename", "Joy_"}, {"SharedMesh", " Mesh "}, {"Preload", "1"}, {"Path", "/f/"}};
    EXPECT_EQ(ReadPart(face, &faces).SharedMesh, "Mesh");
    // With Facial_Texture blank a face gets a fixed list of 29 textures. An asset name is the key
    // plus the name of the face, so the last one is "Joy_" and "boggle2", and the Path cell goes
    // in front of it as it stands.
    ASSERT_EQ(faces.at("Joy_").size(), 29u);
    EXPECT_EQ(faces.at("Joy_")[28]->AssetName, "Joy_boggle2");
    EXPECT_EQ(faces.at("Joy_")[28]->Path, "/f/Joy_boggle2");
    EXPECT_TRUE(faces.at("Joy_")[28]->IsPreLoad);

    // Facial_Texture names the faces itself, parted by slashes, so "glad" is the entry at index 1.
    ReadPart(With(face, {{"Facial_Texture", "shy/glad"}}), &faces);
    EXPECT_EQ(faces.at("Joy_")[1]->FaceName, "glad");
    ReadPart(With(face, {{"AniFilename", ""}}), &faces);
    EXPECT_EQ(faces.at("Top_01")[0]->FaceName, "normal");
    // A premium face is filed under the file name although AniFilename says "Joy_", and its
    // textures keep their names without a prefix: "b" stays "b". Its list takes the place of the
    // one that the step before left under Top_01.
    ReadPart(With(face, {{"PremiumFace_AniType", "P"}, {"PremiumFace_Texture", "a/b"}}), &faces);
    EXPECT_EQ(faces.at("Top_01")[1]->AssetName, "b");
    EXPECT_EQ(faces.at("Top_01")[1]->PremiumFace, "P");
    // The items 10 and 11 differ in number but would both file their faces under "Joy_". Within
    // one sheet that is an error, while the separate reads above could use the key again.
    EXPECT_THROW(
        XmlIO::ReadPartsItemTable(SheetOf({With(Part, face), With(Part, face + Cells{{"iItemSN", "11"}})}), faces),
        SheetError);
}

TEST(XmlItems, AccessoriesHaveAPlaceOfTheirOwn) {
    AccessoryInfo item = ReadAccessory({{"FixedPos", "10,20,30"},
                                        {"BoneFilename", "Bip "},
                                        {"FixedScale", "2"},
                                        {"Blend_Per", "50"},
                                        {"iPremium", "3"},
                                        {"strAniClipNameList", "Idle"},
                                        {"None_Bip_Add_Pos", "1,2,3,4"}});
    EXPECT_EQ(item.Type, ACCESSORY_TYPE::HEAD_TOP);
    EXPECT_TRUE(item.IsFixedPos);
    // The position is given in hundredths and with other axes: the first number is negated for x,
    // the third becomes y, and the second is negated for z. So 10,20,30 turns into -0.1, 0.3,
    // -0.2.
    EXPECT_FLOAT_EQ(item.FixedPosx, -0.1f);
    EXPECT_FLOAT_EQ(item.FixedPosy, 0.3f);
    EXPECT_FLOAT_EQ(item.FixedPosz, -0.2f);
    EXPECT_EQ(item.BoneFile, "Bip");
    EXPECT_TRUE(item.IsFixedScale);
    // Blend_Per is a percentage, so 50 becomes 0.5.
    EXPECT_EQ(item.SkinBlendValue, 0.5f);
    // A value of 3 in iPremium is read as 0. In the next check the fourth number of
    // None_Bip_Add_Pos is ignored, as a position needs only three.
    EXPECT_EQ(item.Premium, 0);
    EXPECT_EQ(item.AddPosition(), glm::vec3(1, 2, 3));
    EXPECT_EQ(item.AniFileNameIdle, "idle");
    EXPECT_FLOAT_EQ(item.NametagHeight, 0.63f);
    // A balloon may have a FixedPos of two numbers and simply has no fixed position then. The same
    // cell on a Head_Top fails below. The Preload of 1 has no effect on this item.
    item = ReadAccessory({{"FixedPos", "1,2"}, {"BoneFilename", "B"}, {"ePart", "Balloon"}, {"Preload", "1"}});
    EXPECT_FALSE(item.IsFixedPos);
    EXPECT_EQ(item.BoneFile, "B");
    EXPECT_FALSE(item.IsPreLoad);
    EXPECT_THROW(ReadAccessory({{"FixedPos", "1,2"}}), SheetError);
    // The percentage must be a whole number.
    EXPECT_THROW(ReadAccessory({{"Blend_Per", "50.5"}}), SheetError);
}

TEST(XmlItems, ASetSaysWhatItCovers) {
    auto sets = XmlIO::ReadSetItemTable(SheetOf({Set}));
    EXPECT_EQ(sets.at(10)->Type, SET_TYPE::HAIR_TOP);
    EXPECT_EQ(sets.at(10)->Path(), "/quaveram/(os)/set/Top_01");
}

TEST(XmlItems, ScalesHaveThreeAxesForEachBone) {
    // A bone has its numbers joined by underscores. Three are needed and a fourth is ignored, so
    // "1_2_3_4" gives 1, 2, 3 and "1_2" fails.
    Cells row =
        Cells{{"ItemNO", "1"}, {"eGender", "2"}, {"byClass", "M1"}} +
        All("1_2_3_4", {"Bip", "SPINE", "Lthigh", "Lcalf", "Lfoot", "Rthigh", "RCALF", "RFOOT", "SPINE1", "NECK",
                        "HEAD", "LCLAVICLE", "LUPPERARM", "LFOREARM", "RCLAVICLE", "RUPPERARM", "RFOREARM"});
    // The same row twice is accepted here, unlike in the table of parts, where a repeated number
    // is an error.
    EXPECT_THAT(XmlIO::ReadScaleItemData(SheetOf({row, row}))[1]->R_FOREARM, ElementsAre(1, 2, 3));
    EXPECT_THROW(XmlIO::ReadScaleItemData(SheetOf({With(row, {{"NECK", "1_2"}})})), SheetError);
}

TEST(XmlItems, SoldItemsFindTheirAssets) {
    auto item = XmlIO::ReadGeneralItemTable(SheetOf({Sold})).at(10);
    EXPECT_EQ(item->Type, GENERAL_TYPE::BONE);
    // The path of a general item has no part for the system, unlike the paths of wearables and of
    // the masks below.
    EXPECT_EQ(item->Path(), "Char/General/Acc_Bone01");
    // The fixed price is the fifth of the six entries, as it is the fifth of five for wearables.
    EXPECT_EQ(item->PriceFixed, 500);
    EXPECT_EQ(item->TotalLimit, 9);
    EXPECT_EQ(item->EventState, eEvent_State::NONE);
    // A skin has a mask, named after the file with "_mask" behind it. Couple and profile items
    // take the same row but look in folders of their own. The blank Version counts as 1 again.
    Cells skin = With(Sold, {{"eRelativeType", "Skin"}, {"Version", ""}});
    EXPECT_EQ(XmlIO::ReadCoupleItemTable(SheetOf({skin})).at(10)->MaskABInfo->Path,
              "/quaveram/(os)/couple/Acc_Bone01_mask");
    auto profile = XmlIO::ReadProfileItemTable(SheetOf({skin})).at(10);
    EXPECT_EQ(profile->MaskABInfo->Path, "/quaveram/(os)/profile/Acc_Bone01_mask");
    EXPECT_EQ(profile->MaskABInfo->Version, 1);
}

TEST(XmlItems, ACouplePoseHasACamera) {
    auto read = [](const char* camera) {
        return XmlIO::ReadCoupleItemTable(
                   SheetOf({With(Sold, {{"eRelativeType", "Pose"}, {"arrayCameraValue", camera}})}))
            .at(10);
    };
    // A cell with a single number is allowed and leaves the camera size as a new CoupleInfo has
    // it. The comparison is with such an object, so the test holds when the default changes.
    EXPECT_EQ(read(" 1 ")->CameraSize, CoupleInfo().CameraSize);
    // Bars part position, rotation and size, and spaces around the numbers do no harm.
    auto item = read("1, 2, -3 | 10,20,30 | 2");
    EXPECT_EQ(item->CameraPosition(), glm::vec3(1, 2, -3));
    EXPECT_EQ(item->CameraRotation(), glm::vec3(10, 20, 30));
    EXPECT_EQ(item->CameraSize, 2);
    EXPECT_FALSE(item->MaskABInfo);
    // A blank cell, one without the size and one with a position of two numbers are all errors,
    // since a pose cannot be shown from half a camera.
    for (const char* camera : {"", "1,2,3|4,5,6", "1,2|3,4,5|6"}) EXPECT_THROW(read(camera), SheetError) << camera;
}

TEST(XmlItems, BlueprintsJoinThreeSheets) {
    Cells item = Cells{{"iItemSN", "1"},     {"strFileName", "B"}, {"bSellEnable", "TRUE"}, {"bTradeEnable", "TRUE"},
                       {"byCondition", "1"}, {"iPrice", "300"},    {"limit_level", "2"}} +
                 All("", {"strItemName", "strDesc", "byRatingType", "byPriceType", "bPresentEnable", "bSmallSizeIcon",
                          "bReloadEnable"});
    // The materials are pairs of numbered columns counted from 1, and material_count says how many
    // pairs to read.
    Cells needs{{"iItemSN", "1"},          {"material_count", "2"},  {"material_sn_1", "501"},
                {"material_count_1", "3"}, {"material_sn_2", "502"}, {"material_count_2", "1"}};
    Cells reward = Cells{{"iItemSN", "1"}, {"UID", "7"}, {"item_type", "1"}, {"item_seq", "5"}, {"item_owner", "4"}} +
                   All("", {"eGender", "byClass", "sender", "subject", "message"});
    // The reward row goes in twice, which is why a blueprint ends up with two optional rewards.
    // The parameters hide the good rows of the same names outside, so a call can pass either those
    // or a changed copy.
    auto read = [&](const Cells& needs, const Cells& reward) {
        return XmlIO::ReadBlueprintTable(SheetOf({item}, "item"), SheetOf({needs}, "attr"),
                                         SheetOf({reward, reward}, "reward"));
    };
    auto blueprint = read(needs, reward).at(1);
    // A blueprint has one price, and it is stored as the price for a week.
    EXPECT_EQ(blueprint->PriceWeek, 300);
    // The word TRUE counts as no in bSellEnable but as yes in bTradeEnable, so the two cells are
    // not read alike.
    EXPECT_FALSE(blueprint->IsSellEnable);
    EXPECT_TRUE(blueprint->IsTradeEnable);
    EXPECT_EQ(blueprint->Materials, (OrderedMap<int, int>{{501, 3}, {502, 1}}));
    ASSERT_EQ(blueprint->Optional.size(), 2u);
    EXPECT_EQ(blueprint->Optional[1]->Day, DAY::UNLIMITED);
    // The sheets are joined by iItemSN. Materials for a blueprint that the item sheet does not
    // have are an error, and so are rewards for one, as the last check shows.
    EXPECT_THROW(read(With(needs, {{"iItemSN", "2"}}), reward), SheetError);
    EXPECT_THROW(read(With(needs, {{"material_sn_2", "501"}}), reward), SheetError);
    // Only two pairs of columns are there, so a count of two billion has to end in a SheetError as
    // well.
    EXPECT_THROW(read(With(needs, {{"material_count", "2000000000"}}), reward), SheetError);
    EXPECT_THROW(read(needs, With(reward, {{"iItemSN", "2"}})), SheetError);
}

TEST(XmlItems, CouponsAreForAPartOfTheShop) {
    auto read = [](const Cells& changes) {
        return XmlIO::ReadCouponTable(SheetOf({With(
            {{"iItemSN", "1"}, {"strItemName", "C"}, {"iDiscount", "10"}, {"iItem_type", "126"}, {"iRetention", "2"}},
            changes)}));
    };
    // The item type 126 makes a coupon good for the whole shop. With type 1 the cell iPart chooses
    // the part: 2 is FACE, and 6 gives NONE without an error.
    EXPECT_EQ(read({})->at(1)->Category, FILTER_TYPE::ALL);
    EXPECT_EQ(read({})->at(1)->Day, DAY::Day7);
    EXPECT_EQ(read({{"iItem_type", "1"}, {"iPart", "2"}})->at(1)->Category, FILTER_TYPE::FACE);
    EXPECT_EQ(read({{"iItem_type", "1"}, {"iPart", "6"}})->at(1)->Category, FILTER_TYPE::NONE);
    // An iRetention that is not known gives no table at all instead of a SheetError, so a caller
    // has to test the result before using it.
    EXPECT_FALSE(read({{"iRetention", "4"}}));
}

TEST(XmlItems, ABoxHoldsOtherThingsForEachGender) {
    // A player left in the scene by another test would give the reader a gender and spoil the
    // first check.
    Engine::Clear();
    Cells line{{"iItemSN", "10"},       {"man_itemtype", "1"},     {"man_itemseq", "5"},
               {"man_item_count", "1"}, {"man_itemowner", "1"},    {"woman_itemtype", "8"},
               {"woman_itemseq", "6"},  {"woman_item_count", "2"}, {"woman_itemowner", ""}};
    // Box 10 has two lines, with a row between them that has a number and nothing else. That row
    // belongs to box 11, so its missing cells do not matter when box 10 is asked for.
    std::string xml = SheetOf({line, {{"iItemSN", "11"}}, line});
    // This reader returns only the side for the player's own gender, so it fails while no
    // PlayerInfo exists.
    EXPECT_THROW(XmlIO::ReadRandomBoxTable(xml, 10), SheetError);
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    ASSERT_EQ(XmlIO::ReadRandomBoxTable(xml, 10).size(), 2u);
    // A new player gets the man's side, where an owner cell of 1 means one day. After the change
    // of gender below, the woman's side has a blank owner cell, which means unlimited.
    EXPECT_EQ(XmlIO::ReadRandomBoxTable(xml, 10)[0]->Day, DAY::Day1);
    player.m_Gender = GENDER::FEMALE;
    EXPECT_EQ(XmlIO::ReadRandomBoxTable(xml, 10)[1]->ItemSeq, 6);
    EXPECT_EQ(XmlIO::ReadRandomBoxTable(xml, 10)[1]->Day, DAY::UNLIMITED);
    // This also destroys the player, so the reference above must not be used any more. The second
    // reader needs none, because it returns both sides of a line.
    Engine::Clear();

    auto boxes = BinaryDataXmlLoadCustom::ReadRandomBoxTable(SheetOf({line, With(line, {{"percent_val", "2.5"}})}));
    // A line without percent_val has a chance of 0. The second line has 2.5, which is kept as a
    // fraction.
    EXPECT_EQ(boxes.at(10)[0]->maleinfo->Percent, 0);
    EXPECT_EQ(boxes.at(10)[1]->femaleinfo->Percent, 2.5f);
    EXPECT_EQ(boxes.at(10)[1]->femaleinfo->ItemType, eItemType::Item_Gene);
}

TEST(XmlItems, TheMagicClosetHasFiveGradesAndAPrice) {
    std::vector<Cells> rows(5, {{"Cash", "100"}});
    // The result has six places, five for the grades and the last for the price in coins. Places
    // without a row stay 0.
    EXPECT_THAT(XmlIO::ReadRareGrade(SheetOf({rows[0], rows[1]})), ElementsAre(100, 100, 0, 0, 0, 0));
    rows.push_back({{"Lucky_coin", "7"}});
    // This seventh row has a Cash that is no number. The result is the same as if it were not
    // there.
    rows.push_back({{"Cash", "x"}});
    EXPECT_THAT(XmlIO::ReadRareGrade(SheetOf(rows)), ElementsAre(100, 100, 100, 100, 100, 7));
}

TEST(XmlItems, APetLacksTheClipsThatItsRowLeavesOut) {
    // A row with every column that the reader needs, either 0 or blank. The columns for frames are
    // left out on purpose.
    Cells row = All("0", {"pet0_iItemSN",
                          "pet1_iItemSN",
                          "pet2_iItemSN",
                          "pet3_iItemSN",
                          "paperdraw_seq",
                          "reward_message1",
                          "reward_message2",
                          "base_min_bonus_exp",
                          "base_min_bonus_beat",
                          "base_min_bonus_love",
                          "base_min_bonus_fam",
                          "base_max_bonus_exp",
                          "base_max_bonus_beat",
                          "base_max_bonus_love",
                          "base_max_bonus_fam",
                          "levelup_bonus_exp",
                          "levelup_bonus_beat",
                          "levelup_bonus_love",
                          "levelup_bonus_fam",
                          "reinforce_bonus_exp",
                          "reinforce_bonus_beat",
                          "reinforce_bonus_love",
                          "reinforce_bonus_fam",
                          "reward1_man_itemtype",
                          "reward1_man_itemseq",
                          "reward1_woman_itemtype",
                          "reward1_woman_itemseq",
                          "reward2_man_itemtype",
                          "reward2_man_itemseq",
                          "reward2_woman_itemtype",
                          "reward2_woman_itemseq",
                          "pet_fovAdd",
                          "pet_speed",
                          "effect_evlutiontimescale",
                          "effect_levelup_timescale"}) +
                All("", {"pet_cardaddpos",
                         "pet_pos",
                         "effect_pos_card",
                         "effect_pos_world",
                         "pet_soloemo1",
                         "pet_duetemo1",
                         "char_duetemo1",
                         "pet_duetemo2",
                         "char_duetemo2",
                         "MixAni",
                         "Stand1",
                         "Stand2",
                         "Walk",
                         "Evolution",
                         "Feed",
                         "Bathe",
                         "Play",
                         "Emotion",
                         "Pair_Emotion1",
                         "Pair_Emotion2",
                         "Pester_Patting",
                         "Pester_Playing",
                         "Pester_Feeding",
                         "Pester_Fail",
                         "Pester_Praise",
                         "Praise"});
    auto pet = XmlIO::ReadPetItemTable(
        SheetOf({With(row, {{"Praise", "Nod"}, {"Praise_Frame", "30"}, {"pet_duetemo1", "12"}})}))[0];
    // The clips run from Stand1 to Praise, sixteen in all, and blank ones keep their place. Praise
    // is therefore at index 15, and Frame goes by the same index.
    EXPECT_EQ(pet->Clips.size(), 16u);
    EXPECT_EQ(pet->Clips[15], "Nod");
    EXPECT_EQ(pet->Frame[15], 30);
    EXPECT_EQ(pet->Frame[0], 0);
    EXPECT_EQ(pet->pet_duetemo1, 12);
    // A clip that is named needs its frame column too: Walk has a name here but there is no
    // Walk_Frame. Blank clips get by without one and have the frame 0.
    EXPECT_THROW(XmlIO::ReadPetItemTable(SheetOf({With(row, {{"Walk", "Step"}})})), SheetError);
}
