#include "modes/judge_time_sprite_name.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "core/rules/custom_function_modes.h"

REFLECT(ExplorerZodaRazo_JudgeTimeSpriteName, Component, FIELDS(spriteNames, cool2Sec, cool1Sec, normalM1Sec, badM2Sec))

// The easier the level, the more time a good judgement brings and a bad one costs.
void ExplorerZodaRazo_JudgeTimeSpriteName::OnStart() {
    spriteNames.resize(std::max<size_t>(spriteNames.size(), 4));
    defaultBadSec = spriteNames[1];
    if (CustomFunction::IsBubbleMode(GAMEMODE(SceneManager::GameMode()))) return;
    int level = PlayerPrefsManager::GetExplorerModeLevel();
    if (level == 30) return;
    spriteNames[3] = level >= 20 ? cool1Sec : cool2Sec;
    if (level >= 25) return;
    spriteNames[2] = normalM1Sec;
    spriteNames[1] = badM2Sec;
}
