/*
 * Leads the fight on screen: it follows the boss's life through EventHub, moves from phase to
 * phase and settles the outcome. Enter stops the routine of the phase before, so that an old one
 * cannot go on moving the banner. A rage that cannot be shown at once is noted in m_outrageCheck
 * and starts when the hit time or banner in its way is over. Initialize must come before
 * StartIntro, as it finds the boss that the intro moves. SetResult takes effect once, and tells
 * the loop through m_decided.
 */
#include "modes/boss_fight/hud/defeat_monster_ui_manager.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_modes.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "modes/boss/boss_camera.h"
#include "modes/boss_fight/dancers/defeat_monster_boss_manager.h"
#include "modes/boss_fight/hud/boss_damage.h"
#include "modes/boss_fight/hud/boss_life_bar.h"
#include "modes/boss_fight/hud/warning_light.h"
#include "modes/hit_time/hit_clock.h"
#include "modes/hit_time/tap_gauge.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/judge_types.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(DefeatMonster_UIManager, Component,
        FIELDS(m_warning, m_gameState, m_doubleAttack, m_gameStatePictures, m_lifeWidget, m_synchronize, m_lifeBar,
               m_damage, m_hitTime, m_clock, m_gauge))

using enum eSoundEffect;

static void Play(eSoundEffect sound, bool isLooping = false) {
    SoundManager::Inst()->PlaySE(sound, isLooping);
}

static void StopLoopedSound() {
    SoundManager::Inst()->StopSE(false, false);
}

Ref<DefeatMonster_UIManager> DefeatMonster_UIManager::Find() {
    return Scene::FindFirst<DefeatMonster_UIManager>(true);
}

void DefeatMonster_UIManager::OnCreate() {
    EventHub::OnInitializeMonsterLife.Add(this, &DefeatMonster_UIManager::OnInitializeMonster);
    EventHub::OnMonsterLife.Add(this, &DefeatMonster_UIManager::OnMonsterLife);
    EventHub::OnMonsterJudge.Add(this, &DefeatMonster_UIManager::OnMonsterJudge);
    EventHub::OnChangeGraveStone.Add(this, &DefeatMonster_UIManager::OnChangeGraveStone);
    EventHub::OnDamagedMonster.Add(this, &DefeatMonster_UIManager::OnDamagedMonster);
    EventHub::OnBlockedUser.Add(this, &DefeatMonster_UIManager::OnBlockedUser);
    EventHub::OnDied.Add(this, &DefeatMonster_UIManager::OnDied);
    m_camera = Templates::Create("Camera/M_S_Camera_Monster")->Get<BossCamera>();
    HideAll();
}

void DefeatMonster_UIManager::OnDestroy() {
    // The siren or the clock may still be looping. The sound manager itself can be gone already
    // when everything is torn down.
    if (SoundManager::Inst()) StopLoopedSound();
    // Both cameras were created without a parent here, so they do not go away with this object.
    if (m_camera) Scene::Destroy(&m_camera->Object());
    Scene::Destroy(m_winCamera);
}

DefeatMonster_BossManager& DefeatMonster_UIManager::Boss() const {
    return *m_boss;
}

// ---- What is shown

void DefeatMonster_UIManager::Enter(ePhase phase) {
    m_phase.Stop();
    m_phaseType = phase;
}

void DefeatMonster_UIManager::HideAll() {
    m_warning->Stay(false);
    m_gameState->SetAlpha(0);
    m_doubleAttack->SetAlpha(0);
    m_synchronize->SetAlpha(0);
    m_hitTime->SetActive(false);
    ShowLife(false);
}

void DefeatMonster_UIManager::ShowBanner(Banner banner, glm::vec3 place) {
    m_gameState->SetSpriteName(m_gameStatePictures.at(size_t(banner)));
    m_gameState->MakePixelPerfect();
    m_gameState->SetAlpha(1);
    m_gameState->Object().SetLocalPosition(place);
    m_gameState->Object().SetLocalScale(glm::vec3(1));
}

void DefeatMonster_UIManager::ShowLife(bool isShown) {
    m_lifeWidget->SetAlpha(isShown);
}

void DefeatMonster_UIManager::SetFixedCamera() {
    // A standstill still pending from the entrance would otherwise cut into a later camera move.
    m_fixingCamera.Stop();
    m_camera->StandStill();
}

// ---- The entrance

void DefeatMonster_UIManager::Initialize() {
    m_boss = Scene::FindFirst<DefeatMonster_BossManager>(true);
    HideAll();
    Boss().InitPosition();
    EventHub::ChangeDepth(Object().Get<Panel>()->Depth());
}

