/*
 * Handles what hurts, protects and heals the cat, and how its health bar shows it. ReduceHP is the
 * way in for a hit: stun and shield can stop it, then TakeDamage takes it from the barrier or the
 * health, and the cat ends up stunned or the game is over. Routines run the timed states, and each
 * is stopped before another takes over its sprites or flags. Glow and Alarm share the bar's base
 * sprite, with the alarm going first.
 */
#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/spectrum_shake_camera.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/ui/sprite.h"

static constexpr const char *HP_BAR_SPRITE = "heart_base", *HP_BAR_SPRITE_GLOW = "heart_base_glow";
static constexpr float LOW_HEALTH = 0.25f;

void Spectrum_Cat::ReduceHP(int damage) {
    if (IsUnbeatable()) return;
    // The shield swallows one whole hit, whatever its size, and is gone. Its routine is stopped
    // too, or it would go on blinking the sprite.
    if (onShield) {
        m_shield.Stop();
        shieldSprite->SetAlpha(0);
        onShield = false;
        return;
    }
    // The product is cut to a whole number: a hit of 7 at a rate of 0.8 costs 5.
    TakeDamage(int(items.damageRate * float(damage)));
    if (IsDeath()) return GameOver();
    ShootingDown(0.5f);
}

void Spectrum_Cat::TakeDamage(int damage) {
    if (barrierHP > 0) {
        barrierHP -= damage;  // the rest of the hit is lost with it
        if (barrierHP <= 0) return ShowBarrier(false);
        return hpBarrierGaugeSprite->SetFillAmount(float(barrierHP) / BARRIER_HP);
    }
    currentHP -= damage;
    SetHpBar();
    SetDebugText(exp->GetCurrExp());
    if (IsDeath()) return;
    // At a quarter or less the alarm starts once and keeps running; above that a hit gives a
    // single short glow.
    if (hpBarSprite->FillAmount() <= LOW_HEALTH && !m_alarm.IsRunning())
        m_alarm = Alarm();
    else
        GlowHpBar();
}

void Spectrum_Cat::GameOver() {
    controllable = false;
    SetEnableCollider(false);
    StopBullet();
    m_facing.Stop();
    StopArea();
    StopAlarm();
    musicPlayer->GameOver();
}

// ---- Stun, hold and shield

void Spectrum_Cat::ShootingDown(float stunTime) {
    m_stun.Stop();
    m_stun = Stun(stunTime);
}

void Spectrum_Cat::HoldOn(float holdTime) {
    // A stun may be stopped while the cat is blinked out and the stun sprite is showing, so both
    // are put right before the hold begins.
    m_stun.Stop();
    catSprite->SetAlpha(1);
    stunSprite->SetAlpha(0);
    m_stun = Hold(holdTime);
}

Routine Spectrum_Cat::Stun(float seconds) {
    constexpr float BLINK = 0.05f;
    constexpr int BLINKS_AFTERWARDS = 10;
    controllable = false;
    unbeatable = true;
    stunSprite->SetAlpha(1);
    if (!stunSpriteNames.empty()) ShowFrame(*stunSprite, stunSpriteNames[0]);
    musicPlayer->PlaySE(4);
    shakeCam->Play(3);
    // For 0.5 seconds this gives 10 blinks. The cat can be steered again after those, but stays
    // unbeatable for 10 more, about a second in all.
    int blinks = int(std::ceil(seconds / BLINK));
    for (int count = 1; count <= blinks + BLINKS_AFTERWARDS; ++count) {
        co_await RealSeconds(BLINK);
        // Odd counts hide the cat and even ones show it.
        catSprite->SetAlpha(count % 2 ? 0 : 1);
        if (count < blinks) {
            if (!stunSpriteNames.empty())
                ShowFrame(*stunSprite, stunSpriteNames[size_t(count / 2) % stunSpriteNames.size()]);
        } else if (count == blinks) {
            stunSprite->SetAlpha(0);
            ForgetSteering();
            // Control does not come back while m_isHeld is set.
            controllable = !m_isHeld;
        }
    }
    // The last count may be odd, which would leave the cat invisible.
    catSprite->SetAlpha(1);
    unbeatable = false;
}

