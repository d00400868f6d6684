/*
 * Plays the animations that end a game. PlayerCrush and BossCrush put the burst where the cat or
 * the boss stands, let Crush run it, and then bring in the banner for defeat or victory. Steps are
 * worked out from real time passed, so a slow frame skips steps and the whole doesn't take longer.
 */
#include "games/shooter/play/spectrum_result.h"

#include "core/rules/custom_function_math.h"
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/kit/foes.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Result, Component,
        FIELDS(crushEffectTransform, effect1Sprite, effect2Sprite, resultSprite, resultSpriteNames))

void Spectrum_Result::OnCreate() {
    cat = PartOfScreen<Spectrum_Cat>(*this);
    boss = PartOfScreen<BossFight>(*this);
    Hide();
}

void Spectrum_Result::Hide() {
    for (Ref<Sprite> sprite : {effect1Sprite, effect2Sprite, resultSprite}) sprite->SetAlpha(0);
}

// ---- The burst

void Spectrum_Result::SetBody(bool isCat, float scale, float alpha) {
    if (isCat) {
        cat->SetScale(scale);
        cat->SetAlpha(alpha);
    } else if (boss) {
        // There may be no boss on this screen, in which case nothing is drawn for it.
        boss->SetScale(scale);
        boss->SetAlpha(alpha);
    }
}

static void Set(Sprite& sprite, float scale, float angle) {
    sprite.Object().SetLocalScale(glm::vec3(scale));
    sprite.Object().SetLocalEuler({0, 0, angle});
}

void Spectrum_Result::ShowCrush(float frame, bool isCat) {
    if (frame <= 6) {
        SetBody(isCat, 1 + 0.4f * frame / 6, 1 - frame / 6);
        effect1Sprite->SetAlpha(frame / 6);
    }
    if (frame >= 17 && frame <= 23) effect1Sprite->SetAlpha(1 - (frame - 17) / 6);
    // Passes through scale 1 and 120 degrees at frame 11: frame 1 gives 0.2 and 70 degrees, frame
    // 23 gives 1.96 and 180.
    if (frame <= 23) Set(*effect1Sprite, 1 + 0.96f * (frame - 11) / 12, 120 + 60 * (frame - 11) / 12);
    if (frame >= 19)
        effect2Sprite->SetAlpha(1 - (frame - 19) / 9);
    else if (frame >= 6 && frame <= 14)
        effect2Sprite->SetAlpha(0.125f * (frame - 6));
    if (frame >= 6) Set(*effect2Sprite, 0.2f + 1.45f * (frame - 6) / 22, 180 * (frame - 6) / 22);
}

Routine Spectrum_Result::Crush(bool isCat) {
    // Holds the seconds per frame, not a rate, so 28 frames take about 0.93 s.
    constexpr float FPS = 1 / 30.f;
    constexpr int FRAMES = 28;
    Hide();
    Set(*effect1Sprite, 0.2f, 0);
    Set(*effect2Sprite, 0.2f, 0);
    int shown = 0;
    for (double start = Time::RealSinceStart(); Since(start) < FRAMES * FPS; co_await NextFrame()) {
        int frame = int(Since(start) / FPS);
        // Draws a step only when the frame number has moved on, so a fast display doesn't repeat
        // it.
        if (frame > shown) ShowCrush(float(shown = frame), isCat);
    }
    // The last fading step may have been skipped, so the body is made fully transparent here and
    // given back its normal scale.
    SetBody(isCat, 1, 0);
    Set(*effect1Sprite, 0, 0);
    Set(*effect2Sprite, 0, 0);
}

// ---- The banner

void Spectrum_Result::ShowBanner(bool isClear) {
    ShowFrame(*resultSprite, resultSpriteNames.at(isClear ? 0 : 1));
}

void Spectrum_Result::PlaceBanner(float y, float scale, float angle, float alpha) {
    resultSprite->Object().SetLocalPosition({0, y, 0});
    Set(*resultSprite, scale, angle);
    resultSprite->SetAlpha(alpha);
}

Routine Spectrum_Result::PlayerCrush(bool isEndureMode) {
    constexpr float UI_FPS = 0.1f;
    constexpr float ANGLES[] = {-3, 3, -3, 3, 0};
    if (boss) boss->RestoreAllBullets();
    crushEffectTransform->SetLocalPosition(cat->GetPosition());
    co_await Crush(true);
    // The endless fight gets the burst but no banner.
    if (isEndureMode) co_return;

    ShowBanner(false);
    for (double start = Time::RealSinceStart(); Since(start) < 8 * UI_FPS; co_await NextFrame()) {
        // The limit keeps a rounded-up division from reaching past the last angle.
        int frame = std::min(int(Since(start) / UI_FPS), 7);
        // Falls in steps of 0.1 s through 760, 507 and 254 to 0, then rocks by 3 degrees to either
        // side until the final angle of 0.
        frame < 3 ? PlaceBanner(float(760 - frame * 760 / 3), 1, 0, 1) : PlaceBanner(0, 1, ANGLES[frame - 3], 1);
    }
    PlaceBanner(0, 1, 0, 1);
    co_await RealSeconds(3);
    resultSprite->SetAlpha(0);
}

Routine Spectrum_Result::BossCrush() {
    if (boss) boss->SetEnableCollider(false);
    // A boss that has finished gets a wait of 4 s in place of the burst; without a boss the banner
    // comes at once.
    bool isBeaten = boss && boss->Finished();
    if (isBeaten) {
        co_await RealSeconds(4);
    } else if (boss) {
        crushEffectTransform->SetLocalPosition(boss->GetPosition());
        co_await Crush(false);
    }

    ShowBanner(true);
    auto eased = [](float part) { return CustomFunction::GetAcceleratorIncreaseValue(part, 0, 1, 2); };
    // The banner shrinks from 3 to about 0.8 while fading in, then grows back to 1. The exact end
    // is set after the loops, whose last frames fall short of it.
    double start = Time::RealSinceStart();
    for (; Since(start) < 0.3f; co_await NextFrame())
        PlaceBanner(0, 3 - 2.2f * eased(Since(start) / 0.3f), 0, Since(start) / 0.3f);
    for (start = Time::RealSinceStart(); Since(start) < 0.1f; co_await NextFrame())
        PlaceBanner(0, 0.8f + 0.2f * eased(Since(start) / 0.1f), 0, 1);
    PlaceBanner(0, 1, 0, 1);
    co_await RealSeconds(3);
    resultSprite->SetAlpha(0);
}