void DefeatMonster_UIManager::StartIntro(Callback<void()> decided) {
    m_decided = std::move(decided);
    m_phase = Intro();
}

// In real time, as the song begins.
Routine DefeatMonster_UIManager::Intro() {
    constexpr double SECONDS_OF_WARNING = 3, SECONDS_OF_FILLING = 2;
    m_phaseType = ePhase::START_INTRO;
    m_camera->Announce();
    m_camera->Fly("Intro");
    m_warning->Blink();
    ShowBanner(WARNING);
    Play(Zombie_Siren, true);
    co_await RealSeconds(SECONDS_OF_WARNING);

    m_phaseType = ePhase::END_INTRO;
    m_warning->Stay(false);
    m_gameState->SetAlpha(0);
    ShowLife(true);
    Boss().Appear();
    m_fixingCamera = SetFixedCameraIn(m_camera->Fly("Start"));
    // Runs beside the filling of the bar, since the landing keeps its own time.
    m_landing = Land();
    double begin = Time::RealSinceStart(), time = 0;
    while (time < SECONDS_OF_FILLING) {
        m_lifeBar->Show(float(time / SECONDS_OF_FILLING));
        co_await NextFrame();
        time = Time::RealSinceStart() - begin;
    }
    m_lifeBar->Show(m_hp);
    // From here on hits are shown and a result is possible. Before this SetResult returns false,
    // and the loop ends the game by itself.
    m_endIntro = true;
    m_phaseType = ePhase::NONE;
}

Routine DefeatMonster_UIManager::SetFixedCameraIn(float seconds) {
    co_await RealSeconds(seconds);
    // Not through SetFixedCamera, which would stop this very routine.
    m_camera->StandStill();
}

Routine DefeatMonster_UIManager::Land() {
    constexpr double PATIENCE = 1;
    co_await RealSeconds(Boss().SecondsToLanding());
    Play(Monster_Land);
    co_await RealSeconds(Boss().SecondsOfEntrance() + PATIENCE);
    if (!m_startedIngame) m_synchronize->SetAlpha(1);
}

void DefeatMonster_UIManager::OffSynchronizeImage() {
    // Remembered because the music may start before Land gets to show the picture, which it then
    // leaves out.
    m_startedIngame = true;
    m_synchronize->SetAlpha(0);
    m_warning->Stay(false);
    StopLoopedSound();
}

// ---- The boss's life

// Said again in mid-fight, it would heal the boss.
void DefeatMonster_UIManager::OnInitializeMonster(uint32_t life) {
    m_knowsLives = true;
    if (m_maxMonsterLife == 0) m_maxMonsterLife = m_currentMonsterLife = life;
}

void DefeatMonster_UIManager::OnMonsterLife(uint32_t life) {
    // Nothing can exceed the first life told. Until that is known the maximum is 0, so no message
    // counts as a hit.
    life = std::min(life, m_maxMonsterLife);
    // The new life is stored in any case and compared with the old one: 900 after 1000 is an
    // attack, 1000 after 900 is not.
    if (life < std::exchange(m_currentMonsterLife, life)) Attack();
}

void DefeatMonster_UIManager::Attack() {
    // A life that falls during the intro is already stored, and shows with the next hit after it.
    if (!m_endIntro || IsDecided()) return;
    SetFixedCamera();
    m_hp = float(m_currentMonsterLife) / float(m_maxMonsterLife);
    // The win waits until the bar has settled. Another hit before that replaces this callback with
    // its own, which asks again.
    auto settled = [this] {
        if (IsBeaten()) SetResult(true, false);
    };
    m_lifeBar->Drop(m_hp, {this, settled});
    if (TakesOutrage())
        StartOutrage();
    else if (m_phaseType != ePhase::OUTRAGE)
        Boss().SwitchingFaceOneTime();
}

// One hit brings one rage at most.
bool DefeatMonster_UIManager::TakesOutrage() {
    // The first rage is due at 0.5, the second at 0.25. A hit from 0.6 to 0.2 sets only the first
    // flag, and the second rage comes with the next hit. Once both flags are set, exchange returns
    // true and there are no more rages.
    bool& isOver = m_firstOutrage ? m_secondOutrage : m_firstOutrage;
    if (m_hp > (m_firstOutrage ? 0.25f : 0.5f) || std::exchange(isOver, true)) return false;
    // Noted as owed, in case StartOutrage has to turn back.
    return m_outrageCheck = true;
}

// ---- Rages

