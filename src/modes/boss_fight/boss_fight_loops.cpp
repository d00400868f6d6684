/*
 * Runs a boss fight in step with its screen. The loop waits until the lives are known, starts the
 * intro and hands over the hit times; the screen settles the outcome and calls Decided, which
 * stops play in the manner of the style and lets the end packet wait until the result has been
 * shown. The screen is looked up in BeforePing, so EndGame and OnPlayEnds test it before use.
 */
#include "modes/boss_fight/boss_fight_loops.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "modes/boss_fight/hud/defeat_monster_ui_manager.h"
#include "play/stage/board/music_info_classic.h"

REFLECT(DefeatMonster_ClassicManager, ClassicHitTimeLoop)
REFLECT(DefeatMonster_BubbleManager, BubbleHitTimeLoop)

// ---- Both

template <class Loop>
Routine BossFightLoop<Loop>::BeforePing() {
    m_screen = DefeatMonster_UIManager::Find();
    if (this->m_Net) this->m_Net->ReqModeInitialize();
    // An ended game ends the wait too, so only a real timeout gives up with the network message.
    bool isThere = co_await Within(LONGEST_WAIT, [this] { return this->m_EndGame || m_screen->KnowsLives(); });
    if (!isThere) this->GiveUp(TextEnum::Network_Slowness);
}

template <class Loop>
Routine BossFightLoop<Loop>::OnStartTimeKnown() {
    m_screen->Initialize();
    m_screen->StartIntro({this, &BossFightLoop::Decided});
    co_return;
}

template <class Loop>
void BossFightLoop<Loop>::OnMusicStarts() {
    m_screen->OffSynchronizeImage();
    Loop::OnMusicStarts();
}

template <class Loop>
void BossFightLoop<Loop>::EndIntro() {
    m_screen->SetFixedCamera();
    Loop::EndIntro();
}

template <class Loop>
void BossFightLoop<Loop>::OnHitTime(float seconds) {
    m_screen->StartHitTime(seconds, {this, &BossFightLoop::EndHitTime});
}

// The boss still stands when the song is over. Whatever else ends the game has nothing to show.
template <class Loop>
void BossFightLoop<Loop>::EndGame() {
    // Draw returns true only when this very call settles the fight. Then Decided sees to the end,
    // and ending at once would cut off the result.
    if (this->m_EndGame || !m_screen || !m_screen->Draw()) Loop::EndGame();
}

template <class Loop>
void BossFightLoop<Loop>::OnPlayEnds() {
    Loop::OnPlayEnds();
    if (!m_screen) return;
    // This drops the hit time's callback, so no rate is reported after play is over.
    m_screen->BreakOffHitTime();
    // Without a start, OnMusicStarts has not put out the picture and the looping siren.
    if (!this->HasStarted()) m_screen->OffSynchronizeImage();
}

template <class Loop>
void BossFightLoop<Loop>::Decided() {
    StopIngame();
    this->SendEndPacketIn(DefeatMonster_UIManager::SECONDS_OF_RESULT);
}

// ---- Classic

void DefeatMonster_ClassicManager::StopIngame() {
    Terminate(EndRequest::Later);
    LetNotesBeTouched(false);
}

void DefeatMonster_ClassicManager::RemoveIngameUI() {
    BossFightLoop::RemoveIngameUI();
    if (Ref<SceneObject> song = UIManager::Inst()->UIObj(UITYPE::CLASSIC_MUSICINFO))
        song->Get<MusicInfo_Classic>()->SetVisible(false);
}

// ---- Bubble

void DefeatMonster_BubbleManager::StartHitTime() {
    // OnDanceTime arms the flag and the first call takes it, so later calls in the same dance time
    // do nothing.
    if (std::exchange(m_awaitsHitTime, false)) BeginHitTime(GetWaitNextKeynoteTime());
}

void DefeatMonster_BubbleManager::StopIngame() {
    RemoveIngameUI();
    EndPlay(EndRequest::Later);
}
