/*
 * Turns contacts into damage, told apart by the toucher's tag and name. Arm starts a life, and
 * each shot goes through TakeHit, which pays the score, calls the hooks of the derived class and
 * says whether the target goes on. Only then may the big area shot start its ticks, which call
 * TakeHit again until the shot leaves, the target ends or the cat dies.
 */
#include "games/shooter/kit/shot_target.h"

#include "games/shooter/cat/spectrum_cat.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_define.h"
#include "games/shooter/play/spectrum_score.h"
#include "platform/ui/sprite.h"

REFLECT(ShotTarget, Component, FIELDS(m_flashing))

void ShotTarget::OnCreate() {
    if (!m_flashing) m_flashing = Object().Get<Sprite>();
    m_cat = PartOfScreen<Spectrum_Cat>(*this);
    m_scoreboard = PartOfScreen<Spectrum_Score>(*this);
}

void ShotTarget::Arm(int hp, int power, int score, bool isUnbeatable) {
    // Ends the flash and ticks of the former life, which would otherwise run on into this one.
    Disarm();
    m_hp = m_fullHp = hp;
    m_power = power;
    m_score = score;
    m_isUnbeatable = isUnbeatable;
    m_isArmed = true;
}

void ShotTarget::Disarm() {
    m_isArmed = false;
    m_ticks.Stop();
    if (m_flash.IsRunning() && m_flashing) m_flashing->SetColor({});
    m_flash.Stop();
}

void ShotTarget::OnTriggerEnter2D(Collider2D& other) {
    const SceneObject& toucher = other.Object();
    if (!m_isArmed) return;
    if (toucher.Tag() == Spectrum_Define::PLAYER_NAME) {
        if (m_power > 0) m_cat->ReduceHP(m_power);
        return;
    }
    if (toucher.Tag() != Spectrum_Define::BULLET_NAME || m_isUnbeatable || !TakeHit()) return;
    if (toucher.Name() != Spectrum_Define::BULLET4_NAME || !IsTicked()) return;
    m_ticks.Stop();
    m_ticks = TakeTicks();
}

void ShotTarget::OnTriggerExit2D(Collider2D& other) {
    if (other.Object().Name() == Spectrum_Define::BULLET4_NAME) m_ticks.Stop();
}

bool ShotTarget::TakeHit() {
    m_hp -= HIT;
    OnHit();
    // OnHit may have disarmed it, and then this hit neither scores nor wears it down.
    if (!m_isArmed) return false;
    // With 250 hit points the third hit leaves -50 and ends it.
    bool isWornDown = m_hp <= 0;
    if (isWornDown && !IsRefilled()) {
        if (m_score) m_scoreboard->AddScore(m_score);
        // The ticks may be what runs just now: they end by themselves.
        m_isArmed = false;
        OnWornDown();
        return false;
    }
    if (isWornDown) {
        m_hp = m_fullHp;
        OnWornDown();
    }
    if (IsRefilled() && m_score) m_scoreboard->AddScore(m_score);
    if (Flashes()) {
        m_flash.Stop();
        m_flash = Flash();
    }
    return true;
}

Routine ShotTarget::Flash() {
    m_flashing->SetColor(Color(1, 0, 0, 1).WithAlpha(m_flashing->Alpha()));
    co_await RealSeconds(0.1);
    m_flashing->SetColor(Color().WithAlpha(m_flashing->Alpha()));  // it may have left meanwhile
}

Routine ShotTarget::TakeTicks() {
    // Waits first, as the contact itself has already cost a hit. The interval is read anew each
    // round, so a change counts from the next wait on.
    do co_await RealSeconds(m_cat->GetAreaBulletInterval());
    while (!m_cat->IsDeath() && TakeHit());
}
