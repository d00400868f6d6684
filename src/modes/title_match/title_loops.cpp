/*
 * Fits the wheel and the vote into the classic and the bubble loop. BeforePing finds the match and
 * waits for the title; the later steps rely on the m_match it sets. Each style then spins the
 * wheel during its lead-in, OnMusicStarts tells the match that the song runs, and Close hands over
 * to the vote.
 */
#include "modes/title_match/title_loops.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "modes/title_match/hud/ingame_title_mode_manager.h"
#include "modes/title_match/hud/spin_title.h"
#include "modes/title_match/title_channel.h"
#include "platform/ui/panel.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/cameras/camera_ctrl_base.h"

REFLECT(Ingamemanager_TitleClassic, InGameManager_Classic)
REFLECT(BubbleManager_Title, BubbleManager)

template <class Loop>
Routine TitleLoop<Loop>::BeforePing() {
    m_match = Ingame_TitleModeManager::Find();
    // Loop is a template parameter, so inherited members need this-> and the member template needs
    // the word template.
    if (this->m_Net) this->m_Net->template Channel<TitleChannel>().ReqTitleID();
    // An ended game also ends the wait, so that it isn't reported as a slow network.
    bool isDrawn = co_await Within(LONGEST_WAIT, [this] { return this->m_EndGame || m_match->m_isGetTitle(); });
    if (!isDrawn) this->GiveUp(TextEnum::Network_Slowness);
}

template <class Loop>
void TitleLoop<Loop>::OnMusicStarts() {
    m_match->StartGame();
    Loop::OnMusicStarts();
}

template <class Loop>
Routine TitleLoop<Loop>::Close() {
    // Close is no coroutine itself, so this runs at the call, before the vote's routine is handed
    // back.
    SoundManager::Inst()->PlayBGM();  // once more: nobody votes in silence
    return m_match->StartVote();
}

// ---- Classic

Routine Ingamemanager_TitleClassic::LeadIn() {
    m_NowLoading = false;
    StartGameAfterStart(m_rules.leadIn);
    return m_match->SpinStart();
}

// The reports say how near a fever is, and here none ever comes.
void Ingamemanager_TitleClassic::AddCombo() {
    TitleLoop::AddCombo();
    m_FeverCount = 0;
}

// ---- Bubble

static Routine SpinFirst(Ref<Ingame_TitleModeManager> match, Ref<CameraCtrl_Base> camera) {
    // StartBubbleMode doesn't await this routine, which holds its own copies of both references.
    // The camera starts only when SpinStart is done, and may be missing.
    co_await match->SpinStart();
    if (camera) camera->StartCamera();
}

void BubbleManager_Title::StartBubbleMode() {
    if (m_EndGame) return;
    StartLeadIn(SpinTitle::SECONDS);
    SpinFirst(m_match, m_CameraCtrl);
}

// The window makes way for the show.
static void SetWindowAlpha(float alpha) {
    if (Ref<SceneObject> window = UIManager::Inst()->UIObj(UITYPE::TITLEMATCH_WINDOW))
        window->Get<Panel>()->SetAlpha(alpha);
}

void BubbleManager_Title::StartShowTime() {
    SetWindowAlpha(0);
    TitleLoop::StartShowTime();
}

void BubbleManager_Title::EndShowTime() {
    SetWindowAlpha(1);
    TitleLoop::EndShowTime();
}

void BubbleManager_Title::EndGame() {
    ShowExitButton(false);
    TitleLoop::EndGame();
}
