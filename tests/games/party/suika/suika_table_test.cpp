/*
 * Feeds tables to SuikaTable as text and checks what it reads, what it rejects and which piece a
 * roll draws. Line builds one row in column order, TableBench hands the text to a component in a
 * scene and loads it, and the tests then look rows up by number, name or roll. Draw dereferences
 * its row unchecked, so it needs a loaded table.
 */
#include "games/party/suika/suika_table.h"

#include <gtest/gtest.h>

#include "support/bench.h"

namespace {

// Three pieces. In every stage but one they have shares of 50, 30 and 20.
std::string Line(int id, const std::string& percent, const std::string& last = "1") {
    // The loop adds stages 2 to 9 to the first, and the fixed 9.9 is stage 10. The zeros are
    // forces 0 to 9, so the last parameter lands in addForces[10].
    std::string line = fmt::format("{},Piece,0,{}", id, percent);
    for (int stage = 2; stage < 10; ++stage) line += "," + percent;
    line += ",9.9,1,Suika" + std::to_string(id) + ",60,30,0,TRUE,1.5,4,0,0.4,0.1,0.1,1";
    for (int force = 0; force < 10; ++force) line += ",0";
    return line + "," + last;
}
const std::string HEAD = "The pieces\nId,Name\n";

struct TableBench {
    bool Load(const std::string& text) {
        table.SetText(text);
        return table.LoadTable();
    }
    int Draw(int progress, int roll) const { return table.GetPercentData(progress, roll)->Id; }

    Bench bench;
    SuikaTable& table = Scene::Create("Table").Add<SuikaTable>();
};

TEST(SuikaTable, ReadsItsLines) {
    TableBench bench;
    ASSERT_TRUE(bench.Load(HEAD + "  " + Line(3, "2.9") + " \r\nx,\n" + Line(4, "12.0", "2.5")));
    SuikaTable::Row row = bench.table.GetData(3);
    EXPECT_EQ(row->listCreatePercent[1], 2);  // cut, not rounded
    EXPECT_EQ(row->listCreatePercent[10], 9);
    EXPECT_TRUE(row->isRotation);
    EXPECT_FLOAT_EQ(row->mass, 1.5f);
    EXPECT_EQ(bench.table.GetData("Suika4")->Id, 4);
    EXPECT_FLOAT_EQ(bench.table.GetData(4)->addForces[10], 2.5f);
    EXPECT_FALSE(bench.table.IsSuikaData(0) || bench.table.IsSuikaData(5) || bench.table.GetData("suika4"));
}

TEST(SuikaTable, ABrokenOneIsNoTable) {
    TableBench bench;
    EXPECT_FALSE(bench.Load(HEAD));
    // A broken row ends the reading: piece 3 before it stays available although LoadTable returns
    // false, and piece 6 after it isn't taken in.
    for (const std::string& broken : {std::string("5,Piece,1,2"), Line(5, "many"), Line(5, "1", "")}) {
        bench.bench.ExpectError("can't be read");
        EXPECT_FALSE(bench.Load(HEAD + Line(3, "1") + "\n" + broken + "\n" + Line(6, "1"))) << broken;
        EXPECT_TRUE(bench.table.IsSuikaData(3));
        EXPECT_FALSE(bench.table.IsSuikaData(6));
    }
}

TEST(SuikaTable, DrawsByTheirShares) {
    TableBench bench;
    ASSERT_TRUE(bench.Load(HEAD + Line(1, "50") + "\n" + Line(2, "30") + "\n" + Line(3, "19")));
    struct {
        int roll, id;
    } rolls[] = {{0, 1}, {49, 1}, {50, 2}, {79, 2}, {80, 3}, {98, 3}, {99, 1}};  // the shares end at 98
    for (auto [roll, id] : rolls)
        for (int progress : {-1, 1, 2, 5, 10}) EXPECT_EQ(bench.Draw(progress, roll), id) << roll << " at " << progress;
    // The last stage has 9 for each: everything beyond is the first piece's.
    EXPECT_EQ(bench.Draw(11, 9), 2);
    // With 9 for each, rolls 9 to 17 are the second piece's and 18 to 26 the third's, so 27 is the
    // first roll beyond the shares.
    EXPECT_EQ(bench.Draw(30, 18), 3);
    EXPECT_EQ(bench.Draw(30, 27), 1);
}

}  // namespace
