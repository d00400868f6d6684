/*
 * Runs a player's screen from the intro to the result by passing the match's news on to the bar,
 * the locks, the key and the bomb. The cell's screen waits for two things that come in either
 * order: the end of the intro and the data of OnReady. A hit time then plays the key's game in the
 * cell or the bomb's game in the square, as IsSquare tells, and the outcome goes out through
 * EventHub. OffHitTime closes it when the clock has run out, while StopGames breaks it off.
 */
#include "modes/explorer/prison/hud/explorer_zodarazo_ui_manager.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "modes/bomb/dancers/bomb_effect.h"
#include "modes/explorer/hud/explorer_ui_focus.h"
#include "modes/explorer/prison/hud/bomb_parts.h"
#include "modes/explorer/prison/hud/lock_parts.h"
#include "modes/explorer/prison/match/explorer_zodarazo_main_manager.h"
#include "modes/explorer/prison/stage/ingame_boss_object.h"
#include "modes/explorer/prison/stage/ingame_prison_object.h"
#include "modes/hit_time/hit_clock.h"
#include "modes/outcome/confetti.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(ExplorerZodaRazo_UIManager, Component,
        FIELDS(WarningUI, FocusUI, IntroUI, HpBarUI, UnlockUI, UnlockBarUI, BombUI, LockerUI, m_clock, HitTimeWidget,
               HitTimeTextSprite, WinBaseSprite, LoseSprite, WinSprite, WinParticle))

static constexpr float NO_MARK = -1;

// The more locks there are, the less time the key mostly takes from one end to the other.
static float SecondsOfSweep(size_t locks) {
    // Counts that aren't listed, such as 2 or 4, take the slowest sweep of 2 seconds.
    switch (locks) {
        case 3:
            return 1.5f;
        case 5:
            return 1;
        case 7:
            return 0.5f;
        default:
            return 2;
    }
}

void ExplorerZodaRazo_UIManager::OnStart() {
    ShowClock(false);
    WinBaseSprite->SetActive(false);
    LoseSprite->SetActive(false);
}

// What was dark stays so for the next game otherwise.
void ExplorerZodaRazo_UIManager::OnDestroy() {
    if (m_isDark) m_stage.SetBrightness(StageTint::BRIGHT);
}

void ExplorerZodaRazo_UIManager::Initialize(Ref<ExplorerZodaRazo_MainManager> match, Ref<BombEffect> bomb) {
    MainMgr = match;
    // Both get the same bomb and light, so the bar has to be off while the bomb's game is played.
    BombUI->SetBomb(bomb, WarningUI);
    HpBarUI->SetBomb(bomb, WarningUI);
    m_stage = StageTint(StageLoader::Inst()->m_Obj);
    m_winSpot = UIManager::Inst()->UIObj(UITYPE::WIN_SPOT);
    if (m_winSpot) CustomFunction::RefreshShader(*m_winSpot);
}

// ---- The intro, and the cell

void ExplorerZodaRazo_UIManager::OnIntro() {
    SoundManager::Inst()->PlaySE(eSoundEffect::Zombie_Siren, true);
    IntroUI->OnPlay(WarningUI);
}

void ExplorerZodaRazo_UIManager::OffIntro() {
    SoundManager::Inst()->StopSE(false, false);
    IntroUI->Hide();
    onPrison = true;
    ShowLocks();
}

void ExplorerZodaRazo_UIManager::OnReady(float bombSeconds, DateTime bombEnd, const LockTypes& locks) {
    m_data = {bombSeconds, bombEnd, locks};
    ShowLocks();
}

void ExplorerZodaRazo_UIManager::ShowLocks() {
    if (!onPrison || !m_data) return;
    LockerUI->SetLocker(m_data->locks);
    UnlockBarUI->SetUnlockBar(SecondsOfSweep(m_data->locks.size()));
    HpBarUI->SetTimer(m_data->bombSeconds, m_data->bombEnd);
    TimerIsDue();
}

void ExplorerZodaRazo_UIManager::StartTimer() {
    m_wantsTimer = true;
    TimerIsDue();
}

void ExplorerZodaRazo_UIManager::TimerIsDue() {
    // StartTimer may come before the data. The wish is then kept, and ShowLocks asks again once
    // the bar has its length.
    if (m_wantsTimer && m_data) HpBarUI->OnPlay({MainMgr, &ExplorerZodaRazo_MainManager::BombRunsOut});
}

// ---- Locks

void ExplorerZodaRazo_UIManager::OnUnlock(uint8_t grade) {
    bool isUnlocked = LockerUI->Judge(grade);
    UnlockUI->Unlock(isUnlocked);
    if (isUnlocked && !LockerUI->HasClosed()) OnSquare(NO_MARK);
}

void ExplorerZodaRazo_UIManager::Unlock(bool isUnlocked) {
    UnlockUI->Unlock(isUnlocked);
    if (!isUnlocked) return;
    LockerUI->Unlock();
    // The stamp of the next lock waits until the key has rested, as showing it now would wipe out
    // the opened one.
    if (LockerUI->HasClosed()) return UnlockBarUI->NextLock({this, &ExplorerZodaRazo_UIManager::NextLock});
    UnlockBarUI->DisableUI();
    HitTimeTextSprite->SetAlpha(0);
    OnSquare(NO_MARK);
}

void ExplorerZodaRazo_UIManager::NextLock() {
    if (LockerUI->HasClosed()) UnlockUI->Lock(LockerUI->FirstJudge());
}

