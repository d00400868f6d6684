/*
 * These tests pin down what the sheet parser accepts, how it converts cells, and how XmlIO keeps
 * its local files. The first tests push small XML strings through two helpers, one listing column
 * A of the rows, the other converting a single cell. The fixture tests work on real files: they
 * write through XmlIO or Files, compare the exact text on disk and read it back. A refusal shows
 * up as a SheetError.
 */
#include "data/xml/sheet.h"

#include <gmock/gmock-matchers.h>

#include "avatar/model/figure_char.h"
#include "data/catalogue/item_records.h"
#include "data/xml/xml_io.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "support/temp_folder.h"
#include "xml_sheets.h"

using testing::ElementsAre;

namespace {

// Nothing is caught here, so a SheetError from parsing or from a missing column A reaches the
// caller.
std::vector<std::string> Read(const std::string& xml) {
    std::vector<std::string> values;
    for (SheetRow row : Sheet(xml)) values.push_back(row.Text("A"));
    return values;
}

// The text goes into the XML unescaped. A SheetError from parsing or conversion becomes nullopt;
// other exceptions pass through.
template <class T>
std::optional<T> ReadCell(const std::string& text) {
    try {
        Sheet sheet("<Sheet1><R><A>" + text + "</A></R></Sheet1>");
        return sheet.Last().Get<T>("A");
    } catch (const SheetError&) {
        return std::nullopt;
    }
}

}  // namespace

TEST(XmlSheet, RowsAndCellsGoByTheirPlace) {
    // Row elements may have differing names, and the first A of a row wins. The last cell joins
    // entities, nested text and CDATA, drops the comment and keeps its outer blanks: `&#65;` gives
    // A and `&#x42;` gives B.
    EXPECT_THAT(Read("<?xml version=\"1.0\"?><!-- mine --><Sheet1>\n <x><B>no</B><A>1</A><A>2</A></x>\n <y><A/></y>\n"
                     " <z><A> &lt;&#65;&#x42;&amp;<b>c</b><!-- no --><![CDATA[<d> ]]></A></z>\n</Sheet1>\n"),
                ElementsAre("1", "", " <AB&c<d> "));
    EXPECT_THAT(Read("<Sheet1><r><A>  </A></r></Sheet1>"), ElementsAre("  "));
    EXPECT_THAT(Read("<Sheet1>\n</Sheet1>"), ElementsAre());
    EXPECT_THAT(Read("<Sheet1/>"), ElementsAre());
}

TEST(XmlSheet, RefusesWhatIsNoSheet) {
    // A comment is accepted before the root but not between rows, and the root's name is
    // case-sensitive. `&#x110000;` is one past the last Unicode code point.
    for (const char* xml : {
             "",
             "plain",
             "<Sheet1>",
             "<sheet1/>",
             "<Other/>",
             "<Sheet1/><Sheet1/>",
             "<Sheet1/>more",
             "<Sheet1><r><B/></r></Sheet1>",
             "<Sheet1><r><A>1</A></r><!-- between rows --></Sheet1>",
             "<Sheet1>text<r><A>1</A></r></Sheet1>",
             "<!DOCTYPE Sheet1><Sheet1/>",
             "<!DOCTYPE Sheet1 [<!ENTITY e \"x\">]><Sheet1><r><A>&e;</A></r></Sheet1>",
             "<Sheet1><r><A>&e;</A></r></Sheet1>",
             "<Sheet1><r><A>a & b</A></r></Sheet1>",
             "<Sheet1><r><A>&#x110000;</A></r></Sheet1>",
         })
        EXPECT_THROW(Read(xml), SheetError) << xml;
}