void DefeatMonster_UIManager::StartOutrage() {
    if (!IsOpen() || IsTellingHowItWent()) return;  // then it comes afterwards
    SetFixedCamera();
    Enter(ePhase::OUTRAGE);
    m_warning->Blink();
    ShowBanner(RAGE);
    m_doubleAttack->SetAlpha(1);
    Boss().Anger();
    Play(SE_BS_Siren);
    m_phase = MoveOutrageAside();
}

Routine DefeatMonster_UIManager::MoveOutrageAside() {
    constexpr glm::vec3 ASIDE{550, 190, 0};
    constexpr float MOVING = 0.5f;
    co_await Seconds(1);
    SceneObject& banner = m_gameState->Object();
    for (float time = 0; time < MOVING; time += Time::Delta()) {
        float part = time / MOVING;
        // The banner starts in the middle. After a quarter of a second it is at 275, 95 with three
        // quarters of its size.
        banner.SetLocalPosition(ASIDE * part);
        banner.SetLocalScale(glm::vec3(1 - part / 2));
        co_await NextFrame();
    }
    // The last frame of the loop falls short of the end, so the final place and size are set
    // outright.
    banner.SetLocalPosition(ASIDE);
    banner.SetLocalScale(glm::vec3(0.5f));
}

void DefeatMonster_UIManager::EndOutrage() {
    SetFixedCamera();
    Enter(ePhase::NONE);
    m_doubleAttack->SetAlpha(0);
    m_gameState->SetAlpha(0);
    m_outrageCheck = false;
    // For a dead player the warning light stays on after the rage as well.
    m_warning->Stay(m_isDied);
    Boss().Idle();
}

void DefeatMonster_UIManager::OnMonsterJudge(MISSION_JUDGE judge, bool) {
    // Counted even before the boss is found, so that the mission numbers stay in step.
    ++m_currentMissionNumber;
    if (!m_boss) return;
    if (m_phaseType != ePhase::OUTRAGE) return Boss().OnMonsterJudge(judge);
    bool isBubble = CustomFunction::IsBubbleMode(GAMEMODE(SceneManager::GameMode()));
    // A raging boss shows the top grade of the style, whatever grade was received.
    Boss().OnMonsterJudge(isBubble ? MISSION_JUDGE::ALL_WOW : MISSION_JUDGE::WOW);
    EndOutrage();
    // The rage has ended with this mission, but how the player fared comes later, with
    // OnBlockedUser, which takes this flag.
    m_preMissionIsOutrage = true;
    m_outrageMissionNumber = m_currentMissionNumber;
}

// ---- The player

void DefeatMonster_UIManager::OnBlockedUser(bool isBlocked) {
    if (IsDecided()) return;
    if (!isBlocked && !m_isDied) {
        m_warning->BlinkOnce();
        m_camera->Shake();
        Play(SE_BS_Bomb);
    }
    // Taken at once, so that a rage is reported on only once.
    if (std::exchange(m_preMissionIsOutrage, false)) TellHowItWent(isBlocked);
}

void DefeatMonster_UIManager::TellHowItWent(bool isBlocked) {
    if (!IsOpen()) return;
    // The next rage, which others have brought on in the same mission.
    bool isRaging = m_phaseType == ePhase::OUTRAGE;
    if (isRaging) EndOutrage();
    // EndOutrage clears this flag, so it is set afterwards. The interrupted rage then starts again
    // when the banner is gone.
    m_outrageCheck = isRaging;
    SetFixedCamera();
    Enter(isBlocked ? ePhase::BLOCKED : ePhase::DAMAGED);
    m_phase = ShowHowItWent(isBlocked);
}

Routine DefeatMonster_UIManager::ShowHowItWent(bool isBlocked) {
    constexpr double HALF_A_SECOND = 0.5;
    ShowBanner(isBlocked ? BLOCK : DAMAGE);
    if (isBlocked) Play(SE_BS_Save);
    co_await Seconds(HALF_A_SECOND);
    if (!isBlocked) Play(SE_BS_Bomb);
    co_await Seconds(HALF_A_SECOND);
    m_gameState->SetAlpha(0);
    // The phase must be left first, or StartOutrage would find the banner still being told and
    // turn back.
    m_phaseType = ePhase::NONE;
    if (std::exchange(m_outrageCheck, false)) StartOutrage();
}

void DefeatMonster_UIManager::OnDied() {
    m_isDied = true;
    if (IsDecided()) return;
    m_camera->Shake();
    m_warning->Stay(true);
    Play(SE_BS_Bomb);
}

