/*
 * Checks with a recording service that a guest's achievements are not reported, that refused ones
 * are reported again and that accepted ones are not.
 */
#include "social/rewards/achievements.h"

#include <gmock/gmock.h>

#include "support/achievement_log.h"
#include "support/game_bench.h"

namespace {

void AchieveEverything() {
    Achievements::SuccessTutorial_Bubble();
    Achievements::SuccessTutorial_Classic();
    for (int mode = 0; mode < 100; ++mode) Achievements::PlayMode(GAMEMODE(mode));
}

TEST(Achievements, AreReportedUntilTheyAreAcceptedAndOnlyForTheMakersAccounts) {
    GameBench world;
    AchievementLog& log = AchievementLog::Use();
    // Has to follow Use, which signs the account in.
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GUEST;
    AchieveEverything();
    EXPECT_THAT(log.reported, testing::IsEmpty());

    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
    log.accepts = false;
    AchieveEverything();
    EXPECT_EQ(std::set(log.reported.begin(), log.reported.end()).size(), 6u);
    log.accepts = true;
    AchieveEverything();
    AchieveEverything();
    // Six refused and the same six accepted make 12; the last round adds nothing.
    EXPECT_EQ(log.reported.size(), 12u);
}

}  // namespace
