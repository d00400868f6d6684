/*
 * Drives the boss fight's screen and score board with bare events and a stepped clock. The fixture
 * announces the lives and plays the intro; a test then sends boss life, judgements or scores
 * through the EventHub and reads the phase, the rows or the events that follow. The order of the
 * events is part of what is tested, so lines cannot be swapped freely. An outcome is told through
 * the callback given to StartIntro, which sets isDecided.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/boss_fight/hud/defeat_monster_ui_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/stage/board/score_classic.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "support/heard.h"
#include "support/stage_bench.h"

using testing::ElementsAre;

namespace {

using enum MISSION_JUDGE;
using ePhase = DefeatMonster_UIManager::ePhase;

// A fight without song and server, right after the boss has landed.
class BossStage : public testing::Test {
protected:
    static constexpr uint32_t LIVES = 5, BOSS_LIFE = 1'000'000;

    BossStage() {
        EventHub::InitializeMonsterLife(BOSS_LIFE);
        EventHub::InitializeUserLife(LIVES);
        screen->Initialize();
        screen->StartIntro({&life, [this] { isDecided = true; }});
        stage.bench.StepSeconds(5.2);
    }
    // lives is what the slot has left after the mission, so 0 kills it. The step lets the stage
    // take the score in before a test looks.
    void Mission(int slot, MISSION_JUDGE judge, uint32_t lives, uint32_t mission = 1) {
        EventHub::RecvScore(mission, 100, slot, judge, int(lives), 3);
        stage.bench.Step();
    }
    // From above, with their ranks' pictures.
    std::vector<std::pair<int, std::string>> Rows() {
        std::vector<Ref<Score_Classic>> rows;
        for (const Ref<Score_Classic>& row : Scene::FindAll<Score_Classic>())
            if (row->m_UserInfo) rows.push_back(row);
        std::ranges::sort(rows, std::greater(), [](const auto& row) { return row->Object().LocalPosition().y; });
        std::vector<std::pair<int, std::string>> seen;
        // Cutting 13 characters drops the common start of the sprite names and leaves, for
        // instance, me_fight. A shorter name would make substr throw.
        for (const Ref<Score_Classic>& row : rows)
            seen.emplace_back(row->m_Slot, row->Object().FindChild("Rank")->Get<Sprite>()->SpriteName().substr(13));
        return seen;
    }

    StageBench stage{{.mode = GAMEMODE::MONSTER_CLASSIC, .slots = {0, 1, 2}}};
    Ref<DefeatMonster_UIManager> screen = DefeatMonster_UIManager::Find();
    Lifetime life;
    bool isDecided = false;
};

TEST_F(BossStage, TheBoardRanksByDamageAndTheDeadStandLast) {
    using Row = std::pair<int, std::string>;
    Mission(2, COOL, 5);
    EXPECT_THAT(Rows(), ElementsAre(Row(2, "other_1st"), Row(0, "me_fight"), Row(1, "other_fight")));
    // Equal damage shares the first rank, and the lower slot then stands above.
    Mission(1, COOL, 5);
    EXPECT_THAT(Rows(), ElementsAre(Row(1, "other_1st"), Row(2, "other_1st"), Row(0, "me_fight")));
    // COOL brought 16'000 and this WOW adds 20'000. Slot 1 now has the most damage and must still
    // go to the bottom, because it is dead.
    Mission(1, WOW, 0);
    stage.bench.Step();
    EXPECT_EQ(stage.board->GetScore(1), 36'000u);  // the last mission's damage counts
    Mission(0, BAD, 5);
    EXPECT_THAT(Rows(), ElementsAre(Row(2, "other_1st"), Row(0, "me_fight"), Row(1, "other_dead")));
    // The same mission again: a dead slot gains nothing more.
    Mission(1, WOW, 0);
    EXPECT_EQ(stage.board->GetScore(1), 36'000u);
}

TEST_F(BossStage, EachGainIsShownForItsOwnTime) {
    auto rows = Scene::FindAll<Score_Classic>();
    auto own = std::ranges::find_if(rows, [](const Ref<Score_Classic>& row) { return row->IsOf(0); });
    Ref<Label> gain = (*own)->Object().FindDeep("Add Score Label")->Get<Label>();
    Mission(0, COOL, LIVES);
    stage.bench.StepSeconds(0.9);
    Mission(0, BAD, LIVES);
    // By now 1.6 seconds have passed since the first gain but only 0.7 since the second. The end
    // of the first must neither hide nor fade the label that now shows the second.
    stage.bench.StepSeconds(0.7);
    EXPECT_EQ(std::pair(gain->Text(), gain->Alpha()), std::pair(std::string("+6000"), 1.f));
}

TEST_F(BossStage, OneHitBringsOneRageAndTheWinWaitsForTheBar) {
    EventHub::MonsterLife(BOSS_LIFE + 5);  // a life that rises is no hit
    EXPECT_EQ(screen->Phase(), ePhase::NONE);
    // This one hit passes both 450'000 and 240'000, where the tests below see a rage each, yet it
    // starts only one. Once that is judged, the small hit to 190'000 is enough for the next.
    EventHub::MonsterLife(200'000);
    EXPECT_EQ(screen->Phase(), ePhase::OUTRAGE);
    EventHub::MonsterJudge(BAD, true);
    EXPECT_EQ(screen->Phase(), ePhase::NONE);
    EXPECT_TRUE(screen->PreMissionIsOutrage(1));
    EventHub::MonsterLife(190'000);
    EXPECT_EQ(screen->Phase(), ePhase::OUTRAGE);
    EventHub::MonsterJudge(BAD, true);
    EventHub::MonsterLife(0);
    // The life is 0 at once, but the win is told only between 0.8 and 1.2 seconds later.
    stage.bench.StepSeconds(0.8);
    EXPECT_FALSE(isDecided);
    stage.bench.StepSeconds(0.4);
    EXPECT_TRUE(isDecided);
    EXPECT_EQ(screen->Phase(), ePhase::WIN);
}

TEST_F(BossStage, TheNextRageWaitsForTheWordOnTheLastOne) {
    EventHub::MonsterLife(450'000);
    EventHub::MonsterJudge(WOW, true);
    // The word on the last rage comes before the new hit here and after it in the next test. In
    // both orders the new rage must wait until BLOCKED or DAMAGED has passed, and must not get
    // lost.
    EventHub::BlockedUser(true);
    EventHub::MonsterLife(240'000);
    EXPECT_EQ(screen->Phase(), ePhase::BLOCKED);
    stage.bench.StepSeconds(1.1);
    EXPECT_EQ(screen->Phase(), ePhase::OUTRAGE);
}

TEST_F(BossStage, TheNextRageReturnsAfterTheWordOnTheLastOne) {
    EventHub::MonsterLife(450'000);
    EventHub::MonsterJudge(WOW, true);
    EventHub::MonsterLife(240'000);
    EventHub::BlockedUser(false);
    EXPECT_EQ(screen->Phase(), ePhase::DAMAGED);
    stage.bench.StepSeconds(1.1);
    EXPECT_EQ(screen->Phase(), ePhase::OUTRAGE);
}

TEST_F(BossStage, WhoHasBeatenTheBossWinsWhateverEndsMeanwhile) {
    EventHub::MonsterLife(0);
    EXPECT_TRUE(screen->Draw());
    EXPECT_EQ(screen->Phase(), ePhase::WIN);
}

TEST_F(BossStage, TheAlarmEndsWithTheFightAlsoWithoutMusic) {
    // Searches the whole scene and not the screen's own objects, since the screen is gone by the
    // second look.
    auto isAlarmOn = [] {
        return std::ranges::any_of(Scene::FindAll<AudioSource>(),
                                   [](const auto& source) { return source->IsLooping(); });
    };
    EXPECT_TRUE(isAlarmOn());
    Scene::Destroy(&screen->Object());
    stage.bench.Step();
    EXPECT_FALSE(isAlarmOn());
}

TEST_F(BossStage, ARageReturnsAfterAHitTimeAndAnOutcomeEndsBoth) {
    std::vector<float> rates;
    // A hit time of 2 seconds whose callback is given the rate at its end. Nobody taps, so that
    // rate is 0.
    auto tap = [&] { screen->StartHitTime(2, {&life, [&](float rate) { rates.push_back(rate); }}); };
    EventHub::MonsterLife(450'000);
    tap();
    EXPECT_EQ(screen->Phase(), ePhase::HITTIME);
    // A judgement that falls into the hit time must not use up the rage: after 2.1 seconds the
    // phase is OUTRAGE again.
    EventHub::MonsterJudge(WOW, true);
    stage.bench.StepSeconds(2.1);
    EXPECT_THAT(rates, ElementsAre(0));
    EXPECT_EQ(screen->Phase(), ePhase::OUTRAGE);
    tap();
    // Losing drops the hit time that is running, so even after 3 seconds only the first rate has
    // been told.
    screen->Lose();
    stage.bench.StepSeconds(3);
    EXPECT_THAT(rates, ElementsAre(0));
    EXPECT_TRUE(isDecided);
}

TEST_F(BossStage, TheFightIsLostWhenNobodyLivesWhoIsStillThere) {
    Mission(1, MISS, 0);
    stage.Leave(1);  // a dead one who leaves changes nothing
    // Slot 0 is now the only one alive and keeps the fight open; its death below is what loses it.
    Mission(2, MISS, 0);
    stage.bench.StepSeconds(1.5);
    EXPECT_FALSE(isDecided);
    EXPECT_TRUE(stage.dancers->GetCharCtrl(2)->m_isZombie);
    Mission(0, MISS, 0);
    stage.bench.StepSeconds(0.8);
    EXPECT_FALSE(isDecided);
    stage.bench.StepSeconds(0.4);
    EXPECT_TRUE(isDecided);
}

TEST_F(BossStage, TheLastLifeOfThePlayer) {
    Heard judged(EventHub::OnJudgeOutrage);
    Heard blocked(EventHub::OnBlockedUser);
    Heard died(EventHub::OnDied);
    Heard damage(EventHub::OnDamagedMonster);
    Heard stones(EventHub::OnChangeGraveStone);
    Mission(0, COOL, 5, 1);
    // The mission that costs the last life still hurts the boss: BAD adds a hit of 6'000 after
    // COOL's 16'000.
    Mission(0, BAD, 0, 2);
    EXPECT_THAT(judged.All(), ElementsAre(std::tuple(1u, 0, true), std::tuple(2u, 0, false)));
    EXPECT_THAT(blocked.All(), ElementsAre(std::tuple(true), std::tuple(false)));
    EXPECT_EQ(died.Count(), 1);
    EXPECT_THAT(damage.All(), ElementsAre(std::tuple(0, 16'000u), std::tuple(0, 6'000u)));
    EXPECT_THAT(stones.All(), ElementsAre(std::tuple(0)));
}

}  // namespace
