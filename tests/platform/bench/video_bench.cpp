#include <benchmark/benchmark.h>

#include "platform/video/video_clip.h"

// One picture of a film in the usual size; thirty come a second.
static void PictureOfAFilm(benchmark::State& state) {
    Image image(640, 360);
    for (int y = 0; y < 360; ++y)
        for (int x = 0; x < 640; ++x)
            image.Set(x, y, {float(x) / 640, float(y) / 360, 0.5f + 0.5f * std::sin(float(x * y) * 0.001f), 1});
    VideoClip clip("film", VideoClip::Pack(30, {image.ToJpeg(85)}, {}));
    for (auto _ : state) benchmark::DoNotOptimize(clip.Picture(0));
}
BENCHMARK(PictureOfAFilm)->Unit(benchmark::kMicrosecond);
