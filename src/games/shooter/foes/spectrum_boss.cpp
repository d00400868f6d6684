/*
 * Runs the boss through a song: it appears, takes hits, changes its form and ends. PhaseCheck
 * compares the damage summed in totalDamaged with the threshold of the current phase and starts
 * the next one. The routine in m_show carries the entrance, the change or the ending, so starting
 * one stops the one before. While isPhaseChanging is set, notes start no attack and hits on the
 * boss don't count. Shoot hands each note to the launcher by phase and by isKong.
 */
#include "games/shooter/foes/spectrum_boss.h"

#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/spectrum_launcher.h"
#include "games/shooter/foes/spectrum_warp_holes.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_define.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "platform/device/chance.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Boss, ShotTarget,
        FIELDS(bossSprite, bossPhase2MaskSprite, bossPhase3MaskSprite, bossPhase3WeaponSprite, coverSprite,
               shadowSprites, circleCollider, brightSpriteName, glowSpriteName, glowSpritePosition, m_idle, m_attack,
               m_groggy, m_ending, bossPhase2KongSpriteNames, hidePosition, showPosition, appearComment, bossScore,
               bossPower, bossHP, shootingChargeTimes, phaseChangeDamages))

void Spectrum_Boss::OnCreate() {
    ShotTarget::OnCreate();
    launcher = PartOfScreen<Spectrum_Launcher>(*this);
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    xpPool = PartOfScreen<Spectrum_XP_Pool>(*this);
    m_holes = PartOfScreen<Spectrum_WarpHoles>(*this);
    bossSprite->DisableLayerCheck();
    Object().SetLayer(Spectrum_Define::enumyLayer);
    for (Ref<Sprite> shadow : shadowSprites) {
        shadowPositions.push_back(shadow->Object().LocalPosition());
        shadow->SetAlpha(0);
    }
    for (Ref<Sprite> worn : {bossPhase2MaskSprite, bossPhase3MaskSprite, bossPhase3WeaponSprite, coverSprite})
        worn->SetAlpha(0);
    Object().SetLocalPosition(hidePosition);
    circleCollider->SetEnabled(false);
    // Its health is never filled up again but by being used up: a song begins with what the last one has left.
    Arm(bossHP, bossPower, bossScore);
}

// ---- Its place in a game

void Spectrum_Boss::Initialize() {
    // Has to come before SetLauncher(false), since the launcher ignores a restore while it isn't
    // launched and the bullets would stay out.
    RestoreAllBullets();
    launcher->SetLauncher(false);
    StopRoutines();
    SetEnableCollider(false);
    phase = 1;
    isPhaseChanging = false;
    Object().SetLocalPosition(hidePosition);
    SetScale(1);
    bossSprite->SetColor({});
    for (Ref<Sprite> mask : {bossPhase2MaskSprite, bossPhase3MaskSprite}) mask->SetColor(Color().WithAlpha(0));
}

// Puts the boss straight into a phase, without the groggy pictures of IPhaseChange, and counts its
// damage from zero.
void Spectrum_Boss::SetPhase(int newPhase) {
    phase = newPhase;
    totalDamaged = 0;
    launcher->SetLauncher(true);
    Object().SetLocalPosition(showPosition);
    if (phase != 3) return;
    WithdrawBehindHoles();
    m_holes->Open();
}

void Spectrum_Boss::Appear() {
    launcher->SetLauncher(true);
    m_show.Stop();
    m_show = IAppear();
}

Routine Spectrum_Boss::IAppear() {
    constexpr float FAR = 0.4f, STEP = 0.2f;
    isPhaseChanging = true;
    phase = 1;
    // Drawn once per appearance and kept, since it picks the looks and the attacks of phase 2
    // together.
    isKong = Chance::Cosmetic().Int(0, 2) == 1;
    totalDamaged = 0;
    bossPhase2MaskSprite->SetAlpha(0);
    bossPhase3MaskSprite->SetAlpha(0);
    ShowFrame(*bossSprite, m_idle.sprites.at(0));
    SetCover(brightSpriteName, {0, 0}, 2);
    co_await RealSeconds(1);

    SetScale(FAR);
    SetAlpha(1);
    SetEnableCollider(true);
    // The squared time makes it start slowly: after half a second it has come a quarter of the
    // way.
    for (FlightTime time; time.Seconds() < 1; co_await NextFrame())
        Object().SetLocalPosition(glm::mix(hidePosition, showPosition, time.Seconds() * time.Seconds()));
    // The last frame of the loop falls short of a full second, so the exact place is set here.
    Object().SetLocalPosition(showPosition);
    // It throbs while it grows.
    for (int steps : {1, 0, 1, 1, 2, 1, 3, 2, 3, 3}) {
        co_await RealSeconds(0.1);
        // Step 0 is the far size of 0.4, and step 3 gives 0.4 + 3 * 0.2 = 1, its full size.
        SetScale(FAR + STEP * float(steps));
    }
    BeginForm();
    isPhaseChanging = false;
}

