/*
 * Drives the pool party's screen through EventHub, with neither server nor song, and reads its
 * widgets and looping sounds. PoolScreen loads the screen and offers the inputs: Say sends a
 * notice of states, HitTime brings a melon and Swipe slices it. What the screen asks for in return
 * is caught in bursts. Time moves only when the bench steps or drags, so a test must let it pass
 * between an event and its visible effect. The timing windows for the space key are checked at the
 * end, without a screen.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "modes/pool_party/pool_party_loops.h"
#include "modes/pool_party/pool_player.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "play/classic/classic_scoring.h"
#include "support/heard.h"
#include "support/loop_bench.h"

using testing::ElementsAre;

namespace {

// A swipe from FROM_LEFT by RIGHT runs from x 520 to 820 and so passes through MIDDLE. One that
// starts in MIDDLE doesn't cross the melon.
constexpr glm::vec2 MIDDLE{640, 370}, FROM_LEFT{520, 370}, RIGHT{300, 0};

// The screen of a pool party by itself. The player is in slot 2.
struct PoolScreen : LoopBench {
    PoolScreen() : LoopBench(GAMEMODE::DANGEROUS_POOL_CLASSIC, {}) {
        PlayerInfo::Inst()->SlotNumber = 2;
        // The spectator test changes this value, so each new screen sets it back.
        PlayerInfo::Inst()->m_EnterType = ENTER_TYPE::PLAYER;
        Load({UITYPE::POOL_PARTY_UI});
    }
    // Slot 4 is in danger in each of these notices. Silence after Say(SAFE) therefore also shows
    // that another player's danger sounds no alarm.
    static void Say(PoolState own) {
        std::vector<PoolPlayer> players(6);
        players[2].state = own;
        players[4].state = PoolState::IN_DANGER;
        EventHub::RecvScorePoolParty(players);
    }
    // Counts whatever loops in the scene, so it stands for the siren only as long as nothing else
    // here loops.
    static int Sirens() {
        return int(
            std::ranges::count_if(Scene::FindAll<AudioSource>(), [](const auto& one) { return one->IsLooping(); }));
    }
    bool IsSeen(const char* part) { return bench.Get<Widget>(part).Alpha() > 0; }
    void Swipe(glm::vec2 from, glm::vec2 way) { bench.Drag(from, from + way, 0.15); }

    Heard<void(uint8_t)> bursts{EventHub::OnReqHitTimePoolParty};
};

TEST(PoolAlarm, SoundsOnceForThePlayerOnly) {
    PoolScreen screen;
    screen.Say(PoolState::SAFE);
    EXPECT_EQ(screen.Sirens(), 0);
    screen.Say(PoolState::IN_DANGER);
    EXPECT_EQ(screen.Sirens(), 1);
    screen.bench.StepSeconds(1.7);
    // A repeated notice of the same state must neither add a second siren nor send the moving text
    // back to its start.
    screen.Say(PoolState::IN_DANGER);
    screen.bench.Step();
    EXPECT_EQ(screen.Sirens(), 1);
    EXPECT_GT(screen.bench.Find("AlertText").LocalPosition().x, 100);  // it hasn't begun again
    screen.Say(PoolState::FALLEN);
    screen.bench.Step();
    EXPECT_EQ(screen.Sirens(), 0);
    EXPECT_FALSE(screen.IsSeen("AlertText"));

    screen.Say(PoolState::IN_DANGER);
    // The end of the game silences a siren that is still sounding, without a notice of safety.
    EventHub::EndGame(true);
    EXPECT_EQ(screen.Sirens(), 0);
    screen.Say(PoolState::IN_DANGER);  // for the last mission
    EXPECT_EQ(screen.Sirens(), 0);
}

TEST(PoolMelon, BurstsAfterSlicesThatCrossIt) {
    PoolScreen screen;
    EventHub::HitTime(true, 4.1f);  // 3.1 s of slicing: six slices
    screen.bench.Step();
    EXPECT_TRUE(screen.bench.Shows("Melon/Hand"));
    screen.Swipe({440, 370}, {0, -300});  // beside it
    screen.Swipe(MIDDLE, RIGHT);          // leaves it too soon
    // The hand goes away with slices that count, so its presence shows that neither swipe did.
    EXPECT_TRUE(screen.IsSeen("Melon/Hand"));
    // Three swipes upwards through x 640 and two from the left make five of the six slices. Both
    // directions count alike.
    for (int i = 0; i < 5; ++i) i % 2 ? screen.Swipe(FROM_LEFT, RIGHT) : screen.Swipe({640, 490}, {0, -300});
    EXPECT_FALSE(screen.IsSeen("Melon/Hand"));
    EXPECT_EQ(screen.bursts.Count(), 0);
    screen.Swipe(FROM_LEFT, RIGHT);
    EXPECT_THAT(screen.bursts.All(), ElementsAre(std::tuple(1)));
    // The melon has burst already, and one more swipe must not ask for a second bonus.
    screen.Swipe(FROM_LEFT, RIGHT);
    EXPECT_EQ(screen.bursts.Count(), 1);
}

TEST(PoolMelon, ASecondFingerEndsASwipe) {
    PoolScreen screen;
    Bench& bench = screen.bench;
    // 0.6 s of slicing need a single slice, so the first swipe would burst the melon if it
    // counted.
    EventHub::HitTime(true, 1.6f);
    bench.Press(FROM_LEFT);
    bench.Step(2);
    // Finger 1 comes down in the middle of the swipe. Though it is lifted again, the rest of the
    // first finger's way must not count.
    bench.Press({200, 200}, 1);
    bench.Step(2);
    bench.Release({200, 200}, 1);
    bench.Move(FROM_LEFT + RIGHT);
    bench.Step(2);
    bench.Release(FROM_LEFT + RIGHT);
    bench.Step(2);
    EXPECT_EQ(screen.bursts.Count(), 0);
    // With both fingers up a fresh swipe bursts it, so only the disturbed one was lost.
    screen.Swipe(FROM_LEFT, RIGHT);
    EXPECT_EQ(screen.bursts.Count(), 1);
}

TEST(PoolMelon, NeedsTwoSlicesASecond) {
    // The last second isn't for slicing. Of 2.1 s there remain 1.1, which make two slices; the 0.2
    // s of 1.2 still ask for one, and 1.05 leaves too little for a melon to appear.
    for (auto [seconds, slices] : {std::pair(2.1f, 2), {1.2f, 1}, {1.05f, 0}}) {
        SCOPED_TRACE(seconds);
        PoolScreen screen;
        EventHub::HitTime(true, seconds);
        for (int i = 0; i < slices; ++i) {
            EXPECT_EQ(screen.bursts.Count(), 0);
            screen.Swipe(FROM_LEFT, RIGHT);
        }
        // The comparison gives 1 or 0, the number of bursts expected.
        EXPECT_EQ(screen.bursts.Count(), slices > 0);
        EXPECT_EQ(screen.IsSeen("Melon"), slices > 0);
    }
}

TEST(PoolMelon, ShowsWhatThePlayersOwnOneWasWorth) {
    PoolScreen screen;
    EventHub::HitTime(true, 3);
    screen.bench.Step();
    // Neither another slot's 5000 nor the player's own 0 may show a bonus; only the 1000 for slot
    // 2 does.
    EventHub::RecvHitTimePoolParty(4, 5000);
    EventHub::RecvHitTimePoolParty(2, 0);
    screen.bench.StepSeconds(0.8);
    EXPECT_FALSE(screen.IsSeen("Melon/Bonus"));
    EventHub::RecvHitTimePoolParty(2, 1000);
    screen.bench.StepSeconds(0.8);
    EXPECT_TRUE(screen.IsSeen("Melon/Bonus"));
    EXPECT_EQ(screen.bench.Get<Sprite>("Melon/Bonus").SpriteName(), "pool_melon_1000");
    screen.bench.StepSeconds(1.5);
    EXPECT_FALSE(screen.IsSeen("Melon"));
}

TEST(PoolScreen, ASpectatorSeesNeitherMelonNorAlarm) {
    PoolScreen screen;
    // It changes after the screen has loaded, so the screen has to look at it when the events
    // arrive.
    PlayerInfo::Inst()->m_EnterType = ENTER_TYPE::OBSERVER;
    screen.Say(PoolState::IN_DANGER);
    EventHub::HitTime(true, 3);
    screen.bench.Step();
    EXPECT_EQ(screen.Sirens(), 0);
    EXPECT_FALSE(screen.IsSeen("Melon"));
    // A spectator still gets the winning letters.
    EventHub::EndGame(false);
    screen.bench.StepSeconds(1);
    EXPECT_TRUE(screen.bench.Shows("Win/Letters/Letter7"));
}

TEST(PoolSpaces, AreLooserInEasySongs) {
    using enum SPACE_JUDGE;
    // Here late is in seconds, and negative if the key came early.
    struct Case {
        int level;
        double late;
        SPACE_JUDGE judge;
    };
    // The same 0.07 s is BEAT_100 at levels 3 and 6 but BEAT_80 at 9. Level 11 is wider again,
    // with BEAT_100 at 0.09, so the windows don't simply shrink as levels rise. Early and late
    // presses are judged by their distance.
    for (const Case& it : {Case{6, 0.07, BEAT_100}, Case{3, 0.07, BEAT_100}, Case{9, 0.07, BEAT_80},
                           Case{7, -0.09, BEAT_80}, Case{9, 0.04, BEAT_100}, Case{3, 0.12, BEAT_70},
                           Case{9, -0.12, BEAT_70}, Case{11, 0.09, BEAT_100}, Case{3, 0.16, BEAT_MISS}})
        EXPECT_EQ(ClassicScoring::JudgeSpace(it.late, PoolParty_ClassicManager::WindowsOfLevel(it.level)), it.judge)
            << it.level << ": " << it.late;
}

}  // namespace
