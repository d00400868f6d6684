/*
 * Moves a texture's offset frame by frame, and runs a beam, a yo-yo and a picture sequence as
 * routines. The beam and the yo-yo work out each frame from the time since a start, not by adding
 * steps, so a late frame does not slow them down. Both go up one level a round and begin again at
 * 1 after their highest.
 */
#include "games/shooter/kit/test_animations.h"
#include "games/shooter/kit/frames.h"

#include "games/shooter/kit/spectrum_define.h"
#include "platform/physics/collider2d.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(UITexture_UV_Animation, Component, FIELDS(uiTexture, animRate))
REFLECT(Test_Bullet_Laser, Component, FIELDS(sprite, color, boxCollider, cat))
REFLECT(Test_Bullet_Yoyo, Component,
        FIELDS(yoyoTransform, yoyoLines, yoyoBodies, spinDuration, elastinRate, elastinDistance))
REFLECT(Test_SpriteSheetAnimation, Component, FIELDS(sprite, spriteNames), METHODS(AnimationSprite))

// ---- A moving texture

void UITexture_UV_Animation::OnCreate() {
    // OnFrame lets the offset grow without a limit, so the texture has to repeat beyond its edge.
    if (std::shared_ptr<Texture> texture = uiTexture->MainTexture()) texture->SetWrap(Texture::Wrap::Repeat);
}

void UITexture_UV_Animation::OnFrame() {
    Rect uv = uiTexture->UvRect();
    glm::vec2 step = animRate * Time::Delta();
    uiTexture->SetUvRect({uv.x + step.x, uv.y + step.y, uv.width, uv.height});
}

// ---- The beam

Routine Test_Bullet_Laser::Run() {
    co_await Seconds(3);
    for (;; co_await Seconds(1)) co_await Shoot();
}

Routine Test_Bullet_Laser::Shoot() {
    constexpr int MOST_LEVELS = 5, WIDTH_OF_LEVEL = 16;
    constexpr float GROWTH = 0.2f, FADE = 0.2f;
    // Levels run from 1 to 5 and then from 1 again, which makes the beam 16 to 80 wide.
    bulletLevel = bulletLevel >= MOST_LEVELS ? 1 : bulletLevel + 1;
    int width = bulletLevel * WIDTH_OF_LEVEL;
    sprite->SetSize(width, 2);
    sprite->SetColor(color.WithAlpha(1));
    boxCollider->SetEnabled(true);
    // Read once a shot: the length stays the same if the cat moves meanwhile.
    float highest = Spectrum_Define::HALF_HEIGHT - cat->LocalPosition().y;
    double start = Time::RealSinceStart();
    // The beam grows by the full height in 0.2 seconds, so half of that height takes 0.1.
    for (co_await EndOfFrame(); Since(start) / GROWTH * Spectrum_Define::FULL_HEIGHT < highest; co_await EndOfFrame())
        sprite->SetHeight(int(Since(start) / GROWTH * Spectrum_Define::FULL_HEIGHT));
    sprite->SetHeight(int(std::ceil(highest)));
    // A short beam is done early. Waiting for the rest of the 0.2 seconds gives each shot the same
    // length in time.
    co_await Until([start] { return Since(start) >= GROWTH; });
    co_await RealSeconds(0.5);

    // Off before the fade, so that the fading beam collides with nothing.
    boxCollider->SetEnabled(false);
    start = Time::RealSinceStart();
    for (co_await EndOfFrame(); Since(start) < FADE; co_await EndOfFrame()) {
        float part = Since(start) / FADE;
        sprite->SetWidth(width - int(part * float(width)));
        Color change{1 - color.r, 1 - color.g, 1 - color.b, 1};
        sprite->SetColor({color.r - change.r * part, color.g - change.g * part, color.b - change.b * part,
                          color.a - change.a * part});
    }
    sprite->SetAlpha(0);
}

// ---- The yo-yo

void Test_Bullet_Yoyo::OnCreate() {
    Place(yoyoLines.size(), 0);
    Run();
}

void Test_Bullet_Yoyo::Place(size_t count, int length) {
    // A count above either list is cut to the shorter one.
    for (size_t i = 0; i < std::min({count, yoyoLines.size(), yoyoBodies.size()}); ++i) {
        yoyoLines[i]->SetHeight(length);
        yoyoBodies[i]->SetLocalPosition({0, float(length), 0});
    }
}

Routine Test_Bullet_Yoyo::Run() {
    constexpr int MOST_LEVELS = 4;
    co_await Seconds(3);
    for (;; co_await Seconds(1)) {
        // After level 4 there is a longer break, 1 + 3 seconds, before level 1.
        if (++bulletLevel > MOST_LEVELS) {
            bulletLevel = 1;
            co_await Seconds(3);
        }
        // The time for one way, out or back: 2 / 2 / 2 = 0.5 seconds with the defaults.
        float half = spinDuration / elastinRate / 2;
        double start = Time::RealSinceStart();
        for (co_await EndOfFrame(); Since(start) < spinDuration; co_await EndOfFrame()) {
            float time = Since(start), phase = std::fmod(time, 2 * half);
            // With the defaults, 0.25 seconds gives 100 on the way out. At 0.75 the phase is past
            // half, and 200 - 100 gives 100 on the way back.
            int stretched = int((phase <= half ? phase : phase - half) / half * float(elastinDistance));
            Place(size_t(bulletLevel), phase <= half ? stretched : elastinDistance - stretched);
            yoyoTransform->SetLocalEuler({0, 0, time / spinDuration * 360});
        }
        // The last frame falls short of the full spin, so the rest position is set outright.
        Place(size_t(bulletLevel), 0);
        yoyoTransform->SetLocalEuler({0, 0, 0});
    }
}

// ---- Pictures

void Test_SpriteSheetAnimation::OnCreate() {
    sprite->SetAlpha(0);
    CallRepeating("AnimationSprite", 1, 2);
}

Routine Test_SpriteSheetAnimation::Play() {
    sprite->SetAlpha(1);
    for (const std::string& name : spriteNames) {
        sprite->SetSpriteName(name);
        co_await Seconds(0.1);
    }
    sprite->SetAlpha(0);
}
