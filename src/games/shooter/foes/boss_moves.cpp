/*
 * Moves and draws the boss through its phases. Picture sets run through Animate under the one
 * handle m_animation, the walk and the stomping move the whole object, and the cover lights up for
 * a moment. For the stomping, SpreadShadows thins the boss out, BeginKong starts the jumps and
 * EndKong makes it solid again. Routines run side by side on the same sprites, so a method that
 * starts one under a handle stops its earlier run first.
 */
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/foes/spectrum_warp_holes.h"
#include "games/shooter/kit/frames.h"
#include "platform/physics/collider2d.h"
#include "platform/ui/sprite.h"

void Spectrum_Boss::SetAlpha(float alpha) {
    bossSprite->SetAlpha(alpha);
}

// ---- Pictures

void Spectrum_Boss::ShowFrameOf(const BossFrames& frames, size_t index, Sprite& mask) {
    // The three lists of a set go together: the index must be in all of them, or at() throws.
    ShowFrame(*bossSprite, frames.sprites.at(index));
    ShowFrame(mask, frames.masks.at(index));
    mask.Object().SetLocalPosition(glm::vec3(frames.maskPositions.at(index), 0));
}

// The set comes as a member pointer and is read afresh for every frame. A looping set needs at
// least one frame, as the wait is inside the inner loop; it then goes on until its routine is
// stopped.
Routine Spectrum_Boss::Animate(BossFrames Spectrum_Boss::*frames, Ref<Sprite> mask, float interval, bool loops) {
    do {
        for (size_t i = 0; i < (this->*frames).sprites.size(); ++i) {
            ShowFrameOf(this->*frames, i, *mask);
            co_await RealSeconds(double(interval));
        }
    } while (loops);
}

void Spectrum_Boss::AnimateIdle() {
    m_animation.Stop();
    m_animation = Animate(&Spectrum_Boss::m_idle, bossPhase2MaskSprite, 0.3f, true);
}

void Spectrum_Boss::AnimateGroggy() {
    m_animation.Stop();
    m_animation = Animate(&Spectrum_Boss::m_groggy, bossPhase3MaskSprite, 0.4f, true);
}

// One attack, then idling without end in the same routine, so stopping m_animation ends either.
Routine Spectrum_Boss::IAttack() {
    co_await Animate(&Spectrum_Boss::m_attack, bossPhase2MaskSprite, 0.2f, false);
    co_await Animate(&Spectrum_Boss::m_idle, bossPhase2MaskSprite, 0.3f, true);
}

void Spectrum_Boss::ShootingEffect(bool onBright) {
    if (onBright) {
        m_flash.Stop();
        m_flash = IBright();
    }
    m_animation.Stop();
    m_animation = IAttack();
}

// Prepared unseen; IBright and IPhase3Beat show it for a tenth of a second.
void Spectrum_Boss::SetCover(const std::string& spriteName, glm::vec2 position, float scale) {
    ShowFrame(*coverSprite, spriteName);
    coverSprite->SetAlpha(0);
    coverSprite->Object().SetLocalPosition(glm::vec3(position, 0));
    coverSprite->Object().SetLocalScale(glm::vec3(scale));
}

Routine Spectrum_Boss::IBright() {
    coverSprite->SetAlpha(1);
    co_await RealSeconds(0.1);
    coverSprite->SetAlpha(0);
}

Routine Spectrum_Boss::Flash() {
    const std::array<Ref<Sprite>, 3> sprites = {bossSprite, bossPhase2MaskSprite, bossPhase3MaskSprite};
    // The colour takes over the alpha that the sprite has, so a hidden mask stays hidden. The
    // alpha is read again after the wait, as it may have changed meanwhile.
    for (Ref<Sprite> sprite : sprites) sprite->SetColor(Color(1, 0, 0, 1).WithAlpha(sprite->Alpha()));
    co_await RealSeconds(0.1);
    for (Ref<Sprite> sprite : sprites) sprite->SetColor(Color().WithAlpha(sprite->Alpha()));
}

// ---- The second phase: it walks, or stomps over the field

Routine Spectrum_Boss::IHorizontalMove() {
    constexpr float LIMIT = 230;
    glm::vec3 place = GetPosition();
    onMove = true;
    // Goes on until something clears onMove.
    for (Sweep sweep(place.x, LIMIT); onMove; co_await NextFrame())
        Object().SetLocalPosition({sweep.X(), place.y, place.z});
    // Returns to the middle at the sweep's speed, so half the distance takes half the time. From
    // the middle itself there is no way to go and the loop is skipped.
    float from = GetPosition().x, duration = std::abs(from) / Sweep::SPEED;
    for (FlightTime time; time.Seconds() < duration; co_await NextFrame())
        Object().SetLocalPosition({from * (1 - time.Part(duration)), GetPosition().y, place.z});
    Object().SetLocalPosition({0, GetPosition().y, place.z});
}

