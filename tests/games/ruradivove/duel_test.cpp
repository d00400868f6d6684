/*
 * Plays duels against the computer and checks how they end, how fever is shown and whether the
 * pools are large enough. Duel opens the game and lets the thumbs play with a given error for each
 * note. Its Watch serves as the condition to stop and also notes health, time and fever on the
 * way, since the scene is gone by the time a duel is over. Other tests skip the playing and hand
 * the scene controller a server message directly.
 */
#include <gtest/gtest.h>

#include "core/screens/ui_type.h"
#include "core/sound/music_records.h"
#include "core/time/time_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/kit/particle_pool_controller.h"
#include "games/ruradivove/lane/keynote_object.h"
#include "games/ruradivove/lane/lane_chart.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/versus/versus_bars.h"
#include "games/ruradivove/versus/versus_enumy_controller.h"
#include "games/ruradivove/versus/versus_ingame_scene_controller.h"
#include "games/ruradivove/versus/versus_ui_controller.h"
#include "most_at_once.h"
#include "platform/scene/time.h"
#include "play/bubble/chart/key_note_info.h"
#include "support/run_bench.h"

namespace {

// A duel with the computer, and how it went.
struct Duel {
    explicit Duel(int level) : world(UITYPE::BEAT_RUNNER_INGAME_VERSUSAI, level) {}

    // Plays until Watch finds no scene any more, and so through the closing of the game too. False
    // means that the game didn't open or that the play didn't reach its end.
    bool Run(const Thumbs::ErrorOf& errorOf) {
        if (!world.Open()) return false;
        return world.thumbs.Play(
            errorOf, [this] { return !Watch(); }, 100);
    }
    // Returns false once the scene is gone. The fields then keep what they held in the last frame
    // that had one.
    bool Watch() {
        Ref<VersusIngameSceneController> game = Scene::FindFirst<VersusIngameSceneController>();
        if (!game) return false;
        // Taken only during play, so it stays at the moment when the duel was decided.
        if (game->IsPlaying) seconds = game->CurrentMusicTime();
        user = game->User->CurrentHealthPoint;
        enumy = game->Enumy->Health();
        // A side's fever is shown at the other side's health: the bar beside the opponent's health
        // belongs to the user.
        for (auto [bar, fever] : {std::pair(game->UICon->EnumyHp->OtherSideFeverBar, &userFever),
                                  std::pair(game->UICon->UserHp->OtherSideFeverBar, &enumyFever)}) {
            fever->highest = std::max(fever->highest, bar->Gauge());
            // The highest value never sinks, so this holds only for a bar that was full first and
            // under half later. A bar that never filled doesn't count as drained.
            if (fever->highest == 100 && bar->Gauge() < 50) fever->hasDrained = true;
        }
        return true;
    }