Routine Spectrum_Cat::Hold(float seconds) {
    controllable = false;
    unbeatable = true;
    co_await RealSeconds(seconds);
    unbeatable = false;
    ForgetSteering();
    controllable = !m_isHeld;
}

void Spectrum_Cat::AddItem(int itemID, const std::string& spriteName) {
    if (itemID != 1 || IsDeath()) return;
    // A second shield replaces the first and starts its full time again.
    m_shield.Stop();
    ShowFrame(*shieldSprite, spriteName);
    shieldSprite->SetAlpha(1);
    onShield = true;
    m_shield = Shield();
}

// It blinks before it goes, ever faster.
Routine Spectrum_Cat::Shield() {
    co_await RealSeconds(3);
    for (int i = 0; i < 20; ++i) {
        shieldSprite->SetAlpha(i % 2 ? 1 : 0);
        // After three steady seconds come ten steps of 0.1 and then ten shrinking from 0.09 to 0,
        // about 4.45 seconds altogether. The shield still protects while it blinks.
        co_await RealSeconds(i < 10 ? 0.1 : 0.01 * (19 - i));
    }
    shieldSprite->SetAlpha(0);
    onShield = false;
}

// ---- The bar

void Spectrum_Cat::SetHpBar() {
    float part = float(currentHP) / float(items.maxHP);
    // The limits belong to the lower step: exactly 0.75 takes the second sprite and exactly 0.25
    // the third.
    hpBarSprite->SetSpriteName(hpBarSpriteNames.at(part > 0.75f ? 0 : part > LOW_HEALTH ? 1 : 2));
    hpBarSprite->SetFillAmount(part);
}

// The barrier's gauge and the health bar take each other's place.
void Spectrum_Cat::ShowBarrier(bool isShown) {
    for (Ref<Sprite> sprite : {hpBarrierSprite, hpBarrierGaugeSprite}) sprite->SetAlpha(isShown ? 1 : 0);
    for (Ref<Sprite> sprite : {hpBarBaseSprite, hpBarSprite}) sprite->SetAlpha(isShown ? 0 : 1);
}

void Spectrum_Cat::GlowHpBar() {
    if (m_alarm.IsRunning()) return;
    m_glow.Stop();
    m_glow = Glow();
}

Routine Spectrum_Cat::Glow() {
    hpBarBaseSprite->SetSpriteName(HP_BAR_SPRITE_GLOW);
    co_await RealSeconds(0.1);
    hpBarBaseSprite->SetSpriteName(HP_BAR_SPRITE);
}

Routine Spectrum_Cat::Alarm() {
    // A glow still waiting would set the plain sprite in the middle of the alarm.
    m_glow.Stop();
    for (bool isGlowing = true;; isGlowing = !isGlowing) {
        hpBarBaseSprite->SetSpriteName(isGlowing ? HP_BAR_SPRITE_GLOW : HP_BAR_SPRITE);
        co_await RealSeconds(0.1);
    }
}

void Spectrum_Cat::StopAlarm() {
    m_alarm.Stop();
    m_glow.Stop();
    // Either routine may have been stopped while the glowing sprite was up.
    hpBarBaseSprite->SetSpriteName(HP_BAR_SPRITE);
}

void Spectrum_Cat::Recover(int hp) {
    // A dead cat is not brought back by healing that arrives late.
    if (IsDeath()) return;
    currentHP = std::min(items.maxHP, currentHP + hp);
    SetHpBar();
    SetDebugText(exp->GetCurrExp());
    if (hpBarSprite->FillAmount() > LOW_HEALTH && m_alarm.IsRunning()) StopAlarm();
}
