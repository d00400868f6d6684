#include "games/shooter/kit/frames.h"

#include "platform/ui/sprite.h"

void ShowFrame(Sprite& sprite, const std::string& name) {
    sprite.SetSpriteName(name);
    const SpriteData* data = sprite.Data();
    if (!data) return;
    float size = sprite.GetAtlas()->PixelSize();
    sprite.SetSize(int(std::lround(size * float(data->width + data->paddingLeft + data->paddingRight))),
                   int(std::lround(size * float(data->height + data->paddingTop + data->paddingBottom))));
}

Routine ShowFrames(Ref<Sprite> sprite, std::vector<std::string> names, float interval, bool loops) {
    if (names.empty()) co_return;
    do {
        for (const std::string& name : names) {
            if (!sprite) co_return;
            ShowFrame(*sprite, name);
            co_await RealSeconds(interval);
        }
    } while (loops);
}
