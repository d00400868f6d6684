/*
 * Checks how the dancers of a stage draw their dances, keep the beat, fall, change places and
 * leave. Tests drive them by reports, events and calls to stage.dancers, step the frames, and read
 * back the Animator's state, the marks over a head and the places. BeatsInto is the measure of
 * time: it turns the state's progress into beats, so that a test can compare it with the seconds
 * that have passed. Dances come from the room's seed, which has to give the same ones whatever the
 * player's slot or options are.
 */
#include <gmock/gmock.h>

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/scene/frame_loop.h"
#include "platform/stage/animator.h"
#include "platform/ui/sprite.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/dance_draw.h"
#include "play/stage/dancers/head_judge.h"
#include "support/stage_bench.h"
#include "support/heard.h"

namespace {

using enum MISSION_JUDGE;
using testing::ElementsAre;

// The clips' names in the order of their states, which count from 1. A clip with no tracks means
// that no dance has been put into the state.
std::vector<std::string> DancesOf(const Animator& animator, int count) {
    std::vector<std::string> names;
    for (int index = 1; index <= count; ++index) {
        std::shared_ptr<AnimationClip> clip = animator.Controller()->GetClip(fmt::format("Dance{}", index));
        EXPECT_FALSE(clip->Tracks().empty()) << index;
        names.push_back(clip->Name());
    }
    return names;
}

std::string MarkOver(StageBench& stage, int slot, const char* which = "Grade") {
    Ref<Sprite> mark = stage.Avatar(slot).FindChild("HeadJudge")->FindChild(which)->Get<Sprite>();
    return mark->Alpha() > 0 ? mark->SpriteName() : "";
}

float BeatsInto(const Animator& animator) {
    AnimatorState state = animator.CurrentState();
    // time is the share of the state that has played, so time * length is seconds; at 128 beats a
    // minute a beat is about 0.469 s.
    return state.time * state.length / StageBench::BEAT;
}

TEST(DanceDraw, UsesEachOnceBeforeAnyComesAgainAndNeverDrawsForEver) {
    DanceDraw draw;
    auto take = [&](int times, int count) {
        std::set<int> drawn;
        while (times--) drawn.insert(draw.Next(count));
        return drawn;
    };
    EXPECT_THAT(take(3, 3), ElementsAre(0, 1, 2));
    EXPECT_THAT(take(3, 3), ElementsAre(0, 1, 2));
    // Ten of eleven leave at most one of the first two free.
    EXPECT_EQ(take(10, 11).size(), 10u);
    // Three draws, not two: if only 0 is still free it comes first, and the new round may begin
    // with 0 again before 1 comes.
    EXPECT_THAT(take(3, 2), ElementsAre(0, 1));
    EXPECT_EQ(draw.Next(0), 0);
}

TEST(Dancers, AllClientsOfARoomShowTheSameDances) {
    for (auto [mode, count] : {std::pair(GAMEMODE::INDIVIDUAL_CLASSIC, 20), {GAMEMODE::INDIVIDUAL_BUBBLE, 10}}) {
        auto dancesSeen = [&](int ownSlot, int seed, bool movesCamera) {
            StageBench stage({.mode = mode, .ownSlot = ownSlot, .seed = seed, .movesCamera = movesCamera});
            EXPECT_EQ(DancesOf(stage.AnimatorOf(0), count), DancesOf(stage.AnimatorOf(2), count));
            // The next number of the shared Chance tells whether equally many were drawn: if a
            // spectator or the camera option took one more, it would differ, and later draws with
            // it.
            return std::pair(DancesOf(stage.AnimatorOf(0), count), Chance::Shared().Next());
        };
        auto first = dancesSeen(0, 7, true);
        EXPECT_EQ(std::set(first.first.begin(), first.first.begin() + 10).size(), 10u);
        EXPECT_EQ(dancesSeen(9, 7, false), first);
        EXPECT_NE(dancesSeen(0, 8, true).first, first.first);
    }
}

TEST(Dancers, AClassicDanceBeginsOnItsBeatAndKeepsTheSongsTempo) {
    StageBench stage;
    EXPECT_FLOAT_EQ(stage.dancers->GetCharCtrl(1)->GetAniLength("Dance3"), 4 * StageBench::BEAT);
    EXPECT_FLOAT_EQ(stage.dancers->GetCharCtrl(1)->GetAniLength("Dance13"), 8 * StageBench::BEAT);
    // It is called for 0.3 beats early. Eight beats of dance and four of success make twelve.
    stage.dancers->Dance(true, 3);
    // One frame for the start and 60 for a second. 1 / BEAT is 2.13 beats, less the 0.3 it was
    // early: 1.83 into the dance.
    stage.bench.Step(1 + 60);
    EXPECT_EQ(stage.StateOf(1), "Dance13");
    EXPECT_NEAR(BeatsInto(stage.AnimatorOf(1)), 1 / StageBench::BEAT - 0.3, 0.01);
    stage.bench.Step(6 * 60);
    EXPECT_EQ(stage.StateOf(1), "Ready");
    EXPECT_NEAR(BeatsInto(stage.AnimatorOf(1)), 7 / StageBench::BEAT - 0.3 - 12, 0.01);
}

TEST(Dancers, AClassicMissFallsByTheListThatThePlayersOwnResultsMoveOn) {
    StageBench stage;  // its list is 2, 1, 1
    auto poseAfterMiss = [&](int slot) {
        stage.Report(slot, 0, MISS);
        stage.bench.StepSeconds(0.3);
        return stage.StateOf(slot);
    };
    // Slot 1 falls by the list's first entry, 2, and leaves the list where it is. Slot 0 is the
    // player: it takes the same 2 and moves the list on, so slot 2 gets the 1.
    EXPECT_EQ(poseAfterMiss(1), "Fail2");
    EXPECT_EQ(poseAfterMiss(0), "Fail2");
    EXPECT_EQ(poseAfterMiss(2), "Fail1");
    EXPECT_EQ(MarkOver(stage, 2), "head_miss");
    stage.bench.StepSeconds(2.5);
    EXPECT_EQ(MarkOver(stage, 2), "");

    stage.Report(0, 10, BAD);
    stage.Report(0, 20, WOW);
    stage.Report(77, 0, MISS);
    stage.bench.StepSeconds(0.3);
    EXPECT_EQ(stage.StateOf(0), "Ready");
    EXPECT_EQ(MarkOver(stage, 0), "head_wow");
    // BAD and WOW have moved the list on twice more, over its end to the first entry, 2; the
    // report for slot 77 did not count.
    EXPECT_EQ(poseAfterMiss(1), "Fail2");
}

TEST(Dancers, TheBubbleRoutineStaysOnTheBeatAtTwentyFramesASecond) {
    StageBench stage({.mode = GAMEMODE::INDIVIDUAL_BUBBLE});
    stage.dancers.As<CharManager_Bubble>()->SetCurrentMission(1, false);
    stage.bench.Step();
    // A dance of twelve beats lasts 5.625 s, which is 112.5 frames of 0.05 s. The half frame left
    // over must go to the next dance, or the routine falls behind the song.
    for (int frame = 0; frame < 58 * 20; ++frame) Engine::Step(0.05);
    // Ten times twelve beats, and it has begun again.
    EXPECT_EQ(stage.StateOf(0), "Dance1");
    // 58 s are 123.73 beats, so 3.73 into the eleventh dance. 0.02 beats are about 9 ms, less than
    // one frame of 50 ms, so a single lost frame shows.
    EXPECT_NEAR(BeatsInto(stage.AnimatorOf(0)), 58 / StageBench::BEAT - 120, 0.02);
}

TEST(Dancers, WhoFailsABubbleMissionJoinsTheNextOneInStep) {
    StageBench stage({.mode = GAMEMODE::INDIVIDUAL_BUBBLE});
    CharManager_Bubble& bubble = *stage.dancers.As<CharManager_Bubble>();
    auto isDancing = [&](int slot) { return stage.StateOf(slot).starts_with("Dance"); };
    bubble.SetCurrentMission(3, false);
    stage.bench.StepSeconds(0.5);
    stage.Report(0, 0, BAD, 3);
    stage.Report(1, 0, MISS, 2);  // too late
    stage.Report(2, 0, MISS, 0);  // no mission's
    stage.bench.StepSeconds(0.5);
    EXPECT_THAT(stage.StateOf(0), testing::StartsWith("Fail"));
    EXPECT_TRUE(isDancing(1) && isDancing(2));
    EXPECT_THAT((std::array{MarkOver(stage, 0), MarkOver(stage, 1), MarkOver(stage, 2)}),
                ElementsAre("head_bad", "head_miss", ""));

    // With everybody down, only the unseen dancer knows the place.
    stage.Report(1, 0, MISS, 3);
    stage.Report(2, 0, MISS, 3);
    stage.bench.StepSeconds(6);
    bubble.SetCurrentMission(4, true);
    stage.Report(1, 0, MISS, 4);  // nobody falls in a show
    stage.bench.StepSeconds(0.5);
    // 7.5 s after the routine began, which is 16 beats, its second dance is 4 beats old. Neither
    // the falls nor mission 4 may start the count again.
    for (int slot : {0, 1, 2}) {
        EXPECT_EQ(stage.StateOf(slot), "Dance2");
        EXPECT_NEAR(BeatsInto(stage.AnimatorOf(slot)), 7.5 / StageBench::BEAT - 12, 0.1);
    }
}

TEST(Dancers, ANewLeaderChangesPlacesOrWalksToTheEmptyTopSpot) {
    // Slots are not indexes: spots go by the order here, so 255 starts on Spot(2), and that is
    // where 4 lands when they change places.
    StageBench stage({.slots = {4, 200, 255}, .ownSlot = 255});
    EventHub::ChangeTop(4, 255);
    stage.bench.StepSeconds(1);
    EXPECT_EQ(stage.Avatar(255).Position(), stage.Spot(0));
    EXPECT_EQ(stage.Avatar(4).Position(), stage.Spot(2));
    EXPECT_EQ(stage.dancers->PlayerPosIndex(), 1);

    stage.Leave(255);
    // The old leader is gone, so nobody changes places with 200; it walks alone from Spot(1).
    EventHub::ChangeTop(255, 200);
    stage.bench.Step(20);
    EXPECT_LT(stage.Avatar(200).Position().z, stage.Spot(1).z / 3);
    stage.bench.StepSeconds(1);
    EXPECT_EQ(stage.Avatar(200).Position(), stage.Spot(0));
}

TEST(Dancers, OnlyADuelsLeaderComesToTheMiddleAndGoesBack) {
    StageBench stage({.mode = GAMEMODE::RANK_BUBBLE, .slots = {0, 1}});
    EventHub::MoveTop(1, false);
    EventHub::MoveTop(1, false);
    EXPECT_EQ(stage.Avatar(1).Position(), stage.Spot(2));
    EventHub::MoveTop(0, true);
    EXPECT_EQ(stage.Avatar(1).Position(), stage.Spot(1));
    // While positions are fixed a new leader stays where they are.
    stage.dancers.As<CharManager_Bubble>()->OnFixedPosition(true);
    EventHub::MoveTop(0, false);
    EXPECT_EQ(stage.Avatar(0).Position(), stage.Spot(0));
}

TEST(Dancers, WhoLeavesWhileLoadingStaysUntilTheStartAndPassesTheMasterOn) {
    StageBench stage({.slots = {0, 1, 2, 3}, .ownSlot = 3, .hasStarted = false});
    Heard masters(EventHub::OnNextMaster_Ingame);
    Heard gone(EventHub::OnDisconnectUser);
    stage.Leave(1);
    stage.Leave(0);
    stage.Leave(50);
    stage.bench.Step();
    // Slot 1 leaves first and is not the master. When slot 0 goes, 1 is no longer there to follow,
    // so slot 2 becomes master, and this is told once.
    EXPECT_THAT(masters.All(), ElementsAre(std::tuple(102u)));
    EXPECT_TRUE(stage.dancers->GetAvatar(0));
    stage.dancers->ImplementRemoveUser();
    stage.bench.Step();
    EXPECT_THAT(gone.All(), ElementsAre(std::tuple(1), std::tuple(0)));
    EXPECT_FALSE(stage.dancers->GetAvatar(0) || Scene::Find("Dancer0"));
}

TEST(Dancers, ThePlayerStaysOutWhenAnotherLeaves) {
    StageBench stage;
    stage.dancers->GetCharCtrl(1)->ChangeZombie(180);
    EXPECT_FALSE(PlayerInfo::Inst()->IsDied);
    stage.dancers->GetCharCtrl(0)->ChangeZombie(180);
    stage.Leave(2);
    stage.bench.StepSeconds(0.2);
    EXPECT_TRUE(PlayerInfo::Inst()->IsDied);
    EXPECT_FALSE(stage.AnimatorOf(0).IsEnabled());
    Scene::Destroy(&stage.dancers->Object());
    stage.bench.Step(2);
    EXPECT_FALSE(PlayerInfo::Inst()->IsDied || Scene::Find("Dancer0") || Scene::Find("DanceTable"));
}

TEST(Dancers, OneWhoseClothesComeDuringTheSongDancesOn) {
    StageBench stage;
    stage.dancers->Dance(true, 1);
    stage.bench.StepSeconds(0.5);
    Ref<SceneObject> oldBody = stage.Avatar(1).FindChild("Body");
    CharInfo& looks = *stage.Avatar(1).Get<CharInfo>();
    looks.SetEquip(looks.GetFigureChar(), false, true);
    stage.bench.StepSeconds(1);
    // A Ref turns false once its object is destroyed. If the old body were still there, the checks
    // below would say nothing about new clothes.
    ASSERT_FALSE(oldBody);
    EXPECT_EQ(stage.StateOf(1), "Dance11");
    EXPECT_NEAR(BeatsInto(stage.AnimatorOf(1)), BeatsInto(stage.AnimatorOf(0)), 0.05);
}

TEST(Dancers, ADanceThatIsMissingIsNotWaitedFor) {
    StageBench stage;
    CharCtrl_Ingame& dancer = *stage.dancers->GetCharCtrl(0);
    stage.bench.ExpectError("SetDance : WIN, 0");
    dancer.SetDance(DANCETYPE::WIN, "Dance1", 0, 1);
    EXPECT_FALSE(dancer.NowLoading());
}

TEST(Dancers, AModesPosesAreLoadedForTheirSideAndOutliveASwitch) {
    StageBench stage({.mode = GAMEMODE::RANK_CLASSIC, .slots = {0, 1}});
    auto clipOf = [&](int slot, const char* name) { return stage.AnimatorOf(slot).Controller()->GetClip(name); };
    // Twice, as the second switch to the poses must find them still loaded.
    for (int round = 0; round < 2; ++round) {
        stage.dancers->ChangeAnimationController(true);
        for (const char* name : {"Provoke", "Win", "Lose"}) EXPECT_FALSE(clipOf(1, name)->Tracks().empty()) << name;
        EXPECT_NE(clipOf(0, "Provoke")->Name(), clipOf(1, "Provoke")->Name());
        stage.dancers->ChangeAnimationController(false);
        // The song's 128 beats a minute over 120, about 1.067; the number has to be there after
        // the switch back too.
        EXPECT_FLOAT_EQ(stage.AnimatorOf(1).GetNumber("DanceSpeed20"), 128.f / 120);
    }
}

TEST(Dancers, SlimesStandForTheOthersInARankingRoom) {
    StageBench stage({.mode = GAMEMODE::RANK_INDIVIDUAL_BUBBLE});
    PlayerInfo::Inst()->m_OnCharacterOnOff = false;
    stage.dancers->InactiveCharacters();
    stage.bench.StepSeconds(0.5);
    EXPECT_FALSE(stage.Avatar(0).FindDeep("slime"));
    EXPECT_TRUE(stage.Avatar(1).FindDeep("slime") && stage.Avatar(2).FindDeep("slime"));
    EXPECT_TRUE(stage.AnimatorOf(0).IsEnabled() && !stage.AnimatorOf(1).IsEnabled());
    stage.bench.Look("play/stage/slimes");
}

TEST(Dancers, TheSpecialMarksOfTheModes) {
    StageBench stage({.slots = {0}});
    HeadJudge& marks = *stage.Avatar(0).GetInChildren<HeadJudge>();
    struct Case {
        bool isDealer, isSuccess, isHitTime;
        const char *explorer, *ruzizoz;
    };
    // Both texts are checked in turn on the same mark, with no step between. In the second row the
    // empty ruzizoz therefore means that the mark from JudgeExplorer is taken away.
    const Case cases[] = {
        {true, true, true, "Monster_outrage_sword_small", "Monster_HitTime_Time_electric"},
        {true, false, true, "Monster_outrage_boom_small", ""},
        {true, true, false, "Monster_outrage_save_small", "Monster_outrage_save_small"},
        {true, false, false, "Monster_outrage_boom_small", "Monster_outrage_electric_small"},
        {false, true, false, "Explorer_outrage_heal_small", "Monster_outrage_reset_small"},
        {false, false, false, "", "Monster_outrage_electric_small"},
    };
    for (const Case& it : cases) {
        stage.bench.StepSeconds(2);
        marks.JudgeExplorer(it.isDealer, it.isSuccess, it.isHitTime);
        EXPECT_EQ(MarkOver(stage, 0, "Special"), it.explorer);
        marks.JudgeExplorerRuzizoz(it.isDealer, it.isSuccess, it.isHitTime);
        EXPECT_EQ(MarkOver(stage, 0, "Special"), it.ruzizoz);
    }
}

}  // namespace
