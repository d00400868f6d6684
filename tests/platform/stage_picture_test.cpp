#include <gtest/gtest.h>

#include "platform/audio/audio_source.h"
#include "platform/render/camera.h"
#include "platform/render/gl.h"
#include "platform/stage/animation.h"
#include "platform/ui/sprite.h"
#include "support/bench.h"
#include "support/dance_scene.h"

// Everything at once: clothes from several models on moving skeletons, light, sparks, a portrait and music.
TEST(StagePicture, TwoDancersInTheSpotlight) {
    Bench bench;
    DanceScene scene = DanceScene::Create();
    EXPECT_EQ(Camera::Main(), scene.camera);
    bench.StepSeconds(1.6);
    bench.ExpectPicture("stage_dance", 0.5);
    EXPECT_TRUE(scene.music->IsPlaying());
    std::array<float, 64> bands{};
    scene.music->GetSpectrumData(bands, 0, Spectrum::Window::Hanning);
    EXPECT_GT(*std::ranges::max_element(bands), 0.001f);
    EXPECT_EQ(Gl::TakeErrors(), "");
}

// A clip's colours reach what is drawn, in the interface too.
TEST(StagePicture, ClipsColourWidgets) {
    Bench bench;
    DanceScene::Create();
    SceneObject& frame = bench.Find("Frame");
    Animation& player = frame.Add<Animation>();
    player.AddClip(AnimationClip::FromJson(
        R"({"objects": {"": {"TextureWidget.m_color": [[0, 0, 1, 0, 1], [1, 0, 1, 0, 1]]}}})", "green"));
    bench.Step(2);
    player.Play("green");
    bench.Step(2);
    const Image picture = bench.Picture();
    const uint8_t* corner = picture.At(640 + 500 - 106, 360 + 220 - 106);
    EXPECT_EQ(fmt::format("{:02x}{:02x}{:02x}", corner[0], corner[1], corner[2]), "00ff00");
}
