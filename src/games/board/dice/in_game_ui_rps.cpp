/*
 * Switches the parts of the dice screen on and off by stage: nothing of the play at creation,
 * players and music from ShowPlay on, a clean board between steps through HidePanel, and a bare
 * screen for the result.
 */
#include "games/board/dice/in_game_ui_rps.h"

#include "games/board/dice/camera_ctrl_rps.h"
#include "games/board/dice/in_game_manager_rps.h"
#include "games/board/dice/rps_character_view.h"
#include "games/board/dice/rps_dice_panel.h"
#include "games/board/dice/rps_order_panel.h"

REFLECT(InGameUI_RPS, QuizUIBase,
        FIELDS(m_chracterView, m_dicePanel, m_charIconPanel, m_orderPanal, m_texUpPanel, m_play, m_userAllBankruptcy),
        METHODS(ClickChangeView))

void InGameUI_RPS::OnCreate() {
    QuizUIBase::OnCreate();
    m_chracterView->StopCount();
    m_play->SetActive(false);
    m_userAllBankruptcy->SetActive(false);
    ShowMusic(false);
}

void InGameUI_RPS::ShowPlay() {
    m_play->SetActive(true);
    ShowMusic(true);
}

void InGameUI_RPS::HidePanel() {
    m_charIconPanel->Hide();
    m_orderPanal->Hide();
    m_dicePanel->Hide();
    m_texUpPanel->Hide();
    m_chracterView->StopCount();
}

// m_userAllBankruptcy is not touched here, so a notice that was shown before stays up during the
// result.
void InGameUI_RPS::ClearForResult() {
    HidePanel();
    ShowMusic(false);
    m_play->SetActive(false);
}

void InGameUI_RPS::ClickChangeView() {
    InGameManager_RPS::Inst()->Camera()->ChangeViwe();
}
