#include <gmock/gmock.h>

#include "games/ruradivove/net/net_component_ingame_versus.h"
#include "games/ruradivove/net/net_scenario_ruradivove.h"
#include "support/game_channel.h"

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;

namespace {

class RunnerMessages : public GameChannel {
protected:
    Ref<Entity> Owner() { return PlayerInfo::Inst(); }
};

TEST_F(RunnerMessages, WhatIsSent) {
    auto story = MakeRequest<NetComponent_RuraDivove>();
    auto duel = MakeRequest<NetComponent_IngameVersus>();
    story->ReqGameScore(true, 0x010203);
    story->ReqGameScore(false, 0);
    duel->ReqGameMode(0x0102, 6, 8);
    duel->ReqMotion(3);
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{74, 0, 1, 1, 3, 2, 1, 0}, Bytes{74, 0, 1, 2, 0, 0, 0, 0},
                                       Bytes{54, 0, 1, 2, 1, 6, 8, 0}, Bytes{54, 0, 2, 3}));
}

TEST_F(RunnerMessages, AStorysResult) {
    Ref<NetScenario_RuraDivove> story = Scene::Create("Story").Add<NetScenario_RuraDivove>();
    std::vector<std::tuple<bool, int, uint32_t, std::string, uint32_t, std::string>> results;
    story->RegistGameScoreEvent(
        {Owner(), [&](bool success, int score, uint32_t firstUid, std::string first, uint32_t bestUid,
                      std::string best) { results.emplace_back(success, score, firstUid, first, bestUid, best); }});
    auto result = [](uint16_t mode, uint8_t outcome) {
        return BodyWriter()
            .U16(mode)
            .U8(outcome)
            .U32(700)
            .U32(5)
            .Text("누리", 60)
            .U32(6)
            .Text(std::string(40, 'x'), 60);
    };
    Tell(347, result(2, 1));  // of another mode
    Tell(347, result(74, 1));
    Tell(347, result(74, 3));
    std::string cut(30, 'x');
    EXPECT_THAT(results,
                ElementsAre(FieldsAre(true, 700, 5, "누리", 6, cut), FieldsAre(false, 700, 5, "누리", 6, cut)));
}

TEST_F(RunnerMessages, ARetryWaitsForItsOwnStart) {
    Ref<NetScenario_RuraDivove> story = Scene::Create("Story").Add<NetScenario_RuraDivove>();
    for (int run = 1; run <= 2; ++run) {
        story->Reset();
        EXPECT_EQ(story->StartTime(), "");
        story->Ping(true);
        ASSERT_TRUE(world.bench.StepUntil([&] { return int(sent[355].size()) == run; }));
        Tell(356, BodyWriter().Text("2030/01/02-03:04:05:006", 60));
        EXPECT_NE(story->StartTime(), "");
    }
}

TEST_F(RunnerMessages, ADuelsAnswers) {
    auto duel = MakeRequest<NetComponent_IngameVersus>();
    std::vector<std::pair<int, std::vector<VersusJudgement>>> notes;
    std::vector<std::pair<int, int>> motions;
    duel->GameMode = {Owner(),
                      [&](uint16_t number, std::vector<VersusJudgement> sides) { notes.emplace_back(number, sides); }};
    duel->Motion = {Owner(), [&](uint8_t slot, uint8_t motion) { motions.emplace_back(slot, motion); }};
    auto side = [](uint32_t uid) {
        return BodyWriter().U32(uid).U8(4).I32(-12).U16(188).U8(100).Text("2030/01/02-03:04:05:006", 60);
    };
    Tell(346, BodyWriter().U16(54).U8(2).U8(1).U8(3));
    Tell(346, BodyWriter().U16(54).U8(1).U16(300).U8(2).Raw(side(7)).Raw(side(9)));
    EXPECT_THAT(motions, ElementsAre(FieldsAre(1, 3)));
    ASSERT_EQ(notes.size(), 1u);
    EXPECT_EQ(notes[0].first, 300);
    ASSERT_EQ(notes[0].second.size(), 2u);
    EXPECT_THAT(notes[0].second[1], FieldsAre(9, 4, -12, 188, 100, "2030/01/02-03:04:05:006"));

    notes.clear();
    Tell(346, BodyWriter().U16(54).U8(1).U16(1).U8(0));
    Tell(346, BodyWriter().U16(54).U8(1).U16(2).U8(200).Raw(side(7)));  // it has fewer than it says
    Tell(346, BodyWriter().U16(54).U8(9).U16(3).U8(0));
    Tell(346, BodyWriter().U16(74).U8(1).U16(4).U8(0));
    ASSERT_EQ(notes.size(), 2u);
    EXPECT_THAT(notes[0].second, IsEmpty());
    EXPECT_EQ(notes[1].second.size(), 1u);
}

}  // namespace
