/*
 * Plays the boss from its hidden start through its entrance to the end of the fight. An entrance
 * or a strike runs as a routine in m_act and finishes by calling Normal, which picks the pose and
 * face for a calm or a raging boss. The flags m_outrage and m_isTapped decide that face through
 * RestingFace.
 */
#include "modes/explorer/match/explorer_boss_manager.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/device/device.h"

REFLECT(Explorer_BossManager, BossFigure, FIELDS(AddObject1, AddObject2))
REFLECT(Explorer_Ruzizoz_BossManager, Explorer_BossManager, FIELDS(BossModel1))

static void ShowPart(Ref<SceneObject> object, bool isShown) {
    if (object) object->SetActive(isShown);
}

// ---- The entrance

void Explorer_BossManager::OnStart() {
    BossFigure::OnStart();
    Object().SetLocalPosition({0, 1000, 1});
    ShowPart(AddObject1, false);
    ShowPart(AddObject2, false);
}

void Explorer_BossManager::Enter() {
    Object().SetLocalPosition({0, 0, 1});
    ShowFace(Face::Calm);
    PlayEffect(0);
}

void Explorer_BossManager::ShowLanding(bool hasLanded) {
    ShowPart(AddObject1, !hasLanded);
    ShowPart(AddObject2, hasLanded);
    if (hasLanded) Device::Vibrate();
}

void Explorer_BossManager::Intro() {
    Enter();
    Act("Appear");
    ShowLanding(false);
    m_act = Land();
}

Routine Explorer_BossManager::Land() {
    co_await RealSeconds(SecondsToLanding());
    SoundManager::Inst()->PlaySE(eSoundEffect::Monster_Land);
    ShowLanding(true);
    co_await RealSeconds(SecondsOfEntrance());
    Normal();
}

// ---- Playing

void Explorer_BossManager::Normal() {
    m_isTapped = false;
    Act(m_outrage ? "Anger" : "Stand1");
    ShowFace(RestingFace());
}

void Explorer_BossManager::Outrage() {
    m_outrage = true;
    Normal();
}

// Clearing the flag lets a raging boss rest with its angry face again.
void Explorer_BossManager::Attack() {
    m_isTapped = false;
    ShowHurt(1);
}

void Explorer_BossManager::HitTime() {
    m_isTapped = true;
    Act("Stand1");
    ShowHurtByTurns(Face::Hurt);
}

void Explorer_BossManager::Win() {
    // A routine still waiting would call Normal later and replace the final pose.
    m_act.Stop();
    Act("Clear");
    ShowFace(Face::Hurt);
}

void Explorer_BossManager::Lose() {
    m_act.Stop();
    Act("GameOver");
    ShowFace(Face::Glad);
}

// ---- Ruzizoz

void Explorer_Ruzizoz_BossManager::Intro() {
    Enter();
    ShowPart(BossModel1, false);
    m_act = AppearRuzizoz();
}

Routine Explorer_Ruzizoz_BossManager::AppearRuzizoz() {
    // Waits 0.625 of the entrance: 2.5 seconds if that takes 4.
    co_await RealSeconds(SecondsOfEntrance() / 1.6f);
    SoundManager::Inst()->PlaySE(eSoundEffect::Exp_Potal);
    ShowPart(BossModel1, true);
    Act("Appear");
    ShowLanding(true);
    co_await RealSeconds(SecondsOfEntrance());
    Normal();
}

void Explorer_Ruzizoz_BossManager::Thor(bool isDie) {
    // No strike is played when nobody is left.
    if (isDie) return;
    // Two teams can be struck in one turn; the second call starts the strike afresh, so only one
    // Normal follows.
    m_act.Stop();
    m_act = Strike();
}

Routine Explorer_Ruzizoz_BossManager::Strike() {
    Act("Thor");
    ShowFace(Face::Angry);
    PlayEffect(1);
    co_await Seconds(3);
    Normal();
}