void ExplorerZodaRazo_UIManager::OnSquare(float mostSeconds) {
    constexpr float GATE_OPENS_BY = -90;
    // This comes before the early return because the player's own last lock arrives with NO_MARK,
    // which sets nothing, and a later call with real seconds can still place the marker. The door
    // and the event below happen only once.
    SetMaxHP(mostSeconds);
    if (std::exchange(IsSquare, true)) return;
    onSquaredTime = Time::RealSinceStart();
    Scene::FindFirst<Ingame_PrisonObject>(true)->OpenDoor(Ingame_PrisonObject::GATE, GATE_OPENS_BY);
    EventHub::SquareZodaRazoMode();
}

// ---- The bomb's time

void ExplorerZodaRazo_UIManager::SetMaxHP(float seconds) {
    HpBarUI->SetMax(seconds);
}

void ExplorerZodaRazo_UIManager::AddTime(DateTime bombEnd) {
    // The bar answers true for a loss, so it is the gain that leaves early here.
    if (!HpBarUI->AddTime(bombEnd))
        return SoundManager::Inst()->PlaySeAssetBundle(eSoundEffect::Exp_Gaugeup, false, false, true);
    MainMgr->Shake();
    FocusUI->OnPlay();
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Bomb);
}

void ExplorerZodaRazo_UIManager::SetTime(DateTime bombEnd) {
    HpBarUI->SetTime(bombEnd);
}

void ExplorerZodaRazo_UIManager::FreezeBomb() {
    HpBarUI->EndGame();
}

// ---- Hit times

void ExplorerZodaRazo_UIManager::ShowClock(bool isShown) {
    HitTimeWidget->SetActive(isShown);
}

void ExplorerZodaRazo_UIManager::OnHitTime(float seconds) {
    constexpr double TIME_TO_ARRIVE = 1.5;
    // Kept for the whole hit time, since IsSquare can turn true in the middle of it when the key
    // opens the last lock. OffHitTime must still report the game that was begun.
    m_isBomb = IsSquare;
    // An active bar would set the bomb's picture and size on each frame, against what the bomb's
    // game sets.
    HpBarUI->SetActive(false);
    ShowClock(true);
    HitTimeTextSprite->SetSpriteName(m_isBomb ? "Monster_HitTime_txt_1" : "Monster_HitTime_txt_2");
    HitTimeTextSprite->SetAlpha(!PlayerInfo::Inst()->IsObserver());
    SoundManager::Inst()->PlaySE(eSoundEffect::Monster_TimeWatch, true);
    m_clock->Run(seconds, {this, &ExplorerZodaRazo_UIManager::OffHitTime});
    if (PlayerInfo::Inst()->IsObserver()) return;
    if (!m_isBomb) {
        NextLock();
        return UnlockBarUI->OnUnlockBar(seconds, {this, &ExplorerZodaRazo_UIManager::Unlock});
    }
    // The fuse waits until 1.5 seconds after the player got free: freed 0.5 seconds ago, it waits
    // 1 second more, and after 1.5 seconds or longer not at all.
    double wait = std::max(onSquaredTime + TIME_TO_ARRIVE - Time::RealSinceStart(), 0.0);
    BombUI->OnBomb(seconds, wait, {this, &ExplorerZodaRazo_UIManager::BombEnded});
    MainMgr->Boss->SetState(Ingame_BossObject::HURRIES);
    DarkChangeStage(true);
}

void ExplorerZodaRazo_UIManager::DarkChangeStage(bool isDark) {
    // OffHitTime and StopGames both come here whether or not it is dark, so listeners hear only of
    // real changes.
    if (std::exchange(m_isDark, isDark) == isDark) return;
    if (m_winSpot) m_winSpot->SetActive(isDark);
    m_stage.SetBrightness(isDark ? StageTint::DARK : StageTint::BRIGHT);
    EventHub::Darknees(isDark);
}

void ExplorerZodaRazo_UIManager::BombEnded(bool isExploded) {
    // Both games share this request: the bits of the opened locks come first, the explosion
    // second, with 0 for the game that wasn't played.
    EventHub::RequestHitTimeExplorerZodaRazo(0, isExploded);
}

void ExplorerZodaRazo_UIManager::OffHitTime() {
    SoundManager::Inst()->StopSE(false, false);
    ShowClock(false);
    HpBarUI->SetActive(m_data.has_value());
    if (!PlayerInfo::Inst()->IsObserver()) {
        UnlockUI->DisableUI();
        UnlockBarUI->DisableUI();
        if (!m_isBomb) EventHub::RequestHitTimeExplorerZodaRazo(LockerUI->OpenedBits(), 0);
        // IsSquare and not m_isBomb, so that it also holds for a player who got free during the
        // key's game.
        if (IsSquare) MainMgr->Boss->SetState(Ingame_BossObject::PUMPS);
        DarkChangeStage(false);
    }
    MainMgr->EndHitTime();
}

// ---- The end

void ExplorerZodaRazo_UIManager::StopGames() {
    BombUI->DisableUI();
    UnlockBarUI->DisableUI();
    // Asked before Stop, while the clock can still tell whether its sound is on.
    if (m_clock->IsRunning()) SoundManager::Inst()->StopSE(false, false);
    m_clock->Stop();
    ShowClock(false);
    DarkChangeStage(false);
}

void ExplorerZodaRazo_UIManager::HideLocks() {
    LockerUI->DisableUI();
}

void ExplorerZodaRazo_UIManager::ShowResult(bool isWin) {
    // The games go first, so that none of them runs on or reports under the picture of the result.
    StopGames();
    HpBarUI->SetActive(false);
    WarningUI->Hide();
    HideLocks();
    SoundManager::Inst()->PlaySE(isWin ? eSoundEffect::SE_BS_Outro : eSoundEffect::Meeting_Fail);
    if (!isWin) return LoseSprite->SetActive(true);
    WinBaseSprite->SetActive(true);
    WinSprite->Show();
    WinParticle->Throw();
}