TEST(XmlSheet, CellsHoldTheirKind) {
    EXPECT_EQ(ReadCell<int>(" 12 "), 12);
    EXPECT_EQ(ReadCell<int>("+5"), 5);
    EXPECT_EQ(ReadCell<int>("-2147483648"), std::numeric_limits<int>::min());
    // The comma refused here is accepted in a float below. 2147483648 is one more than an int can
    // hold.
    for (const char* text : {"", "1,000", "1.0", "0x10", "2147483648", "1 2"})
        EXPECT_FALSE(ReadCell<int>(text)) << text;
    // A minus sign alone is no error for an unsigned cell: -0 is zero, while -1 is refused instead
    // of wrapping round.
    EXPECT_EQ(ReadCell<uint32_t>("-0"), 0u);
    EXPECT_EQ(ReadCell<uint32_t>("4294967295"), 4294967295u);
    EXPECT_FALSE(ReadCell<uint32_t>("-1"));
    EXPECT_EQ(ReadCell<uint8_t>("255"), 255);
    EXPECT_FALSE(ReadCell<uint8_t>("256"));
    // The comma is dropped as a thousands separator: -1250.5 times 10 is -12505.
    EXPECT_EQ(ReadCell<float>("-1,250.5e1"), -12505);
    EXPECT_FALSE(ReadCell<float>(""));
    EXPECT_EQ(ReadCell<bool>("TRUE"), true);
    EXPECT_EQ(ReadCell<bool>(" False "), false);
    for (const char* text : {"1", "yes", ""}) EXPECT_FALSE(ReadCell<bool>(text)) << text;
    EXPECT_THAT(*ReadCell<std::vector<int>>("1, 2"), ElementsAre(1, 2));
    for (const char* text : {"", "1,", "1,,2"}) EXPECT_FALSE(ReadCell<std::vector<int>>(text)) << text;
}

TEST(XmlSheet, AnErrorNamesItsPlace) {
    try {
        // The first row converts and the second fails, so the message must say row 2, counting
        // from one.
        for (SheetRow row : Sheet("<Sheet1><r><A>1</A></r><r><A>x</A></r></Sheet1>")) row.Get<int>("A");
        FAIL();
    } catch (const SheetError& error) {
        EXPECT_THAT(error.what(), testing::AllOf(testing::HasSubstr("Sheet1"), testing::HasSubstr("row 2"),
                                                 testing::HasSubstr("'x'"), testing::HasSubstr("'A'")));
    }
}

// ---- The local files

class XmlFiles : public testing::Test {
protected:
    // Members are initialised in the order of declaration, so this folder is set up before the
    // data folder is asked for the two paths below.
    TempFolder m_folder;
    std::string m_requests = Files::DataFolder() + "/ReqList.xml";
    std::string m_bundles = Files::DataFolder() + "/CurrentABInfo.xml";
};

TEST_F(XmlFiles, SeenRequestsAreKept) {
    // Reading a file that does not exist gives an empty list and also creates an empty sheet.
    EXPECT_THAT(XmlIO::ReadReqList(), ElementsAre());
    EXPECT_THAT(*Files::Read(m_requests), testing::StartsWith("<Sheet1"));
    XmlIO::WriteReqList(std::vector<uint32_t>{7, 7, 4294967295});
    EXPECT_EQ(*Files::Read(m_requests),
              "<Sheet1>\n  <ReqList>\n    <UID>7</UID>\n  </ReqList>\n  <ReqList>\n    <UID>7</UID>\n  </ReqList>\n"
              "  <ReqList>\n    <UID>4294967295</UID>\n  </ReqList>\n</Sheet1>\n");
    EXPECT_THAT(XmlIO::ReadReqList(), ElementsAre(7, 7, 4294967295));
}

TEST_F(XmlFiles, ADamagedRequestListCountsAsMissing) {
    for (const char* text : {"", "<Sheet1><ReqList><UID>-1</UID></ReqList></Sheet1>", "<Sheet1><ReqList/></Sheet1>"}) {
        Files::Write(m_requests, std::string_view(text));
        EXPECT_THAT(XmlIO::ReadReqList(), ElementsAre()) << text;
        // The damaged file has been replaced by an empty sheet, so the next read finds a valid
        // one.
        EXPECT_EQ(*Files::Read(m_requests), "<Sheet1 />\n") << text;
    }
}

