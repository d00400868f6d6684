/*
 * Moves the scenery by real time: two pictures take turns scrolling down, the side panels blink
 * and slide, and the speakers run once through their frames. Each motion is a Routine kept in a
 * member, and starting it anew stops the previous one, so two of a kind don't run together.
 * SetBossArea only raises a flag, which Scroll reads when a picture has gone by.
 */
#include "games/shooter/play/stage_dressing.h"

#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/spectrum_define.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Background, Component, FIELDS(background1, background2, stageBackgrounds))
REFLECT(Spectrum_Side, Component, FIELDS(sideLeftTexture, sideRightTexture, leftTextureImages, rightTextureImages))
REFLECT(Spectrum_SpeakerAnimation, Component, FIELDS(sprites, spriteNames))

static constexpr float PICTURE_HEIGHT = Spectrum_Define::FULL_HEIGHT;
static constexpr float PICTURE_TIME = 8;

// ---- The stage

void Spectrum_Background::SetBackground1Position(float x, float y, float z) {
    background1->Object().SetLocalPosition({x, y, z});
}

void Spectrum_Background::SetBackground2Position(float x, float y, float z) {
    background2->Object().SetLocalPosition({x, y, z});
}

Ref<SceneObject> Spectrum_Background::GetBackground1() const {
    return background1->Object();
}

Ref<SceneObject> Spectrum_Background::GetBackground2() const {
    return background2->Object();
}

void Spectrum_Background::SetPicture(Ref<Sprite> background, int index) {
    background->SetSpriteName(stageBackgrounds.at(size_t(index)));
}

void Spectrum_Background::ScrollStageBackground(float height, bool isSecondBackground) {
    m_scroll.Stop();
    m_scroll = Scroll(height, isSecondBackground);
}

Routine Spectrum_Background::Scroll(float height, bool isSecondBackground) {
    Ref<Sprite> lower = isSecondBackground ? background2 : background1;
    Ref<Sprite> upper = isSecondBackground ? background1 : background2;
    // Sets the start back so that the scroll resumes midway: half of PICTURE_HEIGHT counts as 4 of
    // the 8 seconds already passed.
    double start = Time::RealSinceStart() - double(height / PICTURE_HEIGHT * PICTURE_TIME);
    bool isFirst = true;
    for (bool isLast = false;; co_await NextFrame()) {
        float passed = std::min(Since(start) / PICTURE_TIME * PICTURE_HEIGHT, PICTURE_HEIGHT);
        lower->Object().SetLocalPosition({0, -passed, 0});
        upper->Object().SetLocalPosition({0, PICTURE_HEIGHT - passed, 0});
        if (passed < PICTURE_HEIGHT) continue;
        if (isLast) co_return;
        // The picture that has just left the view goes on top, so the two can alternate without
        // end.
        std::swap(lower, upper);
        upper->Object().SetLocalPosition({0, PICTURE_HEIGHT, 0});
        // The sprite that left first may still hold the opening picture, so it gets the repeating
        // one. Later swaps need no change.
        if (std::exchange(isFirst, false)) SetPicture(upper, REPEATING);
        isLast = arriveBossArea;
        // One more pass brings this picture down to 0, and there the loop ends.
        if (isLast) SetPicture(upper, BOSS_AREA);
        start = Time::RealSinceStart();
    }
}

void Spectrum_Background::ResetStageBackground() {
    // A running Scroll would move the pictures again in the next frame.
    StopStageBackground();
    arriveBossArea = false;
    SetBackground1Texture(START);
    SetBackground2Texture(REPEATING);
    SetBackground1Position(0, 0, 0);
    SetBackground2Position(0, PICTURE_HEIGHT, 0);
}

// ---- The sides

void Spectrum_Side::Place(float outward) {
    float x = Spectrum_Define::HALF_WIDTH + outward;
    sideLeftTexture->Object().SetLocalPosition({-x, 0, 0});
    sideRightTexture->Object().SetLocalPosition({x, 0, 0});
}

void Spectrum_Side::AppearSide() {
    // A slide still under way would push the panels out again.
    m_slide.Stop();
    Place(0);
    isDisappeard = false;
}

void Spectrum_Side::DisappearSide() {
    if (isDisappeard) return;
    m_slide.Stop();
    m_slide = SlideOut();
}

Routine Spectrum_Side::SlideOut() {
    constexpr float WAY = 200, DURATION = 0.5f;
    for (double start = Time::RealSinceStart();; co_await NextFrame()) {
        // The min makes part exactly 1 at the end, which the test for equality relies on.
        float part = std::min(Since(start) / DURATION, 1.f);
        Place(WAY * part);
        if (part == 1) break;
    }
    isDisappeard = true;
}

void Spectrum_Side::PlaySideAnimation(float interval) {
    m_blink.Stop();
    // An interval of 0 or less only stops the blinking.
    if (Object().IsActive() && interval > 0) m_blink = Blink(interval);
}

Routine Spectrum_Side::Blink(float interval) {
    for (size_t frame = 0;;) {
        co_await RealSeconds(interval);
        // The left list sets the length of the cycle, so the right one needs at least as many
        // names.
        frame = (frame + 1) % leftTextureImages.size();
        sideLeftTexture->SetSpriteName(leftTextureImages[frame]);
        sideRightTexture->SetSpriteName(rightTextureImages[frame]);
    }
}

// ---- The speakers

void Spectrum_SpeakerAnimation::PlaySpeaker() {
    m_play.Stop();
    if (Object().IsActive()) m_play = Play();
}

Routine Spectrum_SpeakerAnimation::Play() {
    for (const std::string& name : spriteNames) {
        for (Ref<Sprite> sprite : sprites) sprite->SetSpriteName(name);
        co_await RealSeconds(0.1);
    }
}