void DefeatMonster_UIManager::OnChangeGraveStone(int slot) {
    if (slot >= 0) m_deadUser.push_back(slot);
}

void DefeatMonster_UIManager::OnDamagedMonster(int slot, uint32_t damage) {
    // Damage from a slot that has turned to stone is not shown.
    if (damage == 0 || std::ranges::count(m_deadUser, slot)) return;
    if (!IsOwnSlot(slot)) return m_damage->ShowOther(slot, damage);
    m_damage->Own().OnDamage(damage);
    // The number is already on its way. Flash, shake and sound are left out while the camera still
    // shakes, so quick hits do not pile up.
    if (m_camera->IsShaking() || m_isDied || IsDecided()) return;
    m_damage->Own().Focus();
    m_camera->Shake();
    Play(Monster_Attack);
}

// ---- Hit times

void DefeatMonster_UIManager::StartHitTime(float time, Callback<void(float rate)> ended) {
    constexpr double TAPS_A_SECOND = 50;  // that fill the gauge
    // The caller still gets its answer, with an empty gauge.
    if (!IsOpen()) return ended(0);
    // Must be noted before Enter overwrites the phase. The rage is only hidden, and EndHitTime
    // starts it again.
    if (m_phaseType == ePhase::OUTRAGE) m_outrageCheck = true;
    m_hitTimeEnded = std::move(ended);
    SetFixedCamera();
    Enter(ePhase::HITTIME);
    m_gameState->SetAlpha(0);
    m_doubleAttack->SetAlpha(0);
    ShowLife(false);
    m_hitTime->SetActive(true);
    // The gauge grows with the time: four seconds ask for 200 taps.
    m_gauge->Begin(time * TAPS_A_SECOND);
    m_clock->Run(time, {this, &DefeatMonster_UIManager::EndHitTime});
    Boss().SwitchingFace(true);
    Play(Monster_TimeWatch, true);
}

void DefeatMonster_UIManager::EndHitTime() {
    // Rate and callback are copied first, because BreakOffHitTime ends the gauge and clears the
    // callback. The callback runs after the phase has been left, and an owed rage comes last.
    float rate = m_gauge->Rate();
    Callback<void(float)> ended = m_hitTimeEnded;
    BreakOffHitTime();
    ended(rate);
    if (std::exchange(m_outrageCheck, false)) StartOutrage();
}

void DefeatMonster_UIManager::BreakOffHitTime() {
    // Outside a hit time this does nothing, so OnPlayEnds and SetResult can call it without
    // asking.
    if (m_phaseType != ePhase::HITTIME) return;
    m_clock->Stop();
    m_gauge->End();
    m_hitTime->SetActive(false);
    m_hitTimeEnded = nullptr;
    ShowLife(true);
    Boss().SwitchingFace(false);
    Enter(ePhase::NONE);
    StopLoopedSound();
}

// ---- The outcome

void DefeatMonster_UIManager::Lose() {
    SetResult(false, false);
}

bool DefeatMonster_UIManager::Draw() {
    return SetResult(false, true);
}

bool DefeatMonster_UIManager::SetResult(bool isWin, bool isDraw) {
    // The first result stands. The return value tells the loop whether this call has brought it
    // about.
    if (!m_endIntro || IsDecided()) return false;
    // The song or the last player may have ended while its bar still trailed.
    if (IsBeaten()) {
        isWin = true;
        isDraw = false;
    }
    // Ending a hit time shows the life again, and ending a rage may leave the warning on. So both
    // come before everything is hidden below.
    BreakOffHitTime();
    if (m_phaseType == ePhase::OUTRAGE) EndOutrage();
    Enter(isWin ? ePhase::WIN : ePhase::LOSE);
    m_camera->StopShaking();
    m_warning->Stay(false);
    m_gameState->SetAlpha(0);
    ShowLife(false);
    if (isWin) {
        m_winCamera = Templates::Create("Camera/M_S_Camera_Monster_win");
        Boss().Die();
    } else {
        m_camera->Fly("Intro");
        Boss().GameOver();
    }
    // A draw takes the camera and pose of a defeat, but no banner.
    if (!isDraw) ShowBanner(isWin ? WON : LOST, {0, -200, 0});
    if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find()) dancers->DisableCharacters();
    m_decided();
    SoundManager::Inst()->PlayResultBGM(isWin);
    m_phase = HideResult();
    return true;
}

Routine DefeatMonster_UIManager::HideResult() {
    // The loop delays its end packet by the same constant, so a change to it moves both.
    co_await RealSeconds(SECONDS_OF_RESULT);
    m_gameState->SetAlpha(0);
}