    struct Fever {
        int highest = 0;
        bool hasDrained = false;
    };
    RunBench world;
    int user = 0, enumy = 0;
    float seconds = 0;
    Fever userFever, enumyFever;
};

constexpr float SONG_SECONDS = 58;

TEST(RunnerDuelWithComputer, EndsWhenASideHasFallen) {
    for (bool isWon : {true, false}) {
        // The weakest of the levels used here meets a perfect player, the strongest one who never
        // touches. Thus the winner should still have all 200 points, and the duel should be over
        // before second 53.
        Duel duel(isWon ? 1 : 10);
        ASSERT_TRUE(duel.Run(isWon ? Thumbs::Perfect : Thumbs::Untouched));
        EXPECT_LE(isWon ? duel.enumy : duel.user, 0);
        EXPECT_EQ(isWon ? duel.user : duel.enumy, 200);
        EXPECT_LT(duel.seconds, SONG_SECONDS - 5);
        // The last blow is shown in slow motion, which must not outlive the duel.
        EXPECT_EQ(Time::Scale(), 1);
    }
}

TEST(RunnerDuelWithComputer, EndsWithTheSongBetweenEquals) {
    Duel duel(6);
    ASSERT_TRUE(duel.world.Open());
    auto now = [] { return Thumbs::Game()->CurrentMusicTime(); };
    // Every other note is 0.25 off: note 0 is, note 1 isn't, note 2 is again. That keeps this
    // player about equal to level 6.
    auto mixed = [](size_t note) { return note % 2 ? 0.f : 0.25f; };
    // Watch must come first: once it returns false there is no game whose time could be asked.
    // Both calls of Play use it, so the fevers are followed through the whole song.
    duel.world.thumbs.Play(mixed, [&] { return !duel.Watch() || now() > 30; });
    duel.world.bench.SavePicture("screens/games/ruradivove/duel_fever");
    ASSERT_TRUE(duel.world.thumbs.Play(mixed, [&] { return !duel.Watch(); }));
    EXPECT_GT(duel.user, 0);
    EXPECT_GT(duel.enumy, 0);
    EXPECT_GT(duel.seconds, SONG_SECONDS - 3);
    EXPECT_TRUE(duel.userFever.hasDrained);
    EXPECT_TRUE(duel.enumyFever.hasDrained);
}

TEST(RunnerDuelWithComputer, HoldsAndShotsAreSeen) {
    Duel duel(5);
    ASSERT_TRUE(duel.world.Open());
    // A copy, so that the note picked from it stays valid while the game goes on.
    const std::vector<LaneNote> notes = Thumbs::Judge().Chart().notes;
    const LaneNote& held = *std::ranges::find(notes, Lane::Both, &LaneNote::lane);
    // A quarter of a second into the note, while it is still being held.
    duel.world.thumbs.Play(Thumbs::Perfect, [&] { return Thumbs::Game()->CurrentMusicTime() > held.time + 0.25f; });
    duel.world.bench.SavePicture("screens/games/ruradivove/duel_hold");
    duel.world.thumbs.Play(Thumbs::Perfect, [&] { return Thumbs::Game()->CurrentMusicTime() > held.time + 5; });
    duel.world.bench.Look("games/ruradivove/duel");
}

// The last blow may get lost, and then nobody falls.
TEST(RunnerDuelWithComputer, ClosesSoonAfterTheLastHitPoint) {
    Duel duel(5);
    ASSERT_TRUE(duel.world.Open());
    Ref<VersusIngameSceneController> game = Scene::FindFirst<VersusIngameSceneController>();
    game->OnGameMode(1, {});
    EXPECT_TRUE(game->IsPlaying);
    // One side is at 0 points, though no shot has landed. Play has to stop with the message
    // itself, and the scene has to close without waiting for a fall.
    game->OnGameMode(999, {{.uid = 7, .judge = 5, .hp = 12}, {.uid = 8, .judge = 1, .damage = -5, .hp = 0}});
    EXPECT_FALSE(game->IsPlaying);
    EXPECT_TRUE(duel.world.bench.StepUntil([] { return !Thumbs::Game(); }, 6.1));
}

// A note may end it before its bar has run out.
TEST(RunnerDuelWithComputer, EveryFeverIsSeenToRunOut) {
    Duel duel(5);
    ASSERT_TRUE(duel.world.Open());
    Ref<VersusIngameSceneController> game = Scene::FindFirst<VersusIngameSceneController>();
    game->IsPaused = true;  // no other notes
    Ref<SceneObject> bar = game->UICon->EnumyHp->OtherSideFeverBar->Object().FindDeep("Bar");
    auto tell = [&](uint8_t gauge) {
        // The fever ends two seconds from now, but only 1.5 are stepped. The bar is thus looked at
        // when three quarters of the time are over and it should be nearly empty.
        std::string end = TimeManager::GetDateTime().AddSeconds(2).ToString("yyyy/MM/dd-HH:mm:ss:fff");
        game->OnGameMode(999, {{.uid = QVE_SceneManager::UID, .hp = 9, .feverGauge = gauge, .feverTime = end},
                               {.uid = QVE_SceneManager::UID + 1, .hp = 9}});
        duel.world.bench.StepSeconds(1.5);
    };
    // The second round shows that a bar which has run out once fills and runs out again.
    for (int fever : {1, 2}) {
        tell(100);
        EXPECT_LT(bar->LocalPosition().x, -150) << fever;
        tell(0);
    }
}

// One that is used again too early holds its damage back. Shots wait for an opponent whose song began up to ten seconds
// later.
TEST(RunnerDuelWithComputer, ThePoolsHoldWhatAnySongSends) {
    constexpr float SHOT_SECONDS = 12, WAY_SECONDS = 2.8f, USUAL_BPM = 120;
    Duel duel(5);
    ASSERT_TRUE(duel.world.Open());
    int shots = Scene::FindFirst<ParticlePoolController>()->SlotCount();
    auto objects = int(Thumbs::Judge().Object().GetAllInChildren<KeynoteObject>(true).size());
    KeyNoteInfo& chart = KeyNoteInfo::Inst();
    for (const auto& [id, song] : BinaryDataReader::dicMusicInfo_TableBubble) {
        chart.SetLevelOfDifficulty(song->m_Difficulty);
        // Entry 0 and songs whose chart can't be loaded are left out.
        if (id == 0 || !chart.LoadFile(song->m_Keynote)) continue;
        std::vector<std::pair<float, float>> shown, left, right;
        for (const LaneNote& note : LaneChart(chart).notes) {
            // A note of length 1 ends where it begins; one of length 3 ends two beat times later.
            float end = note.time + chart.GetBeatTime() * float(note.length - 1);
            // A note comes into view earlier in a slow song: 2.8 seconds ahead at 120 BPM, 5.6 at
            // 60. Its object stays taken until a second after its end.
            shown.emplace_back(note.time - WAY_SECONDS * USUAL_BPM / float(song->m_BPM), end + 1);
            // A note for both lanes isn't excluded by either condition, so it takes a slot on each
            // side.
            if (note.lane != Lane::Right) left.emplace_back(end, end + SHOT_SECONDS);
            if (note.lane != Lane::Left) right.emplace_back(end, end + SHOT_SECONDS);
        }
        EXPECT_LE(MostAtOnce(shown), objects) << song->Title() << " " << song->m_Level;
        // Each side has its own slots, so the busier one decides.
        EXPECT_LE(std::max(MostAtOnce(left), MostAtOnce(right)), shots) << song->Title() << " " << song->m_Level;
    }
}

TEST(RunnerDuel, WhoStaysIsToldThatTheOtherHasLeft) {
    RunBench world(UITYPE::BEAT_RUNNER_INGAME_VERSUSAI);
    ASSERT_TRUE(world.Open());
    // Takes the opponent out of the event hub, as if that player had left.
    EventHub::RemoveUser(QVE_SceneManager::UID + 1);
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("POPUP_MESSAGE"); }, 5));
}

}  // namespace