TEST_F(XmlFiles, TheBundleRegistryKeepsItsOrderAndItsTexts) {
    EXPECT_TRUE(XmlIO::ReadLoadedABTable(m_bundles).empty());
    XmlIO::Table<std::string, ABInfo> bundles;
    // Inserting b before a shows that the file follows insertion order, not the order of the keys.
    bundles.emplace("b", std::make_shared<ABInfo>("b", 3, "/<p>&(And)"));
    bundles.emplace("a", std::make_shared<ABInfo>("a", -1, ""));
    XmlIO::WriteABTable(bundles, m_bundles);
    EXPECT_EQ(*Files::Read(m_bundles),
              "<Sheet1>\n  <Item>\n    <AssetName>b</AssetName>\n    <Path>/&lt;p&gt;&amp;(And)</Path>\n"
              "    <Version>3</Version>\n  </Item>\n  <Item>\n    <AssetName>a</AssetName>\n    <Path></Path>\n"
              "    <Version>-1</Version>\n  </Item>\n</Sheet1>\n");
    bundles = XmlIO::ReadLoadedABTable(m_bundles);
    ASSERT_EQ(bundles.size(), 2u);
    EXPECT_EQ(bundles.front().second->Path, "/<p>&(And)");
    EXPECT_EQ(bundles.back().second->Version, -1);
}

TEST_F(XmlFiles, AFullDiskReachesTheCallerUnlessThePlayerIsTold) {
    Files::Write(Files::DataFolder() + "/file", std::string_view("x"));
    std::string path = Files::DataFolder() + "/file/CurrentABInfo.xml";  // no file has files in it
    // The path leads through an ordinary file, so it can't be created. The List overload throws,
    // whereas the Table overload below returns normally.
    EXPECT_THROW(XmlIO::WriteABTable(XmlIO::List<ABInfo>(), path), SheetError);
    EXPECT_NO_THROW(XmlIO::WriteABTable(XmlIO::Table<std::string, ABInfo>(), path));
    EXPECT_TRUE(XmlIO::ReadLoadedABTable(path).empty());
}

TEST_F(XmlFiles, ADamagedRegistryIsNotRead) {
    Cells row{{"AssetName", "a"}, {"Path", "p"}, {"Version", "1"}};
    // The three damages are a repeated AssetName, a missing column and an empty number.
    std::vector<std::vector<Cells>> damaged = {
        {row, row}, {With(row, {{"Path", Missing}})}, {With(row, {{"Version", ""}})}};
    for (const std::vector<Cells>& rows : damaged) {
        Files::Write(m_bundles, SheetOf(rows));
        EXPECT_THROW(XmlIO::ReadLoadedABTable(m_bundles), SheetError);
        // Unlike the request list, a refused registry stays on disk unchanged.
        EXPECT_EQ(*Files::Read(m_bundles), SheetOf(rows));
    }
    // The list reader has no key to keep unique, so the same two rows are accepted.
    Files::Write(m_bundles, SheetOf({row, row}));
    EXPECT_EQ(XmlIO::ReadABTable_List(m_bundles).size(), 2u);
}

TEST_F(XmlFiles, SavedLooksKeepTheirEmptySlots) {
    std::string path = Files::DataFolder() + "/Coordination7.xml";
    EXPECT_TRUE(XmlIO::ReadCoodiTable(path).empty());
    AccessoryInfo hat, pet;
    hat.ID = 5;
    hat.Type = ACCESSORY_TYPE::HEAD_TOP;
    pet.ID = 9;
    pet.Type = ACCESSORY_TYPE::PET;
    FigureChar look;
    look.m_Figure = FIGURE::F2;
    look.m_Tunic = 31;
    // This is a copy, so the accessories added to it do not appear in the first saved slot.
    auto dressed = std::make_shared<FigureChar>(look);
    dressed->AddAcc(hat);
    dressed->AddAcc(pet);
    // The null entry must come back as null at index 1, or later looks would move to another slot.
    XmlIO::WriteCoodiTable({std::make_shared<FigureChar>(look), nullptr, dressed}, path);
    EXPECT_THAT(*Files::Read(path), testing::HasSubstr("<Set>-1</Set>\n    <Acc>5,9</Acc>"));
    XmlIO::List<FigureChar> looks = XmlIO::ReadCoodiTable(path);
    ASSERT_EQ(looks.size(), 3u);
    EXPECT_EQ(looks[0]->m_Figure, FIGURE::F2);
    EXPECT_EQ(looks[0]->m_Tunic, 31);
    EXPECT_EQ(looks[0]->m_Hair, -1);
    EXPECT_FALSE(looks[1]);
    // Taking the whole Acc element out, rather than emptying it, leaves a required column missing.
    Files::Write(path, Text::Replace(*Files::Read(path), "<Acc>5,9</Acc>", ""));
    EXPECT_THROW(XmlIO::ReadCoodiTable(path), SheetError);
}
