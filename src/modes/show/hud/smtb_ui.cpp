/*
 * Hands each step of a show on to the crowd, the board, the score and the intro. Init gives them
 * their times and players. Intro brings the crowd up, IntroHide sends it down and books
 * BoardEnable, and from then on the board is in sight except in dance times. TotalWinner closes
 * the show and turns the board to the winners' beats.
 */
#include "modes/show/hud/smtb_ui.h"

#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "modes/show/board/smtb_score.h"
#include "modes/show/hud/smtb_audience.h"
#include "modes/show/hud/smtb_board.h"
#include "modes/show/hud/smtb_intro.h"
#include "platform/scene/scene.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(SMTB_UI, Component, FIELDS(m_Audience, m_Board, m_Score, m_Intro), METHODS(IntroHide, BoardEnable))

Ref<SMTB_UI> SMTB_UI::Find() {
    return Scene::FindFirst<SMTB_UI>();
}

void SMTB_UI::Init(float bpm) {
    constexpr float PLAY_TIME = 0.2f;
    float beat = 60 / bpm;
    m_Audience->SetPlayTime(PLAY_TIME);
    // An outcome stays for four beats: at 120 bpm a beat is 0.5 s, which makes 2 s.
    m_Audience->SetMaxTime(4 * beat);
    m_Intro->SetDanceTimeScaleDuration(beat);
    // Whoever has left by now has no avatar.
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    // A copy, so that the erasing below leaves the manager's own list alone.
    auto users = dancers->GetUserInfo();
    std::erase_if(users, [dancers](const auto& user) { return !dancers->GetCharCtrl(user->m_SlotNum); });
    m_Score->Init(users);
}

// ---- The start

void SMTB_UI::Intro() {
    m_Intro->PlayIntro();
    m_Audience->Audience(true, "smtb_audience_rgb");
}

void SMTB_UI::IntroHide() {
    m_Intro->HideIntro();
    m_Audience->Audience(false, "");
    // The crowd needs 0.2 s to sink, so it is gone when the board appears.
    CallLater("BoardEnable", 0.5f);
}

void SMTB_UI::BoardEnable() {
    m_Board->SetActive(true);
}

// ---- Dance time

void SMTB_UI::StartDanceTime() {
    m_Intro->StartDanceTime(m_Score->GetWinnerTeam());
    m_Board->SetActive(false);
}

void SMTB_UI::EndDanceTime() {
    m_Intro->EndDanceTime();
    m_Board->SetActive(true);
}

// ---- The end

void SMTB_UI::TotalWinner(TEAM team) {
    // Both are cleared whatever was running, since neither may cover the outro.
    m_Intro->HideIntro();
    m_Intro->EndDanceTime();
    m_Audience->PlayOutro(team);
    m_Score->Object().SetActive(false);
    m_Board->SetActive(true);
    m_Board->Object().SetLocalPosition({-100, 300, 0});
    for (UITYPE type : {UITYPE::CLASSIC_MUSICINFO, UITYPE::INGAME_SHORTCUT, UITYPE::CLASSIC_INPUT})
        if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(type)) screen->SetActive(false);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_SMTB_End);
    // The board stands for the top team's beats now, no longer for those to be won.
    m_Board->SetBeat(m_Score->TopTeamBeat());
}
