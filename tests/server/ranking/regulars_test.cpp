/*
 * Tests the ranking side of the server on two specially prepared worlds: one whose level table
 * makes levels cost next to nothing, and one where the player already holds a record. The outcome
 * is read from the fams and from the player's letters.
 */
#include "server/ranking/regulars.h"

#include <filesystem>

#include "platform/device/files.h"
#include "server/items/belongings.h"
#include "server/play/career.h"
#include "server/social/fam_office.h"
#include "server/social/post_office.h"
#include "support/lobby_world.h"

namespace {

// One world in some hundred has a fam that has hardly danced yet. Where levels cost so little, each has.
TEST(Regulars, FoundFamsThatHaveHardlyDanced) {
    namespace fs = std::filesystem;
    TempFolder folder;
    std::string sheet = "famleveltable.xml";
    // Links every table but the level one, which is written anew below; a link under that name
    // could lead the write to the real file.
    for (const auto& entry : fs::directory_iterator("content/tables"))
        if (entry.path().filename() != sheet)
            fs::create_symlink(fs::absolute(entry.path()), folder.File(entry.path().filename()));
    std::string rows;
    // Level 1 costs 0 and level 10 costs 9, hence the limit of 10 points below.
    for (int level = 1; level <= 10; ++level)
        rows += fmt::format("<Level><LEVEL>{}</LEVEL><EXP>{}</EXP></Level>", level, level - 1);
    Files::Write(folder.File(sheet), "<LevelTable>" + rows + "</LevelTable>");

    GameWorld world({.tables = folder.Path()});
    world.Get<Local::Regulars>().MoveIn();
    for (const Local::Fam& fam : world.Shared<Local::Fams>().all) {
        EXPECT_LT(fam.points, 10u);
        EXPECT_FALSE(world.Get<Local::FamOffice>().Members(fam).empty());
    }
}

TEST(Rankings, WhoHoldsATopRecordIsPaidForItOnceAWeek) {
    using namespace Local;
    LobbyWorld world({.prepare = [](LobbyWorld& world) { world.Own<Career>().classic[1] = {.score = 100}; }});
    uint32_t reward = Career::RewardOf(world.servers, Style::Classic, 1);
    ASSERT_GT(reward, 0u);
    auto prizes = [&] {
        world.RestartClient();
        world.bench.StepSeconds(3);
        return std::ranges::count(world.Own<Mailbox>().letters, std::pair(Currency::CASH, reward),
                                  [](const Letter& letter) { return std::pair(letter.thing, letter.id); });
    };
    EXPECT_EQ(prizes(), 0);
    world.servers.Rules.clockAhead += 7 * 24 * 3600;
    EXPECT_EQ(prizes(), 1);
    EXPECT_EQ(prizes(), 1) << "not at each log-in";
    // Into the second week, back to the first and into the second again: only the first step adds
    // a letter, because a week once paid isn't paid again.
    for (int days : {7, -7, 7}) {  // the date was wrong for a moment
        world.servers.Rules.clockAhead += days * 24 * 3600;
        EXPECT_EQ(prizes(), 2) << days;
    }
}

}  // namespace
