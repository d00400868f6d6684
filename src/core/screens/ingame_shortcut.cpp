/*
 * Decides whether a game offers its exit button, from the SingleGame setting and the mode's row,
 * and lets the back key use the same button.
 */
#include "core/screens/ingame_shortcut.h"

#include "app/scene_manager.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "platform/device/settings.h"
#include "play/row/mode_row.h"

REFLECT(Ingame_Shortcut, Component, FIELDS(ExitButton), METHODS(ExitButton_Click))

void Ingame_Shortcut::OnStart() {
    m_isSingleGame = Settings::GetInt("SingleGame") == 1;
    // showsExitLate hides the button but leaves m_isSingleGame set; SetActive_Exit(true) can show
    // it later.
    if (!m_isSingleGame || ModeRow::Of(GAMEMODE(SceneManager::GameMode())).buildUp.showsExitLate)
        ExitButton->SetActive(false);
}

void Ingame_Shortcut::SetActive_Exit(bool active) {
    m_isSingleGame = active;
    ExitButton->SetActive(active);
}

void Ingame_Shortcut::ExitButton_Click() {
    ExitButton->SendMessage("OnClick");
}

// Who plays with others is asked whether to quit the program.
bool BackKey::LeaveGame() {
    Ref<SceneObject> object = SceneManager::IsIngame() ? UIManager::Inst()->UIObj(UITYPE::INGAME_SHORTCUT) : nullptr;
    if (!object) return false;
    auto shortcut = object->GetInChildren<Ingame_Shortcut>(true);
    // Without the component the player counts as not alone and gets the question. Alone with a
    // hidden button, the press is used up without effect.
    bool isAlone = shortcut && shortcut->IsSingleGame();
    isAlone ? shortcut->ExitButton_Click() : UIManager::Inst()->Popup_Exit();
    return true;
}
