/*
 * Shows how the stage, the points and the team board of a duel follow what the server tells, with
 * hand-made records sent through EventHub in place of messages. Duel seats the dancers and tells
 * the teams once. After that Judge reports a round and BeginMission starts the next one, and the
 * tests look at the new line-up after both. Each report is measured against the one before it, so
 * the order of the Judge calls within a test matters.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "modes/fighter/dancers/fighter_stage.h"
#include "modes/fighter/fighter_records.h"
#include "modes/fighter/hud/dance_fighter_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "support/heard.h"
#include "support/stage_bench.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using enum MISSION_JUDGE;
using TEAM::TEAM_A, TEAM::TEAM_B;

// The dancer in slot n has the uid 100 + n, which lets a test name the next dancers by their
// slots.
constexpr uint32_t FIRST_UID = 100;

// A duel's stage and screens. The player is in slot 0, of the red team.
struct Duel : StageBench {
    // The slots in the order in which they dance.
    explicit Duel(GAMEMODE mode, std::vector<int> red = {0, 1, 2}, std::vector<int> blue = {3, 4, 5})
        : StageBench(Cast(mode, red, blue)) {
        Load({UITYPE::MISSION_JUDGE_EFFECT_DANCEFIGHTER});
        std::vector<std::shared_ptr<DanceFighter_RecvUser>> users;
        for (const auto& [slots, team] : {std::pair(red, TEAM_A), std::pair(blue, TEAM_B)})
            for (int slot : slots) {
                auto& user = *users.emplace_back(std::make_shared<DanceFighter_RecvUser>());
                // The order counts on across the teams, as the size already includes the new row:
                // red slots 2, 0, 1 get 1, 2, 3 and blue slots 5, 4, 3 get 4, 5, 6.
                std::tie(user.slot, user.team, user.order) = std::tuple(slot, team, int(users.size()));
            }
        EventHub::RecvInit_DanceFighter(users);
        bench.Step();
    }
    // It is static because it runs before the base class is built. Slots are sorted and teams are
    // added in the same sequence, so that entry i of both lists means the same dancer. The order
    // of dancing is lost here and is told by the constructor afterwards.
    static Options Cast(GAMEMODE mode, const std::vector<int>& red, const std::vector<int>& blue) {
        Options options{.mode = mode, .slots = {}};
        for (const auto* team : {&red, &blue}) options.slots.insert(options.slots.end(), team->begin(), team->end());
        std::ranges::sort(options.slots);
        for (int slot : options.slots) options.teams.push_back(std::ranges::count(red, slot) ? TEAM_A : TEAM_B);
        return options;
    }

    // Points are totals so far, red first, and not what the round added: {1, 0} followed by {1, 1}
    // means that blue has won the second round.
    struct Round {
        std::array<int, 2> rounds;
        std::array<int, 2> next{0, 3};  // slots
        std::array<int, 2> keys{};
        std::map<int, int> wins{};  // in a row, by slot
    };
    // All dancers on the stage get the same COOL, so the winner of a round can be told only from
    // the totals and the next dancers.
    void Judge(const Round& round) {
        auto record = std::make_shared<DanceFighter_RecvScore>();
        record->roundScore = round.rounds;
        record->keynoteScore = round.keys;
        // A slot that nobody has, such as 99, gives a uid that belongs to no dancer.
        for (size_t team : {0, 1}) record->nextPlayerUID[team] = FIRST_UID + uint32_t(round.next[team]);
        for (const auto& user : dancers->Info()) {
            DanceFighter_RecvUser& row = record->user.emplace_back();
            std::tie(row.slot, row.judge, row.judgeCheck) = std::tuple(user->m_SlotNum, COOL, true);
            if (round.wins.contains(row.slot)) row.wincount = round.wins.at(row.slot);
        }
        EventHub::RecvScore_DanceFighter(record);
        bench.Step();
    }
    void BeginMission() {
        DanceFighterManager::Find()->MissinStart();
        // The wait gives the dancers time to take their places before a test reads their positions
        // or states.
        bench.StepSeconds(1.2);
    }
    // From the left: the red ones who wait, both dancers, the blue ones who wait.
    std::vector<int> Line() const {
        std::vector<int> slots;
        for (const auto& user : dancers->Info()) slots.push_back(user->m_SlotNum);
        std::ranges::sort(slots, {}, [this](int slot) { return Avatar(slot).Position().x; });
        return slots;
    }
};

TEST(FighterStage, WhoDancesStandsInFrontAndTheOthersFollowInTurn) {
    for (GAMEMODE mode : {DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE}) {
        SCOPED_TRACE(int(mode));
        // The red line is mirrored: the order 2, 0, 1 reads 1, 0, 2 from the left, with the dancer
        // nearest to the middle and the next one right behind.
        Duel duel(mode, {2, 0, 1}, {5, 4, 3});
        // The Classic style begins with the blue ones in the order of their slots.
        if (mode == DANCE_FIGHTER_CLASSIC)
            EXPECT_THAT(duel.Line(), ElementsAre(1, 0, 2, 5, 3, 4));
        else
            EXPECT_THAT(duel.Line(), ElementsAre(1, 0, 2, 5, 4, 3));
        duel.BeginMission();
        EXPECT_THAT(duel.StateOf(2), testing::StartsWith("Dance"));
        EXPECT_EQ(duel.StateOf(0), "DF_Cheer_1");
        EXPECT_EQ(duel.StateOf(3), "DF_Cheer_2");

        // Blue wins, so slot 2 has lost and slot 0 takes over for red.
        duel.Judge({.rounds = {0, 1}, .next = {0, 5}});
        duel.bench.StepSeconds(0.3);
        EXPECT_EQ(duel.StateOf(2), "DF_Lose");
        duel.BeginMission();
        // The loser has gone to the back of the red line. The blue ones now stand in the order
        // they were told in, in both styles.
        EXPECT_THAT(duel.Line(), ElementsAre(2, 1, 0, 5, 4, 3));
        EXPECT_THAT(duel.StateOf(0), testing::StartsWith("Dance"));
        EXPECT_EQ(duel.StateOf(2), "DF_Cheer_1");

        // Without their dancer the blue ones stay where they are until the server names another.
        duel.Leave(5);
        duel.BeginMission();
        EXPECT_EQ(DanceFighterManager::Find()->TurnNumber(*duel.dancers->UserOf(FIRST_UID + 4)), -1);
        duel.Judge({.rounds = {1, 1}, .next = {0, 3}});
        duel.BeginMission();
        // Blue stands on the right, so the smaller x is nearer to the middle: slot 3 has passed
        // slot 4.
        EXPECT_LT(duel.Avatar(3).Position().x, duel.Avatar(4).Position().x);
    }
}

TEST(FighterRounds, AWideWinIsAnnouncedOtherwise) {
    struct Case {
        std::array<int, 2> rounds;
        std::array<int, 2> next;
        std::vector<TEAM> winner;
        std::vector<std::tuple<TEAM, int, std::vector<uint32_t>>> wide;
        int grades;
    };
    // A round counts by what it adds to the totals. A gain of one is told by OnWinnerTeam, a
    // larger one by OnTeamJudgeCount with one less than the gain: from {1, 1} to {5, 1} red gains
    // 4 and 3 is told, and from {5, 1} to {5, 3} blue gains 2 and 1 is told. When the totals stay
    // the same the round is a draw, and neither event comes.
    const Case cases[] = {
        {{1, 0}, {0, 4}, {TEAM_A}, {}, 1},           {{1, 0}, {1, 5}, {}, {}, 2},  // a draw changes nobody
        {{1, 1}, {1, 4}, {TEAM_B}, {}, 3},           {{5, 1}, {2, 5}, {}, {{TEAM_A, 3, {102, 105}}}, 4},
        {{5, 3}, {2, 99}, {}, {{TEAM_B, 1, {}}}, 5},  // nobody knows the next one
    };
    Duel duel(DANCE_FIGHTER_CLASSIC);
    Heard winners(EventHub::OnWinnerTeam);
    Heard wide(EventHub::OnTeamJudgeCount);
    Heard grades(EventHub::OnTeamJudgeWow);
    for (const Case& it : cases) {
        SCOPED_TRACE(testing::PrintToString(it.rounds));
        // Wins are forgotten before each case, but grades are not, which is why the table counts
        // them up from 1 to 5.
        winners.Forget();
        wide.Forget();
        duel.Judge({.rounds = it.rounds, .next = it.next});
        std::vector<TEAM> heard;
        for (const auto& [team] : winners.All()) heard.push_back(team);
        EXPECT_EQ(heard, it.winner);
        EXPECT_EQ(wide.All(), it.wide);
        EXPECT_EQ(grades.Count(), it.grades);
    }
    duel.bench.StepSeconds(3);
    // These totals go on from the last case, {5, 3}: red gains one point, and then blue gains
    // three at once.
    for (auto [rounds, picture] : {std::pair(std::array{6, 3}, "round"), {std::array{6, 6}, "all_kill"}}) {
        duel.Judge({.rounds = rounds});
        duel.bench.StepSeconds(0.5);
        duel.bench.SavePicture(fmt::format("screens/modes/fighter/{}_is_won", picture));
    }
}

TEST(FighterRounds, LevelOnesAreDecidedByKeyPoints) {
    Duel duel(DANCE_FIGHTER_BUBBLE);
    Ref<DanceFighterManager> manager = DanceFighterManager::Find();
    // Asking for the object first keeps a trophy that isn't in the scene from being used, and it
    // counts as not shown.
    auto hasTrophy = [](const char* name) { return Scene::Find(name) && Scene::Find(name)->IsSelfActive(); };
    manager->Opening();
    // Red leads by 2 rounds to 1, so its fewer key points don't matter.
    duel.Judge({.rounds = {2, 1}, .keys = {10, 20}});
    EXPECT_EQ(manager->GameWinnerTeam(), TEAM_A);
    EXPECT_TRUE(hasTrophy("RedTrophy") && !hasTrophy("BlueTrophy"));
    duel.Judge({.rounds = {2, 2}, .keys = {10, 20}});
    EXPECT_EQ(manager->GameWinnerTeam(), TEAM_B);
    // The trophies go by rounds alone. At 2 to 2 neither is shown, although blue is already the
    // winner with 20 key points to 10.
    EXPECT_FALSE(hasTrophy("RedTrophy") || hasTrophy("BlueTrophy"));
    duel.Judge({.rounds = {2, 2}, .keys = {2'000'000, 2'000'000}});
    EXPECT_EQ(manager->GameWinnerTeam(), TEAM::NONE);
    EXPECT_EQ(duel.bench.Get<Label>("InGame/Red/Score").Text(), "2,000,000");
}

TEST(FighterRounds, PointsCountUpOneByOne) {
    Duel duel(DANCE_FIGHTER_CLASSIC);
    DanceFighterManager::Find()->Opening();
    duel.Judge({.rounds = {0, 2}});
    auto shown = [&] { return duel.bench.Get<Label>("InGame/Blue/Rounds").Text(); };
    EXPECT_EQ(shown(), "0");
    // A point is added about every 0.2 seconds: the label shows 0 right after the report, 1 after
    // 0.22 seconds and 2 after 0.42.
    duel.bench.StepSeconds(0.22);
    EXPECT_EQ(shown(), "1");
    auto glow = [&] { return duel.bench.Get<Label>("InGame/Blue/Rounds").EffectColor().a; };
    EXPECT_NEAR(glow(), 0.22, 0.05);
    duel.bench.StepSeconds(0.2);
    EXPECT_EQ(shown(), "2");
    // One more second shows that the count stops at the total and that the glow has gone out.
    duel.bench.StepSeconds(1);
    EXPECT_EQ(shown(), "2");
    EXPECT_EQ(glow(), 0);
}

TEST(FighterBoard, WhoKeepsWinningHasBallsAndAGoldenRow) {
    Duel duel(DANCE_FIGHTER_CLASSIC);
    auto sprite = [&](const char* path) { return Ref<Sprite>(duel.bench.Get<Sprite>(path)); };
    // Draws the three balls of the first red row as text: a blank is invisible, a star is lit and
    // a dot is visible but not lit. Two wins in a row read "**.".
    auto balls = [&] {
        std::string lit;
        for (const char* ball : {"TeamRed/Row0/Balls/Ball0", "TeamRed/Row0/Balls/Ball1", "TeamRed/Row0/Balls/Ball2"})
            lit += sprite(ball)->Alpha() == 0 ? ' ' : sprite(ball)->SpriteName() == "fighter_ball_on" ? '*' : '.';
        return lit;
    };
    EXPECT_EQ(balls(), "   ");
    EXPECT_EQ(sprite("TeamRed/Row0/Rank")->SpriteName(), "rank_figher_red");
    EXPECT_EQ(sprite("TeamRed/Row1/Rank")->SpriteName(), "rank_survival_red_pos02");
    duel.Judge({.rounds = {1, 0}, .next = {0, 4}, .wins = {{0, 1}}});
    EXPECT_EQ(balls(), "*..");
    EXPECT_EQ(sprite("TeamRed/Row0/Base")->SpriteName(), "rank_ace_base");
    EXPECT_EQ(sprite("TeamBlue/Row0/Rank")->SpriteName(), "rank_survival_blue_pos00");
    duel.Judge({.rounds = {2, 0}, .next = {0, 5}, .wins = {{0, 2}}});
    EXPECT_EQ(balls(), "**.");
    // Red goes from 2 to 6 and hands over to slot 1, and the record names no wins in a row. All
    // three balls must light up nevertheless before they go out.
    duel.Judge({.rounds = {6, 0}, .next = {1, 3}});
    EXPECT_EQ(balls(), "***");  // they flash, and go out for good
    duel.bench.StepSeconds(2);
    EXPECT_EQ(balls(), "   ");
    EXPECT_EQ(sprite("TeamRed/Row0/Base")->SpriteName(), "rank_survival_red_base");
    // Those who have left aren't waited for.
    duel.Leave(4);
    duel.Judge({.rounds = {6, 0}, .next = {1, 3}});
    EXPECT_EQ(sprite("TeamBlue/Row2/Rank")->SpriteName(), "rank_survival_blue_pos02");
}

TEST(FighterEnding, TheWinnersTakeTheStageByTheirRounds) {
    struct Case {
        std::vector<int> red, blue;
        std::vector<int> winners;  // from the first place on
        std::vector<std::string> poses;
    };
    // The poses depend on the size of the team. In the last case slot 4 has won two rounds, while
    // 3 and 5 have won none and follow in their order of dancing.
    const Case cases[] = {
        {{0}, {1}, {1}, {"DF_Victory_1"}},
        {{0, 1}, {2, 3}, {3, 2}, {"DF_Victory_4", "DF_Victory_5"}},
        {{0, 1, 2}, {3, 4, 5}, {4, 3, 5}, {"DF_Victory_1", "DF_Victory_2", "DF_Victory_3"}},
    };
    for (const Case& it : cases) {
        SCOPED_TRACE(it.red.size());
        Duel duel(DANCE_FIGHTER_BUBBLE, it.red, it.blue);
        // The first to dance loses the first round, and the next one wins two.
        duel.Judge({.rounds = {1, 0}, .next = {it.red[0], it.winners[0]}});
        // Blue's total rises by one in this round and in the next, and both points go to the
        // dancer named as next for blue, who must take the first place.
        duel.Judge({.rounds = {1, 1}, .next = {it.red[0], it.winners[0]}});
        duel.Judge({.rounds = {1, 2}, .next = {it.red[0], it.winners[0]}});
        duel.dancers->Object().Get<FighterStage>()->Ending(TEAM_B);
        duel.bench.StepSeconds(0.3);
        for (size_t i = 0; i < it.winners.size(); ++i) EXPECT_EQ(duel.StateOf(it.winners[i]), it.poses[i]);
        for (int slot : it.red) EXPECT_FALSE(duel.Avatar(slot).IsActive());
    }
}

TEST(FighterTeams, OthersThanRedAndBlueAreRefused) {
    // No team at all, red alone, a third team beside the two, and a third team in place of blue.
    const std::vector<TEAM> lists[] = {{}, {TEAM_A, TEAM_A}, {TEAM_A, TEAM_B, TEAM::TEAM_C}, {TEAM_A, TEAM::TEAM_C}};
    for (const std::vector<TEAM>& teams : lists) {
        SCOPED_TRACE(teams.size());
        // A plain StageBench is used because Duel would already have told a valid pair of teams.
        StageBench stage({.mode = DANCE_FIGHTER_CLASSIC});
        std::vector<std::shared_ptr<DanceFighter_RecvUser>> users;
        for (TEAM team : teams) users.emplace_back(std::make_shared<DanceFighter_RecvUser>())->team = team;
        EventHub::RecvInit_DanceFighter(users);
        EXPECT_TRUE(stage.bench.StepUntil([&] { return stage.bench.Shows("Popup_Ok"); }, 5));
        // Nobody knows whom a round concerns.
        Heard boards(EventHub::OnRoundComplete);
        EventHub::RecvScore_DanceFighter(std::make_shared<DanceFighter_RecvScore>());
        EXPECT_EQ(boards.Count(), 0);
    }
}

}  // namespace
