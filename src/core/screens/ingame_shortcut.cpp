#include "core/screens/ingame_shortcut.h"

#include "app/scene_manager.h"
#include "core/rules/game_mode.h"
#include "platform/device/settings.h"

REFLECT(Ingame_Shortcut, Component, FIELDS(ExitButton), METHODS(ExitButton_Click))

// These games show the button once play begins.
static bool StartsWithoutExit(GAMEMODE mode) {
    switch (mode) {
        case GAMEMODE::CHALLENGE_CLASSIC:
        case GAMEMODE::CHALLENGE_BUBBLE:
        case GAMEMODE::TEAM_NPC_CLASSIC:
        case GAMEMODE::TEAM_NPC_BUBBLE:
        case GAMEMODE::TEAM_NPC_CLASSIC2:
        case GAMEMODE::TEAM_NPC_BUBBLE2:
            return true;
        default:
            return false;
    }
}

void Ingame_Shortcut::OnStart() {
    m_isSingleGame = Settings::GetInt("SingleGame") == 1;
    if (!m_isSingleGame || StartsWithoutExit(GAMEMODE(SceneManager::GameMode()))) ExitButton->SetActive(false);
}

void Ingame_Shortcut::SetActive_Exit(bool active) {
    m_isSingleGame = active;
    ExitButton->SetActive(active);
}

void Ingame_Shortcut::ExitButton_Click() {
    ExitButton->SendMessage("OnClick");
}
