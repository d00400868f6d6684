#include "core/screens/ingame_shortcut.h"

#include "app/scene_manager.h"
#include "platform/device/settings.h"
#include "play/row/mode_row.h"

REFLECT(Ingame_Shortcut, Component, FIELDS(ExitButton), METHODS(ExitButton_Click))

void Ingame_Shortcut::OnStart() {
    m_isSingleGame = Settings::GetInt("SingleGame") == 1;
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
