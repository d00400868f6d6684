/*
 * Checks what the stage of the team modes does with judgements, without a server: the tests raise
 * the hub's events themselves through a small bench and then read the board, the dancers, the
 * light and the cameras. A judgement reaches the board and the dancers by the same event, and a
 * round's end follows it as a second one. Board, dancers and cameras remember earlier events, so
 * the steps within a test build on each other and can't be reordered.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/board/ts_score_slot.h"
#include "modes/team/board/ts_score_team.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "modes/team/judged_player.h"
#include "platform/render/camera.h"
#include "platform/stage/animator.h"
#include "platform/ui/sprite.h"
#include "play/judge_types.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"
#include "room/room_types.h"
#include "support/heard.h"
#include "support/stage_bench.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using enum GAMEMODE;
using TEAM::TEAM_A, TEAM::TEAM_B;
// Used both for a board without a leader and for a round without a winner.
constexpr TEAM NOBODY = TEAM::NONE;
using Lines = std::vector<std::string>;
const std::vector<int> TWO_FULL_TEAMS{0, 1, 2, 3, 4, 5};

// What one mission's judgement says of a player.
struct Verdict {
    int slot;
    uint32_t score;
    bool isOut = false;
    // Being out doesn't change the grade, so the tests that let somebody fall give MISS as well.
    MISSION_JUDGE grade = MISSION_JUDGE::COOL;
};

struct TeamStageBench : StageBench {
    explicit TeamStageBench(GAMEMODE mode, std::vector<int> slots = TWO_FULL_TEAMS, int ownSlot = 0)
        : StageBench({.mode = mode, .slots = std::move(slots), .ownSlot = ownSlot}) {}

    // Raises the scores first and the round's end after them, so the listeners know the last
    // mission's results when the round closes. The players are all marked as judged, for mission 1
    // and with no combo.
    static void Judge(const std::vector<Verdict>& verdicts, bool isRoundOver = false) {
        std::vector<JudgedPlayer> players;
        for (const auto& [slot, score, isOut, grade] : verdicts)
            players.push_back({uint8_t(slot), 1, score, grade, 0, isOut, true});
        EventHub::RecvScore_TS(isRoundOver, players);
        if (isRoundOver) EventHub::RoundComplete();
    }
    ScoreManager_Classic_TS& Board() const { return *Scene::FindFirst<ScoreManager_Classic_TS>(); }
    // Slots 0 to 2 belong to the first team and 3 to 5 to the second.
    SceneObject& RowOf(int slot) const { return Board().Board(slot < 3 ? TEAM_A : TEAM_B)->Row(slot)->Object(); }
    // From the top down: height, rank and slot.
    Lines Shown(TEAM team) const {
        // Sorted by height from the top. Two rows at the same height would become one line, so
        // overlapping rows fail the comparison as well.
        std::map<float, std::string, std::greater<>> byHeight;
        for (int slot : Board().GetWinnerSlot(team)) {
            Ref<TS_Score_Slot> row = Board().Board(team)->Row(slot);
            float y = row->Object().LocalPosition().y;
            byHeight[y] = fmt::format("{} #{} slot {}", y, row->Rank(), slot);
        }
        Lines lines;
        for (const auto& [y, line] : byHeight) lines.push_back(line);
        return lines;
    }
    // Empty for a slot nobody dances in, which Bucketed has to ask before it looks.
    Ref<CharCtrl_TS> Dancer(int slot) const { return dancers->GetCharCtrl(slot).As<CharCtrl_TS>(); }
    // Who stands under a bucket.
    std::vector<int> Bucketed() const {
        std::vector<int> slots;
        for (int slot : TWO_FULL_TEAMS)
            if (Dancer(slot) && Dancer(slot)->IsBucket()) slots.push_back(slot);
        return slots;
    }
};

// ---- The board

TEST(TeamBoard, RanksEachTeamAndPutsThoseWhoAreOutBelow) {
    TeamStageBench stage(TEAM_CLASSIC);
    // Equal scores share a rank, the lower slot stands higher, and the next rank is 2 and not 3.
    // Slot 3 has more than slot 4 but is out, and so it stands in the lowest of the rows, which
    // are 36 apart.
    TeamStageBench::Judge({{0, 300}, {1, 500}, {2, 500}, {3, 800, true}, {4, 400}, {5, 900}});
    EXPECT_EQ(stage.Shown(TEAM_A), (Lines{"265 #1 slot 1", "229 #1 slot 2", "193 #2 slot 0"}));
    EXPECT_EQ(stage.Shown(TEAM_B), (Lines{"265 #1 slot 5", "229 #2 slot 4", "193 #1 slot 3"}));
    EXPECT_TRUE(stage.RowOf(3).FindChild("Out")->IsActive());

    // The round's end brings slot 3 back among the others, where its 800 puts it second.
    TeamStageBench::Judge({{3, 800}, {4, 400}, {5, 900}}, true);
    EXPECT_EQ(stage.Shown(TEAM_B), (Lines{"265 #1 slot 5", "229 #2 slot 3", "193 #3 slot 4"}));
    EXPECT_FALSE(stage.RowOf(3).FindChild("Out")->IsActive());

    stage.Leave(5);
    // The rows below move up when somebody leaves, but their points stay with the team: 800 + 400
    // + 900 are 2100.
    EXPECT_EQ(stage.Shown(TEAM_B), (Lines{"265 #1 slot 3", "229 #2 slot 4"}));
    EXPECT_EQ(stage.Board().Board(TEAM_B)->GetTeamScore(), 2100u);
}

TEST(TeamBoard, CountsCrazyHitsBesideTheRow) {
    TeamStageBench stage(TEAM_BUBBLE);
    // Lists the visible sprites beside a row from left to right, each digit by the last character
    // of its sprite's name and the word as w. Unused digits are still there but transparent, so
    // they are left out by their alpha.
    auto shown = [&](int slot) {
        std::map<float, std::string> byPlace;
        Ref<SceneObject> count = stage.RowOf(slot).FindDeep("Crazy");
        for (const Ref<Sprite>& sprite : count->GetAllInChildren<Sprite>()) {
            float x = sprite->Object().LocalPosition().x;
            bool isWord = sprite->Object().Name() == "Word";
            if (sprite->Alpha() > 0) byPlace[x] = fmt::format("{}@{}", isWord ? 'w' : sprite->SpriteName().back(), x);
        }
        Lines parts;
        for (const auto& [x, part] : byPlace) parts.push_back(part);
        return parts;
    };
    auto hit = [](int slot, int times) {
        while (times-- > 0) EventHub::IncreaseCrazyCount(slot);
    };
    EXPECT_THAT(shown(1), IsEmpty());
    hit(1, 7);
    hit(4, 12);
    // The parts are 18 apart. In the first team the number grows to the right and pushes the word
    // along; in the second the ones and the word stay and the tens go to the left.
    EXPECT_EQ(shown(1), (Lines{"7@0", "w@18"}));
    EXPECT_EQ(shown(4), (Lines{"1@-18", "2@0", "w@18"}));
    hit(1, 3);
    EXPECT_EQ(shown(1), (Lines{"1@0", "0@18", "w@36"}));
    // The row shows 999 at most, while the count itself goes on: 7 + 3 + 1000 are 1010.
    hit(1, 1000);
    EXPECT_EQ(shown(1), (Lines{"9@0", "9@18", "9@36", "w@54"}));
    EXPECT_EQ(stage.Board().GetCrazyCount(TEAM_A), 1010);

    // Clears the number from the row, and the next hit starts again from one.
    EventHub::InitCrazyCount();
    EXPECT_THAT(shown(1), IsEmpty());
    hit(1, 1);
    EXPECT_EQ(shown(1), (Lines{"1@0", "w@18"}));
}

TEST(TeamBoard, TheMoreRoundsLeadAndThenTheHigherScore) {
    TeamStageBench stage(TEAM_CLASSIC);
    Heard winners(EventHub::OnWinnerTeam);
    Heard losers(EventHub::OnLoserTeam);
    // The totals are the two scores and then the rounds won by each team.
    struct Case {
        bool isRoundOver;
        std::vector<int> totals;
        TEAM leader, winner;  // of the round, if it has one
    };
    // The cases build on each other. A round goes to the team whose rounds have grown since the
    // last round's end, so the 1 to 1 is news the first time it ends a round and none the second
    // time, even though a judgement in between had already told it. Two totals alone are ignored
    // and leave the leader as it was.
    for (const Case& one : {Case{false, {500, 500, 0, 0}, NOBODY, NOBODY},
                            {false, {500, 501, 0, 0}, TEAM_B, NOBODY},
                            {true, {500, 900, 1, 0}, TEAM_A, TEAM_A},
                            {false, {500, 900, 1, 1}, TEAM_B, NOBODY},
                            {true, {500, 900, 1, 1}, TEAM_B, TEAM_B},
                            {true, {500, 900, 1, 1}, TEAM_B, NOBODY},
                            {true, {500, 900}, TEAM_B, NOBODY}}) {
        SCOPED_TRACE(fmt::format("{} {}", one.isRoundOver, fmt::join(one.totals, " ")));
        winners.Forget();
        losers.Forget();
        EventHub::RecvTeamScore_TS(one.isRoundOver, one.totals);
        EXPECT_EQ(stage.Board().m_WinnerTeam, one.leader);
        EXPECT_EQ(winners.Count(), one.winner != NOBODY);
        // Nothing was heard in this case, so there is no last event to read.
        if (one.winner == NOBODY) continue;
        EXPECT_EQ(winners.Last(), std::tuple(one.winner));
        EXPECT_EQ(losers.Last(), std::tuple(one.winner == TEAM_A ? TEAM_B : TEAM_A));
    }
}

// ---- The dancers

TEST(TeamDancers, WhoIsOutWaitsUnderABucketUntilTheNextRound) {
    for (GAMEMODE mode : {TEAM_CLASSIC, TEAM_BUBBLE}) {
        SCOPED_TRACE(int(mode));
        TeamStageBench stage(mode, TWO_FULL_TEAMS, 2);
        Heard outs(EventHub::OnOutPlayer);
        // Two players fall here, one of them the bench's own in slot 2, and the next judgement
        // says so again. Still the event must come just once.
        TeamStageBench::Judge({{1, 0, true, MISSION_JUDGE::MISS}, {2, 0, true, MISSION_JUDGE::MISS}, {4, 10}});
        TeamStageBench::Judge({{1, 0, true, MISSION_JUDGE::MISS}, {2, 0, true, MISSION_JUDGE::MISS}});
        EXPECT_EQ(outs.Count(), 1);
        EXPECT_THAT(stage.Bucketed(), ElementsAre(1, 2));
        stage.bench.StepSeconds(0.7);
        // Compares the place on the floor and leaves the height out.
        auto place = [&](int slot) {
            return glm::vec2(stage.Avatar(slot).Position().x, stage.Avatar(slot).Position().z);
        };
        auto stand = [](const char* name) {
            glm::vec3 spot = Scene::Find(name)->Position();
            return glm::vec2(spot.x, spot.z);
        };
        EXPECT_EQ(place(1), stand("M_S_RedOut01"));
        EXPECT_EQ(place(2), stand("M_S_RedOut02"));

        // Who falls in the deciding mission keeps their place: the round's end is about everybody.
        TeamStageBench::Judge({{0, 0, true, MISSION_JUDGE::MISS}}, true);
        EXPECT_FALSE(stage.Dancer(0)->IsBucket());
        // Classic lifts the buckets with the new round, Bubble already with the end of the old
        // one.
        if (mode == TEAM_CLASSIC) EventHub::NewRound(true);
        EXPECT_THAT(stage.Bucketed(), IsEmpty());
    }
}

TEST(TeamDancers, AClassicRoundsWinnersDanceAndTheOthersAreAllUnderBuckets) {
    TeamStageBench stage(TEAM_CLASSIC);
    TeamStageBench::Judge({{1, 0, true, MISSION_JUDGE::MISS}});
    stage.dancers->Dance(true, 4);  // a doubled mission: one of the second ten
    // Slot 1 was under a bucket but belongs to the winners, so it comes out and dances with them.
    // The second team goes under buckets although nobody there had fallen.
    EventHub::WinnerTeam(TEAM_A);
    EXPECT_THAT(stage.Bucketed(), ElementsAre(3, 4, 5));
    stage.bench.StepSeconds(1.2);
    // The 4 given to Dance and the doubled mission make 14.
    EXPECT_EQ(stage.StateOf(1), "Success14");
    EXPECT_EQ(stage.StateOf(4), "Bucket01");
}

TEST(TeamDancers, ATeamIsCheeredWhenAllWhoAreLeftAreWow) {
    TeamStageBench stage(TEAM_CLASSIC);
    // Listens for one judgement at a time, so each answer holds just the teams cheered by it.
    auto cheered = [](const std::vector<Verdict>& verdicts) {
        Heard wows(EventHub::OnTeamWow);
        TeamStageBench::Judge(verdicts);
        std::vector<TEAM> teams;
        for (auto [team] : wows.All()) teams.push_back(team);
        return teams;
    };
    constexpr MISSION_JUDGE WOW = MISSION_JUDGE::WOW, MISS = MISSION_JUDGE::MISS;
    // With no verdicts there is nobody who isn't a WOW, and both teams are cheered.
    EXPECT_THAT(cheered({}), ElementsAre(TEAM_A, TEAM_B));
    // In the mission in which slot 1 falls its MISS still counts against the team. In the next one
    // it is already out and no longer counts, so the same verdicts then bring the first team its
    // cheer.
    EXPECT_THAT(cheered({{0, 1, false, WOW}, {1, 1, true, MISS}, {3, 1, false, WOW}}), ElementsAre(TEAM_B));
    EXPECT_THAT(cheered({{0, 1, false, WOW}, {1, 1, true, MISS}, {3, 1}}), ElementsAre(TEAM_A));
}

// ---- Light and cameras

TEST(TeamLight, TheCameraIsAsWideAsTheLitDancersNeed) {
    TeamStageBench stage(TEAM_BUBBLE);  // M1, F2, M3, F3, M4 and F4
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    Heard views(EventHub::OnSetFOV);
    // Returns zero if setting the slots raised no event for the view, which is what an empty list
    // does.
    auto view = [&](std::vector<int> slots) {
        views.Forget();
        light->SetSpotlightUserSlots(std::move(slots));
        return views.Count() ? std::get<0>(views.Last()) : 0;
    };
    // The -1 and the second 3 are dropped. Two dancers are left, and for two the view is 32.
    EXPECT_EQ(view({3, -1, 3, 5}), 32);
    EXPECT_EQ(view({0}), 24);
    EXPECT_EQ(view({1}), 22);
    EXPECT_EQ(view({2}), 20);
    EXPECT_EQ(view({4}), 24);
    EXPECT_EQ(view({5}), 23);
    EXPECT_EQ(view({}), 0);
    EXPECT_EQ(view({1, 4}), 32);
    // The light follows who is still there: slot 1 remains, with the 22 it has alone.
    stage.Leave(4);
    EXPECT_EQ(std::get<0>(views.Last()), 22);
}

TEST(TeamLight, ShowsTheLeadersAloneAndBringsEverybodyBack) {
    TeamStageBench stage(TEAM_BUBBLE);
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    auto onStage = [&] {
        std::vector<int> slots;
        for (int slot : TWO_FULL_TEAMS)
            if (stage.IsOnStage(slot)) slots.push_back(slot);
        return slots;
    };
    light->SetSpotlightUserSlots({3, 5});
    // The second time the light is turned on twice, which must change nothing. Turning it off is
    // doubled both times, and the dancers are still sent back just once.
    for (int times : {1, 2}) {
        light->OnSpotLight();
        if (times == 2) light->OnSpotLight();
        stage.bench.StepSeconds(0.5);
        EXPECT_THAT(onStage(), ElementsAre(3, 5));
        Heard returns(EventHub::OnReturnOwnPosition);
        light->OffSpotlight();
        light->OffSpotlight();
        stage.bench.StepSeconds(0.5);
        EXPECT_EQ(onStage(), TWO_FULL_TEAMS);
        EXPECT_EQ(returns.Count(), 1);
    }
}

// At each moment exactly one camera may film. With none, at() throws, so the test ends there and
// doesn't read past the list.
Ref<Camera> Eye() {
    EXPECT_EQ(StageBench::Filming().size(), 1u);
    return StageBench::Filming().at(0);
}

TEST(TeamCameras, ClassicGoesThroughMovesOfItsOwnAndWatchesTheLosers) {
    TeamStageBench stage(TEAM_CLASSIC);
    auto move = [] { return Eye()->Object().GetInParents<Animator>()->CurrentState().name; };
    for (int i = 0; i < 11; ++i) {
        stage.director->PlayIngameCam();
        // Ten moves, 51 to 60, and the eleventh call starts again at 51.
        EXPECT_EQ(move(), fmt::format("M_S_Camera_Ingame_ani{}", 51 + i % 10));
    }
    // No team has lost yet, so there is no view to leave and the move stays where it was.
    EventHub::NewRound(true);  // without losers
    EXPECT_EQ(move(), "M_S_Camera_Ingame_ani51");

    for (bool isCutShort : {false, true}) {
        EventHub::LoserTeam(TEAM_B);
        EXPECT_EQ(Eye()->Object().LocalPosition(), glm::vec3(-1.64f, 2.75f, -0.2f));
        EXPECT_EQ(Eye()->FieldOfView(), 35);
        // False doesn't end the view of the losers at once. It is still there after 4.8 s and gone
        // after 5.2 s, unless a new round with true cuts it short.
        EventHub::NewRound(false);
        stage.bench.StepSeconds(4.8);
        EXPECT_EQ(Eye()->FieldOfView(), 35);
        if (isCutShort)
            EventHub::NewRound(true);
        else
            stage.bench.StepSeconds(0.4);
        EXPECT_THAT(move(), testing::MatchesRegex("M_S_Camera_Ingame_start[1-3]"));
    }
}

}  // namespace
