/*
 * Checks what a game world keeps in its file from one run to the next. The tests fill records, end
 * the world and open another on the same file, then compare. The records here are made up, to
 * cover nested values, changed fields and clashing names.
 */
#include "platform/device/files.h"
#include "server/items/belongings.h"
#include "server/world/game_world.h"
#include "support/temp_folder.h"

namespace {

enum class Mood { Calm, Wild };

struct DiaryPage {
    std::string text;
    float stars = 0;
    Mood mood{};
    KEPT(text, stars, mood)
};

// The page "cover" is there by default, so a loaded diary that still had it would show that pages
// are added instead of replaced.
struct Diary {
    static constexpr const char* NAME = "diary";
    uint64_t number = 0;
    int8_t small = 0;
    std::map<std::string, std::vector<DiaryPage>> pages{{"cover", {}}};
    int beginnings = 0;
    KEPT(number, small, pages, beginnings)
    void Begin(GameWorld&, GameAccount&) { ++beginnings; }
};

// The same record, as a later version of the server has it.
struct LongerDiary {
    // The same name as Diary's, so this type reads what was kept as a Diary.
    static constexpr const char* NAME = "diary";
    uint64_t number = 0;
    int locks = 3;
    KEPT(number, locks)
};

class KeptTest : public testing::Test {
protected:
    // Acts as a restart of the server. References into the former world are dead afterwards. If
    // opening throws, no world is left, and the next call saves nothing.
    GameWorld& NextRun() {
        if (world) world->Save();
        world.reset();
        return world.emplace(GameWorld::Options{.file = file});
    }
    template <class Record>
    Record& OfLuna() {
        return world->Of<Record>(*world->FindByName("루나"));
    }

    TempFolder folder;
    std::string file = folder.File("accounts.json");
    std::optional<GameWorld> world;
};

TEST_F(KeptTest, RecordsOutliveRunsThatNeverLookAtThem) {
    NextRun().AddAccount("phone", "루나", GameAccount::FEMALE).level = 9;
    // Too large for a double to hold exactly, so a detour through one would show.
    OfLuna<Diary>().number = 0xFFFF'FFFF'FFFF'FFFE;
    OfLuna<Diary>().small = -5;
    OfLuna<Diary>().pages = {{"may", {{"\"춤\"", 2.5f, Mood::Wild}, {}}}};
    world->Shared<LongerDiary>().locks = 8;
    // This run saves without having asked for Luna's diary, which must still come through whole.
    NextRun().AddAccount("another");
    NextRun();

    EXPECT_EQ(world->FindByUid(1001)->level, 9u);
    // The numbers go on over the runs: 1001 and 1002 were given in the two before.
    EXPECT_EQ(world->AddAccount("third").uid, 1003u);
    const Diary& diary = OfLuna<Diary>();
    EXPECT_EQ(diary.number, 0xFFFF'FFFF'FFFF'FFFE);
    EXPECT_EQ(diary.small, -5);
    EXPECT_EQ(diary.beginnings, 1);
    ASSERT_EQ(diary.pages.size(), 1u);
    ASSERT_EQ(diary.pages.at("may").size(), 2u);
    const DiaryPage& page = diary.pages.at("may")[0];
    EXPECT_EQ(std::tuple(page.text, page.stars, page.mood), std::tuple("\"춤\"", 2.5f, Mood::Wild));
    EXPECT_EQ(world->Shared<LongerDiary>().locks, 8);
    EXPECT_THROW(OfLuna<LongerDiary>(), std::logic_error) << "two types under one name";
}

TEST_F(KeptTest, OlderFilesCanBeRead) {
    // Here the accounts are the outermost list, not a member of an object.
    Files::Write(file, R"([{"uid": 1001, "identity": "phone", "level": 2, "name": "루나", "gender": 3}])");
    NextRun();
    OfLuna<Diary>().number = 7;
    NextRun();
    EXPECT_EQ(OfLuna<LongerDiary>().number, 7u);
    // The file has no locks, so the default stays.
    EXPECT_EQ(OfLuna<LongerDiary>().locks, 3);
}

TEST_F(KeptTest, ADamagedFileStopsTheStartAndStays) {
    for (const char* text :
         {"", R"({"accounts": [{"uid": 10)", R"({"accounts": 5})", R"({"accounts": [{"uid": "x"}]})"}) {
        Files::Write(file, text);
        EXPECT_THROW(NextRun(), std::runtime_error) << text;
        EXPECT_EQ(Files::Read(file), text);
    }
}

TEST_F(KeptTest, NoTwoThingsHaveOneNumber) {
    std::set<uint64_t> numbers;
    for (int run = 0; run < 2; ++run) {
        NextRun();
        for (const char* phone : {"one", "two"})
            numbers.insert(world->Of<Local::Belongings>(world->AccountOfIdentity(phone)).Add(7, 2014).uid);
    }
    // Two runs with two people make four items. A count that began anew with each run or person
    // would repeat a number.
    EXPECT_EQ(numbers.size(), 4u);
}

}  // namespace