// It becomes as thin as paper, and its shadows fan out.
Routine Spectrum_Boss::SpreadShadows() {
    constexpr float FOLD = 0.2f, SPREAD = 0.5f;
    auto width = float(bossSprite->Width());
    FlightTime time;
    for (; time.Seconds() < FOLD; co_await NextFrame()) bossSprite->SetWidth(int(width * (1 - time.Part(FOLD))));
    ShowFrame(*bossSprite, bossPhase2KongSpriteNames.at(0));
    // Pass takes the fold's time off the clock, so a frame that ran over counts towards the
    // spread.
    for (time.Pass(FOLD); time.Seconds() < SPREAD; co_await NextFrame()) PlaceShadows(time.Part(SPREAD));
}

// At part 0 the shadows are at their origin and unseen, at 1 they are in place with an alpha of
// 0.1. The boss takes the same alpha and so looks like one of them.
void Spectrum_Boss::PlaceShadows(float part) {
    constexpr float ALPHA = 0.1f;
    for (size_t i = 0; i < shadowSprites.size(); ++i) {
        ShowFrame(*shadowSprites[i], bossPhase2KongSpriteNames.at(0));
        shadowSprites[i]->Object().SetLocalPosition(shadowPositions[i] * part);
        shadowSprites[i]->SetAlpha(ALPHA * part);
    }
    SetAlpha(ALPHA * part);
}

void Spectrum_Boss::BeginKong() {
    // SpreadShadows can end just short of the full spread.
    PlaceShadows(1);
    m_kong.Stop();
    m_kong = ILoopKong();
}

Routine Spectrum_Boss::ILoopKong() {
    constexpr float GROUND = 400, AIR = 430;
    SetAlpha(1);
    int last = int(shadowPositions.size()) - 1;
    // There and back without standing twice at either end. With 5 columns, steps 0 to 4 visit
    // columns 0 to 4, steps 5 to 7 visit 3, 2 and 1, and then it begins anew. The max avoids a
    // remainder by 0 when there is a single column.
    for (int step = 0;; step = (step + 1) % std::max(2 * last, 1)) {
        float x = shadowPositions.at(size_t(step <= last ? step : 2 * last - step)).x;
        for (bool isUp : {false, true}) {
            ShowFrame(*bossSprite, bossPhase2KongSpriteNames.at(isUp));
            Object().SetLocalPosition({x, isUp ? AIR : GROUND, 0});
            co_await RealSeconds(0.1);
        }
    }
}

void Spectrum_Boss::EndKong() {
    m_kong.Stop();
    for (Ref<Sprite> shadow : shadowSprites) shadow->SetAlpha(0);
    SetAlpha(1);
}

// ---- The third phase: it can't be hit any more

void Spectrum_Boss::WithdrawBehindHoles() {
    bossPhase3MaskSprite->SetAlpha(1);
    bossPhase3WeaponSprite->SetAlpha(1);
    // AnimateGroggy would replace an animation under way, so that one is left to go on.
    if (!m_animation.IsRunning()) AnimateGroggy();
    SetCover(glowSpriteName, glowSpritePosition, 1);
    // This is what ends the hits.
    circleCollider->SetEnabled(false);
}

Routine Spectrum_Boss::IPhase3Beat() {
    m_holes->ShowBeat(true);
    coverSprite->SetAlpha(1);
    co_await RealSeconds(0.1);
    m_holes->ShowBeat(false);
    coverSprite->SetAlpha(0);
}

Routine Spectrum_Boss::IFinishedAnimation() {
    struct Picture {
        const BossFrames Spectrum_Boss::*frames;
        size_t frame;
        int phase2Mask, phase3Mask;  // places in the ending's list, below 0 for unseen
    };
    constexpr int NO = -1;
    const BossFrames Spectrum_Boss::*idle = &Spectrum_Boss::m_idle, Spectrum_Boss::*ending = &Spectrum_Boss::m_ending;
    // Ten pictures of 0.2 seconds make 2 seconds. The phase 2 mask goes after the fifth; the phase
    // 3 mask appears in the fifth at position 2, moves to 3 and is gone by the seventh. So
    // m_ending needs 2 sprites, 2 masks and 4 positions.
    const std::array<Picture, 10> pictures = {{{idle, 0, 0, NO},
                                               {idle, 1, 1, NO},
                                               {idle, 0, 0, NO},
                                               {idle, 1, 1, NO},
                                               {idle, 0, 0, 2},
                                               {ending, 0, NO, 3},
                                               {ending, 1, NO, NO},
                                               {ending, 0, NO, NO},
                                               {ending, 1, NO, NO},
                                               {ending, 0, NO, NO}}};
    co_await RealSeconds(2);
    // Its loop would otherwise put its own pictures over these.
    m_animation.Stop();
    ShowFrame(*bossPhase2MaskSprite, m_ending.masks.at(0));
    ShowFrame(*bossPhase3MaskSprite, m_ending.masks.at(1));
    auto wear = [this](Sprite& mask, int place) {
        mask.SetAlpha(place < 0 ? 0 : 1);
        if (place >= 0) mask.Object().SetLocalPosition(glm::vec3(m_ending.maskPositions.at(size_t(place)), 0));
    };
    for (const Picture& picture : pictures) {
        ShowFrame(*bossSprite, (this->*picture.frames).sprites.at(picture.frame));
        wear(*bossPhase2MaskSprite, picture.phase2Mask);
        wear(*bossPhase3MaskSprite, picture.phase3Mask);
        co_await RealSeconds(0.2);
    }
}
