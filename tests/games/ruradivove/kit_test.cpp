/*
 * Tests the parts that the runner games share: fitting to the screen, music and what moves to it,
 * the runner's health and poses, the retry and the pool of shots. Most scenes are built from small
 * JSON templates, so that a test holds only the components it needs and knows their numbers. Time
 * passes only when the bench is stepped, which lets the tests pin down moments to a few frames.
 * Scenes and the time scale are shared state, so what a test changes there must not reach the
 * next.
 */
#include <gmock/gmock.h>

#include "core/sound/music_records.h"
#include "games/ruradivove/frame/scene_controller.h"
#include "games/ruradivove/ingame/health_bar_ui.h"
#include "games/ruradivove/ingame/ready_controller.h"
#include "games/ruradivove/ingame/runner_figure.h"
#include "games/ruradivove/ingame/user_controller.h"
#include "games/ruradivove/kit/particle_pool_controller.h"
#include "games/ruradivove/kit/screen_fitting.h"
#include "games/ruradivove/sound/band_analysis.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/audio/audio_source.h"
#include "platform/render/camera.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"
#include "platform/template/templates.h"
#include "platform/ui/widget.h"
#include "runner_run.h"
#include "support/sample_world.h"

using testing::ElementsAre;
using testing::FloatNear;

REFLECT(PlainRun, IngameSceneController)

namespace {

// ---- Screens

TEST(RunnerScreens, CamerasKeepTheWidthThatTheyWereMadeFor) {
    // A 4:3 screen, where the design is 16:9. For the same width the height has to grow by (16 /
    // 9) / (4 / 3) = 4 / 3, which takes the flat camera's size from 3 to 4. For the deep one the
    // tangent of half the angle grows by that factor.
    Bench bench({.width = 960, .height = 720});
    Templates::AddText("run", R"({"name": "Run", "components": [
        {"type": "SceneController", "cameras": ["Flat", "Deep"], "defaultCameraValues": [3, 60]}], "children": [
        {"name": "Flat", "components": [{"type": "Camera", "isOrthographic": true}]}, {"name": "Deep", "components": [{"type": "Camera"}]}]})");
    SceneObject& run = *Templates::Create("run");
    bench.Step(2);
    EXPECT_TRUE(run.Get<SceneController>()->LoadingComplete);
    EXPECT_FLOAT_EQ(run.FindChild("Flat")->Get<Camera>()->OrthographicSize(), 4);
    // tan(30) x 4 / 3 = 0.7698, whose angle is 37.59.
    EXPECT_NEAR(run.FindChild("Deep")->Get<Camera>()->FieldOfView(), 75.18, 0.01);
}

TEST(RunnerScreens, BarsCoverWhatTheDesignLeavesFree) {
    Bench bench;
    Templates::AddText(
        "bars",
        R"({"name": "Bars", "components": [{"type": "FillRectTransform", "leftRectTransform": "Left", "topRectTransform": "Top"}],
        "children": [{"name": "Left", "components": [{"type": "Widget"}]}, {"name": "Top", "components": [{"type": "Widget"}]}]})");
    SceneObject& bars = *Templates::Create("bars");
    auto sizes = [&](glm::vec2 canvas) {
        // The free space is shared between two opposite bars: (1600 - 1280) / 2 = 160 at the side,
        // (960 - 720) / 2 = 120 at the top.
        bars.Get<FillRectTransform>()->SetSize({1280, 720}, canvas);
        Ref<Widget> left = bars.FindChild("Left")->Get<Widget>(), top = bars.FindChild("Top")->Get<Widget>();
        return std::array{left->Width(), left->Height(), top->Width(), top->Height()};
    };
    EXPECT_THAT(sizes({1600, 720}), ElementsAre(160, 720, 0, 0));
    EXPECT_THAT(sizes({1280, 960}), ElementsAre(0, 0, 1280, 120));
    // This case has to come last, as it expects the sizes that the one before has left.
    EXPECT_THAT(sizes({1280, 720}), ElementsAre(0, 0, 1280, 120)) << "nothing is free, and nothing changes";
}

