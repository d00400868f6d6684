/*
 * Tells which mode and song the game is set to, from the scene manager and the device settings.
 * Bubble style keeps its song number under a key of its own, so the mode must be known first.
 */
#include "play/launch/game_song.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "platform/device/settings.h"

namespace GameSong {

static bool IsOfBubbleStyle(GAMEMODE mode) {
    return CustomFunction::GetModeType(mode) == GAMEMODE_TYPE::BUBBLE;
}

GAMEMODE Mode() {
    return GAMEMODE(SceneManager::GameMode());
}

int Id(GAMEMODE mode) {
    return Settings::GetInt(IsOfBubbleStyle(mode) ? "MusicID_Bubble" : "MusicID");
}

std::shared_ptr<MusicInfo> Info(GAMEMODE mode) {
    MusicInfoTable* songs = SoundManager::MusicInfoTable();
    // Empty when there is no song table, so callers have to check.
    return songs ? songs->GetMusicInfo(Id(mode), mode) : nullptr;
}

// Folds all modes into two; whatever isn't of Bubble style counts as Classic.
GAMEMODE RecordMode(GAMEMODE mode) {
    return IsOfBubbleStyle(mode) ? GAMEMODE::INDIVIDUAL_BUBBLE : GAMEMODE::INDIVIDUAL_CLASSIC;
}

}  // namespace GameSong
