/*
 * Sizes sprites to their pictures and runs small animations on real time, as routines that look
 * after each wait whether their sprite or area still exists.
 */
#include "games/shooter/kit/frames.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

float Since(double start) {
    return float(Time::RealSinceStart() - start);
}

void ShowFrame(Sprite& sprite, const std::string& name) {
    sprite.SetSpriteName(name);
    const SpriteData* data = sprite.Data();
    if (!data) return;
    float size = sprite.GetAtlas()->PixelSize();
    sprite.SetSize(int(std::lround(size * float(data->width + data->paddingLeft + data->paddingRight))),
                   int(std::lround(size * float(data->height + data->paddingTop + data->paddingBottom))));
}

Routine ShowFrames(Ref<Sprite> sprite, std::vector<std::string> names, float interval, bool loops) {
    // With `loops` set, an empty list would otherwise spin forever, for nothing in it would ever
    // wait.
    if (names.empty()) co_return;
    do {
        for (const std::string& name : names) {
            if (!sprite) co_return;
            ShowFrame(*sprite, name);
            co_await RealSeconds(interval);
        }
    } while (loops);
}

Routine ShowInPassing(Ref<UiArea> area) {
    struct Step {
        float duration, fromAlpha, toAlpha, fromScale, toScale;
    };
    double start = Time::RealSinceStart();
    for (Step step : {Step{0.5f, 0, 1, 0.6f, 0.7f}, Step{1, 1, 1, 0.7f, 0.9f}, Step{0.5f, 1, 0, 0.9f, 1}}) {
        for (; area && Since(start) < step.duration; co_await NextFrame()) {
            float part = Since(start) / step.duration;
            area->SetAlpha(glm::mix(step.fromAlpha, step.toAlpha, part));
            area->Object().SetLocalScale(glm::vec3(glm::mix(step.fromScale, step.toScale, part)));
        }
        // Adds the step's length instead of reading the clock, so a late frame doesn't lengthen
        // the whole. At 0.8 seconds the second step is 0.3 through, and the scale is 0.76.
        start += double(step.duration);
    }
    if (area) area->SetAlpha(0);
}