// What it does in between its attacks.
void Spectrum_Boss::BeginForm() {
    if (phase == 3) {
        WithdrawBehindHoles();
        m_holes->Open();
    } else if (phase == 2 && isKong) {
        BeginKong();
    } else {
        AnimateIdle();
        if (phase == 1) return;
        bossPhase2MaskSprite->SetAlpha(1);
        m_walk = IHorizontalMove();
    }
}

void Spectrum_Boss::Shoot(KeyNoteRecord info) {
    if (isPhaseChanging) return;
    if (phase == 1) return launcher->Shoot(info);
    if (phase == 2 && isKong) return launcher->Phase2Kong(info, GetPhaseTime());
    if (phase == 2) return launcher->Phase2Shoot(info, GetPhaseTime());
    m_flash.Stop();
    m_flash = IPhase3Beat();
    launcher->Phase3Shoot(info, GetPhaseTime());
}

void Spectrum_Boss::RestoreAllBullets() {
    launcher->RestoreAllBullets();
}

// Clears the bullets of phase 3 even when the damage is too low; true means that the ending has
// begun.
bool Spectrum_Boss::Finished() {
    if (phase != 3) return false;
    RestoreAllBullets();
    if (totalDamaged < phaseChangeDamages.at(2)) return false;
    m_show.Stop();
    m_show = IFinishedAnimation();
    return true;
}

// ---- Hits

bool Spectrum_Boss::IsActive() const {
    return circleCollider->IsEnabled();
}

void Spectrum_Boss::OnHit() {
    m_redFlash.Stop();
    m_redFlash = Flash();
    // A hit counted during a change could pass the next threshold and cut off the routine that is
    // still running.
    if (isPhaseChanging) return;
    AddDamaged();
    PhaseCheck();
}

void Spectrum_Boss::OnWornDown() {
    int kind = xpPool->GetRandomIndex(3), exp = 0;
    bool levelUp = false;
    Spectrum_Define::GetExp(kind, exp, levelUp);
    xpPool->PlayReward(levelUp, exp);
    xpPool->BossXPAnimate(kind);
}

void Spectrum_Boss::PhaseCheck() {
    if (musicPlayer->GetDifficulty() != Spectrum_MusicPlayer::HELL || phase > 2) return;
    // Phase 1 reads entry 0 and phase 2 entry 1; entry 2 is left for Finished.
    if (totalDamaged < phaseChangeDamages.at(size_t(phase - 1))) return;
    // Raised before the routine starts, as IPhaseChange works by the new phase.
    ++phase;
    totalDamaged = 0;
    m_show.Stop();
    m_show = IPhaseChange();
}

Routine Spectrum_Boss::IPhaseChange() {
    isPhaseChanging = true;
    m_animation.Stop();
    if (phase == 3) {
        EndKong();
        Object().SetLocalPosition({0, 400, 0});
        bossPhase3MaskSprite->SetAlpha(1);
        bossPhase3WeaponSprite->SetAlpha(1);
    }
    bossPhase2MaskSprite->SetAlpha(0);
    onMove = false;
    for (int round = 0; round < 3; ++round)
        co_await Animate(&Spectrum_Boss::m_groggy, bossPhase3MaskSprite, 0.4f, false);

    if (phase == 3) {
        AnimateGroggy();
        co_await m_holes->FadeIn();
        WithdrawBehindHoles();
    } else {
        if (isKong) co_await SpreadShadows();
        BeginForm();
    }
    isPhaseChanging = false;
}

void Spectrum_Boss::SetEnableCollider(bool enabled) {
    circleCollider->SetEnabled(enabled);
    // Switching on touches the collider alone. Switching off also ends the moves, closes the holes
    // and hides what it wears, which Initialize relies on.
    if (enabled) return;
    m_show.Stop();
    m_animation.Stop();
    m_walk.Stop();
    EndKong();
    m_holes->Close();
    m_flash.Stop();
    for (Ref<Sprite> worn : {bossPhase2MaskSprite, bossPhase3MaskSprite, bossPhase3WeaponSprite, coverSprite})
        worn->SetAlpha(0);
}
