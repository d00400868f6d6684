/*
 * Writes two small XML files into a temporary folder and checks how their rows are expanded, given
 * defaults and found.
 */
#include "server/world/tables.h"

#include "platform/device/files.h"
#include "support/temp_folder.h"

TEST(ServerTables, GiveTheRowsThatTheClientGets) {
    TempFolder folder;
    Files::Write(folder.File("hats/a.xml"), R"xml(<S><Default><prices>3, 40</prices><file>hat_$(id)</file></Default>
        <Row><id each="1 2"/></Row></S>)xml");
    Files::Write(folder.File("hats/b.xml"), "<S><Row><id>3</id><file>cap</file></Row></S>");
    Local::Tables tables(folder.Path());
    EXPECT_EQ(tables.Rows("hats/a").size(), 2u);
    // The row with two ids becomes two rows, and $(id) takes the id of each. Find searches both
    // files under hats.
    EXPECT_EQ(tables.Find("hats", "id", 2)->Text("file"), "hat_2");
    EXPECT_EQ(tables.Find("hats", "id", 2)->Numbers("prices"), (std::vector<int64_t>{3, 40}));
    // Defaults belong to their own file, so the row from b has no prices.
    EXPECT_TRUE(tables.Find("hats", "id", 3)->Numbers("prices").empty());
    EXPECT_FALSE(tables.Find("hats", "id", 4));
    // A missing number gives nothing, but a column of text can't be searched by number.
    EXPECT_THROW(tables.Find("hats", "file", 4), std::runtime_error);
    EXPECT_THROW(tables.Rows("shoes"), std::runtime_error);
}