// ---- Sound

TEST(RunnerSound, BandsAreWeighedAndComparedWithTheirLoudestMoment) {
    BandAnalysis music;
    std::array<float, BandAnalysis::SAMPLES> samples{};
    samples[0] = samples[1] = 0.4f;  // the lowest band: (0.4 x 1 + 0.4 x 2) / 2 x 10
    samples[511] = 0.1f;             // the highest: 0.1 x 512 / 512 x 10
    music.Update(samples);
    EXPECT_NEAR(music.FreqBand[0], 6, 1e-5);
    EXPECT_NEAR(music.FreqBand[7], 1, 1e-5);
    // A band is divided by the highest value it has had so far. In the first update that is the
    // value itself, so the result is 1.
    EXPECT_FLOAT_EQ(music.AudioBand[0], 1);
    EXPECT_FLOAT_EQ(music.Amplitude, 1);
    samples = {};
    music.Update(samples);
    EXPECT_EQ(music.AudioBand[0], 0);
    // The raw band drops to 0 at once, but the buffer sinks slowly: by 0.005 first, then by 0.006,
    // a step that is larger by a fifth.
    EXPECT_NEAR(music.FreqBandBuffer[0], 5.995, 1e-4);
    music.Update(samples);
    EXPECT_NEAR(music.FreqBandBuffer[0], 5.989, 1e-4) << "it sinks faster";
}

TEST(RunnerSound, TheSongThatWasAskedForLastIsHeard) {
    Bench bench;
    SampleWorld world(bench);
    auto song = [](const char* asset) {
        auto info = std::make_shared<MusicInfo>();
        info->SetInfo(1, 1, 100, "", 1, 0, "", 0, asset);
        return info;
    };
    SceneObject& object = Scene::Create("Sound");
    auto& sound = object.Add<RuraDivoveSoundManager>();
    EXPECT_EQ(sound.BGMLenth(), 0);
    sound.PlayBGM(song("song_01"));
    // Comes while the first song is still loading. That this one has won is seen further down,
    // where asking for it again needs no loading.
    sound.PlayBGM(song("song_02"));
    ASSERT_TRUE(bench.StepUntil([&] { return !sound.isLoading(); }));
    EXPECT_TRUE(sound.BGMSource->IsPlaying());
    // Read while the song is there, as stopping drops it.
    float length = sound.BGMLenth();
    bench.StepSeconds(1);
    sound.PlayBGM(song("song_02"));
    EXPECT_FALSE(sound.isLoading()) << "it is there";
    // Asking for the song that is playing starts it again: a second had already been played.
    EXPECT_LT(sound.PlayTime(), 0.1);
    sound.PauseBGM();
    sound.StopBGM();
    EXPECT_FALSE(sound.HasSong()) << "also while it was paused";
    sound.PlayBGM(song("song_01"));
    sound.StopBGM();
    EXPECT_FALSE(sound.isLoading()) << "nobody waits for it for ever";
    // Gives the abandoned load time to finish. Even then its song must not turn up.
    bench.StepSeconds(1);
    EXPECT_FALSE(sound.HasSong());
    EXPECT_GT(length, 10);
}

