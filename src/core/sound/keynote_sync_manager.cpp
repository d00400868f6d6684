/*
 * Lets the player adjust a delay while a looping clip and a closing ring show its effect.
 * LoopKeynote watches the clip's position and starts a ring once per round at m_startTime; OnFrame
 * shrinks the ring and calls Hit when its time is up. The buttons change m_currentSync, and Show
 * turns that into digits and a new m_startTime, so a change is felt in the running loop. Nothing
 * is stored before SaveAndClose. Init has to come before the loop starts, because the loop uses
 * m_audio at once.
 */
#include "core/sound/keynote_sync_manager.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sync_manager.h"
#include "core/texts/text_enum.h"
#include "lobby/tutorial/tutorial_manager.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/device/settings.h"
#include "platform/scene/time.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/renderer.h"

REFLECT(KeynoteSyncManager, Component,
        FIELDS(Unit, KeynoteHead, KeynoteRing, Authentic, SyncTimeObject, SyncTimeMinusSprite, SyncAudioClip, m_panel),
        METHODS(PlusTime, MinusTime, ReturnDefault, SaveAndClose, StopMusic))

static constexpr int RING_SIZE = 320;
static constexpr float RING_SECONDS = 0.7f;  // from its full size to the note

void KeynoteSyncManager::OnCreate() {
    ShowNote(false);
    m_currentSync = Settings::GetInt(SyncManager::KEY_STRING);
    Show();
}

void KeynoteSyncManager::Init(AudioSource& audio, ParticleSystem& single, Ref<TutorialManager> tutorial) {
    m_audio = audio;
    m_singleParticle = single;
    m_tutorialManager = tutorial;
    // Looping makes the clip's position fall back below m_startTime, which is what arms the next
    // ring in LoopKeynote.
    audio.SetLoop(true);
    CustomFunction::RefreshShader(single.Object());
    single.Object().SetLocalPosition(KeynoteHead->Object().LocalPosition());
}

void KeynoteSyncManager::Show() {
    constexpr float beat = 0.38f;  // in the clip, less the ring's way
    // m_currentSync counts hundredths of a second: a value of 12 starts the ring at 0.12 + 0.38 =
    // 0.50 seconds into the clip.
    m_startTime = float(m_currentSync) / 100 + beat;
    SyncTimeMinusSprite->SetAlpha(m_currentSync < 0 ? 1 : 0);
    SyncTimeObject->SetLocalPosition({m_currentSync < 0 ? 10 : 0, 0, 0});
    // The sign has its own sprite, so the digits come from the absolute value. Places that aren't
    // needed show 0: with two digits, -7 gives 7, then 0.
    int rest = std::abs(m_currentSync);
    for (const Ref<Sprite>& digit : Unit) {
        digit->SetSpriteName(fmt::format("sync_popup_num{}", rest % 10));
        rest /= 10;
    }
    Authentic->SetAlpha(m_currentSync == SyncManager::DefaultDelay() ? 1 : 0);
}

void KeynoteSyncManager::ShowNote(bool isShown) {
    m_keyNoteflag = isShown;
    KeynoteHead->SetAlpha(isShown ? 1 : 0);
    KeynoteRing->SetAlpha(isShown ? 1 : 0);
    KeynoteRing->SetSize(RING_SIZE, RING_SIZE);
}

void KeynoteSyncManager::PlusTime() {
    if (m_currentSync >= SyncManager::MOST) return;
    constexpr int most = 30;  // in ordinary games
    // The message appears on the step from 30 to 31, and the step is still taken; the real limit
    // is MOST.
    if (m_currentSync == most && UIManager::Inst()) UIManager::Inst()->Popup_OK(TextEnum::Sync_Msg_OverDelay);
    ++m_currentSync;
    Show();
}

void KeynoteSyncManager::MinusTime() {
    if (m_currentSync <= SyncManager::LEAST) return;
    --m_currentSync;
    Show();
}

void KeynoteSyncManager::ReturnDefault() {
    m_currentSync = SyncManager::DefaultDelay();
    Show();
}

void KeynoteSyncManager::SaveAndClose() {
    SyncManager::SetTime(m_currentSync);
    // The routine stops before the music; if it were still in its half-second wait, it would start
    // the clip again after closing.
    m_loop.Stop();
    StopMusic();
    ShowNote(false);
    m_panel->SetAlpha(0);
    if (m_tutorialManager) m_tutorialManager->EndPlayMode(false);
}

void KeynoteSyncManager::StopMusic() {
    if (m_audio) m_audio->Stop();
}

Routine KeynoteSyncManager::LoopKeynote() {
    m_audio->Stop();
    m_audio->SetClip(SyncAudioClip);
    m_panel->SetAlpha(1);
    // A missing clip ends the wait too, as it would never finish loading.
    co_await Until([this] { return !SyncAudioClip || !SyncAudioClip->IsLoading(); });
    co_await Seconds(0.5);
    m_audio->Play();
    while (m_audio) {
        float time = m_audio->Time();
        // A position before the start arms the ring, and the first frame at or past it fires once.
        // Without m_isReady each later frame of the round would restart the ring.
        if (time < m_startTime) {
            m_isReady = true;
        } else if (m_isReady) {
            m_isReady = false;
            ShowNote(true);
            // The frame comes a little after the exact start, and the ring begins with that lead.
            // With a start of 0.50 and a position of 0.52 it is already 0.02 seconds on its way,
            // so it still closes on time.
            m_decreaseTime = time - m_startTime;
        }
        co_await NextFrame();
    }
}

void KeynoteSyncManager::OnFrame() {
    if (!m_keyNoteflag) return;
    if (m_decreaseTime >= RING_SECONDS) return Hit();
    m_decreaseTime += Time::Delta();
    constexpr float closed = 0.578125f;  // the part of its size that it loses
    // Shrinks evenly from 320 to 320 * (1 - 0.578125) = 135 at RING_SECONDS.
    int size = int(RING_SIZE * (1 - closed * m_decreaseTime / RING_SECONDS));
    KeynoteRing->SetSize(size, size);
}

void KeynoteSyncManager::Hit() {
    ShowNote(false);
    // The note is hidden in any case; just the particles depend on the player's effect setting.
    if (!m_singleParticle || !PlayerInfo::Inst() || !PlayerInfo::Inst()->m_OnEffect) return;
    // Puts the particles one step above the panel in the render queue, so that they are drawn
    // after it.
    for (Ref<Renderer> renderer : m_singleParticle->Object().GetAllInChildren<Renderer>(true))
        if (auto material = renderer->OwnMaterial()) material->SetRenderQueue(m_panel->StartingRenderQueue() + 1);
    m_singleParticle->Play();
}
