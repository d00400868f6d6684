/*
 * Measures the stage: loading models and motions, animating and posing a crowd, drawing a whole
 * picture, and advancing particles. Figures and DanceScene supply the content, which is built
 * before the timed loops. Except for the two loads, the runs share the engine's scene and clear it
 * before and after.
 */
#include <benchmark/benchmark.h>

#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/stage/model.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/skinned_renderer.h"
#include "support/dance_scene.h"

// A model of 60 bones with a mesh, and a motion with a channel for each bone.
static void LoadModel(benchmark::State& state) {
    // The bytes are made once beforehand, so only the reading of them is timed.
    std::vector<uint8_t> part = Figures::Part({}, Figures::PartKind::Hair);
    for (auto _ : state) benchmark::DoNotOptimize(Model::Load(part, "hair"));
}
BENCHMARK(LoadModel)->Unit(benchmark::kMillisecond);

static void LoadMotion(benchmark::State& state) {
    std::vector<uint8_t> clip = Figures::Clip({}, "Dance1");
    for (auto _ : state) benchmark::DoNotOptimize(Model::Load(clip, "Dance1"));
}
BENCHMARK(LoadMotion)->Unit(benchmark::kMillisecond);

// Twelve dancers of 60 bones in ten bound meshes each, all of which follow all bones: a frame's animation and the poses
// of all meshes.
static void TwelveDancers(benchmark::State& state) {
    Engine::Clear();
    std::vector<DressedFigure> dancers;
    std::vector<SkinnedRenderer*> meshes;
    for (int i = 0; i < 12; ++i) {
        dancers.push_back(DressedFigure::Create({}));
        // Five more, as sets and accessories bring them.
        for (Figures::PartKind kind : {Figures::PartKind::Hair, Figures::PartKind::Face, Figures::PartKind::Tunic,
                                       Figures::PartKind::Pants, Figures::PartKind::Shoes})
            dancers.back().Wear(*Model::Load(Figures::Part({}, kind), "more"));
        // Each dancer starts a twelfth further into the motion, so they do not all sample the same
        // moment.
        dancers.back().animator->Play("Dance1", 0, float(i) / 12);
    }
    Engine::Step(0.02);
    for (DressedFigure& dancer : dancers)
        for (Ref<SkinnedRenderer> mesh : dancer.body->GetAllInChildren<SkinnedRenderer>()) meshes.push_back(mesh.Get());
    auto shape = std::make_shared<Geometry>("follows everything");
    // One entry for each of the 60 bones. Shared by all meshes below, this shape makes every mesh
    // follow every bone, whatever its own shape needed.
    std::vector<Geometry::Influence> influences(60);
    for (size_t i = 0; i < influences.size(); ++i) influences[i].bones[0] = uint16_t(i);
    shape->SetSkin(influences, std::vector<glm::mat4>(60, glm::mat4(1)));
    for (SkinnedRenderer* mesh : meshes) mesh->SetShape(shape);
    for (auto _ : state) {
        // All animators advance before any pose is computed, because the poses are made from the
        // bones that the animation has just moved.
        for (DressedFigure& dancer : dancers) dancer.animator->Advance(1.f / 60);
        for (SkinnedRenderer* mesh : meshes) benchmark::DoNotOptimize(mesh->ComputePose().data());
    }
    // Shows in the result how many meshes were posed; twelve dancers with ten each make 120.
    state.counters["meshes"] = double(meshes.size());
    Engine::Clear();
}
BENCHMARK(TwelveDancers)->Unit(benchmark::kMicrosecond);

// A picture of the small show, by how many samples a pixel has.
static void DrawShow(benchmark::State& state) {
    Engine::Clear();
    // Declared before the scene and gone only after Engine::Clear, so the window is there as long
    // as anything that is drawn into it.
    Window window({.isOffScreen = true, .samples = int(state.range(0))});
    DanceScene show = DanceScene::Create();
    Engine::Step(0.02);
    for (auto _ : state) {
        Camera::RenderAll();
        // Reading the pixels back waits until the picture is finished; without it the time could
        // cover just the handing over of the commands.
        benchmark::DoNotOptimize(window.Read().pixels.data());
    }
    Engine::Clear();
}
BENCHMARK(DrawShow)->ArgName("samples")->Arg(0)->Arg(4)->Unit(benchmark::kMillisecond);

static void ThousandParticles(benchmark::State& state) {
    Engine::Clear();
    ParticleSystem& system = Scene::Create("sparks").Add<ParticleSystem>();
    // So long a life that none of the particles dies during the run, and every round advances the
    // same 1000.
    system.main.startLifetime = 1e9f;
    // Both have to be switched on for their share of the work to be in the time.
    system.size.isOn = system.velocity.isOn = true;
    system.Emit(1000);
    for (auto _ : state) system.Advance(1.f / 60);
    Engine::Clear();
}
BENCHMARK(ThousandParticles)->Unit(benchmark::kMicrosecond);