TEST(RunnerSound, WhatListensGrowsAndGlows) {
    RunnerRun run;
    auto& sound = Scene::Create("Sound").Add<RuraDivoveSoundManager>();
    // The bar's height is MinScale + level x MultiplyScale, here 0.5 in silence and 2.5 at the
    // full level of 1.
    Templates::AddText("music", R"({"name": "Music", "components": [{"type": "MusicVisualizeManager"}], "children": [
        {"name": "Band 1", "components": [{"type": "MeshRenderer", "geometry": "SpecialModel/Bomb", "materials": ["Lit/Texture"]},
          {"type": "FrecuencyBandCube", "MinScale": 0.5, "MultiplyScale": 2, "CubeColor": [1, 0.5, 0, 1]}]}]})");
    auto song = std::make_shared<MusicInfo>();
    song->SetInfo(1, 1, 100, "", 1, 0, "", 0, "song_01");
    Ref<SceneObject> bar = Templates::Create("music")->FindChild("Band 1");
    run.bench.Step(3);
    EXPECT_FLOAT_EQ(bar->LocalScale().y, 0.5f) << "silence";
    sound.PlayBGM(song);
    run.bench.StepUntil([&] { return !sound.isLoading(); });
    float highest = 0;
    for (int frame = 0; frame < 300; ++frame) {
        run.bench.Step();
        highest = std::max(highest, bar->LocalScale().y);
        // Works the level back out of the height: 1.5 would mean 0.5. The glow has to be the
        // cube's colour times that same level in every frame, so red equals it and green is half
        // of it.
        float level = (bar->LocalScale().y - 0.5f) / 2;
        Color glow = bar->Get<Renderer>()->OwnMaterial()->GetColor("_EmissionColor");
        ASSERT_NEAR(glow.r, level, 1e-3);
        ASSERT_NEAR(glow.g, level / 2, 1e-3);
    }
    EXPECT_GT(highest, 0.6);
    // The greatest height is 2.5; the rest is room for rounding.
    EXPECT_LE(highest, 2.501);
}

// ---- The runner, and a run

TEST(RunnerFigures, HitsCostHealthUntilItFalls) {
    RunnerRun run;
    UserController& user = run.User();
    // A hit costs its power less 10, but at least 1: 10 and 5 cost 1 each, 20 costs 10 and 30
    // costs 20. From 100 points that leaves 99, 98, 88 and 68.
    for (auto [power, left] : {std::pair(10, 99), {5, 98}, {20, 88}, {30, 68}}) {
        user.Damaged(power);
        EXPECT_EQ(user.CurrentHealthPoint, left) << power;
    }
    EXPECT_EQ(run.Game().hurt, 4);
    EXPECT_EQ(run.Warning().Alpha(), 0);
    // Costs 39, which leaves 29 of 68. That is low enough for the warning, which was still hidden
    // at 68.
    user.Damaged(49);
    EXPECT_EQ(user.CurrentHealthPoint, 29);
    EXPECT_FLOAT_EQ(run.Warning().Alpha(), 0.6f);
    user.Damaged(38);
    EXPECT_EQ(run.Game().falls, 0) << "one point is left";
    user.Damaged(1);
    EXPECT_EQ(run.Game().falls, 1);
    // The result must come about three seconds after the fall: not yet at 2.9, but by 3.2.
    run.bench.StepSeconds(2.9);
    EXPECT_EQ(run.Game().results, 0);
    run.bench.StepSeconds(0.3);
    EXPECT_EQ(run.Game().results, 1);
    user.Initialize({0, 0, 0}, {}, {}, {});
    EXPECT_EQ(user.CurrentHealthPoint, 100);
    EXPECT_EQ(run.Warning().Alpha(), 0);
}

TEST(RunnerFigures, PosesTurnTheBodyAndEnd) {
    RunnerRun run;
    RunnerFigure& figure = *run.User().Figure();
    // The two angles differ, so the yaw tells which pose has turned the body.
    figure.idleAngle = {0, 90, 0};
    figure.dashAngle = {0, 60, 0};
    auto yaw = [&] { return std::lround(figure.Object().LocalEuler().y); };
    auto state = [&](int layer) { return figure.Model()->GetInChildren<Animator>(true)->CurrentState(layer).name; };
    run.User().PlayDash();
    run.bench.Step(2);
    EXPECT_EQ(yaw(), 60);
    EXPECT_EQ(state(0), "Dash");
    // Attacks are counted from 0, so 1 plays the second. It runs on layer 1 and turns the body
    // back to the idle angle.
    run.User().PlayAttack(1);
    run.bench.Step(2);
    EXPECT_EQ(yaw(), 90);
    EXPECT_EQ(state(1), "Attack2");
    run.User().PlayIdle();
    // Long enough for the attack to end, after which both layers must walk again.
    run.bench.StepSeconds(1);
    EXPECT_EQ(state(0), "Walk");
    EXPECT_EQ(state(1), "Walk");
    run.User().ClearGame();
    run.bench.Step(2);
    EXPECT_EQ(yaw(), 180);
    EXPECT_EQ(state(0), "Win");
}

