#pragma once
#include "app/scene_manager.h"
#include "platform/device/settings.h"
#include "play/row/mode_row.h"

// For code that asks what is played: as if a game of this mode had begun.
inline void SetPlayedMode(GAMEMODE mode) {
    Settings::SetInt("GameMode", int(mode));
    SceneManager::SetNowScene(ModeRow::Of(mode).launch.scene);
}
