/*
 * Checks what the player sees and touches in the classic mode: notes, marks, words for the grades,
 * the combo, the buttons, the switches and the lessons. Some tests run a real song with a Dancer
 * and look at the screen at chosen times. Others just create the loop and send events through
 * EventHub, then step at least one frame before they read the screen. Sprites and objects are
 * found by name in the UI tree, an empty sprite name meaning that nothing is shown. The lessons
 * use their own loop, Classic_Tutorial, which must finish loading before StartGame.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "classic_bench.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/jelly_cat_types.h"
#include "platform/device/settings.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/key_finger.h"
#include "platform/ui/sprite.h"
#include "play/classic/classic_tutorial.h"
#include "support/dancer.h"
#include "support/heard.h"
#include "support/played_mode.h"
#include "support/this_test.h"

namespace {

// Dereferences the result at once, so the name must exist in the UI tree.
SceneObject& PlayObject(const char* name) {
    return *UIManager::Inst()->UIRoot().FindDeep(name);
}

// Adds up the live particles of all systems beneath the named object, so 0 means that no effect is
// visible there.
int LivingParticles(const char* below) {
    int count = 0;
    for (Ref<ParticleSystem> system : PlayObject(below).GetAllInChildren<ParticleSystem>())
        count += int(system->Particles().size());
    return count;
}

TEST(ClassicScreens, ShowADoubledMissionBeatByBeat) {
    ClassicBench world;
    PlayerPrefsManager::SetLuckyCoinCount(1);
    WatchedLoop& loop = world.Start({{1, 2, 3, 0, 0, 3, 1, 2}, {1, 1, 1, 1}});
    Heard coins(EventHub::OnLuckyCoin);
    Dancer dancer(world.bench);
    // The small margin keeps a rounding error in the summed frame times from costing another
    // frame.
    auto danceTo = [&](double time) { dancer.DanceUntil([&] { return loop.PlayLength() >= time - 1e-4; }); };

    // The count-down goes on by one picture every half second from 2 s, so 2.25 and 3.75 lie in
    // the middle of the first and the fourth.
    danceTo(2.25);
    EXPECT_EQ(world.SpriteOf("Ready"), "note_timer_type2_01");
    EXPECT_EQ(world.SpriteOf("Keynote 1/First"), "");
    danceTo(3.75);
    EXPECT_EQ(world.SpriteOf("Ready"), "note_timer_type2_04");
    EXPECT_EQ(world.SpriteOf("LuckyCoin"), "lucky_coin");
    // The arrows of a slot are 80 apart and centred: two stand at -40 and 40, three at -80, 0 and
    // 80.
    EXPECT_EQ(PlayObject("Keynote 2").FindChild("First")->LocalPosition().x, -40);
    EXPECT_EQ(PlayObject("Keynote 3").FindChild("Third")->LocalPosition().x, 80);
    world.bench.SavePicture("screens/play/classic/count_down");

    danceTo(4);
    EXPECT_NEAR(PlayObject("Slot0").FindDeep("Timeline")->LocalPosition().y, 0, 0.1);
    EXPECT_EQ(PlayObject("Slot0").FindDeep("Streak")->Get<Sprite>()->Height(), 243);
    danceTo(4.75);
    EXPECT_EQ(world.SpriteOf("Ready"), "");
    EXPECT_THAT(world.SpriteOf("Keynote 1/First"), testing::AnyOf("", "none"));
    EXPECT_EQ(world.SpriteOf("BeatJudge1"), "");
    EXPECT_EQ(world.SpriteOf("BeatJudge2"), "decision_100");
    danceTo(5.1);
    // Four places serve eight slots. The first place already shows the space of the fifth slot,
    // although the fourth slot's beat at 5.5 is still to come.
    EXPECT_EQ(world.SpriteOf("Keynote 1/Space"), "keynote_space_normal");
    EXPECT_GT(LivingParticles("Keynote 3"), 0);
    world.bench.SavePicture("screens/play/classic/mission");
    danceTo(5.4);
    world.bench.SavePicture("screens/play/classic/space");
    danceTo(5.55);
    EXPECT_EQ(PlayObject("Slot3").FindChild("Marker")->LocalPosition().y, 0);
    danceTo(5.65);
    EXPECT_EQ(world.SpriteOf("Slot3/Marker"), "");
    danceTo(7.7);
    EXPECT_EQ(world.SpriteOf("BeatJudge1"), "decision_100");
    world.bench.SavePicture("screens/play/classic/second_half");

    // The eight beats from 4 s end at 8, where the mission is judged. The marks and the coin must
    // be gone by then, and the word has grown to its full size.
    danceTo(8.3);
    EXPECT_EQ(world.SpriteOf("Wow/Front"), "judge_wow");
    EXPECT_NEAR(PlayObject("Wow").FindChild("Front")->LocalScale().x, 1, 0.001);
    EXPECT_GT(LivingParticles("Wow"), 0);
    EXPECT_EQ(world.SpriteOf("LuckyCoin"), "");
    EXPECT_EQ(world.SpriteOf("BeatJudge1"), "");
    EXPECT_EQ(coins.Count(), 1);
    world.bench.SavePicture("screens/play/classic/wow");
    danceTo(9.4);
    EXPECT_EQ(world.SpriteOf("Wow/Front"), "");
    danceTo(11);
    // The second mission has no space, so no coin can be hidden in it.
    EXPECT_EQ(world.SpriteOf("LuckyCoin"), "");
    world.bench.Look("play/classic/bar");
}

TEST(ClassicScreens, OnlyAWowWinsTheLuckyCoinAndEffectsCanBeSwitchedOff) {
    ClassicBench world;
    PlayerPrefsManager::SetLuckyCoinCount(1);
    PlayerInfo::Inst()->m_OnEffect = false;
    // The first mission has the one space and so the coin.
    WatchedLoop& loop = world.Start({{1, 1, 1, 0}, {1, 1, 1, 1}});
    Heard coins(EventHub::OnLuckyCoin);
    // An error of 0.04 turns the space into a 90, and 3 * 6 + 5 = 23 of 24 is just a COOL. The
    // keys of the second mission are not graded by time and still give a WOW, but there is no coin
    // there.
    Dancer(world.bench, {.error = 0.04}).DanceUntil([&] {
        // The check sits inside the condition so that it runs again and again during the dance,
        // not just at the end when a burst might be over.
        EXPECT_EQ(LivingParticles("Wow") + LivingParticles("Bar"), 0);
        return loop.PlayLength() > 14.5;
    });
    EXPECT_EQ(loop.Tally().grades, (std::array<uint32_t, 5>{1, 1, 0, 0, 0}));
    EXPECT_EQ(coins.Count(), 0);
}

TEST(ClassicScreens, EachGradeHasItsWord) {
    using enum MISSION_JUDGE;
    ClassicBench world;
    world.Create();
    for (auto [grade, word] : {std::pair{COOL, "Cool"}, {NORMAL, "Normal"}, {BAD, "Bad"}, {MISS, "Miss"}}) {
        std::string front = std::string(word) + "/Front";
        EventHub::MissionJudge(grade);
        world.bench.StepSeconds(0.9);
        EXPECT_NE(world.SpriteOf(front), "");
        world.bench.SavePicture(fmt::format("screens/play/classic/grade_{}", word));
        world.bench.StepSeconds(0.4);
        // A MISS disappears earlier than the other grades: after 1.3 s it is gone while they still
        // stand, and after 1.7 s none is left. The comparison relies on MISS coming after BAD in
        // the enum.
        EXPECT_EQ(world.SpriteOf(front) != "", grade <= BAD) << word;
        world.bench.StepSeconds(0.4);
        EXPECT_EQ(world.SpriteOf(front), "");
    }
    PlayerInfo::Inst()->NowTeam = TEAM::TEAM_A;
    // The other team's result must not appear. The own team's comes with true, and that flag
    // brings the word for success although the judgement passed is FAIL.
    EventHub::MissionTeamJudge(TEAM::TEAM_B, MISSION_TEAM_JUDGE::FAIL, false);
    EventHub::MissionTeamJudge(TEAM::TEAM_A, MISSION_TEAM_JUDGE::FAIL, true);
    world.bench.Step();
    EXPECT_EQ(world.SpriteOf("Success/Front"), "judge_success");
    EXPECT_EQ(world.SpriteOf("Fail/Front"), "");

    // Three grades within one frame leave just the last on the screen, and it also takes away the
    // team's word.
    for (MISSION_JUDGE grade : {WOW, MISS, NORMAL}) EventHub::MissionJudge(grade);  // after a hitch
    world.bench.Step();
    EXPECT_EQ(world.SpriteOf("Normal/Front"), "judge_normal");
    EXPECT_EQ(world.SpriteOf("Wow/Front") + world.SpriteOf("Miss/Front") + world.SpriteOf("Success/Front"), "");

    EventHub::MissionJudge(COOL);
    // The end of the game clears the word on show, and a grade that arrives later must not bring
    // up a new one.
    EventHub::IngameEnd();
    EventHub::MissionJudge(BAD);
    world.bench.Step();
    EXPECT_EQ(world.SpriteOf("Cool/Front") + world.SpriteOf("Bad/Front"), "");
}

TEST(ClassicScreens, TheComboChangesItsColourAndStaysWithinThreeDigits) {
    ClassicBench world;
    world.Create();
    // Joins the three digits with spaces, so an unused place leaves a bare space: a combo of 9
    // reads as two spaces and one name.
    auto shown = [&] {
        world.bench.Step();
        return world.SpriteOf("Container/100") + " " + world.SpriteOf("Container/10") + " " +
               world.SpriteOf("Container/1");
    };
    // The ones digit moves right by 40 for each further digit, which keeps the number centred. The
    // colour changes at 50 and again by 123, and a combo of 1000 is shown as 999.
    const std::tuple<uint32_t, const char*, float> cases[] = {
        {9, "  combo_blue_9", 0},
        {10, " combo_blue_1 combo_blue_0", 40},
        {50, " combo_yellow_5 combo_yellow_0", 40},
        {123, "combo_red_1 combo_red_2 combo_red_3", 80},
        {1000, "combo_red_9 combo_red_9 combo_red_9", 80},
    };
    for (auto [combo, digits, onesAt] : cases) {
        EventHub::InputSuccess(combo);
        EXPECT_EQ(shown(), digits);
        EXPECT_EQ(PlayObject("Container").FindChild("1")->LocalPosition().x, onesAt);
    }
    world.bench.StepSeconds(0.9);
    EXPECT_FLOAT_EQ(PlayObject("Container").LocalScale().x, 1.1f);
    world.bench.SavePicture("screens/play/classic/combo");
    world.bench.StepSeconds(1.2);
    EXPECT_EQ(shown(), "  ");

    SetPlayedMode(GAMEMODE::FROZEN_WORLD_CLASSIC);
    // The combo before the fever makes sure that the ice comes from the fever and not from the
    // mode alone. When the fever ends, the next hit has its usual colour again.
    EventHub::InputSuccess(49);
    EventHub::FeverTime(true);
    EventHub::InputSuccess(50);
    EXPECT_EQ(shown(), " combo_ice_5 combo_ice_0");
    EventHub::FeverTime(false);
    EventHub::InputSuccess(51);
    EXPECT_EQ(shown(), " combo_yellow_5 combo_yellow_1");
    // A failure clears the number at once, without the two seconds it otherwise stays.
    EventHub::InputFailure();
    EXPECT_EQ(shown(), "  ");
}

TEST(ClassicScreens, TheButtonsActWhenTheyGoDownByThumbOrKey) {
    using enum INGAMECTRL_CLASSIC;
    ClassicBench world;
    world.Create();
    Heard presses(EventHub::OnInputCtrl);
    // Two fingers rest on the screen at the same time, told apart by their index. Each has to
    // count when it goes down, and neither holding nor lifting may add a press.
    world.bench.Press({30, 30}, 0);
    world.bench.Press({700, 340}, 1);
    world.bench.StepSeconds(1);
    world.bench.Release({30, 30}, 0);
    world.bench.PressKey(Key::Left);
    EXPECT_THAT(presses.All(), testing::ElementsAre(std::tuple(LEFT), std::tuple(RIGHT), std::tuple(LEFT)));

    presses.Forget();
    // An open popup lies over the buttons, and the arrow key must be blocked as well as the touch.
    UIManager::Inst()->Popup_OK("In the way");
    world.bench.StepSeconds(0.5);
    world.bench.PressKey(Key::Right);
    EXPECT_EQ(presses.Count(), 0);
}

TEST(ClassicScreens, HiddenNotesRunOnAndComeBackToTheirPlace) {
    ClassicBench world;
    WatchedLoop& loop = world.Start({{1, 1, 1, 1}, {1, 1, 1, 1}});
    // Taken before any note appears, as the picture to which the screen must return between the
    // missions.
    Image empty = world.bench.Picture();
    glm::vec3 place = PlayObject("Bar").LocalPosition();
    EventHub::HideKeynote(true);
    // Hiding twice must not store the hidden place as the one to come back to, which the check of
    // the position below would reveal.
    EventHub::HideKeynote(true);
    world.StepTo(3);
    // While the notes are hidden, the key has no place on the screen either.
    EXPECT_FALSE(KeyFinger::PlaceOf(Key::Left));
    Image hidden = world.bench.Picture();
    Dancer(world.bench).DanceFor(3.5);
    // From 3 s to 6.5 s a whole mission passes, and not a single pixel may change.
    EXPECT_EQ(ComparePictures(world.bench.Picture(), hidden).count, 0);
    EventHub::HideKeynote(false);
    EXPECT_EQ(PlayObject("Bar").LocalPosition(), place);
    world.bench.StepSeconds(2);
    EXPECT_EQ(ComparePictures(world.bench.Picture(), empty).count, 0);
    Dancer(world.bench).DanceFor(6);
    // The hidden mission ran on and ended as a MISS. The second one, judged at 14 s and so within
    // these last steps, is a WOW, which shows that play works again after the notes return.
    EXPECT_EQ(loop.Tally().grades, (std::array<uint32_t, 5>{1, 0, 0, 0, 1}));
}

TEST(ClassicScreens, TheSwitchesAreRemembered) {
    ClassicBench world;
    Settings::SetInt("Vibrate", 1);
    world.Create();
    world.bench.Step();
    EXPECT_EQ(world.SpriteOf("Vibration"), "option_vibration_on");
    // The fallback of -1 tells a stored 0 from a setting that was never written.
    EXPECT_EQ(Settings::GetInt("CtrlPad", -1), 0);
    world.bench.Touch("Vibration");
    world.bench.Touch("Pad");
    EXPECT_EQ(world.SpriteOf("Vibration"), "option_vibration_off");
    EXPECT_EQ(world.SpriteOf("Pad"), "btn_gamepad_on");
    EXPECT_EQ(Settings::GetInt("Vibrate"), 0);
    EXPECT_EQ(Settings::GetInt("CtrlPad"), 1);
}

// Unlike a song, a lesson stands still during a pause: after 60 s away, all twelve keys can still
// be hit and the combo is complete. The limit of 27 would not be kept if the pause counted.
TEST(ClassicLesson, APauseSkipsNothing) {
    ClassicBench world;
    auto& lesson = Scene::Create("Lesson").Add<Classic_Tutorial>();
    bool hasEnded = false;
    lesson.TutorialID(1, 50, {ThisTest(), [&] { hasEnded = true; }});
    world.bench.StepUntil([&] { return !lesson.IsLoading; });
    lesson.StartGame();
    Dancer dancer(world.bench);
    dancer.DanceFor(8);
    world.Pause(60);
    dancer.DanceUntil([&] { return hasEnded; }, 27);
    EXPECT_EQ(lesson.m_Combo, 12u);
}

TEST(ClassicLesson, CountsOnlyTheComboAndCarriesItIntoTheNextChart) {
    ClassicBench world;
    auto& lesson = Scene::Create("Lesson").Add<Classic_Tutorial>();
    int ended = 0;
    Heard marks(EventHub::OnBeatJudge);
    Heard grades(EventHub::OnMissionJudge);
    // Plays the lesson that was set last up to its end. The lesson loads over several frames, so
    // it must not be started before IsLoading is false, and the end is noticed by the count that
    // the callback raises.
    auto practise = [&](double error) {
        world.bench.StepUntil([&] { return !lesson.IsLoading; });
        lesson.StartGame();
        int before = ended;
        Dancer(world.bench, {.error = error}).DanceUntil([&] { return ended > before; }, 27);
    };

    lesson.TutorialID(1, 50, {ThisTest(), [&] { ++ended; }});
    practise(0);
    // Twelve single keys: 0 + 38 + 75 + 111 + 145 + 178 + 210 + 241 + 271 + 300 + 327 + 354.
    EXPECT_EQ(lesson.PlayerScore, 2250u);
    EXPECT_FALSE(UIManager::Inst()->UIObj(UITYPE::CLASSIC_INPUT)->IsActive());

    // No callback is passed this time, so the one from the first lesson has to stay in force, or
    // practise would never see the end.
    lesson.TutorialID(2);
    practise(0.12);
    // The second lesson goes on from the first one's twelve: 12 + 12 = 24.
    EXPECT_EQ(lesson.m_Combo, 24u);
    // In a song, a space hit 0.12 s late would be a 70. A lesson marks such a press as 100 and
    // grades no missions.
    EXPECT_THAT(marks.All(), testing::Each(testing::FieldsAre(testing::_, SPACE_JUDGE::BEAT_100, false)));
    EXPECT_EQ(grades.Count(), 0);

    // There is no lesson with this ID. It must fail and stop loading, so that nobody waits
    // forever, and it must not call the callback, which is why the count stays at 2.
    lesson.TutorialID(99);
    EXPECT_TRUE(lesson.HasFailed && !lesson.IsLoading);
    lesson.DestroyTutorial();
    // The bar is gone after a further frame.
    world.bench.Step();
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::CLASSIC_KEYNOTEBAR));
    EXPECT_EQ(ended, 2);
}

}  // namespace
