/*
 * Plays the story game from the menu to its end and checks what the player sees, hears of and
 * pays. StoryWorld opens the menu, chooses a song by its number and waits until the run plays;
 * from then on a test either lets StoryHands play or lets the run fall. Runs are followed by the
 * song's time, not by counted frames, so the waits hold for songs of different speed. The later
 * tests take something away, such as the server's answer, the chart or a figure, and look for the
 * way back to the menu or the lobby. The last one compares the pools of enemies and bullets with
 * what the charts ask for.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "data/tables/binary_data_reader.h"
#include "games/lab/lab_game.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/story/launcher_controller.h"
#include "games/ruradivove/story/story_ingame_scene_controller.h"
#include "games/ruradivove/story/story_user_controller.h"
#include "most_at_once.h"
#include "platform/device/settings.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/ui/key_finger.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/bubble/chart/key_note_base_info.h"
#include "play/bubble/chart/key_note_info.h"
#include "runner_world.h"
#include "story_hands.h"
#include "support/song_world.h"
#include "support/wanderer.h"

namespace {

// The story, from the menu on.
struct StoryWorld : RunnerWorld {
    // With the default "-" no error is allowed. Another name is answered with a 404, and only then
    // may "can't be had" be reported. The content is spoilt before the menu opens, so what is
    // loaded from there on already meets it.
    explicit StoryWorld(uint32_t coins = 5, const std::string& missing = "-")
        : RunnerWorld({.coins = coins, .hasSmallGames = false}) {
        if (missing != "-") bench.AllowErrors("can't be had");
        content->Misbehave(missing, {.status = 404});
        OpenMenu();
    }

    // The result of the search is dereferenced at once, so the screen has to be there. Ask
    // IsOpen() first, or wait for it, as Start() does.
    StoryIngameSceneController& Story() { return *Scene::FindFirst<StoryIngameSceneController>(true); }
    bool IsOpen() { return UIManager::Inst()->Loaded(UITYPE::BEAT_RUNNER_INGAME); }
    // A number that isn't among the shown songs selects nothing, and the song chosen before stays.
    // The wait at the end lets the menu finish its choice before Start is touched.
    void Choose(int song) {
        for (const auto& shown : Menu().Songs().Shown())
            if (shown->m_ID == song) Menu().SetSelectMusic(shown, false);
        bench.StepUntil([this] { return !Menu().Choosing(); }, 20);
    }
    // Chooses, touches Start and waits until the run really plays, not merely until its screen is
    // loaded. The answer is false if that takes longer than the limit, so callers assert it.
    bool Start(int song) {
        Choose(song);
        Touch("Menu/Start");
        bool showsResult = false;
        bool hasBegun = bench.StepUntil(
            [&] {
                // The card is looked for at each step and |= keeps a hit, so even a card that
                // flashes up for one frame is told below.
                showsResult |= bench.Shows("Result/Card");
                // The order matters: Story() may be called only when the screen is loaded, and &&
                // sees to that.
                return IsOpen() && Story().IsPlaying;
            },
            40);
        EXPECT_FALSE(showsResult) << "before the run";
        return hasBegun;
    }
};

// Tells whether the current enemy is alive, of this type and due in less than the given time. A
// negative time means that it is overdue: with a target at 10.0, 0.5 holds from just after 9.5 and
// -0.2 from just after 10.2.
bool IsNear(StoryIngameSceneController& story, EnumyType type, float seconds) {
    EnumyController& enemy = story.CurrentEnumy();
    return enemy.IsAlive() && enemy.GetEnumyType() == type && enemy.TargetTime() - story.CurrentMusicTime() < seconds;
}

TEST(StoryWalk, ARunWithoutAFaultIsKeptAndTold) {
    StoryWorld world;
    Bench& bench = world.bench;
    ASSERT_TRUE(world.Start(6));
    // The fallback -1 tells a landscape that was stored as 0 from one that was never stored.
    EXPECT_EQ(Settings::GetInt("SINGLE_GRESSLAND", -1), 0);
    StoryIngameSceneController& story = world.Story();
    StoryHands hands(bench);
    for (auto [type, name] :
         {std::pair(EnumyType::Monster, "monster"), {EnumyType::Bullet, "bullet"}, {EnumyType::Barrier, "wall"}}) {
        ASSERT_TRUE(hands.Until([&] { return IsNear(story, type, 0.5f); })) << name;
        bench.SavePicture(fmt::format("screens/games/ruradivove/story_{}", name));
    }

    for (Key key : {Key::Left, Key::Right}) EXPECT_TRUE(KeyFinger::PlaceOf(key)) << "without thumbs no wall is held";

    // A pause stops the song and everything that goes by it, for as long as one likes.
    bench.PressKey(Key::Escape);
    // Read after the pause has begun, so that five seconds later the time can be compared exactly
    // and not just nearly.
    float time = story.CurrentMusicTime();
    bench.Look("games/ruradivove/story_pause");
    bench.StepSeconds(5);
    EXPECT_EQ(story.CurrentMusicTime(), time);
    EXPECT_EQ(Time::Scale(), 0);
    UIManager::Inst()->Popup_OK("Your friend is here");
    bench.StepSeconds(0.5);
    bench.Look("games/ruradivove/story_message");
    world.Touch("Popup_Ok/Close");
    bench.StepSeconds(0.5);
    // The message was closed half a second ago. Had that lifted the pause, the song would now be
    // about 0.5 further, beyond the 0.2 allowed below, and this key would have paused it again.
    bench.PressKey(Key::Escape);
    EXPECT_NEAR(story.CurrentMusicTime(), time, 0.2);
    EXPECT_EQ(Time::Scale(), 1);

    ASSERT_TRUE(hands.Until([&] { return story.OnFeverTime; }));
    // The end is reckoned once, when the lambda is made. Inside its body it would move along with
    // the song and never be reached.
    hands.Until([&, later = story.CurrentMusicTime() + 1] { return story.CurrentMusicTime() > later; });
    bench.SavePicture("screens/games/ruradivove/story_fever");
    ASSERT_TRUE(hands.Until([&] { return bench.Shows("Result/Card"); }));
    bench.StepSeconds(3);
    bench.Look("games/ruradivove/story_result");

    EXPECT_EQ(bench.Get<Sprite>("Result/Card/Rank").SpriteName(), "rank_SSS");
    // Perfect() gives the count of a faultless run, so each hit has to be a Crazy one and the
    // other four counts stay at 0.
    EXPECT_EQ(bench.Get<Label>("Result/Card/Crazy/Count").Text(), std::to_string(story.Perfect().combo));
    for (const char* other : {"Wow", "Cool", "Bad", "Miss"})
        EXPECT_EQ(bench.Get<Label>(fmt::format("Result/Card/{}/Count", other)).Text(), "0");
    int score = story.Score().score;
    // The score is filled up with zeros to seven digits: 12345 is shown as 0012345.
    EXPECT_EQ(bench.Get<Label>("Result/Card/Score").Text(), fmt::format("{:07}", score));
    EXPECT_EQ(bench.Get<Label>("Result/Card/First").Text(), world.Account().name);
    EXPECT_EQ(bench.Get<Label>("Result/Card/Best").Text(), world.Account().name);
    // Five coins at the start, one paid for the run.
    EXPECT_EQ(world.Coins(), 4u);

    world.Touch("Result/Card/Buttons/Exit");
    ASSERT_TRUE(world.Shows("Menu/Start"));
    EXPECT_FALSE(world.IsOpen());
    // The score is read from the settings after the restart, so it must have been stored and not
    // only kept in memory.
    world.RestartClient();
    EXPECT_EQ(Settings::GetInt("BEST_SCORE_6"), score);
    world.OpenMenu();
    ASSERT_TRUE(world.Start(2));
    EXPECT_EQ(Settings::GetInt("SINGLE_GRESSLAND"), 1) << "the next landscape";
    bench.Look("games/ruradivove/story_snow");
}

TEST(StoryWalk, WhoeverDoesNothingFallsAndMayTryAgain) {
    // Two coins pay for the first run and one retry, 2 - 1 - 1 = 0. The second retry finds none
    // and has to lead back to the menu.
    StoryWorld world(2);
    Bench& bench = world.bench;
    ASSERT_TRUE(world.Start(10));
    StoryIngameSceneController& story = world.Story();
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Get<Widget>("Frame/Warning").Alpha() > 0; }, 60));
    bench.Look("games/ruradivove/story_warning");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Result/Card"); }, 60));
    bench.StepSeconds(3);
    EXPECT_EQ(bench.Get<Sprite>("Result/Card/Rank").SpriteName(), "rank_F");
    // The same number that a faultless run shows as Crazy is expected here as Miss.
    EXPECT_EQ(bench.Get<Label>("Result/Card/Miss/Count").Text(), std::to_string(story.Perfect().combo));
    bench.Look("games/ruradivove/story_lost");

    bench.Touch("Result/Card/Buttons/Retry");
    bench.StepSeconds(0.8);
    bench.SavePicture("screens/games/ruradivove/story_pixels");
    // The reference from the first run is still used, so a retry has to keep the same controller
    // and begin anew with it.
    ASSERT_TRUE(bench.StepUntil([&] { return story.IsPlaying; }, 40));
    EXPECT_EQ(world.Coins(), 0u);
    EXPECT_EQ(bench.Get<Label>("Health/Text").Text(), "100 / 100");
    EXPECT_EQ(bench.Get<Widget>("Frame/Warning").Alpha(), 0);
    EXPECT_LT(story.CurrentMusicTime(), 1);

    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Result/Card"); }, 60));
    bench.StepSeconds(3);
    bench.Touch("Result/Card/Buttons/Retry");
    ASSERT_TRUE(bench.StepUntil([&] { return !world.IsOpen(); }, 40)) << "no coin is left";
    ASSERT_TRUE(world.Shows("Popup_Ok"));
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(world.Shows("Menu/Start"));
    EXPECT_EQ(Time::Scale(), 1);
}

TEST(StoryWalk, WrongButtonsDoNothingAndAWallThatIsLeftHurts) {
    StoryWorld world;
    Bench& bench = world.bench;
    Settings::SetInt("SINGLE_GRESSLAND", 1);
    world.Choose(10);
    world.Touch("Menu/Start");
    // Start() is not used here, because a picture is wanted between the opening of the screen and
    // the first moment of play.
    ASSERT_TRUE(bench.StepUntil([&] { return world.IsOpen(); }, 40));
    bench.Step(3);
    bench.SavePicture("screens/games/ruradivove/story_loading");
    ASSERT_TRUE(bench.StepUntil([&] { return world.Story().IsPlaying; }, 40));
    StoryIngameSceneController& story = world.Story();
    StoryHands hands(bench);
    ASSERT_TRUE(hands.Until([&] { return IsNear(story, EnumyType::Monster, 0.05f); }));
    int score = story.Score().score;
    // The enemy is due in less than 0.05, so a right button would count now. The wrong one must
    // change neither the score nor the enemy.
    bench.Touch("Down/Defence");
    EXPECT_EQ(story.Score().score, score);
    EXPECT_TRUE(story.CurrentEnumy().IsAlive());

    auto health = [&] { return bench.Get<Label>("Health/Text").Text(); };
    // The wall is 0.2 past its target and still being held. Only then does letting go leave it
    // unfinished.
    ASSERT_TRUE(hands.Until([&] { return story.IsDashing() && IsNear(story, EnumyType::Barrier, -0.2f); }));
    // The pause comes before the release, so the hands leave the wall while the song stands still.
    // The harm, 100 - 10 = 90, may come only after the game goes on.
    story.PauseGame();
    hands.Release();
    bench.Step(30);
    EXPECT_EQ(health(), "100 / 100") << "nothing hurts in a pause";
    story.ResumeGame();
    bench.Step(30);
    EXPECT_EQ(health(), "90 / 100");
    ASSERT_TRUE(hands.Until([&] { return bench.Get<Panel>("Break/Group").Alpha() > 0; }));
    // Each wait starts from the song's time at that moment, so the pictures are taken about 1 and
    // 1 + 2 = 3 after the break is first seen.
    for (double later : {1.0, 2.0}) {
        hands.Until([&, end = story.CurrentMusicTime() + later] { return story.CurrentMusicTime() > end; });
        bench.SavePicture(fmt::format("screens/games/ruradivove/story_break{}", later));
    }
}

// Whatever the server keeps to itself, the player sees the run and gets out of it.
TEST(StoryWalk, SilenceSleepAndALostLinkDoNoHarm) {
    StoryWorld world;
    Bench& bench = world.bench;
    PlayerInfo::Inst()->m_EnterType = ENTER_TYPE::OBSERVER;  // in the room before
    ASSERT_TRUE(world.Start(10));
    StoryIngameSceneController& story = world.Story();
    bench.StepSeconds(2);
    float time = story.CurrentMusicTime();
    SongWorld::Pause(7);
    EXPECT_NEAR(story.CurrentMusicTime(), time, 0.1) << "the song waits while the device sleeps";
    bench.Touch("Up/Pause");
    SongWorld::Pause(7);
    bench.Touch("Paused/Card/Buttons/Resume");
    EXPECT_NEAR(story.CurrentMusicTime(), time, 0.5) << "also when it was paused";

    ASSERT_TRUE(bench.StepUntil([&] { return !story.IsPlaying; }, 60));
    // The servers fall silent only after the run has ended, so that it is the result that waits
    // for them. The card has to come between 12 and 22 seconds later, with "-" in place of a best
    // player.
    world.servers.Misbehave(Trouble::Silent);
    bench.StepSeconds(12);
    EXPECT_FALSE(bench.Shows("Result/Card"));
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Result/Card"); }, 10));
    bench.StepSeconds(3);
    EXPECT_EQ(bench.Get<Label>("Result/Card/Best").Text(), "-");

    world.servers.Misbehave(Trouble::None);
    // The servers answer again before the sessions are closed, so what is tested now is the lost
    // link and no longer the silence.
    world.servers.Game.ForEach([](ServerSession& session) { session.Close(); });
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Popup_Ok"); }, 20));
    bench.Look("games/ruradivove/story_lost_link");
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(bench.StepUntil([] { return !LabGame::Playing(); }, 20));
    world.GoToLobby();
    EXPECT_EQ(world.WhatIsLeft(), "");
    EXPECT_EQ(Time::Scale(), 1);
}

TEST(StoryWalk, WithoutItsChartTheMenuIsBack) {
    StoryWorld world;
    world.Choose(10);
    // Changed after the song was chosen, so that Start meets a chart that can't be found. The test
    // doesn't set it back: the last start works only if choosing or starting writes it anew.
    KeynoteData::Keynote = "nothing";
    world.bench.AllowErrors("nothing");
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Popup_Ok"); }, 40));
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(world.Shows("Menu/Start"));
    EXPECT_FALSE(world.IsOpen());
    EXPECT_TRUE(world.Start(10)) << "the next one works";
}

TEST(StoryWalk, AFigureThatIsLongOnItsWayCostsNoCoinInVain) {
    StoryWorld world;
    Settings::SetInt(AssetBundlePath::CHARACTER_KEY, 1);
    // Only one request stays without an answer. The player is asked whether to leave, says No, and
    // the run must still begin.
    world.content->Misbehave("pet5_2nd", {.isSilent = true, .times = 1});
    world.Choose(10);
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Leave this song?"); }, 40));
    world.bench.StepSeconds(1);
    world.bench.Touch("Popup_YesOrNo/No");
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.IsOpen() && world.Story().IsPlaying; }, 40));
}

TEST(StoryWalk, WithoutItsFigureNoGameBegins) {
    StoryWorld world(5, "pet5_1st");
    world.Choose(10);
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.bench.StepUntil([] { return !LabGame::Playing(); }, 60)) << "the client starts anew";
    // The content is put right before the client is up again, or the new start would lack the same
    // figure.
    world.content->Behave();
    ASSERT_TRUE(world.bench.StepUntil([] { return SceneManager::Inst() != nullptr; }, 30));
    world.GoToLobby();
    EXPECT_EQ(world.WhatIsLeft(), "");
}

// An enemy or a bullet that is used again too early can't be struck any more, or doesn't get to the launcher, which
// takes it up to a second.
TEST(StoryWalk, ThePoolsHoldWhatAnySongSends) {
    StoryWorld world;
    ASSERT_TRUE(world.Start(10));
    SceneObject& screen = world.Story().Object();
    auto enemies = int(screen.GetAllInChildren<EnumyController>(true).size());
    auto bullets = int(screen.FindDeep("Bullets")->FindChild("Normal")->GetAllInChildren<Animator>(true).size());
    KeyNoteInfo& chart = KeyNoteInfo::Inst();
    for (const auto& [id, song] : BinaryDataReader::dicMusicInfo_TableBubble) {
        // The difficulty is set before the chart is loaded. The chart is shared with the running
        // game and is overwritten here, so nothing may step the game afterwards.
        chart.SetLevelOfDifficulty(song->m_Difficulty);
        if (id == 0 || !chart.LoadFile(song->m_Keynote)) continue;
        float way = StoryRules::BaseTime(song->m_BPM);
        std::vector<std::pair<float, float>> all, blocked;
        for (const auto& note : chart.GetKeyNoteBaseInfoList()) {
            bool isLong = note->GetKeyNoteKind() == eKeyNoteKind::Long;
            // A chain sends one enemy for each tap, a beat apart. Three taps from 10.0 with a beat
            // of 0.5 come at 10.0, 10.5 and 11.0 and take three places in the pool.
            int taps = note->GetKeyNoteKind() == eKeyNoteKind::Chain ? note->GetHitBeat() : 1;
            for (int tap = 0; tap < taps; ++tap) {
                float time = note->GetTime() + chart.GetBeatTime() * float(tap);
                float held = isLong ? note->GetPathObject()->GetEntireTime() : 0;
                // An enemy is taken from its appearance until a second after its end. With a note
                // at 10, a way of 2 and a hold of 0.5 that is from 8 to 11.5.
                all.emplace_back(time - way, time + held + 1);
                if (!isLong && note->GetPos().x < 0) blocked.push_back(all.back());
            }
        }
        EXPECT_LE(MostAtOnce(all), enemies) << song->Title() << " " << song->m_Level;
        EXPECT_LE(MostAtOnce(blocked), bullets) << song->Title() << " " << song->m_Level;
    }
}

}  // namespace

// The wanderer gets a world in which song 10 has been started, so it sets out from within the run
// and not from the menu.
WANDER(RunnerStory, StoryWorld, world.Start(10))