// It takes 16 + 63 frames until the picture is coarsest, one for the server, and as many back.
TEST(RunnerFigures, ARetryBeginsTheRunAnewBehindBlocks) {
    RunnerRun run;
    run.Game().Retry();
    run.bench.Step(78);
    EXPECT_EQ(run.Game().beginnings, 0);
    // 78 + 2 = 80 frames, which are the 16 + 63 and the one for the server. On the way back, the
    // run must begin after the 78th frame and by the 82nd.
    run.bench.Step(2);
    EXPECT_EQ(run.Game().beginnings, 2) << "once for the display, once for the figures";
    run.bench.Step(78);
    EXPECT_EQ(run.Game().runs, 0);
    run.bench.Step(4);
    EXPECT_EQ(run.Game().runs, 1);
}

// ---- Shots

struct Shots {
    Bench bench;
    // Belongs to the scene, and isn't deleted here.
    ParticlePoolController* pool = nullptr;
    std::vector<int> landed;

    Shots() {
        // The pool's template names the slot's, and the slot names the "shoot" controller, so all
        // of them are registered before the pool is created.
        Templates::AddText(
            "slot", R"({"name": "Slot", "components": [{"type": "Animator", "controller": "shoot"}], "children": [
            {"name": "Fire", "components": [{"type": "ParticleSystem", "main": {"playsOnAwake": false}}]}]})");
        Templates::AddText(
            "pool",
            R"({"name": "Pool", "components": [{"type": "ParticlePoolController", "Enumy": "Enumy", "User": "User"}], "children": [
            {"name": "Enumy", "children": [{"template": "slot", "name": "Slot", "repeat": 3}]},
            {"name": "User", "children": [{"template": "slot", "name": "Slot", "repeat": 3}]}]})");
        NamedAssets<const AnimatorController>::Add(
            "shoot", AnimatorController::FromJson(
                         R"({"layers": [{"states": [{"name": "Rest"}, {"name": "Shoot", "length": 1}]}]})", "shoot"));
        pool = Templates::Create("pool")->Get<ParticlePoolController>().Get();
        bench.Step();
    }
    void Tell(int damage, bool isDead = false) {
        // Hands over a verdict. The callback runs when the shot lands and not when the verdict
        // comes, which is what the tests tell apart.
        pool->RecvIndex(1, {pool, [this](int power) { landed.push_back(power); }}, damage, isDead);
    }
};

TEST(RunnerShots, VerdictsComeInOrderAndLateOnesHoldTheShot) {
    Shots shots;
    // The verdict is there before the shot needs it, so the shot flies through: still under way
    // after 0.6 seconds, landed after 1.2.
    shots.pool->OnParticle(true);
    shots.Tell(5);  // in time
    shots.bench.StepSeconds(0.6);
    EXPECT_TRUE(shots.landed.empty());
    shots.bench.StepSeconds(0.6);
    EXPECT_THAT(shots.landed, ElementsAre(5));

    // Two shots without a verdict. They may not land however long it takes; then the first verdict
    // goes to the first shot and the second to the second.
    shots.pool->OnParticle(true);
    shots.pool->OnParticle(true);
    shots.bench.StepSeconds(4);
    EXPECT_EQ(shots.pool->WaitingShots(), 2) << "they wait half way";
    EXPECT_THAT(shots.landed, ElementsAre(5));
    shots.Tell(6);
    shots.Tell(7, true);
    shots.bench.Step(2);
    EXPECT_FLOAT_EQ(Time::Scale(), 0.3f) << "the last blow is seen slowly";
    shots.bench.StepSeconds(4);
    EXPECT_THAT(shots.landed, ElementsAre(5, 6, 7));
    // The scale is global and would slow down the tests that follow.
    Time::SetScale(1);
}

}  // namespace
